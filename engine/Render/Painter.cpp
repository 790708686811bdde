/*
 * Turns canvases and world sprites into a painting: quads, triangle corners, and batches that keep
 * the order in which they were drawn. Begin comes first in a frame, since it empties the painting
 * and advances the frame count by which pictures age. Boxes and characters mostly become quads;
 * sprites, meshes, lines and figures become triangles. Whatever needs a picture or character asks
 * Find, which reserves room on a page at first use and queues the content for upload; TakeIn later
 * marks a picture as made. Between BeginPicture and EndPicture the same drawing goes into a
 * picture instead.
 */
#include "engine/Render/Painter.h"

#include "engine/Core/Log.h"
#include "engine/Render/PositionMap.h"

namespace Engine {
namespace {

// Red lies in the lowest byte and opacity in the highest, which is why other methods test opacity
// with >> 24. Each part is clamped and rounded: 0.5 becomes 128, and 1.45 becomes 255.
uint32_t Pack(const Colour& colour) {
    const auto part = [](float value) { return uint32_t(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f); };
    return part(colour.r) | part(colour.g) << 8 | part(colour.b) << 16 | part(colour.a) << 24;
}
uint8_t Byte(float share) {
    return uint8_t(std::clamp(share, 0.0f, 1.0f) * 255 + 0.5f);
}
uint16_t Short(float share) {
    return uint16_t(std::clamp(share, 0.0f, 1.0f) * 65535 + 0.5f);
}
Colour Multiply(const Colour& a, const Colour& b) {
    return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a};
}
Colour ToColour(const Vector4* v) {
    return v ? Colour{v->x, v->y, v->z, v->w} : Colour{1, 1, 1, 1};
}

// With what shines on it, with the ice on it, and with what is left of it when it dissolves.
Colour ColourOf(const SpriteList& sprites, const SpriteList::Sprite& sprite) {
    static const PropertyId Light = PropertyOf("_FresnelColor"), Begin = PropertyOf("_TimeOffset"),
                            Shines = PropertyOf("USE_FRESNEL_ON"), Dissolves = PropertyOf("USE_DISSOLVE_ON"),
                            Frozen = PropertyOf("USE_STATE_FROZEN");
    constexpr float Seconds = 0.6f;
    constexpr Colour Ice{0.65f, 0.9f, 1.45f, 1};
    Colour colour = ToColour(sprites.Find(sprite, Property::Color));
    // The opacity of the tint and the separate _Alpha multiply: 0.5 and 0.5 leave 0.25.
    colour.a *= sprites.Float(sprite, Property::Alpha, 1);
    if (sprite.Material->Float(Frozen) > 0) colour = Multiply(colour, Ice);
    const Vector4* light = sprites.Find(sprite, Light);
    float white = 0;
    if (const Vector4* begin = sprite.Material->Find(Begin)) {
        // Falls from 1 to 0 within Seconds of the begin: 0.15 seconds after it, 0.75 is left. A
        // dissolving sprite fades by it, a shining one is whitened by it.
        const float left = 1 - Clamp01((GlobalValue(Property::Time).y - begin->x) / Seconds);
        if (sprite.Material->Float(Dissolves) > 0) colour.a *= left;
        if (!light && sprite.Material->Float(Shines) > 0) white = left;
    }
    // The fourth number of the light is its strength. The sum may exceed 1 on purpose: DrawSheet
    // reads the excess as a flash before Pack clamps it.
    const Vector4 shine = light ? *light * light->w : Vector4(white);
    return {colour.r + shine.x, colour.g + shine.y, colour.b + shine.z, colour.a};
}

// The triangles of a part of a rectangle that knows pictures and colours only. They are drawn together with the meshes
// and lines around them, and quickly. `flash` turns it white.
template <class F>
void ToTriangles(const Painter::Quad& quad, float flash, int pageSide, F&& add, const Rect& part = {0, 0, 1, 1}) {
    Painter::Corner corner{};
    // Pages count from 1 here, because 0 stands for a corner without a picture.
    corner.Page = quad.Source == Painter::PicturePage ? float(quad.Page + 1) : 0;
    corner.Part = {0, 0, 1, 1};
    corner.HalfWidth = flash;
    // Neighbours on the page must not shine in.
    const Vector2 from(quad.Uv.x, quad.Uv.y), to(quad.Uv.z, quad.Uv.w),
        rim = glm::sign(to - from) * 0.5f / float(pageSide);
    // Bit 0 of the number means right and bit 1 means top, so 0, 1, 2 and 2, 1, 3 are two
    // triangles that share a diagonal.
    for (const int i : {0, 1, 2, 2, 1, 3}) {
        const Vector2 at(i & 1 ? part.Right() : part.x, i & 2 ? part.Top() : part.y);
        corner.Position = quad.Origin + quad.X * at.x + quad.Y * at.y;
        // Position and picture are cut by the same share, so a smaller part shows the same image
        // with its margins left out, not a squeezed one.
        corner.Uv = glm::mix(from + rim, to - rim, at);
        corner.Colour = i & 2 ? quad.Top : quad.Bottom;
        add(corner);
    }
}

}  // namespace

void Painter::Begin(Vector2Int size, const Colour& background) {
    // At least one pixel each way, because placing things divides by the size.
    m_painting.Size = glm::max(size, Vector2Int(1, 1));
    m_painting.Background = background;
    Cover();
    m_picturePaintings.clear();
    ++m_frame;
    // Nobody but this list holds these any more, and no window has asked for them.
    std::erase_if(m_newPictures, [](const PictureUpload& upload) { return upload.Content->ReferenceCount() == 1; });
    // With INT_MAX every picture that still has its content counts as recently seen, so this pass
    // frees only the slots whose content has gone.
    if (m_released != Picture::Released()) {
        m_released = Picture::Released();
        FreePictures(INT_MAX);
    }
    // Characters can be thrown away only here: the painting has just been emptied, so no quad
    // points at their old places on the pages.
    if (m_glyphsFull) {
        m_glyphs.clear();
        m_newGlyphs.clear();
        m_glyphRoom.Clear();
        m_glyphsFull = false;
    }
}

