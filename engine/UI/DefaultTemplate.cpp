#include "engine/UI/DefaultTemplate.h"

#include "engine/Assets/Assets.h"
#include "engine/Core/Unicode.h"
#include "engine/UI/Dropdown.h"
#include "engine/UI/Layout.h"
#include "engine/UI/ScrollView.h"
#include "engine/UI/Slider.h"
#include "engine/UI/TextInput.h"

namespace Engine {
namespace {

// The nodes of a view as a tree, with the classes that are asked of each.
struct Planned {
    std::string Name;
    std::vector<const ClassInfo*> Kinds;
    std::vector<Planned> Below;

    bool Asks(const std::type_info& type) const {
        const ClassInfo* wanted = Classes::Find(type);
        return std::any_of(Kinds.begin(), Kinds.end(), [&](const ClassInfo* kind) { return kind->IsA(*wanted); });
    }
    template <class T>
    bool Is() const {
        return Asks(typeid(T));
    }
    Planned& Child(std::string_view name) {
        for (Planned& child : Below)
            if (child.Name == name) return child;
        return Below.emplace_back(Planned{std::string(name), {}, {}});
    }
};

// "m_ShopRedDot2" becomes "Shop red dot 2", and "LoginUIForm" and "m_loginButton" become "Login".
std::string Title(std::string_view name) {
    if (name.starts_with("m_")) name.remove_prefix(2);
    for (const std::string_view ending : {"Form", "UIform", "Item", "UI", "Button", "Btn", "Text", "Image"})
        if (name.size() > ending.size() && name.ends_with(ending)) name.remove_suffix(ending.size());
    std::string title;
    char last = ' ';
    for (const char c : name) {
        const auto is = [](int (*test)(int), char letter) { return test(static_cast<unsigned char>(letter)) != 0; };
        const bool starts =
            (is(std::isupper, c) && !is(std::isupper, last)) || (is(std::isdigit, c) && !is(std::isdigit, last));
        if ((starts || c == '_') && last != ' ') title += ' ';
        if (c != '_') title += title.empty() ? static_cast<char>(std::toupper(c)) : static_cast<char>(std::tolower(c));
        last = c == '_' ? ' ' : c;
    }
    return title;
}

bool Contains(std::string_view name, std::initializer_list<std::string_view> words) {
    const std::string lower = ToLower(name);
    return std::any_of(words.begin(), words.end(),
                       [&](std::string_view word) { return lower.find(word) != lower.npos; });
}

Xml Element(std::string name, std::vector<std::pair<std::string, std::string>> attributes = {}, std::string text = {}) {
    Xml element;
    element.Name = std::move(name);
    element.Attributes = std::move(attributes);
    element.Text = std::move(text);
    return element;
}

// The parts of the theme (content/UI/Parts.xml) that a default template is made of, with the classes that they bring.
struct PartOf {
    const char* Element;
    Vector2 Size;
    std::vector<const std::type_info*> Kinds;  // a node that asks for the first gets the part
};
const PartOf Link{"Link", {260, 56}, {&typeid(Button), &typeid(Text)}};  // here both are needed
const PartOf Input{"TextInput", {420, 64}, {&typeid(TextInput), &typeid(Image)}};
const PartOf Choice{"Dropdown", {320, 64}, {&typeid(Dropdown), &typeid(Image)}};
const PartOf Bar{"Slider", {360, 40}, {&typeid(Slider), &typeid(Image)}};
const PartOf Switch{"Toggle", {300, 56}, {&typeid(Toggle), &typeid(Image)}};
const PartOf Scroll{"ScrollView", {640, 420}, {&typeid(ScrollView), &typeid(Image)}};
const PartOf Push{"Button", {260, 72}, {&typeid(Button), &typeid(Image)}};
const PartOf Words{"Text", {260, 44}, {&typeid(Text)}};
const PartOf Raw{"RawImage", {320, 180}, {&typeid(RawImage)}};
const PartOf Icon{"Picture", {96, 96}, {&typeid(Image)}};
const PartOf Card{"Card", {320, 0}, {&typeid(Image)}};
const PartOf Panel{"Panel", {0, 0}, {&typeid(Image)}};
const PartOf Group{"Group", {0, 0}, {}};

// Writes the tree as elements. `room` is the width that a node has; what is wider, or may become so, takes a whole
// line.
class Planner {
public:
    static std::string TagOf(const ClassInfo& kind) {
        return Classes::Find(kind.Name()) == &kind ? kind.Name() : Replace(kind.FullName(), "::", ".");
    }

