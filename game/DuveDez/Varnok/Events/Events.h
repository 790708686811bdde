/*
 * Gives the game's events compile-time texts to be sent and listened for by, such as
 * "SceneEvent.ChangeSceneState". One macro line per category opens a namespace and makes a
 * constant for each name in it, so the name in the code and the one in the text come from the same
 * word, and a mistyped constant doesn't compile. The category in the text keeps equal names apart:
 * JoystickEvent::Movement and TargetEvent::Movement have different values. The macros are
 * undefined at the end, so a new category has to stand before that.
 */
#pragma once

#include <string_view>

#include "engine/Core/ForEach.h"

// The names of the game's events: a category, a point and a name, as in Events::SceneEvent::ChangeSceneState.
#define VARNOK_EVENTS(category, ...) VARNOK_EVENTS_AS(#category, category, __VA_ARGS__)
// Takes the text of the category apart from its namespace, so the two may differ:
// NetworkEvent::SyncServerTime holds "NetworkEvnet.SyncServerTime". The text travels as the first
// argument of the loop, to reach VARNOK_EVENT together with a name. __VA_OPT__ adds the comma only
// when there are names; for PrecalculateEvent, which has none, no empty name is passed on and the
// namespace stays empty. Names are macro-expanded on the way, so none may be a macro where this
// header is included, or the constant and its text would both change.
#define VARNOK_EVENTS_AS(text, category, ...)                      \
    namespace category {                                           \
    ENGINE_FOR_EACH(VARNOK_EVENT, text __VA_OPT__(, ) __VA_ARGS__) \
    }
// Neighbouring literals are joined by the compiler, so the text must be a literal, not a variable:
// "SceneEvent" "." "ChangeSceneState" becomes one string. Renaming a constant changes its value as
// well, so whoever holds the text instead of the constant has to follow. The same name twice in
// one category is a redefinition and doesn't compile. The views point at literals, which last as
// long as the program, so copies of them may be kept.
#define VARNOK_EVENT(text, name) inline constexpr std::string_view name = text "." #name;

