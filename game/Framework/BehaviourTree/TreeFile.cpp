/*
 * Builds a behaviour tree from XML on a parked scene object. LoadTree reads and parses the file,
 * ReadTree makes the object, and a Reader goes through the elements depth first, creating nodes,
 * filling their fields and connecting them. Links to nodes that come later in the text wait until
 * all nodes exist. Mistakes are collected instead of stopping at the first, so that an author sees
 * many at once, but a single one is enough to discard the whole tree.
 */
#include "game/Framework/BehaviourTree/TreeFile.h"

#include <set>

#include "engine/Assets/Content.h"
#include "engine/Core/Serial.h"
#include "game/Framework/BehaviourTree/AIRunFunction.h"
#include "game/Framework/BehaviourTree/NewAINode.h"
#include "game/Framework/Triggers/TriggerBus.h"

namespace Trellisk {
namespace {

using BehaviourTree::NewAINode;

// An empty value means that the text can't be read as a T; the caller reports it.
template <class T>
Engine::Value ReadEntry(std::string_view text) {
    T value{};
    return Engine::ReadText(text, Engine::TypeOf<T>(), &value) ? Engine::Value(value) : Engine::Value();
}
// The kinds of entries, by the names of their elements.
const std::map<std::string_view, Engine::Value (*)(std::string_view)> s_entries = {
    {"Bool", ReadEntry<bool>},
    {"Int", ReadEntry<int32_t>},
    {"Float", ReadEntry<float>},
    {"Text", [](std::string_view text) { return Engine::Value(text); }},
    {"Vector2", ReadEntry<Engine::Vector2>},
    {"Vector", ReadEntry<Engine::Vector3>},
    {"Color", ReadEntry<Engine::Colour>},
};

// Without the list the set is empty, and ReadNode then reports each trigger name that a node
// gives.
std::set<std::string> ReadTriggerNames() {
    std::set<std::string> names;
    const auto text = Engine::Content::Read("Trees/Triggers.xml");
    Engine::Guarded("Trees/Triggers.xml", [&] {
        const Engine::Xml list = text ? Engine::Xml::Parse(*text) : Engine::Xml();
        for (const Engine::Xml& trigger : list.Children)
            if (const auto* name = trigger.Attribute("name")) names.insert(*name);
    });
    return names;
}

// Serves for one tree: ids, waiting links and the target tree are kept in members. The list of
// problems belongs to the caller and must outlive the reader.
class Reader {
public:
    Reader(std::string file, std::vector<std::string>& problems) : m_file(std::move(file)), m_problems(problems) {}

    void ReadRoot(const Engine::Xml& xml, BehaviourTree::BTContainer& tree, Blackboard& blackboard) {
        m_tree = &tree;
        // Reading goes on after this and most other mistakes, to find the rest in the same pass.
        if (xml.Name != "Tree") Report(xml, "a tree begins with <Tree>, not with <" + xml.Name + ">");
        ReadFields(xml, Blackboard::Fields(), &blackboard);
        for (const Engine::Xml& child : xml.Children) {
            if (ReadEntry(child, blackboard)) continue;
            // A second node is reported but not read, so mistakes inside it don't show yet.
            if (tree.primeNode())
                Report(child, "a tree has one first node; this would be a second one");
            else
                ReadNode(child, nullptr);
        }
        // Also comes when the only node has an unknown name: that element then gives two reports.
        if (!tree.primeNode()) Report(xml, "the tree has no node");
        // Now that all are there.
        for (const auto& [source, link] : m_links) {
            const std::string* id = link->Attribute("id");
            const auto target = id ? m_byId.find(*id) : m_byId.end();
            if (target == m_byId.end())
                Report(*link, "no node has the id \"" + (id ? *id : std::string()) + "\"");
            else
                Connect(*link, *source, *target->second);
        }
    }

private:
    // False for an element that is none.
    bool ReadEntry(const Engine::Xml& xml, Blackboard& blackboard) {
        // The result tells only whether the element is an entry by its name. A faulty one is
        // reported and still gives true, or the caller would go on to read it as a node.
        const auto kind = s_entries.find(xml.Name);
        if (kind == s_entries.end()) return false;
        const std::string* name = xml.Attribute("name");
        const std::string* text = xml.Attribute("value");
        const Engine::Value value = text ? kind->second(*text) : Engine::Value();
        if (!name || name->empty() || value.IsNone())
            Report(xml, "an entry is written <" + xml.Name + " name=\"KEY\" value=\"...\"/>");
        else if (!blackboard.GetDataValue(*name).IsNone())
            Report(xml, "there is an entry " + *name + " already");
        else
            blackboard.SetDataValue(*name, value);
        return true;
    }