void Painter::BeginPicture(const Picture& target, const Colour& background) {
    // There is room for one painting set aside, so pictures can't be begun inside each other.
    if (!ENGINE_EXPECT(!m_outer)) return;
    PictureSlot* const slot = Find(target);
    if (slot) slot->IsPainted = true;
    // Find may just have queued the target for upload. It gets its content by being painted, so
    // the entry has to go, and only after Find.
    std::erase_if(m_newPictures, [&](const PictureUpload& upload) { return upload.Id == target.Id(); });
    m_picturePaintings.push_back({{}, slot ? slot->Sizes : PictureSizes{}});
    // The outer painting waits here until EndPicture, and everything drawn meanwhile lands in the
    // new one, measured in the target's own size.
    m_outer = std::exchange(m_painting, Painting());
    m_painting.Size = {target.Width(), target.Height()};
    m_painting.Background = background;
}

void Painter::EndPicture() {
    if (!m_outer) return;
    // One step takes the finished painting out and puts the outer one back, so drawing goes on
    // where BeginPicture broke off.
    m_picturePaintings.back().Content = std::exchange(m_painting, std::move(*m_outer));
    m_outer.reset();
}

void Painter::Draw(const DrawList& canvas, const Placement2D& toPixels) {
    for (const DrawItem& item : canvas) {
        constexpr float Unseen = 1.5f / 255;
        // An item is skipped only when both its fill and its border are too faint, so a clear box
        // with a visible border is still drawn.
        if (item.Tint.a < Unseen && item.BorderColour.a < Unseen) continue;
        const Vector2 a = toPixels * Vector2(item.Clip.x, item.Clip.y),
                      b = toPixels * Vector2(item.Clip.Right(), item.Clip.Top());
        // The placement may flip an axis, so the smaller and larger ends are sorted out after the
        // transform. The result holds left, bottom, right and top in whole pixels.
        const Vector4 clip = glm::round(Vector4(glm::min(a, b), glm::max(a, b)));
        if (clip.x >= clip.z || clip.y >= clip.w) continue;
        if (item.Text)
            DrawText(item, toPixels * item.Place, clip);
        else if (item.Figure)
            DrawFigure(item, toPixels * item.Place, clip);
        else
            DrawBox(item, toPixels * item.Place, clip);
    }
}

void Painter::Draw(const DrawList& canvas, const Camera& camera, float z) {
    const auto pixels = [&](float x, float y) { return Vector2(camera.WorldToScreen({x, y, z})); };
    // Three points are enough to describe the canvas on the screen. If (0, 0) lands on (100, 50)
    // and (1, 0) on (140, 50), the x axis becomes (40, 0), 40 pixels for each unit.
    const Vector2 origin = pixels(0, 0);
    Draw(canvas, {pixels(1, 0) - origin, pixels(0, 1) - origin, origin});
}

void Painter::Draw(const SpriteList& sprites, const SpecialView& view) {
    static const PropertyId Layer = PropertyOf("_Layer");
    const Matrix4 toClip = view.ToClip();
    const auto isSeen = [&](const SpriteList::Sprite& sprite) {
        // A view with all bits set skips the lookup. Otherwise the layer picks a bit, and & 31
        // keeps the shift within the number: layer 5 is seen when Layers contains 32.
        return view.Layers == ~0u || view.Layers >> (int(sprites.Float(sprite, Layer, 0)) & 31) & 1;
    };
    for (const uint32_t number : sprites.Order()) {
        const SpriteList::Sprite& sprite = sprites[number];
        if (!sprite.Material || !isSeen(sprite)) continue;
        // The order of the tests matters: a bar may have a rectangular mesh too, so Health is
        // asked for before the size of the quad.
        if (!sprite.Mesh.Get())
            DrawLine(sprites, sprite, toClip);
        else if (sprites.Find(sprite, Property::Health))
            DrawBar(sprites, sprite, toClip);
        else if (sprite.Mesh->QuadSize().x > 0)
            DrawSheet(sprites, sprite, toClip);
        else
            DrawMesh(sprites, sprite, toClip);
    }
}

// --- canvas

