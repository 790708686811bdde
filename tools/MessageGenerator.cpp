// A protoc plugin that writes the message classes of a schema: one header for each message, and as many sources as its
// parameter says, which compile in parallel. What messages do stands in game/Tables/Messages; here are only their
// fields.
#include <google/protobuf/compiler/code_generator.h>
#include <google/protobuf/compiler/plugin.h>
#include <google/protobuf/descriptor.h>
#include <google/protobuf/descriptor.pb.h>
#include <google/protobuf/io/printer.h>
#include <google/protobuf/io/zero_copy_stream.h>
#include <google/protobuf/stubs/strutil.h>

#include <algorithm>
#include <map>
#include <memory>
#include <numeric>
#include <set>
#include <string>
#include <vector>

namespace {

using google::protobuf::Descriptor;
using google::protobuf::EnumDescriptor;
using google::protobuf::FieldDescriptor;
using google::protobuf::FileDescriptor;
using google::protobuf::compiler::GeneratorContext;
using google::protobuf::io::Printer;
using Variables = std::map<std::string, std::string>;

const std::string Folder = "game/Tables/Messages/";

// The number of a message in the frames: the enum ID of the schema names it Msg_S2CLogin. -1 for what travels inside
// messages.
int FrameIdOf(const Descriptor& message) {
    // The enum has to stand at the top level of the same schema file. A schema without it is
    // valid: all its messages then get -1 and count as parts of others.
    const EnumDescriptor* ids = message.file()->FindEnumTypeByName("ID");
    const auto* id = ids ? ids->FindValueByName("Msg_" + message.name()) : nullptr;
    return id ? id->number() : -1;
}

// What answers a request C2S<Name>: S2C<Name>, with the next number. Null for other messages.
const Descriptor* ReplyOf(const Descriptor& message) {
    // C2SLogin gives S2CLogin. Only messages with a frame number count as requests, and a request
    // whose reply isn't in the schema gives null as well, which is allowed.
    if (FrameIdOf(message) < 0 || message.name().compare(0, 3, "C2S") != 0) return nullptr;
    return message.file()->FindMessageTypeByName("S2C" + message.name().substr(3));
}

// Changes the first letter only, so heroId becomes HeroId and hero_id becomes Hero_id. An empty
// name stays empty.
std::string Capitalized(std::string name) {
    if (!name.empty()) name[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(name[0])));
    return name;
}

// How a kind of value is declared. Empty for kinds that messages don't support.
struct Kind {
    // Type is the C++ type that members and accessors are written with, Name the value of
    // Msg::FieldType that stands in the field table.
    std::string Type, Name;
};
Kind KindOf(const FieldDescriptor& field) {
    switch (field.type()) {
        case FieldDescriptor::TYPE_UINT32: return {"uint32_t", "UInt32"};
        case FieldDescriptor::TYPE_UINT64: return {"uint64_t", "UInt64"};
        case FieldDescriptor::TYPE_INT32: return {"int32_t", "Int32"};
        case FieldDescriptor::TYPE_INT64: return {"int64_t", "Int64"};
        case FieldDescriptor::TYPE_BOOL: return {"bool", "Bool"};
        case FieldDescriptor::TYPE_FLOAT: return {"float", "Float"};
        case FieldDescriptor::TYPE_DOUBLE: return {"double", "Double"};
        case FieldDescriptor::TYPE_STRING: return {"std::string", "Text"};
        // The type is left open on purpose: DescribeFields adds the name of the record and the
        // closing bracket.
        case FieldDescriptor::TYPE_MESSAGE: return {"std::shared_ptr<", "Record"};
        default: return {};
    }
}

class Generator : public google::protobuf::compiler::CodeGenerator {
public:
    uint64_t GetSupportedFeatures() const override { return FEATURE_PROTO3_OPTIONAL; }

