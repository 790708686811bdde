#pragma once

#include "game/Tables/Config/Limits.h"

namespace Server {

// What the server refuses with. The client's error table has a text for each.
enum ErrorId : uint32_t {
    EnoughGifts = 135,
    NoFriend = 136,
    Outbid = Refused::Outbid,
    OffersFull = 183,
    Leads = 184,  // the bid is the highest already
    LotIsOver = 185,
    TeamFull = 243,
    NoSuchTeam = 249,
    NotCaptain = 256,
    NotEnough = 1001,
    NameTaken = 1002,
    LevelTooLow = 1003,
    TakenAlready = 1004,
    WrongPassword = 1006,
    NoSuchPlayer = 1007,
    InvalidRequest = 1008,
    NotAnswered = 1009,  // the server doesn't know this request yet
    NotLoggedIn = Refused::NotLoggedIn,
    WrongTarget = 1011,  // he has fallen, or the event isn't for him
    ClosedNow = 1012,
    NotReady = 1013,  // his partner in the battle royale is away
    BagFull = 1014,
    HelpedAlready = Refused::HelpedAlready,
    NothingElse = 1017,  // whom he wants exchanged is all there is
};

}  // namespace Server
