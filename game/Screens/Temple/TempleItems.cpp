/*
 * Fills the items that stand for heroes, equipment, heads, frames, potentials, luck cards and
 * titles in the temple. Each OnInit finds out which TempleRecord it was given, sets the pictures
 * and hands the row to ShowMarks, which decides between the activation button and the lock and
 * binds the taps. Activate later sends the page and id that ShowMarks stored, so it works only
 * after that call. Titles get their marks late, once their badge has been loaded.
 */
#include "game/Screens/Temple/TempleItems.h"

#include "game/Screens/Common/ItemDesUIItem.h"
#include "game/Screens/Details/UnitDescriptions.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Screens/Widgets/TitleUIItem.h"
#include "game/Tables/Config/Battle/LuckConfig.h"
#include "game/Tables/Config/Growth/EquipmentConfig.h"
#include "game/Tables/Config/Growth/PotentialConfig.h"
#include "game/Tables/Config/Growth/SpineConfig.h"
#include "game/Tables/Config/Texts/PortraitConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"

namespace VK_UI {
namespace {

using PageType = TempleUIFormState::PageType;

template <class Config>
void Describe(const Config* row) {
    VKUIManager::Open<ItemDesUIItem>(UIScene::UIItem, Boxed(row));
}

}  // namespace

ENGINE_REGISTER(TempleEquipUIItem, UIFormBase);
ENGINE_REGISTER(TempleHeroItem, UIFormBase);
ENGINE_REGISTER(TemplePotentialUIItem, UIFormBase);

// An owned row that isn't active shows m_active, a row the player lacks shows m_lock, and an owned
// active one shows neither. The page and id are kept in members because Activate reads them at the
// time of the tap.
void TempleItem::ShowMarks(PageType page, const SerializationConfigBase& row, bool isActive,
                           const std::vector<Ref<Button>>& buttons, const Call& describe) {
    m_page = page;
    mId = row.id;
    const bool isOwned = TempleUIFormState::IsOwned(row);
    SetShow(m_active, isOwned && !isActive);
    SetShow(m_lock, !isOwned);
    AddClick(m_active, [this] { return Activate(); });
    AddClick(m_lock, describe);
    for (const auto& button : buttons) AddClick(button, describe);
}

// The button is hidden before the request goes out, so it can't be tapped a second time while the
// answer is pending; a failure brings it back. The item may be destroyed during the wait, hence
// IsAlive before its button is touched. The caller gets the result either way.
Engine::Task<bool> TempleItem::Activate() {
    SetShow(m_active, false);
    const auto sending = TempleUIFormState::OneKeyActivation(m_page, {mId});
    const bool isActive = co_await sending;
    if (IsAlive()) SetShow(m_active, !isActive);
    co_return isActive;
}

// --- Equipment, heads, frames and potentials

void TempleEquipUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    // The part that all four kinds share. The tap handler copies the row pointer because data
    // belongs to userdata, which needn't outlive OnInit.
    const auto show = [&](PageType page, const auto& data, const Bound<Button>& button) {
        SetText(m_Name, data.mConfig->Names());
        ShowMarks(page, *data.mConfig, data.bActive, {button.Get()}, [row = data.mConfig] { Describe(row); });
    };
    // The record types differ by their config class, so at most one of these pointers is set.
    const auto* equipment = userdata.TryGet<EquipData>();
    const auto* head = userdata.TryGet<HeadData>();
    const auto* frame = userdata.TryGet<FrameData>();
    const auto* potential = userdata.TryGet<QianNengConfig>();
    SetShow(m_EquipIcon, equipment);
    SetShow(m_HeadIcon, head || frame);
    SetShow(m_PotentialIcon, potential);
    if (equipment) {
        m_Rare->SetSprite(VKTools::GetRankByItemRank(equipment->mConfig->rank));
        m_Icon->SetSprite(VKTools::GetItemIconByStr(equipment->mConfig->icon));
        show(PageType::eEquip, *equipment, m_RareButton);
    } else if (head) {
        m_Head->SetSprite(VKTools::GetCharacterPicByStr(head->mConfig->icon));
        show(PageType::eHead, *head, m_HeadButton);
    } else if (frame) {
        m_Head->SetSprite(VKTools::GetCharacterPicByStr(frame->mConfig->icon));
        show(PageType::eFrame, *frame, m_HeadButton);
    } else if (potential) {
        m_Potential->SetSprite(VKTools::GetItemIconByStr(potential->mConfig->icon));
        show(PageType::eQianNeng, *potential, m_PotentialIcon);
    }
}

