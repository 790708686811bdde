/*
 * Shows a list of notices with the text of the chosen one, and keeps track of which have been
 * read. OnInit either wraps the NoticeData it got in a reply object of its own or asks the server;
 * both ways go on in LoadPanel, and Shown() picks the object in use. Choosing a notice adds its id
 * to the read ids, at once or after the server has replied. On closing, the read ids go into the
 * preference that Read() returns.
 */
#include "game/Screens/Common/NoticeUIForm.h"

#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Tables/Messages/C2SGetNotice.h"
#include "game/Tables/Messages/C2SLookNotice.h"
#include "game/Tables/Messages/NoticeInfo.h"

namespace VK_UI {
namespace {

constexpr const char* ReadNotices = "NoticeLookData";  // preference

}  // namespace

ENGINE_REGISTER(NoticeUIForm, UIFormBase);
ENGINE_REGISTER(NoticeUIItem, UIFormBase);

std::vector<uint32_t> NoticeUIForm::Read() {
    const auto stored = VKTools::GetIntArray(ReadNotices);
    return {stored.begin(), stored.end()};
}

void NoticeUIForm::Remember(const std::vector<std::shared_ptr<Msg::NoticeInfo>>& notices) {
    std::vector<int32_t> ids;
    for (const auto& notice : notices) ids.push_back(static_cast<int32_t>(notice->ConfigId()));
    VKTools::SetIntArray(ReadNotices, ids);
}

void NoticeUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit({});
    AddClick(m_CloseButton, [this] { Close(); });
    AddClick(m_ShutNotice, [this] { Close(); });
    m_ContentText->SetText("");
    if (const auto* data = userdata.TryGet<NoticeData>()) {
        // Has to be set before LoadPanel, since Shown() chooses by it.
        mLogin = true;
        m_ownNotice = std::make_shared<Msg::S2CGetNotice>();
        m_ownNotice->NoticeInfos() = data->NoticeInfos;
        m_ownNotice->LookConfigIds() = data->LookConfigIds;
        LoadPanel();
    } else {
        Load();
    }
}

Engine::FreeTask<> NoticeUIForm::Load() {
    mNotice = co_await Msg::Ask<Msg::C2SGetNotice>();
    // The form may have been closed while the request ran.
    if (IsAlive()) LoadPanel();
}

Engine::FreeTask<> NoticeUIForm::LoadPanel() {
    // Without a reply there is nothing to list, and the text stays empty.
    if (!Shown()) co_return;
    // A copy, so the list stays the same while the coroutine waits for the items.
    const auto notices = Shown()->NoticeInfos();
    if (notices.empty()) m_ContentText->SetText(Language("Notice_None"));
    const auto filling =
        FillItems<NoticeUIItem>(m_ListScrollView, notices, [this](NoticeUIItem& item, const auto& notice) {
            const auto choose = [this, &item, notice] { Choose(&item, *notice); };
            AddClick(item.TheButton(), choose);
            // The first notice is chosen at once, so that a text shows without a tap. The copied
            // list shares its pointers with the original, so comparing them is enough.
            if (notice == Shown()->NoticeInfos().front()) choose();
        });
    // Posted only when the items are there, since ShowItemRed reaches only items that exist.
    if (co_await filling) AI::TriggerBus::PostTrigger(UserUIFormState::MarksChanged);
}

void NoticeUIForm::Choose(const Ref<NoticeUIItem>& item, const Msg::NoticeInfo& notice) {
    for (const auto& other : m_ListScrollView->GetComponentsInChildren<NoticeUIItem>(true))
        other->SetChosen(other == item);
    m_ContentText->SetText(Language(notice.Text()));
    auto& read = Shown()->LookConfigIds();
    // A notice that was read before ends here, so choosing it again neither stores its id twice
    // nor sends another request.
    if (std::ranges::count(read, notice.ConfigId())) return;
    if (mLogin)
        read.push_back(notice.ConfigId());
    else
        ReportRead(notice.ConfigId());
}

Engine::FreeTask<> NoticeUIForm::ReportRead(uint32_t id) {
    Msg::C2SLookNotice request;
    request.ConfigIds() = {id};
    const auto reply = co_await Ask(request);
    // mNotice is checked again after the wait, as it may have been dropped meanwhile.
    if (!reply || !mNotice) co_return;
    auto& read = mNotice->LookConfigIds();
    // The ids come from the reply, so only what the server confirms counts as read.
    read.insert(read.end(), reply->ConfigIds().begin(), reply->ConfigIds().end());
    AI::TriggerBus::PostTrigger(UserUIFormState::MarksChanged);
}

void NoticeUIForm::OnClose(const Value&) {
    AI::TriggerBus::PostTrigger(UserUIFormState::MarksChanged);
    // When no notices came, the preference keeps what it had.
    if (!Shown()) return;
    const auto& read = Shown()->LookConfigIds();
    VKTools::SetIntArray(ReadNotices, std::vector<int32_t>(read.begin(), read.end()));
}

void NoticeUIForm::ShowItemRed(uint32_t id, bool bred) {
    for (const auto& item : m_ListScrollView->GetComponentsInChildren<NoticeUIItem>(true)) {
        if (item->mId == id) item->ShowRed(bred);
    }
}

void NoticeUIItem::OnInit(const Value& userdata) {
    const auto notice = userdata.As<std::shared_ptr<Msg::NoticeInfo>>();
    mId = notice->ConfigId();
    SetLanguage(m_Text, notice->Title());
    SetChosen(false);
    ShowRed(false);
}

}  // namespace VK_UI
