#pragma once

#include "game/Battle/InGamingData.h"
#include "game/Rules/Managers/MonsterBossManager.h"
#include "game/Screens/Widgets/HeroIconUIitem.h"
#include "game/Tables/Config/Maps/MapConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Records/BattleRecords.h"
#include "game/World/Records/GrowthComponents.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"
#include "tests/bot/Battles.h"
#include "tests/bot/Player.h"
#include "tests/game/Screens/Playthrough.h"

// Steps of a playthrough that lead through battles.

inline void BattleBegins(Playthrough& game) {
    game.Until("the battle", [&] {
        return VK_Base::InGamingData::msBattleState == EBattleState::eStarted && !game.IsActive("LoadingWindow");
    });
}

// The first card of luck, unless that lays a chest at the hero's feet: its window would cover what the story presses
// next.
inline const char* PlainLuck(Playthrough& game) {
    const char* const card = "m_LuckSelect/m_Luckdb";
    game.Until("a plain card", [&] {
        const auto button = game.Has(card) ? game.Node(card)->GetComponentInParent<Engine::Button>() : nullptr;
        if (!button || button->Clicked.IsEmpty()) return false;  // it is still being filled
        const bool isPlain = game.Text("m_LuckSelect/m_Text_fate_name") != VK_UI::Language("LuckConfig_Name_13");
        if (!isPlain) game.Node("m_LuckSelect/LuckdbNewUIItem(Clone)")->SetAsLastSibling();
        return isPlain;
    });
    return card;
}

// In the window that asks who shall lead.
inline void ChooseHero(Playthrough& game, int32_t hero) {
    game.See("ChangeHeroUIForm(Clone)");
    game.Pass(1);
    for (const auto& card : game.Node("m_HeroListScrollView")->GetComponentsInChildren<VK_UI::HeroIconUIitem>())
        if (card->CurrentHeroConfig->id == hero) card->SelectButton->Invoke();
    game.Press("m_SelectHeroButton");
}

// From the map of the story.
inline void Fight(Playthrough& game, int32_t level = 1) {
    game.Press("Level" + std::to_string(level) + "/m_levelicon");
    game.Press("m_ready");
    BattleBegins(game);
    if (level > 1) game.Press(PlainLuck(game));  // those begin with luck
}

// Cards would come at any time, and cover what the story presses.
inline void StayAtThisLevel() {
    using Varnok::PlayerSelfDatabase, Varnok::EntityWorldManager;
    EntityWorldManager::World().Get<VK_Battle::LevelComponent>(PlayerSelfDatabase::entity).expNum = -1'000'000;
}

// The battle under way, from here to its end. True for a victory.
inline bool LetTheBotPlay(Playthrough& game) {
    using VK_Base::InGamingData;
    Bot::Player bot(Bot::Manner::Good);
    for (int frame = 0; InGamingData::msBattleState == EBattleState::eStarted; ++frame) {
        if (frame > 50'000) throw std::runtime_error("a battle without an end");
        bot.Think();
        game.Frame(Bot::Game::FrameTime);
        // The battle runs far ahead of the server, and waits for it.
        if (Varnok::NetworkBytesMessageManager::IsAsking())
            std::this_thread::sleep_for(std::chrono::duration<double>(Bot::Game::FrameTime));
    }
    return InGamingData::msBattleState == EBattleState::eWin;
}

// Nothing hurts the hero any more, until he is killed by hand.
inline void SpareTheHero() {
    const Engine::Entity hero = Varnok::PlayerSelfDatabase::entity;
    Varnok::EntityCommonManager::AddBufferElement(hero, VK_Battle::invincibleBuffer{.time = 9999});
    Varnok::EntityCommonManager::AddTag<VK_Battle::InvincibleTag>(hero);
}

inline void Kill(Engine::Entity unit) {
    Varnok::EntityCommonManager::ClearBufferElement<VK_Battle::invincibleBuffer>(unit);
    Varnok::EntityCommonManager::RemoveTag<VK_Battle::InvincibleTag>(unit);
    Varnok::EntityCommonManager::AddBufferElement(unit, VK_Battle::HPReductionBuffer{.value = 100'000'000});
}

// The last boss comes now, and not in some minutes, and dies at once.
inline void FellTheLastBoss(Playthrough& game, int32_t level) {
    using Varnok::EntityWorldManager;
    StayAtThisLevel();
    const auto& boss = MapConfig::Get(level)->levelBossConfigurations.back();
    Varnok::MonsterBossManager::AddBoss({&boss, boss.monsterId, 1, 0, true});
    Varnok::FinalBosses::Drop(1);
    static const Engine::Query bosses = Engine::All<VK_Base::FinalBossComponent>();
    game.Until("the boss", [] { return EntityWorldManager::World().Count(bosses) > 0; });
    game.Pass(1);
    Kill(EntityWorldManager::World().Entities(bosses).front());
}
inline void Win(Playthrough& game, int32_t level) {
    FellTheLastBoss(game, level);
    game.See("m_VictoryText");
    game.See("m_Reward/m_Rare");
    game.Pass(1);
}
