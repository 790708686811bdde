#pragma once

#include "game/Screens/Pool/UnitFigure.h"
#include "game/Tables/Config/Economy/ItemConfig.h"

namespace VK_UI {

// What a summoning has brought, opened with its Msg::S2CDrawCards: first the colour of the best of it, then one after
// the other, and at last all of it side by side. A press goes on, and hastens what takes its time.
class PoolResultUIForm final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void OnClosing() override;
    void OnClose(const Value& userdata) override;

    // The soldier of whom the item is a piece, with the item's row.
    static const SoldierConfig* GetConfigByItem(int32_t itemID, const ItemConfig*& itemConfig) {
        const auto [soldier, item] = ItemConfig::GetSoldierConfigByItem(itemID);
        itemConfig = item;
        return soldier;
    }

private:
    using Item = std::shared_ptr<Msg::Item>;
    enum Level { Rare = 1, Epic = 2, Legend = 3 };
    static Level LevelOf(::Rank rank);
    Level SetPlayCardAni() const;  // of the best
    void PlayOpening(Level level);
    void EndOpening();

    void ShowResult();       // the next one, or the end
    void CheckShowResult();  // at a press
    bool Reveal(const Item& item);
    void ShowUnit(int32_t id, const std::string& name, VK_Base::Occupation profession, ::Rank rank, bool isGrand);
    void ShowItem(const Item& item);
    void ShowIcon(const Ref<SceneObject>& place, const Item& item);
    void End();

    std::vector<Item> itemList;  // the best first
    size_t mNowShowIndex = 0;
    bool mAllowNext = true;
    bool m_isOpening = false;
    bool m_isDouble = false;  // he is there already, and becomes something else

    Bound<SceneObject> m_result{this, "m_result"};
    Bound<Button> m_shut{this, "m_shut"};
    Bound<SceneObject> m_ShowIconImage{this, "m_ShowIconImage"};  // what comes with every summoning
    Bound<Image> m_item_icon{this, "m_ShowIconImage/m_item_icon"};
    Bound<Text> m_num{this, "m_ShowIconImage/m_num"};

    Bound<Button> m_show{this, "m_show"};
    Bound<Image> m_background{this, "m_show/m_background"};
    Bound<Image> m_Halo{this, "m_show/m_Halo"};
    Panel<UnitFigure> m_characterShow{this, "m_show/m_characterShow"};
    Bound<SceneObject> m_itemShow{this, "m_show/m_itemShow"};
    Bound<Text> m_Name{this, "m_show/m_Name"};
    Bound<Image> m_Ocpimg{this, "m_show/m_Ocpimg"};
    Bound<Text> m_Ocptext{this, "m_show/m_Ocptext"};
    Bound<Image> m_Rankimg{this, "m_show/m_Rankimg"};
    Bound<Button> m_skip{this, "m_show/m_skip"};
    Bound<Button> m_skipAnimation{this, "m_show/m_skipAnimation"};
    Bound<SceneObject> m_turn{this, "m_show/m_turn"};  // what a double has become
    Bound<SceneObject> m_soldier{this, "m_show/m_turn/m_soldier"};
    Bound<SceneObject> m_GachaGuide{this, "m_show/m_GachaGuide"};

    Bound<Button> m_Opening{this, "m_Opening"};
    Bound<SceneObject> m_xi_you{this, "m_Opening/m_xi_you"};
    Bound<SceneObject> m_shi_shi{this, "m_Opening/m_shi_shi"};
    Bound<SceneObject> m_cuan_qi{this, "m_Opening/m_cuan_qi"};
    Bound<SceneObject> m_Slip{this, "m_Opening/m_Slip"};
    Bound<Image> m_Flash{this, "m_Opening/m_Flash"};
};

}  // namespace VK_UI
