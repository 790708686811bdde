/*
 * Keeps the player's defence plans in mFangShou while he edits them and sends them to the server
 * together. OnInit fills the slots from the saved line-ups, LoadKuangInfo puts the chosen slot
 * into the editor, and Changed writes his edits back into it, so he can switch plans without
 * saving. SaveKuangInfo sends the chosen plan ahead of the others, since the front of the list is
 * the one that defends. IsSave decides whether ClosePanel leaves at once or asks first.
 */
#include "game/Screens/Arena/ArenaFangShouUIForm.h"

#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Arena/ArenaMainUIForm.h"
#include "game/Tables/Config/Ranks/ArenaConfig.h"
#include "game/Tables/Messages/ArenaLineupInfo.h"
#include "game/Tables/Messages/C2SAreaSetLineup.h"
#include "game/Tables/Messages/S2CApplyAreaInfo.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"

namespace VK_UI {

using Arena = ArenaMainUIFormState;

ENGINE_REGISTER(ArenaFangShouUIForm, UIFormBase);

void ArenaFangShouUIForm::OnInit(const Value& userdata) {
    ArenaEditor::OnInit(userdata);
    AddClick(m_back, [this] { ClosePanel(); });
    AddClick(m_Battle, [this] { return SaveKuangInfo(); });
    AddClick(m_LButton, [this] { SetShow(m_tips, false); });
    AddClick(m_RButton, [this] { Leave(); });
    FillItems<ArenaJiBanUIItem>(m_Bonds, ArenaJiBanUIItem::All());
    size_t first = 0;
    if (Arena::mS2CApplyAreaInfo)
        for (const auto& saved : Arena::mS2CApplyAreaInfo->DefendLineups())
            for (size_t plan = 0; plan < Plans; ++plan) {
                // The name on the tab is the key, so a saved line-up finds its slot whatever its
                // position in the list.
                if (NameOf(plan) != saved->Name()) continue;
                mFangShou[plan] = ArenaLineup::From(saved->HeroAndSoldierIds());
                // Compares pointers, not contents: the tab of the defending line-up opens first,
                // or tab 0 if none matches.
                if (saved == Arena::mS2CApplyAreaInfo->DefendLineups().front()) first = plan;
            }
    m_plans.Begin([this](size_t plan) { LoadKuangInfo(plan); }, first);
}

void ArenaFangShouUIForm::LoadKuangInfo(size_t plan) {
    Load(mFangShou[plan]);
    const auto* arena = Arena::mS2CApplyAreaInfo.get();
    for (size_t i = 0; i < Plans; ++i)
        SetShow(m_Defends[static_cast<int>(i) + 1],
                arena && !arena->DefendLineups().empty() && arena->DefendLineups().front()->Name() == NameOf(i));
}

void ArenaFangShouUIForm::Changed() {
    mFangShou[m_plans.Chosen()] = Lineup();
    IsSave = false;
}

Engine::Task<> ArenaFangShouUIForm::SaveKuangInfo() {
    if (Lineup() == ArenaLineup::Units{}) {
        ShowTips(Language("Arena_Nobody"));
        co_return;
    }
    Msg::C2SAreaSetLineup request;
    request.SetIsAttack(false);
    const auto add = [&](size_t plan) {
        const auto& units = mFangShou[plan];
        // An empty plan isn't sent, so the request can hold fewer line-ups than there are tabs.
        if (units == ArenaLineup::Units{}) return;
        const auto& saved = request.Lineups().emplace_back(std::make_shared<Msg::ArenaLineupInfo>());
        saved->SetName(NameOf(plan));
        saved->HeroAndSoldierIds().assign(units.begin(), units.end());
        saved->SetFight(ArenaTools::PowerOf(units));
        for (const SkillConfig* skill : ArenaTools::HelpOf(units))
            saved->SkillIds().push_back(static_cast<uint32_t>(skill->id));
    };
    add(m_plans.Chosen());  // the first one defends
    for (size_t plan = 0; plan < Plans; ++plan)
        if (plan != m_plans.Chosen()) add(plan);
    const auto sent = mFangShou;
    const auto reply = co_await Ask(request);
    if (!reply) co_return;
    // Comes before the check for IsAlive, because this state outlives the form: the saved plans
    // must be known even if he has closed it meanwhile.
    if (Arena::mS2CApplyAreaInfo) Arena::mS2CApplyAreaInfo->DefendLineups() = reply->Lineups();
    if (!IsAlive()) co_return;
    ShowTips(Language("配置成功"));
    IsSave = mFangShou == sent;  // he may have gone on
    LoadKuangInfo(m_plans.Chosen());
}

void ArenaFangShouUIForm::ClosePanel() {
    if (IsSave) return Leave();
    SetShow(m_tips, true);
}
void ArenaFangShouUIForm::Leave() {
    Close();
    if (const auto hub = VKUIManager::Get<ArenaMainUIForm>()) hub->UniversalData();
}

}  // namespace VK_UI
