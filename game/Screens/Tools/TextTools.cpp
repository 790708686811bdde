/*
 * Turns values of the tables into the words and colours that players see, and tests or masks the
 * text that they type. The lookups check their range themselves, so a value outside it gives an
 * empty string or a plain colour instead of reading past a table. Text is UTF-8 and is worked on
 * byte by byte, which is why the functions that count characters tell first bytes from the
 * following ones. Nothing is kept between calls; besides what they return, some functions show a
 * tip on the screen.
 */
#include "game/Screens/Tools/TextTools.h"

#include "game/Framework/LOG.h"
#include "game/Screens/UIFormBase.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Tasks/TaskConfig.h"
#include "game/Tables/Config/Texts/ScreenConfig.h"

namespace VK_UI::VKTools {
namespace {

using Engine::Colour;
using VK_Base::Occupation;

constexpr Colour Rgb(int red, int green, int blue) {
    return {static_cast<float>(red) / 255, static_cast<float>(green) / 255, static_cast<float>(blue) / 255, 1};
}

// The text of a table whose rows belong to the members of an enumeration, from 0.
template <class E, size_t N>
std::string NameIn(const int32_t (&textKeys)[N], E member) {
    // A negative member turns into a huge index here, so the single comparison below refuses both
    // ends of the range.
    const auto index = static_cast<size_t>(member);
    return index < N ? Language(textKeys[index]) : std::string();
}

// The position in the list is the value of the part: part 0 reads key 292 and part 8 reads 291.
// Reordering the list or the enumeration alone would give parts the names of others.
constexpr int32_t EquipmentParts[] = {292, 297, 299, 296, 293, 294, 295, 298, 291};
constexpr int32_t RelicParts[] = {552, 553, 554, 555, 556, 557, 291};

constexpr Colour JobColours[] = {Rgb(255, 255, 255), Rgb(115, 115, 235), Rgb(240, 115, 80),  Rgb(125, 200, 70),
                                 Rgb(210, 200, 50),  Rgb(170, 205, 220), Rgb(200, 120, 240), Rgb(250, 110, 220)};

Colour RankColour(Rank rank, const Colour& otherwise) {
    switch (rank) {
        case Rank::Fine: return Rgb(65, 190, 50);
        case Rank::Rare: return Rgb(0, 145, 240);
        case Rank::Epic: return Rgb(180, 70, 255);
        case Rank::Limit: return Rgb(255, 235, 4);
        case Rank::Legend: return Rgb(255, 100, 0);
        case Rank::Myth: return Rgb(255, 50, 50);
        default: return otherwise;
    }
}

}  // namespace

std::string GetJobName(Occupation occupation) {
    if (occupation == Occupation::Special) return Language(TextId::AllParts);
    if (occupation < Occupation::Null || occupation >= Occupation::Max) return {};
    return Language("Occupation_Name_" + std::to_string(static_cast<int32_t>(occupation)));
}

std::string GetSkillTypeName(SkillConfig::SkillType type) {
    const auto id = static_cast<int32_t>(type);
    // The number of the type is itself the key of its text, for 1 to 3.
    return id >= 1 && id <= 3 ? Language(id) : std::string();
}

std::string GetEquipmentPart(EquipmentPart part) {
    return NameIn(EquipmentParts, part);
}

std::string GetRelicEquipmentPart(RelicPart part) {
    return NameIn(RelicParts, part);
}

// A 0 on its own stands for the target; one in a number such as 10 doesn't.
std::string GetTaskText(const TaskRow& task) {
    const TaskConfig* definition = task.GetTask();
    const std::string words = definition ? Language(definition->des) : std::string(), target = task.GetTargetString();
    const auto* team = dynamic_cast<const TaskTeamConfig*>(&task);
    const std::string times = team && team->type == 1 ? std::to_string(team->GetTargetCount()) : "1";
    // Positions past the end count as no digit, so the last character needs no case of its own.
    const auto isDigit = [&](size_t at) { return at < words.size() && words[at] >= '0' && words[at] <= '9'; };
    std::string text;
    for (size_t i = 0; i < words.size(); ++i) {
        // A lone 1 likewise stands for the number of times. With target 5 and a team task of type
        // 1 that counts to 3, "Beat 0 foes 1 times in 10 days" becomes "Beat 5 foes 3 times in 10
        // days". Other bytes are copied one at a time, which keeps Chinese characters whole, since
        // no byte of theirs looks like a digit.
        const bool stands = !isDigit(i + 1) && !(i && isDigit(i - 1));
        text += stands && words[i] == '0' ? target : stands && words[i] == '1' ? times : words.substr(i, 1);
    }
    return text;
}

std::string GetRankNameByRank(Rank rank) {
    if (rank == Rank::Default) return "无";
    if (rank < Rank::Default || rank > Rank::Champion) return {};
    return Language("RarityConfig_Name_" + std::to_string(static_cast<int32_t>(rank)));
}

Colour GetJobColor(Occupation occupation) {
    const auto index = static_cast<size_t>(occupation);
    return index < std::size(JobColours) ? JobColours[index] : JobColours[0];
}

Colour GetRankColorByRank(Rank rank) {
    return RankColour(rank, Rgb(100, 100, 100));
}

Colour GetEquipmentRankColorByRank(Rank rank) {
    return RankColour(rank, Rgb(255, 255, 255));
}

void ShowMaterialNotEnoughUI() {
    UIFormBase::ShowTips(Language("材料不足"));
}

bool HaveDetectMaskWord(const std::string& text) {
    // Strings rather than single chars, because the full-width signs at the end take several bytes
    // each.
    for (const std::string_view sign : {"!", "@", "#", "%", "$", "^", "&", "*", "￥", "！"}) {
        if (text.find(sign) == text.npos) continue;
        UIFormBase::ShowTips(Language("用户名无法输入特殊字符"));
        return true;
    }
    const auto& words = DataConfig::Get<MaskWordDataConfig>().values;
    if (words.empty()) LOG::logError("禁词为空");
    for (const auto& word : words) {
        // An empty word is found in every text, so without this test one blank row would refuse
        // all names.
        if (word->text.empty() || text.find(word->text) == text.npos) continue;
        UIFormBase::ShowTips(Language("含有敏感词，请重新输入"));
        return true;
    }
    return false;
}

std::string ReplaceMaskChar(std::string text) {
    for (const auto& word : DataConfig::Get<MaskWordDataConfig>().values) {
        // An empty word would be found at the same place again and again, with no stars to step
        // over, and the loop below would never end.
        if (word->text.empty()) continue;
        // Bytes of the form 10xxxxxx only continue a character, so this counts characters: a word
        // of two Chinese ones has six bytes and gets two stars.
        const auto letters = std::ranges::count_if(word->text, [](char c) { return (c & 0xC0) != 0x80; });
        const std::string stars(static_cast<size_t>(letters), '*');
        // The search goes on behind the stars just written, so it ends even for a word that
        // contains a star itself.
        for (size_t at = 0; (at = text.find(word->text, at)) != text.npos; at += stars.size())
            text.replace(at, word->text.size(), stars);
    }
    return text;
}

// Adds up widths by the first byte of each character: "ab中?" gives 1 + 1 + 2 + 2 = 6.
int32_t CharLenght(const std::string& str) {
    // A question mark counts like the characters that it stands for in plain ASCII.
    int32_t length = 0;
    for (const char c : str) {
        const auto byte = static_cast<unsigned char>(c);
        if (byte >= 0x80 && byte < 0xC0) continue;  // the rest of a character
        length += byte >= 0x80 || c == '?' ? 2 : 1;
    }
    return length;
}

}  // namespace VK_UI::VKTools
