/*
 * Keeps a block of monsters in a grid around one leader and dissolves it when one of them is
 * attacked. A member's index is its slot; SelectMainAI looks for a leader, and UpdateMainAI
 * installs it and stores the offset from which UpdateAllPosition derives everybody else's place.
 * Order, leader and offset belong together: a swap of members without a new offset would shift the
 * whole grid.
 */
#include "game/Minds/MatrixData.h"

#include "game/Framework/LOG.h"
#include "game/Minds/MonsterAIManager.h"
#include "game/Minds/Skills/AIManager.h"
#include "game/Minds/Walking.h"
#include "game/World/Avoidance/OrcaUtils.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Records/BattleRecords.h"
#include "game/World/Units/UnitComponents.h"

namespace MonsterAI {

using namespace Varnok;
using Manager = EntityCommonManager;

static Engine::Ref<MonsterAIData> MindOf(Engine::Entity monster) {
    const auto actor = AI::AIManager::FindActor(monster);
    return actor ? actor->AIData().As<MonsterAIData>() : Engine::Ref<MonsterAIData>();
}
// A monster without a health component counts as dead, and so does one with less than one point
// left.
static bool IsAlive(Engine::Entity monster) {
    HealthComponent health;
    return Manager::QueryComponent(monster, health) && health.current >= 1;
}

std::shared_ptr<MatrixData> MatrixData::Form(const std::vector<Entity>& members, Engine::Vector4 param) {
    const auto group = std::make_shared<MatrixData>();
    group->mMatrixMember = members;
    group->mMatrixParam = param;
    group->UpdateMatrix();
    return group;
}

void MatrixData::UpdateMatrix() {
    // The timer holds a weak pointer, so it doesn't keep a vanished group alive. That needs an
    // owning shared_ptr, hence Form calls this after make_shared.
    AITIME::AITimer::ExWaitSecond(2, [group = weak_from_this()] {
        if (const auto self = group.lock()) self->mbCanJieSan = true;
    });
}

// --- The grid

MatrixData::Vector2 MatrixData::SlotOf(size_t index) const {
    // At least one row, or the division would fail. With {5, 4, 1.3, 1.3} index 7 is column 1, row
    // 2, so (1.3, 2.6).
    const size_t rows = std::max<size_t>(Rows(), 1);
    return {static_cast<float>(index / rows) * mMatrixParam.w, static_cast<float>(index % rows) * mMatrixParam.z};
}

// The one in the middle, or whoever is nearest to it when fewer have come.
size_t MatrixData::Centre() const {
    const size_t rows = std::max<size_t>(Rows(), 1), columns = std::max<size_t>(Columns(), 1);
    // Five rows and four columns give slot 3 / 2 * 5 + 4 / 2 = 7. If only six have come, slot 2 is
    // the nearest to it.
    const Vector2 middle = SlotOf((columns - 1) / 2 * rows + (rows - 1) / 2);
    size_t nearest = 0;
    for (size_t i = 1; i < mMatrixMember.size(); ++i)
        if (glm::distance(SlotOf(i), middle) < glm::distance(SlotOf(nearest), middle)) nearest = i;
    return nearest;
}

// --- Who leads

bool MatrixData::SelectMainAI(bool bCheckNowOk) {
    if (mMatrixMember.empty()) return false;
    if (bCheckNowOk && mNowMainAI) return true;
    mNowMainAI = {};
    for (const Entity member : std::vector(mMatrixMember)) {
        if (!bCheckNowOk && !IsAlive(member)) continue;
        const auto mind = MindOf(member);
        // ClearMonsterAI sets a dying monster to Normal before it gets here, so it can't succeed
        // itself.
        if (mind && mind->mMatrixData && mind->mStateMode == StateMode::Matrix && UpdateMainAI(mind, bCheckNowOk))
            return true;
    }
    return false;
}

bool MatrixData::UpdateMainAI(const Mind& aiData, bool bReady) {
    const auto place = std::find(mMatrixMember.begin(), mMatrixMember.end(), aiData->mOwnerEntity);
    if (place == mMatrixMember.end()) {
        // A scattered group has an empty list, where nobody can be found and nothing needs
        // logging.
        if (!mMatrixMember.empty())
            LOG::logError(Engine::Format("未找到 {0} 阵列位置", Skill::NameOf(aiData->mOwnerEntity)));
        return false;
    }
    auto slot = static_cast<size_t>(place - mMatrixMember.begin());
    // A new group swaps its leader into the middle slot. A later one leads from its own slot, so
    // nobody changes places.
    if (bReady) std::swap(*place, mMatrixMember[slot = Centre()]);
    // From slot 7 the offset is (-1.3, -2.6), so slot 12 at (2.6, 2.6) comes to stand 1.3 beside
    // the leader.
    mOffSetPosition = -SlotOf(slot);
    mNowMainAI = aiData;
    aiData->mBlackboard->SetDataValue("IS_MAIN", true);
    if (!bReady) aiData->RestartAI();
    return true;
}

// --- Where they stand

// In an instant. The crowd hears of it, or it would carry the monster back.
static void Put(Engine::Entity monster, Engine::Vector2 place) {
    if (const auto agent = OrcaUtils::FindAgent(monster)) agent->moveData = {EMoveState::eSetPosition, place, 0};
    if (auto* transform = EntityWorldManager::World().Find<Engine::LocalTransform>(monster))
        transform->Position = {place, transform->Position.z};
}

bool MatrixData::UpdateAllPosition(const Mind& mainAIData, Vector3 mainPositon, bool bSetNowPos) {
    if (mMatrixMember.empty()) return false;
    if (mainAIData != mNowMainAI.Lock() && !UpdateMainAI(mainAIData, false)) return false;
    for (size_t i = 0; i < mMatrixMember.size(); ++i) {
        const Entity member = mMatrixMember[i];
        // The dead keep their index, so the others keep their slots.
        if (member == mainAIData->mOwnerEntity || !IsAlive(member)) continue;
        const Vector2 target = Vector2(mainPositon) + mOffSetPosition + SlotOf(i);
        if (bSetNowPos)
            Put(member, target);
        else
            AI::Walker(member).HoldAt(target);
    }
    return true;
}

void MatrixData::UpdateAllPosition() {
    const Mind leader = mNowMainAI.Lock();
    Vector3 place;
    if (leader && Manager::QueryPosition(leader->mOwnerEntity, place)) UpdateAllPosition(leader, place, true);
}

void MatrixData::SetMainCenter(Vector3 center) {
    if (mMatrixMember.empty()) return;
    if (const Mind leader = mNowMainAI.Lock()) leader->mBlackboard->SetDataValue("IS_MAIN", false);
    // Dropped first, as SelectMainAI(true) keeps a leader that is set.
    mNowMainAI = {};
    SelectMainAI(true);
    const Mind leader = mNowMainAI.Lock();
    if (!leader) return;
    // The leader goes first, since UpdateAllPosition reads where he stands.
    Put(leader->mOwnerEntity, Vector2(center));
    UpdateAllPosition();
}

// --- They scatter

void MatrixData::CheckJieSan(Entity matrixMonster, Entity) {
    const auto data = AI::AIManager::FindAIData(matrixMonster, false);
    const auto mind = Engine::Cast<MonsterAIData>(data);
    if (!mind || !mind->mMatrixData || !mind->mMatrixData->mbCanJieSan) return;
    const auto keep = mind->mMatrixData;  // the last of them lets go of it
    keep->JieSanMatrix();
}

void MatrixData::JieSanMatrix() {
    mNowMainAI = {};
    // Emptied before the loop, so whatever calls back into the group meanwhile finds no members.
    for (const Entity member : std::exchange(mMatrixMember, {})) {
        Manager::RemoveTagImmediate<MatrixMonsterTag>(member);
        if (!Manager::ExistEntity(member) || Manager::HasTag<RemoveTag>(member)
            || Manager::HasTag<VK_Battle::HPZeroTag>(member))
            continue;
        MonsterAIManager::Destroy(member);
        if (ClassifyComponent row; Manager::QuerySharedComponent(member, row))
            MonsterAIManager::CreateMonsterAI(row.classifyID, member, StateMode::Normal, {}, false, "monster_ai");
    }
}

}  // namespace MonsterAI
