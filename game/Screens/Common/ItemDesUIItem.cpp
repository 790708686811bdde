/*
 * Describes one thing to the player: an item, a head, frame or title, equipment, a potential, or a
 * ready text. OnInit finds out which kind of row it was given and fills the same few controls for
 * it. Items can also list their sources, each an ItemDesFromUIItem that leads to another form, and
 * diamonds add an exchange of gold diamonds. There currentJinZuan is the chosen amount; buttons
 * and typing both change it through UpdateZuan, which keeps it within what the player owns.
 */
#include "game/Screens/Common/ItemDesUIItem.h"

#include "engine/Core/Numbers.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Data/RookieGuideData.h"
#include "game/Framework/LOG.h"
#include "game/Screens/Common/RewardUIForm.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Tools/MessageTools.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Screens/Tools/RowValue.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Growth/EquipmentConfig.h"
#include "game/Tables/Config/Growth/PotentialConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Texts/PortraitConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"

namespace VK_UI {
namespace {

using ItemId::Diamonds, ItemId::GoldDiamonds;
const std::string Icons = "ItemIcon/", Characters = "CharacterPic/";

// The parts of a list in a table, trimmed; empty ones are left out, so that the lists of a row fit together.
std::vector<std::string> Entries(const std::string& text) {
    std::vector<std::string> entries;
    // "a, b,,c" gives three entries: a, b and c.
    for (const std::string_view entry : Engine::Split(text, ",")) {
        if (const auto trimmed = Engine::Trim(entry); !trimmed.empty()) entries.emplace_back(trimmed);
    }
    return entries;
}

// A list that is too short yields an empty value, an empty string or 0, instead of a read past its
// end.
template <class List>
auto At(const List& list, size_t index) {
    return index < list.size() ? list[index] : typename List::value_type();
}

}  // namespace

ENGINE_REGISTER(ItemDesUIItem, UIFormBase);
ENGINE_REGISTER(ItemDesFromUIItem, UIFormBase);

void ItemDesUIItem::OnInit(const Value& userdata) {
    // The parts that only some kinds need are put away first; the branches below bring back what
    // they use.
    SetShow(m_showEquip, false);
    SetShow(m_zhuan, false);
    SetShow(m_Tip, false);
    for (const Bound<Button>* button : {&m_Close, &m_db}) {
        (*button)->Clicked.Clear();
        (*button)->Clicked.Add([this] { Close(); });
    }
    UIFormBase::OnInit(userdata);

    // The types are tried in turn and the first that fits wins. Only an item has a number owned,
    // so m_Num is hidden for the rest.
    const auto* item = RowIn<ItemConfig>(userdata);
    SetShow(m_Num, item != nullptr);
    SetShow(m_SourceText, false);
    SetShow(m_SourceScroll, false);
    if (item) {
        Describe(item->Names(), item->des, Icons + item->icon, item->rank);
        ShowOwned(m_Num, item->id);
        ShowSourceScroll(*item);
        if (item->id == Diamonds) DuiHuan();
    } else if (const auto* head = RowIn<HeadConfig>(userdata)) {
        Describe(head->Names(), head->des, Characters + head->icon, head->rank);
    } else if (const auto* frame = RowIn<FrameConfig>(userdata)) {
        Describe(frame->Names(), frame->des, Characters + frame->icon, frame->rank);
    } else if (const auto* title = RowIn<TitleConfig>(userdata)) {
        Describe(title->Names(), title->des, Icons + title->itemIcon, title->rank);
    } else if (const auto* equipment = RowIn<EquipmentConfig>(userdata)) {
        ShowEquipment(*equipment);
    } else if (const auto* potential = RowIn<PotentialGroupConfig>(userdata)) {
        Describe(potential->Names(), potential->des, Icons + potential->icon, potential->rank);
    } else if (RowIn<StarConfig>(userdata)) {
        // The star's row only decides the case: its text is the same for each star, so nothing is
        // read from it.
        ShowText({"375", "376", "ItemIcon/Potential_Icon"});
    } else if (const auto* text = userdata.TryGet<ShowTextData>()) {
        ShowText(*text);
    }
}

// The name is finished text, while the description is a key that SetLanguage looks up.
void ItemDesUIItem::Describe(const std::string& name, const std::string& des, const std::string& picture, ::Rank rank) {
    SetText(m_ItemName, name);
    SetLanguage(m_Destext, des);
    SetSprite(m_Icon, picture);
    m_Rare->SetSprite(VKTools::GetRankByItemRank(rank));
}

// Here the title is a key as well, unlike the name in Describe. There is no rank, so the rarity
// picture is hidden.
void ItemDesUIItem::ShowText(const ShowTextData& data) {
    SetShow(m_Rare, false);
    SetLanguage(m_ItemName, data.title);
    SetLanguage(m_Destext, data.des);
    SetSprite(m_Icon, data.path);
}

void ItemDesUIItem::ShowEquipment(const EquipmentConfig& row) {
    Describe(row.Names(), row.des, Icons + row.icon, row.rank);
    SetShow(m_showEquip, true);
    SetText(m_equipment, VKTools::GetEquipmentPart(row.equipment));
    SetText(m_rank, VKTools::GetRankNameByRank(row.rank));
    m_rank->SetColour(VKTools::GetRankColorByRank(row.rank));
    SetText(m_Ocp, VKTools::GetJobName(row.profession));
    m_Ocpimg->SetSprite(VKTools::GetOcpImg(row.profession));
}

void ItemDesUIItem::ShowSourceScroll(const ItemConfig& item) {
    auto sources = ItemDesFromUIItem::SourcesOf(item);
    // The heading and the list stay hidden, as OnInit left them.
    if (sources.empty()) return;
    SetShow(m_SourceText, true);
    SetShow(m_SourceScroll, true);
    FillItems<ItemDesFromUIItem>(m_Contentdb, std::move(sources), [this](ItemDesFromUIItem& source, const auto&) {
        // Added to the button's own action, which leads to the source, so one click does both.
        source.mGoButton->Clicked.Add([this] { Close(); });  // who goes there is done here
    });
}

// --- Gold diamonds for diamonds

void ItemDesUIItem::DuiHuan() {
    // The offer starts with all the gold diamonds the player owns.
    currentJinZuan = VKTools::GetItemNum(GoldDiamonds);
    SetShow(m_zhuan, true);
    m_inputJinZuan->SetTextSilently(std::to_string(currentJinZuan));
    // Changes the number first and then passes "0", which tells UpdateZuan to check and draw it as
    // it is. The step itself needs no limits.
    const auto step = [this](int32_t by) {
        currentJinZuan += by;
        UpdateZuan("0");
    };
    AddStep(m_Add, [step] { step(1); });
    AddStep(m_jian, [step] { step(-1); });
    // Cleared before adding, so that one typed text leads to one update.
    m_inputJinZuan->Changed.Clear();
    m_inputJinZuan->Changed.Add([this](const std::string& text) { UpdateZuan(text); });
    // This button only opens the confirmation; the exchange itself waits for m_OK.
    VKTools::AddListener(m_duihuan, [this] { SetShow(m_Tip, true); });
    for (const Bound<Button>* button : {&m_shutTip, &m_closeTip, &m_CancelBtn})
        VKTools::AddListener(*button, [this] { SetShow(m_Tip, false); });
    VKTools::AddListener(m_OK, [this] { return Exchange(); });
    UpdateZuan("0");
}

// Empty text changes no number and writes the last one back into the field. With 8 owned, typing
// 12 shows a tip and gives 8, typing 5 gives 5, and typing "abc" keeps what was there.
void ItemDesUIItem::UpdateZuan(const std::string& text) {
    if (!text.empty()) {
        // 0 stands for the number as it is; so does what is no number.
        const int32_t typed = Engine::ParseOr0<int32_t>(text);
        // A step down from 0 arrives here as -1, which the max turns back into 0.
        currentJinZuan = typed < 1 ? std::max(currentJinZuan, 0) : typed;
        if (const int32_t owned = VKTools::GetItemNum(GoldDiamonds); currentJinZuan > owned) {
            ShowTips(Language("超过金钻拥有数量"));
            currentJinZuan = owned;
        }
        // Widened before the multiplication, so that a large amount can't overflow 32 bits.
        SetText(m_zuanNum, std::to_string(int64_t(currentJinZuan) * ItemId::DiamondsPerGold));
    }
    // Written back in each case, since the number may differ from what was typed. It is set
    // silently because this method is itself the handler of Changed.
    m_inputJinZuan->SetTextSilently(std::to_string(currentJinZuan));
    m_duihuan->SetInteractable(currentJinZuan > 0);
}

// The amount is handed over before the wait. If the exchange fails, the chosen number stays as it
// is and only the confirmation is gone.
Engine::Task<> ItemDesUIItem::Exchange() {
    if (VKTools::GetItemNum(GoldDiamonds) < 1 || currentJinZuan == 0) co_return;
    SetShow(m_Tip, false);
    const auto exchange = VKTools::ExchangeGold(currentJinZuan);
    const bool exchanged = co_await exchange;
    if (!exchanged) co_return;
    ShowTips(Language("兑换成功"));
    // The tip above doesn't need this form, but the lines below use its members, and it may have
    // been closed during the wait.
    if (!IsAlive()) co_return;
    // The owned number is read again after the exchange, so the next offer starts with all that is
    // left.
    currentJinZuan = VKTools::GetItemNum(GoldDiamonds);
    UpdateZuan("0");
}

// --- A source

void ItemDesFromUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* given = userdata.TryGet<SourceData>();
    if (!given) return;
    // A copy, because the click comes later and must not depend on the value this was opened with.
    const SourceData data = *given;
    SetLanguage(m_text, data.mText);
    // A lock id of 0 means no lock. A true answer from IsLockPanel counts as open here, whatever
    // its name suggests.
    const bool isOpen = data.lockid == 0 || VKTools::IsLockPanel(data.lockid);
    // A source at level 12 stays locked while the account is at 11. A missing level was read as 0.
    const bool isReached = VK_Base::Data::AccountInfo::GetInstance().accountCurrentMapId >= data.mLevelID;
    SetShow(m_lock, !isOpen || !isReached);
    // A source without a target shows neither the lock nor the button once it is open and reached;
    // its text alone tells where to look.
    SetShow(mGoButton, isOpen && isReached && !data.mSource.empty());
    // If LeaveResult answers true, the way is only stored in mGoToPanel, to be taken later;
    // otherwise it is taken at once. The data is held by value, as this form may be gone by then.
    VKTools::AddListener(mGoButton, [data] {
        if (LeaveResult())
            VK_Base::RookieGuideData::mGoToPanel = [data] { GotoPanel(data); };  // in the lobby
        else
            GotoPanel(data);
    });
}

