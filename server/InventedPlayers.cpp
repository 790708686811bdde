#include "server/InventedPlayers.h"

#include "game/Tables/Config/TableClass.h"
#include "game/Tables/Config/Texts/TextConfig.h"
#include "game/Tables/Messages/KeptLanguage.h"
#include "game/Tables/Messages/Role.h"
#include "game/Tables/Messages/S2CGetBarrierInfo.h"
#include "game/Tables/Messages/S2CGetResourceBarrierInfo.h"
#include "game/Tables/Messages/S2CGetRole.h"
#include "server/Answer.h"
#include "server/Society.h"

CONFIG_FIELDS(InventedPlayerConfig, SerializationConfigBase, head, frame, titleId, hero, soldiers, city, story,
              resourceLevel, away)
CONFIG_TABLE(InventedPlayerDataConfig, "虚构玩家")

namespace Server {

void Enliven(Player& player, const InventedPlayerConfig& row) {
    auto role = std::make_shared<Msg::Role>();
    role->SetId(player.RoleId());
    role->SetHeroId(static_cast<uint32_t>(row.hero));
    role->SetBgId(role->HeroId());
    role->SetName(player.Others().InventedText(row.Name));
    role->SetMainLevel(static_cast<uint32_t>(row.city));
    role->SetTalent(std::make_shared<Msg::TalentInfo>());
    role->SetHeadIcon(static_cast<uint32_t>(row.head));
    role->SetFrame(static_cast<uint32_t>(row.frame));
    role->SetTitle(static_cast<uint32_t>(row.titleId));
    player.State<Msg::S2CGetRole>().SetRoleInfo(role);
}

std::string Society::InventedText(const std::string& key) {
    const TextConfig* text = DataConfig::Get<TextDataConfig>().FindByName(key);
    // Not by Common: nothing is due because of a name.
    const uint32_t language = Of(m_accounts.Common()).State<Msg::KeptLanguage>().Number();
    return text ? text->In(static_cast<int32_t>(language)) : key;
}

namespace {

void ChooseLanguage(Player&, Msg::KeptLanguage& language) {
    language.SetNumber(FirstLanguage);
}
const Beginning s_language(ChooseLanguage);

void FirstStory(Player& player, Msg::S2CGetBarrierInfo& story) {
    if (player.Invented()) story.SetMaxAdoptBarrierId(static_cast<uint32_t>(player.Invented()->story));
}
void FirstResourceLevels(Player& player, Msg::S2CGetResourceBarrierInfo& levels) {
    if (player.Invented()) levels.SetMaxConfigId(static_cast<uint32_t>(player.Invented()->resourceLevel));
}
const Beginning s_firstLevels[] = {Beginning(FirstStory), Beginning(FirstResourceLevels)};

}  // namespace
}  // namespace Server
