/*
 * Opens an SDL window with an OpenGL ES context, or one that draws into memory alone, shows in it
 * what the painter holds and turns SDL's events into Input. What belongs to SDL sits in one inner
 * object; if that can't be made, the reason is kept as text and the methods that need it do
 * nothing or return a default. SDL counts from the upper left in desktop units and the engine from
 * the lower left in pixels, so positions are converted both ways. Window events also make the next
 * Show present the picture again.
 */
#include "engine/Render/Window.h"

#include <SDL.h>

#ifdef __SANITIZE_ADDRESS__
#include <dlfcn.h>
#include <link.h>
#endif

#include "engine/Core/Log.h"
#include "engine/Render/Graphics.h"
#include "engine/Render/Png.h"

namespace Engine {
namespace {

// Graphics drivers lose memory. tools/leaks.txt excuses them by name, which the leak checker knows only of libraries
// that are still loaded at the end.
void KeepLibrariesLoaded() {
#ifdef __SANITIZE_ADDRESS__
    // The names are gathered first, so that dlopen isn't called from inside the loader's own walk.
    std::vector<std::string> names;
    dl_iterate_phdr(
        [](dl_phdr_info* info, size_t, void* list) {
            static_cast<std::vector<std::string>*>(list)->emplace_back(info->dlpi_name);
            return 0;
        },
        &names);
    // RTLD_NOLOAD loads nothing new and RTLD_NODELETE pins what is there already, so the handles
    // aren't needed. The main program has an empty name and is passed over.
    for (const std::string& name : names)
        if (!name.empty()) dlopen(name.c_str(), RTLD_LAZY | RTLD_NOLOAD | RTLD_NODELETE);
#endif
}

}  // namespace

// Owns everything made through SDL. The handles stay null until they are made, so Close can clean
// up after a start that failed halfway.
struct Window::Back {
    SDL_Window* Handle = nullptr;
    SDL_GLContext Context = nullptr;
    std::unique_ptr<Graphics> Drawing;
    bool Offscreen = false;

