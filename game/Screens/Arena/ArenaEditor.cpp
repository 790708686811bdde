/*
 * Runs the editing of an arena line-up: its places, the cards of the player's heroes and soldiers,
 * the summary and the bonds. ArenaEditor keeps the line-up in m_units, with 0 for an empty place.
 * Drags reach it from a DragItemComponent on a card or a place, through Lift, Follow and Drop.
 * Player edits end in Change, which stores the new line-up, redraws it, tells the derived screen
 * by Changed and then announces new bonds. Load stores and redraws only. OnInit has to fill the
 * dropdowns before the cards are loaded, since their choice filters the soldiers.
 */
#include "game/Screens/Arena/ArenaEditor.h"

#include <numeric>

#include "engine/UI/Canvas.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Screens/Details/SkillDesUIForm.h"
#include "game/Screens/Tools/OnceSeen.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Tables/Config/ArenaIds.h"
#include "game/Tables/Config/IdRanges.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Ranks/ArenaConfig.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"

namespace VK_UI {

using Engine::PointerEvent, Engine::Rectangle;
using VK_Base::Occupation, VK_Base::Data::AccountInfo;

ENGINE_REGISTER(DragItemComponent, Engine::Component);
ENGINE_REGISTER(KuangComponent, UIFormBase);
ENGINE_REGISTER(ArenaJiBanUIItem, UIFormBase);
ENGINE_REGISTER(ArenaJiBanUpUIItem, UIFormBase);
ENGINE_REGISTER(ArenaSummary, UIFormBase);
ENGINE_REGISTER(ArenaDetail, UIFormBase);

namespace {

// The order matters: the dropdown of ranks lists them like this after its first entry, and
// LoadChoosePage turns its index back into a rank by it.
constexpr Rank Ranks[] = {Rank::Legend, Rank::Epic, Rank::Rare};  // that a line-up counts

// Whatever isn't in the range of heroes is looked up as a soldier. Without a row the result is an
// empty string.
std::string PictureOf(int32_t unit) {
    if (IdRanges::Heroes.Has(unit)) {
        const auto* hero = DataConfig::Get<HeroDataConfig>().Find(unit, false);
        return hero ? hero->picture_Q : std::string();
    }
    const auto* soldier = DataConfig::Get<SoldierDataConfig>().Find(unit, false);
    return soldier ? soldier->spriteQShow : std::string();
}

}  // namespace

// --- Dragging

void DragItemComponent::Lift(const PointerEvent& event) {
    Editor->Lift(Unit, event);
}
void DragItemComponent::Follow(const PointerEvent& event) {
    // ReleaseReferences empties Editor; an event that comes after it is ignored here.
    if (Editor) Editor->Follow(event);
}
void DragItemComponent::Drop(const PointerEvent& event) {
    if (Editor) Editor->Drop(*this, event);
}
void DragItemComponent::ReleaseReferences() {
    Editor = {};
    ForgetList();
    Component::ReleaseReferences();
}

// --- A place

void KuangComponent::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    // Userdata without a number gives place 0.
    mKuangId = userdata.AsOr<size_t>(0);
    Show(0);
}

// Takes 0 too: an id outside both ranges, or one without a row, shows the empty place.
void KuangComponent::Show(int32_t unit) {
    const auto* hero = IdRanges::Heroes.Has(unit) ? DataConfig::Get<HeroDataConfig>().Find(unit, false) : nullptr;
    const auto* soldier =
        IdRanges::Soldiers.Has(unit) ? DataConfig::Get<SoldierDataConfig>().Find(unit, false) : nullptr;
    SetShow(rolePic, hero || soldier);
    // The clamp keeps a soldier's style within those from Rare to Legend, whatever rank his row
    // has.
    m_db->SetStyle(hero      ? "CampChampion"
                   : soldier ? "Camp" + std::string(Engine::ToText(std::clamp(soldier->rank, Rank::Rare, Rank::Legend)))
                             : "EmptyPlace");
    // The old picture and texts may stay, as they are below rolePic, which is hidden by now.
    if (!hero && !soldier) return;
    IconPic->SetSprite(VKTools::GetCharacterPicByStr(PictureOf(unit)));
    SetText(nameText, hero ? hero->Names() : soldier->Names());
    SetText(num, hero ? "x1" : BackNumByRank(soldier->rank));
}

