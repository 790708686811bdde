/*
 * Puts a tip from a table into a text and replaces it whenever the period has run out, measured in
 * real time.
 */
#include "game/World/Scenes/Progress/ProgressPrompt.h"

#include "engine/Core/Time.h"

namespace Varnok {

ENGINE_REGISTER(ProgressPrompt, Engine::Component);

void ProgressPrompt::Awake() {
    m_Manager = std::make_unique<DataManager>(m_Filename);
    m_Manager->InitInstance();
    // A text that is already set takes precedence.
    if (!m_Text) m_Text = Object().GetComponent<Engine::Text>();
}

void ProgressPrompt::Update() {
    if (!m_Text || m_Period < 0 || Engine::Time::Real() < m_next) return;
    m_next = Engine::Time::Real() + m_Period;
    m_Text->SetKey(m_Manager->GetContent());
}

}  // namespace Varnok
