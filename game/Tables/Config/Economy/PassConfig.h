#pragma once

#include "game/Tables/Config/DataConfig.h"

// A level of the battle pass.
class PassConfig : public SerializationConfigBase {
public:
    using Table = class PassDataConfig;

    int32_t level = 0;
    IntMap juniorItem, seniorItem;  // for everyone, and for buyers
    IntMap levelExp;                // the item that counts, and how many of it make a level
    int32_t season = 0;

    static std::vector<const PassConfig*> GetSeason(int32_t season);

    static const Engine::FieldTable& Fields();
};
class PassDataConfig : public DataConfigSerializationBase<PassConfig> {};

class PassSeasonConfig : public SerializationConfigBase {
public:
    using Table = class PassSeasonDataConfig;

    Engine::OrderedMap<uint64_t, uint64_t> lastTime;  // start -> end; it comes again each year
    int32_t level = 0;                                // the highest
    IntMap showItem;
    int32_t showCharacter = 0, showTitle = 0, showFrame = 0;

    // The season that runs at a time, as messages give it; null between two.
    static const PassSeasonConfig* At(uint64_t timeStamp);
    // Its start and end then; of a season that doesn't run, those of the first one.
    std::pair<uint64_t, uint64_t> TimesAt(uint64_t timeStamp) const;

    static const Engine::FieldTable& Fields();
};
class PassSeasonDataConfig : public DataConfigSerializationBase<PassSeasonConfig> {};

// A season of the battle royale.
class SeasonConfig : public SerializationConfigBase {
public:
    using Table = class SeasonDataConfig;

    std::string start, ending;

    static const Engine::FieldTable& Fields();
};
class SeasonDataConfig : public DataConfigSerializationBase<SeasonConfig> {};

namespace VK_UI {
// The soldiers that were introduced with an event; the values are their ids.
ENGINE_ENUM(ENewSoldierType, int32_t, eTianZao = 23027, eYaSheWang = 23025, eABaoLuo = 23023)
}  // namespace VK_UI

// Signing in while a new soldier is introduced.
class SignRewardConfig : public SerializationConfigBase {
public:
    using Table = class SignRewardDataConfig;

    VK_UI::ENewSoldierType type = {};
    int32_t days = 0;
    IntMap reward;

    static const Engine::FieldTable& Fields();
};
class SignRewardDataConfig : public DataConfigSerializationBase<SignRewardConfig> {};

// Signing in during the first eight days.
class EightSignConfig : public SerializationConfigBase {
public:
    using Table = class EightSignDataConfig;

    int32_t day = 0;
    IntMap item;

    static const EightSignConfig* Get(int32_t id) { return DataConfig::GetConfig<EightSignConfig>(id); }
    static const std::vector<std::shared_ptr<const EightSignConfig>>& GetAll();
    // Of the last entry, or of the first.
    int32_t GetItemId(bool blast) const;
    int32_t GetItemCount(bool blast) const;

    static const Engine::FieldTable& Fields();
};
class EightSignDataConfig : public DataConfigSerializationBase<EightSignConfig> {};
