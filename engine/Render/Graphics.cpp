/*
 * Draws a Painter's quads and triangles with OpenGL ES, from texture arrays that hold pictures and
 * glyphs. Take brings new glyphs and pictures onto these pages and keeps the current painting;
 * Present then draws it to the window, while Read draws it to a texture and copies the pixels
 * back. Pictures are made and scaled on worker threads, but the uploads stay on the calling
 * thread, which needs a current GL context. From the shaders to the blending, colours are
 * premultiplied by alpha.
 */
#include "engine/Render/Graphics.h"

#include <GLES3/gl3.h>
#include <tbb/task_arena.h>

#include "engine/Core/Log.h"

namespace Engine {
namespace {

// Builds a quad from gl_VertexID alone: 0 to 3 give the corners (0,0), (1,0), (0,1) and (1,1),
// while the attributes stay the same for the whole instance. kindIn.x is 0 for plain colour, 1 for
// pictures and 2 for glyphs. For plain quads, uv is the part of the shape to cover, and only sides
// at 0 or 1 get the extra pixel, so inner cuts stay where they are. On a shape 50 pixels wide,
// `at.x` then runs from -0.02 to 1.02.
constexpr const char* QuadVertex = R"(#version 300 es
precision highp float;
precision highp int;
layout(location = 0) in vec4 origin;
layout(location = 1) in vec4 axisX;
layout(location = 2) in vec4 axisY;
layout(location = 3) in vec4 uv;
layout(location = 4) in vec4 clipIn;
layout(location = 5) in vec4 shapeIn;
layout(location = 6) in vec4 topIn;
layout(location = 7) in vec4 bottomIn;
layout(location = 8) in vec4 edgeIn;
layout(location = 9) in uvec4 kindIn;
layout(location = 10) in vec2 effectIn;
layout(location = 11) in float softness;
uniform float pageSide;
out vec2 at;
out vec2 pageUv;
flat out vec4 part;
flat out vec4 clip;
flat out vec4 shape;
flat out vec4 top;
flat out vec4 bottom;
flat out vec4 edge;
flat out uvec4 kind;
flat out vec3 effect;
void main() {
    vec2 corner = vec2(gl_VertexID & 1, gl_VertexID >> 1);
    if (kindIn.x == 0u) corner = mix(uv.xy, uv.zw, corner);
    // One pixel more on each side, where the edge fades out.
    at = corner;
    if (kindIn.x != 2u) at += (step(1.0, corner) - step(corner, vec2(0.0))) / max(shapeIn.xy, vec2(0.01));
    gl_Position = origin + axisX * at.x + axisY * at.y;
    pageUv = mix(uv.xy, uv.zw, at);
    // Neighbours on the page must not shine in.
    vec2 half_ = min(vec2(0.5 / pageSide), abs(uv.zw - uv.xy) * 0.5);
    part = vec4(min(uv.xy, uv.zw) + half_, max(uv.xy, uv.zw) - half_);
    clip = clipIn;
    shape = shapeIn;
    top = topIn;
    bottom = bottomIn;
    edge = edgeIn;
    kind = kindIn;
    effect = vec3(effectIn, softness);
})";

// `outside` is the distance in pixels to a rounded rectangle, negative within: at the centre of a
// 100 by 40 quad with radius 10, q is (-40, -10) and the result -20. shape holds width, height,
// radius and edge width. filled() cuts the quad by kind.z: along x, along y, or by angle over a
// quarter, a half or a full turn. Glyphs skip both the shape and the fill. An effect.y strictly
// between 0 and 1 places a bright band; 0 and 1 show none.
constexpr const char* QuadFragment = R"(#version 300 es
precision highp float;
precision highp int;
precision highp sampler2DArray;
uniform sampler2DArray pictures;
uniform sampler2DArray glyphs;
in vec2 at;
in vec2 pageUv;
flat in vec4 part;
flat in vec4 clip;
flat in vec4 shape;
flat in vec4 top;
flat in vec4 bottom;
flat in vec4 edge;
flat in uvec4 kind;
flat in vec3 effect;
out vec4 result;

const float Pi = 3.14159265;

float filled() {
    float amount = effect.x;
    if (amount >= 1.0) return 1.0;
    if (amount <= 0.0) return 0.0;
    if (kind.z == 0u) return clamp((amount - at.x) * shape.x + 0.5, 0.0, 1.0);
    if (kind.z == 1u) return clamp((amount - at.y) * shape.y + 0.5, 0.0, 1.0);
    vec2 from = kind.z == 2u ? at : kind.z == 3u ? at - vec2(0.5, 0.0) : at - 0.5;
    float turn = kind.z == 2u ? Pi / 2.0 : kind.z == 3u ? Pi : Pi * 2.0;
    float angle = kind.z == 3u ? Pi - atan(from.y, from.x) : atan(from.x, from.y);
    if (angle < 0.0) angle += Pi * 2.0;
    return clamp((amount * turn - angle) * length(from * shape.xy) + 0.5, 0.0, 1.0);
}

void main() {
    if (any(lessThan(gl_FragCoord.xy, clip.xy)) || any(greaterThan(gl_FragCoord.xy, clip.zw))) discard;
    vec4 colour = mix(bottom, top, clamp(at.y, 0.0, 1.0));
    colour.rgb *= colour.a;
    if (kind.x == 2u) {
        colour *= textureLod(glyphs, vec3(pageUv, float(kind.y)), 0.0).r;
    } else {
        if (kind.x == 1u) colour *= textureLod(pictures, vec3(clamp(pageUv, part.xy, part.zw), float(kind.y)), 0.0);
        vec2 halfSize = shape.xy * 0.5;
        float radius = min(shape.z, min(halfSize.x, halfSize.y));
        vec2 q = abs((at - 0.5) * shape.xy) - halfSize + radius;
        float outside = length(max(q, 0.0)) + min(max(q.x, q.y), 0.0) - radius;
        if (shape.w > 0.0) {
            vec4 line = vec4(edge.rgb * edge.a, edge.a);
            colour = mix(colour, line + colour * (1.0 - line.a), clamp(outside + shape.w + 0.5, 0.0, 1.0));
        }
        float cover = effect.z > 0.0 ? smoothstep(0.0, 1.0, -outside / effect.z) : clamp(0.5 - outside, 0.0, 1.0);
        colour *= cover * filled();
    }
    float grey = float(kind.w) / 255.0;
    colour.rgb = mix(colour.rgb, vec3(dot(colour.rgb, vec3(0.299, 0.587, 0.114))), grey);
    if (effect.y > 0.0 && effect.y < 1.0) {
        float band = abs(at.x * 0.8 + at.y * 0.2 - mix(-0.15, 1.15, effect.y)) / 0.15;
        colour.rgb += colour.a * 0.6 * smoothstep(1.0, 0.0, band);
    }
    result = min(colour, vec4(1));
})";

