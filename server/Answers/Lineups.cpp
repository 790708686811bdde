// Whom the player leads into battle.
#include <set>

#include "game/Tables/Config/Growth/AttributeConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/C2SChangeLineup.h"
#include "game/Tables/Messages/C2SLineupLvUp.h"
#include "game/Tables/Messages/C2SSelectLineup.h"
#include "game/Tables/Messages/Role.h"
#include "game/Tables/Messages/S2CChangeLineup.h"
#include "game/Tables/Messages/S2CGetHeroes.h"
#include "game/Tables/Messages/S2CGetSoldiers.h"
#include "game/Tables/Messages/S2CLineupLvUp.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "game/Tables/Messages/S2CSelectLineup.h"
#include "server/Answer.h"
#include "server/Errors.h"
#include "server/Gear.h"
#include "server/Tasks.h"
#include "server/Units.h"

namespace Server {
namespace {

// Sets up the player's first line-ups, lets him change and choose pages and raise the levels of
// the groups, and works out his power from the chosen page. The pages, the chosen number and the
// levels lie in the login info; a level belongs to a group and holds for that group on each page.
// Requests and Player::Lineup reach a page through FindPage, which refuses unknown numbers. The
// order of Places ties the rest together: a place takes only soldiers of its rank, and Power
// weighs soldiers by the same order.
constexpr Rank Places[] = {Rank::Legend, Rank::Epic, Rank::Rare};  // of each group

// A soldier without a row gets Rank::Default, which isn't among Places, so he fits nowhere.
Rank RankOf(uint32_t soldier) {
    const auto* row = SoldierConfig::Get(static_cast<int32_t>(soldier));
    return row ? row->rank : Rank::Default;
}

// The same line-up on each page: the player's hero, and a rare soldier in each group; legends in the first ones. The
// other places are his to fill. Invented players have filled theirs.
void FirstLineups(Player& player, Msg::LineupInfo& lineups) {
    constexpr size_t groups = 5;
    const auto& soldiers = player.State<Msg::S2CGetSoldiers>().Soldiers();
    lineups.SetLv(std::make_shared<Msg::LineupLvInfo>());
    lineups.Lv()->Lv().assign(groups, player.IsInvented() ? player.Role().MainLevel() : 1);
    // At least one page is made whatever the parameter says, because FirstChoice selects page 1.
    for (int32_t page = 1; page <= std::max(ParamConfig::GetInt(ParamId::LineUps), 1); ++page) {
        auto lineup = std::make_shared<Msg::LineupBaseInfo>();
        lineup->SetLineupId(static_cast<uint32_t>(page));
        lineup->SetHeroId(player.Role().HeroId());
        for (size_t group = 0; group < groups; ++group) {
            lineup->SoldierIds().push_back(std::make_shared<Msg::LineupRowInfo>());
            // The new places are 0, which means empty in ChangeLineup too.
            lineup->SoldierIds().back()->SoldierIds().resize(std::size(Places));
        }
        for (const Rank rank : Places) {
            if (rank == Rank::Epic && !player.IsInvented()) continue;
            const auto place = static_cast<size_t>(std::ranges::find(Places, rank) - Places);
            // Soldiers of a rank fill the groups in the order in which the player owns them: two
            // legends go to the first two groups, and a sixth one finds no group left.
            size_t group = 0;
            for (const auto& soldier : soldiers)
                if (RankOf(soldier->Id()) == rank && group < groups)
                    lineup->SoldierIds()[group++]->SoldierIds()[place] = soldier->Id();
        }
        lineups.LineupInfos().push_back(lineup);
    }
}

void FirstChoice(Player&, Msg::S2CLoginInfo& info) {
    info.SetCurLineupId(1);
}

// Returns the position in the list, so that ChangeLineup can put another page there. It throws
// rather than return the end, so callers may use the result at once.
auto FindPage(Player& player, uint32_t page) {
    auto& lineups = player.State<Msg::S2CLoginInfo>().LineupInfo()->LineupInfos();
    const auto found = std::ranges::find_if(lineups, [&](const auto& lineup) { return lineup->LineupId() == page; });
    if (found == lineups.end()) throw Refusal{InvalidRequest};
    return found;
}

void ChangeLineup(Player& player, const Msg::C2SChangeLineup& request, Msg::S2CChangeLineup& reply) {
    const auto& wanted = request.Info();
    if (!wanted) throw Refusal{InvalidRequest};
    const auto page = FindPage(player, wanted->LineupId());
    // The page must keep its number of groups, since the levels are counted by the same index.
    if (!Owns(player.State<Msg::S2CGetHeroes>().Heroes(), wanted->HeroId())
        || wanted->SoldierIds().size() != (*page)->SoldierIds().size())
        throw Refusal{InvalidRequest};
    // Shared by the groups, so a soldier can stand only once on the whole page. The page is
    // replaced only after the last check, and a refusal leaves the old one in place.
    std::set<uint32_t> placed;
    for (const auto& group : wanted->SoldierIds()) {
        const auto& soldiers = group->SoldierIds();
        if (soldiers.size() != std::size(Places)) throw Refusal{InvalidRequest};
        for (size_t place = 0; place < soldiers.size(); ++place) {
            // An empty place is allowed and skips the checks of rank, duplicates and ownership.
            if (!soldiers[place]) continue;
            if (RankOf(soldiers[place]) != Places[place] || !placed.insert(soldiers[place]).second
                || !Owns(player.State<Msg::S2CGetSoldiers>().Soldiers(), soldiers[place]))
                throw Refusal{InvalidRequest};
        }
    }
    *page = wanted;
    reply.SetInfo(wanted);
}

void SelectLineup(Player& player, const Msg::C2SSelectLineup& request, Msg::S2CSelectLineup& reply) {
    // Called only for its refusal. It keeps CurLineupId on an existing page, which Player::Lineup
    // needs.
    FindPage(player, request.LineupId());
    player.State<Msg::S2CLoginInfo>().SetCurLineupId(request.LineupId());
    reply.SetLineupId(request.LineupId());
}

// The city has to be as high as the new level.
void Rise(Player& player, uint32_t& level) {
    const auto* next = DataConfig::GetConfig<AttributeFormationConfig>(static_cast<int32_t>(level) + 1, false);
    // Without a next row the level is the highest. In a city of level 5 a group may rise from 4 to
    // 5 but not from 5 to 6.
    if (!next || player.Role().MainLevel() <= level) throw Refusal{LevelTooLow};
    // Comes before the increase: if the goods are missing, the refusal leaves the level as it was.
    UseUp(player, next->item);
    ++level;
}

void LineupLvUp(Player& player, const Msg::C2SLineupLvUp& request, Msg::S2CLineupLvUp& reply) {
    auto& levels = player.State<Msg::S2CLoginInfo>().LineupInfo()->Lv()->Lv();
    // The index has to be valid even when the request raises the groups together and doesn't use
    // it.
    if (request.Index() >= levels.size()) throw Refusal{InvalidRequest};
    if (request.IsOneKey()) {
        // The lowest first, as long as the player can pay. Only when nothing rises is there a reason to tell.
        for (bool any = false;; any = true) {
            try {
                // Of equal levels the first one rises. In a city of level 3 with enough goods, 3 1
                // 2 becomes 3 2 2, then 3 3 2, then 3 3 3; the next attempt is refused and ends
                // the loop.
                Rise(player, *std::ranges::min_element(levels));
            } catch (const Refusal&) {
                if (!any) throw;
                break;
            }
        }
    } else {
        Rise(player, levels[request.Index()]);
    }
    reply.Lv() = levels;
}

// The line-ups are a part of the login info, hence the getter and setter; FirstChoice fills a
// field of the message itself.
const Beginning s_lineups(&Msg::S2CLoginInfo::LineupInfo, &Msg::S2CLoginInfo::SetLineupInfo, FirstLineups);
const Beginning s_choice(FirstChoice);
const Answer s_lineupsAnswers[] = {Answer(ChangeLineup), Answer(SelectLineup), Answer(LineupLvUp)};

}  // namespace

// The reference is to the stored page, so don't keep it across a ChangeLineup, which puts another
// object there.
const Msg::LineupBaseInfo& Player::Lineup() {
    return **FindPage(*this, State<Msg::S2CLoginInfo>().CurLineupId());
}

// Stars count most, for rarer soldiers more; the levels of the groups raise it all.
uint32_t Player::Power() {
    // A legend with 2 stars in a group of level 3 adds 300 * (10 + 2 + 3) / 10 = 450 to the base
    // of 500. Multiplying before dividing keeps the fractions that whole numbers would lose.
    constexpr uint32_t base = 500, worth[] = {300, 200, 100}, step = 10;
    const auto& soldiers = State<Msg::S2CGetSoldiers>().Soldiers();
    const auto& levels = State<Msg::S2CLoginInfo>().LineupInfo()->Lv()->Lv();
    const auto& groups = Lineup().SoldierIds();
    uint32_t power = base;
    for (size_t group = 0; group < groups.size(); ++group)
        for (size_t place = 0; place < groups[group]->SoldierIds().size(); ++place)
            for (const auto& soldier : soldiers)
                if (soldier->Id() == groups[group]->SoldierIds()[place])
                    power += worth[place] * (step + soldier->Star() + levels[group]) / step;
    return power;
}

}  // namespace Server
