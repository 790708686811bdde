/*
 * Shows how far a soldier has come with his stars, what the next star brings and costs, and the
 * task he is on. StarPage::Show stores his id and fills the page; StarListUIGroup and
 * StarTaskUIGroup stay hidden until Open gives them an id. The list items receive config rows and
 * compare them with AccountInfo themselves, so they show the state at the time they are filled.
 * RaiseStar and TakeReward send requests and report success through OnRaised or the
 * SoldiersChanged trigger instead of redrawing here.
 */
#include "game/Screens/Soldiers/StarPage.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/AccountNews.h"
#include "game/Account/Tools/GrowthTools.h"
#include "game/Screens/Common/ItemDesUIItem.h"
#include "game/Screens/Details/SkillDesUIForm.h"
#include "game/Screens/FormAnimations.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Screens/Widgets/ItemWidgets.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Tables/Config/Growth/StarTaskConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/C2SSoldierStarUp.h"
#include "game/Tables/Messages/C2STakeSoldierTaskReward.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"
#include "game/World/Audio/AudioManager.h"

namespace VK_UI {
namespace {

using VK_Base::Data::AccountInfo, VK_Base::Data::SoldierInfo;

const SoldierInfo* Owned(int32_t id) {
    return VK_Base::Data::FindId(AccountInfo::GetInstance().accountSoldierInfos, id);
}
// A soldier the player doesn't own has 0 stars, so his rows from level 1 upwards count as not
// reached.
int32_t StarOf(int32_t soldier) {
    const SoldierInfo* owned = Owned(soldier);
    return owned ? owned->star : 0;
}

// The soldier is compared first, so the given condition runs only on his own rows. StarPage::Show
// relies on this, because its condition remembers what it has seen.
auto StarsWhere(int32_t soldier, auto which) {
    return DataConfig::Get<StarDataConfig>().All(
        [&](const StarConfig& star) { return star.soldier == soldier && which(star); });
}

// What the first entry of a star's reward means.
enum RewardKind : int32_t { Skill = 1, MoreCards = 2, Potential = 3 };
// The reward maps a kind to a value, and for Skill that value is the skill's id. Null tells
// callers that the star brings no skill to show.
const SkillConfig* SkillOf(const StarConfig& star) {
    const int32_t* id = star.reward.Find(Skill);
    return id ? SkillConfig::Get(*id) : nullptr;
}

// The "0" in the text is a placeholder: with a target of 30 it becomes "30". ShowTask reads its
// target from the same value.
std::string TaskText(const StarTaskConfig& task) {
    return Engine::Replace(UIFormBase::Language(task.des), "0", std::to_string(VKTools::Value(task.taskid, 0)));
}
void ShowRewards(UIFormBase& form, const Engine::Ref<Engine::SceneObject>& list, const StarTaskConfig& task) {
    std::vector<RewardItemDetail> rewards;
    for (const auto& [item, count] : task.itemid) rewards.push_back({.id = item, .num = count});
    form.FillItems<RewardItem>(list, rewards);
}

constexpr Engine::Colour Reached{0.45f, 0.85f, 0.47f, 1}, Ahead{0.64f, 0.67f, 0.75f, 1};

}  // namespace

ENGINE_REGISTER(StarMilestoneUIItem, UIFormBase);
ENGINE_REGISTER(StarEffectUIItem, UIFormBase);
ENGINE_REGISTER(StarListUIGroup, UIFormBase);
ENGINE_REGISTER(StarTaskUIItem, UIFormBase);
ENGINE_REGISTER(StarTaskUIGroup, UIFormBase);
ENGINE_REGISTER(StarPage, UIFormBase);

void StarMilestoneUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* star = RowIn<StarConfig>(userdata);
    // Also guards EntryAt(0) below, which needs at least one entry.
    if (!star || star->reward.empty()) return;
    // With 20 stars the row for level 20 counts as reached and the one for 30 as locked.
    const bool isReached = StarOf(star->soldier) >= star->level;
    SetShow(m_lock, !isReached);
    SetText(m_Star, std::to_string(star->level) + "★");
    m_Star->SetColour(isReached ? Reached : Ahead);
    const int32_t kind = star->reward.EntryAt(0).first;
    if (const SkillConfig* skill = SkillOf(*star)) {
        SetSprite(m_Icon, "SkillIcon/" + skill->skillIcon);
        SetText(m_What, skill->Names());
        // Captures the pointers to the config rows, not copies, so the rows must outlive this
        // item.
        VKTools::AddListener(m_Button, [=] {
            VKUIManager::Open<SkillDesUIForm>(UIScene::OutSide, SkillDesUIForm::SkillUpData{skill, star});
        });
        return;
    }
    const ItemDesUIItem::ShowTextData more{"393", "394", "ItemIcon/starup_Icon"};
    // Whatever is neither a found skill nor MoreCards is drawn as a potential, so a new reward
    // kind needs a branch of its own before this.
    SetSprite(m_Icon, kind == MoreCards ? more.path : "ItemIcon/Potential_Icon");
    SetLanguage(m_What, kind == MoreCards ? more.title : "Hero_Potentials");
    // Capturing by value matters: userdata is a reference that may end with OnInit, while the
    // click comes later. For a potential the item's own userdata is passed on.
    VKTools::AddListener(m_Button, [=] {
        VKUIManager::Open<ItemDesUIItem>(UIScene::UIItem, kind == MoreCards ? Value(more) : userdata);
    });
}

void StarEffectUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* star = RowIn<StarConfig>(userdata);
    if (!star) return;
    const bool isReached = StarOf(star->soldier) >= star->level;
    SetText(m_StarLevel, std::to_string(star->level));
    SetLanguage(m_Des, star->des);
    m_Des->SetColour(isReached ? Reached : Ahead);
    SetShow(m_Complete, isReached);
    const SkillConfig* skill = SkillOf(*star);
    SetShow(m_SkillArea, skill);
    if (!skill) return;
    SetSprite(m_skillimg, "SkillIcon/" + skill->skillIcon);
    SetText(m_SkillName, skill->Names());
    SetLanguage(m_StarSkillDes, star->skilldes);
    // Takes over the colour chosen above, so it has to run after m_Des is coloured.
    m_StarSkillDes->SetColour(m_Des->GetColour());
    VKTools::AddListener(m_SkillButton, [skill] { SkillDesUIForm::Open(*skill); });
}

// --- All stars

void StarListUIGroup::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    SetShow(&Object(), false);
    VKTools::AddListener(m_closeStarup, [this] { SetShow(&Object(), false); });
    AddStep(m_NextPage, [this] { ShowPage(m_page + 1); });
    // The "last" page is the one before the current page, not the final one.
    AddStep(m_LastPage, [this] { ShowPage(m_page - 1); });
}

void StarListUIGroup::Open(int32_t soldier) {
    SetShow(&Object(), true);
    m_soldier = soldier;
    // With 25 stars this gives page 2, which holds stars 21 to 30. Exactly 20 stars also give page
    // 2, where the next star lies; 50 give 5, which ShowPage limits to 4.
    ShowPage(StarOf(soldier) / 10);
}

void StarListUIGroup::ShowPage(int32_t page) {
    constexpr int32_t pages = 5, stars = 10;
    // Pages count from 0 here and from 1 in the text. Out of range numbers are clamped, so callers
    // may pass one too many or one too few.
    m_page = std::clamp(page, 0, pages - 1);
    SetText(m_CurrentPage, Engine::Format("{0}/{1}", m_page + 1, pages));
    m_LastPage->SetInteractable(m_page > 0);
    m_NextPage->SetInteractable(m_page < pages - 1);
    // Page 2 has 20 stars before it and lists levels 21 to 30. A row for level 0 would appear on
    // no page.
    const int32_t before = m_page * stars;
    FillItems<StarEffectUIItem>(&m_starContent->Content()->Object(), StarsWhere(m_soldier, [&](const StarConfig& star) {
        return star.level > before && star.level <= before + stars;
    }));
}

// --- Tasks

void StarTaskUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* task = RowIn<StarTaskConfig>(userdata);
    if (!task) return;
    const SoldierInfo* soldier = Owned(task->soldierid);
    SetText(m_task, TaskText(*task));
    // Tasks are taken in order of their number, so a soldierTaskTakeId of 3 shades tasks 1 to 3.
    // Without the soldier nothing is shaded.
    SetShow(m_shadow, soldier && soldier->soldierTaskTakeId >= task->num);
    ShowRewards(*this, m_reward, *task);
}

void StarTaskUIGroup::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    SetShow(&Object(), false);
    // Pointers, because a braced list of the Bound members themselves would copy them.
    for (const Bound<Button>* button : {&m_close, &m_db})
        VKTools::AddListener(*button, [this] { SetShow(&Object(), false); });
}

void StarTaskUIGroup::Open(int32_t soldier) {
    SetShow(&Object(), true);
    // Filled again at each opening, so the shading follows the rewards taken since.
    FillItems<StarTaskUIItem>(
        &m_task->Content()->Object(),
        DataConfig::Get<StarTaskDataConfig>().All([&](const auto& task) { return task.soldierid == soldier; }));
}

// --- The page

void StarPage::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    VKTools::AddListener(m_LvupBtn, [this] { return RaiseStar(); });
    VKTools::AddListener(m_LvMax, [] { ShowTips(Language("381")); });
    VKTools::AddListener(m_StarTaskComplete, [this] { return TakeReward(); });
}