// Rare and Epic soldiers fill a place as a group, others stand alone. Were SoldiersPerPlace 5, a
// Rare one would show "x5" and a Legend one "x1".
std::string KuangComponent::BackNumByRank(::Rank rank) {
    const bool isGroup = rank == Rank::Rare || rank == Rank::Epic;
    return "x" + std::to_string(isGroup ? ParamConfig::GetInt(ParamId::SoldiersPerPlace) : 1);
}

// --- Bonds

void ArenaJiBanUIItem::ShowIcon(const BondArenaConfig& bond) {
    // Below this id the first pair in the activation is a calling and how many of it are needed: 3
    // with 2 gives the picture of calling 3 and "x2". From this id on, the row names its own icon
    // and no count is shown.
    constexpr int32_t FirstSpecial = 22;
    const auto needs = DataConfig::ParseMap(bond.activation);
    if (bond.id < FirstSpecial)
        m_zyicon->SetSprite(VKTools::GetOcpImg(static_cast<Occupation>(SerializationConfigBase::FirstKey(needs))));
    else
        SetSprite(m_zyicon, "ItemIcon/" + bond.icon);
    const std::string count = std::to_string(SerializationConfigBase::FirstValue(needs));
    SetText(m_zytiaojian, bond.id < FirstSpecial ? "x" + count : "");
    SetShow(m_zytiaojian, bond.id < FirstSpecial);
}

// Gathers the rows of the table into one group for each bond. The rows stay the table's; the
// groups only point to them.
std::vector<ArenaJiBanUIItem::Rows> ArenaJiBanUIItem::All() {
    std::vector<Rows> all;
    for (const auto& bond : DataConfig::Get<BondArenaDataConfig>().values) {
        // Only neighbours are compared, so the levels of a bond must follow each other in the
        // table: names A, A, B give two groups, but A, B, A would give three. The new group gets
        // its row at once, so front() always finds one.
        if (all.empty() || all.back().front()->Name != bond->Name) all.emplace_back();
        all.back().push_back(bond.get());
    }
    return all;
}

// The type of the userdata chooses the form: ArenaJiBanData gives the icon alone, a row adds name
// and description, and Rows puts all levels into one text.
void ArenaJiBanUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* brief = userdata.TryGet<ArenaJiBanData>();
    SetShow(m_zyname, !brief);
    SetShow(m_zydestext, !brief);
    if (brief) return ShowIcon(*brief->Config);
    if (const auto* bond = RowIn<BondArenaConfig>(userdata)) {
        ShowIcon(*bond);
        SetText(m_zyname, bond->Names());
        SetLanguage(m_zydestext, bond->des);
    } else if (const auto* levels = userdata.TryGet<Rows>(); levels && !levels->empty()) {
        const BondArenaConfig& first = *levels->front();
        ShowIcon(first);
        // Has to come after ShowIcon, which shows the count again for lower ids. The levels have
        // different counts, and those go into the text.
        SetShow(m_zytiaojian, false);
        SetText(m_zyname, first.Names());
        // A single level gets an introduction in place of its count. Several begin with nothing,
        // and each is led by its count: 2 and 4 become "2: ...   4: ...".
        std::string words = levels->size() > 1 ? "" : Language(first.id == 22 ? "特立独行描述" : "双重麻烦描述") + " ";
        for (const BondArenaConfig* level : *levels) {
            if (levels->size() > 1)
                words += Engine::Format("{0}{1}: ", words.empty() ? "" : "   ",
                                        SerializationConfigBase::FirstValue(DataConfig::ParseMap(level->activation)));
            words += Language(level->des);
        }
        SetText(m_zydestext, words);
    }
}

void ArenaJiBanUpUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    ClickOnceSeen(*this, {m_db}, [this] { Close(); });
    if (const auto* bond = RowIn<BondArenaConfig>(userdata))
        FillItems<ArenaJiBanUIItem>(m_JiHuo, std::vector<const BondArenaConfig*>{bond});
}

// --- What a line-up has

void ArenaSummary::Show(const ArenaLineup::Units& units, const ArenaTools::Skills& help) {
    // Each number is shown against its limit, such as "3/5".
    const auto has = ArenaLineup::Count(units), most = ArenaLineup::MostOfEach();
    const auto show = [](const Ref<Text>& text, int32_t count, int32_t limit) {
        SetText(text, Engine::Format("{0}/{1}", count, limit));
    };
    show(m_yx, has.Heroes, most.Heroes);
    show(m_cq, has.Legend, most.Legend);
    show(m_ss, has.Epic, most.Epic);
    show(m_xy, has.Rare, most.Rare);
    FillItems<SkillIconUIItem>(m_AidSkill, help);
    std::vector<ArenaJiBanData> bonds;
    // Wrapped in ArenaJiBanData, so that the items leave out name and description.
    for (const BondArenaConfig* bond : ArenaLineup::BondsOf(units)) bonds.push_back({bond});
    FillItems<ArenaJiBanUIItem>(m_jiban, bonds);
}