    // Checks all messages before anything is written, so a schema that isn't supported yields an
    // error and no files. The parameter has to be a decimal number, the count of sources that the
    // messages are spread over.
    bool Generate(const FileDescriptor* file, const std::string& sources, GeneratorContext* context,
                  std::string* error) const override {
        for (int i = 0; i < file->message_type_count(); ++i)
            if (!Check(*file->message_type(i), *error)) return false;
        Writer(*file, *context).WriteAll(std::stoi(sources));
        return true;
    }

private:
    // Fills error and returns whether it is still empty, so error must be empty on entry. Later
    // checks overwrite earlier ones, and of several problems in a message only the last is
    // reported. Map fields are refused along with nested types, because protoc represents their
    // entries as a nested message.
    static bool Check(const Descriptor& message, std::string& error) {
        if (message.nested_type_count() || message.enum_type_count() || message.oneof_decl_count())
            error = message.full_name() + ": nested types and oneofs aren't supported";
        int present = 0;
        for (int i = 0; i < message.field_count(); ++i) {
            const FieldDescriptor& field = *message.field(i);
            // Counts the fields that need a mark, by the same condition under which DescribeFields
            // gives them one. Lists and records get none, since an empty list or a null pointer
            // already says that nothing is there.
            present += !field.is_repeated() && field.type() != FieldDescriptor::TYPE_MESSAGE;
            // With this rule the order of declaration is also the order of the numbers, so the
            // code below can go through the fields by index.
            if (field.number() != i + 1) error = field.full_name() + ": fields have to be numbered 1, 2, 3 ...";
            if (KindOf(field).Type.empty()) error = field.full_name() + ": this type isn't supported";
            if (field.has_default_value()) error = field.full_name() + ": default values aren't supported";
        }
        // If C2SLogin is 10, S2CLogin has to be 11. A reply that has no number gives -1 and fails
        // here too, as a request's number is never negative.
        if (const Descriptor* reply = ReplyOf(message); reply && FrameIdOf(*reply) != FrameIdOf(message) + 1)
            error = message.full_name() + ": the number of its reply has to be the next one";
        // Marks are bits written as 1u << 0 to 1u << 31, so a 33rd value would have no bit left.
        if (present > 32) error = message.full_name() + ": more than 32 single values";
        return error.empty();
    }

    class Writer {
    public:
        // Prepares the names that all generated files share. For city.proto with the package game,
        // File is City, the namespace is Game and scope is ::Game::, with which records can be
        // named from anywhere.
        Writer(const FileDescriptor& file, GeneratorContext& context)
            : m_file(file), m_context(context), m_name(Capitalized(file.name().substr(0, file.name().find('.')))) {
            // Without a package the classes are global.
            if (!file.package().empty()) m_space = Capitalized(file.package());
            m_variables = {{"file", file.name()},
                           {"File", m_name},
                           {"folder", Folder},
                           {"scope", m_space.empty() ? "::" : "::" + m_space + "::"}};
        }

        // Each call opens and closes its own files. The sources are numbered from 0 to sources -
        // 1, which MessagesOf relies on to place every message exactly once.
        void WriteAll(int sources) const {
            for (int i = 0; i < m_file.message_type_count(); ++i) WriteHeader(*m_file.message_type(i));
            for (int i = 0; i < m_file.enum_type_count(); ++i) WriteEnum(*m_file.enum_type(i));
            for (int i = 0; i < sources; ++i) WriteSource(i, sources);
            WriteCommonHeader();
            WriteReflection();
        }

    private:
        // A generated file: opened with its note, closed when it goes out of scope.
        class Output {
        public:
            Output(const Writer& writer, const std::string& name)
                : m_stream(writer.m_context.Open(name)),
                  m_printer(std::make_unique<Printer>(m_stream.get(), '$')),
                  m_common(writer.m_variables) {
                Print("// Generated from $file$.\n");
                if (name.ends_with(".h")) Print("#pragma once\n\n");
            }
            // Replaces each $name$ in the text. Inserting the common variables doesn't overwrite
            // those that the caller passed, so the caller's values win where both have a name.
            void Print(const char* text, Variables variables = {}) {
                variables.insert(m_common.begin(), m_common.end());
                m_printer->Print(variables, text);
            }
            // For text that may contain a dollar sign, which Print would take for the beginning of
            // a variable.
            void Raw(const std::string& text) { m_printer->PrintRaw(text); }

        private:
            // The order of these members matters. The printer writes into the stream's buffer and
            // gives back the unused rest when it is destroyed, so it has to be created after the
            // stream and go before it.
            std::unique_ptr<google::protobuf::io::ZeroCopyOutputStream> m_stream;
            std::unique_ptr<Printer> m_printer;
            Variables m_common;
        };

