/*
 * Runs the equipment page and the relic page of a hero from one template: NamesOf gives the node
 * paths, and Gear the rules that differ between the two kinds. ShowHero sets the hero for whom the
 * other methods work, fills his places and lets LoadStorage list what he doesn't wear. WearBest
 * picks one piece for each place and hands them over together, without redrawing the page itself.
 * BagUpUIGroup, opened from the equipment page, pays for a larger bag, updates the account and
 * then posts HeroesChanged.
 */
#include "game/Screens/Heroes/GearPage.h"

#include "game/Account/State/AccountNews.h"
#include "game/Account/Tools/EquipmentTools.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Details/DetailUIForm.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Messages/C2SEquipBagLvUp.h"

namespace VK_UI {
namespace {

using namespace VK_Base::Data;

// The names of the nodes of a page. {0} stands for a part, by its name in `Parts`. Their order is also that in which
// the server is told of the best pieces.
template <class Part>
struct Names {
    // The constructor makes a place and a filter from each entry. A part left out here would have
    // neither, and WearBest would pass it over.
    std::vector<std::pair<Part, std::string>> Parts;
    std::string Place, Filter, AllParts, Storage, Dropdown, Template, CurrentLabel, Count, Score, Best, Attribute;
    DetailUIForm::ShowType Detail;
};

// Has no general body, so a new kind of piece needs its own specialization.
template <class Piece>
const Names<typename Gear<Piece>::Part>& NamesOf();
template <>
const Names<EquipmentPart>& NamesOf<EquipmentInfo>() {
    using enum EquipmentPart;
    // "Weapon" leads to the place "m_WeaponEquipArea" and the filter "m_Template/m_Weapon".
    static const Names<EquipmentPart> names{{{WeaponEquip, "Weapon"},
                                             {RingEquip, "Ring"},
                                             {HandEquip, "Hand"},
                                             {HatEquip, "Hat"},
                                             {ClothesEquip, "Clothes"},
                                             {BeltEquip, "Belt"},
                                             {TrousersEquip, "Trousers"},
                                             {ShoesEquip, "Shoes"}},
                                            "m_{0}EquipArea",
                                            "m_Template/m_{0}",
                                            "m_Template/m_All",
                                            "m_AllEquipScrollView",
                                            "m_DropdownEquip",
                                            "m_Template",
                                            "m_CurrentLabel",
                                            "m_EquipNum",
                                            "m_EquipScore",
                                            "m_EquipAll",
                                            "m_EquipAttribute",
                                            DetailUIForm::ShowType::eEquip};
    return names;
}
template <>
const Names<RelicPart>& NamesOf<RelicEquipmentInfo>() {
    using enum RelicPart;
    // The same fields with another pattern: "guan" leads to "m_guan_Relic" and
    // "m_TemplateRelic/m_guanRelic".
    static const Names<RelicPart> names{{{GuanEquip, "guan"},
                                         {JiaEquip, "jia"},
                                         {WeiEquip, "wei"},
                                         {XinEquip, "xin"},
                                         {YuEquip, "yu"},
                                         {ZhuaEquip, "zhua"}},
                                        "m_{0}_Relic",
                                        "m_TemplateRelic/m_{0}Relic",
                                        "m_TemplateRelic/m_AllRelic",
                                        "m_AllRelicEquipScrollView",
                                        "m_DropdownRelic",
                                        "m_TemplateRelic",
                                        "m_CurrentLabelRelic",
                                        "m_RelicNum",
                                        "m_Relic_Score",
                                        "m_All_Relic",
                                        "m_Relic_Attribute",
                                        DetailUIForm::ShowType::eRelic};
    return names;
}

std::string Put(const std::string& path, const std::string& name) {
    return Engine::Format(path, name);
}

// Empty if the tables have no row for the id. Such a piece is left out of the storage and matches
// no place in WearBest.
template <class Piece>
std::optional<typename Gear<Piece>::Part> PartOf(const Piece& piece) {
    const auto* row = DataConfig::GetConfig<typename Gear<Piece>::Row>(piece.id);
    return row ? std::optional(row->equipment) : std::nullopt;
}

// Tiles without names below them.
constexpr Engine::Vector2 TileSize{132, 132};

// RelicRoom is the limit shown in the relic count. Pieces above BestLevel rank behind the others
// in WearBest, whatever their score.
constexpr int32_t RelicRoom = 200, BestLevel = 10000;

}  // namespace

ENGINE_REGISTER(EquipmentPage, UIFormBase);
ENGINE_REGISTER(RelicPage, UIFormBase);
ENGINE_REGISTER(BagUpUIGroup, UIFormBase);

template <class Piece>
GearPage<Piece>::GearPage()
    : m_Storage(this, NamesOf<Piece>().Storage),
      m_Dropdown(this, NamesOf<Piece>().Dropdown),
      m_Template(this, NamesOf<Piece>().Template),
      m_CurrentLabel(this, NamesOf<Piece>().CurrentLabel),
      m_Count(this, NamesOf<Piece>().Count),
      m_Score(this, NamesOf<Piece>().Score),
      m_Best(this, NamesOf<Piece>().Best),
      m_Attribute(this, NamesOf<Piece>().Attribute) {
    const auto& names = NamesOf<Piece>();
    for (const auto& [part, name] : names.Parts) {
        // Held by pointer, so that the bound nodes keep their addresses while the vector grows.
        m_places.push_back(std::make_unique<Place>(this, part, Put(names.Place, name)));
        m_filters.push_back(std::make_unique<Filter>(this, part, Put(names.Filter, name)));
    }
    // Part::All gets a filter but no place, so the loops over m_places meet real parts alone.
    m_filters.push_back(std::make_unique<Filter>(this, Part::All, names.AllParts));
}

template <class Piece>
void GearPage<Piece>::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    SetShow(m_Template, false);
    // The same button opens and closes the list of parts.
    VKTools::AddListener(m_Dropdown, [this] { SetShow(m_Template, !m_Template->IsActiveSelf()); });
    // The part is copied into the listener, which outlives the loop.
    for (const auto& filter : m_filters)
        VKTools::AddListener(filter->Choose, [this, part = filter->Of] { LoadStorage(part); });
    VKTools::AddListener(m_Best, [this] { return WearBest(); });
    VKTools::AddListener(m_Attribute,
                         [] { VKUIManager::Open<DetailUIForm>(UIScene::OutSide, NamesOf<Piece>().Detail); });
}

