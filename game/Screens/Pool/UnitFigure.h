#pragma once

#include "game/Screens/UIFormBase.h"

class SpineConfig;

namespace VK_UI {

// A unit in full size on a stage of its own: a moving figure, or a picture.
class UnitFigure final : public UIFormBase {
public:
    struct Place {
        float X = 0, Y = 0, Scale = 1;
    };
    // False for who has no looks. With a place, a picture stands there instead of where its row says.
    bool Show(int32_t unit, std::optional<Place> place = {});
    void Clear();

    // The unit enters: `end` is called once it stands there, or at once when nobody shows.
    void Enter(Call end);
    // Now.
    void EndEntrance();

    void ReleaseReferences() override;

private:
    void EnterPicture();

    Ref<SceneObject> m_figure;
    Call m_end;
    Bound<Image> m_CharacterImg{this, "m_CharacterImg"};
};

}  // namespace VK_UI
