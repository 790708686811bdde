/*
 * Runs the revival of fallen soldiers from the battle screen and draws its state. UIVarnokRevive
 * starts its SoldierRevival on opening, ticks it in each update and stops it on closing; the
 * widgets are drawn from what it reports, and the texts are set again only when their values
 * change. The form with the soldier numbers has no update of its own: it redraws when an event
 * tells it to.
 */
#include "game/Screens/Battle/UIVarnokRevive.h"

#include "engine/Core/Time.h"
#include "engine/UI/Slider.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Rules/Life/DeadTrigger.h"
#include "game/Tables/Config/Ids.h"

namespace Varnok {

ENGINE_REGISTER(UIVarnokRevive, VK_UI::UIFormBase);
ENGINE_REGISTER(UIVarnokSoldierNumber, VK_UI::UIFormBase);

using Offer = SoldierRevival::Offer;

void UIVarnokRevive::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    m_Revival->Start();
    AddClick(m_ReviveButton, [this] { HandleReviveClick(); });
    AddClick(m_AutoButton, [this] { m_Revival->AutoRevive = !m_Revival->AutoRevive; });
    ShowSacrifice();
}
void UIVarnokRevive::OnDestroy() {
    m_Revival->Stop();
    UIFormBase::OnDestroy();
}

void UIVarnokRevive::HandleReviveClick() {
    if (!m_Revival->Revive()) ShowTips(Language(TextId::SacrificeRests));
}

void UIVarnokRevive::OnUpdate() {
    // The tick comes before the drawing, so that the widgets show the state after it.
    m_Revival->Tick(Engine::Time::Delta());
    SetShow(m_AutoOn, m_Revival->AutoRevive);
    SetShow(m_AutoOff, !m_Revival->AutoRevive);
    const Offer offer = m_Revival->Offers();
    for (const auto& [one, node] : m_Offer) SetShow(*node, one == offer);
    ShowSacrifice();
    if (offer == Offer::Wait) mWaitJiXianProcess->SetFillAmount(m_Revival->Recovery());

    m_GrowthImage->SetValue(m_Revival->Growth());
    const int32_t points = m_Revival->Current();
    if (std::exchange(m_ShownPoints, points) == points) return;
    SetText(m_GrowthText, std::to_string(points));
    m_GrowthText->SetStyle(points >= m_Revival->Limit() ? "BestCount" : "Count");
}

// Soldiers fall and come back in many ways, and each time the price is another one.
void UIVarnokRevive::ShowSacrifice() {
    const Offer offer = m_Revival->Offers();
    // Offers other than Points are paid with the hero's life: a rate of 20 reads "20%", and a rate
    // of 0 hides the text.
    const bool costsBlood = offer != Offer::Points;
    const int32_t rate = costsBlood ? SoldierRevival::XianJiHeroHpRate() : 0;
    const std::pair shown(offer, rate);
    // m_Shown begins with a price of -1. Points always has a rate of 0 here, so the first call
    // can't match and draws.
    if (std::exchange(m_Shown, shown) == shown) return;
    SetText(m_RedText, std::to_string(rate) + "%");
    SetShow(m_RedText, rate > 0);
    m_RedText->SetStyle(offer == Offer::Wait ? "CostToCome" : "CostCount");
    SetShow(m_RedTip, offer == Offer::Sacrifice && rate > 0);
    SetShow(m_GrowthText, !costsBlood);
}

void UIVarnokSoldierNumber::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    EventDispatcher::AddEventListener(Events::SoldierEvent::RefreshNumber, {this, &UIVarnokSoldierNumber::Refresh});
    Refresh();
}
void UIVarnokSoldierNumber::OnDestroy() {
    // This must name the same object and method as in OnInit, or the dispatcher would keep a
    // listener to a form that is gone.
    EventDispatcher::RemoveEventListener(Events::SoldierEvent::RefreshNumber, {this, &UIVarnokSoldierNumber::Refresh});
    UIFormBase::OnDestroy();
}
void UIVarnokSoldierNumber::Refresh() {
    const auto [alive, sum] = SoldierManager::FindSoldierNumber();
    SetText(m_Alive, std::to_string(alive));
    SetText(m_Sum, std::to_string(sum));
}

}  // namespace Varnok