void StarPage::Show(int32_t soldier) {
    m_soldier = soldier;
    const int32_t star = StarOf(soldier);
    SetText(m_starCount, std::to_string(star));
    // The bar covers ten stars and then starts over: 27 stars fill it to 0.7, 30 stars leave it at
    // 0.
    m_starProgress->SetValue(static_cast<float>(star % 10) / 10);
    // Whoever comes more often does so with all further stars.
    FillItems<StarMilestoneUIItem>(m_Milestones, StarsWhere(soldier, [comes = false](const StarConfig& one) mutable {
                                       // exchange returns the old flag, so the first row with
                                       // MoreCards passes and later ones are dropped. "First"
                                       // means first in the order in which the table is searched.
                                       return one.reward.contains(MoreCards) ? !std::exchange(comes, true)
                                                                             : !one.reward.empty();
                                   }));
    ShowNext();
    ShowTask();
}

void StarPage::ShowNext() {
    const int32_t star = StarOf(m_soldier);
    const StarConfig* next = DataConfig::Get<StarDataConfig>().GetTaskByIdAndNum(m_soldier, star + 1);
    // At the highest star there is no next row, so the effect of the present star is shown
    // instead.
    const StarConfig* shown = next ? next : DataConfig::Get<StarDataConfig>().GetTaskByIdAndNum(m_soldier, star);
    FillItems<StarEffectUIItem>(m_LastEffect, std::vector{shown});
    ShowPrice(m_ItemBoxUIItem, next ? next->item : Goods());
    SetShow(m_LvMax, !next);
    SetShow(m_LvupRed, next && AccountInfo::GetInstance().CanAfford(next->item));
}

void StarPage::ShowTask() {
    const SoldierInfo* soldier = Owned(m_soldier);
    // With three rewards taken this looks for task 4. Null stands both for a soldier who isn't
    // owned and for one with no tasks left, and both get the same view.
    const auto* task =
        soldier ? DataConfig::Get<StarTaskDataConfig>().GetTaskByIdAndNum(m_soldier, soldier->soldierTaskTakeId + 1)
                : nullptr;
    SetShow(m_MissionAllComplete, !task);
    SetShow(m_StarTaskDetail, task);
    SetShow(m_TaskDes, task);
    SetShow(m_Slider, task);
    SetShow(m_ItemArea, task);
    // A task is found only for an owned soldier, so checking task is enough before dereferencing
    // soldier.
    SetShow(m_StarTaskComplete, task && VKTools::CanTakeStarTask(*soldier));
    if (!task) return;
    SetText(m_TaskDes, TaskText(*task));
    // At least 1, because the progress below divides by it. A count of 15 with a target of 30
    // gives 0.5.
    const int32_t target = std::max(VKTools::Value(task->taskid, 0), 1);
    m_Slider->SetValue(static_cast<float>(soldier->soldierTaskCount) / static_cast<float>(target));
    SetText(m_SummonNum, Engine::Format("{0}/{1}", soldier->soldierTaskCount, target));
    ShowRewards(*this, m_ItemArea, *task);
}

void StarPage::Celebrate() {
    constexpr int32_t LevelUp = 107;
    Varnok::AudioManager::SoundPlay(LevelUp, false);
    constexpr float Big = 1.6f;
    // The number jumps to 1.6 times its size at once, and the animation then brings it back to 1
    // within 0.6 seconds.
    m_starCount->Object().SetLocalScale({Big, Big, 1});
    FormAnimations::ToFreeSize(&m_starCount->Object(), {.mScale = {Big, 1}, .mTime = 0.6f});
}

Engine::Task<> StarPage::RaiseStar() {
    const auto* next = DataConfig::Get<StarDataConfig>().GetTaskByIdAndNum(m_soldier, StarOf(m_soldier) + 1);
    if (!next) co_return;
    // Checked before anything is sent: a player short of material gets the notice and no request
    // goes out.
    if (!AccountInfo::GetInstance().CanAfford(next->item)) co_return VKTools::ShowMaterialNotEnoughUI();
    Msg::C2SSoldierStarUp request;
    request.SetSoldierId(static_cast<uint32_t>(m_soldier));
    const auto reply = co_await Spend(request);
    // The page may have closed during the wait, so IsAlive is asked before OnRaised is read. The
    // id comes from the reply because m_soldier may have changed by then.
    if (reply && IsAlive() && OnRaised) OnRaised(static_cast<int32_t>(reply->SoldierId()));
}

Engine::Task<> StarPage::TakeReward() {
    Msg::C2STakeSoldierTaskReward request;
    request.SetSoldierId(static_cast<uint32_t>(m_soldier));
    const auto reply = co_await Claim(request);
    // Uses no member after the wait, so it needs no IsAlive check. A failed claim posts nothing.
    if (reply) AI::TriggerBus::PostTrigger(SoldiersChanged);
}

}  // namespace VK_UI
