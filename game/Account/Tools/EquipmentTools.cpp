/*
 * Turns the server's equipment and relics into the account's own records, scores them, and
 * compares them with what a hero wears. CopyPiece and Score do the work that both kinds share; the
 * public functions add the table row and the rule for ordinary entries. What is worn is found by
 * way of the table row, which names the place, and the hero's list of unique ids by place. The
 * HasBetter functions rely on the scores stored at conversion, so a piece whose level or entries
 * change needs a new score.
 */
#include "game/Account/Tools/EquipmentTools.h"

#include "game/Account/State/HeroState.h"
#include "game/Account/Tools/AttributeTools.h"
#include "game/Account/Tools/Language.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Growth/AttributeConfig.h"
#include "game/Tables/Config/Growth/EquipmentConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Messages/Equipment.h"
#include "game/Tables/Messages/Relic.h"

// Gives 0 until the role is known. CurrentHero then gives 0 as well, unless a hero is being shown.
int32_t VK_UI::LeadingHero() {
    const auto& role = VK_Base::Data::AccountInfo::GetInstance().accountRoleInfo;
    return role ? role->heroId : 0;
}
int32_t VK_UI::CurrentHero() {
    const int32_t shown = HeroUIformState::mCurrentHero;
    return shown ? shown : LeadingHero();
}

// Puts the names of the effects before that of the piece: effects A, B, A on a piece C give
// "A·B·C". Names are compared after translation, so two effects that read the same appear once.
std::string VK_UI::FullName(const VK_Base::Data::WornPiece& piece, const SerializationConfigBase& row) {
    std::vector<std::string> names;
    for (const auto& entry : piece.equipmentEntrys) {
        const auto* effect = entry.entryId ? DataConfig::GetConfig<EquipmentEffectConfig>(entry.entryId) : nullptr;
        if (!effect || effect->name.empty()) continue;
        const std::string name = Language(effect->name);
        if (!std::ranges::count(names, name)) names.push_back(name);
    }
    names.push_back(row.Names());
    return Engine::Join(names, "·");
}

