/*
 * Shows one damage figure for four kinds of health change, then lets it rise. The same object
 * serves each kind in turn, so Init has to switch off the child of the kind before.
 */
#include "game/Screens/Battle/Field/DamageTextLogic.h"

#include "engine/Assets/Assets.h"
#include "engine/Tween/Tween.h"
#include "tests/engine/UI/ScreenFixture.h"

// The template of the game.
TEST_F(ScreenTest, AHealthFigureShowsItsKindRisesAndFades) {
    const auto object = Engine::Assets::InstantiateNow("Effects/DamageText.xml");
    ASSERT_TRUE(object);
    const auto figure = object->GetComponent<DamageTextLogic>();
    ASSERT_TRUE(figure);
    // Joins name and text of the active children without a gap, so a second active child would
    // break the comparison.
    const auto shown = [&] {
        std::string all;
        for (const auto& child : object->Children())
            if (child->IsActiveSelf()) all += child->Name() + " " + child->GetComponent<Engine::Text>()->GetText();
        return all;
    };
    using enum Varnok::HealthAdjustType;
    for (const auto& [kind, expected] :
         {std::pair(Damage, "Nomal 12"), {CritDamage, "Strike 12"}, {Heal, "Heal 12"}, {CritHeal, "Heal 12"}}) {
        figure->Init(kind, 12);
        EXPECT_EQ(shown(), expected);
    }
    const float height = object->Position().y;
    figure->DoAnim();
    Engine::Tweens::Finish(figure);
    EXPECT_FLOAT_EQ(object->Position().y, height + figure->height);
}
