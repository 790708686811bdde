#pragma once

#include "game/Basics/Timers/TimerManager.h"
#include "game/Fishery/Players.h"
#include "game/World/Collision/AssistorOwners.h"

// What players send out to hit fish: bullets, items, magic.
namespace Varnok {

// What an attack has hit, as the server hears of it.
struct HitReport {
    int32_t id = -1;        // of the attack in its table
    int32_t verifyID = -1;  // tells this one from others of its kind
    std::vector<int32_t> hitUniqueIDs;
};

struct AttackKind {
    FisheryAttackInfoManager::InfoType Info;  // where its name stands
    void (*Send)(const HitReport& report);
};

namespace AttackHits {
// Those that are fish show that they were hit. Returns how many.
int32_t Mark(const std::vector<Engine::Entity>& entities);
}  // namespace AttackHits

// The common half of them. `Owner` says how many assistors it has:
//     class ItemElement : public AttackElement<CollisionAssistorElementBase> {
//         AttackKind Kind() const override { return {InfoType::Item, &ItemManager::SendHit}; }
//         int32_t AttackID() const override { return m_ItemID; }
//     };
// Everybody sees all hits. Only those of this player are reported, and he is told of them.
template <class Owner>
class AttackElement : public Owner {
public:
    using Entities = std::vector<Engine::Entity>;
    using Ids = std::vector<int32_t>;

    bool IsSelf() const { return m_Tag.IsSelf(); }
    bool NeedSend() const override { return IsSelf() && m_VerifyID > 0; }
    bool IsAudioMute() const override { return !IsSelf(); }

    void HandleHitEntity(const Entities& entities) override { Show(Report({}), AttackHits::Mark(entities), true); }
    void SendHit(const Ids& uniqueIDs) override { Send(Report(uniqueIDs)); }
    using Owner::SendHit;
    // As one of now, even when the element serves another attack by then.
    void SendHitAfter(uint32_t milliseconds, const Ids& uniqueIDs) {
        if (milliseconds == 0) return Send(Report(uniqueIDs));
        TimerManager::AddTimer(milliseconds,
                               [self = Engine::Ref(this), report = Report(uniqueIDs)] { self->Send(report); });
    }

    SeatTag m_Tag;            // whose it is
    int32_t m_VerifyID = -1;  // below 1 for one that isn't reported

protected:
    virtual AttackKind Kind() const = 0;
    virtual int32_t AttackID() const = 0;
    virtual bool IsTold() const { return IsSelf(); }  // whether the player reads of its hits

private:
    HitReport Report(const Ids& uniqueIDs) const { return {AttackID(), m_VerifyID, uniqueIDs}; }
    void Send(const HitReport& report) const {
        Kind().Send(report);
        Show(report, static_cast<int32_t>(report.hitUniqueIDs.size()), false);
    }
    void Show(const HitReport& report, int32_t count, bool hit) const {
        if (IsTold()) FisheryAttackInfoManager::ShowInfo(Kind().Info, report.id, report.verifyID, count, hit);
    }
};

}  // namespace Varnok