        // Includes have to be printed before this, or they would land inside the namespace.
        // Without a package neither Open nor Close prints anything.
        void Open(Output& output) const {
            if (!m_space.empty()) output.Print("namespace $space$ {\n", {{"space", m_space}});
        }
        void Close(Output& output) const {
            if (!m_space.empty()) output.Print("}  // namespace $space$\n", {{"space", m_space}});
        }

        // Turns each field into the variables for the templates below. Header and source both take
        // them from here, so the mark that an accessor sets is the one that the encoder and the
        // field table use. The result has one entry per field, in the order of declaration.
        std::vector<Variables> DescribeFields(const Descriptor& message) const {
            std::vector<Variables> fields;
            int mark = 0;
            for (int i = 0; i < message.field_count(); ++i) {
                const FieldDescriptor& field = *message.field(i);
                const Kind kind = KindOf(field);
                Variables variables = {{"field", field.name()},
                                       {"Field", Capitalized(field.name())},
                                       {"number", std::to_string(field.number())},
                                       {"type", kind.Type},
                                       {"kind", kind.Name},
                                       {"repeated", field.is_repeated() ? "true" : "false"},
                                       {"implicit", field.is_repeated() || field.has_presence() ? "false" : "true"},
                                       {"mark", "0"},
                                       {"access", "nullptr"}};
                if (const Descriptor* record = field.message_type()) {
                    const std::string name = m_variables.at("scope") + record->name();
                    variables["type"] += name + ">";
                    // Names the function template through which shared code reaches a record or a
                    // list of records without knowing its class. Plain values keep nullptr. For
                    // single records the second argument tells whether the field is required.
                    variables["access"] = field.is_repeated()   ? "&Msg::RecordList<" + name + ">"
                                          : field.is_required() ? "&Msg::OneRecord<" + name + ", true>"
                                                                : "&Msg::OneRecord<" + name + ", false>";
                } else if (!field.is_repeated()) {
                    // Only single plain values use up a bit: for a number, a list and a text the
                    // marks are 1u << 0, 0 and 1u << 1.
                    variables["mark"] = "1u << " + std::to_string(mark++);
                }
                fields.push_back(std::move(variables));
            }
            return fields;
        }

        // Writes the class of one message: what all messages have, then the accessors, then the
        // private members. The functions declared here are defined by WriteMessage, so the two
        // have to be changed together.
        void WriteHeader(const Descriptor& message) const {
            Output output(*this, message.name() + ".h");
            // A set, so that a record used by several fields is included once and the includes
            // come in a fixed order. The reply is added because its name is used in the class.
            std::set<std::string> records;
            for (int i = 0; i < message.field_count(); ++i)
                if (const Descriptor* record = message.field(i)->message_type()) records.insert(record->name());
            const Descriptor* reply = ReplyOf(message);
            if (reply) records.insert(reply->name());
            output.Print("#include \"$folder$Message.h\"\n");
            for (const std::string& record : records)
                output.Print("#include \"$folder$$record$.h\"\n", {{"record", record}});
            output.Print("\n");
            Open(output);
            output.Print(
                "class $message$ final : public Msg::Message {\n"
                "public:\n"
                "    $message$();\n"
                "    $message$(const $message$& other);\n"
                "    ~$message$() override;\n"
                "    static const Msg::MessageDescriptor& Descriptor();\n"
                "    std::shared_ptr<$message$> Clone() const;\n"
                "    void Encode(Msg::Encoder& to) const override;\n",
                {{"message", message.name()}});
            if (reply) output.Print("    using Reply = $reply$;\n", {{"reply", reply->name()}});
            const std::vector<Variables> fields = DescribeFields(message);
            for (size_t i = 0; i < fields.size(); ++i)
                WriteAccessors(output, *message.field(static_cast<int>(i)), fields[i]);
            if (!fields.empty()) output.Print("\nprivate:\n");
            for (size_t i = 0; i < fields.size(); ++i) {
                const FieldDescriptor& field = *message.field(static_cast<int>(i));
                // Numbers and bools get a 0, as they would otherwise be left uninitialized. Texts,
                // pointers and lists start out empty by themselves.
                const bool number = !field.message_type() && field.type() != FieldDescriptor::TYPE_STRING;
                output.Print(field.is_repeated() ? "    std::vector<$type$> m_$Field$;\n"
                             : number            ? "    $type$ m_$Field$ = 0;\n"
                                                 : "    $type$ m_$Field$;\n",
                             fields[i]);
            }
            output.Print("};\n");
            Close(output);
        }

