/*
 * Fills the bag from the account's item counts, shows what can be done with the chosen item, and
 * sends the requests to use or sell it. The replies do not change the counts here: ItemsChanged
 * leads to Refresh, which builds the list anew and redraws the details if the chosen item's count
 * differs from the one shown. LoadItemDetail picks the controls by the item's type. The slider and
 * mSellCount hold the amounts that Use and Sell read at the moment of the click.
 */
#include "game/Screens/Bag/StorageUIForm.h"

#include "engine/Core/Numbers.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/AccountNews.h"
#include "game/Account/State/HeroState.h"
#include "game/Account/State/ShopState.h"
#include "game/Account/State/TaskState.h"
#include "game/Account/State/TempleState.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Common/ItemDesUIItem.h"
#include "game/Screens/Gifts/PackOffer.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Screens/Tools/MessageTools.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Screens/Tools/RewardTools.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Tables/Config/Growth/TalentConfig.h"
#include "game/Tables/Config/IdRanges.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/C2SSellItem.h"
#include "game/Tables/Messages/C2SUseItem.h"
#include "game/Tables/Messages/HundredItemInfos.h"
#include "game/Tables/Messages/Item.h"

namespace VK_UI {
namespace {

using VK_Base::Data::AccountInfo;

const std::string Icons = "ItemIcon/";
constexpr int32_t MostUsedAtOnce = 999;

// Rests on the order of ItemType: each value from UseToGet upwards counts as usable, so a new kind
// must be placed on the right side of it.
bool IsUsable(ItemType type) {
    return type >= ItemType::UseToGet;
}

// All takes the types above Other. A usable tab takes its own type and those above it, so UseToGet
// covers all usable kinds; other tabs need an exact match.
bool Shows(ItemType tab, ItemType type) {
    if (tab == ItemType::All) return type > ItemType::Other;
    return IsUsable(tab) ? type >= tab : type == tab;
}

// What the player has of a kind: the most useful and rarest first.
std::vector<const ItemConfig*> ItemsOf(ItemType tab) {
    std::vector<const ItemConfig*> items;
    const auto& owned = AccountInfo::GetInstance().accountItems;
    if (!owned) return items;
    for (const auto& [id, count] : *owned) {
        // Entries with a count of zero stay out, and so do ids that the item table does not know.
        const ItemConfig* item = count > 0 ? DataConfig::Get<ItemDataConfig>().Find(id, false) : nullptr;
        if (item && Shows(tab, item->type)) items.push_back(item);
    }
    // Sorts downwards by type, then rank, then id. Within one type, rank 5 comes before rank 3,
    // and of two items of rank 3 the one with id 12 comes before id 10. The id makes the order the
    // same on each reload.
    std::ranges::sort(items, std::greater(),
                      [](const auto* item) { return std::tuple(item->type, item->rank, item->id); });
    return items;
}

void Describe(int32_t id) {
    VKUIManager::Open<ItemDesUIItem>(UIScene::UIItem, Boxed(ItemConfig::Get(id)));
}

}  // namespace

ENGINE_REGISTER(StorageUIForm, UIFormBase);

void StorageUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    ShowOwned(m_DiamondNum, ItemId::Diamonds);
    ShowOwned(m_CoinNum, ItemId::Copper);
    AddClick(m_return, [this] {
        AI::TriggerBus::PostTrigger(TempleChanged);
        Close();
    });
    AddClick(m_DiamondIcon, [] { Describe(ItemId::Diamonds); });
    AddClick(m_CoinIcon, [] { Describe(ItemId::Copper); });
    // All is marked before the listener is added, and before Refresh, whose LoadItems asks m_kinds
    // for the chosen tab.
    m_kinds.Mark(ItemType::All);
    m_kinds.Listen([this](ItemType) { LoadItems(); });
    Hear(ItemsChanged, [this] { Refresh(); });
    SetShow(m_ItemDes, false);
    Refresh();
}

void StorageUIForm::OnClosing() {
    WelcomeNewSoldiers();
}

// --- The list