// `page` and `part` are flat, so a triangle takes them from its last corner; its three corners
// should agree on them.
constexpr const char* TriangleVertex = R"(#version 300 es
precision highp float;
layout(location = 0) in vec4 position;
layout(location = 1) in vec2 uvIn;
layout(location = 2) in float pageIn;
layout(location = 3) in vec4 partIn;
layout(location = 4) in vec2 sideIn;
layout(location = 5) in vec4 colourIn;
out vec2 uv;
flat out float page;
flat out vec4 part;
out vec2 side;
out vec4 colour;
void main() {
    gl_Position = position;
    uv = uvIn;
    page = pageIn;
    part = partIn;
    side = sideIn;
    colour = colourIn;
})";

// Page 0 means plain colour, so page 3 reads layer 2 of the array. fract lets the uv repeat within
// `part`, which the texture's own wrapping couldn't do for a piece of a page.
constexpr const char* TriangleFragment = R"(#version 300 es
precision highp float;
precision highp sampler2DArray;
uniform sampler2DArray pictures;
in vec2 uv;
flat in float page;
flat in vec4 part;
in vec2 side;
in vec4 colour;
out vec4 result;
void main() {
    vec4 c = vec4(colour.rgb * colour.a, colour.a);
    if (page > 0.0) c *= textureLod(pictures, vec3(mix(part.xy, part.zw, fract(uv)), page - 1.0), 0.0);
    if (side.x != 0.0) c *= clamp((1.0 - abs(side.x)) * side.y + 0.5, 0.0, 1.0);
    else c.rgb = mix(c.rgb, vec3(c.a), side.y);
    result = c;
})";