// --- Heroes

void TempleHeroItem::OnInit(const Value& userdata) {
    // Anything but a HeroData leaves the item untouched, even by the base OnInit.
    const auto* data = userdata.TryGet<HeroData>();
    if (!data) return;
    UIFormBase::OnInit(userdata);
    mData = *data;
    const HeroConfig& hero = *mData.mConfig;
    // A hero without a portrait row keeps the picture and background that the item already has.
    if (const SpineConfig* portrait = SpineConfig::Get(hero.id)) {
        m_character->SetSprite(VKTools::GetCharacterPicByStr(portrait->picSamllName));
        VKTools::SetOffset(Ref<SceneObject>(&m_character->Object()), portrait->offsetXInTemple,
                           portrait->offsetYInTemple, portrait->scaleInTemple);
        SetSprite(m_Backgroud, "PicBackGround/" + portrait->backgroundPic);
    }
    m_ocp->SetSprite(VKTools::GetOcpImg(hero.profession));
    SetText(m_name, hero.Names());
    // His description has the button that puts him there.
    const auto describe = [this] {
        // The description form can call back long after this tap, so it gets a Ref to the item.
        // mData is read on the tap, not when the handler is made, so the form sees the latest
        // bActive.
        const Ref<TempleHeroItem> item(this);
        VKUIManager::Open<HeroDesUIForm>(UIScene::OutSide, TempleEntry{Boxed(mData.mConfig), mData.bActive,
                                                                       [item] { return item->ActiveTemple(); }});
    };
    ShowMarks(PageType::eHero, hero, mData.bActive, {m_db.Get(), m_active.Get()}, describe);
}

// Run from the hero's description. Storing the result makes the next opening of that form show the
// new state.
Engine::Task<> TempleHeroItem::ActiveTemple() {
    const auto activating = Activate();
    mData.bActive = co_await activating;
}

// --- Luck cards and titles

void TemplePotentialUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* luck = userdata.TryGet<LuckData>();
    const auto* title = userdata.TryGet<TitleData>();
    SetShow(m_LuckIcon, luck);
    SetShow(m_TitleUIItem, title);
    if (luck) {
        m_Frame->SetSprite(VKTools::GetRankByItemRank(luck->mConfig->rank));
        m_Icon->SetSprite(VKTools::GetItemIconByStr(luck->mConfig->icon));
        SetText(m_Name, luck->mConfig->Names());
        ShowMarks(PageType::eLuck, *luck->mConfig, luck->bActive, {m_LuckIcon.Get()},
                  [row = luck->mConfig] { VKUIManager::Open("LuckdbNewUIItem", UIScene::UIItem, Boxed(row)); });
    } else if (title) {
        ShowTitle(*title);
    }
}

// Takes the record by value, since OnInit doesn't wait for it and its userdata may be gone when
// the badge arrives.
Engine::FreeTask<> TemplePotentialUIItem::ShowTitle(TitleData title) {
    m_TitleIcon->SetSprite(VKTools::GetItemIconByStr(title.mConfig->itemIcon));
    const auto adding = AddItem<TitleUIItem>(m_db, "UIItem/TitleUIItem", Boxed(title.mConfig));
    const Ref<TitleUIItem> badge = co_await adding;
    // Without a badge there is no button to tap, so the marks are left unset.
    if (!badge || !IsAlive()) co_return;
    ShowMarks(PageType::eTitle, *title.mConfig, title.bActive, {badge->mButton.Get()},
              [row = title.mConfig] { Describe(row); });
}

}  // namespace VK_UI