void StorageUIForm::Refresh() {
    const bool canUse = !ItemsOf(ItemType::UseToGet).empty();
    SetShow(m_AllRed, canUse);
    SetShow(m_MaterialRed, canUse);
    LoadItems();
    const ItemConfig* item = m_item.Chosen();
    // An unchanged count ends it here, so news about other items does not reset the slider or the
    // number to sell.
    if (!item || VKTools::GetItemNum(item->id) == m_shownCount) return;
    // How many he has set stays, unless it was all: he may open or sell them one by one.
    const auto used = Engine::RoundEven<int32_t>(m_UseSlider->Value()), sold = mSellCount;
    // Both must be read before LoadItemDetail, which overwrites the slider, m_shownCount and
    // mSellCount. With 4 of 10 set and 6 left, 4 stays; with 2 left it becomes 2. With 10 of 10
    // set, the new maximum stays.
    const bool usesAll = used >= Engine::RoundEven<int32_t>(m_UseSlider->Max()), sellsAll = sold >= m_shownCount;
    LoadItemDetail(*item);
    if (!usesAll) m_UseSlider->SetValue(std::min(static_cast<float>(used), m_UseSlider->Max()));
    if (!sellsAll) SetSellCount(sold);
}

// Builds the list of the marked tab. The details go away only when that tab is empty; otherwise
// the chosen item may stay open though the tab does not list it.
void StorageUIForm::LoadItems() {
    const auto items = ItemsOf(m_kinds.Chosen());
    SetShow(m_StoragePanel, !items.empty());
    SetShow(m_Null, items.empty());
    if (items.empty()) SetShow(m_ItemDes, false);
    std::vector<RewardItem::ItemAndCount> entries;
    for (const ItemConfig* item : items) entries.emplace_back(Boxed(item), VKTools::GetItemNum(item->id));
    FillItems<RewardItem>(m_Content, std::move(entries), [this](RewardItem& entry, const auto&) {
        entry.SetRed(IsUsable(entry.CurrentItemconfig->type));
        // The choice is keyed by the item's config and not by the list entry. The callback reads
        // it back from m_item, so it shows whatever is chosen by then.
        m_item.Add(entry.CurrentItemconfig, entry.SelectImage, entry.RareButton,
                   [this] { LoadItemDetail(*m_item.Chosen()); });
    });
}

// --- The chosen item

void StorageUIForm::LoadItemDetail(const ItemConfig& item) {
    const int32_t owned = m_shownCount = VKTools::GetItemNum(item.id);
    SetShow(m_ItemDes, owned > 0);
    if (owned < 1) return;
    SetSprite(m_Icon, Icons + item.icon);
    m_Rare->SetSprite(VKTools::GetRankByItemRank(item.rank));
    SetText(m_ItemName, item.Names());
    SetLanguage(m_Destext, item.des);
    SetText(m_Num, std::to_string(owned));

    // Everything optional is hidden first, and each case then shows what it needs. A new area has
    // to join these lists, or it stays visible from the item chosen before.
    for (const Bound<SceneObject>* area : {&m_Soldier, &m_UseNumArea, &m_UseScroll, &m_sellpanel})
        SetShow(*area, false);
    for (const Bound<Button>* button : {&m_Use, &m_Sell}) SetShow(*button, false);
    SetShow(m_SellNum, false);
    switch (item.type) {
        case ItemType::Piece: ShowSoldierPiece(item); break;
        case ItemType::UseToGet:
        case ItemType::UseToRandom:
        case ItemType::UseToGetEquip:
        case ItemType::UseCity:
        case ItemType::UseAllEquip:
            ShowCount(item);
            AddClick(m_Use, [this, &item] { return Use(item); });
            break;
        case ItemType::UseToSelect:
        case ItemType::UseChooseEquip:
            ShowCount(item);
            ShowChoices(item);
            AddClick(m_Use, [this, &item] { return UseChosen(item); });
            break;
        case ItemType::UseToDrop:
            SetShow(m_Use, true);
            AddClick(m_Use, [this, &item] { return Draw(item); });
            break;
        default: ShowStone(item);
    }
    ShowSourceScroll(item);
}

