/*
 * Fills a title's cell from its row, and lets other forms place such a cell through ShowTitle.
 * Both accept a missing row: the cell stays unfilled, and ShowTitle passes on an empty list.
 */
#include "game/Screens/Widgets/TitleUIItem.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/TempleState.h"
#include "game/Screens/Tools/RowValue.h"
#include "game/Tables/Config/Texts/PortraitConfig.h"

namespace VK_UI {

ENGINE_REGISTER(TitleUIItem, UIFormBase);

void TitleUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    mConfig = RowIn<TitleConfig>(userdata);
    if (!mConfig) return;
    SetText(m_Text, mConfig->Names());
    const auto& role = VK_Base::Data::AccountInfo::GetInstance().accountRoleInfo;
    // The title being worn counts as owned whatever TempleUIFormState says. The role may be null,
    // and then only that state decides.
    const bool isOwned = (role && role->title == mConfig->id) || TempleUIFormState::IsOwned(*mConfig);
    SetShow(m_Lock, VKUIManager::IsOpen("UserUIForm") && !isOwned);
    SetSprite(m_db, "CharacterPic/" + mConfig->icon);
}

void ShowTitle(UIFormBase& form, const Engine::Ref<Engine::SceneObject>& place, int32_t title) {
    // A list of one or none: an id without a row, such as 0, leaves it empty, so that FillItems
    // clears the place.
    std::vector<const TitleConfig*> titles;
    if (const auto* row = DataConfig::GetConfig<TitleConfig>(title, false)) titles.push_back(row);
    if (!place) return;
    // Only lists choose one: here a tap is meant for what lies around it.
    form.FillItems<TitleUIItem>(place, std::move(titles),
                                [](TitleUIItem& item, const TitleConfig*) { item.mButton->SetEnabled(false); });
}

}  // namespace VK_UI