    void ReadNode(const Engine::Xml& xml, NodeBase* parent) {
        const Engine::ClassInfo* type = Engine::Classes::Find(xml.Name, "Trellisk::BehaviourTree");
        // The children of an unknown node are skipped with it, as there is nothing to connect them
        // to.
        if (!type || !type->IsA(*Engine::Classes::Find(typeid(NewAINode))) || !type->CanCreate())
            return Report(xml, "there is no node " + xml.Name);
        const auto node = Engine::Cast<NewAINode>(m_tree->AddNewNode(*type));
        // Fields come before the checks below, which ask the node for the names that the text has
        // given it.
        ReadFields(xml, *type->Fields(), type->Address(*node));
        for (const std::string& action : node->ActionNames())
            if (!action.empty() && !BehaviourTree::AIRunFunction::IsKnown(action))
                Report(xml, "there is no action " + action);
        if (const auto* trigger = dynamic_cast<AI::ITrigger*>(node.Get()))
            if (const std::string name = trigger->GetTriggerName(); !name.empty() && !m_triggers.contains(name))
                Report(xml, "there is no trigger " + name + "; content/Trees/Triggers.xml lists them");
        // Entered before the children are read, so that a link below can already find this node.
        // With a repeated id the first node keeps it.
        if (const std::string* id = xml.Attribute("id"); id && !m_byId.emplace(*id, node.Get()).second)
            Report(xml, "the id \"" + *id + "\" is taken");
        if (parent) Connect(xml, *parent, *node);

        for (const Engine::Xml& child : xml.Children) {
            if (s_entries.contains(child.Name)) {
                if (!node->mNodeData) node->mNodeData = Engine::Make<Blackboard>();
                ReadEntry(child, *node->mNodeData);
            } else if (child.Name == "To") {
                // Its place among the children counts, so that it must be known now or stand last.
                const std::string* id = child.Attribute("id");
                const auto known = id ? m_byId.find(*id) : m_byId.end();
                // With the children A, To and B, a late connection would give the order A, B,
                // target instead of A, target, B.
                if (known != m_byId.end())
                    Connect(child, *node, *known->second);
                else if (&child != &xml.Children.back())
                    Report(child, "a link to a node further down must be the last child");
                else
                    m_links.emplace_back(node.Get(), &child);
            } else {
                ReadNode(child, node.Get());
            }
        }
    }

    void Connect(const Engine::Xml& xml, NodeBase& source, NodeBase& target) {
        std::string problem;
        if (!m_tree->ConnectNode(source, target, &problem)) Report(xml, problem);
    }

    void ReadFields(const Engine::Xml& xml, const Engine::FieldTable& fields, void* owner) {
        Engine::Xml own;
        own.Name = xml.Name;
        own.Line = xml.Line;
        // The id is for the reader's links and not a field of the node, so it is not passed on.
        std::copy_if(xml.Attributes.begin(), xml.Attributes.end(), std::back_inserter(own.Attributes),
                     [](const auto& attribute) { return attribute.first != "id"; });
        Engine::Reading reading;
        reading.Report = [&](const std::string& field, int, const std::string& problem) {
            Report(xml, xml.Name + "." + field + ": " + problem);
        };
        Engine::ReadXmlFields(own, fields, owner, reading);
    }

    void Report(const Engine::Xml& xml, const std::string& problem) {
        m_problems.push_back(m_file + ":" + std::to_string(xml.Line) + ": " + problem);
    }

    const std::string m_file;
    std::vector<std::string>& m_problems;
    const std::set<std::string> m_triggers = ReadTriggerNames();
    BehaviourTree::BTContainer* m_tree = nullptr;
    std::map<std::string, NewAINode*> m_byId;
    // Points into the XML that ReadRoot was given, which must exist until the links are connected.
    std::vector<std::pair<NewAINode*, const Engine::Xml*>> m_links;
};

}  // namespace

// The list of problems must be empty at the start: an entry left from another tree would discard
// this one too.
Engine::Ref<Engine::SceneObject> ReadTree(const Engine::Xml& xml, const std::string& name, const std::string& file,
                                          Engine::SceneObject* parent, std::vector<std::string>& problems) {
    const auto object = Engine::SceneObject::CreateParked(name, parent);
    const auto owner = object->AddComponent<BehaviourTree::BehaviourTreeOwner>();
    owner->BT->graphName = name;
    Reader(file, problems).ReadRoot(xml, *owner->BT, *object->GetComponent<Blackboard>());
    if (problems.empty()) return object;
    object->DestroyNow();
    return {};
}

Engine::Ref<Engine::SceneObject> LoadTree(const std::string& name, Engine::SceneObject* parent) {
    const std::string file = "Trees/" + name + ".xml";
    const auto text = Engine::Content::Read(file);
    if (!text) return {};
    std::vector<std::string> problems;
    Engine::Ref<Engine::SceneObject> tree;
    try {
        // The parsed XML is a temporary that lasts until ReadTree returns, as long as the reader
        // needs it. A syntax error leaves the tree null and adds one problem.
        tree = ReadTree(Engine::Xml::Parse(*text), name, file, parent, problems);
    } catch (const Engine::ParseError& error) {
        problems.push_back(file + ":" + std::to_string(error.Line) + ": " + error.what());
    }
    for (const std::string& problem : problems) Engine::Log::Error(problem);
    return tree;
}

}  // namespace Trellisk