    static bool IsWayOut(const Planned& node) {
        return node.Below.empty() && node.Is<Button>() && !node.Is<Text>()
               && Contains(node.Name, {"close", "return", "shut", "back", "exit"});
    }

    static Xml Make(const Planned& node, float room) {
        if (IsWayOut(node)) return Element("CloseButton", {{"name", node.Name}});
        const PartOf& part = Choose(node);
        Xml made = Element(part.Element, {{"name", node.Name}});
        const float width = Width(node, room);
        made.Attributes.emplace_back("size", ToText(width) + "," + ToText(part.Size.y));
        if (width == 0) made.Attributes.emplace_back("grow", "1");

        const bool speaks = node.Is<Text>() || node.Is<Button>() || node.Is<Toggle>() || node.Is<TextInput>();
        if (speaks && node.Below.empty()) made.Text = Title(node.Name);
        for (const ClassInfo* kind : node.Kinds)
            if (!Brings(part, *kind)) made.Children.push_back(Element(TagOf(*kind)));
        if (speaks && !node.Below.empty() && !HasWords(node))
            made.Children.push_back(Element(
                "Text", {{"name", "Label"}, {"size", "0,40"}, {"grow", "1"}, {"Fit", "true"}}, Title(node.Name)));
        AddBelow(made, node, RoomIn(part, width > 0 ? width : room));
        return made;
    }

    static void AddBelow(Xml& made, const Planned& node, float room) {
        for (const Planned& child : node.Below) {
            if (child.Name == "Viewport")
                AddBelow(made, child, room);  // the part has one
            else
                made.Children.push_back(Make(child, room));
        }
    }

private:
    static float RoomIn(const PartOf& part, float width) {
        return width - (&part == &Panel ? 48 : &part == &Card ? 28 : &part == &Group ? 0 : 40);
    }

    static float Width(const Planned& node, float room) {
        const PartOf& part = Choose(node);
        if (part.Size.x > 0) return part.Size.x <= room ? part.Size.x : 0;
        if (node.Below.empty()) return 0;  // code will fill it
        constexpr float Spacing = 16;
        float width = -Spacing;
        for (const Planned& child : node.Below) {
            const float inner = Width(child, room);
            if (inner == 0) return 0;
            width += inner + Spacing;
        }
        width += width - RoomIn(part, width);
        return width <= room ? width : 0;
    }

