/*
 * Shows what belongs to things in the battle: unlocking chests, speech bubbles, arrows, names of
 * drops, charge bars and subtitles. The rules reach these forms through the hooks filled at the
 * end, most of which open one with Add and a record as its data. Each form that follows an entity
 * stores that data and calls Follow before FieldMark::OnInit, which already runs Refresh and
 * Place. After that, Refresh decides whether the mark stays and Place where it lies. Subtitles
 * instead keep a fixed position and close by a timer.
 */
#include "game/Screens/Battle/Field/FieldMarks.h"

#include "engine/Core/Numbers.h"
#include "game/Account/Tools/EquipmentTools.h"
#include "game/Battle/InGamingData.h"
#include "game/Minds/Skills/Special/SpecialParts.h"
#include "game/Rules/Effects/BattleMarks.h"
#include "game/Rules/Items/ItemParts.h"
#include "game/Screens/Common/TipsUIForm.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Tables/Config/Battle/EffectConfig.h"
#include "game/Tables/Config/Battle/ItemInGameConfig.h"
#include "game/Tables/Config/Growth/EquipmentConfig.h"
#include "game/Tables/Config/Units/MonsterConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/World/Cameras/CameraManager.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Records/ItemComponents.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Scenes/GameManager.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

namespace VK_UI {

using Engine::Rectangle, Engine::SceneObject, Engine::Vector2, Engine::Vector3;
using Varnok::PlayerSelfDatabase;
using Bubble = VK_Base::BattleParts::Bubble;
using Manager = Varnok::EntityCommonManager;

ENGINE_REGISTER(BuildingUnlock, UIFormBase);
ENGINE_REGISTER(NPCTalkUIItem, UIFormBase);
ENGINE_REGISTER(SummonSoldierItem, UIFormBase);
ENGINE_REGISTER(PromtArrow, UIFormBase);
ENGINE_REGISTER(BattleEquipmentText, UIFormBase);
ENGINE_REGISTER(UISkillChargeBar, UIFormBase);
ENGINE_REGISTER(Subtitles, UIFormBase);

// --- Chests

void BuildingUnlock::OnInit(const Value& userdata) {
    const auto* data = userdata.TryGet<BuildingUnlockData>();
    const int32_t type = data ? data->typeNum : 0;
    SetShow(m_imgtype0, type == 0);
    // A type other than 0 is clamped to the images there are: if they ran from 1 to 3, type 5
    // would show image 3.
    for (int i = m_imgtype.First(); i <= m_imgtype.Last(); ++i)
        SetShow(m_imgtype[i], type != 0 && i == std::clamp(type, m_imgtype.First(), m_imgtype.Last()));
    if (data) Follow(data->entity, {}, {0, 80});  // below it, the hero stands
    FieldMark::OnInit(userdata);
}
bool BuildingUnlock::Refresh() {
    // The mark stays only while the timer lies strictly between 0 and the full time, so it goes
    // both when unlocking is done and when it is back at zero. This also keeps the divisor below
    // above zero. The cast drops the fraction: 1.99 of 2 seconds reads 99%.
    VK_Battle::TreasureChestComponent lock;
    if (!Manager::QueryComponent(m_Entity, lock) || lock.unLockTimer <= 0 || lock.unLockTimer >= lock.unLockTime)
        return false;
    const float share = lock.unLockTimer / lock.unLockTime;
    m_circle->SetFillAmount(share);
    SetText(m_persent, std::to_string(static_cast<int32_t>(share * 100)) + "%");
    return true;
}

// --- Who waits there

void NPCTalkUIItem::OnInit(const Value& userdata) {
    if (const auto* bubble = userdata.TryGet<Bubble>()) {
        SetText(m_Text, Language(bubble->info));
        // Only bubbles of itemType 0 are tied to the flag that Refresh reads; others stay as long
        // as their owner exists.
        m_isNpc = bubble->itemType == 0;
        Follow(bubble->owner, bubble->offset);
    }
    FieldMark::OnInit(userdata);
}
// As long as the hero is near.
bool NPCTalkUIItem::Refresh() {
    VK_Battle::InGameNpcComponent npc;
    return !m_isNpc || (Manager::QueryComponent(m_Entity, npc) && npc.isSummonUI);
}

// Reads the soldier without a test, so it must be opened only for a bubble that has one. The
// ShowBubble hook sees to that.
void SummonSoldierItem::OnInit(const Value& userdata) {
    if (const auto* bubble = userdata.TryGet<Bubble>()) {
        m_Head->SetSprite(VKTools::GetCharacterPicByStr(bubble->soldier->headIconStr));
        Follow(bubble->owner, bubble->offset);
    }
    FieldMark::OnInit(userdata);
}

// --- What is out of sight

void PromtArrow::OnInit(const Value& userdata) {
    // Kept as a copy, because Place later changes it and writes it back to the entity.
    if (const auto* arrow = userdata.TryGet<VK_Battle::PromptArrowComponent>()) m_promptArrowComponent = *arrow;
    Follow(m_promptArrowComponent.entity);
    const EffectConfig* sign = EffectConfig::Get(m_promptArrowComponent.effectId);
    VK_Battle::ItemComponent item;
    const auto* thing =
        Manager::QueryComponent(m_Entity, item) ? DataConfig::GetConfig<ItemInGameConfig>(item.id) : nullptr;
    Varnok::ClassifyComponent kind;
    // The picture is chosen in order: the effect's sign, then the item, then the monster. The
    // monster is looked up only if the first two gave nothing.
    const auto* monster = !sign && !thing && Manager::QuerySharedComponent(m_Entity, kind)
                              ? MonsterConfig::Get(kind.classifyID)
                              : nullptr;
    Icon->SetSprite(monster ? VKTools::GetCharacterPicByStr(monster->picture_Q)
                            : VKTools::GetItemIconByStr(sign    ? sign->effectStr
                                                        : thing ? thing->icon
                                                                : ""));
    FieldMark::OnInit(userdata);
}

// Works in three steps: close if the target is in view, otherwise put the icon at the nearest
// allowed spot of the border, then turn the arrow and write the distance. It replaces the base's
// placing altogether, since that would put the mark outside the screen.
void PromtArrow::Place(Vector3 point) {
    // At the border, but for its corners: what the player reads and presses lies there.
    constexpr Engine::Edges Border{.Left = 80, .Top = 180, .Right = 80, .Bottom = 80},
        Corners{.Left = 500, .Top = 270, .Right = 500, .Bottom = 430};
    constexpr float BesideHeads = 340;  // of the players of a battle royale, on the right
    const auto camera = Varnok::CameraManager::MainCamera();
    const auto* layer = Rectangle::Of(*Object().Parent());
    if (!camera || !layer) return;
    const Vector2 seen(camera->Current().WorldToViewport(point));
    // The viewport runs from 0 to 1 on both axes, so strictly between them the target is in view.
    if (seen.x > 0 && seen.x < 1 && seen.y > 0 && seen.y < 1) {
        m_promptArrowComponent.isSummoned = false;  // the next time it gets another one
        // This writes the whole component from the copy taken at opening, not just the flag.
        Manager::SetComponentImmediate(m_Entity, m_promptArrowComponent);
        return Close();
    }
    // Measured from the middle of the layer. On one of 1920 by 1080, a target seen at (1.5, 0.5)
    // lies at (1920, 0).
    const Vector2 size = layer->Size(), there = (seen - 0.5f) * size;
    const auto within = [&](float left, float top, float right, float bottom) {
        const Vector2 low = Vector2(left, bottom) - size / 2.0f;
        // The upper bound is raised to the lower one if the layer is too small for the margins,
        // since clamp needs them in order.
        return glm::clamp(there, low, glm::max(low, size / 2.0f - Vector2(right, top)));
    };
    // One range runs along the sides, the other along the top and bottom. For the target at (1920,
    // 0), with the plain border, beside gives (880, 0) and above gives (460, 0); beside is nearer
    // and is taken.
    const Vector2 beside = within(Border.Left, Corners.Top,
                                  VK_Base::InGamingData::InVarnok() ? BesideHeads : Border.Right, Corners.Bottom);
    const Vector2 above = within(Corners.Left, Border.Top, Corners.Right, Border.Bottom);
    Rectangle::Of(Object())->SetAnchoredPosition(glm::distance(there, beside) < glm::distance(there, above) ? beside
                                                                                                            : above);

    const Vector3 way = point - PlayerSelfDatabase::Position();
    // Angle 0 points along x and the turn is counter-clockwise, so a target straight above the
    // hero gives 90 degrees.
    Arrow->SetLocalAngles({0, 0, glm::degrees(std::atan2(way.y, way.x))});
    const auto metres = static_cast<int32_t>(glm::length(way));
    // The fraction is dropped, and the text is written only when the whole number changes: from
    // 12.9 to 12.1 it stays at 12m.
    if (std::exchange(m_Shown, metres) != metres) SetText(Distance, std::to_string(metres) + "m");
}

// --- What it is

void BattleEquipmentText::OnInit(const Value& userdata) {
    if (const auto* drop = userdata.TryGet<VK_Base::BattleParts::DropGlow>()) {
        const auto& pieces = VK_Base::InGamingData::Equipments;
        const auto piece = std::ranges::find(pieces, drop->id, [](const auto& one) { return one->id; });
        // A count of 0 stands for equipment, which must also be among the battle's pieces to get
        // its full name. Everything else is looked up as an item and shown with its count.
        const auto* equipment =
            drop->count == 0 && piece != pieces.end() ? DataConfig::GetConfig<EquipmentConfig>(drop->id) : nullptr;
        if (equipment) {
            SetText(nameText, FullName(**piece, *equipment));
        } else if (const auto* item = DataConfig::GetConfig<ItemInGameConfig>(drop->id)) {
            SetText(nameText, Engine::Format(Language("Reward_Count"), item->Names(), drop->count));
        }
        nameText->SetColour(VKTools::GetEquipmentRankColorByRank(::Rank{drop->rank}));
        Follow(drop->item, {}, {0, 40});
    }
    FieldMark::OnInit(userdata);
}

// The node may be much wider than a short name. Taking the smaller width keeps names from being
// lifted when only their empty margins meet.
float BattleEquipmentText::Width() const {
    return std::min(nameText->PreferredSize(0).x, nameText->Node().Size().x);
}

// Above the older names that it would cover.
void BattleEquipmentText::Place(Vector3 point) {
    FieldMark::Place(point);
    Rectangle& own = *Rectangle::Of(Object());
    const float row = own.Size().y;
    const auto covered = [&]() -> const Rectangle* {
        for (const auto& other : Object().Parent()->Children()) {
            const auto name = other->GetComponent<BattleEquipmentText>();
            // Only names with a smaller id count, so of two names just one gives way and they
            // never push each other in turn.
            if (!name || name->InstanceId() >= InstanceId()) continue;
            const Rectangle* node = Rectangle::Of(*other);
            const Vector2 apart = glm::abs(node->AnchoredPosition() - own.AnchoredPosition());
            // With a row of 40, an older name at 100 and this one at 110, they are 10 apart, so
            // this one goes to 140. There the distance is 40, not below 39, and it rests. Each
            // move goes up by more than 1, so the search comes to an end even when a lifted name
            // meets another.
            if (apart.x < (Width() + name->Width()) / 2 && apart.y < row - 1) return node;
        }
        return nullptr;
    };
    while (const Rectangle* name = covered()) own.SetAnchoredY(name->AnchoredPosition().y + row);
}

// --- Charged shots

void UISkillChargeBar::OnInit(const Value& userdata) {
    if (const auto* target = userdata.TryGet<Target>()) Follow(target->first, target->second);
    FieldMark::OnInit(userdata);
}
// Takes any value: the bar is clamped to 0 to 1, a full charge adds maxImg, and at 0 or below the
// form is hidden but stays open for the next charge.
void UISkillChargeBar::SetSlider(float progress) {
    slider->SetFillAmount(std::clamp(progress, 0.0f, 1.0f));
    SetShow(maxImg, progress >= 1);
    SetShow(&Object(), progress > 0);
}
// A unit that has died or become a ghost may still exist as an entity, so the base's test alone
// would keep the bar.
bool UISkillChargeBar::Refresh() {
    return !Manager::HasTag<VK_Battle::HPZeroTag>(m_Entity) && !Manager::HasTag<Varnok::GhostTag>(m_Entity);
}

namespace {

// Rules run without any screens, too.
template <class T>
void Add(Engine::Value data) {
    if (SceneObject::FindActive("UIRoot")) VKUIManager::Add<T>(UIScene::UIItem, std::move(data));
}

// Only the hero has one.
void ShowCharge(Engine::Entity unit, Vector3 offset, float share) {
    // The first share above 0 opens the bar, and later calls only move it, so unit and offset
    // count just at the opening. A share of 0 opens nothing.
    if (share > 0 && !VKUIManager::Has<UISkillChargeBar>())
        Add<UISkillChargeBar>(UISkillChargeBar::Target(unit, offset));
    // Asked for again, because Add opens nothing without a UIRoot.
    if (const auto bar = VKUIManager::Get<UISkillChargeBar>()) bar->SetSlider(share);
}

}  // namespace

// --- Words

void Subtitles::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* data = userdata.TryGet<SubtitlesData>();
    if (!data) return;
    Rectangle::Of(Object())->SetAnchoredPosition(data->pos);
    SetLanguage(m_Text, data->text);
    // Runs on the game's clock, like the battle that the words belong to.
    After(data->time, Clock::Game, [this] { Close(); });
}
void Subtitles::OnUpdate() {
    // Only the alpha changes, so the words keep their timer and appear again when the pause is
    // over.
    m_Whole->SetAlpha(VK_Base::InGamingData::IsDecided() || Varnok::GameManager::TimeScalePause() ? 0 : 1);
}

