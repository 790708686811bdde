/*
 * Carries items between the player, the server and the scene. Requests and hits go out as key and
 * value messages; the usage event comes back in and makes UsageItem borrow the general effect,
 * place it and hand the parameter to its ItemElement. The user himself gets a second effect, which
 * is only told when it ends. Item data is looked up by ID on each call, and the class keeps no
 * state of its own.
 */
#include "game/Fishery/Items/ItemManager.h"

#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Net/KeyValue/NetSendData.h"
#include "game/Basics/Net/NetConnectorManager.h"
#include "game/Fishery/Hits/PoolEffects.h"
#include "game/Fishery/Items/ItemBehaviors.h"
#include "game/Fishery/Items/ItemElement.h"
#include "game/Fishery/Weapons/WeaponController.h"
#include "game/World/Audio/SceneAudio.h"
#include "game/World/Effects/EffectReverts.h"
#include "game/World/Entities/UnitTags.h"

namespace Varnok {
namespace {

using Engine::Vector3;

void Send(const char* label, NetProtocol id, const std::vector<Engine::Value>& content) {
    NetSendData data(content);
    NetConnectorManager::Send(label, static_cast<int32_t>(id), data);
}

// In front of the user's weapon.
Vector3 FindMuzzle(SeatTag tag) {
    // A missing weapon or socket gives the zero vector, which the caller takes as a place like any
    // other.
    const auto weapon = WeaponManager::GetWeapon(tag);
    const auto socket = weapon ? weapon->FindSocket(0) : nullptr;
    return socket ? socket->Position() + socket->Forward() : Vector3();
}

// The callback captures copies of the name and the parameter, so it doesn't depend on how long the
// caller's references live.
void ShowSelfEffect(const std::string& effect, const ItemParameter& parameter) {
    PoolEffects::Borrow(effect, [=](const EffectPool::Copy& made) {
        if (const auto audio = made->GetComponent<EffectAudioController>()) audio->Signature(0, false);
        if (const auto sync = made->GetComponent<EffectServerSyncBase>())
            sync->SetServerTime(parameter.serverTime);
        else
            LogManager::FormatError("Item self effect {0}: lack of components<EffectServerSyncBase>!", effect);
    });
}

}  // namespace

void ItemManager::Initialize() {
    // Exit has to name the same event and function, or the listener stays.
    EventDispatcher::AddEventListener(FisheryEvents::UsageItem, &UsageItem);
}
void ItemManager::Exit() {
    EventDispatcher::RemoveEventListener(FisheryEvents::UsageItem, &UsageItem);
}

const Engine::Query& ItemManager::QueryDesc() {
    // Built on the first call and then shared, so the returned reference stays valid. A fish that
    // is dying or being removed doesn't match.
    static const Engine::Query fish = Engine::All<ClickTag, FishTag>().None<DieTag, RemoveTag>();
    return fish;
}
std::string ItemManager::ConvertItemImageName(int32_t itemID) {
    return Engine::Format("items_usage_{0}.png", itemID);
}

// Writes the parameter in either case: the item's data, or Null for an unknown ID. Whether the
// item can be used is then up to the behaviour of its mode.
bool ItemManager::ItemCondition(int32_t itemID, ItemBehaviorParameter& parameter) {
    const ItemBehaviorParameter* item = ItemDataManager::Instance().GetData(itemID);
    parameter = item ? *item : ItemBehaviorParameter::Null;
    return item && ItemBehaviors::Of(item->behaviorMode).Condition(*item);
}
void ItemManager::ItemPrompt(int32_t itemID) {
    if (const ItemBehaviorParameter* item = ItemDataManager::Instance().GetData(itemID))
        ItemBehaviors::Of(item->behaviorMode).Prompt(*item);
}

void ItemManager::SendItemBehavior(int32_t itemID, int32_t verifyID, int32_t targetID, Vector3 targetPos) {
    Send("使用道具行为", NetProtocol::ItemBehavior,
         {"ItemID", itemID, "VerifyID", verifyID, "TargetID", targetID, "TargetPos", targetPos});
}
// Both kinds of element, the item itself and the tiny ones it sends out, can report here; the
// verify ID tells the server which use the hits belong to.
void ItemManager::SendHit(const HitReport& report) {
    Send("道具命中", NetProtocol::ItemHit,
         {"ItemID", report.id, "VerifyID", report.verifyID, "HitUniqueIDs", NetSendData::List(report.hitUniqueIDs)});
}

void ItemManager::UsageItem(int32_t itemID, const ItemParameter& parameter) {
    if (itemID < 1) return LogManager::FormatError("ItemManager usage an invalid item: {0}", itemID);
    const ItemBehaviorParameter* item = ItemDataManager::Instance().GetData(itemID);
    const auto* effects = ItemDataManager::Instance().GetEffectData(itemID);
    if (!item || !effects) return LogManager::FormatError("ItemManager usage a no data item: {0}", itemID);
    if (effects->general.empty())
        return LogManager::FormatError("ItemManager usage a null general fx data item: {0}", itemID);

    // Stays empty for the other usage modes, and the effect is then left where the pool puts it.
    std::optional<Vector3> place;
    if (item->usageMode == ItemUsageMode::Socket)
        place = FindMuzzle(parameter.tag);
    else if (item->usageMode == ItemUsageMode::Seat)
        GlobalSeatData::FindPositionByTag(parameter.tag, place.emplace());
    // Copies the name, because the error below may need it when the callback runs.
    PoolEffects::Borrow(effects->general, [=, name = effects->general](const EffectPool::Copy& made) {
        if (place) {
            // Taken off its parent first, so that nothing above it moves it away from its place.
            made->SetParent(nullptr);
            made->SetPosition(*place);
        }
        if (const auto audio = made->GetComponentInChildren<EffectAudioController>(true))
            audio->Signature(parameter.tag.Wire(), false);
        // Use has to come before the element is active, so it's called here, as part of the
        // borrowing.
        if (const auto element = made->GetComponentInChildren<ItemElement>(true))
            element->Use(itemID, parameter);
        else
            LogManager::FormatError("Item effect {0}: lack of components<ItemElement>!", name);
    });
    // Everybody sees the general effect; this one is for the player whose item it is.
    if (parameter.tag.IsSelf()) ShowSelfEffect(effects->self, parameter);
}

}  // namespace Varnok
