#pragma once

#include "engine/Jobs/Jobs.h"

// So many workers while it lives, among whom even the shortest job is shared out.
class Workers {
public:
    explicit Workers(int count) {
        Engine::Jobs::SetWorkers(count);
        Engine::Jobs::SetLeastShared({});
    }
    ~Workers() {
        Engine::Jobs::SetWorkers(m_usual);
        Engine::Jobs::SetLeastShared(Engine::Jobs::UsualLeastShared);
    }
    Workers(const Workers&) = delete;

private:
    const int m_usual = Engine::Jobs::Workers();
};
