#pragma once

#include "engine/Input/Input.h"
#include "engine/Scene/SceneObject.h"

namespace Engine {

// Plays without a window: presses, drags and types like a player, through the same rules, and reads what is on the
// screen. Nodes are named by path, as View::FindNode understands it, from the roots of the loaded scenes. A path that
// leads nowhere throws std::runtime_error with the path.
class Driver {
public:
    Ref<SceneObject> Node(std::string_view path) const;
    bool Has(std::string_view path) const;
    // The middle of a node, in pixels.
    Vector2 PointOf(std::string_view path) const;

    void Press(Vector2 point);
    void Move(Vector2 point);
    void Release();
    bool IsFree(std::string_view path) const;  // a click would meet it
    // True when the node itself or something in it was met; false when it is covered, cut off or hidden. The click goes
    // to whatever lies there.
    bool Click(std::string_view path);
    void Click(Vector2 point);
    void Drag(Vector2 from, Vector2 to);
    void Turn(Vector2 point, float notches);  // the wheel
    // Into the focused text input.
    void Type(std::string_view text);
    void Type(Key key);

    std::string Text(std::string_view path) const;
    std::string Sprite(std::string_view path) const;  // its address
    float Fill(std::string_view path) const;
    bool IsActive(std::string_view path) const;  // with all its parents; false when there is none
    // All texts that show below a node, in the order of drawing.
    std::vector<std::string> Texts(std::string_view path) const;

private:
    template <class F>
    void Play(F&& input);
};

}  // namespace Engine