template <class Piece>
void GearPage<Piece>::ShowHero(int32_t heroId) {
    m_hero = heroId;
    const auto worn = WornBy<Piece>(heroId);
    for (const auto& place : m_places) {
        // The value of the part is the index into the worn list. A list too short for it, or an id
        // that he doesn't own, leaves the place empty.
        const auto at = static_cast<size_t>(place->Of);
        std::vector<uint64_t> here;
        if (at < worn.size() && FindOwned<Piece>(worn[at])) here.push_back(worn[at]);
        // An empty list is passed on too, so that the place doesn't keep the piece of the hero
        // shown before.
        ShowTiles(place->Node, std::move(here));
    }
    // Rounded to the nearest whole number: 1234.5 becomes 1235.
    SetText(m_Score, std::to_string(std::llround(WornScore<Piece>(heroId))));
    // A change of hero also resets the filter to all parts.
    LoadStorage(Part::All);
}

template <class Piece>
void GearPage<Piece>::LoadStorage(Part part) {
    using Kind = Gear<Piece>;
    // Choosing a part closes the list it was chosen from.
    SetShow(m_Template, false);
    SetText(m_CurrentLabel, part == Part::All ? Language(TextId::AllParts) : Kind::PartName(part));

    // New ones first; then equipment that fills an empty place, and what he can wear; then by points.
    struct Tile {
        // Compared from left to right, with smaller first. As false comes before true, the wishes
        // are stored negated, and so is the score: a new piece with 100 points stands before an
        // old one with 900.
        std::tuple<bool, bool, bool, double, int32_t> Rank;
        uint64_t OnlyId;
    };
    const auto worn = WornBy<Piece>(m_hero);
    std::vector<Tile> tiles;
    for (const Piece& piece : Kind::Owned()) {
        const auto its = PartOf(piece);
        // Leaves out pieces without a row, those of another part and those this hero wears.
        if (!its || (part != Part::All && *its != part) || std::ranges::count(worn, piece.onlyId)) continue;
        const auto place = static_cast<int32_t>(*its);
        // Relics have no use for the two middle flags, so these are equal for all of them. At the
        // same score the part with the higher value comes first, as it is negated; for equipment
        // it is the lower one.
        if constexpr (Kind::IsRelic)
            tiles.push_back({{!piece.isNewGet, false, false, -piece.score, -place}, piece.onlyId});
        else
            tiles.push_back({{!piece.isNewGet, !Kind::FillsEmptyPlace(piece, m_hero), !Kind::CanWear(piece, m_hero),
                              -piece.score, place},
                             piece.onlyId});
    }
    // Pieces equal in the whole rank keep their order from Owned().
    std::ranges::stable_sort(tiles, {}, &Tile::Rank);
    std::vector<uint64_t> onlyIds;
    for (const Tile& tile : tiles) onlyIds.push_back(tile.OnlyId);
    ShowTiles(&m_Storage->Content()->Object(), std::move(onlyIds));
    ShowCount();
}

