/*
 * Finds one typeface per weight through fontconfig and lets FreeType measure and rasterise its
 * characters. Both public functions share one set of faces, built on first use, and hold its lock
 * while they work, because FreeType objects can't serve several threads at once. Without a
 * typeface, Advance falls back to fixed steps and Draw returns empty images.
 */
#include "engine/Render/Font.h"

#include <fontconfig/fontconfig.h>
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include "engine/Core/Log.h"

namespace Engine {
namespace {

// The range from 0x2000 to 0x2E7F counts as narrow although it lies above 0x1100.
bool IsWide(char32_t c) {
    return c >= 0x1100 && !(c >= 0x2000 && c < 0x2E80);
}

// One typeface with the advances that it has been asked for.
struct Face {
    FT_Face Handle = nullptr;
    // One slot for each character below 0x10000; -1 marks a step that nobody has asked for yet.
    std::vector<float> Advances = std::vector<float>(0x10000, -1.0f);

    Face(FT_Library library, FontWeight weight) {
        const char* wanted = weight == FontWeight::Bold ? "Noto Sans CJK SC,sans:lang=zh-cn:weight=200"
                                                        : "Noto Sans CJK SC,sans:lang=zh-cn:weight=80";
        FcPattern* pattern = FcNameParse(reinterpret_cast<const FcChar8*>(wanted));
        FcConfigSubstitute(nullptr, pattern, FcMatchPattern);
        FcDefaultSubstitute(pattern);
        FcResult result;
        FcPattern* match = FcFontMatch(nullptr, pattern, &result);
        FcChar8* file = nullptr;
        int index = 0;
        if (match && FcPatternGetString(match, FC_FILE, 0, &file) == FcResultMatch) {
            FcPatternGetInteger(match, FC_INDEX, 0, &index);
            // FT_New_Face returns 0 on success. `file` belongs to the match, so the face has to be
            // opened before the match is destroyed.
            if (FT_New_Face(library, reinterpret_cast<const char*>(file), index, &Handle)) Handle = nullptr;
        }
        if (match) FcPatternDestroy(match);
        FcPatternDestroy(pattern);
        if (!Handle) Log::Warning("No typeface found: texts can't be drawn. The package fonts-noto-cjk has one.");
    }
};

struct Faces {
    std::mutex Lock;
    FT_Library Library = nullptr;
    FT_Stroker Stroker = nullptr;
    std::array<std::unique_ptr<Face>, 2> ByWeight;

    Faces() {
        if (FT_Init_FreeType(&Library) || FT_Stroker_New(Library, &Stroker))
            Log::Error("The type renderer could not start.");
    }
    // The faces and the stroker were made from the library, so they go before it.
    ~Faces() {
        for (auto& face : ByWeight)
            if (face && face->Handle) FT_Done_Face(face->Handle);
        if (Stroker) FT_Stroker_Done(Stroker);
        if (Library) FT_Done_FreeType(Library);
    }
    Face& Get(FontWeight weight) {
        auto& face = ByWeight[static_cast<size_t>(weight)];
        if (!face) face = std::make_unique<Face>(Library, weight);
        return *face;
    }
};

Faces& TheFaces() {
    static Faces faces;
    return faces;
}

}  // namespace

float Font::Advance(char32_t character, FontWeight weight) {
    Faces& faces = TheFaces();
    std::lock_guard guard(faces.Lock);
    Face& face = faces.Get(weight);
    float once = -1;
    // Characters from 0x10000 up have no slot: they use the local variable and are measured again
    // on each call.
    float& advance = character < face.Advances.size() ? face.Advances[character] : once;
    if (advance < 0) {
        // The fallback is written first, so it stays when there is no face or the load fails.
        advance = IsWide(character) ? 1.0f : 0.55f;
        // Unscaled metrics come in font units: 500 units at 1000 per em make a step of 0.5.
        if (face.Handle && !FT_Load_Char(face.Handle, character, FT_LOAD_NO_SCALE))
            advance = float(face.Handle->glyph->metrics.horiAdvance) / float(face.Handle->units_per_EM);
    }
    return advance;
}

Font::GlyphImage Font::Draw(char32_t character, FontWeight weight, float size, float outline, float shift) {
    Faces& faces = TheFaces();
    std::lock_guard guard(faces.Lock);
    const FT_Face face = faces.Get(weight).Handle;
    GlyphImage image;
    // FreeType counts in 1/64 of a pixel, so 1.5 pixels become 96. At 72 dots per inch a point is
    // a pixel, which lets the size be passed as points.
    const auto units = [](float pixels) { return static_cast<FT_Pos>(std::lround(pixels * 64)); };
    // Light hinting sharpens the horizontal strokes and leaves the widths alone.
    if (!face || FT_Set_Char_Size(face, 0, std::max<FT_Pos>(units(size), 64), 72, 72)
        || FT_Load_Char(face, character, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP)
        || face->glyph->format != FT_GLYPH_FORMAT_OUTLINE)
        return image;
    // Shifted before the glyph is copied out of the slot, so that the fill and the stroked border
    // both move.
    FT_Outline_Translate(&face->glyph->outline, units(shift), 0);

    FT_Glyph glyph;
    if (FT_Get_Glyph(face->glyph, &glyph)) return image;
    if (outline > 0) {
        FT_Stroker_Set(faces.Stroker, units(outline), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        // The outer border takes the place of the glyph, so what gets drawn is the whole letter
        // grown by `outline`, not a hollow ring.
        FT_Glyph_StrokeBorder(&glyph, faces.Stroker, false, true);
    }
    // On success the bitmap glyph replaces the outline glyph, which is freed; the single
    // FT_Done_Glyph below therefore fits both outcomes.
    if (!FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, true)) {
        const auto* drawn = reinterpret_cast<FT_BitmapGlyph>(glyph);
        image.Width = int(drawn->bitmap.width);
        image.Height = int(drawn->bitmap.rows);
        image.Left = drawn->left;
        image.Top = drawn->top;
        image.Coverage.resize(size_t(image.Width) * size_t(image.Height));
        // Rows of the bitmap lie `pitch` bytes apart, which may be more than the width; the copy
        // packs them.
        for (int row = 0; row < image.Height; ++row)
            std::copy_n(drawn->bitmap.buffer + row * drawn->bitmap.pitch, image.Width,
                        image.Coverage.data() + row * image.Width);
    }
    FT_Done_Glyph(glyph);
    return image;
}

}  // namespace Engine
