/*
 * A tapping game within a skill: souls are laid out, each tap removes one nearby, and the time
 * limit turns the rest into monsters. DoSkill starts two timers, of which one looks for taps at
 * each update and the other waits for the limit. Both ways lead to End, which stops the timers,
 * clears the souls and the tip and finishes the attack node. The list of souls is the state they
 * share.
 */
#include "engine/App/Application.h"
#include "engine/Input/Input.h"
#include "game/Account/Tools/Language.h"
#include "game/Battle/SummonManager.h"
#include "game/Framework/Timers/AITimer.h"
#include "game/Minds/Skills/Special/Special.h"
#include "game/Minds/Skills/Special/SpecialParts.h"
#include "game/Tables/Skills/Definitions/AreaSkills.h"
#include "game/World/Cameras/CameraManager.h"

namespace AI::SkillAI {
namespace {

using namespace Skill;
using AITIME::AITimer;
using Engine::Vector2, Engine::Vector3;
using Manager = Varnok::EntityCommonManager;

// Where the player has just touched the ground; the mouse counts when there are no fingers.
std::optional<Vector3> Tap() {
    const Engine::Input& player = Engine::Application::Player();
    const auto camera = Varnok::CameraManager::MainCamera();
    const bool touches = !player.Touches.empty();
    // While any finger is down the mouse is ignored, and only the first finger counts. A finger
    // that is merely held or moved isn't a tap, so dragging over souls doesn't collect them.
    const bool taps =
        touches ? player.Touches.front().Phase == Engine::TouchPhase::Began : player[Engine::PointerButton::Left].Down;
    if (!taps || !camera) return std::nullopt;
    return camera->Current().ScreenToWorld({touches ? player.Touches.front().Position : player.Pointer, 0});
}

// Souls lie about, and the player has a while to tap them away. Those that are left become monsters.
class PeelSoulSkillAI final : public BaseSkill {
    const PeelSoulSkill& Row() const { return Config<PeelSoulSkill>(); }
    bool NeedTarget() const override { return false; }
    // Left empty so that the node stays open after DoSkill; End finishes it instead.
    void FinishAINode(Entity, BlackboardRef, NodeRef) override {}  // when none is left

    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        const PeelSoulSkill& skill = Row();
        SpecialParts::ShowTip(VK_UI::Language(skill.tipTextKey), skill.skillDuringTime);
        if (skill.isInvincible) Protect(owner, skill.skillDuringTime);
        Sender by(*this, owner);
        by.Scale = 1;
        const auto view = SeenArea::Now({0.1f, 0.1f}, {0.9f, 0.9f});
        mSoulList.clear();
        // Without a view no souls are laid out, and the skill ends with the first tap or at the
        // time limit.
        for (int32_t i = 0; view && i < skill.summonCount; ++i)
            mSoulList.push_back(by.Show(skill.effectId, view->Any()));
        // Timers of an earlier use must not go on working on the new list.
        StopTimers();
        const Engine::Ref self(this);
        mUpdateTimer = AITimer::StartUpdate(0, [self](const auto&) { self->Look(); });
        mWaitTimer = AITimer::ExWaitSecond(WholeSeconds(skill.skillDuringTime), [self] { self->Hatch(); });
        return true;
    }
    void StopTimers() {
        AITimer::Stop(mUpdateTimer);
        AITimer::Stop(mWaitTimer);
    }
    void ShowAt(int32_t effect, Vector3 place) const {
        Sender by(*this, OwnerEntity());
        by.Scale = 1;
        if (effect > 0) by.Show(effect, place, Once(effect));
    }

    // One for each tap; of several the last one.
    void Look() {
        const auto tap = Tap();
        if (!tap) return;
        // Goes backwards and stops after the first hit. The index is tested before it is lowered,
        // so it ends at 0 without wrapping around, and an empty list skips the loop.
        for (size_t i = mSoulList.size(); i-- > 0;) {
            const auto place = Aim::At(mSoulList[i]);
            // Measured on the plane, as the depth of the tapped point says nothing about the
            // distance. Souls that no longer have a position are passed over.
            if (!place || glm::distance(Vector2(*place), Vector2(*tap)) > Row().checkDis) continue;
            ShowAt(Row().soulEffectId, *place + Row().soulEffectOffset);
            Manager::AddTagImmediate<Varnok::RemoveTag>(mSoulList[i]);
            mSoulList.erase(mSoulList.begin() + static_cast<ptrdiff_t>(i));
            break;
        }
        if (!mSoulList.empty()) return;
        // The protection was given for the whole time limit, so it is taken off early when the
        // player is done sooner.
        if (Row().isInvincible) Manager::RemoveTag<VK_Battle::InvincibleTag>(OwnerEntity());
        End();
    }
    void Hatch() {
        // Must run before End, which empties the list. Each soul that still has a position yields
        // one monster at that place.
        for (const Entity soul : mSoulList) {
            const auto place = Aim::At(soul);
            if (!place) continue;
            ShowAt(Row().summonEffectId, *place + Row().summonEffectOffset);
            Varnok::MonsterCreateElement order;
            order.fillMode = Spawn::EBornPositionType::eSetPosition;
            order.monsterID = Row().summonMonsterId;
            order.bornCount = 1;
            order.bornPos = *place;
            order.parameter = Row().summonMonsterParameter;
            VK_Base::SummonManager::CreateMonster(order, nullptr);
        }
        End();
    }
    void End() {
        StopTimers();
        // The list is taken out of the member first, so a second call finds no souls to remove.
        for (const Entity soul : std::exchange(mSoulList, {})) Manager::AddTag<Varnok::RemoveTag>(soul);
        SpecialParts::HideTip();
        TryFinishAttackNode(true);
    }
    void Clear() override {
        // If the skill is broken off while its wait timer is still set, it is ended like any
        // other, so no souls or tip stay behind.
        if (mWaitTimer) End();
        BaseSkill::Clear();
    }
    std::vector<Entity> mSoulList;
    Engine::Ref<AITimer> mUpdateTimer, mWaitTimer;
};
ENGINE_REGISTER(PeelSoulSkillAI, BaseSkill);

}  // namespace
}  // namespace AI::SkillAI
