/*
 * Offers the player up to three events, lets him pick one and then a target, and sends that choice
 * to the server. The cards come from the player's own match record; a click on one swaps the card
 * stage for a panel of heads, and the event's target rule decides which of them can be clicked.
 * Confirming sends the request and waits for the reply, while closing the form sends a picked
 * event that has not gone out yet. Both paths go through m_IsSent, which also freezes the target
 * while a request is under way.
 */
#include "game/Screens/BattleRoyale/Battle/VarnokChooseCardUIForm.h"

#include "game/Account/State/LoginState.h"
#include "game/Account/State/RoyaleMatch.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Tools/MessageTools.h"
#include "game/Screens/Tools/OnceSeen.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Tables/Config/Battle/LuckConfig.h"
#include "game/Tables/Config/RoyaleIds.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Messages/C2SChickenSelectEvent.h"
#include "game/Tables/Messages/ChickenEvent.h"
#include "game/Tables/Messages/ChickenPlayerInfo.h"

namespace VK_UI {

ENGINE_REGISTER(VarnokGameCardUIItem, UIFormBase);
ENGINE_REGISTER(VarnokHeadEffectItem, UIFormBase);
ENGINE_REGISTER(VarnokEffectHeadUIItem, UIFormBase);
ENGINE_REGISTER(VarnokChooseCardUIForm, UIFormBase);

// --- The cards

void VarnokGameCardUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* event = RowIn<BattleEffectConfig>(userdata);
    if (!event) return;
    // The style is clamped to Rare through Legend, so a rank outside that range still gets a card;
    // the name's colour below takes the rank as it is.
    m_Db->SetStyle("Card" + Engine::ToText(std::clamp(event->rank, Rank::Rare, Rank::Legend)));
    SetSprite(m_CardItemImg, "SkillIcon/" + event->icon);
    SetText(m_CardName, event->Names());
    m_CardName->SetColour(VKTools::GetRankColorByRank(event->rank));
    SetLanguage(m_Desc, event->des);
    SetText(m_Waves, Engine::Format(Language(event->lasting == 1 ? "Royale_OneWave" : "Royale_Waves"), event->lasting));
}

void VarnokHeadEffectItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* event = RowIn<BattleEffectConfig>(userdata);
    if (!event) return;
    // From six waves on the purple mark wins whatever the event does; below that a debuff is red
    // and anything else green. A debuff of 6 waves is purple, one of 5 is red, so exactly one of
    // the three shows.
    constexpr int32_t Long = 6;
    const bool lasts = event->lasting >= Long;
    SetSprite(m_SkillIcon, "SkillIcon/" + event->icon);
    SetShow(m_purple, lasts);
    SetShow(m_red, !lasts && event->debuff);
    SetShow(m_green, !lasts && !event->debuff);
}

// --- The targets

// The player himself may always take it, and who has fallen needs none.
bool VarnokEffectHeadUIItem::MayGet(const BattleEffectConfig& event) const {
    // This comes first so that it also holds for the player himself. The next test then lets him
    // take even an event meant for opponents.
    if (m_Player.mPlayerInfo->CurHp() < 1) return false;
    if (m_Player.Role() == OwnRole()) return true;
    const bool isMate = RoyaleMatch::IsOwnTeam(m_Player.Role());
    switch (event.target) {
        case EffectTarget::eAll: return true;
        case EffectTarget::eFriend: return isMate;
        case EffectTarget::eOpponent: return !isMate;
        default: return false;
    }
}

void VarnokEffectHeadUIItem::Refresh() {
    TeamPlayerItem::Refresh();
    std::vector<const BattleEffectConfig*> events;
    for (const auto& thrown : m_Player.mPlayerInfo->Events())
        if (const auto* event = BattleEffectConfig::Get(static_cast<int32_t>(thrown->EventId()));
            event && RoyaleMatch::Lasts(*thrown))
            events.push_back(event);
    // The exchange stores the new list and hands back the old one, so the icons are rebuilt only
    // when the events or their order have changed.
    if (std::exchange(m_Shown, events) != events) FillItems<VarnokHeadEffectItem>(m_effectPanel, events);
}

// --- The choice

