/*
 * Draws the cells of both camps on the trial island and lets the player drag his units between the
 * cells and the bag. TrialUnitItem holds the dragging: Lift hangs the content high up in the
 * screen, Follow moves it with the pointer, and Drop reports the place below it or sends it home.
 * A drop changes no unit here; it only calls Dropped, and the content stays where it was let go
 * until Init or GoBack fetches it. Enemy cells can't be dragged and open a description instead.
 */
#include "game/Screens/Trials/TrialGrid.h"

#include "engine/UI/Canvas.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Tables/Config/Maps/TrialCamp.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/MonsterConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/CampBossInfo.h"
#include "game/Tables/Messages/TrialCampSoldier.h"

namespace VK_UI {

using Engine::Rectangle, Engine::Vector2;

ENGINE_REGISTER(SoldierBagTag, Engine::Component);
ENGINE_REGISTER(TrialGridUIItem, UIFormBase);
ENGINE_REGISTER(SoldierUIItem, UIFormBase);
ENGINE_REGISTER(TrialMonsterGridUIItem, UIFormBase);

// --- Dragging

// Whom he has put down elsewhere waits there for the server.
bool TrialUnitItem::CanDrag() const {
    // The content hangs below its item only while it is at home. GoBack restores the parent before
    // the movement starts, so a unit that is still gliding back can be taken again.
    return trialSoldier && !banDrag && m_content->Parent() == &Object();
}

// Reads trialSoldier without a test, so it is only for items that have a unit.
TrialUnitItem::List TrialUnitItem::InList() const {
    return trialSoldier->PosId() == TrialCamp::Bag ? List::Down : List::None;
}

void TrialUnitItem::Lift(const Engine::PointerEvent&) {
    if (Dragged) Dragged(true);
    // Above everything else of the screen.
    const SceneObject* screen = &Object();
    // Climbs to the nearest object with a CanvasGroup, or else to the one just below the root.
    while (screen->Parent() && screen->Parent()->Parent() && !screen->GetComponent<Engine::CanvasGroup>())
        screen = screen->Parent();
    // It fills its place, and would fill the screen. It may still be on its way back there.
    Rectangle& content = *Rectangle::Of(*m_content);
    // The movement of GoBack writes the position in each step and would pull the content away from
    // the pointer.
    Engine::Tweens::Kill(&*m_content);
    // Measured while the anchors are still stretched. Once they meet in one point, the size no
    // longer follows from the parent and has to be set by hand.
    const Vector2 size = content.Size();
    content.SetAnchors(Vector2(0.5f), Vector2(0.5f));
    content.SetSize(size);
    content.SetAnchoredPosition({0, 0});
    m_content->SetParent(const_cast<SceneObject*>(screen));
    m_content->SetAsLastSibling();
    // Read after the change of parent, because Follow reckons in the coordinates of the new one.
    m_lifted = content.AnchoredPosition();
}

void TrialUnitItem::Follow(const Engine::PointerEvent& event) {
    auto* content = Rectangle::Of(*m_content.Get());
    const auto& screen = *Rectangle::Of(*m_content->Parent());
    const auto now = ScreenToLocal(screen, event.Position);
    const auto pressed = ScreenToLocal(screen, event.PressPosition);
    // Moves by the way since the press, so the content doesn't jump to the pointer: lifted at (10,
    // 20), pressed at (100, 50) and now at (130, 40), it goes to (40, 10). If either point can't
    // be converted, it stays where it is.
    if (now && pressed) content->SetAnchoredPosition(m_lifted + *now - *pressed);
}

void TrialUnitItem::Drop(const Engine::PointerEvent& event) {
    if (Dragged) Dragged(false);
    for (const auto& under : Engine::Pointers::Under(event.Position)) {
        const auto cell = under->GetComponentInParent<TrialGridUIItem>();
        const bool isBag = static_cast<bool>(under->GetComponentInParent<SoldierBagTag>());
        // The item's own cell and things that are neither cell nor bag are passed over, and the
        // search goes on below them. If nothing is left, the content goes home.
        if ((!cell && !isBag) || cell.Get() == this) continue;
        if (Dropped) Dropped(cell ? cell->mPlace : TrialCamp::Bag);
        return;
    }
    GoBack();
}

void TrialUnitItem::GoBack() {
    // Does nothing for content that is at home, so Init can call this every time.
    if (!m_content || m_content->Parent() == &Object()) return;
    m_content->SetParent(&Object());
    m_content->SetSiblingIndex(1);
    // Stretched anchors with no size of its own make the content fill its place again, whatever
    // size Lift gave it.
    Rectangle::Of(*m_content)->SetAnchors({0, 0}, {1, 1});
    Rectangle::Of(*m_content)->SetSizeDelta({0, 0});
    // The movement holds the content and not the item, since the steps need nothing else.
    const Ref<SceneObject> content = m_content;
    Engine::Tweens::Start(content, Rectangle::Of(*content)->AnchoredPosition(), Vector2(0), 0.2f, Clock::Real,
                          [content](Vector2 place) { Rectangle::Of(*content)->SetAnchoredPosition(place); });
}

void TrialUnitItem::ReleaseReferences() {
    // Lifted content hangs elsewhere in the screen and wouldn't go away together with its item.
    if (m_content && m_content->Parent() && !m_content->IsBelow(Object())) m_content->Destroy();
    Dragged = nullptr;
    Dropped = nullptr;
    ForgetList();
    UIFormBase::ReleaseReferences();
}

// --- What a unit looks like

namespace {

// Groups have a figure for each star; legends, heroes and bosses are one large one.
void ShowFigures(Engine::BoundList<Engine::Image>& figures, const std::string& picture, bool isAlone, uint32_t star) {
    const auto address = VKTools::GetCharacterPicByStr(picture);
    for (int i = figures.First(); i <= figures.Last(); ++i) {
        // A lone unit shows figure 1 whatever its stars are; a group with two stars shows figures
        // 1 and 2.
        UIFormBase::SetShow(figures[i], isAlone ? i == 1 : i <= static_cast<int>(star));
        figures[i]->SetSprite(address);
        figures[i]->Object().SetLocalScale(isAlone ? Engine::Vector3(1.15f, 1.15f, 1) : Engine::Vector3(1));
    }
}
void ShowStars(Engine::BoundList<Engine::SceneObject>& stars, uint32_t count) {
    for (int i = stars.First(); i <= stars.Last(); ++i) UIFormBase::SetShow(stars[i], i <= static_cast<int>(count));
}
std::string FrameOf(Rank rank) {
    // Ranks below Rare share its frame, and those above Legend, apart from Champion, share that of
    // Legend.
    return rank == Rank::Champion ? "CampChampion"
                                  : "Camp" + std::string(Engine::ToText(std::clamp(rank, Rank::Rare, Rank::Legend)));
}

}  // namespace

void TrialGridUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    if (const auto* place = userdata.TryGet<Place>()) {
        mPlace = place->first;
        // The second half of the pair says whether the cell may be dragged from, so the ban is its
        // opposite.
        banDrag = !place->second;
    }
    Init({});
}

