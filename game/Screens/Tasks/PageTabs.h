/*
 * Lets a form speak of its tabs by value while the widget below counts them by index. The rows
 * given at construction are the one mapping: a click turns index into value, while Show and the
 * first choice turn value into index. Begin wires the clicks, and ShowDots asks its callback about
 * each row.
 */
#pragma once

#include "game/Screens/Widgets/Tabs.h"

namespace VK_UI {

// Tabs that stand for values, with a red dot each: the nodes m_Choose and m_Red below them.
//
//     PageTabs<ETaskType> m_Pages{this, {{ETaskType::eDailyTask, "m_DailyTask"}, {ETaskType::eWeekTask,
//     "m_WeekTask"}}};
//
//     m_Pages.Begin([this](ETaskType page) { Show(page); }, ETaskType::eDailyTask);
//     m_Pages.ShowDots([](ETaskType page) { return Waits(page); });
template <class Page>
class PageTabs {
public:
    struct Row {
        Page Shows;
        std::string Node;
    };
    // m_tabs is built from m_rows, not from the emptied parameter, so m_rows has to stay declared
    // before m_tabs.
    PageTabs(UIFormBase* form, std::vector<Row> rows) : m_rows(std::move(rows)), m_tabs(form, NodesOf(m_rows)) {
        for (const Row& row : m_rows)
            m_dots.push_back(std::make_unique<Engine::Bound<Engine::SceneObject>>(form, row.Node + "/m_Red"));
    }

    void Begin(std::function<void(Page)> chosen, Page first) {
        // The callback reads m_rows through this, so the object has to stay where it is after
        // Begin.
        m_tabs.Begin([this, chosen = std::move(chosen)](size_t tab) { chosen(m_rows[tab].Shows); }, IndexOf(first));
    }
    Page Chosen() const { return m_rows[m_tabs.Chosen()].Shows; }
    void Show(Page page, bool show) { UIFormBase::SetShow(m_tabs.Button(IndexOf(page)), show); }
    void ShowDots(const std::function<bool(Page)>& waits) {
        for (size_t i = 0; i < m_rows.size(); ++i) UIFormBase::SetShow(*m_dots[i], waits(m_rows[i].Shows));
    }

private:
    static std::vector<Tabs::Nodes> NodesOf(const std::vector<Row>& rows) {
        std::vector<Tabs::Nodes> nodes;
        for (const Row& row : rows) nodes.push_back({row.Node, row.Node + "/m_Choose"});
        return nodes;
    }
    // A page without a row gives m_rows.size(), one past the last tab, so callers pass listed
    // pages.
    size_t IndexOf(Page page) const {
        return static_cast<size_t>(std::ranges::find(m_rows, page, &Row::Shows) - m_rows.begin());
    }

    const std::vector<Row> m_rows;
    Tabs m_tabs;
    std::vector<std::unique_ptr<Engine::Bound<Engine::SceneObject>>> m_dots;
};

}  // namespace VK_UI
