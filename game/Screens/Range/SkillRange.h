#pragma once

#include <cstdint>

namespace VK_UI {

// The scene "Skills": every skill of the table, and a few targets. A click lets whoever has the skill use it, again and
// again, until another one is chosen; the hero uses those that nobody has.
struct SkillRange {
    static inline int32_t First = 0;  // the skill to begin with
};

}  // namespace VK_UI
