/*
 * Lets the player change his stake and the way targets are found, with toggles that already lie
 * below a node of each panel. The toggles get their callbacks once, while the present choice is
 * shown at each entry. A choice goes into the player's data at once, but the two differ in when it
 * is sent: a new target mode immediately, the stake only when its panel is left.
 */
#include "engine/Tween/Tween.h"
#include "engine/UI/Control.h"
#include "game/Basics/Net/KeyValue/NetSendData.h"
#include "game/Basics/Net/NetConnectorManager.h"
#include "game/Fishery/FisheryTables.h"
#include "game/Fishery/Players.h"
#include "game/Fishery/UI/FisheryPanels.h"
#include "game/Fishery/UI/UIFisheryWeaponRoot.h"
#include "game/Fishery/Weapons/PriorityTargets.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/LegacyUI/UIComponentManager.h"

namespace Varnok {
namespace {

using namespace Events;
using Toggles = std::vector<Engine::Ref<Engine::Toggle>>;

void Report(std::string_view label, NetProtocol id, const char* key, int32_t value) {
    NetSendData data({key, value});
    NetConnectorManager::Send(label, static_cast<int32_t>(id), data);
}

// Without the node the list is empty, so callers need no check of their own.
Toggles TogglesBelow(const Engine::Ref<Engine::SceneObject>& node) {
    return node ? node->GetComponentsInChildren<Engine::Toggle>(true) : Toggles();
}

}  // namespace

// The player chooses his stake among those of the scene.
class UIFisheryRatioChoose final : public FisheryCover {
    enum Node { CloseButton = 1, Panel, Ratios, Count, Chosen, Mask, Beside };

public:
    // The stake belongs to the weapon, so this panel raises no pause events.
    UIFisheryRatioChoose() : FisheryCover(false) {}

    void Awake() override {
        FisheryCover::Awake();
        for (const Node node : {CloseButton, Beside}) AddButtonCallback(node, {this, &UIFisheryRatioChoose::Leave});
    }
    void UIEnter() override {
        FisheryCover::UIEnter();
        m_Closing = false;
        // Tried again at each entry until it succeeds, and never after that, because a second run
        // would add every callback twice.
        if (!m_Bound) m_Bound = Bind();
        const auto self = GlobalPlayerData::GetSelf();
        float height = 0;
        ForEach([&](const WeaponRatio& row) {
            if (self && row.ratioValue == self->currentMultiple) height = row.uiHeight;
        });
        // Without a row for the present stake the height is still 0, and the mask keeps its size.
        GrowMask(height);
    }

    float m_CloseDelay = 0.2f;  // seconds, for the animation
    ENGINE_RECORD(UIFisheryRatioChoose, m_CloseDelay)

private:
    std::string NodeFilename() const override { return "UIFisheryRatioChoose"; }

    static void ForEach(const std::function<void(const WeaponRatio&)>& action) {
        if (const SceneRatio* scene = WeaponRatioManager::Instance().GetData(GlobalCoreData::currentScene))
            scene->ForEach(action);
    }

    // Both failures return before any toggle is touched, so a later attempt starts afresh. More
    // toggles than rows are fine: with 5 rows and 8 toggles the last three are hidden. With 5 rows
    // and 4 toggles nothing is bound and the log gets an error.
    bool Bind() {
        const Toggles toggles = TogglesBelow(GetNode(Ratios));
        std::vector<WeaponRatio> rows;
        ForEach([&](const WeaponRatio& row) { rows.push_back(row); });
        if (rows.empty() || toggles.empty()) return false;
        if (toggles.size() < rows.size()) {
            LogManager::FormatError(
                "UIFisheryRatioChoose init ratios ui the number of data( {0} ) is greater than the "
                "number of nodes( {1} )",
                rows.size(), toggles.size());
            return false;
        }
        for (size_t i = 0; i < toggles.size(); ++i) {
            toggles[i]->Object().SetActive(i < rows.size());
            if (i >= rows.size()) continue;
            UIComponentManager::TextSetContent(toggles[i]->Object().FindAnywhere("nub_reat"),
                                               Engine::ToText(rows[i].ratioValue));
            // The callback holds its own copy of the row, as rows ends with this function.
            toggles[i]->Changed.Add([this, row = rows[i]](bool on) {
                // Toggles also report being switched off, which isn't a choice.
                if (on) Apply(row);
            });
        }
        return true;
    }

