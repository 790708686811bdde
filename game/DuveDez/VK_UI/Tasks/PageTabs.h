/*
 * Keeps a row of tabs of which one is chosen, and joins their buttons, marks and dots to the nodes
 * of a form. A press and a call of Choose take the same path: the page is stored, the marks are
 * redrawn, then the listener runs, so it can already read Chosen.
 */
#pragma once

#include "game/DuveDez/VK_UI/UIFormBase.h"

namespace VK_UI {

// The pages of a screen, with their ways, marks and dots: nodes m_Choose and m_Red of each tab.
//
//     PageTabs<ETaskType> m_Pages{this, {{ETaskType::eDailyTask, "m_DailyTask"}, {ETaskType::eWeekTask, "m_WeekTask"}}};
//
//     m_Pages.Listen([this](ETaskType) { ShowPage(); });
//     m_Pages.Choose(ETaskType::eDailyTask);  // as a press does
template <class Page>
class PageTabs {
public:
    struct Row {
        Page Shows;
        std::string Node;
    };
    PageTabs(UIFormBase* form, std::initializer_list<Row> rows) {
        for (const Row& row : rows) m_tabs.push_back(std::make_unique<Tab>(form, row));
    }

    Page Chosen() const { return m_chosen; }
    void Listen(std::function<void(Page)> open) {
        m_open = std::move(open);
        // The handlers keep this, so the object must not move or die before the buttons.
        for (const auto& tab : m_tabs) UIFormBase::AddClick(tab->Way, [this, page = tab->Shows] { Choose(page); });
    }
    void Choose(Page page) {
        // No mark is set before the first Choose. Choosing the same page again calls the listener
        // again.
        m_chosen = page;
        for (const auto& tab : m_tabs) UIFormBase::SetShow(tab->Mark, tab->Shows == page);
        if (m_open) m_open(page);
    }
    // Hides the button only; a hidden page stays chosen.
    void Show(Page page, bool show) {
        for (const auto& tab : m_tabs)
            if (tab->Shows == page) UIFormBase::SetShow(tab->Way, show);
    }
    void ShowDots(const std::function<bool(Page)>& waits) {
        for (const auto& tab : m_tabs) UIFormBase::SetShow(tab->Dot, waits(tab->Shows));
    }

private:
    struct Tab {
        Tab(UIFormBase* form, const Row& row)
            : Shows(row.Shows), Way(form, row.Node), Mark(form, row.Node + "/m_Choose"), Dot(form, row.Node + "/m_Red") {}
        const Page Shows;
        Engine::Bound<Engine::Button> Way;
        Engine::Bound<Engine::SceneObject> Mark, Dot;
    };
    std::vector<std::unique_ptr<Tab>> m_tabs;
    std::function<void(Page)> m_open;
    Page m_chosen{};
};

}  // namespace VK_UI