    explicit Back(const Options& options) : Offscreen(options.Offscreen) {
        // The override makes the hint win over an environment variable. It is reset right after
        // the start, so it holds for this one alone.
        if (Offscreen) SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
        const int started = SDL_InitSubSystem(SDL_INIT_VIDEO);
        SDL_ResetHint(SDL_HINT_VIDEODRIVER);
        // The destructor doesn't run for an object whose constructor throws, so the cleaning up is
        // done by hand here.
        try {
            if (started != 0) Fail();
            // Where SDL finds no display it takes a driver that shows nothing; that must be asked for.
            const std::string_view driver = SDL_GetCurrentVideoDriver();
            // Naming a driver in the environment counts as asking for it.
            if (!Offscreen && !SDL_getenv("SDL_VIDEODRIVER") && (driver == "offscreen" || driver == "dummy"))
                throw std::runtime_error("there is no display");
            // These attributes shape the window as well as the context, so they must be set before
            // either is made.
            SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
            SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
            SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
            SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
            SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
            SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");  // or long texts come in pieces
            // Otherwise SDL would report each mouse click a second time as a finger.
            SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
            Handle =
                SDL_CreateWindow(options.Title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, options.Size.x,
                                 options.Size.y, SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
            if (!Handle) Fail();
            SDL_SetWindowMinimumSize(Handle, 640, 360);
            // This also makes the context current, which the swap interval and Graphics below
            // depend on.
            Context = SDL_GL_CreateContext(Handle);
            if (!Context) Fail();
            if (!Offscreen) SDL_GL_SetSwapInterval(1);
            if (SDL_IsTextInputActive()) SDL_StopTextInput();  // begun where there is no on-screen keyboard
            Drawing = std::make_unique<Graphics>();
            // Comes last, when the graphics drivers have been loaded.
            KeepLibrariesLoaded();
        } catch (...) {
            Close();
            throw;
        }
    }
    ~Back() { Close(); }

    // Call it directly after the SDL call that failed, since another one may replace the message.
    [[noreturn]] static void Fail() { throw std::runtime_error(SDL_GetError()); }

    // Takes things down in the reverse order of their making; Drawing goes while its context still
    // exists. It runs once for each object, from the failed constructor or from the destructor,
    // and so leaves the handles as they are.
    void Close() {
        Drawing = nullptr;
        if (Context) SDL_GL_DeleteContext(Context);
        if (Handle) SDL_DestroyWindow(Handle);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }

    Vector2Int Pixels() const {
        Vector2Int size;
        SDL_GL_GetDrawableSize(Handle, &size.x, &size.y);
        // At least 1 each way, because SetTextArea divides by it.
        return glm::max(size, Vector2Int(1, 1));
    }
    // Events count in the units of the desktop, from the upper left.
    Vector2 ToPixels(Vector2 point) const {
        Vector2Int units;
        SDL_GetWindowSize(Handle, &units.x, &units.y);
        const Vector2 pixels(Pixels());
        return Vector2(point.x, float(units.y) - point.y) * pixels / Vector2(glm::max(units, Vector2Int(1, 1)));
    }
};

// A failure ends here as a sentence in m_problem, with m_back left null, so the program can go on
// without a display.
Window::Window(const Options& options) {
    try {
        m_back = std::make_unique<Back>(options);
    } catch (const std::exception& error) {
        m_problem = std::string(options.Offscreen ? "Pictures can't be drawn here: " : "No window could be opened: ")
                    + error.what() + ".";
    }
}

// Defined here because unique_ptr needs the whole of Back to delete it.
Window::~Window() = default;

Vector2Int Window::Size() const {
    // Without a window this is the default size of the options, so that layouts still have
    // something to work with.
    return m_back ? m_back->Pixels() : Vector2Int(1280, 720);
}

void Window::SetSize(Vector2Int size) {
    if (m_back) SDL_SetWindowSize(m_back->Handle, size.x, size.y);
}

void Window::SetVerticalSync(bool on) {
    if (m_back && !m_back->Offscreen) SDL_GL_SetSwapInterval(on ? 1 : 0);
}

bool Window::Show() {
    if (!m_back) return false;
    const bool drawn = m_back->Drawing->Take(m_painter, m_back->Offscreen);
    // The exchange stands first so that the flag is cleared even when something new was drawn. A
    // disturbed window is presented again with the old picture; offscreen there is nothing to
    // present.
    if (m_back->Offscreen || !(std::exchange(m_disturbed, false) || drawn)) return drawn;
    m_back->Drawing->Present(m_back->Pixels());
    SDL_GL_SwapWindow(m_back->Handle);
    return true;
}

Pixels Window::Read() {
    return m_back ? m_back->Drawing->Read() : Pixels();
}

bool Window::SavePng(const std::string& file) {
    Pixels pixels = Read();
    if (pixels.Rgba.empty()) return false;
    // Every fourth byte is alpha; the file is made opaque whatever the drawing left there.
    for (size_t i = 3; i < pixels.Rgba.size(); i += 4) pixels.Rgba[i] = 255;
    // The namespace is needed, or the name would mean this method.
    return Engine::SavePng(std::move(pixels), file);
}

namespace {

// Keys that aren't listed give nothing here; typed characters come as text events instead.
std::optional<Key> ToKey(SDL_Keycode code) {
    static const std::unordered_map<SDL_Keycode, Key> keys = {
        {SDLK_RETURN, Key::Enter},   {SDLK_KP_ENTER, Key::Enter}, {SDLK_ESCAPE, Key::Escape},
        {SDLK_AC_BACK, Key::Escape}, {SDLK_TAB, Key::Tab},        {SDLK_BACKSPACE, Key::Backspace},
        {SDLK_DELETE, Key::Delete},  {SDLK_LEFT, Key::Left},      {SDLK_RIGHT, Key::Right},
        {SDLK_UP, Key::Up},          {SDLK_DOWN, Key::Down},      {SDLK_HOME, Key::Home},
        {SDLK_END, Key::End},        {SDLK_PAGEUP, Key::PageUp},  {SDLK_PAGEDOWN, Key::PageDown},
    };
    const auto key = keys.find(code);
    return key != keys.end() ? std::optional(key->second) : std::nullopt;
}

std::optional<PointerButton> ToButton(uint8_t button) {
    if (button == SDL_BUTTON_LEFT) return PointerButton::Left;
    if (button == SDL_BUTTON_RIGHT) return PointerButton::Right;
    if (button == SDL_BUTTON_MIDDLE) return PointerButton::Middle;
    return {};
}

}  // namespace

// Takes events in order until one has set something and the next is the player's too. A quick
// click thus arrives as a press in one call and its release in the next, and isn't lost within a
// frame.
void Window::ReadEvents(Input& input) {
    if (!m_back) return;
    const auto finger = [&](const SDL_TouchFingerEvent& touch) {
        // Touches come as shares of the window, counted from the top: (0.5, 0.25) in 1280 by 720
        // pixels is (640, 540).
        return Vector2(touch.x, 1 - touch.y) * Vector2(m_back->Pixels());
    };
    const auto isByPlayer = [](uint32_t type) {
        // Rests on the order of SDL's event numbers. The first range holds keys, text, mouse
        // movement and buttons, but not the wheel.
        return (type >= SDL_KEYDOWN && type <= SDL_MOUSEBUTTONUP)
               || (type >= SDL_FINGERDOWN && type <= SDL_FINGERMOTION);
    };
    // A press, a release, or a step to the next text field. Before a finger, SDL tells of a mouse that does the same:
    // these two are one.
    const auto sets = [](const SDL_Event& event) {
        switch (event.type) {
            case SDL_MOUSEBUTTONDOWN:
            // If the mouse event made from a finger counted, the finger itself would have to wait
            // for the next call.
            case SDL_MOUSEBUTTONUP: return event.button.which != SDL_TOUCH_MOUSEID;
            case SDL_KEYDOWN: return event.key.keysym.sym == SDLK_TAB;
            default: return event.type == SDL_FINGERDOWN || event.type == SDL_FINGERUP;
        }
    };
    // Called once, since SDL_PeepEvents doesn't collect new events itself; the loop works on what
    // is queued by now.
    SDL_PumpEvents();
    // What the player does after that waits for the next frame: everything counts where it happened, however long a
    // frame takes.
    bool isSet = false;
    SDL_Event event;
    // Looks without taking, so an event that must wait keeps its place in the queue.
    while (SDL_PeepEvents(&event, 1, SDL_PEEKEVENT, SDL_FIRSTEVENT, SDL_LASTEVENT) > 0
           && !(isSet && isByPlayer(event.type))) {
        SDL_PeepEvents(&event, 1, SDL_GETEVENT, SDL_FIRSTEVENT, SDL_LASTEVENT);
        isSet |= sets(event);
        switch (event.type) {
            case SDL_QUIT: input.QuitRequested = true; break;
            case SDL_WINDOWEVENT:
                m_disturbed = true;
                if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) input.Resized = true;
                if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) input.LoseFocus();
                if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) input.FocusGained = true;
                if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) input.Hidden = true;
                if (event.window.event == SDL_WINDOWEVENT_RESTORED || event.window.event == SDL_WINDOWEVENT_MAXIMIZED)
                    input.Hidden = false;
                break;
            case SDL_MOUSEMOTION:
                input.MovePointer(m_back->ToPixels({float(event.motion.x), float(event.motion.y)}));
                break;
            case SDL_MOUSEBUTTONDOWN:
            case SDL_MOUSEBUTTONUP:
                // The pointer moves first, so that the press counts where it happened even if no
                // movement was reported before.
                input.MovePointer(m_back->ToPixels({float(event.button.x), float(event.button.y)}));
                if (const auto button = ToButton(event.button.button))
                    event.type == SDL_MOUSEBUTTONDOWN ? input.Press(*button) : input.Release(*button);
                break;
            // Added up, as several turns of the wheel may come in one call.
            case SDL_MOUSEWHEEL: input.Wheel += Vector2(event.wheel.preciseX, event.wheel.preciseY); break;
            case SDL_FINGERDOWN: input.BeginTouch(event.tfinger.fingerId, finger(event.tfinger)); break;
            case SDL_FINGERMOTION: input.MoveTouch(event.tfinger.fingerId, finger(event.tfinger)); break;
            case SDL_FINGERUP: input.EndTouch(event.tfinger.fingerId); break;
            case SDL_TEXTINPUT:
                input.Text += event.text.text;
                // The finished text takes the place of what was being put together.
                input.Composition.clear();
                break;
            case SDL_TEXTEDITING: input.Composition = event.edit.text; break;
            case SDL_TEXTEDITING_EXT:
                input.Composition = event.editExt.text ? event.editExt.text : "";
                // SDL hands over this string, and whoever takes the event must free it.
                SDL_free(event.editExt.text);
                break;
            case SDL_KEYDOWN:
                // SDL repeats this event while a key is held, and the repeats are passed on too.
                if (const auto key = ToKey(event.key.keysym.sym)) input.Keys.push_back(*key);
                if (event.key.keysym.sym == SDLK_v && (event.key.keysym.mod & (KMOD_CTRL | KMOD_GUI)))
                    if (char* text = SDL_GetClipboardText()) {
                        input.Text += text;
                        SDL_free(text);
                    }
                break;
        }
    }
}

void Window::BeginTyping(const Rect& area) {
    if (!m_back) return;
    // Set before the start, so that the input method opens in the right place.
    SetTextArea(area);
    SDL_StartTextInput();
}

void Window::EndTyping() {
    if (IsTyping()) SDL_StopTextInput();
}

bool Window::IsTyping() const {
    return m_back && SDL_IsTextInputActive();
}

// The way back from ToPixels. SDL wants the upper edge, hence Top(): with two pixels to a unit and
// 720 units of height, a top at 1400 pixels becomes 720 - 700 = 20.
void Window::SetTextArea(const Rect& area) {
    if (!m_back) return;
    Vector2Int units;
    SDL_GetWindowSize(m_back->Handle, &units.x, &units.y);
    const Vector2 scale = Vector2(units) / Vector2(m_back->Pixels());
    const SDL_Rect rect{int(area.x * scale.x), units.y - int(area.Top() * scale.y), int(area.width * scale.x),
                        int(area.height * scale.y)};
    SDL_SetTextInputRect(&rect);
}

}  // namespace Engine