// Can be called again for another unit: everything is first put back to an empty place, then
// filled. Null is allowed and leaves the place empty.
void TrialGridUIItem::Init(const TrialRun::Unit& unit) {
    trialSoldier = unit;
    GoBack();
    SetShow(m_selected, false);
    SetShow(m_upgrade, false);
    SetShow(m_content, unit != nullptr);
    m_state->SetStyle("EmptyPlace");
    ShowStars(m_star, 0);
    if (!unit) return;
    const auto id = static_cast<int32_t>(unit->SoldierId());
    if (TrialCamp::IsHero(unit->SoldierId())) {
        const HeroConfig* hero = HeroConfig::Get(id);
        m_state->SetStyle(FrameOf(Rank::Champion));
        if (hero) ShowFigures(m_figure, hero->picture_Q, true, 1);
    } else if (const SoldierConfig* soldier = SoldierConfig::Get(id)) {
        m_state->SetStyle(FrameOf(soldier->rank));
        ShowFigures(m_figure, soldier->spriteQShow, soldier->rank == Rank::Legend, unit->StarLv());
        ShowStars(m_star, unit->StarLv());
    }
}

void TrialGridUIItem::ShowUpgradeEffect(const Msg::TrialCampSoldier& unit) {
    const SoldierConfig* soldier = SoldierConfig::Get(static_cast<int32_t>(unit.SoldierId()));
    if (!soldier) return;
    const TrialCamp::Worth worth = TrialCamp::WorthOf(unit.StarLv(), soldier->rank);
    // A factor of 1.25 becomes 25. Rounding matters, because 1.15 as a float gives slightly less
    // than 15 and a plain cast would show 14.
    const auto percent = [](float factor) { return static_cast<int32_t>(std::lround((factor - 1) * 100)); };
    SetText(m_lvUp, Engine::Format(Language("Trial_StarWorth"), percent(worth.Health), percent(worth.Attack)));
    SetShow(m_lvUp, true);
    After(1.5, Clock::Real, [this] { SetShow(m_lvUp, false); });
}

void SoldierUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    // The item must be opened with a unit that isn't null, for it is read at once.
    trialSoldier = userdata.As<TrialRun::Unit>();
    const SoldierConfig* soldier = SoldierConfig::Get(static_cast<int32_t>(trialSoldier->SoldierId()));
    if (!soldier) return;
    SetSprite(m_Icon, "CharacterPic/" + soldier->headIconStr);
    m_Rank->SetSprite(VKTools::GetRankBySoldierRank(soldier->rank));
    m_Occ->SetSprite(VKTools::GetOcpImg(soldier->profession));
    SetText(m_Name, soldier->Names());
    ShowStars(m_star, trialSoldier->StarLv());
    // The stars of the soldier in the account are a separate number from those in this run;
    // without such a soldier they are hidden.
    const auto* own = VK_Base::Data::FindId(VK_Base::Data::AccountInfo::GetInstance().accountSoldierInfos, soldier->id);
    SetShow(m_accountStar, own);
    if (own) SetText(m_starNum, std::to_string(own->star));
}

