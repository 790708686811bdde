#pragma once
// In reserve: for scene objects on which others leave values.

#include <unordered_map>

#include "engine/Core/Value.h"
#include "game/Basics/Utilities/EntityBase.h"

namespace Varnok {

// An entity on which others leave values, by name.
class TagEntity : public EntityBase {
public:
    void OnDestroy() override {
        ClearAllTag();
        EntityBase::OnDestroy();
    }

    template <class T>
    void SetTag(const std::string& tag, const T& value) {
        if (!tag.empty() && IsAlive()) m_TagData[tag] = value;
    }
    // An empty value, 0 or false when there is none.
    template <class T>
    T GetTag(const std::string& tag) const {
        const auto found = m_TagData.find(tag);
        return found == m_TagData.end() ? T() : found->second.template AsOr<T>(T());
    }
    void TagOn(const std::string& tag) { SetTag(tag, true); }
    void TagOff(const std::string& tag) { SetTag(tag, false); }
    bool CheckTag(const std::string& tag) const { return GetTag<bool>(tag); }
    void ClearTag(const std::string& tag) { m_TagData.erase(tag); }
    void ClearAllTag() { m_TagData.clear(); }

private:
    std::unordered_map<std::string, Engine::Value> m_TagData;
};

}  // namespace Varnok
