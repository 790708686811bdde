/*
 * Lets the player choose a card when the hero has gained a level. Offer opens the form if a level
 * waits and no such form is there; OnInit then uses up one level and shows the cards drawn. A
 * choice goes through Take, which applies it and closes the form, and OnClose offers the next
 * waiting level or lets the hero go on. The waiting levels, the refreshes left and the chance to
 * take all cards are static and carry over from one form to the next.
 */
#include "game/Screens/Battle/LevelUpUIForm.h"

#include "engine/Core/Numbers.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Basics/Utilities/RandomUtils.h"
#include "game/Battle/BattleItems.h"
#include "game/Battle/BattleNews.h"
#include "game/Battle/InGamingData.h"
#include "game/Battle/SoldierCounts.h"
#include "game/Rules/Items/ItemParts.h"
#include "game/Screens/Battle/RunItems.h"
#include "game/Screens/Guides/LevelLessons.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Records/BattleRecords.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace VK_UI {

using Varnok::PlayerSelfDatabase;
using VK_Base::BattleItemData, VK_Base::Data::AccountInfo, VK_Base::InGamingData;
using Manager = Varnok::EntityCommonManager;

ENGINE_REGISTER(BoolPointUIItem, UIFormBase);
ENGINE_REGISTER(LevelUpCardUIItem, UIFormBase);
ENGINE_REGISTER(LevelUpUIForm, UIFormBase);

// --- A card

void BoolPointUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    if (const bool* lit = userdata.TryGet<bool>()) SetShow(m_IsTrue, *lit);
}

void LevelUpCardUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto card = userdata.As<std::shared_ptr<LevelCard>>();
    if (!card) return;
    SetShow(m_Recommond, card->Recommend);
    if (card->type == CardType::SoldierEnhancement || card->type == CardType::SoldierSkill)
        ShowLessons(card->soldierId);
    // On a soldier's card the id is the soldier himself; on others soldierId names the one it
    // belongs to. This may find nobody, and a skill is then shown without an owner.
    const SoldierConfig* soldier = SoldierConfig::Get(card->type == CardType::Soldier ? card->id : card->soldierId);
    if (card->type == CardType::Soldier && soldier) return ShowSoldier(*soldier, soldier->describe(), soldier->num);
    if (card->type == CardType::SoldierEnhancement && soldier) {
        const auto* row = DataConfig::GetConfig<SoldierEnhancementConfig>(card->id);
        return ShowSoldier(*soldier, row ? row->Des() : "", 0);
    }
    const SkillConfig* skill = SkillConfig::Get(card->type == CardType::Healing ? LevelCard::HealingSkill : card->id);
    const bool rises = card->type == CardType::PlayerSkill || card->type == CardType::SoldierSkill;
    // The card holds the level the skill has now but shows what it will become: for a skill 101
    // whose next level is 102, the row of 102. Healing does not rise and shows its own row.
    // Without a row nothing is drawn.
    if (const SkillConfig* next = skill && rises ? SkillConfig::Get(skill->nextLevelID) : skill)
        ShowSkill(*next, soldier);
}

void LevelUpCardUIItem::ShowRank(::Rank rank) {
    // Ranks below Rare get the style of Rare, those above Legend that of Legend.
    m_Db->SetStyle("Card" + Engine::ToText(std::clamp(rank, ::Rank::Rare, ::Rank::Legend)));
}

void LevelUpCardUIItem::ShowSoldier(const SoldierConfig& soldier, const std::string& words, int32_t count) {
    SetText(m_SoldierName, soldier.Names());
    m_SoldierName->SetColour(VKTools::GetRankColorByRank(soldier.rank));
    SetText(m_OccupationName, VKTools::GetJobName(soldier.profession));
    SetText(m_Desc, words);
    m_CardType->SetSprite(VKTools::GetOcpImg(soldier.profession));
    ShowRank(soldier.rank);
    SetSprite(m_CardItemImg, "CharacterPic/" + soldier.bustStr);
    SetText(m_Amount, count > 0 ? "X" + std::to_string(count) : "");
    // Only a card that brings soldiers has a count; an enhancement passes 0 and shows neither
    // amount nor active skill.
    if (count > 0) ShowSkillOccupation(soldier.id);
    // The click keeps a reference to the row, so pass only rows of the tables, which outlive the
    // card, and no temporary. The same goes for ShowSkill.
    AddClick(m_SoldierDes, [&soldier] { VKUIManager::Open("SoldierDesUIForm", UIScene::OutSide, Boxed(&soldier)); });
}

