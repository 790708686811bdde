#include "game/Screens/Battle/WaysUp.h"

#include "game/Account/Data/RookieGuideData.h"
#include "game/Screens/Battle/BattleEnd.h"
#include "game/Screens/Hub/MainUIForm.h"
#include "game/Screens/RedDots/HubDot.h"
#include "game/Screens/Talents/TalentReds.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Tables/Config/Ids.h"

namespace VK_UI {

ENGINE_REGISTER(WaysUp, UIFormBase);

Engine::Ref<Engine::Button> WaysUp::Show(BattleEnd& result) {
    SetShow(Ref<SceneObject>(&Object()), true);
    SetShow(m_gotoCity, VKTools::IsLockPanel(FunctionId::MainCity));
    SetShow(m_gotoTalent, VKTools::IsLockPanel(FunctionId::Talents));
    using Main = MainUIForm;
    const struct {
        const Bound<Button>& Way;
        const char *Form, *Node;
        bool (*HasNews)();
    } ways[] = {{m_gotoCity, "CityUIform", "", &Main::CityRed},
                {m_gotoEquip, "HeroUIform", "", &Main::HeroRed},
                {m_gotoTalent, "HeroUIform", "m_Talent",
                 [] { return RedDots::RedTree(RedDots::TalentTree, TalentNewConfig::TalentType::eAll).NeedRed(); }},
                {m_gotoSoldier, "SoldierUIform", "", &Main::SoldierRed},
                {m_gotoUp, "LineUpNewUIForm", "", [] { return HubDot::Waits("m_Lineup"); }},
                {m_gotoPool, "PoolUIForm", "", [] { return HubDot::Waits("m_CardPool"); }}};
    Ref<Button> best;
    for (const auto& [button, form, node, hasNews] : ways) {
        AddClick(button, [&result, form, node] {
            VK_Base::RookieGuideData::mOpenPanelAfterBattle = {form, node};
            result.ClosePanel();
        });
        const bool news = button->Object().IsActiveSelf() && hasNews();
        SetShow(button->Object().Find("red"), news);
        if (news && !best) best = button;
    }
    return best ? best : m_gotoPool.Get();
}

}  // namespace VK_UI
