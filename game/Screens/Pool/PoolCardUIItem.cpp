/*
 * Shows one drawn thing as a card. OnInit takes the item from its userdata and sorts it by type:
 * heroes and soldiers get their picture and background, the piece of a soldier gets his picture
 * with a small icon of the piece, and other items get a large icon. Each of these ways switches on
 * the controls it needs and decides what a click on m_light opens. EnterAll is a separate step for
 * a filled list and brings the cards in one after another.
 */
#include "game/Screens/Pool/PoolCardUIItem.h"

#include "game/Framework/LOG.h"
#include "game/Screens/Activities/HundredCardUIForm.h"
#include "game/Screens/Details/UnitDescriptions.h"
#include "game/Screens/FormAnimations.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Screens/Tools/RewardTools.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Growth/EquipmentConfig.h"
#include "game/Tables/Config/Growth/SpineConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/Item.h"
#include "game/World/Audio/AudioManager.h"

namespace VK_UI {

ENGINE_REGISTER(PoolCardUIItem, UIFormBase);

void PoolCardUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto item = userdata.AsOr<std::shared_ptr<Msg::Item>>({});
    if (!item) return;
    const auto id = static_cast<int32_t>(item->Id());
    // behind is the soldier to whom the item belongs, or null; the branch for items and the name
    // at the end both depend on it.
    const auto [behind, piece] = ItemConfig::GetSoldierConfigByItem(id);
    switch (ItemConfig::GetItemType(id)) {
        case EItemType::eHero:
            if (const auto* hero = HeroConfig::Get(id)) ShowHero(*hero);
            break;
        case EItemType::eSolider:
            if (const auto* soldier = SoldierConfig::Get(id)) {
                ShowSoldier(*soldier);
                // Other summonings name his pieces then; the horn still names him.
                if (VKUIManager::Has<HundredCardUIForm>() && VKTools::GetSoldierExist(id))
                    ShowIcon(m_shadow,
                             {{.id = SoldierConfig::FirstKey(soldier->fragment),
                               .num = SoldierConfig::FirstValue(soldier->fragment)}},
                             0.6f);
            }
            break;
        case EItemType::eItem:
        case EItemType::eRelic:
            if (behind) {
                ShowSoldier(*behind);
                ShowIcon(m_shadow, VKTools::RewardsOf({item}), 0.6f);
            } else {
                ShowItem(VKTools::FactsOf(id).Quality);
                ShowIcon(m_item, VKTools::RewardsOf({item}), 1.3f);
            }
            break;
        default: LOG::logError(Engine::Format("不支持的抽卡的物品: {0}", id));
    }
    // A soldier behind the item lends his name; an id without a row gives an empty one.
    SetText(m_name, behind ? behind->Names() : VKTools::FactsOf(id).Row ? VKTools::FactsOf(id).Row->Names() : "");
}

void PoolCardUIItem::ShowSoldier(const SoldierConfig& soldier) {
    const bool isRare = soldier.rank == ::Rank::Rare, isEpic = soldier.rank == ::Rank::Epic;
    SetShow(m_RareDb, isRare);
    SetShow(m_EpicDb, isEpic);
    // Ranks other than rare and epic all take this background, so a soldier is never without one.
    SetShow(m_LegendDb, !isRare && !isEpic);
    SetShow(m_db, true);
    ShowPic(soldier.picture.empty() ? soldier.bustStr : soldier.picture, soldier.pictureOffsetX, soldier.pictureOffsetY,
            soldier.pictureScale);
    SetShow(m_rank, true);
    m_rank->SetSprite(VKTools::GetRankBySoldierRank(soldier.rank));
    SetShow(m_ocp, true);
    m_ocp->SetSprite(VKTools::GetOcpImg(soldier.profession));
    // Holds a reference to the row, which must therefore outlive the card.
    AddClick(m_light, [&soldier] { VKUIManager::Open<SoldierDesUIForm>(UIScene::OutSide, Boxed(&soldier)); });
}

void PoolCardUIItem::ShowHero(const HeroConfig& hero) {
    SetShow(m_db, true);
    SetShow(m_LegendDb, true);
    if (const auto* look = SpineConfig::Get(hero.id))
        ShowPic(look->picName, hero.showOffsetX, hero.showOffsetY, hero.showScale);
    SetShow(m_ocp, true);
    m_ocp->SetSprite(VKTools::GetOcpImg(hero.profession));
    AddClick(m_light, [&hero] { VKUIManager::Open<HeroDesUIForm>(UIScene::OutSide, Boxed(&hero)); });
}

void PoolCardUIItem::ShowItem(::Rank rank) {
    SetShow(m_itemdb, true);
    // Compares by the order of ::Rank, so its values must keep running from lower to higher.
    SetShow(m_Rbj, rank <= ::Rank::Rare);
    SetShow(m_Ebj, rank == ::Rank::Epic || rank == ::Rank::Limit);
    SetShow(m_Lbj, rank >= ::Rank::Legend);
}

void PoolCardUIItem::ShowIcon(const Ref<SceneObject>& place, std::vector<RewardItemDetail> thing, float scale) {
    SetShow(place, true);
    place->SetLocalScale({scale, scale, 1});
    FillItems<RewardItem>(place, std::move(thing), [this, place](RewardItem& icon, const auto&) {
        SetShow(icon.m_desText, false);  // the card has a name
        // Only the large icon takes over the click on the card. The small one in m_shadow leaves
        // m_light to the soldier's details, which ShowSoldier has bound.
        if (place == m_item) AddClick(m_light, [button = icon.RareButton.Get()] { button->Invoke(); });
    });
}

void PoolCardUIItem::ShowPic(const std::string& picture, float x, float y, float scale) {
    SetSprite(m_character, "CharacterPic/" + picture);
    VKTools::SetOffset(&m_character->Object(), x, y, scale);
}

void PoolCardUIItem::EnterAll(const Ref<SceneObject>& list) {
    constexpr float shift = 22;
    constexpr int columns = 5;
    constexpr double pause = 0.15;
    int i = 0;
    for (const auto& card : list->GetComponentsInChildren<PoolCardUIItem>(true)) {
        // The column decides the side, so each row begins alike: cards 0 to 4 get 22, -22, 22,
        // -22, 22, and card 5 gets 22 again. The delay runs on through all rows: card 7 waits 7 *
        // 0.15 = 1.05.
        card->Enter(i % columns % 2 ? -shift : shift, pause * i);
        ++i;
    }
}

void PoolCardUIItem::Enter(float shift, double delay) {
    m_Body->GetComponent<Engine::Rectangle>()->SetAnchoredY(shift);
    // Hidden until its turn, so that cards still waiting don't show; the sound and the growth
    // start together with the body.
    m_Body->SetActive(false);
    After(delay, Clock::Real, [this] {
        m_Body->SetActive(true);
        constexpr int32_t dealt = 134;
        Varnok::AudioManager::SoundPlay(dealt, false);
        FormAnimations::DoSmallToBig(m_Body, false, {.mTime = 0.3f});
    });
}

}  // namespace VK_UI
