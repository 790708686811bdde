/*
 * Turns the arguments of the command line into one Options value and holds the text that explains
 * them. Parse walks the arguments once from left to right, and a switch that needs a value takes
 * the next argument with it. The first mistake ends the walk and leaves a sentence in Error, so a
 * caller has to look there before using the other fields. HelpText lists the switches by hand and
 * has to follow changes in Parse.
 */
#include "game/Startup/Options.h"

#include <charconv>
#include <cstdio>

#include "engine/Net/Url.h"

namespace Bootstrap {

const char* Options::HelpText() {
    return "Usage: ./play [switches]\n"
           "  --headless         run without a window\n"
           "  --silent           run without sound\n"
           "  --verbose          show all that is logged, down to what nobody does yet\n"
           "  --timing           tell at the end where the time of the frames went\n"
           "  --frames N         end after N frames\n"
           "  --screenshot FILE  save the last frame as a PNG\n"
           "  --size WxH         size of the window or picture, 1280x720 by default\n"
           "  --language NAME    play in chinese or english from now on\n"
           "  --scene NAME       go to this scene: Login, Lobby, Gallery, Skills ...; or show one template,\n"
           "                     such as OutSide/RewardUIForm.xml\n"
           "  --skill ID         in the scene Skills: begin with this one\n"
           "  --template CLASS   print a start for the template file of a form or list item, and end\n"
           "  --publish FOLDER   make an update of the files below FOLDER/Update, and end; docs/updates.md tells more\n"
           "  --server ADDRESS   play on another server than the one inside the client, as ws://HOST:PORT\n"
           "  --help             show this text\n";
}

// Expects the arguments without the program's own name, which would end as an unknown switch.
Options Options::Parse(std::span<char* const> arguments) {
    Options options;
    for (size_t i = 0; i < arguments.size(); ++i) {
        const std::string name = arguments[i];
        // Moves i on, so that the loop doesn't read the value as a switch. Whatever comes next
        // counts, even with dashes: --scene --silent asks for a scene called --silent.
        const auto value = [&]() -> std::string {
            if (i + 1 < arguments.size()) return arguments[++i];
            options.Error = name + " needs a value.";
            return {};
        };
        if (name == "--help" || name == "-h") {
            options.Help = true;
        } else if (name == "--headless") {
            options.Headless = true;
        } else if (name == "--silent") {
            options.Silent = true;
        } else if (name == "--verbose") {
            options.Verbose = true;
        } else if (name == "--timing") {
            options.Timing = true;
        } else if (name == "--screenshot") {
            options.Screenshot = value();
        } else if (name == "--scene") {
            options.Scene = value();
        } else if (name == "--template") {
            options.Template = value();
        } else if (name == "--publish") {
            options.Publish = value();
        } else if (name == "--size") {
            const std::string text = value();
            char end = 0;
            // A third match means that something follows the height: 1280x720 gives 2, while
            // 1280x720p gives 3 and is refused. At most five characters for each number keep it
            // within an int.
            if (options.Error.empty()
                && (std::sscanf(text.c_str(), "%5dx%5d%c", &options.Width, &options.Height, &end) != 2
                    || options.Width < 1 || options.Height < 1))
                options.Error = "--size needs a width and a height like 2400x1080, not \"" + text + "\".";
        } else if (name == "--language") {
            const std::string text = value();
            options.Language = text == "chinese" ? 0 : text == "english" ? 1 : -1;
            // Minus one is also the default, so Error alone tells an unknown name from a switch
            // that wasn't given.
            if (options.Error.empty() && options.Language < 0)
                options.Error = "--language knows chinese and english, not \"" + text + "\".";
        } else if (name == "--server") {
            const std::string text = value();
            const auto address = Engine::Url::Parse(text);
            // Keeps host and port alone; another scheme, even wss, is refused.
            if (address && address->Scheme == "ws")
                options.Server = address->Host + ":" + std::to_string(address->Port);
            else if (options.Error.empty())
                options.Error = "--server needs an address like ws://10.0.0.1:9000, not \"" + text + "\".";
        } else if (name == "--frames" || name == "--skill") {
            int& number = name == "--skill" ? options.Skill : options.Frames;
            const std::string text = value();
            const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
            // The whole text has to be the number: 12x stops at the x and is refused. So is 0,
            // which for Frames would mean no limit.
            if (options.Error.empty() && (error != std::errc() || end != text.data() + text.size() || number < 1))
                options.Error = name + " needs a number above 0, not \"" + text + "\".";
        } else {
            options.Error = "Unknown switch " + name + "; --help lists them.";
        }
        if (!options.Error.empty()) break;
    }
    return options;
}

}  // namespace Bootstrap
