/*
 * Presents what a summoning brought: an opening lit by the rank of the best, then one reveal after
 * another, then the whole list. OnInit sorts the items and starts PlayOpening; EndOpening, called
 * by a press or a timer, hands over to ShowResult, which moves mNowShowIndex on to the next item
 * that Reveal can show. A press on m_show goes through CheckShowResult, where mAllowNext tells
 * whether it goes on or merely hastens a running entrance. End follows the last item or a press on
 * m_skip. It shows the list here, or closes the form and leaves that to HundredCardUIForm if that
 * one is open.
 */
#include "game/Screens/Pool/PoolResultUIForm.h"

#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/State/AccountNews.h"
#include "game/Basics/Utilities/RandomUtils.h"
#include "game/Screens/Activities/HundredCardUIForm.h"
#include "game/Screens/FormAnimations.h"
#include "game/Screens/Pool/PoolCardUIItem.h"
#include "game/Screens/Pool/PoolUIForm.h"
#include "game/Screens/Pool/SummonMusic.h"
#include "game/Screens/SpinePoolsManager.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Tools/OnceSeen.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Screens/Tools/RewardTools.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Screens/UIRoot.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Screens/Widgets/SoundComponent.h"
#include "game/Tables/Config/Growth/EquipmentConfig.h"
#include "game/Tables/Config/Growth/SpineConfig.h"
#include "game/Tables/Config/IdRanges.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/S2CDrawCards.h"
#include "game/World/Audio/AudioManager.h"

namespace VK_UI {
namespace {

using Varnok::AudioManager;

// A hero counts as Legend without his facts being asked, so heroes sort level with the legendary
// ones.
Rank RankOf(const std::shared_ptr<Msg::Item>& item) {
    const auto id = static_cast<int32_t>(item->Id());
    return IdRanges::Heroes.Has(id) ? ::Rank::Legend : VKTools::FactsOf(id).Quality;
}

// Sets the first size at once, so the node isn't seen at its old one before the animation takes
// hold.
void Grow(const Engine::Ref<Engine::SceneObject>& node, float from, float to, double seconds) {
    node->SetLocalScale({from, from, 1});
    FormAnimations::ToFreeSize(node, {.mScale = {from, to}, .mTime = static_cast<float>(seconds)});
}

// Rows of the audio table: the light of a summoning, and whoever comes out of it, each by its Level.
constexpr int32_t LightSound = 120, ComingSound = 130;

// One voice is picked at random; a unit without voices stays silent.
void Speak(const std::vector<int32_t>& voices) {
    if (!voices.empty()) AudioManager::SoundPlayNewest(Varnok::RandomUtils::GetRandomElement(voices));
}

}  // namespace

ENGINE_REGISTER(PoolResultUIForm, UIFormBase);

void PoolResultUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    UIRoot::ShowBlackMask(false, 0);
    // Both stay hidden through the opening: EndOpening brings m_shut, and Reveal brings m_show.
    SetShow(m_show, false);
    SetShow(m_shut, false);
    AddClick(m_shut, [this] { Close({}, false); });
    const auto drawn = userdata.AsOr<std::shared_ptr<Msg::S2CDrawCards>>({});
    // Without a result there is no opening to wait for, so the way out is offered at once.
    if (!drawn) return SetShow(m_shut, true);
    itemList = drawn->DrawItems();
    // The best comes first, and equal ranks keep the order in which they arrived. SetPlayCardAni
    // relies on this and looks at the front alone.
    std::ranges::stable_sort(itemList, std::greater(), RankOf);
    FillItems<PoolCardUIItem>(m_result, itemList);

    const auto& extra = drawn->OtherItems();
    SetShow(m_ShowIconImage, !extra.empty());
    // There is one icon and one number, taken from the first extra item. An item without a config
    // row still gets its number.
    if (!extra.empty()) {
        const auto* row = ItemConfig::Get(static_cast<int32_t>(extra.front()->Id()));
        if (row) m_item_icon->SetSprite(VKTools::GetItemIconByStr(row->icon));
        SetText(m_num, std::to_string(extra.front()->Num()));
    }
    // Nothing rests after a press here: the next one may follow at once.
    const auto press = [](const Bound<Button>& button, Engine::Action<> action) {
        button->Clicked.Add([node = &button->Object(), action = std::move(action)] {
            SoundComponent::PlayClick(*node);
            action();
        });
    };
    press(m_show, [this] { CheckShowResult(); });
    AddClick(m_skipAnimation, [this] { m_characterShow->EndEntrance(); });
    AddClick(m_skip, [this] { End(); });
    press(m_Opening, [this] { EndOpening(); });
    SetShow(m_GachaGuide, VK_Base::RookieGuideData::GachaGuide);
    PlayOpening(SetPlayCardAni());
}

