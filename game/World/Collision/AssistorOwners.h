#pragma once

#include "game/World/Collision/CollisionStorer.h"

namespace Varnok {

class CollisionAssistorBase;

// The owner of collision assistors, such as a bullet, an item or a boss. They join it when they are created; it starts
// and ends their attacks, and they ask it what a hit means. It derives from one of the three classes below.
class ICollisionAssistorElement : public Engine::Component {
public:
    using Entities = std::vector<Engine::Entity>;
    using HitParameter = CollisionStorerBase::HitParameter;
    using Hits = CollisionStorerBase::Hits;
    using HitCallback = CollisionStorerBase::HitCallback;
    struct RayParameter {
        float velocity = 0, advance = 0;
    };

    virtual void RegisterAssistor(CollisionAssistorBase& assistor) = 0;
    virtual void UnregisterAssistor(CollisionAssistorBase& assistor) = 0;

    virtual bool NeedSend() const { return false; }    // whether hits are shown and reported: those of this player
    virtual bool IsAudioMute() const { return true; }  // whether the effects of hits are silent
    virtual void HandleHitEntity(const Entities& /*entities*/) {}  // all that were hit
    // Those that count, by their unique ids. Of bosses and bites the second comes, with what each is worth.
    virtual void SendHit(const std::vector<int32_t>& /*uniqueIDs*/) {}
    virtual void SendHit(const std::vector<int32_t>& /*uniqueIDs*/, const std::vector<int32_t>& /*expects*/) {}
    virtual void Hitted() {}  // all has been done about the hits

    void OnDestroy() override { m_Assistors.clear(); }

protected:
    // How fast it flies and how far ahead it looks: the rays of its assistors cover that way.
    virtual RayParameter GetRayParameter() const { return {}; }

    // These go to each of its assistors.
    void AddCallback(const HitCallback& callback);  // runs after what the assistor does itself
    void RemoveCallback(const HitCallback& callback);
    void ChangeAssistorsSendDesc(const Engine::Query& sendDesc);
    void ChangeAssistorsQueryDesc(const Engine::Query& queryDesc);
    void ChangeAssistorsQueryParameter(const CollisionStorerBase::CollisionParameter& parameter);
    void ChangeAssistorsImpactParameter(const CollisionStorerBase::ImpactParameter& parameter);
    void ChangeAssistorsExtraParameter(const CollisionStorerBase::ExtraParameter& parameter);
    void ChangeAssistorsRayParameter();
    void PriorityAssistors(const HitParameter& priority);
    void BeginAssistors();
    void EndAssistors();
    // All zeros when it has no assistor.
    CollisionStorerBase::CollisionParameter FirstAssistorQueryParameter() const;
    int32_t AssistorCount() const { return static_cast<int32_t>(m_Assistors.size()); }

    // What a call does to one may change the list or end the owner.
    template <class F>
    void EachAssistor(F&& call) const {
        for (const Engine::Ref<CollisionAssistorBase>& assistor : Held())
            if (assistor) call(*assistor.Get());
    }
    void Hold(CollisionAssistorBase& assistor);

    std::vector<CollisionAssistorBase*> m_Assistors;

private:
    std::vector<Engine::Ref<CollisionAssistorBase>> Held() const;
};

// Any number of them, in the order in which they came.
class CollisionAssistorElementBase : public ICollisionAssistorElement {
public:
    void RegisterAssistor(CollisionAssistorBase& assistor) override { Hold(assistor); }
    void UnregisterAssistor(CollisionAssistorBase& assistor) override { std::erase(m_Assistors, &assistor); }
};

// One for each id.
class CollisionAssistorIndexElementBase : public ICollisionAssistorElement {
public:
    void RegisterAssistor(CollisionAssistorBase& assistor) override;
    void UnregisterAssistor(CollisionAssistorBase& assistor) override { std::erase(m_Assistors, &assistor); }

protected:
    void BeginAssistors(int32_t id);
    void EndAssistors(int32_t id);
};

// One; the last that comes.
class CollisionAssistorTinyElementBase : public CollisionAssistorElementBase {
public:
    void RegisterAssistor(CollisionAssistorBase& assistor) override {
        m_Assistors.clear();
        Hold(assistor);
    }
};

}  // namespace Varnok
