/*
 * Shows the player's mails and lets him read them, take their goods and delete them. The list
 * lives in the shared state mMailData, not in the form, so it outlasts the window and also feeds
 * the red dot. Each action asks the server first, then changes that state by the reply, and
 * LoadEmail or an item's Refresh brings the view in line. As the form can close during any wait,
 * the coroutines test IsAlive before they touch its widgets.
 */
#include "game/Screens/Mail/EmailUIForm.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Framework/LOG.h"
#include "game/Screens/Mail/MailText.h"
#include "game/Screens/RedDots/HubDot.h"
#include "game/Screens/Tools/RewardTools.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Tables/Config/Limits.h"
#include "game/Tables/Messages/C2SDeleteMail.h"
#include "game/Tables/Messages/C2SGetAllMail.h"
#include "game/Tables/Messages/C2SReadMail.h"
#include "game/Tables/Messages/C2SReceiveMail.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/Mail.h"

namespace VK_UI {

ENGINE_REGISTER(EmailUIForm, UIFormBase);
ENGINE_REGISTER(EmailUIItem, UIFormBase);

// The condition reads the shared list whenever it is called, so the dot needs no open form; before
// the mails are loaded it is false.
const HubDot s_mail("m_Mail", [] {
    const auto& known = EmailUIFormState::mMailData;
    return known && std::ranges::any_of(known->MailList(), [](const auto& mail) {
               return EmailUIFormState::IsWaiting(*mail);
           });
});

// The server takes so many at once. These go, the others stay in the list.
static std::vector<uint64_t> NextPortion(std::vector<uint64_t>& ids) {
    constexpr size_t most = 1000;
    // The minimum keeps the end inside the list: 2500 ids go as 1000, 1000 and 500. As each call
    // shortens the list, the loops that use it come to an end.
    const auto end = ids.begin() + static_cast<std::ptrdiff_t>(std::min(ids.size(), most));
    std::vector<uint64_t> portion(ids.begin(), end);
    ids.erase(ids.begin(), end);
    return portion;
}

// --- The list

void EmailUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    Hear(NewMail, [this] { LoadEmail(); });
    AddClick(m_shut, [this] { Close(); });
    AddClick(m_rule, [this] { SetShow(m_ruleDes, true); });
    AddClick(m_shutRule, [this] { SetShow(m_ruleDes, false); });
    AddClick(m_recieveAll, [this] { return ReceiveAllEmail(); });
    AddClick(m_delete, [this] { return DeleteReadedMail(); });
    SetShow(m_reward, false);
    Begin();
}

Engine::FreeTask<> EmailUIForm::Begin() {
    const auto reply = co_await Msg::Ask<Msg::C2SGetAllMail>();
    // Without a reply, or with the form gone, the earlier state stays as it was.
    if (!reply || !IsAlive()) co_return;
    mMailData = reply;
    LoadEmail();
}

// Rebuilds the whole view from the shared list, so it can be called after any change to it.
void EmailUIForm::LoadEmail() {
    if (!mMailData) return;
    const auto& all = mMailData->MailList();
    // Counts the full list, including mails that are dropped below because no text is found for
    // them.
    SetText(m_Num, std::to_string(all.size()));
    SetShow(m_ShowEmailNum, all.size() < Limits::Letters);
    SetShow(m_Limit, all.size() >= Limits::Letters);
    // Darkens the delete button when there is nothing to delete. For an empty list all_of is true,
    // so it is dark then too.
    SetShow(m_shadowdelete, std::ranges::all_of(all, [](const auto& mail) { return IsWaiting(*mail); }));

    // A copy, so that filtering and sorting leave the shared list untouched.
    auto shown = all;
    std::erase_if(shown, [](const auto& mail) {
        if (TextOf(*mail)) return false;
        LOG::logError("没有这个配置id" + std::to_string(mail->ConfigId()));
        return true;
    });
    // Unread come first, since false sorts before true. The complement turns the time around: of
    // 100 and 200, the mail sent at 200 comes first. The stable sort keeps the given order for
    // equal times.
    const auto order = [](const MailRef& mail) { return std::pair(mail->IsRead(), ~mail->SendTime()); };
    std::ranges::stable_sort(shown, {}, order);
    if (shown.empty()) SetShow(m_reward, false);
    // The one that he reads stays open.
    const uint64_t read = mCurrentEmailItem ? mCurrentEmailItem->mMailData->Id() : 0;
    // Searches by id, not by pointer, because ReceiveEmail replaces mails with new objects. If the
    // mail is gone, or none was open, the first one opens.
    auto open = std::ranges::find(shown, read, &Msg::Mail::Id);
    if (open == shown.end()) open = shown.begin();
    // With no mails `open` is the end and must not be dereferenced, hence the null pointer.
    FillItems<EmailUIItem>(m_Content, shown,
                           [this, open = shown.empty() ? nullptr : *open](EmailUIItem& item, const MailRef& mail) {
                               AddClick(item.m_Click, [this, item = Ref<EmailUIItem>(&item)] { SelectedMail(item); });
                               if (mail == open) SelectedMail(&item);
                           });
}

void EmailUIForm::SelectedMail(const Ref<EmailUIItem>& item) {
    // The old item may be gone after the list was filled anew, so the reference is tested first.
    if (mCurrentEmailItem) mCurrentEmailItem->SetChosen(false);
    mCurrentEmailItem = item;
    item->SetChosen(true);
    LoadEmailContent(*item->mMailData);
    // One with goods counts as read when they are taken.
    if (item->mMailData->AwardList().empty() && !item->mMailData->IsRead()) ReadTheMail(item);
}

