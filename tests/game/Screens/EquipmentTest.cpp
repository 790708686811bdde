/*
 * Checks what the panel of a piece offers, how its name and effects read, how relics are scored,
 * and where the advice after a defeat leads. The fixture fills the shared account with one hero
 * and a few pieces, scored by the game's own Gear. Panels get copies of those pieces, while scores
 * and advice work on the owned lists. The advice test is one long chain: each step takes away the
 * reason for the last answer, so its steps can't be reordered.
 */
#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/State/GameEndMode.h"
#include "game/Account/State/HeroState.h"
#include "game/Screens/Battle/BattleResultUIForm.h"
#include "game/Screens/Equipment/EquipmentUIItem.h"
#include "game/Screens/Equipment/Gear.h"
#include "game/Tables/Messages/LineupBaseInfo.h"
#include "game/Tables/Messages/LineupRowInfo.h"
#include "tests/game/Screens/FormFixture.h"

using namespace VK_UI;
using namespace VK_Base::Data;

namespace {

constexpr int32_t Maren = 10001;

// Maren wears a simple ring and a crown; a better ring, a bow and a claw lie in the bag.
class EquipmentTest : public FormTest {
protected:
    // A worn piece is noted on both sides: the hero's array holds its onlyId at the place for that
    // part, with 0 for an empty place, and the piece lists the hero in heroIds. The two have to
    // agree.
    EquipmentTest() {
        auto& account = AccountInfo::GetInstance();
        account.accountRoleInfo.emplace().heroId = Maren;
        HeroInfo& maren = account.accountHeroInfos.emplace_back();
        maren.id = Maren;
        maren.equips = {0, 1, 0, 0, 0, 0, 0, 0};
        maren.relicEquips = {11, 0, 0, 0, 0, 0};
        const EquipmentEntry base{0, {{7, 2.5, 0}}}, keen{101, {{2, 4, 0}}}, fitsAll{501, {}};
        Add<EquipmentInfo>(30002, 1, {base, fitsAll});
        Add<EquipmentInfo>(30102, 2, {base, keen, keen, fitsAll});
        Add<EquipmentInfo>(30013, 3, {base});
        Add<RelicEquipmentInfo>(80001, 11, {base, {601, {{2, 9, Maren}}}});
        Add<RelicEquipmentInfo>(80003, 12, {base, {109, {{2, 3, 4}}}});
        // Index 0 is the simple ring, because it was added first.
        Gear<EquipmentInfo>::Owned()[0].heroIds = {Maren};
    }
    // Puts a piece of level 1 into the owned list. The entries have to be set before the score,
    // which is computed from the finished piece and then stored in it.
    template <class Piece>
    static void Add(int32_t id, uint64_t onlyId, std::vector<EquipmentEntry> entries) {
        Piece piece;
        piece.id = id;
        piece.onlyId = onlyId;
        piece.level = 1;
        piece.equipmentEntrys = std::move(entries);
        piece.score = Gear<Piece>::Score(piece);
        Gear<Piece>::Owned().push_back(piece);
    }
    // Gives a copy, as the panel takes a shared pointer. Later changes in the owned list don't
    // reach it, and the onlyId has to exist, since the result of the search is used unchecked.
    template <class Piece>
    static std::shared_ptr<Piece> Owned(uint64_t onlyId) {
        return std::make_shared<Piece>(*FindOwned<Piece>(onlyId));
    }
};

}  // namespace

TEST_F(EquipmentTest, APieceIsShownWithWhatCanBeDoneWithIt) {
    const auto ring = Owned<EquipmentInfo>(1), betterRing = Owned<EquipmentInfo>(2), bow = Owned<EquipmentInfo>(3);
    const auto crown = Owned<RelicEquipmentInfo>(11), claw = Owned<RelicEquipmentInfo>(12);
    // A piece opened alone is only shown; with a hero's id beside it, the panel also offers what
    // she can do with it. Shows lists the active nodes in the order of the loop below, so a
    // missing button and an extra one both fail.
    const struct {
        const char* What;
        Engine::Value Opened;
        std::string Shows;
    } cases[] = {
        {"a piece alone", betterRing, "m_Choose"},
        {"what she wears", std::pair(ring, Maren), "m_Equip m_offBtn"},
        {"something better", std::pair(betterRing, Maren), "m_Choose m_Equip m_change m_up m_onBtn m_offBtn m_sellBtn"},
        {"for another class", std::pair(bow, Maren), "m_Choose m_wrongOcp m_sellBtn"},
        {"a worn relic", std::pair(crown, Maren), "m_Equip m_offBtn"},
        {"a relic for an empty place", std::pair(claw, Maren), "m_Choose m_onBtn"},
        {"a relic alone", claw, "m_Choose"},
    };
    for (const auto& [what, opened, shows] : cases) {
        const auto panel = Open<EquipmentUIItem>(UIScene::UIItem, opened);
        ASSERT_TRUE(panel) << what;
        std::vector<std::string> shown;
        // m_up is looked up below m_Choose, the panel of the opened piece, but noted by its short
        // name to match the table.
        for (const char* node :
             {"m_Choose", "m_Equip", "m_change", "m_up", "m_onBtn", "m_offBtn", "m_wrongOcp", "m_sellBtn"})
            if (Player.IsActive(node == std::string("m_up") ? "m_Choose/m_up" : node)) shown.push_back(node);
        EXPECT_EQ(Engine::Join(shown, " "), shows) << what;
        // The next case opens the same panel, so this one has to be gone by then.
        panel->Close({}, false);
        Pass(0.5);
    }
}

