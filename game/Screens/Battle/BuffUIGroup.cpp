/*
 * Shows badges with counters for soldiers who grow by killing. Each update method gathers a number
 * from the kill statistics or from the units in the world, and passes it to Show with a text key.
 * Show keeps one badge per key, making it on first use and only refreshing it later. Two of the
 * updates run whenever the layers of their soldier are reported as changed.
 */
#include "game/Screens/Battle/BuffUIGroup.h"

#include "engine/Core/Numbers.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/BattleUIformState.h"
#include "game/Battle/BattleNews.h"
#include "game/Battle/StatisticalData.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Skills/Definitions/EffectBufferSkills.h"
#include "game/Tables/Skills/Definitions/TagSkills.h"
#include "game/Tables/Skills/SkillComponents.h"
#include "game/World/Records/BattleRecords.h"
#include "game/World/Records/KillGrowth.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Units/UnitComponents.h"

namespace VK_UI {

using Engine::All, Engine::Query;
using Varnok::EntityWorldManager, Varnok::FriendTag, Varnok::RemoveTag, Varnok::SoldierTag;
using VK_Battle::AttributeDataComponent;

ENGINE_REGISTER(BuffUIItem, UIFormBase);
ENGINE_REGISTER(BuffUIGroup, UIFormBase);

void BuffUIItem::OnInit(const Value& userdata) {
    // A tap on the icon opens the description or closes it again; m_shut only closes.
    AddClick(m_Skill, [this] { SetShow(m_des, !m_des->IsActive()); });
    AddClick(m_shut, [this] { SetShow(m_des, false); });
    UIFormBase::OnInit(userdata);
}
void BuffUIItem::Show(const std::string& icon, int32_t number, int32_t textKey) {
    SetSprite(m_Skillimg, "SkillIcon/" + icon);
    SetText(m_num, std::to_string(number));
    SetText(m_text, Engine::Format(Language(textKey), number));
}

namespace {

constexpr int32_t LayerSkill = 230069, AngelSkill = 230178;
// These keys also name the badge's place in m_Items, so two counters must not share one.
constexpr int32_t KillBonus = 400, KillLayers = 401, AngelKills = 402;  // texts

int32_t KillsOf(int32_t unit) {
    // A unit without an entry has not killed yet and counts as 0.
    const int32_t* kills = VK_Base::Data::StatisticalData::soldierKillStatistics.Find(unit);
    return kills ? *kills : 0;
}
template <class Kind>
std::string IconOf(int32_t skill) {
    // The cast of a null pointer gives null again, so a missing skill and one of another kind both
    // end in an empty icon name.
    const auto* row = dynamic_cast<const Kind*>(SkillConfig::Get(skill));
    return row ? row->totalIcon : std::string();
}

}  // namespace

void BuffUIGroup::OnInit(const Value& userdata) {
    Hear(BattleNews::LayersChanged, [this](int32_t soldier) {
        if (soldier == SoldierId::Learner) UpdateAXiuLuoData();
        if (soldier == SoldierId::FallenAngel) UpdateSatanData();
    });
    UIFormBase::OnInit(userdata);
}

// All who have grown, together.
void BuffUIGroup::UpdateEnhancementAfterKillSkillData() {
    static const Query grown =
        All<AttributeDataComponent, FriendTag, Varnok::EnhancementAfterKillSkillTag>().None<RemoveTag>();
    const EnhancementAfterKillSkill* skill = BattleUIformState::mEnhancementAfterKillSkill;
    if (!skill) return;
    float total = 0;
    EntityWorldManager::World().Each(grown, [&](const AttributeDataComponent& unit) {
        const auto kills = static_cast<float>(KillsOf(unit.id));
        // With atk 2 and two units with 3 and 5 kills the total is 6 + 10 = 16; when justCounting
        // is set it is 8.
        total += skill->justCounting ? kills : static_cast<float>(skill->atk) * kills;
    });
    // Halves go to the even neighbour: 2.5 becomes 2, and 3.5 becomes 4.
    Show(KillBonus, skill->totalIcon, Engine::RoundEven(total));
}

void BuffUIGroup::UpdateAXiuLuoData() {
    static const Query soldiers = All<SoldierTag, Varnok::ClassifyComponent, VK_Battle::EnhancementByKillComponent>();
    const auto own = VK_Base::Data::AccountInfo::GetInstance().FindSoldierDetail(SoldierId::Learner);
    // The badge is for players whose own soldier has the layer skill, in either of his two lists;
    // others get none.
    if (!own
        || std::ranges::count(own->summonSkill, LayerSkill) + std::ranges::count(own->battleSkill, LayerSkill) == 0)
        return;
    std::optional<int32_t> layers;
    EntityWorldManager::World().Each(
        soldiers, [&](const Varnok::ClassifyComponent& kind, const VK_Battle::EnhancementByKillComponent& growth) {
            // Takes the layers of the first such soldier found and does not add up the rest. If
            // none is on the field, the badge shows 0.
            if (kind.classifyID == SoldierId::Learner && !layers) layers = growth.currentLayers;
        });
    Show(KillLayers, IconOf<KillAddLayerSkill>(LayerSkill), layers.value_or(0));
}

void BuffUIGroup::UpdateSatanData() {
    using Angel = AI::SkillAI::FallenAngelComponent;
    static const Query angels = All<SoldierTag, Angel>().None<RemoveTag>();
    int32_t total = KillsOf(SoldierId::FallenAngel);
    auto& world = EntityWorldManager::World();
    world.Each(angels, [&](const Angel& angel) { total += angel.DevilBaptismCount; });
    // A second pass, as the total is known only after the first. With 4 kills and two angels at 3
    // and 2, both get 9, the number on the badge.
    world.Each(angels, [&](Angel& angel) { angel.showCount = total; });
    Show(AngelKills, IconOf<FallenAngelSkill>(AngelSkill), total);
}

// The icon name is taken by value, because the coroutine may wait for the badge longer than the
// caller's string lives.
Engine::FreeTask<> BuffUIGroup::Show(int32_t textKey, std::string icon, int32_t number) {
    // The empty place is taken before the wait, so a second call for the same key does not make
    // another badge.
    const auto [item, isNew] = m_Items.try_emplace(textKey);
    if (isNew) {
        const auto making = AddItem<BuffUIItem>(&Object(), "UIItem/BuffUIItem");
        const Ref<BuffUIItem> made = co_await making;
        if (!IsAlive()) co_return;
        m_Items[textKey] = made;
    }
    // The place may still be empty, while the badge is being made, and is then passed over.
    if (const auto badge = m_Items[textKey]) badge->Show(icon, number, textKey);
}

}  // namespace VK_UI
