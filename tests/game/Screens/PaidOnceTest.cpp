#include "engine/Core/Format.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Tools/EquipmentTools.h"
#include "game/Screens/Equipment/Gear.h"
#include "game/Screens/LineUp/ForbiddenUIForm.h"
#include "game/Tables/Config/Ids.h"
#include "tests/game/Screens/BattleSteps.h"

using namespace VK_UI;
using namespace VK_Base::Data;

namespace {

// What a click must not start: nobody would wait for its task.
template <class Action>
concept Accepts = requires(Engine::Task<> (*pay)()) {
    Action(pay);
};
static_assert(Accepts<ClickAction> && !Accepts<UIFormBase::Call> && !Accepts<AI::Timer::WaitFunciton>);

using Goods = Engine::OrderedMap<int32_t, int32_t>;

// "2:50 17:-5": 50 diamonds less, 5 gold diamonds more.
std::string Costs(const Goods& before) {
    Goods all = before;
    for (const auto& [item, count] : *AccountInfo::GetInstance().accountItems) all[item];
    std::map<int32_t, int32_t> costs;
    for (const auto& [item, count] : all)
        if (const int32_t cost = count - AccountInfo::GetItemCount(item)) costs[item] = cost;
    std::vector<std::string> texts;
    for (const auto& [item, cost] : costs) texts.push_back(Engine::Format("{0}:{1}", item, cost));
    return Engine::Join(texts, " ");
}

// The answer is late, and he presses again.
std::string CostsPressedTwice(Playthrough& game, const std::string& button) {
    game.See(button);
    game.Pass(1);
    const Goods before = *AccountInfo::GetInstance().accountItems;
    Playthrough::HoldReplies = true;
    for (int press = 0; press < 2; ++press) {
        game.Click(button);
        for (int frame = 0; frame < 7; ++frame) game.Frame(0.1);
    }
    Playthrough::HoldReplies = false;
    Playthrough::HoldReplies.notify_all();
    game.Until("the answer", [] { return !Varnok::NetworkBytesMessageManager::IsAsking(); });
    game.Pass(1);
    return Costs(before);
}

template <class Piece>
std::shared_ptr<Piece> Newest() {
    return std::make_shared<Piece>(Gear<Piece>::Owned().back());
}

struct Purchase {
    const char* Screen;
    Engine::Value (*Data)();
    void (*Way)(Playthrough& game);
    const char* Button;
    const char* Costs;
};

}  // namespace

TEST_F(PlaythroughTest, WhoPressesAgainBeforeTheAnswerPaysOnce) {
    Play([](Playthrough& game) {
        game.Register();
        for (const char* given :
             {"story 6", "city 6", "item 217 2000", "item 222 100", "item 17 100", "item 216 10", "item 80001 1"})
            game.Command(given);
        const auto nothing = [] { return Engine::Value(); };
        const auto atOnce = [](Playthrough&) {};
        const Purchase purchases[] = {
            {"BossChallengeUIForm", nothing,
             [](Playthrough& to) {
                 to.Press("m_Animation");
                 to.Press("m_GoToShop");
             },
             "m_SkipTip/m_Confirm", "2:50"},
            {"ForgingUIForm", nothing, atOnce, "ForgingUIForm(Clone)/m_forging", "20:-10 217:30"},
            {"RelicWashUIForm", [] { return Engine::Value(Newest<RelicEquipmentInfo>()); }, atOnce, "m_ReBtn", "222:2"},
            {"ForbiddenUIForm", nothing,
             [](Playthrough&) { VKUIManager::Get<ForbiddenUIForm>()->BuyLock(Rank::Legend); }, "m_confirm", "216:1"},
            {"DiamondTipUIForm", [] { return Engine::Value(100); }, atOnce, "m_OK", "2:-100 17:10"},
        };
        for (const Purchase& one : purchases) {
            VKUIManager::Open(one.Screen, UIScene::OutSide, one.Data());
            game.See(one.Screen + std::string("(Clone)"));
            game.Pass(1);
            one.Way(game);
            EXPECT_EQ(CostsPressedTwice(game, one.Button), one.Costs) << one.Screen;
            VKUIManager::CloseAllUI();
            game.Pass(1);
        }
    });
}