TEST_F(EquipmentTest, EachNameOfAnEffectStandsOnceBeforeThePiecesOwn) {
    // This ring has the keen entry twice. Its name has the word for it once, and it stands before
    // the ring's own name.
    Open<EquipmentUIItem>(UIScene::UIItem, Owned<EquipmentInfo>(2));
    EXPECT_EQ(Player.Text("m_Choose/m_ItemName"), "锋利·钟楼戒指");
    EXPECT_EQ(Player.Text("m_Choose/m_attributeText0"), "暴击率 +2.5%");
    EXPECT_EQ(Player.Text("m_Choose/m_EntryScroll/m_Text"), "攻击 +4%");
}

// Only one of five heroes has anything from it.
TEST_F(EquipmentTest, AnOathCountsLessThanABetterRelic) {
    // The oath's value is 12 and the captains' only 2, so a score that just compared values would
    // put them the wrong way round.
    const EquipmentEntry base{0, {}}, oath{601, {{2, 12, Maren}}}, captains{109, {{2, 2, 4}}};
    Add<RelicEquipmentInfo>(80001, 13, {base, oath});
    Add<RelicEquipmentInfo>(80031, 14, {base, captains});
    EXPECT_LT(Owned<RelicEquipmentInfo>(13)->score, Owned<RelicEquipmentInfo>(14)->score);
}

// A piece that he hasn't seen yet makes nobody stronger by itself.
TEST_F(EquipmentTest, AfterADefeatTheAdviceHelps) {
    auto& account = AccountInfo::GetInstance();
    account.accountItems.emplace()[1001] = 100;  // for the stars of these soldiers
    account.accountSoldierInfos.emplace_back().id = 20001;
    // Loses a battle, follows the best advice and gives the page it leads to as "form/tab". The
    // exchange empties the stored page, so an answer can't be left over from the call before.
    const auto advice = [&] {
        const auto result = Open<BattleResultUIForm>(UIScene::Battle, GameEndMode::HeroDead);
        const auto best = result->Object().GetComponentInChildren<WaysUp>()->Show(*result);
        best->Invoke();
        Pass(1);
        const auto [form, tab] = std::exchange(VK_Base::RookieGuideData::mOpenPanelAfterBattle, {});
        return form + "/" + tab;
    };
    // The better ring in the bag comes first.
    EXPECT_EQ(advice(), "HeroUIform/");
    // Leaves just the worn ring. The new piece is marked as not seen yet and doesn't count, so the
    // claw for an empty relic place is next.
    std::erase_if(Gear<EquipmentInfo>::Owned(), [](const auto& piece) { return piece.onlyId != 1; });
    Add<EquipmentInfo>(30002, 4, {});
    Gear<EquipmentInfo>::Owned().back().isNewGet = true;
    EXPECT_EQ(advice(), "HeroUIform/m_RelicToggle");
    // With the claw gone, no relic is left to put on, and an active talent brings up the hero's
    // potentials.
    std::erase_if(Gear<RelicEquipmentInfo>::Owned(), [](const auto& relic) { return relic.onlyId != 11; });
    TalentNewUIFormState::mActTalentIds = {1};  // it opens a potential
    EXPECT_EQ(advice(), "HeroUIform/m_PotentialToggle");
    // An entry for this potential, even with 0, is enough to end that advice. Next are the
    // soldier's stars, which the 100 items pay for.
    account.accountHeroInfos.front().potentialInfos[1] = 0;
    EXPECT_EQ(advice(), "SoldierUIform/");
    // Without items no star can be paid for, so his potentials are what is left.
    account.accountItems->clear();
    account.accountSoldierInfos.front().star = 9;  // it opens his potentials
    EXPECT_EQ(advice(), "SoldierUIform/m_PotentialToggle");
    // A second soldier who can get a star. While StarGuide is set, the page for stars goes before
    // the potentials of the first.
    account.accountSoldierInfos.emplace_back().id = 20002;
    account.accountItems.emplace()[1002] = 100;
    VK_Base::RookieGuideData::StarGuide = true;
    EXPECT_EQ(advice(), "SoldierUIform/") << "the lesson about stars is lost behind another page";
    // Takes the second soldier away again, so that the first is alone for the steps with the
    // line-up.
    account.accountSoldierInfos.pop_back();
    const auto& lineup = LineUpNewUIFormState::mLineupBaseInfo.emplace_back(std::make_shared<Msg::LineupBaseInfo>());
    // Zeros are empty places, so there is room in the line-up for the soldier, who stands nowhere
    // in it.
    lineup->SoldierIds().emplace_back(std::make_shared<Msg::LineupRowInfo>())->SoldierIds() = {0, 0, 0};
    LineUpNewUIFormState::mCurrentID = 1;
    EXPECT_EQ(advice(), "LineUpNewUIForm/") << "he waits at home";
    EXPECT_TRUE(VK_Base::RookieGuideData::mJoinGuide) << "nobody shows how he joins";
    // A banned soldier can't join, so the advice falls back to his potentials.
    ForbiddenUIFormState::mBanIDs[20001] = Rank::Rare;
    EXPECT_EQ(advice(), "SoldierUIform/m_PotentialToggle") << "he shall stay there";
    Lifetime::EndBattle();
    Lifetime::EndSession();
}
