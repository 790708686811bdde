// Heads, frames and titles: three lists of one kind, in which the player chooses what he wears.
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/AccountNews.h"
#include "game/Account/State/TempleState.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Profile/HeadFrameUIItem.h"
#include "game/Screens/Profile/UserUIForm.h"
#include "game/Screens/Widgets/HeroIconUIitem.h"
#include "game/Screens/Widgets/TitleUIItem.h"
#include "game/Tables/Messages/C2SWearFrame.h"
#include "game/Tables/Messages/C2SWearHeadIcon.h"
#include "game/Tables/Messages/C2SWearTitle.h"
#include "game/Tables/Messages/S2CGetRedInfo.h"

namespace VK_UI {

using VK_Base::Data::AccountInfo, VK_Base::Data::RoleInfo;

ENGINE_REGISTER(HeadFrameUIItem, UIFormBase);

// The row's block means that the player has the frame, so the lock shows when it is false. A frame
// found among the items sets it to true; otherwise the value stays as Fill left it.
void HeadFrameUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    mConfig = RowIn<FrameConfig>(userdata);
    if (!mConfig) return;
    SetSprite(m_Icon, "CharacterPic/" + mConfig->icon);
    const auto& items = AccountInfo::GetInstance().accountItems;
    if (items && items->Find(mConfig->id)) mConfig->block = true;
    SetShow(m_Lock, !mConfig->block);
}

namespace {

// Heads, Frames and Titles tell the templates below what differs between the lists: the table row,
// the widget, the request and the field of the role. A new kind also needs a Preview for its row.
struct Heads {
    using Row = HeadConfig;
    using Item = HeroHeadUIItem;
    using Request = Msg::C2SWearHeadIcon;
    // A pointer to a member, so that Role().*Kind::Worn can both read and set what is worn.
    static constexpr auto Worn = &RoleInfo::headIcon;
};
struct Frames {
    using Row = FrameConfig;
    using Item = HeadFrameUIItem;
    using Request = Msg::C2SWearFrame;
    static constexpr auto Worn = &RoleInfo::frame;
};
struct Titles {
    using Row = TitleConfig;
    using Item = TitleUIItem;
    using Request = Msg::C2SWearTitle;
    static constexpr auto Worn = &RoleInfo::title;
};

// The role must have been loaded, as it is dereferenced without a check.
RoleInfo& Role() {
    return *AccountInfo::GetInstance().accountRoleInfo;
}

}  // namespace

// Heads and frames share this panel and its list, so switching between them fills it anew. Titles
// have a panel of their own.
UserUIForm::Picker UserUIForm::HeadPicker() const {
    return {m_HeadPanel, m_ChangeScrollView, m_notHave, m_HeadName, m_SourceText, m_CofirmLight};
}
UserUIForm::Picker UserUIForm::TitlePicker() const {
    return {m_TitlePanel, m_ChangeTitleScroll, m_notHaveTitle, m_HeadTitleName, m_SourceTextTitle, m_CofirmLightTitle};
}

void UserUIForm::OpenHead() {
    SetShow(m_ChooseHeadToggle, true);
    SetShow(m_ChooseFrameToggle, false);
    // Choosing a head previews only the head, so the frame beside it is set here; OpenHeadFrame
    // does the reverse.
    SetHeadFrame(m_currentFrame);
    Fill<Heads>(HeadPicker());
}
void UserUIForm::OpenHeadFrame() {
    SetShow(m_ChooseHeadToggle, false);
    SetShow(m_ChooseFrameToggle, true);
    SetHeadIcon(m_currentHead);
    Fill<Frames>(HeadPicker());
}
void UserUIForm::OpenTitle() {
    Fill<Titles>(TitlePicker());
}

template <class Kind>
void UserUIForm::Fill(Picker picker) {
    using Row = typename Kind::Row;
    SetShow(picker.Panel, true);
    std::vector<const Row*> rows;
    for (const auto& row : DataConfig::Get<typename Row::Table>().values) {
        // Both flags are kept in the shared table rows and worked out again at each filling,
        // before the sort reads them.
        row->block = TempleUIFormState::IsOwned(*row);
        row->bNew = IsNew(row->id);
        rows.push_back(row.get());
    }
    // What he has comes first, and of that what he wears, and then what is new.
    std::ranges::stable_sort(rows, std::greater(), [](const Row* row) {
        // Sorted downwards, true comes before false: (1,1,0), then (1,0,1), then (1,0,0), then all
        // that he lacks. Equal rows keep the order of the table.
        return std::tuple(row->block, row->id == Role().*Kind::Worn, row->bNew);
    });
    FillItems<typename Kind::Item>(picker.List, rows, [this, picker, first = rows.front()](auto& item, const Row* row) {
        item.Object().SetName("Portrait" + std::to_string(row->id));
        SetShow(item.mRed, row->bNew);
        const auto choose = [this, picker, row, chosen = Ref(&item)] { Choose<Kind>(picker, chosen, *row); };
        AddClick(item.mButton, choose);
        // The first row after sorting is chosen at once, so the preview and the wear button match
        // the list from the start. It is the worn one if he has it.
        if (row == first) choose();
    });
}

template <class Kind>
void UserUIForm::Choose(const Picker& picker, const Ref<typename Kind::Item>& item, const typename Kind::Row& row) {
    // One mark serves all three lists: the former choice loses it before the new one gets it.
    SetShow(mLastChoose, false);
    mLastChoose = item->mChoose;
    SetShow(mLastChoose, true);
    // The flag is cleared as it is read, so choosing the same item again doesn't add its id to
    // mClearRed a second time.
    if (std::exchange(row.bNew, false)) {
        SetShow(item->mRed, false);
        const auto id = static_cast<uint32_t>(row.id);
        mClearRed.push_back(id);
        if (mRedInfo) std::erase(mRedInfo->ItemId(), id);
    }
    Preview(row);
    SetShow(picker.NotOwned, !row.block);
    SetShow(picker.Wear, row.block);
    SetText(picker.Name, row.Names());
    SetLanguage(picker.Source, row.des);
    // The button takes copies of the panel and the id, because the picker is only a reference
    // here.
    AddClick(picker.Wear, [this, panel = picker.Panel, id = row.id] { return Wear<Kind>(panel, id); });
    UpdateRed();
}

void UserUIForm::Preview(const HeadConfig& row) {
    SetSprite(m_currentHead, "CharacterPic/" + row.icon);
}
void UserUIForm::Preview(const FrameConfig& row) {
    SetSprite(m_currentFrame, "CharacterPic/" + row.icon);
}
void UserUIForm::Preview(const TitleConfig& row) {
    ShowTitle(*this, m_ShowTitle, row.id);
}

template <class Kind>
Engine::Task<> UserUIForm::Wear(Ref<SceneObject> panel, int32_t id) {
    // What he wears already needs no request; the panel just closes.
    if (Role().*Kind::Worn != id) {
        typename Kind::Request request;
        request.SetConfigId(static_cast<uint32_t>(id));
        const auto reply = co_await Ask(request);
        if (!reply) co_return;
        // The account is updated even if the form has closed during the wait; only what follows
        // the IsAlive check touches the form.
        Role().*Kind::Worn = static_cast<int32_t>(reply->ConfigId());
        AI::TriggerBus::PostTrigger(ProfileChanged);
    }
    if (!IsAlive()) co_return;
    SetShow(panel, false);
    ShowCard();
}

}  // namespace VK_UI
