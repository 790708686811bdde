/*
 * Lets the player arrange the units of a run between the places of the camp and the bag, and
 * choose what a unit with a new star learns. A drag goes from the item's callbacks to Drop, which
 * judges it and asks the server; the camp is repainted from the shared run state, not from the
 * drag. m_isHolding and m_moves put repainting off while a unit is in hand or a move is
 * unanswered, and m_isOld remembers that it is due. LoadCard shows waiting offers and, when none
 * are left, the effect of the new star.
 */
#include "game/Screens/Trials/TrialIslandReadyUIForm.h"

#include <numeric>

#include "game/Account/Data/AccountInfo.h"
#include "game/Screens/Battle/LevelUpUIForm.h"
#include "game/Screens/Battle/Luck/LuckdbNewUIItem.h"
#include "game/Screens/Battle/RunItems.h"
#include "game/Screens/Details/SkillDesUIForm.h"
#include "game/Tables/Config/Battle/LuckConfig.h"
#include "game/Tables/Config/Maps/TrialCamp.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/S2CApplyTrialCampInfo.h"
#include "game/Tables/Messages/S2CTrialCampLineupChange.h"
#include "game/Tables/Messages/SoldierStrengthenInfo.h"
#include "game/Tables/Messages/TrialCampSoldier.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"

namespace VK_UI {

ENGINE_REGISTER(TrialIslandReadyUIForm, UIFormBase);

// Cuts a unit down to the soldier, star and place that TrialCamp::Judge works with. Nobody becomes
// a default Unit, so an empty place can be judged as well.
static TrialCamp::Unit Shape(const TrialRun::Unit& unit) {
    return unit ? TrialCamp::Unit{unit->SoldierId(), unit->StarLv(), unit->PosId()} : TrialCamp::Unit();
}

void TrialIslandReadyUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_backButton, [this] { Close(); });
    AddClick(m_byylBtn, [this] { ShowBag(true); });
    AddClick(m_yyqyBtn, [this] { ShowBag(false); });
    AddClick(m_luckMask, [this] { SetShow(m_luckMask, false); });
    AddClick(m_soldierCheck, [] { VKUIManager::Open("TrialDetailsUIForm", UIScene::OutSide); });
    SetShow(m_LevelUpUIForm, false);
    SetShow(m_luckMask, false);
    ShowBag(true);
    SetGetNewSoldier(false);
    Load();
}

// The grid cells are made and hooked up once, here; later changes only call Init on them. The
// result of the request is not looked at, because HasRun decides whether there is a camp to show.
Engine::FreeTask<> TrialIslandReadyUIForm::Load() {
    std::vector<TrialGridUIItem::Place> places;
    for (uint32_t place = 1; place <= TrialCamp::Places; ++place) places.emplace_back(place, true);
    const Task<bool> filling = FillItems<TrialGridUIItem>(m_grids, places, [this](TrialGridUIItem& cell, const auto&) {
        allGrids.push_back(&cell);
        Listen(cell);
    });
    co_await filling;
    const Task<bool> asking = GetTrialAllSoldiers();
    co_await asking;
    if (!IsAlive()) co_return;
    if (!HasRun()) {  // the week is over
        Close();
        co_return;
    }
    // From here on changes go through Refresh, which may put them off. The first painting calls
    // ShowCamp directly, as nothing can be under way yet.
    Hear(TrialCampChanged, [this] { HasRun() ? Refresh() : Close(); });
    ShowCamp();
    LoadCard();  // what was offered earlier
}

// --- What the run has

void TrialIslandReadyUIForm::Refresh() {
    // Repainting now would pull the unit out of the player's hand or undo a move still on its way.
    // Say a change comes during a drag: it is marked as old, the drop raises m_moves to 1 and the
    // mark stays, and the reply brings m_moves back to 0 and the camp is painted.
    m_isOld = m_isHolding || m_moves > 0;
    if (!m_isOld) ShowCamp();
}

