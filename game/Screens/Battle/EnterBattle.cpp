/*
 * Fills the shared InGamingData for the coming battle and then starts it. The weights come from
 * the map and the current hero, the drops from the list handed in; BattleKind::Enter comes last,
 * so that the battle finds all of it in place.
 */
#include "game/Screens/Battle/EnterBattle.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Tools/EquipmentTools.h"
#include "game/Battle/InGamingData.h"
#include "game/Screens/Battle/BattleKind.h"
#include "game/Screens/Tools/MessageTools.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Messages/BarrierDropItem.h"

namespace VK_UI {

using VK_Base::Data::AccountInfo, VK_Base::InGamingData;

// The running number is the size of Equipments plus one: with two pieces held, the next gets 3. It
// serves both as onlyId and as the link from the boss's entry to the piece.
void LetDrop(int32_t boss, const Msg::Equipment& piece) {
    auto info = std::make_shared<VK_Base::Data::EquipmentInfo>(VKTools::GetEquipmentInfoByNetMess(piece));
    const auto number = static_cast<int32_t>(InGamingData::Equipments.size()) + 1;
    info->onlyId = static_cast<uint64_t>(number);
    InGamingData::equipDropMonster[boss].push_back({info->id, number});
    // The move comes last, since the line above still reads info->id.
    InGamingData::Equipments.push_back(std::move(info));
}

void EnterBattle(const MapDesConfig& level, MapType kind,
                 const std::vector<std::shared_ptr<Msg::BarrierDropItem>>& drops) {
    InGamingData::mapWeightUpSoldier = level.weightUpSoldier;
    InGamingData::mapWeightUpEnhancement = level.weightUpEnhancement;
    InGamingData::mapWeightUpSkill = level.weightUpSkill;
    AccountInfo& account = AccountInfo::GetInstance();
    account.LookAtHero(0);  // the heroes' screen may still lie below
    if (const auto hero = account.GetCurrentHeroAttributeDetail()) InGamingData::weightUpCard = hero->weightUpCard;

    // Drops left from an earlier battle would otherwise still hang on their bosses.
    InGamingData::equipDropMonster.clear();
    for (const auto& drop : drops)
        for (const auto& piece : drop->Equips()) LetDrop(static_cast<int32_t>(drop->BossId()), *piece);
    if (kind != MapType::Varnok) VKTools::Report("enter_barrier", {std::to_string(level.id)});
    BattleKind::Enter(kind, level.id);
}

}  // namespace VK_UI
