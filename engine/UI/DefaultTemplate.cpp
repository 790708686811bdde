/*
 * Builds templates out of the nodes that a view declares, and checks templates for what they lack.
 * MakeFor is handed to the assets as a maker: it finds the view class by the address, and
 * MakeDefaultTemplate gathers the declared nodes in a tree of Planned. SortExtras then moves dots,
 * locks and marks to what they belong to, which has to come before Planner, since that tells tabs
 * by their marks. Planner picks a part of the theme for each node and writes the elements. The
 * checks at the end stand apart from this and return their findings as lines of text.
 */
#include "engine/UI/DefaultTemplate.h"

#include <numeric>

#include "engine/Assets/Assets.h"
#include "engine/Core/Unicode.h"
#include "engine/UI/Dropdown.h"
#include "engine/UI/Layout.h"
#include "engine/UI/ScrollView.h"
#include "engine/UI/Slider.h"
#include "engine/UI/TextInput.h"

namespace Engine {

// Makes words out of a name: m_ShopLevel2Text loses its prefix and its ending and becomes "Shop
// level 2". A name that is nothing but an ending, such as Button, stays.
std::string TitleOf(std::string_view name) {
    if (name.starts_with("m_")) name.remove_prefix(2);
    // Each ending is tried once, in this order. BuyTextButton loses Button and then Text;
    // CloseButtonText loses only Text, because Button has had its turn by then.
    for (const std::string_view ending : {"Form", "UIform", "Item", "UI", "Button", "Btn", "Text", "Image"})
        if (name.size() > ending.size() && name.ends_with(ending)) name.remove_suffix(ending.size());
    std::string title;
    char last = ' ';
    for (const char c : name) {
        const auto is = [](int (*test)(int), char letter) { return test(static_cast<unsigned char>(letter)) != 0; };
        // A word starts where a capital or a digit follows something else, so a run of capitals
        // stays together: HPBar becomes "Hpbar".
        const bool starts =
            (is(std::isupper, c) && !is(std::isupper, last)) || (is(std::isdigit, c) && !is(std::isdigit, last));
        // After an underscore `last` is a space, so Shop_Red gets one space and not two.
        if ((starts || c == '_') && last != ' ') title += ' ';
        if (c != '_') title += title.empty() ? static_cast<char>(std::toupper(c)) : static_cast<char>(std::tolower(c));
        last = c == '_' ? ' ' : c;
    }
    return std::string(Trim(title));
}

namespace {

// What a screen shows only now and then, judged by names: it starts hidden.
enum class Role : uint8_t { Plain, Dot, Lock, Mark, Dialog };

// The nodes of a view as a tree, with the classes that are asked of each.
struct Planned {
    std::string Name;
    // Each class stands here once, however often the view declares it for this node.
    std::vector<const ClassInfo*> Kinds;
    std::vector<Planned> Below;
    std::vector<Planned> Extras;  // dots, locks and marks on it