void ArenaDetail::Open(const std::string& title, const ArenaLineup::Units& units, const ArenaTools::Skills& help) {
    SetShow(Ref<SceneObject>(&Object()), true);
    for (const auto* button : {&m_shutDetail, &m_close1})
        AddClick(*button, [this] { SetShow(Ref<SceneObject>(&Object()), false); });
    SetText(m_title, title);
    const auto most = ArenaLineup::MostOfOne();
    SetText(m_limits, Engine::Format(Language("Arena_Limits"), most.Rare, most.Epic));
    FillItems<SkillTextUIItem>(m_AidSkillD, help);
    // Active bonds go in as single rows, the list of all bonds as groups of levels;
    // ArenaJiBanUIItem tells them apart by type.
    FillItems<ArenaJiBanUIItem>(m_JBD, ArenaLineup::BondsOf(units));
    FillItems<ArenaJiBanUIItem>(m_JBDall, ArenaJiBanUIItem::All());
}

// --- The editor

void ArenaEditor::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    m_rongyao->Show(ItemId::Honour);
    m_Juan->Show(ItemId::ArenaTicket);
    ArenaTools::ShowMap(*this, m_mapicon, m_mapname, m_mapdes);
    AddClick(m_xiangxi, [this] { OpenDetail(); });
    // Both lists start with the entry for everything, so index 0 means no filter. The copy for
    // ranks is made before the callings are added; index 1 to 7 is then the calling itself.
    std::vector<std::string> callings{Language(TextId::AllParts)}, ranks = callings;
    for (int32_t calling = 1; calling <= 7; ++calling) callings.push_back(VKTools::GetJobName(Occupation(calling)));
    for (const ::Rank rank : Ranks) ranks.push_back(VKTools::GetRankNameByRank(rank));
    for (const auto& [list, options] : {std::pair(m_DropdownZY.Get(), &callings), {m_DropdownLX.Get(), &ranks}}) {
        list->ClearOptions();
        list->AddOptions(*options);
        list->Changed.Add([this](int) { LoadChoosePage(); });
    }
    SetShow(m_MoveImage, false);
    // Comes last, because LoadChoosePage reads the index of both dropdowns. The places aren't
    // filled here but by Load.
    LoadHeroAndSoldier();
}

// Only shows a line-up: these frames get no tap and no drag, unlike those of ShowLineup.
void ArenaEditor::ShowFrames(UIFormBase& form, const Ref<SceneObject>& places, const ArenaLineup::Units& units) {
    std::vector<size_t> numbers(ArenaLineup::Places);
    std::iota(numbers.begin(), numbers.end(), 0);
    form.FillItems<KuangComponent>(places, numbers, [units](KuangComponent& frame, size_t i) { frame.Show(units[i]); });
}

// Doesn't call Changed and announces no bonds, so a derived screen can set a line-up without being
// told of an edit.
void ArenaEditor::Load(const ArenaLineup::Units& units) {
    m_units = units;
    ShowLineup();
}

// Brings everything that depends on m_units up to date: places, summary, power and the marks on
// the cards. Has to run after each change of m_units.
void ArenaEditor::ShowLineup() {
    const auto show = [this](KuangComponent& frame) {
        const size_t place = frame.mKuangId;
        frame.Show(m_units[place]);
        // Keeps the number of the place, not the unit, and looks up who stands there at the time
        // of the tap. An empty place does nothing.
        frame.OnTap([this, place] {
            if (m_units[place]) Put(place, 0);
        });
        frame.Drag().Editor = this;
        frame.Drag().Unit = m_units[place];
        // From tells Drop that the unit comes out of the line-up and not from a card. On an empty
        // place Unit is 0, and CanDrag refuses.
        frame.Drag().From = place;
    };
    const auto frames = m_TuoRu->GetComponentsInChildren<KuangComponent>();
    // The first time there are no frames: FillItems makes them and show runs for each, while the
    // loop below has nothing to do. Later the same frames are only refreshed.
    if (frames.empty()) {
        std::vector<size_t> numbers(ArenaLineup::Places);
        std::iota(numbers.begin(), numbers.end(), 0);
        FillItems<KuangComponent>(m_TuoRu, numbers, [show](KuangComponent& frame, size_t) { show(frame); });
    }
    for (const auto& frame : frames) show(*frame);
    m_Summary->Show(m_units, ArenaTools::HelpOf(m_units));
    SetText(m_myranknum, std::to_string(ArenaTools::PowerOf(m_units)));
    MarkCards();
}

