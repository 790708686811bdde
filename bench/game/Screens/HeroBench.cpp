/*
 * Times the opening of the heroes page and a frame of it, for an account with many heroes and much
 * equipment. Collector writes a longer hero table into a temporary folder, redirects the content
 * to it, fills the account and creates the scene's roots; its destructor undoes this. The table
 * has to be in place before the account's details are computed from it.
 */
#include "bench/Bench.h"
#include "engine/Assets/Content.h"
#include "engine/Files/Files.h"
#include "engine/Scene/Frame.h"
#include "engine/Scene/Scene.h"
#include "engine/UI/Canvas.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Framework/MainRoot.h"
#include "game/Screens/FormTemplates.h"
#include "game/Screens/Heroes/HeroUIform.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "tests/engine/Files/TestFolder.h"

using namespace Engine;
using namespace VK_UI;
using namespace VK_Base::Data;

namespace {

// The page counts as open once InSight items are in its list, though the account owns 600 pieces.
constexpr int Heroes = 40, Pieces = 600, InSight = 24;

// A player who has everything, and the lobby's root.
struct Collector {
    Collector() {
        UseFormTemplates();
        std::string table = *Content::Read("DataConfig/HeroDataConfig.json");
        // Cuts off what follows the last row, the end of the list included, so that rows can be
        // added; the bracket comes back when the file is saved.
        table.erase(table.rfind('}') + 1);
        // The remainder spreads the heroes over professions 1 to 7: 10101 gets 1, 10102 gets 2,
        // and 10108 is at 1 again.
        for (int id = 10101; id < 10101 + Heroes; ++id)
            table += ",\n{\"id\": " + std::to_string(id)
                     + ", \"Name\": \"HeroConfig_Name_10001\", \"headIcon\": \"avatar_hero_" + std::to_string(id)
                     + "\", \"profession\": " + std::to_string(id % 7 + 1) + "}";
        Files::Save(m_folder / "Heroes.json", table + "\n]\n");
        // The function holds this object's address and reads its folder, so the destructor has to
        // remove it before the members go.
        Content::SetRedirect([this](const std::string& address) {
            return std::filesystem::path(address == "DataConfig/HeroDataConfig.json" ? m_folder / "Heroes.json" : "");
        });
        // Tables that are already loaded would hide the longer one, so they are dropped after the
        // redirect is set. The destructor does the same to get the usual table back.
        DataConfig::ClearDatConfigHandle();

        AccountInfo::RecreateInstance();
        AccountInfo& account = AccountInfo::GetInstance();
        for (int id = 10101; id < 10101 + Heroes; ++id) {
            HeroInfo hero;
            hero.id = id;
            hero.equips.resize(8);
            hero.relicEquips.resize(6);
            account.accountHeroInfos.push_back(hero);
        }
        const auto& rows = DataConfig::Get<EquipmentDataConfig>().values;
        for (size_t i = 0; i < Pieces; ++i) {
            EquipmentInfo piece;
            // Steps of seven through the table give a mixture of pieces and wrap round at its end.
            // The id may therefore repeat, while onlyId is unique, from 1 to 600.
            piece.id = rows[i * 7 % rows.size()]->id;
            piece.onlyId = i + 1;
            piece.level = 1;
            // Gives scores out of order, so that sorting has work to do: 0, 919, 838, 757 and so
            // on. No two of the 600 are equal, as 7919 and 1000 have no common factor.
            piece.score = static_cast<double>(i * 7919 % 1000);
            piece.equipmentEntrys = {{0, {{1, 12, 0}}}, {101, {{2, 4, 0}}}};
            account.accountEquipmentInfos.push_back(piece);
        }
        account.accountRoleInfo.emplace().heroId = 10101;
        account.accountRoleInfo->equipBagLv = 1;
        // Comes after heroes, pieces and role are complete, as it works on what the account holds.
        account.RefreshHeroDetails(true);
        SceneObject::Create("UIRoot")->AddComponent<Canvas>();
        SceneObject::Create("MainRoot")->AddComponent<MainRoot>();
    }
    ~Collector() {
        VKUIManager::CloseAllUI();
        VKUIManager::ClearCache();
        Scenes::Reset();
        Content::SetRedirect({});
        DataConfig::ClearDatConfigHandle();
        AccountInfo::RecreateInstance();
    }
    // Until all that can be seen is there.
    static Ref<HeroUIform> Open() {
        const auto opening = VKUIManager::Open<HeroUIform>(UIScene::OutSide);
        // The list fills over several frames. After 100 without enough items the result is empty,
        // which callers have to test.
        for (int frame = 0; frame < 100; ++frame) {
            Frame::Run();
            const auto form = VKUIManager::Get<HeroUIform>();
            const auto list = form ? form->Object().FindAnywhere("m_AllEquipScrollView") : Ref<SceneObject>();
            if (list && list->GetComponentsInChildren<RewardItem>().size() >= InSight) return form;
        }
        return {};
    }

private:
    TestFolder m_folder;
};

void OpeningTheHeroesPage(benchmark::State& state) {
    Collector player;
    for (auto _ : state) {
        const auto form = Collector::Open();
        if (!form) return state.SkipWithError("the page doesn't open");
        form->Close({}, false);
    }
}
BENCHMARK(OpeningTheHeroesPage);
BENCH_BUDGET(30, OpeningTheHeroesPage);

void AFrameOfTheHeroesPage(benchmark::State& state) {
    Collector player;
    if (!Collector::Open()) state.SkipWithError("the page doesn't open");
    // Lets what still moves or loads after the opening come to rest, so that the timed frames are
    // alike.
    for (int frame = 0; frame < 100; ++frame) Frame::Run();
    for (auto _ : state) {
        Frame::Run();
        benchmark::DoNotOptimize(Canvas::OnScreen()->Items().data());
    }
}
BENCHMARK(AFrameOfTheHeroesPage);
BENCH_BUDGET(0.5, AFrameOfTheHeroesPage);

}  // namespace
