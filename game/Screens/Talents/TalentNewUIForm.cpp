/*
 * Draws the talent tree and lets the player learn talents or reset them all. OnInit ties the rows
 * of the talent table to their nodes in the scene, then joins the nodes with lines, and LoadPanel
 * colours both by what TalentNewUIFormState holds as learned. A tap on a node leads to
 * ShowDesPanel, and its button to ActiveTalent, which waits for the server, notes the talent as
 * learned and redraws. The form may close during such a wait, so an answer goes into the shared
 * state first, and the form's own members are touched only if it is still there.
 */
#include "game/Screens/Talents/TalentNewUIForm.h"

#include "engine/UI/Rectangle.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/State/AccountNews.h"
#include "game/Account/State/GuideNews.h"
#include "game/Account/State/LevelState.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Talents/TalentReds.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Tools/PriceColour.h"
#include "game/Screens/Tools/RewardTools.h"
#include "game/Tables/Config/Growth/TalentConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Messages/C2SNewTalentActivation.h"
#include "game/Tables/Messages/C2SResetTalent.h"

namespace VK_UI {
namespace {

using VK_Base::Data::AccountInfo;

// Ids of rows in the talent table. The code dereferences what Find gives for the last two, so
// those rows must exist.
constexpr int32_t FirstTalent = 1, SecondSkill = 7, FirstOfArmy = 100;

// What the shortest way to a talent still costs.
int32_t PointsTo(int32_t id) {
    // A learned talent ends the recursion with 0, and one with nothing before it ends it with its
    // own price, so the table must hold no cycle. One way in is enough, hence the minimum: a price
    // of 2 behind a talent that still costs 3 and another already learned gives 2 + min(3, 0) = 2.
    if (TalentNewUIFormState::IsActive(static_cast<uint32_t>(id))) return 0;
    const auto& talent = *DataConfig::Get<TalentNewDataConfig>().Find(id);
    std::vector<int32_t> before;
    for (const int32_t front : talent.frontId) before.push_back(PointsTo(front));
    return VKTools::Value(talent.item, 0) + (before.empty() ? 0 : std::ranges::min(before));
}

}  // namespace

ENGINE_REGISTER(TalentNode, Engine::View);
// RedDots::Talent refers to this method by its name, so both strings must stay the same.
ENGINE_REGISTER(TalentNewUIForm, UIFormBase).Method("ShowTalentRed", &TalentNewUIForm::ShowTalentRed);

void TalentNewUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    VKTools::AddListener(m_return, [this] { Close(); });
    VKTools::AddListener(m_reset, [this] { SetShow(m_Tip, true); });
    for (const auto& button : {m_closeTip.Get(), m_NChangeTip.Get()})
        VKTools::AddListener(button, [this] { SetShow(m_Tip, false); });
    VKTools::AddListener(m_YChangeTip, [this] {
        SetShow(m_Tip, false);
        return ResetTalent();
    });

    for (const auto& talent : DataConfig::Get<TalentNewDataConfig>().values) {
        const auto place = m_Background->FindAnywhere("m_talent" + std::to_string(talent->id));
        // A row without a place in the scene gets no node, which is why MakeLine and ShowTalentRed
        // search m_nodes before they use it.
        if (!place) continue;
        const auto node = place->GetOrAddComponent<TalentNode>();
        node->Bind();
        node->Icon->SetSprite("ItemIcon/" + talent->icon + ".png");
        // The row belongs to the table and not to this loop, so the listener, and later m_shown,
        // can keep a bare pointer to it.
        VKTools::AddListener(node->Tap, [this, row = talent.get()] { ShowDesPanel(*row); });
        m_nodes[talent->id] = node;
    }
    // Has to follow the loop above, since MakeLine finds both ends of a line in m_nodes.
    for (const auto& line : DataConfig::Get<TalentLineDataConfig>().values)
        if (const auto image = MakeLine(*line)) m_lines.emplace_back(line.get(), image);
    LoadPanel();
    // Points can come or go while the form is open, and the buttons as well as the dots depend on
    // what he can afford.
    Hear(ItemsChanged, [this] {
        if (m_shown && m_DesPanel->IsActiveSelf()) ShowCost(*m_shown);
        ShowReds();
    });
    // Reading the flag clears it too, so the tutorial starts once each time it has been set.
    if (std::exchange(VK_Base::RookieGuideData::talentLevelUpGuide, false)) TalentGuide();
}

void TalentNewUIForm::OnClose(const Value&) {
    mGetNewTalent = false;
    // ActiveTalent doesn't post this while the form is open, so closing does it once for whatever
    // was learned meanwhile.
    AI::TriggerBus::PostTrigger(HeroesChanged);
}

