/*
 * Keeps the option texts and the chosen index, shows the chosen text on a label, and builds nodes
 * for the list only while it is open. Open hangs a full-size click catcher on the outermost canvas
 * and nests panel, viewport and content in it. m_list holds the content and doubles as the mark of
 * being open; Close climbs from it to the catcher to remove everything. A click on an item closes
 * the list and then goes through Choose, which updates the label and tells the listeners.
 */
#include "engine/UI/Dropdown.h"

#include "engine/Scene/Template.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Layout.h"
#include "engine/UI/ScrollView.h"
#include "engine/UI/Text.h"

namespace Engine {

ENGINE_REGISTER(Dropdown, Control);

const FieldTable& Dropdown::Fields() {
    static const FieldTable fields = StoredFields<Dropdown, Control>(
        {StoredField<&Dropdown::m_options>("Options"), StoredField<&Dropdown::m_index>("Index"),
         StoredField<&Dropdown::m_item>("Item"), StoredField<&Dropdown::m_label>("Label")});
    return fields;
}

namespace {

// MostHeight limits the whole panel. ItemHeight counts only for the plates made when there is no
// item node to copy.
constexpr float MostHeight = 480, ItemHeight = 60;

template <class T>
Ref<T> NewNode(const char* name, SceneObject& parent) {
    return SceneObject::Create(name, &parent)->AddComponent<T>();
}

}  // namespace

void Dropdown::Awake() {
    if (!m_item) m_item = Object().FindAnywhere("Item");
    // The item is only a pattern for the copies, so it stays hidden itself; Open activates each
    // copy.
    if (m_item) m_item->SetActive(false);
    if (!m_label) {
        // The first text below is taken only when no node "Label" exists.
        const Ref<SceneObject> label = Object().Find("Label");
        m_label = label ? label->GetComponent<Text>() : Object().GetComponentInChildren<Text>();
    }
    Show();
}

void Dropdown::Show() {
    const Ref<Text> label = Cast<Text>(m_label);
    // A negative index becomes a huge number here, so the one comparison below covers both ends
    // and the label goes empty.
    const auto index = static_cast<size_t>(m_index);
    if (label) label->SetText(index < m_options.size() ? m_options[index] : "");
}

// The index returns to 0 without Changed being fired.
void Dropdown::ClearOptions() {
    m_options.clear();
    m_index = 0;
    Show();
    Close();
}
void Dropdown::AddOptions(std::span<const std::string> options) {
    m_options.insert(m_options.end(), options.begin(), options.end());
    Show();
    // The item nodes are made only in Open, so an open list has to be rebuilt to show the new
    // options.
    if (!IsOpen()) return;
    Close();
    Open();
}

void Dropdown::Choose(int index, bool tell) {
    // With three options, 7 becomes 2 and -1 becomes 0. The inner max keeps the upper bound at 0
    // when there are no options, as std::clamp needs bounds in order.
    index = std::clamp(index, 0, std::max(0, static_cast<int>(m_options.size()) - 1));
    if (index == m_index) return;
    m_index = index;
    Show();
    // A listener may destroy this drop-down, so the condition asks a Ref before going on.
    const Ref<Dropdown> self(this);
    if (tell) Changed.FireWhile([&] { return static_cast<bool>(self); }, index);
}

void Dropdown::OnClick(const PointerEvent&) {
    if (!IsInteractable()) return;
    if (IsOpen())
        Close();
    else
        Open();
}

void Dropdown::Open() {
    // Otherwise a second call would leave the first catcher on the canvas with nothing pointing to
    // it.
    Close();
    Ref<Canvas> canvas = Object().GetComponentInParent<Canvas>();
    // Climbs past nested canvases, so that the catcher fills the outermost one and not just a part
    // of it.
    while (canvas && canvas->Object().Parent()) {
        const Ref<Canvas> outer = canvas->Object().Parent()->GetComponentInParent<Canvas>();
        if (!outer) break;
        canvas = outer;
    }
    if (!canvas) return;

    // Everything around the list closes it.
    const Ref<Image> around = NewNode<Image>("Dropdown Around", canvas->Object());
    around->SetAlpha(0);
    around->Node().Fill();
    const Ref<Dropdown> self(this);
    around->Object().AddComponent<Button>()->Clicked.Add([self] { self->Close(); });

    const Ref<Image> panel = NewNode<Image>("Dropdown List", around->Object());
    panel->SetStyle("List");
    const Ref<ClipArea> viewport = NewNode<ClipArea>("Viewport", panel->Object());
    viewport->Node().Fill({6, 6, 6, 6});
    const Ref<VerticalLayout> content = NewNode<VerticalLayout>("Content", viewport->Object());
    content->SetStretch(true);
    content->SetSpacing(4);
    content->Object().AddComponent<ContentSize>();
    const Ref<ScrollView> scroll = panel->Object().AddComponent<ScrollView>();

    const float width = Node().Size().x;
    // The viewport is inset by 6 on both sides, hence 12 less than the panel.
    content->Node().SetWidth(width - 12);
    for (size_t i = 0; i < m_options.size(); ++i) {
        Ref<SceneObject> item;
        if (m_item) {
            item = Clone(*m_item, &content->Object());
            item->SetActive(true);
        } else {
            const Ref<Image> plate = NewNode<Image>("Item", content->Object());
            plate->SetStyle("ListItem");
            plate->Node().SetSize({width, ItemHeight});
            NewNode<Text>("Label", plate->Object())->Node().Fill({16, 0, 16, 0});
            item = &plate->Object();
        }
        item->SetName("Item " + std::to_string(i) + ": " + m_options[i]);
        if (const Ref<Text> label = item->GetComponentInChildren<Text>(true)) label->SetText(m_options[i]);
        // Closing comes first, so listeners of Changed find the list already shut.
        item->GetOrAddComponent<Button>()->Clicked.Add([self, index = static_cast<int>(i)] {
            self->Close();
            self->SetIndex(index);
        });
    }
    m_list = &content->Object();
    // The height of the content is read below, so it must be laid out now.
    content->Node().LayOut();

    // Below the drop-down, or above it when there is more room.
    const auto corners = Node().WorldCorners();
    const SceneObject& layer = around->Object();
    const Vector2 low(layer.ToLocal(corners[0])), high(layer.ToLocal(corners[1]));
    // Heights grow upwards, and all values are in the catcher's own coordinates. In a room from 0
    // to 1080, with the drop-down from 300 to 360 and content 600 high, 480 is wanted, 300 is free
    // below and 720 above. The list goes above, 480 high, and its upper edge is 1080 - 846 = 234
    // below the top of the room, which leaves a gap of 6.
    const Rect room = around->Node().Area();
    const float below = low.y - room.y, above = room.Top() - high.y;
    const float wanted = std::min(content->Node().Size().y + 12, MostHeight);
    const bool down = below >= wanted || below >= above;
    const float height = std::min(wanted, (down ? below : above) - 12);
    panel->Node().SetSize({width, height});
    panel->Node().SetCorner({low.x - room.x, room.Top() - (down ? low.y - 6 : high.y + height + 6)});
    // With what is chosen in the middle, if need be.
    const float chosen =
        (static_cast<float>(m_index) + 0.5f) / static_cast<float>(std::max<size_t>(m_options.size(), 1));
    // Both parts are shares of the content's height. Option 4 of 10 has its middle at 0.45; a
    // panel of 480 over content of 640 takes off 0.375, leaving 0.075.
    scroll->ScrollTo({0, chosen - height / 2 / std::max(content->Node().Size().y, 1.0f)});
}

void Dropdown::Close() {
    if (!m_list) return;
    // m_list is emptied first, so a further call during the removal returns at once. The three
    // parents are viewport, panel and catcher.
    const Ref<SceneObject> list = std::exchange(m_list, {});
    // The list may be in the middle of its own click.
    SceneObject* around = list->Parent()->Parent()->Parent();
    around->SetActive(false);
    around->Destroy();
}

void Dropdown::OnDisable() {
    // The list hangs on the canvas and not below this node, so it would stay on screen.
    Close();
    Control::OnDisable();
}

void Dropdown::ReleaseReferences() {
    Changed.Clear();
    // Only lets go of the list; unlike Close, it destroys no nodes.
    m_list = {};
    Control::ReleaseReferences();
}

}  // namespace Engine
