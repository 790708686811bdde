// The servers that the log-in offers.
#include "engine/Core/Numbers.h"
#include "game/Screens/Login/NewLoginUIForm.h"
#include "game/Tables/Messages/RoleServer.h"
#include "game/Tables/Messages/S2CGetAllServers.h"
#include "game/Tables/Messages/ServerInfoProto.h"

namespace VK_UI {
namespace {

constexpr size_t GroupSize = 20;
constexpr int32_t FullState = 3;

}  // namespace

// A server with id 0 counts as no choice. ConfirmServer relies on this test before IsFull, which
// reads mNowSelectServer without testing it for null.
bool NewLoginUIForm::ChoosedServer() const {
    return mNowSelectServer && mNowSelectServer->ServerId() != 0;
}

void NewLoginUIForm::UpdateServerInfoOrUserButton() {
    ShowSelectServer(mLoginResult != nullptr);
    SetShow(m_UserCenter.Get(), mLoginResult != nullptr);
    if (!ChoosedServer()) m_DistrictName->SetText("");
}

// Shows the district part at once and fills it when the server list arrives. The caller doesn't
// wait; finish is called later, when a server has been confirmed.
Engine::FreeTask<> NewLoginUIForm::SelectServer(Call finish) {
    SetShow(m_LoginWindow, false);
    SetShow(m_RegisterWindow, false);
    ShowPart(m_District);
    // Without a list there is still a way out.
    AddClick(m_CorfirmBtn, [this, finish] {
        if (ChoosedServer())
            ConfirmServer(finish);
        else
            SelectServer(finish);
    });
    const auto wait = AskForServers();
    const auto reply = co_await wait;
    // Without a reply the button keeps the handler from above: it confirms a server chosen
    // earlier, or starts the request anew.
    if (!IsAlive() || !reply) co_return;

    // Has to be set before the lists are shown, since ShowRecommendServer and ShowAllButton read
    // it without a test for null.
    mServerList = reply;
    AddClick(m_have, [this] { ShowExistServer(); });
    AddClick(m_recommend, [this] { ShowRecommendServer(); });
    ShowRecommendServer();
    ShowAllButton();
    // SelectServer can run more than once on the same form, so the earlier listener is removed
    // before a new one is added.
    StopHearing(ServerChosen);
    Hear(ServerChosen, [this](const std::shared_ptr<Msg::ServerInfoProto>& server) {
        mNowSelectServer = server;
        UpdateServerInfoOrUserButton();
    });
    AddClick(m_CorfirmBtn, [this, finish] { ConfirmServer(finish); });
}

void NewLoginUIForm::ConfirmServer(const Call& finish) {
    if (!ChoosedServer()) return ShowTips(Language("290"));
    if (IsFull()) return ShowTips(Language("Error_1005"));
    SetShow(m_District, false);
    // The caller's step runs before ServerConfirmed is posted, so listeners find it already begun.
    if (finish) finish();
    AI::TriggerBus::PostTrigger(ServerConfirmed);
}

// Who has a role there may enter all the same.
bool NewLoginUIForm::IsFull() const {
    // With state "3", a player without a role there is turned away, while one for whom RoleOn
    // finds a role may enter.
    return Engine::Parse<int32_t>(mNowSelectServer->State()) == FullState && !RoleOn(mNowSelectServer->ServerId());
}

void NewLoginUIForm::ClearButtonSelectTag() {
    SetShow(m_have_select_tag, false);
    SetShow(m_recommend_select_tag, false);
    for (const auto& group : m_all_list->GetComponentsInChildren<ServerSeletButtonItem>(true))
        SetShow(group->SelectTag(), false);
}

void NewLoginUIForm::ShowRecommendServer() {
    ClearButtonSelectTag();
    SetShow(m_recommend_select_tag, true);
    std::vector<ServerItemParam> servers;
    for (const auto& server : mServerList->ServerList()) {
        if (server->Recommend() == 1) servers.push_back({server, nullptr});
    }
    // Servers where the player has a role move to the front, and both parts keep their order: with
    // a role on C only, A, B, C, D becomes C, A, B, D.
    std::ranges::stable_partition(
        servers, [](const ServerItemParam& item) { return RoleOn(item.mServerInfo->ServerId()) != nullptr; });
    ShowServers(std::move(servers));
}

void NewLoginUIForm::ShowExistServer() {
    ClearButtonSelectTag();
    SetShow(m_have_select_tag, true);
    std::vector<ServerItemParam> servers;
    for (const auto& server : mServerList->ServerList()) {
        // The role goes along with its server here, while the other two lists pass null in its
        // place.
        if (const auto role = RoleOn(server->ServerId())) servers.push_back({server, role});
    }
    ShowServers(std::move(servers));
}

void NewLoginUIForm::ShowAllServer(const Ref<ServerSeletButtonItem>& item, ServerList servers) {
    ClearButtonSelectTag();
    SetShow(item->SelectTag(), true);
    // Sorts this method's own copy by falling id, so 3, 20, 7 shows as 20, 7, 3 and the group
    // keeps its order.
    std::ranges::sort(servers, std::greater(), [](const auto& server) { return server->ServerId(); });
    std::vector<ServerItemParam> shown;
    for (const auto& server : servers) shown.push_back({server, nullptr});
    ShowServers(std::move(shown));
}

void NewLoginUIForm::ShowServers(std::vector<ServerItemParam> servers) {
    FillItems<LoginLabelUIItem>(m_ChooseContent, std::move(servers));
}

// Cuts the list into groups in the order received, each of which becomes one button: 45 servers
// make groups of 20, 20 and 5. A new group is opened only when a server needs it, so an empty list
// makes no buttons and no group is empty.
void NewLoginUIForm::ShowAllButton() {
    std::vector<ServerList> groups;
    for (const auto& server : mServerList->ServerList()) {
        if (groups.empty() || groups.back().size() == GroupSize) groups.emplace_back();
        groups.back().push_back(server);
    }
    FillItems<ServerSeletButtonItem>(m_all_list, std::move(groups));
}

}  // namespace VK_UI
