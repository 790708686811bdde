/*
 * Runs three pooled effects from their set-up to their return. Init stores the values, listens for
 * the end of the world and starts the show: the blade grows, then flies in a routine and smashes;
 * the ball swells by a tween; the line is drawn at once and corrected a moment later. Blade and
 * ball run the caller's action at their end and then leave, while the line leaves when
 * OathBallBursts is triggered. Since the objects are used again, Init first clears away what an
 * earlier use may have left running.
 */
#include "game/Rules/Effects/OathEffects.h"

#include "engine/Core/Time.h"
#include "game/World/Effects/EffectPoolManager.h"
#include "game/World/Entities/EntityCommonManager.h"

using Engine::Entity, Engine::Ref, Engine::TweenClock, Engine::Vector2, Engine::Vector3;
using Manager = Varnok::EntityCommonManager;

ENGINE_REGISTER(FlyAndSmash, PooledEffect);
ENGINE_REGISTER(OathMagicBoom, PooledEffect);
ENGINE_REGISTER(OathMagicLine, PooledEffect);

// --- The assassin's blade

void FlyAndSmash::Init(float size, Vector2 from, Vector2 to, float up, float down, float high,
                       Engine::Action<> onBoom) {
    boomSize = size;
    startPos = from;
    targetPos = to;
    // The values kept on 0 are those of the last Init on this same pooled object, or 2, 1 and 20
    // if none has set them.
    if (up != 0) flyTime = up;
    if (down != 0) downTime = down;
    if (high != 0) height = high;
    OnBoom = std::move(onBoom);
    // The flag has to be cleared together with the routines: a flight that is cut short never gets
    // to clear it, and StartMovement would then refuse to begin.
    isMoving = false;
    StopAllRoutines();
    ListenForWorldEnd();
    m_appear.Kill();
    m_appear = Engine::Tweens::Start(this, Vector3(0), Vector3(1), 1, TweenClock::Game,
                                     [this](Vector3 scale) { Object().SetLocalScale(scale); },
                                     {.OnComplete = [this] { StartMovement(); }});
}

void FlyAndSmash::StartMovement() {
    if (!isMoving) StartRoutine(Move());
}

void FlyAndSmash::MoveTo(Vector2 place) {
    Object().SetPosition({place.x, place.y, Object().Position().z});
}

// Up it slows down, down it gets faster.
Engine::Routine FlyAndSmash::Move() {
    // With a flyTime of 2 and a height of 20, at time 1 the rest is 0.5, so the blade has covered
    // 1 - 0.25 = 0.75 of the way and is 15 above its start. The clamp makes the last step land
    // exactly on the peak. A time of 0 or less skips its loop, so nothing is divided by zero.
    isMoving = true;
    const Vector2 peak = startPos + Vector2(0, height);
    for (float time = 0; time < flyTime;) {
        time += Engine::Time::Delta();
        const float rest = 1 - std::min(time / flyTime, 1.f);
        MoveTo(glm::mix(startPos, peak, 1 - rest * rest));
        co_yield Engine::Wait::Frame();
    }
    // Squaring the share gives the fall its speed: after half of downTime only a quarter of the
    // way from the peak is done.
    for (float time = 0; time < downTime;) {
        time += Engine::Time::Delta();
        const float way = std::min(time / downTime, 1.f);
        MoveTo(glm::mix(peak, targetPos, way * way));
        co_yield Engine::Wait::Frame();
    }
    isMoving = false;
    Smash();
}

void FlyAndSmash::Smash() {
    constexpr int32_t Blast = 145;
    MoveTo(targetPos);
    // The blast gets copies of the place and the size, so its set-up doesn't depend on this
    // effect. A boomSize of 0 gives a scale of 1.
    if (const auto pool = Varnok::EffectPoolManager::DefaultPool())
        pool->Borrow(Blast, [place = targetPos, scale = boomSize + 1](const auto& blast) {
            blast->SetPosition(Vector3(place, 0));
            blast->SetLocalScale(Vector3(scale));
        });
    // Taken out before it is called, so that one Init can't run its action twice.
    if (const auto call = std::exchange(OnBoom, nullptr)) call();
    Leave();
}

// --- The magician's ball

void OathMagicBoom::Init(float time, float endSize, Engine::Action<> action) {
    OnBoom = std::move(action);
    ListenForWorldEnd();
    m_swell.Kill();
    // Swells from the scale that the object has now, so whoever borrows it sets the first size
    // before Init. OutBack goes a little beyond endSize and settles back before the action runs.
    m_swell = Engine::Tweens::Start(this, Object().LocalScale(), Vector3(endSize), time, TweenClock::Game,
                                    [this](Vector3 scale) { Object().SetLocalScale(scale); },
                                    {.Ease = Engine::Ease::OutBack, .OnComplete = [this] {
                                         if (const auto call = std::exchange(OnBoom, nullptr)) call();
                                         Leave();
                                     }});
}
void OathMagicBoom::OnWorldEnd() {
    // Stops the swelling first, so that a ball which has gone back doesn't burst later.
    m_swell.Kill();
    Leave();
}

void OathMagicLine::Awake() {
    if (!line) line = Object().GetComponentInChildren<Engine::LineRenderer>(true);
    if (!pos1 && Object().ChildCount() > 1) pos1 = &Object().Child(1);
    if (!pos2 && Object().ChildCount() > 2) pos2 = &Object().Child(2);
}

void OathMagicLine::Init(Vector3 from, Vector3 to, Entity hit) {
    if (pos1) pos1->SetPosition({from.x, from.y, 0});
    if (pos2) pos2->SetPosition({to.x, to.y, 0});
    ListenForWorldEnd();
    // A line that is used again still has the trigger of its last use; without this it would be
    // registered twice.
    AI::TriggerBus::RemoveTrigger(mTrigger2);
    mTrigger2 = AI::TriggerBus::AddTrigger(OathBallBursts, [self = Engine::Weak(this)] {
        if (const auto effect = self.Lock()) effect->Leave();
    });
    entity = hit;
    isChecked = false;
    timer = 0.2f;
    Draw();
}
void OathMagicLine::OnDestroy() {
    AI::TriggerBus::RemoveTrigger(std::exchange(mTrigger2, {}));
    PooledEffect::OnDestroy();
}

// Its target may have walked on while the line was made.
void OathMagicLine::Update() {
    if (isChecked || (timer -= Engine::Time::Delta()) > 0) return;
    // Set before the look-up, so there is one try only: if the target has no position any more,
    // the line stays as Init drew it.
    isChecked = true;
    Vector3 place;
    if (!pos2 || !Manager::QueryPosition(entity, place)) return;
    pos2->SetPosition(place);
    Draw();
}

// Also called by OnEnable, which may come before the parts are known; then it does nothing. The
// points are wanted in the line object's own space: if that object is only shifted to (5, 0, 0),
// an end at (7, 3, 0) becomes (2, 3, 0).
void OathMagicLine::Draw() {
    if (!line || !pos1 || !pos2) return;
    Vector3 ends[] = {pos1->Position(), pos2->Position()};
    const auto toLocal = glm::inverse(line->Object().LocalToWorld());
    for (Vector3& end : ends) end = Vector3(toLocal * Engine::Vector4(end, 1));
    line->Line.Points.assign(std::begin(ends), std::end(ends));
}