void VarnokChooseCardUIForm::OnInit(const Value& userdata) {
    constexpr size_t Most = 3;
    std::vector<const BattleEffectConfig*> cards;
    // Without an own record the list stays empty and m_NoCards shows. Ids that have no row are
    // passed over and do not use up one of the three places.
    if (const auto self = RoyaleMatch::Self())
        for (const uint32_t id : self->SelectEventIds())
            if (const auto* event = BattleEffectConfig::Get(static_cast<int32_t>(id)); event && cards.size() < Most)
                cards.push_back(event);
    SetShow(m_NoCards, cards.empty());
    FillItems<VarnokGameCardUIItem>(
        m_CardSelet, cards, [this](VarnokGameCardUIItem& card, const BattleEffectConfig* event) {
            ClickOnceSeen(*this, {card.m_selectbutton}, [this, event] { SelectEvent(*event); });
        });
    FillItems<VarnokBattleHeadUIItem>(m_HeadPanel, TeamPlayerData::All());
    AddClick(m_RandomBtn, [this] { ChooseTarget(0); });
    AddClick(m_Confirm, [this] { return Confirm(); });

    // Shared, because the timer counts it down while the display reads it. It is for show only: it
    // stops at 00 on screen and neither closes the form nor sends anything.
    const auto left = std::make_shared<int32_t>(ParamConfig::GetInt(ParamId::RoyaleEventSeconds));
    const auto show = [this, left] { SetText(m_time, Engine::Format("{0:D2}", std::max(*left, 0))); };
    Every(1, Clock::Real, [left, show] {
        --*left;
        show();
    });
    show();
    UIFormBase::OnInit(userdata);
    // No card has been picked at this point, so OnClose sends nothing.
    if (RoyaleMatch::Now == RoyaleMatch::Step::Over) Close();  // while this was loading
}

void VarnokChooseCardUIForm::SelectEvent(const BattleEffectConfig& event) {
    // The first card is final. A second pass would add every open head to m_Marks again.
    if (m_Event) return;
    m_Event = &event;
    SetShow(m_CardStage, false);
    SetShow(m_HeadPanel, false);
    ShowPart(m_ChoosePanel);
    SetText(m_EventName, event.Names());
    FillItems<VarnokEffectHeadUIItem>(m_SelectHead, TeamPlayerData::All(),
                                      [this, &event](VarnokEffectHeadUIItem& head, const TeamPlayerData& player) {
                                          // A locked head gets neither mark nor click, so
                                          // ChooseTarget only ever hears 0 or a role that passed
                                          // MayGet.
                                          const bool may = head.MayGet(event);
                                          SetShow(head.m_lock, !may);
                                          if (!may) return;
                                          m_Marks.emplace_back(player.Role(), head.m_choose.Get());
                                          AddClick(head.m_head, [this, role = player.Role()] { ChooseTarget(role); });
                                      });
}

// Role 0 lights the random frame and puts out the marks of the heads. It is also the starting
// value, so confirming without a click on any head leaves the target to luck.
void VarnokChooseCardUIForm::ChooseTarget(uint64_t role) {
    if (m_IsSent) return;
    mCurrentSelectTargetRoleID = role;
    SetShow(m_RandomFrame, role == 0);
    for (const auto& [whose, mark] : m_Marks) SetShow(mark, whose == role);
}

static Msg::C2SChickenSelectEvent Throw(const BattleEffectConfig& event, uint64_t target) {
    Msg::C2SChickenSelectEvent request;
    request.SetEventId(static_cast<uint32_t>(event.id));
    request.SetTargetRoleId(target);
    return request;
}

Engine::Task<> VarnokChooseCardUIForm::Confirm() {
    if (!m_Event || m_IsSent) co_return;
    // Set before the wait, so that a second click, a change of target or OnClose cannot act on the
    // same choice meanwhile.
    m_IsSent = true;  // also when the time ends before the answer is here
    const auto request = Throw(*m_Event, mCurrentSelectTargetRoleID);
    const auto reply = co_await Ask(request);
    const bool accepted = reply && !VKTools::GetErrorMessageByErrorId(reply->ErrorId());
    // The match state does not belong to this form, so an accepted reply is taken over even if the
    // form has closed during the wait. Members may be touched only after the check below.
    if (accepted) RoyaleMatch::Take(*reply);
    if (!IsAlive()) co_return;
    // A refusal or a missing reply opens the choice again. The flag must be cleared before
    // ChooseTarget(0), which returns at once while it is set.
    m_IsSent = accepted;
    SetShow(m_Confirm, !accepted);
    SetShow(m_Thrown, accepted);
    if (!accepted) ChooseTarget(0);
}

void VarnokChooseCardUIForm::OnClose(const Value& userdata) {
    // With no event picked the exchange is not even reached; otherwise it marks the choice as sent
    // and sends only if it was not already.
    if (m_Event && !std::exchange(m_IsSent, true)) Send(Throw(*m_Event, mCurrentSelectTargetRoleID));
    UIFormBase::OnClose(userdata);
}

}  // namespace VK_UI
