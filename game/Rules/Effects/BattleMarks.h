#pragma once

#include "engine/App/LineRenderer.h"
#include "engine/UI/Slider.h"
#include "game/Battle/BattleParts.h"
#include "game/Rules/Effects/Followers.h"

// Signs at units and things; from the effect pool, as all of Followers.h.

// Above the player's hero: how long he stays enchanted.
class EnChantUILogic final : public PooledEffect {
public:
    void InitUI(float seconds);
    void Update() override;

    Engine::Ref<Engine::Slider> enchantTimeBar;
    Engine::Vector3 scale{1}, offset{};
    ENGINE_RECORD(EnChantUILogic, enchantTimeBar, scale, offset)

private:
    float time = 0, beginTime = 1;
};
// Marks the roar that enchants.
class EnchantRoarEffectSystem final : public Engine::Component {};

// Those that end with the battle's screen.
class ScreenEffect : public PooledEffect {
public:
    void OnDestroy() override;

protected:
    void ListenForLoading();
    virtual void Close() = 0;

private:
    AI::TriggerRef mDestroyTrigger;
};

// A chain that burns its target. How strong it is says how long it holds: of gear 3 it stays where its beginning was;
// of gear 2 it ends also with who has thrown it.
class SatanChain final : public ScreenEffect {
public:
    void Init(Engine::Entity parentEntity, Engine::Entity selfEntity, Engine::Entity targetEntity,
              Engine::Entity attackEntity, int32_t gear);
    void SetLength(float length);
    void Close() override;
    void AddRequired(Engine::SceneObject& object) override;
    void Update() override;

    Engine::Ref<Engine::SceneObject> chainTrans;
    float zFloat = -60;
    ENGINE_RECORD(SatanChain, chainTrans, zFloat)

private:
    void Draw(Engine::Vector3 from, Engine::Vector3 to);
    Engine::Entity parentEntity, selfEntity, targetEntity, attackEntity;
    int32_t gear = 0;
    Engine::Vector3 lastPos{};
};

// The rank of a fallen angel.
class SatanLvUp final : public PooledEffect {
public:
    void LvUpShow(int32_t levelNum, Engine::Entity owner);
    void Close();
    void Awake() override;
    void Update() override;

    Engine::Ref<Engine::SceneObject> lv1, lv2, lv3;
    ENGINE_RECORD(SatanLvUp, lv1, lv2, lv3)

private:
    void Show(int32_t level);
    Engine::Entity owner;
};

// The light on a thing that lies on the ground, until somebody takes it. Its template has a child for each rank.
class DropEquipment final : public ScreenEffect {
public:
    static void Show(const VK_Base::BattleParts::DropGlow& drop);
    void Init(int32_t itemID, int32_t rank, Engine::Entity parent);
    void Pick();
    void Update() override;
    void OnDestroy() override;

private:
    void Close() override { Leave(); }
    void Show(int32_t child);
    AI::TriggerRef mTrigger;
    Engine::Entity parent;
    int32_t m_item = 0;
};
