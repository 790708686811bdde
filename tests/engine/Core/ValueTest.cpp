/*
 * Checks that a Value answers only to the exact type put into it, that class pointers also match
 * through base classes, and that copies share lists but not strings. The last test reaches the
 * fields of a record by name and writes them through untyped pointers. HeroRow serves both parts,
 * since its pointers and its field table have to cope with a base that lies further inside the
 * object.
 */
#include "engine/Core/Value.h"

#include "engine/Core/OrderedMap.h"
#include "engine/Ecs/Entity.h"

using namespace Engine;

namespace {

ENGINE_ENUM(Side, int32_t, Left = 1, Right)

struct Row : Record {
    int32_t Id = 0;
    std::string Name = "unnamed";
    ENGINE_RECORD(Row, Id, Name)
};
struct Marker {
    virtual ~Marker() = default;
    int32_t Mark = 0;
};
// Its base with fields doesn't stand at the start of the object.
struct HeroRow : Marker, Row {
    std::vector<int32_t> Skills = {7};
    Side Faces = Side::Left;
    OrderedMap<std::string, float> Gains;
    ENGINE_RECORD_OF(HeroRow, Row, Skills, Faces, Gains)
};
struct Fighter : Counted {};
struct Hero : Fighter {};

template <class T>
bool HoldsOnly(const Value& value) {
    // T is itself in the list, so a match counts twice, once as T and once by name. For int32_t
    // the first two terms give 1 + 1 and the other seven must give 0.
    return value.Is<T>() + value.Is<int32_t>() + value.Is<uint32_t>() + value.Is<int64_t>() + value.Is<bool>()
               + value.Is<float>() + value.Is<double>() + value.Is<std::string>() + value.Is<Side>()
           == 2;
}

}  // namespace

TEST(Value, OnlyTheExactTypeMatchesAndClassesMatchByTheirBases) {
    EXPECT_TRUE(HoldsOnly<int32_t>(1));
    EXPECT_TRUE(HoldsOnly<uint32_t>(1u));
    EXPECT_TRUE(HoldsOnly<int64_t>(int64_t(1)));
    EXPECT_TRUE(HoldsOnly<float>(1.f));
    EXPECT_TRUE(HoldsOnly<Side>(Side::Right));
    EXPECT_TRUE(HoldsOnly<std::string>("text"));
    // The number 1 would fit into uint32_t, yet As throws instead of converting.
    EXPECT_THROW(Value(1).As<uint32_t>(), ValueTypeError);

    const Value hero = Make<Hero>();
    EXPECT_TRUE(hero.Is<Ref<Fighter>>());
    EXPECT_TRUE(hero.IsExactly<Hero>());
    EXPECT_FALSE(hero.IsExactly<Fighter>());
    EXPECT_FALSE(Value(Make<Fighter>()).Is<Ref<Hero>>());
    EXPECT_FALSE(Value().Is<Ref<Fighter>>());
    // Asking an empty Value for a reference yields a null one here, not an exception.
    EXPECT_FALSE(Value().As<Ref<Fighter>>());

    const Value row = std::make_shared<const HeroRow>();
    EXPECT_TRUE(row.Is<std::shared_ptr<Row>>());
    // The name can only be read if the pointer is shifted past Marker to the Row part.
    EXPECT_EQ(row.As<std::shared_ptr<const Row>>()->Name, "unnamed");
    EXPECT_FALSE(row.Is<std::shared_ptr<Fighter>>());
}

TEST(Value, CopiesShareListsAndOwnEverythingElse) {
    Value text = std::string(100, 'x'), copy = text;
    *copy.TryGet<std::string>() = "short";
    EXPECT_EQ(text.As<std::string>().size(), 100u);

    Value list = std::vector<int>{1, 2}, same = list;
    same.TryGet<std::vector<int>>()->push_back(3);
    EXPECT_EQ(list.As<std::vector<int>>().size(), 3u);
    EXPECT_EQ(list, same);
    // Equality goes by contents: this list was built separately.
    EXPECT_EQ(Value(std::vector<int>{1, 2, 3}), list);

    const Value entity = Entity{4, 2};
    EXPECT_EQ(entity.As<Entity>(), (Entity{4, 2}));
    // The move drops the old string, takes over the shared list and leaves its source empty.
    text = std::move(list);
    EXPECT_TRUE(list.IsNone());
    EXPECT_EQ(text, same);
}

TEST(Type, FieldsOfARecordAreReadAndWrittenByName) {
    HeroRow hero;
    const FieldTable& fields = TypeOf<HeroRow>().Fields();
    std::vector<std::string_view> names;
    for (const Field& field : fields.All()) names.push_back(field.Name);
    EXPECT_THAT(names, testing::ElementsAre("Id", "Name", "Skills", "Faces", "Gains"));

    // In turns the address of the record into that of the field, which the field's type then
    // writes.
    fields.Find("Id")->ValueType().SetInteger(fields.Find("Id")->In(&hero), 12);
    EXPECT_EQ(hero.Id, 12);
    const Field& faces = *fields.Find("Faces");
    faces.ValueType().SetInteger(faces.In(&hero), *faces.ValueType().Names().Value("Right"));
    EXPECT_EQ(hero.Faces, Side::Right);

    const Type& skills = fields.Find("Skills")->ValueType();
    // Add returns the address of a new element, so the 8 lands behind the default 7.
    skills.Element().SetInteger(skills.List->Add(&hero.Skills), 8);
    EXPECT_THAT(hero.Skills, testing::ElementsAre(7, 8));

    const Field& gains = *fields.Find("Gains");
    const std::string key = "attack";
    *static_cast<float*>(gains.ValueType().Map->Put(gains.In(&hero), &key)) = 2.5f;
    EXPECT_EQ(hero.Gains.at("attack"), 2.5f);
    EXPECT_EQ(TypeOf<HeroRow>().Name(), "HeroRow");
}
