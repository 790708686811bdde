#pragma once

#include "engine/Animation/SkeletonPlayer.h"
#include "engine/Ecs/Entity.h"
#include "engine/Render/Sprites.h"
#include "engine/Scene/SceneObject.h"

// The figure of a unit that is drawn by a skeleton instead of a sheet of pictures.
class SpineControlScript : public Engine::Component {
public:
    using BoneEvent = Engine::Delegate<void(const Engine::SkeletonPlayer& skeleton)>;

    void Load(const std::string& address, int32_t renderQueue);
    // From here on it can be moved, until it dies.
    void InitMonster(int32_t monsterId);
    void InitPlayer(int32_t heroId);

    void SetTransform(Engine::Vector3 position, const Engine::Quaternion& rotation, Engine::Vector2 offset);
    // The number of a row on a sheet: 1 stands, 2 walks, from 3 on it attacks; and its own one for its death.
    void ChangeAni(int32_t aniId, float speed, bool bLoop);
    void SetAnimmationSpeed(float speed);

    // After each movement of the bones.
    void AppendBoneEvent(const BoneEvent& event);
    void RemoveBoneEvent(const BoneEvent& event);
    void ClearBoneEvent() { mUpdateBonesEventList.clear(); }

    void DestroySpine(int32_t id, float time);  // seconds from now

    void OnEnable() override;
    void OnDisable() override;
    void Update() override;
    void ReleaseReferences() override;

    bool mbAllowFlipOver = true;
    std::vector<Engine::Entity> mHitPartEntity;  // those made for it

private:
    friend void DrawSkeletons(Engine::SpriteList& sprites);
    void Play(const std::string& clip, float speed, bool loop);

    std::unique_ptr<Engine::SkeletonPlayer> m_player;
    Engine::Ref<Engine::Material> m_Material;
    std::vector<BoneEvent> mUpdateBonesEventList;
    int32_t m_dieAniRow = 0;
    bool isInit = false;
};
