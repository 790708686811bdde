#pragma once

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

protected:
    BoundNode(View* view, std::string path);
    ~BoundNode() = default;
    [[noreturn]] void ThrowMissing() const;

private:
    friend class View;
    virtual bool Take(const Ref<SceneObject>& node) = 0;
    virtual bool Fits(const SceneObject& node) const = 0;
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
//     };
//     ENGINE_REGISTER(LoginForm, View);
//
// A path counts from the view's object and may leave out nodes on the way, so that a template can add panels around
// others. Without a template file the declarations make a template (DefaultTemplate.h).
class View : public Component {
public:
    // Finds all declared nodes. What is missing is reported with the view and its path; the rest is bound all the same.
    bool Bind();
    // What Bind would miss below another object; changes nothing that is bound.
    std::vector<std::string> FindMissing(const SceneObject& root) const;
    std::span<BoundNode* const> Declared() const { return m_declared; }

    // The first node to which a path leads; "." is the view's own object.
    static Ref<SceneObject> FindNode(const SceneObject& root, std::string_view path);

    void ReleaseReferences() override;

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

namespace Detail {
std::string NumberedPath(std::string_view path, int number);
}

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

}  // namespace Engine
