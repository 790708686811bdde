#pragma once

#include "game/Tables/Config/Ids.h"

// Those of friends, letters, chat and teams.
namespace ItemId {
inline constexpr int32_t TeamPoints = 25, MonthlyPoints = 26;
}

namespace ParamId {
inline constexpr int32_t GiftsADay = 103, MostApplicants = 104, MostFriends = 105;
inline constexpr int32_t ChatPause = 90, RecruitingPause = 180, ChatLines = 178;  // seconds, seconds, in a conversation
inline constexpr int32_t DaysOfAbsence = 201, PriceOfLeaving = 203;               // of a team
}  // namespace ParamId

// Kinds of letters: rows of EmailDataConfig.
namespace LetterId {
inline constexpr uint32_t Welcome = 1, SeasonOfRoyale = 2, WeekOfArena = 4, Earned = 5, FullBag = 6, BoughtBack = 7;
inline constexpr uint32_t PlaceInSprint = 10, WeekOfRoyale = 14, WeekOfIsland = 15, RemovedFromTeam = 16;
inline constexpr uint32_t WeekOfBoss = 18, Milestones = 19;
}  // namespace LetterId

// What notices tell: numbers of their texts.
namespace ChatNotice {
inline constexpr uint32_t Bought = 249, Joined = 250, Summoned = 251, Gave = 252, TeamInvites = 253, Left = 334;
inline constexpr uint32_t HelpAsked = 256, HelpLent = 257, HelpThanks = 260;
}  // namespace ChatNotice

namespace TextId {
inline constexpr int32_t Room = 5, Online = 214, HoursAgo = 215, DaysAgo = 216, JustLeft = 270;
inline constexpr int32_t Talk = 265, AddFriend = 266, RemoveMember = 229, RemoveCaptain = 230;
inline constexpr int32_t JoinTeam = 223, HasApplied = 237, FoundIt = 238, TeamIsFounded = 239, TeamIsGone = 242;
inline constexpr int32_t TeamIsFull = 243, TeamNeedsName = 324, FirstTeamRule = 326, LastTeamRule = 330;
inline constexpr int32_t RemoveMemberQuestion = 245, LeaveTeamQuestion = 246, RemoveCaptainQuestion = 247;
}  // namespace TextId
