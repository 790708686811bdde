#include "engine/UI/ListFill.h"

#include "engine/Assets/Arrivals.h"
#include "engine/UI/ScrollView.h"

namespace Engine {
namespace {

constexpr size_t ShortList = 30;  // is made as a whole

}  // namespace

// The rows of a container. Each record has its place from the start: a blank node, until its item takes over. So the
// order stays whatever is ready first, and the list keeps its length and position while it is filled.
class ListRows final : public Component {
public:
    bool IsSingle() const override { return true; }
    int Fills = 0;

    void Begin(const ListFill& fill, size_t count, Detail::MakeRow make) {
        m_fill = fill;
        m_make = std::move(make);
        m_scroll = Object().GetComponentInParent<ScrollView>();
        m_isLong = count > ShortList && m_scroll;
        m_isChanged = true;
        m_looks = false;
        m_first = None;
        // The old items stay where they are until there is something in their place.
        for (const auto& child : Object().Children()) {
            if (!Assets::IsInstance(*child)) continue;
            m_old.push_back(child);
            if (Rectangle* node = Rectangle::Of(*child)) node->SetFree(true);
        }
        std::vector<Row> rows(count);
        for (size_t i = 0; i < std::max(count, m_rows.size()); ++i) {
            if (const Rectangle* old = i < m_rows.size() ? NodeOf(i) : nullptr) m_size = old->Size();
            if (i < count) rows[i].Blank = MakeBlank();
            if (i < m_rows.size()) Drop(m_rows[i].Blank);
        }
        m_rows = std::move(rows);
    }
    bool IsLong() const { return m_isLong; }
    bool KnowsSize() const { return m_size != Vector2(0, 0); }

    // Makes the item of a record, unless that has begun.
    FreeTask<> Make(size_t record) {
        if (std::exchange(m_rows[record].IsMade, true)) co_return;
        const int number = Fills;
        const Detail::MakeRow make = m_make;  // an item that is there at once may start another fill
        const auto making = make(record, m_fill);
        Ref<SceneObject> item;
        std::exception_ptr error;
        try {
            item = co_await making;
        } catch (...) {
            error = std::current_exception();
        }
        if (IsAlive() && Fills == number) Put(record, item);  // nothing, when the owner is gone
        if (error) std::rethrow_exception(error);
    }

    // Makes what is in sight or near it, and draws nothing else. Answers what has begun.
    std::vector<Task<>> Look() {
        std::vector<Task<>> begun;
        m_looks = true;
        if (!Object().IsActive()) return begun;  // it has no layout yet
        if (m_isChanged) Settle();
        const View view = Sight();
        if (view == m_told) return begun;
        m_told = view;
        m_first = None;
        for (size_t i = 0; i < m_rows.size(); ++i) {
            const Rectangle* node = NodeOf(i);
            if (!node) continue;
            const Vector2 start = view.Origin + node->Corner(), end = start + node->Size();
            if (m_first == None && end.x > 0 && end.y > 0) {
                m_first = i;
                m_firstCorner = node->Corner();
            }
            const Vector2 margin = view.Size;
            const bool near = end.x > -margin.x && end.y > -margin.y && start.x < view.Size.x + margin.x
                              && start.y < view.Size.y + margin.y;
            if (m_rows[i].Item)
                Rectangle::Of(*m_rows[i].Item)->SetDrawn(near);
            else if (near && !m_rows[i].IsMade)
                begun.push_back(Make(i));
        }
        return begun;
    }

    void LateUpdate() override {
        if (m_looks && m_fill.IsCurrent()) Look();
    }

    bool Replaces() const { return !m_old.empty(); }
    // What the player can see is there.
    void Complete() {
        if (Replaces())
            for (const Row& row : m_rows) Draw(row.Item, true);
        for (const auto& old : std::exchange(m_old, {})) Drop(old);
        if (!m_isLong) Forget();
    }
    void ReleaseReferences() override {
        Forget();
        m_rows.clear();
        m_old.clear();
        m_scroll = {};
        Component::ReleaseReferences();
    }

private:
    static constexpr size_t None = SIZE_MAX;
    struct Row {
        Ref<SceneObject> Blank, Item;
        bool IsMade = false;
    };
    // The upper left corner of the container from that of what is in sight, and their sizes.
    struct View {
        Vector2 Origin{0, 0}, Size{0, 0}, Length{0, 0};
        bool operator==(const View&) const = default;
    };

