#include "engine/Core/Stack.h"

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>

#include <array>
#include <cstdlib>
#include <mutex>
#include <unordered_map>

namespace Engine {
namespace {

// Empty when it isn't known.
std::string FunctionAt(void* address) {
    Dl_info info;
    if (!dladdr(address, &info) || !info.dli_sname) return {};
    int status = 0;
    char* text = abi::__cxa_demangle(info.dli_sname, nullptr, nullptr, &status);
    std::string name = status == 0 ? text : info.dli_sname;
    std::free(text);
    return name;
}

}  // namespace

std::vector<std::string> StackTrace(int skip) {
    // Finding a name takes long, and errors often come in numbers from the same place. Kept to the very end, since
    // whatever ends late may still log.
    static auto& lock = *new std::mutex;
    static auto& known = *new std::unordered_map<void*, std::string>;

    std::array<void*, 64> addresses;
    const int count = backtrace(addresses.data(), static_cast<int>(addresses.size()));
    std::vector<std::string> functions;
    const std::lock_guard guard(lock);
    for (int i = 1 + skip; i < count; ++i) {
        const auto [found, isNew] = known.try_emplace(addresses[i]);
        if (isNew) found->second = FunctionAt(addresses[i]);
        if (!found->second.empty()) functions.push_back(found->second);
    }
    return functions;
}

}  // namespace Engine