void TrialIslandReadyUIForm::ShowCamp() {
    for (const auto& cell : allGrids) cell->Init(UnitAt(cell->mPlace));
    std::vector<Unit> bag;
    // Units whose soldier has no row in the tables are left out, as their item could not be drawn.
    for (const Unit& unit : allTrialSoldiers)
        if (unit->PosId() == TrialCamp::Bag && SoldierConfig::Get(static_cast<int32_t>(unit->SoldierId())))
            bag.push_back(unit);
    // The bag is filled anew each time, so its items are hooked up each time, unlike the grid
    // cells. Listen assigns the callbacks and does not add to them, so a second call does no harm.
    FillItems<SoldierUIItem>(m_soldierContent, bag, [this](SoldierUIItem& item, const Unit&) { Listen(item); });
    SetText(m_Power, std::to_string(static_cast<int64_t>(GetFight())));
    LoadLuckArea();
    UpdateAidSkill();
}

void TrialIslandReadyUIForm::ShowBag(bool bag) {
    SetShow(&m_bagArena->Object(), bag);
    SetShow(m_byyl_show, bag);
    SetShow(m_luckArena, !bag);
    SetShow(m_yyqy_show, !bag);
}

void TrialIslandReadyUIForm::LoadLuckArea() {
    std::vector<const LuckConfig*> cards;
    for (const uint32_t id : allLucks)
        if (const LuckConfig* card = LuckConfig::Get(static_cast<int32_t>(id))) cards.push_back(card);
    // A click shows the card large, as a list of one, above the mask. Its select button chooses
    // nothing here and only hides the mask, just as a click on the mask does.
    FillItems<LuckIconUIItem>(m_luckContent, cards, [this](LuckIconUIItem& item, const LuckConfig* card) {
        AddClick(item.button, [this, card] {
            FillItems<LuckdbNewUIItem>(m_luckCard, std::vector<const LuckConfig*>{card},
                                       [this](LuckdbNewUIItem& shown, const auto&) {
                                           AddClick(shown.selectButton, [this] { SetShow(m_luckMask, false); });
                                       });
            SetShow(m_luckMask, true);
        });
    });
}

// Those of legends who stand in the camp. In battles the others help, too.
void TrialIslandReadyUIForm::UpdateAidSkill() {
    // A skill is listed if its soldier stands on a place other than 0, is a legend and is owned by
    // the account, and if the run has the skill in allAidSkills. Two soldiers with the same skill
    // give one icon.
    std::vector<const SkillConfig*> skills;
    for (const Unit& unit : allTrialSoldiers) {
        const auto id = static_cast<int32_t>(unit->SoldierId());
        const SoldierConfig* soldier = unit->PosId() ? DataConfig::Get<SoldierDataConfig>().Find(id, false) : nullptr;
        const auto* own = VK_Base::Data::FindId(VK_Base::Data::AccountInfo::GetInstance().accountSoldierInfos, id);
        if (!soldier || soldier->rank != Rank::Legend || !own) continue;
        // The star is that of the soldier in the account, not unit->StarLv(), which belongs to the
        // run.
        const StarConfig* star = DataConfig::Get<StarDataConfig>().GetTaskByIdAndNum(id, own->star);
        for (const int32_t help : star ? star->AssistanceSkill : std::vector<int32_t>())
            if (const SkillConfig* skill = SkillConfig::Get(help);
                std::ranges::count(allAidSkills, skill) && !std::ranges::count(skills, skill))
                skills.push_back(skill);
    }
    FillItems<SkillIconUIItem>(m_aidSkillContent, skills);
}

// --- The player moves somebody

void TrialIslandReadyUIForm::Listen(TrialUnitItem& item) {
    // The callbacks may hold the item by reference because they are its own members and go when it
    // goes.
    item.Dragged = [this, &item](bool begins) {
        ShowUpgrades(begins ? item.trialSoldier : nullptr);
        m_isHolding = begins;
        // Put off to the next turn so that Dropped comes first. By then Drop has raised m_moves if
        // a move began, and Refresh goes on waiting for the reply.
        if (!begins && m_isOld) After(0, Clock::Real, [this] { Refresh(); });  // first he puts it down
    };
    item.Dropped = [this, &item](uint32_t place) { Drop(item, place); };
}

// Marks the places where letting go would join two units. With nobody dragged, the first test
// fails for each cell and all marks go out.
void TrialIslandReadyUIForm::ShowUpgrades(const Unit& dragged) {
    for (const auto& cell : allGrids)
        cell->ChangeUpgradeShow(dragged && cell->trialSoldier
                                && TrialCamp::Judge(Shape(dragged), cell->mPlace, Shape(cell->trialSoldier))
                                       == TrialCamp::Drop::Merge);
}