// Below the two nodes that it joins. None when the tree lacks one of them.
Engine::Ref<Engine::Image> TalentNewUIForm::MakeLine(const TalentLineConfig& line) {
    if (line.frontId.empty()) return {};
    // The first entry of frontId holds both ends: its key is the talent where the line starts, its
    // value the one where it ends.
    const auto from = m_nodes.find(VKTools::Key(line.frontId, 0)), to = m_nodes.find(VKTools::Value(line.frontId, 0));
    if (from == m_nodes.end() || to == m_nodes.end()) return {};
    const auto centre = [](const TalentNode& node) {
        const auto* place = Engine::Rectangle::Of(node.Object());
        return place->Corner() + place->Size() * 0.5f;
    };
    const Engine::Vector2 begin = centre(*from->second), way = centre(*to->second) - begin;
    const auto object = SceneObject::Create("m_line" + std::to_string(line.id), from->second->Object().Parent());
    // The first sibling is drawn before the others, which keeps the line under the nodes.
    object->SetAsFirstSibling();
    const auto place = object->GetOrAddComponent<Engine::Rectangle>();
    constexpr float Thickness = 8;
    place->SetAnchors({0, 1}, {0, 1});
    place->SetPivot({0.5f, 0.5f});
    place->SetSize({std::hypot(way.x, way.y), Thickness});
    // Corner counts y downwards, the anchored position upwards, so y and the angle change sign.
    // From a centre at (100, 200) with a way of (30, 40), the line is 50 long, lies at (115, -220)
    // and turns by about -53 degrees.
    place->SetAnchoredPosition({begin.x + way.x / 2, -begin.y - way.y / 2});
    object->SetLocalAngles({0, 0, -std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>});
    const auto image = object->AddComponent<Image>();
    // Otherwise a line could catch the taps meant for a node.
    image->SetTakesHits(false);
    return image;
}

void TalentNewUIForm::LoadPanel() {
    for (const auto& [id, node] : m_nodes) {
        const auto& talent = *DataConfig::Get<TalentNewDataConfig>().Find(id);
        const bool active = IsActive(static_cast<uint32_t>(id)), next = IsCanActive(talent);
        SetShow(node->Light, active);
        SetShow(node->Active, next);
        SetShow(node->Recommend, talent.recommend == 1 && !active);
        // Only what can neither be used nor learned yet is greyed.
        node->Icon->SetGrey(active || next ? 0.0f : 0.85f);
    }
    for (const auto& [line, image] : m_lines) {
        // Lit when both ends are learned, the middle style when just one is, and plain when
        // neither is.
        const bool from = IsActive(static_cast<uint32_t>(VKTools::Key(line->frontId, 0))),
                   to = IsActive(static_cast<uint32_t>(VKTools::Value(line->frontId, 0)));
        image->SetStyle(from && to ? "TalentLineLit" : from || to ? "TalentLineNext" : "TalentLine");
    }
    m_TalentPoints->Show(ItemId::TalentPoint);
    m_Stones->Show(ItemId::StoneOfPromise);
    ShowReds();
}

void TalentNewUIForm::ShowReds() {
    RedDots::RedTree(RedDots::TalentTree, TalentNewConfig::TalentType::eAll).Init(this);
}

void TalentNewUIForm::ShowTalentRed(int32_t place, bool show) {
    // The place is an index into the table, as TalentTree counts it, and not a talent's id.
    const auto& talent = *DataConfig::Get<TalentNewDataConfig>().values.at(static_cast<size_t>(place));
    if (const auto node = m_nodes.find(talent.id); node != m_nodes.end()) SetShow(node->second->Red, show);
}

void TalentNewUIForm::ShowDesPanel(const TalentNewConfig& talent) {
    m_shown = &talent;
    SetShow(mLastChoose, false);
    // The old mark has to be hidden before this replaces it, or two nodes would look chosen. The
    // talent must have a node, since at() throws without one.
    mLastChoose = m_nodes.at(talent.id)->Choose.Get();
    SetShow(mLastChoose, true);
    SetShow(m_Hint, false);
    SetShow(m_CloseHeroUiFormGuide, false);
    SetShow(m_DesPanel, true);
    SetText(m_TalentName, talent.Names());
    SetText(m_TalentDes, Language(talent.des));
    m_ImageDb->SetSprite("ItemIcon/" + talent.icon + ".png");

    const bool active = IsActive(static_cast<uint32_t>(talent.id)), next = IsCanActive(talent);
    SetShow(m_LighDes, active);
    SetShow(m_After, !active && !next);
    SetShow(m_Price, !active);
    SetSprite(m_Material, VKTools::FactsOf(VKTools::Key(talent.item, 0)).Picture);
    SetText(m_MaterialNum, "x" + std::to_string(VKTools::Value(talent.item, 0)));
    VKTools::AddListener(m_ActiveBtn, [this, id = talent.id] { return ActiveTalent(id); });
    // The grey button shows when something is missing. If the talent is next in line, that can
    // only be the price; otherwise an earlier talent has to come first.
    VKTools::AddListener(m_ActiveGrayBtn, [next] { ShowTips(Language(next ? "378" : "Talents_After")); });
    ShowCost(talent);
}

