#include <cstdio>

#include "game/Bootstrap/Options.h"

int main(int argc, char** argv) {
    const auto options = Bootstrap::Options::Parse({argv + 1, static_cast<size_t>(argc - 1)});
    if (!options.Error.empty()) {
        std::fprintf(stderr, "%s\n", options.Error.c_str());
        return 2;
    }
    if (options.Help) {
        std::fputs(Bootstrap::Options::HelpText(), stdout);
        return 0;
    }
    return 0;
}
