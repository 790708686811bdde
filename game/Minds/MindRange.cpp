/*
 * Runs an endless small battle in which the minds can be watched at work. Awake builds the world
 * and its systems, Start adds the hero and the soldiers, and Update steers the hero through
 * joystick events and orders the next wave whenever few monsters are left. OnDestroy takes down
 * what Awake set up.
 */
#include "engine/Core/Class.h"
#include "engine/Core/Time.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Battle/InGamingData.h"
#include "game/Battle/SummonManager.h"
#include "game/Minds/UnitMinds.h"
#include "game/Rules/Managers/MonsterManager.h"
#include "game/Rules/Managers/PlayerMaker.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"
#include "game/World/Avoidance/OrcaUtils.h"
#include "game/World/Entities/Entity2DCreator.h"
#include "game/World/Entities/Ground.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace AI {
namespace {

using namespace Varnok;
using Spawn::StateMode;
using VK_Base::SummonManager;

// What Update copies into an order: the row's id, how many, and the place around which they are
// born.
struct Wave {
    int32_t Monster, Count;
    Engine::Vector3 Place;
    StateMode Mode = StateMode::Normal;
};
// Taken in turn, and from the start again after the fifth. The matrix wave has 20 monsters, which
// fills the grid of 5 by 4 that Update asks for.
constexpr Wave Waves[] = {{40001, 24, {-15, 3, 0}},
                          {40002, 20, {15, -4, 0}, StateMode::Matrix},
                          {40007, 8, {0, 11, 0}},
                          {40006, 10, {13, 2, 0}, StateMode::Strike},
                          {40101, 1, {-14, -4, 0}}};

// A hero and his soldiers, against whom wave after wave comes, the first one of soldiers: the scene "Minds". He walks
// to and fro, and they follow him; nobody steers anybody else.
class MindRange : public Engine::Component {
    static constexpr int Few = 8;                     // then the next one comes
    static constexpr float Stands = 7, Walks = 1.5f;  // the hero, in seconds
    size_t m_next = 0;
    float m_time = 0, m_way = -1;

    void Awake() override {
        EventDispatcher::Initialize();  // for the PlayerMaker, which comes next
        EntityWorldManager::Initialize();
        Entity2DCreator::Initialize();
        for (const auto classify : {SystemGroupManager::Classify::Core, SystemGroupManager::Classify::Battle})
            SystemGroupManager::AddSystem(classify);
        EntityOrcaApply::Enable(true);
        OrcaFriendController::Initialize();
        OrcaOpponentController::Initialize();
        LayGround({36, 21});
    }

    void Start() override {
        constexpr int32_t Leader = HeroId::Oskar;
        // The attributes and the id are set before CreatePlayer, and the skills run after it,
        // because they need the player's entity.
        VK_Base::Data::AccountInfo::GetInstance().accountHeroAttributeDetails = {
            HeroConfig::Get(Leader)->GetHeroAttributeDetail()};
        PlayerSelfDatabase::heroID = Leader;
        PlayerMaker::CreatePlayer();
        for (const int32_t id : PlayerSelfDatabase::skills)
            if (const SkillConfig* skill = SkillConfig::Get(id))
                skill->executeSkill(PlayerMaker::PlayerEntity(), Leader);
        // soldier % 5 * 3 - 8 gives each kind a height of its own: -5, -2, 1 and, for 20005, -8.
        for (const int32_t soldier : {20001, 20002, 20003, 20005})
            for (const bool isEnemy : {false, true})
                SummonManager::CreateSoldier({soldier, 4, isEnemy, {14, soldier % 5 * 3 - 8, 0}}, "", true, false);
    }

    void Update() override {
        Steer();
        // Seven or fewer bring the next wave. After the wave of one this can happen again at once:
        // six left and one new make seven.
        if (EntityWorldManager::World().Count(MonsterManager::MonsterDesc()) >= Few) return;
        const Wave& wave = Waves[m_next++ % std::size(Waves)];
        MonsterCreateElement order;
        order.monsterID = wave.Monster;
        order.bornCount = wave.Count;
        order.bornPos = wave.Place;
        order.bornRadius = 4;
        order.stateMode = wave.Mode;
        order.matrixParam = {5, 4, 1.3f, 1.3f};
        order.parameter.level = 1;
        order.parameter.atkRate = order.parameter.hpRate = order.parameter.spRate = 1;
        SummonManager::CreateMonster(order, nullptr);
    }

    void Steer() {
        m_time += Engine::Time::Delta();
        // One round takes 8.5 seconds: he stands for 7, walks for 1.5 and turns round for the next
        // time. The first walk goes by (-1, -0.2), the second by (1, 0.2), so he stays near his
        // place.
        if (m_time > Stands + Walks) m_time = 0, m_way = -m_way;
        if (m_time > Stands)
            EventDispatcher::TriggerEvent(Events::JoystickEvent::Movement, {m_way, 0.2f * m_way, 0});
        else
            EventDispatcher::TriggerEvent(Events::JoystickEvent::Stop);
    }

    void OnDestroy() override {
        // The crowd controllers leave before the world does, and the dispatcher goes last, so it
        // still exists while the others exit.
        OrcaFriendController::Exit();
        OrcaOpponentController::Exit();
        VK_Base::InGamingData::ClearStatistics();
        EntityWorldManager::Exit();
        Entity2DCreator::Exit();
        EventDispatcher::Exit();
    }
};
ENGINE_REGISTER(MindRange, Engine::Component);

}  // namespace
}  // namespace AI
