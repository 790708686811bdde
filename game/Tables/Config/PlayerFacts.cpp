/*
 * Both * and -> pass through this check before reaching the facts.
 */
#include "game/Tables/Config/PlayerFacts.h"

#include "engine/Core/Log.h"
#include "engine/Core/MainThread.h"

PlayerFacts& PlayerFactsOfMainThread::operator*() {
    ENGINE_EXPECT(Engine::MainThread::IsCurrent());
    return m_facts;
}
