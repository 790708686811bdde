#pragma once

#include "engine/UI/Graphic.h"
#include "engine/UI/HitShape.h"

namespace Engine {

// Makes its whole node dark but for a hole around another node, and only there the pointer gets through, unless that is
// forbidden. While there is nothing to see in the hole, the mask isn't there either: nobody is locked in.
class HollowOutMask final : public Graphic, public HitShape {
public:
    void PointAt(Ref<Rectangle> target);
    const Ref<Rectangle>& Target() const { return m_target; }
    const Rect& Hole() const { return m_hole; }  // in the node's own coordinates; without an area when there is none

    void LateUpdate() override;
    void Draw(const DrawItem& base, DrawList& list) override;
    bool Meets(Vector2 point) const override { return m_hole.width > 0 && !(m_letsThrough && m_hole.Contains(point)); }
    static const FieldTable& Fields();

protected:
    Colour OwnColour() const override { return {0.02f, 0.027f, 0.047f, 0.72f}; }

private:
    Ref<Rectangle> m_target;
    float m_margin = 10;
    bool m_letsThrough = true;
    Rect m_hole;
};

}  // namespace Engine
