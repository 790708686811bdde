/*
 * Shows units as skeleton figures and turns the row numbers of a sheet into clips. Load makes the
 * player and material; InitMonster or InitPlayer then sets the death row and opens SetTransform
 * and ChangeAni, which close again once the death clip is asked for. Update moves the bones and
 * then calls the bone events. Enabled views stand in a shared list, from which DrawSkeletons
 * builds their meshes.
 */
#include "game/World/Presentation/SpineControlScript.h"

#include "engine/App/WorldView.h"
#include "engine/Core/Numbers.h"
#include "engine/Core/Time.h"
#include "game/Framework/Timers/AITimer.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/MonsterConfig.h"
#include "game/World/Presentation/SpineInBattleManager.h"

ENGINE_REGISTER(SpineControlScript, Engine::Component);

namespace {

// Plain pointers that own nothing, so a view has to leave through OnDisable before it is
// destroyed.
std::vector<const SpineControlScript*> s_shown;

Engine::Ref<const Engine::Mesh> MeshOf(const Engine::SkeletonPlayer& player) {
    const Engine::Skeleton& figure = player.Figure();
    auto mesh = Engine::Make<Engine::Mesh>();
    for (const Engine::Skeleton::Part& part : figure.Parts) {
        const Engine::BonePose& bone = player.Bones()[static_cast<size_t>(part.Bone)];
        const auto first = static_cast<uint32_t>(mesh->Positions.size());
        for (const Engine::Vector2& point : part.Outline) {
            mesh->Positions.emplace_back(bone.Place(point), 0);
            mesh->Colours.push_back(part.Fill);
        }
        // A fan around the first point: four points starting at 8 give the triangles 8, 9, 10 and
        // 8, 10, 11. Fewer than three points give none.
        for (uint32_t i = 2; i < part.Outline.size(); ++i)
            mesh->Indices.insert(mesh->Indices.end(), {first, first + i - 1, first + i});
    }
    return mesh;
}

}  // namespace

void DrawSkeletons(Engine::SpriteList& sprites) {
    for (const SpineControlScript* view : s_shown)
        if (view->m_player) sprites.Add(view->m_Material, MeshOf(*view->m_player), view->Object().LocalToWorld());
}

void SpineControlScript::OnEnable() {
    // A static is initialized once, so the source is added once however many views are enabled.
    [[maybe_unused]] static const bool joined = (Engine::WorldView::AddSource(DrawSkeletons), true);
    s_shown.push_back(this);
}
void SpineControlScript::OnDisable() {
    std::erase(s_shown, this);
}
void SpineControlScript::ReleaseReferences() {
    m_player.reset();
    mUpdateBonesEventList.clear();
}

void SpineControlScript::Load(const std::string& address, int32_t renderQueue) {
    m_player = std::make_unique<Engine::SkeletonPlayer>(address);
    m_Material = Engine::Make<Engine::Material>(address);
    m_Material->RenderQueue = renderQueue;
}

void SpineControlScript::InitMonster(int32_t monsterId) {
    const MonsterConfig* monster = MonsterConfig::Get(monsterId);
    // An unknown number gives row 0, and the view still counts as initialized.
    m_dieAniRow = monster ? monster->dieRow : 0;
    isInit = true;
}
void SpineControlScript::InitPlayer(int32_t heroId) {
    const HeroConfig* hero = HeroConfig::Get(heroId);
    m_dieAniRow = hero ? hero->dieRow : 0;
    isInit = true;
}

void SpineControlScript::SetTransform(Engine::Vector3 position, const Engine::Quaternion& rotation,
                                      Engine::Vector2 offset) {
    // After its death the figure stays where it fell.
    if (!isInit) return;
    Object().SetPosition(position + Engine::Vector3(offset, 0));
    if (mbAllowFlipOver) Object().SetRotation(rotation);
}

void SpineControlScript::ChangeAni(int32_t aniId, float speed, bool bLoop) {
    if (!isInit || !m_player) return;
    // Checked before the ranges below, since the death row may be a number that would otherwise
    // mean an attack.
    if (aniId == m_dieAniRow) {
        if (!m_player->Has("die")) return;
        Play("die", speed, false);
        // No further clip or movement is taken until one of the Init methods runs again.
        isInit = false;
    } else if (aniId <= 2) {
        Play(aniId == 1 ? "idel" : "move", speed, true);
    } else {
        // Row 3 plays action1. Attacks run at speed 1, whatever speed was passed.
        Play("action" + std::to_string(aniId - 2), 1, bLoop);
    }
}

void SpineControlScript::Play(const std::string& clip, float speed, bool loop) {
    const Engine::SkeletonEntry* now = m_player->Current(0);
    // A clip that is already current doesn't start over, and its speed stays too;
    // SetAnimmationSpeed changes that.
    if (now && now->Name == clip) return;
    if (m_player->Play(0, clip, loop)) m_player->Speed = speed;
}

void SpineControlScript::SetAnimmationSpeed(float speed) {
    if (m_player) m_player->Speed = speed;
}

void SpineControlScript::AppendBoneEvent(const BoneEvent& event) {
    auto& events = mUpdateBonesEventList;
    // An event is held once, so a single RemoveBoneEvent is enough after repeated calls.
    if (std::find(events.begin(), events.end(), event) == events.end()) events.push_back(event);
}
void SpineControlScript::RemoveBoneEvent(const BoneEvent& event) {
    std::erase(mUpdateBonesEventList, event);
}

void SpineControlScript::Update() {
    if (!m_player) return;
    m_player->Advance(Engine::Time::Delta());
    // Goes through a copy because an event may add or remove others; one removed during the round
    // is still called in it. An event may also release the player, hence the check before each
    // call.
    for (const BoneEvent& event : std::vector<BoneEvent>(mUpdateBonesEventList))
        if (m_player) event(*m_player);
}

void SpineControlScript::DestroySpine(int32_t id, float time) {
    const auto destroy = [id, self = Engine::Ref<SpineControlScript>(this)] {
        // The number may stand for another view by then.
        if (VK_Base::SpineInBattleManager::FindSpine(id) == self) VK_Base::SpineInBattleManager::RemoveSpine(id);
        // The view may be gone before the timer runs.
        if (self) self->Object().Destroy();
    };
    // The timer gets thousandths, so 1.5 becomes 1500; up to 0.002 it happens at once.
    if (time > 0.002f)
        AITIME::AITimer::WaitSecond(Engine::Truncate(time * 1000), destroy);
    else
        destroy();
}