namespace Varnok::Events {

// These two stand outside the categories and have no point in their text, so they equal none of
// the constants made by the macros. The spelling is part of the value: use the constant, not a
// text typed by hand.
inline constexpr std::string_view Unkown = "Unkown";
inline constexpr std::string_view Null = "Null";

// Misspelt for good: senders and listeners know these values.
VARNOK_EVENTS_AS("NetworkEvnet", NetworkEvent, SocketReconnect, WebSocketReconnect, SyncServerTime)
VARNOK_EVENTS(SystemEvent, AdjustResolution)
VARNOK_EVENTS(SystemSwitchEvent, Program, Test, Middle, Online)
VARNOK_EVENTS(VoiceEvent, AwakenOn, AwakenOff, RecordOn, RecordOff)
VARNOK_EVENTS(AudioEvent, MusicOn, MusicOff, SoundOn, SoundOff, ChangeMusicVolume, ChangeSoundVolume, RevertMusic,
              PlayMusic, PlaySound)
VARNOK_EVENTS(SceneEvent, ChangeSceneState)
VARNOK_EVENTS(StateEvent, ChangeBattleState, ChangeInfluenceState, ChangeDistrictState, ChangeElementState,
              RevertElementState)
VARNOK_EVENTS(CameraEvent, MoveOn, MoveOff, ReturnOrigin, Resize, Asymptotic, Shake, ChangeCamera, ChangeFollow,
              ChangeOSize)
VARNOK_EVENTS(InputEvent, TickOn, TickOff, FocusEntityOn, FocusEntityOff, NullClick, Clicked)
VARNOK_EVENTS(JoystickEvent, Movement, Stop)
VARNOK_EVENTS(GuideEvent, ShowGuide, ForceGuide, ContinueGuide, GuideBegin, GuideEnded)
VARNOK_EVENTS(WebEvent, WebViewClose)
VARNOK_EVENTS(UIEvent, ShowRechargePanel, ShowBuildPanel, ShowMultiMapPanel, ShowSingleMapPanel, ShowPopularityPanel,
              AlwaysShowUI, AlwaysHideUI, InvisibilityOn, InvisibilityOff, ScrollRectOn, ScrollRectOff,
              SwitchBuildPanel, GameResSurplus, RefreshGameResPanel, RefreshPlayerPanel, RefreshBuildPanel,
              RefreshHeroPanel, RefreshSoldierPanel, RefreshCommandPanel, RefreshAttackInfoPanel, RefreshSkillPanel,
              RefreshItemPanel, RefreshTargetPanel, RefreshWeaponSight, ShowWeaponSight, HideWeaponSight,
              HitSingleElement, HitMultiElements, HitSingleFish, HitMultiFishes)
VARNOK_EVENTS(TipsEvent, PlayerName, PlayerLevel, GameRes, FisheryItem)
VARNOK_EVENTS(DatabaseEvent, SwopEntityData, ChangeResourceNumber, ChangeResourceLimit, ChangePlayerName,
              ChangePlayerExp, AdjustDefaultFormation, AddPlayerExp, BuildingUpgrade, HeroUpgrade, SoldierUpgrade,
              CommandUpgrade, SkillUpgrade)
VARNOK_EVENTS(GlobalDataEvent, PlayerDataChanged)
VARNOK_EVENTS(SelfEvent, RefreshRoleChoose, LevelUpgrade, PopularUpgrade, PopularDowngrade)
VARNOK_EVENTS(EffectEvent, MouseUpRevert)
VARNOK_EVENTS(TerrainEvent, ShowFloorGrid, HideFloorGrid, ChangeFloorGrid)
VARNOK_EVENTS(BuildingEvent, ChangeFocusBuilding, SelectBuildPosition, FirstBuildOn, FirstBuildOff)
VARNOK_EVENTS(HeroEvent, FocusOn, FocusOff, ChangeFocusBegin, ChangeFocusEnd)
VARNOK_EVENTS(SoldierEvent, MasterDeath, Ghost, ChangeCmdMod, RefreshNumber, AddGrowthStep, SetCurrent, RestoreLimit,
              AddRevivePoint, AddRevivePointByRate, ReviveSoldiers)
VARNOK_EVENTS(SeatEvent, SeatEnter, SeatExit, SeatRefresh, SeatLeave, RefreshWeapon)
VARNOK_EVENTS(FishEvent, BossInvade, RemoveClassifyFish, RemoveClassifyFishes)
VARNOK_EVENTS(LocalEvent, FishDead, FishesDead)
VARNOK_EVENTS(PrecalculateEvent)
VARNOK_EVENTS(PerformEvent, PauseOn, PauseOff, ChangeAriseOffset, ChangeScene, ChangeArea)
VARNOK_EVENTS(SkillEvent, UsingSkill, Work, Recruit, Guard, Stratagem, Diplomacy, Garrison)
VARNOK_EVENTS(WeaponEvent, StopAttack, SendCaches, HitElement, HittedInfo, RemoveHitted, ChangeLinear, SelfUnitExpend,
              LackUnitExpend, OutsideRange, SyncAttackUnit, ChangeState, TurretShow, TurretHide, SwordShow, SwordHide,
              PauseOn, PauseOff, SelfWeaponOn, SelfWeaponOff, WeaponOn, WeaponOff, AllWeaponOn, AllWeaponOff,
              AllControlOn, AllControlOff, SelfAutoOn, SelfAutoOff, SelfLockOn, SelfLockOff, SelfManualOn,
              SelfManualOff)
VARNOK_EVENTS(ItemEvent, LackItemExpend, UsageItem)
VARNOK_EVENTS(CitadelEvent)
VARNOK_EVENTS(BattleEvent, ShowGrid, HideGrid, ChangeGrid, HeroPrepareToBattle, HeroBattleToPrepare, HeroDied,
              HeroRevived, BattleFinish)
VARNOK_EVENTS(FightEvent, FightBegin, FightEnd)
VARNOK_EVENTS(PlayerEvent, Warning)
VARNOK_EVENTS(BossEvent, RegisterData, UnregisterData, BossAwait, BossBehavior, BehaviorBegin, BehaviorImpact,
              BehaviorEnd)
VARNOK_EVENTS(BehaviorEvent, TriggerSpecial, TriggerDead, TriggerCounter, CumsumBiteExpect, SpecialBombDead,
              CounterEffect, BossBehaviorCooperate)
VARNOK_EVENTS(LinkEvent, AttachEntity, DetachEntity, AnimDie, AnimFreeze, AnimVariant, AnimAttack)
VARNOK_EVENTS(TargetEvent, Movement)
VARNOK_EVENTS(ArenaEvent, PrepareBegin, PrepareEnd, MatchBegin, MatchEnd, InformPrepareTime, InformReadyTime,
              InformMatchTime, AlterMatchTime, InformMatchScore, InformTask, RefreshTaskNumber, RefreshTaskTime,
              TaskSucceed, TaskFailure, RefreshItemChoose, RefreshWeaponChoose, WeaponChooseOff)
VARNOK_EVENTS(ArtifactEvent, Go, Usage, UIBegin, UIEnd)
VARNOK_EVENTS(EnergyEvent, Charge, ChargeEffect, Blast, BlastEffect, BlastHit)
VARNOK_EVENTS(PetAIEvent, ChangePetState)
VARNOK_EVENTS(ServerEvent, RefreshAttackInfo)
VARNOK_EVENTS(DebugEvent, ChangeState)

}  // namespace Varnok::Events

#undef VARNOK_EVENTS
#undef VARNOK_EVENTS_AS
#undef VARNOK_EVENT
