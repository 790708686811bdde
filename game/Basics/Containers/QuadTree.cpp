#include "game/Basics/Containers/QuadTree.h"

#include "game/Basics/Containers/GameRecords.h"
#include "game/Basics/Utilities/RandomUtils.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

using Engine::Vector3;

void QuadNode::FillChildren() {
    const float width = Rect.width * 0.5f, height = Rect.height * 0.5f;
    const float right = Rect.x + width, down = Rect.y + height;
    const auto add = [&](QuadDirection direction, float x, float y) {
        Children[direction] = std::make_unique<QuadNode>(Engine::Rect{x, y, width, height}, this);
    };
    add(RightUp, right, Rect.y);
    add(LeftUp, Rect.x, Rect.y);
    add(LeftDown, Rect.x, down);
    add(RightDown, right, down);
}
bool QuadNode::Contains(float x, float y) const {
    const auto holds = [](float from, float size, float at) {
        return size >= 0 ? from <= at && at < from + size : at <= from && at > from + size;
    };
    return holds(Rect.x, Rect.width, x) && holds(Rect.y, Rect.height, y);
}

void QuadTree::Initialize() {
    Clear();
    if (const auto* data = Data::QuadTreeData::GetData())
        FillQuadTree(data->rootX, data->rootY, data->rootWidth, data->rootHeight, data->layer);
}
void QuadTree::Clear() {
    ClearObject();
    m_SortNodes.clear();
    m_Root.reset();
}
void QuadTree::FillQuadTree(float rootX, float rootY, float rootWidth, float rootHeight, int32_t layer) {
    Clear();
    m_Root = std::make_unique<QuadNode>(Engine::Rect{rootX, rootY, rootWidth, -rootHeight});
    FillQuadNode(*m_Root, layer);
    std::sort(m_SortNodes.begin(), m_SortNodes.end(), [](const QuadNode* a, const QuadNode* b) {
        return std::pair(a->Rect.x, a->Rect.y) < std::pair(b->Rect.x, b->Rect.y);
    });
    int32_t id = 0;
    for (QuadNode* node : m_SortNodes) {
        node->ID = ++id;
        LogManager::FormatDebug("QuadNode id={0}, pos=( {1}, 0, {2} ).", id, node->Centre().x, node->Centre().y);
    }
}
void QuadTree::FillQuadNode(QuadNode& node, int32_t layer) {
    if (layer < 1) {
        m_SortNodes.push_back(&node);
        return;
    }
    node.FillChildren();
    for (const auto& child : node.Children) FillQuadNode(*child, layer - 1);
}

int32_t QuadTree::Query(Vector3 position) const {
    const QuadNode* node = m_Root && m_Root->Contains(position.x, position.z) ? m_Root.get() : nullptr;
    while (node && node->HasChildren()) {
        const auto child = std::find_if(node->Children.begin(), node->Children.end(),
                                        [&](const auto& each) { return each->Contains(position.x, position.z); });
        node = child == node->Children.end() ? nullptr : child->get();
    }
    return node ? node->ID : 0;
}
const QuadNode* QuadTree::Leaf(int32_t id) const {
    return id >= 1 && static_cast<size_t>(id) <= m_SortNodes.size() ? m_SortNodes[static_cast<size_t>(id) - 1]
                                                                    : nullptr;
}
bool QuadTree::Contains(int32_t id, Vector3 position) const {
    const QuadNode* leaf = Leaf(id);
    return leaf && leaf->Contains(position.x, position.z);
}
Vector3 QuadTree::GetCenter(int32_t id) const {
    const QuadNode* leaf = Leaf(id);
    return leaf ? Vector3(leaf->Centre().x, 0, leaf->Centre().y) : Vector3(0);
}
Vector3 QuadTree::GetRandomPos(int32_t id) const {
    const QuadNode* leaf = Leaf(id);
    if (!leaf) return Vector3(0);
    const Engine::Rect& rect = leaf->Rect;
    return RandomUtils::GetRandomVector3(rect.x, rect.x + rect.width, 0, 0, rect.y, rect.y + rect.height);
}

void QuadTree::ClearObject() {
    for (const auto& [id, object] : m_Objects) object->Exit();
    m_Objects.clear();
}
void QuadTree::With(int32_t id, const std::function<void(IQuadObject&)>& call) {
    const auto found = m_Objects.find(id);
    if (found != m_Objects.end()) call(*found->second);
}
void QuadTree::ShowQuadObject(int32_t id) {
    With(id, [](IQuadObject& object) {
        if (!object.Used()) object.Show();
    });
}
void QuadTree::HideQuadObject(int32_t id) {
    With(id, [](IQuadObject& object) { object.Hide(); });
}
void QuadTree::UseQuadObject(int32_t id, bool used) {
    With(id, [&](IQuadObject& object) { used ? object.UseOn() : object.UseOff(); });
}
void QuadTree::TagQuadObject(int32_t id, bool valid) {
    With(id, [&](IQuadObject& object) { valid ? object.ValidShow() : object.InvalidShow(); });
}

}  // namespace Varnok
