/*
 * Registers two forms that add no behaviour to UIFormBase.
 */
#include "game/Screens/Common/GuideForms.h"

namespace VK_UI {

ENGINE_REGISTER(HeroTalkGuideUIForm, UIFormBase);
ENGINE_REGISTER(FrameUIForm, UIFormBase);

}  // namespace VK_UI
