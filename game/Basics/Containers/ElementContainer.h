#pragma once
// In reserve: for managers that go through their elements while these change.

#include <cstdint>
#include <functional>
#include <vector>

namespace Varnok {

template <class Element>
class IElementContainer {
public:
    virtual ~IElementContainer() = default;
    virtual void Clear() = 0;
    virtual void ForEach(const std::function<void(const Element&)>& func) = 0;
    virtual void AddElement(Element element) = 0;
    // Element() where there is none.
    virtual Element GetElementByID(int32_t elementID) const = 0;
    virtual Element GetElementByIndex(int32_t index) const = 0;
};

// Knows no ids.
template <class Element>
class ListElementContainer : public IElementContainer<Element> {
public:
    void Clear() final { m_Elements.clear(); }
    // Also those that are added meanwhile.
    void ForEach(const std::function<void(const Element&)>& func) final {
        if (!func) return;
        for (size_t i = 0; i < m_Elements.size(); ++i) {
            const Element element = m_Elements[i];  // the list may grow meanwhile
            func(element);
        }
    }
    void AddElement(Element element) final { m_Elements.push_back(std::move(element)); }
    Element GetElementByID(int32_t) const final { return Element(); }
    Element GetElementByIndex(int32_t index) const final {
        return index >= 0 && static_cast<size_t>(index) < m_Elements.size() ? m_Elements[index] : Element();
    }

protected:
    std::vector<Element> m_Elements;
};

}  // namespace Varnok
