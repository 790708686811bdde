// What the shop knows of its goods, and of the adverts that pay for some.
#include "game/Account/State/ShopState.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Framework/LOG.h"
#include "game/Framework/Timers/Timer.h"
#include "game/Tables/Config/Economy/ShopConfig.h"
#include "game/Tables/Config/PlayerFacts.h"
#include "game/Tables/Messages/C2STriggerRedInfo.h"
#include "game/Tables/Messages/RedInfo.h"
#include "game/Tables/Messages/S2CGetAllRedInfo.h"
#include "game/Tables/Messages/S2CInitShop.h"
#include "game/Tables/Messages/ShopItem.h"

namespace VK_UI {
namespace {

using Goods = std::vector<std::shared_ptr<Msg::ShopItem>>;

// The pointer is borrowed: it lasts as long as the list holds the good. Null if the id isn't
// listed.
Msg::ShopItem* FindGood(const Goods& goods, int32_t id) {
    const auto found = std::ranges::find(goods, static_cast<uint32_t>(id), [](const auto& one) { return one->Id(); });
    return found == goods.end() ? nullptr : found->get();
}

std::vector<uint32_t>& msADItemList = PerSession();  // seen, and not yet told

uint32_t GetADItemKey(ShopUIFormState::EADType type, int32_t id) {
    constexpr int32_t Kinds = 1'000'000;
    // Packs kind and id into one number: id 25 is 25 in the normal shop and 1000025 in the special
    // one. Ids must stay below a million, or the two kinds would overlap.
    return static_cast<uint32_t>(id + static_cast<int32_t>(type) * Kinds);
}

Engine::FreeTask<> SendADItemData() {
    // Emptied before the wait, so goods seen while the request is under way gather in a fresh list
    // and are neither lost nor sent twice.
    const std::vector<uint32_t> seen = std::exchange(msADItemList, {});
    if (seen.empty()) co_return;
    Msg::C2STriggerRedInfo request;
    request.Ids() = seen;
    const auto reply = co_await Ask(request);
    if (reply) co_return;
    LOG::logError("请求写入服务器看广告数据失败");
    msADItemList.insert(msADItemList.end(), seen.begin(), seen.end());  // they go with the next ones
}

}  // namespace

int32_t ShopUIFormState::GetNowBuyNum(int32_t id) {
    const auto* row = DataConfig::GetConfig<ShopConfig>(id, false);
    // For goods paid by an advert, the player's count of the advert's item is the number bought,
    // and no shop data is needed. Without an advert row the lists below answer.
    if (row && row->ifAd)
        if (const auto* advert = AdvertisementConfig::Find(ADShopType::FuLiShop, id))
            return static_cast<int32_t>(ThePlayer->ItemCount(advert->advertisementID));
    if (!mShopData) return 0;
    for (const Goods* goods : {&mShopData->ShopItems(), &mShopData->BuySoldierIds()})
        if (const auto* good = FindGood(*goods, id)) return static_cast<int32_t>(good->BuyNum());
    return 0;
}

void ShopUIFormState::CountPurchase(int32_t id, int32_t count) {
    if (!mShopData) return;
    for (Goods* goods : {&mShopData->ShopItems(), &mShopData->BuySoldierIds()}) {
        auto* good = FindGood(*goods, id);
        if (!good) {
            good = goods->emplace_back(std::make_shared<Msg::ShopItem>()).get();
            good->SetId(static_cast<uint32_t>(id));
        }
        good->SetBuyNum(good->BuyNum() + static_cast<uint32_t>(count));
    }
}

bool ShopUIFormState::LookADItem(EADType type, int32_t id) {
    // False as well while no marks are known, so a good then counts as unseen.
    return msAllRedInfo && std::ranges::count(msAllRedInfo->Infos(), GetADItemKey(type, id), [](const auto& one) {
               return one->Id();
           });
}

// Those seen within a second go together.
void ShopUIFormState::NotifyLookedADItem(EADType type, const std::vector<int32_t>& ids) {
    if (!msAllRedInfo) msAllRedInfo = std::make_shared<Msg::S2CGetAllRedInfo>();
    for (const int32_t id : ids) {
        const uint32_t key = GetADItemKey(type, id);
        // Kept in two places: this list goes to the server, while the mark below makes LookADItem
        // true at once, without waiting for a reply.
        msADItemList.push_back(key);
        msAllRedInfo->Infos().emplace_back(std::make_shared<Msg::RedInfo>())->SetId(key);
    }
    static Engine::Ref<AI::Timer> timer;
    // Each call starts the wait anew. Calls at 0 and 600 ms lead to one request at 1600 ms,
    // carrying the goods of both.
    if (timer) timer->Stop();
    timer = AI::Timer::WaitSecond(1000, [] { SendADItemData(); });
}

}  // namespace VK_UI
