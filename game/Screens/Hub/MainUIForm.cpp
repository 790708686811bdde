#include "game/Screens/Hub/MainUIForm.h"

#include "engine/App/Application.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Date.h"
#include "engine/Files/Preferences.h"
#include "engine/Render/Painter.h"
#include "engine/UI/Curtain.h"
#include "engine/UI/FigureGraphic.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/State/AccountNews.h"
#include "game/Account/State/GuideNews.h"
#include "game/Account/State/HeroState.h"
#include "game/Account/State/PoolState.h"
#include "game/Account/State/ShopState.h"
#include "game/Account/State/SocialState.h"
#include "game/Account/State/TaskState.h"
#include "game/Account/Tools/EquipmentTools.h"
#include "game/Account/Tools/GrowthTools.h"
#include "game/Account/Tools/PlayerSettings.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Basics/Events/LoadingNews.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Basics/Net/ServerNews.h"
#include "game/Basics/Settings/DataManagers.h"
#include "game/Framework/LOG.h"
#include "game/Screens/Activities/SprintState.h"
#include "game/Screens/Chat/ChatReds.h"
#include "game/Screens/Chat/ChatRow.h"
#include "game/Screens/Common/Greeting.h"
#include "game/Screens/Forge/Forging.h"
#include "game/Screens/Guides/GuideUIForm.h"
#include "game/Screens/Guides/HubLessons.h"
#include "game/Screens/Heroes/HeroUIform.h"
#include "game/Screens/Recharge/RechargeUIForm.h"
#include "game/Screens/SpinePoolsManager.h"
#include "game/Screens/Teams/TeamDesUIForm.h"
#include "game/Screens/Teams/TeamLobbyUIForm.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Tools/MessageTools.h"
#include "game/Screens/Tools/OnceSeen.h"
#include "game/Screens/Tools/StillScreen.h"
#include "game/Screens/Widgets/HeroIconUIitem.h"
#include "game/Screens/Widgets/PlayerNodes.h"
#include "game/Tables/Config/Growth/SpineConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/MapConfig.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/C2SClientLoginAfter.h"
#include "game/Tables/Messages/C2SGetBuilds.h"
#include "game/Tables/Messages/C2SGetNotice.h"
#include "game/Tables/Messages/C2SGetUnlockInfo.h"
#include "game/Tables/Messages/C2SGMRequest.h"
#include "game/Tables/Messages/C2STeamSearch.h"
#include "game/Tables/Messages/ChatInfo.h"
#include "game/Tables/Messages/S2CApplyRoleActInfo.h"
#include "game/Tables/Messages/S2CGetBuilds.h"
#include "game/Tables/Messages/S2CGetFourteenInfo.h"
#include "game/Tables/Messages/S2CGetNotice.h"
#include "game/Tables/Messages/S2CGetUnlockInfo.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "game/Tables/Messages/S2CTeamSearch.h"
#include "game/World/Audio/AudioManager.h"

