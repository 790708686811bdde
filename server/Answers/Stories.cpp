// What choices in stories bring.
#include "engine/Core/Numbers.h"
#include "game/Tables/Config/Texts/StoryConfig.h"
#include "game/Tables/Messages/C2STakeStoryReward.h"
#include "game/Tables/Messages/Item.h"
#include "server/Answer.h"
#include "server/Errors.h"
#include "server/Gear.h"

namespace Server {
namespace {

// An option is "…:label:item:count:…". The choices come in the order of their rows, so the last one tells which have
// been paid: a player who loses a level sees its story again.
void TakeStoryReward(Player& player, const Msg::C2STakeStoryReward& request, Msg::S2CTakeStoryReward& reply) {
    const StoryConfig* row = DataConfig::Get<StoryDataConfig>().Find(static_cast<int32_t>(request.ConfigId()), false);
    if (!row || request.Index() >= row->option.size()) throw Refusal{InvalidRequest};
    reply.SetConfigId(request.ConfigId());
    reply.SetIndex(request.Index());
    auto& last = player.State<Msg::S2CTakeStoryReward>();
    if (request.ConfigId() <= last.ConfigId()) return;
    last.SetConfigId(request.ConfigId());
    const auto fields = DataConfig::StringArray(row->option[request.Index()]);
    const int32_t item = fields.size() > 3 ? Engine::ParseOr0<int32_t>(fields[2]) : 0;
    if (item > 0) Give(player, {{item, Engine::ParseOr0<int32_t>(fields[3])}}, reply.Items());
}
const Answer s_answer(TakeStoryReward);

}  // namespace
}  // namespace Server
