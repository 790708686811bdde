/*
 * Turns plain rectangles, pictures and theme boxes into draw items, and ties their stored fields
 * to the names used in data. Each Draw copies the item it is given, which already holds place,
 * clipping and the tint from outside, alters the copy and appends it to the list. An image with a
 * sprite shows that; without one, a style makes it a theme box of up to three items, and with
 * neither it is a plain rectangle or, with KeepAspect, nothing yet. The order of appending
 * matters, as later items cover earlier ones.
 */
#include "engine/UI/Graphic.h"

#include "engine/UI/ScrollView.h"

namespace Engine {

ENGINE_REGISTER(Graphic, Widget);
ENGINE_REGISTER(Image, Graphic);
ENGINE_REGISTER(RawImage, Graphic);
ENGINE_REGISTER(CanvasGroup, Widget);
ENGINE_REGISTER(ClipArea, Widget);

const FieldTable& Graphic::Fields() {
    static const FieldTable fields(
        {StoredField<&Graphic::m_colour>("Colour"), StoredField<&Graphic::m_takesHits>("TakesHits")});
    return fields;
}
const FieldTable& Image::Fields() {
    static const FieldTable fields = StoredFields<Image, Graphic>(
        {StoredField<&Image::m_sprite>("Sprite"), StoredField<&Image::m_style>("Style"),
         StoredField<&Image::m_filled>("Filled"), StoredField<&Image::m_fillMethod>("FillMethod"),
         StoredField<&Image::m_fillAmount>("FillAmount"), StoredField<&Image::m_keepAspect>("KeepAspect"),
         StoredField<&Image::m_grey>("Grey"), StoredField<&Image::m_shine>("Shine")});
    return fields;
}
const FieldTable& RawImage::Fields() {
    static const FieldTable fields = StoredFields<RawImage, Graphic>(
        {StoredField<&RawImage::m_texture>("Texture"), StoredField<&RawImage::m_part>("Part")});
    return fields;
}
const FieldTable& CanvasGroup::Fields() {
    static const FieldTable fields(
        {StoredField<&CanvasGroup::m_alpha>("Alpha"), StoredField<&CanvasGroup::m_takesHits>("TakesHits")});
    return fields;
}

// An empty text is a valid way to ask for no picture. Any other text fails when nothing was
// loaded, and by then the field has already lost its former picture.
bool FromText(std::string_view text, PictureField& field) {
    field.Value = Picture::Load(text);
    return text.empty() || field.Value;
}

namespace {

Colour Multiply(const Colour& a, const Colour& b) {
    return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a};
}

// Appends shadow, box and inner line in this order, so that each covers the one before. All three
// start from `base` and so share its clipping and fill amount.
void DrawBox(const BoxStyle& style, const Colour& colour, const DrawItem& base, DrawList& list) {
    const Rect& area = base.Area;
    if (style.Shadow > 0) {
        DrawItem shadow = base;
        shadow.Area = {area.x, area.y - style.ShadowDrop, area.width, area.height};
        shadow.Radius = style.Radius;
        shadow.Softness = style.Shadow;
        shadow.Tint = style.ShadowColour.Value;
        // Only alpha comes from outside: a fading box fades its shadow too, but a coloured tint
        // leaves the shadow's colour alone.
        shadow.Tint.a *= colour.a * base.Tint.a;
        list.push_back(std::move(shadow));
    }
    DrawItem box = base;
    const Colour tint = Multiply(colour, base.Tint);
    box.Tint = Multiply(style.Fill.Value, tint);
    box.Radius = style.Radius;
    box.Border = style.Border;
    box.BorderColour = Multiply(style.BorderColour.Value, tint);
    if (!style.Picture.empty()) {
        box.Picture = Picture::Load(style.Picture);
        box.Slice = style.Slice;
    } else if (style.FillBelow.IsGiven) {
        box.TintBelow = Multiply(style.FillBelow.Value, tint);
    }
    // Copied, not moved: the inner line goes on from the same item.
    list.push_back(box);
    if (style.Inset > 0) {
        const float in = style.Inset;
        box.Area = {area.x + in, area.y + in, area.width - 2 * in, area.height - 2 * in};
        // The radius shrinks with the area, so both curves share a centre: Radius 12 with Inset 4
        // gives 8. An inset beyond the radius gives square corners.
        box.Radius = std::max(0.0f, style.Radius - in);
        box.Border = 1;
        box.BorderColour = Multiply(style.InsetColour.Value, tint);
        // Only the border may show, or the inside would cover the box just added.
        box.Tint.a = box.TintBelow.a = 0;
        box.Picture = {};
        list.push_back(std::move(box));
    }
}

// The ground below a list ends where its contents do. An empty one keeps it: often there stand words in the middle.
Rect GroundOf(const Image& image, const Rect& all) {
    const auto list = image.Object().GetComponent<ScrollView>();
    const Rectangle* content = list ? list->Content() : nullptr;
    if (!content) return all;
    constexpr float Edges = 40;
    // A viewport of 600 with contents of 400 leaves 200, so a ground of 640 shrinks to 440.
    // Contents longer than the viewport make this negative, and the ground stays whole.
    const float left = list->Viewport()->Size().y - content->Size().y;
    const float height = left > 0 && content->Size().y > Edges ? std::max(all.height - left, 0.0f) : all.height;
    return {all.x, all.Top() - height, all.width, height};
}

}  // namespace

