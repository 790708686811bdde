/*
 * Draws portraits of heroes, soldiers and other players. HeroIconUIitem takes a hero's row or a
 * character's id; the first way leads to ShowHero with lock and dot, the second to ShowCharacter
 * with the mark of the main screen's figure. Each way sets its own field, CurrentHeroConfig or
 * currentId, and the later calls read one of the two: UpdataRed the row, ShowStar and ShowRank the
 * id. HeroHeadUIItem is a simpler head that also accepts a player's data.
 */
#include "game/Screens/Widgets/HeroIconUIitem.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Tools/EquipmentTools.h"
#include "game/Account/Tools/GrowthTools.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Texts/PortraitConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/CommonPlayerInfo.h"

namespace VK_UI {

using VK_Base::Data::AccountInfo;

ENGINE_REGISTER(HeroIconUIitem, UIFormBase);
ENGINE_REGISTER(HeroHeadUIItem, UIFormBase);

void HeroIconUIitem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    // The row is tried first, and a number is taken as an id only when there is none. Other data
    // leaves the icon as it is.
    if (const auto* hero = RowIn<HeroConfig>(userdata))
        ShowHero(*hero);
    else if (userdata.Is<int32_t>())
        ShowCharacter(userdata.As<int32_t>());
}

void HeroIconUIitem::ShowHero(const HeroConfig& hero) {
    CurrentHeroConfig = &hero;
    const AccountInfo& account = AccountInfo::GetInstance();
    SetSprite(m_HeroIcon, "CharacterPic/" + hero.headIcon);
    m_Profession->SetSprite(VKTools::GetOcpImg(hero.profession));
    SetText(m_HeroName, hero.Names());
    SetShow(mSelectImage, LeadingHero() == hero.id);
    VKTools::AddListener(mLock, [] { ShowTips(Language("184")); });

    const bool inPool = VKUIManager::IsOpen("PoolUIForm"),
               owned = VK_Base::Data::FindId(account.accountHeroInfos, hero.id) != nullptr;
    // While the line-up form is open, the dot isn't decided here.
    if (!VKUIManager::IsOpen("LineUpNewUIForm")) UpdataRed();
    SetShow(mLock, !owned && !inPool);
    SetShow(m_LockOcc, !owned && !inPool);
    // This must follow UpdataRed, which may just have switched the dot on; a hero who isn't owned,
    // or one in the pool, shows none.
    if (!owned || inPool) ShowRed(false);
    // Takes back the mark of the leading hero that was set above.
    if (inPool) SetShow(mSelectImage, false);
}

void HeroIconUIitem::ShowCharacter(int32_t id) {
    // Stored even when the id turns out to be neither hero nor soldier, since ShowStar and
    // ShowRank look it up themselves.
    currentId = id;
    // Generic because the rows of heroes and soldiers are different types. The picture is passed
    // apart, as its field has a different name in each.
    const auto show = [&](const auto* row, const std::string& head) {
        SetSprite(m_HeroIcon, "CharacterPic/" + head);
        m_Profession->SetSprite(VKTools::GetOcpImg(row->profession));
        SetText(m_HeroName, row->Names());
    };
    // The kind of the id is checked before the lookup, so each table is asked only for ids of its
    // own kind.
    const auto* hero = VK_Base::IsHeroId(id) ? HeroConfig::Get(id) : nullptr;
    const auto* soldier = VK_Base::IsSoldierId(id) ? SoldierConfig::Get(id) : nullptr;
    if (!hero && !soldier) return;
    hero ? show(hero, hero->headIcon) : show(soldier, soldier->headIconStr);
    const auto& role = AccountInfo::GetInstance().accountRoleInfo;
    // Without role info nothing counts as being on the main screen, and both marks are hidden.
    const bool onMainScreen = role && role->bgId == id;
    SetShow(mCurrent, onMainScreen);
    SetShow(mSelectImage, onMainScreen);
}

void HeroIconUIitem::UpdataRed() {
    if (!CurrentHeroConfig) return;
    const int32_t id = CurrentHeroConfig->id;
    const auto* hero = VK_Base::Data::FindId(AccountInfo::GetInstance().accountHeroInfos, id);
    // One reason is enough for the dot: a relic, a piece of equipment or free potential. The last
    // needs the player's own record of the hero, so it is skipped when there is none.
    ShowRed(HasRelicCanEquip(id) || HasEquipmentCanEquip(id) || (hero && VKTools::HasFreePotential(*hero)));
}

bool HeroIconUIitem::HasRelicCanEquip(int32_t heroId) {
    // Stops at the first relic that fits, and an empty list gives false.
    return std::ranges::any_of(AccountInfo::GetInstance().accountRelicEquipmentInfos,
                               [&](const auto& relic) { return VKTools::CheckRelicRed(relic, heroId); });
}
bool HeroIconUIitem::HasEquipmentCanEquip(int32_t heroId) {
    return std::ranges::any_of(AccountInfo::GetInstance().accountEquipmentInfos,
                               [&](const auto& piece) { return VKTools::CanEquipmentAndEmpty(piece, heroId); });
}

void HeroIconUIitem::ShowStar() {
    // The search covers only the player's soldiers, so a hero's id or a soldier he lacks hides the
    // star.
    const auto* soldier = VK_Base::Data::FindId(AccountInfo::GetInstance().accountSoldierInfos, currentId);
    SetShow(m_star, soldier);
    if (soldier) SetText(m_starnum, std::to_string(soldier->star));
}

void HeroIconUIitem::ShowRank() {
    const auto* soldier = SoldierConfig::Get(currentId);
    // Rank and m_yuankuang exclude each other: a soldier's id shows the first, any other id the
    // second.
    SetShow(m_Rank, soldier);
    SetShow(m_yuankuang, !soldier);
    if (soldier) m_Rank->SetSprite(VKTools::GetRankBySoldierRank(soldier->rank));
}

// Three kinds of data are tried in turn: a number is a hero's id, a HeadConfig row is a selectable
// head, and a shared CommonPlayerInfo is another player. Only the last gets an action for its
// button here.
void HeroHeadUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    if (userdata.Is<int32_t>()) {
        SetHeroHead(m_Icon, userdata.As<int32_t>());
    } else if ((mConfig = RowIn<HeadConfig>(userdata))) {
        SetShow(m_Lock, !mConfig->block);
        SetSprite(m_Icon, "CharacterPic/" + mConfig->icon);
    } else if (const auto player = userdata.AsOr<std::shared_ptr<Msg::CommonPlayerInfo>>({})) {
        // An icon of 0 means that the player has none set, and Maren's head stands in.
        player->Icon() ? SetOtherHead(m_Icon, static_cast<int32_t>(player->Icon()))
                       : SetHeroHead(m_Icon, HeroId::Maren);
        // The list around it has given the button an action of its own by then.
        After(0.25, Clock::Real, [this, info = player] {
            // The callback holds the shared pointer, so the player's data lasts through the wait
            // and then for as long as the listener does.
            SetShow(mX, true);
            VKTools::AddListener(mButton, [info] { VKUIManager::Open("UserDesUIForm", UIScene::OutSide, info); });
        });
    }
}

}  // namespace VK_UI
