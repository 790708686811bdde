/*
 * Checks messages that the game shows without a screen of its own: a network message that its
 * answer can bring back, and a tip that leaves after a while. The fixture clears the screen and
 * clones a Driver from a short piece of XML that holds the texts.
 */
#include "engine/Scene/Scene.h"
#include "game/Basics/Net/RequestNotices.h"
#include "game/Startup/Driver.h"
#include "game/World/LegacyUI/LocalRegistries.h"
#include "game/World/LegacyUI/UIMessages.h"
#include "tests/engine/UI/ScreenFixture.h"

using namespace Varnok;

namespace {

struct AssistantTest : ScreenTest {
    AssistantTest() {
        Root->DestroyNow();  // the messages need no other screen
        // Text 101 turns up as the message and 111 as the label of its Confirm button.
        const auto source =
            Engine::Template::Read(Engine::Xml::Parse(R"(<Object name="Driver"><LocalLanguages><m_Language>
            <Item id="101" content="no way"/><Item id="111" content="again"/></m_Language></LocalLanguages></Object>)"),
                                   "test");
        Engine::Clone(*source->Roots().front());
    }
    ~AssistantTest() override { UIAssistant::Exit(); }
};

}  // namespace

TEST_F(AssistantTest, AMessageMayShowItselfAgainWhenItIsAnswered) {
    int tried = 0;
    // The function refers to itself, so it has to live until the last answer. It runs while the
    // message is being answered and may show it again from there.
    std::function<void()> retry = [&] {
        if (++tried < 3) Driver::NotReachableNetwork(retry);
    };
    Driver::NotReachableNetwork(retry);
    EXPECT_EQ(Player.Text("UILocalMessagePanel/Frame/Box/Message"), "no way");
    EXPECT_EQ(Player.Text("UILocalMessagePanel/Frame/Box/Answers/Confirm"), "again");
    EXPECT_FALSE(Player.IsActive("UILocalMessagePanel/Frame/Box/Answers/Cancel"));
    // Closing counts as an answer just like confirming. The first two answers raise tried to 1 and
    // 2 and show the message again, the third makes it 3 and doesn't.
    for (const auto& [button, shows] :
         {std::pair("Answers/Confirm", true), {"Close", true}, {"Answers/Confirm", false}}) {
        Player.Click(std::string("UILocalMessagePanel/Frame/Box/") + button);
        EXPECT_EQ(Player.IsActive("UILocalMessagePanel"), shows) << tried;
    }
    EXPECT_EQ(tried, 3);
}

TEST_F(AssistantTest, ATipGoesByItselfAndItsObjectServesAgain) {
    ShowNetworkTips();
    RequestNotices::ShowText("first", 0.1f);
    const auto object = Player.Node("UILocalMessageTips");
    Frames(30);
    EXPECT_FALSE(object->IsActive());
    // The tip has to outlive the scene, as the last check expects the same object again.
    Engine::Scenes::ReplaceWithEmpty();
    RequestNotices::ShowText("second", 0.1f);
    // It takes over the object while the short time of "second" is still running, and that time
    // must not hide it.
    RequestNotices::ShowText("third", 10);
    Frames(30);
    EXPECT_TRUE(object->IsActive()) << "it has its whole time, whatever was there before";
    EXPECT_EQ(Player.Text("UILocalMessageTips/Line/Words"), "third");
    EXPECT_EQ(Player.Node("UILocalMessageTips"), object);
}
