#pragma once

#include <span>
#include <string>

namespace Bootstrap {

// What the command line asks for.
struct Options {
    bool Help = false;
    bool Headless = false;   // no window; drawing happens in memory, and only when a picture is asked for
    bool Silent = false;     // no sound output
    bool Verbose = false;    // everything that is logged shows
    bool Timing = false;     // tells at the end where the time went
    int Frames = 0;          // end after so many frames; 0 runs until the player quits
    std::string Screenshot;  // PNG of the last frame
    std::string Scene;       // start here instead of the first scene; a template's address shows that alone
    int Skill = 0;           // the one that the scene Skills begins with
    std::string Template;    // print a start for the template file of this form or list item
    std::string Publish;     // make an update of this project, for UpgradeExportUtils
    int Width = 1280, Height = 720;
    int Language = -1;   // as UISetting counts them; -1 leaves the player's choice
    std::string Server;  // "host:port" of the game's server; empty for the one inside the client
    std::string Error;   // why the command line was refused, one sentence

    static Options Parse(std::span<char* const> arguments);
    static const char* HelpText();
};

}  // namespace Bootstrap
