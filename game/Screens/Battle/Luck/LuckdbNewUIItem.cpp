/*
 * Shows one card of luck with its frame, texts, occupation and the heads of the units it concerns.
 * The same item serves as an entry in the choice window, where the owner attaches the action, and
 * as a window of its own that closes on a tap. ShowSoldier works out the units from the present
 * state of the battle, and AddHead creates each head asynchronously, so the heads may appear after
 * OnInit has returned.
 */
#include "game/Screens/Battle/Luck/LuckdbNewUIItem.h"

#include "engine/Core/Numbers.h"
#include "game/Battle/InGamingData.h"
#include "game/Battle/SoldierCounts.h"
#include "game/Battle/StatisticalData.h"
#include "game/Screens/Battle/RunItems.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Tables/Config/Battle/LuckConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace VK_UI {

using VK_Base::InGamingData, VK_Base::Occupation;

ENGINE_REGISTER(LuckdbNewUIItem, UIFormBase);

void LuckdbNewUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* card = RowIn<LuckConfig>(userdata);
    if (!card) return;
    // Frames exist from Rare to Legend here, so a rank outside that range takes the nearest one.
    m_Luckdb->SetStyle("Card" + Engine::ToText(std::clamp(card->rank, Rank::Rare, Rank::Legend)));
    m_icon->SetSprite(VKTools::GetItemIconByStr(card->icon));
    SetText(m_Text_fate_name, card->Names());
    m_Text_fate_name->SetColour(VKTools::GetRankColorByRank(card->rank));
    SetText(m_Des, card->describe());
    ShowOccupation(*card);
    ShowSoldier(*card);
    // Opened alone, it lies above all else until a tap puts it away. Lists have actions of their own.
    const bool isAlone = VKUIManager::Get<LuckdbNewUIItem>() == this;
    SetShow(m_Around, isAlone);
    if (isAlone)
        for (const auto* button : {&m_Around, &selectButton}) AddClick(*button, [this] { Close(); });
}

void LuckdbNewUIItem::ShowOccupation(const LuckConfig& card) {
    // Null and Special get no picture, and the image is hidden for them.
    const bool isOne = card.occupation != Occupation::Null && card.occupation != Occupation::Special;
    SetShow(m_Ocp, isOne);
    if (isOne) m_Ocp->SetSprite(VKTools::GetOcpImg(card.occupation));
}

// Whom it would meet if the player took it now.
void LuckdbNewUIItem::ShowSoldier(const LuckConfig& card) {
    constexpr int32_t MostSoldiers = 456, FewestSoldiers = 462;  // texts
    const int32_t hero = Varnok::PlayerSelfDatabase::heroID;
    // This head comes in addition to any that the switch below adds.
    if (card.soldierId > 0) AddHead(card.soldierId);
    switch (card.luckType) {
        case LuckType::LowerDevouring: {
            const auto& kills = VK_Base::Data::StatisticalData::soldierKillStatistics;
            // A unit without an entry has killed nobody.
            const auto killsOf = [&](int32_t unit) {
                const int32_t* count = kills.Find(unit);
                return count ? *count : 0;
            };
            int32_t best = 0;
            for (const auto& [id, count] : VK_Base::CountSoldiers()) {
                const SoldierConfig* soldier = SoldierConfig::Get(id);
                // Only soldiers ranked above param1 compete, and of equals the first stays.
                if (soldier && static_cast<int32_t>(soldier->rank) > card.param1 && killsOf(id) > killsOf(best))
                    best = id;
            }
            // The hero must have strictly more kills to replace a soldier: at 45 each the soldier
            // stays, at 46 the hero is shown. He also stands in when no soldier was found.
            if (best == 0 || killsOf(hero) > killsOf(best)) best = hero;
            AddHead(best, card.param4);
            return;
        }
        case LuckType::ChangeMaxSoldierCount:
        case LuckType::ChangeAllSoldierToMax: {
            const auto [soldier, count] = InGamingData::GetMaxSoldier();
            // Without any soldier the hero's head is shown in his place.
            AddHead(soldier > 0 ? soldier : hero, MostSoldiers, count);
            return;
        }
        case LuckType::ChangeSoldierToMin: {
            const auto [soldier, count] = InGamingData::GetMinSoldier({Rank::Legend});
            // Here nobody stands in: without a soldier no head is added.
            if (soldier > 0 && count > 0) AddHead(soldier, FewestSoldiers, count);
            return;
        }
        default: return;
    }
}

// Arguments are taken by value because the coroutine still needs textKey and count after it has
// been suspended.
Engine::FreeTask<> LuckdbNewUIItem::AddHead(int32_t unit, int32_t textKey, int32_t count) {
    const SoldierConfig* soldier = SoldierConfig::Get(unit);
    const Value row = soldier ? Boxed(soldier) : Boxed(HeroConfig::Get(unit));
    const auto making = AddItem<LevelupSoldierUIItem>(m_LuckSoldier, "UIItem/LevelupSoldierUIItem", row);
    const Ref<LevelupSoldierUIItem> head = co_await making;
    // Nothing more is set when the wait yields no item.
    if (!head) co_return;
    if (textKey > 0) head->SetDes(Language(textKey));
    // A count of 0 changes nothing, so the number that the head found on the field by itself
    // remains.
    head->SetCountText(count);
}

}  // namespace VK_UI
