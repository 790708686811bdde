/*
 * Loads templates, scenes and plain files from a small folder that is written for each test and
 * removed afterwards. The tests count frames with care, because instances and completion calls
 * arrive in later frames, and it matters in which.
 */
#include "engine/Assets/Assets.h"

#include <fstream>

#include "tests/engine/Scene/SceneFixture.h"

using namespace Engine;
using testing::ElementsAre;

namespace {

// Remembers that Start has run, so that Show can tell whether an instance was handed over too
// early.
class Greeter : public Component {
public:
    void Start() override { Started = true; }
    bool Started = false;
};
ENGINE_REGISTER(Greeter, Component);

class AssetsTest : public SceneTest {
protected:
    AssetsTest() {
        std::filesystem::create_directories(m_folder / "Scenes");
        Write("Item.xml", "<Object name='Item'><Greeter/></Object>");
        // The element is never closed: this file can be found, but not read as a template.
        Write("Torn.xml", "<Object name='Item'>");
        Write("Scenes/Hall.xml", "<Objects><Object name='Throne'/><Object name='Guard' active='false'/></Objects>");
        Content::SetFolder(m_folder);
    }
    ~AssetsTest() override {
        // Content lets go of the folder before it is deleted.
        Content::SetFolder({});
        std::filesystem::remove_all(m_folder);
    }
    void Write(const char* name, const char* text) { std::ofstream(m_folder / name) << text; }

    // The process id keeps tests that run at the same time out of each other's folder.
    std::filesystem::path m_folder = std::filesystem::temp_directory_path() / ("assets" + std::to_string(getpid()));
};

// The address is taken by value, since a coroutine keeps its own copy, while a reference to the
// caller's temporary would dangle after the first wait. The story is a reference and has to
// outlive the task.
FreeTask<> Show(std::vector<std::string>& story, std::string address) {
    const Task<Ref<SceneObject>> making = Assets::Instantiate(address);
    const Ref<SceneObject> item = co_await making;
    story.push_back(!item ? "none" : item->GetComponent<Greeter>()->Started ? "started" : "too early");
}

}  // namespace

TEST_F(AssetsTest, AnInstanceArrivesWhenItHasStartedAndAFailureArrivesToo) {
    std::vector<std::string> story;
    Show(story, "Item.xml");
    Show(story, "Missing.xml");
    Show(story, "Torn.xml");
    // After one frame the object is in the scene, but nobody has been told. The second frame
    // brings it after its Start, and the two failures as empty references.
    Frames(1);
    EXPECT_THAT(story, ElementsAre());
    EXPECT_TRUE(SceneObject::FindActive("Item(Clone)"));
    Frames(1);
    EXPECT_THAT(story, testing::UnorderedElementsAre("started", "none", "none"));

    const Ref<SceneObject> item = SceneObject::FindActive("Item(Clone)"), own = SceneObject::Create("own");
    Assets::ReleaseInstance(*item);
    // Releasing an object that Assets didn't make leaves it alone.
    Assets::ReleaseInstance(*own);
    Frames(1);
    EXPECT_FALSE(item);
    EXPECT_TRUE(own);
}

TEST_F(AssetsTest, HandlesShareTheAssetAndLetItGo) {
    AssetHandle<Template> first = Assets::Load<Template>("Item.xml"), second = Assets::Load<Template>("Item.xml");
    int completed = 0;
    first.OnCompleted(
        [&](const AssetHandle<Template>& handle) { completed += handle.Status() == AssetStatus::Succeeded; });
    EXPECT_FALSE(first.IsDone());
    // Waiting finishes the load at once, but the listener of the other handle is called in the
    // next frame. One added after the end waits for a frame as well and isn't called from within
    // OnCompleted.
    EXPECT_TRUE(second.WaitNow());
    Frames(1);
    EXPECT_EQ(completed, 1);
    first.OnCompleted([&](const AssetHandle<Template>&) { ++completed; });
    EXPECT_EQ(completed, 1);
    Frames(1);
    EXPECT_EQ(completed, 2);
    EXPECT_EQ(first.Result(), second.Result());

    // A weak reference doesn't keep the asset, so it shows that the template lives until the last
    // of the two handles is released.
    const Weak<Template> seen = first.Result();
    first.Release();
    EXPECT_TRUE(seen);
    second.Release();
    EXPECT_FALSE(seen);

    const auto missing = Assets::LoadNow<TextAsset>("../Item.xml");
    EXPECT_TRUE(missing.HasFailed());
    EXPECT_EQ(missing.Error(), "there is no ../Item.xml");
}

TEST_F(AssetsTest, ScenesComeFromFilesAndFromCode) {
    const Ref<SceneObject> old = SceneObject::Create("old");
    const SceneLoading loading = Assets::LoadScene("Hall");
    while (!loading.IsDone()) Frames(1);
    EXPECT_TRUE(loading.Wait().Result());
    // Loading a scene removes what was there before. The guard is inactive in the file, so
    // FindActive doesn't see him.
    EXPECT_FALSE(old);
    EXPECT_TRUE(SceneObject::FindActive("Throne"));
    EXPECT_FALSE(SceneObject::FindActive("Guard"));
    EXPECT_EQ(Scenes::Active().Name(), "Hall");

    Assets::AddSceneBuilder("Built", [] { SceneObject::Create("Wall"); });
    EXPECT_TRUE(Assets::LoadSceneNow("Built"));
    EXPECT_FALSE(SceneObject::FindActive("Throne"));
    EXPECT_TRUE(SceneObject::FindActive("Wall"));
    EXPECT_FALSE(Assets::LoadSceneNow("Nowhere"));
}

TEST_F(AssetsTest, AddressesLeadToFilesThroughAliasesAndRedirects) {
    Content::AddAlias("Typo.xml", "Item.xml");
    EXPECT_EQ(Content::Find("Typo.xml"), m_folder / "Item.xml");
    // Upper and lower case count in an address.
    EXPECT_FALSE(Content::Find("item.xml"));
    // No address may lead out of the folder, whether it is absolute or climbs out halfway.
    for (const char* outside : {"", "/etc/passwd", "../x", "Scenes/../../x"})
        EXPECT_FALSE(Content::Find(outside)) << outside;
    Content::SetRedirect([&](const std::string& address) { return address == "New.xml" ? m_folder / "Torn.xml" : ""; });
    EXPECT_EQ(Content::Read("New.xml"), "<Object name='Item'>");
    // While a redirect is set, addresses that it doesn't know still lead to their own files.
    EXPECT_EQ(Content::Find("Item.xml"), m_folder / "Item.xml");
    Content::SetRedirect(nullptr);
    // The list goes into subfolders, is sorted, and names real files, not the alias.
    EXPECT_THAT(Content::List("", ".xml"), ElementsAre("Item.xml", "Scenes/Hall.xml", "Torn.xml"));
}
