/*
 * Offers a relic a new refined entry for a price and lets the player accept it. Wash asks the
 * server for a draw and LoadRightRelic shows the relic with the drawn entry beside the present
 * one; Save accepts it, posts RelicWashed and closes the screen. Both wait for the server, so
 * afterwards they find the screen through OpenFor by the relic's id instead of using `this`. An
 * offer left open earlier is taken from the account's relic when the screen opens.
 */
#include "game/Screens/Forge/RelicWashUIForm.h"

#include "game/Account/State/AccountNews.h"
#include "game/Account/Tools/EquipmentTools.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Common/QuestionUIForm.h"
#include "game/Screens/Equipment/Gear.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Tables/Config/Growth/EquipmentConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Messages/C2SRefinedRelic.h"
#include "game/Tables/Messages/Relic.h"

namespace VK_UI {

using namespace VK_Base::Data;

ENGINE_REGISTER(RelicWashUIForm, UIFormBase);

namespace {

// The two steps of one message: Draw asks for a new entry, Accept keeps the one offered.
constexpr uint32_t Draw = 0, Accept = 1;
// An index from 0, so it is the second entry that refining replaces.
constexpr size_t Refined = 1;  // of its entries

Msg::C2SRefinedRelic RequestTo(uint32_t what, const RelicEquipmentInfo& relic) {
    Msg::C2SRefinedRelic request;
    request.SetOnlyId(relic.onlyId);
    request.SetLogicType(what);
    return request;
}

}  // namespace

void RelicWashUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_return, [this] { Close(); });
    m_WashItem->Show(ItemId::RelicDust);
    SetShow(m_Relic2.Get(), false);
    SetShow(m_change, false);
    SetShow(m_allAtt, false);
    mainRelicInfo = userdata.AsOr<std::shared_ptr<Relic>>({});
    // Without a relic only the return button works. The handlers below read mainRelicInfo
    // unchecked, so they are added only after this.
    if (!mainRelicInfo) return;
    m_Relic1->Fill(*mainRelicInfo);
    ShowPrice();
    AddClick(m_ReBtn, [this] { return Wash(); });
    AddClick(m_ReGreyBtn, [] { ShowTips(Language(645)); });
    AddClick(m_Btn, [this] { return Save(); });
    AddClick(m_showAllAtt, [this] { SetShow(m_allAtt, true); });
    AddClick(m_CloseL, [this] { SetShow(m_allAtt, false); });
    for (const auto& [pool, tab] : m_Tabs) AddClick(*tab, [this, pool = pool] { LoadAllAtt(pool); });
    LoadAllAtt(Pool::General);
    // What he has paid for and left still waits.
    const Relic* owned = FindOwned<Relic>(mainRelicInfo->onlyId);
    if (owned && owned->refined) LoadRightRelic(*owned->refined);
}

void RelicWashUIForm::ShowPrice() {
    m_WashItem->Show(ItemId::RelicDust);
    const auto* row = DataConfig::GetConfig<RelicConfig>(mainRelicInfo->id, true);
    const auto price = row ? row->RefiningPrice() : SerializationConfigBase::IntMap();
    const bool canPay = !price.empty() && AccountInfo::GetInstance().CanAfford(price);
    // Shows the amount of the first entry of the price. With no price it reads "x0" and counts as
    // not payable, so the grey button shows.
    SetText(m_number, "x" + std::to_string(price.empty() ? 0 : price.EntryAt(0).second));
    m_number->SetStyle(canPay ? "Button" : "ButtonCost");
    SetShow(m_ReGreyBtn, !canPay);
}

