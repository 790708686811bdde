/*
 * Tests how addresses become files, templates, pooled copies and shared textures. The fixture sets
 * up a temporary content folder with one template and one bundle; requests are made, frames pass,
 * and the answers collected by callbacks are compared, along with the logged lines. The managers
 * keep static state, so settings and caches are put back before the next test.
 */
#include "engine/Assets/Content.h"
#include "engine/Files/Files.h"
#include "game/Basics/Assets/AddressCacheManager.h"
#include "game/Basics/Assets/AddressManager.h"
#include "game/Basics/Assets/GameObjectPool.h"
#include "game/Basics/Assets/StreamAssetsUtils.h"
#include "game/World/Entities/AddressEntityManager.h"
#include "game/World/Presentation/SpineInBattleManager.h"
#include "tests/engine/Files/TestFolder.h"
#include "tests/engine/Scene/SceneFixture.h"
#include "tests/game/World/LoggedLines.h"

using namespace Varnok;
using Engine::Ref;
using Engine::SceneObject;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

class AddressTest : public SceneTest {
protected:
    AddressTest() {
        Engine::Files::Save(m_content / "Arrow.xml", "<Object name='Arrow'/>");
        Engine::Files::Save(m_content / "bundles/here.bundle", "x");
        Engine::Content::SetFolder(m_content.Path);
    }
    ~AddressTest() override {
        Engine::Content::SetFolder("");
        // Removes the redirect that web addresses are read through, which would otherwise go on
        // working after the test.
        Engine::Content::SetRedirect(nullptr);
    }
    LoggedLines Logged;

private:
    TestFolder m_content;
};

}  // namespace

TEST_F(AddressTest, BundlesOfTheWebComeFromThePackageThenFromTheDownloadPlace) {
    const auto place = [](const std::string& id) { return AddressManager::CustomizeFunc({"key", id}); };
    // The backslash is on purpose: the file name has to be found after either kind of slash.
    const std::string here = "https://example.com/a\\here.bundle", there = "http://example.com/a/there.bundle";
    EXPECT_EQ(place(here), here);  // the package isn't indexed yet
    bool indexed = false;
    StreamAssetsUtils::Initialize(&Engine::Routines::Host(), nullptr, [&] { indexed = true; });
    // The index is built by a routine, which needs frames to run. Ten are the most it gets, so a
    // failure ends the test instead of hanging it.
    for (int i = 0; i < 10 && !indexed; ++i) Frames(1);
    ASSERT_TRUE(indexed);
    const std::string packaged = Engine::Content::Folder().string() + "/bundles/here.bundle";
    // A packaged bundle wins with or without a load address. One that isn't packaged keeps its web
    // address while none is set, and otherwise becomes that place plus its file name: "/updates/"
    // and "there.bundle". A path that merely contains "http" is left as it is.
    for (const std::string url : {"", "/updates/"}) {
        AddressManager::SetLoadUrl(url);
        EXPECT_EQ(place(here), packaged);
        EXPECT_EQ(place(there), url.empty() ? there : "/updates/there.bundle");
        EXPECT_EQ(place("bundles/http.bundle"), "bundles/http.bundle");
    }
    AddressManager::SetLoadUrl("");

    AddressManager::Initialize();
    // From here on, reading a web address goes through the same rule, and so returns the "x" saved
    // in the package.
    EXPECT_EQ(Engine::Content::Read(here), "x");
    EXPECT_TRUE(StreamAssetsUtils::DirectoryExists("bundles"));
    // The pattern is matched without regard to case, so "H*.BUNDLE" finds here.bundle.
    EXPECT_THAT(StreamAssetsUtils::GetFiles("bundles/", "H*.BUNDLE"), ElementsAre("bundles/here.bundle"));

    bool goesOn = false;
    // A bundle file stands in the package's place here. The callback still has to come, or whoever
    // waits for it would be stuck; the former index is dropped, so here.bundle is no longer found.
    StreamAssetsUtils::Initialize(
        &Engine::Routines::Host(), nullptr, [&] { goesOn = true; }, packaged);
    Frames(10);
    EXPECT_TRUE(goesOn) << "without an index, since this is no package";
    EXPECT_FALSE(StreamAssetsUtils::FileExists("bundles/here.bundle"));
}

TEST_F(AddressTest, EveryLoadIsAnsweredAndAWrongCallIsLogged) {
    std::vector<std::string> answers;
    const auto note = [&](const Ref<Engine::Template>& asset, const Engine::AssetHandle<Engine::Template>&) {
        answers.push_back(asset ? "template" : "none");
    };
    const auto made = [&](const Ref<SceneObject>& object) { answers.push_back(object ? object->Name() : "none"); };
    // Two requests for each of three addresses, yet four answers: a missing file is answered with
    // null, while an empty address is just logged and its callback never called.
    for (const char* address : {"Arrow.xml", "Missing.xml", ""}) {
        AddressManager::LoadAssetAsync<Engine::Template>(address, note);
        AddressManager::InstantiateAsync(address, made);
        Frames(3);
    }
    EXPECT_THAT(answers, testing::UnorderedElementsAre("template", "Arrow(Clone)", "none", "none"));
    const auto lines = Logged.Take();
    EXPECT_THAT(lines, Contains(HasSubstr("资源不存在： Missing.xml")));
    EXPECT_THAT(lines, Contains(HasSubstr("AddressManager async load asset parameter is invalid!")));
    EXPECT_THAT(lines, Contains(HasSubstr("AddressManager async instantiate parameter is invalid!")));
}