// Returns a shader that the caller owns, or throws with the driver's log, cut to fit `text`.
GLuint Compile(GLenum kind, const char* source) {
    const GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    GLint good = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
    if (good) return shader;
    char text[2000] = "";
    glGetShaderInfoLog(shader, sizeof text, nullptr, text);
    throw std::runtime_error(std::string("a shader was refused: ") + text);
}

GLuint Link(const char* vertex, const char* fragment) {
    const GLuint program = glCreateProgram(),
                 parts[] = {Compile(GL_VERTEX_SHADER, vertex), Compile(GL_FRAGMENT_SHADER, fragment)};
    for (const GLuint part : parts) {
        glAttachShader(program, part);
        // This only marks the shader; it lives on for as long as the program that it is attached
        // to.
        glDeleteShader(part);
    }
    glLinkProgram(program);
    GLint good = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &good);
    if (!good) throw std::runtime_error("a shader program was refused");
    glUseProgram(program);
    // Sampler units are kept by the program, so setting them once is enough, but the program must
    // be in use. The units match those that Upload binds. The triangle program has no "glyphs":
    // its location is -1, which GL ignores.
    glUniform1i(glGetUniformLocation(program, "pictures"), 0);
    glUniform1i(glGetUniformLocation(program, "glyphs"), 1);
    return program;
}

// How the fields of a structure reach the shader.
struct Field {
    // Must equal the layout number in the vertex shader.
    GLuint Location;
    GLint Count;
    GLenum Type;  // GL_BYTE stands for whole numbers; the other small types run from 0 to 1
    size_t Offset;
};
// `start` is a byte offset into the buffer bound to GL_ARRAY_BUFFER, and GL notes that buffer with
// each pointer. The buffer and the vertex array must therefore be bound before the call.
void Bind(std::span<const Field> fields, size_t stride, size_t start) {
    for (const Field& field : fields) {
        const void* offset = reinterpret_cast<const void*>(start + field.Offset);
        if (field.Type == GL_BYTE)
            glVertexAttribIPointer(field.Location, field.Count, GL_UNSIGNED_BYTE, GLsizei(stride), offset);
        else
            glVertexAttribPointer(field.Location, field.Count, field.Type, field.Type != GL_FLOAT, GLsizei(stride),
                                  offset);
    }
}

using Quad = Painter::Quad;
// Some entries span several members: shapeIn reads four floats from Width on, kindIn four bytes
// from Source on, and effectIn two shorts from FillAmount on. Those members must stay next to each
// other in Quad.
constexpr Field QuadFields[] = {
    {0, 4, GL_FLOAT, offsetof(Quad, Origin)},
    {1, 4, GL_FLOAT, offsetof(Quad, X)},
    {2, 4, GL_FLOAT, offsetof(Quad, Y)},
    {3, 4, GL_FLOAT, offsetof(Quad, Uv)},
    {4, 4, GL_FLOAT, offsetof(Quad, Clip)},
    {5, 4, GL_FLOAT, offsetof(Quad, Width)},
    {6, 4, GL_UNSIGNED_BYTE, offsetof(Quad, Top)},
    {7, 4, GL_UNSIGNED_BYTE, offsetof(Quad, Bottom)},
    {8, 4, GL_UNSIGNED_BYTE, offsetof(Quad, Edge)},
    {9, 4, GL_BYTE, offsetof(Quad, Source)},
    {10, 2, GL_UNSIGNED_SHORT, offsetof(Quad, FillAmount)},
    {11, 1, GL_FLOAT, offsetof(Quad, Softness)},
};
using Corner = Painter::Corner;
constexpr Field CornerFields[] = {
    {0, 4, GL_FLOAT, offsetof(Corner, Position)}, {1, 2, GL_FLOAT, offsetof(Corner, Uv)},
    {2, 1, GL_FLOAT, offsetof(Corner, Page)},     {3, 4, GL_FLOAT, offsetof(Corner, Part)},
    {4, 2, GL_FLOAT, offsetof(Corner, Side)},     {5, 4, GL_UNSIGNED_BYTE, offsetof(Corner, Colour)},
};