    // A derived class counts as well: a node with a Toggle also asks for a Control. The type asked
    // about has to be registered, as the result of Find is used at once.
    bool Asks(const std::type_info& type) const {
        const ClassInfo* wanted = Classes::Find(type);
        return std::any_of(Kinds.begin(), Kinds.end(), [&](const ClassInfo* kind) { return kind->IsA(*wanted); });
    }
    template <class T>
    bool Is() const {
        return Asks(typeid(T));
    }
    // The reference points into Below and holds until the next child is added here, which may move
    // them all.
    Planned& Child(std::string_view name) {
        for (Planned& child : Below)
            if (child.Name == name) return child;
        return Below.emplace_back(Planned{std::string(name), {}, {}, {}});
    }
    // Walks each path from this node and makes the steps that are missing, without classes. "A/B"
    // and "A" meet in the same node A, whichever is declared first.
    void Add(const View& view) {
        for (const BoundNode* node : view.Declared()) {
            Planned* at = this;
            if (node->Path() != ".")
                for (const std::string_view part : Split(node->Path(), "/")) at = &at->Child(part);
            const ClassInfo* kind = node->Kind();
            if (kind && std::find(at->Kinds.begin(), at->Kinds.end(), kind) == at->Kinds.end())
                at->Kinds.push_back(kind);
            // A panel is a view of its own, so its nodes are planned relative to this one: its
            // "Title" on the node Left becomes Left/Title, and its "." adds a class to Left
            // itself.
            if (node->PanelKind())
                if (const Ref<View> panel = Cast<View>(node->PanelKind()->Create())) at->Add(*panel);
        }
    }
};

// Compares whole words of the title: m_ShopRed says "red", m_Reduce doesn't.
bool Says(std::string_view name, std::initializer_list<std::string_view> words) {
    const std::string title = ToLower(TitleOf(name));
    const auto said = Split(title, " ");
    return std::any_of(words.begin(), words.end(),
                       [&](std::string_view word) { return std::find(said.begin(), said.end(), word) != said.end(); });
}

// Nodes with something below them can only be dialogs, and only leaves can be dots, locks or
// marks. A leaf that is a control or a text stays plain whatever its name, or a button called
// m_New would turn into a dot.
Role RoleOf(const Planned& node) {
    if (!node.Below.empty())
        return Says(node.Name, {"tip", "tips", "dialog", "popup", "window", "confirm", "guide", "detail", "des"})
                   ? Role::Dialog
                   : Role::Plain;
    if (node.Is<Control>() || node.Is<Text>()) return Role::Plain;
    return Says(node.Name, {"red", "dot", "new"})                                ? Role::Dot
           : Says(node.Name, {"lock", "locked"})                                 ? Role::Lock
           : Says(node.Name, {"choose", "chosen", "select", "selected", "mark"}) ? Role::Mark
                                                                                 : Role::Plain;
}

// Hangs dots, locks and marks on the button that they speak about: m_ShopRed on m_Shop, or on the node around them.
void SortExtras(Planned& node) {
    std::vector<Planned> extras;
    // The extras are taken out first and handed on afterwards, so that the list of children is
    // settled when their owners are searched in it.
    std::erase_if(node.Below, [&](const Planned& child) {
        const Role role = RoleOf(child);
        const bool isExtra = role != Role::Plain && role != Role::Dialog;
        if (isExtra) extras.push_back(child);
        return isExtra;
    });
    for (Planned& child : node.Below) SortExtras(child);
    for (Planned& extra : extras) {
        // The title without its last word names the owner: "Shop red" is about "Shop", which is
        // also the title of m_ShopButton. A title of one word is compared whole.
        const std::string title = TitleOf(extra.Name), about = title.substr(0, title.rfind(' '));
        const auto owner = std::find_if(node.Below.begin(), node.Below.end(), [&](const Planned& child) {
            return child.Is<Control>() && TitleOf(child.Name) == about;
        });
        (owner != node.Below.end() ? *owner : node).Extras.push_back(std::move(extra));
    }
}

// Unlike Says, this finds the words anywhere in the name, also within a longer word.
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
    // A width of 0 has no fixed value: Planner::Width works it out from the children.
    Vector2 Size;
    std::vector<const std::type_info*> Kinds;  // a node that asks for the first gets the part
};
// Planner tells the parts apart by their address, because Scroll and List share an element name.
// They have to be passed on by reference; a copy would match none of them.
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
const PartOf Box{"Panel", {0, 0}, {&typeid(Image)}};
const PartOf Group{"Group", {0, 0}, {}};
const PartOf Tabs{"Tabs", {0, 72}, {}};
const PartOf List{"ScrollView", {0, 420}, {}};  // around a group that code fills

// Writes the tree as elements. `room` is the width that a node has; what is wider, or may become so, takes a whole
// line.
class Planner {
public:
    // The short name serves while it leads back to this very class. Otherwise the full name is
    // written with dots, as in Game.Shop for Game::Shop.
    static std::string TagOf(const ClassInfo& kind) {
        return Classes::Find(kind.Name()) == &kind ? kind.Name() : Replace(kind.FullName(), "::", ".");
    }

