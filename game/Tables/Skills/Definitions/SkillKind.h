#pragma once

#include <memory>
#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "engine/Core/Math.h"

// What the page about a skill says, in its order. An empty text stands for what a skill hasn't got.
struct SkillShowDetail {
    std::string damageRate, speed, range, repRadius, num, attackNum, radius, lifeTime;
};

// One of these texts before it is written: a number, a word, an area, the size of an effect, or two of them with a
// stroke between.
class SkillText {
public:
    SkillText() = default;
    SkillText(int32_t number) : m_first(number) {}
    SkillText(float number) : m_first(number) {}
    SkillText(const char* word) : m_first(word) {}
    SkillText(Engine::Vector2 area) : m_first(area.x), m_second(area.y), m_between("x") {}
    // By its picture, or by its body; of round ones the radius.
    static SkillText Picture(int32_t effect) { return Size{effect, false}; }
    static SkillText Body(int32_t effect) { return Size{effect, true}; }
    friend SkillText operator/(SkillText a, const SkillText& b) {
        a.m_second = b.m_first;
        a.m_between = "/";
        return a;
    }

    std::string Write() const;

private:
    struct Size {
        int32_t Effect;
        bool OfBody;
    };
    using Part = std::variant<std::monostate, int32_t, float, const char*, Size>;
    SkillText(Size size) : m_first(size) {}
    static std::string Write(const Part& part);

    Part m_first, m_second;
    const char* m_between = "";
};
inline constexpr const char* WholeScreen = "全屏";  // for a range
struct SkillTexts {
    SkillText damageRate{}, speed{}, range{}, repRadius{}, num{}, attackNum{}, radius{}, lifeTime{};
};

// What a skill says of itself by its kind; what is left out is as with all skills. docs/skills.md tells how a kind is
// written.
struct SkillKind {
    // The class that acts for a unit, "Skill::FireBallSkillAI". None for kinds that reach units in another way.
    const char* Runtime = nullptr;
    std::optional<float> AttackDistance{}, BulletSpeed{}, DuringTime{}, StartByHpRate{};
    int32_t Penetration = 0;
    int32_t RunCount = 0;  // uses until it is gone; 0 for any number
    int32_t BeheadedHpRateByPenetration = 0, BeheadedDeadEffect = 0;
    SkillTexts Texts{};
};

// In the struct of a kind; the rest stands in its .cpp file, below SKILL.
#define SKILL_KIND                             \
    static const Engine::FieldTable& Fields(); \
    SkillKind Kind() const override;

// All kinds that there are.
class SkillConfig;
struct SkillKinds {
    using Make = std::shared_ptr<SkillConfig> (*)();
    static bool Add(Make make);
    // A row of each, with its defaults.
    static std::vector<std::shared_ptr<SkillConfig>> All();
    // The runtimes that kinds name and that don't exist yet.
    static std::vector<std::string> MissingRuntimes();
};