        // The shape of the accessors depends on the field. Lists are handed out by reference for
        // changing in place, records are set as a whole pointer where null means absent, and plain
        // values go through a setter that keeps their mark up to date.
        static void WriteAccessors(Output& output, const FieldDescriptor& field, const Variables& variables) {
            output.Print("\n    static constexpr int $Field$FieldNumber = $number$;\n", variables);
            if (field.is_repeated()) {
                output.Print(
                    "    std::vector<$type$>& $Field$() { return m_$Field$; }\n"
                    "    const std::vector<$type$>& $Field$() const { return m_$Field$; }\n",
                    variables);
                return;
            }
            if (field.type() == FieldDescriptor::TYPE_MESSAGE) {
                output.Print(
                    "    const $type$& $Field$() const { return m_$Field$; }\n"
                    "    void Set$Field$($type$ value) { m_$Field$ = std::move(value); }\n",
                    variables);
                return;
            }
            const bool text = field.type() == FieldDescriptor::TYPE_STRING;
            output.Print(text ? "    const $type$& $Field$() const { return m_$Field$; }\n"
                                "    void Set$Field$($type$ value) {\n"
                                "        m_$Field$ = std::move(value);\n"
                              : "    $type$ $Field$() const { return m_$Field$; }\n"
                                "    void Set$Field$($type$ value) {\n"
                                "        m_$Field$ = value;\n",
                         variables);
            // Ends the setter begun above. With presence, any value that is set gets marked, even
            // 0. Without it, the mark follows from the value, so setting 0 or an empty text
            // removes the mark and the field isn't encoded. The member is compared, not the
            // argument, because a text has been moved out of that.
            output.Print(field.has_presence() ? "        Mark($mark$);\n    }\n"
                                              : "        Mark($mark$, m_$Field$ != $type$());\n    }\n",
                         variables);
            // Without presence nobody could tell an unset field from a default one, so there is no
            // Has or Clear.
            if (!field.has_presence()) return;
            output.Print(
                "    bool Has$Field$() const { return IsMarked($mark$); }\n"
                "    void Clear$Field$() {\n",
                variables);
            output.Print(text ? "        m_$Field$.clear();\n" : "        m_$Field$ = 0;\n", variables);
            output.Print("        Mark($mark$, false);\n    }\n", variables);
        }

        // The names alone tell which source a message stands in, so that a new one changes no other.
        std::vector<const Descriptor*> MessagesOf(int source, int sources) const {
            std::vector<const Descriptor*> messages;
            for (int i = 0; i < m_file.message_type_count(); ++i) {
                const std::string& name = m_file.message_type(i)->name();
                // The letters are added up and the rest of the division gives the source: AB is 65
                // + 66 = 131, which with 4 sources goes to number 3. Another count of sources
                // spreads the messages anew.
                if (std::accumulate(name.begin(), name.end(), 0) % sources == source)
                    messages.push_back(m_file.message_type(i));
            }
            return messages;
        }

        // A source is written even if no message falls to it, so the list of generated files
        // depends only on the count and a build can name them in advance.
        void WriteSource(int source, int sources) const {
            Output output(*this, m_name + std::to_string(source) + ".cpp");
            output.Print("#include \"$folder$FieldAccess.h\"\n");
            const std::vector<const Descriptor*> messages = MessagesOf(source, sources);
            for (const Descriptor* message : messages)
                output.Print("#include \"$folder$$message$.h\"\n", {{"message", message->name()}});
            output.Print(
                "\n// Message classes have a virtual table, but no virtual bases, so offsets are sound.\n"
                "#pragma GCC diagnostic ignored \"-Winvalid-offsetof\"\n\n");
            Open(output);
            for (const Descriptor* message : messages) WriteMessage(output, *message);
            Close(output);
        }

