/*
 * Checks line breaking, measuring, alignment and tags by looking at the glyphs that a layout
 * yields. Text goes through LayOutText either directly or as runs from ParseTags, and the tests
 * compare pen positions, line counts and characters. No window is needed.
 */
#include "engine/Render/Text.h"

#include "engine/Core/Unicode.h"

using namespace Engine;

namespace {

std::vector<std::string> Lines(std::string_view text, float width) {
    const auto layout = LayOutText(text, {.Size = 10}, {.Size = {width, 100}});
    std::vector<std::string> lines;
    // NAN equals nothing, so the first glyph opens a line. An empty line has no glyphs and leaves
    // no entry here.
    float base = NAN;
    for (const TextLayout::Glyph& glyph : layout->Glyphs) {
        if (glyph.Pen.y != base) lines.emplace_back();
        base = glyph.Pen.y;
        AppendUtf8(lines.back(), glyph.Code);
    }
    return lines;
}

}  // namespace

// A Chinese character is as wide as the type is high: 10. Blanks aren't drawn.
TEST(Text, LinesBreakWhereReadersExpect) {
    // A width of 41 holds four Chinese characters. A comma or exclamation mark can't begin a line,
    // so the character before it moves down too, and an opening bracket can't end one. A width of
    // 0 means no breaking.
    struct {
        const char* Text;
        float Width;
        std::vector<std::string> Lines;
    } cases[] = {
        {"召唤英雄出战", 41, {"召唤英雄", "出战"}},
        {"召唤英雄，出战", 41, {"召唤英", "雄，出战"}},
        {"召唤英《出战》", 41, {"召唤英", "《出战》"}},
        {"召唤英雄吧！", 41, {"召唤英", "雄吧！"}},
        {"lead them home", 50, {"leadthem", "home"}},
        {"Keen·Cinder", 35, {"Keen·", "Cinder"}},
        {"英雄 hero英雄", 45, {"英雄hero", "英雄"}},
        {"一\n\n二", 41, {"一", "二"}},
        {"召唤英雄", 0, {"召唤英雄"}},
    };
    for (const auto& c : cases) EXPECT_EQ(Lines(c.Text, c.Width), c.Lines) << c.Text;
    // A word wider than the line is broken inside.
    EXPECT_GT(Lines("Antidisestablishmentarianism", 41).size(), 2u);
}

TEST(Text, MeasuredWidthHoldsTheTextAndAlignmentUsesTheRest) {
    const TextStyle style{.Size = 27, .LineHeight = 1.5f};
    for (const char* text : {"Summon heroes and lead them", "召唤英雄 12,345 金币", "AVAWA. To"}) {
        const Vector2 size = MeasureText(text, style);
        EXPECT_FLOAT_EQ(size.y, 40.5f);
        // The measured width has to be enough when it is given back as the box, or labels fitted
        // to their text would wrap.
        EXPECT_EQ(LayOutText(text, style, {.Size = size})->Lines, 1);
        EXPECT_GT(LayOutText(text, style, {.Size = size * 0.9f})->Lines, 1);
        const auto at = [&](Align horizontal, Align vertical) {
            const TextBox box{size + Vector2(100, 60), horizontal, vertical, true};
            return LayOutText(text, style, box)->Glyphs[0].Pen;
        };
        const Vector2 start = at(Align::Start, Align::Start);
        // The box has 100 x 60 to spare, so the centre moves the pen by half of that. Down is
        // negative y.
        EXPECT_EQ(at(Align::Centre, Align::Centre), start + Vector2(50, -30));
        EXPECT_EQ(at(Align::End, Align::End), start + Vector2(100, -60));
    }
}

TEST(Text, TagsColourAndSizeWhatTheyEnclose) {
    const auto picture = Picture::Load("Icon/2");
    // Tags needn't nest: the colour ends inside the size, so "d" keeps 40 but is no longer red. A
    // sprite starts a new run that also holds the text after it. The unknown <b> and the lone <
    // stay as text.
    const auto runs = ParseTags("a<color=#FF0000>b<size=40>c</color>d</size><sprite=2>e <b>1<2",
                                [&](int number) { return number == 2 ? picture : nullptr; });
    ASSERT_EQ(runs.size(), 5u);
    const Colour red{1, 0, 0, 1};
    EXPECT_EQ(runs[0].Text, "a");
    EXPECT_EQ(runs[1].Colour, red);
    EXPECT_EQ(runs[2].Colour, red);
    EXPECT_EQ(runs[2].Size, 40);
    EXPECT_EQ(runs[3].Text, "d");
    EXPECT_FALSE(runs[3].Colour);
    EXPECT_EQ(runs[3].Size, 40);
    EXPECT_EQ(runs[4].Picture, picture);
    EXPECT_EQ(runs[4].Text, "e <b>1<2");
    EXPECT_FALSE(runs[4].Size);

    // The words have no blanks and only one-byte characters, so there must be a glyph for each
    // byte if no tag was taken as one.
    for (const char* words : {"<color=red>x</color>", "<size=900>x", "<sprite=2>", "<<size=9>>"}) {
        const auto escaped = ParseTags(EscapeTags(words));
        ASSERT_EQ(escaped.size(), 1u) << words;
        EXPECT_EQ(LayOutText(escaped, {}, {.Wrap = false})->Glyphs.size(), std::strlen(words));
    }
}
