/*
 * Draws the places on a map of levels: story and resource levels as LevelIconUIItem, found hidden
 * levels as HideLevelUIItem. An icon carries two looks, m_mainlevel and m_collect, and much of the
 * code fills both so that either can be shown. OnInit draws the holder, the progress, the gift and
 * the red mark in turn, from the config tables and the account. Choice, red mark and path can be
 * set again from outside afterwards.
 */
#include "game/Screens/Levels/LevelItems.h"

#include "engine/Tween/Tween.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/HeroState.h"
#include "game/Account/State/LevelState.h"
#include "game/Account/State/SocialState.h"
#include "game/Framework/LOG.h"
#include "game/Screens/Levels/LevelBonus.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Widgets/PlayerNodes.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/IdRanges.h"
#include "game/Tables/Config/Maps/MapConfig.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Config/Texts/PortraitConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/BarrierHideInfo.h"
#include "game/Tables/Messages/CommonPlayerInfo.h"

namespace VK_UI {

using VK_Base::Data::AccountInfo;

ENGINE_REGISTER(LevelIconUIItem, UIFormBase);
ENGINE_REGISTER(HideLevelUIItem, UIFormBase);

namespace {

// The frame is as it was when the table doesn't know the picture.
template <class Row>
std::string PictureOf(uint32_t id) {
    const Row* row = DataConfig::GetConfig<Row>(static_cast<int32_t>(id), false);
    return row ? "CharacterPic/" + row->icon : std::string();
}

}  // namespace

void LevelIconUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* data = userdata.TryGet<CollectData>();
    if (!data) return;
    // A holder whose MainLv is 0 is treated like none at all, and the nodes about him stay as they
    // were.
    if (data->Info && data->Info->MainLv()) ShowHolder(*data);
    if (data->Type == MapType::Collect) {
        SetShow(m_mainlevel, false);
        SetShow(m_collect, true);
        const auto* steps = DataConfig::GetConfig<MapCollectConfig>(data->Config->id, false);
        if (steps && !steps->stepreward.empty()) {
            SetShow(m_CollectRewardPanel, true);
            const auto [item, count] = steps->stepreward.EntryAt(0);
            // Only the first step reward is shown, and it counts as received once the player's
            // next resource level lies beyond this one: with 12 next, level 11 is marked and 12 is
            // not.
            const bool isPassed = AccountInfo::GetInstance().accountCurrentResourceMapId > data->Config->id;
            FillItems<RewardItem>(m_RewardScroll,
                                  std::vector{RewardItemDetail{.id = item, .num = count, .alreadyGet = isPassed}});
        }
    }

    // Stored before the lookup because SetRed reads the member. If the table has no such level,
    // the icon keeps its map but progress and gift aren't drawn.
    MapConfig = data->Config;
    const MapDesConfig* level = DataConfig::Get<MapDesDataConfig>().Find(MapConfig->id, false);
    if (!level) return LOG::logError("没有找到MapDesconfig" + std::to_string(MapConfig->id));
    SetSprite(m_Picture, "CharacterPic/" + level->icon);
    SetSprite(m_LevelPicture, "CharacterPic/" + level->icon);
    SetText(m_LevelName, level->Names());
    SetText(m_Number, Engine::Format("{0}-{1}", level->big_id, level->small_id));
    ShowProgress(*level, data->Type);
    ShowGift(*level);
    SetRed();
}

// --- How far the player is

