/*
 * Plays a skeleton and draws its parts as filled outlines inside the node's area. Awake or
 * SetAddress makes the player, Update moves it on and asks for a redraw, and Draw turns the
 * current pose into shapes. Without a player nothing is drawn.
 */
#include "engine/UI/FigureGraphic.h"

#include "engine/Core/Time.h"

namespace Engine {

ENGINE_REGISTER(FigureGraphic, Graphic);

const FieldTable& FigureGraphic::Fields() {
    static const FieldTable fields = StoredFields<FigureGraphic, Graphic>(
        {StoredField<&FigureGraphic::m_address>("Address"), StoredField<&FigureGraphic::m_gameTime>("GameTime")});
    return fields;
}

void FigureGraphic::Awake() {
    if (!m_player && !m_address.empty()) m_player = std::make_shared<SkeletonPlayer>(m_address);
}

void FigureGraphic::SetAddress(const std::string& address) {
    // Setting the same address again keeps the running player, so its movement does not start
    // over.
    if (address == m_address && m_player) return;
    m_address = address;
    m_player = address.empty() ? nullptr : std::make_shared<SkeletonPlayer>(address);
    Redraw();
}

void FigureGraphic::Update() {
    const auto player = m_player;  // a listener may replace it
    if (!player) return;
    player->Advance(m_gameTime ? Time::Delta() : Time::UnscaledDelta());
    Redraw();
}

void FigureGraphic::Draw(const DrawItem& base, DrawList& list) {
    if (!m_player) return;
    const Skeleton& figure = m_player->Figure();
    // A figure 2 units high in an area 200 high is scaled by 100; the width of the area plays no
    // part.
    const float scale = base.Area.height / figure.Height;
    const Vector2 feet(base.Area.Centre().x, base.Area.y);
    auto shapes = std::make_shared<Shapes>();
    for (const Skeleton::Part& part : figure.Parts) {
        auto& shape = shapes->Parts.emplace_back();
        shape.Fill = part.Fill;
        const BonePose& bone = m_player->Bones()[static_cast<size_t>(part.Bone)];
        for (const Vector2& point : part.Outline) shape.Outline.push_back(feet + bone.Place(point) * scale);
    }
    DrawItem item = base;
    const Colour colour = GetColour();
    // The colours multiply, so an alpha of 0.5 on a base of 0.5 gives 0.25.
    item.Tint = {colour.r * base.Tint.r, colour.g * base.Tint.g, colour.b * base.Tint.b, colour.a * base.Tint.a};
    item.Figure = std::move(shapes);
    list.push_back(std::move(item));
}

void FigureGraphic::ReleaseReferences() {
    m_player.reset();
    Graphic::ReleaseReferences();
}

}  // namespace Engine
