#pragma once

#include "game/Screens/Battle/CardDraw.h"

namespace VK_UI {

// What the first level-ups on some early maps offer, in place of the usual draw or beside it, so that a new player
// learns what cards are.
struct LevelLesson {
    int32_t Hint = 0;  // the text "LevelUp_Guide_1"; 0 for none
    LevelCards Cards;  // none: the usual draw

    // Of the next level-up of this battle, which counts as shown from then on.
    static LevelLesson Next();
};

}  // namespace VK_UI
