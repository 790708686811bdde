// Whom the player leads into battle.
#include "game/DuveDez/Config/Texts/ParamConfig.h"
#include "game/DuveDez/Msg/C2SChangeLineup.h"
#include "game/DuveDez/Msg/C2SSelectLineup.h"
#include "game/DuveDez/Msg/Role.h"
#include "game/DuveDez/Msg/S2CChangeLineup.h"
#include "game/DuveDez/Msg/S2CGetSoldiers.h"
#include "game/DuveDez/Msg/S2CLoginInfo.h"
#include "game/DuveDez/Msg/S2CSelectLineup.h"
#include "server/Answer.h"
#include "server/Errors.h"

namespace Server {
namespace {

// The same line-up on each page: the player's hero, and a soldier in each group.
void FirstLineups(Player& player, Msg::LineupInfo& lineups) {
    constexpr size_t groups = 5, places = 3, rarePlace = 2;
    const auto& soldiers = player.State<Msg::S2CGetSoldiers>().Soldiers();
    lineups.SetLv(std::make_shared<Msg::LineupLvInfo>());
    lineups.Lv()->Lv().assign(groups, 1);
    constexpr int32_t pages = 182;
    for (int32_t page = 1; page <= std::max(ParamConfig::GetInt(pages), 1); ++page) {
        auto lineup = std::make_shared<Msg::LineupBaseInfo>();
        lineup->SetLineupId(static_cast<uint32_t>(page));
        lineup->SetHeroId(player.Role().HeroId());
        for (size_t group = 0; group < groups; ++group) {
            auto row = std::make_shared<Msg::LineupRowInfo>();
            row->SoldierIds().resize(places);
            if (group < soldiers.size()) row->SoldierIds()[rarePlace] = soldiers[group]->Id();
            lineup->SoldierIds().push_back(row);
        }
        lineups.LineupInfos().push_back(lineup);
    }
}

void FirstChoice(Player&, Msg::S2CLoginInfo& info) {
    info.SetCurLineupId(1);
}

void ChangeLineup(Player& player, const Msg::C2SChangeLineup& request, Msg::S2CChangeLineup& reply) {
    auto& lineups = player.State<Msg::S2CLoginInfo>().LineupInfo()->LineupInfos();
    const auto found = std::find_if(lineups.begin(), lineups.end(), [&](const auto& lineup) {
        return request.Info() && lineup->LineupId() == request.Info()->LineupId();
    });
    if (found == lineups.end()) throw Refusal{InvalidRequest};
    *found = request.Info();
    reply.SetInfo(request.Info());
}

void SelectLineup(Player& player, const Msg::C2SSelectLineup& request, Msg::S2CSelectLineup& reply) {
    player.State<Msg::S2CLoginInfo>().SetCurLineupId(request.LineupId());
    reply.SetLineupId(request.LineupId());
}

const Beginning s_lineups(&Msg::S2CLoginInfo::LineupInfo, &Msg::S2CLoginInfo::SetLineupInfo, FirstLineups);
const Beginning s_choice(FirstChoice);
const Answer s_answers[] = {Answer(ChangeLineup), Answer(SelectLineup)};

}  // namespace
}  // namespace Server