    // Changes only this side: the player's data, the weapon's screen and the panel. Trying several
    // stakes therefore sends nothing until Leave reports the last one.
    void Apply(const WeaponRatio& row) {
        if (const auto self = GlobalPlayerData::GetSelf()) self->currentMultiple = row.ratioValue;
        if (const auto weapon = UIFisheryWeaponRoot::Instance()) weapon->SetRatio(row.ratioValue);
        SetTextContent(Chosen, Engine::ToText(row.ratioValue));
        GrowMask(row.uiHeight);
    }

    // Starts from the mask's present height, so a choice made during the animation goes on from
    // where the mask is. A height of 0 or less means no change.
    void GrowMask(float height) {
        const auto mask = FindComponent<Engine::Rectangle>(Mask);
        if (!mask || height <= 0) return;
        Engine::Tweens::Start(mask, mask->Size().y, height, 1, Engine::TweenClock::Real,
                              [mask](float now) { mask->SetHeight(now); }, {.Ease = Engine::Ease::OutQuint});
    }

    void Leave() {
        // The panel stays up during the delay, and a second touch in that time would send the
        // stake and close again.
        if (std::exchange(m_Closing, true)) return;
        Trigger(Panel, "Reat_popwin_close");
        if (const auto self = GlobalPlayerData::GetSelf())
            Report("改变武器倍率", NetProtocol::ChangeWeaponRatio, "Ratio", self->currentMultiple);
        // Real time, so the panel closes even if the game's time stands still.
        Engine::Tweens::Call(this, m_CloseDelay, Engine::TweenClock::Real, [this] {
            m_Closing = false;
            Close();
        });
    }

    bool m_Bound = false, m_Closing = false;
};
ENGINE_REGISTER(UIFisheryRatioChoose, UIElement);

// How the turret chooses whom to shoot at.
class UIFisheryTargetChoose final : public FisheryCover {
    enum Node { CloseButton = 1, Group, Modes, Beside };

public:
    void Awake() override {
        FisheryCover::Awake();
        for (const Node node : {CloseButton, Beside}) AddButtonCallback(node, {this, &UIFisheryTargetChoose::Close});
    }
    void UIEnter() override {
        FisheryCover::UIEnter();
        const auto self = GlobalPlayerData::GetSelf();
        // Leaves before m_First is used up, so the callbacks are still added at a later entry when
        // the player is there.
        if (!self) return;
        const Toggles toggles = TogglesBelow(GetNode(Modes));
        const bool first = std::exchange(m_First, false);
        for (int32_t mode = 0; mode < static_cast<int32_t>(toggles.size()); ++mode) {
            const auto& toggle = toggles[static_cast<size_t>(mode)];
            if (first)
                toggle->Changed.Add([this, mode](bool on) {
                    if (on) Choose(mode);
                });
            // Switching on the present mode may run the callback just added; Choose sees that the
            // mode is the same and sends nothing.
            if (mode == self->currentFindMode) toggle->SetOn(true);
        }
    }
    void UIExit() override {
        // Raised at each exit, whether or not the mode has changed.
        EventDispatcher::TriggerEvent(UIEvent::RefreshTargetPanel);
        FisheryCover::UIExit();
    }

private:
    std::string NodeFilename() const override { return "UIFisheryTargetChoose"; }
    void Choose(int32_t mode) {
        const auto self = GlobalPlayerData::GetSelf();
        // Only a real change goes on to the player's data, CommonTargetManager and the network.
        if (!self || self->currentFindMode == mode) return;
        self->currentFindMode = mode;
        CommonTargetManager::SetFindMode(mode);
        Report("改变目标查找模式", NetProtocol::ChangeTargetFindMode, "Mode", mode);
    }
    bool m_First = true;
};
ENGINE_REGISTER(UIFisheryTargetChoose, UIElement);

// A place for the choice of weapons.
class UIFisheryWeaponChoose final : public UIElement {
public:
    // Based on UIElement and not on FisheryCover, so it shows and hides without pausing the
    // weapon.
    void UIEnter() override { UIShow(); }
    void UIExit() override { UIHide(); }

private:
    std::string NodeFilename() const override { return "UIFisheryWeaponChoose"; }
};
ENGINE_REGISTER(UIFisheryWeaponChoose, UIElement);

}  // namespace Varnok
