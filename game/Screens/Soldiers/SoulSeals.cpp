/*
 * Shows a soldier's soul seal, raises it through the server and lists its levels in a form of its
 * own. SoulSealPage keeps the id given to Show, and its button runs Raise, which stores the new
 * level in AccountInfo and then posts SoldiersChanged; Raise does not redraw the page itself.
 * HunYinDetailUIForm turns config rows into Level values, one for each HunYinDetailUIItem. Page
 * and items both draw their totals through SoulSealBonus.
 */
#include "game/Screens/Soldiers/SoulSeals.h"

#include "game/Account/State/AccountNews.h"
#include "game/Account/Tools/GrowthTools.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Widgets/ItemWidgets.h"
#include "game/Tables/Config/Growth/StarTaskConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/C2SSoulSealLvUp.h"
#include "game/Tables/Messages/S2CSoulSealLvUp.h"

namespace VK_UI {
namespace {

using VK_Base::Data::AccountInfo;

const VK_Base::Data::SoldierInfo* Owned(int32_t id) {
    return VK_Base::Data::FindId(AccountInfo::GetInstance().accountSoldierInfos, id);
}
std::string WithNumber(const char* key, int32_t number) {
    return Engine::Replace(Language(key), "X", std::to_string(number));
}

}  // namespace

ENGINE_REGISTER(SoulSealBonus, UIFormBase);
ENGINE_REGISTER(SoulSealPage, UIFormBase);
ENGINE_REGISTER(HunYinDetailUIForm, UIFormBase);
ENGINE_REGISTER(HunYinDetailUIItem, UIFormBase);

// Without a bonus the texts keep their old content, which stays out of sight because the whole
// object is hidden.
void SoulSealBonus::Show(const std::optional<AccountInfo::HunYin>& bonus) {
    SetShow(&Object(), bonus.has_value());
    if (bonus) Write(*bonus, m_AllEffectText, m_AllEffectText2);
}

void SoulSealBonus::Write(const AccountInfo::HunYin& bonus, const Ref<Text>& attack, const Ref<Text>& health) {
    // Heroes, then Rare, Epic and Legend soldiers.
    std::string left = Language("魂印左边"), right = Language("魂印右边");
    // The texts carry the markers +X0 to +X3, and the bonus needs four entries in the same order.
    // The plus sign is part of the marker, so it is put back: an attack that reads 12 at index 2
    // turns "+X2" into "+12".
    for (size_t whom = 0; whom < 4; ++whom) {
        const std::string marker = "+X" + std::to_string(whom);
        left = Engine::Replace(left, marker, "+" + Engine::ToText(bonus[whom].atk));
        right = Engine::Replace(right, marker, "+" + Engine::ToText(bonus[whom].hp));
    }
    SetText(attack, left);
    SetText(health, right);
}

void SoulSealPage::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_Lvup, [this] { return Raise(); });
    AddClick(m_ShuXingPanel, [this] { VKUIManager::Open<HunYinDetailUIForm>(UIScene::OutSide, m_soldier); });
}

void SoulSealPage::Show(int32_t soldier) {
    m_soldier = soldier;
    const auto* owned = Owned(soldier);
    const int32_t level = owned ? owned->hunYinLevel : 0;
    // At level 3 this looks for level 4. Null means the top is reached: title and button
    // disappear, the text says so and the price is given empty goods. A soldier the player doesn't
    // own counts as level 0.
    const SoulSealConfig* next = SoulSealConfig::Find(soldier, level + 1);
    SetText(m_MainDesLv, std::to_string(level));
    SetShow(m_NextTitle, next);
    SetShow(m_Lvup, next);
    SetText(m_NextLevelNeedText, next ? WithNumber("318", next->star) : Language("Top_Level"));
    m_Now->Show(AccountInfo::TotalZongDeHunYinAttribute(soldier, level));
    m_Next->Show(AccountInfo::TotalZongDeHunYinAttribute(soldier, level + 1));
    ShowPrice(m_Panel, next ? next->item : Goods());
    // The null check has to come first, as CanRaiseSoulSeal takes a reference. Button and red dot
    // share this one answer.
    const bool canRise = owned && VKTools::CanRaiseSoulSeal(*owned);
    m_Lvup->SetInteractable(canRise);
    SetShow(m_LvupRed, canRise);
}

Engine::Task<> SoulSealPage::Raise() {
    // Copied before the wait, since Show may put another soldier into m_soldier until the reply
    // comes. After the wait nothing here touches the page's own members.
    const int32_t soldier = m_soldier;
    Msg::C2SSoulSealLvUp request;
    request.SetSoldierId(static_cast<uint32_t>(soldier));
    const auto reply = co_await Spend(request);
    if (!reply) co_return;
    AccountInfo& account = AccountInfo::GetInstance();
    // Looked up again after the wait instead of holding a pointer across it. The level comes from
    // the reply and isn't counted up here.
    if (auto* owned = VK_Base::Data::FindId(account.accountSoldierInfos, soldier)) {
        owned->hunYinLevel = static_cast<int32_t>(reply->Lv());
        account.RefreshSoldierDetails(false);
    }
    VKUIManager::Open("LvupNormalUIItem", UIScene::UIItem, soldier);
    // Comes after the new level is stored, so that listeners read the new value.
    AI::TriggerBus::PostTrigger(SoldiersChanged);
}

void HunYinDetailUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    for (const auto& button : {m_shutDetail.Get(), m_close1.Get()}) VKTools::AddListener(button, [this] { Close(); });
    const auto* soldier = userdata.TryGet<int32_t>();
    const SoldierConfig* row = soldier ? SoldierConfig::Get(*soldier) : nullptr;
    // Without an id or a matching row the list stays empty, but the buttons wired above still
    // close the form.
    if (!row) return;
    std::vector<HunYinDetailUIItem::Level> levels;
    // Rows belong to a rank, not to one soldier. His id travels with each level because the item
    // needs it to work out the total.
    for (const auto& level : DataConfig::Get<SoulSealDataConfig>().values)
        if (level->rank == row->rank && level->level > 0) levels.push_back({*soldier, level->level, level->star});
    FillItems<HunYinDetailUIItem>(&m_detai_content->Content()->Object(), levels);
}

void HunYinDetailUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* level = userdata.TryGet<Level>();
    if (!level) return;
    SetText(m_Leveltext, WithNumber("314", level->Number));
    SetText(m_tiaojianText, WithNumber("317", level->Stars));
    m_City->Show(AccountInfo::TotalZongDeHunYinAttribute(level->Soldier, level->Number));
}

}  // namespace VK_UI
