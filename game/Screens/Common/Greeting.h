#pragma once

namespace VK_UI {

// What greets the player in the hub, one after the other, while nothing else lies over it. A feature says in a file of
// its own when it has something: its function opens that and answers true.
//
//     const Greeting s_sign([] { return SignPage::Waits() && ... });
class Greeting {
public:
    explicit Greeting(bool (*greet)());
    static void Next();
    static inline bool AreOn = true;  // tests press what lies below
};

}  // namespace VK_UI
