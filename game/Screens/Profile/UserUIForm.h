/*
 * Declares the player's page with its card, settings, two picker panels and two pop-up panels. The
 * red-dot methods are public because the dot trees call them by name; the rest is reached through
 * the buttons that OnInit wires. Heads, frames and titles go through the same templates, which get
 * their controls in a Picker and their table types from Kind.
 */
#pragma once

#include "game/Account/State/SocialState.h"
#include "game/Screens/Profile/ProfilePanels.h"

// Names are enough here, as the rows are only used through references and shared pointers; a file
// that reads their fields needs PortraitConfig.h.
class HeadConfig;
class FrameConfig;
class TitleConfig;

namespace VK_UI {

// The player's own page: what others see of him, and his settings.
class UserUIForm final : public UIFormBase, public UserUIFormState {
public:
    void OnInit(const Value& userdata) override;
    // Saves the settings, reports the ids in mClearRed and posts ProfileChanged, in this order.
    void OnClose(const Value& userdata) override;

    // --- Red dots, called by name
    void UpdateRed();
    // The one-line methods switch a dot that is part of the page itself. Those that take a config
    // or an id look for the matching row in a list.
    void ShowPanelRed(bool bred) { SetShow(m_PanelRed, bred); }
    void ShowHeadRed(bool bred) { SetShow(m_HeadRed, bred); }
    void ShowFrameRed(bool bred) { SetShow(m_FrameRed, bred); }
    void ShowTitleRed(bool bred) { SetShow(m_PanelTitleRed, bred); }
    void ShowNotice(bool bred) { SetShow(m_noticeRed, bred); }
    void ShowHeadIcon(const std::shared_ptr<const HeadConfig>& config, bool bred);
    void ShowFrameIcon(const std::shared_ptr<const FrameConfig>& config, bool bred);
    void ShowTitleItemRed(const std::shared_ptr<const TitleConfig>& config, bool bred);
    void ShowNoticeItemRed(uint32_t id, bool bred);

private:
    // Draws the card from the account data and can be called again at any time; it does nothing
    // while there is no role.
    void ShowCard();
    // A FreeTask, so OnInit doesn't wait for it: the page is usable before the lists arrive.
    FreeTask<> GetHeadIcon();  // what he owns
    // Empties mClearRed and sends what was in it; with an empty list no request is made.
    FreeTask<> ClearRed();
    void LogOut();

    // --- Heads, frames and titles (Portraits.cpp)
    struct Picker {
        // The head panel and the title panel have the same parts under different names. Collected
        // here as plain Refs, they let one set of templates serve both panels.
        Ref<SceneObject> Panel, List, NotOwned;
        Ref<Text> Name, Source;
        Ref<Button> Wear;
    };
    // Heads and frames have no picker of their own each: they are two tabs of one panel.
    Picker HeadPicker() const;
    Picker TitlePicker() const;
    void OpenHead();
    void OpenHeadFrame();
    void OpenTitle();
    template <class Kind>
    void Fill(Picker picker);
    // Kind has to offer the types Item, the control in the list, and Row, its table row.
    template <class Kind>
    void Choose(const Picker& picker, const Ref<typename Kind::Item>& item, const typename Kind::Row& row);
    // The panel comes by value, since a reference could dangle once the task has waited for the
    // server.
    template <class Kind>
    Task<> Wear(Ref<SceneObject> panel, int32_t id);
    // Overloaded by row type, so that a template can call Preview without knowing which kind it
    // has.
    void Preview(const HeadConfig& row);
    void Preview(const FrameConfig& row);
    void Preview(const TitleConfig& row);

    Ref<Image> mLastChoose;
    // Ids of heads, frames and titles go in together, as the request has one list for all.
    std::vector<uint32_t> mClearRed;  // looked at, and not told to the server yet