// The mean of the source pixels that fall into each target pixel, or the nearest one when it grows.
Pixels Resample(const Pixels& from, int width, int height) {
    if (from.Width == width && from.Height == height) return from;
    Pixels to{width, height, std::vector<uint8_t>(size_t(width) * size_t(height) * 4)};
    for (int y = 0; y < height; ++y) {
        // At least one source row is taken. From 10 rows to 4, target row 1 averages rows 2 to 4;
        // from 2 rows to 4, target row 1 just repeats row 0.
        const int top = y * from.Height / height, bottom = std::max(top + 1, (y + 1) * from.Height / height);
        for (int x = 0; x < width; ++x) {
            const int left = x * from.Width / width, right = std::max(left + 1, (x + 1) * from.Width / width);
            for (size_t part = 0; part < 4; ++part) {
                uint32_t sum = 0;
                for (int v = top; v < bottom; ++v)
                    for (int u = left; u < right; ++u) sum += from.Rgba[size_t(v * from.Width + u) * 4 + part];
                to.Rgba[size_t(y * width + x) * 4 + part] = uint8_t(sum / uint32_t((bottom - top) * (right - left)));
            }
        }
    }
    return to;
}

// For a single frame this only tells whether each alpha is 255. For several, it finds one box that
// holds the visible pixels of all frames, as shares of a frame. Frames that don't divide the
// picture evenly, or a picture with nothing visible, give the default facts.
Painter::PictureFacts Examine(const Pixels& picture, Vector2Int frames) {
    if (frames == Vector2Int(1, 1)) {
        for (size_t alpha = 3; alpha < picture.Rgba.size(); alpha += 4)
            if (picture.Rgba[alpha] != 255) return {};
        return {.IsOpaque = true};
    }
    if (picture.Width % frames.x != 0 || picture.Height % frames.y != 0) return {};
    const int width = picture.Width / frames.x, height = picture.Height / frames.y;
    int left = width, right = 0, top = height, bottom = 0;
    for (int y = 0; y < picture.Height; ++y)
        for (int x = 0; x < picture.Width; ++x) {
            if (picture.Rgba[size_t(y * picture.Width + x) * 4 + 3] == 0) continue;
            // The remainder lays all frames on top of each other, so the box fits each of them.
            left = std::min(left, x % width);
            right = std::max(right, x % width + 1);
            top = std::min(top, y % height);
            bottom = std::max(bottom, y % height + 1);
        }
    if (left >= right) return {};
    // The smallest size smears each pixel over some of its neighbours.
    constexpr int Smear = 6;
    const auto share = [](int at, int length) { return Clamp01(float(at) / float(length)); };
    // Rows count from the top but the box from the bottom. In a frame 100 high with content in
    // rows 20 to 69, `bottom` is 70, so y is (100 - 70 - 6) / 100 = 0.24, and the height is 0.86 -
    // 0.24 = 0.62.
    const float x = share(left - Smear, width), y = share(height - bottom - Smear, height);
    return {false, {x, y, share(right + Smear, width) - x, share(height - top + Smear, height) - y}};
}

tbb::task_arena& Workers() {
    static tbb::task_arena workers;
    return workers;
}

}  // namespace

// The vertex arrays only learn here which attributes are on and how they advance. The pointers are
// set in Fill, because they move with the batches.
Graphics::Graphics() {
    m_quadProgram = Link(QuadVertex, QuadFragment);
    m_triangleProgram = Link(TriangleVertex, TriangleFragment);
    const auto array = [](uint32_t& object, uint32_t& buffer, std::span<const Field> fields, GLuint divisor) {
        glGenVertexArrays(1, &object);
        glGenBuffers(1, &buffer);
        glBindVertexArray(object);
        for (const Field& field : fields) {
            glEnableVertexAttribArray(field.Location);
            glVertexAttribDivisor(field.Location, divisor);
        }
    };
    // Divisor 1 moves the attributes on once per quad, 0 once per corner.
    array(m_quads, m_quadBuffer, QuadFields, 1);
    array(m_corners, m_cornerBuffer, CornerFields, 0);
    glGenFramebuffers(1, &m_frame);
    glGenFramebuffers(1, &m_spareFrame);
    // Rows are packed without padding. With GL's default alignment of 4, a glyph row of 5 bytes
    // would be read as 8 and the image would slant.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
}