    // Extras don't count, as SortExtras has taken them out of Below. A node without children
    // counts as one, so the result is never 0.
    static size_t CountLeaves(const Planned& node) {
        return node.Below.empty()
                   ? 1
                   : std::accumulate(node.Below.begin(), node.Below.end(), size_t{0},
                                     [](size_t sum, const Planned& child) { return sum + CountLeaves(child); });
    }
    // A button that also asks for a text is no way out; it keeps its words and its place among the
    // others.
    static bool IsWayOut(const Planned& node) {
        return node.Below.empty() && node.Is<Button>() && !node.Is<Text>()
               && Contains(node.Name, {"close", "return", "shut", "back", "exit"});
    }

    // What is around a node.
    enum class Within : uint8_t { Box, List, Tabs };

    static Xml Make(const Planned& node, float room, Within within = Within::Box) {
        if (IsWayOut(node)) return Element("CloseButton", {{"name", node.Name}});
        const PartOf& part = Choose(node);
        // A group that code fills is wrapped in a scroll view: m_Items becomes a group inside
        // m_ItemsView. Within::List marks the second call, which would otherwise wrap the node
        // again without end.
        if (&part == &List && within != Within::List) {
            Xml list = Element(List.Element, {{"name", node.Name + "View"}, {"size", "0,420"}, {"grow", "1"}});
            list.Children.push_back(Make(node, room, Within::List));
            return list;
        }
        const bool isTab = within == Within::Tabs && &part == &Push;
        Xml made = Element(isTab ? "Tab" : &part == &List ? Group.Element : part.Element, {{"name", node.Name}});
        // Here 0 stands for a whole line, not for nothing.
        const float width = Width(node, room);
        // Controls come with a size, and boxes grow with what they hold.
        const bool hasSize =
            isTab || (node.Is<Control>() && &part != &Icon && width == part.Size.x) || (width == 0 && part.Size.y == 0);
        // A button in a room of 936 keeps its 260 and gets no size. In a room of 200 it doesn't
        // fit, so its width is 0 and it gets "0,72" and grows.
        if (!hasSize) made.Attributes.emplace_back("size", ToText(width) + "," + ToText(part.Size.y));
        if (width == 0) made.Attributes.emplace_back("grow", "1");

        const bool speaks =
            (node.Is<Text>() || node.Is<Button>() || node.Is<Toggle>() || node.Is<TextInput>()) && &part != &Icon;
        // A leaf carries its words itself. A node with children gets a label further down, and
        // only if no text stands anywhere below it.
        if (speaks && node.Below.empty()) made.Text = TitleOf(node.Name);
        // What the part has already is left out, so that no class is put on the node twice.
        for (const ClassInfo* kind : node.Kinds)
            if (!Brings(part, *kind)) made.Children.push_back(Element(TagOf(*kind)));
        if (speaks && !node.Below.empty() && !HasWords(node))
            made.Children.push_back(Element(
                "Text", {{"name", "Label"}, {"size", "0,40"}, {"grow", "1"}, {"Fit", "true"}}, TitleOf(node.Name)));
        // The children share the node's own width, or the room around it where it takes a whole
        // line, less the padding of the part.
        AddBelow(made, node, RoomIn(part, width > 0 ? width : room), &part == &Tabs ? Within::Tabs : Within::Box);
        return made;
    }

    // A window over everything, hidden.
    static Xml MakeDialog(const Planned& node) {
        Xml shade = Element("Shade", {{"name", node.Name}, {"active", "false"}});
        for (const ClassInfo* kind : node.Kinds)
            if (kind != Classes::Find(typeid(Image))) shade.Children.push_back(Element(TagOf(*kind)));
        shade.Children.push_back(MakeWindow(node, {}));
        return shade;
    }

    // The window that holds the nodes below `node`, with its ways out in the corner.
    static Xml MakeWindow(const Planned& node, const std::string& backdrop) {
        Xml window = Element("Window", {{"name", "Window"}}, TitleOf(node.Name));
        Planned rest = node;
        // A text of the view that is called a title takes the place of the one made from the name.
        // It leaves the copied tree too, or Fill would show it again in the body.
        const auto title = std::find_if(rest.Below.begin(), rest.Below.end(), [](const Planned& child) {
            return child.Below.empty() && child.Is<Text>() && !child.Is<Control>() && Contains(child.Name, {"title"});
        });
        if (title != rest.Below.end()) {
            window.Text.clear();
            window.Children.push_back(Element("Title", {{"name", title->Name}}, TitleOf(title->Name)));
            rest.Below.erase(title);
        }
        Fill(window, rest, 936, backdrop);
        return window;
    }

