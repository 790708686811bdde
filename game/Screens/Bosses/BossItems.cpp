/*
 * Fills the small items that show a boss: his picture and level, his entry in the list, his head
 * for the rankings, and the rows of his rewards. Data comes in through userdata, and an item
 * opened with another type stays as the layout made it. A list entry gets a BossViewData and hands
 * a copy to BossStepRewardUIForm on a click; StepsOf turns that into one BossRewardData per step,
 * and BossStepRow draws each. BossBattleState supplies the current boss and the number of rewards
 * taken.
 */
#include "game/Screens/Bosses/BossItems.h"

#include "game/Account/State/BossState.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Tables/Config/Units/MonsterConfig.h"
#include "game/Tables/Messages/BossBattleInfo.h"
#include "game/Tables/Messages/S2CGetBossBattleInfo.h"

namespace VK_UI {

// BossStepRow isn't registered, since it is abstract: Goal is left to its two heirs.
ENGINE_REGISTER(BossChallengeUIItem, UIFormBase);
ENGINE_REGISTER(BossChallengeHead, UIFormBase);
ENGINE_REGISTER(BossChallengeType, UIFormBase);
ENGINE_REGISTER(BossChallengeStepUIItem, UIFormBase);
ENGINE_REGISTER(BossChallengeOutStepUIItem, UIFormBase);
ENGINE_REGISTER(BossStepRewardUIForm, UIFormBase);

// Texts with an x for a number.
static constexpr int32_t ShareWords = 69, DamageWords = 83;

void ShowBoss(UIFormBase& form, const Engine::Ref<Engine::Image>& ground, const Engine::Ref<Engine::Image>& figure,
              const BossChallengeConfig& boss) {
    form.SetSprite(ground, "PicBackGround/" + boss.resource);
    // The ground needs only the boss row, so it is already set if the monster row is missing; the
    // figure then keeps its old picture and place.
    const MonsterConfig* monster = MonsterConfig::Get(boss.bossid);
    if (!monster) return;
    form.SetSprite(figure, "CharacterPic/" + monster->bossImage);
    VKTools::SetOffset(&figure->Object(), monster->OffsetX, monster->OffsetY, monster->Scale);
}

// Walks the children with a counter from 0. With four children and level 2, the third is switched
// on and the other three off. A level outside the range, such as -1, switches all of them off.
void ShowLevel(const Engine::Ref<Engine::SceneObject>& levels, int32_t level) {
    int32_t i = 0;
    for (const auto& word : levels->Children()) word->SetActive(i++ == level);
}

void BossChallengeType::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    if (const auto* level = userdata.TryGet<int32_t>()) ShowLevel(m_BossType, *level);
}

float BossViewData::Share() const {
    const auto steps = mConfig->Steps();
    // The last step stands for the whole of an endless boss, so the order of Steps() matters.
    // Without steps the whole is 0, and the test below avoids the division. Damage 300 of 1200
    // gives 0.25, and 1500 of 1200 is cut to 1.
    const uint64_t whole = mConfig->IsEndless() ? steps.empty() ? 0 : steps.back().Damage : mConfig->hp;
    return whole ? std::min(static_cast<float>(Damage) / static_cast<float>(whole), 1.0f) : 0;
}

void BossChallengeUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* data = userdata.TryGet<BossViewData>();
    if (!data) return;
    // The click comes long after OnInit, when the pointer into userdata may no longer hold, so the
    // lambda keeps its own copy.
    AddClick(m_Circle, [data = *data] { VKUIManager::Open<BossStepRewardUIForm>(UIScene::OutSide, data); });
    AddClick(m_BossDes,
             [boss = data->mConfig] { VKUIManager::Open("MonsterDesUIForm", UIScene::OutSide, Boxed(boss)); });
    const auto& info = BossBattleState::mBossBattleInfo;
    // Without battle info no boss is marked as the current one.
    SetShow(m_current, info && info->BossConfigId() == static_cast<uint32_t>(data->mConfig->id));
    ShowBoss(*this, m_Background, m_bossImg, *data->mConfig);
    if (const MonsterConfig* monster = MonsterConfig::Get(data->mConfig->bossid)) SetText(m_name, monster->Names());
    SetLanguage(m_text, data->mConfig->levelText);
    const float share = data->Share();
    m_Ring->SetValue(share);
    // The cast drops the fraction: a share of 0.999 reads 99%, not 100%.
    SetText(m_Share, Engine::Format("{0}%", static_cast<int32_t>(share * 100)));
}

