/*
 * Fills the result screen once, from the server answer handed over at opening, and sends no
 * request of its own.
 */
#include "game/Screens/Levels/CollectRewardUIForm.h"

#include "game/Screens/Widgets/HeroIconUIitem.h"
#include "game/Screens/Widgets/PlayerNodes.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Messages/CommonPlayerInfo.h"
#include "game/Tables/Messages/S2CResourceBarrierEnd.h"

namespace VK_UI {

ENGINE_REGISTER(CollectRewardUIForm, UIFormBase);

void CollectRewardUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    // Until this delay on the real clock has passed, a tap on the background does nothing. It is
    // set up before the early return below, so a form opened without a usable answer can still be
    // closed.
    After(1, Clock::Real, [this] { AddClick(m_Bg, [this] { Close(); }); });
    const auto end = userdata.AsOr<std::shared_ptr<Msg::S2CResourceBarrierEnd>>({});
    if (!end || end->PlayerInfos().empty()) return;
    if (const auto* level = MapCollectConfig::Get(static_cast<int32_t>(end->ConfigId())))
        SetText(m_LevelName, level->Names());
    SetText(m_FriendName, PlainText(end->PlayerInfos().front()->Name()));
    SetText(m_num, std::to_string(end->PlayerNum()));
    SetShow(m_InAll, end->PlayerNum() > 1);
    FillItems<HeroHeadUIItem>(m_HeadScroll, end->PlayerInfos());
    ShowGoods(m_ItemScroll, end->SurpassItems());
}

}  // namespace VK_UI