Graphics::~Graphics() {
    // Futures from a packaged_task don't wait when destroyed, so this does: no worker is still
    // making a picture for this object afterwards.
    for (const Job& job : m_jobs) job.Result.wait();
    const GLuint textures[] = {m_picture, m_pictures.Texture, m_glyphs.Texture}, frames[] = {m_frame, m_spareFrame},
                 arrays[] = {m_quads, m_corners}, buffers[] = {m_quadBuffer, m_cornerBuffer};
    // GL ignores names of 0, so textures that were never made need no test.
    glDeleteTextures(3, textures);
    glDeleteFramebuffers(2, frames);
    glDeleteVertexArrays(2, arrays);
    glDeleteBuffers(2, buffers);
    glDeleteProgram(m_quadProgram);
    glDeleteProgram(m_triangleProgram);
}

void Graphics::Resize(Vector2Int size) {
    // Stores the new size and compares the old one in a single step; the same size keeps the
    // texture.
    if (std::exchange(m_pictureSize, size) == size) return;
    glActiveTexture(GL_TEXTURE0);
    if (m_picture) glDeleteTextures(1, &m_picture);
    glGenTextures(1, &m_picture);
    glBindTexture(GL_TEXTURE_2D, m_picture);
    // This storage can't change its size later, which is why a new size needs a new texture.
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, size.x, size.y);
    glBindFramebuffer(GL_FRAMEBUFFER, m_frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, m_picture, 0);
}

// A texture array can't gain layers, so a larger one is made and the old pages are copied over.
// Callers bind the old array to the active unit first: it stays bound on an early return, and
// otherwise the new one takes its place, so uploads that follow reach the current array either
// way.
void Graphics::Grow(Pages& pages, const Shelves& room, uint32_t format) {
    if (pages.Texture && room.Pages() <= pages.Count) return;
    // GL refuses storage without layers, so even an empty set of shelves gets one page.
    const int count = std::max(1, room.Pages()), side = room.Side();
    GLuint texture = 0;
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D_ARRAY, texture);
    glTexStorage3D(GL_TEXTURE_2D_ARRAY, 1, format, side, side, count);
    for (const GLenum name : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
        glTexParameteri(GL_TEXTURE_2D_ARRAY, name, GL_LINEAR);
    for (const GLenum name : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        glTexParameteri(GL_TEXTURE_2D_ARRAY, name, GL_CLAMP_TO_EDGE);
    if (pages.Texture) {
        // The copy reads from this frame and writes to the array bound to the active unit, so the
        // pixels never pass through main memory.
        glBindFramebuffer(GL_READ_FRAMEBUFFER, m_spareFrame);
        for (int page = 0; page < pages.Count; ++page) {
            glFramebufferTextureLayer(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, pages.Texture, 0, page);
            glCopyTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, 0, 0, page, 0, 0, side, side);
        }
        glDeleteTextures(1, &pages.Texture);
    }
    pages = {texture, count};
}

