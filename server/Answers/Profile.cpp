// What the player shows of himself, and what he has looked at.
#include "engine/Core/Date.h"
#include "engine/Core/Text.h"
#include "engine/Core/Unicode.h"
#include "game/Tables/Config/IdRanges.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Texts/PortraitConfig.h"
#include "game/Tables/Config/Texts/ScreenConfig.h"
#include "game/Tables/Messages/C2SDeleteRedInfo.h"
#include "game/Tables/Messages/C2SGetAllFrame.h"
#include "game/Tables/Messages/C2SGetAllHeadIcon.h"
#include "game/Tables/Messages/C2SGetAllTitle.h"
#include "game/Tables/Messages/C2SGetNotice.h"
#include "game/Tables/Messages/C2SLookNotice.h"
#include "game/Tables/Messages/C2STriggerRedInfo.h"
#include "game/Tables/Messages/C2SUseRedeemCode.h"
#include "game/Tables/Messages/C2SWearFrame.h"
#include "game/Tables/Messages/C2SWearHeadIcon.h"
#include "game/Tables/Messages/C2SWearTitle.h"
#include "game/Tables/Messages/RedeemedCodes.h"
#include "game/Tables/Messages/Role.h"
#include "game/Tables/Messages/S2CDeleteRedInfo.h"
#include "game/Tables/Messages/S2CGetAllFrame.h"
#include "game/Tables/Messages/S2CGetAllHeadIcon.h"
#include "game/Tables/Messages/S2CGetAllRedInfo.h"
#include "game/Tables/Messages/S2CGetAllTitle.h"
#include "game/Tables/Messages/S2CGetRedInfo.h"
#include "game/Tables/Messages/S2COpObject.h"
#include "game/Tables/Messages/S2CTriggerRedInfo.h"
#include "game/Tables/Messages/S2CWearFrame.h"
#include "game/Tables/Messages/S2CWearHeadIcon.h"
#include "game/Tables/Messages/S2CWearTitle.h"
#include "server/Answer.h"
#include "server/Clock.h"
#include "server/Errors.h"
#include "server/Gear.h"
#include "server/Notices.h"
#include "server/Portraits.h"

