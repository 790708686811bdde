/*
 * Turns XML text into a tree of Xml elements and back, with pugixml doing the parsing and
 * printing. Parse decodes the bytes to UTF-8, lets pugixml build its document, checks for a single
 * root and then has a TreeReader copy the nodes recursively. Dump goes the other way through
 * Write. The offsets pugixml reports are places in the decoded text, so line numbers are counted
 * there.
 */
#include "engine/Core/Xml.h"

#include <pugixml.hpp>
#include <sstream>

#include "engine/Core/Unicode.h"

namespace Engine {
namespace {

class TreeReader {
public:
    explicit TreeReader(std::string_view text) : m_text(text) {}

    Xml Read(const pugi::xml_node& node, int depth) {
        const size_t offset = static_cast<size_t>(std::max<std::ptrdiff_t>(node.offset_debug(), 0));
        // Elements come in the order of the text, so the lines are counted once.
        m_line += static_cast<int>(std::count(m_text.begin() + m_at, m_text.begin() + offset, '\n'));
        m_at = offset;
        // The root has depth 1, so 256 levels pass and the next one throws, which bounds the
        // recursion.
        if (depth > Xml::MaxDepth) throw ParseError("elements are nested too deeply", m_line, 0);

        Xml element;
        element.Name = node.name();
        element.Line = m_line;
        for (const pugi::xml_attribute& attribute : node.attributes())
            element.Attributes.emplace_back(attribute.name(), attribute.value());
        for (const pugi::xml_node& child : node.children()) {
            if (child.type() == pugi::node_element)
                element.Children.push_back(Read(child, depth + 1));
            else if (child.type() != pugi::node_comment)
                element.Text += child.value();
        }
        return element;
    }

private:
    std::string_view m_text;
    size_t m_at = 0;
    int m_line = 1;
};

void Write(pugi::xml_node parent, const Xml& element) {
    pugi::xml_node node = parent.append_child(element.Name.c_str());
    for (const auto& [name, value] : element.Attributes) node.append_attribute(name.c_str()) = value.c_str();
    // The text goes before all children, as an Xml doesn't know where between them it stood.
    if (!element.Text.empty()) node.append_child(pugi::node_pcdata).set_value(element.Text.c_str());
    for (const Xml& child : element.Children) Write(node, child);
}

}  // namespace

Xml Xml::Parse(std::string_view bytes) {
    const std::string text = DecodeText(bytes);
    pugi::xml_document document;
    // A text of nothing but blanks is a value too; the blanks around a comment aren't, and for that it has to be read.
    const pugi::xml_parse_result result = document.load_buffer(
        text.data(), text.size(), pugi::parse_default | pugi::parse_ws_pcdata_single | pugi::parse_comments,
        pugi::encoding_utf8);
    if (!result)
        throw ParseError(std::string("not XML: ") + result.description(), text, static_cast<size_t>(result.offset));
    const pugi::xml_node root = document.document_element();
    // pugixml accepts several elements at the top; comments beside the root are passed over.
    for (pugi::xml_node next = root.next_sibling(); next; next = next.next_sibling())
        if (next.type() == pugi::node_element)
            throw ParseError("not XML: a second root element", text, static_cast<size_t>(next.offset_debug()));
    return TreeReader(text).Read(root, 1);
}

std::string Xml::Dump() const {
    pugi::xml_document document;
    Write(document, *this);
    std::ostringstream stream;
    document.save(stream, "  ", pugi::format_default | pugi::format_no_declaration);
    return std::move(stream).str();
}

const std::string* Xml::Attribute(std::string_view name) const {
    // Of several attributes with the same name, the first one counts. The pointer is into the
    // vector and lasts until that changes.
    for (const auto& [key, value] : Attributes)
        if (key == name) return &value;
    return nullptr;
}

const Xml* Xml::Child(std::string_view name) const {
    for (const Xml& child : Children)
        if (child.Name == name) return &child;
    return nullptr;
}

}  // namespace Engine
