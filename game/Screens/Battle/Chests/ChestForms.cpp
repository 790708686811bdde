/*
 * Shows the windows of chests: a fight on offer, its reward, and the skills that were learnt. The
 * rules reach them through hooks in ItemParts, which are filled at the end. Accepting an offer
 * calls Accept on its data; when StartChallenge is called, the battle form runs the time and then
 * opens the reward window, whose button takes the reward.
 */
#include "game/Screens/Battle/Chests/ChestForms.h"

#include "game/Rules/Items/ItemParts.h"
#include "game/Screens/Battle/BattleForm.h"
#include "game/Screens/Battle/LevelUpUIForm.h"
#include "game/Screens/Details/SkillDesUIForm.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Tables/Config/Battle/ItemInGameConfig.h"
#include "game/Tables/Config/Battle/WaveConfig.h"

namespace VK_UI {

using VK_Battle::ChallengeRewardData, VK_Battle::ChallengeUIData, VK_Battle::ItemParts;

ENGINE_REGISTER(ChestRewardUIItem, UIFormBase);
ENGINE_REGISTER(ChestMonsterUIForm, UIFormBase);
ENGINE_REGISTER(ChestMonsterRewardUIForm, UIFormBase);
ENGINE_REGISTER(SkillChestUIForm, UIFormBase);

void ChestRewardUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* reward = userdata.TryGet<Engine::Vector2Int>();
    // Without a reward or a row for its id, the item keeps the look of its prefab.
    const auto* item = reward ? DataConfig::GetConfig<ItemInGameConfig>(reward->x) : nullptr;
    if (!item) return;
    m_ItemIcon->SetSprite(VKTools::GetItemIconByStr(item->icon));
    SetText(m_num, "x" + std::to_string(reward->y));
    SetText(m_name, item->Names());
}

namespace {

// A reward has two slots, and one with an id or a count below 1 is empty. From (12, 3) and (0, 0)
// only the first is shown.
std::vector<Engine::Vector2Int> Rewards(const ChallengeRewardData& data) {
    std::vector<Engine::Vector2Int> rewards{data.reward1, data.reward2};
    std::erase_if(rewards, [](const auto& reward) { return reward.x < 1 || reward.y < 1; });
    return rewards;
}

}  // namespace

void ChestMonsterUIForm::OnInit(const Value& userdata) {
    BattleChoice::OnInit(userdata);
    const auto* data = userdata.TryGet<ChallengeUIData>();
    const auto* fight = data ? ChallengeBatchConfig::Get(data->challengeID) : nullptr;
    // Without the data or the row of the fight there is nothing to offer, so the window closes
    // before any button is set up.
    if (!fight) return Close();
    SetText(m_name, data->name);
    SetText(m_skilltext, Language(fight->challengeDes));
    SetText(m_time, Engine::Format(Language("Chest_Seconds"), static_cast<int32_t>(fight->duringTime)));
    SetSprite(m_icon, "CharacterPic/" + fight->challengeImg);
    FillItems<ChestRewardUIItem>(m_item, Rewards(data->reward));
    // The data is copied into the callback, because the pointer leads into userdata and the tap
    // comes after OnInit has returned.
    AddChoice(m_Accept, [this, challenge = *data] {
        Close();
        challenge.Accept();
    });
    AddChoice(m_Reject, [this] { Close(); });
}

void ChestMonsterRewardUIForm::OnInit(const Value& userdata) {
    BattleChoice::OnInit(userdata);
    const auto* data = userdata.TryGet<ChallengeRewardData>();
    // Without data an empty reward stands in: the list stays empty and the button still closes the
    // window.
    const ChallengeRewardData reward = data ? *data : ChallengeRewardData();
    FillItems<ChestRewardUIItem>(m_item, Rewards(reward));
    AddChoice(m_shut, [this, reward] {
        Close();
        reward.Take();
    });
}

void SkillChestUIForm::OnInit(const Value& userdata) {
    BattleChoice::OnInit(userdata);
    std::vector<std::shared_ptr<LevelCard>> cards;
    if (const auto* skills = userdata.TryGet<std::vector<int32_t>>())
        for (const int32_t skill : *skills)
            cards.push_back(std::make_shared<LevelCard>(CardType::SkillChest, skill, 0));
    FillItems<LevelUpCardUIItem>(m_SkillContent, cards, [this](LevelUpCardUIItem& item, const auto& card) {
        // The cards are only for display, so they have the weight 0 and a tap opens the skill's
        // description instead of taking anything.
        if (const SkillConfig* skill = SkillConfig::Get(card->id))
            AddChoice(item.invokeButton, [skill] { SkillDesUIForm::Open(*skill); });
    });
    AddChoice(m_closeBg, [this] { Close(); });
}

// The array is there for its initialisers, which fill the hooks during static initialisation,
// before a chest can call them.
[[maybe_unused]] static const bool s_filled[] = {
    ItemParts::ShowSkills.Fill(
        [](const std::vector<int32_t>& skills) { VKUIManager::Open<SkillChestUIForm>(UIScene::Battle, skills); }),
    static_cast<bool>(
        ItemParts::OfferChallenge =
            [](const ChallengeUIData& data) { VKUIManager::Open<ChestMonsterUIForm>(UIScene::Battle, data); }),
    static_cast<bool>(ItemParts::StartChallenge =
                          [](const ChallengeRewardData& reward, float seconds) {
                              // Without a battle form nobody could run the time or open the reward
                              // window, so the reward is left to TakeAfter with the same number of
                              // seconds.
                              const auto form = VKUIManager::Get<BattleForm>();
                              if (!form) return reward.TakeAfter(seconds);
                              form->StartChallenge(seconds, [reward] {
                                  VKUIManager::Open<ChestMonsterRewardUIForm>(UIScene::Battle, reward);
                              });
                          }),
};

}  // namespace VK_UI
