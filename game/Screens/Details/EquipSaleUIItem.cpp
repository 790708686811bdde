/*
 * Sells many pieces of equipment at once, chosen by rarity, level and entries. GetAllNeedSell
 * reads the toggles anew at each call. ShowPrice runs at the start and after each change of a
 * toggle, shows count and price, and keeps the ids it counted in m_counted. Sell chooses again and
 * sends only pieces that are also in m_counted, so a piece that came in after the last count isn't
 * sold unseen.
 */
#include "game/Screens/Details/EquipSaleUIItem.h"

#include "engine/Core/Text.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/AccountNews.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Tables/Config/Growth/EquipmentConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Messages/C2SSellEquip.h"

namespace VK_UI {
namespace {

using VK_Base::Data::AccountInfo;

int32_t CityLevel() {
    const auto& role = AccountInfo::GetInstance().accountRoleInfo;
    return role ? role->mainCityLevel : 0;
}

// That every class can wear a piece is no effect.
bool IsEffect(const VK_Base::Data::EquipmentEntry& entry) {
    return entry.entryId != EntryId::FitsAll;
}
// An entry without a config row doesn't count as a skill.
bool IsSkill(const VK_Base::Data::EquipmentEntry& entry) {
    const auto* effect = DataConfig::GetConfig<EquipmentEffectConfig>(entry.entryId, false);
    return IsEffect(entry) && effect && effect->type != EquipmentEffectType::eAttribute;
}

}  // namespace

ENGINE_REGISTER(EquipSaleUIItem, UIFormBase);

void EquipSaleUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    for (const Bound<Button>* button : {&m_close, &m_CloseBtn}) AddClick(*button, [this] { Close(); });
    AddClick(m_SaleBtn, [this] { return Sell(); });
    const auto words = [](const Bound<Toggle>& toggle) { return toggle->Object().GetComponentInChildren<Text>(true); };
    for (const auto& [rank, toggle] : m_Rarities) SetText(words(toggle), VKTools::GetRankNameByRank(rank));
    for (const auto& [below, toggle] : m_Levels) {
        SetText(words(toggle), below == 0 ? Language("Sale_AnyLevel")
                                          : Engine::Replace(Language(TextId::LevelsBelow), "x", std::to_string(below)));
        // At city level 20 the choice of 10 levels below shows, and that of 30 doesn't.
        SetShow(toggle, below <= CityLevel());
    }
    for (const auto& toggle : Object().GetComponentsInChildren<Toggle>(true))
        toggle->Changed.Add([this](bool) { ShowPrice(); });
    ShowPrice();
}

// The pointers lead into accountEquipmentInfos, so they must be used before that list can change;
// Sell copies the ids before it waits.
std::vector<const VK_Base::Data::EquipmentInfo*> EquipSaleUIItem::GetAllNeedSell() const {
    // The city level is the limit, lowered by the first toggle that is on and not 0: at city level
    // 30 with 10 below, pieces up to level 20 are chosen. If only the 0 is on, or none, the limit
    // stays at 30.
    int32_t level = CityLevel();
    for (const auto& [below, toggle] : m_Levels) {
        if (below == 0 || !toggle->IsOn()) continue;
        level -= below;
        break;
    }
    // A piece has to be worn by nobody, lie within the level limit, have a chosen rarity and meet
    // at least one of the entry toggles that are on.
    const auto isChosen = [&](const Piece& piece) {
        const auto* row = DataConfig::GetConfig<EquipmentConfig>(piece.id);
        // FitsAll isn't counted: a piece with three entries, one of them FitsAll, has 2 here and
        // belongs to m_Entry1Toggle.
        const auto entries = std::ranges::count_if(piece.equipmentEntrys, IsEffect);
        return row && piece.heroIds.empty() && piece.level <= level
               && std::ranges::any_of(m_Rarities,
                                      [&](const Rarity& one) { return one.Of == row->rank && one.Choice->IsOn(); })
               && ((m_Entry0Toggle->IsOn() && entries < 2) || (m_Entry1Toggle->IsOn() && entries == 2)
                   || (m_Entry2Toggle->IsOn() && entries == 3) || (m_Entry3Toggle->IsOn() && entries == 4)
                   || (m_EntrySkillToggle->IsOn() && std::ranges::none_of(piece.equipmentEntrys, IsSkill)));
    };
    std::vector<const Piece*> chosen;
    for (const Piece& piece : AccountInfo::GetInstance().accountEquipmentInfos)
        if (isChosen(piece)) chosen.push_back(&piece);
    return chosen;
}

void EquipSaleUIItem::ShowPrice() {
    int64_t price = 0;
    m_counted.clear();
    for (const Piece* piece : GetAllNeedSell()) {
        // Ids are kept rather than pointers, as the list may change before the player sells.
        m_counted.push_back(piece->onlyId);
        // The row exists, since GetAllNeedSell leaves out pieces without one.
        const auto [item, count] = DataConfig::GetConfig<EquipmentConfig>(piece->id)->PriceAt(piece->level);
        if (item == ItemId::Copper) price += count;
    }
    SetText(m_count, Engine::Format(Language("Sale_Count"), m_counted.size()));
    SetText(m_price, std::to_string(price));
}

Engine::Task<> EquipSaleUIItem::Sell() {
    Msg::C2SSellEquip request;
    // He may have put some on meanwhile.
    for (const Piece* piece : GetAllNeedSell())
        if (std::ranges::count(m_counted, piece->onlyId)) request.EquipId().push_back(piece->onlyId);
    if (request.EquipId().empty()) {
        ShowTips(Language("没有符合条件的装备"));
    } else {
        const auto reply = co_await Claim(request);
        // The news goes out only when the sale got a reply.
        if (reply) AI::TriggerBus::PostTrigger(HeroesChanged);
    }
    // The form may have been closed during the wait.
    if (IsAlive()) Close();
}

}  // namespace VK_UI
