#pragma once

#include <string>

// The folder of the sources.
std::string ProjectRoot();
