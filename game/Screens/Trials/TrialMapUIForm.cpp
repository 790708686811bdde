/*
 * Runs the screen of the island: it fetches the run, shows it on the map panel, and turns a chosen
 * cell into a question, a walk or a fight. A tap comes from the panel to OnSelectMapTile; after
 * the player agrees, MoveTo checks the stamina and Visit goes there and opens the offers.
 * ReadyBattle takes the same walk through Go, but ends in a battle. Go moves the figure first and
 * tells the server afterwards, and m_isWalking keeps a second walk or choice out meanwhile. For a
 * fight the panel must have been aimed at the camp before, or no way leads there.
 */
#include "game/Screens/Trials/TrialMapUIForm.h"

#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/State/AccountNews.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Framework/LOG.h"
#include "game/Screens/Battle/BattleKind.h"
#include "game/Screens/Ranks/RankUIForm.h"
#include "game/Screens/Tasks/EndOfEvent.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/MessageTools.h"
#include "game/Screens/Tools/RewardTools.h"
#include "game/Screens/Tools/StillScreen.h"
#include "game/Screens/Trials/TrialIslandEnterUIForm.h"
#include "game/Screens/Trials/TrialOffers.h"
#include "game/Screens/Trials/TrialReds.h"
#include "game/Screens/Trials/TrialTips.h"
#include "game/Tables/Config/Battle/LuckConfig.h"
#include "game/Tables/Config/Economy/ShopConfig.h"
#include "game/Tables/Config/IdRanges.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/IslandIds.h"
#include "game/Tables/Config/Maps/MapIds.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/C2STrialCampInfoGo.h"
#include "game/Tables/Messages/CampInfo.h"
#include "game/Tables/Messages/PosXY.h"
#include "game/Tables/Messages/S2CApplyTrialCampInfo.h"
#include "game/Tables/Messages/S2CTrialCampItemUpdate.h"
#include "game/Tables/Messages/TrialCampSoldier.h"