    // Ways out stand in the upper right corner, everything else below the title.
    static void Fill(Xml& made, const Planned& node, float room, const std::string& backdrop = {}) {
        Xml corner = Element("Corner", {{"name", "Corner"}}), body = Element("Body", {{"name", "Body"}});
        if (made.Name == "Window") {
            corner.Attributes.emplace_back("margin", "20,16");
            body.Attributes.emplace_back("margin", "32,104,32,24");
        }
        Planned rest = node;
        // The backdrop is tested first: it may count as a way out by its name and would then stand
        // in the corner as well.
        std::erase_if(rest.Below, [&](const Planned& child) {
            if (child.Name == backdrop) return true;
            // The room of 0 doesn't matter, since Make returns the close button before it measures
            // anything.
            if (IsWayOut(child)) corner.Children.push_back(Make(child, 0));
            return IsWayOut(child);
        });
        AddBelow(body, rest, room);
        made.Children.push_back(std::move(body));
        if (!corner.Children.empty()) made.Children.push_back(std::move(corner));
    }

    static void AddBelow(Xml& made, const Planned& node, float room, Within within = Within::Box) {
        for (const Planned& extra : node.Extras) {
            const Role role = RoleOf(extra);
            // Extras start hidden. A mark looks different on a tab, which is why the name of the
            // element around it is asked.
            made.Children.push_back(Element(role == Role::Dot    ? "Dot"
                                            : role == Role::Lock ? "Lock"
                                            : made.Name == "Tab" ? "TabMark"
                                                                 : "Chosen",
                                            {{"name", extra.Name}, {"active", "false"}}));
            for (const ClassInfo* kind : extra.Kinds)
                if (kind != Classes::Find(typeid(Image)))
                    made.Children.back().Children.push_back(Element(TagOf(*kind)));
        }
        for (const Planned& child : node.Below) {
            // The children of a Viewport go straight into the scroll view, and the node itself is
            // dropped. They count as being within a list, so that a list there isn't wrapped in a
            // second scroll view.
            if (child.Name == "Viewport")
                AddBelow(made, child, room, Within::List);  // the part has one
            else
                made.Children.push_back(Make(child, room, within));
        }
    }

private:
    static float RoomIn(const PartOf& part, float width) {
        return width - (&part == &Box ? 48 : &part == &Card ? 28 : &part == &Group ? 0 : 40);
    }

    // The width of a node with its children side by side, or 0 for a whole line. It is 0 as soon
    // as one child takes a whole line, or when the sum is wider than the room.
    static float Width(const Planned& node, float room) {
        const PartOf& part = Choose(node);
        if (part.Size.x > 0) return part.Size.x <= room ? part.Size.x : 0;
        if (node.Below.empty()) return 0;  // code will fill it
        constexpr float Spacing = 16;
        // Starts one spacing short, because each child adds one and there is none after the last.
        // Two buttons make -16 + 276 + 276 = 536.
        float width = -Spacing;
        for (const Planned& child : node.Below) {
            const float inner = Width(child, room);
            if (inner == 0) return 0;
            width += inner + Spacing;
        }
        // Adds the padding by turning RoomIn around: 536 in a Box leaves 488, so the 48 that are
        // missing go on top and give 584.
        width += width - RoomIn(part, width);
        return width <= room ? width : 0;
    }

