/*
 * Runs the start scene and its helpers on a simulated screen and checks what a player or an
 * outside service would notice. The fixture sets up fresh services and a data folder, and puts
 * process-wide state back when a test ends. Tests load a scene or build objects, let frames pass,
 * then read nodes, recorded service calls or returned values. TwoParts takes the place of the
 * current catalogue, so that an update can succeed, find nothing missing or break off without a
 * network.
 */
#include "game/Startup/StartMain.h"

#include "engine/Assets/Assets.h"
#include "engine/Files/Folders.h"
#include "engine/Files/Preferences.h"
#include "engine/Net/LoopbackServer.h"
#include "engine/Platform/Services.h"
#include "game/Startup/HyperlinkHandler.h"
#include "game/Startup/LineRendererParticleShape.h"
#include "tests/engine/Files/TestFolder.h"
#include "tests/engine/UI/ScreenFixture.h"

using namespace Engine;
using testing::ElementsAre;

namespace {

class StartMainTest : public ScreenTest {
protected:
    // The real logo scene is replaced by one that only creates an object of that name, so finding
    // "Logo" proves that the start scene moved on.
    StartMainTest() {
        Services::Reset();
        Files::SetPersistentFolder(m_data.Path);
        Assets::AddSceneBuilder("Logo", [] { SceneObject::Create("Logo"); });
    }
    // The catalogue and the flag of the health notice are static. A test that changes them would
    // otherwise change the next one in the same process.
    ~StartMainTest() override {
        Catalogue::Current() = std::make_shared<Catalogue>();
        StartMain::mbJianKangFinish = true;
        Services::Reset();
        Files::SetPersistentFolder("");
    }
    static std::vector<std::string> Calls(Service service) {
        std::vector<std::string> methods;
        for (const auto& call : Services::Recorded())
            if (call.To == service) methods.push_back(call.Method);
        return methods;
    }
    // The answer of an update step, once enough frames have passed.
    bool Ended(const Task<bool>& step) {
        // A step gets on only while frames pass. The limit ends the loop for a step that never
        // finishes.
        for (int i = 0; i < 1000 && !step.IsDone(); ++i) Frames(1);
        return step.Result();
    }

private:
    TestFolder m_data;
};

// Offers two parts. Each download makes a step whenever it is looked at from a new frame.
struct TwoParts : Catalogue {
    Task<std::vector<std::string>> FindUpdates() override {
        return Task<std::vector<std::string>>::From(std::vector<std::string>{"main"});
    }
    Task<std::vector<Part>> Update(std::vector<std::string>) override {
        return Task<std::vector<Part>>::From(std::vector<Part>{{"a", {"one", "two"}}, {"b", {"three"}}});
    }
    // With the usual size of 100, the first part has 200 and the second 100, together 300. A size
    // of 0 means that nothing is missing.
    Task<int64_t> DownloadSize(std::vector<std::string> keys) override {
        return Task<int64_t>::From(Size * int64_t(keys.size()));
    }
    std::shared_ptr<const Download> Load(std::vector<std::string> keys) override {
        // Only the first key of a part is noted and compared with Broken, so "two" never shows up
        // and can't be made to fail.
        Asked.push_back(keys.front());
        const auto download = std::make_shared<Download>(Download{.Total = 10, .Error = {}});
        Finish(download, keys.front() == Broken ? "cut off" : "");
        return download;
    }
    // Both arguments are taken by value because they must outlive the wait: Load has returned long
    // before the last lines run.
    static FreeTask<> Finish(std::shared_ptr<Download> download, std::string error) {
        // Half of the total of 10, and it stays there even when the download is done. The expected
        // progress below relies on this.
        download->Received = 5;
        const Task<> time = Tasks::Delay(150);
        co_await time;
        download->Error = error;
        // A broken download ends with an error and is never marked as done.
        download->IsDone = error.empty();
    }
    int64_t Size = 100;
    std::string Broken;
    std::vector<std::string> Asked;
};

}  // namespace

