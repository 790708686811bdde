/*
 * Carries out what the trees of tutorials ask for: it brings in units and items, moves the camera,
 * changes the hero and the screen, stops and restarts the units' minds, and answers checks. Trees
 * reach the methods by the names registered below. Parameter reads from the calling node's own
 * blackboard, while AddSkill and RemoveSkill take their skill ids from the board they are given.
 * Units made here can be created at rest and then wait for the START_AI trigger.
 */
#include "game/Screens/Guides/GuideCommonComponent.h"

#include "engine/Files/Preferences.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Battle/BattleParts.h"
#include "game/Battle/InGamingData.h"
#include "game/Framework/BehaviourTree/TriggerNodes.h"
#include "game/Framework/Triggers/BattleTriggers.h"
#include "game/Minds/MatrixData.h"
#include "game/Minds/Skills/AIManager.h"
#include "game/Minds/Soldiers/SoldierAIManager.h"
#include "game/Rules/Items/VarnokItemManager.h"
#include "game/Rules/Managers/MonsterManager.h"
#include "game/Rules/Managers/Recruits.h"
#include "game/Screens/Battle/BattleUIform.h"
#include "game/Screens/Guides/BattleLessons.h"
#include "game/Screens/Story/StoryUIForm.h"
#include "game/Tables/Config/Battle/WaveConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Skills/LifeModifiers.h"
#include "game/World/Cameras/CameraFollow.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Movement/DirectionComponents.h"
#include "game/World/Records/BattleRecords.h"
#include "game/World/Records/GrowthComponents.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

