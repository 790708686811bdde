/*
 * Declares the friends screen and the row that its three lists share. The row fills in the player
 * and hides its action buttons; the form then shows those that suit the page and gives them their
 * clicks, which is why they are public. What the form shows comes mostly from the static lists it
 * inherits from FriendUIFormState, so they outlast it. Bound members are tied to nodes by path, so
 * a renamed node in the template needs the same change here.
 */
#pragma once

#include "engine/UI/TextInput.h"
#include "game/Account/State/SocialState.h"
#include "game/Screens/Widgets/Tabs.h"

namespace Msg {
// A declaration is enough, as the header handles it through shared_ptr alone.
class FriendInfo;
}  // namespace Msg

namespace VK_UI {

// Somebody with what the player can do about him. Opened with his FriendInfo.
class FriendUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

    // Asks somebody to be friends; from any screen. Once that is done, the button can't be pressed any more.
    static Task<> RequestAddFriend(uint64_t id, Ref<Button> button);

    // For the lists around it, which show those that count there.
    Bound<Button> m_Give{this, "m_Give"};
    // Lies below m_Give, so it disappears with that button while friends are being deleted.
    Bound<SceneObject> m_AlreadyGive{this, "m_Give/m_AlreadyGive"};
    Bound<Button> m_Get{this, "m_Get"};
    Bound<Button> m_Delete{this, "m_Delete"};
    Bound<Button> m_Agree{this, "m_Agree"};
    Bound<Button> m_Ignore{this, "m_Ignore"};
    Bound<Button> m_Add{this, "m_Add"};

private:
    Bound<Image> m_head{this, "m_head"};
    // The same node as m_head, bound a second time for its button.
    Bound<Button> m_headButton{this, "m_head"};
    Bound<Image> m_frame{this, "m_frame"};
    Bound<Text> m_username{this, "m_username"};
    Bound<SceneObject> m_Title{this, "m_Title"};
    Bound<Text> m_level{this, "m_level"};
    Bound<Text> m_serverNum{this, "m_serverNum"};
    Bound<Text> m_LixianTime{this, "m_LixianTime"};
};

// Friends and their gifts, who would like to be one, and who might be.
class FriendUIForm final : public UIFormBase, public FriendUIFormState {
public:
    void OnInit(const Value& userdata) override;
    void OnClose(const Value& userdata) override;

private:
    using FriendRef = std::shared_ptr<Msg::FriendInfo>;
    using Ids = std::vector<uint64_t>;
    // The values are the positions in m_Pages and are compared with Chosen(), so both must keep
    // the same order: ApplicationsPage is 1, the "m_invite" entry.
    enum Page : size_t { FriendsPage, ApplicationsPage, SearchPage };

    FreeTask<> Begin();
    void ShowPage(size_t page);
    void Refresh();  // after any change
    void LoadFriendInfo();
    void LoadInviteFriend();
    // Takes its players as an argument, because they are either the recommended ones or the result
    // of a search.
    void LoadSearchFriend(const std::vector<FriendRef>& players);
    void SetDeleting(bool deleting);

    Task<> GiveAll();
    Task<> GiveFriendOne(uint64_t id);
    Task<> ReceiveOne(uint64_t id);
    Task<> DeleteFriend(uint64_t id);
    Task<> AddOrIgnorAll(Ids ids, bool isadd);
    Task<> Search();

    // Affects the friends page alone. Choosing a page resets it, so delete mode doesn't survive a
    // change of page.
    bool m_isDeleting = false;
    Bound<Button> m_close{this, "m_close"};
    Tabs m_Pages{this,
                 {{"m_friend", "m_friend/m_chooseFriend", "m_FriendPanel"},
                  {"m_invite", "m_invite/m_chooseInvite", "m_AddPanel"},
                  {"m_add", "m_add/m_chooseSearch", "m_SearchPanel"}}};
    Bound<SceneObject> m_friendRed{this, "m_friend/m_friendRed"};
    // Shows the dot for applications, in spite of its name, and so sits on the tab of that page.
    Bound<SceneObject> m_searchRed{this, "m_invite/m_searchRed"};
    // Friends
    Bound<SceneObject> m_FriendContent{this, "m_FriendPanel/m_FriendContent"};
    Bound<SceneObject> m_Nobody{this, "m_FriendPanel/m_Nobody"};
    Bound<Text> m_nowNum{this, "m_FriendPanel/m_nowNum"};
    Bound<Text> m_allNum{this, "m_FriendPanel/m_allNum"};
    Bound<Button> m_GiveAll{this, "m_FriendPanel/m_GiveAll"};
    // Appears once the day's gifts are used up, when the rows stop offering m_Get.
    Bound<SceneObject> m_GiveMax{this, "m_FriendPanel/m_GiveMax"};
    Bound<Button> m_Delete{this, "m_FriendPanel/m_Delete"};
    // Stays as long as delete mode lasts, even when the last friend is gone and m_Delete is
    // hidden; it is the way out.
    Bound<Button> m_Finish{this, "m_FriendPanel/m_Finish"};
    Bound<Button> m_shop{this, "m_FriendPanel/m_shop"};
    // Applications
    Bound<SceneObject> m_RequestContent{this, "m_AddPanel/m_RequestContent"};
    Bound<SceneObject> m_Null{this, "m_AddPanel/m_Null"};
    // Number of applicants and their limit, as in "3/20" for a limit of 20.
    Bound<Text> m_addnum{this, "m_AddPanel/m_addnum"};
    Bound<Button> m_Ignore{this, "m_AddPanel/m_Ignore"};
    Bound<Button> m_Agree{this, "m_AddPanel/m_Agree"};
    // Others
    Bound<Engine::TextInput> m_InputField{this, "m_SearchPanel/m_InputField"};
    Bound<Button> m_SearchID{this, "m_SearchPanel/m_SearchID"};
    Bound<SceneObject> m_SearchContent{this, "m_SearchPanel/m_SearchContent"};
    // Shown whenever the list is filled with nobody, be it after a search or before recommended
    // players are known.
    Bound<SceneObject> m_NoSearch{this, "m_SearchPanel/m_NoSearch"};
};

}  // namespace VK_UI
