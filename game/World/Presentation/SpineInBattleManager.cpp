/*
 * Keeps the skeleton views of a battle in one map and passes calls on to them by number.
 * CreateSpineObject builds a view, stores it and hands out its number; the calls that follow look
 * the view up with FindSpine and do nothing when it is gone. Removing goes through the view's own
 * DestroySpine, while the map entry stays until RemoveSpine or Clear drops it. The picture cache
 * at the end is independent of all this.
 */
#include "game/World/Presentation/SpineInBattleManager.h"

#include "game/Framework/Timers/AITimer.h"

namespace VK_Base {

int32_t SpineInBattleManager::CreateSpineObject(const std::string& spineName, int32_t configId, float scale,
                                                Engine::Vector3 pos, bool isMonster, int32_t renderQueue,
                                                Engine::Action<> loadedCall) {
    // Counts up before use, so the first number after a start or a Clear is 2.
    const int32_t id = ++ClassesId;
    const auto object = Engine::SceneObject::Create(spineName);
    object->SetLocalPosition(pos);
    object->SetLocalScale({scale, scale, scale});
    const View view = object->AddComponent<SpineControlScript>();
    // A queue of 5 becomes 15; 0 or less stands for no wish and gives 3011.
    view->Load(spineName, renderQueue > 0 ? renderQueue + 10 : 3011);
    isMonster ? view->InitMonster(configId) : view->InitPlayer(configId);
    spineControl[id] = view;
    // Put off even with 0 seconds, so that the caller has the number before the call comes.
    if (loadedCall) AITIME::AITimer::WaitSecond(0, std::move(loadedCall));
    return id;
}

SpineInBattleManager::View SpineInBattleManager::FindSpine(int32_t classesId) {
    const View* view = spineControl.Find(classesId);
    return view ? *view : View();
}

void SpineInBattleManager::AppendBoneEvent(int32_t classesId, const SpineControlScript::BoneEvent& event) {
    if (const View view = FindSpine(classesId)) view->AppendBoneEvent(event);
}
void SpineInBattleManager::RemoveBoneEvent(int32_t classesId, const SpineControlScript::BoneEvent& event) {
    if (const View view = FindSpine(classesId)) view->RemoveBoneEvent(event);
}
void SpineInBattleManager::ClearBoneEvent(int32_t classesId) {
    if (const View view = FindSpine(classesId)) view->ClearBoneEvent();
}
void SpineInBattleManager::SpineSynchronousPos(int32_t classesId, Engine::Vector3 pos,
                                               const Engine::Quaternion& rotation, Engine::Vector2 offset) {
    if (const View view = FindSpine(classesId)) view->SetTransform(pos, rotation, offset);
}
void SpineInBattleManager::SpineSynchronousAniState(int32_t classesId, int32_t ani, float speed, bool bLoop) {
    if (const View view = FindSpine(classesId)) view->ChangeAni(ani, speed, bLoop);
}
void SpineInBattleManager::SetAnimmationSpeed(int32_t classesId, float speed) {
    if (const View view = FindSpine(classesId)) view->SetAnimmationSpeed(speed);
}
void SpineInBattleManager::ShowSpine(int32_t classesId, bool bShow) {
    if (const View view = FindSpine(classesId)) view->Object().SetActive(bShow);
}
void SpineInBattleManager::RemoveSpineObject(int32_t classesId, float time) {
    if (const View view = FindSpine(classesId)) view->DestroySpine(classesId, time);
}
void SpineInBattleManager::RemoveSpineObject(const SpineAniComponent& view, float time) {
    RemoveSpineObject(view.ClassesId, time);
    // 0 means that the unit has no separate part.
    if (view.PartId != 0) RemoveSpineObject(view.PartId, time);
}

void SpineInBattleManager::Clear() {
    ClassesId = 1;
    // The views must be told before the map is emptied, because RemoveSpineObject finds them
    // through it. Numbers start over here, so one kept from before can later name another view.
    for (const int32_t id : spineControl.Keys()) RemoveSpineObject(id, 0);
    spineControl.clear();
}

Engine::Ref<const Engine::Picture> Data::VKEffectManager::GetTextTureByStr(const std::string& name) {
    // One lookup serves both cases: a new name gets an empty entry that is then filled. Whatever
    // Load returns stays, even an empty reference, until the name is erased.
    const auto [found, isNew] = effectDic.try_emplace(name);
    if (isNew) found->second = Engine::Picture::Load(name);
    return found->second;
}

}  // namespace VK_Base
