#pragma once

#include <string>

#include "engine/Core/Task.h"

class AdvertisementConfig;

// The way to the service that shows adverts. The reward comes from the server.
class Example {
public:
    Example() = delete;
    // Loads and shows one. False when there is none, or when it wasn't watched to its end.
    static Engine::Task<bool> LookAD(const AdvertisementConfig& adConfig, std::string serverOrder);
};