namespace VK_UI {

ENGINE_REGISTER(TrialMapUIForm, UIFormBase)
    .Method("ShowStepRed", &TrialMapUIForm::ShowStepRed)
    .Method("ShowReadyRed", &TrialMapUIForm::ShowReadyRed)
    .Method("ShowMaoXianStopRed", &TrialMapUIForm::ShowMaoXianStopRed)
    .Method("ShowTrialStopRed", &TrialMapUIForm::ShowTrialStopRed);

namespace {

// The way includes the cell he stands on, which costs nothing: 5 cells at a step cost of 2 make 8.
// No way gives 0 as well, so callers can't tell from the cost whether the place can be reached.
int32_t CostOf(const std::vector<POS>& way) {
    return way.empty() ? 0 : ParamConfig::GetInt(ParamId::StepCost) * (static_cast<int32_t>(way.size()) - 1);
}

// Of whoever or whatever waits on a cell.
std::string NameOn(const TrialMapPanel::CellObjectData& cell) {
    // A soldier goes before luck. An empty name means that nobody waits there, and the callers use
    // that to leave the name out.
    return cell.mSoldierConfig ? cell.mSoldierConfig->Names() : cell.mLuckConfig ? cell.mLuckConfig->Names() : "";
}

// Asks for the kind as it is now, with the run's camp before the table, so a cell that has changed
// its kind offers nothing more.
void OfferOccupation(const TrialMapConfig& tile) {
    const auto* kind = TrialMapPanel::GetCellConfig(tile);
    if (kind && kind->tileType == ETileType::eRandOpSoldier)
        VKUIManager::Open("TrialMapSelectOccUIForm", UIScene::OutSide);
}

}  // namespace

// Only wires the buttons and listeners. The map is filled later by Load, and the base's OnInit is
// called at the end of ShowRun.
void TrialMapUIForm::OnInit(const Value&) {
    VK_Base::RookieGuideData::SLDGuide = false;  // he has found it
    AddClick(m_return, [this] { Close(); });
    const std::pair<const Bound<Button>*, const char*> ways[] = {
        {&m_Rule, "TrialRuleUIForm"}, {&m_set, "TrialIslandReadyUIForm"}, {&m_Award2, "TrialStepRewardUIForm"}};
    for (const auto& [button, form] : ways)
        AddClick(*button, [form = form] { VKUIManager::Open(form, UIScene::OutSide); });
    for (const auto& [button, page] :
         {std::pair(&m_Shop, EShopItemType::eAdventure), std::pair(&m_Shop2, EShopItemType::eTrial)})
        AddClick(*button, [page = page] { VKUIManager::Open("TrialShopUIForm", UIScene::OutSide, page); });
    AddClick(m_Rank, [] { VKTools::OpenUIAndClickButton("RankUIForm", "m_Trial", 200); });
    AddClick(m_Award, [] { VKUIManager::Open<RankUIForm>(UIScene::OutSide, RankType::Trial); });
    m_map->Chosen.Add([this](POS cell) { OnSelectMapTile(cell); });
    Hear(ItemsChanged, [this] { ShowStamina(); });
    Hear(TrialCampChanged, [this] {
        UpdateRed();
        // Changes within a run only touch the red dots. The whole screen is rebuilt just when it
        // shows a run that is no longer there, which brings the entrance back.
        if (m_showsRun && !HasRun()) ShowRun();
    });
    // A run ends with the week, maybe while the player looks at it.
    Hear(NewDayBegins, [this] {
        if (!m_isWalking) const FreeTask<bool> asking = GetTrialAllSoldiers();
    });
    // The base has to be named, because this class has a Take of its own that hides it.
    UIFormBase::Take([this](const Msg::S2CTrialCampItemUpdate& news) { Take(news); });
    HintAtShop();
    for (const auto& [purse, item] :
         {std::pair(&m_Diamond, ItemId::Diamonds), std::pair(&m_Coin, ItemId::IslandCoins),
          std::pair(&m_rongyao, ItemId::IslandHonour), std::pair(&m_Juan, ItemId::IslandStamina)})
        (*purse)->Show(item);
    ShowStamina();
    ShowEnd(*this, m_TimeLeft, &ServerTime::EndOfWeek, "Time_Left");
    Load();
}

Engine::FreeTask<> TrialMapUIForm::Load() {
    const Task<bool> asking = GetTrialAllSoldiers();
    const bool known = co_await asking;
    // The player may have closed the screen during the wait, so this is asked before any member is
    // touched, here and after the other waits.
    if (!IsAlive()) co_return;
    if (!known) {
        LOG::logError("请求地图信息失败");
        Close();
        co_return;
    }
    ShowRun();
}

Engine::FreeTask<> TrialMapUIForm::ShowRun() {
    // Without a run the map can't be dragged, and m_showsRun notes what is on show so that the
    // listener in OnInit can notice the end of a run.
    UIMapDrag::mbCanDrag = m_showsRun = HasRun();
    SetShow(m_TimeLeft, m_showsRun);
    SetText(m_Difficulty, Language("试炼难度") + " " + std::to_string(std::max(Difficulty(), 1)));
    // Comes before the figure and the view: Landing searches the tiles that this fills, and LookAt
    // needs the size that it sets.
    m_map->UpdataMap();
    const Task<> role = m_map->ResetRole();
    co_await role;
    if (!IsAlive()) co_return;
    if (HasRun()) {
        m_map->ResetMapPostionByRole();
        OfferWhatWaits();
    } else {
        m_map->LookAt(m_map->Landing(), false);
        const Task<bool> entrance = VKUIManager::Open("TrialIslandEnterUIForm", UIScene::OutSide);
        co_await entrance;
        if (!IsAlive()) co_return;
    }
    // The exchange stands last, so the flag is set only when the form really opens. Once set, it
    // keeps the form from opening again.
    if (Difficulty() && msApplyTrialCampInfo->BeforeDiff() && !std::exchange(knowsDifficulty, true))
        VKUIManager::Open("TrialIslandLevelupUIForm", UIScene::OutSide);
    UpdateRed();
    UIFormBase::OnInit({});
}

// Where he stands, he may not have chosen yet when the game ended.
void TrialMapUIForm::OfferWhatWaits() {
    // Serves the return to the island and a tap on the player's own cell alike. A cell that has no
    // camp in the run has nothing to offer.
    const auto* tile = m_map->TileAt(m_map->RolePos());
    const auto& camps = Camps();
    const auto here = std::ranges::find(camps, static_cast<uint32_t>(tile ? tile->id : 0), &Msg::CampInfo::ConfigId);
    if (here == camps.end()) return;
    // Both offers get the same counts of refreshes from the camp, so that a choice taken up again
    // goes on with the counts it had.
    const uint32_t coins = (*here)->RefreshNum(), diamonds = (*here)->DiamondRefreshNum();
    OfferOnIsland({TrialOffer::Map, (*here)->Soldier(), coins, diamonds},
                  {TrialOffer::Map, (*here)->Fates(), coins, diamonds});
    OfferOccupation(*tile);
}

Engine::FreeTask<> TrialMapUIForm::OnStart() {
    // Takes it for granted that there is a run now, and so neither asks HasRun nor opens the
    // entrance. Setting m_showsRun also lets the end of this run be noticed later.
    UIMapDrag::mbCanDrag = m_showsRun = true;
    SetShow(m_TimeLeft, true);
    m_map->UpdataMap();
    const Task<> role = m_map->ResetRole();
    co_await role;
    if (IsAlive()) m_map->ResetMapPostionByRole();
}

// The first friends and the first enemies, as long as they are there.
Engine::Ref<Engine::Button> TrialMapUIForm::GetGuideButton(const std::string& memberName) {
    const std::tuple<const char*, POS, ETileType> steps[] = {{"friends", {7, 25}, ETileType::eFriend},
                                                             {"camp", {9, 25}, ETileType::eEnemy}};
    for (const auto& [name, place, kind] : steps) {
        // The kind is compared as it is now: once the friends are taken or the camp is beaten and
        // the cell has changed, there is no button any more. Both names share the panel's one
        // button, so asking for the second moves it away from the first.
        const auto* cell = m_map->CellAt(place);
        if (memberName == name && HasRun() && !m_isWalking && cell && cell->mCellConfig->tileType == kind)
            return m_map->ButtonOn(place);
    }
    return {};
}

void TrialMapUIForm::OnClose(const Value& userdata) {
    // The entrance is a form of its own and would stay open without the map behind it.
    VKUIManager::CloseUI<TrialIslandEnterUIForm>();
    UIFormBase::OnClose(userdata);
}

void TrialMapUIForm::ShowStamina() {
    // The second entry of the rule is the number after the slash; with fewer entries a note about
    // the missing setting stands there instead.
    const auto rule = ParamConfig::NewGetList(ParamId::IslandStamina).value_or(std::vector<std::string>());
    SetText(m_JuanNum, Engine::Format("{0}/{1}", VKTools::GetItemNum(ItemId::IslandStamina),
                                      rule.size() < 2 ? "未配置286" : rule[1]));
}

// After a defeat, honour could make the player stronger.
void TrialMapUIForm::HintAtShop() {
    // Needs both a lost last battle and enough honour; having exactly the required amount is
    // enough.
    const bool shows =
        !msLastWin && VKTools::GetItemNum(ItemId::IslandHonour) >= ParamConfig::GetInt(ParamId::IslandHint);
    SetShow(m_shouzhi, shows);
    if (!shows) return;
    // The hint stands for 4 seconds, fades for 2 and is then hidden, so that it doesn't stay there
    // unseen.
    After(4, Clock::Real, [this] {
        Engine::Tweens::Start(m_shouzhi.Get(), 1.0f, 0, 2, Clock::Real,
                              [hint = m_shouzhi.Get()](float alpha) { hint->SetAlpha(alpha); },
                              {.OnComplete = [hint = m_shouzhi.Get()] { SetShow(hint, false); }});
    });
}

void TrialMapUIForm::UpdateRed() {
    RedDots::RedTree(RedDots::TrialIsland).Init(this);
}

// --- The player chooses a cell

void TrialMapUIForm::OnSelectMapTile(POS place) {
    const auto* tile = m_map->TileAt(place);
    const auto* cell = m_map->CellAt(place);
    // Taps count only in a run and while nobody walks. A cell whose kind has no row in the table
    // is passed over too.
    if (!HasRun() || m_isWalking || !tile || !cell || !cell->mCellConfig) return;
    const TrailCellConfig& kind = *cell->mCellConfig;
    if (kind.tileType == ETileType::eEnemy) {
        // An enemy's cell is closed, so it needs the aim before anyone asks for a way there.
        // Without it GetCurrentCost would give 0 and ReadyBattle would find no way.
        m_map->AimAt(place);
        mAttacked = tile;
        VKUIManager::Open("TrialIslandMonsterInfoUIForm", UIScene::OutSide, static_cast<uint32_t>(tile->id));
        return;
    }
    // An aim left over from a camp looked at earlier would keep that camp open, and a way could
    // lead right through it.
    m_map->AimAtNothing();
    std::vector<POS> way = m_map->CanPass(place) ? m_map->WayTo(place) : std::vector<POS>();
    // A way holds the first cell too, so a length of 1 means the cell under his feet, and 0 means
    // that no way exists.
    if (way.size() == 1) return OfferWhatWaits();  // he is there
    if (way.empty()) return ShowInfo(kind, *cell);
    std::string question = Language(kind.desText);
    if (const std::string name = NameOn(*cell); !name.empty()) question = Engine::Replace(question, "{1}", name);
    // The price is shown before he agrees: with a step cost of 2, a way of 5 cells puts 8 into the
    // text.
    question = Engine::Replace(question, "{0}", std::to_string(CostOf(way)));
    // The answer may come after this screen has closed, hence the reference that is tested first.
    // The way is copied along, so he walks exactly the one whose price he saw.
    VKUIManager::Open<TrialTipsUIForm>(
        UIScene::OutSide, TrialTipsData{.mTipsText = question, .mConfirmRun = [self = Ref<TrialMapUIForm>(this), way] {
                                            if (self) self->MoveTo(way);
                                        }});
}

void TrialMapUIForm::ShowInfo(const TrailCellConfig& kind, const TrialMapPanel::CellObjectData& cell) {
    LOG::logError("寻路失败");
    // Some kinds have a text of their own for places out of reach; the others get the general one.
    // The form opened below only informs and starts no walk.
    if (kind.desInfo.empty()) return ShowTips(Language("无法移动至该地区"));
    VKUIManager::Open<TrialTips2UIForm>(
        UIScene::OutSide, TrialTipsData{.mTipsText = Engine::Replace(Language(kind.desInfo), "{1}", NameOn(cell)),
                                        .mbOnlyShowInfo = true});
}

// --- He goes there

void TrialMapUIForm::MoveTo(std::vector<POS> way) {
    // Stamina equal to the cost is enough. It is checked again here because it may have changed
    // while the question was open.
    if (VKTools::GetItemNum(ItemId::IslandStamina) < CostOf(way)) return ShowTips(Language("体力不足"));
    if (way.size() > 1) Visit(std::move(way));
}

Engine::FreeTask<> TrialMapUIForm::Visit(std::vector<POS> way) {
    // Copied before the way is moved into Go, after which it can't be read any more.
    const POS end = way.back();
    const auto going = Go(std::move(way));
    const auto reply = co_await going;
    if (!reply) co_return;
    // The choices come straight from the reply here, while OfferWhatWaits finds them in the run's
    // camps.
    OfferOnIsland({TrialOffer::Map, reply->SelectSoldierIds()}, {TrialOffer::Map, reply->SelectFates()});
    if (const auto* tile = m_map->TileAt(end); tile && !reply->IsSelectOccupation()) OfferOccupation(*tile);
}

Engine::Task<std::shared_ptr<Msg::S2CTrialCampInfoGo>> TrialMapUIForm::Go(std::vector<POS> way) {
    // A second call during a walk gets nothing and leaves the flag to the first. From here on,
    // each path on which the screen lives must reach the line that clears it.
    if (std::exchange(m_isWalking, true)) co_return nullptr;
    // Walk gets a copy, since the way is still needed for the request. It gives false only when
    // the screen has ended, so the flag needn't be cleared then.
    const Task<bool> walking = m_map->Walk(way);
    if (!co_await walking) co_return nullptr;
    Msg::C2STrialCampInfoGo request;
    // The server gets the steps without the cell he started from: (7, 25), (8, 25), (9, 25) is
    // sent as the last two.
    for (size_t i = 1; i < way.size(); ++i) {
        const auto& step = request.Pos().emplace_back(std::make_shared<Msg::PosXY>());
        step->SetX(static_cast<uint32_t>(way[i].mX));
        step->SetY(static_cast<uint32_t>(way[i].mY));
    }
    const auto reply = co_await Ask(request, Patience);
    if (!IsAlive()) co_return nullptr;
    m_isWalking = false;
    if (!reply) {
        // The figure has already walked, but the run still holds the old position because it is
        // written only after a reply. Reading it again puts the figure back.
        m_map->ResetRole();
        co_return nullptr;
    }
    // Recorded here so that a later ResetRole finds him at the goal. The run may have ended during
    // the wait, so it is asked for again.
    if (HasRun() && !request.Pos().empty()) msApplyTrialCampInfo->CampInfo()->SetPlayerPos(request.Pos().back());
    VKTools::ShowRewardItems(reply->Items());
    co_return reply;
}

// What the server has added to the run shows above the player's figure.
void TrialMapUIForm::Take(const Msg::S2CTrialCampItemUpdate& news) {
    // An id without a name in the tables raises no text, but the rest of the news is still
    // handled.
    const auto rise = [this](const char* key, const std::string& name) {
        if (!name.empty()) m_map->ShowTips(m_map->RolePos(), Engine::Replace(Language(key), "{0}", name));
    };
    for (const auto& unit : news.UpdateSoldiers()) {
        const auto id = static_cast<int32_t>(unit->SoldierId());
        LOG::log("获取英灵 : " + std::to_string(id));
        // The id may belong to a hero or a soldier; the heroes are searched first.
        const auto* hero = DataConfig::Get<HeroDataConfig>().Find(id, false);
        const auto* soldier = DataConfig::Get<SoldierDataConfig>().Find(id, false);
        rise("Earned_Guardian", hero ? hero->Names() : soldier ? soldier->Names() : "");
    }
    for (const uint32_t id : news.FateIds()) {
        LOG::log("获取气运 : " + std::to_string(id));
        const auto* luck = DataConfig::Get<LuckDataConfig>().Find(static_cast<int32_t>(id), false);
        rise("Earned_Luck", luck ? luck->Names() : "");
    }
    // Each changed camp redraws only its own cell and then all the roads, so the map isn't built
    // anew and the view stays where it is.
    for (const auto& camp : news.ChangeCampInfos()) m_map->UpdateCell(*camp);
}

// --- And fights

int32_t TrialMapUIForm::GetCurrentCost(const Msg::CampInfo& enemyData) {
    const auto* tile = TrialMapConfig::Get(static_cast<int32_t>(enemyData.ConfigId()));
    if (!tile) {
        LOG::logError("没有战斗配置块Config : " + std::to_string(enemyData.ConfigId()));
        return 0;
    }
    // Gives the price only while the map is aimed at this camp, as OnSelectMapTile does before it
    // opens the camp's form. Otherwise the way is empty and the result 0.
    return CostOf(m_map->WayTo({tile->tilePosX, tile->tilePosY}));
}

Engine::FreeTask<> TrialMapUIForm::ReadyBattle(std::shared_ptr<Msg::CampInfo> enemyData) {
    // The camp handed in decides. If its tile isn't found, the one remembered from the tap is
    // used, and without either there is no fight.
    if (const auto* tile = TrialMapConfig::Get(static_cast<int32_t>(enemyData->ConfigId())))
        mAttacked = tile;
    else
        LOG::logError("没有战斗配置块Config : " + std::to_string(enemyData->ConfigId()));
    if (!mAttacked) co_return;
    std::vector<POS> way = m_map->WayTo({mAttacked->tilePosX, mAttacked->tilePosY});
    // Tested before the cost, because an empty way costs 0 and would pass the check of the
    // stamina.
    if (way.empty()) {
        LOG::logError("寻路失败");
        ShowTips(Language("无法移动至该地区"));
        co_return;
    }
    if (VKTools::GetItemNum(ItemId::IslandStamina) < CostOf(way)) {
        ShowTips(Language("体力不足"));
        co_return;
    }
    // Lives until the end of this coroutine, and so covers the walk, the wait for the server and
    // the entry into battle.
    const StillScreen still;  // the camp, for one, asks for the run, and the server takes that for giving up
    const auto going = Go(std::move(way));
    const auto reply = co_await going;
    if (!reply) co_return;
    // Reached only with a reply, so a walk that the server didn't answer never leads into a
    // battle. Unlike Visit, no offers are opened on arrival.
    BattleKind::Enter(MapType::Trial, MapIds::Island);
}

}  // namespace VK_UI