namespace VK_UI {

using VK_Base::Data::AccountInfo;

namespace {

constexpr const char* Forge = "ForgingUIForm";  // behind the city

// Asked once at each visit.
bool IsFirstVisitToday() {
    constexpr const char* LastDay = "PlayerLastLoginDay";
    Engine::Preferences& settings = Engine::Preferences::Current();
    const int32_t today = Engine::DateTime::LocalNow().Day();
    if (settings.GetInt(LastDay) == today) return false;
    settings.SetInt(LastDay, today);
    return true;
}

void Enter(Engine::SkeletonPlayer& figure) {
    if (!figure.Play(0, "sence", false)) return;
    figure.Complete.Add([&figure](const Engine::SkeletonEntry&) {
        figure.Complete.Clear();
        figure.Play(0, "idel", true);
    });
}

// Of a template, without what it hides.
std::vector<Engine::Ref<const Engine::Picture>> PicturesIn(const Engine::SceneObject& node) {
    std::vector<Engine::Ref<const Engine::Picture>> pictures;
    if (!node.IsActiveSelf()) return pictures;
    if (const auto image = node.GetComponent<Engine::Image>(); image && image->Sprite())
        pictures.push_back(image->Sprite());
    for (const auto& child : node.Children())
        for (const auto& picture : PicturesIn(*child)) pictures.push_back(picture);
    return pictures;
}

std::string Digits(uint64_t seconds) {
    return Engine::Format("{0:D2}:{1:D2}:{2:D2}", seconds / 3600, seconds / 60 % 60, seconds % 60);
}

}  // namespace

ENGINE_REGISTER(MainUIForm, UIFormBase);

Engine::Ref<Engine::Button> MainUIForm::GetGuideButton(const std::string& memberName) {
    const auto canRaiseStar = [] {
        return std::ranges::any_of(AccountInfo::GetInstance().accountSoldierInfos, &VKTools::CanRaiseStar);
    };
    const auto wantsToForge = [] { return CanForge() && !GuideUIForm::IsOver(Forge); };
    const auto canJoin = [] { return LineUpNewUIFormState::PlaceForIdle().has_value(); };
    // Those that are shown only while the player can do there what the words say.
    const std::tuple<const char*, const char*, bool (*)()> ways[] = {
        {"forge", "m_City", wantsToForge},
        {"summon", "m_CardPool", &PoolUIFormState::CanSummonTen},
        {"equip", "m_Yx", &AllHeroHasEquipmentCanEquip},
        {"talent", "m_Yx", &HeroUIform::HasTalentsToShow},
        {"star", "m_Yl", canRaiseStar},
        {"join", "m_Lineup", canJoin}};
    for (const auto& [name, way, can] : ways)
        if (memberName == name) return can() ? m_entries.Find(way) : Ref<Button>();
    return m_entries.Find(memberName == "city" ? "m_City" : memberName == "task" ? "m_Task" : "");
}

// It is kept when it closes, and begins anew each time; also when the player has chosen another language.
void MainUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    PlayerSettings::Load();
    HubLessons::ReadOldMark();
    GuideUIForm::ComesBack();
    After(3, Clock::Real, [] {
        constexpr uint32_t EnteredTheGame = 3;
        Msg::C2SClientLoginAfter after;
        after.SetPopType(EnteredTheGame);
        Send(after);
    });

    Hear(ProfileChanged, [this] { UpdataHeadImage(); });
    for (const auto& news : {ItemsChanged, Varnok::ServerTold}) Hear(news, [this] { m_hasNews = true; });
    for (const auto& news : {FunctionsChanged, FirstPaymentsOver}) Hear(news, [this] { SetFuncActive(); });
    Hear(LevelsChanged, [this] { ShowLevel(); });
    Hear(PortraitChanged, [this](bool enters) { LoadPortrait(enters); });
    Hear(ChatUIFormState::NewMessage, [this](const ChatUIFormState::Said& said) {
        using enum ChatUIFormState::ChatType;
        if (said.first.mType == EWorld || said.first.mType == EServer || said.second == TeamInvitation())
            ShowChatText(said.second);
    });
    Hear(GuideNews::Hub, [this](const std::string& way) {
        // Whoever has been at the heroes first hasn't seen the line-up yet, to which the tutorial leads next.
        const bool leadsToLineUp = VK_Base::RookieGuideData::mLineupGuide && !GuideUIForm::IsOver("lineup");
        if (way != GuideNews::Story || !(leadsToLineUp || HubLessons::ComeBeforeBattle())) Guide(way);
    });
    Hear(NewDayBegins, [this] { Renew(); });

    m_purses.Show();

    m_entries.Listen([this](const HubEntry& row) { Open(row); });
    SetUpGMPanel();
    Begin();
}