        // Writes the definitions of one message: constructors, Clone, the encoder and the
        // descriptor with its field table. The constructor hands the descriptor to the base class,
        // and copying starts from an empty message and merges the other one into it.
        void WriteMessage(Output& output, const Descriptor& message) const {
            const Variables variables = {{"message", message.name()}, {"id", std::to_string(FrameIdOf(message))}};
            const std::vector<Variables> fields = DescribeFields(message);
            output.Print(
                "$message$::$message$() : Msg::Message(Descriptor()) {}\n"
                "$message$::$message$(const $message$& other) : $message$() { MergeFrom(other); }\n"
                "$message$::~$message$() = default;\n"
                "std::shared_ptr<$message$> $message$::Clone() const {\n"
                "    return std::static_pointer_cast<$message$>(Msg::Message::Clone());\n"
                "}\n"
                "void $message$::Encode(Msg::Encoder& to) const {\n"
                "    to.PutBytes(Unknown());\n",
                variables);
            // The encoder works from the end to the beginning.
            for (size_t i = fields.size(); i-- > 0;) {
                // Unknown fields are put first and so end up last in the bytes, while the known
                // ones come out in ascending order. Lists are passed on as they are, records only
                // if there is one, and plain values only if marked.
                const FieldDescriptor& field = *message.field(static_cast<int>(i));
                output.Print(field.is_repeated()    ? "    to.Put($number$, m_$Field$);\n"
                             : field.message_type() ? "    if (m_$Field$) to.Put($number$, m_$Field$);\n"
                                                    : "    if (IsMarked($mark$)) to.Put($number$, m_$Field$);\n",
                             fields[i]);
            }
            output.Print("}\nconst Msg::MessageDescriptor& $message$::Descriptor() {\n", variables);
            // C++ has no arrays of length zero, so a message without fields gets no table, and its
            // descriptor takes {} instead.
            if (!fields.empty()) output.Print("    static constexpr Msg::FieldDescriptor fields[] = {\n");
            for (Variables field : fields) {
                field.insert(variables.begin(), variables.end());
                // The table stands in a static function of the class itself, which is why offsetof
                // may name private members. It is constexpr, so it is ready before any code runs,
                // whatever the order of the sources.
                output.Print(
                    "        {\"$field$\", Msg::FieldType::$kind$, $repeated$, $implicit$,"
                    " offsetof($message$, m_$Field$), $mark$, $access$},\n",
                    field);
            }
            if (!fields.empty()) output.Print("    };\n");
            output.Print(
                "    static constexpr Msg::MessageDescriptor descriptor = {\"$message$\", $id$, sizeof($message$), ",
                variables);
            output.Print(fields.empty() ? "{}" : "fields");
            output.Print(", &Msg::New<$message$>};\n    return descriptor;\n}\n\n", variables);
        }

        // Only declares EnumNamesOf. The definition comes from WriteReflection, which has to cover
        // the same enums.
        void WriteEnum(const EnumDescriptor& type) const {
            Output output(*this, type.name() + ".h");
            output.Print("#include \"engine/Core/Enum.h\"\n\n");
            Open(output);
            output.Print("enum class $type$ : int32_t {\n", {{"type", type.name()}});
            for (int i = 0; i < type.value_count(); ++i)
                output.Print("    $name$ = $value$,\n",
                             {{"name", type.value(i)->name()}, {"value", std::to_string(type.value(i)->number())}});
            output.Print(
                "};\n"
                "// Each value has two names: the one that is printed, and after it the one that stands above.\n"
                "const Engine::EnumNames& EnumNamesOf($type$);\n",
                {{"type", type.name()}});
            Close(output);
        }

        // Names are printed in words: Msg_S2CLogin as MsgS2Clogin.
        static std::string PrintedName(const std::string& name) {
            std::string printed;
            // Starts as an underscore so that the first letter is treated as the beginning of a
            // word.
            char previous = '_';
            for (const char c : name) {
                const auto letter = static_cast<unsigned char>(c);
                if (previous == '_' || std::isdigit(static_cast<unsigned char>(previous)))
                    printed += static_cast<char>(std::toupper(letter));
                else if (std::isupper(static_cast<unsigned char>(previous)))
                    printed += static_cast<char>(std::tolower(letter));
                else
                    printed += c;
                previous = c;
            }
            std::erase(printed, '_');
            return printed;
        }

        void WriteCommonHeader() const {
            Output all(*this, m_name + "All.h");
            for (int i = 0; i < m_file.message_type_count(); ++i)
                all.Print("#include \"$folder$$message$.h\"\n", {{"message", m_file.message_type(i)->name()}});
        }

