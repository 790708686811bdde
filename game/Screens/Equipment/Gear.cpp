/*
 * Answers for equipment and for relics what screens ask through Gear, and sends the requests to
 * wear pieces or take them off. Names, scores and checks go straight to VKTools. Both Wear methods
 * fill a request of their own kind and hand it to PutOn, which asks the server and tells the
 * player of the gain; both TakeOff methods ask by themselves and put the returned piece into the
 * account. Success posts HeroesChanged, while a missing reply gives false without it.
 */
#include "game/Screens/Equipment/Gear.h"

#include "game/Account/State/AccountNews.h"
#include "game/Account/Tools/EquipmentTools.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Screens/UIFormBase.h"
#include "game/Tables/Messages/C2STakeOffEquip.h"
#include "game/Tables/Messages/C2STakeOffRelic.h"
#include "game/Tables/Messages/C2SWearEquip.h"
#include "game/Tables/Messages/C2SWearRelic.h"
#include "game/Tables/Messages/OpEquipment.h"
#include "game/Tables/Messages/OpRelic.h"

namespace VK_UI {

using namespace VK_Base::Data;
using Equipments = Gear<EquipmentInfo>;
using Relics = Gear<RelicEquipmentInfo>;

// Tells how much better he is with it.
template <class Piece, class Request>
static Engine::Task<bool> PutOn(Request request, int32_t heroId) {
    // As the screen shows them.
    const auto shown = [heroId] { return std::llround(WornScore<Piece>(heroId)); };
    // Read before the request, since afterwards the account can no longer tell the old score. Both
    // readings are rounded before they are subtracted: 100.4 to 101.6 counts as 100 to 102 and
    // shows 2, while 100.6 to 101.4 is 101 both times and shows nothing.
    const auto before = shown();
    const auto reply = co_await Ask(request);
    if (!reply) co_return false;
    std::string text = Language(50) + "\n";
    // With no gain or a loss the tip keeps only its first line.
    if (const auto gain = shown() - before; gain > 0)
        text += Language(262) + "<color=green>" + std::to_string(gain) + "</color>";
    UIFormBase::ShowTips(text);
    AI::TriggerBus::PostTrigger(HeroesChanged);
    co_return true;
}

std::string Equipments::PartName(Part part) {
    return VKTools::GetEquipmentPart(part);
}
double Equipments::Score(const Piece& piece) {
    return VKTools::GetEquipmentScore(piece);
}
bool Equipments::CanWear(const Piece& piece, int32_t heroId) {
    return VKTools::CanEquipment(piece, heroId);
}
bool Equipments::FillsEmptyPlace(const Piece& piece, int32_t heroId) {
    return VKTools::CanEquipmentAndEmpty(piece, heroId);
}
Engine::Task<bool> Equipments::Wear(std::vector<uint64_t> onlyIds, int32_t heroId) {
    Msg::C2SWearEquip request;
    request.EquipId() = std::move(onlyIds);
    request.SetHeroId(static_cast<uint32_t>(heroId));
    // PutOn takes the request by value, so its coroutine keeps the ids alive while the server
    // answers.
    const auto wearing = PutOn<EquipmentInfo>(std::move(request), heroId);
    co_return co_await wearing;
}
Engine::Task<bool> Equipments::TakeOff(uint64_t onlyId, int32_t heroId) {
    Msg::C2STakeOffEquip request;
    request.SetEquipId(onlyId);
    request.SetHeroId(static_cast<uint32_t>(heroId));
    const auto reply = co_await Ask(request);
    if (!reply) co_return false;
    // A reply may come without a piece; the account is then left alone here, but the call still
    // succeeds.
    if (reply->Equip()) {
        Msg::OpEquipment change;
        change.Update().push_back(reply->Equip());
        AccountInfo::GetInstance().ChangeEquipmentInfos(change);
    }
    AI::TriggerBus::PostTrigger(HeroesChanged);
    co_return true;
}

std::string Relics::PartName(Part part) {
    return VKTools::GetRelicEquipmentPart(part);
}
double Relics::Score(const Piece& piece) {
    return VKTools::GetRelicEquipmentScore(piece);
}
bool Relics::FillsEmptyPlace(const Piece& piece, int32_t heroId) {
    return VKTools::CheckRelicRed(piece, heroId);
}
Engine::Task<bool> Relics::Wear(std::vector<uint64_t> onlyIds, int32_t heroId) {
    Msg::C2SWearRelic request;
    request.OnlyId() = std::move(onlyIds);
    request.SetHeroId(static_cast<uint32_t>(heroId));
    const auto wearing = PutOn<RelicEquipmentInfo>(std::move(request), heroId);
    co_return co_await wearing;
}
Engine::Task<bool> Relics::TakeOff(uint64_t onlyId, int32_t heroId) {
    Msg::C2STakeOffRelic request;
    request.SetOnlyId(onlyId);
    request.SetHeroId(static_cast<uint32_t>(heroId));
    const auto reply = co_await Ask(request);
    if (!reply) co_return false;
    // The single relic goes in as a list of updates, the form in which the account takes changes.
    if (reply->Relic()) {
        Msg::OpRelic change;
        change.Update().push_back(reply->Relic());
        AccountInfo::GetInstance().ChangeRelicEquipmentInfos(change);
    }
    AI::TriggerBus::PostTrigger(HeroesChanged);
    co_return true;
}

}  // namespace VK_UI
