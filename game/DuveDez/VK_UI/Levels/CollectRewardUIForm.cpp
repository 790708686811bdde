/*
 * Shows how a resource level ended, from the server's message that comes as userdata: the level,
 * the first player's name, the number of players, their heads and the goods.
 */
#include "game/DuveDez/VK_UI/Levels/CollectRewardUIForm.h"

#include "game/DuveDez/Config/Maps/MapDesConfig.h"
#include "game/DuveDez/Msg/CommonPlayerInfo.h"
#include "game/DuveDez/Msg/S2CResourceBarrierEnd.h"
#include "game/DuveDez/VK_UI/Levels/MapItems.h"
#include "game/DuveDez/VK_UI/Widgets/HeroIconUIitem.h"
#include "game/DuveDez/VK_UI/Widgets/RewardItem.h"

namespace VK_UI {

ENGINE_REGISTER(CollectRewardUIForm, UIFormBase);

void CollectRewardUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    // For the first second of real time a tap on the background does nothing. This is set before
    // the check below, so that a form without a message can be closed too.
    After(1, Clock::Real, [this] { AddClick(m_Bg, [this] { Close(); }); });
    const auto end = userdata.AsOr<std::shared_ptr<Msg::S2CResourceBarrierEnd>>({});
    // The list has to hold someone, since front() below is undefined on an empty one.
    if (!end || end->PlayerInfos().empty()) return;
    if (const auto* level = MapCollectConfig::Get(static_cast<int32_t>(end->ConfigId())))
        SetText(m_LevelName, level->Names());
    SetText(m_FriendName, end->PlayerInfos().front()->Name());
    SetText(m_num, std::to_string(end->PlayerNum()));
    FillItems<HeroHeadUIItem>(m_HeadScroll, end->PlayerInfos());
    ShowGoods(m_ItemScroll, end->SurpassItems());
}

}  // namespace VK_UI
