/*
 * Tests how views tie their declared members to the nodes of a template, and how templates are
 * checked against those declarations. Bind looks up the path of each member below the view's node
 * and logs what it can't find. The same declarations serve to lay out a form that has no readable
 * template. The later tests write template files of their own into a temporary folder, make it the
 * content folder and compare the problems that are reported.
 */
#include "engine/UI/View.h"

#include <fstream>

#include "engine/Assets/Assets.h"
#include "engine/UI/Control.h"
#include "engine/UI/DefaultTemplate.h"
#include "engine/UI/Dropdown.h"
#include "engine/UI/Layout.h"
#include "engine/UI/ScrollView.h"
#include "engine/UI/Slider.h"
#include "engine/UI/TextInput.h"
#include "tests/engine/UI/ScreenFixture.h"
#include "tests/LogLines.h"

using namespace Engine;
using testing::ElementsAre;

namespace {

ENGINE_ENUM(Metal, uint8_t, None, Copper, Silver)

class BazaarPurse : public View {
public:
    Bound<Text> m_Sum{this, "m_Sum"};
    // The name of each metal takes the place of {0}, so Copper is sought as m_CopperCoin.
    // Metal::None is excepted: it has no node, and none is missed.
    BoundEnum<Image, Metal> m_Coins{this, "m_{0}Coin", {Metal::None}};
};
ENGINE_REGISTER(BazaarPurse, View);

class BazaarForm : public View {
public:
    Bound<Button> m_close{this, "m_close"};
    Bound<Text> m_Coins{this, "Top/m_Coins"};
    Bound<Image> m_Icon{this, "Top/m_Icon"};
    Bound<Button> m_Buy{this, "m_Offer/m_Buy"};
    // Two members may share a path when they want different components of one node: here the image
    // of the node whose button is m_Buy.
    Bound<Image> m_Buy_Image{this, "m_Offer/m_Buy"};
    Bound<Image> m_Offer{this, "m_Offer"};
    // The bounds are the numbers in the names, so this finds m_Price1 to m_Price3, and m_Price[2]
    // is the node m_Price2, not the third one.
    BoundList<Text> m_Price{this, "m_Offer/m_Price{0}", 1, 3};
    Bound<TextInput> m_Name{this, "m_Name"};
    Bound<Toggle> m_Agree{this, "m_Agree"};
    Bound<Slider> m_Amount{this, "m_Amount"};
    Bound<Dropdown> m_Kind{this, "m_Kind"};
    Bound<SceneObject> m_Wares{this, "m_Wares/Viewport/m_Content"};
    Bound<GridLayout> m_Grid{this, "m_Grid"};
    Bound<CanvasGroup> m_Note{this, "m_Note"};
    // D2 writes the number with two digits: m_Tile01 to m_Tile40.
    BoundList<Image> m_Tiles{this, "m_Tile{0:D2}", 1, 40};
    Bound<Text> m_Link{this, "m_Link"};
    Bound<Button> m_Link_Button{this, "m_Link"};
    // A panel is a view of its own, bound below its node: its m_Sum is sought at m_Purse/m_Sum.
    Panel<BazaarPurse> m_Purse{this, "m_Purse"};
    // Shown only now and then.
    Bound<Image> m_BuyRed{this, "m_Offer/m_BuyRed"};
    Bound<SceneObject> m_Lock{this, "m_Lock"};
    Bound<Image> m_KindChoose{this, "m_KindChoose"};
    Bound<Text> m_Question{this, "m_SellTip/m_Question"};
    Bound<Button> m_OK{this, "m_SellTip/m_OK"};
};
ENGINE_REGISTER(BazaarForm, View);

class BazaarItem : public View {
public:
    // The path "." stands for the view's own node.
    Bound<Button> m_Own{this, "."};
    Bound<Image> m_Icon{this, "m_Icon"};
    Bound<Text> m_Title{this, "m_Title"};
};
ENGINE_REGISTER(BazaarItem, View);

class ViewTest : public ScreenTest {
protected:
    ViewTest() {
        UseDefaultTemplates("Items/");
        Theme::Box("Panel");  // read from the usual folder, before a test has one of its own
    }
};

}  // namespace

