/*
 * Shows what the player has gathered in the battle and lets him go on or give up. OnInit reads the
 * shared battle data once and fills the areas for soldiers, luck, skills and attributes; the same
 * window serves as a mere look back when opened with true. Giving up runs through a question whose
 * answer closes the windows, forces open choices shut and only then ends the battle. Army,
 * LeaveQuestion and GiveUp are virtual, so a derived window can change them without touching that
 * order.
 */
#include "game/Screens/Battle/BattleStopUIform.h"

#include "game/Battle/InGamingData.h"
#include "game/Screens/Battle/BattleKind.h"
#include "game/Screens/Battle/Luck/LuckdbNewUIItem.h"
#include "game/Screens/Battle/RunItems.h"
#include "game/Screens/Common/ChoosenPageUIItem.h"
#include "game/Tables/Config/Battle/LuckConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace VK_UI {

using Varnok::PlayerSelfDatabase;
using VK_Base::InGamingData;

ENGINE_REGISTER(BattleStopUIform, UIFormBase);

void BattleStopUIform::OnInit(const Value& userdata) {
    BattleWindow::OnInit(userdata);
    SetText(m_herolevel, std::to_string(PlayerSelfDatabase::level));
    LoadSoldierArea();
    LoadLuckArea();
    LoadSkillArea();
    LoadAttributeEnhancementArea();

    AddClick(m_continue, [this] { Close(); });
    AddClick(m_CLose, [this] { Close(); });
    AddClick(m_luckMask, [this] { SetShow(m_luckMask, false); });
    AddClick(m_giveup, [this] { AskToGiveUp(); });
    AddClick(m_SoldierDetail, [] { VKUIManager::Open("StatisticsDetailUIForm", UIScene::Battle); });
    AddClick(m_checkTrialqh, [] { VKUIManager::Open("TrialDetailsUIForm", UIScene::OutSide); });
    // Anything but a bool counts as false, so a plain opening is a pause with continue and give
    // up, while true leaves just the close button.
    const bool looks = userdata.AsOr(false);
    SetShow(m_heroLevelArea, !InGamingData::InTrialGame());
    SetShow(m_checkTrialqh, InGamingData::InTrialGame());
    SetShow(m_continue, !looks);
    SetShow(m_giveup, !looks);
    SetShow(m_CLose, looks);
    if (looks || InGamingData::InVarnok()) SetLanguage(m_Title, "Battle_Details");
}

// --- What the player has

std::vector<const SoldierConfig*> BattleStopUIform::Army() const {
    std::vector<const SoldierConfig*> army;
    // Goes through the soldiers by id and drops ids without a config, so the callers get no null
    // pointers.
    for (const auto& [id, data] : PlayerSelfDatabase::soldiers)
        if (const SoldierConfig* soldier = SoldierConfig::Get(id)) army.push_back(soldier);
    return army;
}

void BattleStopUIform::LoadSoldierArea() {
    std::map<Occupation, std::vector<const SoldierConfig*>> army;
    for (const SoldierConfig* soldier : Army()) army[soldier->profession].push_back(soldier);
    // The brackets make an empty group for an occupation nobody has. With two soldiers of one
    // occupation and one of another, the counts are 2 and 1, and the rest show 0 with an empty
    // list.
    for (const auto& [occupation, count] : m_Num) SetText(*count, std::to_string(army[occupation].size()));
    for (const auto& [occupation, list] : m_Scroll) FillItems<LevelupSoldierUIItem>(*list, army[occupation]);
}

void BattleStopUIform::LoadLuckArea() {
    const auto& cards = PlayerSelfDatabase::luckPools;
    SetShow(m_NoLuck, cards.empty());
    FillItems<LuckIconUIItem>(m_Luck, cards, [this](LuckIconUIItem& item, const LuckConfig* card) {
        // Keeps the pointer to the card's config by value, as the tap comes long after this
        // callback has returned.
        AddClick(item.button, [this, card] { LuckMaskShow(*card); });
    });
}
void BattleStopUIform::LuckMaskShow(const LuckConfig& luck) {
    // The list has just this one card, so filling it again replaces the card seen before. A tap on
    // the card or on the mask around it hides both.
    FillItems<LuckdbNewUIItem>(m_luckCard, std::vector<const LuckConfig*>{&luck},
                               [this](LuckdbNewUIItem& card, const auto&) {
                                   AddClick(card.selectButton, [this] { SetShow(m_luckMask, false); });
                               });
    SetShow(m_luckMask, true);
}

