#include "game/Screens/Battle/WaysUp.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/State/HeroState.h"
#include "game/Account/Tools/EquipmentTools.h"
#include "game/Account/Tools/GrowthTools.h"
#include "game/Screens/Battle/BattleEnd.h"
#include "game/Screens/RedDots/HubDot.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Units/SoldierConfig.h"

namespace VK_UI {

using namespace VK_Base::Data;

ENGINE_REGISTER(WaysUp, UIFormBase);

namespace {

// The tab of the heroes' screen where the one who leads gets stronger now; empty for the first page, and null when
// there is none. The dot of the heroes also tells of pieces that the player has still to look at, and of heroes who
// don't fight.
const char* PageForHero() {
    const auto* hero = FindId(AccountInfo::GetInstance().accountHeroInfos, LeadingHero());
    if (!hero) return nullptr;
    if (VKTools::HasBetterEquipment(hero->id)) return "";
    if (VKTools::HasBetterRelic(hero->id)) return "m_RelicToggle";
    if (VKTools::HasFreePotential(*hero)) return "m_PotentialToggle";
    return nullptr;
}

// That of the soldiers' screen where the one whom it shows first gets stronger now. Its lesson about stars needs the
// first page, and chooses its soldier.
const char* PageForSoldier() {
    const auto soldiers = VKTools::OwnSoldiers();
    const bool isTaught =
        VK_Base::RookieGuideData::StarGuide
        && std::ranges::any_of(AccountInfo::GetInstance().accountSoldierInfos, &VKTools::CanRaiseStar);
    if (soldiers.empty() || isTaught) return "";
    const SoldierInfo& first = *FindId(AccountInfo::GetInstance().accountSoldierInfos, soldiers.front()->id);
    if (VKTools::CanRaiseStar(first) || VKTools::CanTakeStarTask(first)) return "";
    return VKTools::HasFreePotential(first)   ? "m_PotentialToggle"
           : VKTools::CanRaiseSoulSeal(first) ? "m_HunYinToggle"
                                              : "";
}

}  // namespace

Engine::Ref<Engine::Button> WaysUp::Show(BattleEnd& result) {
    SetShow(Ref<SceneObject>(&Object()), true);
    SetShow(m_gotoCity, VKTools::IsLockPanel(FunctionId::MainCity));
    SetShow(m_gotoTalent, VKTools::IsLockPanel(FunctionId::Talents));
    SetShow(m_gotoPool, VKTools::IsLockPanel(FunctionId::Pool));
    const char* const page = PageForHero();
    const struct {
        const Bound<Button>& Way;
        const char *Form, *Node;
        const char* Dot;  // of the hub, which shows when there is news
    } ways[] = {{m_gotoEquip, "HeroUIform", page ? page : "", "m_Yx"},
                {m_gotoTalent, "HeroUIform", "m_Talent", "m_gotoTalent"},
                {m_gotoSoldier, "SoldierUIform", PageForSoldier(), "m_Yl"},
                {m_gotoUp, "LineUpNewUIForm", "", "m_Lineup"},
                {m_gotoCity, "CityUIform", "", "m_gotoCity"},
                {m_gotoPool, "PoolUIForm", "", "m_CardPool"}};
    // Nobody helps as much as those who wait at home.
    const bool someWait = LineUpNewUIFormState::PlaceForIdle().has_value();
    Ref<Button> best = someWait ? m_gotoUp.Get() : Ref<Button>();
    for (const auto& [button, form, node, dot] : ways) {
        AddClick(button, [&result, form, node, joins = someWait && &button == &m_gotoUp] {
            if (joins) VK_Base::RookieGuideData::mJoinGuide = true;  // the line-up shows how
            VK_Base::RookieGuideData::mOpenPanelAfterBattle = {form, node};
            result.ClosePanel();
        });
        const bool news = button->Object().IsActiveSelf() && HubDot::Waits(dot);
        SetShow(button->Object().Find("red"), news);
        const bool helps = &button == &m_gotoEquip ? page != nullptr : news;
        if (helps && !best) best = button;
    }
    if (best) return best;
    return m_gotoPool->Object().IsActiveSelf() ? m_gotoPool.Get() : m_gotoUp.Get();
}

}  // namespace VK_UI
