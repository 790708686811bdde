#pragma once

#include "engine/Render/Text.h"
#include "engine/UI/Rectangle.h"

namespace Engine {

// Places the active children of its node; of several groups on one node the last counts. They hang on the upper left
// corner from then on and keep their own size unless a field says otherwise; free ones (Rectangle::SetFree) are left
// alone. It works once per frame, and only when something in it has changed; Rectangle::LayOut does it at once.
class LayoutGroup : public Widget {
public:
    void SetPadding(const Edges& padding) { SetAndArrange(m_padding, padding); }
    float Spacing() const { return m_spacing; }
    void SetSpacing(float spacing) { SetAndArrange(m_spacing, spacing); }
    // Where the children stand when they leave room.
    void SetAlign(Align horizontal, Align vertical) {
        SetAndArrange(m_horizontal, horizontal);
        SetAndArrange(m_vertical, vertical);
    }
    static const FieldTable& Fields();

protected:
    using Children = std::span<Rectangle* const>;
    // Gives them their sizes, as far as the group decides about them.
    virtual void SizeChildren(Children children, Vector2 room) = 0;
    // Places them; answers how much room they took.
    virtual Vector2 PlaceChildren(Children children, Vector2 room) = 0;

    // The distance from the upper left corner of the room to that of the child.
    void Put(Rectangle& child, Vector2 fromCorner) const;
    static float Shift(Align align, float room) {
        return align == Align::Start ? 0 : align == Align::Centre ? room / 2 : room;
    }

    Edges m_padding;
    float m_spacing = 0;
    Align m_horizontal = Align::Start, m_vertical = Align::Start;

private:
    friend class Arranger;
    void Size(Children children);
    Vector2 Place(Children children);
};

// One after the other. Children that grow (Rectangle::SetGrow) share what room is left along the way; with Stretch all
// of them fill the group across.
class LineLayout : public LayoutGroup {
public:
    void SetStretch(bool stretch) { SetAndArrange(m_stretch, stretch); }
    static const FieldTable& Fields();

protected:
    explicit LineLayout(int axis) : m_axis(axis) {}
    void SizeChildren(Children children, Vector2 room) override;
    Vector2 PlaceChildren(Children children, Vector2 room) override;

private:
    int m_axis;
    bool m_stretch = false;
};

class HorizontalLayout final : public LineLayout {
public:
    HorizontalLayout() : LineLayout(0) {}
};
class VerticalLayout final : public LineLayout {
public:
    VerticalLayout() : LineLayout(1) {}
};

// Equal cells, row after row. With Stretch, the rows share the height of the group.
class GridLayout final : public LayoutGroup {
public:
    int Columns() const { return m_columns; }
    void SetColumns(int columns) { SetAndArrange(m_columns, columns); }  // 0: as many as fit
    Vector2 CellSize() const { return m_cellSize; }
    void SetCellSize(Vector2 size) { SetAndArrange(m_cellSize, size); }
    static const FieldTable& Fields();

protected:
    void SizeChildren(Children children, Vector2 room) override;
    Vector2 PlaceChildren(Children children, Vector2 room) override;

private:
    struct Cells {
        int Columns, Rows;
        Vector2 Size;
    };
    Cells Divide(Vector2 room, size_t children) const;
    Vector2 m_cellSize{100, 100};
    int m_columns = 0;
    bool m_stretch = false;
};

// Like the words of a text: as many to a line as fit. A child that grows has a line of its own.
class FlowLayout final : public LayoutGroup {
protected:
    void SizeChildren(Children children, Vector2 room) override;
    Vector2 PlaceChildren(Children children, Vector2 room) override;
};

// The node takes the size of what it holds: the children of its layout group, its text, or its picture.
class ContentSize final : public Widget {
public:
    void SetAxes(bool width, bool height) {
        SetAndArrange(m_width, width);
        SetAndArrange(m_height, height);
    }
    // A text is broken into lines there; 0 is no limit.
    void SetMaxWidth(float width) { SetAndArrange(m_maxWidth, width); }
    static const FieldTable& Fields();

private:
    friend class Arranger;
    void Apply(Rectangle& node, const std::optional<Vector2>& children) const;
    bool m_width = false, m_height = true;
    float m_maxWidth = 0;
    Vector2 m_least{0, 0};
};

}  // namespace Engine
