/*
 * Fills a group of up to five sections with the contents and chances of one pool. ShowDetails
 * picks the tier numbering from the first member, hides the sections without a chance and hands
 * the remaining rows to ShowHead, which builds one card per row. ShowHead is a coroutine: it waits
 * for the card and returns its object, or an empty reference if none came. The group starts hidden
 * and is hidden again by its two buttons.
 */
#include "game/Screens/Pool/PoolDetails.h"

#include "game/Screens/Details/UnitDescriptions.h"
#include "game/Screens/Pool/PoolItems.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Widgets/CitySoldierUIItem.h"
#include "game/Screens/Widgets/HeroIconUIitem.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Tables/Config/Economy/PoolConfig.h"
#include "game/Tables/Config/IdRanges.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"

namespace VK_UI {

ENGINE_REGISTER(PoolDetailUIGroup, UIFormBase);

void PoolDetailUIGroup::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    SetShow(&Object(), false);
    for (const Bound<Button>* button : {&m_shutDetail, &m_close1}) AddClick(*button, [this] { Hide(); });
}

void PoolDetailUIGroup::ShowDetails(int32_t pool) {
    const PoolConfig* row = PoolConfig::Get(pool);
    if (!row) return;
    Show();
    const auto members = PoolGroupConfig::GetPoolReward(pool);
    // Judged by the first member alone, so a pool must not mix relics with other rewards.
    const bool isRelics = !members.empty() && IdRanges::Relics.Has(members.front()->GetItemID());
    // Relics have five tiers. Of the others, the first one is rare.
    const int32_t lowest = isRelics ? 1 : -1;
    for (int32_t grade = 0; grade < static_cast<int32_t>(std::size(m_Sections)); ++grade) {
        const Section& section = m_Sections[grade];
        // For relics, grades 0 to 4 are tiers 1 to 5. Otherwise they are tiers -1 to 3, so tier 1
        // falls on grade 2, the m_RareDetail section.
        const int32_t tier = lowest + grade;
        const float share = row->BackProbability(tier);
        SetShow(section.Node, share > 0);
        SetText(section.Share, Engine::Format("{0}%", share));
        // A fresh copy for each grade, because the filter below erases from it. A grade without a
        // share ends up with an empty list.
        auto shown = members;
        std::erase_if(shown, [&](const auto* member) { return share <= 0 || member->group != tier; });
        if (isRelics && !shown.empty()) shown.resize(1);  // it stands for the grade
        const Ref<SceneObject> heads = section.Heads;
        // Captured by value: section and grade belong to the loop, while a card may finish loading
        // later.
        Engine::FillList(this, heads, shown, [this, heads, grade](const PoolGroupConfig* member) {
            return ShowHead(heads, member, grade);
        });
    }
}

Engine::Task<Engine::Ref<Engine::SceneObject>> PoolDetailUIGroup::ShowHead(Ref<SceneObject> heads,
                                                                           const PoolGroupConfig* row, int32_t grade) {
    const int32_t id = row->GetItemID();
    if (IdRanges::Relics.Has(id)) {
        const auto adding = AddItem<PoolRelicItem>(heads, "UIItem/PoolRelicItem", grade);
        const Ref<PoolRelicItem> relic = co_await adding;
        co_return relic ? Ref<SceneObject>(&relic->Object()) : Ref<SceneObject>();
    }
    // The range is tested before the table is asked. A hero id without a row falls through to the
    // plain reward at the end.
    if (const auto* hero = IdRanges::Heroes.Has(id) ? HeroConfig::Get(id) : nullptr) {
        const auto adding = AddItem<HeroIconUIitem>(heads, "UIItem/HeroIconUIitem", Boxed(hero));
        const Ref<HeroIconUIitem> card = co_await adding;
        if (!card) co_return Ref<SceneObject>();
        // The listener keeps the pointer, so the config row must outlive the card.
        VKTools::AddListener(card->SelectButton,
                             [hero] { VKUIManager::Open<HeroDesUIForm>(UIScene::OutSide, Boxed(hero)); });
        co_return Ref<SceneObject>(&card->Object());
    }
    if (const auto* soldier = IdRanges::Soldiers.Has(id) ? SoldierConfig::Get(id) : nullptr) {
        const auto adding = AddItem<CitySoldierUIItem>(heads, "UIItem/CitySoldierUIItem", Boxed(soldier));
        const Ref<CitySoldierUIItem> card = co_await adding;
        if (!card) co_return Ref<SceneObject>();
        VKTools::AddListener(card->ActiveButton,
                             [soldier] { VKUIManager::Open<SoldierDesUIForm>(UIScene::OutSide, Boxed(soldier)); });
        co_return Ref<SceneObject>(&card->Object());
    }
    // The second number of the text is the count: if it is 5, the card shows 5, and a text with a
    // single number counts as 1.
    const auto parts = PoolConfig::ParseInt(row->item);
    const RewardItemDetail detail{.id = id, .num = parts.size() > 1 ? parts[1] : 1};
    const auto adding = AddItem<RewardItem>(heads, "UIItem/RewardItem", detail);  // a tap describes it
    const Ref<RewardItem> item = co_await adding;
    co_return item ? Ref<SceneObject>(&item->Object()) : Ref<SceneObject>();
}

}  // namespace VK_UI
