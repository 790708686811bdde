/*
 * Sets up what forms fall back on: default templates below "UIItem/", a maker for figures, and the
 * language table as source for texts with a key.
 */
#include "game/DuveDez/VK_UI/FormTemplates.h"

#include "engine/Assets/Assets.h"
#include "engine/UI/DefaultTemplate.h"
#include "engine/UI/Text.h"
#include "game/DuveDez/VK_UI/Rules/Language.h"

namespace VK_UI {
namespace {

constexpr std::string_view Figures = "CharacterSpine/";

// Gives an empty result for other addresses. "CharacterSpine/Fox" plus the template extension
// becomes a node named "Fox" with the address "CharacterSpine/Fox", which fills its parent and
// lets hits through.
Engine::Ref<Engine::Template> MakeFigure(const std::string& address) {
    if (!address.starts_with(Figures) || !address.ends_with(Engine::Assets::TemplateExtension)) return {};
    const std::string figure = address.substr(0, address.size() - Engine::Assets::TemplateExtension.size());
    Engine::Xml node;
    node.Name = "FigureGraphic";
    node.Attributes = {
        {"name", figure.substr(Figures.size())}, {"at", "fill"}, {"Address", figure}, {"TakesHits", "false"}};
    return Engine::Template::Read(node, address);
}

}  // namespace

void UseFormTemplates() {
    Engine::UseDefaultTemplates("UIItem/");
    Engine::Assets::AddTemplateMaker(MakeFigure);
    Engine::TextTable::SetSource([](const std::string& key) { return Language(key); });
}

}  // namespace VK_UI