    // The order decides. What is below a node comes before its classes, and a leaf gets the first
    // part that fits.
    static const PartOf& Choose(const Planned& node) {
        const auto isViewport = [](const Planned& child) { return child.Name == "Viewport"; };
        if (std::any_of(node.Below.begin(), node.Below.end(), isViewport)) return Scroll;
        const auto isChosen = [](const Planned& extra) { return RoleOf(extra) == Role::Mark; };
        const auto isTab = [&](const Planned& child) {
            return child.Is<Button>() && child.Below.empty()
                   && std::any_of(child.Extras.begin(), child.Extras.end(), isChosen);
        };
        // One marked button alone is no row of tabs; it takes two.
        if (std::count_if(node.Below.begin(), node.Below.end(), isTab) > 1) return Tabs;
        if (!node.Below.empty()) return node.Is<Control>() ? Card : node.Is<Image>() ? Box : Group;
        const bool isPicture = Says(node.Name, {"icon", "img", "head", "picture", "photo", "frame"});
        if (isPicture && node.Is<Button>() && !node.Is<Text>()) return Icon;
        // Link stands before Push, because it needs both a button and a text, while Push takes any
        // button and would leave nothing for it. Icon comes last, after the controls that may ask
        // for an image too.
        for (const PartOf* part : {&Link, &Input, &Choice, &Bar, &Switch, &Scroll, &Push, &Words, &Raw, &Icon}) {
            const auto asked = [&](const std::type_info* type) { return node.Asks(*type); };
            if (part == &Link ? std::all_of(part->Kinds.begin(), part->Kinds.end(), asked)
                              : asked(*part->Kinds.begin()))
                return *part;
        }
        const bool holdsItems = node.Is<LayoutGroup>() || Contains(node.Name, {"list", "content", "items", "grid"});
        return holdsItems ? List : Group;
    }
    static bool HasWords(const Planned& node) {
        return node.Is<Text>() || std::any_of(node.Below.begin(), node.Below.end(), HasWords);
    }
    // A class counts as brought when the part has it or one derived from it: a node that asks for
    // a Control is served by the Button in Push.
    static bool Brings(const PartOf& part, const ClassInfo& kind) {
        return std::any_of(part.Kinds.begin(), part.Kinds.end(),
                           [&](const std::type_info* type) { return Classes::Find(*type)->IsA(kind); });
    }
};

// The start of an address that makes its view an item and not a screen. MakeFor reads it on each
// call, so a later change holds for what is made afterwards.
std::string s_itemFolder = "Items/";

// The class has the name of the file without folders and extension. The result is empty when there
// is no such class, when it isn't a view, or when it can't be created, as for an abstract one.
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
    Planned root{name, {}, {}, {}};
    root.Add(view);
    SortExtras(root);
    const auto addKinds = [&](Xml& made) {
        for (const ClassInfo* kind : root.Kinds)
            if (kind != Classes::Find(typeid(Image))) made.Children.push_back(Element(Planner::TagOf(*kind)));
    };
    if (shape == ViewShape::Item) {
        Xml item = Element("Card", {{"name", name}, {"size", "320,0"}});
        addKinds(item);
        // What is left of the 320 of the card after its padding of 28, the same as RoomIn gives.
        Planner::AddBelow(item, root, 292);
        return item;
    }

    // A click beside a window closes it, where there is a button for that.
    std::string backdrop;
    const size_t waysOut = static_cast<size_t>(std::count_if(root.Below.begin(), root.Below.end(), Planner::IsWayOut));
    for (const Planned& node : root.Below) {
        // A button behind the window must not be the only way out. m_Shut alone stays a close
        // button in the corner; with m_Close beside it there are two, and m_Shut becomes the
        // backdrop. If several fit, the last one counts.
        const bool isBehind = Says(node.Name, {"bg", "mask", "shadow"}) || Contains(node.Name, {"shut"});
        if (node.Below.empty() && node.Is<Button>() && isBehind && (waysOut > 1 || !Planner::IsWayOut(node)))
            backdrop = node.Name;
    }
    std::vector<Planned> dialogs;
    const auto isDialog = [](const Planned& node) { return RoleOf(node) == Role::Dialog; };
    const auto isAside = [&](const Planned& node) {
        return isDialog(node) || Planner::IsWayOut(node) || node.Name == backdrop;
    };
    // A form that is nothing but a dialog shows it.
    if (!std::all_of(root.Below.begin(), root.Below.end(), isAside)) {
        // Dialogs leave the tree before the leaves are counted, so a large dialog doesn't turn a
        // small window into a full screen. They are added again at the very end, each in its own
        // hidden shade.
        std::copy_if(root.Below.begin(), root.Below.end(), std::back_inserter(dialogs), isDialog);
        std::erase_if(root.Below, isDialog);
    }
    constexpr size_t MostInAWindow = 8;
    // Up to eight leaves make a window, ways out and title included; nine make a screen, unless
    // there is a backdrop or the name speaks of something small.
    const bool isWindow = !backdrop.empty() || Planner::CountLeaves(root) <= MostInAWindow
                          || Says(name, {"tip", "tips", "des", "detail", "reward", "rule", "confirm", "buy"});
    Xml screen = Element(isWindow ? "Shade" : "Screen", {{"name", name}});
    addKinds(screen);
    if (isWindow) {
        if (!backdrop.empty()) screen.Children.push_back(Element("Backdrop", {{"name", backdrop}}));
        screen.Children.push_back(Planner::MakeWindow(root, backdrop));
    } else {
        screen.Text = TitleOf(name);
        // No backdrop is passed on, since a view that has one has become a window.
        Planner::Fill(screen, root, 1820);
    }
    for (const Planned& dialog : dialogs) screen.Children.push_back(Planner::MakeDialog(dialog));
    return screen;
}

