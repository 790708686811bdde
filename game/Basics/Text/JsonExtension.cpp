/*
 * Converts between JSON and typed values, steered by type descriptions at run time, so that the
 * templates in the header stay thin. Read does the central work: ReadRow calls it for the fields
 * after the id, Parse and Load for a whole text or file. Read and ReadRow throw when a value
 * doesn't fit, while Parse, Load and Save catch that, log it and go on. Nothing is kept between
 * calls.
 */
#include "game/Basics/Text/JsonExtension.h"

#include <filesystem>

#include "engine/Core/Serial.h"
#include "game/Basics/Assets/FileUtils.h"
#include "game/Basics/Text/StringConverter.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

using namespace Engine;

// Null returns before `to` is touched, so the caller must pass a value that is already
// initialized, as To does with T{}.
void JsonExtension::Read(const Json& json, const Type& type, void* to) {
    if (json.IsNull()) return;
    bool read = true;
    if (json.IsArray() || json.IsObject()) {
        // Faults further down leave their own fields at the default.
        const auto report = [&](const std::string& where, int, const std::string& problem) {
            // An empty `where` means that the outermost value itself doesn't fit, and only that
            // makes Read throw at its end.
            read &= !where.empty();
            if (!where.empty()) LogManager::FormatError("{0}: {1}, in {2}", where, problem, json.Dump().substr(0, 60));
        };
        ReadJson(json, type, to, {report, {}});
    } else if (const auto truth = json.As<bool>()) {
        // Other types than bool can take a truth value too: a number is parsed from "1" or "0", so
        // true becomes 1 in an int.
        if (type.Kind == TypeKind::Boolean)
            *static_cast<bool*>(to) = *truth;
        else
            read = StringConverter::ParseValue(type.Kind == TypeKind::Text ? ToText(*truth)
                                               : *truth                    ? "1"
                                                                           : "0",
                                               type, to);
    } else if (type.Kind == TypeKind::Boolean && json.IsNumber()) {
        *static_cast<bool*>(to) = json.As<double>() > 0;
    } else {
        // A text is parsed without its quotes and a number as it is spelled, so "12" and 12 give
        // the same int.
        read = StringConverter::ParseValue(json.IsText() ? *json.As<std::string>() : json.Dump(), type, to);
    }
    if (!read) throw std::runtime_error(json.Dump().substr(0, 60) + " is no " + type.Name());
}

const Json& JsonExtension::Member(const Json& row, std::string_view key) {
    const Json* member = row.Find(key);
    if (!member) throw std::runtime_error("the row has no " + std::string(key));
    return *member;
}

// The first field must be an integer: it takes `id` and isn't looked up in the row. When a later
// member is missing or doesn't fit, the exception leaves the record partly filled.
void JsonExtension::ReadRow(int32_t id, const Json& row, const FieldTable& fields, void* record, Keys keys) {
    const auto keyOf = [&](std::string_view field) {
        const auto* found = std::find_if(keys.begin(), keys.end(), [&](const auto& key) { return key.first == field; });
        return found == keys.end() ? field : found->second;
    };
    const auto& all = fields.All();
    all.front().ValueType().SetInteger(all.front().In(record), id);
    for (size_t i = 1; i < all.size(); ++i)
        Read(Member(row, keyOf(all[i].Name)), all[i].ValueType(), all[i].In(record));
}

// --- Records

namespace {

void LogInvalid(const std::string& operation) {
    LogManager::Error("JsonUtils " + operation + " parameter is invalid!");
}
void LogException(const std::string& operation, const std::exception& e) {
    LogManager::Error("JsonUtils " + operation + " exception: " + e.what());
}

}  // namespace

// A value that is written as null counts as invalid and gives an empty text.
std::string JsonUtils::Pack(const std::string& operation, const Type& type, const void* data) {
    const Json json = WriteJson(type, data);
    if (!json.IsNull()) return json.Dump();
    LogInvalid(operation);
    return {};
}

// On false, `to` may be partly written; ParseJson then drops it.
bool JsonUtils::Parse(std::string_view json, const Type& type, void* to) {
    if (json.empty()) return LogInvalid("parse json"), false;
    try {
        JsonExtension::Read(Json::Parse(json), type, to);
        return true;
    } catch (const std::exception& e) {
        return LogException("parse json", e), false;
    }
}

bool JsonUtils::Load(const std::string& filename, const Type& type, void* to) {
    if (filename.empty()) return LogInvalid("load json"), false;
    try {
        JsonExtension::Read(Json::Parse(FileUtils::LoadFileText(filename)), type, to);
        return true;
    } catch (const std::exception& e) {
        return LogException("load json", e), false;
    }
}

void JsonUtils::Save(const std::string& filename, const Type& type, const void* data) {
    if (filename.empty()) return LogInvalid("save json");
    try {
        // A bare name such as "a.json" has an empty parent path, which is no folder. Made absolute
        // first, it is checked against the current one.
        const auto folder = std::filesystem::absolute(filename).parent_path();
        if (!std::filesystem::is_directory(folder)) throw std::runtime_error("there is no folder " + folder.string());
        FileUtils::SaveText(filename, WriteJson(type, data).Dump(true));
    } catch (const std::exception& e) {
        LogException("save json", e);
    }
}

}  // namespace Varnok
