#pragma once

#include <memory>

#include "engine/Core/Numbers.h"

#include "game/Minds/MonsterAIData.h"

namespace MonsterAI {

// Monsters that march as one: a grid about a main unit, who alone walks, while each of the others keeps to its slot.
// When he dies, another one leads. Two seconds after they have formed, the first ordinary attack on one of them
// scatters them, and each fights for itself.
class MatrixData : public std::enable_shared_from_this<MatrixData> {
public:
    using Entity = Engine::Entity;
    using Vector2 = Engine::Vector2;
    using Vector3 = Engine::Vector3;
    using Mind = Engine::Ref<MonsterAIData>;

    std::vector<Entity> mMatrixMember;         // in the order of their slots, column by column
    Engine::Vector4 mMatrixParam{0, 0, 0, 0};  // slots in a column, columns, space within a column, and between them
    Engine::Weak<MonsterAIData> mNowMainAI;
    Vector2 mOffSetPosition{};  // from the main unit to the first slot
    bool mbCanJieSan = false;

    static std::shared_ptr<MatrixData> Form(const std::vector<Entity>& members, Engine::Vector4 param);

    // They may be scattered soon.
    void UpdateMatrix();

    // False when nobody can lead them. With bCheckNowOk the group has just formed: who leads stays, and a new leader
    // takes the place in the middle; without, the next living one leads from where he is.
    bool SelectMainAI(bool bCheckNowOk);
    bool UpdateMainAI(const Mind& aiData, bool bReady);

    // Sends all others to their slots around the leader, who stands there: in an instant, or through the crowd.
    bool UpdateAllPosition(const Mind& mainAIData, Vector3 mainPositon, bool bSetNowPos);
    void UpdateAllPosition();
    void SetMainCenter(Vector3 center);

    // Somebody attacks one of them.
    static void CheckJieSan(Entity matrixMonster, Entity attacker);
    void JieSanMatrix();

private:
    size_t Rows() const { return Engine::Truncate<size_t>(mMatrixParam.x); }
    size_t Columns() const { return Engine::Truncate<size_t>(mMatrixParam.y); }
    Vector2 SlotOf(size_t index) const;
    size_t Centre() const;  // of the slots that are taken
};

}  // namespace MonsterAI
