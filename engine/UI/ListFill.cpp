#include "engine/UI/ListFill.h"

namespace Engine {
namespace {

// On the container, so that it ends with it.
class FillToken final : public Component {
public:
    bool IsSingle() const override { return true; }
    int Fills = 0;
};

}  // namespace

ListFill::ListFill(const Ref<Counted>& owner, const Ref<SceneObject>& container) : m_owner(owner), m_number(0) {
    if (!container) return;
    const Ref<FillToken> token = container->GetOrAddComponent<FillToken>();
    m_token = token;
    m_number = ++token->Fills;
}

bool ListFill::IsCurrent() const {
    return m_owner && m_token && static_cast<const FillToken&>(*m_token).Fills == m_number;
}

}  // namespace Engine
