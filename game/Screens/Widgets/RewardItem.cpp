/*
 * Fills one cell from the value it is opened with. OnInit picks the Show overload by the boxed
 * type, or for a row with a count fills the picture itself. FactsOf turns an id into a kind, a
 * picture and a quality; a RewardItemDetail then branches by kind, with equipment and relics going
 * to methods of their own. ShowPicture comes first on each path, and the tap is set last or nearly
 * so. In this code only a RewardItemDetail sets currentId, which Select needs later.
 */
#include "game/Screens/Widgets/RewardItem.h"

#include "game/Account/State/AccountNews.h"
#include "game/Account/Tools/EquipmentTools.h"
#include "game/Framework/LOG.h"
#include "game/Screens/Common/ItemDesUIItem.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Screens/Tools/RowValue.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Growth/EquipmentConfig.h"

namespace VK_UI {
namespace {

using namespace VK_Base::Data;
using Kind = VKTools::RewardFacts::Kind;
using EquipmentRef = std::shared_ptr<EquipmentInfo>;
using RelicRef = std::shared_ptr<RelicEquipmentInfo>;

// The hero screen compares pieces with what its hero wears.
bool IsHeroScreenOpen() {
    return VKUIManager::IsOpen("HeroUIform");
}

// What a tap on a piece opens: alone, or with the hero who may wear it.
template <class Piece>
void Describe(const Piece& piece) {
    // The hero screen is looked up at the time of the tap, not when the cell was filled. The form
    // gets either the bare pointer or a pair of piece and hero, so it has to tell the two types
    // apart.
    VKUIManager::Open("EquipmentUIItem", UIScene::UIItem,
                      IsHeroScreenOpen() ? Engine::Value(std::pair(piece, CurrentHero())) : Engine::Value(piece));
}

}  // namespace

ENGINE_REGISTER(RewardItem, UIFormBase);

// The try spans the whole body, so the throw in ShowPicture ends here as a log entry, and the cell
// keeps what was set before it. Tap actions run later and are not covered.
void RewardItem::OnInit(const Value& userdata) try {
    UIFormBase::OnInit(userdata);
    if (const auto* detail = userdata.TryGet<RewardItemDetail>()) {
        Show(RewardItemDetail(*detail));
    } else if (const auto* sold = userdata.TryGet<AuctionSelfItem>()) {
        Show(*sold);
    } else if (const auto* item = userdata.TryGet<ItemAndCount>()) {
        CurrentItemconfig = RowIn<ItemConfig>(item->first);
        // Without a row the cell stays as its template has it. This opening sets neither currentId
        // nor a tap.
        if (!CurrentItemconfig) return;
        ShowPicture(VKTools::FactsOf(CurrentItemconfig->id));
        SetText(m_Num, std::to_string(item->second));
    }
} catch (const std::exception& error) {
    LOG::logError(std::string("ui exp : ") + error.what());
}

void RewardItem::OnTap(Call action) {
    AddClick(RareButton, std::move(action));
}

void RewardItem::ShowPicture(const VKTools::RewardFacts& facts) {
    // Show(RewardItemDetail) leaves early on Kind::None, but the other two openings come straight
    // here with whatever FactsOf gave.
    if (!facts.Row) throw std::runtime_error("a reward without a row");
    SetSprite(m_Icon, facts.Picture);
    m_Rare->SetSprite(VKTools::GetRankByItemRank(facts.Quality));
    if (facts.Quality == Rank::Myth && facts.Is != Kind::Hero && facts.Is != Kind::Soldier) SetShow(m_Myth, true);
}

void RewardItem::ShowLevel(const EquipmentInfo& equipment) {
    SetShow(m_leveltext, true);
    SetText(m_level, std::to_string(equipment.level));
    SetShow(m_New, equipment.isNewGet);
}

// The marks are set before the kind is known, so they hold even for an id of Kind::None, which
// gets no picture and no tap. ShowEquipment may still turn m_CantUse on afterwards.
void RewardItem::Show(const RewardItemDetail& detail) {
    SetShow(m_Num, !detail.hideNum);
    SetShow(m_isMustGet, detail.isMustGet);
    SetShow(m_isprobabilityGet, detail.isprobabilityGet);
    SetShow(m_AlreadyGet, detail.alreadyGet);
    SetShow(m_First, detail.firstReward);
    SetShow(m_CantUse, detail.cantUse);
    currentId = detail.id;

    const VKTools::RewardFacts facts = VKTools::FactsOf(detail.id);
    if (facts.Is == Kind::None) return;
    ShowPicture(facts);
    // Equipment and relics leave here with their picture set, but before any name or count is
    // written.
    if (facts.Is == Kind::Equipment) return ShowEquipment(detail);
    if (facts.Is == Kind::Relic) return ShowRelic(detail);

    const bool isHero = facts.Is == Kind::Hero, isSoldier = facts.Is == Kind::Soldier, isItem = facts.Is == Kind::Item;
    const std::string name = facts.Row->Names();
    SetText(m_desText, isItem ? Engine::Format(Language("Reward_Count"), name, detail.num) : name);
    if (isHero || isSoldier) {
        // Heroes and soldiers return before m_Num is written, so their cell gets no count.
        OnTap([row = facts.Described(), form = isHero ? "HeroDesUIForm" : "SoldierDesUIForm"] {
            VKUIManager::Open(form, UIScene::OutSide, row);
        });
        return;
    }
    SetText(m_Num, std::to_string(detail.num));
    const auto describe = [row = facts.Described()] { VKUIManager::Open<ItemDesUIItem>(UIScene::UIItem, row); };
    OnTap(describe);
    // m_AlreadyGet is a button of its own below m_Rare, so items give it the same action as the
    // picture.
    if (isItem) AddClick(m_AlreadyGet, describe);
}

void RewardItem::ShowEquipment(const RewardItemDetail& detail) {
    const EquipmentRef piece = detail.equipmentInfo;
    // Without its piece the cell keeps the picture from ShowPicture, but gets no level and no tap.
    if (!piece) {
        LOG::logError("No set equipmentInfo : " + std::to_string(detail.id));
        return;
    }
    if (IsHeroScreenOpen()) {
        SetShow(m_red, VKTools::CanEquipmentAndEmpty(*piece, CurrentHero()));
        if (const auto* worn = VKTools::WornInPlaceOf(*piece, CurrentHero()))
            SetShow(m_HighPoint, piece->score > worn->score);
        // This must come after the comparison of scores: a piece with 120 points against a worn
        // one with 100 has just got m_HighPoint, and loses it again if the hero can't wear it.
        if (!VKTools::CanEquipment(*piece, CurrentHero())) {
            SetShow(m_HighPoint, false);
            SetShow(m_CantUse, true);
        }
    }
    ShowLevel(*piece);
    OnTap([piece] { Describe(piece); });
}

void RewardItem::ShowRelic(const RewardItemDetail& detail) {
    const RelicRef relic = detail.relicEquipmentInfo;
    if (!relic) {
        LOG::logError("No set relicInfo : " + std::to_string(detail.id));
        return;
    }
    ShowRelicEntry(*relic);
    if (IsHeroScreenOpen()) {
        SetShow(m_red, VKTools::CheckRelicRed(*relic, CurrentHero()));
        const auto* worn = VKTools::WornInPlaceOf(*relic, CurrentHero());
        // Only a strictly higher score counts: 80 against 80 shows nothing, and neither does an
        // empty place.
        SetShow(m_HighPoint, worn && relic->score > worn->score);
    }
    SetShow(m_leveltext, false);

    // A cell for choosing returns from this branch, so it neither describes its relic nor listens
    // to RelicWashed.
    if (detail.IsRelicSynthesis) {
        const auto choose = [this, relic](bool chosen) {
            SetShow(m_RelicSelected, chosen);
            AI::TriggerBus::PostTrigger(RelicPicked, {relic, chosen});
        };
        // This sets only the starting mark and posts no RelicPicked; a screen that counts chosen
        // relics hears of taps alone.
        SetShow(m_RelicSelected, !detail.BanRelicSynthesis);
        AddClick(RareButton, [choose] { choose(true); });
        // The mark is a button too: a tap on the picture chooses the relic, a tap on the mark
        // leaves it out again.
        AddClick(m_RelicSelected, [choose] { choose(false); });
        return;
    }
    AddClick(RareButton, [relic] { Describe(relic); });
    Hear(RelicWashed, [this, relic](const RelicRef& washed) {
        // The event may concern another relic, perhaps one with the same id, so onlyId decides.
        if (!washed || washed->onlyId != relic->onlyId) return;
        // The relic is shared, so whoever else holds this pointer sees the new score and entries
        // as well.
        relic->score = washed->score;
        relic->equipmentEntrys = washed->equipmentEntrys;
        // Fields not named here take their defaults. hideNum is set because the relic path never
        // writes a number.
        Refill(RewardItemDetail{.id = relic->id, .hideNum = true, .relicEquipmentInfo = relic});
    });
}

void RewardItem::ShowRelicEntry(const RelicEquipmentInfo& relic) {
    const auto sign = VKTools::SignOf(relic);
    if (!sign.Face.empty()) SetSprite(m_spOccPhoto, sign.Face);
    // m_spOcc is the parent of m_spOccPhoto, so hiding it hides the face with it, and an empty
    // address never reaches SetSprite.
    SetShow(m_spOcc, !sign.Face.empty());
    SetShow(m_Imagezx, sign.IsCommon);
}

void RewardItem::Show(const AuctionSelfItem& item) {
    ShowPicture(VKTools::FactsOf(item.id));
    // Equipment shows its level and whether it is new, a relic only the latter, and only things
    // without a piece show a count.
    if (item.equipmentInfo)
        ShowLevel(*item.equipmentInfo);
    else if (item.relicEquipmentInfo)
        SetShow(m_New, item.relicEquipmentInfo->isNewGet);
    else
        SetText(m_Num, std::to_string(item.num));
    // The action holds a copy of the item, and so keeps its equipment or relic alive until the
    // tap.
    const auto describe = [item] { VKUIManager::Open("AuctionDesUIItem", UIScene::UIItem, item); };
    if (item.equipmentInfo || item.relicEquipmentInfo)
        VKTools::AddListener(RareButton, describe);
    else
        OnTap(describe);
}

void RewardItem::Select() {
    // The mark itself is the memory of the first call. Whoever hides m_Selected makes the next
    // call mark again instead of describe.
    if (!m_Selected->Object().IsActiveSelf()) {
        SetShow(m_Selected, true);
        return;
    }
    // The facts are looked up again by id, so equipment is described from them and not from its
    // own piece. Heroes and relics get nothing on the second call.
    const VKTools::RewardFacts facts = VKTools::FactsOf(currentId);
    if (facts.Is == Kind::Soldier)
        VKUIManager::Open("SoldierDesUIForm", UIScene::OutSide, facts.Described());
    else if (facts.Is == Kind::Item || facts.Is == Kind::Equipment)
        VKUIManager::Open<ItemDesUIItem>(UIScene::UIItem, facts.Described());
}

}  // namespace VK_UI
