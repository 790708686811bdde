/*
 * Turns scripted gestures into input frames and reads the resulting state back out of the scene.
 * Every gesture ends up in Play, which fills a frame of the application's input and has Pointers
 * answer it before the call returns. The queries look up their node with Node and read a component
 * from it, so a path that leads nowhere throws there.
 */
#include "engine/UI/Driver.h"

#include "engine/App/Application.h"
#include "engine/Scene/Scene.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Pointer.h"
#include "engine/UI/Text.h"
#include "engine/UI/View.h"

namespace Engine {

// One call is one frame: the events of `play` are answered at once, and BeginFrame then starts a
// new frame for whoever reads the input next.
template <class F>
void Driver::Play(F&& play) {
    Input& input = Application::Player();
    input.BeginFrame();
    play(input);
    Pointers::Answer(input);
    input.BeginFrame();
}

// Searches the active scene before the permanent one. Below a root "UIRoot", the path
// "UIRoot/Shop/Buy" is looked up as "Shop/Buy", while "Shop/Buy" is looked up as it stands. The
// first active match wins; failing that, the first inactive one is returned.
Ref<SceneObject> Driver::Node(std::string_view path) const {
    Ref<SceneObject> sleeping;
    for (const Scene* scene : {&Scenes::Active(), &Scenes::Permanent()})
        for (const auto& root : scene->Roots()) {
            Ref<SceneObject> found;
            if (root->Name() == path)
                found = root;
            else if (path.starts_with(root->Name() + "/"))
                found = View::FindNode(*root, path.substr(root->Name().size() + 1));
            // Also reached when the root's name matched but the rest was not found, since a node
            // below may carry the same name as the root.
            if (!found) found = View::FindNode(*root, path);
            if (found && found->IsActive()) return found;
            if (!sleeping) sleeping = found;
        }
    if (!sleeping) throw std::runtime_error("there is no node " + std::string(path));
    return sleeping;
}

// Also true for an inactive node, because Node returns those too.
bool Driver::Has(std::string_view path) const {
    try {
        return static_cast<bool>(Node(path));
    } catch (const std::runtime_error&) {
        return false;
    }
}

Vector2 Driver::PointOf(std::string_view path) const {
    const Ref<SceneObject> node = Node(path);
    const Ref<Rectangle> rectangle = node->GetComponent<Rectangle>();
    if (!rectangle) throw std::runtime_error(std::string(path) + " is no node of a canvas");
    Canvas::Hits({0, 0});  // brings the layout up to date
    return Vector2(node->ToWorld(Vector3(rectangle->Area().Centre(), 0)));
}

void Driver::Press(Vector2 point) {
    Play([&](Input& input) {
        input.MovePointer(point);
        input.Press(PointerButton::Left);
    });
}
void Driver::Move(Vector2 point) {
    Play([&](Input& input) { input.MovePointer(point); });
}
void Driver::Release() {
    Play([](Input& input) { input.Release(PointerButton::Left); });
}

void Driver::Click(Vector2 point) {
    Press(point);
    Release();
}
// Only the middle of the node counts: when something else lies on top there, the node is not free
// even if its edges show.
bool Driver::IsFree(std::string_view path) const {
    const auto under = Pointers::Under(PointOf(path));
    return !under.empty() && under.front()->IsBelow(*Node(path));
}

// The answer is taken before the click, because the click may close or destroy the node. The click
// happens either way.
bool Driver::Click(std::string_view path) {
    const bool met = IsFree(path);
    Click(PointOf(path));
    return met;
}

// From x = 0 to x = 80 the pointer stops at 10, 20 and so on up to 80. The count starts at 1
// because Press is already at `from`, and the last step lands on `to`.
void Driver::Drag(Vector2 from, Vector2 to) {
    constexpr int Steps = 8;
    Press(from);
    for (int i = 1; i <= Steps; ++i) Move(from + (to - from) * (static_cast<float>(i) / Steps));
    Release();
}
void Driver::Turn(Vector2 point, float notches) {
    Play([&](Input& input) {
        input.MovePointer(point);
        input.Wheel = {0, notches};
    });
}

void Driver::Type(std::string_view text) {
    Play([&](Input& input) { input.Text = text; });
}
void Driver::Type(Key key) {
    Play([&](Input& input) { input.Keys.push_back(key); });
}

std::string Driver::Text(std::string_view path) const {
    // Engine::Text has to be written out, as inside this class the plain name means the method.
    const Ref<Engine::Text> text = Node(path)->GetComponentInChildren<Engine::Text>(true);
    if (!text) throw std::runtime_error(std::string(path) + " has no text");
    return text->GetText();
}
std::string Driver::Sprite(std::string_view path) const {
    const Ref<Image> image = Node(path)->GetComponentInChildren<Image>(true);
    if (!image) throw std::runtime_error(std::string(path) + " has no image");
    return image->SpriteAddress();
}
float Driver::Fill(std::string_view path) const {
    const Ref<Image> image = Node(path)->GetComponentInChildren<Image>(true);
    if (!image) throw std::runtime_error(std::string(path) + " has no image");
    return image->FillAmount();
}
bool Driver::IsActive(std::string_view path) const {
    // Has comes first because Node throws when there is no match.
    return Has(path) && Node(path)->IsActive();
}
std::vector<std::string> Driver::Texts(std::string_view path) const {
    std::vector<std::string> texts;
    for (const auto& text : Node(path)->GetComponentsInChildren<Engine::Text>())
        if (text->IsRunning() && !text->GetText().empty()) texts.push_back(text->GetText());
    return texts;
}

}  // namespace Engine
