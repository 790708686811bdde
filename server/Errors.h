#pragma once

#include <cstdint>

namespace Server {

// What the server refuses with. The client's error table has a text for each.
enum ErrorId : uint32_t {
    NotAnswered = 1,  // the server doesn't know this request yet
    DamagedRequest,
    NotLoggedIn,
    WrongPassword,
    NameTaken,
    RoleExists,
};

}  // namespace Server
