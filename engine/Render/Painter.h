#pragma once

#include <unordered_map>
#include <vector>

#include "engine/Render/CameraPicture.h"
#include "engine/Render/DrawList.h"
#include "engine/Render/Font.h"
#include "engine/Render/Shelves.h"
#include "engine/Render/Sprites.h"

namespace Engine {

// Turns what a frame shows into a few large draw calls. It works without a graphics card; a Window shows the result.
// What is drawn later covers what was drawn before.
class Painter {
public:
    // `size` is that of the picture, in pixels.
    void Begin(Vector2Int size, const Colour& background = {});
    void Draw(const DrawList& canvas, const Placement2D& toPixels);
    // A canvas that lies in the world, at the given depth.
    void Draw(const DrawList& canvas, const Camera& camera, float z = 0);
    void Draw(const SpriteList& sprites, const Camera& camera) { Draw(sprites, SpecialView{camera}); }
    void Draw(const SpriteList& sprites, const SpecialView& view);

    // Has a picture made that will be shown soon. True once it is there. One that `stays` gives way to no other,
    // however long nobody sees it.
    bool Prepare(const Picture& picture, bool stays = false);

    // What follows up to EndPicture goes into a picture of MakeCameraPicture. There it stays until the next time.
    void BeginPicture(const Picture& target, const Colour& background = {0, 0, 0, 0});
    void EndPicture();

    Vector2Int Size() const { return m_painting.Size; }
    int DrawCalls() const { return int(m_painting.Batches.size()); }

    // From here on: what the graphics card gets.

    // A rectangle with all that can happen to it.
    struct Quad {
        Vector4 Origin, X, Y;        // its lower left corner and its edges, in clip space
        Vector4 Uv;                  // lower left and upper right, 0 to 1 of the page; without one, what is drawn of it
        Vector4 Clip;                // left, bottom, right and top, in pixels
        float Width, Height;         // in pixels
        float Radius, Border;        // in pixels
        uint32_t Top, Bottom, Edge;  // colours, red in the lowest byte
        uint8_t Source, Page, Fill, Grey;
        uint16_t FillAmount, Shine;
        float Softness;
        bool operator==(const Quad&) const = default;
    };
    // A corner of a triangle. `Side` runs from -1 to 1 across a band whose edges are smoothed. Elsewhere it is 0,
    // and `HalfWidth` says how far the colour turns white.
    struct Corner {
        Vector4 Position;
        Vector2 Uv;
        Vector4 Part;  // of the page that the picture takes up
        float Side, HalfWidth;
        float Page;  // its number + 1; 0 for plain colour
        uint32_t Colour;
        bool operator==(const Corner&) const = default;
    };
    enum Source : uint8_t { Plain, PicturePage, GlyphPage };
    struct Batch {
        bool Triangles;
        uint32_t First, Count;  // quads, or corners
        bool operator==(const Batch&) const = default;
    };
    // All that decides how the picture looks, but for the content of the pages.
    struct Painting {
        Vector2Int Size{0, 0};
        Colour Background;
        std::vector<Quad> Quads;
        std::vector<Corner> Corners;
        std::vector<Batch> Batches;
        bool operator==(const Painting&) const = default;
    };
    // A picture lies on the pages in full, half and quarter size, so that a small one is as smooth and as quickly drawn
    // as a large one. Where there was no room, the next larger size stands in.
    using PictureSizes = std::array<PageSpot, 3>;
    struct PictureUpload {
        uint32_t Id;
        Ref<const Picture> Content;
        PictureSizes Sizes;
        Vector2Int Frames;  // of a sheet: across and down
    };
    // What shows only once it is made.
    struct PictureFacts {
        bool IsOpaque = false;
        Rect Filled{0, 0, 1, 1};  // the part of each frame beyond which there is nothing in any of them
    };
    struct GlyphUpload {
        std::vector<uint8_t> Coverage;
        PageSpot Spot;
    };

    struct PicturePainting {
        Painting Content;
        PictureSizes Sizes;
    };

    const Painting& Painted() const { return m_painting; }
    std::vector<PicturePainting> TakePicturePaintings() { return std::exchange(m_picturePaintings, {}); }
    const Shelves& PicturePages() const { return m_pictureRoom; }
    const Shelves& GlyphPages() const { return m_glyphRoom; }
    // The picture is made. False once its room has been given to another.
    bool TakeIn(uint32_t picture, const PictureSizes& sizes, const PictureFacts& facts);
    std::vector<PictureUpload> TakePictures() { return std::exchange(m_newPictures, {}); }
    std::vector<GlyphUpload> TakeGlyphs() { return std::exchange(m_newGlyphs, {}); }

private:
    struct PictureSlot {
        Weak<const Picture> Content;
        PictureSizes Sizes;
        Vector2Int Frames;
        uint32_t LastFrame;
        bool IsPainted = false;  // by a camera: it can't be made again
        bool IsMade = false, Stays = false;
        PictureFacts Facts{};
    };
    struct GlyphSlot {
        PageSpot Spot;  // empty for blanks
        int Left, Top;
    };
    struct GlyphStyle {
        FontWeight Weight;
        float Size, Outline;
    };

    void DrawBox(const DrawItem& item, const Placement2D& toPixels, const Vector4& clip);
    void DrawText(const DrawItem& item, const Placement2D& toPixels, const Vector4& clip);
    void DrawFigure(const DrawItem& item, const Placement2D& toPixels, const Vector4& clip);
    void DrawSheet(const SpriteList& sprites, const SpriteList::Sprite& sprite, const Matrix4& toClip);
    void DrawBar(const SpriteList& sprites, const SpriteList::Sprite& sprite, const Matrix4& toClip);
    void DrawMesh(const SpriteList& sprites, const SpriteList::Sprite& sprite, const Matrix4& toClip);
    void DrawWater(const SpriteList& sprites, const SpriteList::Sprite& sprite, const Matrix4& toClip);
    void DrawLine(const SpriteList& sprites, const SpriteList::Sprite& sprite, const Matrix4& toClip);
    void PlaceInPixels(Quad& quad, Vector2 origin, Vector2 x, Vector2 y) const;
    void PlaceInWorld(Quad& quad, const Matrix4& toClip, const Rect& area) const;
    const PictureSlot* SetPicture(Quad& quad, const Picture& picture, const Rect& uv, Vector2Int frames = {1, 1});
    bool IsSeen(const Quad& quad) const;
    void Add(const Quad& quad);
    void Add(const Corner& corner);
    void AddFrame(Quad quad);
    void Cover();

    PictureSlot* Find(const Picture& picture, Vector2Int frames = {1, 1});
    std::optional<PictureSizes> Place(const Picture& picture, bool grows);
    bool IsOpaque(const Picture& picture) const;
    const GlyphSlot* Find(char32_t character, const GlyphStyle& style, int quarter);
    void FreePictures(int unseenFrames);

    Painting m_painting;
    std::vector<PicturePainting> m_picturePaintings;  // in the order in which they were begun
    std::optional<Painting> m_outer;                  // meanwhile

    uint32_t m_frame = 0, m_released = 0;
    Shelves m_pictureRoom{2048, 32, 4}, m_glyphRoom{1024, 8};
    std::unordered_map<uint32_t, PictureSlot> m_pictures;
    std::unordered_map<uint64_t, GlyphSlot> m_glyphs;
    std::vector<PictureUpload> m_newPictures;
    std::vector<GlyphUpload> m_newGlyphs;
    bool m_glyphsFull = false;
};

}  // namespace Engine
