/*
 * Shows one page of island goods, sells them and opens the choices that purchases leave behind.
 * OnInit listens for such choices first, then takes the page from userdata and asks the server for
 * the state of the shop. The goods are listed once the reply is there, and again after a purchase.
 * Choices still open from earlier come with the same reply and go to OfferOnIsland.
 */
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/TrialRun.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Shop/BuyItemShopUIForm.h"
#include "game/Screens/Shop/ShopItemUIItem.h"
#include "game/Screens/Trials/TrialOffers.h"
#include "game/Screens/Trials/TrialReds.h"
#include "game/Screens/Widgets/ItemWidgets.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/IslandIds.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Messages/C2SInitShop.h"
#include "game/Tables/Messages/S2CInitShop.h"

namespace VK_UI {

using Good = BuyItemShopUIForm::Good;

// The shops of the trial island. Opened with the page of goods to be shown. What the player has bought there, he may
// have to choose first: that waits for him, also when he has left the game meanwhile.
class TrialShopUIForm final : public UIFormBase {
    Panel<ItemPurse> m_Diamond{this, "m_Diamond"};
    Panel<ItemPurse> m_Coin{this, "m_Coin"};
    Panel<ItemPurse> m_rongyao{this, "m_rongyao"};
    Panel<ItemPurse> m_Juan{this, "m_Juan"};
    Bound<SceneObject> m_content{this, "m_content"};
    Bound<Button> m_return{this, "m_return"};
    Bound<Text> Title{this, "Title"};

    EShopItemType mType = EShopItemType::eAdventure;

    void OnInit(const Value& userdata) override {
        UIFormBase::OnInit(userdata);
        Hear(IslandChoiceBought, [](const IslandChoice& choice) {
            // The refresh counts are left at 0, so a choice just bought starts at the first price.
            // Either list may be empty; OfferOnIsland then opens no form for it.
            OfferOnIsland({TrialOffer::Shop, choice.Soldiers}, {TrialOffer::Shop, choice.Luck});
        });
        AddClick(m_return, [this] { Close(); });
        for (const auto& [purse, item] :
             {std::pair(&m_Diamond, ItemId::Diamonds), std::pair(&m_Coin, ItemId::IslandCoins),
              std::pair(&m_rongyao, ItemId::IslandHonour), std::pair(&m_Juan, ItemId::IslandStamina)})
            (*purse)->Show(item);
        // Without a page in userdata the form has neither title nor goods.
        if (const auto* type = userdata.TryGet<EShopItemType>()) {
            mType = *type;
            SetLanguage(Title, mType == EShopItemType::eTrial ? "Trial_Shop" : "Trial_Trader");
            // Not awaited: OnInit returns while the list may still be empty.
            GetTrialShopData();
        }
    }

    void OnClose(const Value& userdata) override {
        // Posted on closing whether or not something was bought.
        AI::TriggerBus::PostTrigger(TrialCampChanged);
        UIFormBase::OnClose(userdata);
    }

    FreeTask<> GetTrialShopData() {
        const Msg::C2SInitShop request;
        const auto shop = co_await Ask(request);
        // Without a reply there are neither goods nor choices; the form just stays open with its
        // purses.
        if (!shop || !IsAlive()) co_return;
        LoadItems();
        // The counts come from the server, so reopening the shop does not bring back a spent
        // honour refresh or the first diamond price.
        OfferOnIsland({TrialOffer::Shop, shop->SelectSoldier(), shop->RefreshNum(), shop->DiamondRefreshNum()},
                      {TrialOffer::Shop, shop->SelectFate(), shop->LuckRefreshNum(), shop->LuckDiamondRefreshNum()});
    }

    // Those that are sold out come last; then whom the player has outside, the newest first.
    void LoadItems() {
        std::vector<Good> goods;
        for (const auto& row : DataConfig::Get<ShopDataConfig>().values)
            if (row->type == mType) goods.push_back(Boxed(row.get()).As<Good>());
        // False sorts before true, and the stable sort keeps the order of the table within both
        // groups: with A sold out, A, B, C becomes B, C, A.
        std::ranges::stable_sort(goods, {}, [](const Good& good) { return ShopItemUIItem::CheckBuyFinish(*good); });
        if (mType == EShopItemType::eTrial) {
            // Ids of soldiers that are not offered here. If the parameter is missing, the list is
            // empty and all owned soldiers are offered.
            const auto closed = ParamConfig::NewGetInt(ParamId::NotTraded, ',').value_or(std::vector<int32_t>());
            std::vector<int32_t> soldiers;
            for (const auto& own : VK_Base::Data::AccountInfo::GetInstance().accountSoldierInfos)
                if (!std::ranges::count(closed, own.id)) soldiers.push_back(own.id);
            // Higher ids count as newer. The soldiers are added after the goods were sorted, so
            // they stand behind even those that are sold out.
            std::ranges::sort(soldiers, std::greater());
            for (const int32_t soldier : soldiers) goods.push_back(ShopItemUIItem::SoldierGood(soldier));
        }
        FillItems<ShopItemUIItem>(m_content, goods, [this](ShopItemUIItem& item, const Good& good) {
            item.ShowRed(RedDots::NeedRed(*good));
            // The good is captured by value because the list it comes from is local.
            AddClick(item.BuyButton, [this, good] { return Buy(good); });
        });
    }

    // Takes the good by value, so that it lives on in the coroutine while the purchase is awaited.
    Task<> Buy(Good good) {
        const auto buying = BuyItemShopUIForm::Buy(good);
        const int32_t count = co_await buying;
        // A count of 0 means nothing was bought, and the list stays. Otherwise it is built anew,
        // which moves goods now sold out to the end.
        if (count && IsAlive()) LoadItems();
    }
};

ENGINE_REGISTER(TrialShopUIForm, UIFormBase);

}  // namespace VK_UI
