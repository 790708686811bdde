#pragma once
// In reserve: for scenes that try things out.

#include "engine/Render/Material.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Control.h"
#include "engine/UI/Text.h"
#include "game/Basics/Containers/Singleton.h"
#include "game/World/Simulation/Bakers.h"

// For developers: put one of these on an object of a test scene, and it tries something out and writes to the log.
namespace Varnok {

// Which frame of a sheet a shader would show.
class DebugAll : public Engine::Component {
public:
    void Update() override;
    void RotateFace(float angle, bool clockwise);

    float m_Speed = 1;
    int32_t m_Horizontal = 4, m_Vertical = 4;
    Engine::Vector2 m_UV{2, 2};
    ENGINE_RECORD(DebugAll, m_Speed, m_Horizontal, m_Vertical, m_UV)
};

// The same for one pass over the sheet; the button begins anew.
class DebugAnimRow : public Engine::Component {
public:
    void Awake() override;
    void Update() override;

    Engine::Ref<Engine::Button> m_Button;
    float m_TimeTotal = 1, m_Horizontal = 16, m_Vertical = 2, m_Speed = 1;
    ENGINE_RECORD(DebugAnimRow, m_Button, m_TimeTotal, m_Horizontal, m_Vertical, m_Speed)

private:
    float m_Time = 0;
    Engine::Vector2 m_UV, m_LastUV;
};

class DebugButton : public Engine::Component {
public:
    void Awake() override;
};

struct DebugDataTag {
    std::array<int32_t, 51> A{};
};

// Loads the shared command buffer: each click records a command for every entity, many times over.
class DebugCmdBuffer : public Engine::Component {
public:
    void Awake() override;
    void Start() override { Create(); }
    void OnDestroy() override;

    void AddTag();
    void RemoveTag();
    void SetTag();
    void RealTimerTick();
    void FrameTimerTick();

    int32_t m_EntityCount = 1000, m_DebugCount = 500;
    Engine::Ref<Engine::Button> m_Button, m_BtCreate, m_BtRemove;
    ENGINE_RECORD(DebugCmdBuffer, m_EntityCount, m_DebugCount, m_Button, m_BtCreate, m_BtRemove)

private:
    void Create();
    void Remove();
    std::vector<Engine::Entity> m_Entities;
};

// Fills the scene with copies of one template.
class DebugECS : public Engine::Component {
public:
    void Start() override;

    int32_t m_Count = 10000;
    ENGINE_RECORD(DebugECS, m_Count)
};

// Leaves a hole in a dark screen, around what the player shall click. The material's "_Center" and "_Slider" hold it.
class DebugGuide : public Engine::Component {
public:
    void AddRequired(Engine::SceneObject& object) override;
    void Awake() override { Test(); }
    void Update() override;
    void Test();

    Engine::Ref<Engine::Image> target;
    Engine::Ref<Engine::Canvas> canvas;
    ENGINE_RECORD(DebugGuide, target, canvas)
    const Engine::Ref<Engine::Material> material = Engine::Make<Engine::Material>("guide");

private:
    float diameter = 0, current = 0, yVelocity = 0;
};

class DebugMass : public Engine::Component {
public:
    Engine::Ref<Engine::Button> m_Bt;
    ENGINE_RECORD(DebugMass, m_Bt)
};

class DebugPhysics : public Engine::Component {
public:
    void Update() override;
};

// Forgets all settings of the player.
class DebugPlayerPrefsRemoveData : public Engine::Component {
public:
    void Start() override;
};

// Sends a message through the frames to itself.
class DebugProtobuf : public Engine::Component {
public:
    void Awake() override;
    void Test();

    Engine::Ref<Engine::Button> bt;
    ENGINE_RECORD(DebugProtobuf, bt)
};

class DebugSO : public Engine::Component {
public:
    class SO : public Singleton<SO> {
    public:
        void InitInstance() override;
        void Test();
    };
    void Awake() override { SO::Instance().Test(); }
};

// Shows the state of one unit in the text on its object.
class UIDebugState : public Engine::Component {
public:
    void Awake() override;
    void OnDestroy() override;
    void Initialize(uint32_t uniqueID) { m_UniqueID = uniqueID; }

private:
    void OnChange(uint32_t uniqueID, const std::string& state);
    uint32_t m_UniqueID = 0;  // none
    Engine::Ref<Engine::Text> m_Text;
};

// One entity that is looked at.
class EntityDebugManager {
public:
    static void Reset() { ms_Entity = {}; }
    static void Set(Engine::Entity entity) { ms_Entity = entity; }
    static Engine::Entity Get() { return ms_Entity; }

private:
    static inline Engine::Entity ms_Entity;
};
class EntityDebugAuthoring : public Authoring {};

}  // namespace Varnok
