#pragma once

#include "game/Framework/BehaviourTree/ActorAIComponent.h"
#include "game/Framework/BehaviourTree/NewAINode.h"
#include "game/Tables/Config/Maps/MapConfig.h"
#include "game/World/Scenes/GameManager.h"

namespace VK_UI {
class UIFormBase;
}

namespace AI {

// What leads through a battle, or explains a screen: a behaviour tree with an actor of its own, whose actions are the
// methods of GuideCommonComponent and GuideUIComponent. There is one at a time for the battle, and one for each open
// form that has a tutorial.
struct GuideAI {
    class GuideAIData : public Engine::Counted, public IAIData {
    public:
        Engine::Vector3 mCamerOffsetPos{};        // as it was when the guide began
        Engine::Weak<VK_UI::UIFormBase> mUIFrom;  // whose tutorial it is; none in a battle
    };
    using Actor = Engine::Ref<Logic::Actor>;

    static inline Actor mGuideActor;  // of the battle

    // In place of the one that runs. Null without a name or a tree.
    static Actor StartGuideAI(const std::string& aiResourceName, int32_t id, const std::string& title,
                              Engine::Ref<GuideAIData> data = {});
    static void StartAI(const MapConfig& map) { StartGuideAI(map.guideAIResource, map.id, map.title); }
    static void StartMiniGame(const MapConfig& map);
    static void StartVarnok(const MapConfig& map) { StartGuideAI("varnok_guide_ai", map.id, map.title); }
    static void ClearAI();
};

// The game stands still as long as this lives.
class GuidePause {
public:
    explicit GuidePause(std::string key) : m_key(std::move(key)) { Varnok::GameManager::SetGamePause(true, m_key); }
    GuidePause(const GuidePause&) = delete;
    ~GuidePause() { Varnok::GameManager::SetGamePause(false, m_key); }

private:
    const std::string m_key;
};

// Actions of trees, as they are called.
class GuideActions : public Logic::tComponent {
public:
    using Board = Engine::Ref<Trellisk::Blackboard>;
    using Event = std::shared_ptr<NiceData>;
    using Node = Engine::Ref<Trellisk::BehaviourTree::NewAINode>;
    template <class T = void>
    using Task = Engine::Task<T>;
};

}  // namespace AI