void ArenaEditor::Change(const ArenaLineup::Units& units) {
    // Must be taken before m_units is replaced, or no bond would ever look new.
    const auto before = ArenaLineup::BondsOf(m_units);
    // True if there are no more empty places than before, so a swap or a replacement counts too.
    // From 3 empty places to 2, new bonds are announced; from 2 to 3, none are.
    const bool hasMore = std::ranges::count(units, 0) <= std::ranges::count(m_units, 0);
    m_units = units;
    ShowLineup();
    // By now Lineup() already returns the new units.
    Changed();
    for (const BondArenaConfig* bond : ArenaLineup::BondsOf(m_units))
        if (hasMore && !std::ranges::count(before, bond))
            VKUIManager::Open<ArenaJiBanUpUIItem>(UIScene::UIItem, Boxed(bond));
}

// Works on a copy, so a refusal leaves the line-up as it was and only shows a tip. Unit 0 empties
// the place and needs no check of the limits.
void ArenaEditor::Put(size_t place, int32_t unit) {
    auto units = m_units;
    switch (unit ? ArenaLineup::Place(units, place, unit) : ArenaLineup::Put::Done) {
        case ArenaLineup::Put::RankIsFull: return ShowTips(Language("同品质的伙伴超上限"));
        case ArenaLineup::Put::UnitIsFull: return ShowTips(Language("角色数量限制已满"));
        case ArenaLineup::Put::Done: break;
    }
    units[place] = unit;
    Change(units);
}

bool ArenaEditor::HasMore() const {
    // Only the first empty place is tried. A full line-up has room for nobody.
    const auto free = std::ranges::find(m_units, 0);
    if (free == m_units.end()) return false;
    const auto joins = [this, place = static_cast<size_t>(free - m_units.begin())](const auto& unit) {
        auto units = m_units;
        // Place writes into the copy, so the empty places can be counted afterwards: of 3, a
        // newcomer leaves 2, while somebody who just moves leaves 3 and doesn't count.
        return ArenaLineup::Place(units, place, unit.id) == ArenaLineup::Put::Done
               && std::ranges::count(units, 0) < std::ranges::count(m_units, 0);  // he doesn't only change his place
    };
    const AccountInfo& account = AccountInfo::GetInstance();
    return std::ranges::any_of(account.accountHeroInfos, joins)
           || std::ranges::any_of(account.accountSoldierInfos, joins);
}

// A soldier may stand in several places; one call clears them all.
void ArenaEditor::Remove(int32_t unit) {
    auto units = m_units;
    std::ranges::replace(units, unit, 0);
    Change(units);
}

// --- What the pointer holds

void ArenaEditor::Lift(int32_t unit, const PointerEvent& event) {
    m_MoveImage->SetSprite(VKTools::GetCharacterPicByStr(PictureOf(unit)));
    SetShow(m_MoveImage, true);
    // As the last sibling it is drawn over the others below the same parent.
    m_MoveImage->Object().SetAsLastSibling();
    // Puts the picture under the pointer at once; otherwise it would show up where the last drag
    // left it.
    Follow(event);
}

void ArenaEditor::Follow(const PointerEvent& event) {
    Rectangle* image = Rectangle::Of(m_MoveImage->Object());
    const Rectangle& screen = *Rectangle::Of(*m_MoveImage->Object().Parent());
    // The position is counted from the centre of the parent's area: a point at (300, 200) with the
    // centre at (100, 50) gives (200, 150). If the point can't be converted, the picture stays
    // where it is.
    if (const auto place = ScreenToLocal(screen, event.Position))
        image->SetAnchoredPosition(*place - screen.Area().Centre());
}

