/*
 * Checks that a template read from XML can be copied and that mistakes in it are reported by
 * place. Lock and Key list their fields in ENGINE_RECORD, which lets the reader fill them from
 * attributes and child elements and lets Clone copy them. References are written as paths from the
 * template's root. In a copy they have to lead to the copy's own objects.
 */
#include "engine/Scene/Template.h"

#include "tests/engine/Scene/SceneFixture.h"

using namespace Engine;
using testing::ElementsAre;

namespace {

// The gap in the values makes a name read as a mere position give the wrong number.
ENGINE_ENUM(Metal, int32_t, Iron, Gold = 5)

struct Key {
    int32_t Teeth = 3;
    Ref<SceneObject> Hook;
    ENGINE_RECORD(Key, Teeth, Hook)
};

class Lock : public Component {
public:
    // Keeps the strength as it was when Awake ran, which shows whether the fields were filled in
    // before. AwakeWith isn't in the record, so it is no field to the reader.
    void Awake() override { AwakeWith = Strength; }
    float Strength = 1;
    Metal Kind = Metal::Iron;
    std::vector<int32_t> Code;
    std::vector<Key> Keys;
    Vector3 Offset;
    Colour Tint;
    Ref<Lock> Next;
    ENGINE_RECORD(Lock, Strength, Kind, Code, Keys, Offset, Tint, Next)
    float AwakeWith = 0;
};
ENGINE_REGISTER(Lock, Component);

// The root is inactive, so a copy stays asleep until the test wakes it. Next names an object that
// comes later in the text, and the second Key has no attributes and keeps its defaults.
constexpr const char* House = R"xml(
<Object name="House" active="false">
  <Lock Strength="2.5" Kind="Gold" Code="1, 2,3" Offset="(1,2,3)" Tint="#FF0000" Next="Hall/Door (1)">
    <Keys><Key Teeth="7" Hook="Hall"/><Key/></Keys>
  </Lock>
  <Object name="Hall" position="5,0,0">
    <Object name="Door (1)"><Lock enabled="false"/></Object>
  </Object>
</Object>)xml";

class TemplateTest : public SceneTest {};

}  // namespace

TEST_F(TemplateTest, CopiesPointIntoThemselvesAndWakeWithTheirFields) {
    const Ref<Template> house = Template::Read(Xml::Parse(House), "House.xml");
    ASSERT_THAT(house->Problems(), ElementsAre());
    const Ref<SceneObject> outside = SceneObject::Create("outside");
    // This reference leads out of the template, so the copy must keep it as it is.
    house->Roots()[0]->GetComponent<Lock>()->Keys[1].Hook = outside;

    const Ref<SceneObject> copy = Clone(*house->Roots()[0]);
    EXPECT_EQ(copy->Name(), "House(Clone)");
    const Ref<Lock> lock = copy->GetComponent<Lock>();
    // The copy is inactive and hasn't awoken yet. Once it does, it must see 2.5 from the template
    // and not the default of 1.
    EXPECT_EQ(lock->AwakeWith, 0);
    copy->SetActive(true);
    EXPECT_EQ(lock->AwakeWith, 2.5f);
    EXPECT_EQ(lock->Kind, Metal::Gold);
    EXPECT_THAT(lock->Code, ElementsAre(1, 2, 3));
    EXPECT_EQ(lock->Offset, Vector3(1, 2, 3));
    EXPECT_EQ(lock->Tint, (Colour{1, 0, 0, 1}));
    // Compared with the lock inside the copy: a reference still leading into the template would
    // fail here.
    EXPECT_EQ(lock->Next, copy->Find("Hall/Door (1)")->GetComponent<Lock>());
    EXPECT_FALSE(lock->Next->IsEnabled());
    ASSERT_EQ(lock->Keys.size(), 2u);
    EXPECT_EQ(lock->Keys[0].Teeth, 7);
    EXPECT_EQ(lock->Keys[0].Hook, copy->Find("Hall"));
    EXPECT_EQ(lock->Keys[1].Hook, outside);
    EXPECT_EQ(copy->Find("Hall")->LocalPosition(), Vector3(5, 0, 0));
}

TEST_F(TemplateTest, MistakesAreNamedWithTheirPlaceAndTheRestLoads) {
    const Ref<Template> house = Template::Read(Xml::Parse(R"xml(<Object name="House">
  <Lock Strength="much" Colour="red" Code="4"/>
  <Bolt/>
  <Object name="Door" position="1,2">
    <Lock Next="Cellar"/>
  </Object>
</Object>)xml"),
                                               "House.xml");
    EXPECT_THAT(house->Problems(),
                ElementsAre("House.xml:3: House: there is no component Bolt",
                            "House.xml:4: House/Door: position can't be \"1,2\"",
                            "House.xml:2: House: Lock.Strength: \"much\" is no float",
                            "House.xml:2: House: Lock.Colour: there is no such field",
                            "House.xml:5: House/Door: Lock.Next: \"Cellar\" is no Engine::Ref<Lock>"));
    // The bad attributes don't keep the good one beside them from being read.
    EXPECT_THAT(house->Roots()[0]->GetComponent<Lock>()->Code, ElementsAre(4));
}
