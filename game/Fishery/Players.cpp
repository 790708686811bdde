/*
 * Holds, for a session, the table of players, the number and record of the player at this machine,
 * and the weapons he owns. Each lookup turns a tag into a real number with Own(), so 0 and the
 * player's own number lead to the same entry. RegisterSelf has to come first: until then the own
 * number is -1, and the tag 0 counts as invalid. Changes of a player's weapon state or data are
 * told as events that carry his number.
 */
#include "game/Fishery/Players.h"

#include "game/Basics/Events/EventDispatcher.h"
#include "game/Fishery/FisheryEvents.h"
#include "game/Fishery/Seats.h"
#include "game/Framework/Data/Lifetime.h"

namespace Varnok {
namespace {

using Player = GlobalPlayerData::Player;

int32_t& ms_SelfTag = PerSession(-1);
// Kept apart from ms_Players, so that it outlives the removal of his entry there.
Player& ms_SelfData = PerSession();
Engine::OrderedMap<int32_t, Player>& ms_Players = PerSession();  // by real number

int32_t& ms_CurrentWeapon = PerSession(-1);
Engine::OrderedMap<int32_t, GlobalWeaponData::Data>& ms_Weapons = PerSession();

Player MakeSelf() {
    if (!ms_SelfData) ms_SelfData = std::make_shared<PlayerPersonalData>(ms_SelfTag);
    return ms_SelfData;
}

}  // namespace

// Asking for m_tag > 0 keeps nobody (-1) from passing for the player while ms_SelfTag is itself
// still -1.
bool SeatTag::IsSelf() const {
    return m_tag == 0 || (m_tag > 0 && m_tag == ms_SelfTag);
}

int32_t SeatTag::Own() const {
    return m_tag == 0 ? ms_SelfTag : m_tag;
}

void WeaponData::Log() const {
    LogManager::FormatDebug("WeaponData: id={0} skin={1} verify={2} star={3} exp={4}", weaponID, skinID, verifyID,
                            starLevel, exp);
}

// An empty slot holds -1, so itemID > 0 is needed to keep a search for -1 from succeeding. With
// slots -1, 7, -1, item 7 gives true and slot 1, while -1 gives false and slot -1.
bool ItemData::IsSlotItem(int32_t itemID, int32_t& slot) const {
    const auto found = std::ranges::find(m_SlotItems, itemID);
    const bool holds = itemID > 0 && found != m_SlotItems.end();
    slot = holds ? static_cast<int32_t>(found - m_SlotItems.begin()) : -1;
    return holds;
}

void ItemData::SetSlotItem(int32_t slot, int32_t itemID) {
    if (slot < 0 || slot >= mc_SlotLength)
        return LogManager::FormatError("ItemData set slot index out of bounds: {0}", slot);
    m_SlotItems[slot] = ItemDataManager::Instance().ExistShowItem(itemID) ? itemID : -1;
    LogManager::FormatDebug("ItemData set slot: {0} --> {1}", slot, m_SlotItems[slot]);
}

int32_t ItemData::GetSlotItem(int32_t slot) const {
    if (slot >= 0 && slot < mc_SlotLength) return m_SlotItems[slot];
    LogManager::FormatError("ItemData get slot index out of bounds: {0}", slot);
    return -1;
}

void PlayerPersonalData::WeaponStateOn(WeaponState state) {
    // The bit changes before the event goes out, so a listener that asks IsWeaponState gets the
    // new answer.
    m_weaponStates |= int32_t(state);
    EventDispatcher::TriggerEvent(FisheryEvents::WeaponState, playerID, state, true);
}

void PlayerPersonalData::WeaponStateOff(WeaponState state) {
    if (!IsWeaponState(state)) return;
    // States 4 and 8 together are 12; taking away 4 leaves 8, so the others stay on.
    m_weaponStates &= ~int32_t(state);
    EventDispatcher::TriggerEvent(FisheryEvents::WeaponState, playerID, state, false);
}

void PlayerPersonalData::DataChanged() const {
    EventDispatcher::TriggerEvent(FisheryEvents::PlayerDataChanged, playerID);
}

int32_t GlobalPlayerData::GetSelfTag() {
    return ms_SelfTag;
}

void GlobalPlayerData::RegisterSelf(int32_t tag) {
    if (tag < 0 || tag == ms_SelfTag) return;
    LogManager::FormatDebug("GlobalPlayerData register self( {0} --> {1} )", ms_SelfTag, tag);
    ms_SelfTag = tag;
    // This makes a record only if there is none, and doesn't enter it in ms_Players; GetPlayer
    // does that on demand.
    MakeSelf();
}

void GlobalPlayerData::RegisterPlayer(SeatTag tag, const Player& data) {
    if (!data || !tag.IsValid()) return;
    // A second registration is logged but still wins. Whoever holds the earlier record keeps a
    // pointer to one that the table no longer has.
    if (ms_Players.contains(tag.Own()))
        LogManager::FormatError("GlobalPlayerData double registered player: {0}", tag.Own());
    ms_Players[tag.Own()] = data;
    if (tag.IsSelf()) ms_SelfData = data;
    LogManager::FormatDebug("GlobalPlayerData register player end: {0}", tag.Own());
}

// Only the table entry goes. For the player himself, GetSelf still returns his record afterwards.
void GlobalPlayerData::UnregisterPlayer(SeatTag tag) {
    ms_Players.Remove(tag.Own());
}

void GlobalPlayerData::UnregisterPlayerBySeatID(int32_t seatID, bool ignoreSelf) {
    // An empty seat gives the tag -1, which is not the player and under which nothing is ever
    // entered.
    const SeatTag tag = FindTag(seatID);
    if (!ignoreSelf || !tag.IsSelf()) UnregisterPlayer(tag);
}

Player GlobalPlayerData::FindPlayer(int32_t seatID) {
    if (!GlobalSeatData::IsValidSeatID(seatID)) return {};
    // Goes through all players, since the table is keyed by number and not by seat. If two records
    // name the same seat, the first one met is returned.
    for (const auto& [tag, player] : ms_Players)
        if (player->seatID == seatID) return player;
    return {};
}

SeatTag GlobalPlayerData::FindTag(int32_t seatID) {
    const Player player = FindPlayer(seatID);
    return player ? player->playerID : -1;
}

Player GlobalPlayerData::GetPlayer(SeatTag tag) {
    if (!tag.IsValid()) {
        LogManager::FormatError("GlobalPlayerData get player {0} is invalid!", tag.Own());
        return {};
    }
    // The lookup itself creates a null entry for an unknown number, and the next line fills it
    // through the reference. For the player himself that is the shared ms_SelfData, not a second
    // record.
    Player& player = ms_Players[tag.Own()];
    if (!player) player = tag.IsSelf() ? MakeSelf() : std::make_shared<PlayerPersonalData>(tag.Own());
    return player;
}

Player GlobalPlayerData::GetSelf() {
    if (!ms_SelfData) LogManager::FormatError("GlobalPlayerData self player unregistered: {0}", ms_SelfTag);
    return ms_SelfData;
}

std::vector<Player> GlobalPlayerData::GetOpponents() {
    std::vector<Player> opponents;
    for (const auto& [tag, player] : ms_Players)
        if (tag != ms_SelfTag) opponents.push_back(player);
    return opponents;
}

void GlobalPlayerData::ClearOpponents() {
    // Clears everything and then puts the player back, which also restores his entry if it had
    // been unregistered.
    ms_Players.clear();
    if (ms_SelfData) ms_Players[ms_SelfTag] = ms_SelfData;
}

void GlobalWeaponData::Exit() {
    ms_Weapons.clear();
}
void GlobalWeaponData::SetCurrentWeapon(int32_t id) {
    ms_CurrentWeapon = id;
}
int32_t GlobalWeaponData::GetCurrentWeapon() {
    return ms_CurrentWeapon;
}
void GlobalWeaponData::AddWeapon(int32_t id, const Data& data) {
    ms_Weapons[id] = data;
}
void GlobalWeaponData::RemoveWeapon(int32_t id) {
    ms_Weapons.Remove(id);
}
// Returns a copy, so changes to it don't reach the table. An unknown id gives a default Data,
// whose weaponID is 0.
GlobalWeaponData::Data GlobalWeaponData::GetWeapon(int32_t id) {
    const Data* weapon = ms_Weapons.Find(id);
    return weapon ? *weapon : Data();
}
void GlobalWeaponData::ForEach(const std::function<void(const Data&)>& action) {
    if (!action) return;
    // The loop runs over the table itself, not over a copy, so an action that adds or removes
    // weapons would change it under way.
    for (const auto& [id, weapon] : ms_Weapons) action(weapon);
}

}  // namespace Varnok
