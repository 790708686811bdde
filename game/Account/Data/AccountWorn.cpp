/*
 * Keeps the account's equipment and relics in step with the server and turns what the current hero
 * wears into bonuses. Both kinds take one path: the Init and Change methods update the list of
 * pieces, then ActiveWorn collects the worn attributes and applies them to the hero and soldier
 * details. WornKind holds what sets the kinds apart. GrantWornEffects then reads both kinds again
 * for effects that are not attributes. A hero holds just the onlyIds of its gear, so a piece must
 * be in the account's list to count.
 */
#include "engine/Core/Log.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Tools/AttributeTools.h"
#include "game/Account/Tools/EquipmentTools.h"
#include "game/Framework/LOG.h"
#include "game/Tables/Config/Growth/EquipmentConfig.h"
#include "game/Tables/Config/PlayerFacts.h"
#include "game/Tables/Messages/OpEquipment.h"
#include "game/Tables/Messages/OpRelic.h"
#include "game/Tables/Messages/S2CGetEquipments.h"
#include "game/Tables/Messages/S2CGetRelic.h"

namespace VK_Base::Data {
namespace {

// The least that a slot counts in the waves of the battle royale, whatever is worn there.
std::vector<SlotBonus> FloorOf(int32_t level, int32_t slots) {
    std::vector<SlotBonus> floor;
    const auto* row = level > 0 ? VK_UI::VKTools::RowUpTo<EquipmentMythConfig>(level) : nullptr;
    if (!row) return floor;
    // Slots outside 0 to slots - 1 are logged and left out, because ActiveWorn later uses the slot
    // as an index without checking it. With 7 slots, slot 6 is kept and slot 7 is not.
    for (const SlotBonus& bonus : row->baseatt) {
        if (bonus.Slot >= 0 && bonus.Slot < slots)
            floor.push_back(bonus);
        else
            LOG::logError(
                Engine::Format("EquipmentMythConfig 部件配置错误 : {0} > {1}, Part {2}", row->id, bonus, bonus.Slot));
    }
    return floor;
}

template <class T>
void RemovePiece(std::vector<T>& list, uint64_t onlyId) {
    const auto found = std::ranges::find(list, onlyId, &T::onlyId);
    if (found != list.end()) list.erase(found);
}

// Applies inserts, updates and deletes in that order. An updated piece is replaced as a whole and
// moves to the end; the order carries no meaning, as worn pieces are found by onlyId. An update
// for an unknown onlyId acts as an insert.
template <class T, class Delta, class Make>
void Change(std::vector<T>& list, const Delta& delta, Make make) {
    for (const auto& piece : delta.Insert()) list.push_back(make(*piece));
    for (const auto& piece : delta.Update()) {
        RemovePiece(list, piece->OnlyId());
        list.push_back(make(*piece));
    }
    for (const uint64_t onlyId : delta.Delete()) RemovePiece(list, onlyId);
}

}  // namespace

// Where equipment and relics differ.
struct AccountInfo::WornKind {
    OutsideEnhancementTye Source;
    // Picks the record inside a detail that belongs to this kind; ActiveWorn hands it to
    // NewRecords.
    std::shared_ptr<ExtraAttribute> AttributeDetailClass::*Record;
    std::string_view Label;
    // Valid slots run from 0 to Slots - 1.
    int32_t Slots;
    // The hero's list of worn onlyIds, where 0 stands for an empty slot.
    std::vector<uint64_t> HeroInfo::*Worn;
    const WornPiece* (*Find)(const AccountInfo& account, uint64_t onlyId);
    std::optional<int32_t> (*SlotOf)(int32_t id);  // none without a table row
    std::string_view Missing;

    static const WornKind Equipment, Relic;