void TalentNewUIForm::ShowCost(const TalentNewConfig& talent) {
    // Three cases: a talent that can be learned and paid for gets the real button, a learned one
    // gets no grey button, and any other gets the grey one. The colour of the price tells of the
    // points alone, even when the talent is still out of reach.
    const bool affordable = AccountInfo::GetInstance().CanAfford(talent.item), can = IsCanActive(talent) && affordable;
    SetShow(m_ActiveBtn, can);
    SetShow(m_ActiveGrayBtn, !can && !IsActive(static_cast<uint32_t>(talent.id)));
    m_MaterialNum->SetColour(VKTools::PriceColour(affordable));
}

Engine::Task<> TalentNewUIForm::ActiveTalent(int32_t id) {
    Msg::C2SNewTalentActivation request;
    request.SetTalentId(static_cast<uint32_t>(id));
    // The id came by value, because m_shown may point to another talent by the time the answer is
    // here.
    const auto reply = co_await Spend(request);
    if (!reply) co_return;
    if (!mActTalentIds) mActTalentIds.emplace();
    // After an outage the server has told of it already.
    if (!IsActive(reply->TalentId())) mActTalentIds->push_back(reply->TalentId());
    AccountInfo::GetInstance().TalentNewActivation();
    if (!IsAlive()) {
        AI::TriggerBus::PostTrigger(HeroesChanged);  // as it does when it closes, but the answer came later
        // The player may have closed this form and opened it again during the wait; the new one
        // then has to be redrawn in place of this.
        if (const auto form = VKUIManager::Get<TalentNewUIForm>()) form->ShowAnew();
        co_return;
    }
    if (m_shown && m_shown->id != id && m_DesPanel->IsActiveSelf()) {
        ShowDesPanel(*m_shown);  // he has chosen the next one meanwhile
    } else {
        SetShow(m_DesPanel, false);
        SetShow(m_Hint, true);
    }
    LoadPanel();

    if (id != FirstTalent || BossChallengeUIFormState::HasSeen(SeenMark::FirstTalent)) co_return;
    BossChallengeUIFormState::See(SeenMark::FirstTalent);
    SetShow(m_TalentUIFormGuide, true);
    // The answer has come, so nothing is left to subtract from the points.
    ShowWhatNext(0);
    AI::TriggerBus::PostTrigger(GuideNews::TalentLearned);
}

// Back to the heroes, unless the points that are left pay for the next skill.
void TalentNewUIForm::ShowWhatNext(int32_t spent) {
    // A way of 0 means that the skill is learned already. With 10 points, 2 of them spent, 8 are
    // left: a way of 8 still invites him to go on, one of 9 sends him back.
    const int32_t way = PointsTo(SecondSkill), left = VKTools::GetItemNum(ItemId::TalentPoint) - spent;
    const auto& skill = *DataConfig::Get<TalentNewDataConfig>().Find(SecondSkill);
    SetText(m_WhatNext, way > 0 && way <= left ? Engine::Format(Language("Talents_GuideMore"), skill.Names())
                                               : Language("Talents_GuideBack"));
    SetShow(m_CloseHeroUiFormGuide, true);
}

Engine::Task<> TalentNewUIForm::ResetTalent() {
    if (!mActTalentIds || mActTalentIds->empty()) {
        ShowTips(Language("72"));
        co_return;
    }
    const auto reply = co_await Claim<Msg::C2SResetTalent>();
    if (!reply) co_return;
    mActTalentIds->clear();
    AccountInfo::GetInstance().TalentNewActivation();
    if (!IsAlive()) AI::TriggerBus::PostTrigger(HeroesChanged);
    // Looked up anew rather than through this, which may have been closed during the wait.
    if (const auto form = VKUIManager::Get<TalentNewUIForm>()) form->ShowAnew();
}

void TalentNewUIForm::ShowAnew() {
    if (m_shown && m_DesPanel->IsActiveSelf()) ShowDesPanel(*m_shown);
    LoadPanel();
}

// The tutorial teaches the first talent of the army, if he can learn it now.
void TalentNewUIForm::TalentGuide() {
    const auto& first = *DataConfig::Get<TalentNewDataConfig>().Find(FirstOfArmy);
    if (!IsCanActive(first) || !AccountInfo::GetInstance().CanAfford(first.item)) return;
    SetShow(m_TalentUIFormGuide, true);
    SetShow(m_SelectTalentGuide, true);
    // The reference is to a row of the table, so it stays good after this method returns.
    VKTools::AddListener(m_SelectTalent, [this, &first] {
        ShowDesPanel(first);
        SetShow(m_SelectTalentGuide, false);
        SetShow(m_FirstUpGradeTalentUIForm, true);
    });
    VKTools::AddListener(m_FirstUpGradeGuideButton, [this, &first] {
        // Runs the listener that ShowDesPanel has set on the button, so m_SelectTalent has to come
        // first. It starts the request without waiting for the answer, hence the price is handed
        // to ShowWhatNext as spent.
        m_ActiveBtn->Invoke();
        SetShow(m_FirstUpGradeTalentUIForm, false);
        ShowWhatNext(VKTools::Value(first.item, 0));
        AI::TriggerBus::PostTrigger(GuideNews::TalentsTaught);
    });
}

}  // namespace VK_UI
