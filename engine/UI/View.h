#pragma once

#include "engine/Core/Enum.h"
#include "engine/Scene/SceneObject.h"

namespace Engine {

class View;

// A node that a view has declared.
class BoundNode {
public:
    BoundNode(const BoundNode&) = delete;
    const std::string& Path() const { return m_path; }
    // The class of the component; null for a plain node.
    virtual const ClassInfo* Kind() const = 0;
    // The class of the view that a Panel puts there; null for everything else.
    virtual const ClassInfo* PanelKind() const { return nullptr; }

protected:
    BoundNode(View* view, std::string path);
    ~BoundNode() = default;
    [[noreturn]] void ThrowMissing() const;

private:
    friend class View;
    virtual bool Take(const Ref<SceneObject>& node) = 0;
    virtual bool Fits(const SceneObject& node) const = 0;
    virtual View* PanelView() const { return nullptr; }
    const View* m_view;
    std::string m_path;
};

// Base of forms and list items: a component that declares the nodes it works with, one line each.
//
//     class LoginForm : public View {
//         Bound<Button> m_Continue{this, "m_Continue"};
//         Bound<Text> m_Name{this, "Account/m_Name"};
//         Bound<SceneObject> m_List{this, "m_List"};
//         BoundList<Text> m_Prices{this, "m_Price{0}", 1, 3};  // m_Prices[2] is the node m_Price2
//         BoundEnum<Image, Rank> m_Signs{this, "m_Sign{0}"};   // m_Signs[Rank::SSR] is the node m_SignSSR
//         Panel<BagPanel> m_Bag{this, "m_Bag"};                // a view of its own on a node of this one
//     };
//     ENGINE_REGISTER(LoginForm, View);
//
// A path counts from the view's object and may leave out nodes on the way, so that a template can add panels around
// others. Without a template file the declarations make a template (DefaultTemplate.h).
class View : public Component {
public:
    // Finds all declared nodes, then starts the panels on them. What is missing is reported with the view and its path;
    // the rest is bound all the same.
    bool Bind();
    // What Bind would miss below another object; changes nothing that is bound.
    std::vector<std::string> FindMissing(const SceneObject& root) const;
    std::span<BoundNode* const> Declared() const { return m_declared; }

    // The first node to which a path leads; "." is the view's own object.
    static Ref<SceneObject> FindNode(const SceneObject& root, std::string_view path);

    void ReleaseReferences() override;

protected:
    // On a view that another one has declared as its panel, once the other one's nodes are bound.
    virtual void StartPanel(View& /*owner*/) { Bind(); }

private:
    friend class BoundNode;
    std::vector<BoundNode*> m_declared;
};

// A node, or its component of class T. Like a Ref, but a call through one that was never found names view and path.
template <class T>
class Bound final : public BoundNode {
public:
    Bound(View* view, std::string path) : BoundNode(view, std::move(path)) {}

    explicit operator bool() const { return static_cast<bool>(m_target); }
    operator const Ref<T>&() const { return m_target; }
    const Ref<T>& Get() const { return m_target; }
    T* operator->() const { return &**this; }
    T& operator*() const {
        if (!m_target.Get()) ThrowMissing();
        return *m_target;
    }
    const ClassInfo* Kind() const override {
        return std::is_same_v<T, SceneObject> ? nullptr : Classes::Find(typeid(T));
    }

private:
    bool Fits(const SceneObject& node) const override {
        if constexpr (std::is_same_v<T, SceneObject>)
            return true;
        else
            return static_cast<bool>(node.GetComponent<T>());
    }
    bool Take(const Ref<SceneObject>& node) override {
        if constexpr (std::is_same_v<T, SceneObject>)
            m_target = node;
        else
            m_target = node ? node->GetComponent<T>() : Ref<T>();
        return static_cast<bool>(m_target);
    }
    Ref<T> m_target;
};

// A view of its own on a node of this one: Bind adds it there and starts it. Its declarations count from that node, and
// belong to the template and its check as this view's own do.
template <class T>
class Panel final : public BoundNode {
public:
    Panel(View* view, std::string path) : BoundNode(view, std::move(path)) {}

    explicit operator bool() const { return static_cast<bool>(m_panel); }
    operator const Ref<T>&() const { return m_panel; }
    const Ref<T>& Get() const { return m_panel; }
    T* operator->() const {
        if (!m_panel.Get()) ThrowMissing();
        return m_panel.Get();
    }
    const ClassInfo* Kind() const override { return nullptr; }
    const ClassInfo* PanelKind() const override { return Classes::Find(typeid(T)); }

private:
    bool Fits(const SceneObject&) const override { return true; }
    bool Take(const Ref<SceneObject>& node) override {
        m_panel = node ? node->GetOrAddComponent<T>() : Ref<T>();
        return static_cast<bool>(m_panel);
    }
    View* PanelView() const override { return m_panel.Get(); }
    Ref<T> m_panel;
};

namespace Detail {
std::string NumberedPath(std::string_view path, int number);
std::string NamedPath(std::string_view path, std::string_view name);
}  // namespace Detail

// Nodes that differ by a number; {0} stands for it in the path, {0:D2} for one with two digits.
template <class T>
class BoundList {
public:
    BoundList(View* view, std::string_view path, int first, int last) : m_first(first) {
        for (int number = first; number <= last; ++number)
            m_nodes.push_back(std::make_unique<Bound<T>>(view, Detail::NumberedPath(path, number)));
    }
    // By the number in its name.
    const Bound<T>& operator[](int number) const { return *m_nodes.at(static_cast<size_t>(number - m_first)); }
    int First() const { return m_first; }
    int Last() const { return m_first + static_cast<int>(m_nodes.size()) - 1; }

private:
    int m_first;
    std::vector<std::unique_ptr<Bound<T>>> m_nodes;
};

// Nodes named after the members of an enumeration; {0} stands for the name in the path.
template <class T, NamedEnum E>
class BoundEnum {
public:
    // All members but those left out.
    BoundEnum(View* view, std::string_view path, std::initializer_list<E> without = {}) {
        for (const EnumNames::Entry& member : EnumNamesOf(E()).Entries()) {
            const E value = static_cast<E>(member.Value);
            if (std::find(without.begin(), without.end(), value) == without.end())
                m_nodes.emplace(value, std::make_unique<Bound<T>>(view, Detail::NamedPath(path, member.Name)));
        }
    }
    const Bound<T>& operator[](E member) const { return *m_nodes.at(member); }
    bool Has(E member) const { return m_nodes.contains(member); }
    // By member, in the order of their values.
    auto begin() const { return m_nodes.begin(); }
    auto end() const { return m_nodes.end(); }

private:
    std::map<E, std::unique_ptr<Bound<T>>> m_nodes;
};

}  // namespace Engine