void UseDefaultTemplates(std::string itemFolder) {
    s_itemFolder = std::move(itemFolder);
    // The static runs once, so further calls change the folder without adding the maker a second
    // time.
    static const bool added = (Assets::AddTemplateMaker(MakeFor), true);
    (void)added;
}

namespace {

// The theme is asked when something is drawn; a check has to ask for itself.
std::vector<std::string> ProblemsOf(const Template& source, const std::string& address) {
    std::vector<std::string> problems = source.Problems();
    for (const auto& root : source.Roots()) {
        for (const auto& image : root->GetComponentsInChildren<Image>(true))
            if (!image->Style().empty() && image->Style() != "Cover" && !Theme::HasBox(image->Style()))
                problems.push_back(address + ": " + image->Object().Path() + ": the theme has no box "
                                   + image->Style());
        for (const auto& text : root->GetComponentsInChildren<Text>(true))
            if (!text->Style().empty() && !Theme::HasLetters(text->Style()))
                problems.push_back(address + ": " + text->Object().Path() + ": the theme has no letters "
                                   + text->Style());
    }
    return problems;
}

// Words that stay the same in every language: all of them, unless they come from the text table.
std::vector<std::string> WordsWithoutKeys(const Template& source, const std::string& address,
                                          const TextCheck& hasText) {
    std::vector<std::string> problems;
    for (const auto& root : source.Roots())
        for (const auto& text : root->GetComponentsInChildren<Text>(true)) {
            const std::string place = address + ": " + text->Object().Path() + ": ";
            if (!text->Key().empty()) {
                // A key is only looked up; the words that the text holds beside it don't matter
                // then.
                if (!hasText(text->Key())) problems.push_back(place + "there is no text " + text->Key());
                continue;
            }
            bool speaks = false;
            // Takes the characters off one by one and looks for a letter. Words without one, such
            // as "0/10", need no key.
            for (std::string_view rest = text->GetText(); !rest.empty();) speaks |= IsLetter(TakeCharacter(rest));
            if (speaks) problems.push_back(place + "\"" + text->GetText() + "\" is no key of the text table");
        }
    return problems;
}

}  // namespace

std::vector<std::string> CheckTemplate(const std::string& address, const ClassInfo& type, const TextCheck& hasText) {
    const Ref<Template> source = Assets::LoadNow<Template>(address).Result();
    if (!source || source->Roots().empty()) return {address + ": there is no such template"};
    std::vector<std::string> problems = ProblemsOf(*source, address);
    // Without a function to ask, the words aren't checked at all.
    if (hasText)
        for (std::string& problem : WordsWithoutKeys(*source, address, hasText)) problems.push_back(std::move(problem));
    const Ref<View> view = Cast<View>(type.Create());
    // This line replaces the problems found so far: without a view there is nothing to compare the
    // template with.
    if (!view) return {type.FullName() + " is no view that can be made"};
    // The view is compared with the first root only, whereas the checks above go through all
    // roots.
    for (const std::string& missing : view->FindMissing(*source->Roots().front()))
        problems.push_back(address + ": " + type.Name() + " lacks " + missing);
    return problems;
}

// Goes through the files of the content and needs no view classes, so missing nodes don't show up
// here. A file that can't be read is reported and the rest still run; other XML with the same
// extension is passed over.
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
