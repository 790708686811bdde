#include "engine/Files/Files.h"
#include "engine/Platform/Platform.h"
#include "engine/UI/Slider.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Tools/PlayerSettings.h"
#include "game/Screens/Common/NoticeUIForm.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Messages/C2SGMRequest.h"
#include "game/Tables/Messages/C2SResourceBarrierEnd.h"
#include "game/Tables/Messages/C2SResourceBarrierStart.h"
#include "game/Tables/Messages/C2SUseItem.h"
#include "game/Tables/Messages/C2SUseRedeemCode.h"
#include "game/Tables/Messages/C2SWearHeadIcon.h"
#include "game/World/Audio/AudioManager.h"
#include "server/Errors.h"
#include "tests/game/Screens/Playthrough.h"
#include "tests/SecondPlayer.h"

using namespace VK_UI;

namespace {

// Stands in for the browser of the system, from now on, and writes down what it is given.
class Browser {
public:
    // The script writes each argument on its own line, followed by every socket it has inherited
    // beyond descriptors 0 to 2. It writes to "new" and renames that to "page" when done, so
    // whoever sees "page" sees it complete.
    Browser() {
        // Of the game's files and sockets it gets none.
        Install("{ printf '%s\\n' \"$@\"; find /proc/$$/fd ! -name '[012]' -lname 'socket:*'; } > " + m_folder / "new"
                + " && mv " + m_folder / "new" + " " + m_folder / "page");
        // The folder goes in front, so that this xdg-open is found before one the system may have.
        setenv("PATH", (m_folder.Path + ":" + std::getenv("PATH")).c_str(), 1);
        Engine::Platform::UseBrowser(true);
    }
    // Compares the whole record, so a second argument or an inherited socket fails the check just
    // as a wrong page does. The language is read at the time of the call: after a change from
    // Chinese to English the expected name ends in ".en.html". The record is removed at the end,
    // or the next call would be content with the old page.
    void SeePage(Playthrough& game, const std::string& name) const {
        const std::string page = m_folder / "page";
        game.Until("the browser", [&] { return std::filesystem::exists(page); });
        const char* language = PlayerSettings::mCurrentLanguage ? ".en" : ".zh";
        EXPECT_EQ(Engine::Files::Read(page), ProjectRoot() + "/content/Pages/" + name + language + ".html\n");
        std::filesystem::remove(page);
    }
    // The program stays in place but ends with status 3 and writes no page, so the game meets a
    // browser that fails.
    void Remove() const { Install("exit 3"); }

private:
    // Writes over the script that was there before. The file needs the right to be executed, which
    // a newly written one lacks.
    void Install(const std::string& script) const {
        const std::string program = m_folder / "xdg-open";
        std::ofstream(program) << "#!/bin/sh\n" + script + "\n";
        std::filesystem::permissions(program, std::filesystem::perms::owner_all);
    }
    const TestFolder m_folder;
};

// Begins and ends with the card in view, so codes can be redeemed one after the other. The reward
// window has to appear before anything is closed, which shows that the code was accepted.
void Redeem(Playthrough& game, const std::string& code) {
    game.Press("m_card/m_code");
    game.Write("m_InputCode", code);
    game.Press("m_CofirmCode");
    game.See("RewardUIForm(Clone)/Title");
    game.Pass(1);
    game.Picture("profile-code");
    game.Press("RewardUIForm(Clone)/Title");
    game.Press("m_closeCode");
}

// Sends a request and insists on the given error, where 0 stands for success. A mismatch throws
// instead of merely being noted, because the requests that follow build on this one.
template <class Request>
void Ask(SecondPlayer& player, const Request& request, uint32_t error = 0) {
    player.Ask(request);
    if (player.Error() != error)
        throw std::runtime_error(std::string(Request::Descriptor().Name) + ": " + std::to_string(player.Error()));
}

// Birgit, who has won the first resource level, and has just taken this name and another head.
void MeetBirgit(Playthrough& game) {
    SecondPlayer berta("berta");
    Msg::C2SUseRedeemCode code;
    code.SetCode("Welcome ");  // as phones write
    Ask(berta, code);
    code.SetCode("WELCOME");
    // The answer shows that case and the space at the end don't count: "Welcome " has already used
    // up "WELCOME".
    Ask(berta, code, Server::TakenAlready);
    Msg::C2SUseItem name;
    name.SetId(ItemId::NameCard);
    name.SetNum(1);
    // The first player bears the name Marenka at this point. Small letters, a space at the end and
    // a zero-width space inside don't make it another name.
    for (const char* taken : {"Marenka", "marenka ", "Mare\u200Bnka"}) {
        name.SetParam(taken);
        Ask(berta, name, Server::NameTaken);
    }
    name.SetParam(" \u2060");  // nobody could see it
    Ask(berta, name, Server::InvalidRequest);
    name.SetParam("Birgit");
    Ask(berta, name);
    Msg::C2SWearHeadIcon head;
    head.SetConfigId(100002);
    Ask(berta, head);
    Msg::C2SGMRequest city;
    city.SetContent("city 4");
    Ask(berta, city);
    Msg::C2SResourceBarrierStart battle;
    battle.SetConfigId(10000);
    Ask(berta, battle);
    Msg::C2SResourceBarrierEnd victory;
    victory.SetConfigId(10000);
    victory.SetIsVictory(true);
    // Asked directly instead of through the helper above, because the answer itself is needed. It
    // has to list three players and count at least three, or the map would have nobody to show.
    const auto won = berta.Ask(victory);
    if (!won || won->PlayerInfos().size() != 3 || won->PlayerNum() < 3) throw std::runtime_error("nobody is overtaken");

    // From here on it is the first player's screen again. Having won level 10000, Birgit stands at
    // level 10001.
    VKUIManager::Open("CollectLevelUIForm", UIScene::OutSide);
    game.SeeText("Level10001/m_OtherName", "Birgit");
    game.Pass(1);
    game.Picture("profile-map");
    game.Press("Level10001/m_PlayerHead");
    game.SeeText("UserDesUIForm(Clone)/m_username", "Birgit");
    EXPECT_THAT(game.Sprite("UserDesUIForm(Clone)/m_head"), testing::HasSubstr("avatar_100002"));
    game.Pass(1);
    game.Picture("profile-other");
}

}  // namespace