namespace AI {

using Engine::Entity, Engine::Vector2, Engine::Vector3;
using Trellisk::SoldierAIManager, Varnok::PlayerSelfDatabase, VK_Base::InGamingData;
using Manager = Varnok::EntityCommonManager;
using Self = GuideCommonComponent;
using Entities = std::vector<Entity>;

// The strings are the names that trees use, so changing one breaks the trees that call it. A C++
// method can be renamed as long as its string stays.
ENGINE_REGISTER(GuideCommonComponent, Logic::tComponent)
    .Method("CreateSoldier", &Self::CreateSoldier)
    .Method("CreateMonster", &Self::CreateMonster)
    .Method("CreateItem", &Self::CreateItem)
    .Method("CameraAction", &Self::CameraAction)
    .Method("CameraMove", &Self::CameraMove)
    .Method("CameraRestore", &Self::CameraRestore)
    .Method("RemoveSkill", &Self::RemoveSkill)
    .Method("AddSkill", &Self::AddSkill)
    .Method("HeroNoDie", &Self::HeroNoDie)
    .Method("SetHeroHp", &Self::SetHeroHp)
    .Method("SetMaxReviveNum", &Self::SetMaxReviveNum)
    .Method("ShowUI", &Self::ShowUI)
    .Method("HideUI", &Self::HideUI)
    .Method("PlayStory", &Self::PlayStory)
    .Method("LockOperate", &Self::LockOperate)
    .Method("UnlockOperate", &Self::UnlockOperate)
    .Method("ShowBattleRookieGuide", &Self::ShowBattleRookieGuide)
    .Method("OpenAutoRevive", &Self::OpenAutoRevive)
    .Method("CloseAutoRevive", &Self::CloseAutoRevive)
    .Method("StopAllAI", &Self::StopAllAI)
    .Method("RestoreAllAI", &Self::RestoreAllAI)
    .Method("MonsterCanDrop", &Self::MonsterCanDrop)
    .Method("MonsterNoDrop", &Self::MonsterNoDrop)
    .Method("RunSkill", &Self::RunSkill)
    .Method("WaitRunSkill", &Self::WaitRunSkill)
    .Method("CheckMonsterDead", &Self::CheckMonsterDead)
    .Method("IsFirstBattle", &Self::IsFirstBattle)
    .Method("HasExperience", &Self::HasExperience)
    .Method("HasFallen", &Self::HasFallen)
    .Method("IsBossComing", &Self::IsBossComing)
    .Method("CheckFirstRevivePointIsZero", &Self::CheckFirstRevivePointIsZero)
    .Method("CheckExistIntData", &Self::CheckExistIntData)
    .Method("SaveIntData", &Self::SaveIntData);

namespace {

// A node without a blackboard gives T(), so 0, false or an empty string. Row, RunSkill and
// SaveIntData take such a value for one that was not set.
template <class T>
T Parameter(const Self::Node& node, const char* key) {
    const auto data = node->GetNodeBlackboard();
    return data ? data->GetDataValue<T>(key) : T();
}

// Finds the row that CONFIG names. An id below 1 and an id without a row are logged as different
// errors, so callers simply return on null.
const GuideMonsterConfig* Row(const Self::Node& node) {
    const auto id = Parameter<int32_t>(node, "CONFIG");
    if (id < 1) {
        node->LogError("没有配置刷怪ID, 黑板 : CONFIG");
        return nullptr;
    }
    const auto* row = DataConfig::GetConfig<GuideMonsterConfig>(id);
    if (!row) node->LogError(Engine::Format("引导怪物配置: 没有配置刷怪 : {0}", id));
    return row;
}

// The lists that AwaitStart keeps can outlive their units, so existence is asked before the mind
// is looked up. Null means a unit to pass over.
Engine::Ref<Skill::BaseAIData> MindOf(Entity unit) {
    return Manager::ExistEntity(unit) ? AIManager::FindAIData(unit, false) : Engine::Ref<Skill::BaseAIData>();
}
void Think(const Entities& units, bool think) {
    for (const Entity unit : units)
        if (const auto mind = MindOf(unit)) {
            if (!think) {
                mind->StopAI();
                continue;
            }
            mind->RestartAI();
            AIManager::RestartSkills(*mind, false);
        }
}
void AwaitStart(const Entities& units) {
    constexpr Event<bool> StartAI{"START_AI"};
    // START_AI carries a bool: true wakes these units, false stops them. The handler has its own
    // copy of the list, since the caller's is gone by the time the trigger comes.
    BattleTriggers::Add(StartAI, [units](bool think) { Think(units, think); });
}

// Whoever fights.
template <class F>
void EachMind(const Engine::Query& units, F&& call) {
    // A tree may act while there is no entity world; then no unit is visited.
    if (!Varnok::EntityWorldManager::Exists()) return;
    for (const Entity unit : Varnok::EntityWorldManager::World().Entities(units))
        if (const auto mind = MindOf(unit)) call(unit, *mind);
}

Engine::Ref<VK_UI::BattleForm> Screen() {
    return VK_UI::VKUIManager::Get<VK_UI::BattleForm>();
}
// Looks for NAME anywhere below the battle's screen. Without a screen or a name nothing happens,
// and nothing is logged.
void Show(const Self::Node& node, bool show) {
    const auto name = Parameter<std::string>(node, "NAME");
    if (const auto screen = Screen(); screen && !name.empty())
        VK_UI::UIFormBase::SetShow(screen->Object().FindAnywhere(name), show);
}
template <class T>
Engine::Ref<T> PartOfScreen() {
    const auto screen = Screen();
    return screen ? screen->Object().GetComponentInChildren<T>(true) : Engine::Ref<T>();
}
using Lessons = VK_UI::m_BattleUIFormRookieUIGroup;

void ReviveByItself(const Self::Node& node, bool automatic) {
    // The setting belongs to the revive component on the battle's screen, so it can be changed
    // only while that is there.
    if (const auto revive = PartOfScreen<Varnok::UIVarnokRevive>())
        revive->Revival().AutoRevive = automatic;
    else
        node->LogError("未找到复活组件 : UIVarnokRevive");
}

// Tutorials know the skills of one hero only.
const SkillConfig* SkillOf(const Self::Board& board, const Self::Node& node, const char* key, const char* missing) {
    const auto id = board->GetDataValue<int32_t>(key);
    if (id < 1) node->LogError(missing + std::string(", 黑板 : ") + key);
    // The skill must already be among the hero's own, for adding as well as for removing. Only an
    // id below 1 is logged; another hero, or a skill that is not in the list, gives a quiet null.
    const bool has = PlayerSelfDatabase::heroID == HeroId::Maren && std::ranges::count(PlayerSelfDatabase::skills, id);
    return id >= 1 && has ? SkillConfig::Get(id) : nullptr;
}

}  // namespace

void Self::OnDestroy() {
    // The first timer of CreateSoldier uses `this`, so it must not fire once the component is
    // gone.
    for (const auto& timer : mTimerList) timer->Stop();
}

// --- Who comes

void Self::CreateSoldier(Board, Event, Node node) {
    const Entities soldiers =
        Varnok::Recruits::Create(Parameter<int32_t>(node, "ID"), Parameter<int32_t>(node, "COUNT"));
    // Two timers in a row. The first, after 0 seconds, gives the soldiers their directions and
    // calls SetUpdateDuiXing at the hero's position; the second then watches for the crowd.
    // STOP_AI and AwaitStart below wait for neither.
    mTimerList.push_back(Timer::WaitSecond(0, [this, soldiers] {
        using Direction = Varnok::AnimUnitManager::Direction;
        for (const Entity soldier : soldiers)
            Manager::AddComponent(
                soldier, Varnok::Direction2DComponent{
                             .currentDirection = Direction::Right, .lastDirection = Direction::Left, .interval = 0.1f});
        SoldierAIManager::SetUpdateDuiXing(PlayerSelfDatabase::Position());
        // front() below needs at least one soldier.
        if (soldiers.empty()) return;
        // They find their places when the crowd knows them.
        mTimerList.push_back(Timer::StartUpdate(1, [first = soldiers.front()](const Engine::Ref<Timer>& timer) {
            // Waits on while the first soldier exists without its OrcaAgentTag. If it gets the tag
            // or ceases to exist, the timer stops and the places are set, so a soldier lost early
            // cannot keep the timer running for good.
            if (Manager::ExistEntity(first) && !Manager::HasTag<Varnok::OrcaAgentTag>(first)) return;
            timer->Stop();
            SoldierAIManager::SetNeedUpdate(PlayerSelfDatabase::Position(), false, Varnok::EMoveState::eSetPosition);
        }));
    }));
    if (Parameter<bool>(node, "STOP_AI")) Think(soldiers, false);
    AwaitStart(soldiers);
}

void Self::CreateMonster(Board, Event, Node node) {
    const GuideMonsterConfig* row = Row(node);
    if (!row) return;
    const LevelMonsterConfiguration& group = row->levelMonsterConfigurations;
    const Entities monsters = Varnok::MonsterManager::BornMonster(group, Parameter<bool>(node, "BOSS_POS_WARN"));
    if (Parameter<bool>(node, "STOP_AI")) Think(monsters, false);
    // The first monster with matrix data stands for the whole group: its data gets the centre, its
    // leading mind is stopped, and the loop ends. Monsters without such data are passed over.
    if (group.stateMode == Spawn::StateMode::Matrix)
        for (const Entity monster : monsters) {
            const auto mind = Engine::Cast<MonsterAI::MonsterAIData>(MindOf(monster));
            if (!mind || !mind->mMatrixData) continue;
            mind->mMatrixData->SetMainCenter(group.absolutePosition);
            if (const auto leader = mind->mMatrixData->mNowMainAI.Lock()) leader->StopAI();
            break;
        }
    // INVISIBLE includes being stopped, whatever STOP_AI says. START_AI later makes these monsters
    // think again, but Think neither shows them nor takes the tags away.
    if (Parameter<bool>(node, "INVISIBLE")) {
        for (const Entity monster : monsters) {
            Manager::AddTag<VK_Battle::InvincibleTag>(monster);
            Manager::SetShow(monster, false, false);
            Manager::AddTag<Varnok::MonsterTag>(monster);
            Manager::AddTag<Varnok::OpponentTag>(monster);
        }
        Think(monsters, false);
    }
    AwaitStart(monsters);
}

void Self::CreateItem(Board, Event, Node node) {
    if (const auto* row = Row(node)) Varnok::VarnokItemManager::StartBorn(row->levelItemConfiguration, 0);
}

// --- The camera

void Self::CameraAction(Board, Event, Node node) {
    if (const auto* row = Row(node)) VK_UI::BattleScreen::ShowLotOfMonsterComing(row->cameraConfiguration);
}

void Self::CameraMove(Board, Event, Node node) {
    const auto data = node->GetNodeBlackboard();
    // A Vector2 moves the camera in x and y only, since its z becomes 0; if POS exists in both
    // types, the Vector2 is used. Moves are relative and add up: two of (0, 3) shift the offset by
    // 6 in y.
    const bool flat = data && data->HasData<Vector2>("POS");
    if (!flat && !(data && data->HasData<Vector3>("POS")))
        return node->LogError("需要配置移动相对位置: POS, 类型为Vector2 或者 Vector3");
    if (const auto camera = Varnok::CameraEntityFollow::Instance())
        camera->Offset += flat ? Vector3(data->GetDataValue<Vector2>("POS"), 0) : data->GetDataValue<Vector3>("POS");
}

void Self::CameraRestore(Board, Event, Node node) {
    const auto data = Owner()->AIData().As<GuideAI::GuideAIData>();
    if (!data) return node->LogError("应该为 GuideAIData");
    // Takes back all moves at once, however many there were. This is for a battle's guide:
    // StartGuideAI stores the offset, while the data that PlayGuide makes for a form keeps its
    // default.
    if (const auto camera = Varnok::CameraEntityFollow::Instance()) camera->Offset = data->mCamerOffsetPos;
}

// --- The hero

void Self::RemoveSkill(Board board, Event, Node node) {
    if (const auto* skill = SkillOf(board, node, "RemoveSkillID", "没有配置移除技能ID"))
        AIManager::RemoveSkill(PlayerSelfDatabase::entity, *skill);
}
void Self::AddSkill(Board board, Event, Node node) {
    if (const auto* skill = SkillOf(board, node, "AddSkillID", "没有配置增加技能ID"))
        VK_Base::BattleParts::ExecuteSkill(PlayerSelfDatabase::entity, *skill, -1);
}
void Self::HeroNoDie(Board, Event, Node) {
    // No action of this component takes the tag off again, so it outlasts the step that asked for
    // it.
    Manager::AddTag<VK_Battle::PlayerIgnoreDeathTag>(PlayerSelfDatabase::entity);
}
void Self::SetHeroHp(Board, Event, Node) {
    const Entity hero = PlayerSelfDatabase::entity;
    if (Varnok::HealthComponent health; Manager::QueryComponent(hero, health)) {
        // A hero at zero is raised to 1 and a healthy one lowered to 1. HPZeroTag has to go as
        // well, or the hero would still be marked as having no health.
        health.current = 1;
        Manager::SetComponent(hero, health);
    }
    Manager::RemoveTag<VK_Battle::HPZeroTag>(hero);
}
void Self::SetMaxReviveNum(Board, Event, Node) {
    // The limit is that of the hero now being played, and it goes out as an event. Nothing is sent
    // if the account has no details of this hero.
    if (const auto hero = VK_Base::Data::AccountInfo::GetInstance().FindHeroDetail(PlayerSelfDatabase::heroID))
        Varnok::EventDispatcher::TriggerEvent(Varnok::Events::SoldierEvent::SetCurrent, hero->reviveLimit);
}

// --- The screen

void Self::ShowUI(Board, Event, Node node) {
    Show(node, true);
}
void Self::HideUI(Board, Event, Node node) {
    Show(node, false);
}
void Self::PlayStory(Board, Event, Node node) {
    VK_UI::StoryUIForm::PlayStory(Parameter<int32_t>(node, "ID"));
}
void Self::LockOperate(Board, Event, Node) {
    if (const auto lessons = PartOfScreen<Lessons>()) lessons->OpenHideImg();
}
void Self::UnlockOperate(Board, Event, Node) {
    if (const auto lessons = PartOfScreen<Lessons>()) lessons->HideHideImg();
}
void Self::ShowBattleRookieGuide(Board, Event, Node node) {
    // STEP must go on as an int32_t, the type that Opena asks its userdata for. A number without a
    // case there shows nothing.
    if (const auto lessons = PartOfScreen<Lessons>()) lessons->Opena(Parameter<int32_t>(node, "STEP"));
}
void Self::OpenAutoRevive(Board, Event, Node node) {
    ReviveByItself(node, true);
}
void Self::CloseAutoRevive(Board, Event, Node node) {
    ReviveByItself(node, false);
}

// --- All units

void Self::StopAllAI(Board, Event, Node) {
    // Leaves out units with the PlayerTag, while RestoreAllAI leaves out those with the
    // InvisibleTag, so the two do not visit quite the same units. Being static, the query is built
    // once, at the first call.
    static const Engine::Query units = Engine::All<Varnok::HealthComponent, VK_Battle::AttributeDataComponent>()
                                           .None<Varnok::RemoveTag, Varnok::PlayerTag>();
    EachMind(units, [](Entity, Skill::BaseAIData& mind) {
        // Stops the component that the mind's blackboard points to, where Think goes through
        // StopAI. A mind without a blackboard or a component is passed over.
        if (mind.mBlackboard && mind.mBlackboard->mAIComponent) mind.mBlackboard->mAIComponent->Stop();
    });
}

void Self::RestoreAllAI(Board, Event, Node) {
    static const Engine::Query units = Engine::All<Varnok::HealthComponent, VK_Battle::AttributeDataComponent>()
                                           .None<Varnok::RemoveTag, VK_Battle::InvisibleTag>();
    EachMind(units, [](Entity unit, Skill::BaseAIData& mind) {
        // A soldier that is not in formation is taken out of the DuiXing before its mind starts
        // again. FindMind gives null for units it does not know, and those are just restarted.
        if (const auto soldier = SoldierAIManager::FindMind(unit); soldier && !soldier->InFormation())
            SoldierAIManager::RemoveSoldierFromDuiXing(soldier);
        Manager::RemoveTag<Varnok::IgnoreDirectionTag>(unit);
        mind.RestartAI();
    });
}

void Self::MonsterCanDrop(Board, Event, Node) {
    // The flag is static and not tied to this guide, so it keeps its value after the guide has
    // ended, until it is set again.
    InGamingData::mbMonsterCanDrop = true;
}
void Self::MonsterNoDrop(Board, Event, Node) {
    InGamingData::mbMonsterCanDrop = false;
}

// Has a unit, found by the name of its running AI, use a skill once. ACTOR_NAME need only be a
// part of that name, so "Wolf" also finds "Wolf 12", and the first match that has a mind is taken.
bool Self::RunSkill(Board, Event, Node node) {
    const auto name = Parameter<std::string>(node, "ACTOR_NAME");
    const auto skill = Parameter<int32_t>(node, "SKILL_ID");
    // Wrong settings are logged and answered with true; only RunOnceSkill can give another result.
    const auto wrong = [&](const std::string& what) {
        node->LogError(what);
        return true;
    };
    if (name.empty()) return wrong("没有设置 ACTOR_NAME");
    if (skill < 1) return wrong("没有设置 SKILL_ID");
    Engine::Ref<Skill::BaseAIData> mind;
    if (const auto root = ActorAIComponent::msAIRootObject)
        for (const auto& running : root->Children()) {
            if (running->Name().find(name) == std::string::npos) continue;
            const auto board = running->GetComponent<Trellisk::Blackboard>();
            if (board) mind = board->AIData().As<Skill::BaseAIData>();
            // A match without a unit's mind does not end the search, since another actor further
            // on may have the same words in its name.
            if (mind) break;
        }
    if (!mind) return wrong("在 AI 下, 未找到放技能Actor : " + name);
    // The callback holds the node, so it still exists when the skill reports back. If the node
    // waits for a trigger, that trigger is posted with the node inside, whatever the bool says.
    return AIManager::RunOnceSkill(mind->mOwnerEntity, skill, [node](const auto&, bool) {
        const auto waiting = Engine::Cast<Trellisk::BehaviourTree::NewTriggerNode>(node);
        if (!waiting || waiting->mTriggerName.empty()) return;
        const auto data = std::make_shared<NiceData>();
        data->set("NODE", node);
        TriggerBus::PostEvent(waiting->mTriggerName, data);
    });
}

// --- Checks

bool Self::WaitRunSkill(Board, Event event, Node node) {
    // Several nodes may wait for the same trigger name. The node that RunSkill put into the event
    // tells whose skill it was; without an event the answer is false.
    return event && event->getObject("NODE") == Engine::Value(node);
}
bool Self::CheckMonsterDead(Board, Event event, Node node) {
    // An event of another kind makes the cast null and the answer false. The unit is compared by
    // the id in its attributes, so it must still have them when its death is told.
    const auto death = std::dynamic_pointer_cast<TriggerEventData<VK_Battle::DeadEventData>>(event);
    VK_Battle::AttributeDataComponent unit;
    return death && Manager::QueryComponent(death->mData.mTarget, unit) && unit.id == Parameter<int32_t>(node, "ID");
}
bool Self::IsFirstBattle(Board, Event, Node) {
    // A map id of 0 counts as the first battle just as 1 does.
    return VK_Base::Data::AccountInfo::GetInstance().accountCurrentMapId <= 1;
}
bool Self::HasExperience(Board, Event, Node) {
    VK_Battle::LevelComponent own;
    // Either sign is enough, so a hero above level 0 whose expNum is 0 at the moment counts too.
    return Manager::QueryComponent(PlayerSelfDatabase::entity, own)
           && (own.expNum > 0 || PlayerSelfDatabase::level > 0);
}
bool Self::HasFallen(Board, Event, Node) {
    const auto [alive, sum] = Varnok::SoldierManager::FindSoldierNumber();
    const auto revive = PartOfScreen<Varnok::UIVarnokRevive>();
    // Losses alone are not enough. With 3 of 5 soldiers alive the answer is true only if the
    // revive component also offers Points, as the lesson of step 9 ends by pressing revive.
    return alive < sum && revive && revive->Revival().Offers() == Varnok::SoldierRevival::Offer::Points;
}
bool Self::IsBossComing(Board, Event, Node) {
    return InGamingData::IsBossComing;
}
bool Self::CheckExistIntData(Board, Event, Node node) {
    // Reads what SaveIntData has stored under the same KEY. Preferences are kept outside the
    // guide, so a tree can learn here what an earlier one has done.
    return Engine::Preferences::Current().GetInt(Parameter<std::string>(node, "KEY"))
           == Parameter<int32_t>(node, "VALUE");
}
void Self::SaveIntData(Board, Event, Node node) {
    const auto key = Parameter<std::string>(node, "KEY");
    if (key.empty()) return;
    Engine::Preferences::Current().SetInt(key, Parameter<int32_t>(node, "VALUE"));
    // Written out at once, so that the mark is not lost if the game ends soon after.
    Engine::Preferences::Current().Flush();
}

}  // namespace AI
