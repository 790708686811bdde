#pragma once

#include "engine/Core/Enum.h"
#include "engine/Core/Format.h"

// The kinds of actors that peers know by number. Battle units use other numbers.
ENGINE_ENUM(UNIT_TYPE, int32_t, Actor_Login = 100, Actor_DB = 101, Actor_WebLogin = 103, Actor_DBWorker = 104,
            Actor_ToolWorker = 105, Actor_TransferNode = 121, Actor_TypeManager = 122, Actor_ManagerTool = 1000,
            Actor_Account = 1001, Actor_GameServer = 1002, Actor_Player = 1003, Actor_Client = 1004,
            Actor_LoginClient = 1004, Actor_AccountCenter = 1005, Actor_GameCenter = 1006, Actor_DataActor = 1007,
            Actor_VideoFile = 1008, Actor_GoodsLogic = 2000, Actor_Logic = 2001, Actor_HttpWeb = 2002,
            Actor_Roter = 2003, Actor_TaskServer = 2004, Actor_ServerTastClone = -3000, Actor_ClientClone = -4000)

// The identity of an actor: its number and its type, of which 16 bits count. Messages carry both in one number.
struct UnitID {
    static constexpr uint8_t msIDBit = 32;

    int32_t id = 0;
    int32_t type = 0;

    UnitID() = default;
    UnitID(int32_t ntype, uint64_t uid) : id(static_cast<int32_t>(uid)), type(static_cast<int16_t>(ntype)) {}
    UnitID(UNIT_TYPE eType, uint64_t uid) : UnitID(static_cast<int32_t>(eType), uid) {}
    explicit UnitID(uint64_t uValue) : UnitID(static_cast<int32_t>(uValue >> msIDBit), uValue) {}

    uint64_t value() const { return uint64_t(static_cast<uint16_t>(type)) << msIDBit | static_cast<uint32_t>(id); }
    operator uint64_t() const { return value(); }
    friend bool operator==(const UnitID& a, const UnitID& b) { return a.value() == b.value(); }
    static int32_t Compare(const UnitID& a, const UnitID& b) {
        return (a.value() > b.value()) - (a.value() < b.value());
    }

    std::string dump() const { return Engine::Format("[t: {0}, id: {1}]", type, id); }
    friend std::string ToText(const UnitID& unit) { return unit.dump(); }
};
