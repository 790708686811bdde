/*
 * Plays the server's part inside the process: texts given to Send wait in a queue, and Tick parses
 * them and passes them to the handler registered for their protocol id. The handlers change the
 * game directly, through events, the fish managers and the shared player data, instead of sending
 * an answer. Shots, bites and area effects end in Judge, which counts wounds by fish id, draws
 * whether the fish is caught, and then pays. Open connects the host to the game's reports; after
 * that Tick has to be called again and again, or they pile up unjudged.
 */
#include "game/Fishery/Match/FisheryHost.h"

#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Net/NetConnectorManager.h"
#include "game/Basics/Text/StringConverter.h"
#include "game/Fishery/Fish/Bites.h"
#include "game/Fishery/Fish/ElementStateManager.h"
#include "game/Fishery/Fish/FishManager.h"
#include "game/Fishery/Fish/FishStates.h"
#include "game/Fishery/Match/ArenaManager.h"
#include "game/World/Entities/ElementCommonManager.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/FishComponent.h"
#include "game/World/Entities/UniqueIdentifyManager.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SynchronizationTimeManager.h"

namespace Varnok {
namespace {

constexpr const char* Name = "Fishery";
constexpr auto Way = NetConnectType::Socket;  // nothing else of the game goes this way

// A multiple of 0 or less counts as 1, so that shots aren't free and a catch still pays.
int32_t StakeOf(const GlobalPlayerData::Player& player) {
    return std::max(player->currentMultiple, 1);
}

// The fish's own value wins when it is above 0; otherwise the row of its kind decides. If there is
// no such row, the own value comes back as it is, so the result can be 0 or less.
int32_t ValueOf(int32_t own, int32_t kind) {
    const FishRowData* row = own > 0 ? nullptr : FishDataManager::Instance().GetData(kind);
    return row ? row->fishValue : own;
}

// An entry that can't be read as a number becomes id 0.
std::vector<int32_t> HitsOf(const Engine::Json& report) {
    std::vector<int32_t> ids;
    for (const Engine::Json& id : report.Find("HitUniqueIDs")->Elements()) ids.push_back(id.As<int32_t>().value_or(0));
    return ids;
}

}  // namespace

FisheryHost::FisheryHost(uint32_t seed) : m_random(seed) {
    // Shots cost, whether they hit or not.
    On(NetProtocol::BulletExpend, [this](const NetReceiveData& report) {
        const auto& units = AttackUnitParameterManager::Instance();
        const auto self = GlobalPlayerData::GetSelf();
        // Each shot is paid before the next one is checked: with 5 gold and a price of 3, the
        // first leaves 2 and the second goes to m_unpaid under its verify id. A unit without data
        // costs nothing.
        for (const Engine::Json& fired : report["UnitDatas"]->Elements()) {
            const auto ids = StringConverter::ParseListAny<int32_t>(*fired.As<std::string>());  // unit, verify id
            const auto* unit = units.GetData(ids.front());
            const int64_t price = unit ? int64_t(unit->expend) * StakeOf(self) : 0;
            if (price > self->currentGold)
                m_unpaid.insert(ids.back());
            else
                Pay(SeatTag::Self(), -price);
        }
        // The hits come after all shots of the report, so a shot that is fired and lands in the
        // same report is already marked if it wasn't paid. The mark stays, since a shot may also
        // land in a later report.
        for (const Engine::Json& hit : report["UnitHits"]->Elements())
            if (!m_unpaid.contains(hit.Find("VerifyID")->As<int32_t>().value_or(0)))
                Judge(SeatTag::Self(), HitsOf(hit));
    });
    // Whoever has a charge of an item gets it, and an empty seat if it needs one.
    On(NetProtocol::ItemBehavior, [](const NetReceiveData& report) {
        const auto id = report.Get<int32_t>("ItemID");
        const ItemBehaviorParameter* item = ItemDataManager::Instance().GetData(id);
        ItemData& mine = GlobalPlayerData::GetSelf()->currentItem;
        if (!item || mine.GetItemChip(id) < 1) return;
        int32_t seat = 1;
        SeatDirection direction;
        // Stops at the first seat that has no player, has a direction and is empty there; a number
        // past Limit means that there is none. The order of the tests matters: CheckEmpty needs
        // the direction that the lookup before it fills in.
        while (seat <= GlobalSeatData::Limit
               && (GlobalPlayerData::FindPlayer(seat) || !GlobalSeatData::FindDirectionBySeatID(seat, direction)
                   || !GlobalSeatData::CheckEmpty(direction)))
            ++seat;
        const bool isFree = seat <= GlobalSeatData::Limit;
        // Tested before the charge is taken, so that a clone without a free seat costs nothing.
        // Other items work without one and leave targetSeat at its default.
        if (!isFree && item->behaviorMode == ItemBehaviorMode::WeaponClone) return;
        mine.AddItemChip(id, mine.GetItemChip(id) - 1);
        ItemParameter use;
        use.tag = SeatTag::Self();
        use.verifyID = report.Get<int32_t>("VerifyID");
        use.targetID = report.Get<int32_t>("TargetID");
        // The time at which the effect ends, not the one at which it begins.
        use.serverTime = SynchronizationTimeManager::GetServerTime() + item->duration;
        const auto opponents = GlobalPlayerData::GetOpponents();
        if (item->targetMode == ItemTargetMode::Opponent && !opponents.empty()) use.tag = opponents.front()->playerID;
        if (isFree) use.targetSeat = seat;
        EventDispatcher::TriggerEvent(FisheryEvents::UsageItem, id, use);
        EventDispatcher::TriggerEvent(Events::UIEvent::RefreshItemPanel);
    });
    // Poison, frost and the like.
    On(NetProtocol::StateHit, [](const NetReceiveData& report) {
        constexpr float Lasts = 5;
        ElementStateManager::AddChangeStateQueue(HitsOf(report.Jtoken()), report.Get<int32_t>("StateID"),
                                                 {SynchronizationTimeManager::GetServerTime() + Lasts,
                                                  SeatTag::Self().Wire(), report.Get<int32_t>("VerifyID")});
    });
    // Big mouths propose their prey, and get it.
    On(NetProtocol::CommonAssignTarget, [](const NetReceiveData& report) {
        if (report.Get<int32_t>("BehaviorID") == int32_t(FishStateID::DevourBite))
            ChaseBiteManager::SingleAssignDevourTarget(report.Get<int32_t>("UniqueID"),
                                                       report.Get<int32_t>("TargetID"));
    });
    On(NetProtocol::CommonDevourHit, [this](const NetReceiveData& report) {
        constexpr int32_t Wounds = 6;
        // The prey comes as one text instead of a JSON list. All six wounds are added before a
        // single draw, not drawn for one by one.
        Judge(SeatTag::Self(), StringConverter::ParseListAny<int32_t>(report.Get<std::string>("TargetIDs")), Wounds);
    });
    const Handler judge = [this](const NetReceiveData& report) { Judge(SeatTag::Self(), HitsOf(report.Jtoken())); };
    using enum NetProtocol;
    // These reports carry the same list of ids, so one handler serves them; On keeps a copy for
    // each protocol id.
    for (const NetProtocol hit : {CommonHit, ItemHit, SpecialMultiHit, BossHit, BiteHit}) On(hit, judge);
}

Engine::Ref<FisheryHost> FisheryHost::Open(uint32_t seed) {
    const auto host = Engine::Make<FisheryHost>(seed);
    NetConnectorManager::SetConnector(Way, host);
    NetConnectorManager::RegisterConnectorElement(
        Name, Way, {int32_t(NetProtocol::InformOthers), int32_t(NetProtocol::ArenaPrepareEnded)});
    return host;
}

void FisheryHost::Close() {
    NetConnectorManager::UnregisterConnectorElement(Name);
    NetConnectorManager::SetConnector(Way, {});
}

// Only queues the text, so whoever reports a hit doesn't see fish or gold change in the middle of
// his own call.
void FisheryHost::Send(const NetArgs& args) {
    m_arrived.push_back(args.front().As<std::string>());
}

void FisheryHost::Tick() {
    // The count is fixed before the loop: a report that a handler sends waits for the next Tick
    // and can't prolong this one.
    for (size_t left = m_arrived.size(); left > 0; --left) {
        const NetReceiveData report(m_arrived.front());
        // The text may be moved only after it has been parsed, and it leaves the queue before the
        // handler runs, which may itself cause a new Send.
        m_reports.push_back(std::move(m_arrived.front()));
        m_arrived.pop_front();
        const auto handler = m_handlers.find(NetProtocol(report.NetID()));
        if (handler != m_handlers.end()) handler->second(report);
    }
}

void FisheryHost::Judge(SeatTag who, const std::vector<int32_t>& uniqueIDs, int32_t wounds) {
    const int32_t stake = StakeOf(GlobalPlayerData::GetPlayer(who));
    // Ids that don't lead to a fish are skipped before m_wounds is touched, so they leave no entry
    // behind and aren't announced to m_heard.
    for (const int32_t id : uniqueIDs) {
        const auto element = ElementCommonManager::GetElement(id);
        const Engine::Entity entity = element ? element->GetEntity() : Engine::Entity();
        FishComponent fish;
        if (!UnitOperations::IsSatisfyEntity(entity, FishManager::FishDesc())
            || !EntityCommonManager::QueryComponent(entity, fish))
            continue;
        BoidClassifyComponent kind;
        EntityCommonManager::QueryComponent(entity, kind);
        Hit hit{.Who = who, .UniqueID = id, .Kind = kind.classifyID, .Wounds = m_wounds[id] += wounds};
        EntityCommonManager::QueryPosition(entity, hit.Place);
        const int32_t value = ValueOf(fish.value, kind.classifyID);
        // The range shrinks with the wounds, which makes each number of hits equally likely. For a
        // value of 3 and single wounds, the first hit catches with 1 in 3, the second with 1 in 2,
        // and the third draws from one number and surely catches.
        hit.IsCaught = m_random.Int(value + 1 - hit.Wounds) <= 0;
        if (hit.IsCaught) {
            // Forgets the count, so that a later fish with the same id would start unhurt.
            m_wounds.erase(id);
            FishManager::RemoveFish(id, {.tag = who.Wire(), .uniqueID = id, .multiple = stake});
            Pay(who, int64_t(value) * stake);
            // Gold goes to whoever hit, but the match score is the player's alone. A value of 10
            // at a stake of 2 adds 20 to both.
            if (who.IsSelf()) ArenaManager::SetMatchScore(ArenaManager::GetData().GetScore() + value * stake);
        }
        if (m_heard) m_heard(hit);
    }
}

void FisheryHost::JudgeAround(SeatTag who, Engine::Vector3 place, float radius) {
    std::vector<int32_t> ids;
    EntityWorldManager::World().Each(FishManager::FishDesc().All<UniqueIDComponent, Engine::LocalTransform>(),
                                     [&](const UniqueIDComponent& id, const Engine::LocalTransform& fish) {
                                         if (glm::distance(fish.Position, place) < radius) ids.push_back(id.identify);
                                     });
    // Judged only after the walk through the world has ended, because a catch removes fish from
    // what is being walked through.
    Judge(who, ids);
}

int32_t FisheryHost::GiveArtifact(SeatTag who, ArtifactType type, Engine::Vector3 place) {
    constexpr int32_t Followers = 20;  // a swarm that it sends out has the ids after its own
    constexpr float Lasts = 20;
    const int32_t id = UniqueIdentifyManager::GenerateID(Followers).front();
    // Here the type itself is the id of the event, and the artifact just appears at the place. Its
    // effect is a second TriggerSpecial, with the behaviour id of the artifact.
    EventDispatcher::TriggerEvent(FisheryEvents::TriggerSpecial, static_cast<int32_t>(type),
                                  SpecialParameter{.tag = who.Wire(),
                                                   .uniqueID = id,
                                                   .serverTime = SynchronizationTimeManager::GetServerTime() + Lasts,
                                                   .targetData = {0, place}});
    return id;
}

void FisheryHost::Pay(SeatTag who, int64_t gold) {
    const auto player = GlobalPlayerData::GetPlayer(who);
    // Gold stops at 0: taking 8 from 5 leaves 0, and the rest is waived. Whoever must not get
    // something for too little has to compare first, as the handler for shots does.
    player->currentGold = std::max<int64_t>(player->currentGold + gold, 0);
    player->DataChanged();
}

}  // namespace Varnok