TEST_F(ViewTest, FindsItsNodesAlsoBehindOthersAndNamesWhatIsMissing) {
    // m_Icon is declared directly below the item but sits inside Frame, so the search has to look
    // through nodes the path doesn't mention. m_Title is there but carries an image, which counts
    // as missing because a Text is wanted.
    const Ref<SceneObject> node = Show(R"(
        <Object name="Item"><Button/>
          <Image name="Frame"><Image name="m_Icon"/></Image>
          <Image name="m_Title"/>
        </Object>)");
    const Ref<BazaarItem> item = node->AddComponent<BazaarItem>();
    LogLines log;
    // A failed Bind still binds whatever it did find; m_Icon and m_Own are used below.
    EXPECT_FALSE(item->Bind());
    EXPECT_THAT(log.Take(), ElementsAre("BazaarItem lacks these nodes: m_Title with Text"));
    item->m_Icon->SetFillAmount(0.5f);
    EXPECT_EQ(Player.Fill("Frame/m_Icon"), 0.5f);
    EXPECT_TRUE(item->m_Own);
    EXPECT_FALSE(item->m_Title);
    // Using an unbound member throws an error that names view and path, instead of following a
    // null pointer.
    EXPECT_THAT([&] { item->m_Title->SetText("x"); },
                testing::ThrowsMessage<NullReferenceError>("BazaarItem has no node m_Title"));

    node->DestroyNow();
    // A bound member doesn't keep its node alive. Once the node is destroyed, both the test for
    // truth and the reference inside come out empty.
    EXPECT_FALSE(item->m_Icon);
    EXPECT_FALSE(item->m_Icon.Get().Get());
}

TEST_F(ViewTest, AFormWithoutATemplateIsLaidOutFromItsDeclarations) {
    EXPECT_THAT(CheckTemplate("Lobby/BazaarForm.xml", *Classes::Find("BazaarForm")), ElementsAre());
    EXPECT_THAT(CheckTemplate("Items/BazaarItem.xml", *Classes::Find("BazaarItem")), ElementsAre());
    // The two checks above find no problems, and this form then comes from its declarations alone,
    // so every member has to bind.
    const Ref<BazaarForm> form = Assets::InstantiateNow("Lobby/BazaarForm.xml", Root.Get())->AddComponent<BazaarForm>();
    ASSERT_TRUE(form->Bind());
    EXPECT_EQ(form->m_Price[2]->GetText(), "Price 2");
    EXPECT_EQ(form->m_Purse->m_Sum->GetText(), "Sum");
    EXPECT_EQ(form->m_Purse->m_Coins[Metal::Silver]->Object().Name(), "m_SilverCoin");
    // m_BuyRed is declared beside m_Buy, but the layout puts it inside that button. Its path
    // m_Offer/m_BuyRed still finds it, since nodes in between are skipped.
    EXPECT_EQ(&form->m_BuyRed->Object().Parent()->GetComponent<Button>()->Object(), &form->m_Buy->Object());
    // The item goes into the form's own list, so the overlap check below covers both views in the
    // place where items are used.
    const Ref<BazaarItem> item =
        Assets::InstantiateNow("Items/BazaarItem.xml", form->m_Wares.Get().Get())->AddComponent<BazaarItem>();
    ASSERT_TRUE(item->Bind());
    Frames(1);

    // No node covers another, unless one belongs to the other.
    std::vector<Ref<SceneObject>> nodes;
    // Hidden nodes are left out, as they may share their place with others. A node that two
    // members declare, such as m_Buy, enters the list twice.
    for (const View* view : {static_cast<View*>(form.Get()), static_cast<View*>(item.Get())})
        for (const BoundNode* declared : view->Declared())
            if (const auto node = View::FindNode(view->Object(), declared->Path()); node->IsActive())
                nodes.push_back(node);
    // Corners 0 and 2 lie opposite each other, so their difference gives width and height.
    const auto corners = [](const Ref<SceneObject>& node) {
        const auto all = Rectangle::Of(*node)->WorldCorners();
        return Rect{all[0].x, all[0].y, all[2].x - all[0].x, all[2].y - all[0].y};
    };
    for (const auto& a : nodes)
        for (const auto& b : nodes) {
            // The loops also pair a node with itself, so this relies on IsBelow counting a node as
            // below itself; a rectangle with any size would otherwise overlap itself.
            if (a->IsBelow(*b) || b->IsBelow(*a)) continue;
            // Two rectangles are apart if one begins where the other ends or later, on either
            // axis. Touching is allowed: a right edge at 100 and a left edge at 100 pass.
            const Rect x = corners(a), y = corners(b);
            EXPECT_TRUE(x.x >= y.Right() || y.x >= x.Right() || x.y >= y.Top() || y.y >= x.Top())
                << a->Path() << " and " << b->Path();
        }

    for (const char* hidden : {"m_BuyRed", "m_Lock", "m_KindChoose", "m_OK"}) EXPECT_FALSE(Player.IsActive(hidden));

    // Everything else can be reached, where needed by scrolling.
    EXPECT_TRUE(Player.Click("m_close"));
    EXPECT_TRUE(Player.Click("m_Buy"));
    // The link lies outside the visible part at first, so the click has to fail until the wheel
    // has brought it into view.
    EXPECT_FALSE(Player.Click("m_Link"));
    Player.Turn({900, 900}, -20);
    EXPECT_TRUE(Player.Click("m_Link"));
}

