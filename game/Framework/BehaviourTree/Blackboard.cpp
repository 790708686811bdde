/*
 * Keeps the named values of a tree and carries them over to later games. Save looks up each value
 * in the table s_kinds, turns it into a form that can be stored, and writes the whole list as
 * Base64 text to the preferences; Load goes the same way back. Scene objects and components can't
 * be written themselves, so their paths are stored and looked up in the scene again. A value that
 * can't be restored is lost without harm to the others, while a damaged text leaves the board
 * unchanged.
 */
#include "game/Framework/BehaviourTree/Blackboard.h"

#include "engine/Core/Codecs.h"
#include "engine/Files/Preferences.h"
#include "engine/Scene/Scene.h"
#include "game/Framework/BehaviourTree/ActorAIComponent.h"
#include "game/Framework/Data/DataBuffer.h"
#include "game/Framework/LOG.h"

namespace Trellisk {

using ObjectRef = Engine::Ref<Engine::SceneObject>;
using ObjectList = std::vector<ObjectRef>;
using ComponentRef = Engine::Ref<Engine::Component>;

ENGINE_REGISTER(Blackboard, Engine::Component);

Blackboard::Blackboard() = default;
Blackboard::~Blackboard() = default;

void Blackboard::SetDataValue(const std::string& name, Value value) {
    if (name.empty()) return;
    // An empty Value is what GetDataValue returns for a missing name, so a stored one could not be
    // told from none. The old value stays.
    if (value.IsNone()) {
        Engine::Log::Warning("You've tried to set a null value on blackboard '" + blackboardName + "' to DataName '"
                             + name + "'. This can't be done");
        return;
    }
    // A change of type makes a new entry. After COUNT = 3 and then COUNT = 2.5f, a read as int32_t
    // finds nothing and gives 0.
    if (Value* old = m_values.Find(name); old && old->HeldType() == value.HeldType()) {
        *old = std::move(value);
        return;
    }
    m_values.Remove(name);
    m_values[name] = std::move(value);
}

void Blackboard::ReportMissing(const std::string& name, const Engine::Type& type) {
    Engine::Log::Warning("Requested data TYPE: '" + type.Name() + "' | NAME '" + name
                         + "' could not be found on the Blackboard");
}

std::shared_ptr<NiceData> Blackboard::ToNice() const {
    auto data = std::make_shared<NiceData>();
    for (const auto& [name, value] : m_values) data->set(name, value);
    return data;
}

// Needs mAIComponent, which ReleaseReferences clears: not to be called after that.
AI::AIDataRef Blackboard::AIData() const {
    return mAIComponent->AIData();
}

const std::string& Blackboard::ObjectName() const {
    // Says that the AI has been released. It is static because the function returns a reference.
    static const std::string none = "AI 已经释放";
    return IsAlive() ? Name() : none;
}

static std::vector<Engine::Ref<Blackboard>> AllInScenes() {
    std::vector<Engine::Ref<Blackboard>> all;
    // The active scene comes first, so of two boards with the same name FindBlackboardWithName
    // returns the one found there.
    for (const auto* scene : {&Engine::Scenes::Active(), &Engine::Scenes::Permanent()})
        for (const auto& root : scene->Roots())
            for (const auto& board : root->GetComponentsInChildren<Blackboard>(true)) all.push_back(board);
    return all;
}

Engine::Ref<Blackboard> Blackboard::FindBlackboardWithName(std::string_view name) {
    for (const auto& board : AllInScenes())
        if (board->blackboardName == name) return board;
    Engine::Log::Warning("No Blackboard with name: " + std::string(name) + " exists");
    return {};
}

void Blackboard::CopyFrom(const Blackboard& original) {
    // Covers the recorded settings. Owner, mAIComponent, mFinishAction and the running state
    // belong to one tree and are not copied. Values of this board that the original has no name
    // for stay.
    for (const Engine::Field& field : Fields().All()) field.ValueType().Assign(field.In(this), field.In(&original));
    for (const auto& [name, value] : original.m_values) {
        // A plain NiceData gets a record of its own, so that a change on one board doesn't show on
        // the other. A derived record would be cut down to its NiceData part by this copy, so it
        // is shared instead.
        if (const auto record = value.AsOr<std::shared_ptr<NiceData>>(nullptr); record && value.IsExactly<NiceData>())
            m_values[name] = std::make_shared<NiceData>(*record);
        else
            m_values[name] = value;
    }
}

void Blackboard::ReleaseReferences() {
    // The tree, its actor and their data refer to each other. Numbers and texts stay readable.
    Owner = nullptr;
    mAIComponent = nullptr;
    mFinishAction = nullptr;
    // The names are collected first, since the loop removes entries.
    for (const std::string& name : m_values.Keys()) {
        // A copy, which holds a record until Remove is done, so that its destructor doesn't run
        // while the map is being changed.
        const Value value = m_values.at(name);
        if (value.Is<Engine::Ref<Engine::Counted>>() || value.Is<std::shared_ptr<Engine::Record>>()
            || value.Is<ObjectList>())
            m_values.Remove(name);
    }
    Component::ReleaseReferences();
}

// ---- Values that outlive the game: a list of records with name, kind and stored form

namespace {

// The leading slash is taken off again by ObjectAt, which therefore expects an empty text or one
// made here: A/B is stored as /A/B. An empty text means no object, and is restored without a
// warning.
std::string PathOf(const ObjectRef& object) {
    return object ? "/" + object->Path() : std::string();
}
ObjectRef ObjectAt(const std::string& path) {
    if (path.empty()) return {};
    const auto object = Engine::SceneObject::FindActive(std::string_view(path).substr(1));
    if (!object) Engine::Log::Warning("Blackboard: there is no scene object " + path);
    return object;
}

// A place for each object, also for those that are gone.
Engine::Value StoreObjects(const Engine::Value& value) {
    auto paths = std::make_shared<ArrayNiceData>();
    paths->mDataArray.clear();
    for (const ObjectRef& object : value.As<ObjectList>()) paths->mDataArray.push_back(PathOf(object));
    return paths;
}
Engine::Value RestoreObjects(const Engine::Value& stored) {
    // An object that isn't found leaves a null in its place, so the list keeps its length and
    // order.
    ObjectList objects;
    for (const Engine::Value& path : stored.As<std::shared_ptr<ArrayNiceData>>()->mDataArray)
        objects.push_back(ObjectAt(path.As<std::string>()));
    return objects;
}

Engine::Value StoreComponent(const Engine::Value& value) {
    auto record = std::make_shared<NiceData>();
    const auto component = value.As<ComponentRef>();
    // A component whose class isn't registered is stored like a null one, with empty texts, since
    // without a class name it could not be found again.
    const auto* type = component ? Engine::Classes::Of(*component) : nullptr;
    record->set("path", type ? PathOf(&component->Object()) : std::string());
    record->set("trueType", type ? type->FullName() : std::string());
    return record;
}
Engine::Value RestoreComponent(const Engine::Value& stored) {
    const auto record = stored.As<std::shared_ptr<NiceData>>();
    const std::string path = record->getString("path"), type = record->getString("trueType");
    const ObjectRef object = ObjectAt(path);
    // The empty Value makes Load leave the name out.
    if (!object) return {};
    // Compares the exact class, not base classes. Of several components of that class on one
    // object the first is taken, whichever was stored.
    for (const ComponentRef& component : object->Components())
        if (const auto* own = Engine::Classes::Of(*component); own && own->FullName() == type) return component;
    Engine::Log::Warning("Blackboard: the scene object " + path + " has no " + type);
    return {};
}

// Stores a vector as a list of its floats in memory order. This works just for types made of
// floats and nothing else.
template <class Vector>
struct Floats {
    static Engine::Value Store(const Engine::Value& value) {
        auto list = std::make_shared<ArrayNiceData>();
        const auto vector = value.As<Vector>();
        for (int i = 0; i < Count; ++i) list->set(i, reinterpret_cast<const float*>(&vector)[i]);
        return list;
    }
    static Engine::Value Restore(const Engine::Value& stored) {
        const auto list = stored.As<std::shared_ptr<ArrayNiceData>>();
        Vector vector{};
        for (int i = 0; i < Count; ++i) reinterpret_cast<float*>(&vector)[i] = list->get(i).Float();
        return vector;
    }
    // A vector of three 4-byte floats gives 12 / 4 = 3.
    static constexpr int Count = sizeof(Vector) / sizeof(float);
};

// One row of the table: Fits chooses the row when saving, Name when loading. Restore must undo
// what Store did.
struct Kind {
    const char* Name;
    bool (*Fits)(const Engine::Value& value);
    Engine::Value (*Store)(const Engine::Value& value);
    Engine::Value (*Restore)(const Engine::Value& stored);
};
template <class T>
bool Is(const Engine::Value& value) {
    return value.Is<T>();
}
// For kinds that a record can hold as they are.
Engine::Value Same(const Engine::Value& value) {
    return value;
}

// The names are part of the stored data. After a renaming, values saved under the old name match
// no row and are dropped by Load.
const Kind s_kinds[] = {
    {"BoolData", Is<bool>, Same, Same},
    {"IntData", Is<int32_t>, Same, Same},
    {"FloatData", Is<float>, Same, Same},
    {"StringData", Is<std::string>, Same, Same},
    {"Vector2Data", Is<Engine::Vector2>, Floats<Engine::Vector2>::Store, Floats<Engine::Vector2>::Restore},
    {"VectorData", Is<Engine::Vector3>, Floats<Engine::Vector3>::Store, Floats<Engine::Vector3>::Restore},
    {"ColorData", Is<Engine::Colour>, Floats<Engine::Colour>::Store, Floats<Engine::Colour>::Restore},
    {"SceneObjectData", Is<ObjectRef>,
     [](const Engine::Value& v) -> Engine::Value { return PathOf(v.As<ObjectRef>()); },
     [](const Engine::Value& v) -> Engine::Value { return ObjectAt(v.As<std::string>()); }},
    {"SceneObjectListData", Is<ObjectList>, StoreObjects, RestoreObjects},
    {"NiceDataData", Is<std::shared_ptr<NiceData>>, Same, Same},
    {"ComponentData", Is<ComponentRef>, StoreComponent, RestoreComponent},
};

}  // namespace

std::string Blackboard::Save() const {
    auto list = std::make_shared<NiceData>();
    for (const auto& [name, value] : m_values) {
        const auto kind =
            std::find_if(std::begin(s_kinds), std::end(s_kinds), [&](const Kind& k) { return k.Fits(value); });
        if (kind == std::end(s_kinds)) continue;
        auto entry = std::make_shared<NiceData>();
        entry->set("type", kind->Name);
        entry->set("value", kind->Store(value));
        list->set(name, entry);
    }
    DataBuffer buffer;
    list->serialize(buffer);
    // Made from the blackboard's name alone: boards with the same name overwrite each other's
    // values, and Load finds them just under the name they were saved with.
    const std::string key = "Blackboard-test-" + blackboardName;
    Engine::Preferences::Current().SetText(key, Engine::ToBase64(buffer.content()));
    Engine::Log::Info("Saved: " + key);
    return key;
}

bool Blackboard::Load() {
    const std::string key = "Blackboard-test-" + blackboardName;
    const std::string text = Engine::Preferences::Current().GetText(key);
    if (text.empty()) {
        Engine::Log::Info("No Save found for: " + key);
        return false;
    }
    // All of it is read before anything is replaced.
    Engine::OrderedMap<std::string, Value> values;
    try {
        // Text that is no Base64 makes value() throw, which ends in the handler below like any
        // other damage.
        DataBuffer buffer(Engine::FromBase64(text).value());
        NiceData list;
        if (!list.restore(buffer)) throw std::runtime_error("damaged");
        for (const auto& [name, entry] : list.mDataMap) {
            const auto record = entry.As<std::shared_ptr<NiceData>>();
            const std::string type = record->getString("type");
            for (const Kind& kind : s_kinds)
                if (type == kind.Name)
                    if (Value value = kind.Restore(record->getObject("value")); !value.IsNone()) values[name] = value;
        }
    } catch (const std::exception& error) {
        Engine::Log::Error(key + " can't be read: " + error.what());
        return false;
    }
    // Replaces the whole map, unlike CopyFrom: a value set before Load and absent from the save is
    // gone.
    m_values = std::move(values);
    Engine::Log::Info("Loaded: " + key);
    return true;
}

void Blackboard::SaveAll() {
    // Reaches boards that stand in a scene; those that nodes carry without a scene object are not
    // among them.
    for (const auto& board : AllInScenes())
        if (board->doLoadSave) board->Save();
}

}  // namespace Trellisk
