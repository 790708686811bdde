#pragma once

#include "game/Tables/Config/DataConfig.h"

namespace ItemId {
inline constexpr int32_t AuctionNote = 16;  // with which most offers are paid
}
namespace ParamId {
inline constexpr int32_t MostOffers = 139, AuctionTax = 141, AuctionDay = 146, AuctionReward = 149;
}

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

    static constexpr uint32_t Special = 7;  // what the special auction offers, on its day alone

    // How offers are raised.
    enum Raise : int32_t { Never = 0, InSteps = 2 };  // any other: by a share of the first price
    // What buying at once costs; 0 when that isn't possible.
    int32_t BuyOutPrice(int32_t startPrice) const;
    // The lowest offer that takes the lead. `highest` is 0 before the first one.
    int32_t NextOffer(int32_t startPrice, int32_t highest) const;
    // Between which prices players offer it; `level` counts for mythic equipment. Notes of the house cost gold
    // diamonds: their prices follow the house's own.
    std::pair<int32_t, int32_t> PriceRange(int32_t level = 0) const;
    static int32_t NotePrice();  // that of the house, for a lot of them

    std::vector<int32_t> itemData() const;
    int32_t GoodsId() const;  // 0 for any equipment of its rank
    int32_t LotSize() const;
    int32_t GetMapKey() const;
    int32_t GetMapValue() const;

    // Among what players may offer: the first of a rank, and the one with that item.
    static const AuctionConfig* FindDataByType(Rank Type);
    static const AuctionConfig* FindDataByType(int32_t id);
    // Whether players may offer a piece with these effects: not the common ones, nor heirlooms.
    static bool IsForSale(int32_t equipment, const std::vector<int32_t>& effects);
    // Those of the items that players may offer.
    static IntMap GetCanSellItem(const IntMap& items);

    static const Engine::FieldTable& Fields();
};
// What the house keeps of a sale. Talents of the seller lower its share.
class AuctionTax {
public:
    explicit AuctionTax(const std::vector<uint32_t>& talents);
    float Percent() const;
    int32_t Of(int32_t price) const;

private:
    int32_t m_percent, m_share = 100;  // the usual rate, and how many percent of it the seller pays
};

class AuctionDataConfig : public DataConfigSerializationBase<AuctionConfig> {};