template <class Piece>
void GearPage<Piece>::ShowTiles(const Ref<SceneObject>& list, std::vector<uint64_t> onlyIds) {
    const auto make = [this, list](uint64_t onlyId) {
        RewardItemDetail detail{.hideNum = true};
        // Looked up again by id when the tile is made. The tile gets its own copy of the piece, so
        // it doesn't point into the account's list, which may change while the tile is shown. An
        // id no longer owned gives a tile without a piece.
        if (const Piece* piece = FindOwned<Piece>(onlyId)) {
            detail.id = piece->id;
            if constexpr (Gear<Piece>::IsRelic)
                detail.relicEquipmentInfo = std::make_shared<Piece>(*piece);
            else
                detail.equipmentInfo = std::make_shared<Piece>(*piece);
        }
        return AddItem<RewardItem>(list, "UIItem/RewardItem", std::move(detail));
    };
    Engine::FillList(this, list, std::move(onlyIds), make,
                     [](RewardItem& tile, uint64_t) { Engine::Rectangle::Of(tile.Object())->SetSize(TileSize); });
}

template <class Piece>
Engine::Task<> GearPage<Piece>::WearBest() {
    std::vector<uint64_t> best;
    // Of two that are equal he keeps what he wears.
    const auto rank = [worn = WornBy<Piece>(m_hero)](const Piece& piece) {
        // Level within the limit first, then score, then whether he wears it. Of two with 500
        // points the worn one has (true, 500, 1) and beats (true, 500, 0).
        return std::tuple(piece.level <= BestLevel, piece.score, std::ranges::count(worn, piece.onlyId));
    };
    for (const auto& place : m_places) {
        const Piece* chosen = nullptr;
        // The pointer goes into the owned list, so just the id is kept from it, before the
        // coroutine waits. On a full tie the strict comparison keeps the piece found first.
        for (const Piece& piece : Gear<Piece>::Owned())
            if (PartOf(piece) == place->Of && Gear<Piece>::CanWear(piece, m_hero)
                && (!chosen || rank(piece) > rank(*chosen)))
                chosen = &piece;
        if (chosen) best.push_back(chosen->onlyId);
    }
    // Reached when he can wear nothing he owns in any of the places; then nothing is sent.
    if (best.empty()) co_return ShowTips(Language(51));
    const auto wearing = Gear<Piece>::Wear(std::move(best), m_hero);
    co_await wearing;
}

// The bodies of the template are in this file, so both kinds must be instantiated here for others
// to link against them.
template class GearPage<EquipmentInfo>;
template class GearPage<RelicEquipmentInfo>;

// --- Equipment