void LevelUpCardUIItem::ShowSkill(const SkillConfig& skill, const SoldierConfig* owner) {
    SetText(m_SoldierName, skill.Names());
    SetText(m_OccupationName, Language(skill.levelup_des));
    SetText(m_Desc, skill.Des());
    SetShow(m_CardType, false);
    SetShow(m_CardItemImg, false);
    SetShow(m_SkillIcon, true);
    SetSprite(m_SkillIcon, "SkillIcon/" + skill.skillIcon);
    SetShow(m_SkillSoldier, owner != nullptr);
    if (owner) SetSprite(m_SkillSoldierIcon, "CharacterPic/" + owner->headIconStr);
    // The order matters: the owner may be null, and his rank is read only if the skill is no
    // ultimate one. A plain skill without an owner leaves the style as it is.
    if (owner || skill.ultimateSkill) ShowRank(skill.ultimateSkill ? ::Rank::Legend : owner->rank);
    AddClick(m_SoldierDes, [&skill] { VKUIManager::Open("SkillDesUIForm", UIScene::OutSide, Boxed(&skill)); });
}

// "230011:3": the active skill of its star, and the occupation whose numbers make it stronger.
void LevelUpCardUIItem::ShowSkillOccupation(int32_t soldier) {
    const auto* own = VK_Base::Data::FindId(AccountInfo::GetInstance().accountSoldierInfos, soldier);
    // A soldier the account does not own counts as one with star 0.
    const StarConfig* star = DataConfig::Get<StarDataConfig>().GetTaskByIdAndNum(soldier, own ? own->star : 0);
    const std::vector<int32_t> active = DataConfig::ParseIntList(star ? star->ActiveSkill : "", ':');
    // "230011:3" gives 230011 and 3. Fewer than two numbers, or a first one of 0, hide the page,
    // so the second number further down is read only where there is one.
    const SkillConfig* skill = active.size() > 1 && active[0] > 0 ? SkillConfig::Get(active[0]) : nullptr;
    SetShow(m_skillpage, skill != nullptr);
    if (!skill) return;
    SetSprite(m_skill_icon, "SkillIcon/" + skill->skillIcon);
    SetText(m_skillName, skill->Names());
    SetText(m_skillType, VKTools::GetSkillTypeName(skill->skillType));
    SetText(m_skillDes, skill->Des());
    const auto occupation = VK_Base::Occupation(active[1]);
    SetShow(m_op_icon, occupation != VK_Base::Occupation::Null);
    SetShow(m_op_num, occupation != VK_Base::Occupation::Null);
    if (occupation == VK_Base::Occupation::Null) return;
    int32_t count = 0;
    // Adds up all kinds of that occupation: 4 living of one and 3 of another show as X7.
    for (const auto& [id, living] : VK_Base::CountSoldiers())
        if (const SoldierConfig* kind = SoldierConfig::Get(id); kind && kind->profession == occupation) count += living;
    m_op_icon->SetSprite(VKTools::GetOcpImg(occupation));
    SetText(m_op_num, "X" + std::to_string(count));
}

void LevelUpCardUIItem::ShowLessons(int32_t soldier) {
    const auto found = PlayerSelfDatabase::soldiers.find(soldier);
    if (found == PlayerSelfDatabase::soldiers.end()) return;
    std::vector<bool> lessons;
    // One point for each possible enhancement, lit up to those already made: 2 of 5 give two lit
    // and three dark. A soldier the hero does not have gets no points at all.
    for (int32_t i = 0; i < found->second->enhancementMaxTime; ++i)
        lessons.push_back(i < found->second->enhancementTime);
    FillItems<BoolPointUIItem>(m_BoolPointContent, std::move(lessons));
}

// --- The choice

