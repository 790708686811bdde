/*
 * Runs the forge: it turns the player's picks of level, class, part and extra crystal into a
 * price, a preview and finally a request to the server. Each change of a pick ends in RefreshData,
 * which prices the current Choice, redraws stocks and toggles and then calls ShowPreview. Forge
 * works on a Choice of its own, because the controls, or the whole screen, may be gone by the time
 * the reply comes. So after the wait it looks the open form up again and hands the new piece to
 * EquipmentForgingUIItem.
 */
#include "game/Screens/Forge/ForgingUIForm.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/State/AccountNews.h"
#include "game/Account/Tools/EquipmentTools.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Common/ItemDesUIItem.h"
#include "game/Screens/Forge/Forging.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Maps/CityConfig.h"
#include "game/Tables/Messages/C2SForgeNewEquip.h"
#include "game/Tables/Messages/Item.h"

namespace VK_UI {

using VK_Base::Occupation, VK_Base::Data::AccountInfo;

ENGINE_REGISTER(ForgingItem, Engine::Component);
ENGINE_REGISTER(ForgingOccItem, Engine::Component);
ENGINE_REGISTER(ForgingItemController, Engine::Component);
ENGINE_REGISTER(ForgingOccController, Engine::Component);
ENGINE_REGISTER(ForgingUIForm, UIFormBase);

namespace {

// Without a role it falls back to 1, so the level list still has an entry and a price can be
// looked up.
int32_t CityLevel() {
    const auto& role = AccountInfo::GetInstance().accountRoleInfo;
    return role ? role->mainCityLevel : 1;
}

// What the player has of it, red when that isn't enough.
std::string Stock(int32_t item, int32_t price) {
    // With 3 in stock and a price of 5, the "3" comes back wrapped in the colour tag; with 5 or
    // more it is plain.
    const int32_t stock = VKTools::GetItemNum(item);
    return stock >= price ? std::to_string(stock) : Engine::Format("<color=#E5564B>{0}</color>", stock);
}

}  // namespace

bool CanForge() {
    // Priced for no particular class or part at the city's own level, and only the red crystals
    // count, since blue and gold ones are optional.
    const int32_t price = EquipmentMythConfig::ForgingPrice(CityLevel(), Occupation::Null, EquipmentPart::All).Red;
    return VKTools::IsLockPanel(FunctionId::Forging) && VKTools::GetItemNum(ItemId::RedCrystal) >= price;
}

void ForgingUIForm::OnInit(const Value& userdata) {
    AddClick(m_back, [this] { Close(); });
    AddClick(m_showProbability, [this] { m_Probability->OpenPanel(); });
    AddClick(m_rule, [this] { SetShow(m_RulePanel, true); });
    AddClick(m_CloseRulePanel, [this] { SetShow(m_RulePanel, false); });
    AddClick(m_forging, [this] { return Forge(Chosen()); });
    // Begin picks the first button of each list. Both must run before ChangeMaterial below,
    // because RefreshData reads Current() through Chosen() without a null check.
    m_occList->Begin([this] { RefreshData(); });
    m_itemPartList->Begin([this] { RefreshData(); });
    VKTools::AddListener(m_materialSelect, [this] { SetShow(m_materialList, !m_materialList->IsActiveSelf()); });
    for (const Extra& extra : m_extras) {
        const auto* row = ItemConfig::Get(extra.Item);
        if (!row) continue;
        extra.Icon->SetSprite(VKTools::GetItemIconByStr(row->icon));
        SetText(extra.Name, row->Names());
        VKTools::AddListener(extra.IconButton,
                             [row] { VKUIManager::Open<ItemDesUIItem>(UIScene::UIItem, Boxed(row)); });
        extra.Select->Changed.Add([this](bool) { ChangeMaterial(); });
    }

    // From the level of the city down.
    const int32_t city = CityLevel();
    const auto* row = DataConfig::GetConfig<MainLevelConfig>(city, false);
    SetText(m_MagicLimit, "/" + std::to_string(row ? row->itemMax : 0));
    std::vector<std::string> levels;
    // A city of level 3 gives "3", "2", "1", so index 0 is the city's own level. ChangeLevel
    // relies on this order.
    for (int32_t level = city; level > 0; --level) levels.push_back(std::to_string(level));
    m_Dropdown->ClearOptions();
    m_Dropdown->AddOptions(levels);
    m_Dropdown->SetIndexSilently(0);
    m_Dropdown->Changed.Add([this](int index) { ChangeLevel(index); });
    // Matches index 0 of the list, as no ChangeLevel has run yet. It must be set before
    // ChangeMaterial, whose refresh uses it for the first price.
    currentLevel = city;
    ChangeMaterial();
    // Stocks also change through other screens and through forging itself, so prices and toggles
    // are checked again on that news.
    Hear(ItemsChanged, [this] { RefreshData(); });
    if (CanForge()) VK_Base::RookieGuideData::mForgingGuide = false;  // else the hub leads here once he can
    UIFormBase::OnInit(userdata);
}

// Gives an empty Ref for another name, or while the red crystals don't cover the price of the
// current choices. Blue and gold ones aren't asked for here.
Engine::Ref<Engine::Button> ForgingUIForm::GetGuideButton(const std::string& memberName) {
    return memberName == "forge" && VKTools::GetItemNum(ItemId::RedCrystal) >= Chosen().Price().Red ? m_forging.Get()
                                                                                                    : Ref<Button>();
}

void ForgingUIForm::ChangeLevel(int index) {
    // Turns the falling list back into a level: with 5 options, index 0 is level 5 and index 2 is
    // level 3.
    currentLevel = static_cast<int32_t>(m_Dropdown->Options().size()) - index;
    RefreshData();
}

void ForgingUIForm::ChangeMaterial() {
    // Stays 0 if no toggle is on, which stands for forging with red crystals alone. Were both on,
    // the later one in m_extras would win.
    currentMaterial = 0;
    for (const Extra& extra : m_extras) {
        if (!extra.Select->IsOn()) continue;
        currentMaterial = extra.Item;
        if (const auto* row = ItemConfig::Get(extra.Item))
            m_selectdMaterialIcon->SetSprite(VKTools::GetItemIconByStr(row->icon));
    }
    SetShow(m_selectdMaterialIcon, currentMaterial != 0);
    RefreshData();
}

// Copies the picks of this moment. Needs Begin to have found a button in both lists, as Current()
// is dereferenced.
ForgingUIForm::Choice ForgingUIForm::Chosen() const {
    return {currentLevel, m_occList->Current()->occupation, m_itemPartList->Current()->equipmentPart, currentMaterial};
}

void ForgingUIForm::RefreshData() {
    m_Magic->Show(ItemId::RedCrystal);
    m_Stars->Show(ItemId::BlueCrystal);
    m_Sun->Show(ItemId::GoldCrystal);
    const auto price = Chosen().Price();
    SetText(m_materialMlSpend, std::to_string(price.Red));
    SetText(m_materialMlCurrent, Stock(ItemId::RedCrystal, price.Red));
    bool hasAll = true;
    for (const Extra& extra : m_extras) {
        // The member pointer picks this crystal's own amount out of the price, so one loop serves
        // blue and gold.
        const int32_t count = price.*extra.Price;
        const bool has = VKTools::GetItemNum(extra.Item) >= count;
        SetText(extra.Spend, std::to_string(count));
        SetText(extra.Current, Stock(extra.Item, count));
        extra.Select->SetInteractable(has);
        hasAll &= has;
        // A crystal he can't pay for must not stay chosen. With 15 in stock and 20 needed, the
        // toggle is locked and switched off.
        if (!has) extra.Select->SetOn(false);
    }
    // While no crystal is chosen, one of the two plus icons shows: the green one only if he could
    // pay for either crystal. Once one is chosen, its own icon takes their place.
    SetShow(m_addIcon, !currentMaterial && !hasAll);
    SetShow(m_addIcongreen, !currentMaterial && hasAll);
    SetLanguage(m_des, "Forging_With_" + std::to_string(currentMaterial));
    ShowPreview();
}

void ForgingUIForm::ShowPreview() {
    // The added crystal alone decides the rarity shown: gold gives Legend, blue Epic, none Rare.
    const auto rank = currentMaterial == ItemId::GoldCrystal   ? ::Rank::Legend
                      : currentMaterial == ItemId::BlueCrystal ? ::Rank::Epic
                                                               : ::Rank::Rare;
    const Occupation occupation = m_occList->Current()->occupation;
    const EquipmentPart part = m_itemPartList->Current()->equipmentPart;
    // Takes the first fitting row as a sample. With all parts allowed a weapon stands for them,
    // and a row without a class fits whichever class is chosen. If nothing fits, the earlier
    // pictures stay.
    const auto* row = DataConfig::Get<EquipmentDataConfig>().First([&](const EquipmentConfig& one) {
        return one.rank == rank && one.equipment == (part == EquipmentPart::All ? EquipmentPart::WeaponEquip : part)
               && (occupation == Occupation::Null || one.profession == Occupation::Null
                   || one.profession == occupation);
    });
    if (!row) return;
    m_Preview->SetSprite(VKTools::GetRankByItemRank(rank));
    m_LVlIcon->SetSprite(VKTools::GetItemIconByStr(row->icon));
}

// Takes the choice by value, so it outlives the wait and the controls may change meanwhile.
// ForgeAgain comes here without passing the toggles, so the stock is checked here too.
Engine::Task<> ForgingUIForm::Forge(Choice choice) {
    // Sent in place of the enum value when the player leaves the class or the part open.
    constexpr uint32_t any = 100;
    const auto price = choice.Price();
    // The last piece may have taken the last ones.
    for (const Extra& extra : m_extras)
        if (extra.Item == choice.Crystal && VKTools::GetItemNum(extra.Item) < price.*extra.Price)
            co_return VKTools::ShowMaterialNotEnoughUI();
    // The red crystals are needed whichever extra is chosen. With Crystal at 0 the loop above
    // matches nothing, and this is the only check.
    if (VKTools::GetItemNum(ItemId::RedCrystal) < price.Red) {
        ShowTips(Language(189));
        co_return;
    }
    Msg::C2SForgeNewEquip request;
    request.SetProfession(choice.For == Occupation::Null ? any : static_cast<uint32_t>(choice.For));
    request.SetPos(choice.Part == EquipmentPart::All ? any : static_cast<uint32_t>(choice.Part));
    request.SetLv(static_cast<uint32_t>(choice.Level));
    request.SetItemId(static_cast<uint32_t>(choice.Crystal));
    const auto reply = co_await Spend(request);
    // He may have closed the forge meanwhile, and opened it again.
    const auto forge = VKUIManager::Get<ForgingUIForm>();
    // From here on only `forge` may be used, not `this`, which may belong to a form closed during
    // the wait.
    if (!forge || forge->IsClosing()) co_return;
    if (reply && reply->Equip() && reply->Equip()->Equip()) {
        // Kept only once a piece has been made, and set before the result opens, so that
        // ForgeAgain repeats just this choice.
        forge->m_last = choice;
        const auto piece = std::make_shared<VK_Base::Data::EquipmentInfo>(
            VKTools::GetEquipmentInfoByNetMess(*reply->Equip()->Equip()));
        VKUIManager::Open("EquipmentForgingUIItem", UIScene::UIItem, piece);
    }
    // Runs after a failed request as well, so the screen shows the stock as it now is.
    forge->RefreshData();
}

}  // namespace VK_UI
