#include "engine/Core/Stack.h"

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>

#include <array>
#include <cstdlib>

namespace Engine {

std::vector<std::string> StackTrace(int skip) {
    std::array<void*, 64> addresses;
    const int count = backtrace(addresses.data(), static_cast<int>(addresses.size()));
    std::vector<std::string> functions;
    for (int i = 1 + skip; i < count; ++i) {
        Dl_info info;
        if (!dladdr(addresses[i], &info) || !info.dli_sname) continue;
        int status = 0;
        char* text = abi::__cxa_demangle(info.dli_sname, nullptr, nullptr, &status);
        functions.emplace_back(status == 0 ? text : info.dli_sname);
        std::free(text);
    }
    return functions;
}

}  // namespace Engine
