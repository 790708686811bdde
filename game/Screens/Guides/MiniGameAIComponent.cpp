/*
 * Carries out the steps of a mini battle that a behaviour tree calls by name, with settings read
 * from the blackboard of the calling node. Much of what the steps change is static state of other
 * systems, such as the move range, the control mode and the follow rate, so it outlasts this
 * component. Steps also depend on each other: SetCameraFollowMode keeps the view size from which
 * SetCameraBattleMode later grows, and SoldierMoveToBossBefore sets the place and time that
 * SoldierMoveToBoss moves on. The result goes through EndBattle, which respects one that is
 * already decided.
 */
#include "game/Screens/Guides/MiniGameAIComponent.h"

#include "engine/Core/Time.h"
#include "game/Battle/InGamingData.h"
#include "game/Framework/Timers/AITimer.h"
#include "game/Minds/Skills/AIManager.h"
#include "game/Minds/Skills/SkillParts.h"
#include "game/Minds/Soldiers/SoldierAIManager.h"
#include "game/Rules/Managers/PlayerMaker.h"
#include "game/Screens/Battle/BattleKind.h"
#include "game/Screens/VKUIManager.h"
#include "game/World/Cameras/CameraFollow.h"
#include "game/World/Cameras/CameraManager.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Records/BattleRecords.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