void Painter::DrawBox(const DrawItem& item, const Placement2D& toPixels, const Vector4& clip) {
    Quad quad{};
    quad.Clip = clip;
    quad.Uv = {0, 0, 1, 1};
    const float scale = glm::length(toPixels.Y);
    // A border that exists never gets thinner than a pixel: width 1 at scale 0.3 rounds to 0 and
    // is raised to 1.
    const auto line = [&](float width) { return width > 0 ? std::max(1.0f, std::round(width * scale)) : 0; };
    quad.Radius = item.Radius * scale;
    quad.Border = line(item.Border);
    quad.Softness = item.Softness * scale;
    quad.Top = Pack(item.Tint);
    // A negative red in TintBelow means that there is no second colour, and the box is even from
    // top to bottom.
    quad.Bottom = item.TintBelow.r >= 0 ? Pack(item.TintBelow) : quad.Top;
    quad.Edge = Pack(item.BorderColour);
    quad.Fill = uint8_t(item.Fill);
    quad.FillAmount = Short(item.FillAmount);
    quad.Grey = Byte(item.Grey);
    quad.Shine = Short(item.Shine);

    // The ground covers the screen, and needs no more than a picture.
    constexpr float Large = 200'000;
    const Vector2 size(m_painting.Size);
    // True when neither the shape nor the clip rectangle takes anything away from the painting's
    // surface. Both uses below depend on it: dropping what lies underneath, and drawing as plain
    // triangles.
    const bool isWhole = item.Radius == 0 && item.Softness == 0 && item.FillAmount >= 1 && clip.x <= 0 && clip.y <= 0
                         && clip.z >= size.x && clip.w >= size.y;
    const bool isPlain = isWhole && quad.Border == 0 && item.Grey == 0 && quad.Shine == 0;
    // Edges that run along the pixels lie exactly between them, so that they stay sharp.
    const bool upright = toPixels.X.y == 0 && toPixels.Y.x == 0;
    // Only a cover without any transparency may discard what was drawn before. A picture counts as
    // opaque by the facts that TakeIn stored, so until those arrive the things below are kept.
    if (isWhole && upright && quad.Top >> 24 == 255 && quad.Bottom >> 24 == 255
        && (!item.Picture || IsOpaque(*item.Picture))) {
        const Vector2 a = toPixels * Vector2(item.Area.x, item.Area.y),
                      b = toPixels * Vector2(item.Area.Right(), item.Area.Top());
        const Vector2 from = glm::round(glm::min(a, b)), to = glm::round(glm::max(a, b));
        if (from.x <= 0 && from.y <= 0 && to.x >= size.x && to.y >= size.y) Cover();
    }
    // A clear box with nothing but a border would make the graphics card work through its whole
    // inside for nothing; AddFrame draws the sides alone.
    const bool isEmpty =
        !item.Picture && item.Softness == 0 && quad.Border > 0 && quad.Top >> 24 == 0 && quad.Bottom >> 24 == 0;

    const auto add = [&](const Rect& area, const Rect& uv) {
        Vector2 from = toPixels * Vector2(area.x, area.y), to = toPixels * Vector2(area.Right(), area.Top());
        if (upright && item.Softness == 0) {
            const Vector2 size = to - from;
            // Both edges are rounded, not edge and width, so boxes that touch before rounding
            // still touch after it.
            from = glm::round(from);
            to = glm::round(to);
            // Thin lines don't vanish.
            for (const int axis : {0, 1})
                if (from[axis] == to[axis] && std::abs(size[axis]) > 0.25f) to[axis] += size[axis] > 0 ? 1.0f : -1.0f;
            PlaceInPixels(quad, from, {to.x - from.x, 0}, {0, to.y - from.y});
        } else {
            PlaceInPixels(quad, from, toPixels.Direction({area.width, 0}), toPixels.Direction({0, area.height}));
        }
        // This has to follow the placement, since SetPicture picks the size of the picture by the
        // quad's width and height in pixels.
        if (item.Picture) SetPicture(quad, *item.Picture, uv);
        // A plain box goes out as triangles from 200,000 pixels on: 640 by 360 makes 230,400 and
        // does, 400 by 300 makes 120,000 and stays a quad.
        if (isEmpty && upright)
            AddFrame(quad);
        else if (!isPlain || quad.Width * quad.Height < Large)
            Add(quad);
        else if (IsSeen(quad))
            ToTriangles(quad, 0, m_pictureRoom.Side(), [this](const Corner& corner) { Add(corner); });
    };

    const Vector4& slice = item.Slice;
    // Without borders to keep, the whole box is a single piece. Otherwise it is cut into three
    // columns and three rows below.
    if (!item.Picture || (slice.x <= 0 && slice.y <= 0 && slice.z <= 0 && slice.w <= 0)) return add(item.Area, item.Uv);

    // The borders keep their size as long as both fit, and shrink together when they don't.
    const Vector2 picture(float(item.Picture->Width()), float(item.Picture->Height()));
    const auto cuts = [](float start, float length, float low, float high) {
        // Borders of 20 and 20 in a length of 30 shrink by 0.75, which gives the cuts 0, 15, 15
        // and 30. The middle piece then has no width, and IsSeen drops it.
        const float shrink = low + high > length ? length / (low + high) : 1;
        return std::array{start, start + low * shrink, start + length - high * shrink, start + length};
    };
    const auto x = cuts(item.Area.x, item.Area.width, slice.x, slice.z),
               y = cuts(item.Area.y, item.Area.height, slice.y, slice.w);
    // The same cuts as shares of the picture: a border of 20 in a picture 100 wide ends at 0.2.
    // They don't shrink with the box, so a narrow box still shows the whole border.
    const std::array u{0.0f, slice.x / picture.x, 1 - slice.z / picture.x, 1.0f},
        v{0.0f, slice.y / picture.y, 1 - slice.w / picture.y, 1.0f};
    for (size_t row = 0; row < 3; ++row)
        for (size_t column = 0; column < 3; ++column)
            add({x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]},
                {u[column], v[row], u[column + 1] - u[column], v[row + 1] - v[row]});
}

void Painter::DrawText(const DrawItem& item, const Placement2D& toPixels, const Vector4& clip) {
    const TextLayout& text = *item.Text;
    const float scale = glm::length(toPixels.Y);
    // The axes are divided by the scale next, so text pressed to nothing must leave here.
    if (scale <= 0) return;
    const Vector2 right = toPixels.X / scale, up = toPixels.Y / scale;
    // Only text that is neither turned nor mirrored can be set on the pixel grid; anything else is
    // stretched and turned as a picture.
    const bool upright = glm::length(right - Vector2(1, 0)) < 0.001f && glm::length(up - Vector2(0, 1)) < 0.001f;
    const Vector2 corner(item.Area.x, item.Area.y);

    const auto pass = [&](float outline, Vector2 offset, const Colour* colour) {
        for (const TextLayout::Glyph& glyph : text.Glyphs) {
            const float size = glyph.Size * scale;
            // Every size has characters of its own. Steps too small to be seen save room while texts grow or shrink.
            const float step = size < 64 ? 0.25f : size < 128 ? 1 : 4;
            // A size of 30.1 is drawn at 30, 70.4 at 70 and 150 at 152. Beyond 400 the character
            // is drawn at 400 and enlarged.
            const float drawn = std::clamp(std::round(size / step) * step, 1.0f, 400.0f);
            Vector2 pen = toPixels * (corner + glyph.Pen + offset);
            int quarter = 0;
            if (upright) {
                // Sideways a character may stand on quarters of a pixel, which keeps the spacing
                // even. At 10.3 it is rounded to 41 quarters: the pen goes to 10, and quarter 1 is
                // drawn into the image. Rounding down keeps the quarter between 0 and 3 left of
                // zero too.
                const float x = std::round(pen.x * 4);
                pen = {std::floor(x / 4), std::round(pen.y)};
                quarter = int(x - pen.x * 4);
            }
            const GlyphSlot* slot = Find(glyph.Code, {text.Style.Weight, drawn, outline * scale}, quarter);
            // A space has a slot without width. No slot at all means that the pages are full; the
            // character is left out until Begin has emptied them.
            if (!slot || slot->Spot.Width == 0) continue;

            // Upright text is shown pixel for pixel, even when its size was rounded. Otherwise the
            // difference is made up here: size 500, drawn at 400, is stretched by 1.25.
            const float stretch = upright && drawn < 400 ? 1 : size / drawn;
            const Vector2 x = right * stretch, y = up * stretch;
            const PageSpot& spot = slot->Spot;
            Quad quad{};
            quad.Clip = clip;
            // Top is measured from the pen to the upper edge of the image, so the lower corner,
            // where a quad starts, lies at Top minus the height.
            PlaceInPixels(quad, pen + x * float(slot->Left) + y * float(slot->Top - spot.Height), x * float(spot.Width),
                          y * float(spot.Height));
            quad.Source = GlyphPage;
            quad.Page = uint8_t(spot.Page);
            // The rows of a page run downwards while the quad runs upwards, so the vertical ends
            // are swapped.
            quad.Uv = Vector4(spot.X, spot.Y + spot.Height, spot.X + spot.Width, spot.Y) / float(m_glyphRoom.Side());
            quad.Top = quad.Bottom = Pack(Multiply(colour ? *colour : glyph.Colour, item.Tint));
            quad.FillAmount = 65535;
            quad.Grey = Byte(item.Grey);
            Add(quad);
        }
    };
    const TextStyle& style = text.Style;
    // The passes lie on top of each other: shadow, outline, then the letters. The shadow uses the
    // outline's width too, or it would be thinner than the text that casts it.
    if (style.Shadow != Vector2(0, 0)) pass(style.Outline, style.Shadow, &style.ShadowColour);
    if (style.Outline > 0) pass(style.Outline, {0, 0}, &style.OutlineColour);
    pass(0, {0, 0}, nullptr);

    for (const TextLayout::Icon& icon : text.Icons) {
        DrawItem picture;
        picture.Area = {corner.x + icon.Area.x, corner.y + icon.Area.y, icon.Area.width, icon.Area.height};
        picture.Picture = icon.Picture;
        // Icons keep their own colours and take only the opacity of the text's tint.
        picture.Tint = {1, 1, 1, item.Tint.a};
        picture.Grey = item.Grey;
        DrawBox(picture, toPixels, clip);
    }
}

