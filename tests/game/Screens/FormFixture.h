/*
 * Gives form tests a fresh set of static managers and puts them back afterwards. The constructor
 * lays out the layers and the receiver of network bytes. Tests then open forms, let simulated time
 * pass, feed in server messages and replace tables. The destructor first ends requests and closes
 * forms, then resets the managers that these work with.
 */
#pragma once

#include "engine/Files/Files.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Basics/Net/MessageReceiver.h"
#include "game/Basics/Net/NetBytesReceiveManager.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Framework/Actors/MainManager.h"
#include "game/Screens/FormTemplates.h"
#include "game/Screens/UIFormBase.h"
#include "game/Tables/Config/DataConfig.h"
#include "tests/engine/Files/TestFolder.h"
#include "tests/engine/UI/ScreenFixture.h"
#include "tests/game/World/LoggedLines.h"

// Forms on the game's root, with its content and a new account. Tables can be replaced for a test.
class FormTest : public ScreenTest {
protected:
    using UIScene = VK_UI::UIScene;
    using VKUIManager = VK_UI::VKUIManager;

    FormTest() {
        VK_UI::UseFormTemplates();
        Logic::MainManager::Reset();
        DataConfig::ClearDatConfigHandle();
        VK_Base::Data::AccountInfo::RecreateInstance();
        for (const char* layer : {"<Object name='Main' at='fill'/>", "<Object name='Popup' at='fill'/>",
                                  "<Object name='Default' at='fill'/>"})
            Show(layer);
        Root->AddComponent<Varnok::NetBytesReceiveManager>();
        Varnok::NetBytesReceiveManager::AddReceiver<Varnok::MessageReceiver>();
    }
    ~FormTest() override {
        EndRequests();
        Pass(0.1);  // what is still loading arrives
        VKUIManager::CloseAllUI();
        VKUIManager::ClearCache();
        EndRequests();  // what forms have asked for since
        Engine::Scenes::Reset();
        Engine::Tasks::ReleaseWaiting();
        Logic::MainManager::Reset();
        // The redirect holds a pointer to the fixture and reads from its folder, so it has to go
        // before either of them does.
        Engine::Content::SetRedirect({});
        DataConfig::ClearDatConfigHandle();
        VK_Base::Data::AccountInfo::RecreateInstance();
    }

    // Some go on with another request.
    static void EndRequests() {
        while (Varnok::NetworkBytesMessageManager::IsAsking()) Varnok::NetworkBytesMessageManager::GiveUp();
    }
    void Pass(double seconds) {
        // A second counts as 64 frames, rounded to the nearest: 0.1 gives 6.9 and so 6 frames, 0.2
        // gives 13.3 and so 13.
        for (int frame = 0; frame < static_cast<int>(seconds * 64 + 0.5); ++frame) {
            Frames(1);
            Logic::MainManager::Instance->Process();
        }
    }
    // Open, bound, and faded in.
    template <class T>
    Engine::Ref<T> Open(UIScene scene, Engine::Value data = {}) {
        VKUIManager::Open<T>(scene, std::move(data));
        Pass(1);
        return VKUIManager::Get<T>();
    }

    // Comes from the server.
    void Answer(uint16_t id, const Msg::Message& message) {
        // The frame starts with ten bytes, and the id fills the first two of them in the machine's
        // own byte order.
        Varnok::NetBytes frame(10);
        std::memcpy(frame.data(), &id, sizeof id);
        message.WriteTo(frame);
        Varnok::NetBytesReceiveManager::AddNetBytes(std::move(frame));
        Pass(0.5);
    }

    // Each row is one JSON object, and together they form the whole table. Other addresses get an
    // empty path and still come from the game's content. The handle is cleared last, so that the
    // next lookup reads the new file.
    void Replace(const std::string& table, const std::vector<std::string>& rows) {
        Engine::Files::Save(m_content / ("DataConfig/" + table + ".json"), "[\n" + Engine::Join(rows, ",\n") + "\n]\n");
        Engine::Content::SetRedirect([this](const std::string& address) {
            const std::filesystem::path file = m_content / address;
            return std::filesystem::is_regular_file(file) ? file : std::filesystem::path();
        });
        DataConfig::ClearDatConfigHandle();
    }

    LoggedLines Logged;

private:
    TestFolder m_content;  // in place of the game's
};