// The texts decide how many sources there are, and the other lists are matched by position. Texts
// "a,b" with levels "5" give a the level 5 and b the level 0. Access without any text is logged
// and gives no source.
std::vector<ItemDesFromUIItem::SourceData> ItemDesFromUIItem::SourcesOf(const ItemConfig& item) {
    const auto access = Entries(item.itemAccess), texts = Entries(item.sourceText),
               levels = Entries(item.sourceLevelID);
    if (texts.empty() && !access.empty()) LOG::logError("有配置未填");
    std::vector<SourceData> sources;
    for (size_t i = 0; i < texts.size(); ++i)
        sources.push_back({At(access, i), texts[i], Engine::ParseOr0<int32_t>(At(levels, i)), At(item.lockId, i)});
    return sources;
}

// A source is split into the form to open, a button to press in it and one more argument; the last
// two may be missing. RewardUIForm is closed first, even when no form is named.
void ItemDesFromUIItem::GotoPanel(const SourceData& data) {
    const auto parts = DataConfig::StringArray(data.mSource);
    VKUIManager::CloseUI<RewardUIForm>();
    if (parts.empty() || parts[0].empty()) return;
    const std::string button = At(parts, 1);
    // Without a button the number passed is 200, with one it is 500.
    VKTools::OpenUIAndClickButton(parts[0], button, button.empty() ? 200 : 500, At(parts, 2));
}

}  // namespace VK_UI
