#pragma once

#include <optional>
#include <string>

// Texts and bytes from all the places where assets lie. What isn't there is an empty text, or none; nothing is logged.
namespace Varnok::FileUtils {

// What comes with the game, by its path without extension: "Config/SystemSwitch". Any thread may ask.
std::string LoadResourceText(const std::string& path);
std::optional<std::string> LoadResourceBytes(const std::string& path);

// By address.
std::string LoadAddressText(const std::string& address);
std::optional<std::string> LoadAddressBytes(const std::string& address);

// Files below the folder of loose resources, SystemConfig::BundleResFolder.
std::string LoadText(const std::string& name);
std::optional<std::string> LoadBytes(const std::string& name);

// The data files of the game: loose resources in release mode when there is such a file, else what comes with it.
std::string LoadModeText(const std::string& path);

// Out of a bundle of the older loader, by file name.
std::string LoadBundleText(const std::string& name);
std::optional<std::string> LoadBundleBytes(const std::string& name);

std::string GetStreamPath(const std::string& name);

}  // namespace Varnok::FileUtils
