#pragma once

#include "engine/Render/DrawList.h"
#include "engine/UI/Rectangle.h"
#include "engine/UI/Theme.h"

namespace Engine {

// A picture in data: its address below the content folder.
struct PictureField {
    Ref<const Picture> Value;
    bool operator==(const PictureField&) const = default;
};
bool FromText(std::string_view text, PictureField& field);

// Something that a canvas draws. What is added to a node last covers the others, children cover their parent, and later
// children cover earlier ones.
class Graphic : public Widget {
public:
    Colour GetColour() const { return m_colour.IsGiven ? m_colour.Value : OwnColour(); }
    void SetColour(const Colour& colour);
    float Alpha() const { return GetColour().a; }
    void SetAlpha(float alpha);
    // Whether the pointer meets it. A transparent one is met too: so click catchers are made.
    bool TakesHits() const { return m_takesHits; }
    void SetTakesHits(bool takes) { Set(m_takesHits, takes); }

    // Appends what it shows. `base` holds place, area and clipping; its tint holds the state of a control around it and
    // the alpha of all groups.
    virtual void Draw(const DrawItem& base, DrawList& list) = 0;
    // The size at which all of it shows. A text is broken at the width, unless that is 0.
    virtual Vector2 PreferredSize(float /*width*/) const { return {0, 0}; }

    // Multiplied into its colour by the control that it belongs to.
    const Colour& StateTint() const { return m_stateTint; }
    void SetStateTint(const Colour& tint) { Set(m_stateTint, tint); }
    static const FieldTable& Fields();

protected:
    virtual Colour OwnColour() const { return {1, 1, 1, 1}; }

private:
    Paint m_colour;
    bool m_takesHits = true;
    Colour m_stateTint{1, 1, 1, 1};
};

// A picture, a box of the theme, or a plain rectangle.
class Image : public Graphic {
public:
    const Ref<const Picture>& Sprite() const { return m_sprite.Value; }
    // The address, or nothing.
    const std::string& SpriteAddress() const;
    void SetSprite(Ref<const Picture> sprite);
    void SetSprite(std::string_view address) { SetSprite(Picture::Load(address)); }
    void SetNativeSize();

    const std::string& Style() const { return m_style; }
    void SetStyle(std::string_view style);

    // Part of the picture, as progress bars and cooldowns show it.
    float FillAmount() const { return m_fillAmount; }
    void SetFillAmount(float amount) { Set(m_fillAmount, amount); }
    void SetFill(bool filled, FillMethod method) {
        Set(m_filled, filled);
        Set(m_fillMethod, method);
    }
    void SetGrey(float strength) { Set(m_grey, strength); }    // 0 to 1
    void SetShine(float position) { Set(m_shine, position); }  // 0 to 1; none at both ends
    // The whole picture in its own proportions, in the middle of the node.
    void SetKeepAspect(bool keep) { Set(m_keepAspect, keep); }

    void Draw(const DrawItem& base, DrawList& list) override;
    Vector2 PreferredSize(float width) const override;
    static const FieldTable& Fields();

private:
    PictureField m_sprite;
    std::string m_style;
    bool m_filled = false, m_keepAspect = false;
    FillMethod m_fillMethod = FillMethod::Horizontal;
    float m_fillAmount = 1, m_grey = 0, m_shine = 0;
};

// A picture with a free choice of its part, stretched to the node.
class RawImage final : public Graphic {
public:
    const Ref<const Picture>& Texture() const { return m_texture.Value; }
    void SetTexture(Ref<const Picture> texture) { Set(m_texture.Value, texture); }
    const Rect& Part() const { return m_part; }
    void SetPart(const Rect& part) { Set(m_part, part); }  // 0 to 1, from the lower left corner

    void Draw(const DrawItem& base, DrawList& list) override;
    static const FieldTable& Fields();

private:
    PictureField m_texture;
    Rect m_part{0, 0, 1, 1};
};

// Fades everything below its node, or hides it from the pointer. At alpha 0 nothing there is met either.
class CanvasGroup final : public Widget {
public:
    float Alpha() const { return m_alpha; }
    void SetAlpha(float alpha) { Set(m_alpha, alpha); }
    bool TakesHits() const { return m_takesHits; }
    void SetTakesHits(bool takes) { Set(m_takesHits, takes); }
    bool IsSingle() const override { return true; }
    static const FieldTable& Fields();

private:
    float m_alpha = 1;
    bool m_takesHits = true;
};

// Cuts off what stands over its node's edges, for the pointer too.
class ClipArea final : public Widget {
public:
    bool IsSingle() const override { return true; }
};

}  // namespace Engine
