#pragma once

#include <cstdint>

// Rows of the tables that code means by name, so that each number stands here and nowhere else.

namespace ItemId {
inline constexpr int32_t Copper = 1, Diamonds = 2, BattleTicket = 3, GoldDiamonds = 17, TempleProgress = 21;
inline constexpr int32_t RareBreakstone = 33;
inline constexpr int32_t Breakstone = 201, TalentPoint = 202, StoneOfPromise = 209;
inline constexpr int32_t RareReforging = 210, EpicReforging = 211, LegendReforging = 212, ChampionReforging = 213;
inline constexpr int32_t MythStone = 214;                       // for mythic equipment
inline constexpr int32_t SoulInk = 220;                         // for soul seals
inline constexpr int32_t EpicBan = 215, LegendBan = 216;        // a further soldier who is kept out of battles
inline constexpr int32_t FirstPresents[] = {1201, 1203, 1204};  // in the bag of a new player
inline constexpr int32_t NameCard = 11, CallForHelp = 23, Timber = 5, RedCrystal = 217, ThreefoldSlip = 505;
inline constexpr int32_t BlueCrystal = 218, GoldCrystal = 219;  // make what is forged rarer
inline constexpr int32_t RelicDust = 222;                       // refines relics
inline constexpr int32_t Summonings[] = {504, 507, 508};        // what they cost

inline constexpr int32_t DiamondsPerGold = 10;  // what a gold diamond is worth

inline constexpr int32_t SignOfQuiet = 619;  // whoever has one is offered no advert in the city

inline constexpr int32_t Resurrection = 106, EliteLuck = 117;  // of a battle
}  // namespace ItemId

// Special effects of equipment and relics.
namespace EntryId {
inline constexpr int32_t FitsAll = 501;  // heroes of any class wear it
}

// Parts of the game that open one after the other: rows of LockDataConfig.
namespace FunctionId {
inline constexpr int32_t Activities = 1, ResourceLevels = 2, Pool = 3, Talents = 4, MainCity = 5, CityOutput = 6;
inline constexpr int32_t Mail = 7, Shop = 9, Tasks = 10, FourteenDays = 11, Friends = 13, FirstRecharge = 15;
inline constexpr int32_t PactOfWind = 17, WaterTreasure = 18, MonthGoals = 19, BossChallenge = 20, Auction = 21;
inline constexpr int32_t Temple = 22, Pass = 23, BattleRoyale = 24, GameSpeed = 26, Gifts = 27, Chat = 29, Forging = 31;
inline constexpr int32_t Team = 32, Helpers = 33, Arena = 35, TrialIsland = 37, SummonSprint = 38, NewSoldier = 39;
}  // namespace FunctionId

namespace HeroId {
inline constexpr int32_t Maren = 10001, Oskar = 10002, Ilva = 10003, Dunstan = 10004, Tamsin = 10007;
}

// Effects and bodies.
namespace EffectId {
inline constexpr int32_t HealthFigure = 80100, DamageDigits = 90101, StrikeDigits = 90102, HealDigits = 90103;
inline constexpr int32_t WarningPlace = 83003;
}  // namespace EffectId

namespace SkillId {
inline constexpr int32_t Charge = 410110;  // of monsters that storm across the field
}

namespace SoldierId {
inline constexpr int32_t FirstOnes[] = {20001, 20002};          // of a new player
inline constexpr int32_t Learner = 23006, FallenAngel = 23017;  // they grow with their kills
inline constexpr int32_t MonkeyKing = 23012;
inline constexpr int32_t GoAside[] = {21027, 23023};   // to a place near their target
inline constexpr int32_t Armoured[] = {21602, 23015};  // they wear the armour already
}  // namespace SoldierId

// What each player sees once, on whatever device. The server keeps these numbers together with those of the shop's adverts
// that he has seen, so none of them may be that of a ware.
namespace SeenMark {
inline constexpr uint32_t IslandLesson = 100;  // guide_TrialMapUIForm.xml names it
inline constexpr uint32_t Talents = 111, FirstTalent = 112, FreeCard = 113, BossChallenge = 666;
inline constexpr uint32_t All[] = {IslandLesson, Talents, FirstTalent, FreeCard, BossChallenge};
}  // namespace SeenMark

