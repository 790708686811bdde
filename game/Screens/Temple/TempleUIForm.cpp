/*
 * Runs the temple screen: it loads the temple's state, lists the chosen page, activates things and
 * pays out the bar's rewards. Load binds the controls only after the server has answered, then
 * starts the tabs. Each change of tab, page number or filter goes through LoadIllustrated, which
 * cuts out one page of rows and lets that page's Fill make the items. TempleChanged leads to
 * UpdateAll, which refreshes counts, bar and dots but leaves the list alone.
 */
#include "game/Screens/Temple/TempleUIForm.h"

#include "engine/UI/Rectangle.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Details/DetailUIForm.h"
#include "game/Screens/Temple/TempleReds.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Screens/Widgets/AttributeAddUIItem.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Tables/Config/Battle/LuckConfig.h"
#include "game/Tables/Config/Growth/AttributeConfig.h"
#include "game/Tables/Config/Growth/PotentialConfig.h"
#include "game/Tables/Config/Growth/TempleStep.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Texts/PortraitConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/C2SGetTempleInfo.h"
#include "game/Tables/Messages/C2STempleTakeDownReward.h"

namespace VK_UI {

using VK_Base::Data::AccountInfo;

namespace {

// As the list of equipment offers them; the first stands for any.
constexpr ::Rank AllRanks[] = {::Rank::Default, ::Rank::Common, ::Rank::Fine, ::Rank::Rare,
                               ::Rank::Epic,    ::Rank::Legend, ::Rank::Myth};
// Has the same order as the rank dropdown, so a chosen index can be used here directly: 3 is
// Rank::Rare.
constexpr std::span Ranks(AllRanks);

}  // namespace

// The red dots call this method by its name, so the string has to match Shows in TempleLeftButton.
ENGINE_REGISTER(TempleUIForm, UIFormBase).Method("ShowLeftRed", &TempleUIForm::ShowLeftRed);

void TempleUIForm::OnInit(const Value& userdata) {
    AddClick(m_return, [this] { Close(); });
    Load(userdata.AsOr<std::string>("") == "OpenAll");
}

Engine::FreeTask<> TempleUIForm::Load(bool wholeBook) {
    const auto info = co_await Msg::Ask<Msg::C2SGetTempleInfo>();
    if (!IsAlive()) co_return;
    // Without the temple's info there is nothing to show, so the form closes before any control
    // but m_return is bound.
    if (!info) {
        Close();
        co_return;
    }
    TempleUIFormState::Keep(info);
    AddClick(m_All, [this] { m_tabs.Choose(PageType::eLuck); });
    for (const Wing* wing : {&m_HeroPanel, &m_SoldierPanel, &m_AllPanel})
        AddClick(wing->All, [this] { return ActivateAll(); });
    AddStep(m_LastPage, [this] { LoadIllustrated(mCurrentPage - 1); });
    AddStep(m_NextPage, [this] { LoadIllustrated(mCurrentPage + 1); });
    AddClick(m_Attribute, [] { VKUIManager::Open<DetailUIForm>(UIScene::OutSide, DetailUIForm::ShowType::eAll); });
    m_Coins->Show(ItemId::Copper);
    m_Diamonds->Show(ItemId::Diamonds);

    // The position in each list is the value that IsWanted reads. Parts run from 0 up to and
    // including EquipmentPart::All, which therefore comes last; classes and ranks have their entry
    // for "all" at 0, and the real ones follow from 1.
    std::vector<std::string> parts, classes = {Language("Temple_AllClasses")}, ranks = {Language("Temple_AllRanks")};
    for (int32_t part = 0; part <= static_cast<int32_t>(EquipmentPart::All); ++part)
        parts.push_back(VKTools::GetEquipmentPart(EquipmentPart(part)));
    for (int32_t one = 1; one < static_cast<int32_t>(VK_Base::Occupation::Max); ++one)
        classes.push_back(VKTools::GetJobName(VK_Base::Occupation(one)));
    for (const ::Rank rank : Ranks.subspan(1)) ranks.push_back(VKTools::GetRankNameByRank(rank));
    ChooseType(m_PosDropdown, parts, mCurrentEquipType);
    ChooseType(m_OcpDropdown, classes, mCurrentEquipPro);
    ChooseType(m_RankDropdown, ranks, mCurrentRank);

    Hear(TempleChanged, [this] { UpdateAll(); });
    UIFormBase::OnInit({});
    m_tabs.Begin([this](PageType) { LoadIllustrated(1); }, wholeBook ? PageType::eLuck : PageType::eHero);
}

// Relies on a Page for every type in m_tabs, as the result of the search isn't tested. eMap has
// neither a tab nor a Page, so it must not be chosen.
const TempleUIForm::Page& TempleUIForm::Current() const {
    return *std::ranges::find(m_Pages, m_tabs.Chosen(), [](const Page& page) { return page.Type; });
}

// --- Pages

void TempleUIForm::LoadIllustrated(size_t number) {
    const PageType type = m_tabs.Chosen();
    const Page& current = Current();
    TurnTo(current.In.Panel, {m_HeroPanel.Panel, m_SoldierPanel.Panel, m_AllPanel.Panel});
    SetShow(m_AllChoose, &current.In == &m_AllPanel);
    SetShow(m_Choices, type == PageType::eEquip);

    std::vector<Row> rows = RowsOf(type);
    if (type == PageType::eEquip) std::erase_if(rows, [this](Row row) { return !IsWanted(row); });
    // Rounds up and keeps at least one page: 23 rows at 10 a page give (23 + 9) / 10 = 3, and no
    // rows give 1. The clamp catches steps past either end, so 0 from the first page becomes 1 and
    // 4 becomes 3.
    mMaxPage = std::max<size_t>((rows.size() + current.Size - 1) / current.Size, 1);
    mCurrentPage = std::clamp<size_t>(number, 1, mMaxPage);
    SetText(m_CurrentPage, std::to_string(mCurrentPage));
    SetText(m_allPage, "/" + std::to_string(mMaxPage));
    // Page 3 of those 23 rows runs from 20 to min(30, 23) = 23, so the last page may be shorter.
    const size_t first = (mCurrentPage - 1) * current.Size, end = std::min(first + current.Size, rows.size());
    (this->*current.Fill)(current, {rows.begin() + ptrdiff_t(first), rows.begin() + ptrdiff_t(end)});
    UpdateAll();
}

template <class Item, class Record>
void TempleUIForm::Fill(const Page& page, const std::vector<Row>& rows) {
    // The cast from the common base is unchecked. It holds because m_Pages gives each type the
    // record whose config class its rows have.
    std::vector<Record> records;
    for (const Row row : rows) records.push_back({static_cast<decltype(Record::mConfig)>(row), IsActive(*row)});
    FillItems<Item>(page.List, std::move(records));
}

// All that follows from what is in the temple. The list stays: its items show by themselves what they have become.
void TempleUIForm::UpdateAll() {
    const Page& page = Current();
    const auto rows = RowsOf(m_tabs.Chosen());
    // Counts what the player owns, active or not, over the whole type; the equipment filters don't
    // change these numbers.
    SetText(page.In.Progress,
            Engine::Format("{0}/{1}", std::ranges::count_if(rows, [](Row row) { return IsOwned(*row); }), rows.size()));
    SetShow(page.In.AllGrey, PendingOf(m_tabs.Chosen()).empty());
    UpdataBar();
    // The six handbook pages hang below eMap, so three trees cover them all.
    for (const PageType tab : {PageType::eHero, PageType::eSoldier, PageType::eMap})
        RedDots::RedTree(RedDots::TempleLeftButton, tab).Init(this);
}

void TempleUIForm::ShowLeftRed(PageType type, bool show) {
    if (type == PageType::eMap)
        SetShow(m_AllRed, show);
    else
        m_tabs.ShowDot(type, show);
}

Engine::Task<> TempleUIForm::ActivateAll() {
    // Kept from before the wait, because the player may change tabs meanwhile. The list is then
    // rebuilt only if its tab is still open.
    const PageType type = m_tabs.Chosen();
    const auto sending = OneKeyActivation(type, PendingOf(type));
    if (!co_await sending || !IsAlive()) co_return;
    if (type == m_tabs.Chosen()) LoadIllustrated(1);
    if (type == PageType::eHero || type == PageType::eSoldier) TipUpText();
}

// What heroes and soldiers have from the temple now.
void TempleUIForm::TipUpText() {
    const auto line = [](int32_t attribute, float value) {
        // An unknown attribute leaves the name empty but still shows its value.
        const auto* row = DataConfig::GetConfig<AttributeConfig>(attribute);
        return (row ? row->Names() : std::string()) + "<color=green>+" + AttributeAddUIItem::BackNum(value, 0)
               + "%</color>\n";
    };
    const auto& bonus = *AccountInfo::GetInstance().GlobalPropertiesToHeroAndSoldier;
    ShowTips(line(2, bonus.percentAtk) + line(4, bonus.percentHp));
}

// --- The choice of equipment

void TempleUIForm::ChooseType(const Ref<Engine::Dropdown>& choice, const std::vector<std::string>& options,
                              int32_t& chosen) {
    choice->ClearOptions();
    choice->AddOptions(options);
    // Set before the handler is added, so filling the dropdown doesn't load a page.
    choice->SetIndexSilently(chosen);
    // The handler holds a reference to chosen, which must therefore be a member of the form and
    // not a local.
    choice->Changed.Add([this, &chosen](int index) {
        chosen = index;
        LoadIllustrated(1);
    });
}

// For equipment rows only, since the cast isn't checked. A row must pass all three filters; a
// class or rank of 0 lets everything through, while for parts that is the job of All.
bool TempleUIForm::IsWanted(Row row) const {
    const auto& piece = static_cast<const EquipmentConfig&>(*row);
    const auto part = EquipmentPart(mCurrentEquipType);
    return (part == EquipmentPart::All || piece.equipment == part)
           && (!mCurrentEquipPro || piece.profession == VK_Base::Occupation(mCurrentEquipPro))
           && (!mCurrentRank || piece.rank == Ranks[static_cast<size_t>(mCurrentRank)]);
}

// --- The bar

void TempleUIForm::UpdataBar() {
    const auto steps = TempleStep::All();
    if (steps.empty()) return;
    const int32_t progress = AccountInfo::GetItemCount(ItemId::TempleProgress);
    // The last step's points are the full length of the bar, so the steps are expected in rising
    // order. With 120 as the last, a progress of 30 sets the slider to 0.25.
    const auto whole = static_cast<float>(steps.back().Points);
    SetText(m_AllProgress, Engine::Format("{0}/{1}", progress, steps.back().Points));
    m_Slider->SetValue(static_cast<float>(progress) / whole);
    std::vector<std::pair<RewardItemDetail, int32_t>> rewards;
    // The index goes along with the reward because the list callback needs it. MaxTakeId works as
    // a count: at 2, steps 0 and 1 are shown as taken.
    for (size_t i = 0; i < steps.size(); ++i)
        rewards.push_back(
            {{.id = steps[i].Item, .num = steps[i].Count, .alreadyGet = i < mTempleInfo->MaxTakeId()}, int32_t(i)});
    const auto add = [this](const auto& reward) {
        return AddItem<RewardItem>(m_Reward, "UIItem/RewardItem", reward.first);
    };
    Engine::FillList(this, m_Reward, rewards, add, [this, steps, whole](RewardItem& item, const auto& reward) {
        const int32_t step = reward.second, points = steps[size_t(step)].Points;
        SetText(item.m_desText, std::to_string(points));
        // Puts the reward at its share of the bar's width: 60 of 120 points lands at 0.5, right
        // where the slider gets when it is due.
        const float place = static_cast<float>(points) / whole;
        Engine::Rectangle::Of(item.Object())->SetAnchors({place, 0.5f}, {place, 0.5f});
        item.ShowRed(CanTack(step));
        // Steps count from 0 here but from 1 in the request.
        if (CanTack(step)) AddClick(item.RareButton, [this, step] { return TackBar(step + 1); });
    });
}

Engine::Task<> TempleUIForm::TackBar(int32_t step) {
    Msg::C2STempleTakeDownReward request;
    request.SetId(static_cast<uint32_t>(step));
    const auto claiming = Claim(request);
    const auto reply = co_await claiming;
    // No reply or no ids means nothing was paid out, so the stored state stays.
    if (!reply || reply->Ids().empty()) co_return;
    // After the last reward the bar begins anew.
    const uint32_t last = reply->Ids().back();
    // With 5 steps, a last id of 3 marks the first three as taken, while 5 becomes 0 and frees
    // them all. The trigger below makes UpdateAll redraw the bar from this.
    mTempleInfo->SetMaxTakeId(last == TempleStep::All().size() ? 0 : last);
    AI::TriggerBus::PostTrigger(TempleChanged);
}

}  // namespace VK_UI
