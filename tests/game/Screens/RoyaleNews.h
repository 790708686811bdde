/*
 * Makes up the news of a royale match for tests that have no match on a server. Room builds a
 * battle of four teams of two with fixed players, lives and bosses, and Tell packs a message into
 * a frame and hands it to the game's receiving side. Tests count on the fixed numbers, so a change
 * here changes what they expect.
 */
#pragma once

#include <cstring>

#include "game/Account/State/LoginState.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Basics/Net/NetBytesReceiveManager.h"
#include "game/Tables/Messages/ChickBattleRoom.h"
#include "game/Tables/Messages/ChickenBoss.h"
#include "game/Tables/Messages/ChickenPlayerInfo.h"
#include "game/Tables/Messages/ChickTeam.h"
#include "game/Tables/Messages/CommonPlayerInfo.h"
#include "game/Tables/Messages/Descriptor.h"

// A match of the battle royale as the server would tell it, for tests that need no server for it. The player stands in
// the second team; his mate is 11, and the others have the numbers up to 17.
struct RoyaleNews {
    static constexpr uint32_t BossLife = 200'000;
    static constexpr uint64_t Mate = 11, Rival = 12;

    static std::shared_ptr<Msg::ChickBattleRoom> Room(uint32_t wave, int64_t seconds = 60) {
        auto room = std::make_shared<Msg::ChickBattleRoom>();
        room->SetState(5);
        room->SetRoomId(1);
        room->SetIsNewWave(true);
        room->SetWave(wave);
        room->SetWaveBossId(wave);
        room->SetMapId(1);
        room->SetBossLv(5);
        // SecondsUntil(0) is the present time with a minus, so the difference is the moment when
        // the wave ends. At time 1000, 60 s give 60 + 1000 = 1060.
        room->SetTime(static_cast<uint64_t>(seconds - VK_UI::ServerTime::SecondsUntil(0)));
        constexpr const char* names[] = {"Maren", "Bertil", "Oda", "Jorun", "Falk", "Sunniva", "Ivo", "Tilde"};
        constexpr uint32_t heroes[] = {10002, 10003, 10001, 10002, 10003, 10001, 10002, 10003};
        constexpr uint32_t heads[] = {100001, 100002, 100003};
        const uint64_t roles[] = {Rival, 13, VK_UI::OwnRole(), Mate, 14, 15, 16, 17};
        for (uint32_t i = 0; i < 8; ++i) {
            // Each even index opens a team, so 2 and 3, the player and his mate, form the second
            // one.
            if (i % 2 == 0) room->TeamInfos().push_back(std::make_shared<Msg::ChickTeam>());
            auto& team = *room->TeamInfos().back();
            const auto& player = team.PlayerInfos().emplace_back(std::make_shared<Msg::ChickenPlayerInfo>());
            player->SetPlayerInfo(std::make_shared<Msg::CommonPlayerInfo>());
            player->PlayerInfo()->SetRoleId(roles[i]);
            player->PlayerInfo()->SetName(names[i]);
            player->PlayerInfo()->SetIcon(heads[i % 3]);
            player->PlayerInfo()->SetFrame(120000);
            player->SetHeroId(heroes[i]);
            // The lives fall from 1000 to 1000 - 90 * 7 = 370. Number 5 has fallen and has a live
            // time instead, so that screens have such a player to show.
            player->SetCurHp(i == 5 ? 0 : static_cast<int32_t>(1000 - 90 * i));
            player->SetLiveTime(i == 5 ? 47 : 0);
            player->SetMaxHp(1000);
            player->SetRank(1 + i % 4);
            player->SoldierId() = {20001, 20002};
            player->SelectEventIds() = {3, 2, 11, 1};
            // The second player of a team brings its boss, so each team gets one. Their lives are
            // 185'000, 155'000, 125'000 and 95'000.
            if (i % 2 == 0) continue;
            const auto& boss = team.BossHpInfos().emplace_back(std::make_shared<Msg::ChickenBoss>());
            boss->SetWave(wave);
            boss->SetBossHp(BossLife - i * 15'000);
            boss->SetBossMaxHp(BossLife);
        }
        return room;
    }

    // Comes from the server.
    static void Tell(const Msg::Message& message) {
        // The same form of frame that a server's message has: the number in the first two of ten
        // bytes, then the content. The game takes it from the manager, so tests wait for the
        // effect.
        const auto id = static_cast<uint16_t>(message.Descriptor().Id);
        Varnok::NetBytes frame(10);
        std::memcpy(frame.data(), &id, sizeof id);
        message.WriteTo(frame);
        Varnok::NetBytesReceiveManager::AddNetBytes(std::move(frame));
    }
};