// --- The colour of the best

PoolResultUIForm::Level PoolResultUIForm::LevelOf(::Rank rank) {
    // Only Epic itself gives the middle level; whatever is neither that nor at least Limit falls
    // to Rare.
    return rank >= ::Rank::Limit ? Legend : rank == ::Rank::Epic ? Epic : Rare;
}
PoolResultUIForm::Level PoolResultUIForm::SetPlayCardAni() const {
    return LevelOf(itemList.empty() ? ::Rank::Default : RankOf(itemList.front()));
}

// The slip burns, light breaks out, and all turns white.
void PoolResultUIForm::PlayOpening(Level level) {
    m_isOpening = true;
    // Level runs from 1 to 3, so Epic plays row 122. The same number less one picks the light
    // below.
    AudioManager::SoundPlay(LightSound + level, false);
    SetShow(m_Opening, true);
    const Bound<SceneObject>* lights[] = {&m_xi_you, &m_shi_shi, &m_cuan_qi};
    for (int one = Rare; one <= Legend; ++one) SetShow(*lights[one - 1], one == level);
    const Ref<SceneObject> light = *lights[level - 1];
    const double seconds = level == Legend ? 1.8 : 1.1;
    FormAnimations::DoSmallToBig(m_Slip, false, {.mTime = 0.35f});
    Grow(light, 0.1f, 1.25f, seconds);
    // The delayed callbacks hold their own reference to the image instead of going through the
    // form.
    const Ref<Image> flash = m_Flash;
    flash->SetColour({1, 1, 1, 0});
    // The white takes the last quarter second: for Legend it starts at 1.55 and is full at 1.8,
    // just when the timer below ends the opening. For the others it runs from 0.85 to 1.1.
    After(seconds - 0.25, Clock::Real, [flash] {
        Engine::Tweens::Start(flash, 0.0f, 1.0f, 0.25f, Clock::Real, [flash](float alpha) {
            flash->SetColour({1, 1, 1, alpha});
        });
    });
    After(seconds, Clock::Real, [this] { EndOpening(); });
}

void PoolResultUIForm::EndOpening() {
    // A press and the timer can both get here. Whichever comes first clears the flag; without it
    // the second would reveal a further item.
    if (!std::exchange(m_isOpening, false)) return;
    SetShow(m_Opening, false);
    SetShow(m_shut, true);
    ShowResult();
}

// --- One after the other

void PoolResultUIForm::CheckShowResult() {
    mAllowNext ? ShowResult() : m_characterShow->EndEntrance();
}

void PoolResultUIForm::ShowResult() {
    // What can't be shown alone is still in the list at the end.
    while (mNowShowIndex < itemList.size())
        if (Reveal(itemList[mNowShowIndex++])) return;
    // Reached when the index has passed the last item, and at once when the list is empty.
    End();
}

bool PoolResultUIForm::Reveal(const Item& item) {
    const auto id = static_cast<int32_t>(item->Id());
    // A reveal starts out free to go on; ShowUnit takes that back for a grand entrance.
    mAllowNext = true;
    SetShow(m_show, true);
    // The id of a soldier's pieces leads to that soldier, who is then shown as a double. m_turn
    // stays hidden until ShowUnit has introduced him.
    const auto [behind, piece] = ItemConfig::GetSoldierConfigByItem(id);
    const auto* soldier = IdRanges::Soldiers.Has(id) ? SoldierConfig::Get(id) : behind;
    SetShow(m_turn, false);
    m_isDouble = behind;
    if (behind) ShowIcon(m_soldier, item);
    if (soldier) {
        if (soldier->rank >= ::Rank::Legend) Speak(soldier->MVPVoice);
        ShowUnit(soldier->id, soldier->Names(), soldier->profession, soldier->rank, soldier->rank == ::Rank::Legend);
    } else if (const auto* hero = IdRanges::Heroes.Has(id) ? HeroConfig::Get(id) : nullptr) {
        Speak(hero->MVPVoice);
        ShowUnit(hero->id, hero->Names(), hero->profession, ::Rank::Champion, true);
    } else if (VKTools::FactsOf(id).Row) {
        ShowItem(item);
    } else {
        // Tells ShowResult to try the next item without waiting for a press.
        return false;
    }
    // For a double the soldier's own rank decides the sound, not the quality of the pieces. A
    // Legend plays row 133.
    AudioManager::SoundPlay(ComingSound + LevelOf(soldier ? soldier->rank : RankOf(item)), false);
    return true;
}

