// A protoc plugin that writes protobuf's own classes for one message, which its parameter names, and for the records in
// it. The benchmarks compare our classes with these; for the whole schema they would take minutes to compile.
#include <google/protobuf/compiler/code_generator.h>
#include <google/protobuf/compiler/cpp/generator.h>
#include <google/protobuf/compiler/plugin.h>
#include <google/protobuf/descriptor.h>
#include <google/protobuf/descriptor.pb.h>

#include <set>
#include <string>

namespace {

void Collect(const google::protobuf::Descriptor& message, std::set<std::string>& names) {
    if (!names.insert(message.name()).second) return;
    for (int i = 0; i < message.field_count(); ++i)
        if (const auto* record = message.field(i)->message_type()) Collect(*record, names);
}

class StandardClasses : public google::protobuf::compiler::CodeGenerator {
    bool Generate(const google::protobuf::FileDescriptor* file, const std::string& name,
                  google::protobuf::compiler::GeneratorContext* context, std::string* error) const override {
        std::set<std::string> names;
        Collect(*file->FindMessageTypeByName(name), names);
        google::protobuf::FileDescriptorProto whole;
        file->CopyTo(&whole);
        google::protobuf::FileDescriptorProto part = whole;
        part.set_name("Standard.proto");
        part.clear_enum_type();
        part.clear_message_type();
        for (const auto& message : whole.message_type())
            if (names.contains(message.name())) *part.add_message_type() = message;
        google::protobuf::DescriptorPool pool;
        return google::protobuf::compiler::cpp::CppGenerator().Generate(pool.BuildFile(part), "", context, error);
    }
};

}  // namespace

int main(int argc, char** argv) {
    const StandardClasses generator;
    return google::protobuf::compiler::PluginMain(argc, argv, &generator);
}
