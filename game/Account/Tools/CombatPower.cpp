#include "game/Account/Tools/CombatPower.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Framework/LOG.h"
#include "game/Tables/Config/Growth/AttributeConfig.h"
#include "game/Tables/Config/IdRanges.h"
#include "game/Tables/Config/IslandIds.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"

namespace VK_UI::VKTools {
namespace {

// A unit's numbers, each worth what the row of its attribute says. Whole numbers are multiplied as such.
class Points {
public:
    template <class T>
    Points& Add(int32_t attribute, T number) {
        if (const auto* row = DataConfig::Get<AttributeDataConfig>().Find(attribute, false))
            m_sum += static_cast<float>(number * static_cast<T>(row->pt));
        return *this;
    }
    float Sum() const { return m_sum; }

private:
    float m_sum = 0;
};

// What heroes and soldiers have in common, up to their recovery, and from the number of their missiles on.
template <class Unit>
Points& AddFirst(Points& points, const Unit& unit) {
    return points.Add(1, unit.realAtk())
        .Add(3, unit.realHp())
        .Add(5, unit.realDamageRate())
        .Add(6, unit.realDefentrate())
        .Add(7, unit.realCriticalRateNo())
        .Add(8, unit.realResistCrit())
        .Add(11, unit.realCritDamageNo())
        .Add(12, unit.realHpRecover());
}
float AddLast(Points& points, const VK_Base::AttributeDetailClass& unit, float range) {
    return points.Add(102, unit.realBulletAmount())
        .Add(104, unit.realBulletSpeed())
        .Add(105, unit.realPenetration())
        .Add(107, unit.realDistance())
        .Add(109, range)
        .Add(111, unit.realKnockBackForceRate())
        .Add(113, unit.realDuringTimeRate())
        .Add(115, unit.realSkillCDRate())
        .Sum();
}

float PointsOf(const VK_Base::HeroAttributeDetail& hero) {
    Points points;
    return AddLast(AddFirst(points, hero), hero, hero.realBallistiSckillsScaleNo());
}
float PointsOf(const VK_Base::SoldierAttributeDetail& soldier) {
    Points points;
    AddFirst(points, soldier).Add(25, soldier.realPercentHpRestoreBuffer());
    return AddLast(points, soldier, soldier.realBallistiSckillsScale_Def());
}

// Soldiers of other ranks count as they are.
float RankFactor(int32_t soldier) {
    const SoldierConfig* row = SoldierConfig::Get(soldier);
    switch (row ? row->rank : Rank::Default) {
        case Rank::Rare: return static_cast<float>(ParamConfig::GetInt(ParamId::RarePower));
        case Rank::Epic: return static_cast<float>(ParamConfig::GetInt(ParamId::EpicPower));
        case Rank::Legend: return static_cast<float>(ParamConfig::GetInt(ParamId::LegendPower));
        default: return 1;
    }
}

}  // namespace

float GetOnePoint(int32_t id) {
    const auto& account = VK_Base::Data::AccountInfo::GetInstance();
    if (id < IdRanges::Soldiers.First) {
        const auto hero = id > 0 ? account.FindHeroDetail(id) : nullptr;
        return hero ? PointsOf(*hero) : 0;
    }
    const auto soldier = account.FindSoldierDetail(id);
    return soldier ? PointsOf(*soldier) * RankFactor(id) : 0;
}

float WithSkills(float units, std::span<const int32_t> skills) {
    float help = 0;
    for (const int32_t id : skills)
        if (const SkillConfig* skill = SkillConfig::Get(id))
            help += static_cast<float>(skill->level * ParamConfig::GetInt(ParamId::HelpPower));
    const float power = (help + 1) * units;
    LOG::log(Engine::Format("防守战力：{0}", power));
    return power;
}

float LineupPower(std::span<const int32_t> units, std::span<const int32_t> skills) {
    std::map<int32_t, float> known;
    float sum = 0;
    for (const int32_t id : units) {
        const auto [one, isNew] = known.try_emplace(id);
        if (isNew) one->second = GetOnePoint(id);
        sum += one->second;
    }
    return WithSkills(sum, skills);
}

}  // namespace VK_UI::VKTools
