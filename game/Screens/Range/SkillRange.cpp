/*
 * Sets up a small battle without a map or a server, in which skills from the table can be watched
 * one at a time. Awake starts the world, gives the account every hero and soldier, fills the list
 * and places the units; the order matters, because units need the world and the account data, and
 * Choose needs the units. Choose finds somebody to use the skill and starts it, and Update then
 * repeats the use after each pause. Units get a mind that does nothing by itself, so only the
 * chosen skill is seen.
 */
#include "game/Screens/Range/SkillRange.h"

#include "engine/Assets/Assets.h"
#include "engine/Core/Time.h"
#include "engine/UI/Control.h"
#include "engine/UI/Text.h"
#include "engine/UI/View.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Battle/BattleParts.h"
#include "game/Battle/InGamingData.h"
#include "game/Battle/SummonManager.h"
#include "game/Minds/Skills/AIManager.h"
#include "game/Rules/Managers/SoldierManager.h"
#include "game/Rules/Support/SkillButtons.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/MonsterConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/World/Avoidance/EntityOrca.h"
#include "game/World/Avoidance/EntityOrcaController.h"
#include "game/World/Effects/EffectPoolManager.h"
#include "game/World/Entities/Entity2DCreator.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Records/DamageDataRate.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace VK_UI {
namespace {

using namespace Varnok;
using Engine::Bound, Engine::Entity, Engine::Ref, Engine::Vector3;
using VK_Base::SummonManager;

// Rows of the monster table, which Enemy passes on as monsterID.
constexpr int32_t Boss = 40101, Target = 40001;

class SkillRangeItem final : public Engine::View {
public:
    // The path "." is the item's own object, so the whole row can be clicked.
    Bound<Engine::Button> m_Use{this, "."};
    Bound<Engine::Text> m_Name{this, "m_Name"};
};
ENGINE_REGISTER(SkillRangeItem, Engine::View);

class SkillRangeScreen final : public Engine::View {
    static constexpr float Pause = 3;  // between two uses, in seconds

    Bound<Engine::SceneObject> m_List{this, "m_List"};
    Bound<Engine::Text> m_Chosen{this, "m_Chosen"};

    // Points into the skill table, which owns the row. Null until something is chosen, and Update
    // does nothing until then.
    const SkillConfig* m_skill = nullptr;
    // Whoever uses m_skill. The two change together in Choose.
    Entity m_user;
    float m_rest = 0;  // until the next use

    void Awake() override {
        if (!Bind()) return;
        EntityWorldManager::Initialize();
        Entity2DCreator::Initialize();
        EntityOrcaApply::Enable(true);
        OrcaFriendController::Initialize();
        OrcaOpponentController::Initialize();
        EffectPoolManager::Initialize();
        VK_Base::DamageDataRate::Load();
        VK_Base::InGamingData::mMonsterAddLevel = 1;  // there is no map that would give a level
        SystemGroupManager::AddSystem(SystemGroupManager::Classify::Core);
        SystemGroupManager::AddSystem(SystemGroupManager::Classify::Battle);
        Entity2DCreator::Parameter ground;
        ground.matrixParam.position = {0, 0, 50};
        Entity2DCreator::CreateEntity({54, 21}, {1, "MapTexture/meadow.png", 1000}, ground);

        // The player has everybody, and the server needn't hear when he first calls them.
        auto& account = VK_Base::Data::AccountInfo::GetInstance();
        // The account outlives this scene. Without clearing, a second visit would add every hero
        // and soldier again.
        account.accountHeroAttributeDetails.clear();
        for (const auto& hero : DataConfig::Get<HeroDataConfig>().values)
            account.accountHeroAttributeDetails.push_back(hero->GetHeroAttributeDetail());
        account.accountSoldierInfos.clear();
        account.accountSoldierAttributeDetails.clear();
        for (const auto& soldier : DataConfig::Get<SoldierDataConfig>().values) {
            account.accountSoldierInfos.emplace_back().id = soldier->id;
            account.accountSoldierAttributeDetails.push_back(soldier->GetSoldierAttributeDetail());
            // The bare index has an effect: it makes an entry with a default value for this
            // soldier, so that later lookups find one.
            VK_Base::InGamingData::msTotalSummonSoldier[soldier->id];
        }

        for (const auto& skill : DataConfig::Get<SkillDataConfig>().values) {
            const Ref<Engine::SceneObject> object = Engine::Assets::InstantiateNow("UI/SkillRangeItem.xml", &*m_List);
            const Ref<SkillRangeItem> item = object->AddComponent<SkillRangeItem>();
            if (!item->Bind()) return;
            item->m_Name->SetText(std::to_string(skill->id) + " " + skill->title);
            item->m_Use->Clicked.Add([this, skill = skill.get()] { Choose(*skill); });
        }
        // Skills that let the player pick a point get this one at once, with no click. It lies
        // between the targets at (5, 3) and (5, -3).
        AI::SkillButtons::ChoosePoint.Fill([](const std::function<void(Vector3)>& chosen) { chosen({5, 0, 0}); });
        // Comes before Choose, which may hand the skill to m_hero or m_boss.
        FillField(HeroOf(SkillRange::First));
        // If First is not in the table, the field stands ready and waits for a click.
        if (const SkillConfig* first = SkillConfig::Get(SkillRange::First)) Choose(*first);
    }

