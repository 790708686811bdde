/*
 * Declares a panel that lists one pool's rewards in five sections, filled by a call to ShowDetails
 * after OnInit has hidden it.
 */
#pragma once

#include "game/Screens/UIFormBase.h"

class PoolConfig;
class PoolGroupConfig;

namespace VK_UI {

// What a pool holds, tier by tier, and how likely each of them is.
class PoolDetailUIGroup final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    // Shows the group itself, so the caller needs no separate Show. An unknown pool changes
    // nothing.
    void ShowDetails(int32_t pool);

private:
    struct Section {
        // Share and Heads are looked up below Node, so the first section finds its text at
        // m_CommonDetail/m_common_cardNum.
        Section(UIFormBase* form, const std::string& node, const std::string& share, const std::string& heads)
            : Node(form, node), Share(form, node + "/" + share), Heads(form, node + "/" + heads) {}
        Bound<SceneObject> Node;
        Bound<Text> Share;
        Bound<SceneObject> Heads;
    };
    // A coroutine copies a parameter passed by value into its frame, so heads stays valid while
    // the card loads.
    Task<Ref<SceneObject>> ShowHead(Ref<SceneObject> heads, const PoolGroupConfig* row, int32_t grade);

    // From the lowest.
    Section m_Sections[5] = {{this, "m_CommonDetail", "m_common_cardNum", "m_CommonSoldier"},
                             {this, "m_FineDetail", "m_fine_cardNum", "m_FineSoldier"},
                             {this, "m_RareDetail", "m_rare_cardNum", "m_RareSoldier"},
                             {this, "m_EpicDetail", "m_epic_cardNum", "m_EpicSoldier"},
                             {this, "m_LegendDetail", "m_legend_cardNum", "m_LegendSoldier"}};
    Bound<Button> m_shutDetail{this, "m_shutDetail"};
    Bound<Button> m_close1{this, "m_close1"};
};

}  // namespace VK_UI