void LevelIconUIItem::ShowProgress(const MapDesConfig& level, MapType type) {
    const AccountInfo& account = AccountInfo::GetInstance();
    // Other types of map get 0, so their levels with positive ids are neither passed nor next and
    // end up closed.
    const int32_t next = type == MapType::MainLevel ? account.accountCurrentMapId
                         : type == MapType::Collect ? account.accountCurrentResourceMapId
                                                    : 0;
    // Without role data the city counts as 0, which is too low for any level that asks for at
    // least 1.
    const int32_t city = account.accountRoleInfo ? account.accountRoleInfo->mainCityLevel : 0;
    // The story asks HasWon, while resource levels compare ids. With 12 next, resource level 11 is
    // passed, 12 is next and 13 is closed.
    const bool isPassed = type == MapType::MainLevel ? MainLevelUIFormState::HasWon(level.id) : next > level.id;
    const bool isNext = next == level.id, isLow = city < level.level;
    SetShow(m_Lightimg, isPassed && type == MapType::MainLevel);
    SetShow(m_Passed, isPassed && type == MapType::MainLevel);
    SetShow(m_Complete, isPassed && type == MapType::Collect);
    // The line leads here from the level before, so small_id 1 has none. It is lit up to and
    // including the next level.
    SetShow(m_Line, level.small_id != 1);
    SetShow(m_LineLit, next >= level.id);
    m_Way->SetStyle(next >= level.id ? "WayLit" : "WayDark");

    SetShow(m_Arrow, isNext && !isLow);
    SetShow(m_Next, isNext);
    SetShow(m_LevelClick, isNext);
    if (isNext) {
        // The sign swings between 0 and 20 without end, and only on the next level. A node without
        // a rectangle is left alone.
        Engine::Tweens::Start(m_ArrowSign.Get(), 0.0f, 20.0f, 1, Clock::Real,
                              [sign = m_ArrowSign.Get()](float y) {
                                  if (auto* node = Engine::Rectangle::Of(*sign)) node->SetAnchoredY(y);
                              },
                              {.Passes = Engine::TweenOptions::Endless, .Loop = Engine::TweenLoop::BackAndForth});
        // The account's own head icon comes first; after a HeroChanged event the portrait of the
        // current hero takes its place. Only the icon of the next level listens.
        if (account.accountRoleInfo)
            if (const std::string head =
                    PictureOf<HeadConfig>(static_cast<uint32_t>(account.accountRoleInfo->headIcon));
                !head.empty())
                SetSprite(m_heroHead, head);
        Hear(LineUpNewUIFormState::HeroChanged, [this] { UpdateHeroHead(); });
    }

    // A low city closes even the next level. If it asks for city level 5 and the city has 4, the
    // icon turns grey, its arrow is hidden and the lock panel appears; at 5 it opens.
    const bool isClosed = isLow || next < level.id;
    SetShow(m_GkDb, isClosed);
    SetShow(m_Closed, isClosed);
    for (const auto* picture : {&m_Picture, &m_LevelPicture}) (*picture)->SetGrey(isClosed ? 1 : 0);
    for (const auto* button : {&m_Gkimage, &m_levelicon}) (*button)->SetInteractable(!isClosed);

    SetShow(m_LockPanel, isNext && isLow);
    SetText(m_Text1, Engine::Format(Language("Level_CityNeeded"), level.level));
    SetText(m_Level, Engine::Format(Language("Level_CityNow"), city));
    AddClick(m_Button, [] { VKUIManager::Open("CityUIform", UIScene::OutSide); });
}

void LevelIconUIItem::UpdateHeroHead() {
    const auto& role = AccountInfo::GetInstance().accountRoleInfo;
    if (const HeroConfig* hero = role ? HeroConfig::Get(role->heroId) : nullptr)
        SetSprite(m_heroHead, "CharacterPic/" + hero->headIcon);
}

// Works the mark out afresh from the account's record, so it can be called again once the goods
// are taken. Without a map or a record the mark is hidden.
void LevelIconUIItem::SetRed() {
    const auto* record =
        MapConfig ? VK_Base::Data::FindId(AccountInfo::GetInstance().accountMapInfos, MapConfig->id) : nullptr;
    SetShow(m_Red, record && LevelBonus::IsWaiting(*record));
}

void LevelIconUIItem::SetMainLevelIcon() {
    SetShow(m_collect, false);
    SetShow(m_mainlevel, true);
}
void LevelIconUIItem::Chosen() {
    SetShow(m_Chosen, true);
    SetShow(m_mainlevelChose, true);
}
void LevelIconUIItem::UnChosen() {
    SetShow(m_Chosen, false);
    SetShow(m_mainlevelChose, false);
}

void LevelIconUIItem::ShowWay(Engine::Vector2 before) {
    constexpr float edge = 84;  // of the round picture, from its middle
    // Everything below is relative to this icon. With the level before 300 to the left, the
    // distance is 300, the path is 300 - 168 = 132 wide, its middle lies 150 to the left and its
    // angle is 180 degrees. It thus spans the gap between the two round edges.
    const Engine::Vector2 way = before - Engine::Rectangle::Of(Object())->AnchoredPosition();
    const float length = glm::length(way);
    SetShow(m_Way, length > 2 * edge);
    // At 168 or less the pictures touch or overlap; going on would give the path no width or a
    // negative one.
    if (length <= 2 * edge) return;
    Engine::Rectangle& node = m_Way->Node();
    node.SetWidth(length - 2 * edge);
    node.SetAnchoredPosition(way * 0.5f);
    node.Object().SetLocalAngles({0, 0, std::atan2(way.y, way.x) * Engine::RadiansToDegrees});
}

