#pragma once

#include <tuple>

#include "game/Screens/UIFormBase.h"

// Small pictures of items, as parts of screens and as items of lists.
namespace VK_UI {

// An icon and "x" and a count. Opened with item, count and shade, or with a map of which the first entry counts.
class ItemBoxUIItem final : public UIFormBase {
public:
    using Shown = std::tuple<int32_t, int32_t, bool>;
    using Map = Engine::OrderedMap<int32_t, int32_t>;
    void OnInit(const Value& userdata) override;

private:
    Bound<Image> m_Item{this, "Image/m_Item"};
    Bound<Button> m_ItemButton{this, "Image/m_Item"};
    Bound<Image> m_Shadow{this, "Image/m_Shadow"};
    Bound<Text> m_Des{this, "m_Des"};
};

struct ItemNumUIItemDetail {
    int32_t id = 0, num = 0;
    bool isTimed = false;  // an income: "+5/day"
    bool isMustGet = false, isprobabilityGet = false;
    float probability = 0;
    bool needAHave = false;  // a cost: "x3/5", with what the player has
    int32_t have = 0;
    int32_t upNum = 0;   // what an improvement adds; 0 for none
    bool IsBai = false;  // in white
};
class ItemNumUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<Image> m_Item{this, "Image/m_Item"};
    Bound<Button> m_ItemButton{this, "Image/m_Item"};
    Bound<Text> m_Des{this, "m_Des"};
    Bound<Text> m_DesBai{this, "m_DesBai"};
    Bound<Text> m_up{this, "m_up"};
    Bound<Text> m_upNum{this, "m_up/m_upNum"};
};

// A panel that shows how many the player has of an item, from now on; a tap describes it.
class ItemPurse final : public UIFormBase {
public:
    void Show(int32_t item);

private:
    Bound<Image> m_Icon{this, "m_Icon"};
    Bound<Button> m_Button{this, "m_Icon"};
    Bound<Text> m_Num{this, "m_Num"};
};

// Diamonds, copper, and battle tickets with the number up to which they come by themselves: nodes of a screen, below
// `place`.
class TicketPurses {
public:
    TicketPurses(UIFormBase* form, const std::string& place);
    void Show();  // from now on; a tap on an icon describes it

private:
    struct Purse {
        int32_t Item;
        UIFormBase::Bound<Engine::Text> Number;
        UIFormBase::Bound<Engine::Button> Icon;
    };
    UIFormBase* const m_form;
    Purse m_purses[3];
    UIFormBase::Bound<Engine::Text> m_limit;
};

// The screen around these fills them.
class ItemTopUIItem final : public UIFormBase {
public:
    Bound<Text> m_Num{this, "m_Num"};
    Bound<Button> m_Add{this, "m_Add"};
    Bound<Image> m_Item{this, "m_Item"};
};
class MoneyUIItem final : public UIFormBase {
public:
    Bound<Text> m_Num{this, "m_Num"};
    Bound<Image> m_Add{this, "m_Add"};
    Bound<Image> m_Image{this, "m_Image"};
};
class IconUIItem final : public UIFormBase {
public:
    Bound<Image> m_Icon{this, "m_Icon"};
    Bound<Text> m_name{this, "m_name"};
};

}  // namespace VK_UI
