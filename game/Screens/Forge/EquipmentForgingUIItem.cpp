/*
 * Shows a freshly forged piece, which the player can confirm, follow with another forging, or
 * compare with what his heroes wear. Without a piece the window closes at once. Contrast opens the
 * comparison, ShowLeftHeroInfo lists the heroes able to wear the piece, and ShowLeftEquipInfo
 * fills the left column for the chosen one and sets the arrow on the right.
 */
#include "game/Screens/Forge/EquipmentForgingUIItem.h"

#include "game/Account/Tools/EquipmentTools.h"
#include "game/Framework/LOG.h"
#include "game/Screens/Equipment/Gear.h"
#include "game/Screens/Forge/ForgingUIForm.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Tools/OnceSeen.h"
#include "game/Screens/Widgets/HeroIconUIitem.h"

namespace VK_UI {

using namespace VK_Base::Data;

ENGINE_REGISTER(EquipmentForgingUIItem, UIFormBase);

void EquipmentForgingUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    m_piece = userdata.AsOr<std::shared_ptr<Piece>>({});
    if (!m_piece) {
        LOG::logError("没有收到装备信息，已关闭界面");
        return Close();
    }
    VKTools::AddListener(m_confirmButton, [this] { Close(); });
    // The next piece comes under the finger that has asked for it.
    ClickOnceSeen(*this, {m_forgeButton}, [this] {
        // This window closes first; if the forge is no longer open, nothing more happens.
        Close();
        const auto forge = VKUIManager::Get<ForgingUIForm>();
        return forge ? forge->ForgeAgain() : Task<>::Done();
    });
    VKTools::AddListener(m_contrastBtn, [this] { Contrast(true); });
    VKTools::AddListener(m_CloseEquipLeft, [this] { Contrast(false); });
    Contrast(false);
    m_ItemPanel->Fill(*m_piece);
}

void EquipmentForgingUIItem::Contrast(bool shows) {
    SetShow(m_EquipContrast, shows);
    SetShow(m_contrastBtn, !shows);
    // Clears the arrow of the last comparison; when the comparison opens, ShowLeftEquipInfo sets
    // it anew.
    m_ItemPanel->Compare(0);
    if (shows) ShowLeftHeroInfo();
}

// The one who leads comes first, and is compared at once.
void EquipmentForgingUIItem::ShowLeftHeroInfo() {
    std::vector<int32_t> heroes;
    for (const HeroInfo& hero : AccountInfo::GetInstance().accountHeroInfos)
        if (VKTools::CanEquipment(*m_piece, hero.id)) heroes.push_back(hero.id);
    // False sorts before true: with hero 5 leading, 7, 3, 5 becomes 5, 3, 7.
    std::ranges::sort(heroes, {}, [](int32_t id) { return std::pair(id != CurrentHero(), id); });
    m_hero.Choose(heroes.empty() ? 0 : heroes.front());
    ShowLeftEquipInfo(m_hero.Chosen());
    FillItems<HeroHeadUIItem>(m_HeroLIst, heroes, [this](HeroHeadUIItem& head, int32_t hero) {
        m_hero.Add(hero, head.mChoose, head.mButton, [this, hero] { ShowLeftEquipInfo(hero); });
    });
}

void EquipmentForgingUIItem::ShowLeftEquipInfo(int32_t heroId) {
    const Piece* worn = VKTools::WornInPlaceOf(*m_piece, heroId);
    SetShow(m_LeftPanel.Get(), worn);
    SetShow(m_NoHaveLeftEquip, !worn);
    if (worn) m_LeftPanel->Fill(*worn);
    // Needs the left column filled first, as its Score comes from there; an empty place compares
    // with 0 and shows no arrow.
    m_ItemPanel->Compare(worn ? m_LeftPanel->Score : 0);
}

}  // namespace VK_UI
