/*
 * Fills small item widgets with a picture, a number and a tap that describes the item. The two
 * OnInit methods read what the form was opened with and leave the nodes as they are when it has
 * another type. The two purses are filled by a call of Show instead, which hands the number over
 * to ShowOwned. Taps in all four end in DescribeItem with a copy of the id.
 */
#include "game/Screens/Widgets/ItemWidgets.h"

#include "game/Screens/Common/ItemDesUIItem.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Tools/PriceColour.h"
#include "game/Screens/Tools/RewardTools.h"
#include "game/Screens/Tools/RowValue.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/IdRanges.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Texts/ParamConfig.h"

namespace VK_UI {
namespace {

// An id without a row in ItemConfig opens nothing, so a tap on it has no effect.
void DescribeItem(int32_t id) {
    if (const auto* item = ItemConfig::Get(id)) VKUIManager::Open<ItemDesUIItem>(UIScene::UIItem, Boxed(item));
}

}  // namespace

ENGINE_REGISTER(ItemBoxUIItem, UIFormBase);
ENGINE_REGISTER(ItemNumUIItem, UIFormBase);
ENGINE_REGISTER(ItemPurse, UIFormBase);
ENGINE_REGISTER(ItemTopUIItem, UIFormBase);
ENGINE_REGISTER(MoneyUIItem, UIFormBase);
ENGINE_REGISTER(IconUIItem, UIFormBase);

void ItemPurse::Show(int32_t item) {
    SetSprite(m_Icon, VKTools::FactsOf(item).Picture);
    ClearTrigger();
    ShowOwned(m_Num, item);
    VKTools::AddListener(m_Button, [item] { DescribeItem(item); });
}

TicketPurses::TicketPurses(UIFormBase* form, const std::string& place)
    : m_form(form),
      m_purses{{ItemId::Diamonds, {form, place + "/m_DiamondNum"}, {form, place + "/m_DiamondIcon"}},
               {ItemId::Copper, {form, place + "/m_CoinNum"}, {form, place + "/m_CoinIcon"}},
               {ItemId::BattleTicket, {form, place + "/m_TicketNum"}, {form, place + "/m_TicketIcon"}}},
      m_limit(form, place + "/m_TicketLimit") {}

void TicketPurses::Show() {
    for (const Purse& purse : m_purses) {
        m_form->ShowOwned(purse.Number, purse.Item);
        // The click keeps the id alone and not the purse, so it does not depend on this object
        // living on.
        UIFormBase::AddClick(purse.Icon, [item = purse.Item] { DescribeItem(item); });
    }
    UIFormBase::SetText(m_limit, "/" + std::to_string(ParamConfig::GetInt(ParamId::MostTickets)));
}

void ItemBoxUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    Shown shown;
    // The tuple is tried first. A map gives its first entry, without shade: {7: 3} shows item 7
    // and "x3". An empty map ends here, since it has no first entry to read.
    if (const auto* given = userdata.TryGet<Shown>())
        shown = *given;
    else if (const auto* map = userdata.TryGet<Map>(); map && !map->empty())
        shown = {map->EntryAt(0).first, map->EntryAt(0).second, false};
    else
        return;
    const auto [id, count, shadow] = shown;
    SetSprite(m_Item, VKTools::FactsOf(id).Picture);
    SetText(m_Des, "x" + std::to_string(count));
    SetShow(m_Shadow, shadow);
    VKTools::AddListener(m_ItemButton, [id = id] { DescribeItem(id); });
}

void ItemNumUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* detail = userdata.TryGet<ItemNumUIItemDetail>();
    if (!detail) return;
    SetSprite(m_Item, VKTools::FactsOf(detail->id).Picture);
    const std::string num = std::to_string(detail->num);
    // A cost goes before an income when both flags are set. With num 5: "x3/5" for a cost of which
    // the player has 3, "+5" and the words for a day for an income, otherwise "x5".
    const std::string text = detail->needAHave ? "x" + std::to_string(detail->have) + "/" + num
                             : detail->isTimed ? "+" + num + Language(TextId::ADay)
                                               : "x" + num;
    SetText(detail->IsBai ? m_DesBai : m_Des, text);
    // Having just enough is enough: 3 of 5 changes the colour, 5 of 5 leaves it as it was.
    if (detail->needAHave && detail->have < detail->num) m_Des->SetColour(VKTools::PriceColour(false));
    SetShow(m_Des, !detail->IsBai);
    SetShow(m_DesBai, detail->IsBai);
    SetShow(m_up, detail->upNum > 0);
    SetText(m_upNum, std::to_string(detail->upNum));
    // Clearing first keeps a second OnInit from adding a second click. An id outside the range of
    // items is then left without any.
    m_ItemButton->Clicked.Clear();
    if (IdRanges::Items.Has(detail->id)) m_ItemButton->Clicked.Add([id = detail->id] { DescribeItem(id); });
}

}  // namespace VK_UI