// Goes through what lies under the pointer, and the first fitting target decides. If there is
// none, the line-up stays as it is.
void ArenaEditor::Drop(const DragItemComponent& dragged, const PointerEvent& event) {
    SetShow(m_MoveImage, false);
    for (const auto& under : Engine::Pointers::Under(event.Position)) {
        const auto frame = under->GetComponentInParent<KuangComponent>();
        // Frames outside m_TuoRu, such as those of ShowFrames elsewhere, are no targets.
        if (frame && frame->Object().IsBelow(*m_TuoRu)) {
            if (!dragged.From) return Put(frame->mKuangId, dragged.Unit);
            auto units = m_units;
            // Two places trade their units, and an empty one just takes the 0 of the exchange. The
            // units stay the same ones, so no limit is checked. Dropped on his own place, or on
            // his like, he causes no Change.
            std::swap(units[*dragged.From], units[frame->mKuangId]);
            return units == m_units ? void() : Change(units);
        }
        // Only somebody from the line-up can be sent away; a card let go over the lists does
        // nothing.
        if (dragged.From && under->IsBelow(*m_XiaChang)) return Put(*dragged.From, 0);
    }
}

// --- Whom the player has

void ArenaEditor::Listen(SceneObject& card, const Bound<Button>& face, const Bound<Button>& mark, int32_t unit) {
    // From stays unset here, by which Drop knows a card and goes through Put with its limits.
    const auto drag = card.GetOrAddComponent<DragItemComponent>();
    drag->Editor = this;
    drag->Unit = unit;
    AddClick(face, [] { ShowTips(Language("Arena_DragCards")); });
    AddClick(mark, [this, unit] { Remove(unit); });
}

void ArenaEditor::LoadHeroAndSoldier() {
    std::vector<const HeroConfig*> heroes;
    for (const auto& hero : AccountInfo::GetInstance().accountHeroInfos)
        if (const HeroConfig* row = HeroConfig::Get(hero.id)) heroes.push_back(row);
    FillItems<HeroIconUIitem>(m_hero, heroes, [this](HeroIconUIitem& card, const HeroConfig* hero) {
        card.ShowRed(false);
        SetShow(card.mSelectImage, false);
        Listen(card.Object(), card.SelectButton, card.mArenaPeiZhi, hero->id);
        // A hero is only marked as present or not; soldiers below show how many places they hold.
        card.ShowPeiZhiNum(std::ranges::count(m_units, hero->id) > 0);
    });
    LoadChoosePage();
}

// Runs again at each new choice in a dropdown, and fills only the list of soldiers.
void ArenaEditor::LoadChoosePage() {
    const int calling = m_DropdownZY->Index(), rank = m_DropdownLX->Index();
    std::vector<const SoldierConfig*> soldiers;
    for (const auto& soldier : AccountInfo::GetInstance().accountSoldierInfos) {
        const SoldierConfig* row = SoldierConfig::Get(soldier.id);
        // An index below 1 lets everyone through. Rank index 2 means Ranks[1], which is Epic.
        if (row && (calling < 1 || row->profession == Occupation(calling))
            && (rank < 1 || row->rank == Ranks[static_cast<size_t>(rank) - 1]))
            soldiers.push_back(row);
    }
    // Highest rank first; within a rank the order of the account remains.
    std::ranges::stable_sort(soldiers, std::greater(), &SoldierConfig::rank);
    FillItems<CitySoldierUIItem>(m_soldier, soldiers, [this](CitySoldierUIItem& card, const SoldierConfig* soldier) {
        SetShow(card.RedImage, false);
        card.ShowStar();
        Listen(card.Object(), card.ActiveButton, card.mArenaPeiZhi, soldier->id);
        // Counted here as well as in MarkCards, because a new filter fills the cards without a
        // change of the line-up.
        const auto count = static_cast<int32_t>(std::ranges::count(m_units, soldier->id));
        card.ShowPeiZhiNum(count > 0, count);
    });
}

// Renews only the marks on cards that exist already, so an edit doesn't fill the lists anew. Cards
// without a row are passed over.
void ArenaEditor::MarkCards() {
    for (const auto& card : m_hero->GetComponentsInChildren<HeroIconUIitem>())
        if (card->CurrentHeroConfig) card->ShowPeiZhiNum(std::ranges::count(m_units, card->CurrentHeroConfig->id) > 0);
    for (const auto& card : m_soldier->GetComponentsInChildren<CitySoldierUIItem>()) {
        if (!card->SoldierConfig) continue;
        const auto count = static_cast<int32_t>(std::ranges::count(m_units, card->SoldierConfig->id));
        card->ShowPeiZhiNum(count > 0, count);
    }
}

}  // namespace VK_UI