void Painter::DrawFigure(const DrawItem& item, const Placement2D& toPixels, const Vector4& clip) {
    std::vector<Vector2> outline, cut;
    for (const Shapes::Part& part : item.Figure->Parts) {
        outline.clear();
        for (const Vector2& point : part.Outline) outline.push_back(toPixels * point);
        // Triangles know no clipping, so each edge of the clip rectangle cuts the outline here.
        for (int edge = 0; edge < 4; ++edge) {
            // Edges 0 to 3 are left, bottom, right and top, matching the order in the clip vector.
            // The sign makes the distance positive inside for all four.
            const int axis = edge % 2;
            const float sign = edge < 2 ? 1.0f : -1.0f;
            const auto inside = [&](Vector2 point) { return (point[axis] - clip[edge]) * sign; };
            cut.clear();
            for (size_t i = 0; i < outline.size(); ++i) {
                const Vector2 from = outline[i], to = outline[(i + 1) % outline.size()];
                const float a = inside(from), b = inside(to);
                if (a >= 0) cut.push_back(from);
                // A new point goes where the line crosses the edge. With distances -2 and 6 the
                // share is -2 / -8, so the crossing lies a quarter of the way along.
                if ((a < 0) != (b < 0)) cut.push_back(from + (to - from) * (a / (a - b)));
            }
            // The next edge cuts what this one has left, and the two lists trade places so that
            // their memory is reused.
            std::swap(outline, cut);
        }
        Corner corner{};
        corner.Colour = Pack(Multiply(part.Fill, item.Tint));
        const auto add = [&](Vector2 point) {
            corner.Position = Vector4(point * 2.0f / Vector2(m_painting.Size) - 1.0f, 0, 1);
            Add(corner);
        };
        // The triangles fan out from the first point, which fills the outline correctly when it is
        // convex. An outline cut down to fewer than three points draws nothing.
        for (size_t i = 2; i < outline.size(); ++i) {
            add(outline[0]);
            add(outline[i - 1]);
            add(outline[i]);
        }
    }
}

// --- world

void Painter::DrawSheet(const SpriteList& sprites, const SpriteList::Sprite& sprite, const Matrix4& toClip) {
    const Colour colour = ColourOf(sprites, sprite);
    if (colour.a <= 0) return;

    // What is brighter than white flashes, and is pressed together by the blow.
    const float flash = Clamp01(std::max({colour.r, colour.g, colour.b}) - 1);
    Quad quad{};
    const auto texture = sprite.Material->Texture(Property::MainTex);
    // Missing or zero counts become one frame, so the sheet is never divided by zero.
    const int across = std::max(1, int(sprites.Float(sprite, Property::Horizontal, 1))),
              down = std::max(1, int(sprites.Float(sprite, Property::Vertical, 1)));
    const Picture* sheet = texture ? &texture->AsSheet(across, down) : nullptr;
    // At full flash a sprite of 100 by 100 becomes 112 wide and 84 high. The rectangle below still
    // starts at half the unpressed height, so the lower edge stays where it stood.
    const Vector2 size = sprite.Mesh->QuadSize() * (sheet ? sheet->FrameRoom() : 1),
                  pressed = size * Vector2(1 + 0.12f * flash, 1 - 0.16f * flash);
    PlaceInWorld(quad, toClip * sprite.World, {-pressed.x / 2, -size.y / 2, pressed.x, pressed.y});
    quad.Top = quad.Bottom = Pack(colour);
    quad.FillAmount = 65535;
    Rect filled{0, 0, 1, 1};
    if (sheet) {
        static const PropertyId speed = PropertyOf("_AnimMultiple");
        const Vector4* manual = sprites.Find(sprite, Property::TimeManual);
        // The sprite's own clock wins over the game's. Otherwise the time runs from _TimeOrigin,
        // or from zero on the game's clock when there is none.
        const float elapsed =
            manual ? manual->x : GlobalValue(Property::Time).y - sprites.Float(sprite, Property::TimeOrigin, 0);
        const Rect frame =
            SheetFrame(across, down, int(sprites.Float(sprite, Property::Row, 0)),
                       elapsed * sprites.Float(sprite, speed, 1), sprites.Float(sprite, Property::TimeTotal, 0));
        const Vector2Int frames(across, down);
        const PictureSlot* const slot = SetPicture(quad, *sheet, frame, frames);
        // The filled part is trusted only when the slot was registered with the same division into
        // frames. Otherwise the full rectangle is drawn, which costs more but cuts nothing off.
        if (slot && slot->Frames == frames) filled = slot->Facts.Filled;
    }
    if (IsSeen(quad))
        ToTriangles(
            quad, flash, m_pictureRoom.Side(), [this](const Corner& corner) { Add(corner); }, filled);
}