// Glyphs go up at once. Pictures become jobs, uploaded by whichever call finds them ready; with
// `complete`, the call waits for all of them. Returns whether any page was written or cleared.
bool Graphics::Upload(Painter& painter, bool complete) {
    bool changed = false;
    // Writes to the array bound to the active unit, so glyphs must be finished before unit 0 is
    // chosen, and the picture array must stay bound until the last job is handled.
    const auto put = [&](const PageSpot& spot, GLenum format, const uint8_t* pixels) {
        changed = true;
        glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, spot.X, spot.Y, spot.Page, spot.Width, spot.Height, 1, format,
                        GL_UNSIGNED_BYTE, pixels);
    };
    glActiveTexture(GL_TEXTURE1);
    glBindTexture(GL_TEXTURE_2D_ARRAY, m_glyphs.Texture);
    Grow(m_glyphs, painter.GlyphPages(), GL_R8);
    for (const Painter::GlyphUpload& glyph : painter.TakeGlyphs()) put(glyph.Spot, GL_RED, glyph.Coverage.data());

    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D_ARRAY, m_pictures.Texture);
    Grow(m_pictures, painter.PicturePages(), GL_RGBA8);
    for (Painter::PictureUpload& picture : painter.TakePictures()) {
        // A packaged_task can't be copied, so the queued function holds it by shared pointer. If
        // making the picture throws, the future carries the exception to `get` on the calling
        // thread.
        auto task = std::make_shared<std::packaged_task<Made()>>(
            [content = std::move(picture.Content), sizes = picture.Sizes, frames = picture.Frames] {
                std::vector<Pixels> made = {content->Make()};
                const Painter::PictureFacts facts = Examine(made.front(), frames);
                // Each size is made from the one before, so it can't regain detail that an earlier
                // one lost. The first entry is the source picture; dropping it afterwards lines up
                // made[i] with sizes[i].
                for (const PageSpot& spot : sizes) made.push_back(Resample(made.back(), spot.Width, spot.Height));
                made.erase(made.begin());
                return Made{std::move(made), facts};
            });
        m_jobs.push_back({picture.Id, picture.Sizes, task->get_future()});
        Workers().enqueue([task] { (*task)(); });
        // Until then nothing shows, rather than what was here before.
        if (complete) continue;
        for (const PageSpot& spot : picture.Sizes) Clear(spot);
        changed = true;
    }
    std::erase_if(m_jobs, [&](Job& job) {
        // Waiting for zero seconds only asks whether the result is there; an unfinished job stays
        // in the list for a later call.
        if (!complete && job.Result.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return false;
        const Made made = job.Result.get();
        // When TakeIn answers false, the finished pixels are dropped and the spots aren't written.
        if (painter.TakeIn(job.Picture, job.Sizes, made.Facts))
            for (size_t i = 0; i < made.Sizes.size(); ++i) put(job.Sizes[i], GL_RGBA, made.Sizes[i].Rgba.data());
        return true;
    });
    return changed;
}

// Makes a part of the picture pages transparent.
void Graphics::Clear(const PageSpot& spot) {
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, m_spareFrame);
    glFramebufferTextureLayer(GL_DRAW_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, m_pictures.Texture, 0, spot.Page);
    // glClear heeds the scissor but not the viewport, so only the scissor spares the neighbours on
    // the page. It must be off again before Fill, whose clear has to reach the whole frame.
    glEnable(GL_SCISSOR_TEST);
    glScissor(spot.X, spot.Y, spot.Width, spot.Height);
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
    glDisable(GL_SCISSOR_TEST);
}

// Returns false when there is nothing new to show: no page was changed, no picture was painted and
// the painting equals the one kept. Upload has to run before PaintPicture, since it may replace
// the page array that is painted from and into.
bool Graphics::Take(Painter& painter, bool complete) {
    const Painter::Painting& painting = painter.Painted();
    // Set before any Fill, which hands it to the shader for working out half a texel.
    m_pageSide = painter.PicturePages().Side();
    const bool uploaded = Upload(painter, complete);
    const auto pictures = painter.TakePicturePaintings();
    for (const auto& picture : pictures) PaintPicture(picture);
    if (!uploaded && pictures.empty() && painting == m_shown) return false;
    m_shown = painting;
    return true;
}

