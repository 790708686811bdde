// Gift packs: which of them the player is offered, and for how long.
#include "game/Tables/Messages/C2SGetAllGiftInfo.h"
#include "game/Tables/Messages/C2STriggerGiftRed.h"
#include "game/Tables/Messages/GiftBagInfo.h"
#include "game/Tables/Messages/Role.h"
#include "game/Tables/Messages/S2CGetAllGiftInfo.h"
#include "game/Tables/Messages/S2CGetSoldiers.h"
#include "game/Tables/Messages/S2CTriggerGiftRed.h"
#include "game/Tables/Messages/S2CUpdateGiftInfo.h"
#include "server/Answer.h"
#include "server/Errors.h"
#include "server/Payments.h"
#include "server/Periods.h"

namespace Server {
namespace {

using Bags = Msg::S2CGetAllGiftInfo;
using PackType = PackageConfig::PackType;

// The days of an event, in its table as start -> end. Without one there is no end.
bool IsOpen(const PackageConfig& pack) {
    // The start belongs to the event and the end doesn't: with 100 -> 200, the pack is open at 100
    // and closed at 200.
    const auto now = static_cast<int64_t>(TimeStamp());
    return pack.activityTime.empty()
           || (SerializationConfigBase::FirstKey(pack.activityTime) <= now
               && now < SerializationConfigBase::FirstValue(pack.activityTime));
}

// Offers for a certain moment begin with it: a level of the city, a soldier.
bool IsWithinReach(Player& player, const PackageConfig& pack) {
    if (!IsOpen(pack)) return false;
    // A pack for level 5 is also within reach at level 7, so a level that was jumped over isn't
    // missed.
    if (pack.type == PackType::Ecity) return static_cast<int32_t>(player.Role().MainLevel()) >= pack.level;
    // Other types need no more than their open days.
    if (pack.type != PackType::Esoldier) return true;
    return std::ranges::any_of(player.State<Msg::S2CGetSoldiers>().Soldiers(), [&](const auto& soldier) {
        return static_cast<int32_t>(soldier->Id()) == pack.soldier;
    });
}

// Gives the end of the list if the pack has no bag yet, so callers compare before they
// dereference.
auto FindBag(Bags& bags, int32_t pack) {
    return std::ranges::find(bags.Bags(), static_cast<uint32_t>(pack), [](const auto& one) { return one->ConfigId(); });
}

// Adds a bag for each pack that has come within reach, and returns those same bags so that a
// caller can tell of them alone. Bags aren't taken out here, not even when their time is over.
std::vector<std::shared_ptr<Msg::GiftBagInfo>> AddPacks(Player& player, Bags& bags) {
    std::vector<std::shared_ptr<Msg::GiftBagInfo>> added;
    for (const auto& pack : DataConfig::Get<PackageDataConfig>().values) {
        // A pack with a bag is skipped. This makes it harmless to call again: nothing is offered
        // twice, and an end time that is running doesn't start anew.
        if (FindBag(bags, pack->id) != bags.Bags().end() || !IsWithinReach(player, *pack)) continue;
        const auto bag = std::make_shared<Msg::GiftBagInfo>();
        bag->SetConfigId(static_cast<uint32_t>(pack->id));
        bag->SetBuyNum(0);
        bag->SetBuyTime(0);
        constexpr uint64_t hour = 3600;
        const auto end = static_cast<uint64_t>(SerializationConfigBase::FirstValue(pack->activityTime));
        // A pack with hours of its own runs from the moment of the offer: 2 hours end at now +
        // 7200. Otherwise it ends with its event.
        bag->SetEndTime(pack->time > 0 ? TimeStamp() + static_cast<uint64_t>(pack->time) * hour : end);
        bags.Bags().push_back(bag);
        added.push_back(bag);
    }
    return added;
}

// What was bought on another day, week or month can be bought again.
const NewDay s_limits([](Player& player, uint64_t) {
    for (const auto& bag : player.State<Bags>().Bags()) {
        // A bag whose pack has left the table gives null here and keeps its count.
        const auto* pack = DataConfig::Get<PackageDataConfig>().Find(static_cast<int32_t>(bag->ConfigId()), false);
        // The first key of the limit says which period counts. The time of purchase stays, and
        // only the count goes back to 0.
        if (pack && IsOver(Period(SerializationConfigBase::FirstKey(pack->limit)), bag->BuyTime())) bag->SetBuyNum(0);
    }
});

void FirstPacks(Player& player, Bags& bags) {
    AddPacks(player, bags);
}

void GetAllGiftInfo(Player& player, const Msg::C2SGetAllGiftInfo&, Bags& reply) {
    // Done before the copy, so the reply has new packs too. The returned list isn't needed, as the
    // whole record is sent.
    AddPacks(player, player.State<Bags>());
    reply.MergeFrom(player.State<Bags>());
}

void TriggerGiftRed(Player& player, const Msg::C2STriggerGiftRed& request, Msg::S2CTriggerGiftRed& reply) {
    constexpr size_t most = 100;  // events
    auto& seen = player.State<Bags>().RedKey();
    for (const std::string& key : request.RedKey())
        if (!std::ranges::count(seen, key)) seen.push_back(key);
    // New keys go to the end, so the oldest are dropped: of 103 keys the first 3 go.
    if (seen.size() > most) seen.erase(seen.begin(), seen.end() - most);
    reply.RedKey() = request.RedKey();
}

const Beginning s_packs(FirstPacks);
const Answer s_giftsAnswers[] = {Answer(GetAllGiftInfo, Look), Answer(TriggerGiftRed)};

}  // namespace

// The bag is the kept one, not a copy, so what a caller writes into it lasts. A pack that wasn't
// offered is refused. End time and count aren't looked at here.
Msg::GiftBagInfo& BagOf(Player& player, const PackageConfig& pack) {
    auto& bags = player.State<Bags>();
    const auto bag = FindBag(bags, pack.id);
    if (bag == bags.Bags().end()) throw Refusal{InvalidRequest};
    return **bag;
}

// Sends new bags alone, and nothing if there are none, so it can be called whenever the player may
// have got on. Player::OpenFunctions does so each time.
void OfferPacks(Player& player) {
    Msg::S2CUpdateGiftInfo news;
    news.Bags() = AddPacks(player, player.State<Bags>());
    if (!news.Bags().empty()) player.Push(news);
}

}  // namespace Server