    static const PartOf& Choose(const Planned& node) {
        const auto isViewport = [](const Planned& child) { return child.Name == "Viewport"; };
        if (std::any_of(node.Below.begin(), node.Below.end(), isViewport)) return Scroll;
        if (!node.Below.empty()) return node.Is<Control>() ? Card : node.Is<Image>() ? Panel : Group;
        for (const PartOf* part : {&Link, &Input, &Choice, &Bar, &Switch, &Scroll, &Push, &Words, &Raw, &Icon}) {
            const auto asked = [&](const std::type_info* type) { return node.Asks(*type); };
            if (part == &Link ? std::all_of(part->Kinds.begin(), part->Kinds.end(), asked)
                              : asked(*part->Kinds.begin()))
                return *part;
        }
        return Group;
    }
    static bool HasWords(const Planned& node) {
        return node.Is<Text>() || std::any_of(node.Below.begin(), node.Below.end(), HasWords);
    }
    static bool Brings(const PartOf& part, const ClassInfo& kind) {
        return std::any_of(part.Kinds.begin(), part.Kinds.end(),
                           [&](const std::type_info* type) { return Classes::Find(*type)->IsA(kind); });
    }
};

std::string s_itemFolder = "Items/";

Ref<Template> MakeFor(const std::string& address) {
    std::string_view name = address;
    if (!name.ends_with(Assets::TemplateExtension)) return {};
    name.remove_suffix(Assets::TemplateExtension.size());
    name = name.substr(name.rfind('/') + 1);
    const ClassInfo* type = Classes::Find(name);
    if (!type || !type->IsA(*Classes::Find(typeid(View)))) return {};
    const Ref<View> view = Cast<View>(type->Create());
    if (!view) return {};
    const bool isItem = address.starts_with(s_itemFolder);
    return Template::Read(MakeDefaultTemplate(std::string(name), *view, isItem ? ViewShape::Item : ViewShape::Screen),
                          address);
}

}  // namespace

Xml MakeDefaultTemplate(const std::string& name, const View& view, ViewShape shape) {
    Planned root{name, {}, {}};
    for (const BoundNode* node : view.Declared()) {
        Planned* at = &root;
        if (node->Path() != ".")
            for (const std::string_view part : Split(node->Path(), "/")) at = &at->Child(part);
        const ClassInfo* kind = node->Kind();
        if (kind && std::find(at->Kinds.begin(), at->Kinds.end(), kind) == at->Kinds.end()) at->Kinds.push_back(kind);
    }

    if (shape == ViewShape::Item) {
        Xml item = Element("Card", {{"name", name}, {"size", "320,0"}});
        for (const ClassInfo* kind : root.Kinds)
            if (kind != Classes::Find(typeid(Image))) item.Children.push_back(Element(Planner::TagOf(*kind)));
        Planner::AddBelow(item, root, 292);
        return item;
    }
    // Ways out stand in the upper right corner, everything else below the title.
    Xml screen = Element("Screen", {{"name", name}}), corner = Element("Corner", {{"name", "Corner"}}),
        body = Element("Body", {{"name", "Body"}});
    Planned rest{name, {}, {}};
    for (const Planned& node : root.Below) {
        if (Planner::IsWayOut(node))
            corner.Children.push_back(Planner::Make(node, 0));
        else
            rest.Below.push_back(node);
    }
    Planner::AddBelow(body, rest, 1820);
    for (const ClassInfo* kind : root.Kinds)
        if (kind != Classes::Find(typeid(Image))) screen.Children.push_back(Element(Planner::TagOf(*kind)));
    screen.Text = Title(name);
    screen.Children.push_back(std::move(body));
    screen.Children.push_back(std::move(corner));
    return screen;
}

void UseDefaultTemplates(std::string itemFolder) {
    s_itemFolder = std::move(itemFolder);
    static const bool added = (Assets::AddTemplateMaker(MakeFor), true);
    (void)added;
}

namespace {

// The theme is asked when something is drawn; a check has to ask for itself.
std::vector<std::string> ProblemsOf(const Template& source, const std::string& address) {
    std::vector<std::string> problems = source.Problems();
    for (const auto& root : source.Roots()) {
        for (const auto& image : root->GetComponentsInChildren<Image>(true))
            if (!image->Style().empty() && !Theme::HasBox(image->Style()))
                problems.push_back(address + ": " + image->Object().Path() + ": the theme has no box "
                                   + image->Style());
        for (const auto& text : root->GetComponentsInChildren<Text>(true))
            if (!text->Style().empty() && !Theme::HasLetters(text->Style()))
                problems.push_back(address + ": " + text->Object().Path() + ": the theme has no letters "
                                   + text->Style());
    }
    return problems;
}

}  // namespace

std::vector<std::string> CheckTemplate(const std::string& address, const ClassInfo& type) {
    const Ref<Template> source = Assets::LoadNow<Template>(address).Result();
    if (!source || source->Roots().empty()) return {address + ": there is no such template"};
    std::vector<std::string> problems = ProblemsOf(*source, address);
    const Ref<View> view = Cast<View>(type.Create());
    if (!view) return {type.FullName() + " is no view that can be made"};
    for (const std::string& missing : view->FindMissing(*source->Roots().front()))
        problems.push_back(address + ": " + type.Name() + " lacks " + missing);
    return problems;
}

std::vector<std::string> CheckTemplateFiles() {
    std::vector<std::string> problems = Theme::Problems();
    for (const std::string& address : Content::List("", Assets::TemplateExtension)) {
        const auto xml = ReadContentXml(address);
        if (!xml) {
            problems.push_back(address + " can't be read");
            continue;
        }
        if (!Template::IsTemplate(*xml)) continue;
        const auto found = ProblemsOf(*Template::Read(*xml, address), address);
        problems.insert(problems.end(), found.begin(), found.end());
    }
    return problems;
}

}  // namespace Engine