void Painter::DrawBar(const SpriteList& sprites, const SpriteList::Sprite& sprite, const Matrix4& toClip) {
    const float alpha = sprites.Float(sprite, Property::Alpha, 1);
    // A missing Show counts as 1, so bars are visible unless something hides them.
    if (sprites.Float(sprite, Property::Show, 1) < 0.5f || alpha <= 0) return;
    const float width = sprite.Mesh->QuadSize().x > 0 ? sprite.Mesh->QuadSize().x : 1,
                height = width * sprites.Float(sprite, Property::ScaleY, 0.14f);

    const auto add = [&](const Rect& area, const Colour& colour, const Picture* picture = nullptr) {
        Quad quad{};
        PlaceInWorld(quad, toClip * sprite.World, area);
        quad.Top = quad.Bottom = Pack(colour);
        if (picture) SetPicture(quad, *picture, {0, 0, 1, 1});
        if (IsSeen(quad)) ToTriangles(quad, 0, m_pictureRoom.Side(), [this](const Corner& corner) { Add(corner); });
    };
    // A plate with a file appears in its own colours, dimmed only by the bar's opacity; without
    // one a dark, slightly clear rectangle takes its place.
    const auto plate = sprite.Material->Texture(Property::BgTex);
    const bool hasPlate = plate && plate->HasFile();
    add({-width / 2, -height / 2, width, height},
        hasPlate ? Colour{1, 1, 1, alpha} : Colour{0.05f, 0.05f, 0.08f, 0.8f * alpha},
        hasPlate ? plate.Get() : nullptr);

    // ToColour would make a missing tint white, so the green is chosen here before it is called.
    const Vector4* tint = sprites.Find(sprite, Property::Color);
    const Colour colour = Multiply(tint ? ToColour(tint) : Colour{0.36f, 0.82f, 0.31f, 1}, {1, 1, 1, alpha});
    // For width 1 and height 0.14 the rim is 0.0252 on each side. The room inside is 0.9496 long,
    // so a health of 0.5 fills 0.4748 of it from the left.
    const float rim = height * 0.18f, inside = height - 2 * rim;
    const float filled = (width - 2 * rim) * Clamp01(sprites.Float(sprite, Property::Health, 1));
    add({rim - width / 2, rim - height / 2, filled, inside}, Multiply(colour, {0.75f, 0.75f, 0.75f, 1}));
    // The brighter upper half is laid over the darker full height, so it has to come second.
    add({rim - width / 2, 0, filled, inside / 2}, colour);
}

void Painter::DrawMesh(const SpriteList& sprites, const SpriteList::Sprite& sprite, const Matrix4& toClip) {
    static const PropertyId Waves = PropertyOf("_WaveScale4"), Positions = PropertyOf("_PositionMap"),
                            Moment = PropertyOf("_AnimationData"), Frames = PropertyOf("_MaxFrames"),
                            Smooth = PropertyOf("USE_INTERPOLATION_ON");
    // The wave property alone decides this, and DrawWater relies on it being there.
    if (sprites.Find(sprite, Waves)) return DrawWater(sprites, sprite, toClip);
    const Mesh& mesh = *sprite.Mesh;
    const Matrix4 matrix = toClip * sprite.World;
    const Colour colour = ColourOf(sprites, sprite);
    // Never placed and never drawn; it only carries the page and the picture's position there. As
    // its width is 0, SetPicture gives it the largest size.
    Quad page{};
    if (const auto texture = sprite.Material->Texture(Property::MainTex)) SetPicture(page, *texture, {0, 0, 1, 1});
    const Vector4* moment = sprites.Find(sprite, Moment);
    // Positions come from the map only when the sprite has a moment and a map is found; otherwise
    // the mesh stands still in its own shape.
    const auto moves = moment ? PositionMaps::Of(sprites.Float(sprite, Positions, 0)) : nullptr;
    const int frames = int(sprites.Float(sprite, Frames, 1));
    const bool smooth = sprites.Float(sprite, Smooth, 0) > 0;
    const auto place = [&](size_t corner) {
        return moves ? moves->Corner(corner, *moment, frames, smooth) : mesh.Positions[corner];
    };
    for (size_t i = 0; i + 2 < mesh.Indices.size(); i += 3) {
        const size_t triangle[] = {mesh.Indices[i], mesh.Indices[i + 1], mesh.Indices[i + 2]};
        // A triangle that names a point beyond the list is left out as a whole, and the others are
        // still drawn.
        if (std::any_of(triangle, triangle + 3, [&](size_t corner) { return corner >= mesh.Positions.size(); }))
            continue;
        for (const size_t corner : triangle) {
            Corner drawn{};
            drawn.Position = matrix * Vector4(place(corner), 1);
            if (corner < mesh.Uvs.size()) drawn.Uv = mesh.Uvs[corner];
            drawn.Page = page.Source == PicturePage ? float(page.Page + 1) : 0;
            // Uv counts within the picture here, and Part says where that picture lies on its
            // page. ToTriangles does the reverse: page positions in Uv, and the whole page as
            // Part.
            drawn.Part = page.Uv;
            drawn.Colour = Pack(corner < mesh.Colours.size() ? Multiply(colour, mesh.Colours[corner]) : colour);
            Add(drawn);
        }
    }
}

