#pragma once

#include "game/DuveDez/Config/DataConfig.h"

class AuctionConfig : public SerializationConfigBase {
public:
    using Table = class AuctionDataConfig;

    std::string item;        // "kind:item:count"
    std::string add;         // the step of bids: "50", or "item:count,..."
    int32_t buy = 0;         // price of buying at once, in percent of the bid; 0 for never
    int32_t coin = 0;        // currency
    int32_t rank = 0;        // a Rank
    int32_t playerItem = 0;  // 1 when players may offer it
    int32_t low = 0, high = 0;
    int32_t seller = 0;

    std::vector<int32_t> itemData() const;
    int32_t GetMapKey() const;
    int32_t GetMapValue() const;

    // Among what players may offer: the first of a rank, and the one with that item.
    static const AuctionConfig* FindDataByType(Rank Type);
    static const AuctionConfig* FindDataByType(int32_t id);
    // Those of the items that players may offer.
    static IntMap GetCanSellItem(const IntMap& items);

    static const Engine::FieldTable& Fields();
};
class AuctionDataConfig : public DataConfigSerializationBase<AuctionConfig> {};
