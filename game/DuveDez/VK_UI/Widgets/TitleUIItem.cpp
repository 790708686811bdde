/*
 * Fills the entry of a title with its name, icon and lock, or leaves it untouched without a row.
 */
#include "game/DuveDez/VK_UI/Widgets/TitleUIItem.h"

#include "game/DuveDez/Config/Texts/PortraitConfig.h"
#include "game/DuveDez/VK_UI/State/TempleState.h"
#include "game/DuveDez/VK_UI/Tools/RowValue.h"

namespace VK_UI {

ENGINE_REGISTER(TitleUIItem, UIFormBase);

void TitleUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* title = RowIn<TitleConfig>(userdata);
    if (!title) return;
    SetText(m_Text, title->Names());
    // Without UserUIForm the lock stays hidden, even on a title that isn't owned.
    SetShow(m_Lock, VKUIManager::GetByName("UserUIForm") && !TempleUIFormState::IsOwned(*title));
    SetSprite(m_db, "CharacterPic/" + title->icon);
}

}  // namespace VK_UI