TEST_F(AddressTest, RequestsForANumberedTemplateShareItsLoad) {
    Engine::Files::Save(Engine::Content::Folder() / "Cache7.xml", "<Object name='Fish'/>");
    AddressCacheManager::SetCacheParameters("Cache", ".xml");
    std::vector<std::string> answers;
    const auto note = [&](const std::string& who) {
        return [&answers, who](const Ref<SceneObject>& object) {
            answers.push_back(who + (object ? " " + object->Name() : " none"));
        };
    };
    // The number goes between the prefix and the ending set above: 7 is Cache7.xml.
    // InstantiateCache hands out a copy, hence "(Clone)", and OriginCache the original.
    AddressCacheManager::InstantiateCache(7, note("first"));
    AddressCacheManager::OriginCache(7, note("second"));
    AddressCacheManager::InstantiateCache(8, note("lost"));
    EXPECT_THAT(answers, IsEmpty());
    Frames(2);
    EXPECT_THAT(answers, testing::UnorderedElementsAre("first Fish(Clone)", "second Fish", "lost none"));
    // The template is loaded by now, so the answer comes during the call, without a frame in
    // between.
    AddressCacheManager::InstantiateCache(7, note("late"));
    EXPECT_EQ(answers.back(), "late Fish(Clone)");
    EXPECT_EQ(AddressCacheManager::ConvertID("Effects/Cache15.xml"), 15);
    AddressCacheManager::Clear();
}

TEST_F(AddressTest, APoolLendsEachCopyToOneBorrower) {
    const auto parent = SceneObject::Create("Effects");
    const auto pool = Engine::Make<GameObjectPool>("Arrow.xml", parent);
    pool->Cache(2);
    // The pool can't wait for the template, so it hands out an inactive object at once.
    const auto early = pool->Borrow();  // before the template has arrived
    ASSERT_TRUE(early);
    EXPECT_FALSE(early->IsActiveSelf());
    EXPECT_EQ(early->Parent(), parent.Get());
    Frames(2);
    // Count tells what is ready to be lent. It is 3 while the early copy is out and 4 once it is
    // back; returning it twice, or returning null, adds nothing.
    EXPECT_EQ(pool->Count(), 3);

    pool->Revert(early);
    pool->Revert(early);
    pool->Revert(nullptr);
    EXPECT_EQ(pool->Count(), 4);
    // One more than the pool holds, so it has to make another. The set compares by address and
    // shows that no copy was lent twice.
    const auto lent = pool->Borrow(5);
    EXPECT_EQ(std::set(lent.begin(), lent.end(), [](auto& a, auto& b) { return a.Get() < b.Get(); }).size(), 5u);
    pool->Revert(lent[0]);
    // Clear destroys just what lies in the pool: the copy returned before goes, the one still lent
    // stays, and the pool can be used again.
    pool->Clear();
    Frames(1);
    EXPECT_FALSE(lent[0]);
    EXPECT_TRUE(lent[1]);
    EXPECT_TRUE(pool->Borrow());

    const auto empty = Engine::Make<GameObjectPool>("Missing.xml", parent);
    Frames(2);
    EXPECT_FALSE(empty->Borrow());
    EXPECT_THAT(Logged.Take(), Contains(HasSubstr("loading pool object( Missing.xml ) failure!")));
}

TEST(AddressEntities, TheLastUserOfATextureLetsItGo) {
    using VK_Base::Data::VKEffectManager;
    // Weak references watch the textures without keeping them alive, so Lock shows whether the
    // manager has let go.
    const Engine::Weak<const Engine::Picture> fire = VKEffectManager::GetTextTureByStr("fire"),
                                              ice = VKEffectManager::GetTextTureByStr("ice");
    const auto first = Engine::Make<Engine::Material>("first"), second = Engine::Make<Engine::Material>("second");
    const Engine::Entity a{1, 1}, b{2, 1}, c{3, 1};
    AddressEntityManager::Add(a, {"fire", first});
    AddressEntityManager::Add(a, {"fire", first});
    AddressEntityManager::Add(b, {"fire", second});
    AddressEntityManager::Add(c, {"ice", second});
    ASSERT_TRUE(AddressEntityManager::FindElement("fire"));
    // The second user of a texture doesn't replace the material the first one brought.
    EXPECT_EQ(AddressEntityManager::FindElement("fire")->m_Material, first);
    AddressEntityManager::Release(a);
    // Releasing the same entity again mustn't take away the use that belongs to b; the texture
    // goes with b, its last user.
    AddressEntityManager::Release(a);
    EXPECT_TRUE(fire.Lock());
    AddressEntityManager::Release(b);
    EXPECT_FALSE(fire.Lock());
    EXPECT_TRUE(ice.Lock());
    AddressEntityManager::Clear();
    EXPECT_FALSE(ice.Lock());
}