// --- What the first victory brings

void LevelIconUIItem::ShowGift(const MapDesConfig& level) {
    SetShow(m_Gift, !level.rewardIcon.empty());
    if (level.rewardIcon.empty()) return;
    int32_t unit = level.rewardSoldier;
    // The row's own picture and text hold unless a case below replaces them, which happens for the
    // hero of level 7 and for items.
    std::string picture = "CharacterPic/" + level.rewardIcon, name = level.rewardText;
    if (IdRanges::Heroes.Has(unit)) {
        constexpr int32_t levelOfTheHero = 7;
        // On this level the hero depends on whether it is already won, so the id from the table is
        // replaced before the hero is looked up.
        if (level.id == levelOfTheHero) unit = MainLevelUIFormState::GiftHero(MainLevelUIFormState::HasWon(level.id));
        const HeroConfig* hero = HeroConfig::Get(unit);
        if (hero && level.id == levelOfTheHero) {
            picture = "CharacterPic/" + hero->headIcon;
            name = hero->Name;
        }
        AddClick(m_IconButton, [hero] { VKUIManager::Open("HeroDesUIForm", UIScene::OutSide, Boxed(hero)); });
    } else if (IdRanges::Soldiers.Has(unit)) {
        AddClick(m_IconButton, [soldier = SoldierConfig::Get(unit)] {
            VKUIManager::Open("SoldierDesUIForm", UIScene::OutSide, Boxed(soldier));
        });
    } else if (const ItemConfig* item = unit >= 1 && unit <= 1000 ? ItemConfig::Get(unit) : nullptr) {
        // Only ids from 1 to 1000 are looked up as items; 1001 would keep the row's own picture.
        // Items get no click.
        picture = "ItemIcon/" + item->icon;
    }
    SetSprite(m_Icon, picture);
    SetLanguage(m_soldierText, name);
}

// --- Others on a resource level

void LevelIconUIItem::ShowHolder(const CollectData& data) {
    const auto info = data.Info;
    const std::string head = PictureOf<HeadConfig>(info->Icon()), frame = PictureOf<FrameConfig>(info->Frame());
    const bool isFriend = FriendUIFormState::Find(info->RoleId()) != nullptr;
    // Chooses between the two panels, though both are filled below. A Count of 0 shows the other
    // player's panel, 1 or more the player's own.
    const bool isOwn = data.Count > 0;  // where the player is himself
    SetShow(m_OtherPlayer, !isOwn);
    SetShow(m_CollectInfo, isOwn);
    for (const auto* node : {&m_PlayerHead, &m_selfupHead})
        if (!head.empty()) SetSprite(*node, head);
    for (const auto* node : {&m_PlayerFrame, &m_selfupFrame})
        if (!frame.empty()) SetSprite(*node, frame);
    for (const auto* node : {&m_OtherName, &m_selfupname}) SetText(*node, PlainText(info->Name()));
    for (const auto* node : {&m_friendTag, &m_friendTaghead}) SetShow(*node, isFriend);
    SetText(m_upotherCount, std::to_string(data.Count));
    // The click holds its own shared pointer, so the message outlives the CollectData it came in.
    AddClick(m_PlayerButton, [info] { VKUIManager::Open("UserDesUIForm", UIScene::OutSide, info); });
}

// --- Hidden levels

void HideLevelUIItem::OnInit(const Value& userdata) {
    // A found level shows exactly one of two marks, passed or hidden. Without its message the item
    // stays as it was, and without a table row only the name is left alone.
    UIFormBase::OnInit(userdata);
    const auto info = userdata.AsOr<std::shared_ptr<Msg::BarrierHideInfo>>({});
    if (!info) return;
    SetShow(m_Passed, info->IsPass());
    SetShow(m_Hidden, !info->IsPass());
    if (const auto* level = DataConfig::Get<MapDesDataConfig>().Find(static_cast<int32_t>(info->ConfigId())))
        SetText(m_LevelName, level->Names());
}

}  // namespace VK_UI