Engine::FreeTask<> MainUIForm::Begin() {
    // The announcement of new functions comes with the answer, so it is there when the player sees the hub. But he
    // doesn't wait for a server that is away.
    m_IsShown = false;
    After(3, Clock::Real, [this] { ShowHub(); });
    const auto functions = co_await Msg::Ask<Msg::C2SGetUnlockInfo>();
    if (functions) AccountInfo::GetInstance().InitUnlockFunc(*functions);
    if (!IsAlive()) co_return;
    ShowHub();
    SetFuncActive();
    if (functions) AskForNews();
}

void MainUIForm::ShowHub() {
    if (std::exchange(m_IsShown, true)) return;
    if (!Engine::Curtain::IsDown(Object())) Engine::Curtain::Lower(Object());  // the answer took long
    Varnok::AudioManager::MusicPlay(ParamConfig::GetInt(ParamId::LoginMusic), true);
    UpdataHeadImage();
    ShowChatText(nullptr);
    VKTools::GetRedPointByMapBoxes();
    ShowLevel();
    LoadPortrait(false);
    SetFuncActive();
    SetShow(m_MainUIFormGuide, false);  // as it was left
    if (IsInFront()) GuideOn();         // before anything greets him
    EverySecond();
    Every(1, Clock::Real, [this] { EverySecond(); });
    Every(60, Clock::Real, [this] { m_hasNews = true; });  // what comes with time alone
    AI::TriggerBus::PostTrigger(LoadingNews::Ended);
    if (m_prepared.empty()) PrepareScreens();
}

// While the player rests here, the pictures are made that the next screens show first: so these open at once.
Engine::FreeTask<> MainUIForm::PrepareScreens() {
    if (!Engine::Application::Paint()) co_return;
    const auto prepare = [this](const Ref<const Engine::Picture>& picture) {
        Engine::Painter* const painter = Engine::Application::Paint();
        if (!picture || !painter) return;
        painter->Prepare(*picture);
        m_prepared.push_back(picture);
    };
    // The way to the next battle comes first.
    const auto* next = DataConfig::Get<MapDataConfig>().Find(AccountInfo::GetInstance().accountCurrentMapId, false);
    const int32_t here = next ? next->chapter_id : 0;
    for (const auto& chapter : DataConfig::Get<BigmapDataConfig>().values) {
        if (chapter->id == here) prepare(Engine::Picture::Load("PicBackGround/" + chapter->picture + ".png"));
        if (chapter->id <= here + 1) prepare(Engine::Picture::Load("PicBackGround/" + chapter->chapterPic + ".png"));
    }
    for (const auto& map : DataConfig::Get<MapDataConfig>().values) {
        const auto* level =
            map->chapter_id == here ? DataConfig::Get<MapDesDataConfig>().Find(map->id, false) : nullptr;
        if (level) prepare(Engine::Picture::Load("CharacterPic/" + level->icon + ".png"));
    }

    for (const HubEntry& row : HubEntries()) {
        const auto rest = Engine::Tasks::Delay(200);
        co_await rest;
        const auto idle =
            Engine::Tasks::Until([this] { return !IsAlive() || (m_isInFront && !Engine::Curtain::IsAnyDown()); });
        co_await idle;
        if (!IsAlive()) co_return;
        if (!HasScreen(row) || StateOf(row.Function) != FunctionState::Open) continue;
        const auto loading = Engine::Assets::Load<Engine::Template>(Engine::Format("OutSide/{0}.xml", row.Form));
        const auto loaded = loading.Wait();
        const Ref<Engine::Template> screen = co_await loaded;
        if (!screen || !IsAlive()) continue;
        for (const auto& root : screen->Roots())
            for (const auto& picture : PicturesIn(*root)) prepare(picture);
    }
}

void MainUIForm::ShowLevel() {
    const auto* level = DataConfig::Get<MapDesDataConfig>().Find(AccountInfo::GetInstance().accountCurrentMapId, false);
    SetText(m_level, level ? level->Names() : std::string());
}

