/*
 * Decides what the temple shows on each page, which entries the player owns, has activated or
 * could activate, and whether a step's reward can be taken. The table Kinds ties each page to a
 * config type and a test for ownership, and the row methods go through it. Ownership comes from
 * the account, activation from mTempleInfo, which is null until the server has sent it. Both a
 * push and a successful activation end in Keep, which brings the account in line and posts the
 * trigger.
 */
#include "game/Account/State/TempleState.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Basics/Net/Push.h"
#include "game/Tables/Config/Battle/LuckConfig.h"
#include "game/Tables/Config/Growth/EquipmentConfig.h"
#include "game/Tables/Config/Growth/PotentialConfig.h"
#include "game/Tables/Config/Growth/TempleStep.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Texts/PortraitConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/C2STempleOneKeyActivation.h"

namespace VK_UI {
namespace {

using Account = VK_Base::Data::AccountInfo;
using Page = TempleUIFormState::PageType;
using Row = TempleUIFormState::Row;

template <class List>
bool Holds(const List& ids, int32_t id) {
    return std::ranges::count(ids, static_cast<uint32_t>(id)) > 0;
}
template <class List>
bool HasId(const List& records, int32_t id) {
    return std::ranges::any_of(records, [id](const auto& record) { return record.id == id; });
}

// What the temple collects, and how it knows that the player has it.
struct Collected {
    Page Type;
    // A row is recognised by its dynamic type, so a bare config row is enough to find its kind.
    bool (*Is)(const SerializationConfigBase& row);
    std::vector<Row> (*Rows)();
    Rank (*RankOf)(Row row);
    bool (*IsOwned)(const Account& account, int32_t id);
};

template <class R>
constexpr Collected Collect(Page type, bool (*isOwned)(const Account& account, int32_t id)) {
    // Lambdas without captures turn into plain function pointers, which lets Kinds be a constexpr
    // table.
    return {type, [](const SerializationConfigBase& row) { return dynamic_cast<const R*>(&row) != nullptr; },
            [] {
                std::vector<Row> rows;
                for (const auto& row : DataConfig::Get<typename R::Table>().values) {
                    // Checked when compiling: config types without isHide skip the test instead of
                    // failing to build.
                    if constexpr (requires { row->isHide; })
                        if (row->isHide) continue;
                    rows.push_back(row.get());
                }
                return rows;
            },
            [](Row row) {
                // Types without a rank all get the default one, so rank doesn't change their
                // order.
                if constexpr (requires(const R& one) { one.rank; })
                    return static_cast<const R*>(row)->rank;
                else
                    return Rank::Default;
            },
            isOwned};
}

// A new page needs an entry here; without one its rows count as neither owned nor active, and
// RowsOf gives an empty list.
constexpr Collected Kinds[] = {
    Collect<HeroConfig>(Page::eHero,
                        [](const Account& account, int32_t id) { return HasId(account.accountHeroInfos, id); }),
    Collect<SoldierConfig>(Page::eSoldier,
                           [](const Account& account, int32_t id) { return HasId(account.accountSoldierInfos, id); }),
    Collect<EquipmentConfig>(
        Page::eEquip, [](const Account& account, int32_t id) { return HasId(account.accountEquipmentInfos, id); }),
    Collect<HeadConfig>(Page::eHead, [](const Account& account, int32_t id) { return Holds(account.mHead, id); }),
    Collect<FrameConfig>(Page::eFrame, [](const Account& account, int32_t id) { return Holds(account.mFrame, id); }),
    Collect<TitleConfig>(Page::eTitle, [](const Account& account, int32_t id) { return Holds(account.mTitle, id); }),
    Collect<LuckConfig>(Page::eLuck, [](const Account& account, int32_t id) { return Holds(account.mFates, id); }),
    Collect<PotentialGroupConfig>(Page::eQianNeng,
                                  [](const Account& account, int32_t id) { return Holds(account.mPotential, id); }),
};

// Luck and potentials share their numbers, so potentials have a list of their own.
std::vector<uint32_t>& ActiveOf(Page type) {
    // Dereferences mTempleInfo, so callers must have checked it.
    auto& info = *TempleUIFormState::mTempleInfo;
    return type == Page::eQianNeng ? info.PotentialConfigId() : info.ConfigId();
}

const Collected* KindOf(const SerializationConfigBase& row) {
    const auto kind = std::ranges::find_if(Kinds, [&](const Collected& one) { return one.Is(row); });
    return kind == std::end(Kinds) ? nullptr : kind;
}

}  // namespace

// Owned entries come first, among them those not yet activated, then higher ranks before lower
// ones.
std::vector<Row> TempleUIFormState::RowsOf(PageType page) {
    const auto kind = std::ranges::find(Kinds, page, &Collected::Type);
    if (kind == std::end(Kinds)) return {};
    std::vector<std::pair<std::tuple<bool, bool, int32_t>, Row>> order;
    // False sorts before true, and the rank is negated to put high ones first. Owned and inactive
    // with rank 3 gives (false, false, -3), which goes before owned and active with rank 5,
    // (false, true, -5).
    for (const Row row : kind->Rows())
        order.emplace_back(std::tuple(!IsOwned(*row), IsActive(*row), -static_cast<int32_t>(kind->RankOf(row))), row);
    // Stable, so equal entries keep the order of the config table.
    std::ranges::stable_sort(order, {}, &decltype(order)::value_type::first);
    std::vector<Row> rows;
    for (const auto& [place, row] : order) rows.push_back(row);
    return rows;
}

// The ids come in the order of the page, ready to be handed to OneKeyActivation.
std::vector<int32_t> TempleUIFormState::PendingOf(PageType page) {
    std::vector<int32_t> ids;
    for (const Row row : RowsOf(page))
        if (IsPending(*row)) ids.push_back(row->id);
    return ids;
}

bool TempleUIFormState::IsOwned(const SerializationConfigBase& row) {
    const Collected* kind = KindOf(row);
    return kind && kind->IsOwned(Account::GetInstance(), row.id);
}

bool TempleUIFormState::IsActive(const SerializationConfigBase& row) {
    const Collected* kind = KindOf(row);
    // The null check has to stand before ActiveOf, which dereferences the info.
    return mTempleInfo && kind && Holds(ActiveOf(kind->Type), row.id);
}

bool TempleUIFormState::IsPending(const SerializationConfigBase& row) {
    // Without the temple info IsActive is false for everything, and all that the player owns would
    // seem to be pending; hence the check of its own.
    return mTempleInfo && IsOwned(row) && !IsActive(row);
}

// Steps count from 0, and those below MaxTakeId are refused as taken. With MaxTakeId 2, step 1 is
// refused and step 2 is open if the progress items reach its points.
bool TempleUIFormState::CanTack(int32_t step) {
    const auto steps = TempleStep::All();
    return mTempleInfo && step >= 0 && static_cast<size_t>(step) < steps.size()
           && Account::GetItemCount(ItemId::TempleProgress) >= steps[static_cast<size_t>(step)].Points
           && static_cast<int32_t>(mTempleInfo->MaxTakeId()) <= step;
}

// The info must not be null. The owned potentials are copied to the account before its properties
// are loaded, and the trigger comes last, so listeners find all of it done.
void TempleUIFormState::Keep(const std::shared_ptr<Msg::S2CGetTempleInfo>& info) {
    mTempleInfo = info;
    Account::GetInstance().mPotential = info->PotentialConfigIds();
    Account::GetInstance().LoadGlobalProperties();
    AI::TriggerBus::PostTrigger(TempleChanged);
}

// The ids are taken by value because the coroutine still needs them after waiting for the reply.
Engine::Task<bool> TempleUIFormState::OneKeyActivation(PageType page, std::vector<int32_t> ids) {
    Msg::C2STempleOneKeyActivation request;
    request.SetTabType(static_cast<uint32_t>(page));
    request.ConfigIds().assign(ids.begin(), ids.end());
    const auto reply = co_await Ask(request);
    // The info is checked after the wait, as it may have changed meanwhile. On failure nothing is
    // marked and no trigger is posted.
    if (!reply || !mTempleInfo) co_return false;
    auto& active = ActiveOf(page);
    active.insert(active.end(), ids.begin(), ids.end());
    // The pointer is the same, but its content has grown; Keep is called for the properties and
    // the trigger.
    Keep(mTempleInfo);
    co_return true;
}

namespace {

const Varnok::Push s_temple([](const std::shared_ptr<Msg::S2CGetTempleInfo>& info) { TempleUIFormState::Keep(info); });

}  // namespace
}  // namespace VK_UI