// Parameters. Their rows tell how the text is made up.
namespace ParamId {
inline constexpr int32_t StunEffect = 6, BurnEffect = 7;
inline constexpr int32_t ScorePerControl = 12, ScorePerSlowing = 13, ScoreOfHealth = 14;
inline constexpr int32_t TicketMinutes = 15, MostTickets = 99;
inline constexpr int32_t HealthAfterSacrifice = 184, SecondsBetweenSacrifices = 185;
inline constexpr int32_t FirstStory = 117;
inline constexpr int32_t BannerSeconds = 51, LoginMusic = 66, LoginKind = 196, Holidays = 137;
inline constexpr int32_t FastTakeMinutes = 56, AdvertTakeMinutes = 64;
inline constexpr int32_t BattleCost = 108, TripleBattleCost = 110, PriceByRank = 111, SweepsADay = 328;
inline constexpr int32_t FormationSpace = 138, TempleRewards = 159;
inline constexpr int32_t NewSoldier = 177, KillMilestones = 187, KillMessageSeconds = 181, ReturnCost = 238;
inline constexpr int32_t LineUps = 182, LegendLineUp = 188, EpicLineUp = 329, RareLineUp = 330;
inline constexpr int32_t ArenaSoldiers = 228;             // of a rank, in the arena's line-up
inline constexpr int32_t FirstBans = 193, AllBans = 194;  // soldiers kept out of battles
inline constexpr int32_t LimitlessBossGrowth = 148;       // of his attack, in percent
inline constexpr int32_t ScoreByUnit = 217, ScoreForHeroes = 218, ScoreForSoldiers = 219;  // of equipment
inline constexpr int32_t FirstWeaponStar = 309, WeaponStar = 310;                          // weapons that a star needs
inline constexpr int32_t ForgingClass = 19, ForgingPart = 20;  // factors of what it costs to choose them
inline constexpr int32_t MythReset = 152;
inline constexpr int32_t Refining = 247, LegendRefining = 248, MythRefining = 249;  // of relics: what it costs
inline constexpr int32_t SummonPoints = 322, RefreshPoints = 302;  // of the sprint: item, how many, -, points
inline constexpr int32_t FavouriteLuck = 8, FirstCards = 200, SkillsWithoutButton = 216;
inline constexpr int32_t TakenItemEffect = 211, GoneItemEffect = 212;
inline constexpr int32_t DamageNumberScale = 221, LastDamageNumberScale = 222;
}  // namespace ParamId

// Texts that have a number for a key.
namespace TextId {
inline constexpr int32_t World = 4, Server = 6, Team = 202, AllParts = 291, ADay = 49, LevelRevealed = 472;
inline constexpr int32_t DistrictAndName = 21, District = 32, WelcomeBack = 22;
inline constexpr int32_t SoldiersGuard = 485, SoldiersFightFreely = 486, SoldiersWait = 487, SoldiersWaitHere = 488;
inline constexpr int32_t Seconds = 18, Level = 29, FromStar = 271, AttackInArenas = 305, AttackInTrials = 306;
inline constexpr int32_t LevelsBelow = 25;
inline constexpr int32_t GiveUp = 41, GiveUpQuestion = 42, LeaveRoyaleQuestion = 70;
inline constexpr int32_t OpensThis = 374, NothingSaid = 60;
inline constexpr int32_t FastTake = 45, AdvertTake = 46, CityLevelUp = 47, CityFifthLevelUp = 48;
inline constexpr int32_t ChapterClosed = 184, ChapterCaption = 211, MessageTooLong = 254, NoCallForHelp = 255;
inline constexpr int32_t HelpMessage = 267, HelpAsked = 269;
inline constexpr int32_t DamageDone = 59, SacrificeRests = 111, SkillsBlocked = 484;
}  // namespace TextId