// The first run changes everything and checks it after a new login; the second one starts the game
// again with only the start button, and finds the settings made last.
TEST_F(PlaythroughTest, APlayerShowsHimselfAndKeepsHisSettings) {
    Play([](Playthrough& game) {
        game.Register();
        game.Press("m_Headicon");
        game.See("UserUIForm(Clone)/m_card");
        game.Pass(1);
        game.Picture("profile");
        Redeem(game, "WELCOME");
        Redeem(game, "LANTERN");

        game.Press("m_changeName");
        game.Write("m_InputName", "Mo");
        game.Press("m_BtName");
        // Two letters are refused with this tip. The window stays open, so the next name is
        // written without pressing m_changeName again.
        game.SeeTip("288");
        game.Write("m_InputName", "Marenka");
        game.Picture("profile-name");
        game.Press("m_BtName");
        game.SeeText("m_card/m_username", "Marenka");

        // Head and frame are confirmed together here. The second visit changes only the head, so
        // at the end the head has to be 100003 while the frame is still 120001.
        game.Press("m_card/m_head");
        game.Press("Portrait100002/m_Icon");
        game.Press("m_FrameToggle");
        game.Press("Portrait120001/m_Frame");
        game.Pass(1);
        game.Picture("profile-portraits");
        game.Press("m_CofirmLight");
        game.Press("m_card/m_head");
        game.Press("Portrait100003/m_Icon");
        game.Press("m_CofirmLight");
        game.Press("m_OpenTitle");
        game.Press("Portrait110002/m_Text");
        game.Pass(1);
        game.Picture("profile-titles");
        game.Press("m_CofirmLightTitle");
        game.SeeText("m_card/m_Title", Language("TitleConfig_Name_110002"));
        game.Press("m_card/m_notice");
        game.See("NoticeUIForm(Clone)/m_ContentText");
        game.Pass(1);
        game.Picture("profile-notices");
        game.Press("NoticeUIForm(Clone)/m_CloseButton");
        game.Press("m_card/m_notice");  // he knows the first of them now
        // The list may still be filling, so its size is tested before the second entry is touched.
        game.Until("the mark of the other one", [&] {
            const auto news = game.Node("m_ListScrollView")->GetComponentsInChildren<NoticeUIItem>();
            return news.size() > 1 && news[1]->Object().FindAnywhere("m_Red")->IsActive();
        });
        game.Press("NoticeUIForm(Clone)/m_CloseButton");

        // Has to exist before the first link is pressed, and lives until the end of this run
        // because the login window has links too.
        const Browser browser;
        game.Press("m_Protocol1");
        browser.SeePage(game, "UserAgreement");
        game.Press("m_Protocol2");
        browser.SeePage(game, "PrivacyPolicy");

        game.Node("m_BGMSlider")->GetComponent<Engine::Slider>()->SetValue(0.25f);
        game.Press("m_bossno");
        // The language is 0 or 1, so this gives the one not in use, whichever the game began with.
        const int32_t other = 1 - PlayerSettings::mCurrentLanguage;
        game.Press(other ? "m_allLanguage/English" : "m_allLanguage/Chinese");
        EXPECT_EQ(PlayerSettings::mCurrentLanguage, other);
        game.Press("UserUIForm(Clone)/m_close");
        game.SeeText("MainUIForm(Clone)/m_Username", "Marenka");
        game.Pass(1);
        game.Picture("profile-hub");
        game.Press("m_userTitle");  // it lies on his name plate
        game.Press("m_logout");

        // The next player begins with his own volumes; then she is back.
        game.See("m_LoginWindow");
        game.Write("m_Username", "maren");
        game.Write("m_Password", "secret");
        game.Press("m_UserLogin");
        game.Press("m_rule1");
        browser.SeePage(game, "UserAgreement");
        game.Press("m_rule2");
        browser.SeePage(game, "PrivacyPolicy");
        // From here on the same link has to lead to a tip instead of a page.
        browser.Remove();
        game.Press("m_rule2");
        game.SeeTip("Login_NoBrowser");
        game.Press("m_StartButton");
        game.SeeText("MainUIForm(Clone)/m_Username", "Marenka");
        EXPECT_EQ(PlayerSettings::mCurrentLanguage, other);
        EXPECT_FLOAT_EQ(Varnok::AudioManager::MusicVolume(), 0.25f);
        EXPECT_FALSE(PlayerSettings::mBossAlpha);
        const auto& role = VK_Base::Data::AccountInfo::GetInstance().accountRoleInfo;
        EXPECT_EQ(role->headIcon, 100003);
        EXPECT_EQ(role->frame, 120001);
        EXPECT_EQ(role->title, 110002);
        // Needs the name Marenka to be taken, so it comes after the renaming.
        MeetBirgit(game);

        // He ends the game while the settings are open.
        VKUIManager::CloseAllUI();
        VKUIManager::Open("UserUIForm", UIScene::OutSide);
        // The boss setting was switched off above and is switched on here, so the second run can't
        // pass with the earlier value. No window is closed afterwards: the settings have to be
        // kept without that.
        for (const char* setting : {"m_bossyes", "m_closeinter", "m_openspeed", "m_OpacitySlider"}) game.Press(setting);
    });
    Play([](Playthrough& game) {
        game.Press("m_StartButton");
        EXPECT_TRUE(PlayerSettings::mBossAlpha);
        EXPECT_FALSE(PlayerSettings::mShowSolider);
        EXPECT_TRUE(PlayerSettings::mShowSpeed);
        EXPECT_FLOAT_EQ(PlayerSettings::mAlphaValue, 0.625f);  // the middle of the slider
    });
}
