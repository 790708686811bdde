#pragma once
// In reserve: for scene objects with states by name.

#include <cstdint>
#include <string>

namespace Varnok {

// An entity that has states by name.
class IStateEntity {
public:
    virtual uint32_t EntityUniqueID() const = 0;
    virtual std::string StateEntityName() const = 0;
    virtual std::string CurrentStateName() const = 0;
    virtual void InitGlobalState(const std::string& stateName) = 0;
    virtual void RevertState() = 0;
    virtual void FindNextState() = 0;
    virtual bool IsIgnoreState(const std::string& stateName) const = 0;
    virtual bool IsCurrentState(const std::string& stateName) const = 0;
    virtual void ChangeState(const std::string& stateName) = 0;

protected:
    ~IStateEntity() = default;
};

// Drives such entities, with a line in the log. Nothing happens without an entity.
class StateManager {
public:
    static void InitGlobalState(IStateEntity* entity, const std::string& stateName);
    static void RevertState(IStateEntity* entity);
    static bool IsCurrentState(const IStateEntity* entity, const std::string& stateName);
    // An entity that ignores the state looks for another one by itself.
    static void ChangeState(IStateEntity* entity, const std::string& stateName);
};

}  // namespace Varnok
