#pragma once

#include <atomic>
#include <cstdint>
#include <functional>

// What a player on a slow phone or in a train meets, for Server::GameServer::Options::LoseReply: the connection is cut
// once instead of answering the request `next`. LINE=500,20 in the environment also lets each answer come up to 500
// milliseconds late, and loses 20 in 1000. Everybody on the server has the same line, but a SecondPlayer doesn't
// connect again.
std::function<bool(uint16_t requestId)> BadLine(std::atomic<int>& next);