// --- Enemies

void TrialMonsterGridUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    mPlace = userdata.AsOr<uint32_t>(0);
    m_state->SetStyle("EmptyPlace");
    SetShow(m_content, false);
    ShowStars(m_star, 0);
    AddClick(m_check, [this] { ShowDes(); });
}

void TrialMonsterGridUIItem::Init(const Msg::CampBossInfo& info) {
    const auto id = static_cast<int32_t>(info.BossId());
    const auto show = [&](const std::string& picture, bool isAlone, ::Rank rank) {
        m_state->SetStyle(FrameOf(rank));
        SetShow(m_content, true);
        ShowFigures(m_figure, picture, isAlone, info.StarLv());
        ShowStars(m_star, isAlone ? 0 : info.StarLv());
        // Without stars below it, the figure has the whole place, but no more.
        if (!isAlone) return;
        Rectangle::Of(*m_content)->SetAnchoredPosition({0, 0});
        // Has to come after ShowFigures, which has just given lone figures a scale of 1.15.
        m_figure[1]->Object().SetLocalScale({0.92f, 0.92f, 1});
    };
    // The tables are asked in the order monsters, soldiers, heroes, and the first hit counts. An
    // id in none of them keeps the empty look and an empty m_unit, so ShowDes opens nothing.
    if (const auto* monster = DataConfig::Get<MonsterDataConfig>().Find(id, false)) {
        // Indexed by the number of the monster type: 0 and 1 look Rare, 2 Epic and 3 Legend. The
        // clamp below keeps types outside that range within the list.
        const ::Rank ranks[] = {Rank::Rare, Rank::Rare, Rank::Epic, Rank::Legend};
        const bool isBoss = monster->monsterType == MonsterType::Boss;
        show(monster->bossImage.empty() ? monster->picture_Q : monster->bossImage, isBoss,
             ranks[std::clamp(static_cast<int32_t>(monster->monsterType), 0, 3)]);
        // Row and form have to be set as a pair, since ShowDes opens the one with the other.
        m_unit = Boxed(monster);
        m_description = "MonsterDesUIForm";
    } else if (const auto* soldier = DataConfig::Get<SoldierDataConfig>().Find(id, false)) {
        show(soldier->spriteQShow, soldier->rank == Rank::Legend, soldier->rank);
        m_unit = Boxed(soldier);
        m_description = "SoldierDesUIForm";
    } else if (const auto* hero = DataConfig::Get<HeroDataConfig>().Find(id, false)) {
        show(hero->picture_Q, true, Rank::Champion);
        m_unit = Boxed(hero);
        m_description = "HeroDesUIForm";
    }
    // A number from the server: as large as the camp at most.
    const auto size = static_cast<float>(std::clamp(info.Size(), 1u, TrialCamp::Columns));
    // A size of 0 has become 1 by now; as a scale it would make the cell vanish.
    Object().SetLocalScale({size, size, 1});
}

void TrialMonsterGridUIItem::ShowDes() {
    if (!m_unit.IsNone()) VKUIManager::Open(m_description, UIScene::OutSide, m_unit);
}

// Lists the other places that a unit covers around its own. With five columns, place 7 and size 3
// give row 1, column 1 and a half of 1, so the result is 1, 2, 3, 6, 8, 11, 12 and 13. In the
// corner, place 1 gives only 2, 6 and 7. Places count from 1.
std::vector<uint32_t> TrialMonsterGridUIItem::GetSurroundingIndices(uint32_t place, uint32_t size) {
    std::vector<uint32_t> covered;
    const auto columns = static_cast<int32_t>(TrialCamp::Columns);
    const auto at = static_cast<int32_t>(place) - 1;
    // An even size reaches no further than the odd one before it: 2 covers nothing besides its own
    // place. The upper bound keeps the loops short for a huge number, yet with five columns still
    // lets a unit reach from one corner to the other.
    const int32_t half = (static_cast<int32_t>(std::clamp(size, 1u, 2 * TrialCamp::Columns)) - 1) / 2;
    for (int32_t row = at / columns - half; row <= at / columns + half; ++row)
        for (int32_t column = at % columns - half; column <= at % columns + half; ++column) {
            // Rows and columns are tested apart, because an index alone would let a column beyond
            // the right edge run on into the next row.
            const bool isInside = row >= 0 && row < columns && column >= 0 && column < columns;
            if (const int32_t index = row * columns + column; isInside && index != at)
                covered.push_back(static_cast<uint32_t>(index) + 1);
        }
    return covered;
}

}  // namespace VK_UI
