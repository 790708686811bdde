/*
 * Connects the game to the engine's templates and texts, and drafts new template files.
 * UseFormTemplates registers the makers and sources that the engine calls later. DraftTemplate
 * works on its own: it creates the named class, has a default layout made for it, lets UseKeys
 * swap words for text keys and appends the rows that the table lacks.
 */
#include "game/Screens/FormTemplates.h"

#include "engine/Assets/Assets.h"
#include "engine/Core/Unicode.h"
#include "engine/UI/DefaultTemplate.h"
#include "engine/UI/Text.h"
#include "game/Account/Tools/Language.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Tables/Config/Texts/TextConfig.h"

namespace VK_UI {
namespace {

constexpr std::string_view Figures = "CharacterSpine/";

Engine::Ref<Engine::Template> MakeFigure(const std::string& address) {
    // Other addresses give an empty Ref, so this maker answers for figures alone.
    if (!address.starts_with(Figures) || !address.ends_with(Engine::Assets::TemplateExtension)) return {};
    // For "CharacterSpine/Fox" plus the extension, the node gets the name "Fox" and the Address
    // "CharacterSpine/Fox".
    const std::string figure = address.substr(0, address.size() - Engine::Assets::TemplateExtension.size());
    Engine::Xml node;
    node.Name = "FigureGraphic";
    node.Attributes = {
        {"name", figure.substr(Figures.size())}, {"at", "fill"}, {"Address", figure}, {"TakesHits", "false"}};
    return Engine::Template::Read(node, address);
}

// "Tips frame" becomes "TipsFrame".
std::string InOneWord(std::string_view words) {
    std::string word;
    for (const std::string_view part : Engine::Split(words, " "))
        if (!part.empty()) word += Engine::ToUpper(part.substr(0, 1)) + std::string(part.substr(1));
    return word;
}

// Puts keys of the text table in place of words: the key of a row that says the same, or a new one, whose row is added
// to `rows`. Texts that code fills lose theirs.
void UseKeys(Engine::Xml& element, const std::string& prefix, std::vector<std::string>& rows) {
    // The words are taken out in any case, so an element ends with a key or with nothing, not with
    // both.
    const std::string words = std::exchange(element.Text, {});
    // A Title, or a Text with a name other than "Label", counts as filled by code.
    const bool isFilled = element.Name == "Title" || (element.Name == "Text" && *element.Attribute("name") != "Label");
    if (!words.empty() && !isFilled) {
        const auto& texts = DataConfig::Get<TextDataConfig>().values;
        const auto row = std::find_if(texts.begin(), texts.end(), [&](const auto& text) {
            return Engine::EqualsIgnoringCase(text->english, words);
        });
        // With the prefix "Friend_", "Give all" becomes "Friend_GiveAll", unless a row already
        // says it in any mix of capitals; then that row's key is reused.
        const std::string key = row != texts.end() ? (*row)->Name : prefix + InOneWord(words);
        element.Attributes.emplace_back("Key", key);
        if (row == texts.end())
            rows.push_back(R"({"Name": ")" + key + R"(", "chinese": "", "english": ")" + words + "\"}");
    }
    for (Engine::Xml& child : element.Children) UseKeys(child, prefix, rows);
}

}  // namespace

void UseFormTemplates() {
    // The first call passes and later ones return, so the figure maker isn't added twice.
    if (static bool done = false; std::exchange(done, true)) return;
    Engine::UseDefaultTemplates("UIItem/");
    Engine::Assets::AddTemplateMaker(MakeFigure);
    Engine::TextTable::SetSource([](const std::string& key) { return Language(key); });
    Engine::SetTextIcons([](int item) { return VKTools::GetItemIconByStr("Item_" + std::to_string(item)); });
}

std::string DraftTemplate(const std::string& className) {
    const Engine::ClassInfo* type = Engine::Classes::Find(className);
    // A class that exists but isn't a View ends as null too, and is reported like an unknown one.
    const Engine::Ref<Engine::View> view =
        type ? Engine::Cast<Engine::View>(type->Create()) : Engine::Ref<Engine::View>();
    if (!view) {
        Engine::Log::Error("there is no form or list item " + className);
        return {};
    }
    const auto shape = className.ends_with("Item") ? Engine::ViewShape::Item : Engine::ViewShape::Screen;
    Engine::Xml draft = Engine::MakeDefaultTemplate(className, *view, shape);
    std::vector<std::string> rows;
    // "FriendUIForm" gives the prefix "Friend_". A name without "UI" is used whole, since substr
    // then runs to the end.
    UseKeys(draft, className.substr(0, className.find("UI")) + "_", rows);
    std::string text = Engine::Replace(draft.Dump(), " />", "/>");
    if (!rows.empty())
        text += "<!-- New words, for a file in content/DataConfig/TextDataConfig:\n" + Engine::Join(rows, ",\n")
                + "\n-->\n";
    return text;
}

}  // namespace VK_UI
