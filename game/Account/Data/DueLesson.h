#pragma once

namespace VK_Base {

// A lesson that waits for the player. It is kept on the device, for each player, until its screen has given it: he may
// close the game before that.
class DueLesson {
public:
    explicit constexpr DueLesson(const char* name) : m_name(name) {}
    DueLesson(const DueLesson&) = delete;
    DueLesson& operator=(bool isDue);
    operator bool() const;

    // He gets it now, or has found out himself. Whether it was due.
    bool Take();
    // The same, and now that one is due.
    void GoOnWith(DueLesson& next);

private:
    const char* const m_name;
};

}  // namespace VK_Base