    // A complete list needs its records no more.
    void Forget() {
        m_make = {};
        m_fill = {};
    }
    // Out of the layout at once.
    static void Drop(const Ref<SceneObject>& node) {
        if (!node) return;
        node->SetActive(false);
        node->Destroy();
    }
    static void Draw(const Ref<SceneObject>& item, bool draws) {
        if (!item) return;
        item->DrawnFrom = draws ? 0 : std::numeric_limits<int64_t>::max();
        if (Rectangle* node = Rectangle::Of(*item)) node->Redraw();
    }
    Ref<SceneObject> MakeBlank() {
        const Ref<SceneObject> blank = SceneObject::Create("Blank", &Object());
        blank->GetOrAddComponent<Rectangle>()->SetSize(m_size);
        return blank;
    }
    const Rectangle* NodeOf(size_t record) const {
        const Row& row = m_rows[record];
        const Ref<SceneObject>& node = row.Item ? row.Item : row.Blank;
        return node && node->IsActiveSelf() ? Rectangle::Of(*node) : nullptr;
    }
    View Sight() const {
        const Rectangle* viewport = m_scroll->Viewport();
        const Rectangle* own = Rectangle::Of(Object());
        View view{{0, 0}, viewport->Size(), own->Size()};
        for (const SceneObject* at = &Object(); at && at != &viewport->Object(); at = at->Parent())
            if (const Rectangle* node = Rectangle::Of(*at)) view.Origin += node->Corner();
        return view;
    }

    void Put(size_t record, const Ref<SceneObject>& item) {
        Row& row = m_rows[record];
        if (item && row.Blank) item->SetSiblingIndex(row.Blank->SiblingIndex());
        if (row.Blank) row.Blank->DestroyNow();
        row = {{}, item, true};
        if (Replaces()) Draw(item, false);
        m_isChanged = true;
    }

    // New items may be of another size than the blanks were. What the player looks at stays where it is.
    void Settle() {
        m_isChanged = false;
        const bool wasAtEnd = m_scroll->IsAtEnd();
        m_scroll->Node().LayOut();
        for (const Row& row : m_rows) {
            const Rectangle* node = row.Item ? Rectangle::Of(*row.Item) : nullptr;
            if (!node) continue;
            if (node->Size() == m_size) break;
            m_size = node->Size();
            for (const Row& other : m_rows)
                if (other.Blank) Rectangle::Of(*other.Blank)->SetSize(m_size);
            m_scroll->Node().LayOut();
            break;
        }
        if (wasAtEnd)
            m_scroll->ScrollToEnd();
        else if (const Rectangle* first = m_first != None ? NodeOf(m_first) : nullptr)
            m_scroll->Shift(first->Corner() - m_firstCorner);
        m_told = {};
    }

    ListFill m_fill;
    Detail::MakeRow m_make;
    std::vector<Row> m_rows;
    std::vector<Ref<SceneObject>> m_old;
    Ref<ScrollView> m_scroll;
    Vector2 m_size{0, 0};  // of an item
    bool m_isLong = false, m_isChanged = false;
    bool m_looks = false;  // from when the size of an item is known
    View m_told;
    size_t m_first = None;  // in sight
    Vector2 m_firstCorner{0, 0};
};

ListFill::ListFill(const Ref<Counted>& owner, const Ref<SceneObject>& container) : m_owner(owner) {
    if (!container) return;
    const Ref<ListRows> rows = container->GetOrAddComponent<ListRows>();
    m_rows = rows;
    m_number = ++rows->Fills;
}

bool ListFill::IsCurrent() const {
    return m_owner && m_rows && static_cast<const ListRows&>(*m_rows).Fills == m_number;
}

namespace {

// An item that fails doesn't keep the others away. Answers the first error.
Task<std::exception_ptr> AwaitAll(std::vector<Task<>> begun) {
    std::exception_ptr error;
    for (const Task<>& one : begun) {
        try {
            co_await one;
        } catch (...) {
            if (!error) error = std::current_exception();
        }
    }
    co_return error;
}

}  // namespace

FreeTask<bool> Detail::FillRows(ListFill fill, size_t count, MakeRow make) {
    if (!fill.IsCurrent()) co_return false;
    const Ref<ListRows> rows = Cast<ListRows>(fill.m_rows);
    rows->Begin(fill, count, std::move(make));
    // Of a long list, the first item tells how much room the others take.
    const size_t atOnce = !rows->IsLong() ? count : rows->KnowsSize() ? 0 : 1;
    std::vector<Task<>> begun;
    for (size_t record = 0; record < atOnce && fill.IsCurrent(); ++record) begun.push_back(rows->Make(record));
    const Task<std::exception_ptr> first = AwaitAll(std::move(begun));
    std::exception_ptr error = co_await first;
    if (rows->IsLong() && fill.IsCurrent()) {
        const Task<std::exception_ptr> rest = AwaitAll(rows->Look());
        const std::exception_ptr later = co_await rest;
        if (!error) error = later;
    }
    // New items take the place of the old ones once their own lists are filled.
    const Task<> whole = Tasks::Until(
        [fill, rows] { return !fill.IsCurrent() || !rows->Replaces() || !AwaitsTemplates(rows->Object()); });
    co_await whole;
    if (!fill.IsCurrent()) co_return false;
    rows->Complete();
    if (error) std::rethrow_exception(error);
    co_return true;
}

}  // namespace Engine