        // Writes the schema as data: the names of all enum values, the serialized file description
        // and the list of message descriptors. It includes the header with all messages, as it
        // needs the address of each Descriptor function.
        void WriteReflection() const {
            Output header(*this, m_name + "Reflection.h");
            header.Print("#include \"$folder$Descriptor.h\"\n\n");
            Open(header);
            header.Print(
                "// The schema as data. Messages are created by name with Descriptor().Find(\"...\")->Create().\n"
                "struct $File$Reflection {\n"
                "    static const Msg::FileDescriptor& Descriptor();  // built on first use\n"
                "};\n");
            Close(header);

            Output source(*this, m_name + "Reflection.cpp");
            source.Print("#include \"$folder$$File$Reflection.h\"\n\n#include \"$folder$$File$All.h\"\n");
            for (int i = 0; i < m_file.enum_type_count(); ++i)
                source.Print("#include \"$folder$$type$.h\"\n", {{"type", m_file.enum_type(i)->name()}});
            source.Print("\n");
            Open(source);
            for (int i = 0; i < m_file.enum_type_count(); ++i) {
                const EnumDescriptor& type = *m_file.enum_type(i);
                source.Print(
                    "const Engine::EnumNames& EnumNamesOf($type$) {\n"
                    "    static constexpr std::pair<const char*, int64_t> list[] = {\n",
                    {{"type", type.name()}});
                // Two entries for each value, the printed name first. The order matters, since the
                // header promises it.
                for (int k = 0; k < type.value_count(); ++k)
                    source.Print("        {\"$printed$\", $value$}, {\"$name$\", $value$},\n",
                                 {{"name", type.value(k)->name()},
                                  {"printed", PrintedName(type.value(k)->name())},
                                  {"value", std::to_string(type.value(k)->number())}});
                source.Print(
                    "    };\n"
                    "    static const Engine::EnumNames names = [] {\n"
                    "        std::vector<Engine::EnumNames::Entry> entries;\n"
                    "        for (const auto& [name, value] : list) entries.push_back({name, value});\n"
                    "        return Engine::EnumNames(\"$type$\", std::move(entries));\n"
                    "    }();\n"
                    "    return names;\n}\n\n",
                    {{"type", type.name()}});
            }
            google::protobuf::FileDescriptorProto proto;
            m_file.CopyTo(&proto);
            // Going through the top level reaches every message, because Check has refused nested
            // ones.
            for (auto& message : *proto.mutable_message_type())
                for (auto& field : *message.mutable_field()) field.clear_json_name();  // protoc adds it
            const std::string serialized = proto.SerializeAsString();
            source.Print(
                "const Msg::FileDescriptor& $File$Reflection::Descriptor() {\n"
                "    static constexpr char serialized[] =\n");
            // The bytes are cut into pieces of 32 before they are escaped, so no escape sequence
            // is torn apart between two literals. 70 bytes give three lines of 32, 32 and 6, which
            // the compiler joins again.
            for (size_t i = 0; i < serialized.size(); i += 32)
                source.Raw("        \"" + google::protobuf::CEscape(serialized.substr(i, 32)) + "\"\n");
            source.Print("        ;\n    static constexpr Msg::FileDescriptor::Describe messages[] = {\n");
            for (int i = 0; i < m_file.message_type_count(); ++i)
                source.Print("        &$message$::Descriptor,\n", {{"message", m_file.message_type(i)->name()}});
            // The length is passed along because the bytes may contain zeros, at which a plain C
            // string would end. The 1 taken off is the zero that the compiler adds to the literal.
            source.Print(
                "    };\n"
                "    static const Msg::FileDescriptor file(\"$file$\", {serialized, sizeof(serialized) - 1}, "
                "messages);\n"
                "    return file;\n}\n");
            Close(source);
        }

        // The file and the context belong to protoc. The references are enough because a Writer
        // lives only as long as the call of Generate that made it.
        const FileDescriptor& m_file;
        GeneratorContext& m_context;
        const std::string m_name;
        std::string m_space;
        Variables m_variables;
    };
};

}  // namespace

// The plugin reads its request from standard input and answers on standard output, so nothing else
// may be printed there.
int main(int argc, char** argv) {
    const Generator generator;
    return google::protobuf::compiler::PluginMain(argc, argv, &generator);
}
