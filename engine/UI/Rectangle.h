#pragma once

#include <array>

#include "engine/Render/Placement2D.h"
#include "engine/Scene/SceneObject.h"

namespace Engine {

class Canvas;
class Graphic;
class CanvasGroup;
class ClipArea;
class LayoutGroup;
class ContentSize;

// Distances from the edges of a rectangle. In data: one number for all, "sides, top and bottom", or
// "left, top, right, bottom".
struct Edges {
    float Left = 0, Top = 0, Right = 0, Bottom = 0;
    bool operator==(const Edges&) const = default;
};
bool FromText(std::string_view text, Edges& edges);

// Makes a scene object a node of a canvas: a rectangle that hangs on that of its parent. x points right and y up.
//
// The anchors are two points of the parent, from 0 (left, bottom) to 1 (right, top). Where they coincide, the node has
// a size of its own; where they lie apart, it stretches with the parent. Size and place are always up to date. Setting
// what is set already costs nothing.
//
// Whatever is put below a node becomes one too.
class Rectangle final : public Component {
public:
    // Null when the object is no node. Fast.
    static Rectangle* Of(const SceneObject& object);

    Vector2 AnchorMin() const { return m_anchorMin; }
    Vector2 AnchorMax() const { return m_anchorMax; }
    void SetAnchors(Vector2 min, Vector2 max);
    // The point of the node that is placed, and about which it turns and grows.
    Vector2 Pivot() const { return m_pivot; }
    void SetPivot(Vector2 pivot);
    // From the anchors to the pivot.
    Vector2 AnchoredPosition() const { return m_anchoredPosition; }
    void SetAnchoredPosition(Vector2 position);
    void SetAnchoredX(float x) { SetAnchoredPosition({x, m_anchoredPosition.y}); }
    void SetAnchoredY(float y) { SetAnchoredPosition({m_anchoredPosition.x, y}); }
    // What the node is larger than the rectangle between its anchors.
    Vector2 SizeDelta() const { return m_sizeDelta; }
    void SetSizeDelta(Vector2 delta);

    Vector2 Size() const;
    // Whatever the anchors are.
    void SetSize(Vector2 size);
    void SetWidth(float width) { SetSize({width, Size().y}); }
    void SetHeight(float height) { SetSize({Size().x, height}); }
    // In the node's own coordinates, whose origin is the pivot.
    Rect Area() const;
    // Stretches with the parent, at these distances from its edges.
    void Fill(const Edges& margin = {});
    // From the upper left corner of the parent, to the right and down, to that of this node.
    Vector2 Corner() const;
    void SetCorner(Vector2 corner);
    // From the lower left one clockwise.
    std::array<Vector3, 4> WorldCorners() const;

    // Layout groups give what room is left to their growing children, by these shares.
    float Grow() const { return m_grow; }
    void SetGrow(float share);
    // A free node isn't moved by a layout group around it.
    bool IsFree() const { return m_free; }
    void SetFree(bool free);
    // A node that isn't drawn keeps its place in layouts; nothing in it is drawn or met by the pointer.
    void SetDrawn(bool drawn);

    // Arranges everything below the node now instead of at the end of the frame.
    void LayOut();

    bool IsSingle() const override { return true; }
    void AddRequired(SceneObject&) override;
    void Awake() override;
    void OnEnable() override { Rearrange(); }
    void OnDisable() override { Rearrange(); }
    void OnPlacementSet() override;
    void OnChildrenChanged() override;
    static const FieldTable& Fields();

    // For the widgets: something that shows has changed.
    void Redraw() { Mark(false); }
    // And layout groups have to look at it.
    void Rearrange() { Mark(true); }

private:
    friend class Canvas;
    friend class Widget;
    friend class Arranger;
    friend class ContentSize;
    Rectangle* Up() const;
    Vector2 AnchorPoint() const;  // in the parent's coordinates
    void Place();
    void Mark(bool layout);

    Vector2 m_anchorMin{0.5f, 0.5f}, m_anchorMax{0.5f, 0.5f}, m_pivot{0.5f, 0.5f};
    Vector2 m_anchoredPosition{0, 0}, m_sizeDelta{100, 100};
    float m_grow = 0;
    bool m_free = false, m_drawn = true;

    bool m_placed = false, m_placing = false;
    bool m_layoutDue = true;
    Vector2 m_size{0, 0}, m_position{0, 0};

    // How the canvas showed this node and everything below it, and where that stands in its lists. It stays until
    // something in there changes, or the node is shown in another way.
    struct Look {
        Placement2D Place;
        Rect Clip;
        float Alpha = 0;
        bool TakesHits = false;
        bool operator==(const Look&) const = default;
    };
    struct {
        Look How;
        bool HasChanged = true;
        uint64_t Pass = 0, PassAround = 0;  // when this node was gone through, and the one around it
        size_t Graphics = 0, Items = 0;     // from the beginning of the node around it
        size_t GraphicCount = 0, ItemCount = 0;
    } m_shown;

    // What runs on this node; they join and leave by themselves.
    Canvas* m_canvas = nullptr;
    std::vector<Graphic*> m_graphics;
    CanvasGroup* m_group = nullptr;
    ClipArea* m_clip = nullptr;
    LayoutGroup* m_layout = nullptr;
    ContentSize* m_contentSize = nullptr;
};

// Base of the components that a canvas shows or arranges. Adding one makes the object a node.
class Widget : public Component {
public:
    Rectangle& Node() const;

    void AddRequired(SceneObject& object) override { object.GetOrAddComponent<Rectangle>(); }
    // Overrides call these.
    void OnEnable() override { Join(true); }
    void OnDisable() override { Join(false); }

protected:
    void Redraw() const {
        if (IsRunning()) Node().Redraw();
    }
    void Rearrange() const {
        if (IsRunning()) Node().Rearrange();
    }
    // Set a value that shows, or one that also matters to layouts; nothing happens when it is equal.
    template <class T>
    bool Set(T& stored, const std::type_identity_t<T>& value) {
        if (stored == value) return false;
        stored = value;
        Redraw();
        return true;
    }
    template <class T>
    bool SetAndArrange(T& stored, const std::type_identity_t<T>& value) {
        if (stored == value) return false;
        stored = value;
        Rearrange();
        return true;
    }

private:
    void Join(bool running);
};

// Names a private member as a stored field: StoredField<&Image::m_colour>("Colour").
template <auto Member>
Field StoredField(std::string_view name) {
    return []<class Self, class T>(T Self::*, std::string_view n) { return Detail::MakeField<Self, Member>(n); }(Member,
                                                                                                                 name);
}
template <class Self, class Base>
FieldTable StoredFields(std::vector<Field> own) {
    return FieldTable(std::move(own), &Base::Fields(), Detail::BaseOffset<Self, Base>());
}

}  // namespace Engine