// The material says how dense four waves are, and how far they have come; and it may have a picture of what the camera
// would see in the water's mirror, and one of what lies below.
void Painter::DrawWater(const SpriteList& sprites, const SpriteList::Sprite& sprite, const Matrix4& toClip) {
    static const PropertyId Waves = PropertyOf("_WaveScale4"), Offset = PropertyOf("_WaveOffset"),
                            Reflection = PropertyOf("_ReflectionTex"), Refraction = PropertyOf("_RefractionTex");
    // A net of small squares over the shape, upright or lying, whichever is larger.
    constexpr int Columns = 32, Rows = 16;
    const Bounds bounds = sprite.Mesh->Bounds();
    // The larger extent decides whether the rows climb along y or run into the depth along z.
    const int up = bounds.Extents.y >= bounds.Extents.z ? 1 : 2;
    // Read without a check, because DrawMesh calls this only after finding the property.
    const Vector4 scale = *sprites.Find(sprite, Waves);
    const Vector4* moved = sprites.Find(sprite, Offset);
    const Vector4 offset = moved ? *moved : Vector4(0);
    struct Node {
        Vector4 Position;
        float Wave;  // -1 to 1
    };
    std::vector<Node> nodes;
    for (int row = 0; row <= Rows; ++row)
        for (int column = 0; column <= Columns; ++column) {
            // Starts at the lowest corner and moves along two axes; the third stays at its
            // minimum, so the net is flat.
            Vector3 point = bounds.Min();
            point.x += bounds.Extents.x * 2 * float(column) / Columns;
            point[up] += bounds.Extents[up] * 2 * float(row) / Rows;
            const Vector3 place(sprite.World * Vector4(point, 1));
            // Four waves run along x, along the other axis and along both diagonals. They are
            // measured in the world, so pieces of water with the same scale and offset continue
            // each other's waves. A phase of 1 is one full wave.
            const Vector4 phase =
                (Vector4(place.x, place[up], place.x + place[up], place[up] - place.x) * scale + offset);
            const Vector4 waves = glm::sin(phase * (2 * Pi));
            nodes.push_back({toClip * Vector4(place, 1), (waves.x + waves.y + waves.z + waves.w) / 4});
        }

    // Where both pictures show what a straight view through the screen would meet, but for the waves.
    const auto add = [&](const Picture* picture, const Colour& colour, float foam) {
        Quad page{};
        if (picture) SetPicture(page, *picture, {0, 0, 1, 1});
        for (int row = 0; row < Rows; ++row)
            for (int column = 0; column < Columns; ++column) {
                // A row has 33 nodes. The square in row 1, column 2 starts at node 35, and the
                // node above that is 68.
                const size_t first = size_t(row * (Columns + 1) + column), above = first + Columns + 1;
                const size_t square[] = {first, first + 1, above, above, first + 1, above + 1};
                // The division by w below makes no sense for points at or behind the camera, so a
                // square with such a node is dropped.
                if (std::any_of(square, square + 6, [&](size_t node) { return nodes[node].Position.w <= 0; })) continue;
                for (const size_t number : square) {
                    const Node& node = nodes[number];
                    Corner corner{};
                    // Dividing here leaves w at 1, so the picture is spread evenly over the screen
                    // and not by depth, as a view through the screen needs.
                    corner.Position = Vector4(Vector3(node.Position) / node.Position.w, 1);
                    // The middle of the screen reads the picture at 0.5, and a full wave moves
                    // that to 0.51. The clamp keeps the waves from reaching over the picture's
                    // edge.
                    corner.Uv = glm::clamp(Vector2(corner.Position) * 0.5f + 0.5f + node.Wave * 0.01f, 0.002f, 0.998f);
                    corner.Page = page.Source == PicturePage ? float(page.Page + 1) : 0;
                    corner.Part = page.Uv;
                    const float light = 1 + foam * node.Wave;
                    corner.Colour = Pack({colour.r * light, colour.g * light, colour.b * light, colour.a});
                    Add(corner);
                }
            }
    };
    const Vector4* tint = sprites.Find(sprite, Property::Color);
    const Colour water = tint ? ToColour(tint) : Colour{0.16f, 0.36f, 0.5f, 1};
    const auto below = sprite.Material->Texture(Refraction), above = sprite.Material->Texture(Reflection);
    // The plain colour goes first as the ground; what lies below and then the mirror image are
    // laid over it, half clear, and either may be missing.
    add(nullptr, water, 0.25f);
    if (below) add(below.Get(), {1, 1, 1, 0.5f}, 0);
    if (above) add(above.Get(), {0.8f, 0.9f, 1, 0.6f}, 0.15f);
}

void Painter::DrawLine(const SpriteList& sprites, const SpriteList::Sprite& sprite, const Matrix4& toClip) {
    std::vector<Vector3> points;
    for (const Vector3& point : sprites.PointsOf(sprite))
        if (points.empty() || Vector2(point) != Vector2(points.back())) points.push_back(point);
    if (points.size() < 2 || sprite.Width <= 0) return;

    const Colour colour = ColourOf(sprites, sprite);
    Quad page{};
    if (const auto texture = sprite.Material->Texture(Property::MainTex)) SetPicture(page, *texture, {0, 0, 1, 1});
    static const PropertyId scroll = PropertyOf("_Scroll");
    const float begin = sprites.Float(sprite, scroll, 0);  // where the picture begins

    const auto across = [&](size_t segment) {
        const Vector2 along = glm::normalize(Vector2(points[segment + 1] - points[segment]));
        // A quarter turn to the left of the direction, with length 1.
        return Vector2(-along.y, along.x);
    };
    const auto pair = [&](size_t i, float length) {
        // At both ends the two directions come from the same piece, so the line ends squarely.
        const Vector2 before = across(i > 0 ? i - 1 : 0), after = across(std::min(i, points.size() - 2));
        // Where two pieces meet, their edges do too; sharp turns are cut short.
        const Vector2 middle = before + after;
        // The value is 1 plus the cosine of the turn. Straight on it is 2 and the reach stays half
        // the width; at a right angle it is 1 and the reach grows by 1.41 to meet the corner. Past
        // 120 degrees it drops below 0.5, and the piece before sets the edge.
        const float bend = glm::dot(middle, before);
        const Vector2 reach = (bend > 0.5f ? middle / bend : before) * sprite.Width / 2.0f;
        std::array<Corner, 2> corners{};
        for (const int side : {0, 1}) {
            Corner& corner = corners[size_t(side)];
            corner.Position = toClip * Vector4(points[i] + Vector3(side ? reach : -reach, 0), 1);
            // The picture advances by one for each width of line travelled: length 6 at width 2
            // gives 3, before TextureScale multiplies it.
            corner.Uv = {begin + length / sprite.Width * sprite.Material->TextureScale.x, float(side)};
            corner.Page = page.Source == PicturePage ? float(page.Page + 1) : 0;
            corner.Part = page.Uv;
            corner.Side = side ? 1.0f : -1.0f;
            corner.Colour = Pack(colour);
        }
        const Vector4 width = corners[1].Position - corners[0].Position;
        const float pixels =
            glm::length(Vector2(width) * Vector2(m_painting.Size)) / std::max(corners[0].Position.w, 1e-6f) / 4;
        corners[0].HalfWidth = corners[1].HalfWidth = std::max(pixels, 0.5f);
        return corners;
    };
    float length = 0;
    auto from = pair(0, 0);
    for (size_t i = 1; i < points.size(); ++i) {
        length += glm::length(Vector2(points[i] - points[i - 1]));
        const auto to = pair(i, length);
        // Both corners at a point serve the piece before and the piece after, so there are no gaps
        // at the joints.
        for (const Corner& corner : {from[0], from[1], to[0], to[0], from[1], to[1]}) Add(corner);
        from = to;
    }
}