namespace Server {
namespace {

bool Contains(const std::vector<uint32_t>& ids, uint32_t id) {
    return std::find(ids.begin(), ids.end(), id) != ids.end();
}

// ---- Head icons, frames and titles: `Owned` is the message that lists them.

template <class Owned, class Table>
void FirstOwned(Player&, Owned& owned) {
    // The starting list holds the id of the table's first row. With an empty table it stays empty,
    // and Wear then refuses until GivePortrait has added something.
    const auto& rows = DataConfig::Get<Table>().values;
    if (!rows.empty()) owned.ConfigIds().push_back(static_cast<uint32_t>(rows.front()->id));
}

// The kept state is a message of the same type as the reply, so the answer is a plain merge of it.
template <class Request, class Owned>
void List(Player& player, const Request&, Owned& reply) {
    reply.MergeFrom(player.State<Owned>());
}

// The setter is a template argument, so one body serves the three kinds. Owned names the list to
// search and Set the field of the role to change; the two must be of the same kind, which the
// compiler doesn't check.
template <class Request, class Reply, class Owned, void (Msg::Role::*Set)(uint32_t)>
void Wear(Player& player, const Request& request, Reply& reply) {
    // Checked before the role is touched, so a refused request leaves him wearing what he wore.
    if (!Contains(player.State<Owned>().ConfigIds(), request.ConfigId())) throw Refusal{InvalidRequest};
    (player.Role().*Set)(request.ConfigId());
    reply.SetConfigId(request.ConfigId());
}

// ---- Notices

void GetNotice(Player& player, const Msg::C2SGetNotice&, Msg::S2CGetNotice& reply) {
    // Built anew from the table at each request, so notices come and go by the clock. The ids he
    // has read are kept apart from them and are sent even when their notice has ended.
    reply.NoticeInfos() = CurrentNotices();
    reply.LookConfigIds() = player.State<Msg::S2CLookNotice>().ConfigIds();
}

void LookNotice(Player& player, const Msg::C2SLookNotice& request, Msg::S2CLookNotice& reply) {
    auto& read = player.State<Msg::S2CLookNotice>().ConfigIds();
    for (const uint32_t id : request.ConfigIds()) {
        RowOf<NoticeConfig>(id);
        // Since the list is searched again after each push, an id that stands twice in one request
        // is still noted once.
        if (!Contains(read, id)) read.push_back(id);
    }
    reply.ConfigIds() = request.ConfigIds();
}

// ---- Codes for presents, each good once for a player

void UseRedeemCode(Player& player, const Msg::C2SUseRedeemCode& request, Msg::S2CUseRedeemCode& reply) {
    // The keys must be in capitals, because what the player types is turned into capitals before
    // the search.
    static const std::map<std::string, Amounts, std::less<>> codes = {
        {"WELCOME", {{ItemId::Diamonds, 100}, {ItemId::NameCard, 1}, {100002, 1}, {120001, 1}}},
        {"LANTERN", {{ItemId::Copper, 500}, {100003, 1}, {110002, 1}}},
    };
    const std::string code = Engine::ToUpper(Engine::Trim(request.Code()));
    const auto gift = codes.find(code);
    if (gift == codes.end()) throw Refusal{InvalidRequest};
    auto& used = player.State<Msg::RedeemedCodes>().Codes();
    // It is the tidied code that is compared and kept, so "Lantern" after "LANTERN" counts as the
    // same code. Both refusals come before anything is changed.
    if (std::ranges::count(used, code)) throw Refusal{TakenAlready};
    used.push_back(code);
    Give(player, gift->second, reply.Items());
}

// ---- Red dots

void TriggerRedInfo(Player& player, const Msg::C2STriggerRedInfo& request, Msg::S2CTriggerRedInfo& reply) {
    // With 999 marks one new id still fits and the next is refused.
    constexpr size_t most = 1000;  // the client numbers them
    auto& marks = player.State<Msg::S2CGetAllRedInfo>().Infos();
    for (const uint32_t id : request.Ids()) {
        // Known ids are skipped before the limit is looked at, so repeating an old one is accepted
        // even when the list is full.
        if (std::any_of(marks.begin(), marks.end(), [&](const auto& mark) { return mark->Id() == id; })) continue;
        if (marks.size() >= most) throw Refusal{InvalidRequest};
        marks.push_back(std::make_shared<Msg::RedInfo>());
        marks.back()->SetId(id);
    }
    // The client gets the whole list, not just the new marks.
    reply.Infos() = marks;
}

// Works on the ids that Add notes for new portraits, not on the marks of TriggerRedInfo, which lie
// in another message. Ids that aren't in the list are passed over, and the reply repeats the
// request as it came.
void DeleteRedInfo(Player& player, const Msg::C2SDeleteRedInfo& request, Msg::S2CDeleteRedInfo& reply) {
    std::erase_if(player.State<Msg::S2CGetRedInfo>().ItemId(),
                  [&](uint32_t id) { return Contains(request.ItemId(), id); });
    reply.ItemId() = request.ItemId();
}

// Each pairs a list with its table. A wrong pair would still compile and start the list with an id
// of another kind.
const Beginning s_firstPortraits[] = {Beginning(FirstOwned<Msg::S2CGetAllHeadIcon, HeadDataConfig>),
                                      Beginning(FirstOwned<Msg::S2CGetAllFrame, FrameDataConfig>),
                                      Beginning(FirstOwned<Msg::S2CGetAllTitle, TitleDataConfig>)};
// Look stands here with the answers that just read the player's state. LookNotice goes without it
// in spite of its name, since it adds to the list of read notices.
const Answer s_profileAnswers[] = {
    Answer(List<Msg::C2SGetAllHeadIcon, Msg::S2CGetAllHeadIcon>, Look),
    Answer(List<Msg::C2SGetAllFrame, Msg::S2CGetAllFrame>, Look),
    Answer(List<Msg::C2SGetAllTitle, Msg::S2CGetAllTitle>, Look),
    Answer(Wear<Msg::C2SWearHeadIcon, Msg::S2CWearHeadIcon, Msg::S2CGetAllHeadIcon, &Msg::Role::SetHeadIcon>),
    Answer(Wear<Msg::C2SWearFrame, Msg::S2CWearFrame, Msg::S2CGetAllFrame, &Msg::Role::SetFrame>),
    Answer(Wear<Msg::C2SWearTitle, Msg::S2CWearTitle, Msg::S2CGetAllTitle, &Msg::Role::SetTitle>),
    Answer(GetNotice, Look),
    Answer(LookNotice),
    Answer(UseRedeemCode),
    Answer(TriggerRedInfo),
    Answer(DeleteRedInfo),
};

// Puts the id into the owned list and among the red dots, then tells the client of the one
// insertion. It doesn't check whether the id is there already, so a second call would list it
// twice; OwnsPortrait can be asked beforehand. Change is deduced from the setter, so callers name
// just Owned.
template <class Owned, class Change>
void Add(Player& player, uint32_t id, void (Msg::S2COpObject::*set)(std::shared_ptr<Change>)) {
    player.State<Owned>().ConfigIds().push_back(id);
    player.State<Msg::S2CGetRedInfo>().ItemId().push_back(id);
    auto change = std::make_shared<Change>();
    change->Insert().push_back(id);
    Msg::S2COpObject told;
    (told.*set)(change);
    player.Push(told);
}

}  // namespace

std::vector<std::shared_ptr<Msg::NoticeInfo>> CurrentNotices() {
    // The table's times are written by the wall clock; taking off WallAhead brings them to the
    // scale of TimeStamp, with which they are compared below.
    const auto at = [](const std::string& text) {
        return static_cast<uint64_t>(Engine::DateTime::Parse(text).value().UnixSeconds()) - WallAhead;
    };
    std::vector<std::shared_ptr<Msg::NoticeInfo>> notices;
    for (const auto& row : DataConfig::Get<NoticeDataConfig>().values) {
        auto notice = std::make_shared<Msg::NoticeInfo>();
        notice->SetConfigId(static_cast<uint32_t>(row->id));
        notice->SetTitle(row->Name);
        notice->SetText(row->content);
        notice->SetStartTime(at(row->start));
        notice->SetEndTime(at(row->ending));
        // The start belongs to the notice, the end doesn't: one from 100 to 200 is shown at 100
        // and at 199, but no longer at 200. So two notices that follow each other don't overlap.
        if (notice->StartTime() <= TimeStamp() && TimeStamp() < notice->EndTime()) notices.push_back(notice);
    }
    return notices;
}

// The range in which the id lies decides which list is searched. An id outside the three ranges is
// not owned.
bool OwnsPortrait(Player& player, uint32_t id) {
    const auto row = static_cast<int32_t>(id);
    if (IdRanges::Heads.Has(row)) return Contains(player.State<Msg::S2CGetAllHeadIcon>().ConfigIds(), id);
    if (IdRanges::Frames.Has(row)) return Contains(player.State<Msg::S2CGetAllFrame>().ConfigIds(), id);
    return IdRanges::Titles.Has(row) && Contains(player.State<Msg::S2CGetAllTitle>().ConfigIds(), id);
}

// Picks the list by the same ranges as OwnsPortrait, so what is given here is found there. False
// means that the id is no portrait and that nothing was changed.
bool GivePortrait(Player& player, uint32_t id) {
    const auto row = static_cast<int32_t>(id);
    if (IdRanges::Heads.Has(row))
        Add<Msg::S2CGetAllHeadIcon>(player, id, &Msg::S2COpObject::SetHead);
    else if (IdRanges::Frames.Has(row))
        Add<Msg::S2CGetAllFrame>(player, id, &Msg::S2COpObject::SetFrame);
    else if (IdRanges::Titles.Has(row))
        Add<Msg::S2CGetAllTitle>(player, id, &Msg::S2COpObject::SetTitle);
    else
        return false;
    return true;
}

}  // namespace Server
