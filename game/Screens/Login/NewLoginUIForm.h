/*
 * Declares the log-in window, which also serves as the data object of an AI flow. The methods of
 * its steps take a `finish` callback, and the same callback type goes through the log-in,
 * registration, store and server methods, so a step that waits for the player or the network can
 * carry it along. What one step finds out, such as the server list and the chosen server, stays in
 * the form's fields for the next. Server groups call back into the form through ShowAllServer,
 * while single servers report by the events in ServerItems.h.
 */
#pragma once

#include "engine/UI/Dropdown.h"
#include "engine/UI/TextInput.h"
#include "game/Account/State/LoginState.h"
#include "game/Framework/Flows/AIRootNode.h"
#include "game/Screens/Login/LoginAccounts.h"
#include "game/Screens/Login/LoginSdk.h"
#include "game/Screens/Login/ServerItems.h"
#include "game/Screens/UIFormBase.h"

namespace Msg {
// Forward declarations are enough here, because these messages appear only inside shared pointers;
// code that reads their fields has to include the full headers.
class C2STapTapLogin;
class S2CGetAllServers;
}  // namespace Msg

namespace VK_UI {

// The log-in. A flow leads through it, and buttons jump to any step of it:
//
//     log in with the account of last time, else ask for one -> choose a server, unless the account has one -> ready
//
// The start button then takes the player to his server: to the lobby, or to the choice of his first hero.
class NewLoginUIForm final : public UIFormBase, public AI::IAIData, public NewLoginUIFormState, public LoginAccounts {
public:
    // Renaming this key would make the stored answers of earlier players unfindable, so they would
    // be asked again.
    static constexpr const char* Agreed = "XIE_YI";  // in the preferences, 1 once the player accepts the rules

    void OnInit(const Value& userdata) override;
    void ReleaseReferences() override;

    bool ChoosedServer() const;
    // A ServerSeletButtonItem calls this from its click, with itself and its own group. The item
    // is passed along so that its SelectTag can be reached, and the list comes by value, so it
    // doesn't depend on the item staying alive.
    void ShowAllServer(const Ref<ServerSeletButtonItem>& item, ServerList servers);

private:
    using LoginReply = std::shared_ptr<Msg::S2CLogin>;
    using Node = AI::BaseAINode::Node;

    // --- The flow
    void CreateLoginAI();
    // Takes one of the node fields below, which is why they are kept after the flow is built.
    void Goto(const Node& node, const char* reason);
    Task<bool> IsLogined();
    void Login(Call finish);
    void SelectServerStep(const Node& node);
    void EnterStep(const Node& node);
    void EnterGame();

    // --- The account
    Task<> SubmitLogin(Call finish);
    // Both texts come by value: a coroutine keeps its own copies, while references could dangle
    // once the caller has gone on and this one still waits.
    Task<LoginReply> RequestLogin(std::string account, std::string password);
    void TakeLogin(const LoginReply& reply);
    void RegisterAccount(Call finish);
    Task<> SubmitRegister(Call finish);
    // Holds its own share of the reply, so the message lives as long as the check does.
    Task<> CheckRealName(LoginReply reply);
    void OnShiMingToLogin();
    void ForgetLogin();
    // Static, so it needs no form and can touch none of its fields.
    static void StopPlayTimer();
    void OpenUserLoginWindow(bool show);
    FreeTask<> ForgetAccount(std::string name);
    void LoginWithSaved();
    void OpenUserCenter(bool show);

    // --- Log-in through a store
    static ELogicSDKType GetLoginSDKType();
    void SetUpSDK();
    FreeTask<> LoginWithStore(Call finish);
    void OnOpenSDKLoginResponse(const std::string& response, Call finish);
    // The shared pointer keeps the request alive until the coroutine ends, even if its creator
    // returns first.
    FreeTask<> SendStoreLogin(std::shared_ptr<Msg::C2STapTapLogin> request, Call finish);
    void LoginOut();

    // --- The server
    FreeTask<> SelectServer(Call finish);
    // An ordinary method, not a coroutine, so a reference to the callback is enough; SelectServer
    // takes its copy by value because it can outlive the call.
    void ConfirmServer(const Call& finish);
    void ShowRecommendServer();
    void ShowExistServer();
    void ShowAllButton();
    void ShowServers(std::vector<ServerItemParam> servers);
    void ClearButtonSelectTag();
    bool IsFull() const;
    void UpdateServerInfoOrUserButton();
    void ShowSelectServer(bool show) { SetShow(m_ShowSelectServer, show); }

    // --- Into the game
    Task<> StartGame();
    Task<bool> RequestEnterGame();
    Task<bool> LoginToServer();
    bool IsStillWanted() const;
    Task<bool> LoginSuccess(uint32_t heroId);

    FreeTask<> ShowNotices();

    Ref<AI::AIRootNode> mLoginAI;
    // Handles into mLoginAI's flow: the check for a log-in, the log-in itself and the choice of a
    // server.
    Node mCheckLoginedNode, mLoginNode, mServerNode;
    std::shared_ptr<Msg::S2CGetAllServers> mServerList;
    // Has the type that ServerChosen carries, so a touched server can be kept without copying the
    // message.
    std::shared_ptr<Msg::ServerInfoProto> mNowSelectServer;
    Ref<AI::Timer> m_bannerTimer;
    int m_givenUp = 0;         // log-ins without an answer, which may still come
    bool m_isRefused = false;  // by the server that he wanted to enter

