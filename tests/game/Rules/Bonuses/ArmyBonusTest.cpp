/*
 * Takes the bonuses which the game's own tables give to an army and checks, on two types of map,
 * that each counts exactly once for everybody it names, whenever he joins. Gifts collects boss
 * rules, rewards of levels, soldier cards and luck cards together with the numbers they promise.
 * Play runs a new battle for one gift and shows the units at several moments: standing there,
 * fallen, late, cloned, returned. The test first plays without a gift to learn the plain numbers,
 * then compares the gain of each unit with the sum of the bonuses for which IsFor accepts him.
 */
#include "game/Account/State/TrialRun.h"
#include "game/Rules/Bonuses/LuckCards.h"
#include "game/Screens/Battle/CardDraw.h"
#include "game/Screens/Trials/TrialArmies.h"
#include "game/Tables/Config/Battle/LuckConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/BossChallengeConfig.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Skills/Definitions/AttributeBufferSkills.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Units/UnitComponents.h"
#include "tests/game/Tables/Skills/SkillFixture.h"
#include "tests/ProjectRoot.h"

namespace {

using VK_Base::InGamingData, VK_Base::SummonManager, VK_Base::Data::AccountInfo;

// What a row of the tables gives to an army, and the road on which it comes.
struct Gift {
    // Tells in a failure message which source and which bonuses were played.
    std::string Name;
    // What the test expects, while Give is what really happens. Both come from the same row.
    std::vector<AttributeBonus> Means;
    // Called in the middle of the battle. It keeps a pointer or reference to its row, so the
    // tables have to stay loaded as long as the gifts live.
    std::function<void()> Give;
    const BossBuffConfig* Rule = nullptr;  // holds from the start
};

class ArmyBonusTest : public SkillTest {
protected:
    using Numbers = std::map<int32_t, float>;  // by attribute
    // Attack and Life are ids of attributes, but Everybody is a target. The 5 in Of is an
    // attribute again and has nothing to do with it.
    static constexpr int32_t Attack = 2, Life = 4, Everybody = 5;

    void SetUp() override {
        SkillTest::SetUp();
        // The order counts: first the folder, then the tables are dropped so that they load from
        // there, and only then are pointers to their rows collected.
        Engine::Content::SetFolder(ProjectRoot() + "/content");
        DataConfig::ClearDatConfigHandle();
        for (const auto& row : DataConfig::Get<SoldierDataConfig>().values) m_kinds.push_back(row.get());
    }

    // Each source gets its own way of giving, but they all end as attributes, values and targets,
    // so one test can judge them.
    static std::vector<Gift> Gifts() {
        std::vector<Gift> gifts;
        // A rule has nothing to do in Give, as BeginBattle applies it through Rule before any unit
        // exists.
        for (const auto& rule : DataConfig::Get<BossBuffDataConfig>().values)
            gifts.push_back({"rule", rule->attribute, [] {}, rule.get()});
        // Several levels may offer the same reward. The set lets each skill be played once.
        std::set<int32_t> skills;
        for (const auto& level : DataConfig::Get<MapDesDataConfig>().values)
            for (const auto& reward : {level->rewardParam1, level->rewardParam2})
                skills.insert(reward.begin(), reward.end());
        // Rewards of other kinds, or ids without a skill, give null here and are left out.
        for (const int32_t id : skills)
            if (const auto* skill = dynamic_cast<const EnhanceAttributesBySpecifyTypeSkill*>(SkillConfig::Get(id))) {
                Gift& gift = gifts.emplace_back("level");
                for (const std::string& text : skill->attributes) FromText(text, gift.Means.emplace_back());
                gift.Give = [skill] { skill->executeSkill(Varnok::PlayerSelfDatabase::entity, -1); };
            }
        for (const auto& card : DataConfig::Get<SoldierEnhancementDataConfig>().values)
            gifts.push_back(
                {"card", card->attribute, [&card = *card] {
                     VK_UI::CardDraw::Take({VK_UI::CardType::SoldierEnhancement, card.id, 1, card.soldierId});
                 }});
        for (const auto& luck : DataConfig::Get<LuckDataConfig>().values) {
            // The reference is good only until the next emplace_back, so the gift is completed
            // within this turn of the loop.
            Gift& gift =
                gifts.emplace_back("luck", luck->attribute, [&luck = *luck] { VK_UI::VKTools::InvokeLuck(luck); });
            // These two fields stand beside the attribute list and count for hero and soldiers
            // alike: an atk of 5 is expected as {2, 5, 5}.
            if (luck->atk != 0) gift.Means.push_back({Attack, luck->atk, Everybody});
            if (luck->maxHp != 0) gift.Means.push_back({Life, luck->maxHp, Everybody});
        }
        // Rows without any attribute promise nothing which could be measured. They go before the
        // names are made.
        std::erase_if(gifts, [](const Gift& gift) { return gift.Means.empty(); });
        for (Gift& gift : gifts)
            for (const AttributeBonus& bonus : gift.Means) gift.Name += " " + ToText(bonus);
        return gifts;
    }

