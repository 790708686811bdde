/*
 * Fills the card of a soldier from the row passed in: portrait, rank, profession, name, and the
 * cover.
 */
#include "game/DuveDez/VK_UI/Widgets/CitySoldierUIItem.h"

#include "game/DuveDez/Config/Units/SoldierConfig.h"
#include "game/DuveDez/VK_UI/Tools/AccountTools.h"
#include "game/DuveDez/VK_UI/Tools/PictureTools.h"

namespace VK_UI {

ENGINE_REGISTER(CitySoldierUIItem, UIFormBase);

void CitySoldierUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    SoldierConfig = RowIn<::SoldierConfig>(userdata);
    // Without a row the pictures and the name stay as they are, and SoldierConfig is null for
    // whoever reads it.
    if (!SoldierConfig) return;
    SetSprite(m_Icon, "CharacterPic/" + SoldierConfig->headIconStr);
    m_Rank->SetSprite(VKTools::GetRankBySoldierRank(SoldierConfig->rank));
    m_Occ->SetSprite(VKTools::GetOcpImg(SoldierConfig->profession));
    SetText(m_Name, SoldierConfig->Names());
    SetShow(BackImage, !VKTools::GetSoldierExist(SoldierConfig->id));
}

}  // namespace VK_UI
