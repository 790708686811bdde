// What the player shows of himself, and what he has looked at.
#include "game/DuveDez/Config/Texts/PortraitConfig.h"
#include "game/DuveDez/Msg/C2SDeleteRedInfo.h"
#include "game/DuveDez/Msg/C2SGetAllFrame.h"
#include "game/DuveDez/Msg/C2SGetAllHeadIcon.h"
#include "game/DuveDez/Msg/C2SGetAllTitle.h"
#include "game/DuveDez/Msg/C2STriggerRedInfo.h"
#include "game/DuveDez/Msg/C2SWearFrame.h"
#include "game/DuveDez/Msg/C2SWearHeadIcon.h"
#include "game/DuveDez/Msg/C2SWearTitle.h"
#include "game/DuveDez/Msg/Role.h"
#include "game/DuveDez/Msg/S2CDeleteRedInfo.h"
#include "game/DuveDez/Msg/S2CGetAllFrame.h"
#include "game/DuveDez/Msg/S2CGetAllHeadIcon.h"
#include "game/DuveDez/Msg/S2CGetAllRedInfo.h"
#include "game/DuveDez/Msg/S2CGetAllTitle.h"
#include "game/DuveDez/Msg/S2CGetRedInfo.h"
#include "game/DuveDez/Msg/S2CTriggerRedInfo.h"
#include "game/DuveDez/Msg/S2CWearFrame.h"
#include "game/DuveDez/Msg/S2CWearHeadIcon.h"
#include "game/DuveDez/Msg/S2CWearTitle.h"
#include "server/Answer.h"
#include "server/Errors.h"

namespace Server {
namespace {

bool Contains(const std::vector<uint32_t>& ids, uint32_t id) {
    return std::find(ids.begin(), ids.end(), id) != ids.end();
}

// ---- Head icons, frames and titles: `Owned` is the message that lists them.

template <class Owned, class Table>
void FirstOwned(Player&, Owned& owned) {
    const auto& rows = DataConfig::Get<Table>().values;
    if (!rows.empty()) owned.ConfigIds().push_back(static_cast<uint32_t>(rows.front()->id));
}

template <class Request, class Owned>
void List(Player& player, const Request&, Owned& reply) {
    reply.MergeFrom(player.State<Owned>());
}

template <class Request, class Reply, class Owned, void (Msg::Role::*Set)(uint32_t)>
void Wear(Player& player, const Request& request, Reply& reply) {
    if (!Contains(player.State<Owned>().ConfigIds(), request.ConfigId())) throw Refusal{InvalidRequest};
    (player.Role().*Set)(request.ConfigId());
    reply.SetConfigId(request.ConfigId());
}

// ---- Red dots

void TriggerRedInfo(Player& player, const Msg::C2STriggerRedInfo& request, Msg::S2CTriggerRedInfo& reply) {
    auto& marks = player.State<Msg::S2CGetAllRedInfo>().Infos();
    for (const uint32_t id : request.Ids()) {
        if (std::any_of(marks.begin(), marks.end(), [&](const auto& mark) { return mark->Id() == id; })) continue;
        marks.push_back(std::make_shared<Msg::RedInfo>());
        marks.back()->SetId(id);
    }
    reply.Infos() = marks;
}

void DeleteRedInfo(Player& player, const Msg::C2SDeleteRedInfo& request, Msg::S2CDeleteRedInfo& reply) {
    std::erase_if(player.State<Msg::S2CGetRedInfo>().ItemId(),
                  [&](uint32_t id) { return Contains(request.ItemId(), id); });
    reply.ItemId() = request.ItemId();
}

const Beginning s_beginnings[] = {Beginning(FirstOwned<Msg::S2CGetAllHeadIcon, HeadDataConfig>),
                                  Beginning(FirstOwned<Msg::S2CGetAllFrame, FrameDataConfig>),
                                  Beginning(FirstOwned<Msg::S2CGetAllTitle, TitleDataConfig>)};
const Answer s_answers[] = {
    Answer(List<Msg::C2SGetAllHeadIcon, Msg::S2CGetAllHeadIcon>, Answer::Kind::Look),
    Answer(List<Msg::C2SGetAllFrame, Msg::S2CGetAllFrame>, Answer::Kind::Look),
    Answer(List<Msg::C2SGetAllTitle, Msg::S2CGetAllTitle>, Answer::Kind::Look),
    Answer(Wear<Msg::C2SWearHeadIcon, Msg::S2CWearHeadIcon, Msg::S2CGetAllHeadIcon, &Msg::Role::SetHeadIcon>),
    Answer(Wear<Msg::C2SWearFrame, Msg::S2CWearFrame, Msg::S2CGetAllFrame, &Msg::Role::SetFrame>),
    Answer(Wear<Msg::C2SWearTitle, Msg::S2CWearTitle, Msg::S2CGetAllTitle, &Msg::Role::SetTitle>),
    Answer(TriggerRedInfo),
    Answer(DeleteRedInfo),
};

}  // namespace
}  // namespace Server
