/*
 * Parses small documents and checks their content, order and line numbers, that dumped text reads
 * back to the same dump, and that errors carry the right line. A last test feeds the parser
 * damaged text.
 */
#include "engine/Core/Xml.h"

#include "tests/engine/Core/Damage.h"

using namespace Engine;

TEST(Xml, KeepsOrderLinesAndTextThroughDumpAndBack) {
    const Xml root = Xml::Parse(
        "\xEF\xBB\xBF<?xml version=\"1.0\"?>\n<!-- a form -->\n<Form z=\"1\" a=\"&lt;中&quot;&#10;\">\n"
        "  <Node name=\"Close (1)\">\n<!-- none -->\n</Node>\n  <Text>a &amp; b\n c</Text><Blank> </Blank>\n  "
        "<Node>last</Node>\n</Form>");
    EXPECT_EQ(root.Line, 3);
    ASSERT_EQ(root.Children.size(), 4u);
    // Line breaks around a comment leave no text, whereas the single space in Blank is kept.
    EXPECT_EQ(root.Children[0].Text, "");
    EXPECT_EQ(root.Children[0].Line, 4);
    EXPECT_EQ(root.Children[1].Line, 7);
    EXPECT_EQ(root.Children[3].Line, 9);
    EXPECT_EQ(root.Attributes[0].first, "z");
    EXPECT_EQ(*root.Attribute("a"), "<中\"\n");
    EXPECT_EQ(root.Child("Text")->Text, "a & b\n c");
    EXPECT_EQ(root.Child("Blank")->Text, " ");
    EXPECT_EQ(root.Child("Node"), &root.Children[0]);
    EXPECT_EQ(root.Attribute("none"), nullptr);

    const std::string text = root.Dump();
    EXPECT_EQ(Xml::Parse(text).Dump(), text);
    EXPECT_THAT(text, testing::HasSubstr("\n  <Text>a &amp; b\n c</Text>\n  <Blank> </Blank>\n"));
}

TEST(Xml, ErrorsNameTheirLine) {
    std::string deep;
    // The loop runs MaxDepth + 1 times with one element per line, so the first one too deep stands
    // on line MaxDepth + 1.
    for (int i = 0; i <= Xml::MaxDepth; ++i) deep += "<a>\n";
    for (int i = 0; i <= Xml::MaxDepth; ++i) deep += "</a>";
    // An element left open is reported where it starts, a wrong closing tag where it stands.
    const std::pair<std::string, int> cases[] = {
        {"", 1}, {"<a>\n<b>\n</a>", 3}, {"<a>\n", 1}, {"<a/>\n<b/>", 2}, {deep, Xml::MaxDepth + 1}};
    for (const auto& [text, line] : cases) {
        try {
            Xml::Parse(text);
            ADD_FAILURE() << text;
        } catch (const ParseError& error) {
            EXPECT_EQ(error.Line, line) << error.what();
        }
    }
}

TEST(Xml, DamagedTextIsRefusedOrRead) {
    ReadDamaged<ParseError>("<a x='1' y=\"&amp;\"><!-- c --><b>text &#65;</b><![CDATA[<raw>]]><c><d/></c></a>",
                            [](const std::string& text) { Xml::Parse(text).Dump(); });
}
