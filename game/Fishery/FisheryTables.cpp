/*
 * Turns the JSON rows of the fishery's tables into records. The AddData methods read a row, mend
 * what the table states differently and store the result under its id. Those for attacks also
 * announce the row's name to FisheryAttackInfoManager, which ignores attacks without such an
 * entry. Fish atlases and weapon ratios go to an object for their scene instead.
 */
#include "game/Fishery/FisheryTables.h"

#include "engine/Core/Numbers.h"
#include "engine/Core/Unicode.h"
#include "game/Basics/Text/StringConverter.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

using Info = FisheryAttackInfoManager::InfoType;

// A const object can be defined without a value only if its fields have defaults, so a number or
// enum added to these three types needs one.
const BossBehaviorParameter BossBehaviorParameter::Null;
const BuffParameter BuffParameter::Null;
const ItemBehaviorParameter ItemBehaviorParameter::Null;

namespace {

// What all tables of attacks have in common: `notes` is the name to show.
void Announce(Info type, int32_t id, const Engine::Json& row) {
    FisheryAttackInfoManager::AddElement(type, {id, type, JsonExtension::Get<std::string>(row, "notes")});
}

void MendLimits(ImpactLimits& limits, const Engine::Json& row) {
    // A limit of hits below that of valid hits is raised to it: 3 with a validLimit of 5 becomes
    // 5. This must run after Read, which supplies both numbers.
    limits.hitLimit = std::max(limits.hitLimit, limits.validLimit);
    // The table's 0.25 seconds become 250 milliseconds.
    limits.impactInterval = Engine::Truncate(JsonExtension::Get<float>(row, "impactInterval") * 1000);
}

// Tables may write "null" in any case for no effect; callers get an empty string for it.
std::string EffectName(const Engine::Json& row, std::string_view key) {
    std::string name = JsonExtension::Get<std::string>(row, key);
    return Engine::EqualsIgnoringCase(name, "null") ? std::string() : name;
}

}  // namespace

void ArenaDataManager::AddData(int32_t id, const Engine::Json& row) {
    Data data = Read(id, row);
    // Without this column the arena has no free items and the map stays empty.
    if (row.Find("freeItem"))
        data.items = StringConverter::ParseMapIntInt(JsonExtension::Get<std::string>(row, "freeItem"), ',', ';');
    Add(id, std::move(data));
}

void SceneFishAtlas::AddAtlas(const FishAtlas& atlas) {
    // The fish is listed only when its row was accepted, so a repeated atlas id doesn't list it
    // again.
    if (Add(atlas.atlasID, atlas, "SceneFishAtlas repeat to add the fish atlas data"))
        m_Classify.push_back(atlas.classifyID);
}

void FishAtlasManager::AddData(int32_t id, const Engine::Json& row) {
    AddToScene(id, row, &SceneFishAtlas::AddAtlas, "atlas");
}

void SceneRatio::AddRatio(const WeaponRatio& ratio) {
    Add(ratio.ratioID, ratio, "SceneRatio repeat to add the weapon ratio data");
}

void WeaponRatioManager::AddData(int32_t id, const Engine::Json& row) {
    AddToScene(id, row, &SceneRatio::AddRatio, "ratio");
}

void SpecialBehaviorManager::AddData(int32_t id, const Engine::Json& row) {
    SpecialBehavior behavior = Read(id, row);
    MendLimits(behavior, row);
    // Replaces the text that Read has put there, in which "null" would still pass for a name.
    behavior.effectName = EffectName(row, "effectName");
    Add(id, std::move(behavior), "behavior");
    Announce(Info::Special, id, row);
}

void BossBehaviorParameterManager::AddData(int32_t id, const Engine::Json& row) {
    BossBehaviorParameter boss = Read(id, row);
    // Bosses have no impactInterval, so they can't go through MendLimits and get just this half of
    // it.
    boss.hitLimit = std::max(boss.hitLimit, boss.validLimit);
    Add(id, boss, "boss");
    Announce(Info::Boss, id, row);
}

void BuffParameterManager::AddData(int32_t id, const Engine::Json& row) {
    // The pairs give the field first and then its column: buffType is read from "type".
    Add(id, Read(id, row, {{"buffType", "type"}, {"interval", "loopInterval"}}), "buff");
    Announce(Info::Buff, id, row);
}

void ItemDataManager::AddData(int32_t id, const Engine::Json& row) {
    ItemBehaviorParameter item = Read(id, row, {{"itemType", "type"}, {"itemClassify", "classify"}});
    MendLimits(item, row);
    Add(id, item, "item");
    // The effects are kept beside the item under the same id, and GetEffectData looks them up
    // there.
    m_Elements.Add(id, {id, EffectName(row, "selfEffect"), EffectName(row, "generalEffect")});
    Announce(Info::Item, id, row);
}

const ItemDataManager::FxElement* ItemDataManager::GetEffectData(int32_t itemID) const {
    const FxElement* element = m_Elements.Find(itemID);
    if (!element) LogManager::FormatError("ItemDataManager get a nonexistent fx element: {0}", itemID);
    return element;
}

void AttackUnitParameterManager::AddData(int32_t id, const Engine::Json& row) {
    AttackUnitParameter unit = Read(id, row);
    MendLimits(unit, row);
    Add(id, unit, "unit");
    Announce(Info::AttackUnit, id, row);
}

}  // namespace Varnok