    // Calls `visit` with each worn piece and its slot, in the order of the hero's slots.
    template <class F>
    void Each(const AccountInfo& account, F&& visit) const {
        const HeroInfo* hero = FindId(account.accountHeroInfos, VK_UI::CurrentHero());
        if (!hero) return;
        for (const uint64_t onlyId : hero->*Worn) {
            if (!onlyId) continue;
            const WornPiece* piece = Find(account, onlyId);
            // A piece that the account does not hold is logged and skipped; one without a table
            // row is skipped silently.
            if (!piece) Engine::Log::Error(std::string(Missing) + std::to_string(onlyId));
            const auto slot = piece ? SlotOf(piece->id) : std::nullopt;
            if (slot) visit(*piece, *slot);
        }
    }
};

namespace {

// The pointer leads into the vector, so it must not be kept across a change to the list.
template <class T>
const WornPiece* FindPiece(const std::vector<T>& list, uint64_t onlyId) {
    const auto found = std::ranges::find(list, onlyId, &T::onlyId);
    return found == list.end() ? nullptr : &*found;
}

template <class Row>
std::optional<int32_t> SlotOfRow(int32_t id) {
    const Row* row = DataConfig::GetConfig<Row>(id, true);
    return row ? std::optional(static_cast<int32_t>(row->equipment)) : std::nullopt;
}

}  // namespace

// The values follow the field order of WornKind. The lambda captures nothing, which lets it
// convert to a plain function pointer.
const AccountInfo::WornKind AccountInfo::WornKind::Equipment = {
    OutsideEnhancementTye::Equipment,
    &AttributeDetailClass::EquipmentAttribute,
    "装备",
    9,
    &HeroInfo::equips,
    [](const AccountInfo& account, uint64_t onlyId) { return FindPiece(account.accountEquipmentInfos, onlyId); },
    &SlotOfRow<EquipmentConfig>,
    "英雄身上的装备没找到onlyid："};
const AccountInfo::WornKind AccountInfo::WornKind::Relic = {
    OutsideEnhancementTye::Relic,
    &AttributeDetailClass::RelicAttribute,
    "圣物",
    7,
    &HeroInfo::relicEquips,
    [](const AccountInfo& account, uint64_t onlyId) { return FindPiece(account.accountRelicEquipmentInfos, onlyId); },
    &SlotOfRow<RelicConfig>,
    "英雄身上的圣物没找到onlyid："};

void AccountInfo::InitEquipmentInfos(const Msg::S2CGetEquipments& reply) {
    accountEquipmentInfos.clear();
    for (const auto& piece : reply.Equips()) {
        accountEquipmentInfos.push_back(VK_UI::VKTools::GetEquipmentInfoByNetMess(*piece));
    }
    ActiveEquipmentAttribute();
}

void AccountInfo::ChangeEquipmentInfos(const Msg::OpEquipment& delta) {
    Change(accountEquipmentInfos, delta, &VK_UI::VKTools::GetEquipmentInfoByNetMess);
    ActiveEquipmentAttribute();
}

void AccountInfo::InitRelicEquipmentInfos(const Msg::S2CGetRelic& reply) {
    accountRelicEquipmentInfos.clear();
    for (const auto& piece : reply.Relics()) {
        accountRelicEquipmentInfos.push_back(VK_UI::VKTools::GetRelicEquipmentInfoByNetMess(*piece));
    }
    ActiveRelicAttribute();
}

void AccountInfo::ChangeRelicEquipmentInfos(const Msg::OpRelic& delta) {
    Change(accountRelicEquipmentInfos, delta, &VK_UI::VKTools::GetRelicEquipmentInfoByNetMess);
    ActiveRelicAttribute();
}

void AccountInfo::ActiveEquipmentAttribute() {
    ActiveWorn(WornKind::Equipment);
}

void AccountInfo::ActiveRelicAttribute() {
    ActiveWorn(WornKind::Relic);
}

// Recomputes the bonuses of one kind. NewRecords comes before the exits, so it runs even when
// there is no role or no current hero to work with.
void AccountInfo::ActiveWorn(const WornKind& kind) {
    NewRecords(kind.Record, kind.Label);
    if (!accountRoleInfo) return;
    const auto current = GetCurrentHeroAttributeDetail();
    if (!current) {
        // At the log-in, gear comes before the heroes; RefreshHeroDetails comes back here when they are there.
        if (!accountHeroAttributeDetails.empty()) Engine::Log::Error("为什么英雄没有找到");
        return;
    }

    const auto floor = FloorOf(ThePlayer->MonsterAddLevel, kind.Slots);
    std::vector<AttributeBonus> bonuses;
    // Marks the slots that hold a piece, so that the loop over the floor can fill in the others.
    std::vector<bool> worn(static_cast<size_t>(kind.Slots));
    kind.Each(*this, [&](const WornPiece& piece, int32_t slot) {
        if (slot >= 0 && slot < kind.Slots) worn[static_cast<size_t>(slot)] = true;
        for (const EquipmentEntry& entry : piece.equipmentEntrys) {
            const bool special = entry.entryId >= EquipmentEntry::FirstSpecial;
            if (special) {
                const auto* effect = DataConfig::GetConfig<EquipmentEffectConfig>(entry.entryId, true);
                // Special effects of other types are left to GrantWornEffects.
                if (!effect || effect->type != EquipmentEffectType::eAttribute) continue;
            }
            for (const EquipAttribute& attribute : entry.equipAttributes) {
                AttributeBonus bonus{attribute.attributeId, static_cast<float>(attribute.value), attribute.actionObj};
                // Raises a plain attribute to the floor for the same slot, attribute and target:
                // with a floor of 50, a value of 30 counts as 50 and 80 stays 80. Special entries
                // keep their own value.
                const auto least = std::ranges::find_if(floor, [&](const SlotBonus& base) {
                    return base.Slot == slot && base.Id == bonus.Id && base.Target == bonus.Target;
                });
                if (!special && least != floor.end()) bonus.Value = std::max(bonus.Value, least->Value);
                bonuses.push_back(bonus);
            }
        }
    });
    // A slot with nothing worn counts with its whole floor, so a floor of 50 there adds 50.
    for (const SlotBonus& base : floor) {
        if (!worn[static_cast<size_t>(base.Slot)]) bonuses.push_back({base.Id, base.Value, base.Target});
    }
    VK_UI::VKTools::ActiveAttributeDetail(bonuses, accountHeroAttributeDetails, accountSoldierAttributeDetails,
                                          kind.Source);
    GrantWornEffects(*current);
}

// Rebuilds the three lists from both kinds, whichever was just recomputed, because equipment and
// relics share them; reading one kind would lose the other's entries. Clearing first keeps a
// second run from doubling the weights, and RunBonusPasses can lead here twice, once for each
// kind.
void AccountInfo::GrantWornEffects(HeroAttributeDetail& hero) {
    hero.weightUpCard.clear();
    hero.extraSkill.clear();
    hero.startInvokeLuck.clear();
    for (const WornKind* kind : {&WornKind::Equipment, &WornKind::Relic}) {
        kind->Each(*this, [&](const WornPiece& piece, int32_t) {
            for (const EquipmentEntry& entry : piece.equipmentEntrys) {
                // Plain entries carry attributes, which ActiveWorn deals with.
                if (entry.entryId < EquipmentEntry::FirstSpecial) continue;
                const auto* effect = DataConfig::GetConfig<EquipmentEffectConfig>(entry.entryId, false);
                if (!effect) continue;
                // The type decides how a param is read: as a skill to unlock, a value for
                // startInvokeLuck or a card tag.
                for (const int32_t param : effect->param1) {
                    switch (effect->type) {
                        case EquipmentEffectType::eGetHero: UnLockHeroSkill(hero.id, param); break;
                        case EquipmentEffectType::eGetLuck: hero.startInvokeLuck.push_back(param); break;
                        case EquipmentEffectType::eAddWeightByTag:
                            // Each tag gets the sum of the entry's values: params 1 and 2 with
                            // values 5 and 3 add 8 to both tags.
                            for (const EquipAttribute& attribute : entry.equipAttributes) {
                                hero.weightUpCard[static_cast<SelectCardTag>(param)] +=
                                    static_cast<float>(attribute.value);
                            }
                            break;
                        default: break;
                    }
                }
            }
        });
    }
}

}  // namespace VK_Base::Data
