/*
 * Lets the player draw companies of soldiers, leaf through them and keep one. The draws lie in the
 * shared mItemInfos, which outlives the form, so an unfinished choice goes on at the next opening.
 * Draw adds a company there, Show displays one of them, and Keep tells the server the choice and
 * clears the list. Both use the same request, told apart by its SelectId.
 */
#include "game/Screens/Activities/HundredCardUIForm.h"

#include "game/Screens/Pool/PoolCardUIItem.h"
#include "game/Screens/Pool/SummonMusic.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Screens/Tools/StillScreen.h"
#include "game/Screens/UIRoot.h"
#include "game/Tables/Config/Limits.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/C2SDrawHundredItem.h"
#include "game/Tables/Messages/HundredItemInfo.h"
#include "game/Tables/Messages/HundredItemInfos.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/S2CDrawCards.h"
#include "game/Tables/Messages/S2CDrawHundredItem.h"

namespace VK_UI {
namespace {

Rank RankOf(const std::shared_ptr<Msg::Item>& card) {
    // A card that is no soldier gets the default rank instead of failing the sort.
    const auto* soldier = DataConfig::GetConfig<SoldierConfig>(static_cast<int32_t>(card->Id()), false);
    return soldier ? soldier->rank : Rank::Default;
}

}  // namespace

ENGINE_REGISTER(HundredCardUIForm, UIFormBase);

void HundredCardUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    if (!mItemInfos) mItemInfos = std::make_shared<Msg::HundredItemInfos>();
    AddClick(m_tenSummon, [this] { return Draw(); });
    AddStep(m_Left, [this] { Show(m_shown - 1); });
    AddStep(m_Right, [this] { Show(m_shown + 1); });
    AddClick(m_Confirm, [this] { SetShow(m_Tip, true); });
    AddClick(m_CancelBtn, [this] { SetShow(m_Tip, false); });
    AddClick(m_OK, [this] { return Keep(); });
    // Companies from before are revealed at once, starting with the latest. If there are none, the
    // first draw starts by itself.
    Show(Drawn(), true);
    if (!Drawn()) Draw();
}

void HundredCardUIForm::Reveal() {
    PoolCardUIItem::EnterAll(m_result);
}

size_t HundredCardUIForm::Drawn() const {
    return mItemInfos->Infos().size();
}

// The best come first.
Engine::FreeTask<> HundredCardUIForm::Show(size_t draw, bool reveals) {
    // Draws count from 1, and 0 means that nothing is drawn yet. With three drawn and the third
    // shown, the page reads "3/3", there is a way left but none right, and m_Num shows the limit
    // less 3.
    m_shown = draw;
    SetShow(m_Left, draw > 1);
    SetShow(m_Right, draw < Drawn());
    SetShow(m_Confirm, draw > 0);
    SetShow(m_tenSummon, Drawn() < Limits::Companies);
    SetText(m_Num, std::to_string(Limits::Companies - Drawn()));
    SetText(m_page, Engine::Format("{0}/{1}", draw, Drawn()));
    if (!draw) co_return;
    // This sorts a copy, so the stored company keeps the server's order. The sort is stable, so
    // cards of equal rank stay in the order they came.
    auto cards = mItemInfos->Infos()[draw - 1]->Items();
    std::ranges::stable_sort(cards, std::greater(), RankOf);
    const auto fill = FillItems<PoolCardUIItem>(m_result, std::move(cards));
    if (co_await fill && reveals) Reveal();
}

// Without an answer, nobody knows whether the server has heard the call. The next use of the horn tells.
Engine::FreeTask<> HundredCardUIForm::Draw() {
    SummonMusic::Begin();
    UIRoot::ShowBlackMask(true, 0.5f);
    Msg::C2SDrawHundredItem request;
    // 0 asks for a new company; Keep sends the number of the chosen one instead.
    request.SetSelectId(0);
    const auto asking = Ask(request);
    const auto reply = co_await asking;
    if (!reply) {
        SummonMusic::End();
        UIRoot::ShowBlackMask(false, 0.5f);
        if (IsAlive()) Close();
        co_return;
    }
    // The company is stored before the check whether the form is alive, so a draw the server has
    // granted isn't lost when the screen is gone.
    const auto& draw = mItemInfos->Infos().emplace_back(std::make_shared<Msg::HundredItemInfo>());
    draw->Items() = reply->Items();
    if (!IsAlive()) co_return;
    // Shown without revealing, because the result screen opens on top. Reveal is there for the
    // time after it.
    Show(Drawn());
    const auto told = std::make_shared<Msg::S2CDrawCards>();
    told->DrawItems() = reply->Items();
    VKUIManager::Open("PoolResultUIForm", UIScene::OutSide, told);
}

Engine::Task<> HundredCardUIForm::Keep() {
    const StillScreen still;  // the horn is gone until the answer is here, and there is no other way out
    Msg::C2SDrawHundredItem request;
    request.SetSelectId(static_cast<uint32_t>(m_shown));
    const auto claiming = Claim(request);
    const auto reply = co_await claiming;
    // Only a confirmed choice clears the companies. Without a reply they stay, and the next
    // opening shows them again, though the form closes either way.
    if (reply) mItemInfos = nullptr;
    if (IsAlive()) Close();
}

}  // namespace VK_UI