    // The test's own reading of a target number, against which the game is checked. A null soldier
    // stands for the hero.
    static bool IsFor(int32_t target, const SoldierConfig* soldier) {
        switch (target) {
            case 0: return !soldier;
            case 3: return soldier && soldier->rank == Rank::Legend;
            case 4: return soldier;
            case Everybody: return true;
            default:
                // What is left is either the id of one kind of soldier or 10 plus a profession: a
                // profession with the value 2 is target 12. The second also fits the hero, by the
                // profession in his own row.
                return (soldier && soldier->id == target)
                       || target
                              == 10
                                     + static_cast<int32_t>(soldier ? soldier->profession
                                                                    : HeroConfig::Get(HeroId::Maren)->profession);
        }
    }

    // Reads the values which count in a fight, with base, talents and bonuses together, not the
    // bonus alone. The speed is multiplied by 100 to stand in the same unit as its bonus: a rate
    // higher by 0.1 is a gain of 10.
    static Numbers Of(Entity unit) {
        const auto& fight = Get<VK_Battle::AttributeDataComponent>(unit);
        return {{Attack, static_cast<float>(fight.atk())},
                {Life, static_cast<float>(Get<Varnok::HealthComponent>(unit).limit())},
                {5, fight.increasedDamage()},
                {6, fight.damageReduction()},
                {10, Get<Varnok::SpeedComponent>(unit).accelRate * 100}};
    }

    // If no soldier could be made, value() or at(0) throws and the test ends there, instead of
    // going on with an invalid unit.
    static Entity Come(const SoldierConfig& kind, bool isClone = false) {
        return SummonManager::CreateSoldier({kind.id, 1}, "", isClone, false).value().at(0);
    }
    static void Fall(Entity soldier) { World().Add<Varnok::GhostTag>(soldier); }
    // The same entity comes back, with whatever it had before the fall. The refresh must bring him
    // up to date without adding a bonus a second time.
    static void Return(const SoldierConfig& kind, Entity soldier) {
        World().Remove<Varnok::GhostTag>(soldier);
        SummonManager::RefreshSoldierData(kind.id, soldier);
    }

    // Whose account has given him much already.
    void BeginBattle(MapType place, const Gift& gift) {
        // Each gift is measured from nothing, so minds, units and the state of the last battle go
        // first. Otherwise the bonuses of one gift would be counted for the next.
        AI::UnitMinds::ClearAllAI();
        for (const Entity unit : World().Entities(Engine::All<VK_Battle::AttributeDataComponent>()))
            World().Destroy(unit);
        ForgetBattle();
        Lifetime::EndBattle();
        InGamingData::mMapType = place;
        auto& account = AccountInfo::GetInstance();
        // The details are fetched again for each battle, because teach adds to their talents.
        account.accountHeroAttributeDetails = {HeroConfig::Get(HeroId::Maren)->GetHeroAttributeDetail()};
        account.accountSoldierAttributeDetails.clear();
        for (const SoldierConfig* kind : m_kinds)
            account.accountSoldierAttributeDetails.push_back(kind->GetSoldierAttributeDetail());
        // Talents are there so that bonuses meet numbers already raised. With plain numbers,
        // adding shares and multiplying them would look alike.
        const auto teach = [](auto& unit) {
            for (const auto& [attribute, value] :
                 {std::pair(1, 1000.f), {Attack, 50.f}, {3, 1000.f}, {Life, 50.f}, {5, 7.f}, {10, 10.f}})
                VK_Base::Data::AddAttribute(*unit.TalentAttribute, attribute, value);
        };
        for (const auto& hero : account.accountHeroAttributeDetails) teach(*hero);
        for (const auto& soldier : account.accountSoldierAttributeDetails) teach(*soldier);
        // Rules have to be listed and applied before Play creates anybody, as they hold from the
        // start.
        InGamingData::mBossBuffConfigList.clear();
        if (gift.Rule) InGamingData::mBossBuffConfigList.push_back(gift.Rule);
        InGamingData::ApplyBossBuffers();
    }

