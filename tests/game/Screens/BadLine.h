#pragma once

#include <cstdint>
#include <memory>

// What a player on a slow phone or in a train meets: all that the game and its server say to each other passes through
// here. LINE=500,20 in the environment lets each answer come up to 500 milliseconds late, and pushes as well; 20 in
// 1000 requests are lost with the connection, on their way there or back. From any thread.
class BadLine {
public:
    BadLine();
    ~BadLine();

    // Where the game finds the server.
    uint16_t Port() const;
    // To the server's port. 0 cuts all connections, and nobody gets through.
    void LeadTo(uint16_t server);
    // Nothing breaks, but whatever is sent waits, in order, until the next LeadTo.
    void Stall();
    // The next request is carried out, and the connection lost before anything comes back.
    void LoseAnswer();
    // Whether LINE has cut a connection so far.
    bool HasFailed() const;

private:
    class Host;
    const std::unique_ptr<Host> m_host;
};
