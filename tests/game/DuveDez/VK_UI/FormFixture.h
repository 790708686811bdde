/*
 * Builds a clean game root for each test and takes it down again. Static managers, the tables and
 * the account outlive a test, so both the constructor and the destructor reset them. In between a
 * test opens forms with Open and plays the server with Answer; both go on by Pass, which drives
 * the interface and the main manager together. Replace changes tables and is meant to come before
 * the form that reads them.
 */
#pragma once

#include <unistd.h>

#include <fstream>

#include "game/BaseHot/Actors/MainManager.h"
#include "game/DuveDez/Config/DataConfig.h"
#include "game/DuveDez/Varnok/Net/NetBytesReceiveManager.h"
#include "game/DuveDez/Varnok/Net/NetworkBytesMessageManager.h"
#include "game/DuveDez/VK_Base/Data/AccountInfo.h"
#include "game/DuveDez/VK_UI/FormTemplates.h"
#include "game/DuveDez/VK_UI/UIFormBase.h"
#include "tests/engine/UI/ScreenFixture.h"
#include "tests/game/DuveDez/Varnok/LoggedLines.h"

// Forms on the game's root, with its content and a new account. Tables can be replaced for a test.
class FormTest : public ScreenTest {
protected:
    using UIScene = VK_UI::UIScene;
    using VKUIManager = VK_UI::VKUIManager;

    FormTest() {
        // The comma expression in a static initializer registers the templates once per process,
        // however many tests are constructed.
        static const bool once = (VK_UI::UseFormTemplates(), true);
        (void)once;
        Logic::MainManager::Reset();
        DataConfig::ClearDatConfigHandle();
        VK_Base::Data::AccountInfo::RecreateInstance();
        for (const char* layer : {"<Object name='Main' at='fill'/>", "<Object name='Popup' at='fill'/>",
                                  "<Object name='Default' at='fill'/>"})
            Show(layer);
        Root->AddComponent<Varnok::NetBytesReceiveManager>();
    }
    ~FormTest() override {
        // The network gives up before time goes on. Pass still uses the main manager's instance,
        // so it has to come before the Reset below.
        Varnok::NetworkBytesMessageManager::GiveUp();
        Pass(0.1);  // what is still loading arrives
        VKUIManager::CloseAllUI();
        VKUIManager::ClearCache();
        Engine::Scenes::Reset();
        Engine::Tasks::ReleaseWaiting();
        Logic::MainManager::Reset();
        Engine::Content::SetRedirect({});
        DataConfig::ClearDatConfigHandle();
        VK_Base::Data::AccountInfo::RecreateInstance();
    }

    void Pass(double seconds) {
        // A second has 64 frames, rounded to the nearest: 0.5 seconds are 32 frames, 0.1 seconds
        // (6.4) are 6.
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
        // The head has ten bytes, and the id fills the first two in the machine's own byte order.
        Varnok::NetBytes frame(10);
        std::memcpy(frame.data(), &id, sizeof id);
        message.WriteTo(frame);
        Varnok::NetBytesReceiveManager::AddNetBytes(std::move(frame));
        Pass(0.5);
    }

    void Replace(const std::string& table, const std::vector<std::string>& rows) {
        // The process id keeps tests that run at the same time from writing over each other's
        // tables.
        const auto file =
            std::filesystem::path(testing::TempDir()) / (table + "." + std::to_string(getpid()) + ".json");
        // The temporary stream closes at the end of the statement, so the rows are on disk before
        // anything reads them.
        std::ofstream(file) << "[\n" << Engine::Join(rows, ",\n") << "\n]\n";
        m_tables["DataConfig/" + table + ".json"] = file;
        // The lambda owns a copy of the map. Each further call passes all tables replaced so far,
        // and an empty path stands for an address without a replacement.
        Engine::Content::SetRedirect([tables = m_tables](const std::string& address) {
            const auto found = tables.find(address);
            return found == tables.end() ? std::filesystem::path() : found->second;
        });
        DataConfig::ClearDatConfigHandle();
    }

    LoggedLines Logged;

private:
    std::map<std::string, std::filesystem::path> m_tables;
};
