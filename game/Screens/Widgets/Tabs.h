#pragma once

#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// Pages of a screen, of which one shows, or kinds of which a list shows one.
//
//     Tabs m_tabs{this, {{"m_Day", "m_DayChosen", "m_DayPage"}, {"m_Week", "m_WeekChosen", "m_WeekPage"}}};
//     m_tabs.Begin([this](size_t chosen) { ShowTasks(chosen); });  // in OnInit; shows the first one
class Tabs {
public:
    struct Nodes {
        std::string Button, Mark = {}, Page = {};  // as far as it has them
    };
    Tabs(UIFormBase* form, const std::vector<Nodes>& pages) {
        for (const Nodes& nodes : pages) m_pages.push_back(std::make_unique<Page>(form, nodes));
    }

    void Begin(std::function<void(size_t)> chosen, size_t first = 0) {
        m_action = std::move(chosen);
        for (size_t i = 0; i < m_pages.size(); ++i) UIFormBase::AddClick(m_pages[i]->Button, [this, i] { Choose(i); });
        Choose(first);
    }
    void Choose(size_t chosen) {
        m_chosen = chosen;
        for (size_t i = 0; i < m_pages.size(); ++i)
            for (const auto& node : m_pages[i]->Shown) UIFormBase::SetShow(*node, i == chosen);
        if (m_action) m_action(chosen);
    }
    size_t Chosen() const { return m_chosen; }
    Engine::Ref<Engine::Button> Button(size_t page) const { return m_pages.at(page)->Button; }

private:
    struct Page {
        Page(UIFormBase* form, const Nodes& nodes) : Button(form, nodes.Button) {
            for (const std::string& node : {nodes.Mark, nodes.Page})
                if (!node.empty()) Shown.push_back(std::make_unique<Engine::Bound<Engine::SceneObject>>(form, node));
        }
        Engine::Bound<Engine::Button> Button;
        std::vector<std::unique_ptr<Engine::Bound<Engine::SceneObject>>> Shown;
    };
    std::vector<std::unique_ptr<Page>> m_pages;
    std::function<void(size_t)> m_action;
    size_t m_chosen = 0;
};

}  // namespace VK_UI
