// What the postman brings.
#include "server/Mail.h"

#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Limits.h"
#include "game/Tables/Messages/C2SDeleteMail.h"
#include "game/Tables/Messages/C2SGetAllMail.h"
#include "game/Tables/Messages/C2SReadMail.h"
#include "game/Tables/Messages/C2SReceiveMail.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/Mail.h"
#include "game/Tables/Messages/S2CDeleteMail.h"
#include "game/Tables/Messages/S2CGetAllMail.h"
#include "game/Tables/Messages/S2CNewMail.h"
#include "game/Tables/Messages/S2CReadMail.h"
#include "game/Tables/Messages/S2CReceiveMail.h"
#include "server/Answer.h"
#include "server/Bag.h"
#include "server/Clock.h"
#include "server/Gear.h"

namespace Server {
namespace {

using Box = std::vector<std::shared_ptr<Msg::Mail>>;

// The box lives in the player's own record, the same one that GetAllMail sends. What is changed
// through this reference is therefore changed in the record itself.
Box& BoxOf(Player& player) {
    return player.State<Msg::S2CGetAllMail>().MailList();
}

// A letter that came without goods counts as holding none, so it may be deleted or give way to a
// newer one, and ReceiveMail refuses it just like one that was emptied before.
bool HoldsGoods(const Msg::Mail& mail) {
    return !mail.AwardList().empty() && !mail.IsReceive();
}

// The shared pointer keeps the letter alive for the caller even if the box changes meanwhile. An
// unknown id is refused, so callers needn't test for null.
std::shared_ptr<Msg::Mail> Find(Player& player, uint64_t id) {
    const auto found = std::ranges::find_if(BoxOf(player), [&](const auto& mail) { return mail->Id() == id; });
    if (found == BoxOf(player).end()) throw Refusal{InvalidRequest};
    return *found;
}

std::shared_ptr<Msg::Mail> Add(Box& box, uint32_t configId, std::vector<std::shared_ptr<Msg::Item>> goods) {
    const auto mail = std::make_shared<Msg::Mail>();
    // Ids grow along the box: if the last letter has id 1000 and the time stamp is still 1000, the
    // new one gets 1001. Find and DeleteMail tell letters apart by nothing else.
    mail->SetId(std::max(TimeStamp(), box.empty() ? 0 : box.back()->Id() + 1));  // never one that is gone
    mail->SetConfigId(configId);
    mail->AwardList() = std::move(goods);
    mail->SetSendTime(TimeStamp());
    mail->SetIsReceive(false);
    mail->SetIsRead(false);
    box.push_back(mail);
    return mail;
}

// These items carry just an id and a number, without equipment or a relic, so Unpack later hands
// them out through Give.
std::vector<std::shared_ptr<Msg::Item>> Packed(const Amounts& goods) {
    std::vector<std::shared_ptr<Msg::Item>> items;
    for (const auto& [id, count] : goods) {
        const auto& item = items.emplace_back(std::make_shared<Msg::Item>());
        item->SetId(static_cast<uint32_t>(id));
        item->SetNum(static_cast<uint32_t>(count));
    }
    return items;
}

// Hands out what the letter holds and adds to `told` what the client shall hear of. It neither
// looks at the received mark nor sets it: that is up to the caller.
void Unpack(Player& player, const Msg::Mail& mail, std::vector<std::shared_ptr<Msg::Item>>& told) {
    Pieces<Equipments> equipment;  // together, so that what doesn't fit comes in one letter
    for (const auto& item : mail.AwardList()) {
        if (item->Equip())
            equipment.push_back(item->Equip());
        else if (item->Relic())
            Receive<Relics>(player, {item->Relic()}, told);
        else
            Give(player, {{static_cast<int32_t>(item->Id()), static_cast<int32_t>(item->Num())}}, told);
    }
    Receive<Equipments>(player, equipment, told);
}

// --- Answers

void FirstMails(Player&, Msg::S2CGetAllMail& mails) {
    // The letter goes straight into the record handed in. SendMail would look up the player's box
    // instead and push news of it.
    Add(mails.MailList(), LetterId::Welcome, Packed({{ItemId::Copper, 500}, {ItemId::BattleTicket, 5}}));
}

void GetAllMail(Player& player, const Msg::C2SGetAllMail&, Msg::S2CGetAllMail& reply) {
    reply.MergeFrom(player.State<Msg::S2CGetAllMail>());
}

// Letters with equipment stay closed while the bag is full. What doesn't fit of the last one comes in a new letter.
void ReceiveMail(Player& player, const Msg::C2SReceiveMail& request, Msg::S2CReceiveMail& reply) {
    // An unknown or emptied letter refuses the request, while a full bag merely skips the letter.
    // An id that is named twice is refused at its second turn, because the first has already set
    // the received mark.
    for (const uint64_t id : request.Ids()) {
        const auto mail = Find(player, id);
        if (!HoldsGoods(*mail)) throw Refusal{TakenAlready};
        const bool hasEquipment =
            std::ranges::any_of(mail->AwardList(), [](const auto& item) { return !!item->Equip(); });
        // Room is asked for anew at each letter, since the ones before it may have filled the bag.
        // Letters without equipment are opened all the same.
        if (hasEquipment && !RoomForEquipment(player)) continue;
        // From here on HoldsGoods is false for this letter, so it can be deleted or make way for a
        // newer one.
        mail->SetIsReceive(true);
        mail->SetIsRead(true);
        Unpack(player, *mail, reply.AwardList());
        reply.Mail().push_back(mail);
    }
    // The other obstacles throw, so an empty reply to a request that named letters means that all
    // of them were skipped. If just one of three was opened, that one is told and nothing is
    // refused.
    if (reply.Mail().empty() && !request.Ids().empty()) throw Refusal{BagFull};
}

void ReadMail(Player& player, const Msg::C2SReadMail& request, Msg::S2CReadMail& reply) {
    reply.SetMail(Find(player, request.Id()));
    // The mark is set through the reply, which counts on the reply holding the very letter of the
    // box and not a copy.
    reply.Mail()->SetIsRead(true);
}

// Mails with goods stay until these are taken, whatever is asked.
void DeleteMail(Player& player, const Msg::C2SDeleteMail& request, Msg::S2CDeleteMail& reply) {
    // The test also writes the reply while it sorts out, so the client hears just of those that
    // are really gone, in the order of the box. Unknown ids are passed over without a refusal.
    std::erase_if(BoxOf(player), [&](const auto& mail) {
        if (HoldsGoods(*mail) || !std::ranges::count(request.MailIds(), mail->Id())) return false;
        reply.MailIds().push_back(mail->Id());
        return true;
    });
}

const Beginning s_mails(FirstMails);
const Answer s_mailAnswers[] = {Answer(GetAllMail, Look), Answer(ReceiveMail), Answer(ReadMail), Answer(DeleteMail)};

}  // namespace

void SendMail(Player& player, uint32_t configId, std::vector<std::shared_ptr<Msg::Item>> goods,
              std::vector<std::string> params) {
    Box& box = BoxOf(player);
    const auto mail = Add(box, configId, std::move(goods));
    mail->Params() = std::move(params);
    // The oldest goes when there is no room. Goods never do.
    const auto old = std::ranges::find_if(box, [](const auto& one) { return !HoldsGoods(*one); });
    // The new letter is already in the box, so the size is compared with it included, and one
    // letter at most goes for each that comes. If all older ones hold goods, `old` is the new
    // letter itself or the end; then nothing is erased and the box grows beyond its limit.
    if (box.size() > Limits::Letters && old != box.end() && *old != mail) box.erase(old);
    Msg::S2CNewMail news;
    news.SetMail(mail);
    player.Push(news);
}

void SendMail(Player& player, uint32_t configId, const Amounts& goods, std::vector<std::string> params) {
    SendMail(player, configId, Packed(goods), std::move(params));
}

}  // namespace Server