    // The strings are paths in the layout, from this form downwards. A node that moves there needs
    // its path changed here.
    Bound<Button> m_close{this, "m_close"};
    // Bound as a button for the click; ShowCard fetches the Image from the same object to set the
    // picture.
    Bound<Button> m_head{this, "m_card/m_head"};
    Bound<Image> m_Frame{this, "m_card/m_Frame"};
    Bound<SceneObject> m_PanelRed{this, "m_card/m_PanelRed"};
    Bound<Text> m_username{this, "m_card/m_username"};
    Bound<Text> m_userid{this, "m_card/m_userid"};
    Bound<Button> m_changeName{this, "m_card/m_changeName"};
    Bound<Image> m_Title{this, "m_card/m_Title"};
    // Stands in for m_Title while the player wears no title.
    Bound<Text> m_Titletext{this, "m_card/m_Titletext"};
    Bound<Button> m_OpenTitle{this, "m_card/m_OpenTitle"};
    Bound<SceneObject> m_PanelTitleRed{this, "m_card/m_PanelTitleRed"};
    Bound<Button> m_notice{this, "m_card/m_notice"};
    Bound<SceneObject> m_noticeRed{this, "m_card/m_noticeRed"};
    Bound<Button> m_code{this, "m_card/m_code"};
    Bound<Button> m_Protocol1{this, "m_card/m_Protocol1"};
    Bound<Button> m_Protocol2{this, "m_card/m_Protocol2"};
    Bound<Button> m_logout{this, "m_card/m_logout"};
    // Its OnLanguage leads back to ShowCard.
    Panel<SettingsPanel> m_Scroll{this, "m_Scroll"};

    Bound<SceneObject> m_HeadPanel{this, "m_HeadPanel"};
    Bound<Button> m_shutHead{this, "m_HeadPanel/m_shutHead"};
    Bound<Button> m_closeheadpanel{this, "m_HeadPanel/m_closeheadpanel"};
    Bound<Button> m_HeadToggle{this, "m_HeadPanel/m_HeadToggle"};
    Bound<SceneObject> m_ChooseHeadToggle{this, "m_HeadPanel/m_HeadToggle/m_ChooseHeadToggle"};
    Bound<SceneObject> m_HeadRed{this, "m_HeadPanel/m_HeadToggle/m_HeadRed"};
    Bound<Button> m_FrameToggle{this, "m_HeadPanel/m_FrameToggle"};
    Bound<SceneObject> m_ChooseFrameToggle{this, "m_HeadPanel/m_FrameToggle/m_ChooseFrameToggle"};
    Bound<SceneObject> m_FrameRed{this, "m_HeadPanel/m_FrameToggle/m_FrameRed"};
    // Filled with heads or with frames, depending on the tab, so code that searches it must go by
    // item type.
    Bound<SceneObject> m_ChangeScrollView{this, "m_HeadPanel/m_ChangeScrollView/m_List"};
    Bound<Image> m_currentHead{this, "m_HeadPanel/m_currentHead"};
    Bound<Image> m_currentFrame{this, "m_HeadPanel/m_currentFrame"};
    Bound<SceneObject> m_notHave{this, "m_HeadPanel/m_notHave"};
    Bound<Text> m_HeadName{this, "m_HeadPanel/m_HeadName"};
    Bound<Text> m_SourceText{this, "m_HeadPanel/m_SourceText"};
    Bound<Button> m_CofirmLight{this, "m_HeadPanel/m_CofirmLight"};

    Bound<SceneObject> m_TitlePanel{this, "m_TitlePanel"};
    Bound<Button> m_shutTitle{this, "m_TitlePanel/m_shutTitle"};
    Bound<Button> m_closeTitlepanel{this, "m_TitlePanel/m_closeTitlepanel"};
    Bound<SceneObject> m_ChangeTitleScroll{this, "m_TitlePanel/m_ChangeTitleScroll/m_List"};
    Bound<SceneObject> m_ShowTitle{this, "m_TitlePanel/m_ShowTitle"};
    Bound<SceneObject> m_notHaveTitle{this, "m_TitlePanel/m_notHaveTitle"};
    Bound<Text> m_HeadTitleName{this, "m_TitlePanel/m_HeadTitleName"};
    Bound<Text> m_SourceTextTitle{this, "m_TitlePanel/m_SourceTextTitle"};
    Bound<Button> m_CofirmLightTitle{this, "m_TitlePanel/m_CofirmLightTitle"};

    // Opened by m_changeName and m_code through their own Open.
    Panel<NamePanel> m_ChangePanel{this, "m_ChangePanel"};
    Panel<CodePanel> m_CodePanel{this, "m_CodePanel"};
};

}  // namespace VK_UI