[[maybe_unused]] static const bool s_filled = VK_Battle::ItemParts::OfferCards.Fill(&LevelUpUIForm::Offer);

void LevelUpUIForm::Offer() {
    if (InGamingData::IsDecided()) return;  // the sparks of the last boss
    // One that closes offers the next cards by itself.
    const bool comes = VKUIManager::IsOpenOrOpening<LevelUpUIForm>() || VKUIManager::Has<LevelUpUIForm>();
    // Levels gained together stay counted in upgradeLevel and are offered one after the other.
    if (PlayerSelfDatabase::upgradeLevel > 0 && !comes) VKUIManager::Open<LevelUpUIForm>(UIScene::Battle);
}

void LevelUpUIForm::OnInit(const Value& userdata) {
    BattleChoice::OnInit(userdata);
    // Opened without data it is for a level. With data it offers the first soldiers, costs no
    // level and has no refresh.
    const bool isForLevel = userdata.IsNone();
    if (isForLevel) TakeLevel();
    ShowWhatHeHas();
    SetShow(m_RefreshButton, isForLevel);
    SetText(m_RefreshTime, std::to_string(BattleItemData::refreshTime));
    // Teach runs before ShowSelectCard begins and sets m_IsLesson, which the latter reads and
    // clears.
    ShowSelectCard(isForLevel ? Teach() : CardDraw::FirstSoldiers());

    AddClick(m_Summon, [] { VKUIManager::Open("SummonDesUIForm", UIScene::OutSide, true); });
    // While all cards may be taken, a new draw would put that at risk, so the player has to
    // confirm first.
    AddChoice(m_RefreshButton, [this] { isMiracleMagic ? SetShow(m_GiveUpMiracleMigic, true) : Refresh(); });
    AddClick(m_TrueGiveUp, [this] {
        SetShow(m_GiveUpMiracleMigic, false);
        Refresh();
    });
    AddClick(m_FalseGiveUp, [this] { SetShow(m_GiveUpMiracleMigic, false); });
    AddChoice(m_MiracleMagicSelectAll, [this] { Take(LevelCards(m_Cards)); });
}

void LevelUpUIForm::TakeLevel() {
    // Does not go below 0, even if the form is opened when no level waits.
    PlayerSelfDatabase::upgradeLevel = std::max(PlayerSelfDatabase::upgradeLevel - 1, 0);
    if (InGamingData::InVarnok()) AI::TriggerBus::PostTrigger(BattleNews::CardsOffered);
    // A talent heals the hero a little.
    Varnok::HealthComponent health;
    const auto hero = AccountInfo::GetInstance().FindHeroDetail(PlayerSelfDatabase::heroID);
    const float part = hero ? hero->TalentAttribute->talentRestoreHeroHpRateAtLevelUp : 0;
    // The healing is only queued on the hero's entity. A limit of 333 and a rate of 0.05 give
    // 16.65, cut to 16.
    if (part > 0 && Manager::QueryComponent(PlayerSelfDatabase::entity, health))
        Manager::AddBufferElement(
            PlayerSelfDatabase::entity,
            VK_Battle::HPRestoredBuffer{Engine::Truncate<int32_t>(part * static_cast<float>(health.limit()))});
}

// New players get cards from which they learn.
LevelCards LevelUpUIForm::Teach() {
    LevelLesson lesson = LevelLesson::Next();
    constexpr int32_t OfLegends = 7;  // who has none gets other cards
    if (lesson.Hint == OfLegends && !AccountInfo::GetInstance().FindSoldierDetail(lesson.Cards.front()->id))
        lesson.Hint = 0;
    // The cards decide, not the hint: a lesson whose hint is 0 hides the guide but still rules out
    // the roll for all cards.
    m_IsLesson = !lesson.Cards.empty();
    SetShow(m_LevelUpUIFormRookieGuide, lesson.Hint > 0);
    if (lesson.Hint > 0) SetLanguage(m_Hint, "LevelUp_Guide_" + std::to_string(lesson.Hint));
    return CardDraw::Draw(lesson.Cards);
}

