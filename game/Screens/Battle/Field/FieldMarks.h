#pragma once

#include "game/Screens/Battle/Field/FieldMark.h"
#include "game/World/Records/BattleRecords.h"

namespace VK_UI {

// How far the hero has opened a chest or a building.
class BuildingUnlock final : public FieldMark {
public:
    struct BuildingUnlockData {
        Entity entity;
        int32_t typeNum = 0;  // of a building; 0 for a chest
    };
    void OnInit(const Value& userdata) override;

private:
    bool Refresh() override;
    Bound<Image> m_circle{this, "m_circle"};
    Bound<Text> m_persent{this, "m_persent"};
    Bound<SceneObject> m_imgtype0{this, "m_imgtype0"};
    Engine::BoundList<SceneObject> m_imgtype{this, "m_imgtype{0}", 14, 16};
};

// What somebody, or something, on the field says. Opened with a VK_Base::BattleParts::Bubble.
class NPCTalkUIItem final : public FieldMark {
public:
    void OnInit(const Value& userdata) override;

private:
    bool Refresh() override;
    bool m_isNpc = false;
    Bound<Text> m_Text{this, "m_Text"};
};

// Which soldiers wait there for the hero. Opened with a VK_Base::BattleParts::Bubble.
class SummonSoldierItem final : public FieldMark {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<Image> m_Head{this, "m_Head"};
};

// Points from the border of the screen to what lies beyond it. Opened with a VK_Battle::PromptArrowComponent.
class PromtArrow final : public FieldMark {
public:
    void OnInit(const Value& userdata) override;

private:
    void Place(Engine::Vector3 point) override;
    VK_Battle::PromptArrowComponent m_promptArrowComponent;
    int32_t m_Shown = -1;  // metres
    Bound<SceneObject> Arrow{this, "Arrow"};
    Bound<Image> Icon{this, "Icon"};
    Bound<Text> Distance{this, "Distance"};
};

// The name of what lies there for the account. Opened with a VK_Base::BattleParts::DropGlow.
class BattleEquipmentText final : public FieldMark {
public:
    void OnInit(const Value& userdata) override;

private:
    void Place(Engine::Vector3 point) override;
    float Width() const;

    Bound<Text> nameText{this, "nameText"};
};

// How far a unit has charged its shot. Opened with the unit and an offset.
class UISkillChargeBar final : public FieldMark {
public:
    using Target = std::pair<Entity, Engine::Vector3>;
    void OnInit(const Value& userdata) override;
    void SetSlider(float progress);

private:
    bool Refresh() override;
    Bound<Image> slider{this, "slider"};
    Bound<SceneObject> maxImg{this, "maxImg"};
};

// A line of text somewhere on the screen, for a while.
class Subtitles final : public UIFormBase {
public:
    struct SubtitlesData {
        Engine::Vector2 pos{};  // from the middle
        float time = 0;         // seconds
        std::string text;       // key
    };
    void OnInit(const Value& userdata) override;
    void OnUpdate() override;  // it makes way for windows

private:
    Bound<Engine::CanvasGroup> m_Whole{this, "."};
    Bound<Text> m_Text{this, "m_Text"};
};

}  // namespace VK_UI
