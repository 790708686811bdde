/*
 * Picks what a scripted level-up offers, by looking up the current map and a running count of
 * level-ups in a fixed table. Next moves that count on, so a second call for the same level-up
 * would take the following row. A level-up without a row gets an empty lesson.
 */
#include "game/Screens/Guides/LevelLessons.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Data/RookieGuideData.h"
#include "game/Battle/InGamingData.h"
#include "game/Tables/Config/Units/SoldierConfig.h"

namespace VK_UI {

namespace {

struct Offer {
    CardType Type;
    int32_t Id, Soldier = 0;
};
struct Row {
    int32_t Map, LevelUp;  // the first one is 0
    int32_t Hint = 0;
    std::vector<Offer> Cards = {};
};

const std::vector<Row>& Rows() {
    using enum CardType;
    // The last row has a hint but no cards, so the usual draw stays.
    static const std::vector<Row> rows = {
        {1, 0, 1, {{Soldier, 20002}, {Soldier, 20001}, {Soldier, 20007}}},
        {1, 6, 7, {{Soldier, 23001}, {Soldier, 20001}, {Soldier, 20007}}},
        {11, 0, 8, {{Soldier, 20001}, {Soldier, 20002}, {Soldier, 20006}}},
        {11, 1, 9, {{Soldier, 20006}, {SoldierEnhancement, 200012, 20001}, {Soldier, 20002}}},
        {999, 0, 10},
    };
    return rows;
}

}  // namespace

LevelLesson LevelLesson::Next() {
    constexpr int32_t First = 1;  // it teaches only who hasn't won it yet
    const int32_t map = VK_Base::InGamingData::currentMapId;
    // Leaves before the count moves.
    if (map == First && VK_Base::Data::AccountInfo::GetInstance().accountCurrentMapId != First) return {};
    // Counts even without a matching row. On map 11 a count of 1 finds hint 9 and becomes 2.
    const int32_t levelUp = VK_Base::RookieGuideData::LevelUpRookieGuideNum++;
    const auto row =
        std::ranges::find_if(Rows(), [=](const Row& one) { return one.Map == map && one.LevelUp == levelUp; });
    if (row == Rows().end()) return {};
    LevelLesson lesson{row->Hint, {}};
    for (const auto& [type, id, soldier] : row->Cards)
        lesson.Cards.push_back(std::make_shared<LevelCard>(type, id, 100, soldier));
    return lesson;
}

}  // namespace VK_UI
