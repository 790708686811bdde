/*
 * Shows a soldier the player has just got, and leads him to the line-up if he wants to use him.
 * The soldier isn't passed as an opening value but waits in RookieGuideData, from where OnInit
 * takes him.
 */
#include "game/Account/Data/RookieGuideData.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Tools/OnceSeen.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Tables/Config/Growth/SpineConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"

namespace VK_UI {

// Announces a new soldier who could take the place of another one in the line-up.
class DeployNewSoldierUIForm final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<Image> m_Image_hero{this, "m_Image_hero"};
    Bound<Image> m_Ocpimg{this, "m_characterName/m_Ocpimg"};
    Bound<Text> m_Ocptext{this, "m_characterName/m_Ocptext"};
    Bound<Image> m_Rankimg{this, "m_characterName/m_Rankimg"};
    Bound<Text> m_Name{this, "m_characterName/m_Name"};
    Bound<Button> m_Button_yes{this, "m_Button_yes"};
    Bound<Button> m_Button_no{this, "m_Button_no"};
    Bound<Button> m_close{this, "m_close"};
};

ENGINE_REGISTER(DeployNewSoldierUIForm, UIFormBase);

void DeployNewSoldierUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    // The buttons are wired before the soldier is looked at, so the form can be closed even when
    // there is none to show.
    ClickOnceSeen(*this, {m_Button_yes}, [this] {
        VKUIManager::Open("LineUpNewUIForm", UIScene::OutSide);
        Close();
    });
    ClickOnceSeen(*this, {m_Button_no, m_close}, [this] { Close(); });
    // Takes the soldier out and leaves null behind, so he is announced once. Opening the form
    // again without a new one stops at the next line.
    const SoldierConfig* soldier = std::exchange(VK_Base::RookieGuideData::mGetNewSoldierConfig, nullptr);
    if (!soldier) return;
    m_Rankimg->SetSprite(VKTools::GetRankBySoldierRank(soldier->rank));
    m_Ocpimg->SetSprite(VKTools::GetOcpImg(soldier->profession));
    SetText(m_Name, soldier->Names());
    SetText(m_Ocptext, VKTools::GetJobName(soldier->profession));
    const auto* look = DataConfig::GetConfig<SpineConfig>(soldier->id, true);
    // The rank, profession and name are already set here, so a soldier without such an entry just
    // lacks his picture and its placement.
    if (!look) return;
    SetSprite(m_Image_hero, "CharacterPic/" + look->picNameQ);
    VKTools::SetOffset(&m_Image_hero->Object(), look->offsetXNewsoldier, look->offsetYNewsoldier,
                       look->scaleNewsoldier);
}

}  // namespace VK_UI
