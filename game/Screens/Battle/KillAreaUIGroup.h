#pragma once

#include <deque>

#include "game/Battle/StatisticalData.h"
#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// A soldier or the hero has reached a number of kills that is worth a word.
class KillNumUIItem final : public UIFormBase {
public:
    void RefreshUI(const KillData& data);

private:
    Engine::BoundList<SceneObject> m_bg{this, "m_killDb/m_bg{0}", 1, 4};  // for the milestones
    Bound<Image> m_character{this, "m_character"};
    Bound<Text> m_name{this, "m_name"};
    Bound<Text> m_num{this, "m_num"};
};

// The last two of them, for a while.
class KillAreaUIGroup final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    FreeTask<> LoadKillItems();
    void ShowKill(KillData kill);
    void RefreshKillUI();

    std::deque<KillData> mShowKillDataList;
    std::vector<Ref<KillNumUIItem>> m_KillItems;
};

}  // namespace VK_UI
