/*
 * Declares the names of the game's events as compile-time constants, built by macros from a
 * category and a name. VARNOK_EVENT_WITH makes a typed Event, whose types the templates of
 * EventDispatcher take over, so that wrong arguments don't compile. VARNOK_EVENTS makes plain
 * texts, which reach the dispatcher as an EventKey and have their types compared only at run time.
 * Since the text is made from the identifiers, renaming one also changes the value that data may
 * refer to. A category can be spread over several lines, typed and untyped, because each line
 * reopens its namespace.
 */
#pragma once

#include <string_view>

#include "engine/Core/ForEach.h"
#include "engine/Core/Math.h"
#include "engine/Core/Ref.h"
#include "engine/Ecs/Entity.h"
#include "game/Basics/Settings/SceneStateID.h"

namespace Engine {
// The declaration is enough here: Ref<SceneObject> serves only as a template argument of Event,
// which has no member of that type.
class SceneObject;
}

namespace Varnok {

// With its underlying type given, the enum can be used without its enumerators. The full
// definition must name int32_t too, or the two don't compile together.
enum class CommandMode : int32_t;  // of the soldiers
// This and the next struct stay incomplete here, which Event allows because it stores no value of
// its types. Whoever sends or handles Warning, FishDead or FishesDead needs the full definition.
struct WarningElement;
struct LocalFishDeadParameter;

// An event with the types of what it carries, so that senders and listeners are checked when they are compiled.
template <class... A>
struct Event {
    // The only data; the types A exist just in the type of the constant, where the dispatcher's
    // templates deduce them. The view doesn't own its text, so it must refer to something that
    // lasts, as the string literals below do.
    std::string_view Name;
};

}  // namespace Varnok

