#pragma once

#include "engine/UI/TextInput.h"
#include "game/Account/State/LevelState.h"
#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// A friend who can be asked for a soldier. Opened with his CommonPlayerInfo.
class HelpBattleUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

    Bound<Button> m_help{this, "db/m_help"};

private:
    Bound<Image> m_head{this, "db/image/m_head"};
    Bound<Button> m_headButton{this, "db/image/m_head"};
    Bound<Image> m_frame{this, "db/m_frame"};
    Bound<Text> m_username{this, "db/Image/m_username"};
    Bound<SceneObject> m_Title{this, "db/Image/m_Title"};
    Bound<Text> m_level{this, "db/Image/m_level"};
    Bound<Text> m_serverNum{this, "db/Image/m_serverNum"};
};

// Friends are asked to lend a soldier for the next battle.
class HelpBattleUIForm final : public UIFormBase, public HelpBattleUIFormState {
public:
    void OnInit(const Value& userdata) override;
    // False when the message is too long, or the server refuses.
    Task<bool> SendHelp(std::vector<uint64_t> ids);

private:
    FreeTask<> LoadFriends();
    Task<> AskOne(Ref<HelpBattleUIItem> item, uint64_t id);
    Task<> AskAll();

    std::vector<Ref<HelpBattleUIItem>> mItems;
    std::vector<uint64_t> m_ids;
    Bound<Button> m_shut{this, "m_shut"};
    Bound<Button> m_shutDialog{this, "Image/m_shutDialog"};
    Bound<Engine::TextInput> m_InputField{this, "Image/tip/m_InputField"};
    Bound<Text> m_count{this, "Image/down/m_count"};
    Bound<Button> m_onehelp{this, "Image/down/m_onehelp"};
    Bound<SceneObject> m_FirendList{this, "help/m_FirendList/Viewport/Content"};
    Bound<SceneObject> m_Nobody{this, "help/m_Nobody"};
    void ReleaseReferences() override {
        mItems.clear();
        UIFormBase::ReleaseReferences();
    }
};

}  // namespace VK_UI