// --- quads and their pictures

void Painter::PlaceInPixels(Quad& quad, Vector2 origin, Vector2 x, Vector2 y) const {
    const Vector2 scale = 2.0f / Vector2(m_painting.Size);
    // Pixels become the range -1 to 1: 200 of 800 becomes -0.5. The two sides are differences, so
    // they are scaled but not shifted.
    quad.Origin = Vector4(origin * scale - 1.0f, 0, 1);
    quad.X = Vector4(x * scale, 0, 0);
    quad.Y = Vector4(y * scale, 0, 0);
    quad.Width = glm::length(x);
    quad.Height = glm::length(y);
}

void Painter::PlaceInWorld(Quad& quad, const Matrix4& toClip, const Rect& area) const {
    quad.Origin = toClip * Vector4(area.x, area.y, 0, 1);
    // A column of the matrix is where that axis goes, including its share of w, so the far corners
    // of a tilted rectangle come out right in perspective.
    quad.X = toClip[0] * area.width;
    quad.Y = toClip[1] * area.height;
    // The size in pixels is an estimate by the depth of the origin corner. The lower limit on w
    // keeps the division finite.
    const Vector2 scale = Vector2(m_painting.Size) / 2.0f / std::max(quad.Origin.w, 1e-6f);
    quad.Width = glm::length(Vector2(quad.X) * scale);
    quad.Height = glm::length(Vector2(quad.Y) * scale);
    quad.Clip = {0, 0, m_painting.Size.x, m_painting.Size.y};
}

const Painter::PictureSlot* Painter::SetPicture(Quad& quad, const Picture& picture, const Rect& uv, Vector2Int frames) {
    const PictureSlot* const slot = Find(picture, frames);
    if (!slot) return nullptr;
    // The smallest that still has a pixel for every two on the screen.
    const PageSpot& full = slot->Sizes.front();
    // Tells how many pixels of the full size fall on one of the screen. A picture 512 wide shown
    // on 200 pixels gives 2.56 and takes the second size, 256 wide; on 100 it gives 5.12 and takes
    // the third.
    const float shrink = std::max(std::abs(uv.width) * float(full.Width) / std::max(quad.Width, 1.0f),
                                  std::abs(uv.height) * float(full.Height) / std::max(quad.Height, 1.0f));
    const PageSpot& spot = slot->Sizes[quad.Width <= 0 || shrink < 2.2f ? 0 : shrink < 4.4f ? 1 : 2];
    const float side = float(m_pictureRoom.Side());
    // Starts at the bottom row and goes up with a negative height, because pages are stored from
    // the top while uv counts from the bottom.
    const Vector2 from(float(spot.X), float(spot.Y + spot.Height)), size(float(spot.Width), -float(spot.Height));
    quad.Uv = Vector4(from + size * Vector2(uv.x, uv.y), from + size * Vector2(uv.Right(), uv.Top())) / side;
    quad.Source = PicturePage;
    quad.Page = uint8_t(spot.Page);
    return slot;
}

// False when all four corners lie beyond the same edge of the picture.
bool Painter::IsSeen(const Quad& quad) const {
    if (quad.Width <= 0 || quad.Height <= 0) return false;
    const Vector4 corners[] = {quad.Origin, quad.Origin + quad.X, quad.Origin + quad.Y, quad.Origin + quad.X + quad.Y};
    for (const int axis : {0, 1})
        for (const float side : {-1.0f, 1.0f})
            if (std::all_of(corners, corners + 4, [&](const Vector4& c) { return c[axis] * side > c.w; })) return false;
    return true;
}

void Painter::Add(const Quad& quad) {
    if (!IsSeen(quad)) return;
    // Quads and triangles live in separate lists, and the batches keep their order among each
    // other. A new batch starts only when the kind changes, so runs of the same kind are drawn
    // together.
    if (m_painting.Batches.empty() || m_painting.Batches.back().Triangles)
        m_painting.Batches.push_back({false, uint32_t(m_painting.Quads.size()), 0});
    m_painting.Quads.push_back(quad);
    ++m_painting.Batches.back().Count;
}

// Of an empty frame there are only its sides.
void Painter::AddFrame(Quad quad) {
    // The sides are shares of the box, with a pixel to spare. A border of 2 and a radius of 10 on
    // 100 by 50 give 0.03 across and 0.22 up, so the rounded corners lie fully within the top and
    // bottom strips.
    const float across = (quad.Border + 1) / quad.Width, up = (std::max(quad.Border, quad.Radius) + 1) / quad.Height;
    // Sides that would meet in the middle save nothing. Written this way round, the test also
    // sends a box without width or height to Add, which drops it.
    if (!(across < 0.5f && up < 0.5f)) return Add(quad);
    for (const Vector4& side : {Vector4(0, 0, 1, up), Vector4(0, 1 - up, 1, 1), Vector4(0, up, across, 1 - up),
                                Vector4(1 - across, up, 1, 1 - up)}) {
        // The placement stays that of the whole box, so border and radius keep their shape;
        // without a picture, Uv is free to say which part is meant.
        quad.Uv = side;
        Add(quad);
    }
}

// Nobody will see what has been drawn so far.
void Painter::Cover() {
    m_painting.Quads.clear();
    m_painting.Corners.clear();
    m_painting.Batches.clear();
}

void Painter::Add(const Corner& corner) {
    if (m_painting.Batches.empty() || !m_painting.Batches.back().Triangles)
        m_painting.Batches.push_back({true, uint32_t(m_painting.Corners.size()), 0});
    m_painting.Corners.push_back(corner);
    ++m_painting.Batches.back().Count;
}

