/*
 * Gives one request, or one due function, a common view of the accounts, with a Player made for an
 * account when it is first needed and kept until the Society goes. Find, Everybody and
 * CheckNewName go through these players, and Undo and TakePushes reach just those made or added so
 * far. Functions that are due without a request are registered by Due objects and called by
 * Due::Run, each with a Society of its own.
 */
#include "server/Society.h"

#include "engine/Core/Log.h"
#include "engine/Core/Text.h"
#include "engine/Core/Unicode.h"
#include "game/Tables/Config/Texts/TextConfig.h"
#include "game/Tables/Messages/CommonPlayerInfo.h"
#include "game/Tables/Messages/Role.h"
#include "server/Clock.h"
#include "server/Errors.h"
#include "server/InventedPlayers.h"

namespace Server {
namespace {

// Filled while the program starts.
std::vector<uint64_t (*)(Society&)>& Dues() {
    // A static inside the function exists at the first call, whichever source file's Due is
    // constructed first.
    static std::vector<uint64_t (*)(Society&)> dues;
    return dues;
}

}  // namespace

Player& Society::Of(Account& account) {
    auto& player = m_players[&account];
    if (!player) {
        player = std::make_shared<Player>(account, this);
        if (account.Invented) Enliven(*player, *account.Invented);
    }
    return *player;
}

void Society::Add(Player& player) {
    // A shared_ptr that points to the player but owns nothing: the caller keeps him, and he has to
    // outlive this Society's use of him.
    m_players[&player.m_account] = std::shared_ptr<Player>(std::shared_ptr<void>(), &player);
}

std::vector<Player*> Society::Everybody() {
    std::vector<Player*> all;
    for (auto& [name, account] : m_accounts.All()) Of(account);
    for (const auto& [account, player] : m_players)
        if (player->HasRole()) all.push_back(player.get());
    // The map is ordered by the accounts' addresses, which differ from run to run; role ids give a
    // steady order.
    std::ranges::sort(all, {}, [](const Player* player) { return player->RoleId(); });
    return all;
}

Player& Society::Find(uint64_t roleId) {
    // Those already here come first. The second loop makes a Player for the one account that
    // matches, not for all.
    for (const auto& [account, player] : m_players)
        if (account->Id == roleId && player->HasRole()) return *player;
    for (auto& [name, account] : m_accounts.All())
        if (account.Id == roleId && Of(account).HasRole()) return Of(account);
    throw Refusal{NoSuchPlayer};
}

std::string WhatIsSeenOf(std::string_view name) {
    const auto isSeen = [](char32_t c) {
        constexpr std::pair<char32_t, char32_t> unseen[] = {
            {0, 0x20},        {0x7F, 0xA0},     {0xAD, 0xAD},     {0x34F, 0x34F},   {0x61C, 0x61C},
            {0x115F, 0x1160}, {0x1680, 0x1680}, {0x17B4, 0x17B5}, {0x180B, 0x180F}, {0x2000, 0x200F},
            {0x2028, 0x202F}, {0x205F, 0x206F}, {0x2800, 0x2800}, {0x3000, 0x3000}, {0x3164, 0x3164},
            {0xFE00, 0xFE0F}, {0xFEFF, 0xFEFF}, {0xFFA0, 0xFFA0}, {0xFFF0, 0xFFFB}, {0xE0000, 0xE0FFF}};
        return std::ranges::none_of(unseen, [c](const auto& range) { return c >= range.first && c <= range.second; });
    };
    std::string seen;
    // "A b" becomes "ab": the blank falls into the first range and is dropped, the capital is
    // lowered.
    while (!name.empty())
        if (const char32_t c = Engine::TakeCharacter(name); isSeen(c)) Engine::AppendUtf8(seen, Engine::ToLower(c));
    return seen;
}

void Society::CheckNewName(const std::string& name, const Player& player) {
    constexpr size_t longest = 40;  // that the game's own screens let through
    const std::string seen = WhatIsSeenOf(name);
    // A name of nothing but unseen characters ends up empty and is refused. The length counts the
    // name as written, unseen characters included.
    if (seen.empty() || Engine::Utf16Length(name) > longest) throw Refusal{InvalidRequest};
    const auto isLike = [&seen](std::string_view other) { return WhatIsSeenOf(other) == seen; };
    for (Player* other : Everybody()) {
        // Invented players go by both their names.
        const auto& texts = DataConfig::Get<TextDataConfig>();
        const TextConfig* names = other->IsInvented() ? texts.FindByName(other->Invented()->Name) : nullptr;
        if (other != &player
            && (isLike(other->Role().Name()) || (names && (isLike(names->chinese) || isLike(names->english)))))
            throw Refusal{NameTaken};
    }
}

void Society::Undo() {
    for (const auto& [account, player] : m_players) player->Undo();
}

void Society::TakePushes(const std::function<void(const Account&, std::vector<std::string>)>& take) {
    for (const auto& [account, player] : m_players)
        if (auto pushes = player->TakePushes(); !pushes.empty()) take(*account, std::move(pushes));
}

Due::Due(uint64_t (*function)(Society&)) {
    Dues().push_back(function);
}

uint64_t Due::Run(Accounts& accounts, const std::function<void(Society&)>& done) {
    constexpr uint64_t nextTry = 60;
    uint64_t first = 0;
    for (const auto due : Dues()) {
        Society all(accounts);
        // Stands when the function throws, so that it gets another try instead of being forgotten.
        uint64_t next = TimeStamp() + nextTry;
        try {
            next = due(all);
            done(all);
        } catch (...) {
            all.Undo();
            Engine::Log::Exception("server, what was due");
        }
        // 0 means nothing is due and doesn't count as the earliest: 0, 500 and 300 give 300.
        if (next && (!first || next < first)) first = next;
    }
    return first;
}

}  // namespace Server