// It makes a soldier stronger, until he has all stars.
void StorageUIForm::ShowSoldierPiece(const ItemConfig& piece) {
    const SoldierConfig* soldier = SoldierConfig::Get(Engine::ParseOr0<int32_t>(piece.param));
    SetShow(m_Soldier, soldier != nullptr);
    if (!soldier) return;
    SetSprite(m_Icon2, "CharacterPic/" + soldier->headIcon());
    SetText(m_Name, soldier->Names());
    const auto* owned = VK_Base::Data::FindId(AccountInfo::GetInstance().accountSoldierInfos, soldier->id);
    SetText(m_Star, std::to_string(owned ? owned->star : 0));
    const bool isFinished = owned && VKTools::GetSoliderStarIsMax(soldier->id);
    SetShow(m_Finish, isFinished);
    SetShow(m_Goto, owned && !isFinished);
    AddClick(m_Goto, [this, soldier] { return GoToSoldier(soldier->title); });
    if (isFinished) OfferSale(piece);
}

Engine::Task<> StorageUIForm::GoToSoldier(std::string node) {
    const Task<bool> opening = VKUIManager::Open("SoldierUIform", UIScene::OutSide);
    const bool opened = co_await opening;
    // The bag closes only once the other form is open; if that fails, the player stays where he
    // was.
    if (!opened) co_return;
    Close();
    VKTools::OpenUIAndClickButton("SoldierUIform", node, 300);
}

// Stones of promise are spent in the talent tree, and of no use when that is complete.
void StorageUIForm::ShowStone(const ItemConfig& item) {
    // All types without a case of their own arrive here, and other items than this stone get no
    // buttons.
    if (item.id != ItemId::StoneOfPromise) return;
    SetShow(m_Use, true);
    AddClick(m_Use, [] { VKUIManager::Open("TalentNewUIForm", UIScene::OutSide); });
    const auto& talents = TalentNewUIFormState::mActTalentIds;
    if (talents && talents->size() >= DataConfig::Get<TalentNewDataConfig>().values.size()) OfferSale(item);
}

// Sets the slider to the most that one request may use: with 1500 owned it runs from 1 to 999 and
// starts at 999. With one owned it runs from 0 to 1, fixed at 1, since a range from 1 to 1 would
// have no length.
void StorageUIForm::ShowCount(const ItemConfig& item) {
    const int32_t most = std::min(VKTools::GetItemNum(item.id), MostUsedAtOnce);
    SetShow(m_UseNumArea, true);
    SetShow(m_Use, true);
    const auto show = [this](float count) { SetText(m_UseNum, std::to_string(Engine::RoundEven<int32_t>(count))); };
    // The old handler goes before the range and value change, and the new one comes after, so
    // neither runs on the way. That is why show is called by hand below.
    m_UseSlider->Changed.Clear();
    m_UseSlider->SetRange(most > 1 ? 1 : 0, static_cast<float>(most));
    m_UseSlider->SetInteractable(most > 1);
    m_UseSlider->SetValue(static_cast<float>(most));
    m_UseSlider->Changed.Add(show);
    show(static_cast<float>(most));
    SetText(m_OwnNum, std::to_string(most));
}

void StorageUIForm::ShowChoices(const ItemConfig& box) {
    SetShow(m_UseScroll, true);
    // 0 stands for no choice, which UseChosen checks. As each redraw passes here, the player has
    // to choose again after the count of the box has changed.
    m_prize.Choose(0);
    const auto& role = AccountInfo::GetInstance().accountRoleInfo;
    std::vector<RewardItemDetail> choices;
    for (const auto& [id, count] : DataConfig::ParseMap(box.param)) {
        RewardItemDetail& choice = choices.emplace_back();
        choice.id = id;
        choice.num = count;
        // Other things are complete with id and count. Equipment also gets a level for display:
        // that of the main city, or 1 while the role is not there.
        if (!IdRanges::Equipment.Has(id)) continue;
        choice.equipmentInfo = std::make_shared<VK_Base::Data::EquipmentInfo>();
        choice.equipmentInfo->id = id;
        choice.equipmentInfo->level = role ? role->mainCityLevel : 1;
    }
    FillItems<RewardItem>(m_accessUse, std::move(choices), [this](RewardItem& choice, const auto&) {
        m_prize.Add(choice.currentId, choice.SelectImage);
        AddClick(choice.RareButton, [this, &choice] {
            choice.Select();
            m_prize.Choose(choice.currentId);
        });
    });
}