void RelicWashUIForm::LoadAllAtt(Pool pool) {
    // Exactly the mark of the open tab shows; the others are hidden in the same pass.
    for (const auto& [other, mark] : m_Chosen) SetShow(*mark, other == pool);
    const auto* row = DataConfig::GetConfig<RelicConfig>(mainRelicInfo->id, true);
    if (!row) return;
    std::vector<std::string> lines;
    // The names of pools and columns don't match: General reads normalEntry, Rare reads
    // commonEntry and exclusive reads spEntry.
    for (const int32_t id : DataConfig::ParseIntList(pool == Pool::General ? row->normalEntry
                                                     : pool == Pool::Rare  ? row->commonEntry
                                                                           : row->spEntry,
                                                     ',')) {
        const auto* effect = DataConfig::GetConfig<EquipmentEffectConfig>(id);
        if (!effect) continue;
        const auto values = DataConfig::StringArray(effect->att_param);
        const std::string words = Language(effect->des);
        // The second value of att_param goes in for {0}. With fewer than two values the words stay
        // as they are.
        lines.push_back(values.size() > 1 ? Engine::Replace(words, "{0}", values[1]) : words);
    }
    SetText(m_EffectText, Engine::Join(lines, "\n"));
}

// Everything else of it stays.
void RelicWashUIForm::LoadRightRelic(const EquipmentEntry& candidate) {
    // Works on a copy, so mainRelicInfo keeps its present entries until the offer is accepted.
    Relic relic = *mainRelicInfo;
    // Makes room for index 1: a relic with one entry or none gets two, the new ones empty. Longer
    // lists keep their length.
    if (relic.equipmentEntrys.size() <= Refined) relic.equipmentEntrys.resize(Refined + 1);
    relic.equipmentEntrys[Refined] = candidate;
    SetShow(m_Relic2.Get(), true);
    SetShow(m_change, true);
    SetShow(m_Unknown, false);
    m_Relic2->Fill(relic);
    // Measured against the left column, which OnInit has filled before an offer can be shown.
    m_Relic2->Compare(m_Relic1->Score, true);
}

// He may have closed the screen before an answer, and opened it again.
Engine::Ref<RelicWashUIForm> RelicWashUIForm::OpenFor(uint64_t relic) {
    // An open form counts only if it shows this same relic; otherwise the answer would land on
    // another one.
    const auto form = VKUIManager::Get<RelicWashUIForm>();
    return form && form->mainRelicInfo && form->mainRelicInfo->onlyId == relic ? form : Ref<RelicWashUIForm>();
}

Engine::Task<> RelicWashUIForm::Wash() {
    const auto request = RequestTo(Draw, *mainRelicInfo);
    const auto reply = co_await Spend(request);
    // The id comes from the request, which lives in the coroutine, so nothing of `this` is touched
    // after the wait.
    const auto form = OpenFor(request.OnlyId());
    if (!form) co_return;
    // Comes before the reply is checked, so dust and price are up to date after a failed draw too.
    form->ShowPrice();
    if (!reply || !reply->Relic()) co_return;
    const Relic drawn = VKTools::GetRelicEquipmentInfoByNetMess(*reply->Relic());
    if (drawn.refined) form->LoadRightRelic(*drawn.refined);
}

Engine::Task<> RelicWashUIForm::Save() {
    const auto drawing = RequestTo(Draw, *mainRelicInfo);
    // A draw still on its way will replace the offer on the screen, so accepting now could keep
    // another entry than the one he sees.
    if (Varnok::NetworkBytesMessageManager::IsAsked(drawing)) co_return;  // what shows is gone by then
    // Only a lower score needs a question; an equal or better one is accepted at once.
    if (m_Relic2->Score < m_Relic1->Score) {
        const auto asking = QuestionUIForm::Ask(Language("Relic_KeepQuestion"));
        const bool keeps = co_await asking;
        // The screen may have gone while the question was open, and the next line reads
        // mainRelicInfo.
        if (!keeps || !IsAlive()) co_return;
    }
    const auto request = RequestTo(Accept, *mainRelicInfo);
    const auto reply = co_await Spend(request);
    if (!reply || !reply->Relic()) co_return;
    // Built from the server's reply and posted even if the screen is closed by now, so that
    // listeners get the relic as it was saved.
    AI::TriggerBus::PostTrigger(RelicWashed,
                                std::make_shared<Relic>(VKTools::GetRelicEquipmentInfoByNetMess(*reply->Relic())));
    if (const auto form = OpenFor(request.OnlyId())) form->Close();
}

}  // namespace VK_UI
