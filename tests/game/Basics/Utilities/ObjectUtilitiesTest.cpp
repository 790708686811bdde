/*
 * Checks helpers for colours, dates, scene objects, debug lines, rays, world text and pictures.
 * The first tests compare plain values. The others build small scenes below or beside a root
 * object that their fixture creates, and the fixture's destructor clears the scenes again. Time
 * and date are set by hand where a result depends on them, and the switch for release mode is put
 * back at the end of the test that changes it.
 */
#include <filesystem>
#include <fstream>

#include "engine/App/DebugLines.h"
#include "engine/Core/Time.h"
#include "engine/Scene/Scene.h"
#include "engine/UI/Canvas.h"
#include "game/Basics/Settings/SystemSwitch.h"
#include "game/Basics/Utilities/ColorUtils.h"
#include "game/Basics/Utilities/DateTimeUtils.h"
#include "game/Basics/Utilities/DisplayUtils.h"
#include "game/Basics/Utilities/ExUtils.h"
#include "game/Basics/Utilities/ImageUtils.h"
#include "game/Basics/Utilities/NodeUtils.h"

using namespace Varnok;
using Engine::Colour, Engine::DateTime, Engine::Picture, Engine::Ref, Engine::SceneObject, Engine::Vector3;
using testing::ElementsAre;

