#pragma once

#include "engine/Core/Task.h"
#include "game/Framework/Data/Lifetime.h"
#include "game/Framework/Triggers/TriggerBus.h"
#include "game/Tables/Messages/AuctionItem.h"
#include "game/Tables/Messages/S2CGetAuctionHistory.h"
#include "game/Tables/Messages/S2CGetAuctionInfo.h"

namespace VK_UI {

inline constexpr AI::Event<> AuctionNews{"UpdateAuctionRed"};             // of what the player has bought and sold
inline constexpr AI::Event<> AuctionPageChanged{"AUCTION_PAGE_CHANGED"};  // somebody has bid on what it shows

inline constexpr AI::Event<> AuctionPageOld{"AUCTION_PAGE_OLD"};  // it has to be asked for again

// What the auction house knows even while its screen is closed.
struct AuctionUIFormState {
    // The numbers are those of the server. The first eight are parts of equipment.
    ENGINE_NESTED_ENUM(DataType, int32_t, eWuQi = 0, eJieZhi = 1, eShouTao = 2, eMaoZi = 3, eYiFu = 4, eYaoDai = 5,
                       eKuZi = 6, eXieZi = 7, GuanZhu = 8, XiTong = 9, SanBeiKa = 10, TiaoZhanJuan = 11, ShuiJing = 12,
                       JiShou = 13, YiZhuanQiPai = 14, JiaoYiJiLu = 15, First = 16)
    ENGINE_NESTED_ENUM(RecordType, int32_t, eMy = 1, eSell = 2, eHistory = 3)

    static inline std::shared_ptr<Msg::S2CGetAuctionInfo>& mAuctionData = PerSession();  // the page that shows
    static inline std::shared_ptr<Msg::S2CGetAuctionHistory>& mAuctionHistoryData = PerSession();  // the last one told
    static inline std::vector<std::shared_ptr<Msg::AuctionItem>>& mMyHistoryData = PerSession();
    static inline std::vector<std::shared_ptr<Msg::AuctionItem>>& mSellHistoryData = PerSession();

    static bool IsMyID(uint64_t role);
    static uint64_t NextSaturday();  // when it begins, as messages give times
    static bool IsSaturday();        // the day of the special auction, whichever it is
    // The goods that the player has won, or what his own have brought.
    static bool CanTake(const Msg::AuctionItem& item, RecordType type);
    static bool RecordsWait(RecordType type);
    static bool RewardWaits();  // for taking part in the special auction

    static void Keep(const std::shared_ptr<Msg::S2CGetAuctionHistory>& history);
    static Engine::FreeTask<bool> GetHisData(RecordType type);  // asks the server for the records
};

}  // namespace VK_UI