// The camp shows the change when the server has agreed.
Engine::FreeTask<> TrialIslandReadyUIForm::Drop(TrialUnitItem& item, uint32_t place) {
    // The item may be gone when the reply comes, so after the wait only this Ref is used, along
    // with the id taken below.
    const Ref<TrialUnitItem> dragged = &item;
    // He may have joined another one since, or stand elsewhere.
    const uint64_t id = item.trialSoldier->OnlyId();
    const auto unit = std::ranges::find(allTrialSoldiers, id, &Msg::TrialCampSoldier::OnlyId);
    const TrialCamp::Drop outcome = unit == allTrialSoldiers.end()
                                        ? TrialCamp::Drop::Back
                                        : TrialCamp::Judge(Shape(*unit), place, Shape(place ? UnitAt(place) : nullptr));
    // The cards of two who join would take the place of those that wait for him, or are on the way.
    const bool mayJoin = m_moves == 0 && !m_LevelUpUIForm->IsActiveSelf();
    // Sent back without asking the server. Only joining has to wait for other moves; the rest may
    // run side by side, which is why m_moves is a counter and not a flag.
    if (outcome == TrialCamp::Drop::Back || (outcome == TrialCamp::Drop::Merge && !mayJoin)) {
        item.GoBack();
        co_return;
    }
    // With two moves under way it stands at 2. The first reply lowers it to 1 and Refresh still
    // waits; the second brings 0 and the camp is painted once with both.
    ++m_moves;
    const auto moving = Move(id, place);
    const auto reply = co_await moving;
    --m_moves;
    if (!IsAlive()) co_return;
    if (!reply && dragged) dragged->GoBack();
    // Comes before the return for a missing reply, since a change from elsewhere may have been put
    // off during a move that failed.
    if (m_isOld) Refresh();
    if (!reply) co_return;
    // What has become of them, the server says: others may have been on the way there.
    if (!reply->DeleteOnlyId() || !HasRun()) co_return;
    // Reached only if the reply names a unit that is gone, so a plain move offers no cards.
    // LoadCard reads the offers from the run, so they have to be stored there first.
    msApplyTrialCampInfo->CampInfo()->StrengthenInfos() = reply->Select();
    LoadCard();
}

// --- Who has a new star may learn something

void TrialIslandReadyUIForm::LoadCard() {
    // Serves both the opening of the screen and a fresh join. Offers without a row are dropped,
    // and if that leaves none, the panel stays hidden and the new star is shown at once.
    LevelCards cards;
    if (HasRun())
        for (const auto& offer : msApplyTrialCampInfo->CampInfo()->StrengthenInfos())
            if (const auto* row =
                    DataConfig::GetConfig<SoldierEnhancementConfig>(static_cast<int32_t>(offer->ConfigId())))
                cards.push_back(
                    std::make_shared<LevelCard>(CardType::SoldierEnhancement, row->id, row->weight, row->soldierId));
    SetShow(m_LevelUpUIForm, !cards.empty());
    FillItems<LevelUpCardUIItem>(m_CardSelet, cards, [this](LevelUpCardUIItem& item, const auto& card) {
        AddClick(item.invokeButton, [this, id = static_cast<uint32_t>(card->id)] { return CloseCard(id); });
    });
    if (cards.empty()) ShowNewStar();
}

Engine::Task<> TrialIslandReadyUIForm::CloseCard(uint32_t enhancement) {
    const Task<bool> learning = Learn(enhancement);
    const bool isLearned = co_await learning;
    // Looks at the offers again, so any still there are shown, and the star's effect follows the
    // last. If learning failed, the cards stay up for another try.
    if (isLearned && IsAlive()) LoadCard();
}

void TrialIslandReadyUIForm::ShowNewStar() {
    // Taken and set to 0 in one step, so that a later LoadCard without offers does not play the
    // effect again. Only places of the camp are searched: for a unit in the bag the id is used up
    // without an effect.
    const uint64_t id = std::exchange(newStar, 0);
    for (const auto& cell : allGrids)
        if (const Unit unit = UnitAt(cell->mPlace); unit && unit->OnlyId() == id) cell->ShowUpgradeEffect(*unit);
}

}  // namespace VK_UI