Engine::FreeTask<> EmailUIForm::ReadTheMail(Ref<EmailUIItem> item) {
    // Keeps the mail itself, since the item may be destroyed while the request is under way.
    const MailRef mail = item->mMailData;
    Msg::C2SReadMail request;
    request.SetId(mail->Id());
    const auto reply = co_await Ask(request);
    if (!reply) co_return;
    // Recorded in the shared mail even if the form has closed. The list isn't sorted again here,
    // so the mail keeps its place under the player's finger until the next LoadEmail.
    mail->SetIsRead(true);
    if (item) item->Refresh();
    // This mail is read and has no goods, so there is now something to delete and the list needn't
    // be searched.
    if (IsAlive()) SetShow(m_shadowdelete, false);
}

void EmailUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    mMailData = userdata.As<std::shared_ptr<Msg::Mail>>();
    // Falls back to empty texts if the mail has none.
    const auto text = TextOf(*mMailData).value_or(MailText());
    SetText(m_MailTitle, text.Title);
    SetText(m_Sender, text.Sender);
    SetChosen(false);
    Refresh();
}

void EmailUIItem::Refresh() {
    SetShow(m_MailRed, EmailUIFormState::IsWaiting(*mMailData));
    SetShow(m_MailIcon, !mMailData->IsRead());
    SetShow(m_OpenIcon, mMailData->IsRead());
    SetShow(m_shadow, mMailData->IsRead());
}

// --- The chosen mail

void EmailUIForm::LoadEmailContent(const Msg::Mail& mail) {
    const auto text = TextOf(mail).value_or(MailText());
    SetText(m_title, text.Title);
    SetText(m_mailContent, text.Body);
    SetShow(m_reward, true);
    SetShow(m_awardlist, !mail.AwardList().empty());
    SetShow(m_recieve, HoldsGoods(mail));
    SetShow(m_deletemail, !HoldsGoods(mail));
    // Captures the id, not the reference to the mail, which may no longer be valid when the button
    // is pressed.
    AddClick(m_recieve, [this, id = mail.Id()] { return ReceiveEmail({id}); });
    AddClick(m_deletemail, [this, id = mail.Id()] { return DeleteOne(id); });
    ShowGoods(m_RewardContent, mail.AwardList(),
              [isTaken = mail.IsReceive()](RewardItem& item) { SetShow(item.AlreadyGetImage, isTaken); });
}

// Takes the goods portion by portion and gathers them, so that the player sees one window of
// rewards for all of them.
Engine::Task<> EmailUIForm::ReceiveEmail(std::vector<uint64_t> ids) {
    std::vector<std::shared_ptr<Msg::Item>> goods;
    while (!ids.empty()) {
        Msg::C2SReceiveMail request;
        request.Ids() = NextPortion(ids);
        const auto reply = co_await Ask(request);
        // The shared list may have been dropped during the wait, and the code below writes to it.
        if (!mMailData) co_return;
        // No answer at all ends the loop, while an error from the server costs only this portion.
        // What was received before is still shown.
        if (!reply && !reply.Error()) break;
        if (!reply) continue;  // the bag may be full, but others hold something else
        goods.insert(goods.end(), reply->AwardList().begin(), reply->AwardList().end());
        for (const auto& changed : reply->Mail()) {
            const auto sameId = [&](const auto& mail) { return mail->Id() == changed->Id(); };
            // Swaps in the server's version of each changed mail, so its new state appears at the
            // next LoadEmail.
            std::ranges::replace_if(mMailData->MailList(), sameId, changed);
        }
    }
    VKTools::ShowRewardItems(goods);
    if (IsAlive()) LoadEmail();
}

Engine::Task<> EmailUIForm::ReceiveAllEmail() {
    // Collects the ids before any request, as the replies change the list that is searched here.
    std::vector<uint64_t> ids;
    if (mMailData)
        for (const auto& mail : mMailData->MailList())
            if (HoldsGoods(*mail)) ids.push_back(mail->Id());
    if (ids.empty()) {
        ShowTips(Language("没有可领取的物品"));
        co_return;
    }
    const auto receiving = ReceiveEmail(std::move(ids));
    co_await receiving;
}

Engine::Task<bool> EmailUIForm::DeleteMail(std::vector<uint64_t> ids) {
    bool isDone = false;
    while (!ids.empty()) {
        Msg::C2SDeleteMail request;
        request.MailIds() = NextPortion(ids);
        const auto reply = co_await Ask(request);
        // Stops at the first failure; portions deleted before it stay deleted and still count for
        // the result.
        if (!reply || !mMailData) break;
        // Removes just the ids that the server names, which may be fewer than were asked for.
        std::erase_if(mMailData->MailList(),
                      [&](const auto& mail) { return std::ranges::count(reply->MailIds(), mail->Id()) > 0; });
        isDone |= !reply->MailIds().empty();
    }
    // Also runs after a failure, so that the view matches what was deleted until then.
    if (mMailData && IsAlive()) LoadEmail();
    co_return isDone;
}

Engine::Task<> EmailUIForm::DeleteOne(uint64_t id) {
    const auto deleting = DeleteMail({id});
    co_await deleting;
}

Engine::Task<> EmailUIForm::DeleteReadedMail() {
    std::vector<uint64_t> ids;
    if (mMailData)
        for (const auto& mail : mMailData->MailList())
            if (!IsWaiting(*mail)) ids.push_back(mail->Id());
    if (ids.empty()) co_return;
    const auto deleting = DeleteMail(std::move(ids));
    const bool done = co_await deleting;
    // Stays silent when the server has deleted nothing.
    if (done) ShowTips(Language("删除完毕"));
}

}  // namespace VK_UI