TEST_F(StartMainTest, TheLogoWaitsForTheHealthNotice) {
    StartMain::mbJianKangFinish = false;
    ASSERT_TRUE(Assets::LoadSceneNow("Start"));
    Frames(64);
    const auto group = Player.Node("JianKang")->GetComponent<CanvasGroup>();
    // The notice is half faded in after 64 frames and fully after 320 in all. The logo must still
    // be absent then and come within 136 more.
    EXPECT_NEAR(group->Alpha(), 0.5f, 0.02f);
    Frames(64 * 4);
    EXPECT_EQ(group->Alpha(), 1);
    EXPECT_FALSE(Player.Has("Logo"));
    Frames(64 * 2 + 8);
    EXPECT_TRUE(Player.Has("Logo"));
    EXPECT_FALSE(Player.Has("StartUIRoot"));
}

TEST_F(StartMainTest, ConsentIsReportedOnlyAfterThePlayerHasAgreed) {
    // "Accept" at the start or a 1 at the log-in is enough by itself. No answer and "Reject" both
    // lead to no call.
    const struct {
        const char* AtTheStart;
        int32_t AtTheLogin;
        size_t Calls;
    } cases[] = {{"", 0, 0}, {"Reject", 0, 0}, {"Accept", 0, 1}, {"", 1, 1}};
    for (const auto& stored : cases) {
        Services::Reset();
        Preferences::Current().SetText("PrivacyAgreement", stored.AtTheStart);
        Preferences::Current().SetInt("XIE_YI", stored.AtTheLogin);
        ASSERT_TRUE(Assets::LoadSceneNow("Start"));
        Frames(4);
        EXPECT_EQ(Calls(Service::Packaging).size(), stored.Calls) << stored.AtTheStart << stored.AtTheLogin;
        // The crash reporter is set up in the same order in all four cases, with consent or
        // without.
        EXPECT_THAT(Calls(Service::CrashReporter),
                    ElementsAre("SetDebugMode", "Initialize", "SetUserId", "CatchExceptions", "ReportLogFrom"));
    }
}

TEST_F(StartMainTest, AnUpdateShowsItsProgressAndTellsWhetherItWasWhole) {
    ASSERT_TRUE(Assets::LoadSceneNow("Start"));
    const auto start = SceneObject::FindComponent<StartMain>();
    const auto bar = Player.Node("Bar")->GetComponent<Slider>();
    StartMain::mbJianKangFinish = false;  // stay in this scene
    const auto update = [&](std::shared_ptr<Catalogue> catalogue) {
        Catalogue::Current() = catalogue;
        EXPECT_TRUE(Ended(start->CheckUpdateAsset()));
        return Ended(start->UpdateDownload());
    };
    // A plain catalogue has no updates to offer, which counts as a whole update.
    EXPECT_TRUE(update(std::make_shared<Catalogue>()));

    const auto whole = std::make_shared<TwoParts>();
    EXPECT_TRUE(update(whole));
    EXPECT_THAT(whole->Asked, ElementsAre("one", "three"));
    // The first part counts in full with 200, the second with 5 of 10 of its 100, so 250 of 300 is
    // 0.833.
    EXPECT_NEAR(bar->Value(), 250.0f / 300, 1e-4f);
    EXPECT_EQ(Player.Text("Percent"), "83%");
    // A share of 1 reads 95%, though 0.833 read 83%: the text doesn't simply repeat the share.
    start->UpdateProcess(1);
    EXPECT_EQ(Player.Text("Percent"), "95%");

    const auto nothingMissing = std::make_shared<TwoParts>();
    nothingMissing->Size = 0;
    EXPECT_TRUE(update(nothingMissing));

    const auto broken = std::make_shared<TwoParts>();
    broken->Broken = "one";
    EXPECT_FALSE(update(broken));
    // The first failure ends the update, so the second part is never asked for.
    EXPECT_THAT(broken->Asked, ElementsAre("one"));
    // The broken catalogue is still the current one, so the label decides whether this fails.
    EXPECT_FALSE(Ended(start->DownloadByLabel("one")));
    EXPECT_TRUE(Ended(start->DownloadByLabel("three")));
}

