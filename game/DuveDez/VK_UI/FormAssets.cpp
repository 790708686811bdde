/*
 * Loads pictures and scene objects for the forms and puts pictures into their images. The head,
 * frame and icon methods look up a config row, build a path below a picture folder and pass it on;
 * what they don't find there leaves the image as it was. Paths come without an extension, which is
 * added just before loading. SetSprite has to cope with several requests for one image, so the
 * requests share a table that remembers the newest number for each image, and an older one gives
 * up when it sees a newer number.
 */
#include "engine/Assets/Assets.h"
#include "engine/Core/Log.h"
#include "engine/UI/Graphic.h"
#include "game/DuveDez/Config/Economy/ItemConfig.h"
#include "game/DuveDez/Config/Texts/PortraitConfig.h"
#include "game/DuveDez/Config/Units/HeroConfig.h"
#include "game/DuveDez/VK_Base/Data/AccountInfo.h"
#include "game/DuveDez/VK_UI/Forms/TipsUIForm.h"

namespace VK_UI {
namespace {

using Engine::Picture;
template <class T>
using Ref = Engine::Ref<T>;

const std::string CharacterPictures = "CharacterPic/";

// The newest request for each image that waits for its picture.
std::unordered_map<int32_t, uint64_t> newestPictures;

}  // namespace

// An empty path means no picture is wanted, so it gives an empty result without an error in the
// log; a path that can't be loaded gives one too, but is logged.
Engine::Task<Ref<const Picture>> UIFormBase::LoadSprite(std::string path) {
    Ref<const Picture> picture = Picture::Load(path.empty() ? path : path + ".png");
    if (!picture && !path.empty()) Engine::Log::Error("加载图片失败: " + path + ".png");
    return Task<Ref<const Picture>>::From(std::move(picture));
}

// An id below 1 or without a config row ends in the empty path, and so in no picture and no log
// entry.
Engine::Task<Ref<const Picture>> UIFormBase::LoadItemIcon(int32_t itemID) {
    const auto* config = itemID > 0 ? DataConfig::GetConfig<ItemConfig>(itemID, true) : nullptr;
    return LoadSprite(config ? "ItemIcon/" + config->icon : std::string());
}

Engine::Task<Ref<const Picture>> UIFormBase::GetCharacterPicByStr(std::string str) {
    return LoadSprite(str.empty() ? str : CharacterPictures + str);
}

// Returns true only if this very request put a picture into the image. The target is held by value
// because the coroutine still needs it after waiting.
Engine::Task<bool> UIFormBase::SetSprite(Ref<Image> target, std::string resPath) {
    if (!target) co_return false;
    static uint64_t requests = 0;
    const uint64_t request = newestPictures[target->InstanceId()] = ++requests;
    const int32_t id = target->InstanceId();
    const auto loading = LoadSprite(std::move(resPath));
    // While the picture is on its way the image is hidden, so that the previous one isn't seen in
    // its place.
    if (!loading.IsDone()) target->SetEnabled(false);
    const Ref<const Picture> picture = co_await loading;
    // If requests 5 and 6 are made for one image, 5 finds 6 here when it resumes and leaves both
    // the image and the entry to it.
    const auto newest = newestPictures.find(id);
    if (newest == newestPictures.end() || newest->second != request) co_return false;
    newestPictures.erase(newest);
    // The image may have gone during the wait. The entry is erased before this check, so that it
    // doesn't stay behind in the table.
    if (!target) co_return false;
    target->SetSprite(picture);
    // Without a picture the image stays hidden instead of showing an empty area.
    target->SetEnabled(static_cast<bool>(picture));
    co_return static_cast<bool>(picture);
}

void UIFormBase::SetHeroHead(const Ref<Image>& target, int32_t heroID) {
    if (const auto* hero = DataConfig::GetConfig<HeroConfig>(heroID, true)) SetSprite(target, CharacterPictures + hero->headIcon);
}

void UIFormBase::SetHeadIcon(const Ref<Image>& targetIamge) {
    const auto& role = VK_Base::Data::AccountInfo::GetInstance().accountRoleInfo;
    if (!role || role->headIcon < 1) {
        Engine::Log::Warning("未设置角色头像 AccountInfo.GetInstance().AccountRoleInfo.headIcon == 0");
        return;
    }
    SetOtherHead(targetIamge, role->headIcon);
}

void UIFormBase::SetHeadFrame(const Ref<Image>& targetIamge) {
    const auto& role = VK_Base::Data::AccountInfo::GetInstance().accountRoleInfo;
    if (!role || role->frame < 1) {
        Engine::Log::Warning("未设置角色头像框");
        return;
    }
    if (const auto* frame = DataConfig::GetConfig<FrameConfig>(role->frame, true)) SetSprite(targetIamge, CharacterPictures + frame->icon);
}

void UIFormBase::SetOtherHead(const Ref<Image>& target, int32_t otherHeadIcon) {
    if (const auto* head = DataConfig::GetConfig<HeadConfig>(otherHeadIcon, true)) SetSprite(target, CharacterPictures + head->icon);
}

Engine::Task<Ref<Engine::SceneObject>> UIFormBase::LoadGameObject(std::string path, Ref<SceneObject> parent) {
    // An instance is only made below a parent; without one the result is empty, as it is when
    // loading fails.
    if (!parent) {
        Engine::Log::Error("Load fail : " + path);
        co_return Ref<SceneObject>();
    }
    const auto making = Engine::Assets::Instantiate(path + std::string(Engine::Assets::TemplateExtension), parent);
    const Ref<SceneObject> instance = co_await making;
    if (!instance) Engine::Log::Error("Load fail : " + path);
    co_return instance;
}

void UIFormBase::ShowTips(const std::string& info, float showSecond, bool bLogError) {
    if (bLogError) Engine::Log::Error(info);
    VKUIManager::Open(std::string("TipsUIForm"), UIScene::UIItem, TipsData{info, showSecond});
}

}  // namespace VK_UI
