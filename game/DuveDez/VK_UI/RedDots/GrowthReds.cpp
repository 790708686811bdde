/*
 * Decides which dots wait on the growth screens. The Ready methods turn state and config tables
 * into child dots, while the Need methods answer for single dots from the current state. The dots
 * of config rows hold references, so the tables must outlive them.
 */
#include "game/DuveDez/VK_UI/RedDots/GrowthReds.h"

#include "game/DuveDez/Config/Battle/LuckConfig.h"
#include "game/DuveDez/Config/Growth/EquipmentConfig.h"
#include "game/DuveDez/Config/Growth/PotentialConfig.h"
#include "game/DuveDez/Config/Growth/TalentConfig.h"
#include "game/DuveDez/Config/Tasks/TaskConfig.h"
#include "game/DuveDez/Config/Texts/PortraitConfig.h"
#include "game/DuveDez/Config/Units/HeroConfig.h"
#include "game/DuveDez/Config/Units/SoldierConfig.h"
#include "game/DuveDez/Msg/S2CApplyRechargeSign.h"
#include "game/DuveDez/Msg/S2CGetNormDrawCards.h"
#include "game/DuveDez/VK_Base/Data/AccountInfo.h"
#include "game/DuveDez/VK_UI/State/ShopState.h"
#include "game/DuveDez/VK_UI/Tools/RowValue.h"

namespace VK_UI::RedDots {

// Adds one dot for each index of mLineupLvs, and that index is the group id which LineupLvItem
// asks about.
void LineupTitle::Ready() {
    for (int32_t group = 0; group < static_cast<int32_t>(LineUpNewUIFormState::mLineupLvs.size()); ++group)
        Add<LineupLvItem>(group);
}

// The cost is looked at only once the talent can be activated, as the first test cuts the second
// short.
bool Talent::Need() const {
    return TalentNewUIFormState::IsCanActive(mConfig)
           && VK_Base::Data::AccountInfo::GetInstance().CanAfford(mConfig.item);
}

namespace {

// Works for tables whose values are pointers to rows derived from SerializationConfigBase.
// TempleItem keeps a reference to the row, not a copy.
template <class Table>
void AddRows(BaseRed& page) {
    for (const auto& row : DataConfig::Get<Table>().values) page.Add<TempleItem>(*row);
}

}  // namespace

void TemplePage::Ready() {
    constexpr int32_t Rewards = 4;
    // Pages of one table add a dot for each row. The map page instead nests six further TemplePage
    // dots, whose own Ready adds their rows, and then adds reward steps 0 to 3. None of the nested
    // pages is eMap, so the nesting ends there.
    switch (mType) {
        case PageType::eHero: return AddRows<HeroDataConfig>(*this);
        case PageType::eSoldier: return AddRows<SoldierDataConfig>(*this);
        case PageType::eEquip: return AddRows<EquipmentDataConfig>(*this);
        case PageType::eHead: return AddRows<HeadDataConfig>(*this);
        case PageType::eTitle: return AddRows<TitleDataConfig>(*this);
        case PageType::eFrame: return AddRows<FrameDataConfig>(*this);
        case PageType::eQianNeng: return AddRows<PotentialGroupDataConfig>(*this);
        case PageType::eLuck:
            // Hidden rows get no dot, so they can't light the page.
            for (const auto& row : DataConfig::Get<LuckDataConfig>().values)
                if (!row->isHide) Add<TempleItem>(*row);
            return;
        case PageType::eMap:
            for (const PageType page : {PageType::eLuck, PageType::eEquip, PageType::eQianNeng, PageType::eHead,
                                        PageType::eFrame, PageType::eTitle})
                Add<TempleSonButton>(page);
            for (int32_t step = 0; step < Rewards; ++step) Add<TempleReward>(step);
    }
}

// A wish in either this pool or the normal one puts the dot out: with 0 here and 12 in the normal
// pool, the answer is false. Missing data of the normal pool counts as no wish, but without mData
// there is no dot.
bool SelectShenHua::Need() const {
    const auto hasWish = [](const auto& pool) { return pool && pool->WishSoldierId() != 0; };
    return mData && !hasWish(mData) && !hasWish(PoolUIFormState::msNormDrawCardsData);
}

// Reads the session's sign-in data at each question. On day 5, a row with id 2 whose first key is
// 3 waits while the last id taken is 1, and stops once it is 2.
bool RechargeSignBar::Need() const {
    const auto& data = RechargeSignUIFormState::mRechargeSignData;
    return data && RechargeSignUIFormState::GetCurrentSign() >= SerializationConfigBase::FirstKey(mConfig.num)
           && static_cast<int32_t>(data->SignTakeNumConfigId()) < mConfig.id;
}

void RechargeSignBar::UpdateRed(UIFormBase& screen) {
    Light(screen, "SignBarRed", Boxed(&mConfig));
}

}  // namespace VK_UI::RedDots
