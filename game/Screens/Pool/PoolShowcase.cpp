/*
 * Shows the unit that the chosen pool is about and lets it take the whole screen for its entrance.
 * ShowZanShiSoldier settles m_unit from mNowChoosedPoolID, fills the landscape, the plate and the
 * row of favoured soldiers, and has Reload put the figure in place. Greet and Reload rest on that
 * choice, so ShowZanShiSoldier has to run before them. The entrance begins with ShowSSRAnimation
 * and ends in EndSSRAnimation, at a press or a second after it has run out by itself.
 */
#include "game/Screens/Pool/PoolShowcase.h"

#include "game/Basics/Utilities/RandomUtils.h"
#include "game/Screens/Details/UnitDescriptions.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Screens/Widgets/CitySoldierUIItem.h"
#include "game/Tables/Config/Economy/PoolConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/S2CGetNormDrawCards.h"
#include "game/World/Audio/AudioManager.h"

namespace VK_UI {
namespace {

// Both lookups give null for an id outside their table, and the callers tell soldier, hero and
// anything else apart by that.
const SoldierConfig* SoldierOf(int32_t unit) {
    return DataConfig::Get<SoldierDataConfig>().Find(unit, false);
}
const HeroConfig* HeroOf(int32_t unit) {
    return DataConfig::Get<HeroDataConfig>().Find(unit, false);
}

}  // namespace

ENGINE_REGISTER(PoolShowcase, UIFormBase);

void PoolShowcase::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    VKTools::AddListener(m_playVideo, [this] { ShowSSRAnimation(); });
    VKTools::AddListener(m_AnimationCloseButton, [this] { EndSSRAnimation(); });
    SetShow(m_AnimationCloseButton, false);
}

// Whom the player has wished for, or the pool's own face.
int32_t PoolShowcase::UnitOf(const PoolConfig& pool) {
    // The wish is the key of a PoolGroupConfig row, not a unit, so GetItemID has to translate it.
    // Without data, with an id of 0 or with a key that has no row, the pool's picture is taken.
    const auto* wish = pool.GrantsWish() && msNormDrawCardsData && msNormDrawCardsData->WishSoldierId()
                           ? PoolGroupConfig::Get(static_cast<int32_t>(msNormDrawCardsData->WishSoldierId()))
                           : nullptr;
    return wish ? wish->GetItemID() : pool.picture;
}

void PoolShowcase::ShowZanShiSoldier() {
    const PoolConfig* pool = PoolConfig::Get(mNowChoosedPoolID);
    if (!pool) return;
    m_unit = UnitOf(*pool);
    // What is neither soldier nor hero has no plate, no description and no entrance to offer.
    const bool isUnit = SoldierOf(m_unit) || HeroOf(m_unit);
    SetShow(m_characterName, isUnit);
    SetShow(m_SoldierDesBtn, isUnit);
    SetShow(m_playVideo, isUnit);
    if (!pool->resource.empty()) SetSprite(m_character, "PicBackGround/" + pool->resource);
    if (isUnit) ShowPlate(m_unit);
    ShowUp(*pool);
    Reload();
}

void PoolShowcase::Reload() {
    const PoolConfig* pool = PoolConfig::Get(mNowChoosedPoolID);
    // The pool's place counts for still pictures only; UnitFigure puts a skeleton where its own
    // SpineConfig row says.
    if (pool) m_Figure->Show(m_unit, UnitFigure::Place{pool->pictureOffsetX, pool->pictureOffsetY, pool->pictureScale});
}

void PoolShowcase::ShowPlate(int32_t unit) {
    const auto show = [this](const auto& row, const std::string& small) {
        SetText(m_Name, row.Names());
        m_Ocpimg->SetSprite(VKTools::GetOcpImg(row.profession));
        SetText(m_Ocptext, VKTools::GetJobName(row.profession));
        m_Qpanel->SetSprite(VKTools::GetCharacterPicByStr(small));
    };
    const SoldierConfig* soldier = SoldierOf(unit);
    // Heroes have no rank to show.
    SetShow(m_Rankimg, soldier);
    if (soldier) {
        show(*soldier, soldier->spriteQShow);
        m_Rankimg->SetSprite(VKTools::GetRankBySoldierRank(soldier->rank));
        VKTools::AddListener(m_SoldierDesBtn,
                             [soldier] { VKUIManager::Open<SoldierDesUIForm>(UIScene::OutSide, Boxed(soldier)); });
    } else if (const HeroConfig* hero = HeroOf(unit)) {
        show(*hero, hero->picture_Q);
        VKTools::AddListener(m_SoldierDesBtn,
                             [hero] { VKUIManager::Open<HeroDesUIForm>(UIScene::OutSide, Boxed(hero)); });
    }
}

// Those who come more often now.
void PoolShowcase::ShowUp(const PoolConfig& pool) {
    SetShow(m_up, !pool.showSR.empty());
    std::vector<const SoldierConfig*> soldiers;
    // Ids without a soldier row are left out.
    for (const int32_t id : pool.showSR)
        if (const auto* soldier = SoldierOf(id)) soldiers.push_back(soldier);
    FillItems<CitySoldierUIItem>(m_up, soldiers, [](CitySoldierUIItem& card, const SoldierConfig* soldier) {
        SetShow(card.mPoolUp, true);
        VKTools::AddListener(card.ActiveButton,
                             [soldier] { VKUIManager::Open<SoldierDesUIForm>(UIScene::OutSide, Boxed(soldier)); });
    });
}

void PoolShowcase::Greet() {
    const auto speak = [](const auto* row) {
        // A missing row or one without voices stays silent, so Greet can try both tables
        // unchecked.
        if (row && !row->standbyVoice.empty())
            Varnok::AudioManager::SoundPlayNewest(Varnok::RandomUtils::GetRandomElement(row->standbyVoice));
    };
    speak(SoldierOf(m_unit));
    speak(HeroOf(m_unit));
}

// --- Alone on the screen

void PoolShowcase::ShowSSRAnimation() {
    Greet();
    // The panel goes above its siblings, the landscape above the rest of the panel, and the button
    // last, so that it lies on top and gets the press.
    Object().SetAsLastSibling();
    m_character->Object().SetAsLastSibling();
    SetShow(m_AnimationCloseButton, true);
    m_AnimationCloseButton->Object().SetAsLastSibling();
    m_Figure->Enter([this] {
        if (m_AnimationCloseButton->Object().IsActiveSelf()) After(1, Clock::Real, [this] { EndSSRAnimation(); });
    });
}

void PoolShowcase::EndSSRAnimation() {
    // Comes before EndEntrance, which runs the callback given to Enter: with the button still
    // active, that would order another ending a second later.
    SetShow(m_AnimationCloseButton, false);
    m_Figure->EndEntrance();
    m_character->Object().SetAsFirstSibling();
    Object().SetAsFirstSibling();
}

}  // namespace VK_UI