// --- Graphic

void Graphic::SetColour(const Colour& colour) {
    Set(m_colour, {colour, true});
}
void Graphic::SetAlpha(float alpha) {
    // This may be OwnColour. Setting it back makes it a given colour, so OwnColour no longer
    // counts afterwards.
    Colour colour = GetColour();
    colour.a = alpha;
    SetColour(colour);
}

// --- Image

const std::string& Image::SpriteAddress() const {
    static const std::string none;
    return Sprite() ? Sprite()->Address() : none;
}
void Image::SetSprite(Ref<const Picture> sprite) {
    // PreferredSize depends on the sprite, so a node that takes the size of its content must be
    // arranged again.
    SetAndArrange(m_sprite.Value, sprite);
}
void Image::SetNativeSize() {
    if (Sprite()) Node().SetSize(PreferredSize(0));
}
Vector2 Image::PreferredSize(float) const {
    return Sprite() ? Vector2(Sprite()->Width(), Sprite()->Height()) : Vector2(0, 0);
}
void Image::SetStyle(std::string_view style) {
    if (m_style == style) return;
    m_style = style;
    // PreferredSize doesn't look at the style, so no new layout is needed.
    Redraw();
}

void Image::Draw(const DrawItem& base, DrawList& list) {
    if (base.Area.width <= 0 || base.Area.height <= 0) return;
    const Colour colour = GetColour();
    DrawItem item = base;
    item.Fill = m_fillMethod;
    item.FillAmount = m_filled ? Clamp01(m_fillAmount) : 1;
    if (!Sprite() && !m_style.empty()) {
        item.Area = GroundOf(*this, item.Area);
        // Grey and shine are set further down, so a theme box shows neither.
        return DrawBox(Theme::Box(m_style), colour, item, list);
    }
    if (!Sprite() && m_keepAspect) return;  // its picture is still to come
    item.Tint = Multiply(colour, base.Tint);
    item.Grey = m_grey;
    item.Shine = m_shine;
    if (Sprite()) {
        item.Picture = Sprite();
        const Rect& place = item.Area;
        const Vector2 size = PreferredSize(0);
        if (m_style == "Cover") {
            // What juts out of the node is cut off on both sides.
            const float scale = std::max(place.width / size.x, place.height / size.y);
            // The share of the picture that stays visible. A 100 by 100 picture on a 200 by 100
            // node has scale 2 and part (1, 0.5), so Uv starts at (0, 0.25): a quarter is lost
            // above and below.
            const Vector2 part(place.width / (size.x * scale), place.height / (size.y * scale));
            item.Uv = {(1 - part.x) / 2, (1 - part.y) / 2, part.x, part.y};
        } else if (m_style == "Round") {
            item.Radius = std::min(place.width, place.height) / 2;
        } else if (m_keepAspect) {
            Rect& area = item.Area;
            // The smaller scale lets both sides fit: a 100 by 100 picture on a 200 by 100 node
            // keeps scale 1 and leaves 50 free on the left and right.
            const float scale = std::min(area.width / size.x, area.height / size.y);
            const Vector2 middle = area.Centre();
            area = {middle.x - size.x * scale / 2, middle.y - size.y * scale / 2, size.x * scale, size.y * scale};
        }
    }
    list.push_back(std::move(item));
}

void RawImage::Draw(const DrawItem& base, DrawList& list) {
    DrawItem item = base;
    item.Tint = Multiply(GetColour(), base.Tint);
    item.Picture = m_texture.Value;
    item.Uv = m_part;
    list.push_back(std::move(item));
}

}  // namespace Engine
