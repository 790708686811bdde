/*
 * Lets the player trade sets of four like relics for new ones and shows what came of it. LoadRelic
 * sorts the relics that can be used into kinds, chooses whole sets in advance and makes the tiles.
 * From then on the choice lives in synthesisSelectedDict, which SynthesisChanged edits and
 * ShowSets measures to decide if the button may show. DoSynthesis sends the chosen ids and passes
 * the relics of the reply to the result form.
 */
#include "game/Screens/Forge/RelicSynthesisUIForm.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/AccountNews.h"
#include "game/Account/Tools/EquipmentTools.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Tables/Messages/C2SSynthesisRelic.h"
#include "game/Tables/Messages/Item.h"

namespace VK_UI {

using namespace VK_Base::Data;

ENGINE_REGISTER(RelicSynthesisUIForm, UIFormBase);
ENGINE_REGISTER(RelicSynthesisResultUIForm, UIFormBase);

void RelicSynthesisUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_CloseL, [this] { Close(); });
    AddClick(m_goBtn, [this] { return DoSynthesis(); });
    // Listening starts before the tiles exist, so no pick is missed. The second value says if the
    // relic is now selected.
    Hear(RelicPicked, [this](const auto& picked) { SynthesisChanged(picked.first, picked.second); });
    LoadRelic();
}

void RelicSynthesisUIForm::LoadRelic() {
    const auto& account = AccountInfo::GetInstance();
    const auto isWorn = [&](uint64_t onlyId) {
        return std::ranges::any_of(account.accountHeroInfos, [&](const HeroInfo& hero) {
            return std::ranges::count(hero.relicEquips, onlyId) > 0;
        });
    };
    std::map<Kind, std::vector<Relic>> kinds;
    std::vector<std::pair<Relic, Kind>> relics;
    for (const RelicEquipmentInfo& relic : account.accountRelicEquipmentInfos) {
        const auto* row = DataConfig::GetConfig<RelicConfig>(relic.id);
        // Left out are relics without a config row, those above Legend and those that some hero
        // wears. The rest are copied, so the tiles don't depend on the account's own list.
        if (row && row->rank <= ::Rank::Legend && !isWorn(relic.onlyId))
            relics.emplace_back(std::make_shared<RelicEquipmentInfo>(relic), Kind(row->equipment, row->rank));
    }
    // New ones first, then the best.
    std::ranges::stable_sort(relics, {}, [](const auto& one) {
        // False sorts before true, hence the negated flag, and the negated score puts high ones
        // first. Equal ones are ordered by part, and the stable sort keeps the account's order
        // after that.
        return std::tuple(!one.first->isNewGet, -one.first->score, one.second.first);
    });
    for (const auto& [relic, kind] : relics) kinds[kind].push_back(relic);
    // A kind with fewer than four can't make a set, so its relics get no tile.
    std::erase_if(relics, [&](const auto& one) { return kinds[one.second].size() < SetSize; });
    // The worst are chosen: the best stay when not all fit into sets.
    size_t left = 1000;  // that the server takes at once
    for (auto& [kind, all] : kinds) {
        // Sorts only the list of this kind, lowest score first; the order of the tiles stays that
        // of `relics`.
        std::ranges::stable_sort(all, {}, [](const Relic& relic) { return relic->score; });
        auto& chosen = synthesisSelectedDict[kind];
        // Dividing and multiplying by SetSize rounds down to whole sets: of 11 relics the 8 lowest
        // are chosen. If 600 are taken from one kind, 400 remain for the next, even if it has 500.
        for (size_t i = 0; i < std::min(all.size(), left) / SetSize * SetSize; ++i) chosen.push_back(all[i]->onlyId);
        left -= chosen.size();
    }

    std::vector<RewardItemDetail> tiles;
    for (const auto& [relic, kind] : relics) {
        RewardItemDetail& tile = tiles.emplace_back();
        tile.id = relic->id;
        tile.relicEquipmentInfo = relic;
        tile.hideNum = tile.IsRelicSynthesis = true;
        // Set for the relics that the choice above has left out.
        tile.BanRelicSynthesis = !std::ranges::count(synthesisSelectedDict[kind], relic->onlyId);
    }
    SetShow(m_none, tiles.empty());
    FillItems<RewardItem>(m_detai_content, tiles);
    ShowSets();
}

// Removing the id first keeps it from being listed twice if the same pick is reported again. A
// relic of a kind that LoadRelic hasn't entered is ignored.
void RelicSynthesisUIForm::SynthesisChanged(const Relic& relic, bool selected) {
    const auto* row = DataConfig::GetConfig<RelicConfig>(relic->id);
    const auto kind = row ? synthesisSelectedDict.find({row->equipment, row->rank}) : synthesisSelectedDict.end();
    if (kind == synthesisSelectedDict.end()) return;
    std::erase(kind->second, relic->onlyId);
    if (selected) kind->second.push_back(relic->onlyId);
    ShowSets();
}

void RelicSynthesisUIForm::ShowSets() {
    size_t sets = 0;
    bool isWhole = true;
    for (const auto& [kind, chosen] : synthesisSelectedDict) {
        // Counted for each kind alone, since relics of different kinds don't make a set. With 8 of
        // one and 5 of another there are 3 sets, but the odd relic keeps the button grey.
        sets += chosen.size() / SetSize;
        isWhole &= chosen.size() % SetSize == 0;
    }
    const bool canGo = isWhole && sets > 0;
    SetShow(m_goBtn, canGo);
    SetShow(m_goBtngrey, !canGo);
    SetText(m_Sets, "x" + std::to_string(sets));
}

Engine::Task<> RelicSynthesisUIForm::DoSynthesis() {
    Msg::C2SSynthesisRelic request;
    // Only the ids go out, kind after kind, in one flat list. They are read before the wait, as
    // the form may not outlive it.
    for (const auto& [kind, chosen] : synthesisSelectedDict)
        request.OnlyIds().insert(request.OnlyIds().end(), chosen.begin(), chosen.end());
    const auto reply = co_await Spend(request);
    if (!reply) co_return;
    // Posted before looking for the screen, so that others hear of the change even if it has been
    // closed.
    AI::TriggerBus::PostTrigger(HeroesChanged);
    // He may have closed this screen meanwhile, and opened it again.
    const auto form = VKUIManager::Get<RelicSynthesisUIForm>();
    if (!form) co_return;
    RelicSynthesisResultUIForm::Relics relics;
    for (const auto& item : reply->Relic())
        if (item->Relic()) relics.push_back(VKTools::GetRelicEquipmentInfoByNetMess(*item->Relic()));
    // The result gets its own list of relics and opens before this form closes, so it doesn't
    // depend on it.
    VKUIManager::Open<RelicSynthesisResultUIForm>(UIScene::OutSide, relics);
    form->Close();
}

void RelicSynthesisResultUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_CloseL, [this] { Close(); });
    AddClick(m_goBtn, [this] { Close(); });
    std::vector<RewardItemDetail> tiles;
    // Opened with anything but a list of relics, it shows no tiles.
    for (const RelicEquipmentInfo& relic : userdata.AsOr<Relics>({})) {
        RewardItemDetail& tile = tiles.emplace_back();
        tile.id = relic.id;
        tile.relicEquipmentInfo = std::make_shared<RelicEquipmentInfo>(relic);
        tile.hideNum = true;
    }
    FillItems<RewardItem>(m_detai_content, tiles);
}

}  // namespace VK_UI