TEST_F(StartMainTest, BundlesOfTheWebAreReadFromThePackageWhenItHasThem) {
    const TestFolder package;
    std::filesystem::create_directories(package / "bundles");
    std::ofstream(package / "bundles/here.bundle") << "x";
    Content::SetFolder(package.Path);
    const auto place = [](const std::string& id) { return StartMain::CustomizeFunc({"key", id}); };
    EXPECT_EQ(place("https://example.com/a/here.bundle"), package / "bundles/here.bundle");
    // These stay as they are: a bundle that the package lacks, a web file with another ending, and
    // a bundle without a web address.
    for (const char* same : {"https://example.com/a/there.bundle", "https://example.com/here.txt", "a/here.bundle"})
        EXPECT_EQ(place(same), same);
    Content::SetFolder({});

    LoopbackServer server({.Requested = [](const auto& request, const auto& answer) {
        answer({.Status = request.Target == "/yes" ? 200 : 404});
    }});
    const std::string address = "http://127.0.0.1:" + std::to_string(server.Port());
    EXPECT_TRUE(StartMain::FileExists(address + "/yes"));
    EXPECT_FALSE(StartMain::FileExists(address + "/no"));
}

TEST_F(StartMainTest, AClickOnALinkOpensItsWebAddress) {
    const auto text = Show(R"(<Text name="Terms" at="bottom left" size="600,60" Vertical="Centre"
        >&lt;link=https://example.com/terms&gt;Terms of use&lt;/link&gt; and &lt;link=note&gt;a note&lt;/link&gt;</Text>)");
    text->AddComponent<HyperlinkHandler>()->textComponent = text->GetComponent<Text>();
    Canvas::OnScreen()->Items();
    // One click at most may lead to a call. The link "note" isn't a web address, so it must open
    // nothing.
    for (const float x : {20.0f, 230.0f, 590.0f}) Player.Click(Vector2(x, 30));
    ASSERT_EQ(Services::Recorded().size(), 1u);
    EXPECT_EQ(Services::Recorded()[0].Arguments, ServiceCall::Values{"https://example.com/terms"});
}

TEST_F(StartMainTest, SparksAreBornAlongALine) {
    const auto shape = SceneObject::Create("line")->AddComponent<LineRendererParticleShape>();
    shape->lineRenderer = std::make_shared<Line>(Line{.Points = {{0, 2, 0}, {1, 2, 0}, {2, 2, 0}}});
    shape->particleSystem = std::make_shared<ParticlePlayer>("Effect/Sparks");
    Frames(1);
    const auto mesh = shape->CreateMeshFromLineRenderer();
    // Each point gives two corners, so 3 points make 6. Each of the 2 stretches between them is
    // two triangles, which makes 12 indices.
    ASSERT_EQ(mesh->Positions.size(), 6u);
    EXPECT_EQ(mesh->Indices.size(), 12u);
    // Corners 2 and 3 belong to the middle point, hence 0.5 along the line. They lie 0.1 to either
    // side of it.
    EXPECT_EQ(mesh->Uvs[3], Vector2(0.5f, 1));
    EXPECT_NEAR(std::abs(mesh->Positions[2].z), 0.1f, 1e-6f);
    EXPECT_EQ(mesh->Positions[2].z, -mesh->Positions[3].z);

    shape->particleSystem->Play();
    shape->particleSystem->Advance(1);
    // Has to hold before the loop, which would pass without a single spark.
    ASSERT_GT(shape->particleSystem->Particles().size(), 10u);
    for (const Particle& spark : shape->particleSystem->Particles()) {
        EXPECT_NEAR(spark.Position.y, 2, 1e-5f);
        EXPECT_TRUE(spark.Position.x >= 0 && spark.Position.x <= 2);
    }
    // A single point has no stretch to span, so the mesh is empty.
    shape->lineRenderer->Points.resize(1);
    EXPECT_TRUE(shape->CreateMeshFromLineRenderer()->Positions.empty());
}
