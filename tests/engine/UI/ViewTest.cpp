#include "engine/UI/View.h"

#include "engine/Assets/Assets.h"
#include "engine/UI/Control.h"
#include "engine/UI/DefaultTemplate.h"
#include "engine/UI/Dropdown.h"
#include "engine/UI/Layout.h"
#include "engine/UI/ScrollView.h"
#include "engine/UI/Slider.h"
#include "engine/UI/TextInput.h"
#include "tests/engine/UI/ScreenFixture.h"

using namespace Engine;
using testing::ElementsAre;

namespace {

class BazaarForm : public View {
public:
    Bound<Button> m_close{this, "m_close"};
    Bound<Text> m_Coins{this, "Top/m_Coins"};
    Bound<Image> m_Icon{this, "Top/m_Icon"};
    Bound<Button> m_Buy{this, "m_Offer/m_Buy"};
    Bound<Image> m_Buy_Image{this, "m_Offer/m_Buy"};
    Bound<Image> m_Offer{this, "m_Offer"};
    BoundList<Text> m_Price{this, "m_Offer/m_Price{0}", 1, 3};
    Bound<TextInput> m_Name{this, "m_Name"};
    Bound<Toggle> m_Agree{this, "m_Agree"};
    Bound<Slider> m_Amount{this, "m_Amount"};
    Bound<Dropdown> m_Kind{this, "m_Kind"};
    Bound<SceneObject> m_Wares{this, "m_Wares/Viewport/m_Content"};
    Bound<GridLayout> m_Grid{this, "m_Grid"};
    Bound<CanvasGroup> m_Note{this, "m_Note"};
    Bound<Text> m_Link{this, "m_Link"};
    Bound<Button> m_Link_Button{this, "m_Link"};
};
ENGINE_REGISTER(BazaarForm, View);

class BazaarItem : public View {
public:
    Bound<Button> m_Own{this, "."};
    Bound<Image> m_Icon{this, "m_Icon"};
    Bound<Text> m_Title{this, "m_Title"};
};
ENGINE_REGISTER(BazaarItem, View);

class ViewTest : public ScreenTest {
protected:
    ViewTest() { UseDefaultTemplates("Items/"); }
};

}  // namespace

TEST_F(ViewTest, FindsItsNodesAlsoBehindOthersAndNamesWhatIsMissing) {
    const Ref<SceneObject> node = Show(R"(
        <Object name="Item"><Button/>
          <Image name="Frame"><Image name="m_Icon"/></Image>
          <Image name="m_Title"/>
        </Object>)");
    const Ref<BazaarItem> item = node->AddComponent<BazaarItem>();
    std::vector<std::string> log;
    const int subscription = Log::Subscribe([&](const std::string& m, const std::string&, LogKind) { log.push_back(m); });
    EXPECT_FALSE(item->Bind());
    Log::Unsubscribe(subscription);
    EXPECT_THAT(log, ElementsAre("BazaarItem lacks these nodes: m_Title with Text"));
    item->m_Icon->SetFillAmount(0.5f);
    EXPECT_EQ(Player.Fill("Frame/m_Icon"), 0.5f);
    EXPECT_TRUE(item->m_Own);
    EXPECT_FALSE(item->m_Title);
    EXPECT_THAT([&] { item->m_Title->SetText("x"); }, testing::ThrowsMessage<NullReferenceError>("BazaarItem has no node m_Title"));

    node->DestroyNow();
    EXPECT_FALSE(item->m_Icon);
    EXPECT_FALSE(item->m_Icon.Get().Get());
}

TEST_F(ViewTest, AFormWithoutATemplateIsLaidOutLegibly) {
    EXPECT_THAT(CheckTemplate("Lobby/BazaarForm.xml", *Classes::Find("BazaarForm")), ElementsAre());
    EXPECT_THAT(CheckTemplate("Items/BazaarItem.xml", *Classes::Find("BazaarItem")), ElementsAre());
    const Ref<BazaarForm> form = Assets::InstantiateNow("Lobby/BazaarForm.xml", Root.Get())->AddComponent<BazaarForm>();
    ASSERT_TRUE(form->Bind());
    Frames(1);
    EXPECT_EQ(form->m_Price[2]->GetText(), "Price 2");
    std::printf("%s\n", MakeDefaultTemplate("BazaarForm", *form, ViewShape::Screen).Dump().c_str());
}
