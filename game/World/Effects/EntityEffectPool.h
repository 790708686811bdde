#pragma once

#include "game/Framework/Timers/AITimer.h"
#include "game/Tables/Config/Battle/EffectConfig.h"
#include "game/World/Collision/StatefulUtils.h"
#include "game/World/Damage/DamageRequests.h"
#include "game/World/Effects/EffectComponents.h"
#include "game/World/Entities/Entity2DCreator.h"

namespace Varnok {

// The flat effects of a battle, by the id of their row. They are copies of a template entity, which is made when the
// first one of its kind is needed. An effect that is created stays until its creator removes it; one that is borrowed
// ends by itself. Main thread only: jobs leave requests (EffectRequests.h).
class EntityEffectPool {
public:
    using Key = Entity2DCreator::Key;
    using EntityCallback = Entity2DCreator::EntityCallback;
    using EntitiesCallback = Entity2DCreator::EntitiesCallback;

    struct Parameter {
        int32_t configID = 0;
        Entity2DCreator::DynamicMode dynamicMode = Entity2DCreator::DynamicMode::Unknown;
        Entity2DCreator::MatrixParam matrixParam{};
        Entity2DCreator::LayerParam layerParam{};
    };
    // Null for a size below 1. What the callback records is done when the call returns. Size and material are those of
    // the first effect of its id.
    static Engine::Entity CreateEffect(Key key, const Material2DAssistor::DynamicParameter& material,
                                       const Parameter& parameter, const EntityCallback& callback);

    // A picture for some seconds.
    struct SimpleParameter {
        int32_t effectID = 0;
        float duration = 0;
        float scale = 1;
        Engine::Vector3 position{};     // seen from the parent, if there is one
        Engine::Quaternion rotation{};  // of a single one without a parent
        Engine::Entity parent{};

        bool IsValid() const { return effectID > 0 && duration > 0 && scale != 0; }
        std::string Log() const;
    };
    // The same, which hurts whom it touches if it has a target.
    struct BorrowParameter {
        InfluenceFlag targetFlag = InfluenceFlag::None;
        uint32_t delay = 0;  // milliseconds before it can touch anybody
        int32_t effectID = 0;
        int32_t pierce = 0;  // how many it may hit
        float duration = 0;
        float scale = 1;
        Engine::Vector3 position{};
        Engine::Entity parent{};  // none for one that flies
        DamageResult damageData{};

        bool IsValid() const { return effectID > 0 && duration > 0 && scale != 0; }
        std::string Log() const;
    };
    struct MoveParameter {
        bool turn2D = false;  // its picture points to where it flies
        float speedMove = 0, speedTurn = 0;
        float limitDistance = 0;  // none when it isn't above 0
        Engine::Vector3 direction{};
    };

    // Null, and a line in the log, when the parameter makes no sense. Who stops the timer ends the effect himself.
    static Engine::Entity BorrowSimpleEffect(const SimpleParameter& parameter,
                                             Engine::Ref<AITIME::AITimer>* lifeTimer = nullptr);
    static Engine::Entity BorrowEffect(const BorrowParameter& parameter, const EntityCallback& callback = {});
    static Engine::Entity BorrowMoveEffect(const BorrowParameter& parameter, const MoveParameter& move,
                                           const EntityCallback& callback = {});
    // Several at once, which end together.
    static void BorrowSimpleEffects(int32_t count, const SimpleParameter& parameter);
    static void BorrowEffects(int32_t count, const BorrowParameter& parameter, const EntitiesCallback& callback = {});
    static void BorrowMoveEffects(int32_t count, const BorrowParameter& parameter, const MoveParameter& move,
                                  const EntitiesCallback& callback = {});

    static StatefulUtils::ColliderParam CreateColliderParam(const EffectConfig& row, float scale);

    // They end with their world.
    static void ClearTemplates() { ms_Templates.clear(); }

private:
    // What the kinds of borrowed effects have in common.
    struct Loan {
        const BorrowParameter& What;
        const MoveParameter* Move = nullptr;
        Engine::Quaternion Rotation{};
    };

    static int32_t GetIndex(Key key);
    // A new one takes the size and the sheet from its row, unless they are given.
    static Engine::Entity GetTemplate(int32_t id, const EffectConfig& row);
    static Engine::Entity GetTemplate(int32_t id, const EffectConfig& row, Key key,
                                      const Material2DAssistor::DynamicParameter& request);
    static void AddOriginData(Engine::Entity entity, Key key, const Engine::Ref<Engine::Material>& material,
                              const std::string& address);
    static void AdjustData(const std::vector<Engine::Entity>& effects, const Loan& loan, const EffectConfig& row);
    static void AddPhysicsData(const std::vector<Engine::Entity>& effects, const EffectConfig& row, float scale,
                               uint32_t delay);
    static std::vector<Engine::Entity> Borrow(const Loan& loan, int32_t count, const EntitiesCallback& callback,
                                              Engine::Ref<AITIME::AITimer>* lifeTimer = nullptr);

    static inline std::vector<Engine::Ref<const Engine::Mesh>> ms_Meshs;
    static inline std::unordered_map<Key, int32_t> ms_MeshsIndex;
    static inline std::unordered_map<int32_t, Engine::Entity> ms_Templates;
};

}  // namespace Varnok
