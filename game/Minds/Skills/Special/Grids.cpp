/*
 * Lays out a grid of points around the hero and strikes at each of them, either with hands or with
 * falling fire. The points are calculated when the attack begins, kept in targetPosList, and used
 * up by DoSkill. Hands get their warnings at the beginning, so warning and strike must share the
 * same list; fire is announced in DoSkill, together with its own warning. A single random shift
 * moves the whole grid, which makes two calculations differ even if nobody has moved.
 */
#include "engine/Core/Random.h"
#include "game/Minds/Skills/Special/Special.h"
#include "game/Rules/Areas/Falls.h"
#include "game/Rules/Areas/Hands.h"
#include "game/Tables/Skills/Definitions/AreaSkills.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace AI::SkillAI {
namespace {

using namespace Skill;
using Engine::Vector3;

// Hands or fires at all points of a grid around the player's hero, which is left open in the middle.
class KrakenHandAndFireRainSkillAI final : public BaseSkill {
    const KrakenHandAndFireRainSkill& Row() const { return Config<KrakenHandAndFireRainSkill>(); }
    bool NeedTarget() const override { return false; }
    // Without hasHpLimit the skill may begin at any health.
    bool MayBegin() const override { return !Row().hasHpLimit || HasLessLife(Row().hpLimit); }

    void OnAttackBegin(Entity owner, BlackboardRef data) override {
        BaseSkill::OnAttackBegin(owner, data);
        // Replaces whatever an earlier use has left, so points from an attack that never reached
        // DoSkill aren't struck later.
        targetPosList = CalculatePositions();
        if (Row().isFireRain) return;  // these are marked when they fall
        Sender by(*this, owner);
        by.Scale = 1;
        for (const Vector3& place : targetPosList)
            by.Show(Row().warningEffectId, place + Row().warningEffectOffset,
                    VK_Battle::LifeTimeComponent{.lifeTime = Row().attackStartupTime});
    }
    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        const KrakenHandAndFireRainSkill& skill = Row();
        Sender by(*this, owner);
        if (!by) return true;
        by.PushFrom.z = 0;
        // Calculating only when the list is empty keeps the strikes on the points that were
        // marked, even if the hero has walked on since.
        if (targetPosList.empty()) targetPosList = CalculatePositions();  // who doesn't warn
        // The exchange empties the member, so the next use can't strike the same points again.
        for (const Vector3& point : std::exchange(targetPosList, {})) {
            const Vector3 place = point + skill.effectOffset;
            if (skill.isFireRain)
                VK_Battle::Announce(by, skill.warningEffectId, place, Fire());
            else
                by.Send(place, VK_Battle::KrakenHandComponent{},
                        VK_Battle::LifeTimeComponent{.lifeTime = skill.lifeTime});
        }
        return true;
    }
    VK_Battle::FireRainComponent Fire() const {
        const KrakenHandAndFireRainSkill& skill = Row();
        VK_Battle::FireRainComponent fire;
        fire.effectId = skill.effectId;
        fire.boomEffectId = skill.boomEffectId;
        // The same startup time that the hands' warnings live for.
        fire.warringTime = skill.attackStartupTime;
        fire.flyTime = skill.effectFlyTime;
        fire.boomTime = skill.boomTime;
        fire.needFlying = true;
        fire.offsetYDis = skill.offsetYDis;
        fire.boomYOffset = skill.boomYOffset;
        fire.boomOffsetY = skill.boomOffsetY;
        fire.WarningEffectOffset = Engine::Vector2(skill.warningEffectOffset);
        fire.boomSound = skill.boomSound;
        fire.boomSoundDelay = skill.boomSoundDelay;
        constexpr int32_t All = 9999;
        fire.penetration = All;
        fire.hasDot = skill.hasDot;
        // The timer begins with a full interval, the same value that it counts against.
        fire.dotDamageInterval = fire.dotDamageTimer = skill.dotDamageInterval;
        fire.dotDamageRate = skill.dotDamageRate;
        fire.speedRate = skill.slowRate;
        return fire;
    }

    // Lines of points: rows from top to bottom, or columns from left to right. A half of the lines lies on each side of
    // the hero, and a half of the points in each line.
    std::vector<Vector3> CalculatePositions() const {
        const KrakenHandAndFireRainSkill& skill = Row();
        const auto view = SeenArea::Now();
        if (!view) return {};
        // Half of the opening, measured from the hero. With a view 20 wide and leftRightRange 0.5,
        // the nearest points of a row lie 5 to his left and right.
        const float width = (view->Max.x - view->Min.x) * skill.leftRightRange / 2;
        const float height = (view->Max.y - view->Min.y) * skill.topDownRange / 2;
        struct Axis {
            int32_t Count;
            float Apart, Open;
        };
        Axis lines{skill.rowCount, skill.rowDis, height}, points{skill.colCount, skill.colDis, width};
        // Lines and points are worked out alike for both layouts. Swapping the axes here turns
        // rows into columns, and add then puts the two numbers into the matching coordinates.
        if (!skill.isTopDown) std::swap(lines, points);

        std::vector<Vector3> places;
        const Vector3 hero = Varnok::PlayerSelfDatabase::Position();
        // Drawn once per grid, so the lines keep their distances. It moves them only across their
        // own direction, never along it.
        const float shift = Engine::SharedRandom().Float(skill.randomOffset.x, skill.randomOffset.y);
        const auto add = [&](float line, float point) {
            line += shift;
            places.push_back({hero.x + (skill.isTopDown ? point : line), hero.y + (skill.isTopDown ? line : point), 0});
        };
        for (int32_t i = 0; i < lines.Count; ++i) {
            // Pushes the lines apart to leave the middle open. With 4 lines, 2 apart and an
            // opening of 3, they lie at -6, -4, 4 and 6. A single line isn't pushed, and runs
            // through the hero but for the shift.
            const float side = lines.Count < 2 ? 0.f : i < lines.Count / 2 ? -1.f : 1.f;
            const float line =
                (static_cast<float>(i) - static_cast<float>(lines.Count - 1) / 2) * lines.Apart + side * lines.Open;
            for (int32_t k = 0; k < points.Count / 2; ++k) {
                // Points come in pairs, mirrored about the hero. With 5 points, 2 apart and an
                // opening of 4, they lie at -4, 4, -6 and 6, and the odd one at 0, inside the
                // opening.
                const float point = points.Open + static_cast<float>(k) * points.Apart;
                add(line, -point);
                add(line, point);
            }
            if (points.Count % 2 != 0) add(line, 0);
        }
        return places;
    }
    std::vector<Vector3> targetPosList;  // of this use
};
ENGINE_REGISTER(KrakenHandAndFireRainSkillAI, BaseSkill);

}  // namespace
}  // namespace AI::SkillAI
