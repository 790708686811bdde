/*
 * Shows the latest kill messages, at most two, with the oldest first. Messages and items fill up
 * independently: messages come with KillsCounted, items are loaded one by one, and RefreshKillUI
 * pairs them by index whenever either side changes.
 */
#include "game/Screens/Battle/KillAreaUIGroup.h"

#include "game/Basics/Utilities/RandomUtils.h"
#include "game/Screens/Tools/RewardTools.h"
#include "game/Tables/Config/IdRanges.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/World/Audio/AudioManager.h"

namespace VK_UI {

using Varnok::AudioManager;

ENGINE_REGISTER(KillNumUIItem, UIFormBase);
ENGINE_REGISTER(KillAreaUIGroup, UIFormBase);

void KillNumUIItem::RefreshUI(const KillData& data) {
    for (int step = m_bg.First(); step <= m_bg.Last(); ++step) SetShow(m_bg[step], step == data.mStep);
    SetText(m_num, std::to_string(data.mCount));
    const VKTools::RewardFacts unit = VKTools::FactsOf(data.mID);
    // RefreshKillUI has just shown the item, so one without a row must be hidden again here.
    if (!unit.Row) return SetShow(&Object(), false);
    SetText(m_name, unit.Row->Names());
    SetSprite(m_character, unit.Picture);
    if (data.mStep != m_bg.Last()) return;
    // The row comes as a common base, so the range of the id decides the cast; what is not a
    // soldier is taken for a hero.
    const auto& voices = IdRanges::Soldiers.Has(data.mID) ? static_cast<const SoldierConfig*>(unit.Row)->MVPVoice
                                                          : static_cast<const HeroConfig*>(unit.Row)->MVPVoice;
    AudioManager::SoundPlayNewest(Varnok::RandomUtils::GetRandomElement(voices));
}

void KillAreaUIGroup::OnInit(const Value& userdata) {
    Hear(KillsCounted, [this](const auto& kill) { ShowKill(*kill); });
    LoadKillItems();
    UIFormBase::OnInit(userdata);
}

Engine::FreeTask<> KillAreaUIGroup::LoadKillItems() {
    for (int i = 0; i < 2; ++i) {
        const auto making = AddItem<KillNumUIItem>(&Object(), "UIItem/KillNumUIItem");
        const Ref<KillNumUIItem> item = co_await making;
        // The form may have closed during the wait. If an item fails, loading ends with those
        // already there.
        if (!IsAlive() || !item) co_return;
        m_KillItems.push_back(item);
        // Kills counted while the item was loading appear now.
        RefreshKillUI();
    }
}

void KillAreaUIGroup::ShowKill(KillData kill) {
    while (mShowKillDataList.size() >= 2) {
        // A timer left running would later remove a newer message in place of this one.
        AITIME::AITimer::Stop(mShowKillDataList.front().mWaitTimer);
        mShowKillDataList.pop_front();
    }
    kill.mWaitTimer = AITIME::AITimer::ExWaitSecond(
        ParamConfig::GetFloat(ParamId::KillMessageSeconds), [self = Engine::Weak<KillAreaUIGroup>(this)] {
            // The timer holds the form only weakly and may outlast it.
            const auto form = self.Lock();
            if (!form || !form->IsAlive() || form->mShowKillDataList.empty()) return;
            form->mShowKillDataList.pop_front();  // all stay equally long
            form->RefreshKillUI();
        });
    mShowKillDataList.push_back(std::move(kill));
    RefreshKillUI();
}

void KillAreaUIGroup::RefreshKillUI() {
    // Goes by the items, since fewer of them than messages may be loaded yet.
    for (size_t i = 0; i < m_KillItems.size(); ++i) {
        SetShow(&m_KillItems[i]->Object(), i < mShowKillDataList.size());
        if (i < mShowKillDataList.size()) m_KillItems[i]->RefreshUI(mShowKillDataList[i]);
    }
}

}  // namespace VK_UI