// None of this keeps the player waiting.
Engine::FreeTask<> MainUIForm::AskForNews(bool isNewDay) {
    const auto builds = co_await Msg::Ask<Msg::C2SGetBuilds>();
    if (builds) AccountInfo::GetInstance().InitBuildInfo(*builds);
    if (UserUIFormState::mRedInfo && (isNewDay || !NoticeUIFormState::mNotice)) {
        const auto notices = co_await Msg::Ask<Msg::C2SGetNotice>();
        if (notices) NoticeUIFormState::mNotice = notices;
    }
    if (VKTools::IsLockPanel(FunctionId::SummonSprint)) {
        const auto asking = SprintState::Ask();
        co_await asking;
    }
    m_hasNews = true;
}

// Some ways are there only for a time.
Engine::FreeTask<> MainUIForm::Renew() {
    const auto asking = AskForNews(true);
    co_await asking;
    if (IsAlive()) SetFuncActive();
}

// Not while a way from here is opening, or a hint.
bool MainUIForm::IsInFront() const {
    return VKUIManager::GetLastFrom() == this && !StillScreen::Exists() && !VKUIManager::IsOpenOrOpening<GuideUIForm>();
}

// Other screens change things of which the server doesn't tell: so it looks anew once they are gone.
void MainUIForm::OnUpdate() {
    const bool isInFront = IsInFront();
    const bool isQuiet = GuideUIForm::IsQuiet(*this);  // no longer once he has been elsewhere
    m_hasNews |= isInFront && !m_isInFront;
    m_isInFront = isInFront;
    if (isInFront && std::exchange(m_isGuideNew, false)) LetHimDecline();
    if (!std::exchange(m_hasNews, false)) return;
    if (m_IsShown && isInFront && !isQuiet) GuideOn();
    m_entries.ShowDots();
    m_TaskLine->InitAllTask();
    SetSprite(m_SprintIcon, Engine::Format("Assets/AddressData/VK_Textures/UI/LockUIForm/{0}.png",
                                           SprintState::IsRefreshType() ? "Forge" : "Sprint"));
}

// --- Ways to other screens

void MainUIForm::Open(const HubEntry& row) {
    s_followed.insert(row.Form);
    if (m_MainUIFormGuide->Object().IsActiveSelf()) s_followed.insert(m_lessons.begin(), m_lessons.end());
    SetShow(m_MainUIFormGuide, false);
    const std::string form = row.Form;
    if (form == "PoolUIForm" && PoolUIFormState::mbOpen) return;  // it is on its way
    if (form == "TeamLobbyUIForm") {
        OpenTeamPanel();
    } else {
        VKUIManager::Open(form, UIScene::OutSide);
    }
}

// Whoever has none, or one that the server doesn't know any more, goes to the lobby.
Engine::FreeTask<> MainUIForm::OpenTeamPanel() {
    const auto& own = mSeeHeroIds ? mSeeHeroIds->RoleTeamInfo() : nullptr;
    std::shared_ptr<Msg::TeamInfo> team;
    if (own && own->OnlyId()) {
        Msg::C2STeamSearch request;
        request.SetOnlyId(own->OnlyId());
        const auto reply = co_await Ask(request);
        if (!reply && !reply.Error()) co_return;  // nobody has said so
        if (reply) team = reply->TeamInfo();
    }
    // While he waited, he may have left the hub, or tapped again.
    if (!VKUIManager::Has<MainUIForm>() || VKUIManager::IsOpenOrOpening<TeamDesUIForm>()
        || VKUIManager::IsOpenOrOpening<TeamLobbyUIForm>())
        co_return;
    if (team)
        VKUIManager::Open<TeamDesUIForm>(UIScene::OutSide, team);
    else
        VKUIManager::Open<TeamLobbyUIForm>(UIScene::OutSide);
}

