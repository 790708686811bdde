/*
 * Hands the engine, in one call, a table that goes from the beginning of a picture's path to a way
 * of drawing it and a width and height.
 */
#include "game/Bootstrap/PictureStyles.h"

#include "engine/Render/Picture.h"

void Bootstrap::SetPictureStyles() {
    using Engine::DrawnKind;
    // Narrower beginnings stand above the wider ones that fit the same paths: CharacterPic/avatar
    // comes before CharacterPic/, and Body_ before the row for all of VK_Effect/. Put a new row
    // above any shorter one that its path also begins with.
    Engine::Picture::SetStyles({
        {"ItemIcon/", DrawnKind::Icon, 128, 128},
        {"SkillIcon/", DrawnKind::Emblem, 128, 128},
        {"CharacterPic/avatar", DrawnKind::Head, 160, 160},
        {"CharacterPic/Title", DrawnKind::Nothing, 300, 72},  // a ribbon behind words
        {"CharacterPic/", DrawnKind::Portrait, 512, 768},
        {"PicBackGround/", DrawnKind::Scenery, 1920, 1080},
        {"Assets/AddressData/VK_Textures/UI/LockUIForm/", DrawnKind::Emblem, 128, 128},
        {"MapTexture/TrialMapTile/", DrawnKind::Ground, 512, 512},
        {"MapTexture/", DrawnKind::Ground, 1920, 1080},
        {"Assets/AddressData/VK_Effect/blank", DrawnKind::Nothing, 128, 128},
        {"Assets/AddressData/VK_Effect/Body_", DrawnKind::Portrait, 1024, 640},  // 8 by 5 frames
        {"Assets/AddressData/VK_Effect/Shadow", DrawnKind::Shadow, 128, 128},
        {"Assets/AddressData/VK_Effect/Sign_", DrawnKind::Emblem, 64, 64},
        {"Assets/AddressData/VK_Effect/Item_", DrawnKind::Icon, 64, 64},
        {"Assets/AddressData/VK_Effect/Anim_", DrawnKind::Effect, 512, 512},  // 4 by 4 frames
        {"Assets/AddressData/VK_Effect/", DrawnKind::Effect, 128, 128},
    });
}
