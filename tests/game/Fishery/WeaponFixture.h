/*
 * Sets up a playable piece of the game for weapon tests: real content, a camera, pools, a host
 * that answers reports, and a pointer on the water. The constructor adds the scene objects before
 * it initializes the managers that use them, and the destructor closes the managers before it
 * clears the scene. Tests build weapons and fish with the helpers, feed in presses, and let Pass
 * run the parts of a frame in a fixed order. What the game has sent is then read with Reports.
 */
#pragma once

#include "engine/App/Application.h"
#include "engine/Assets/Content.h"
#include "engine/Input/Input.h"
#include "game/Basics/Net/KeyValue/NetCacheSendManager.h"
#include "game/Fishery/Items/ItemManager.h"
#include "game/Fishery/Weapons/PriorityTargets.h"
#include "game/Fishery/Weapons/WeaponController.h"
#include "game/Fishery/Weapons/WeaponFactory.h"
#include "game/Framework/Actors/MainManager.h"
#include "game/World/Cameras/CameraCenterLocator.h"
#include "game/World/Cameras/UIToucher.h"
#include "game/World/Collision/StatefulUtils.h"
#include "game/World/Effects/EffectPoolManager.h"
#include "game/World/Movement/MovementComponents.h"
#include "tests/engine/Scene/SceneFixture.h"
#include "tests/game/Fishery/FisheryFixture.h"
#include "tests/game/World/Reload.h"
#include "tests/ProjectRoot.h"

// The water of Fishery, with what is shot in it: the game's weapons and effects, a camera, a pointer, and time.
class ArmedFishery : public Fishery {
protected:
    ArmedFishery() {
        using namespace Varnok;
        Engine::Content::SetFolder(ProjectRoot() + "/content");
        Logic::MainManager::Init();
        // The tables are read again from the content folder, so this has to follow SetFolder.
        Reload<AttackUnitParameterManager, WeaponParameterManager, ItemDataManager>();
        Errors();  // their names are known already
        Add(R"(<Object name="Camera" position="0,0,-100"><CameraView Size="13"/><CameraCenterLocator/></Object>)");
        Add(R"(<Object name="Sender"><NetCacheSendManager m_Period="0"/></Object>)");
        // The pool object names the database, and it must exist before the pools are initialized
        // in the next statement.
        Add(R"(<Object name="Pools"><EffectPoolManager databaseName="EffectPools"/></Object>)");
        EffectPoolManager::Initialize();
        Engine::AssetHandle<Engine::SceneObject> handle;
        AddressManager::InstantiateSync("Fishery/Bullets.xml", handle);
        WeaponManager::Initialize();
        WeaponCacheManager::Initialize();
        ItemManager::Initialize();
    }
    ~ArmedFishery() override {
        using namespace Varnok;
        ItemManager::Exit();
        WeaponCacheManager::Exit();
        WeaponManager::Exit();
        // The scene goes after the managers have exited, and the timers after the scene, so that
        // whatever objects start or stop while they are destroyed is cleared too.
        Engine::Scenes::Reset();
        TimerManager::Clear();
        Logic::MainManager::Reset();
        // Buttons and fingers still held by a test would otherwise be down in the next one.
        Engine::Application::Player() = {};
        Engine::Content::SetFolder({});
    }

    // Builds an object from its XML text, as a content file would. Problems in the text fail the
    // test, and just the first root is cloned.
    static Engine::Ref<Engine::SceneObject> Add(const std::string& text) {
        const auto source = Engine::Template::Read(Engine::Xml::Parse(text), "test");
        EXPECT_THAT(source->Problems(), testing::IsEmpty());
        return Engine::Clone(*source->Roots().front());
    }
    // At the lower edge, for all seats.
    static Engine::Ref<Varnok::WeaponController> Weapon(int32_t id, Varnok::SeatTag tag = 0, bool clone = false) {
        Engine::Ref<Varnok::WeaponController> made;
        const auto seat = Engine::SceneObject::Create("Seat");
        seat->SetPosition({0, -10, 0});
        // The callback writes to a local variable, so the factory has to call it before it
        // returns. If it makes no weapon, the result is null.
        Varnok::WeaponFactory::CreateBattleWeapon(id, 1, 1, tag, seat, false, clone, [&](const auto& weapon) {
            made = weapon->template GetComponent<Varnok::WeaponController>();
        });
        return made;
    }
    // With a body that can be hit, for weapons that look for it themselves, too.
    static Engine::Entity Target(int32_t uniqueID, Engine::Vector3 place) {
        const Engine::Entity fish = Fish(uniqueID, 5, place);
        World().Add(fish, Varnok::BoidClassifyComponent{5});
        World().Add(fish, Varnok::TargetFindComponent{});
        Varnok::StatefulUtils::CollisionDest(World(), fish, {Varnok::CollisionMode::Sphere, 1, 1, {}, {}});
        return fish;
    }

    // Rounds up to whole steps: Pass(0.1) runs 7 of them, about 0.109 seconds. The clock moves
    // first, so that the world, the scene, the timers and the host agree on the time. The input's
    // new frame comes last, so a press made before Pass is still fresh in the first step.
    void Pass(double seconds) {
        for (; seconds > 0; seconds -= Step) {
            Clock.Advance(Step);
            Frame(Step);
            Engine::Frame::Run();
            Logic::MainManager::Instance->Process();
            Varnok::TimerManager::Tick();
            Varnok::WeaponCacheManager::Tick();
            Host->Tick();
            Engine::Application::Player().BeginFrame();
        }
    }
    static Engine::Vector2 ScreenPoint(Engine::Vector3 place) {
        return Engine::Vector2(Engine::CameraView::Main()->Current().WorldToScreen(place));
    }
    void Press(Engine::Vector3 place) const {
        Engine::Input& player = Engine::Application::Player();
        // The pointer and the button are set before the water is told, because a handler may look
        // at the input at once.
        player.MovePointer(ScreenPoint(place));
        player.Press(Engine::PointerButton::Left);
        Touch->OnPress({});
    }
    void Release() const {
        Engine::Application::Player().Release(Engine::PointerButton::Left);
        Touch->OnRelease({});
    }
    // Another finger, while the first one holds a button.
    void PressWithSecond(Engine::Vector3 place) const {
        Engine::Application::Player().BeginTouch(2, ScreenPoint(place));
        Touch->OnPress({.Id = 2});
    }
    void ReleaseSecond() const {
        Engine::Application::Player().EndTouch(2);
        Touch->OnRelease({.Id = 2});
    }

    // The reports of a kind since the last call, one after the other.
    std::string Reports(Varnok::NetProtocol id) {
        for (auto& report : Host->TakeReports()) m_reports.push_back(std::move(report));
        // The quote in front keeps a text that ends with unitID from matching, and the brace keeps
        // 1 from matching 12.
        const std::string end = "\"ID\":" + std::to_string(static_cast<int32_t>(id)) + "}";
        std::string found;
        // The list is moved out first, because the loop appends to the member while it runs.
        for (const std::string& report : std::exchange(m_reports, {}))
            if (report.ends_with(end))
                found += report;
            else
                m_reports.push_back(report);
        return found;
    }

    // A power of two, so adding and subtracting steps is exact and a run has the same number of
    // them each time.
    static constexpr float Step = 1.0f / 64;
    Engine::Time::Manual Clock;
    const Engine::Ref<Varnok::UIToucher> Touch =
        Engine::SceneObject::Create("Water")->AddComponent<Varnok::UIToucher>();

private:
    std::vector<std::string> m_reports;
};