    void Update() override {
        // Also runs while nothing is chosen; it then just falls further below zero, which does no
        // harm as Choose sets it anew.
        m_rest -= Engine::Time::Delta();
        if (!m_skill || m_rest > 0) return;
        m_rest = Pause;
        // Works on a copy, so that button stays valid while Use runs, even if that changes the
        // list of buttons.
        for (const auto& button : std::vector(AI::SkillButtons::All()))
            if (button.Skill == m_skill) return static_cast<void>(button.Use());
        // Others act by themselves.
        if (m_skill->Kind().Runtime && !VK_Base::BattleParts::TraitsOf(*m_skill).isBuffer)
            AI::AIManager::RunOnceSkill(m_user, m_skill->id, [user = m_user](const auto&, bool) {
                // Uses the unit captured at the start, because by the time the skill ends m_user
                // may be somebody else.
                GiveMind(user);  // a monster's own one has woken up
            });
    }

    void OnDestroy() override {
        VK_Base::InGamingData::ClearStatistics();
        EntityWorldManager::Exit();
        Entity2DCreator::Exit();
    }

    // Takes the last one away, so that each is seen alone.
    void Choose(const SkillConfig& skill) {
        // Has to happen before m_user changes, or the old skill would be taken from the wrong
        // unit.
        if (m_skill) m_skill->RemoveSkill(m_user);
        m_skill = &skill;
        // May create the user first, if it is a soldier who isn't on the field yet.
        m_user = UserOf(skill);
        if (IsForArmies(skill)) CallArmy();
        // Shorter than Pause, so the first repeat comes soon: uses follow about 0.5, 3.5 and 6.5
        // seconds after the choice.
        m_rest = 0.5f;
        m_Chosen->SetText(std::to_string(skill.id) + " " + skill.title + "\n" + skill.skillTypeName());
        skill.executeSkill(m_user, -1);
    }

    // --- The field

    static constexpr Vector3 Near{-3.4f, 0, 0};  // for those who strike with their hands
    // m_prey is a soldier who stands in front of the boss, and is only made once a monster's skill
    // is chosen.
    Entity m_hero, m_boss, m_prey;
    std::map<int32_t, Entity> m_soldiers;
    bool m_hasArmy = false;

    // Of the hero who has the skill; otherwise any.
    static int32_t HeroOf(int32_t skill) {
        const auto& heroes = DataConfig::Get<HeroDataConfig>().values;
        for (const auto& hero : heroes)
            if (hero->skill.Find(skill)) return hero->id;
        // Needs at least one hero in the table.
        return heroes.front()->id;
    }

    void FillField(int32_t hero) {
        m_hero = SummonManager::CreatePlayer({hero, {-5, 0, 0}});
        PlayerSelfDatabase::SyncEntity(m_hero);
        // The hero stands at the left and looks right, towards the targets and the boss.
        PlayerSelfDatabase::SyncJoystick({1, 0, 0});
        GiveMind(m_hero);
        m_boss = Enemy(Boss, {11, 0, 0});
        // Near is 1.6 from the hero at x = -5, within reach of a short blow; the others are spread
        // out for skills that reach far or wide.
        for (const Vector3& place : {Near, Vector3(3, 0, 0), Vector3(5, 3, 0), Vector3(5, -3, 0), Vector3(8, 5, 0)})
            Enemy(Target, place);
    }
    // Everybody stands where he is, and only does what he is told.
    static void GiveMind(Entity unit) {
        // Asks for an existing mind without creating one. A unit that has its own gets it stopped;
        // one that has none gets a plain one.
        if (const auto mind = AI::AIManager::FindAIData(unit, false))
            mind->StopAI();
        else
            AI::AIManager::CreatePlainMind(unit);
    }
    static Entity Enemy(int32_t row, Vector3 place) {
        MonsterCreateElement order;
        order.monsterID = row;
        order.bornCount = 1;
        order.bornPos = place;
        order.parameter.spRate = order.parameter.atkRate = 1;
        // So much health that the enemies outlast many repeats, while their attack keeps its
        // normal rate.
        order.parameter.hpRate = 10000;
        std::vector<Entity> made;
        SummonManager::CreateMonster(order, &made);
        // An empty Entity tells the caller that nothing was made.
        if (made.empty()) return {};
        GiveMind(made[0]);
        return made[0];
    }