void LevelUpUIForm::ShowWhatHeHas() {
    std::vector<const SkillConfig*> skills = SkillConfig::Get(PlayerSelfDatabase::skills);
    // Ids without a row come back as null and must not reach the items.
    std::erase(skills, nullptr);
    FillItems<LevelUpSkillIconUIItem>(m_SkillContent, skills);
    std::vector<const SoldierConfig*> soldiers;
    for (const auto& [id, data] : PlayerSelfDatabase::soldiers)
        if (const SoldierConfig* soldier = SoldierConfig::Get(id)) soldiers.push_back(soldier);
    FillItems<LevelupSoldierUIItem>(m_SoldierLayout, soldiers);
    const int32_t level = PlayerSelfDatabase::level;
    // One text up to level 2, the other from 3 to 6, none from 7 on.
    SetShow(m_EpicText, level <= 2);
    SetShow(m_LegendText, level > 2 && level <= 6);
}

void LevelUpUIForm::ShowSelectCard(const LevelCards& cards) {
    m_Cards = cards;
    // Where there are no others, another draw would be spent for nothing.
    m_RefreshButton->SetInteractable(CardDraw::Candidates().size() > cards.size());
    // In a lesson RollMiracle is not called at all, so the chance does not grow either. The flag
    // is cleared at once, and a refresh of the same form may roll.
    isMiracleMagic = !std::exchange(m_IsLesson, false) && RollMiracle();
    SetShow(m_MiracleMagic, isMiracleMagic);
    SetShow(m_MiracleMagicSelectAll, isMiracleMagic);
    SetShow(m_titleBg, !isMiracleMagic);
    FillItems<LevelUpCardUIItem>(m_CardSelet, cards, [this](LevelUpCardUIItem& item, const auto& card) {
        AddChoice(item.invokeButton, [this, card] { Take({card}); });
    });
}

void LevelUpUIForm::Take(const LevelCards& cards) {
    // A second tap while the form is closing would otherwise take another card for the same level.
    if (std::exchange(m_IsChosen, true)) return;
    for (const auto& card : cards) CardDraw::Take(*card);
    Close();
}

// Now and then the player may take all of them. The longer he waits, the likelier it is.
bool LevelUpUIForm::RollMiracle() {
    // A reference, so the change lasts beyond this form. With a base of 5 and a step of 2, misses
    // make it 7, then 9; a hit sets it back to 5.
    float& rate = InGamingData::miracleMagicRate;
    const bool comes = rate >= static_cast<float>(Varnok::RandomUtils::GetRandomInt(1, 101));
    rate = comes ? InGamingData::miracleMagicBaseRate : rate + InGamingData::miracleMagicUperRate;
    return comes;
}

void LevelUpUIForm::Refresh() {
    constexpr int32_t NoneLeft = 276;  // a text
    if (BattleItemData::refreshTime <= 0) return ShowTips(Language(NoneLeft));
    // Paid before the draw, and the number shown is what is left: with 3 before, it says 2.
    SetText(m_RefreshTime, std::to_string(--BattleItemData::refreshTime));
    ShowSelectCard(CardDraw::Draw());
}

// A battle that ends has no use for further levels.
void LevelUpUIForm::ForgetWaiting() {
    // A form already open stays open, but finds no further level when it closes.
    PlayerSelfDatabase::upgradeLevel = 0;
}

void LevelUpUIForm::OnClose(const Value& userdata) {
    BattleChoice::OnClose(userdata);
    if (InGamingData::InBattle()) {
        if (PlayerSelfDatabase::upgradeLevel > 0) {
            // Not called directly: Offer does nothing while a form is still there, so this one
            // must finish closing first.
            AITIME::AITimer::ExWaitSecond(0, &LevelUpUIForm::Offer);
        } else {
            // He needs a moment to see where he is.
            Manager::AddBufferElement(PlayerSelfDatabase::entity, VK_Battle::invincibleBuffer{.time = 0.5f});
            Manager::AddTag<VK_Battle::InvincibleTag>(PlayerSelfDatabase::entity);
        }
    }
    // Posted at each close, in a battle or not, and also when further cards are about to follow.
    AI::TriggerBus::PostTrigger(BattleNews::CardTaken, true);
}

}  // namespace VK_UI
