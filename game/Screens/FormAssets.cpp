/*
 * Gives forms their shared ways to turn table ids into things on screen: pictures, heads, figures,
 * goods, prices and short messages. The setters for heads and frames look up a config row and end
 * in SetSprite, which gets its picture from LoadSprite. LoadSpine builds on LoadGameObject, and
 * lists of goods are first turned into detail records and then go through FillItems. The player's
 * own head, frame and title are read from accountRoleInfo, which is checked for null each time.
 */
#include "engine/Assets/Assets.h"
#include "engine/Core/Log.h"
#include "engine/UI/FigureGraphic.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/AccountNews.h"
#include "game/Screens/Common/TipsUIForm.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/RowValue.h"
#include "game/Screens/Widgets/ItemWidgets.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Screens/Widgets/TitleUIItem.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Texts/PortraitConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"

namespace VK_UI {
namespace {

using Engine::Picture;
template <class T>
using Ref = Engine::Ref<T>;

const std::string CharacterPictures = "CharacterPic/";

}  // namespace

Engine::Task<Ref<const Picture>> UIFormBase::LoadSprite(std::string path) {
    // An empty path stands for "no picture asked for": it gets no extension and a missing result
    // isn't logged. Any other path is given without extension, so "ItemIcon/a" loads
    // "ItemIcon/a.png".
    Ref<const Picture> picture = Picture::Load(path.empty() ? path : path + ".png");
    if (!picture && !path.empty()) Engine::Log::Error("加载图片失败: " + path + ".png");
    // Loading has ended before the task is made, and SetSprite relies on that when it takes the
    // result without waiting.
    return Task<Ref<const Picture>>::From(std::move(picture));
}

Engine::Task<Ref<const Picture>> UIFormBase::LoadItemIcon(int32_t itemID) {
    // An id below 1 skips the table, and an unknown id gives null. Both end as an empty path, so
    // neither is logged here as a failed picture.
    const auto* config = itemID > 0 ? DataConfig::GetConfig<ItemConfig>(itemID, true) : nullptr;
    return LoadSprite(config ? "ItemIcon/" + config->icon : std::string());
}

Engine::Task<Ref<const Picture>> UIFormBase::GetCharacterPicByStr(std::string str) {
    // Without the test an empty name would become "CharacterPic/", and LoadSprite would look for
    // "CharacterPic/.png" and log an error.
    return LoadSprite(str.empty() ? str : CharacterPictures + str);
}

Engine::FreeTask<bool> UIFormBase::SetSprite(Ref<Image> target, std::string resPath) {
    if (!target) return Task<bool>::From(false);
    // The result is taken at once instead of with co_await. If LoadSprite ever has to wait, this
    // must become a coroutine.
    const Ref<const Picture> picture = LoadSprite(std::move(resPath)).Result();
    target->SetSprite(picture);
    // An image without a picture is switched off, and a later call that finds one switches it on
    // again, so a reused image recovers.
    target->SetEnabled(static_cast<bool>(picture));
    return Task<bool>::From(static_cast<bool>(picture));
}

void UIFormBase::SetHeroHead(const Ref<Image>& target, int32_t heroID) {
    // An unknown hero leaves the image as it was, whereas a known one whose picture fails to load
    // switches it off.
    if (const auto* hero = DataConfig::GetConfig<HeroConfig>(heroID, true))
        SetSprite(target, CharacterPictures + hero->headIcon);
}

void UIFormBase::SetHeadIcon(const Ref<Image>& targetIamge) {
    const auto& role = VK_Base::Data::AccountInfo::GetInstance().accountRoleInfo;
    // Icon ids start at 1. With no role or no icon the image keeps what it showed.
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
    if (const auto* frame = DataConfig::GetConfig<FrameConfig>(role->frame, true))
        SetSprite(targetIamge, CharacterPictures + frame->icon);
}

void UIFormBase::SetOtherHead(const Ref<Image>& target, int32_t otherHeadIcon) {
    if (const auto* head = DataConfig::GetConfig<HeadConfig>(otherHeadIcon, true))
        SetSprite(target, CharacterPictures + head->icon);
}

Engine::FreeTask<Ref<Engine::SceneObject>> UIFormBase::LoadGameObject(std::string path, Ref<SceneObject> parent) {
    if (!parent) {
        Engine::Log::Error("Load fail : " + path);
        co_return Ref<SceneObject>();
    }
    // The template extension is added here, so callers pass the bare path, as LoadSpine does.
    const auto making = Engine::Assets::Instantiate(path + std::string(Engine::Assets::TemplateExtension), parent);
    const Ref<SceneObject> instance = co_await making;
    if (!instance && parent) Engine::Log::Error("Load fail : " + path);  // else it has gone meanwhile
    co_return instance;
}

Engine::FreeTask<Ref<Engine::SceneObject>> UIFormBase::LoadSpine(std::string spineName, Ref<SceneObject> parent,
                                                                 Call completeAction) {
    const auto making = LoadGameObject(std::move(spineName), std::move(parent));
    const Ref<SceneObject> instance = co_await making;
    const auto figure = instance ? instance->GetComponent<Engine::FigureGraphic>() : Ref<Engine::FigureGraphic>();
    // An instance without a figure or player is still returned, but completeAction isn't called
    // then; callers mustn't rely on it to go on.
    if (figure && figure->Player() && completeAction) {
        // The flag is shared because the handler stays on the event, which can fire again, for
        // instance when an animation loops. It is cleared before the action runs, so an action
        // that causes another Complete doesn't start itself again.
        const auto first = std::make_shared<bool>(true);
        figure->Player()->Complete.Add([first, completeAction](const Engine::SkeletonEntry&) {
            if (std::exchange(*first, false)) completeAction();
        });
    }
    co_return instance;
}

void UIFormBase::SetTitle(const Ref<Image>& targetIamge) {
    const auto& role = VK_Base::Data::AccountInfo::GetInstance().accountRoleInfo;
    if (!role || role->title < 1) {
        Engine::Log::Warning("未设置角色称号");
        return;
    }
    if (targetIamge) ShowTitle(*this, &targetIamge->Object(), role->title);
}

Engine::FreeTask<Ref<RewardItem>> UIFormBase::ShowItemIcon(Ref<SceneObject> parent, int32_t id, int32_t num) {
    return AddItem<RewardItem>(std::move(parent), "UIItem/RewardItem", RewardItemDetail{.id = id, .num = num});
}

// --- Goods

namespace {

// Both kinds of ShowGoods meet here. The caller's callback may be empty, so it is tested for each
// item.
Engine::Task<bool> Fill(UIFormBase& form, const Ref<Engine::SceneObject>& list, std::vector<RewardItemDetail> goods,
                        UIFormBase::EachReward each) {
    return form.FillItems<RewardItem>(list, std::move(goods),
                                      [each = std::move(each)](RewardItem& item, const RewardItemDetail&) {
                                          if (each) each(item);
                                      });
}

}  // namespace

Engine::FreeTask<bool> UIFormBase::ShowGoods(const Ref<SceneObject>& list, const Goods& goods, EachReward each) {
    std::vector<RewardItemDetail> shown;
    for (const auto& [id, count] : goods) shown.push_back({.id = id, .num = count});
    return Fill(*this, list, std::move(shown), std::move(each));
}

Engine::FreeTask<bool> UIFormBase::ShowGoods(const Ref<SceneObject>& list,
                                             const std::vector<std::shared_ptr<Msg::Item>>& goods, EachReward each) {
    return Fill(*this, list, VKTools::RewardsOf(goods), std::move(each));
}

Engine::FreeTask<bool> UIFormBase::ShowPrice(const Ref<SceneObject>& list, const Goods& price) {
    std::vector<ItemNumUIItemDetail> shown;
    // The owned number is read while the list is built, so a price that is on screen keeps it
    // until ShowPrice runs again; ShowOwned is the one that follows changes.
    for (const auto& [item, count] : price)
        shown.push_back({.id = item, .num = count, .needAHave = true, .have = VKTools::GetItemNum(item)});
    return FillItems<ItemNumUIItem>(list, std::move(shown), [](ItemNumUIItem& item, const ItemNumUIItemDetail&) {
        constexpr float ForBothNumbers = 290;
        Engine::Rectangle::Of(item.Object())->SetWidth(ForBothNumbers);
    });
}

void UIFormBase::ShowOwned(const Ref<Text>& text, int32_t item) {
    // Text and item are captured by value because the handler outlives this call. It runs once by
    // hand first, since Hear is about later changes.
    const auto show = [text, item] { SetText(text, std::to_string(VKTools::GetItemNum(item))); };
    show();
    Hear(ItemsChanged, show);
}

void UIFormBase::ShowTips(const std::string& info, float showSecond, bool bLogError) {
    if (bLogError) Engine::Log::Error(info);
    // What he is being told already stays: the second one would take its place, and come three seconds later.
    const auto shown = VKUIManager::Get<TipsUIForm>();
    // A form that is closing doesn't count, even with the same words: the message would vanish
    // with it, so a new one is opened instead. Different words open a new one as well.
    if (shown && !shown->IsClosing() && shown->Says(info)) {
        shown->Object().SetAsLastSibling();  // what he has opened since may lie on it
        return shown->Refill(TipsData{info, showSecond});
    }
    VKUIManager::Open<TipsUIForm>(UIScene::UIItem, TipsData{info, showSecond});
}

}  // namespace VK_UI