TEST_F(ViewTest, PanelsStartWhenAllNodesAreBoundAndTheirNodesAreMissedToo) {
    class Owner : public View {
    public:
        Panel<BazaarPurse> m_Purse{this, "m_Purse"};
        Bound<Text> m_Title{this, "m_Title"};
    };
    const Ref<SceneObject> node = Show(R"(
        <Object name="Owner">
          <Object name="m_Purse"><Text name="m_Sum"/><Image name="m_CopperCoin"/></Object>
          <Text name="m_Title"/>
        </Object>)");
    const Ref<Owner> owner = node->AddComponent<Owner>();
    // The owner looks into its panels too and gives the path as seen from itself, with m_Purse in
    // front.
    EXPECT_THAT(owner->FindMissing(*node), ElementsAre("m_Purse/m_SilverCoin"));
    LogLines log;
    // The owner has all its own nodes, so its Bind succeeds although the panel lacks one. The
    // panel logs that under its own name and with the path below its own node.
    EXPECT_TRUE(owner->Bind());
    EXPECT_THAT(log.Take(), ElementsAre("BazaarPurse lacks these nodes: m_SilverCoin"));
    EXPECT_TRUE(owner->m_Purse->m_Coins[Metal::Copper]);
    EXPECT_FALSE(owner->m_Purse->m_Coins.Has(Metal::None));
}

TEST_F(ViewTest, ADamagedTemplateIsNamedAndTheDefaultTakesItsPlace) {
    // The process number keeps test runs that go on at the same time out of each other's folder.
    // Other tests here use the same name, so each removes the folder when it has read it.
    const auto folder = std::filesystem::temp_directory_path() / ("screens" + std::to_string(getpid()));
    std::filesystem::create_directories(folder / "Lobby");
    std::ofstream(folder / "Lobby/BazaarForm.xml") << "<Image name='BazaarForm'>\n<Text>";
    Show("<Panel name='Any'/>");  // the parts still come from the usual folder
    Content::SetFolder(folder);
    LogLines log;
    const Ref<SceneObject> form = Assets::InstantiateNow("Lobby/BazaarForm.xml", Root.Get());
    std::filesystem::remove_all(folder);
    EXPECT_THAT(log.Take(), ElementsAre(testing::StartsWith("Lobby/BazaarForm.xml: line 2")));
    ASSERT_TRUE(form);
    EXPECT_TRUE(Player.Click("m_Buy"));
}

TEST_F(ViewTest, WordsNeedKeysOfTheTextTable) {
    const auto folder = std::filesystem::temp_directory_path() / ("screens" + std::to_string(getpid()));
    std::filesystem::create_directories(folder / "Items");
    // One text for each outcome: a known key passes, an unknown key and a bare word are reported,
    // and "+ 5" passes without a key because it holds no word.
    std::ofstream(folder / "Items/BazaarItem.xml") << R"(<Image name="BazaarItem"><Button/><Image name="m_Icon"/>
        <Text name="m_Title" Key="Known"/><Text name="a" Key="Unknown"/><Text name="b">Buy</Text><Text name="c">+ 5</Text>
        </Image>)";
    Content::SetFolder(folder);
    // The last argument answers whether the text table has a key; here it has just "Known".
    const auto problems = CheckTemplate("Items/BazaarItem.xml", *Classes::Find("BazaarItem"),
                                        [](const std::string& key) { return key == "Known"; });
    std::filesystem::remove_all(folder);
    EXPECT_THAT(problems, ElementsAre("Items/BazaarItem.xml: BazaarItem/a: there is no text Unknown",
                                      "Items/BazaarItem.xml: BazaarItem/b: \"Buy\" is no key of the text table"));
}

TEST_F(ViewTest, MistakesInTemplateFilesAreNamed) {
    const auto folder = std::filesystem::temp_directory_path() / ("screens" + std::to_string(getpid()));
    std::filesystem::create_directories(folder);
    std::ofstream(folder / "Bad.xml") << R"(<Image name="Bad" Style="Pannel">
  <Image name="Icon" Sprite="../secret.png" at="upper"/>
  <Button name="Buy"><OnClick><Call Target="Nobody"/></OnClick></Button>
</Image>)";
    Content::SetFolder(folder);
    // This check goes through the files of the content folder and needs no view class. The unknown
    // style is reported last and without a line, although it stands in the first one.
    const auto problems = CheckTemplateFiles();
    std::filesystem::remove_all(folder);
    EXPECT_THAT(
        problems,
        ElementsAre("Bad.xml:2: Bad/Icon: at can't be \"upper\"",
                    "Bad.xml:2: Bad/Icon: Image.Sprite: \"../secret.png\" is no Engine::PictureField",
                    "Bad.xml:3: Bad/Buy: Button.OnClick[0].Target: \"Nobody\" is no Engine::Ref<Engine::SceneObject>",
                    "Bad.xml: Bad: the theme has no box Pannel"));
}