void BossChallengeHead::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    // Done before the data is looked at, so a head without a valid boss isn't shown as chosen
    // either.
    SetShow(mChoose, false);
    const auto info = userdata.AsOr<std::shared_ptr<Msg::BossBattleInfo>>({});
    const auto* boss = info ? BossChallengeConfig::Get(static_cast<int32_t>(info->BossConfigId())) : nullptr;
    const MonsterConfig* monster = boss ? MonsterConfig::Get(boss->bossid) : nullptr;
    // Covers a missing message, boss row or monster row alike, since each lookup passes null on to
    // the next.
    if (!monster) return;
    SetSprite(m_head, "CharacterPic/" + monster->picture_Q);
    SetText(m_name, monster->Names());
    SetText(m_nameChoose, monster->Names());
    // mChoose is public and switched from outside. Asking again and again keeps the plain name in
    // step without the switching code having to tell this item.
    Every(0, Clock::Real, [this] { SetShow(m_name, !mChoose->Object().IsActiveSelf()); });  // one of the two
}

// --- Rewards

int32_t BossRewardData::Percent() const {
    // An endless boss is measured against the step's own threshold, so each row has its own
    // percentage. Otherwise it is the boss's life, and all his rows show the same one. Damage 500
    // of 2000 gives 25; anything above the whole stays at 100.
    const uint64_t whole = Boss->IsEndless() ? Step.Threshold : Boss->hp;
    if (!whole) return 0;
    return static_cast<int32_t>(std::min(static_cast<double>(Damage) / static_cast<double>(whole), 1.0) * 100);
}

std::vector<BossRewardData> StepsOf(const BossChallengeConfig& boss, uint64_t damage) {
    std::vector<BossRewardData> steps;
    const uint32_t taken = BossBattleState::Rewards(boss.id);
    // steps.size() is read before the row is added, so it is the index of that row. With 2 rewards
    // taken, rows 0 and 1 are marked and row 2 isn't: rewards count as taken from the first on.
    // Each row keeps a pointer to the boss, who must outlive it.
    for (const auto& step : boss.Steps()) steps.push_back({&boss, step, damage, steps.size() < taken});
    return steps;
}

void BossStepRow::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* step = userdata.TryGet<BossRewardData>();
    if (!step) return;
    SetText(m_progress, Goal(*step));
    SetText(m_ProgressNum, Engine::Format("{0}<color=#6FCB74>{1}%</color>", Language("当前进度："), step->Percent()));
    // The bar gets the same whole percentage as the text, so the two agree.
    m_Slider->SetValue(static_cast<float>(step->Percent()) / 100);
    // A taken reward counts as reached whatever the damage says, so its mark stays if the step
    // asks for more later.
    SetShow(m_Shadow, step->IsReached());
    FillItems<RewardItem>(m_getReward, std::vector{RewardItemDetail{.id = step->Step.Item, .num = step->Step.Count}});
}

std::string BossChallengeStepUIItem::Goal(const BossRewardData& step) const {
    // With a threshold of 500, the x in the text becomes 500. For an endless boss that number is
    // damage, otherwise a share of his life.
    return Engine::Replace(Language(step.Boss->IsEndless() ? DamageWords : ShareWords), "x",
                           std::to_string(step.Step.Threshold));
}
std::string BossChallengeOutStepUIItem::Goal(const BossRewardData& step) const {
    // The short form: 5000 for an endless boss, 30% for another.
    return std::to_string(step.Step.Threshold) + (step.Boss->IsEndless() ? "" : "%");
}

void BossStepRewardUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    for (const auto* way : {&m_shut, &m_shutDialog}) AddClick(*way, [this] { Close(); });
    // mConfig is dereferenced without a test, so whoever opens the form has to set it.
    if (const auto* data = userdata.TryGet<BossViewData>())
        FillItems<BossChallengeOutStepUIItem>(m_RewardContent, StepsOf(*data->mConfig, data->Damage));
}

}  // namespace VK_UI
