/*
 * Draws the crowd of an OrcaDemonstration, which must be a component of the same object, and does
 * not move it. Awake sets up the entity world and the hero's figure. From then on LateUpdate
 * copies places and headings from the crowd into the figures' transforms, and outlines the walls
 * with debug lines.
 */
#include "engine/App/DebugLines.h"
#include "engine/Ecs/Transforms.h"
#include "game/World/Avoidance/OrcaSetups.h"
#include "game/World/Effects/ShaderProperties.h"
#include "game/World/Entities/Entity2DCreator.h"
#include "game/World/Entities/Ground.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/PlayerController.h"

namespace Varnok {
namespace {

using Engine::Entity, Engine::LocalTransform, Engine::Vector3;

// Gives a figure to each agent of the demonstration beside it, and to the PlayerController: the scene "Ring".
class CrowdView : public Engine::Component {
    static constexpr const char* Sheets[] = {"CharacterPic/lancer.png", "CharacterPic/mage.png",
                                             "CharacterPic/knight.png", "CharacterPic/ranger.png"};

    // The world comes first, because Figure adds its components to it.
    void Awake() override {
        EntityWorldManager::Initialize();
        Entity2DCreator::Initialize();
        SystemGroupManager::AddSystem(SystemGroupManager::Classify::Battle);
        LayGround({48, 28});
        m_player = Figure("CharacterPic/hero.png");
    }
    // The figures are not removed one by one; the whole world is given up.
    void OnDestroy() override { EntityWorldManager::Exit(); }

    void LateUpdate() override {
        const auto crowd = Object().GetComponent<OrcaDemonstration>();
        const auto& agents = crowd->Agents().GetVertices();
        while (m_figures.size() < agents.size()) m_figures.push_back(Figure(Sheets[m_figures.size() % 4]));
        // Figures belong to agents by index. They are added when the crowd grows, and the sheets
        // repeat: index 5 gets 5 % 4 = 1, the mage.
        for (size_t i = 0; i < agents.size(); ++i) Show(m_figures[i], agents[i]->position, agents[i]->velocity.x);
        if (const auto player = PlayerController::Instance()) Show(m_player, player->Object().Position(), 0);
        for (int i = 0; i < crowd->Walls().GetCount(); ++i) {
            const auto& points = crowd->Walls().GetObstacle(i)->GetVertices();
            // The modulo closes the outline: of four points, the last line runs from 3 back to 0.
            for (size_t k = 0; k < points.size(); ++k)
                Engine::DebugLines::Add(points[k]->position, points[(k + 1) % points.size()]->position,
                                        {1, 0.9f, 0.5f, 1});
        }
    }

    static Entity Figure(const char* sheet) {
        const Entity figure = Entity2DCreator::CreateEntity({2, 2}, {1, 8, 3, sheet, 0}, {});
        EntityWorldManager::World().Add(figure, AFPropertyRowComponent{2});
        EntityWorldManager::World().Add(figure, AFPropertyTotalComponent{0.8f});
        return figure;
    }
    // Whoever stands lower on the screen is in front.
    static void Show(Entity figure, Vector3 place, float way) {
        auto& shown = EntityWorldManager::World().Get<LocalTransform>(figure);
        // Depth follows height: y = 10 gives z = 1, y = -10 gives z = -1.
        shown.Position = {place.x, place.y, place.y * 0.1f};
        // Below 0.3 the figure keeps the side it faced, so that small pushes don't flip it. The
        // player is shown with 0 and thus never turns.
        if (std::abs(way) > 0.3f) shown.Rotation = Engine::FromEuler({0, way < 0 ? 180.0f : 0.0f, 0});
    }

    Entity m_player;
    std::vector<Entity> m_figures;
};
ENGINE_REGISTER(CrowdView, Engine::Component);

}  // namespace
}  // namespace Varnok
