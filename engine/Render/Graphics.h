#pragma once

#include <future>

#include "engine/Render/Painter.h"

namespace Engine {

// Draws what a painter has prepared, with OpenGL ES 3. A context must be current from the constructor to the
// destructor.
class Graphics {
public:
    Graphics();  // throws std::runtime_error when the driver refuses
    ~Graphics();
    Graphics(const Graphics&) = delete;

    // Pictures that were never shown before are made by workers and appear when they are ready; `complete` waits for
    // them instead. False when the picture would be the same as before.
    bool Take(Painter& painter, bool complete);
    // Each draws the picture: straight into the window, or into memory.
    void Present(Vector2Int windowSize);
    Pixels Read();

private:
    // Equal pages, of which more are added when needed.
    struct Pages {
        uint32_t Texture = 0;
        int Count = 0;
    };
    void Resize(Vector2Int size);
    void Grow(Pages& pages, const Shelves& room, uint32_t format);
    bool Upload(Painter& painter, bool complete);  // true when a page has changed
    void Clear(const PageSpot& spot);
    void Fill(const Painter::Painting& painting, Vector2Int size);
    void PaintPicture(const Painter::PicturePainting& picture);

    struct Made {
        std::vector<Pixels> Sizes;
        Painter::PictureFacts Facts;
    };
    struct Job {
        uint32_t Picture;
        Painter::PictureSizes Sizes;
        std::future<Made> Result;
    };
    std::vector<Job> m_jobs;

    Painter::Painting m_shown;
    Vector2Int m_pictureSize{0, 0};
    int m_pageSide = 0;
    uint32_t m_picture = 0, m_frame = 0, m_spareFrame = 0;
    uint32_t m_quadProgram = 0, m_triangleProgram = 0;
    uint32_t m_quads = 0, m_quadBuffer = 0, m_corners = 0, m_cornerBuffer = 0;
    Pages m_pictures, m_glyphs;
};

}  // namespace Engine
