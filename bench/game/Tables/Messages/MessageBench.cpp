/*
 * Compares the game's own message classes, in Msg, with those of the protobuf library, in msg, at
 * reading and writing one large login message. LoginInfo makes its bytes once with the library,
 * and the four benchmarks share them. The bytes are also the reference: both encoders have to
 * reproduce them exactly.
 */
#include <Standard.pb.h>

#include "bench/Bench.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "tests/game/Tables/Messages/StandardRuntime.h"

namespace {

using Bytes = std::vector<uint8_t>;

// What a player with a long history gets at login: about 200 KB.
const Bytes& LoginInfo() {
    static const Bytes bytes = [] {
        msg::S2CLoginInfo info;
        // The fixed seed gives the same message in each run. Merging appends to repeated fields,
        // so the size grows until it reaches 200,000 bytes, and the last part may take it somewhat
        // beyond.
        for (std::mt19937 random(1); info.ByteSizeLong() < 200'000;) {
            msg::S2CLoginInfo more;
            StandardRuntime::Fill(more, random, 3, 100);
            info.MergeFrom(more);
        }
        // The partial variant doesn't insist on required fields, which random filling may leave
        // out; reading below is partial for the same reason.
        const std::string text = info.SerializePartialAsString();
        return Bytes(text.begin(), text.end());
    }();
    return bytes;
}

void DecodeLoginInfo(benchmark::State& state) {
    for (auto _ : state) {
        const auto info = std::make_shared<Msg::S2CLoginInfo>();
        info->MergeFrom(LoginInfo());
        benchmark::DoNotOptimize(info->CurLineupId());
    }
    state.SetBytesProcessed(state.iterations() * LoginInfo().size());
}
BENCHMARK(DecodeLoginInfo);

void DecodeStandardLoginInfo(benchmark::State& state) {
    for (auto _ : state) {
        const auto info = std::make_shared<msg::S2CLoginInfo>();
        if (!info->ParsePartialFromArray(LoginInfo().data(), static_cast<int>(LoginInfo().size())))
            state.SkipWithError("the message is damaged");
        benchmark::DoNotOptimize(info->curlineupid());
    }
}
BENCHMARK(DecodeStandardLoginInfo);
BENCH_AT_MOST(1.1, DecodeLoginInfo, DecodeStandardLoginInfo);

void EncodeLoginInfo(benchmark::State& state) {
    Msg::S2CLoginInfo info;
    info.MergeFrom(LoginInfo());
    for (auto _ : state) {
        // The buffer is new in each round, so its allocation is timed, as it is for the library.
        Bytes bytes;
        info.WriteTo(bytes);
        if (bytes != LoginInfo()) state.SkipWithError("wrong encoding");
    }
    state.SetBytesProcessed(state.iterations() * LoginInfo().size());
}
BENCHMARK(EncodeLoginInfo);

void EncodeStandardLoginInfo(benchmark::State& state) {
    msg::S2CLoginInfo info;
    if (!info.ParsePartialFromArray(LoginInfo().data(), static_cast<int>(LoginInfo().size()))) std::abort();
    for (auto _ : state) {
        // The library needs a buffer of the full size beforehand, so computing the size is part of
        // its time.
        Bytes bytes(info.ByteSizeLong());
        info.SerializePartialToArray(bytes.data(), static_cast<int>(bytes.size()));
        if (bytes != LoginInfo()) state.SkipWithError("wrong encoding");
    }
}
BENCHMARK(EncodeStandardLoginInfo);
BENCH_AT_MOST(1.1, EncodeLoginInfo, EncodeStandardLoginInfo);

}  // namespace
