// The text form of tables, and its files.
#include <fstream>
#include <sstream>

#include "engine/Core/Format.h"
#include "engine/Core/Text.h"
#include "engine/Files/Files.h"
#include "game/Framework/Data/StaticDefine.h"
#include "game/Framework/Tables/NiceTable.h"

namespace Logic {

// Shared by all tables. The default arguments of SaveTable and LoadTable look it up at each call,
// so a change holds from the next call on.
const TextEncoding* NiceTable::fileEncoding = &TextEncoding::Utf8;

bool NiceTable::SetFileEncoding(int codePage) {
    const TextEncoding* encoding = TextEncoding::Find(codePage);
    // Thrown before the assignment, so the encoding in use stays as it was.
    if (!encoding) throw std::invalid_argument("no encoding for code page " + std::to_string(codePage));
    fileEncoding = encoding;
    return true;
}

namespace {

constexpr std::string_view Mark = "\xEF\xBB\xBF";  // the byte-order mark, decoded

// Only a value with a comma, quote or line end is wrapped, and its quotes are doubled: a"b becomes
// "a""b".
std::string Quoted(const std::string& value) {
    if (value.find_first_of(",\"\r\n") == std::string::npos) return value;
    return '"' + Engine::Replace(value, "\"", "\"\"") + '"';
}

// Cuts the first line off the text and answers it without its end. "\r\n" counts as one end, a
// single "\r" or "\n" as well; at the end of the text there is nothing more to remove.
std::string_view TakeLine(std::string_view& text) {
    const std::string_view line = text.substr(0, text.find_first_of("\r\n"));
    text.remove_prefix(line.size());
    text.remove_prefix(text.starts_with("\r\n") ? 2 : text.empty() ? 0 : 1);
    return line;
}

// Expects text to begin with the opening quote. Each round takes what lies before the next quote;
// if another follows directly, the pair stands for one quote and the loop goes on. From "a""b",c
// the rounds add a, a quote and b, and leave ,c. False when the closing quote is missing.
bool TakeQuoted(std::string_view& text, std::string& value) {
    do {
        text.remove_prefix(1);
        const size_t quote = text.find('"');
        if (quote == std::string_view::npos) return false;
        value += text.substr(0, quote);
        text.remove_prefix(quote + 1);
        if (text.starts_with('"')) value += '"';
    } while (text.starts_with('"'));
    return true;
}

}  // namespace

// The size of destList sets the number of columns. For two columns, "1,2,3" gives 1 and 2 and
// drops the rest of the line; for four it is false, since no comma follows the 3. By then the text
// is already partly used up.
bool NiceTable::_SplitCsvLine(std::string_view& text, std::vector<std::string>& destList) {
    for (std::string& value : destList) {
        if (&value != &destList.front()) {
            if (!text.starts_with(',')) return false;
            text.remove_prefix(1);
        }
        value.clear();
        if (text.starts_with('"')) {
            if (!TakeQuoted(text, value)) return false;
        } else {
            value = text.substr(0, text.find_first_of(",\r\n"));
            text.remove_prefix(value.size());
        }
    }
    TakeLine(text);  // what is too much
    return true;
}

// Gives, for example, the lines "INT,STRING", "ID,NAME" and "7,Ann". Types and names go unquoted
// and FromLines splits them at every comma, so a column name must hold neither a comma nor a line
// end.
std::string NiceTable::ToLines(std::string_view lineEnd) const {
    if (!mFieldIndex->Ready()) return {};
    std::vector<std::string> types, names;
    for (const auto& field : mFieldIndex->GetFieldList()) {
        types.push_back(StaticDefine::ToStringType(field->getType()));
        names.push_back(field->getName());
    }
    std::string text = Engine::Join(types, ",") + std::string(lineEnd) + Engine::Join(names, ",");
    text += lineEnd;
    for (const auto& [key, record] : mRecordMap) {
        std::vector<std::string> values;
        for (const Engine::Value& value : record->GetDataList()) values.push_back(Quoted(StaticDefine::ToText(value)));
        text += Engine::Join(values, ",");
        text += lineEnd;
    }
    return text;
}

bool NiceTable::FromLines(std::string_view text) {
    ResetField();
    if (text.starts_with(Mark)) text.remove_prefix(Mark.size());
    const std::vector<std::string_view> types = Engine::Split(TakeLine(text), ",");
    // With no second line there are no columns to set, and the load succeeds with an empty table.
    // This also takes back the empty text that ToLines gives for an unready schema.
    if (text.empty()) return true;
    const std::vector<std::string_view> names = Engine::Split(TakeLine(text), ",");
    if (names.size() != types.size()) return false;
    for (size_t col = 0; col < names.size(); ++col)
        if (!SetField(std::string(names[col]), types[col], static_cast<int32_t>(col))) {
            Log(Engine::Format("ERROR: load field type and name fail > {0} > Type>{1}at table >{2}", names[col],
                               types[col], mTableIndex));
            return false;
        }
    std::vector<std::string> values(names.size());
    while (!text.empty()) {
        // Serves the test for blank lines and the log only. A record may run over several lines
        // inside quotes, so _SplitCsvLine works on the whole text.
        const std::string_view line = text.substr(0, text.find_first_of("\r\n"));
        if (line.empty()) {
            TakeLine(text);
            continue;
        }
        if (!_SplitCsvLine(text, values)) {
            Log(Engine::Format("WARN: data record col count is not same with type count at table >{0}\r\n{1}",
                               mTableIndex, line));
            return false;
        }
        // A row without a key is passed over, not treated as damage; its text has been taken off
        // already.
        if (values[GetIndexCol()].empty()) continue;
        // CreateRecord sets the key column itself, so the loop below leaves it out. A later row
        // with the same key replaces the earlier record.
        const auto record = CreateRecord(values[GetIndexCol()]);
        for (int32_t col = 0; col < int32_t(values.size()); ++col)
            if (col != GetIndexCol() && !record->set(col, values[col])) {
                Log(" record set data fail");
                return false;
            }
    }
    return true;
}

bool NiceTable::SaveTable(const std::filesystem::path& pathFileName, const TextEncoding& encoding) const {
    std::ostringstream content;
    SaveTable(content, encoding);
    try {
        Engine::Files::Save(pathFileName, content.str());
        return true;
    } catch (const std::exception& error) {
        Log(Engine::Format("Create table file fail >{0}, Error>{1}", pathFileName.string(), error.what()));
        return false;
    }
}

bool NiceTable::SaveTable(std::ostream& resultData, const TextEncoding& encoding) const {
    const std::string text = ToLines("\r\n");
    // Without the mark, few programs recognise UTF-16.
    if (encoding.CodePage == TextEncoding::Unicode.CodePage && !text.empty()) resultData << encoding.Encode(Mark);
    // The flush pushes buffered bytes out before good() is asked, so that an error in writing them
    // shows in the answer.
    resultData << encoding.Encode(text) << std::flush;
    return resultData.good();
}

bool NiceTable::SaveTable(DataBuffer& resultBuffer) const {
    // Unlike the stream form, this one has plain "\n" line ends and goes through no encoding.
    return resultBuffer._writeString(ToLines("\n"));
}

bool NiceTable::LoadTable(const std::filesystem::path& pathFileName, const TextEncoding& encoding) {
    // Binary, because text mode on Windows would alter line ends and with them the bytes of
    // UTF-16.
    std::ifstream file(pathFileName, std::ios::binary);
    if (file) return LoadTable(file, encoding);
    Log(Engine::Format("Open table file fail >{0}, Error>{1}", pathFileName.string(), std::strerror(errno)));
    return false;
}

bool NiceTable::LoadTable(std::istream& dataStream, const TextEncoding& encoding) {
    std::ostringstream content;
    // An empty stream sets the fail flag on content, but str() still works and gives an empty
    // text.
    content << dataStream.rdbuf();
    return LoadTable(DataBuffer(content.str()), encoding);
}

bool NiceTable::LoadTable(const DataBuffer& data, const TextEncoding& encoding) {
    // Decoding comes before the cut at the first zero, as plain letters in UTF-16 contain zero
    // bytes and the text would end after the first one. The result needs a name here because
    // FromLines works on views into it.
    const std::string text = encoding.Decode(data.mData);
    try {
        return FromLines(std::string_view(text).substr(0, text.find('\0')));
    } catch (const std::exception& error) {
        Log(error.what());
        return false;
    }
}

}  // namespace Logic