void MainUIForm::SetFuncActive() {
    m_entries.ShowLocks(true);
    const auto& days = FourteenGoalUIFormState::msFourteenTaskData;
    if (days && days->Day() > 14) SetShow(m_entries.Find("m_Qrmb"), false);                     // they are over
    if (!RechargeUIFormState::mRechrgeData) SetShow(m_entries.Find("m_RechargeFirst"), false);  // all is taken
    const auto& event = NewSoldierUIFormState::msS2CApplyRoleActInfo;
    const auto* newcomer =
        event ? DataConfig::GetConfig<SoldierConfig>(static_cast<int32_t>(event->CurSoldierActId()), false) : nullptr;
    if (newcomer) {
        m_NewSoldierIcon->SetStyle("Round");
        SetSprite(m_NewSoldierIcon, "CharacterPic/" + newcomer->headIconStr);
    } else {
        SetShow(m_entries.Find("m_NewSoldier"), false);
    }
    SetShow(m_CityShadow, VKTools::IsLockPanel(FunctionId::CityOutput));
    m_hasNews = true;
}

// --- What it shows

void MainUIForm::UpdataHeadImage() {
    SetHeadIcon(m_Head);
    SetHeadFrame(m_Frame);
    SetTitle(m_userTitle);
    const auto& role = AccountInfo::GetInstance().accountRoleInfo;
    SetText(m_Username, PlainText(role ? role->name : std::string()));
    SetText(m_Citylevel, std::to_string(role ? role->mainCityLevel : 0));
}

void MainUIForm::EverySecond() {
    if (IsInFront() && !m_MainUIFormGuide->Object().IsActive()) Greeting::Next();
    const int64_t left = std::max<int64_t>(ServerTime::SecondsUntil(static_cast<uint64_t>(mTicketTimeEnd)), 0);
    SetShow(m_TicketTime, left > 0);
    SetText(m_TicketTime, Engine::Format("{0}:{1:D2}", left / 60, left % 60));
    SetText(m_Citytime, Digits(CityTime()));
}

void MainUIForm::ShowChatText(const std::shared_ptr<Msg::ChatInfo>& info) {
    const auto &server = ChatUIFormState::mServerChat, &world = ChatUIFormState::mWordChat;
    const auto invitation = info ? info : TeamInvitation();
    const auto last = invitation        ? invitation
                      : !server.empty() ? server.back()
                      : !world.empty()  ? world.back()
                                        : nullptr;
    SetText(m_Chat, last ? WordsOf(*last) : Language(TextId::NothingSaid));
}

void MainUIForm::LoadPortrait(bool Show) {
    using Kind = SpinePoolsManager::SpineAniType;
    const auto& role = AccountInfo::GetInstance().accountRoleInfo;
    const int32_t id = role ? role->bgId : 0;
    if (!id) return;
    const SpineConfig* look = nullptr;
    for (const auto& row : DataConfig::Get<SpineDataConfig>().values)
        if (!look && row->masterId == id) look = row.get();
    if (!look) return ShowTips("角色Spine配置不存在: " + std::to_string(id), 60);
    const bool enters = IsFirstVisitToday() || Show;

    SetShow(m_CharacterImg, false);
    SpinePoolsManager::ResetAllSpine();
    const Engine::Vector2 place(look->offsetXInMainPage, look->offsetYInMainPage);
    if (look->spineAniType == SpineConfig::SpineAniType::Spine) {
        const auto figure = SpinePoolsManager::SetSpineToParent(Kind::Spine, look->spineName, m_Portrait);
        if (!figure) return;
        VKTools::SetOffset(figure, place.x, place.y, look->scaleInMain);
        figure->SetActive(true);
        const auto graphic = figure->GetComponent<Engine::FigureGraphic>();
        if (enters && graphic && graphic->Player()) Enter(*graphic->Player());
    } else {
        SetShow(m_CharacterImg, true);
        SetSprite(m_CharacterImg, "CharacterPic/" + look->spineName);
        VKTools::SetOffset(&m_CharacterImg->Object(), place.x, place.y, look->scaleInMain);
    }
    SetSprite(m_CG, "PicBackGround/" + look->backgroundPic);
    VKTools::SetOffset(&m_CG->Object(), look->BackoffsetX, look->BackoffsetY, look->backScaleInMain);
}

// --- Tutorials

