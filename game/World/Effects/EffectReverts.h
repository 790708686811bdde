#pragma once

#include "game/Framework/Timers/Timer.h"
#include "game/World/Animation/AnimDataStorer.h"

// Components by which a borrowed effect goes back to the default pool by itself. The borrower sets them up before the
// copy becomes active.
namespace Varnok {

// After some game time.
class EffectRevert final : public Engine::Component {
public:
    void SetRevertDelay(uint32_t delay);  // 0 changes nothing
    void OnBorrow();
    void OnRevert();
    void OnDisable() override { OnRevert(); }

    uint32_t m_RevertDelay = 1000;  // ms
    ENGINE_RECORD(EffectRevert, m_RevertDelay)

private:
    Engine::Ref<AI::Timer> mWaitRevertTimer;
};

// When its player lets the pointer go: tag 0 is the local player, a higher one somebody else, of whom the event
// "EffectEvent.MouseUpRevert" tells.
class EffectMouseUpRevert final : public Engine::Component {
public:
    void Signature(int32_t playerTag) { m_Tag = playerTag; }
    void OnBorrow();
    void OnRevert();
    void Update() override;
    void OnDestroy() override { OnRevert(); }

    int32_t m_Tag = -1;
    ENGINE_RECORD(EffectMouseUpRevert, m_Tag)

private:
    void MouseUp(int32_t playerTag);
};

// For effects that end at a moment of the server's clock.
class EffectServerSyncBase : public Engine::Component {
public:
    void SetServerTime(float serverTime) { m_ServerTime = serverTime; }
    virtual void OnBorrow() { m_Sync = true; }
    virtual void OnRevert() { m_Sync = false; }
    void Update() override {
        if (m_Sync) UpdateImpl();
    }

    float m_ServerTime = 0;  // seconds

protected:
    virtual void UpdateImpl() {}
    void RevertImpl();

private:
    bool m_Sync = false;
};

class EffectServerSyncRevert final : public EffectServerSyncBase {
    void UpdateImpl() override;
};

// The same, with an animation after its beginning and one before its end.
class EffectAnimRevert final : public EffectServerSyncBase {
public:
    void OnBorrow() override;
    void OnRevert() override;
    void AnimPlay(int32_t animID);

    int32_t m_BorrowAnim = -1, m_RevertAnim = -1;
    float m_BorrowAnimDelay = 0, m_RevertAnimTime = 0;  // seconds after the beginning, before the end
    Engine::Ref<AnimDataStorer> m_AnimStorer;
    ENGINE_RECORD(EffectAnimRevert, m_BorrowAnim, m_RevertAnim, m_BorrowAnimDelay, m_RevertAnimTime, m_AnimStorer)

private:
    void UpdateImpl() override;
    bool m_CheckRevertAnim = false;
    float m_RevertAnimServerTime = 0;
};

}  // namespace Varnok
