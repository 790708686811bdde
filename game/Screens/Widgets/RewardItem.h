#pragma once

#include "game/Account/Data/AccountRecords.h"
#include "game/Screens/Tools/RewardTools.h"
#include "game/Screens/UIFormBase.h"

class ItemConfig;

namespace VK_UI {

struct RewardItemDetail {
    int32_t id = 0, num = 0;
    RewardType rewardType = RewardType::None;  // these two only serve to sort
    Rank rank = Rank::Default;
    bool isMustGet = false, isprobabilityGet = false, hideNum = false, alreadyGet = false, firstReward = false,
         cantUse = false;
    // The piece itself, for equipment and relics.
    std::shared_ptr<VK_Base::Data::EquipmentInfo> equipmentInfo = {};
    std::shared_ptr<VK_Base::Data::RelicEquipmentInfo> relicEquipmentInfo = {};
    bool red = false;
    bool IsRelicSynthesis = false, BanRelicSynthesis = false;  // a tap chooses the relic
};

// Something that the player sells.
struct AuctionSelfItem {
    int32_t id = 0, num = 0;
    std::shared_ptr<VK_Base::Data::EquipmentInfo> equipmentInfo = {};
    std::shared_ptr<VK_Base::Data::RelicEquipmentInfo> relicEquipmentInfo = {};
};

// A tap has chosen a relic, or left it out again.
inline constexpr AI::Event<std::pair<std::shared_ptr<VK_Base::Data::RelicEquipmentInfo>, bool>> RelicPicked{
    "ON_RELIC_SYNTHESIS"};

// The square picture of a reward or possession, with its frame, count and marks. It is opened with a RewardItemDetail,
// an AuctionSelfItem, or an item's row and a count (ItemAndCount); a tap describes what it shows.
class RewardItem final : public UIFormBase {
public:
    using ItemAndCount = std::pair<Value, int32_t>;  // the row boxed

    void OnInit(const Value& userdata) override;

    void ShowRed(bool show) { SetShow(m_red, show); }
    void SetRed(bool show) { SetShow(m_red, show); }
    void Select();  // marks it; a second time describes it

    int32_t currentId = 0;
    const ItemConfig* CurrentItemconfig = nullptr;

    // For the screen around it.
    Bound<Button> RareButton{this, "m_Rare"};
    Bound<Text> NeedPointText{this, "m_Rare/m_Needpoint"};
    Bound<Text> WhitePointText{this, "m_Rare/m_Whitepoint"};
    Bound<Image> AlreadyGetImage{this, "m_Rare/m_AlreadyGet"};
    Bound<Image> SelectImage{this, "m_Rare/m_Selected"};
    Bound<Image> mSign{this, "m_Rare/m_sign"};
    Bound<Image> LightImage{this, "m_Rare/m_Light"};
    Bound<Text> m_desText{this, "m_desText"};
    Bound<Image> m_Fund_mask{this, "m_Rare/m_Fund_mask"};
    Bound<Image> m_Fund_lock{this, "m_Rare/m_Fund_mask/m_Fund_lock"};

private:
    void Show(const RewardItemDetail& detail);
    void Show(const AuctionSelfItem& item);
    void ShowEquipment(const RewardItemDetail& detail);
    void ShowRelic(const RewardItemDetail& detail);
    void ShowRelicEntry(const VK_Base::Data::RelicEquipmentInfo& relic);
    void ShowPicture(const VKTools::RewardFacts& facts);
    void ShowLevel(const VK_Base::Data::EquipmentInfo& equipment);
    // In place of what a tap did before.
    void OnTap(Call action);

    Bound<Image> m_Rare{this, "m_Rare"};
    Bound<SceneObject> m_Myth{this, "m_Rare/MythologicalItems"};
    Bound<Image> m_Icon{this, "m_Rare/m_Icon"};
    Bound<Image> m_Selected{this, "m_Rare/m_Selected"};
    Bound<Text> m_Num{this, "m_Rare/m_Num"};
    Bound<Text> m_leveltext{this, "m_Rare/m_leveltext"};
    Bound<Text> m_level{this, "m_Rare/m_leveltext/m_level"};
    Bound<Image> m_HighPoint{this, "m_Rare/m_HighPoint"};
    Bound<Image> m_New{this, "m_Rare/m_New"};
    Bound<Image> m_Imagezx{this, "m_Rare/m_Imagezx"};
    Bound<Image> m_red{this, "m_Rare/m_red"};
    Bound<Image> m_spOcc{this, "m_Rare/m_spOcc"};
    Bound<Image> m_spOccPhoto{this, "m_Rare/m_spOcc/m_spOccPhoto"};
    Bound<Image> m_isMustGet{this, "m_Rare/m_isMustGet"};
    Bound<Image> m_isprobabilityGet{this, "m_Rare/m_isprobabilityGet"};
    Bound<Button> m_AlreadyGet{this, "m_Rare/m_AlreadyGet"};
    Bound<Image> m_First{this, "m_Rare/m_First"};
    Bound<Image> m_CantUse{this, "m_Rare/m_CantUse"};
    Bound<Button> m_RelicSelected{this, "m_Rare/m_RelicSelected"};
};

}  // namespace VK_UI