// Who has other plans isn't told anything more at this visit.
void MainUIForm::Guide(std::string_view node, Screens lessons) {
    m_lessons = std::move(lessons);
    m_entries.PointAt(node, m_MainUIFormGuide);
    m_MainUIFormGuide->Object().GetComponent<Button>()->Clicked.Clear();
    m_isGuideNew = true;
}

// From when he has seen what it says. Other screens may still lie on it when it comes.
void MainUIForm::LetHimDecline() {
    ClickOnceSeen(*this, {m_MainUIFormGuide->Object().GetComponent<Button>()}, [this] {
        for (const std::string_view screen : m_lessons) GuideUIForm::SetOver(screen);
        SetShow(m_MainUIFormGuide, false);
        GuideUIForm::LetHimBe(*this);
    });
}

// Points at the way to lessons that are due on other screens, one at each visit. The first visits to the city, the
// heroes, the soldiers and the line-up belong to the hub's own tutorial.
void MainUIForm::GuideOn() {
    using Guides = VK_Base::RookieGuideData;
    // The tutorial does, and nothing else matters as much before a battle.
    if (HubLessons::LeadToLineUp()) {
        Guides::mJoinGuide = true;  // so that the place is lit, too
        return;
    }
    // Who has other plans isn't asked again, nor who comes back from where he was led, whatever he has done.
    const auto followed = std::exchange(s_followed, {});
    const auto once = [&](std::string_view way, Screens lessons) {
        std::erase_if(lessons, [&](std::string_view screen) {
            if (followed.contains(screen)) GuideUIForm::SetOver(screen);
            return GuideUIForm::IsOver(screen);
        });
        if (!lessons.empty() && !m_MainUIFormGuide->Object().IsActiveSelf()) Guide(way, std::move(lessons));
    };
    Screens battles;
    for (const HubEntry* mode : TaughtModes()) battles.emplace_back(mode->Form);
    // The tutorial has led him there, but he has closed the game before the lesson was over.
    if (Guides::mLineupGuide && GuideUIForm::IsOver("lineup")) once("m_Lineup", {"LineUpNewUIForm"});
    // A look at the heroes isn't enough: whoever wears less than he could is led there once for his equipment and once
    // for his relics, unless he has declined the tutorial's way there.
    if (Guides::EquipmentGuide && GuideUIForm::IsOver("heroes") && !GuideUIForm::IsOver("HeroUIform")) {
        const int32_t hero = LeadingHero();
        if (HeroIconUIitem::HasEquipmentCanEquip(hero))
            once("m_Yx", {"Equipment"});
        else if (HeroIconUIitem::HasRelicCanEquip(hero))
            once("m_Yx", {"Relics"});
    }
    if (Guides::GachaGuide && GuideUIForm::IsOver("pool") && PoolUIFormState::CanSummonTen())
        once("m_CardPool", {"PoolUIForm"});
    if (Guides::mJoinGuide && LineUpNewUIFormState::PlaceForIdle()) once("m_Lineup", {"LineUpNewUIForm"});
    if (Guides::mShopGuide) once(GuideNews::Shop, {"ShopUIForm"});
    once(GuideNews::OtherBattles, battles);
    const bool knowsForge = GuideUIForm::IsOver("cityforge");  // the city has shown it to him
    if (Guides::mForgingGuide && CanForge() && !knowsForge) once("m_City", {Forge});
    if (Guides::mAuctionHousesGuide) once("m_Auction", {"AuctionUIForm"});
}

// --- For those who build the game: commands for the server.

void MainUIForm::SetUpGMPanel() {
    const Varnok::SwitchData* switches = Varnok::SwitchDataManager::Instance().GetCommonData();
    SetShow(m_GMpanel, switches && switches->showGM);
    VKTools::AddListener(m_CloseGMCode, [this] { SetShow(m_GMpanel, false); });
    VKTools::AddListener(m_SendGMCode, [this] {
        Msg::C2SGMRequest request;
        request.SetContent(m_GMCode->GetText());
        return Ask(request);
    });
}

}  // namespace VK_UI
