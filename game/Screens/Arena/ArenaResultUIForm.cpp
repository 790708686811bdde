/*
 * Fills the result screen of an arena fight from ArenaMainUIFormState::mBattleEnd. OnInit settles
 * who won, then hands the same result to SetPoint for the changes in points and place and to
 * LeftPoint for the two armies. Names and heads are not in that result but come from the account
 * and from InGamingData, so these must still hold the fight just ended.
 */
#include "game/Screens/Arena/ArenaResultUIForm.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/ArenaState.h"
#include "game/Battle/InGamingData.h"
#include "game/Screens/Arena/ArenaItems.h"
#include "game/Screens/Widgets/PlayerNodes.h"
#include "game/Tables/Config/IdRanges.h"
#include "game/Tables/Messages/ArenaLineupInfo.h"
#include "game/Tables/Messages/ArenaLoginInfo.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/S2CAreaBattleEnd.h"

namespace VK_UI {

ENGINE_REGISTER(ArenaResultUIForm, UIFormBase);

// Two lost bouts rule out a victory: won, lost, won counts as one, while won, lost, lost does not.
// The check for won > 0 turns down an empty list and a single lost bout, which the limit on losses
// alone would let through.
bool ArenaResultUIForm::IsVictory(const std::vector<bool>& bouts) {
    const auto won = std::ranges::count(bouts, true), lost = std::ranges::count(bouts, false);
    return won > 0 && (bouts.size() == 1 || lost < 2);
}

// The name goes into each path twice: "rank" gives m_point/rank/m_ranknumS for the old value,
// m_ranknumE for the new one and m_ranknumAdd for the difference.
ArenaResultUIForm::Change::Change(ArenaResultUIForm* form, const std::string& name)
    : Before(form, "m_point/" + name + "/m_" + name + "numS"),
      Now(form, "m_point/" + name + "/m_" + name + "numE"),
      Difference(form, "m_point/" + name + "/m_" + name + "numAdd") {}

// The caller decides what is worse, since a growing number is good for points but bad for a place.
// Before keeps its colour.
void ArenaResultUIForm::Change::Show(const std::string& before, const std::string& now, const std::string& change,
                                     bool isWorse) const {
    SetText(Before, before);
    SetText(Now, now);
    SetText(Difference, change);
    const Engine::Colour colour =
        isWorse ? Engine::Colour(0.9f, 0.34f, 0.3f, 1) : Engine::Colour(0.43f, 0.8f, 0.45f, 1);
    for (const auto& text : {Now.Get(), Difference.Get()}) text->SetColour(colour);
}

void ArenaResultUIForm::OnInit(const Value& userdata) {
    BattleEnd::OnInit(userdata);
    LetLeave({m_InfoMask});
    const auto end = ArenaMainUIFormState::mBattleEnd;
    // Without a result the screen stays as the base class has set it up.
    if (!end) return;
    const bool victory = IsVictory({end->IsVictory().begin(), end->IsVictory().end()});
    SetShow(m_Victory, victory);
    SetShow(m_Fail, !victory);
    if (!victory) m_UptoPanel->Show(*this);
    ShowMvp(true);
    ShowGoods(m_Reward, end->Items());
    SetPoint(*end);
    LeftPoint(*end, victory);
    const auto& role = VK_Base::Data::AccountInfo::GetInstance().accountRoleInfo;
    // Marks a new battle only if the result's TRoleId is the player's own id; login info and role
    // may both be absent, hence the checks first.
    if (const auto& login = ArenaMainUIFormState::mArenaLoginInfo; login && role && end->TRoleId() == role->onlyId)
        login->SetIsNewBattle(true);
    // Only a rise opens the window: from 3 to 4 does, an equal or lower value does not. The new
    // value goes first.
    if (end->BeforeDan() < end->CurDan())
        VKUIManager::Open<ArenaRankUpUIItem>(UIScene::UIItem, ArenaRankUpData{end->CurDan(), end->BeforeDan()});
}

void ArenaResultUIForm::SetPoint(const Msg::S2CAreaBattleEnd& end) {
    // Widened to 64 bits before subtracting, or a fall from 1200 to 1185 would wrap around to
    // 4294967281 instead of giving -15.
    const auto difference = [](uint32_t from, uint32_t to) { return static_cast<int64_t>(to) - from; };
    const int64_t points = difference(end.BeforePoint(), end.CurPoint());
    m_point.Show(std::to_string(end.BeforePoint()), std::to_string(end.CurPoint()),
                 Engine::Format(points < 0 ? "{0}" : "+{0}", points), points < 0);
    // The smaller a place, the better; who has none has 0.
    const int64_t places = difference(end.CurRank(), end.BeforeRank());
    // From 12 to 9 gives 12 - 9, shown as "+3". With a 0 on either side the difference would mean
    // nothing, so "-" stands there; losing a place counts as worse, gaining a first one does not.
    const bool hadPlace = end.BeforeRank() != 0, hasPlace = end.CurRank() != 0;
    const auto place = [](uint32_t rank) { return rank ? std::to_string(rank) : "-"; };
    m_rank.Show(place(end.BeforeRank()), place(end.CurRank()),
                hadPlace && hasPlace ? Engine::Format(places < 0 ? "{0}" : "+{0}", places) : "-",
                hadPlace && (!hasPlace || places < 0));
}

// Both armies, each with its hero.
void ArenaResultUIForm::LeftPoint(const Msg::S2CAreaBattleEnd& end, bool victory) {
    SetText(m_d1myranknum, std::to_string(end.MyFight()));
    SetText(m_d2otherranknum, std::to_string(end.TFight()));
    SetShow(m_d1leftsheng, victory);
    SetShow(m_d1rightsheng, !victory);
    const auto& fight = VK_Base::InGamingData::mArenaStarBattleData;
    if (const auto& role = VK_Base::Data::AccountInfo::GetInstance().accountRoleInfo)
        SetText(m_d1myName, PlainText(role->name));
    SetText(m_d2otherName, PlainText(fight.enemyName));
    // Takes the first hero in the army's first team and stops there. With no team or no hero in
    // it, the image stays as it was.
    const auto show = [this](const Ref<Image>& head, const auto& team) {
        if (team.empty() || !team.front()) return;
        for (const uint32_t unit : team.front()->HeroAndSoldierIds())
            if (IdRanges::Heroes.Has(static_cast<int32_t>(unit))) return SetHeroHead(head, static_cast<int32_t>(unit));
    };
    show(m_d1myHead, fight.selfTeamInfo);
    show(m_d1otherHead, fight.arenaRobotLineupInfo);
}

}  // namespace VK_UI
