/*
 * Lets the player raise a mythic piece by one level or as far as stones and city allow, or take it
 * back to level 1. Open keeps a copy of the piece and works out levels, prices and previews from
 * the account at that moment; the buttons hold on to those results. All three changes go through
 * ForgeEquip, which asks the server and then refills or closes the EquipmentUIItem window around
 * the panel.
 */
#include "game/Screens/Equipment/MythPanel.h"

#include "engine/Core/Numbers.h"
#include "game/Account/State/AccountNews.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Equipment/EquipmentUIItem.h"
#include "game/Screens/Equipment/Gear.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Screens/Tools/RewardTools.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Messages/C2SForgeEquip.h"

namespace VK_UI {

using namespace VK_Base::Data;

ENGINE_REGISTER(MythPanel, UIFormBase);

namespace {

std::string Times(int32_t count) {
    return "x" + std::to_string(count);
}

}  // namespace

void MythPanel::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_AllLvupBtn, [this] { SetShow(m_Lvup_Tips, true); });
    AddClick(m_LButtonlv, [this] { SetShow(m_Lvup_Tips, false); });
    AddClick(m_LvReset_Btn, [this] { SetShow(m_Reset_Tips, true); });
    AddClick(m_LButton, [this] { SetShow(m_Reset_Tips, false); });
    // Level 1 stands for the reset in ForgeEquip.
    AddClick(m_RButton, [this] { return ForgeEquip(1); });
}

void MythPanel::Open(const EquipmentInfo& piece, Call back) {
    m_piece = piece;
    Show();
    SetShow(m_Lvup_Tips, false);
    SetShow(m_Reset_Tips, false);
    AddClick(m_CloseM, [this, back = std::move(back)] {
        Hide();
        back();
    });
    m_Piece->Fill(piece);

    const int32_t level = piece.level, stones = VKTools::GetItemNum(ItemId::MythStone);
    m_Stones->Show(ItemId::MythStone);
    const auto& role = AccountInfo::GetInstance().accountRoleInfo;
    const int32_t city = role ? role->mainCityLevel : 0;
    // The lower of city level and what the stones allow, but never below the present level. At
    // level 5 with city 8 and stones for 10 it is 8; with city 4 it stays 5, and the button only
    // shows a tip.
    const int32_t reach = std::max(level, std::min(city, EquipmentMythConfig::CanGetLevel(level, stones)));
    // StoneNum gives totals, so a step costs the difference: with totals of 30 for level 3 and 100
    // for level 5, going from 3 to 5 costs 70. Downwards the price is negative, so the reset text
    // flips its sign.
    const auto price = [level](int32_t next) {
        return EquipmentMythConfig::StoneNum(next) - EquipmentMythConfig::StoneNum(level);
    };

    const bool hasNext = DataConfig::GetConfig<EquipmentMythConfig>(level + 1, false);
    SetShow(m_Arrow, hasNext);
    SetShow(m_Next, hasNext);
    SetShow(m_LvupBtn, hasNext);
    SetShow(m_AllLvupBtn, hasNext);
    SetShow(m_Top, !hasNext);
    const bool canPay = price(level + 1) <= stones;
    SetText(m_LevelText, std::to_string(level));
    SetText(m_Lvup_LevelText, std::to_string(level + 1));
    // At the highest level there is no next one to preview, so only the present values show.
    SetText(m_Lvup_attribute, GetUpgrade(hasNext ? level + 1 : level));
    SetText(m_Lvup_MaterialText, Times(price(level + 1)));
    m_Lvup_MaterialText->SetStyle(canPay ? "Button" : "ButtonCost");
    m_LvupBtn->SetInteractable(canPay);
    AddClick(m_LvupBtn, [this, level] { return ForgeEquip(level + 1); });

    SetText(m_lv01, std::to_string(level));
    SetText(m_lv02, std::to_string(reach));
    SetText(m_Imagedb, GetUpgrade(reach));
    SetText(m_LvupStone, Times(price(reach)));
    AddClick(m_RButtonlv, [this, level, reach] {
        if (reach > level) return ForgeEquip(reach);
        ShowTips(Language(371));
        return Task<>::Done();
    });

    const auto cost = ParamConfig::NewGetMap(ParamId::MythReset);
    const auto& talents = AccountInfo::GetInstance().mTalentArcanaData;
    // A missing or empty cost counts as free, which also keeps EntryAt(0) below from being reached
    // without an entry.
    const bool isFree = level == 1 || !cost || cost->empty() || (talents && talents->mResetMythicGear);
    SetText(m_ItemResetNum, Times(-price(1)));
    SetText(m_Resetprice, Times(isFree ? 0 : cost->EntryAt(0).second));
}

std::string MythPanel::GetUpgrade(int32_t level) const {
    const auto* row = DataConfig::GetConfig<EquipmentConfig>(m_piece.id, true);
    const auto* base = row ? DataConfig::GetConfig<EquipmentEntryConfig>(row->param, true) : nullptr;
    if (!base) return {};
    const auto lines = [&](int32_t of) {
        std::vector<double> values;
        for (const auto& [attribute, value] : base->BaseAt(of)) values.push_back(value);
        return GearColumn::BaseLines(row->param, values);
    };
    // Both lists come from the same table text with other values, which is why then[i] can be read
    // by the index of now.
    const auto now = lines(m_piece.level), then = lines(level);
    std::string text;
    for (size_t i = 0; i < now.size(); ++i) {
        text += (i ? "\n" : "") + now[i];
        if (level != m_piece.level) text += "  →  <color=#6FCB74>" + then[i] + "</color>";
    }
    return text;
}

Engine::Task<> MythPanel::ForgeEquip(int32_t level) {
    // A reset is exempt from the city's limit.
    if (level != 1 && VKTools::IsGreaterThanLevel(level)) {
        ShowTips(Language("等级不可超过主城等级"));
        co_return;
    }
    // Copied before the wait, so the old score and the id stay those of the piece asked for, even
    // if Open puts another into m_piece meanwhile.
    const EquipmentInfo piece = m_piece;
    Msg::C2SForgeEquip request;
    request.SetEquipId(piece.onlyId);
    request.SetLv(static_cast<uint32_t>(level));
    const auto reply = co_await Spend(request);
    if (!reply) co_return;
    AI::TriggerBus::PostTrigger(HeroesChanged);
    // Stays null for a reset, which then shows the returned items and closes the window instead of
    // refilling it.
    const EquipmentInfo* raised = level > 1 ? FindOwned<EquipmentInfo>(piece.onlyId) : nullptr;
    if (raised)
        ShowTips(Language(372) + " +" + Engine::Format("{0:F0}", raised->score - piece.score));
    else
        VKTools::ShowRewardItems(reply->Items());
    const auto window = EquipmentUIItem::After(*this, piece.onlyId);
    if (!window) co_return;
    // The window gets its own copy, not a pointer into the account's list, which may move when it
    // changes.
    if (raised)
        window->Refill(std::pair(std::make_shared<EquipmentInfo>(*raised), CurrentHero()));
    else
        window->Close();
}

}  // namespace VK_UI
