/*
 * Lets numbers for damage and healing fly up from a place, each a root entity with a child per
 * digit. CreateWord puts the work off to DoCreateWord, which takes a waiting root of the same kind
 * or builds one, then sets its digits and its flight. Update moves, scales and fades the roots and
 * returns them to the list when their time is up. The lists and FreeWordRoot belong together: a
 * root in a list carries the tag, which keeps it from being moved. Both scales are shared by all
 * numbers.
 */
#include "game/Rules/Look/DamageWords.h"

#include <charconv>

#include "engine/Ecs/CommandBuffer.h"
#include "engine/Ecs/Transforms.h"
#include "game/Battle/InGamingData.h"
#include "game/Battle/UnitRecipe.h"
#include "game/Framework/LOG.h"
#include "game/Framework/Timers/AITimer.h"
#include "game/Tables/Config/Battle/EffectConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/World/Effects/EntityEffectPool.h"
#include "game/World/Effects/ShaderProperties.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SystemGroups.h"

namespace VK_Battle {
namespace {

using Engine::Child, Engine::Entity, Engine::LocalTransform, Engine::Vector3, Engine::World;
using Varnok::AFPropertyColorComponent, Varnok::AFPropertyRowComponent;

// The number is fully opaque for the first 0.3 seconds and fades over the remaining 0.4.
constexpr float useTime = 0.7f, alphaUseTime = 0.4f;  // it fades at the end
constexpr float Depth = -60;                          // in front of everything
constexpr Engine::Vector4 Loss(1, 0.3f, 0.25f, 1);    // of the player's hero

// Numbers that wait, by their kind; those of battles that are over test dead.
std::vector<Entity>& FreeRoots(DamageType type) {
    static std::array<std::vector<Entity>, 3> roots;
    // Kinds with a value of 2 or more share the last list. Lists are separate because the digits
    // of a waiting root keep the material they were made with.
    return roots[std::min<size_t>(static_cast<size_t>(type), 2)];
}

Entity TakeFreeRoot(World& world, DamageType type) {
    auto& roots = FreeRoots(type);
    while (!roots.empty()) {
        const Entity root = roots.back();
        roots.pop_back();
        // The lists are static and outlive a world. Roots that no longer exist are dropped here,
        // one by one, until a living one turns up or the list is empty.
        if (!world.Exists(root)) continue;
        // Done at once and not through a command buffer, so the root counts as moving again from
        // here on.
        world.Remove<FreeWordRoot>(root);
        return root;
    }
    return {};
}

int32_t RowIdOf(DamageType type) {
    return type == DamageType::Nomal  ? EffectId::DamageDigits
           : type == DamageType::Heal ? EffectId::HealDigits
                                      : EffectId::StrikeDigits;
}

const Engine::Query& Moving() {
    static const auto words = Engine::All<LocalTransform, WordMoveComponent, WordDataComponent, Child>()
                                  .None<Varnok::RemoveTag, FreeWordRoot>();
    return words;
}

}  // namespace

void WordMoveSystem::CreateWord(Vector3 position, DamageType type, int32_t number, bool isOwnLoss) {
    if (VK_Base::InGamingData::CloseDamageWord) return;
    // The values are captured by copy, as the caller has returned by the time this runs. The world
    // is tested then, because it may have been taken down in between.
    AITIME::AITimer::WaitSecond(0, [=] {
        if (Varnok::EntityWorldManager::Exists()) DoCreateWord(position, type, number, isOwnLoss);
    });
}

Entity WordMoveSystem::DoCreateWord(Vector3 position, DamageType type, int32_t number, bool isOwnLoss) {
    const EffectConfig* row = EffectConfig::Get(RowIdOf(type));
    if (!row) {
        LOG::logError("不存在伤害字 EffectConfig : " + std::to_string(RowIdOf(type)));
        return {};
    }
    World& world = Varnok::EntityWorldManager::World();
    const Vector3 start(position.x, position.y, Depth);
    // Zero means not read yet. The helper below returns only values above zero, so the table is
    // asked once until Create sets the scales back.
    if (mStartScale == 0) {  // the first of the battle
        const auto scale = [](int32_t id) {
            const float value = ParamConfig::GetFloat(id);
            return value > 0 ? value : 1;  // a missing row has been logged
        };
        mStartScale = scale(ParamId::DamageNumberScale);
        mEndScale = scale(ParamId::LastDamageNumberScale);
    }
    // In the arena a hundred soldiers stand in one picture.
    const float size = VK_Base::InGamingData::InArenaGame() && !isOwnLoss ? 0.7f : 1;
    // The size is also kept in WordMoveComponent, as Update computes the scale afresh. A start
    // scale of 2 gives 1.4 for a small number in the arena.
    const LocalTransform place{start, mStartScale * size, {}};
    Entity root = TakeFreeRoot(world, type);
    if (root.IsNull()) {
        root = world.Create();
        world.Add<Varnok::BaseTag>(root);
        world.Add(root, WordDataComponent{type});
        world.Add(root, Engine::LocalToWorld{place.ToMatrix()});
    }
    // New and reused roots both come through here, so nothing remains of an earlier flight's place
    // or passed time.
    world.Add(root, place);
    const float aside = Engine::SharedSphereRandom().Float(-2.5f, 2.5f);
    // It ends 1.5 higher and up to 2.5 to either side: from (10, 5) with an aside of -2 it flies
    // to (8, 6.5). Numbers that start at one spot spread out this way.
    world.Add(root, WordMoveComponent{0, start, start + Vector3(aside, 1.5f, 0), size});

    // Sixteen characters hold any int32_t, the longest having eleven with its sign. std::to_chars
    // writes no closing zero, so the end pointer bounds the loop.
    char text[16];
    const char* end = std::to_chars(text, std::end(text), number).ptr;
    for (int i = 0; i < end - text; ++i) {
        // Fetched anew for each digit, since creating entities and adding components in this loop
        // may move what an older view points to.
        const auto digits = world.Buffer<Child>(root);
        Entity digit;
        // A root that once showed three digits and now shows 45 reuses the first two; the third
        // keeps its HideWordTag.
        if (i < digits.Size()) {
            digit = digits[i].Value;
            world.Remove<HideWordTag>(digit);
        } else {
            digit = CreateWordEntity(*row, {});
            world.Add(digit, Engine::Parent{root});
        }
        // Row 10 holds the zero and rows 1 to 9 the other digits: 105 becomes rows 1, 10 and 5.
        world.Add(digit, AFPropertyRowComponent{text[i] == '0' ? 10 : static_cast<float>(text[i] - '0')});
        // Needed for reused digits as well, whose alpha was left at 0 when they were put away.
        world.Add(digit, AFPropertyColorComponent{isOwnLoss ? Loss : Engine::Vector4(1)});
        // The column serves as the width of a digit. At 0.5 the digits stand at 0, 0.5 and 1,
        // counted from the root, which therefore marks the first digit and not the middle.
        world.Add(digit, LocalTransform{{static_cast<float>(i) * row->colliderCenterPointX, 0, 0}, 1, {}});
    }
    return root;
}

Entity WordMoveSystem::CreateWordEntity(const EffectConfig& row, Vector3 position) {
    return Varnok::EntityEffectPool::CreateEffect(VK_Base::KeyOf(row), VK_Base::MaterialOf(row, row.materialID),
                                                  {row.id,
                                                   row.dynamicMode,
                                                   {1, row.anchor(), position},
                                                   {false, row.layerMode, row.layerFix, row.fixOffY, false}},
                                                  {});
}

void WordMoveSystem::Create(World&) {
    Require(Moving());
    // Makes the first number after this read its scales from the table again.
    mStartScale = mEndScale = 0;
}

void WordMoveSystem::Update(World& world) {
    Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
    const float delta = world.Delta();
    world.Each(Moving(), [&](Entity root, LocalTransform& place, WordMoveComponent& word, const WordDataComponent& data,
                             Engine::Buffer<Child> digits) {
        word.passTime += delta;
        if (word.passTime > useTime) {
            for (const Child& digit : digits)
                if (auto* colour = world.Find<AFPropertyColorComponent>(digit.Value)) {
                    colour->Value.w = 0;
                    // All digits are marked, and the next number takes the mark off those it
                    // needs.
                    commands.Add<HideWordTag>(digit.Value);
                }
            word.passTime = 0;
            commands.Add<FreeWordRoot>(root);
            // Happens once per flight, because the tag asked for above takes the root out of
            // Moving() once the commands are played.
            FreeRoots(data.type).push_back(root);
            return;
        }
        // At 0.5 seconds this is 0.2, which gives an alpha of 0.5. In the first 0.3 seconds it
        // isn't positive and the colour stays untouched.
        const float fading = word.passTime - (useTime - alphaUseTime);
        if (fading > 0)
            for (const Child& digit : digits) {
                // Digits in use come first among the children, so the first hidden one ends the
                // search.
                if (world.Has<HideWordTag>(digit.Value)) break;
                if (auto* colour = world.Find<AFPropertyColorComponent>(digit.Value))
                    colour->Value.w = 1 - fading / alphaUseTime;
            }
        const float share = word.passTime / useTime;
        // Scale and position follow the same share of the flight: halfway from 2 to 1 the scale is
        // 1.5, times the number's own size.
        place.Scale = Engine::Lerp(mStartScale, mEndScale, share) * word.size;
        place.Position = Engine::Lerp(word.startPos, word.endPos, share);
    });
}
VARNOK_SYSTEM(WordMoveSystem);

}  // namespace VK_Battle