    // Whoever has it comes when he is needed.
    Entity UserOf(const SkillConfig& skill) {
        const auto has = [&](const std::vector<int32_t>& skills) { return std::ranges::count(skills, skill.id) > 0; };
        for (const auto& soldier : DataConfig::Get<SoldierDataConfig>().values)
            if (has(soldier->battleSkill) || has(soldier->summonSkill)) return Soldier(soldier->id);
        for (const auto& monster : DataConfig::Get<MonsterDataConfig>().values)
            if (has(monster->skill) || has(monster->summonSkill)) {
                // The prey stands 2.4 in front of the boss at x = 11 and is replaced if it has
                // died.
                if (!EntityCommonManager::ExistEntity(m_prey))
                    m_prey = Guard(DataConfig::Get<SoldierDataConfig>().values.front()->id, {8.6f, 0, 0});
                // Whichever monster has the skill, the boss is the one who uses it.
                return m_boss;
            }
        if (IsOneOf(skill, {"CloneSoldier", "ChangeSoldier", "SummonMonkey"}))
            return Soldier(DataConfig::Get<SoldierDataConfig>().values.front()->id);
        return m_hero;
    }
    static bool IsForArmies(const SkillConfig& skill) {
        return IsOneOf(skill, {"OathOf", "CloneSoldier", "Pyroblast", "AddSkillAndExecute", "KingFearless", "Cavalry",
                               "MassSkill", "FormationChange", "RunSoldier", "ShadowSacrifice"});
    }
    static bool IsOneOf(const SkillConfig& skill, std::initializer_list<const char*> kinds) {
        // typeid on the reference gives the class of the row itself, not SkillConfig. Only its
        // beginning is compared, so "OathOf" covers every class whose name starts that way.
        const std::string kind = Engine::ShortName(typeid(skill));
        return std::ranges::any_of(kinds, [&](const char* beginning) { return kind.starts_with(beginning); });
    }
    // Two of each kind.
    void CallArmy() {
        // The army is called once for the whole visit, and later skills find it in place.
        if (std::exchange(m_hasArmy, true)) return;
        float place = -9;
        for (const auto& row : DataConfig::Get<SoldierDataConfig>().values) {
            const auto made =
                SummonManager::CreateSoldier({row->id, 2, false, {-10, place += 1.4f, 0}}, "", false, true);
            for (const Entity soldier : made.value_or(SummonManager::Entities())) {
                GiveMind(soldier);
                int32_t id = 0;
                // Registration needs the unique id, so a soldier without one stays on the field
                // unregistered.
                if (EntityCommonManager::QueryUniqueID(soldier, id))
                    SoldierManager::RegisterSoldier(row->id, {id, soldier});
            }
        }
    }
    Entity Soldier(int32_t row) {
        // The index adds an empty entry for a new kind, so the size below already counts it. The
        // reference stays valid, as a map doesn't move its entries.
        Entity& soldier = m_soldiers[row];
        if (EntityCommonManager::ExistEntity(soldier)) return soldier;
        // The first soldier gets 110 + 25 = 135 degrees and stands at about (-4.3, 0.9), the sixth
        // gets 260 and the seventh 110. All are thus on the left side of the near target, in an
        // arc of radius 1.3.
        const float angle = glm::radians(110 + 25 * static_cast<float>(m_soldiers.size() % 7));
        return soldier = Guard(row, Near + Vector3(std::cos(angle), std::sin(angle), 0) * 1.3f);
    }
    Entity Guard(int32_t row, Vector3 place) {
        const auto made = SummonManager::CreateSoldier({row, 1, false, place}, "", true, true);
        // If no soldier could be made the hero steps in, so that the skill still has a user.
        if (!made || made->empty()) return m_hero;
        GiveMind(made->front());
        return made->front();
    }
};
ENGINE_REGISTER(SkillRangeScreen, Engine::View);

}  // namespace
}  // namespace VK_UI