    // Calls `look` for everybody who should have it: the hero, and of each kind those who stand there, who have fallen,
    // who come later, and who return.
    template <class F>
    void Play(MapType place, const Gift& gift, F&& look) {
        BeginBattle(place, gift);
        const Entity hero = SummonManager::CreatePlayer({HeroId::Maren, {}});
        Mind(hero);
        std::map<const SoldierConfig*, std::pair<Entity, Entity>> army;
        // Two of each kind: the first stands through the gift, the second is a ghost when it
        // comes.
        for (const SoldierConfig* kind : m_kinds) army[kind] = {Come(*kind), Come(*kind)};
        Pass(40);
        // On the trial map the armies are settled after they have come, but before anybody falls
        // and before the gift.
        if (place == MapType::Trial) VK_UI::TrialArmies().Settle();
        // They fall before the gift, so their share can only reach them on their return.
        for (const auto& [kind, soldiers] : army) Fall(soldiers.second);
        gift.Give();
        Pass(60);
        look("the hero", nullptr, hero);
        for (const auto& [kind, soldiers] : army) {
            const auto& [first, fallen] = soldiers;
            look("who stands there", kind, first);
            // The first has the bonus already. He falls and later returns, which would show a
            // bonus added twice, while the fallen one would show a bonus that was missed.
            Fall(first);
            Return(*kind, fallen);
            const Entity late = Come(*kind), clone = Come(*kind, true);
            Pass(20);
            Return(*kind, first);
            Pass(60);
            look("who had fallen", kind, fallen);
            look("who comes later", kind, late);
            look("a clone", kind, clone);
            look("who returns", kind, first);
        }
    }

    std::vector<const SoldierConfig*> m_kinds;
};

TEST_F(ArmyBonusTest, EachActsOnceOnEverybodyWhomItNames) {
    // The source of the hero's numbers on the trial map is a function which can be swapped. It is
    // put back on the last line, so nothing before that may leave the test early, and the checks
    // are EXPECT, not ASSERT.
    auto& start = VK_Base::BattleParts::TrialBaseHero;
    const auto own = std::exchange(start, [] { return VK_Base::BattleParts::TrialHero{1000, 5000, 3, 4, 5, 6}; });
    for (const MapType place : {MapType::MainLevel, MapType::Trial}) {
        std::map<const SoldierConfig*, Numbers> plain;
        Play(place, {"", {}, [] {}}, [&](const char* who, const SoldierConfig* kind, Entity unit) {
            // Only the first unit of a kind is stored, as emplace leaves an entry which is there.
            // All later ones, also fallen and returned, must equal it. The hero's key is null.
            const auto& [known, isNew] = plain.emplace(kind, Of(unit));
            EXPECT_EQ(known->second, Of(unit)) << who << " without any bonus";
        });
        for (const Gift& gift : Gifts()) {
            Play(place, gift, [&](const char* who, const SoldierConfig* kind, Entity unit) {
                Numbers all;
                // Starting with 0 for each measured attribute makes a gain which nobody promised
                // fail as well.
                for (const auto& [attribute, before] : plain[kind]) all[attribute] = 0;
                for (const AttributeBonus& bonus : gift.Means)
                    if (IsFor(bonus.Target, kind)) all[bonus.Id] += bonus.Value;
                Numbers gained = Of(unit);
                for (auto& [attribute, value] : gained) {
                    const float before = plain[kind][attribute];
                    // Attack and life are measured as a share of what the unit had without the
                    // gift, the others as a difference. With 150 before, a bonus of 10 has to give
                    // 165: (165 / 150 - 1) * 100 = 10. A mere 160 would round to 7 and fail.
                    const bool isShare = attribute == Attack || attribute == Life;
                    value = std::round(isShare ? (value / before - 1) * 100 : value - before);
                }
                EXPECT_EQ(gained, all) << gift.Name << ": " << who << (kind ? " of " + kind->title : "")
                                       << (place == MapType::Trial ? ", on the island" : "");
            });
        }
    }
    start = own;
}

}  // namespace