Painter::PictureSlot* Painter::Find(const Picture& picture, Vector2Int frames) {
    constexpr int LongUnseen = 600;  // frames
    auto slot = m_pictures.find(picture.Id());
    if (slot == m_pictures.end()) {
        // Room is sought in the cheapest way first: on the present pages, then after dropping
        // pictures unseen for 600 frames, then on a new page. Last of all, every picture not
        // needed in this frame or the next gives way, except those that stay or are painted.
        auto sizes = Place(picture, false);
        if (!sizes) {
            FreePictures(LongUnseen);
            sizes = Place(picture, false);
        }
        if (!sizes) sizes = Place(picture, true);
        if (!sizes) {
            FreePictures(1);
            sizes = Place(picture, true);
        }
        if (!sizes) {
            Log::Warning("No room left on the graphics card for the picture " + picture.Address());
            return nullptr;
        }
        slot = m_pictures.emplace(picture.Id(), PictureSlot{&picture, *sizes, frames, 0}).first;
        m_newPictures.push_back({picture.Id(), &picture, *sizes, frames});
    }
    // Each use renews the slot's age, which is what keeps a picture in view from being freed in
    // the same frame.
    slot->second.LastFrame = m_frame;
    return &slot->second;
}

std::optional<Painter::PictureSizes> Painter::Place(const Picture& picture, bool grows) {
    // Pictures larger than a page are kept smaller.
    const float side = float(m_pictureRoom.Side()),
                shrink = std::min({1.0f, side / float(picture.PixelWidth()), side / float(picture.PixelHeight())});
    // On pages with a side of 2048, a picture of 4096 by 1024 is kept at 2048 by 512. Very narrow
    // pictures still get one pixel.
    int width = std::max(1, int(float(picture.PixelWidth()) * shrink)),
        height = std::max(1, int(float(picture.PixelHeight()) * shrink));
    const auto full = m_pictureRoom.Take(width, height, grows);
    if (!full) return {};
    PictureSizes sizes{*full, *full, *full};
    for (size_t i = 1; i < sizes.size(); ++i) {
        // Rounded up, so that no size reaches zero: 5 becomes 3, then 2.
        width = (width + 1) / 2;
        height = (height + 1) / 2;
        const auto smaller = m_pictureRoom.Take(width, height, grows);
        // Without growing it is all or nothing: the places already taken go back, so that Find can
        // make room and try again with nothing lost.
        if (!smaller && !grows) {
            while (i-- > 0) m_pictureRoom.Free(sizes[i]);
            return {};
        }
        sizes[i] = smaller.value_or(sizes[i - 1]);
    }
    return sizes;
}

bool Painter::Prepare(const Picture& picture, bool stays) {
    PictureSlot* const slot = Find(picture);
    if (!slot) return true;  // it will never show
    // One frame ahead, so the picture outlives a cleaning in the next frame even before it is
    // drawn there.
    slot->LastFrame = m_frame + 1;
    slot->Stays = slot->Stays || stays;
    // Painted pictures never pass through TakeIn, so either mark means that there is something to
    // show.
    return slot->IsMade || slot->IsPainted;
}

bool Painter::IsOpaque(const Picture& picture) const {
    // Only looks: asking reserves no room and doesn't renew the picture's age.
    const auto slot = m_pictures.find(picture.Id());
    return slot != m_pictures.end() && slot->second.Facts.IsOpaque;
}

bool Painter::TakeIn(uint32_t picture, const PictureSizes& sizes, const PictureFacts& facts) {
    const auto slot = m_pictures.find(picture);
    // Workers finish later, and by then the picture may have been freed or given other places.
    // Content made for the old places would overwrite whatever lies there now, so false tells the
    // caller to drop it.
    if (slot == m_pictures.end() || slot->second.Sizes != sizes) return false;
    slot->second.IsMade = true;
    slot->second.Facts = facts;
    return true;
}

// Gives back the room of pictures that have gone, and of those that nobody has seen for so many frames.
void Painter::FreePictures(int unseenFrames) {
    std::erase_if(m_pictures, [&](const auto& entry) {
        const PictureSlot& slot = entry.second;
        // What is prepared counts as seen in the next frame.
        const bool isNew = int(m_frame - slot.LastFrame) < unseenFrames;
        // Gone content overrules everything, even the marks for painted and staying pictures.
        if (slot.Content && (slot.IsPainted || slot.Stays || isNew)) return false;
        for (const PageSpot& spot : slot.Sizes) m_pictureRoom.Free(spot);
        // A waiting upload would otherwise write into room that may already belong to another
        // picture.
        std::erase_if(m_newPictures, [&](const PictureUpload& upload) { return upload.Id == entry.first; });
        return true;
    });
}

const Painter::GlyphSlot* Painter::Find(char32_t character, const GlyphStyle& style, int quarter) {
    // The key packs the character from bit 32, the size in quarters from bit 16, the outline in
    // quarters from bit 4, the weight in bits 2 and 3 and the quarter in the lowest two. Size 30
    // is stored as 120. The weight must stay below 4, or it would run into the outline.
    const uint64_t key = uint64_t(character) << 32 | uint64_t(std::lround(style.Size * 4)) << 16
                         | uint64_t(std::clamp(std::lround(style.Outline * 4), 0L, 4095L)) << 4
                         | uint64_t(style.Weight) << 2 | uint64_t(quarter);
    const auto known = m_glyphs.find(key);
    if (known != m_glyphs.end()) return &known->second;

    // The outline is rounded to quarters just as in the key, so the image doesn't depend on which
    // of several close widths asked first.
    Font::GlyphImage image =
        Font::Draw(character, style.Weight, style.Size, std::round(style.Outline * 4) / 4, float(quarter) / 4);
    // One pixel further out on the left and at the top, to make up for the rim added below.
    GlyphSlot slot{{}, image.Left - 1, image.Top + 1};
    // An image without pixels, such as a space, is remembered too, with an empty spot, so that the
    // font isn't asked for it again.
    if (image.Width > 0 && image.Height > 0) {
        // An empty rim, so that turned characters have smooth edges.
        const int width = image.Width + 2, height = image.Height + 2;
        const auto spot = m_glyphRoom.Take(width, height);
        if (!spot) {
            m_glyphsFull = true;  // the next frame starts with empty pages
            return nullptr;
        }
        // Starts as zeros, and each row is copied one down and one to the right, which leaves the
        // rim empty on all sides.
        std::vector<uint8_t> coverage(size_t(width) * size_t(height));
        for (int row = 0; row < image.Height; ++row)
            std::copy_n(image.Coverage.data() + row * image.Width, image.Width,
                        coverage.data() + (row + 1) * width + 1);
        slot.Spot = *spot;
        m_newGlyphs.push_back({std::move(coverage), *spot});
    }
    return &m_glyphs.emplace(key, slot).first->second;
}

}  // namespace Engine
