/*
 * Fills the two kinds of item that the line-up screen repeats: the numbered page tab and the row
 * for a group of three soldiers. The row takes its ids in the order legend, epic, rare and hands
 * them one by one to Show, which looks up the config row for the looks and the account's record
 * for stars and line level. The first id also goes to ShowSkill and decides whether the group may
 * open its level-up form. Taps open other forms with the group's number from 0; nothing is changed
 * here.
 */
#include "game/Screens/LineUp/LineUpItems.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"

namespace VK_UI {

using VK_Base::Data::AccountInfo, VK_Base::Data::FindId;

ENGINE_REGISTER(LineupPageUIItem, UIFormBase);
ENGINE_REGISTER(LineUpNewSoldierUIItem, UIFormBase);

void LineupPageUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    if (!userdata.Is<int32_t>()) return;
    mId = userdata.As<int32_t>();
    SetText(m_num, std::to_string(mId));
}

// Builds the node paths from name and letter: "chuanqi" and "L" give
// "m_soldier_chuanqi/m_characterL". The level node is the exception, as its path ends without the
// letter.
LineUpNewSoldierUIItem::Place::Place(LineUpNewSoldierUIItem* item, ::Rank rank, const std::string& name,
                                     const std::string& letter)
    : Of(rank),
      Filled(item, "m_soldier_" + name),
      Empty(item, "m_soldier_" + name + "_no"),
      Figure(item, "m_soldier_" + name + "/m_character" + letter),
      Occupation(item, "m_soldier_" + name + "/m_profession_picture" + letter),
      Name(item, "m_soldier_" + name + "/m_name_text" + letter),
      Stars(item, "m_soldier_" + name + "/m_starNum" + letter),
      LineLevel(item, "m_soldier_" + name + "/m_rank_" + name + "/level"),
      Lock(item, "m_soldier_" + name + "/m_rank_" + name + "/m_lock_level0_soldier" + letter) {}

void LineUpNewSoldierUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* group = userdata.TryGet<LineUpNewSoldierData>();
    if (!group || !group->soldier) return;
    // Set before the places are filled, as their taps pass this number on.
    GroupID = group->SoldierGroupID;
    const auto level = static_cast<size_t>(GroupID) < LineUpNewUIFormState::mLineupLvs.size()
                           ? LineUpNewUIFormState::mLineupLvs[static_cast<size_t>(GroupID)]
                           : 0;
    SetText(m_level_have, std::to_string(level));
    VKTools::AddListener(m_btntip, [] { ShowTips(Language("同步传奇英灵等级")); });

    const auto& soldiers = group->soldier->SoldierIds();
    // A short or empty list is filled up with 0, so that all three places are set: with one id,
    // the epic and the rare place are shown as empty.
    for (size_t i = 0; i < std::size(m_places); ++i)
        Show(m_places[i], i < soldiers.size() ? static_cast<int32_t>(soldiers[i]) : 0);
    const int32_t legend = soldiers.empty() ? 0 : static_cast<int32_t>(soldiers[0]);
    m_hasLegend = legend != 0;
    ShowSkill(legend);
    SetShow(m_Grey, !m_hasLegend);
    // The legend is checked at the tap, so the button stays usable without one and tells the
    // player what is needed instead of opening the form.
    VKTools::AddListener(upbtn, [this] {
        if (!m_hasLegend)
            return ShowTips(
                Language(LineUpNewUIFormState::isCanLv(GroupID) ? "LineUp_LegendOrAll" : "LineUp_NeedsLegend"));
        VKUIManager::Open("LineUpNewLevelUpUIForm", UIScene::OutSide, GroupID);
    });
}

void LineUpNewSoldierUIItem::Show(const Place& place, int32_t soldier) {
    const SoldierConfig* row = soldier ? SoldierConfig::Get(soldier) : nullptr;
    SetShow(place.Filled, row);
    SetShow(place.Empty, !row);
    // The filled and the empty button open the same chooser. This comes before the return for an
    // empty place, which would otherwise have no listener.
    for (const auto& button : {place.Filled.Get(), place.Empty.Get()}) {
        VKTools::AddListener(button, [this, rank = place.Of] {
            VKUIManager::Open("ChangeCharacterUIForm", UIScene::OutSide, ChooseSoldierData{GroupID, rank});
        });
    }
    if (!row) return;
    if (place.Of == ::Rank::Legend) {  // has room for all of him
        SetSprite(place.Figure, "CharacterPic/" + row->picture);
        SetSprite(m_Scenery, "PicBackGround/" + row->backgroundPic);
    } else {
        SetSprite(place.Figure, "CharacterPic/" + row->headIconStr);
    }
    place.Occupation->SetSprite(VKTools::GetOcpImg(row->profession));
    SetText(place.Name, row->Names());
    // A soldier without a record in the account still gets his picture and name, but 0 stars, line
    // level 0 and the lock.
    const auto* owned = FindId(AccountInfo::GetInstance().accountSoldierInfos, soldier);
    const int32_t line = owned ? HeroUIformState::GetLineLevel(owned->potentialInfos) : 0;
    SetText(place.Stars, std::to_string(owned ? owned->star : 0));
    SetText(place.LineLevel, std::to_string(line));
    SetShow(place.Lock, line == 0);
}

// How the legend helps the hero, by his stars.
void LineUpNewSoldierUIItem::ShowSkill(int32_t legend) {
    const auto* owned = FindId(AccountInfo::GetInstance().accountSoldierInfos, legend);
    const StarConfig* star = owned ? DataConfig::Get<StarDataConfig>().GetTaskByIdAndNum(legend, owned->star) : nullptr;
    const SkillConfig* skill =
        star && !star->AssistanceSkill.empty() ? SkillConfig::Get(star->AssistanceSkill.front()) : nullptr;
    // Hidden if a link of the chain is missing: the owned legend, the row for his stars, or a
    // first assistance skill in that row.
    SetShow(m_skill_icon, skill);
    if (!skill) return;
    SetSprite(m_SkillPicture, "SkillIcon/" + skill->skillIcon);
    SetText(m_skill_name, skill->Names());
    SetText(m_skill_type, VKTools::GetSkillTypeName(skill->skillType));
    VKTools::AddListener(m_SkillIcon, [skill] { VKUIManager::Open("SkillDesUIForm", UIScene::OutSide, Boxed(skill)); });
}

}  // namespace VK_UI