// Paints into a texture of its own first. The shaders sample the picture pages, and GL leaves it
// undefined to draw into a texture while reading from it.
void Graphics::PaintPicture(const Painter::PicturePainting& picture) {
    const Vector2Int size = picture.Content.Size;
    GLuint texture = 0, frame = 0;
    glActiveTexture(GL_TEXTURE2);  // the others hold the pages
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, size.x, size.y);
    glGenFramebuffers(1, &frame);
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
    Fill(picture.Content, size);

    // Only the draw side changes, so the temporary frame stays the source of the blits.
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, m_spareFrame);
    for (const PageSpot& spot : picture.Sizes) {
        // The blit names the target's upper row first: a spot at Y 10 with height 20 is given as
        // 30 to 10, which flips the rows while scaling.
        glFramebufferTextureLayer(GL_DRAW_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, m_pictures.Texture, 0, spot.Page);
        // Pages hold their rows from the top.
        glBlitFramebuffer(0, 0, size.x, size.y, spot.X, spot.Y + spot.Height, spot.X + spot.Width, spot.Y,
                          GL_COLOR_BUFFER_BIT, GL_LINEAR);
    }
    glDeleteFramebuffers(1, &frame);
    glDeleteTextures(1, &texture);
}

// Draws into the frame that is bound.
void Graphics::Fill(const Painter::Painting& painting, Vector2Int size) {
    glViewport(0, 0, size.x, size.y);
    const Colour& background = painting.Background;
    glClearColor(background.r, background.g, background.b, background.a);
    glClear(GL_COLOR_BUFFER_BIT);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    // The source counts in full because its alpha is already multiplied in: half transparent red
    // arrives as (0.5, 0, 0, 0.5) and keeps half of what lies below.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);

    const auto fill = [](uint32_t buffer, const auto& content) {
        glBindBuffer(GL_ARRAY_BUFFER, buffer);
        // sizeof doesn't evaluate content[0], so an empty list is fine here and uploads zero
        // bytes.
        glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(content.size() * sizeof(content[0])), content.data(), GL_STREAM_DRAW);
    };
    fill(m_quadBuffer, painting.Quads);
    fill(m_cornerBuffer, painting.Corners);
    // There is no depth test, so the order of the batches alone decides what lies on top.
    for (const Painter::Batch& batch : painting.Batches) {
        if (batch.Triangles) {
            glUseProgram(m_triangleProgram);
            glBindVertexArray(m_corners);
            glBindBuffer(GL_ARRAY_BUFFER, m_cornerBuffer);
            Bind(CornerFields, sizeof(Corner), 0);
            glDrawArrays(GL_TRIANGLES, GLint(batch.First), GLsizei(batch.Count));
        } else {
            glUseProgram(m_quadProgram);
            glUniform1f(glGetUniformLocation(m_quadProgram, "pageSide"), float(m_pageSide));
            glBindVertexArray(m_quads);
            glBindBuffer(GL_ARRAY_BUFFER, m_quadBuffer);
            // The first vertex of an instanced draw doesn't move per-instance attributes, so the
            // start of the batch goes into the pointers: a First of 3 begins 3 * sizeof(Quad)
            // bytes in.
            Bind(QuadFields, sizeof(Quad), batch.First * sizeof(Quad));
            glDrawArraysInstanced(GL_TRIANGLE_STRIP, 0, 4, GLsizei(batch.Count));
        }
    }
}

// Draws what Take kept last, so it can be repeated without a painter.
void Graphics::Present(Vector2Int windowSize) {
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    Fill(m_shown, windowSize);
}

Pixels Graphics::Read() {
    // GL refuses a texture without area, so an empty painting is read as a single pixel.
    const Vector2Int size = glm::max(m_shown.Size, Vector2Int(1, 1));
    Resize(size);
    // Resize binds this frame only when the size has changed.
    glBindFramebuffer(GL_FRAMEBUFFER, m_frame);
    Fill(m_shown, size);
    Pixels pixels{size.x, size.y, std::vector<uint8_t>(size_t(size.x) * size_t(size.y) * 4)};
    glReadPixels(0, 0, size.x, size.y, GL_RGBA, GL_UNSIGNED_BYTE, pixels.Rgba.data());
    const size_t row = size_t(size.x) * 4;
    // GL returns the bottom row first, so rows are swapped from both ends: with 5 rows, 0 with 4
    // and 1 with 3, while row 2 stays.
    for (size_t low = 0, high = size_t(size.y); low + 1 < high; ++low) {
        --high;
        std::swap_ranges(pixels.Rgba.begin() + long(low * row), pixels.Rgba.begin() + long((low + 1) * row),
                         pixels.Rgba.begin() + long(high * row));
    }
    return pixels;
}

}  // namespace Engine
