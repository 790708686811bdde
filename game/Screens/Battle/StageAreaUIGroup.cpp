/*
 * Shows how far the battle has come on a bar of stages, or in its place the life of a boss.
 * LevelNodeInit lays the stages out and sets m_LastTime, by which OnUpdate measures the battle's
 * time. Each update also looks up the life of StageAreaUIGroupState::mLastBoss: UpdateBossHp shows
 * it while it is found, and Reset brings the stages back once it isn't. This code reads mBossID
 * and clears mLastBoss but sets neither to a boss.
 */
#include "game/Screens/Battle/StageAreaUIGroup.h"

#include "game/Account/State/BattleFormData.h"
#include "game/Battle/InGamingData.h"
#include "game/Rules/Managers/MonsterManager.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/BossChallengeConfig.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Config/Units/MonsterConfig.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Entities/EntityCommonManager.h"

namespace VK_UI {

using VK_Base::InGamingData, Varnok::HealthComponent, Varnok::MonsterManager;

ENGINE_REGISTER(LevelNodeItem, UIFormBase);
ENGINE_REGISTER(StageAreaUIGroup, UIFormBase);

void LevelNodeItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    if (const auto* node = userdata.TryGet<LevelNodeConfiguration>()) m_LevelNodeConfiguration = *node;
    const auto type = m_LevelNodeConfiguration.levelNodeType;
    SetShow(m_NomalPoint, type == LevelNodeType::NomalPoint);
    SetShow(m_Elite, type == LevelNodeType::Elite);
    SetShow(m_BossIconDb, type == LevelNodeType::BossIcon);
    if (type == LevelNodeType::BossIcon) SetSprite(m_BossIcon, "CharacterPic/" + m_LevelNodeConfiguration.bossIcon);
}

void LevelNodeItem::OnUpdate() {
    // Relies on the order of LevelNodeType: BossIcon and whatever follows it never light up.
    if (m_IsOn || m_LevelNodeConfiguration.levelNodeType >= LevelNodeType::BossIcon
        || !MonsterManager::IsBornTime(m_LevelNodeConfiguration.time))
        return;
    m_IsOn = true;
    SetShow(m_ON[1], true);
    SetShow(m_ON[2], true);
}

void StageAreaUIGroup::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    msLimitlessBossMaxHp = ParamConfig::GetLimitlessBossMaxHp();
    Reset();
}

void StageAreaUIGroup::Reset() {
    // Another boss may still be there, whose life shows again.
    HealthComponent hp;
    if (!Varnok::EntityCommonManager::QueryComponent(StageAreaUIGroupState::mLastBoss, hp) || hp.current <= 0)
        StageAreaUIGroupState::mLastBoss = {};
    SetShow(m_BOSS, false);
    SetShow(m_LevelNodeSlider, m_LastTime > 0);
}

void StageAreaUIGroup::LevelNodeInit(const std::vector<LevelNodeConfiguration>& nodes) {
    // The boss of the last wave may still be going.
    StageAreaUIGroupState::mLastBoss = {};
    SetShow(m_BOSS, false);
    // The nodes must come in order of time, as the last one gives the length of the whole bar. An
    // empty list, or an end at 0, leaves m_LastTime as it was.
    if (nodes.empty() || nodes.back().time <= 0) return;
    m_LastTime = nodes.back().time;
    SetShow(m_LevelNodeSlider, true);
    FillItems<LevelNodeItem>(m_LevelNodeSlider->Object().FindAnywhere("Nodes"), nodes,
                             [this](LevelNodeItem& item, const LevelNodeConfiguration& node) {
                                 const float aside = node.levelNodeType == LevelNodeType::BossIcon ? 40 : 0;
                                 // The middle of the bar is 0: a node at 30 of 120 stands at (0.25
                                 // - 0.5) * 840 = -210, and a boss at the end stands at 420 + 40 =
                                 // 460.
                                 item.Object().GetComponent<Engine::Rectangle>()->SetAnchoredPosition(
                                     {aside + (node.time / m_LastTime - 0.5f) * Length, 0});
                             });
}

void StageAreaUIGroup::OnUpdate() {
    if (m_LastTime > 0) m_LevelNodeSlider->SetValue(MonsterManager::GetTime() / m_LastTime);
    if (HealthComponent hp; Varnok::EntityCommonManager::QueryComponent(StageAreaUIGroupState::mLastBoss, hp))
        UpdateBossHp(StageAreaUIGroupState::mBossID, hp);
    else if (m_BOSS->IsActive())
        Reset();  // he has left without having fallen, as at the end of a royale's wave
}

void StageAreaUIGroup::UpdateBossHp(int32_t id, const HealthComponent& hp) {
    const MonsterConfig* boss = MonsterConfig::Get(id);
    if (!boss) return;
    SetShow(m_BOSS, true);
    SetShow(m_LevelNodeSlider, false);
    if (std::exchange(m_Shown, id) != id && !boss->picture_Q.empty())
        SetSprite(m_BossImage, "CharacterPic/" + boss->picture_Q);

    const bool limitless = InGamingData::IsLimitlessBoss(id);
    SetShow(m_hp_bg, limitless);
    const int32_t limit = hp.limit();
    if (limitless) {
        // Each layer that is used up uncovers one in the other colour.
        const int32_t rest = hp.current % msLimitlessBossMaxHp;
        const int64_t lost = int64_t(limit) + InGamingData::mTotalLimitlessBossDamge - hp.current;
        const bool odd = lost / msLimitlessBossMaxHp % 2 != 0;
        m_BOSSHPSilder->SetValue(rest >= 1 ? float(rest) / float(msLimitlessBossMaxHp) : 1);
        m_Fill->SetStyle(odd ? "BossLifeBelow" : "BossLife");
        m_hp_bg->SetStyle(odd ? "BossLife" : "BossLifeBelow");
    } else {
        m_BOSSHPSilder->SetValue(limit > 0 ? float(hp.current) / float(limit) : 0);
    }
    SetText(m_BossName, Words(*boss, hp, limitless));
}

std::string StageAreaUIGroup::Words(const MonsterConfig& boss, const HealthComponent& hp, bool limitless) const {
    if (InGamingData::mMapType != MapType::Boss) return boss.Names();
    const int64_t lost = int64_t(hp.limit()) - hp.current;
    const std::string words = boss.Names() + Language(TextId::DamageDone);
    if (limitless) return words + std::to_string(lost + InGamingData::mTotalLimitlessBossDamge);
    const BossChallengeConfig* challenge = InGamingData::mBossChallengeConfig;
    // The percentage is of the challenge's own hp if it has one, else of the boss's limit, taken
    // as at least 1 to keep from dividing by 0. 250 lost of 2000 reads 250(12.5%).
    const float all = challenge && challenge->hp > 0 ? float(challenge->hp) : float(std::max(hp.limit(), 1));
    return words + std::to_string(lost) + Engine::Format("({0:F1}%)", float(lost) / all * 100);
}

}  // namespace VK_UI
