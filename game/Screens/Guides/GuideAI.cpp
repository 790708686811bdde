/*
 * Starts the behaviour trees of tutorials, each on an actor of its own. Run makes the actor,
 * starts the tree and removes the actor again if the tree does not start. StartGuideAI uses it for
 * the battle's guide, which mGuideActor holds until ClearAI or the next start.
 * UIFormBase::PlayGuide, which is set here, uses it for forms and returns a FormGuide, whose end
 * is also the end of the tutorial.
 */
#include "game/Screens/Guides/GuideAI.h"

#include "game/Framework/Actors/ActorManager.h"
#include "game/Framework/Data/StaticDefine.h"
#include "game/Screens/Guides/GuideCommonComponent.h"
#include "game/Screens/Guides/GuideUIComponent.h"
#include "game/Screens/Guides/MiniGameAIComponent.h"
#include "game/World/Cameras/CameraFollow.h"

namespace AI {

using Logic::ActorManager;

namespace {

constexpr int32_t BattleGuide = -1, ScreenGuide = -2;  // types of actors
constexpr uint64_t BattleGuideId = 1001;

GuideAI::Actor Run(int32_t type, uint64_t id, const std::string& tree, const Engine::Ref<GuideAI::GuideAIData>& data,
                   const std::string& title) {
    if (!ActorManager::Instance) return {};
    const GuideAI::Actor actor = ActorManager::Instance->CreateCommonActor(type, id);
    actor->SetAIData(data);
    const std::string info = Engine::Format("[{0}:{1}]  {2}", actor->id(), actor->type(), title);
    const auto running = ActorAIComponent::RunAI(actor, tree, data, {}, info);
    if (!running) {
        // Without a tree the actor would stay in the manager with nothing to do. Callers take the
        // null as the sign of failure.
        ActorManager::Instance->DestoryActor(actor);
        return {};
    }
    running->mBlackboard->SetDataValue("EXT_INFO", info);
    actor->AddComponent<GuideCommonComponent>();
    return actor;
}

// Lives as long as the form wants its tutorial.
class FormGuide final : public Engine::Counted {
public:
    explicit FormGuide(GuideAI::Actor actor) : m_actor(std::move(actor)) {}
    ~FormGuide() override {
        // The manager may be gone before the form lets go of its guide.
        if (ActorManager::Instance) ActorManager::Instance->DestoryActor(m_actor);
    }

private:
    const GuideAI::Actor m_actor;
};

// The bool exists only for its initialiser, which sets PlayGuide during static initialisation
// without anyone having to call it.
[[maybe_unused]] const bool s_plays = [] {
    VK_UI::UIFormBase::PlayGuide = [](const std::string& name,
                                      const Engine::Ref<VK_UI::UIFormBase>& form) -> Engine::Ref<Engine::Counted> {
        const std::string tree = name.empty() ? "guide_" + form->ClassName() : name;
        // Without a name, a form of class Foo looks for guide_Foo, and having no such tree is
        // normal: null, and no error. A tree asked for by name is not looked up here, so its
        // failure is logged below.
        if (!ActorManager::Instance || (name.empty() && !Engine::Content::Find("Trees/" + tree + ".xml"))) return {};
        const auto data = Engine::Make<GuideAI::GuideAIData>();
        data->mUIFrom = form;
        const auto actor = Run(ScreenGuide, static_cast<uint32_t>(StaticDefine::StringID(tree)), tree, data,
                               "新手UI引导: [" + form->ClassName() + " ]");
        if (!actor) {
            LOG::logError("初始引导AI " + form->ClassName() + "  创建失败, 可能不存在 : " + tree);
            return {};
        }
        actor->AddComponent<UIGuideAI>();
        return Engine::Make<FormGuide>(actor);
    };
    return true;
}();

}  // namespace

GuideAI::Actor GuideAI::StartGuideAI(const std::string& aiResourceName, int32_t id, const std::string& title,
                                     Engine::Ref<GuideAIData> data) {
    // Comes first because the battle's guide has a fixed type and id, which the old and the new
    // actor would share. An empty name therefore just ends the running guide.
    ClearAI();
    if (aiResourceName.empty()) return {};
    if (!data) data = Engine::Make<GuideAIData>();
    // CameraMove adds to the camera's offset, so the value to return to is taken before the tree
    // runs.
    if (const auto camera = Varnok::CameraEntityFollow::Instance()) data->mCamerOffsetPos = camera->Offset;
    mGuideActor =
        Run(BattleGuide, BattleGuideId, aiResourceName, data, Engine::Format("新手引导: [{0} : {1}]", id, title));
    if (mGuideActor)
        mGuideActor->AddComponent<GuideUIComponent>();
    else
        LOG::logError("初始游戏AI创建失败, 可能不存在 : " + aiResourceName);
    return mGuideActor;
}

void GuideAI::StartMiniGame(const MapConfig& map) {
    if (const Actor actor = StartGuideAI(map.guideAIResource, map.id, map.title, Engine::Make<MiniGameData>(map)))
        actor->AddComponent<MiniGameAIComponent>();
    else
        LOG::logError("创建小游戏AI失败 : " + map.guideAIResource);
}

void GuideAI::ClearAI() {
    // mGuideActor is emptied before the actor is destroyed, so whatever looks at it meanwhile
    // finds none.
    if (const Actor actor = std::exchange(mGuideActor, {})) ActorManager::Instance->ImmediatelyDestoryActor(actor);
}

}  // namespace AI
