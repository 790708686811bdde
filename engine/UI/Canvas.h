#pragma once

#include "engine/Core/Delegate.h"
#include "engine/Render/Painter.h"
#include "engine/UI/Graphic.h"

namespace Engine {

// Shows the nodes below it. One that lies on the screen is scaled with the window and answers the pointer; one that
// lies in the world is placed like any object and seen through a camera. A canvas within a canvas is a plain node.
//
// It keeps what it draws: a frame in which nothing has changed costs nothing, and where something has, only the nodes
// around it are gone through again.
class Canvas final : public Widget {
public:
    ENGINE_NESTED_ENUM(Space, uint8_t, Screen, World)

    Space RenderSpace() const { return m_space; }
    void SetRenderSpace(Space space);
    // Pixels for one unit of the layout.
    float ScaleFactor() const { return m_scale; }

    // All that run, in the order in which they are drawn: by Order, then by age.
    static std::vector<Canvas*> All(Space space);
    // The first on the screen, or null.
    static Canvas* OnScreen();
    int Order() const { return m_order; }
    void SetOrder(int order) { m_order = order; }

    // In pixels; canvases on the screen follow. The window of the game sets it.
    static Vector2 ScreenSize();
    static void SetScreenSize(Vector2 size);
    static Listeners<void()>& ScreenSizeChanged();

    // The frame loop calls this, after all updates.
    static void LayOutAll();
    // In the coordinates of the canvas, laid out and up to date.
    const DrawList& Items();
    void Draw(Painter& painter, const Camera* camera = nullptr);

    // What the pointer meets at a point of the screen, the topmost first. Only canvases on the screen count.
    static std::vector<Ref<Graphic>> Hits(Vector2 screenPoint);

    void OnEnable() override;
    void OnDisable() override;
    bool IsSingle() const override { return true; }
    static const FieldTable& Fields();

private:
    friend class Rectangle;
    struct Shown {
        Graphic* What;
        Placement2D Place;
        Rect Area, Clip;
        bool TakesHits;
    };
    struct Lists {
        std::vector<Shown> Graphics;
        DrawList Items;
    };
    // Where the nodes below one begin, in the lists of one pass.
    struct Begin {
        uint64_t Pass = 0;
        size_t Graphics = 0, Items = 0;
    };
    void Fit();
    void Refresh();
    void Collect(Rectangle& node, const Rectangle::Look& how, const Begin& before, const Begin& around);
    void CollectInside(Rectangle& node, Rectangle::Look how, const Begin& before, const Begin& begin);
    Placement2D ToScreen() const;

    Space m_space = Space::Screen;
    Vector2 m_layoutSize{1920, 1080};
    int m_order = 0;
    float m_scale = 1;
    bool m_changed = true;
    Begin m_begin;
    Lists m_lists, m_before;
};

// Between the screen and the nodes. Screen points are pixels from the lower left; the camera is that through which a
// canvas in the world is seen, and null for one on the screen. No answer: the point lies beside the canvas's plane, or
// the node is scaled to nothing.
std::optional<Vector3> ScreenToWorld(const Rectangle& node, Vector2 screenPoint, const Camera* camera = nullptr);
std::optional<Vector2> ScreenToLocal(const Rectangle& node, Vector2 screenPoint, const Camera* camera = nullptr);
bool Contains(const Rectangle& node, Vector2 screenPoint, const Camera* camera = nullptr);

}  // namespace Engine
