/*
 * Rewrites one row of the board at each RefreshAttackInfoPanel and highlights that row alone,
 * while the texts of the others stay.
 */
#include "game/Fishery/FisheryAttackInfoManager.h"
#include "game/World/LegacyUI/UIElement.h"

namespace Varnok {

// The board of the last attacks, for those who test the game.
class UIFisheryAttackInfo final : public UIElement {
    using Manager = FisheryAttackInfoManager;
    // Each number is where a column starts, and the row is added to it: the name in row 2 is node
    // 12, its gold node 52.
    enum Node { Highlight = 1, AttackName = 10, Hits = 20, Sent = 30, Confirmed = 40, Gold = 50 };

public:
    void Awake() override {
        UIElement::Awake();
        ListenTo(Events::UIEvent::RefreshAttackInfoPanel, {this, &UIFisheryAttackInfo::Refresh});
    }

private:
    std::string NodeFilename() const override { return "UIFisheryAttackInfo"; }

    void Refresh(const Manager::Element& source, const Manager::Board& displays, int32_t row) {
        for (int32_t each = 0; each < Manager::showCount; ++each) SetNodeActive(Highlight + each, each == row);
        // The row must lie within the board, since at() throws otherwise.
        const Manager::ShowElement& shown = displays.at(static_cast<size_t>(row));
        SetTextContent(AttackName + row, source.name);
        // A count below 0 is left empty; 0 is written.
        for (const auto& [node, number] : {std::pair(Hits, shown.hitCount),
                                           {Sent, shown.sendCount},
                                           {Confirmed, shown.serverInfo.count},
                                           {Gold, shown.serverInfo.gold}})
            SetTextContent(node + row, number < 0 ? "" : Engine::ToText(number));
    }
};
ENGINE_REGISTER(UIFisheryAttackInfo, UIElement);

}  // namespace Varnok