    using TextInput = Engine::TextInput;
    // Each Bound names a node by its path below the form's object. The paths have to match the
    // layout, so a node that is moved or renamed there needs its path changed here too.
    Bound<Button> m_loginButton{this, "LoginPanel/m_loginButton"};
    Bound<Button> m_StartButton{this, "LoginPanel/m_StartButton"};
    Bound<Engine::Toggle> m_checkToggle{this, "LoginPanel/m_checkToggle"};
    Bound<Button> m_agreeText{this, "LoginPanel/m_agreeText"};
    Bound<Button> m_rule1{this, "LoginPanel/m_rule1"};
    Bound<Button> m_rule2{this, "LoginPanel/m_rule2"};

    Bound<SceneObject> m_ShowSelectServer{this, "m_ShowSelectServer"};
    Bound<Text> m_DistrictName{this, "m_ShowSelectServer/m_DistrictName"};
    Bound<Button> m_changeDistrict{this, "m_ShowSelectServer/m_changeDistrict"};

    Bound<Image> m_userPanel{this, "m_userPanel"};
    Bound<Text> m_welcome{this, "m_userPanel/m_welcome"};
    Bound<Button> m_changeaccount{this, "m_userPanel/m_changeaccount"};

    Bound<Button> m_cadpatip{this, "Tips/m_cadpatip"};
    Bound<Button> m_UserCenter{this, "m_UserCenter"};
    Bound<Button> m_Notice{this, "m_Notice"};

    Bound<SceneObject> m_District{this, "m_District"};
    Bound<Button> m_have{this, "m_District/m_DistrictContent/m_have"};
    // Lies below m_have, so hiding that button hides its mark too; m_recommend_select_tag depends
    // on m_recommend in the same way.
    Bound<SceneObject> m_have_select_tag{this, "m_District/m_DistrictContent/m_have/m_have_select_tag"};
    Bound<Button> m_recommend{this, "m_District/m_DistrictContent/m_recommend"};
    Bound<SceneObject> m_recommend_select_tag{this, "m_District/m_DistrictContent/m_recommend/m_recommend_select_tag"};
    Bound<SceneObject> m_all_list{this, "m_District/m_DistrictContent/m_all_list"};
    Bound<Button> m_CorfirmBtn{this, "m_District/m_CorfirmBtn"};
    Bound<SceneObject> m_ChooseContent{this, "m_District/m_ChooseContent"};

    Bound<SceneObject> m_LoginWindow{this, "m_LoginWindow"};
    Bound<TextInput> m_Username{this, "m_LoginWindow/m_Username"};
    Bound<TextInput> m_Password{this, "m_LoginWindow/m_Password"};
    Bound<Button> m_UserLogin{this, "m_LoginWindow/m_UserLogin"};
    Bound<Button> m_gotoRegister{this, "m_LoginWindow/m_gotoRegister"};
    Bound<Button> m_CloseWindow{this, "m_LoginWindow/m_CloseWindow"};

    Bound<SceneObject> m_RegisterWindow{this, "m_RegisterWindow"};
    // Fields of their own, apart from those of m_LoginWindow, so text typed for a new account
    // doesn't overwrite what was typed for the log-in.
    Bound<TextInput> m_RegisterUsername{this, "m_RegisterWindow/m_RegisterUsername"};
    Bound<TextInput> m_RegisterPassword{this, "m_RegisterWindow/m_RegisterPassword"};
    Bound<Button> m_UserRegister{this, "m_RegisterWindow/m_UserRegister"};
    Bound<Button> m_gotoLogin{this, "m_RegisterWindow/m_gotoLogin"};
    Bound<Button> m_CloseRegister{this, "m_RegisterWindow/m_CloseRegister"};

    Bound<SceneObject> m_UserLoginWindow{this, "m_UserLoginWindow"};
    Bound<Engine::Dropdown> m_Dropdown{this, "m_UserLoginWindow/m_Dropdown"};
    Bound<Button> m_UserLogin2{this, "m_UserLoginWindow/m_UserLogin2"};
    Bound<Button> m_UserChangeAccount{this, "m_UserLoginWindow/m_UserChangeAccount"};
    Bound<Button> m_CloseUserLoginWindow{this, "m_UserLoginWindow/m_CloseUserLoginWindow"};
    Bound<Button> m_ShutUserLoginWindow{this, "m_UserLoginWindow/m_ShutUserLoginWindow"};

    Bound<SceneObject> m_UserCenterPanel{this, "m_UserCenterPanel"};
    Bound<Button> m_CloseCenterPanel{this, "m_UserCenterPanel/m_CloseCenterPanel"};
    Bound<Image> m_head{this, "m_UserCenterPanel/m_head"};
    Bound<Text> m_NameShow{this, "m_UserCenterPanel/m_NameShow"};
    Bound<Text> m_UserID{this, "m_UserCenterPanel/m_UserID"};
    Bound<Button> m_LogOut{this, "m_UserCenterPanel/m_LogOut"};
    Bound<Button> m_ChangeUser{this, "m_UserCenterPanel/m_ChangeUser"};
};

}  // namespace VK_UI
