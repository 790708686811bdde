#pragma once

#include "engine/Animation/SkeletonPlayer.h"
#include "engine/UI/Graphic.h"

namespace Engine {

// A moving figure on a canvas, standing in the middle of the lower edge of its node and as high as that.
class FigureGraphic final : public Graphic {
public:
    // Null without an address.
    SkeletonPlayer* Player() const { return m_player.get(); }
    const std::string& Address() const { return m_address; }
    void SetAddress(const std::string& address);
    // Game time stands still in a pause; a figure moves on real time unless told.
    void SetUseGameTime(bool use) { m_gameTime = use; }

    void Awake() override;
    void Update() override;
    void Draw(const DrawItem& base, DrawList& list) override;
    void ReleaseReferences() override;
    static const FieldTable& Fields();

private:
    std::string m_address;
    bool m_gameTime = false;
    std::shared_ptr<SkeletonPlayer> m_player;
};

}  // namespace Engine