void BattleStopUIform::LoadSkillArea() {
    std::vector<const SkillConfig*> skills = SkillConfig::Get(PlayerSelfDatabase::skills);
    // Looks for null first, since an entry without a config must not be asked for hideDetail. The
    // placeholder depends on what is left after this, not on the number of skills owned.
    std::erase_if(skills, [](const SkillConfig* skill) { return !skill || skill->hideDetail; });
    SetShow(m_NoSkills, skills.empty());
    FillItems<LevelUpSkillIconUIItem>(m_Skills, skills);
}

// What skills, bonuses and luck have made of the whole team.
void BattleStopUIform::LoadAttributeEnhancementArea() {
    const auto shown = AttributeUIItemMono::WholeTeam();
    FillItems<AttributeUIItemMono>(m_Attributes, shown);
    // Called on a line of its own, because it also fills its list. Inside the condition below it
    // would be skipped whenever the team has no attributes to show, or has them, depending on the
    // order.
    const bool hasOcpData = LoadOcpData();
    SetShow(m_NoAttributes, shown.empty() && !hasOcpData);
}

// What luck has done for single occupations. False when there is nothing.
bool BattleStopUIform::LoadOcpData() {
    using Target = VK_Base::AffectAttributeTargetType;
    std::vector<OcpEnhancementDataUIItem::Bonus> shown;
    // Walks through the targets that stand for one occupation each and turns them into
    // occupations: the first, eAllQiShi, gives 1, the next gives 2. Both enums must therefore keep
    // the same order, and the targets must stay without gaps.
    for (auto target = size_t(Target::eAllQiShi); target <= size_t(Target::eAllFaShi); ++target) {
        const auto& luck = InGamingData::msLuckAttributeList[target];
        const auto occupation = static_cast<Occupation>(target - size_t(Target::eAllQiShi) + 1);
        // Luck may be there and still have no row to show; such an occupation is left out, so that
        // the returned value matches what the player sees.
        if (luck && !OcpEnhancementDataUIItem::Rows(*luck).empty()) shown.push_back({occupation, luck});
    }
    FillItems<OcpEnhancementDataUIItem>(m_OcpData, shown);
    return !shown.empty();
}

// --- He gives up

void BattleStopUIform::AskToGiveUp() {
    // A battle that is already decided cannot be given up any more, so there is no question.
    if (InGamingData::IsDecided()) return Close();
    ChoosenPageDetail question{Language(TextId::GiveUp), LeaveQuestion(),
                               [] { VKUIManager::CloseUI<ChoosenPageUIItem>(); },
                               [self = Ref<BattleStopUIform>(this)] {
                                   VKUIManager::CloseUI<ChoosenPageUIItem>();
                                   self->Close();
                                   // Asked a second time, because a battle that goes on behind the
                                   // window may have been decided while the question was open.
                                   if (InGamingData::IsDecided()) return;  // meanwhile
                                   // Choices still waiting are forced shut before the end is
                                   // declared, or they could show up once the pause has gone.
                                   BattleChoice::CloseAll();
                                   self->GiveUp();
                               },
                               this};
    VKUIManager::Open<ChoosenPageUIItem>(UIScene::UIItem, std::move(question));
}

std::string BattleStopUIform::LeaveQuestion() const {
    // The words depend on the kind of battle; a derived window may ask something else.
    return Language(BattleKind::Current().LeaveQuestion);
}

void BattleStopUIform::GiveUp() const {
    BattleKind::GiveUp();
}

}  // namespace VK_UI
