#pragma once

#include "engine/UI/Text.h"
#include "game/Basics/Settings/DataManagers.h"

namespace Varnok {

// Shows a tip, by default in the text of its own object, and another one every few seconds. The tips come from a table,
// the heavier ones more often.
class ProgressPrompt : public Engine::Component {
public:
    void Awake() override;
    void OnEnable() override { Update(); }  // not a frame later
    void Update() override;
    void ReleaseReferences() override { m_Text = nullptr; }

    float m_Period = 5;  // seconds; 0 is every frame, and below that none comes
    std::string m_Filename;
    Engine::Ref<Engine::Text> m_Text;
    ENGINE_RECORD(ProgressPrompt, m_Period, m_Filename, m_Text)

private:
    class DataManager : public DataContentBase {
    public:
        explicit DataManager(const std::string& filename) : m_filename(filename) {}

    private:
        std::string DataFilename() const override { return m_filename; }
        const std::string m_filename;
    };
    std::unique_ptr<DataManager> m_Manager;
    double m_next = 0;
};

}  // namespace Varnok