// The names of the game's events: a category, a point and a name, as in Events::SceneEvent::ChangeSceneState. Those
// with types come first. The others wait for somebody to send them, who moves them up.
#define VARNOK_EVENT_WITH(category, name, ...)                               \
    namespace category {                                                     \
    inline constexpr ::Varnok::Event<__VA_ARGS__> name{#category "." #name}; \
    }
// Turns the category into the text in front of the point and hands both on.
// VARNOK_EVENTS(TipsEvent, FisheryItem) thus passes "TipsEvent" as the text and TipsEvent as the
// namespace.
#define VARNOK_EVENTS(category, ...) VARNOK_EVENTS_AS(#category, category, __VA_ARGS__)
// Takes the text apart from the namespace, for a category whose value is spelt differently from
// its C++ name. The __VA_OPT__ leaves out the comma when no names follow. A name may stand only
// once within a category, whether typed or not, since a second declaration in the same namespace
// doesn't compile; PauseOn in PerformEvent and in WeaponEvent are two separate events.
#define VARNOK_EVENTS_AS(text, category, ...)                      \
    namespace category {                                           \
    ENGINE_FOR_EACH(VARNOK_EVENT, text __VA_OPT__(, ) __VA_ARGS__) \
    }
// The text has to be a string literal, because the value comes from joining adjacent literals:
// "TipsEvent" "." "FisheryItem" gives "TipsEvent.FisheryItem". When a name moves up to
// VARNOK_EVENT_WITH, its value stays the same and just its C++ type changes, so listeners that use
// the text still meet the same event.
#define VARNOK_EVENT(text, name) inline constexpr std::string_view name = text "." #name;

namespace Varnok::Events {

// The spelling is the same in the identifier and in the value. Without a category and a point, it
// can't coincide with a name made by the macros.
inline constexpr std::string_view Unkown = "Unkown";
// An ordinary text of four letters, not an empty name: the controller would define it like any
// other event when a listener is added under it.
inline constexpr std::string_view Null = "Null";

// Becomes an Event<SceneStateID> with the name "SceneEvent.ChangeSceneState". The types after the
// name are what every call must supply, in this order, and arguments are converted to them first:
// ChangeMusicVolume sent with 1 carries the float 1.0, and ChangeElementState accepts a string
// literal for its std::string. An entry without types, such as MusicOn, becomes Event<> and takes
// no arguments. Adding, removing or reordering types therefore affects all senders and listeners
// of that event.
VARNOK_EVENT_WITH(SceneEvent, ChangeSceneState, SceneStateID)
VARNOK_EVENT_WITH(StateEvent, ChangeElementState, int32_t, std::string)
VARNOK_EVENT_WITH(StateEvent, RevertElementState, int32_t)
VARNOK_EVENT_WITH(AudioEvent, MusicOn)
VARNOK_EVENT_WITH(AudioEvent, MusicOff)
VARNOK_EVENT_WITH(AudioEvent, SoundOn)
VARNOK_EVENT_WITH(AudioEvent, SoundOff)
VARNOK_EVENT_WITH(AudioEvent, ChangeMusicVolume, float)
VARNOK_EVENT_WITH(AudioEvent, ChangeSoundVolume, float)
VARNOK_EVENT_WITH(AudioEvent, RevertMusic, int32_t)
VARNOK_EVENT_WITH(AudioEvent, PlayMusic, int32_t)
VARNOK_EVENT_WITH(AudioEvent, PlaySound, int32_t)
VARNOK_EVENT_WITH(SystemEvent, AdjustResolution, int32_t, int32_t)
VARNOK_EVENT_WITH(SystemSwitchEvent, Program)
VARNOK_EVENT_WITH(SystemSwitchEvent, Test)
VARNOK_EVENT_WITH(SystemSwitchEvent, Middle)
VARNOK_EVENT_WITH(SystemSwitchEvent, Online)
VARNOK_EVENT_WITH(VoiceEvent, AwakenOn)
VARNOK_EVENT_WITH(VoiceEvent, AwakenOff)
VARNOK_EVENT_WITH(VoiceEvent, RecordOn)
VARNOK_EVENT_WITH(VoiceEvent, RecordOff)
VARNOK_EVENT_WITH(WebEvent, WebViewClose)
VARNOK_EVENT_WITH(CameraEvent, MoveOn)
VARNOK_EVENT_WITH(CameraEvent, MoveOff)
VARNOK_EVENT_WITH(CameraEvent, ReturnOrigin)
VARNOK_EVENT_WITH(CameraEvent, Resize, int32_t, int32_t)
VARNOK_EVENT_WITH(CameraEvent, Asymptotic, float, bool)
VARNOK_EVENT_WITH(CameraEvent, ChangeFollow, Engine::Ref<Engine::SceneObject>, bool)
VARNOK_EVENT_WITH(CameraEvent, ChangeOSize, float)
VARNOK_EVENT_WITH(InputEvent, TickOn)
VARNOK_EVENT_WITH(JoystickEvent, Movement, Engine::Vector3)
VARNOK_EVENT_WITH(JoystickEvent, Stop)
VARNOK_EVENT_WITH(TargetEvent, Movement, Engine::Vector3)
VARNOK_EVENT_WITH(EffectEvent, MouseUpRevert, int32_t)
VARNOK_EVENT_WITH(DatabaseEvent, SwopEntityData)
VARNOK_EVENT_WITH(DatabaseEvent, ChangeResourceNumber, int32_t, int32_t)
VARNOK_EVENT_WITH(DatabaseEvent, ChangeResourceLimit, int32_t, int32_t)
VARNOK_EVENT_WITH(UIEvent, RefreshGameResPanel)
VARNOK_EVENT_WITH(UIEvent, RefreshPlayerPanel, int32_t)
VARNOK_EVENT_WITH(UIEvent, InvisibilityOff)
VARNOK_EVENT_WITH(SelfEvent, RefreshRoleChoose, int32_t)
VARNOK_EVENT_WITH(LinkEvent, AttachEntity, Engine::Ref<Engine::SceneObject>, Engine::Entity)
VARNOK_EVENT_WITH(LinkEvent, DetachEntity, Engine::Ref<Engine::SceneObject>, int32_t)
VARNOK_EVENT_WITH(LinkEvent, AnimDie, Engine::Ref<Engine::SceneObject>)
VARNOK_EVENT_WITH(LinkEvent, AnimFreeze, Engine::Ref<Engine::SceneObject>)
VARNOK_EVENT_WITH(LinkEvent, AnimVariant, Engine::Ref<Engine::SceneObject>)
VARNOK_EVENT_WITH(LinkEvent, AnimAttack, Engine::Ref<Engine::SceneObject>)
VARNOK_EVENT_WITH(TipsEvent, PlayerName, int32_t, Engine::Vector3)
VARNOK_EVENT_WITH(TipsEvent, PlayerLevel, int32_t, Engine::Vector3)
VARNOK_EVENT_WITH(TipsEvent, GameRes, int32_t, Engine::Vector3)
VARNOK_EVENT_WITH(BuildingEvent, SelectBuildPosition, int32_t)
VARNOK_EVENT_WITH(SoldierEvent, MasterDeath, int32_t)
VARNOK_EVENT_WITH(SoldierEvent, Ghost, Engine::Entity)
VARNOK_EVENT_WITH(SoldierEvent, ChangeCmdMod, CommandMode)
VARNOK_EVENT_WITH(SoldierEvent, RefreshNumber)
VARNOK_EVENT_WITH(SoldierEvent, AddGrowthStep, int32_t)
VARNOK_EVENT_WITH(SoldierEvent, SetCurrent, int32_t)
VARNOK_EVENT_WITH(SoldierEvent, RestoreLimit, int32_t)
VARNOK_EVENT_WITH(SoldierEvent, AddRevivePoint, int32_t)
VARNOK_EVENT_WITH(SoldierEvent, AddRevivePointByRate, int32_t)
VARNOK_EVENT_WITH(SoldierEvent, ReviveSoldiers)
VARNOK_EVENT_WITH(SoldierEvent, ReviveAllSoldiers)
VARNOK_EVENT_WITH(PlayerEvent, Warning, WarningElement)
VARNOK_EVENT_WITH(PerformEvent, ChangeArea, int32_t)
VARNOK_EVENT_WITH(PerformEvent, PauseOn)
VARNOK_EVENT_WITH(PerformEvent, PauseOff)
VARNOK_EVENT_WITH(LocalEvent, FishDead, LocalFishDeadParameter)
VARNOK_EVENT_WITH(LocalEvent, FishesDead, std::vector<LocalFishDeadParameter>)
VARNOK_EVENT_WITH(DebugEvent, ChangeState, uint32_t, std::string)
// The unique id comes first.
VARNOK_EVENT_WITH(EnergyEvent, Charge, int32_t, int32_t, int32_t, int32_t)  // verify id, energy, limit
VARNOK_EVENT_WITH(EnergyEvent, ChargeEffect, int32_t, int32_t)              // energy
VARNOK_EVENT_WITH(EnergyEvent, Blast, int32_t, int32_t)                     // verify id
VARNOK_EVENT_WITH(EnergyEvent, BlastEffect, int32_t)

// Misspelt for good: senders and listeners know these values.
namespace NetworkEvent {
// Written out by hand, since VARNOK_EVENT_WITH would make the text from the namespace and so give
// "NetworkEvent.WebSocketReconnect", which is another event to the controller.
inline constexpr Event<> WebSocketReconnect{"NetworkEvnet.WebSocketReconnect"};
// Typed like the one above, with an empty list: sending it with an argument doesn't compile.
inline constexpr Event<> SyncServerTime{"NetworkEvnet.SyncServerTime"};
}  // namespace NetworkEvent
// Passes the text itself instead of having it made from the category. The constant is
// Events::NetworkEvent::SocketReconnect and its value "NetworkEvnet.SocketReconnect", in line with
// the two above, though without types.
VARNOK_EVENTS_AS("NetworkEvnet", NetworkEvent, SocketReconnect)

VARNOK_EVENTS(StateEvent, ChangeBattleState, ChangeInfluenceState, ChangeDistrictState)
VARNOK_EVENTS(CameraEvent, Shake, ChangeCamera)
VARNOK_EVENTS(InputEvent, TickOff, FocusEntityOn, FocusEntityOff, NullClick, Clicked)
VARNOK_EVENTS(GuideEvent, ShowGuide, ForceGuide, ContinueGuide, GuideBegin, GuideEnded)

VARNOK_EVENTS(UIEvent, ShowRechargePanel, ShowBuildPanel, ShowMultiMapPanel, ShowSingleMapPanel, ShowPopularityPanel,
              AlwaysShowUI, AlwaysHideUI, InvisibilityOn, ScrollRectOn, ScrollRectOff, SwitchBuildPanel, GameResSurplus,
              RefreshBuildPanel, RefreshHeroPanel, RefreshSoldierPanel, RefreshCommandPanel, RefreshAttackInfoPanel,
              RefreshSkillPanel, RefreshItemPanel, RefreshTargetPanel, RefreshWeaponSight, ShowWeaponSight,
              HideWeaponSight, HitSingleElement, HitMultiElements, HitSingleFish, HitMultiFishes)
VARNOK_EVENTS(TipsEvent, FisheryItem)
VARNOK_EVENTS(DatabaseEvent, ChangePlayerName, ChangePlayerExp, AdjustDefaultFormation, AddPlayerExp, BuildingUpgrade,
              HeroUpgrade, SoldierUpgrade, CommandUpgrade, SkillUpgrade)
VARNOK_EVENTS(GlobalDataEvent, PlayerDataChanged)
VARNOK_EVENTS(SelfEvent, LevelUpgrade, PopularUpgrade, PopularDowngrade)

VARNOK_EVENTS(TerrainEvent, ShowFloorGrid, HideFloorGrid, ChangeFloorGrid)
VARNOK_EVENTS(BuildingEvent, ChangeFocusBuilding, FirstBuildOn, FirstBuildOff)
VARNOK_EVENTS(HeroEvent, FocusOn, FocusOff, ChangeFocusBegin, ChangeFocusEnd)
VARNOK_EVENTS(SeatEvent, SeatEnter, SeatExit, SeatRefresh, SeatLeave, RefreshWeapon)
VARNOK_EVENTS(FishEvent, BossInvade, RemoveClassifyFish, RemoveClassifyFishes)

VARNOK_EVENTS(PerformEvent, ChangeAriseOffset, ChangeScene)
VARNOK_EVENTS(SkillEvent, UsingSkill, Work, Recruit, Guard, Stratagem, Diplomacy, Garrison)
VARNOK_EVENTS(WeaponEvent, StopAttack, SendCaches, HitElement, HittedInfo, RemoveHitted, ChangeLinear, SelfUnitExpend,
              LackUnitExpend, OutsideRange, SyncAttackUnit, ChangeState, TurretShow, TurretHide, SwordShow, SwordHide,
              PauseOn, PauseOff, SelfWeaponOn, SelfWeaponOff, WeaponOn, WeaponOff, AllWeaponOn, AllWeaponOff,
              AllControlOn, AllControlOff, SelfAutoOn, SelfAutoOff, SelfLockOn, SelfLockOff, SelfManualOn,
              SelfManualOff)
VARNOK_EVENTS(ItemEvent, LackItemExpend, UsageItem)

VARNOK_EVENTS(BattleEvent, ShowGrid, HideGrid, ChangeGrid, HeroPrepareToBattle, HeroBattleToPrepare, HeroDied,
              HeroRevived, BattleFinish)
VARNOK_EVENTS(FightEvent, FightBegin, FightEnd)
VARNOK_EVENTS(BossEvent, RegisterData, UnregisterData, BossAwait, BossBehavior, BehaviorBegin, BehaviorImpact,
              BehaviorEnd)
VARNOK_EVENTS(BehaviorEvent, TriggerSpecial, TriggerDead, TriggerCounter, CumsumBiteExpect, SpecialBombDead,
              CounterEffect, BossBehaviorCooperate)

VARNOK_EVENTS(ArenaEvent, PrepareBegin, PrepareEnd, MatchBegin, MatchEnd, InformPrepareTime, InformReadyTime,
              InformMatchTime, AlterMatchTime, InformMatchScore, InformTask, RefreshTaskNumber, RefreshTaskTime,
              TaskSucceed, TaskFailure, RefreshItemChoose, RefreshWeaponChoose, WeaponChooseOff)
VARNOK_EVENTS(ArtifactEvent, Go, Usage, UIBegin, UIEnd)
VARNOK_EVENTS(EnergyEvent, BlastHit)
VARNOK_EVENTS(PetAIEvent, ChangePetState)
VARNOK_EVENTS(ServerEvent, RefreshAttackInfo)

}  // namespace Varnok::Events

#undef VARNOK_EVENT_WITH
#undef VARNOK_EVENTS
#undef VARNOK_EVENTS_AS
#undef VARNOK_EVENT