// The hooks are filled while the program's statics are set up, so the rules can call them without
// including these forms.
[[maybe_unused]] static const bool s_filled[] = {
    VK_Battle::ItemParts::ShowUnlocking.Fill([](Engine::Entity chest, int32_t kind) {
        Add<BuildingUnlock>(BuildingUnlock::BuildingUnlockData{chest, kind});
    }),
    VK_Battle::ItemParts::ShowArrow.Fill([](const VK_Battle::PromptArrowComponent& arrow) { Add<PromtArrow>(arrow); }),
    VK_Base::BattleParts::ShowBubble.Fill([](const Bubble& bubble) {
        // The soldier decides the form: with one the bubble shows his head, without one a text.
        if (bubble.soldier)
            Add<SummonSoldierItem>(bubble);
        else
            Add<NPCTalkUIItem>(bubble);
    }),
    VK_Base::BattleParts::ShowDrop.Fill([](const VK_Base::BattleParts::DropGlow& drop) {
        Add<BattleEquipmentText>(drop);
        DropEquipment::Show(drop);
    }),
    VK_Base::BattleParts::ShowSubtitles.Fill([](Vector2 pos, float time, const std::string& text) {
        Add<Subtitles>(Subtitles::SubtitlesData{pos, time, text});
    }),
    Skill::SpecialParts::ShowCharge.Fill(&ShowCharge),
    Skill::SpecialParts::HideCharge.Fill([] { VKUIManager::CloseUI<UISkillChargeBar>(); }),
    Skill::SpecialParts::ShowTip.Fill([](const std::string& text, float seconds) {
        // Once the battle is decided, new tips are dropped.
        if (!VK_Base::InGamingData::IsDecided()) UIFormBase::ShowTips(text, seconds);
    }),
    Skill::SpecialParts::HideTip.Fill([] { VKUIManager::CloseUI<TipsUIForm>(); }),
};

}  // namespace VK_UI
