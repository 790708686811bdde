#pragma once
// In reserve: for a server cluster: accounts in its database.

#include "game/Framework/Flows/FlowNodes.h"
#include "game/Framework/Packets/ActorMessage.h"

namespace Logic {

// Keeps one record, and saves and loads it by key at a store: an actor of the server cluster.
class NiceNoSQLUserComponent : public tComponent {
public:
    static constexpr int32_t NOSQL_DB_TYPE = -10000;  // of the store actors

    std::shared_ptr<NiceData> mNiceData = std::make_shared<NiceData>();

    // Sent, that is; nobody answers.
    bool Save(const std::string& key);
    // What the store has is added to the record. False when it doesn't answer.
    Engine::Task<bool> Load(std::string key);

protected:
    virtual int32_t StoreType() const { return NOSQL_DB_TYPE; }
    virtual int32_t GetNoSQLCount() const { return 1; }  // stores, among which the keys are shared out
    virtual int32_t GetFieldHash() const { return 0; }

private:
    UnitID GetNoSQLID(const std::string& key) const;
};

class DataDBUserComponent : public NiceNoSQLUserComponent {
public:
    static constexpr int32_t DATA_DB_ACTOR = -10001;

protected:
    int32_t StoreType() const override { return DATA_DB_ACTOR; }
};

// An actor with records in the store.
class DBUserActor : public Actor {
public:
    void Awake() override { AddComponent<DataDBUserComponent>(); }
    Engine::Ref<DataDBUserComponent> GetDBUser() const { return GetComponent<DataDBUserComponent>(); }
    bool SaveData(const std::string& key, const std::shared_ptr<NiceData>& data) const;
    Engine::Task<std::shared_ptr<NiceData>> LoadData(std::string key);  // null when there is none
};

}  // namespace Logic

namespace AI {

// A step of a flow that is itself kept in the store.
class AICodeNode : public BaseAINode {
public:
    static inline Engine::Ref<Logic::DBUserActor> msAIActor;

    struct DataValue {
        std::string Name;
        FIELD_TYPE Type = FIELD_TYPE::FIELD_NULL;
    };
    virtual bool Load() = 0;
    virtual bool Save() = 0;
    virtual std::string GetFunction() const = 0;
    virtual std::string Code() const = 0;
    virtual DataValue GetParams() const = 0;
    virtual DataValue GetResult() const = 0;

protected:
    using BaseAINode::BaseAINode;
    static bool SaveData(const std::string& key, const std::shared_ptr<NiceData>& data) {
        return msAIActor->SaveData(key, data);
    }
    static Engine::Task<std::shared_ptr<NiceData>> LoadData(const std::string& key) { return msAIActor->LoadData(key); }
};

}  // namespace AI