void PoolResultUIForm::ShowUnit(int32_t id, const std::string& name, VK_Base::Occupation profession, ::Rank rank,
                                bool isGrand) {
    const auto* look = SpineConfig::Get(id);
    // The general picture also serves a grand unit that has no look.
    m_background->SetSprite(VKTools::GetPicBackGroundByStr(isGrand && look ? look->backgroundPic : "ui8_cg_ckcj2"));
    m_Halo->SetColour(VKTools::GetRankColorByRank(rank));
    // Units and items share the stage: this removes the item shown before, as ShowItem clears the
    // figure.
    ClearChilden(m_itemShow);
    m_Rankimg->SetSprite(VKTools::GetRankBySoldierRank(rank));
    m_Ocpimg->SetSprite(VKTools::GetOcpImg(profession));
    // Nothing tells who it is until he has come out of the dark.
    const auto introduce = [this, name, profession](bool isKnown) {
        for (const auto& sign : {m_Rankimg.Get(), m_Ocpimg.Get()}) SetShow(sign, isKnown);
        SetText(m_Ocptext, isKnown ? VKTools::GetJobName(profession) : "");
        SetText(m_Name, isKnown ? name : "");
        if (isKnown && m_isDouble) ShowPart(m_turn);
    };
    // An ordinary unit is named at once, while a grand one starts with its signs hidden and its
    // texts empty.
    introduce(!isGrand);
    m_characterShow->Show(id);
    // The two buttons take turns: during an entrance the player can hasten it, otherwise he can
    // skip to the end.
    SetShow(m_skip, !isGrand);
    SetShow(m_skipAnimation, isGrand);
    mAllowNext = !isGrand;
    // No entrance here: the figure merely settles from 1.15 to its normal size in a quarter
    // second.
    if (!isGrand) return Grow(&m_characterShow->Object(), 1.15f, 1, 0.25);
    // The callback can run after ShowUnit has returned, so it carries copies of the name and
    // profession inside introduce.
    m_characterShow->Enter([this, introduce] {
        introduce(true);
        mAllowNext = true;
        SetShow(m_skip, true);
        SetShow(m_skipAnimation, false);
        ClickOnceSeen(*this, {m_skip}, [this] { End(); });  // it lies where he could hasten the entrance
    });
}

// A press on it goes on, as everywhere.
void PoolResultUIForm::ShowIcon(const Ref<SceneObject>& place, const Item& item) {
    FillItems<RewardItem>(place, VKTools::RewardsOf({item}),
                          [](RewardItem& icon, const auto&) { VKTools::SetAllClickDisable(&icon.Object()); });
}

void PoolResultUIForm::ShowItem(const Item& item) {
    // Reveal has already tested that Row is there, which the name below depends on.
    const auto facts = VKTools::FactsOf(static_cast<int32_t>(item->Id()));
    m_characterShow->Clear();
    m_background->SetSprite(VKTools::GetPicBackGroundByStr("ui8_cg_ckcj2"));
    m_Halo->SetColour(VKTools::GetRankColorByRank(facts.Quality));
    for (const auto& sign : {m_Rankimg.Get(), m_Ocpimg.Get()}) SetShow(sign, false);
    SetText(m_Ocptext, {});
    SetText(m_Name, facts.Row->Names());
    SetShow(m_skip, true);
    SetShow(m_skipAnimation, false);
    ShowIcon(m_itemShow, item);
    // An item rests above its normal size: it shrinks from 3 and stops at 2.4, not at 1.
    Grow(m_itemShow, 3, 2.4f, 0.25);
}

// --- All of it

void PoolResultUIForm::End() {
    // m_result has held the whole list since OnInit, so items skipped over still appear in it.
    SetShow(m_show, false);
    m_characterShow->Clear();
    const auto choice = VKUIManager::Get<HundredCardUIForm>();
    if (!choice) return PoolCardUIItem::EnterAll(m_result);
    choice->Reveal();  // it has a list of its own
    Close({}, false);
}

void PoolResultUIForm::OnClosing() {
    SpinePoolsManager::ResetAllSpine();
    // With the pool form open, its figure is loaded again directly; otherwise a trigger tells
    // whoever listens that the portrait has changed.
    if (const auto pool = VKUIManager::Get<PoolUIForm>())
        pool->ReloadFigure();
    else
        AI::TriggerBus::PostTrigger(PortraitChanged, false);
}

void PoolResultUIForm::OnClose(const Value& userdata) {
    // Ending the music here rather than in End lets it go on while the full list is on view.
    SummonMusic::End();
    UIFormBase::OnClose(userdata);
}

}  // namespace VK_UI