namespace {

TEST(ColorUtilsTest, ColoursAsText) {
    // 0.5 × 255 = 127.5 rounds up to 128, which is 80 in hex. Four separate numbers give eight
    // digits; the form taking a Colour leaves alpha out and gives six.
    EXPECT_EQ(ColorUtils::ColorToHexString(1, 0.5f, 0, 1), "FF8000FF");
    EXPECT_EQ(ColorUtils::ColorToHexString(Colour{0, 1, 5 / 255.0f, 0.5f}), "00FF05");
    EXPECT_EQ(ColorUtils::HexStringToColor("FF0000FF"), (Colour{1, 0, 0, 1}));
    EXPECT_EQ(ColorUtils::HexStringToColor("00ff00"), (Colour{0, 1, 0, 1}));
    // All 32 bits are read and then taken as a signed number, so FFFFFFFE is -2 and not an
    // overflow.
    EXPECT_EQ(ColorUtils::HexStringToInt("0xFFFFFFFE"), -2);
    for (const char* text : {"", "FF00", "#FF0000", "GG0000"})
        EXPECT_THROW(ColorUtils::HexStringToColor(text), std::invalid_argument) << text;
}

TEST(DateTimeUtilsTest, ShortFormAndDifferences) {
    EXPECT_EQ(DateTimeUtils::Encode({2010, 1, 1, 0, 1}), 60u);
    EXPECT_EQ(DateTimeUtils::Decode(86400), DateTime(2010, 1, 2));
    EXPECT_EQ(DateTimeUtils::TimeDifferenceByHour({2020, 5, 5, 10}, {2020, 5, 5, 7, 30}), 2u);
    EXPECT_EQ(DateTimeUtils::DaysInMonth(2024, 2), 29);
    EXPECT_EQ(DateTimeUtils::DaysInMonth(2023, 12), 31);
    // With clock and date both set by hand, no time slips in between, and 14:59:30 is exactly 30
    // seconds before the next hour.
    const Engine::Time::Manual clock;
    const Engine::FixedDate date({2024, 3, 1, 14, 59, 30});
    EXPECT_EQ(DateTimeUtils::NextHourTime(), 30u);
    EXPECT_EQ(IdentificationUtils::DecodeRelativeID(3, IdentificationUtils::EncodeRelativeID(3, 7)), 7u);
}

class ObjectUtilitiesTest : public testing::Test {
protected:
    ~ObjectUtilitiesTest() override { Engine::Scenes::Reset(); }
    static std::vector<std::string> Names(const std::vector<Ref<SceneObject>>& objects) {
        std::vector<std::string> names;
        for (const auto& object : objects) names.push_back(object->Name());
        return names;
    }
    Ref<SceneObject> Root = SceneObject::Create("Root");
};

TEST_F(ObjectUtilitiesTest, FindsAndPlacesNodes) {
    const auto a = SceneObject::Create("A", Root.Get()), deep = SceneObject::Create("Hero", a.Get());
    const auto direct = SceneObject::Create("Hero(Clone)(Clone)");
    a->Tag = deep->Tag = "Target";
    direct->SetPosition({5, 5, 5});
    Root->Layer = 3;
    EXPECT_EQ(NodeUtils::FindFirstChild(Root.Get(), "Hero"), deep);
    // Adding a child takes one "(Clone)" off its name, moves it to the parent's origin and gives
    // it the parent's layer. The name had two, so one is left for the trim that follows.
    NodeUtils::AddChild(Root.Get(), direct.Get());
    EXPECT_EQ(direct->Name(), "Hero(Clone)");
    GameObjectExtension::TrimCloneNameSuffix(*direct);
    EXPECT_EQ(direct->Position(), Vector3(0));
    EXPECT_EQ(direct->Layer, 3);
    // A was added first and has a Hero below it, yet the direct child wins: a whole level is
    // searched before the next one down.
    EXPECT_EQ(NodeUtils::FindFirstChild(Root.Get(), "Hero"), direct) << "before the deeper one";
    EXPECT_FALSE(NodeUtils::FindFirstChild(Root.Get(), ""));

    std::vector<Ref<SceneObject>> tagged;
    GameObjectExtension::FindGameObjectsWithTag(*Root, "Target", tagged);
    // The order is part of the check: the deeper object comes before its parent.
    EXPECT_THAT(Names(tagged), ElementsAre("Hero", "A"));

    const auto own = deep->AddComponent<EntityBase>(), nearer = a->AddComponent<EntityBase>(),
               farther = Root->AddComponent<EntityBase>();
    // The search starts above the component's own object, so it doesn't find itself. The number 2
    // asks for the second match on the way up.
    EXPECT_EQ(GameObjectExtension::GetComponentInParent<EntityBase>(*own), nearer);
    EXPECT_EQ(GameObjectExtension::GetComponentInParent<EntityBase>(*own, 2), farther);
    EXPECT_FALSE(GameObjectExtension::GetComponentInParent<EntityBase>(*own, 1, 1));

    // The children leave the parent at once, but the objects live on until DestroyMarked runs, so
    // references to them hold until then.
    NodeUtils::DestroyChildren(Root.Get());
    EXPECT_EQ(Root->ChildCount(), 0u);
    EXPECT_TRUE(direct);
    SceneObject::DestroyMarked();
    EXPECT_FALSE(direct);
}

TEST_F(ObjectUtilitiesTest, DebugLinesLastAsLongAsTheyShould) {
    const bool release = SystemSwitch::ReleaseMode();
    Engine::Time::Manual clock;
    const auto count = [] { return Engine::DebugLines::All().size(); };
    SystemSwitch::ReleaseOn();
    DrawUtils::Cube({}, 1);
    EXPECT_EQ(count(), 0u);
    SystemSwitch::ReleaseOff();
    // The circle is made of four straight lines. The first runs from +x, at (1 + 2, 2, 3), to +z,
    // at (1, 2, 3 + 2).
    DrawUtils::CircleXZ({1, 2, 3}, 2, DrawUtils::Red, 4);
    DrawUtils::Line({}, {1, 0, 0}, DrawUtils::Red, 2);
    ASSERT_EQ(count(), 5u);
    EXPECT_EQ(Engine::DebugLines::All()[0].From, Vector3(3, 2, 3));
    EXPECT_EQ(Engine::DebugLines::All()[0].To, Vector3(1, 2, 5));
    // Each round passes 5 × 0.3 = 1.5 seconds. After the first, the circle with its shorter
    // default time is gone and the line given 2 seconds is left; after 3 seconds that has gone
    // too.
    for (const size_t left : {1, 0}) {
        for (int i = 0; i < 5; ++i) {
            clock.Advance(0.3);
            Engine::Time::BeginFrame();
        }
        EXPECT_EQ(count(), left);
    }
    if (release) SystemSwitch::ReleaseOn();
}

TEST_F(ObjectUtilitiesTest, RaysAndSpheresFindObjects) {
    const auto wall = SceneObject::Create("Wall"), hero = SceneObject::Create("Hero");
    wall->SetPosition({0, 0, 10});
    wall->SetLocalScale({4, 4, 1});
    wall->Layer = 2;
    hero->SetPosition({0, 0, 20});
    for (const auto& object : {wall, hero}) object->AddComponent<Engine::SceneCollider>();
    const uint32_t id = hero->AddComponent<EntityBase>()->UniqueID();
    const auto camera = Root->AddComponent<Engine::CameraView>();
    const Engine::Vector2 middle = camera->Current().Pixels / 2.0f;

    // Layers are bits in a mask, so this one lets through all layers but number 2, the wall's.
    constexpr int32_t All = -1, NoWall = ~(1 << 2);
    Vector3 place;
    Ref<EntityBase> entity;
    // The wall is in front and carries no entity, so the answer is false, yet the place is still
    // filled in: 10 minus half the depth of 1.
    EXPECT_FALSE(ExUtils::IsEntityRaycast(camera, middle, All, place, entity));
    EXPECT_EQ(place, Vector3(0, 0, 9.5f));
    EXPECT_TRUE(ExUtils::IsEntityRaycast(camera, middle, NoWall, place, entity));
    EXPECT_EQ(entity->UniqueID(), id);
    EXPECT_FALSE(ExUtils::IsCameraRaycast(nullptr, middle, All, place));
    EXPECT_EQ(place, Vector3(0));

    // At height 2 the sphere reaches down to 0.4 and touches the hero, whose top is at 0.5. It
    // meets the wall too, which neither stops it nor adds an id.
    EXPECT_THAT(ExUtils::GetUniqueIDsBySphereRay({0, 2, 0}, 1.6f, {0, 0, 1}, 30, All), ElementsAre(id));
    // The wall's top is at 2, one below the centre and within 1.1. A collider is enough here, even
    // without an entity.
    EXPECT_TRUE(ExUtils::IsEntityBySphere({0, 3, 10}, 1.1f, All));
    EXPECT_FALSE(ExUtils::IsEntityBySphere({0, 3, 10}, 1.1f, NoWall));
    // The wall stands 45 degrees to the side.
    EXPECT_TRUE(ExUtils::IsEntityByFanShapedRay({-10, 0, 0}, {0, 0, 1}, 30, All));
    // The nearest corner of the wall, (-2, 0, 9.5), is about 12.4 away, so a reach of 10 falls
    // short.
    EXPECT_FALSE(ExUtils::IsEntityByFanShapedRay({-10, 0, 0}, {0, 0, 1}, 10, All));
    wall->SetActive(false);
    EXPECT_FALSE(ExUtils::IsEntityBySphere({0, 3, 10}, 1.1f, All));
}

TEST_F(ObjectUtilitiesTest, WordsStandInTheWorld) {
    const auto words = DisplayUtils::CreateWorldText("Gate", Root.Get(), {1, 2, 3}, 10, 0.1f, {1, 0, 0, 1},
                                                     DisplayUtils::TextAnchor::MiddleCenter);
    EXPECT_EQ(words->Object().Name(), "Varnok_Text");
    // The corners are read after this explicit layout. Corners 0 and 2 lie opposite each other, so
    // their middle is the centre of the text.
    words->Node().LayOut();
    const auto corners = words->Node().WorldCorners();
    EXPECT_EQ((corners[0] + corners[2]) * 0.5f, Vector3(1, 2, 3));
    EXPECT_NEAR(corners[0].y, corners[2].y, 1e-5) << "lies flat";
    EXPECT_GT(corners[2].x - corners[0].x, 1);
}

TEST_F(ObjectUtilitiesTest, PicturesAreSavedAndPutTogether) {
    // The style gives pictures under "Wide/" another size, which the refused texture array below
    // needs. It has to be set while they are loaded and is dropped right after, so that it doesn't
    // reach other tests.
    Picture::SetStyles({{.Prefix = "Wide/", .Width = 64, .Height = 32}});
    const Ref<const Picture> icon = Picture::Load("ItemIcon/a.png"), other = Picture::Load("ItemIcon/b.png"),
                             wide = Picture::Load("Wide/a.png");
    Picture::SetStyles({});
    const auto folder = std::filesystem::temp_directory_path() / "tovenkar-pictures";
    const std::string file = (folder / "deep" / "icon.png").string();
    ImageUtils::SaveFile(file, icon);
    std::ifstream saved(file, std::ios::binary);
    std::string start(4, ' ');
    saved.read(start.data(), 4);
    EXPECT_EQ(start, "\x89PNG");
    std::filesystem::remove_all(folder);

    const std::array<Ref<const Picture>, 2> equal{icon, other}, different{icon, wide}, missing{icon, nullptr};
    ASSERT_TRUE(TextureArrayUtils::CreateTextureArray(equal, false, true));
    EXPECT_FALSE(TextureArrayUtils::CreateTextureArray(different, false, true));
    EXPECT_FALSE(TextureArrayUtils::CreateTextureArray(missing, false, true));
    EXPECT_FALSE(TextureArrayUtils::CreateTextureArray({}, false, true));
}

}  // namespace
