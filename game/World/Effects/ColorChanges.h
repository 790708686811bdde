#pragma once

#include <memory>

#include "game/World/Effects/EntityMaterials.h"
#include "game/World/Effects/ShaderDataManager.h"

// A unit shines up for a while: who wants that gives it a ColorChangeTag, and with it a ColorRefreshTag to begin anew.
// There are three ways to show it, none of which a list of systems has so far. Times are of the real clock.
namespace Varnok {

struct ColorChangeTag {};
struct ColorRefreshTag {};

// How the parts of a unit shine.
struct FresnelParamComponent {
    static constexpr const char* ShaderProperty = "_FresnelParam";
    Engine::Vector3 Value;
};
struct FresnelColorComponent {
    static constexpr const char* ShaderProperty = "_FresnelColor";
    Engine::Vector4 Value;
};

// The shines that units change between, shared by all. A template lists them, and has to come before the units.
struct FresnelDataBaker {
    using FresnelData = ShaderDataManager::FresnelData;
    using Table = std::shared_ptr<const std::vector<FresnelData>>;

    static inline Table fresnelBlob;
    // The first one of that id, or nothing but zeros.
    static FresnelData GetFresnelData(const Table& table, int32_t dataID);
};
class FresnelDataAuthoring final : public Authoring {
public:
    std::vector<FresnelDataBaker::FresnelData> fresnelDatas;
    ENGINE_RECORD(FresnelDataAuthoring, fresnelDatas)
};

struct ColorChangeComponent {
    bool changing = false;
    int32_t defaultDataID = 0;             // when it is over
    int32_t fromDataID = 0, toDataID = 0;  // at night, the row after that
    float changeTime = 0, endRealTime = 0;
    FresnelDataBaker::Table fresnelBlob{};
};
class ColorChangeAuthoring final : public Authoring {
public:
    int32_t defaultDataID = 0, fromDataID = 0, toDataID = 0;
    float changeTime = 0;
    ENGINE_RECORD(ColorChangeAuthoring, defaultDataID, fromDataID, toDataID, changeTime)
};

// A flash that the shader runs by itself.
struct SimpleColorChangeComponent {
    bool changing = false;
    float changeTime = 0, endRealTime = 0;
};
class SimpleColorChangeAuthoring final : public Authoring {
public:
    ENGINE_RECORD(SimpleColorChangeAuthoring)
};

// From one shine to another.
class ShineSystem : public Engine::System {
protected:
    struct Shine {
        Engine::Vector3 Param;
        Engine::Vector4 Color;
    };
    virtual void Begin(const UnitLook&) {}
    virtual void Show(const UnitLook& unit, const Shine& shine) = 0;
    virtual void End(const UnitLook& unit, const Shine& shine) { Show(unit, shine); }

private:
    const Engine::Query m_changing =
        Engine::All<ColorChangeTag, ColorChangeComponent, Engine::Child>().None<RemoveTag, InterlayerTag>();
    const Engine::Query m_refreshed =
        Engine::All<ColorChangeTag, ColorChangeComponent, ColorRefreshTag>().None<RemoveTag, InterlayerTag>();
    void Update(Engine::World& world) final;
};
// With values of the parts' own.
class ColorChangeSystem final : public ShineSystem {
public:
    static inline bool daytime = true;

private:
    void Show(const UnitLook& unit, const Shine& shine) override;
};
// With materials of the unit's own.
class FresnelChangeSystem final : public ShineSystem {
    void Begin(const UnitLook& unit) override;
    void Show(const UnitLook& unit, const Shine& shine) override;
    void End(const UnitLook& unit, const Shine& shine) override;
};
class SimpleColorChangeSystem final : public Engine::System {
    const Engine::Query m_flashing =
        Engine::All<ColorChangeTag, SimpleColorChangeComponent, Engine::Child>().None<RemoveTag, InterlayerTag>();
    const Engine::Query m_refreshed = m_flashing.All<ColorRefreshTag>();
    void Update(Engine::World& world) override;
};

// Passes both requests on to the parts of a template.
class ColorRefreshSystem final : public Engine::System {
    void Update(Engine::World& world) override;
};

struct DissolveTag {};
// A dying unit dissolves, for good: the shader does it, from the time at which it begins. No list has it: attach it to
// SyncShaderGroup, and MaterialInitializeSystem, which has to know the unit.
class DissolveSystem final : public Engine::System {
    const Engine::Query m_dissolving = Engine::All<DissolveTag, Engine::Child>().None<RemoveTag, InterlayerTag>();
    void Update(Engine::World& world) override;
};

}  // namespace Varnok
