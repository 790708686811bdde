#pragma once

#include "engine/UI/Text.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Records/BattleRecords.h"

// A number that flies up and fades; a copy from the default pool, to which it returns by itself. It has a text for each
// kind of damage, by its name.
class DamageTextLogic final : public Engine::Component {
public:
    void Init(Varnok::HealthAdjustType adjustType, int32_t adjustValue) { oninit(Convert(adjustType), adjustValue); }
    void DoAnim();
    void FadeColor();
    static VK_Battle::DamageType Convert(Varnok::HealthAdjustType adjustType);

    void OnBorrow() { durationTimer = duration; }
    void OnRevert() {}
    void Start() override { OnBorrow(); }
    void Update() override;
    void ReleaseReferences() override { damageText = nullptr; }

    float duration = 1, offset = 0, height = 1;
    Engine::Vector3 startScale{1, 1, 1}, endScale{1, 1, 1};
    ENGINE_RECORD(DamageTextLogic, duration, offset, height, startScale, endScale)

private:
    void oninit(VK_Battle::DamageType damageType, int32_t damageNum);

    Engine::Ref<Engine::Text> damageText;
    float durationTimer = 0;
};
