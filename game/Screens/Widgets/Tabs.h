#pragma once

#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// Shows one of the pages of a screen; none hides them all. The one that the player sees stays until the new one is
// filled.
void TurnTo(const Engine::Ref<Engine::SceneObject>& page, std::vector<Engine::Ref<Engine::SceneObject>> pages);

// Pages of a screen, of which one shows, or kinds of which a list shows one.
//
//     Tabs m_tabs{this, {{"m_Day", "m_DayChosen", "m_DayPage"}, {"m_Week", "m_WeekChosen", "m_WeekPage"}}};
//     m_tabs.Begin([this](size_t chosen) { ShowTasks(chosen); });  // in OnInit; shows the first one
class Tabs {
public:
    struct Nodes {
        std::string Button, Mark = {}, Page = {}, Dot = {};  // as far as it has them
    };
    Tabs(UIFormBase* form, const std::vector<Nodes>& pages) {
        for (const Nodes& nodes : pages) m_pages.push_back(std::make_unique<Page>(form, nodes));
    }

    void Begin(Engine::Action<size_t> chosen, size_t first = 0) {
        Listen(std::move(chosen));
        Choose(first);
    }
    // The same for a screen that shows its first page later, or does so without `chosen`.
    void Listen(Engine::Action<size_t> chosen) {
        m_action = std::move(chosen);
        for (size_t i = 0; i < m_pages.size(); ++i) UIFormBase::AddClick(m_pages[i]->Button, [this, i] { Choose(i); });
    }
    void Choose(size_t chosen) {
        Mark(chosen);
        if (m_action) m_action(chosen);
    }
    void Mark(size_t chosen) {
        m_chosen = chosen;
        Engine::Ref<Engine::SceneObject> page;
        std::vector<Engine::Ref<Engine::SceneObject>> pages;
        for (size_t i = 0; i < m_pages.size(); ++i) {
            if (const auto& mark = m_pages[i]->Mark) UIFormBase::SetShow(*mark, i == chosen);
            if (!m_pages[i]->Content) continue;
            pages.push_back(*m_pages[i]->Content);
            if (i == chosen) page = pages.back();
        }
        TurnTo(page, std::move(pages));
    }
    size_t Chosen() const { return m_chosen; }
    Engine::Ref<Engine::Button> Button(size_t page) const { return m_pages.at(page)->Button; }
    void ShowDot(size_t page, bool waits) const {
        if (const auto& dot = m_pages.at(page)->Dot) UIFormBase::SetShow(*dot, waits);
    }

private:
    using Node = std::unique_ptr<Engine::Bound<Engine::SceneObject>>;
    struct Page {
        Page(UIFormBase* form, const Nodes& nodes) : Button(form, nodes.Button) {
            for (const auto& [node, path] :
                 {std::pair(&Mark, &nodes.Mark), std::pair(&Content, &nodes.Page), std::pair(&Dot, &nodes.Dot)})
                if (!path->empty()) *node = std::make_unique<Node::element_type>(form, *path);
        }
        Engine::Bound<Engine::Button> Button;
        Node Mark, Content, Dot;
    };
    std::vector<std::unique_ptr<Page>> m_pages;
    Engine::Action<size_t> m_action;
    size_t m_chosen = 0;
};

// Tabs that stand for values. Where a row names no mark, the nodes m_Choose and m_Red below the button are mark and
// dot.
//
//     PageTabs<ETaskType> m_Pages{this, {{ETaskType::eDailyTask, "m_DailyTask"}, ...}};
//
//     m_Pages.Begin([this](ETaskType page) { Show(page); }, ETaskType::eDailyTask);
//     m_Pages.ShowDots([](ETaskType page) { return Waits(page); });
template <class Key>
class PageTabs {
public:
    struct Row {
        Key Shows;
        Tabs::Nodes Nodes;
    };
    PageTabs(UIFormBase* form, const std::vector<Row>& rows) : m_tabs(form, NodesOf(rows)) {
        for (const Row& row : rows) m_keys.push_back(row.Shows);
    }

    void Begin(Engine::Action<Key> chosen, Key first) {
        Listen(std::move(chosen));
        m_tabs.Choose(IndexOf(first));
    }
    void Listen(Engine::Action<Key> chosen) {
        m_tabs.Listen([this, chosen = std::move(chosen)](size_t tab) { chosen(m_keys[tab]); });
    }
    void Choose(Key page) { m_tabs.Choose(IndexOf(page)); }
    void Mark(Key page) { m_tabs.Mark(IndexOf(page)); }
    Key Chosen() const { return m_keys[m_tabs.Chosen()]; }
    void Show(Key page, bool show) { UIFormBase::SetShow(m_tabs.Button(IndexOf(page)), show); }
    void ShowDot(Key page, bool waits) { m_tabs.ShowDot(IndexOf(page), waits); }
    void ShowDots(const std::function<bool(Key)>& waits) {
        for (size_t i = 0; i < m_keys.size(); ++i) m_tabs.ShowDot(i, waits(m_keys[i]));
    }

private:
    static std::vector<Tabs::Nodes> NodesOf(const std::vector<Row>& rows) {
        std::vector<Tabs::Nodes> all;
        for (const auto& [key, nodes] : rows) {
            const bool isPlain = nodes.Mark.empty();
            all.push_back(
                isPlain ? Tabs::Nodes{nodes.Button, nodes.Button + "/m_Choose", nodes.Page, nodes.Button + "/m_Red"}
                        : nodes);
        }
        return all;
    }
    size_t IndexOf(Key page) const { return static_cast<size_t>(std::ranges::find(m_keys, page) - m_keys.begin()); }

    std::vector<Key> m_keys;
    Tabs m_tabs;
};

}  // namespace VK_UI