namespace {

int32_t BagLevel() {
    const auto& role = AccountInfo::GetInstance().accountRoleInfo;
    // Counts as level 0 while there is no role info.
    return role ? role->equipBagLv : 0;
}
const BagConfig* NextBag() {
    // Null when the table has no row for the next level, which the callers take as a bag that
    // can't grow: at level 3 it asks for row 4.
    return DataConfig::GetConfig<BagConfig>(BagLevel() + 1, false);
}

}  // namespace

void EquipmentPage::OnInit(const Value& userdata) {
    GearPage::OnInit(userdata);
    VKTools::AddListener(m_SellAll, [] { VKUIManager::Open("EquipSaleUIItem", UIScene::UIItem); });
    VKTools::AddListener(m_Expansion, [this] {
        // The group lies elsewhere under the parent, so it is searched for from there at each
        // click. If there is none, he gets the same tip as with a bag that can't grow.
        const auto group =
            m_Parent ? m_Parent->Object().GetComponentInChildren<BagUpUIGroup>(true) : Ref<BagUpUIGroup>();
        NextBag() && group ? group->Open() : ShowTips(Language(61));
    });
}

std::string EquipmentPage::CountText() const {
    return std::to_string(Gear<EquipmentInfo>::Owned().size()) + "/"
           + std::to_string(VKTools::GetEquipmentBagSize(BagLevel()));
}

void BagUpUIGroup::Open() {
    const BagConfig* next = NextBag();
    // Asked again here because Enlarge calls this too, when the level has changed since the window
    // was opened.
    if (!next) return;
    SetShow(&Object(), true);
    SetText(m_CurrentNum, std::to_string(VKTools::GetEquipmentBagSize(BagLevel())));
    SetText(m_NextLevelNum, std::to_string(VKTools::GetEquipmentBagSize(next->id)));
    // A price without diamonds shows as "x0".
    const int32_t* diamonds = next->item.Find(ItemId::Diamonds);
    SetText(m_Price, "x" + std::to_string(diamonds ? *diamonds : 0));
    VKTools::AddListener(m_Cancel, [this] { SetShow(&Object(), false); });
    // Keeps the row whose price is shown, so that Enlarge can tell whether it is still the next
    // one.
    VKTools::AddListener(m_UpGrade, [this, next] { return Enlarge(*next); });
}

Engine::Task<> BagUpUIGroup::Enlarge(const BagConfig& next) {
    if (!AccountInfo::GetInstance().CanAfford(next.item)) co_return VKTools::ShowMaterialNotEnoughUI();
    // Compares the addresses of table rows. If the window shows row 4 and the bag has reached
    // level 4 meanwhile, the next is row 5: the window is filled anew and nothing is spent.
    if (&next != NextBag()) co_return Open();  // he has it since he was here before
    // Carries no level; the new one comes from the reply. As a local of the coroutine it lives
    // until the reply is there.
    const Msg::C2SEquipBagLvUp request;
    const auto reply = co_await Spend(request);
    // Without a reply the account stays unchanged and the window open, so he can try again.
    if (!reply) co_return;
    AccountInfo::GetInstance().UpGradeBag(static_cast<int32_t>(reply->Lv()));
    // After the account is updated, so that listeners read the new level.
    AI::TriggerBus::PostTrigger(HeroesChanged);
    ShowTips(Language("提升成功"));
    // The window may be gone by the time the reply comes. The account is updated before this check
    // because it doesn't depend on the window.
    if (IsAlive()) SetShow(&Object(), false);
}

// --- Relics

void RelicPage::OnInit(const Value& userdata) {
    GearPage::OnInit(userdata);
    AddClick(m_FusionAllRelic, [] { VKUIManager::Open("RelicSynthesisUIForm", UIScene::OutSide); });
}

std::string RelicPage::CountText() const {
    // Unlike the equipment bag the limit is fixed: 35 relics show as "35/200".
    return std::to_string(Gear<RelicEquipmentInfo>::Owned().size()) + "/" + std::to_string(RelicRoom);
}

}  // namespace VK_UI