namespace AI {

using Engine::Vector2, Engine::Vector3;
using Trellisk::SoldierAIManager, Varnok::CameraEntityFollow, Varnok::CameraManager, Varnok::PlayerMaker,
    Varnok::PlayerSelfDatabase, VK_Base::InGamingData;
using Manager = Varnok::EntityCommonManager;
using Soldiers = SoldierAIManager::SoldierAIData;
using Self = MiniGameAIComponent;

ENGINE_REGISTER(CameraFollowMono, Engine::Component);
// The strings are what the tree knows these methods by, so a method can't be renamed here alone.
ENGINE_REGISTER(MiniGameAIComponent, Logic::tComponent)
    .Method("SetCameraFollowMode", &Self::SetCameraFollowMode)
    .Method("StartMiniGame", &Self::StartMiniGame)
    .Method("CheckPickUpItem", &Self::CheckPickUpItem)
    .Method("SetPlayerControlMode", &Self::SetPlayerControlMode)
    .Method("OpenSelectCard", &Self::OpenSelectCard)
    .Method("HeroAddSkill", &Self::HeroAddSkill)
    .Method("HeroRemoveSkill", &Self::HeroRemoveSkill)
    .Method("HeroStopInMiniBattle", &Self::HeroStopInMiniBattle)
    .Method("SetCameraBattleMode", &Self::SetCameraBattleMode)
    .Method("BornBossInMiniBattle", &Self::BornBossInMiniBattle)
    .Method("SoldierMoveToBossBefore", &Self::SoldierMoveToBossBefore)
    .Method("SoldierMoveToBoss", &Self::SoldierMoveToBoss)
    .Method("SetSoldierCDZero", &Self::SetSoldierCDZero)
    .Method("SoldierStartMiniBattle", &Self::SoldierStartMiniBattle)
    .Method("CheckAllBossDie", &Self::CheckAllBossDie)
    .Method("CheckAllSoldierDie", &Self::CheckAllSoldierDie)
    .Method("OpenMiniBattleResult", &Self::OpenMiniBattleResult);

namespace {

template <class T>
T Parameter(const Self::Node& node, const char* key) {
    // Without a blackboard the result is T(), that is 0 or false, and callers treat a 0 as not
    // set.
    const auto data = node->GetNodeBlackboard();
    return data ? data->GetDataValue<T>(key) : T();
}

// Returns false so that an action can log and fail in one statement.
bool Wrong(const Self::Node& node, const std::string& what) {
    node->LogError(what);
    return false;
}

const SkillConfig* SkillOf(const Self::Node& node) {
    const auto id = Parameter<int32_t>(node, "SKILL");
    // An id of 0 or less isn't looked up; the callers skip a null skill without a word.
    return id > 0 ? SkillConfig::Get(id) : nullptr;
}

template <class Tag>
bool AreAllDead() {
    // The query is built once for each Tag. A unit with no health left counts as dead though its
    // entity may still be in the world. No match at all gives true as well, so the answer is also
    // true before the first such unit is born.
    static const Engine::Query living = Engine::All<Tag>().template None<VK_Battle::HPZeroTag, Varnok::RemoveTag>();
    return !Varnok::EntityWorldManager::Exists() || Varnok::EntityWorldManager::World().Count(living) == 0;
}

// Unless the last boss has fallen already, or the time is over.
void EndBattle(bool won) {
    // A state that is already decided wins over the argument: after eWin, EndBattle(false) still
    // ends in Victory.
    if (!InGamingData::IsDecided()) InGamingData::msBattleState = won ? EBattleState::eWin : EBattleState::eFail;
    const bool isWon = InGamingData::msBattleState == EBattleState::eWin;
    VK_UI::BattleKind::End({isWon ? VK_UI::GameEndMode::Victory : VK_UI::GameEndMode::HeroDead});
}

}  // namespace

void CameraFollowMono::LateUpdate() {
    // Without a hero the camera stays where it is.
    if (!PlayerSelfDatabase::ExistEntity()) return;
    Vector3 place = Object().Position();
    // Follows along x alone, so the y set by SetCameraFollowMode holds. With the hero at x 5 and
    // an offset of 10 the camera stands at 15.
    place.x = PlayerSelfDatabase::Position().x + mOffSetX;
    Object().SetPosition(place);
}

// --- The race

bool Self::SetCameraFollowMode(Board, Event, Node node) {
    const auto camera = CameraManager::MainCamera();
    const auto data = node->GetNodeBlackboard();
    if (!camera || !data || !data->HasData<float>("OFFSET")) return Wrong(node, "节点数据中没有设置 OFFSET");
    // Must be read before OFFSET_Z is added below. A second call would store the widened view as
    // the starting size.
    mScrCameraZ = camera->Size;
    CameraFollowMono::mOffSetX = data->GetDataValue<float>("OFFSET");
    Engine::SceneObject& object = camera->Object();
    // A repeated call finds the component already there and adds no second one.
    object.GetOrAddComponent<CameraFollowMono>();
    camera->Size += data->GetDataValue<float>("OFFSET_Z");
    const Vector3 place = object.Position();
    object.SetPosition({place.x, data->GetDataValue<float>("OFFSET_Y"), place.z});
    return true;
}

bool Self::StartMiniGame(Board, Event, Node node) {
    Soldiers::msFixFollowRate = 100;
    // The usual following is switched off here, or it would compete with CameraFollowMono for the
    // camera. SetCameraBattleMode enables it again.
    Manager::RemoveTag<Varnok::CameraFollowTag>(PlayerSelfDatabase::entity);
    if (const auto follow = CameraEntityFollow::Instance()) follow->SetEnabled(false);
    const auto speed = Parameter<float>(node, "MOVE_SPEED"), width = Parameter<float>(node, "WIDTH");
    const auto data = node->GetNodeBlackboard();
    // Also covers a missing blackboard, which reads as speed 0; the lines below use data without
    // asking again.
    if (speed <= 0.001f) return Wrong(node, "必须设置移动速度 MOVE_SPEED >0");
    if (!data->HasData<Vector2>("OVER_POS")) return Wrong(node, "必须设置结束位置 Vector2 OVER_POS");
    if (!data->HasData<float>("WIDTH")) return Wrong(node, "需要设置节点数据: WIDTH (赛道宽度)");
    if (width < 0.001f) return Wrong(node, Engine::Format("WIDTH (赛道宽度) 太小 {0}", width));
    // GetWay divides the lanes by this width: with 4, a y from -2 to 2 is lane 1, below it lane 0
    // and above it lane 2.
    if (const auto game = Owner()->AIData().As<MiniGameData>()) game->mWayWidth = width;
    PlayerMaker::msOverPosition = data->GetDataValue<Vector2>("OVER_POS");
    // Three lanes, and no way off them.
    const Vector2 over = PlayerMaker::msOverPosition;
    auto& track = Varnok::EntityWorldManager::ms_MoveRange;
    track.mType = Varnok::MoveRange::RangeType::Rectangle;
    // The track is three widths high around the mark. OVER_POS (50, 0) and WIDTH 4 give x from
    // -100 to 150 and y from -6 to 6.
    track.mMoveRange = {-100, over.y - width * 1.5f, over.x + 100, over.y + width * 1.5f};
    PlayerMaker::mControlMode = Varnok::EControlMode::eUpDown;
    PlayerMaker::msPlayerRunSpeed = speed;
    return true;
}

bool Self::CheckPickUpItem(Board, Event event, Node) {
    // The type of the event decides, not its value: one that carries an int32_t passes, and a null
    // event fails.
    return dynamic_cast<TriggerEventData<int32_t>*>(event.get()) != nullptr;
}

void Self::OpenSelectCard(Board board, Event, Node) {
    // Stays set until SoldierStartMiniBattle clears it.
    Soldiers::mbBornUseDuiWu = true;
    VK_UI::VKUIManager::Open("LevelUpUIForm", VK_UI::UIScene::Battle, board);
}

void Self::HeroAddSkill(Board, Event, Node node) {
    if (const auto* skill = SkillOf(node)) AIManager::AddSkill(PlayerSelfDatabase::entity, *skill, false, false);
}
void Self::HeroRemoveSkill(Board, Event, Node node) {
    if (const auto* skill = SkillOf(node)) AIManager::RemoveSkill(PlayerSelfDatabase::entity, *skill);
}

void Self::HeroStopInMiniBattle(Board, Event, Node) {
    Manager::AddBufferElement(PlayerSelfDatabase::entity, VK_Battle::invincibleBuffer{.time = 99999});
    Manager::AddTag<VK_Battle::InvincibleTag>(PlayerSelfDatabase::entity);
}

// --- The boss

void Self::SetCameraBattleMode(Board, Event, Node node) {
    const auto camera = CameraManager::MainCamera();
    if (!camera) return;
    // Otherwise it would go on pulling the camera to the hero after each frame.
    if (const auto beside = camera->Object().GetComponent<CameraFollowMono>()) Engine::SceneObject::Destroy(*beside);
    // The hero loses the tag before the bosses get it, so that he isn't followed along with them.
    Manager::RemoveTag<Varnok::CameraFollowTag>(PlayerSelfDatabase::entity);
    if (const auto follow = CameraEntityFollow::Instance()) {
        follow->SetEnabled(true);
        follow->mbNeedFollow = false;
        static const Engine::Query bosses =
            Engine::All<VK_Base::FinalBossComponent, Engine::LocalTransform>().None<Varnok::RemoveTag>();
        const Engine::World& world = Varnok::EntityWorldManager::World();
        for (const Engine::Entity boss : world.Entities(bosses)) {
            Manager::AddTag<Varnok::CameraFollowTag>(boss);
            Manager::AddSharedComponent(boss, Varnok::CameraFollowComponent{});
            follow->SyncPosition(world.Get<Engine::LocalTransform>(boss).Position);
        }
    }
    const auto more = Parameter<float>(node, "OFFSET_Z");
    // The view then keeps the size it had in the race.
    if (std::abs(more) <= 0.001f) return;
    // A copy, so the timer below holds nothing of this component and can outlive it. The growth
    // starts from the size before the race, not from the current one: 8 with an OFFSET_Z of 4
    // passes 10 halfway and ends at 12.
    const float from = mScrCameraZ;
    AITIME::AITimer::ExStartUpdate(0.02f, [=, t = 0.f](const Engine::Ref<AITIME::AITimer>& timer) mutable {
        // The cap makes the last step land exactly on from + more.
        t = std::min(t + 0.02f, 1.f);
        if (camera) camera->Size = from + t * more;
        // The camera may be destroyed while the timer runs; then there is nothing left to change
        // and the timer stops.
        if (!camera || t >= 1) timer->Stop();
    });
}

void Self::SoldierMoveToBossBefore(Board, Event, Node) {
    // Has to run before the first SoldierMoveToBoss. Otherwise the march would start at the origin
    // and its first step would cover the whole game time so far.
    mBeginPlayerPositon = PlayerMaker::PlayerPosition();
    mBeginTime = Engine::Time::Game();
}

bool Self::SoldierMoveToBoss(Board, Event, Node node) {
    const auto speed = Parameter<float>(node, "SPEED");
    if (speed < 0.001f) return Wrong(node, "没有配置SPEED");
    const auto passed = static_cast<float>(Engine::Time::Game() - mBeginTime);
    // Too little time has passed for a step. mBeginTime stays as it is, so this time counts in the
    // next call.
    if (passed <= 0.001f) return true;
    // The mark moves by time, not by calls, and along x alone: speed 3 after half a second adds
    // 1.5.
    mBeginPlayerPositon.x += speed * passed;
    mBeginTime = Engine::Time::Game();
    SoldierAIManager::SetNeedUpdate(mBeginPlayerPositon, false, Varnok::EMoveState::eSetPosition);
    return true;
}

void Self::SetSoldierCDZero(Board, Event, Node node) {
    // A static flag, which holds until it is set anew; a node without a blackboard sets it to
    // false.
    Skill::SkillParts::msCDIsZero = Parameter<bool>(node, "IS_ZERO");
}

void Self::SoldierStartMiniBattle(Board, Event, Node) {
    Soldiers::mbBornUseDuiWu = false;
    // Takes the soldiers that exist now; those born later aren't switched by this pass.
    static const Engine::Query soldiers = Engine::All<Varnok::SoldierTag>();
    for (const Engine::Entity soldier : Varnok::EntityWorldManager::World().Entities(soldiers))
        SoldierAIManager::ChangeAIResource(soldier, SoldierAIManager::SoldierAIResourceType::soldier_ai, true);
}

bool Self::CheckAllBossDie(Board, Event, Node) {
    return AreAllDead<Varnok::BossTag>();
}
bool Self::CheckAllSoldierDie(Board, Event, Node) {
    return AreAllDead<Varnok::SoldierTag>();
}

void Self::OpenMiniBattleResult(Board, Event, Node node) {
    // Without a blackboard RESULT reads as false, a defeat unless the battle is already decided.
    EndBattle(Parameter<bool>(node, "RESULT"));
}

}  // namespace AI
