/*
 * Implements small test components that do their work in Awake, Start, Update or on a button
 * click, and mostly report to the log. They don't depend on each other; each keeps its own state
 * in its fields. The larger ones drive shared managers: the entity world, timers, events,
 * preferences and message frames. Those effects reach beyond the object that carries the
 * component.
 */
#include "game/World/Scenes/DebugComponents.h"

#include "engine/Core/Time.h"
#include "engine/Files/Preferences.h"
#include "game/Basics/Assets/AddressManager.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Net/NetDataWrapper.h"
#include "game/Basics/Timers/TimerManager.h"
#include "game/Framework/Log/LogManager.h"
#include "game/Tables/Messages/TestM.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/LegacyUI/UIClickPermeate.h"
#include "game/World/Simulation/ElementRemoveManager.h"
#include "game/World/Simulation/SystemGroups.h"

namespace Varnok {

using Engine::Entity, Engine::Format, Engine::Ref, Engine::Vector2, Engine::Vector3;

ENGINE_REGISTER(DebugAll, Engine::Component);
ENGINE_REGISTER(DebugAnimRow, Engine::Component);
ENGINE_REGISTER(DebugButton, Engine::Component);
ENGINE_REGISTER(DebugCmdBuffer, Engine::Component);
ENGINE_REGISTER(DebugECS, Engine::Component);
ENGINE_REGISTER(DebugGuide, Engine::Component).Method("Test", &DebugGuide::Test);
ENGINE_REGISTER(DebugMass, Engine::Component);
ENGINE_REGISTER(DebugPhysics, Engine::Component);
ENGINE_REGISTER(DebugPlayerPrefsRemoveData, Engine::Component);
ENGINE_REGISTER(DebugProtobuf, Engine::Component);
ENGINE_REGISTER(DebugSO, Engine::Component);
ENGINE_REGISTER(UIDebugState, Engine::Component);
ENGINE_REGISTER(EntityDebugAuthoring, Authoring);

namespace {

// A button that was not assigned is skipped, so a component still starts when some of its buttons
// are missing.
void OnClick(const Ref<Engine::Button>& button, Engine::Action<> call) {
    if (button) button->Clicked.Add(std::move(call));
}

// There is one slot for the watched entity, so when several objects carry the authoring component
// the last one baked is kept.
const Engine::Baker<EntityDebugAuthoring> EntityDebugBaker([](const EntityDebugAuthoring&, Engine::World&, Entity to) {
    EntityDebugManager::Set(to);
    LogManager::Info("EntityDebugBaker set debug: " + std::to_string(to.Index));
});

}  // namespace

// Turns game time into a frame number and that into a cell. On a 4 by 4 sheet frame 6 gives row 1
// and column 2, and with m_UV (2, 2) U is 2/4 + 2/4 = 1 and V is 2/4 - 1/4 = 0.25. The row is not
// wrapped, so V goes on falling after the last cell.
void DebugAll::Update() {
    const float frame = std::floor(static_cast<float>(Engine::Time::Game()) * m_Speed);
    const Vector2 size(m_Horizontal, m_Vertical);
    const float row = std::floor(frame / size.x), column = frame - row * size.x;
    Engine::Log::Info(Format("Test: time={0} row={1} column={2}", frame, row, column));
    Engine::Log::Info(Format("Test: U={0} V={1}", m_UV.x / size.x + column / size.x, m_UV.y / size.y - row / size.y));
}

void DebugAll::RotateFace(float angle, bool clockwise) {
    Object().Turn({0, clockwise ? angle : -angle, 0});
}

void DebugAnimRow::Awake() {
    OnClick(m_Button, [self = Ref<DebugAnimRow>(this)] {
        LogManager::Info("--------开始点击---------");
        self->m_Time = 0;
    });
}

void DebugAnimRow::Update() {
    m_Time += Engine::Time::Delta() * m_Speed;
    const float last = m_Horizontal * m_Vertical - 1;
    // A time equal to m_TimeTotal is not wrapped: it gives part 1, the only way to reach the last
    // index. Later times start over through the remainder.
    const float part = (m_Time > m_TimeTotal ? std::fmod(m_Time, m_TimeTotal) : m_Time) / m_TimeTotal;
    const float index = std::floor(part * last);
    const float lineNum = std::floor(std::fmod(index, m_Horizontal));
    // Rows are counted from the top, while V grows upwards, hence the subtraction. With 16 by 2
    // cells and part 0.65, index is floor(0.65 * 31) = 20, lineNum 4 and rowCount 1 - 1 = 0, so
    // start is (0.25, 0).
    const float rowCount =
        std::trunc(m_Vertical - 1) - std::floor(std::fmod((index - lineNum) / m_Horizontal, m_Vertical));
    const Vector2 size(m_Horizontal, m_Vertical), start = Vector2(lineNum, rowCount) / size;
    m_UV = start + m_UV / size;
    if (m_UV == m_LastUV) return;
    m_LastUV = m_UV;
    const auto text = [](Vector2 v) { return Format("float2({0}f, {1}f)", v.x, v.y); };
    LogManager::Info(
        Format("测试动画: UV={0} oS={1} index={2} lineNum={3} rowCount={4} SF=0 EF={5} T={6} TA={7} total={8}",
               text(m_UV), text(start), index, lineNum, rowCount, last, m_Time, part, m_TimeTotal));
}

void DebugButton::Awake() {
    // The name is copied at Awake, so a later renaming of the object does not show in the log.
    OnClick(Object().GetComponent<Engine::Button>(), [name = Name()] { LogManager::FormatError("{0} Click!", name); });
}

void DebugCmdBuffer::Awake() {
    // The world has to exist before the systems are added and before Start creates entities in it.
    EntityWorldManager::Initialize();
    SystemGroupManager::AddSystem(SystemGroupManager::Classify::Core);
    SystemGroupManager::AddSystem(SystemGroupManager::Classify::Battle);
    const Ref<DebugCmdBuffer> self = this;
    OnClick(m_Button, [self] {
        // With the defaults one click makes 500 rounds over 1000 entities, or 500,000 calls, each
        // with a DebugDataTag of 51 integers (204 bytes).
        for (int32_t i = 0; i < self->m_DebugCount; ++i) self->SetTag();
    });
    OnClick(m_BtCreate, [self] { self->Create(); });
    OnClick(m_BtRemove, [self] { self->Remove(); });
}

void DebugCmdBuffer::Create() {
    // While the list still holds entities a further click creates none; Remove has to empty it
    // first.
    if (m_EntityCount < 1 || !m_Entities.empty()) return;
    for (int32_t i = 0; i < m_EntityCount; ++i)
        m_Entities.push_back(EntityWorldManager::World().Create(Engine::TypesOf<DebugDataTag>()));
}

void DebugCmdBuffer::Remove() {
    // The exchange hands the entities over and empties the list in one step, so a second click
    // passes on an empty list and Create can run again.
    ElementRemoveManager::Remove(std::exchange(m_Entities, {}));
}

void DebugCmdBuffer::AddTag() {
    for (const Entity entity : m_Entities) EntityCommonManager::AddTag<DebugDataTag>(entity);
}
void DebugCmdBuffer::RemoveTag() {
    for (const Entity entity : m_Entities) EntityCommonManager::RemoveTag<DebugDataTag>(entity);
}
void DebugCmdBuffer::SetTag() {
    for (const Entity entity : m_Entities) EntityCommonManager::SetComponent(entity, DebugDataTag());
}
void DebugCmdBuffer::RealTimerTick() {
    TimerManager::Tick();
}
void DebugCmdBuffer::FrameTimerTick() {
    TimerManager::FrameTick();
}
void DebugCmdBuffer::OnDestroy() {
    TimerManager::Clear();
}

void DebugECS::Start() {
    // Numbering starts at 1 and stops before m_Count: 10000 asks for Debug_1 to Debug_9999.
    for (int32_t i = 1; i < m_Count; ++i)
        AddressManager::InstantiateAsync(
            "DebugHero" + std::string(Engine::Assets::TemplateExtension), [i](const Ref<Engine::SceneObject>& hero) {
                if (!hero) return;
                hero->SetName("Debug_" + std::to_string(i));
                Engine::Random& random = Engine::SharedRandom();
                // Only x and z are random, within 50 of the origin; the height stays that of the
                // template. The copy is placed before it is activated.
                hero->SetPosition({random.Float(-50, 50), hero->Position().y, random.Float(-50, 50)});
                hero->SetActive(true);
            });
}

void DebugGuide::AddRequired(Engine::SceneObject& object) {
    // Test uses this component without checking for it, so it has to be on the object by then.
    object.GetOrAddComponent<UIClickPermeate>();
}

void DebugGuide::Test() {
    if (!target || !canvas) return;
    Object().GetComponent<UIClickPermeate>()->target = &target->Object();
    const auto onCanvas = [&](Vector2 point) {
        return Engine::ScreenToLocal(canvas->Node(), point).value_or(Vector2(0));
    };
    const auto corners = target->Node().WorldCorners();
    // Despite its name this is a radius: half the diagonal of the target, so that the circle
    // passes through its corners. A target of 300 by 400 gives 250.
    diameter = glm::distance(onCanvas(corners[0]), onCanvas(corners[2])) / 2;
    const Vector2 centre = onCanvas((Vector2(corners[0]) + Vector2(corners[2])) / 2.0f);
    material->Set(Engine::PropertyOf("_Center"), Engine::Vector4(centre, 0, 0));
    // Opens the hole as far as the furthest corner of the canvas, from where Update narrows it. If
    // current is already larger, it is kept.
    for (const Vector3& corner : canvas->Node().WorldCorners())
        current = std::max(current, glm::distance(onCanvas(corner), centre));
    material->Set(Engine::PropertyOf("_Slider"), current);
}

void DebugGuide::Update() {
    // yVelocity carries the speed from one frame to the next and must not be reset in between, or
    // the movement loses its smoothness.
    const float next = Engine::SmoothDamp(current, diameter, yVelocity, 0.3f, Engine::Time::Delta());
    // Stops writing to the material once a step is negligible: at 250 that is 0.00025 or less. It
    // also covers the case without target or canvas, where both values stay 0.
    if (std::abs(next - current) <= 1e-6f * std::max(std::abs(next), std::abs(current))) return;
    current = next;
    material->Set(Engine::PropertyOf("_Slider"), current);
}

void DebugPhysics::Update() {
    const double now = Engine::Time::Game();
    LogManager::FormatWarning("Src: {0} Fmod: {1}", now, std::fmod(now, 1.0));
}

void DebugPlayerPrefsRemoveData::Start() {
    // Nothing asks first: starting a scene with this component on an active object is enough to
    // clear the preferences.
    Engine::Preferences::Current().DeleteAll();
}

void DebugProtobuf::Awake() {
    OnClick(bt, [self = Ref<DebugProtobuf>(this)] { self->Test(); });
}

void DebugProtobuf::Test() {
    TestM message;
    message.SetName("First");
    message.SetAge(30);
    message.SetHeight(18);
    const std::string text = message.ToString();
    std::vector<uint8_t> payload;
    message.WriteTo(payload);
    // This frame is only measured for the log; the one that is decoded is put together by hand
    // below.
    const NetBytes sent = NetDataWrapper::Encode(100, 50, &message);

    // What the server would send back: message id, a spare number, no error, the message.
    NetBytes received = NetDataWrapper::Encode16(100);
    // The order is what Decode reads, so the parts can't be swapped: the number 2, then 0 for no
    // error, then the payload.
    for (const NetBytes& part : {NetDataWrapper::Encode32(2), NetDataWrapper::Encode32(0), NetBytes(payload)})
        received.insert(received.end(), part.begin(), part.end());
    int16_t id;
    int32_t error;
    const auto back = NetDataWrapper::Decode<TestM>(received, id, error);

    LogManager::Info("长度: short=2");
    LogManager::Info("长度: int=4");
    LogManager::Info("长度: long=8");
    LogManager::Info(Format("测试: {0} l={1}", text, text.size()));
    LogManager::Info(Format("测试字节B: {0}", payload.size()));
    LogManager::Info(Format("测试字节C: {0}", sent.size()));
    // Decode may yield no message; the log then shows an empty text in its place.
    LogManager::Info(Format("测试数据: {0} nID={1}", back ? back->ToString() : "", id));
}

void DebugSO::SO::InitInstance() {
    LogManager::Debug("SO Sub Instance!");
}
void DebugSO::SO::Test() {
    LogManager::Debug("SO Sub Test!");
}

void UIDebugState::Awake() {
    m_Text = Object().GetComponent<Engine::Text>();
    // The text is looked up before listening starts, so that OnChange finds it from the first
    // event.
    EventDispatcher::AddEventListener(Events::DebugEvent::ChangeState, {this, &UIDebugState::OnChange});
}

void UIDebugState::OnDestroy() {
    // Has to name the same object and method as in Awake, or the listener would outlive the
    // component.
    EventDispatcher::RemoveEventListener(Events::DebugEvent::ChangeState, {this, &UIDebugState::OnChange});
    m_Text = nullptr;
}

void UIDebugState::OnChange(uint32_t uniqueID, const std::string& state) {
    // Until Initialize sets an id, all events are ignored, even one for id 0. For unit 7 and state
    // "Idle" the text becomes "7 Idle".
    if (m_UniqueID != 0 && uniqueID == m_UniqueID && m_Text) m_Text->SetText(std::to_string(uniqueID) + " " + state);
}

}  // namespace Varnok
