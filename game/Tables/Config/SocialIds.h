#pragma once

#include "game/Tables/Config/Ids.h"

// Those of friends, chat and teams.
namespace ItemId {
inline constexpr int32_t TeamPoints = 25, MonthlyPoints = 26;
}

namespace ParamId {
inline constexpr int32_t GiftsADay = 103, MostApplicants = 104, MostFriends = 105;
inline constexpr int32_t ChatPause = 90, RecruitingPause = 180, ChatLines = 178;  // seconds, seconds, in a conversation
inline constexpr int32_t DaysOfAbsence = 201, PriceOfLeaving = 203;               // of a team
}  // namespace ParamId

namespace TextId {
inline constexpr int32_t Room = 5, Online = 214, HoursAgo = 215, DaysAgo = 216, JustLeft = 270;
inline constexpr int32_t Talk = 265, AddFriend = 266, RemoveMember = 229, RemoveCaptain = 230;
inline constexpr int32_t JoinTeam = 223, HasApplied = 237, FoundIt = 238, TeamIsFounded = 239, TeamIsGone = 242;
inline constexpr int32_t TeamIsFull = 243, TeamNeedsName = 324, FirstTeamRule = 326, LastTeamRule = 330;
inline constexpr int32_t RemoveMemberQuestion = 245, LeaveTeamQuestion = 246, RemoveCaptainQuestion = 247;
}  // namespace TextId
