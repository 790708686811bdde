/*
 * Turns a list of function ids into a row of icons with names. The form looks up the config row of
 * each id and hands the rows to FillItems, and each item then reads its own row back from its
 * userdata.
 */
#include "game/Screens/Common/LockUIForm.h"

#include "game/Framework/LOG.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Tools/OnceSeen.h"
#include "game/Tables/Config/Texts/ScreenConfig.h"

namespace VK_UI {

ENGINE_REGISTER(LockUIForm, UIFormBase);
ENGINE_REGISTER(LockUIItem, UIFormBase);

void LockUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    ClickOnceSeen(*this, {m_close}, [this] { Close(); });
    // Without a list the form stays empty, but the click that closes it is already bound by then.
    const auto* ids = userdata.TryGet<std::vector<int32_t>>();
    if (!ids) return;
    std::vector<const LockConfig*> functions;
    for (const int32_t id : *ids) {
        const auto* function = DataConfig::GetConfig<LockConfig>(id, false);
        // An unknown id is logged and left out, so the others still show.
        if (!function)
            LOG::logError("功能配置不存在: " + std::to_string(id));
        else if (function->icon != "1")  // it has none
            functions.push_back(function);
    }
    FillItems<LockUIItem>(m_IconContent, functions);
}

void LockUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* function = RowIn<LockConfig>(userdata);
    if (!function) return;
    SetText(m_name, function->Names());
    m_icon->SetSprite("Assets/AddressData/VK_Textures/UI/LockUIForm/" + function->icon + ".png");
    m_icon->SetNativeSize();
}

}  // namespace VK_UI