namespace VK_UI::VKTools {
namespace {

using namespace VK_Base::Data;

// What equipment and relics have in common.
template <class M>
void CopyPiece(const M& from, WornPiece& to) {
    // Entries are appended, so `to` should be a fresh record. Level and score aren't filled in
    // here; the callers see to them.
    to.id = static_cast<int32_t>(from.Id());
    to.onlyId = from.OnlyId();
    to.heroIds.assign(from.HeroIds().begin(), from.HeroIds().end());
    for (const auto& entry : from.Entry()) {
        EquipmentEntry& copy = to.equipmentEntrys.emplace_back();
        copy.entryId = static_cast<int32_t>(entry->EntryId());
        for (const auto& attribute : entry->EquipAttributes()) {
            copy.equipAttributes.push_back({static_cast<int32_t>(attribute->AttributeId()), attribute->Value(),
                                            static_cast<int32_t>(attribute->ActionObj())});
        }
    }
}

// Points that grow with the level: key + value x (level - 1).
template <class Map>
double LevelPoints(const Map& points, double level) {
    double sum = 0;
    // A pair of 10 and 2 at level 5 gives 10 + 2 * 4 = 18; at level 1 only the 10 counts.
    for (const auto& [base, step] : points) sum += base + step * (level - 1);
    return sum;
}

// `base` is what an entry that every piece has counts.
template <class F>
double Score(const WornPiece& info, F&& base) {
    double score = 0;
    for (const EquipmentEntry& entry : info.equipmentEntrys) {
        if (entry.entryId < EquipmentEntry::FirstSpecial) {
            score += base();
            continue;
        }
        const auto* effect = DataConfig::GetConfig<EquipmentEffectConfig>(entry.entryId);
        // One unknown effect makes the score of the whole piece 0, not just that of its entry.
        if (!effect) return 0;
        if (effect->type != EquipmentEffectType::eAttribute) {
            score += LevelPoints(effect->pt, info.level);
            continue;
        }
        for (const EquipAttribute& attribute : entry.equipAttributes) {
            const auto* row = DataConfig::GetConfig<AttributeConfig>(attribute.attributeId);
            // A value of 10 with 3 points each and a target weight of 1.5 adds 45. Attributes
            // without a row add nothing.
            if (row) score += attribute.value * row->pt * EquipmentAttributeTargetParam(attribute.actionObj);
        }
    }
    return score;
}

}  // namespace

EquipmentInfo GetEquipmentInfoByNetMess(const Msg::Equipment& equipment) {
    EquipmentInfo info;
    CopyPiece(equipment, info);
    // The level must be set before the score, which grows with it.
    info.level = static_cast<int32_t>(equipment.Level());
    info.isNewGet = equipment.IsNewGet();
    info.score = GetEquipmentScore(info);
    return info;
}

RelicEquipmentInfo GetRelicEquipmentInfoByNetMess(const Msg::Relic& relic) {
    RelicEquipmentInfo info;
    CopyPiece(relic, info);
    info.score = GetRelicEquipmentScore(info);
    if (relic.WashEntry()) {
        // CopyPiece takes whole messages, so the single drawn entry is wrapped in one. That also
        // makes front() valid below. The entry is kept apart in `refined` and doesn't count in the
        // score.
        Msg::Relic drawn;
        drawn.Entry().push_back(relic.WashEntry());
        RelicEquipmentInfo other;
        CopyPiece(drawn, other);
        info.refined = other.equipmentEntrys.front();
    }
    return info;
}

double GetEquipmentScore(const EquipmentInfo& info) {
    const auto* row = DataConfig::GetConfig<EquipmentConfig>(info.id);
    if (!row) return 0;
    // Only the first pair of the row's points is used, once for each ordinary entry: a pair of 10
    // and 2 at level 5 adds 18 per entry.
    return Score(info, [&] {
        const double key = SerializationConfigBase::FirstKey(row->pt),
                     value = SerializationConfigBase::FirstValue(row->pt);
        return key + value * (double(info.level) - 1);
    });
}

double GetRelicEquipmentScore(const RelicEquipmentInfo& info) {
    const auto* row = DataConfig::GetConfig<RelicConfig>(info.id);
    // Ordinary entries of a relic count the same at any level. The absolute value is taken of the
    // whole sum, not of each entry.
    return row ? std::abs(Score(info, [&] { return row->pt; })) : 0;
}

// --- Wearing

namespace {

// Searches the heroes that the player has; null for others, even if they have a table row.
const HeroInfo* FindHero(int32_t heroId) {
    return FindId(AccountInfo::GetInstance().accountHeroInfos, heroId);
}

// What a hero wears in a place, by its number of the kind; 0 for nothing.
template <class Part>
uint64_t WornIn(const std::vector<uint64_t>& worn, Part part) {
    const auto place = static_cast<size_t>(part);
    // A list too short to reach the place is read as nothing worn there.
    return place < worn.size() ? worn[place] : 0;
}

// `places` picks the list of the hero to search, so equipment and relics share this code. The
// result points into `owned` and holds only until that list changes.
template <class Row, class Piece>
const Piece* Worn(const Piece& piece, int32_t heroId, std::vector<uint64_t> HeroInfo::*places,
                  const std::vector<Piece>& owned) {
    const auto* row = DataConfig::GetConfig<Row>(piece.id);
    const HeroInfo* hero = FindHero(heroId);
    const uint64_t onlyId = row && hero ? WornIn(hero->*places, row->equipment) : 0;
    const auto found = std::ranges::find(owned, onlyId, &Piece::onlyId);
    // An id of 0 means an empty place and must not be matched with a piece.
    return onlyId && found != owned.end() ? &*found : nullptr;
}

}  // namespace

Rank GetEquipRank(const EquipmentInfo& info) {
    const auto* row = DataConfig::GetConfig<EquipmentConfig>(info.id);
    return row ? row->rank : Rank::Default;
}

int32_t GetEquipmentBagSize(int32_t level) {
    const auto* bag = DataConfig::GetConfig<BagConfig>(level);
    const auto& talents = AccountInfo::GetInstance().mTalentArcanaData;
    // A bag of 50 with 10 from talents holds 60. A missing row or talents not yet known count as
    // 0.
    return (bag ? bag->param : 0) + (talents ? talents->mEquipmentCapacity : 0);
}

bool IsEquipmentBagFull() {
    const AccountInfo& account = AccountInfo::GetInstance();
    const int32_t level = account.accountRoleInfo ? account.accountRoleInfo->equipBagLv : 0;
    // Compared with >=, since the account may hold more pieces than the bag has room for.
    return static_cast<int32_t>(account.accountEquipmentInfos.size()) >= GetEquipmentBagSize(level);
}

bool CanEquipment(const EquipmentInfo& info, int32_t heroId) {
    const auto* row = DataConfig::GetConfig<EquipmentConfig>(info.id);
    const auto* hero = DataConfig::GetConfig<HeroConfig>(heroId);
    if (row && hero && row->profession == hero->profession) return true;
    // An entry that fits all is enough by itself, even where a table row is missing.
    return std::ranges::count(info.equipmentEntrys, EntryId::FitsAll, &EquipmentEntry::entryId) > 0;
}

// Unlike CanEquipment, this needs a hero whom the player has, as his places are looked at.
bool CanEquipmentAndEmpty(const EquipmentInfo& info, int32_t heroId) {
    const auto* row = DataConfig::GetConfig<EquipmentConfig>(info.id);
    const HeroInfo* hero = FindHero(heroId);
    return row && hero && CanEquipment(info, heroId) && !WornIn(hero->equips, row->equipment);
}

// Profession plays no part for relics: an empty place is enough.
bool CheckRelicRed(const RelicEquipmentInfo& relic, int32_t heroId) {
    const auto* row = DataConfig::GetConfig<RelicConfig>(relic.id);
    const HeroInfo* hero = FindHero(heroId);
    return row && hero && !WornIn(hero->relicEquips, row->equipment);
}

const EquipmentInfo* WornInPlaceOf(const EquipmentInfo& info, int32_t heroId) {
    return Worn<EquipmentConfig>(info, heroId, &HeroInfo::equips, AccountInfo::GetInstance().accountEquipmentInfos);
}

const RelicEquipmentInfo* WornInPlaceOf(const RelicEquipmentInfo& relic, int32_t heroId) {
    return Worn<RelicConfig>(relic, heroId, &HeroInfo::relicEquips,
                             AccountInfo::GetInstance().accountRelicEquipmentInfos);
}

static bool IsBetter(const auto& piece, int32_t heroId) {
    const auto* worn = WornInPlaceOf(piece, heroId);
    // Strictly greater, so a worn piece isn't better than itself or than its equal. In an empty
    // place, anything with a score above 0 is better.
    return piece.score > (worn ? worn->score : 0);
}

bool HasBetterEquipment(int32_t heroId) {
    // Goes through all pieces of the account, including those that other heroes wear, as heroIds
    // isn't looked at.
    return std::ranges::any_of(AccountInfo::GetInstance().accountEquipmentInfos, [heroId](const auto& piece) {
        return CanEquipment(piece, heroId) && IsBetter(piece, heroId);
    });
}
bool HasBetterRelic(int32_t heroId) {
    return std::ranges::any_of(AccountInfo::GetInstance().accountRelicEquipmentInfos,
                               [heroId](const auto& relic) { return IsBetter(relic, heroId); });
}

}  // namespace VK_UI::VKTools
