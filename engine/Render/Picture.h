#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Core/Ref.h"

namespace Engine {

// Colours with alpha multiplied in, 8 bits each, rows from the top.
struct Pixels {
    int Width = 0, Height = 0;
    std::vector<uint8_t> Rgba;
};

// What a picture without a file shows.
enum class DrawnKind : uint8_t {
    Icon,      // a thing in a frame
    Symbol,    // a thing on its own
    Emblem,    // a sign on a round shield
    Portrait,  // a person, free-standing
    Head,      // a person's face
    Scenery,   // a landscape
    Ground,    // a piece of battlefield seen from above
    Effect,    // light and sparks
    Shadow,    // a soft dark spot, wider than high
    Nothing,   // transparent
};

// A picture, known by its address and shared by all who ask for it; it goes when the last reference does.
//
// An address is a path below the content folder, such as "ItemIcon/sword.png". Where no file exists, the picture is
// drawn from the address, the same each time. Width and height are known at once and need no graphics card; the pixels
// are made when it is first drawn.
class Picture : public Counted {
public:
    // None when the address is empty, lacks a file name, or leads out of the content folder. From any thread.
    static Ref<const Picture> Load(std::string_view address);

    // How pictures without a file look, by the beginning of their address; the first style that fits counts.
    struct Style {
        std::string Prefix;
        DrawnKind Kind = DrawnKind::Icon;
        int Width = 128, Height = 128;
        std::string Thing{};  // what a symbol shows: "Coin", "Ticket" ...; see DrawnThings.cpp
        uint32_t Colour = 0xFFFFFF;
    };
    static void SetStyles(std::vector<Style> styles);

    const std::string& Address() const { return m_address; }
    int Width() const { return m_width; }
    int Height() const { return m_height; }
    // Landscapes without a file are drawn at half their size: nothing in them is sharp.
    int PixelWidth() const { return m_width / Coarseness(); }
    int PixelHeight() const { return m_height / Coarseness(); }
    bool HasFile() const { return !m_file.empty(); }

    // The same picture as a sheet of so many frames. Without a file it is drawn as an animation: an effect, or somebody
    // who stands, walks, strikes, dies and reels, a row for each. Main thread only.
    const Picture& AsSheet(int across, int down) const;
    // How much larger than its place a frame of this sheet has to be shown, about its middle.
    float FrameRoom() const;

    // Never repeats in the process.
    uint32_t Id() const { return m_id; }
    // Counts the pictures that have gone.
    static uint32_t Released();

    // Reads or draws the picture, which takes a while. A damaged file is reported and the drawn picture stands in.
    // From any thread.
    Pixels Make() const;

private:
    Picture() = default;
    int Coarseness() const {
        return !HasFile() && (m_style.Kind == DrawnKind::Scenery || m_style.Kind == DrawnKind::Ground) ? 2 : 1;
    }
    ~Picture() override;
    friend struct PictureShelf;

    std::string m_address, m_file;
    Style m_style;
    int m_width = 0, m_height = 0;
    int m_across = 1, m_down = 1;
    uint32_t m_id = 0;
    mutable std::vector<Ref<const Picture>> m_sheets;
};

}  // namespace Engine
