#pragma once
// In reserve: for a ground with many things that are looked for by place.

#include <array>
#include <functional>
#include <map>
#include <memory>
#include <vector>

#include "engine/Core/Math.h"

namespace Varnok {

// A rectangle of the ground, cut into four until all pieces are small enough. Its rectangle may have negative sizes: it
// then goes from its origin towards smaller numbers. The edges at the origin belong to it, the others don't.
class QuadNode {
public:
    enum QuadDirection { RightUp, LeftUp, LeftDown, RightDown };

    explicit QuadNode(const Engine::Rect& rect, QuadNode* parent = nullptr) : Rect(rect), Parent(parent) {}
    bool HasChildren() const { return Children[RightUp] != nullptr; }
    void FillChildren();
    bool Contains(float x, float y) const;
    Engine::Vector2 Centre() const { return Rect.Centre(); }

    int32_t ID = 0;  // of a piece, from 1
    Engine::Rect Rect;
    QuadNode* Parent;
    std::array<std::unique_ptr<QuadNode>, 4> Children;
};

// What is attached to a piece.
class IQuadObject {
public:
    virtual ~IQuadObject() = default;
    virtual void Initialize(const QuadNode& node) = 0;
    virtual void Exit() = 0;
    virtual bool Used() const = 0;
    virtual void UseOn() = 0;
    virtual void UseOff() = 0;
    virtual void Show() = 0;
    virtual void Hide() = 0;
    virtual void ValidShow() = 0;
    virtual void InvalidShow() = 0;
};

// Pieces of equal size, numbered from 1: by x, and those with the same x by the world's z. An unknown number does
// nothing and stands for the place zero.
class QuadTree {
public:
    ~QuadTree() { ClearObject(); }

    // As the framework's parameters say; it stays empty without them.
    void Initialize();
    void Clear();
    // Each layer cuts every piece into four. `rootY` is the largest z.
    void FillQuadTree(float rootX, float rootY, float rootWidth, float rootHeight, int32_t layer);

    int32_t Query(Engine::Vector3 position) const;  // 0 outside
    bool Contains(Engine::Vector3 position) const { return Query(position) != 0; }
    bool Contains(int32_t id, Engine::Vector3 position) const;
    Engine::Vector3 GetCenter(int32_t id) const;
    Engine::Vector3 GetRandomPos(int32_t id) const;
    const std::vector<QuadNode*>& LeafNodes() const { return m_SortNodes; }

    // A new T for each piece, in place of the old objects.
    template <class T>
    void FillQuadObject() {
        if (m_SortNodes.empty()) return;
        ClearObject();
        for (const QuadNode* node : m_SortNodes) (m_Objects[node->ID] = std::make_unique<T>())->Initialize(*node);
    }
    void ClearObject();
    void ShowQuadObject(int32_t id);  // unless it is in use
    void HideQuadObject(int32_t id);
    void UseQuadObject(int32_t id, bool used);
    void TagQuadObject(int32_t id, bool valid);

private:
    void FillQuadNode(QuadNode& node, int32_t layer);
    const QuadNode* Leaf(int32_t id) const;
    void With(int32_t id, const std::function<void(IQuadObject&)>& call);

    std::unique_ptr<QuadNode> m_Root;
    std::vector<QuadNode*> m_SortNodes;  // the pieces, by number
    std::map<int32_t, std::unique_ptr<IQuadObject>> m_Objects;
};

}  // namespace Varnok