void StorageUIForm::ShowSourceScroll(const ItemConfig& item) {
    const auto sources = ItemDesFromUIItem::SourcesOf(item);
    SetShow(m_SourceText, !sources.empty());
    SetShow(m_SourceScroll, !sources.empty());
    FillItems<ItemDesFromUIItem>(m_accessSource, sources);
}

// --- Using and selling. What it changes in the bag, the server pushes.

Engine::Task<> StorageUIForm::Use(const ItemConfig& item, std::string choice) {
    Msg::C2SUseItem request;
    request.SetId(static_cast<uint32_t>(item.id));
    // The slider works in floats, so its value is rounded to a whole number.
    request.SetNum(Engine::RoundEven<uint32_t>(m_UseSlider->Value()));
    request.SetParam(std::move(choice));
    co_await Claim(request);
}

Engine::Task<> StorageUIForm::UseChosen(const ItemConfig& box) {
    if (!m_prize.Chosen()) co_return ShowTips(Language("请先选择想要的物品"));
    const auto use = Use(box, std::to_string(m_prize.Chosen()));
    co_await use;
}

Engine::Task<> StorageUIForm::Draw(const ItemConfig& item) {
    Msg::C2SUseItem request;
    request.SetId(static_cast<uint32_t>(item.id));
    request.SetNum(1);
    const auto reply = co_await Ask(request);
    if (!reply) co_return;
    // The drawn items are stored before the form opens, so they are already there when it starts.
    HundredCardUIFormState::mItemInfos = reply->Infos();
    VKUIManager::Open("HundredCardUIForm", UIScene::OutSide);
}

void StorageUIForm::OfferSale(const ItemConfig& item) {
    SetShow(m_SellNum, true);
    SetShow(m_sellpanel, true);
    SetShow(m_Sell, true);
    if (const ItemConfig* currency = ItemConfig::Get(ItemConfig::FirstKey(item.price)))
        SetSprite(m_imagesell, Icons + currency->icon);
    const int32_t owned = VKTools::GetItemNum(item.id);
    m_SellNum->Changed.Clear();
    m_SellNum->Changed.Add([this](const std::string& text) {
        // Text that is no number, such as an emptied field, leaves the last count as it was.
        if (const auto count = Engine::Parse<int32_t>(text)) SetSellCount(*count);
    });
    AddStep(m_Minus, [this] { SetSellCount(mSellCount - 1); });
    AddStep(m_Plus, [this] { SetSellCount(mSellCount + 1); });
    AddClick(m_Max, [this, owned] { SetSellCount(owned); });
    AddClick(m_Sell, [this, &item] { return Sell(item); });
    SetSellCount(owned);
}

void StorageUIForm::SetSellCount(int32_t count) {
    // The inner max keeps the upper bound at 1 or more, because std::clamp must not get a lower
    // bound above the upper. With 5 owned, 9 becomes 5 and 0 becomes 1. An item must be chosen.
    mSellCount = std::clamp(count, 1, std::max(VKTools::GetItemNum(m_item.Chosen()->id), 1));
    // Set silently, because the field's Changed handler calls this method again.
    m_SellNum->SetTextSilently(std::to_string(mSellCount));
    // Multiplied in 64 bits: 50000 pieces at 100000 each make 5000000000, too much for int32_t.
    SetText(m_sellmoney, std::to_string(int64_t(mSellCount) * ItemConfig::FirstValue(m_item.Chosen()->price)));
}

Engine::Task<> StorageUIForm::Sell(const ItemConfig& item) {
    Msg::C2SSellItem request;
    const auto& sold = request.Items().emplace_back(std::make_shared<Msg::Item>());
    sold->SetId(static_cast<uint32_t>(item.id));
    sold->SetNum(static_cast<uint32_t>(mSellCount));
    co_await Claim(request);
}

}  // namespace VK_UI
