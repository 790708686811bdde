#pragma once

#include <atomic>

#include "game/Tables/Config/DataConfig.h"
#include "server/Player.h"

// Somebody whom nobody plays, so that a player who is alone on his machine meets others. He does what a feature asks
// of him and nothing by himself.
class InventedPlayerConfig : public SerializationConfigBase {  // Name is the key of his name
public:
    using Table = class InventedPlayerDataConfig;

    int32_t head = 0, frame = 0, titleId = 0;
    int32_t hero = 0;
    IntMap soldiers;            // with their stars
    int32_t city = 1;           // its level, and that of each row of his line-up
    int32_t story = 0;          // the last level that he has passed
    int32_t resourceLevel = 0;  // likewise
    int32_t away = 0;           // for how many minutes; 0: he is here

    static const Engine::FieldTable& Fields();
};
class InventedPlayerDataConfig : public DataConfigSerializationBase<InventedPlayerConfig> {};

namespace Server {

// In which they get their names once the server first runs: 0 Chinese, 1 English. The names stay.
inline std::atomic<uint32_t> FirstLanguage = 0;

// Makes him as the table says now.
void Enliven(Player& player, const InventedPlayerConfig& row);

}  // namespace Server
