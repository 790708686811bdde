/*
 * Runs the side panel of a summoning pool: extra rewards reached by a number of draws, a wished
 * unit, and the time until the pool ends. UpdateReward redraws the panel from the shared pool
 * state, which must have been loaded first. A tap on a slot leads to GetExtReward, directly or
 * through PoolChooseUIItem, and a wish goes through the same chooser to SetWish. Both send a
 * request, put the answer into the shared state and then call Changed, so that the owner can
 * refresh.
 */
#include "game/Screens/Pool/PoolExtras.h"

#include "game/Account/Tools/ServerTime.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Basics/Utilities/RandomUtils.h"
#include "game/Screens/Pool/PoolItems.h"
#include "game/Screens/Pool/PoolResultUIForm.h"
#include "game/Screens/Tasks/EndOfEvent.h"
#include "game/Tables/Config/Economy/PoolConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/C2SSetWishDrawCard.h"
#include "game/Tables/Messages/C2STakeDrawCardsReward.h"
#include "game/Tables/Messages/CardPoolItem.h"
#include "game/Tables/Messages/S2CDrawCards.h"
#include "game/Tables/Messages/S2CGetAllDrawCards.h"
#include "game/World/Audio/AudioManager.h"

namespace VK_UI {

ENGINE_REGISTER(PoolRewardUIGroup, UIFormBase);

// The list in the message holds slot numbers, so a slot is taken once its number is in there.
bool ExtraReward::IsTaken(const Msg::S2CGetNormDrawCards& pool) const {
    return std::ranges::count(pool.OtherRewardTakeMaxIds(), static_cast<uint32_t>(Slot)) > 0;
}
bool ExtraReward::CanTake(const Msg::S2CGetNormDrawCards& pool) const {
    // Reaching the number is enough: with Draws at 50, a count of 50 opens the reward and 49 does
    // not.
    return !IsTaken(pool) && pool.OtherRewardDrawNum() >= static_cast<uint32_t>(Draws);
}

// An unknown pool simply has no extras.
std::vector<ExtraReward> ExtraReward::Of(int32_t pool) {
    std::vector<ExtraReward> extras;
    const PoolConfig* row = PoolConfig::Get(pool);
    for (const std::string& text : row ? row->extra : std::vector<std::string>()) {
        const auto parts = PoolConfig::ParseInt(text);
        // Slots index the lists bound from 1 to 3, so an entry naming another slot, or with fewer
        // than four numbers, is left out. The numbers 2, 2, 50, 1 become slot 2, a choice, 50
        // draws, tier 1.
        if (parts.size() >= 4 && parts[0] >= 1 && parts[0] <= 3)
            extras.push_back({parts[0], static_cast<EExtRewardType>(parts[1]), parts[2], parts[3]});
    }
    return extras;
}

void PoolRewardUIGroup::UpdateReward() {
    const PoolConfig* row = PoolConfig::Get(mNowChoosedPoolID);
    if (!row || !msNormDrawCardsData) return;
    const auto extras = ExtraReward::Of(row->id);
    SetShow(m_reward, !extras.empty());
    SetShow(m_RewardDes, false);
    SetShow(m_RelicRewardDes, false);
    // All three go dark first, as ShowSlot turns on just those the config names. Otherwise slots
    // of the pool shown before would stay.
    for (int slot = 1; slot <= 3; ++slot) SetShow(m_RewardItem[slot], false);
    for (const ExtraReward& extra : extras) ShowSlot(extra);
    SetText(m_rewardNum, std::to_string(msNormDrawCardsData->OtherRewardDrawNum()));
    const bool isRelics = row->id == static_cast<int32_t>(PoolType::eRelic);
    // Two boxes hold an explanation, and the kind of pool decides which one this button opens and
    // shuts.
    AddClick(m_rewardDes,
             [box = isRelics ? m_RelicRewardDes.Get() : m_RewardDes.Get()] { SetShow(box, !box->IsActiveSelf()); });

    SetShow(m_Select, row->GrantsWish());
    SetShow(m_soldier, false);
    AddClick(m_Select, [this] { ChooseWish(); });
    // Brings back the stored wish. SetWish also sends it again, and its isNew test keeps the voice
    // from playing then.
    if (row->GrantsWish() && msNormDrawCardsData->WishSoldierId())
        SetWish(static_cast<int32_t>(msNormDrawCardsData->WishSoldierId()));

    SetShow(m_restDay, row->type == static_cast<int32_t>(PoolType::eLimitTime));
    if (!mAllCardsData) return;
    // The end time is read from the list of all pools, not from the data of the chosen one.
    for (const auto& pool : mAllCardsData->CardPoolItems())
        if (pool->PoolId() == static_cast<uint32_t>(row->id)) {
            // UpdateReward runs repeatedly, and a former timer left running would go on writing to
            // the same text.
            if (m_clock) m_clock->Stop();
            m_clock = ShowEnd(*this, m_lastDayNum, [end = pool->EndTime()] { return end; });
        }
}

// --- Extra rewards

void PoolRewardUIGroup::ShowSlot(const ExtraReward& extra) {
    const bool taken = extra.IsTaken(*msNormDrawCardsData);
    SetShow(m_RewardItem[extra.Slot], true);
    SetShow(m_AlreadyGet[extra.Slot], taken);
    // A taken slot loses its dot here at once. Lighting it is left to the red dots, which call
    // ShowRewardRed by name.
    if (taken) ShowRewardRed(extra.Slot, false);
    SetText(m_poolNum[extra.Slot], std::to_string(extra.Draws));
    const bool isChosen = extra.Type == ExtraReward::EExtRewardType::eSelect;
    SetShow(m_Num[extra.Slot], isChosen);
    // A reward to be chosen opens the chooser first. The other kinds are asked for straight away,
    // with 0 in place of a group row.
    if (isChosen)
        AddClick(m_Rare[extra.Slot], [this, extra] { SelectReward(extra); });
    else
        AddClick(m_Rare[extra.Slot], [this, slot = extra.Slot] { return GetExtReward(slot, 0); });
}

void PoolRewardUIGroup::SelectReward(const ExtraReward& extra) {
    // The callback runs after the chooser has closed, so it tests its reference to this form
    // before using it.
    const auto take = [form = Ref<PoolRewardUIGroup>(this)](int32_t slot, int32_t chosen) {
        return form ? form->GetExtReward(slot, chosen) : Task<>::Done();
    };
    VKUIManager::Open<PoolChooseUIItem>(UIScene::UIItem,
                                        SelectRewardParam{extra.Slot, mNowChoosedPoolID, extra.Tier, take});
}

Engine::Task<> PoolRewardUIGroup::GetExtReward(int32_t rewardID, int32_t poolGroupID) {
    Msg::C2STakeDrawCardsReward request;
    request.SetTakeId(static_cast<uint32_t>(rewardID));
    request.SetSelectSSRId(static_cast<uint32_t>(poolGroupID));
    request.SetPoolId(static_cast<uint32_t>(mNowChoosedPoolID));
    const auto reply = co_await Ask(request);
    if (!reply) co_return;
    // Comes before the redraw, which reads the state stored here.
    Remember(reply->S2CMsg());
    // The single item is wrapped like an ordinary summoning, so that the result form can present
    // it.
    const auto shown = std::make_shared<Msg::S2CDrawCards>();
    shown->DrawItems().push_back(reply->SoldierItem());
    shown->SetS2CMsg(reply->S2CMsg());
    VKUIManager::Open<PoolResultUIForm>(UIScene::OutSide, shown);
    // The form may have closed during the wait, and what follows works on its controls.
    if (!IsAlive()) co_return;
    UpdateReward();
    if (Changed) Changed();
}

// --- The wish

void PoolRewardUIGroup::ChooseWish() {
    // The slot number is ignored, hence the plain 1 below. The chooser gets a finished task at
    // once, while SetWish waits for its answer on its own.
    const auto wish = [form = Ref<PoolRewardUIGroup>(this)](int32_t, int32_t chosen) {
        if (form) form->SetWish(chosen);
        return Task<>::Done();
    };
    VKUIManager::Open<PoolChooseUIItem>(UIScene::UIItem,
                                        SelectRewardParam{1, mNowChoosedPoolID, PoolConfig::Legends, wish});
}

// Goes from the group row to the unit and prefers a hero to a soldier. Without a match the picture
// is hidden, and the false result keeps SetWish from sending anything.
bool PoolRewardUIGroup::ShowWish(int32_t poolGroupID) {
    const auto* row = PoolGroupConfig::Get(poolGroupID);
    const int32_t unit = row ? row->GetItemID() : 0;
    const auto* hero = DataConfig::Get<HeroDataConfig>().Find(unit, false);
    const auto* soldier = DataConfig::Get<SoldierDataConfig>().Find(unit, false);
    SetShow(m_soldier, hero || soldier);
    if (hero || soldier) SetSprite(m_soldier, "CharacterPic/" + (hero ? hero->headIcon : soldier->bustStr));
    return hero || soldier;
}

Engine::FreeTask<> PoolRewardUIGroup::SetWish(int32_t poolGroupID) {
    // The picture appears before the server has agreed and is hidden again if no answer comes.
    if (!ShowWish(poolGroupID)) co_return;
    Msg::C2SSetWishDrawCard request;
    request.SetPoolId(static_cast<uint32_t>(mNowChoosedPoolID));
    request.SetTargetId(static_cast<uint32_t>(poolGroupID));
    const auto reply = co_await Ask(request);
    if (!reply) {
        if (IsAlive()) SetShow(m_soldier, false);
        co_return;
    }
    const auto pool = Find(static_cast<int32_t>(reply->PoolId()));
    // Compared before the new id is stored, or the two would never differ.
    const bool isNew = pool && pool->WishSoldierId() != reply->TargetId();  // else it has only been shown again
    if (pool) pool->SetWishSoldierId(reply->TargetId());
    const int32_t unit = PoolGroupConfig::Get(poolGroupID)->GetItemID();
    // Just a hero greets the player here; a soldier is wished for in silence.
    if (const auto* hero = isNew ? DataConfig::Get<HeroDataConfig>().Find(unit, false) : nullptr)
        Varnok::AudioManager::SoundPlayNewest(Varnok::RandomUtils::GetRandomElement(hero->standbyVoice));
    if (IsAlive() && Changed) Changed();
}

}  // namespace VK_UI
