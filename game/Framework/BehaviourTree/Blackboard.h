#pragma once

#include "engine/Core/OrderedMap.h"
#include "engine/Scene/Component.h"
#include "game/Framework/Actors/Actor.h"
#include "game/Framework/Data/NiceData.h"

namespace AI {
class ActorAIComponent;
}

namespace Trellisk {

// The memory of a running behaviour tree: values by name, which its nodes, the actions of its actor and the game around
// it read and write. A name holds one value, and a read asks for the type that was written:
//
//     blackboard->SetDataValue("COUNT", 3);
//     blackboard->GetDataValue<int32_t>("COUNT");   // 3
//     blackboard->GetDataValue<float>("COUNT");     // 0: there is no such float
//     blackboard->Item("COUNT").Int();              // any kind, converted
//
// Nodes may carry a small one of their own, without a scene object, with the parameters of their action.
class Blackboard : public Engine::Component {
public:
    using Value = Engine::Value;
    using AIFinishCall = std::function<void(const Engine::Ref<AI::ActorAIComponent>& component, bool succeeded)>;

    Blackboard();
    ~Blackboard() override;

    std::string blackboardName;
    bool logEvents = false;          // logs reads that find nothing
    bool doLoadSave = false;         // the values outlive the game, under the blackboard's name
    int32_t globleWaitTime = 0;      // added to the start delay of each node...
    bool useGlobleWaitTime = false;  // ...if this is set
    ENGINE_RECORD(Blackboard, blackboardName, logEvents, doLoadSave, globleWaitTime, useGlobleWaitTime)

    Engine::Ref<Logic::Actor> Owner;
    Engine::Ref<AI::ActorAIComponent> mAIComponent;
    AIFinishCall mFinishAction;    // called once, when the tree has ended by itself
    int32_t mNowRunNodeIndex = 0;  // nodes started so far
    bool mbStoped = false;         // no node starts or ends

    // Of any kind; empty when there is none.
    Data Item(const std::string& name) const { return Data(GetDataValue(name)); }
    Data operator[](const std::string& name) const { return Item(name); }
    Value GetDataValue(const std::string& name) const {
        const Value* value = m_values.Find(name);
        return value ? *value : Value();
    }
    template <class T>
    T GetDataValue(const std::string& name) const {
        const Value* value = m_values.Find(name);
        if (value && value->Is<T>()) return value->As<T>();
        if (logEvents) ReportMissing(name, Engine::TypeOf<T>());
        return T();
    }
    template <class T>
    bool HasData(const std::string& name) const {
        const Value* value = m_values.Find(name);
        return value && value->Is<T>();
    }
    // Replaces what stood there, whatever its type. Nothing can't be stored.
    void SetDataValue(const std::string& name, Value value);
    void DeleteData(const std::string& name) { m_values.Remove(name); }
    std::vector<std::string> RetrieveDataNames() const { return m_values.Keys(); }
    std::shared_ptr<NiceData> ToNice() const;

    AI::AIDataRef AIData() const;
    int32_t GlobleWaitTime() const { return globleWaitTime; }
    void Stop() { mbStoped = true; }
    void Reset() { mbStoped = false; }
    bool IsStoped() const { return mbStoped; }
    const std::string& ObjectName() const;  // for the log

    static Engine::Ref<Blackboard> FindBlackboardWithName(std::string_view name);
    // Settings and values of another one; its records are copied too.
    void CopyFrom(const Blackboard& original);

    // The stored values of earlier games; without any, what is there stays. Kinds that can't be stored are left out.
    bool Load();
    std::string Save() const;  // the key in the preferences
    static void SaveAll();     // those that want it; when the game ends

    void ReleaseReferences() override;

private:
    static void ReportMissing(const std::string& name, const Engine::Type& type);
    Engine::OrderedMap<std::string, Value> m_values;
};

}  // namespace Trellisk
