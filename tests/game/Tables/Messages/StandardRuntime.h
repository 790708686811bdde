/*
 * Builds messages at run time from the serialized schema that MsgReflection hands out. The
 * constructor parses the schema, loosens it and puts it into the pool, Create has the factory make
 * an empty message of a type found there, and Fill gives a message random content through
 * reflection. Fill and FillField call each other for nested messages and draw from the caller's
 * generator, so neither needs an instance.
 */
#pragma once

#include <google/protobuf/descriptor.h>
#include <google/protobuf/descriptor.pb.h>
#include <google/protobuf/dynamic_message.h>

#include <random>

#include "game/Tables/Messages/MsgReflection.h"

// The standard protobuf runtime, which knows the messages only from their schema: an independent peer.
class StandardRuntime {
public:
    using Message = std::unique_ptr<google::protobuf::Message>;

    StandardRuntime() {
        google::protobuf::SetLogHandler(nullptr);  // it reports every text that isn't valid UTF-8
        google::protobuf::FileDescriptorProto file;
        const std::string_view schema = Msg::MsgReflection::Descriptor().Serialized;
        if (!file.ParseFromArray(schema.data(), static_cast<int>(schema.size())))
            throw std::runtime_error("the schema is damaged");
        // The peers send messages without required fields too, which this runtime would refuse.
        for (auto& type : *file.mutable_message_type())
            for (auto& field : *type.mutable_field())
                if (field.label() == field.LABEL_REQUIRED) field.set_label(field.LABEL_OPTIONAL);
        // The labels must be changed before this call, because the pool turns the file into fixed
        // descriptors. It returns null when the definitions don't fit together.
        if (!m_pool.BuildFile(file)) throw std::runtime_error("the schema contradicts itself");
    }

    // The name comes without its package and must be one of the schema's, as the lookup's result
    // is used unchecked. The caller owns the new message, but must destroy it before this object,
    // whose factory made its type.
    Message Create(std::string_view name) {
        const auto* type = m_pool.FindMessageTypeByName("msg." + std::string(name));
        return Message(m_factory.GetPrototype(type)->New());
    }

    // Sets each field with the given probability. Lists get up to `longest` elements.
    static void Fill(google::protobuf::Message& message, std::mt19937& random, int longest = 3, int percent = 75) {
        const auto& reflection = *message.GetReflection();
        for (int i = 0; i < message.GetDescriptor()->field_count(); ++i) {
            const auto* field = message.GetDescriptor()->field(i);
            // The draw is 0 to 99, so 100 percent sets each field and 0 percent none. A list that
            // is chosen can still get no elements.
            if (random() % 100 >= static_cast<unsigned>(percent)) continue;
            const int count = field->is_repeated() ? static_cast<int>(random() % (longest + 1)) : 1;
            for (int k = 0; k < count; ++k) FillField(message, reflection, field, random, longest, percent);
        }
    }

private:
    static void FillField(google::protobuf::Message& message, const google::protobuf::Reflection& reflection,
                          const google::protobuf::FieldDescriptor* field, std::mt19937& random, int longest,
                          int percent) {
        const bool list = field->is_repeated();
        // Numbers of every length, 0 among them; negative ones where the type has them.
        const uint64_t number = (uint64_t{random()} << 32 | random()) >> random() % 65 % 64;
        const auto set = [&](auto setOne, auto addOne, auto value) {
            (reflection.*(list ? addOne : setOne))(&message, field, value);
        };
        using Reflection = google::protobuf::Reflection;
        switch (field->cpp_type()) {
            case google::protobuf::FieldDescriptor::CPPTYPE_UINT32:
                return set(&Reflection::SetUInt32, &Reflection::AddUInt32, static_cast<uint32_t>(number));
            case google::protobuf::FieldDescriptor::CPPTYPE_UINT64:
                return set(&Reflection::SetUInt64, &Reflection::AddUInt64, number);
            case google::protobuf::FieldDescriptor::CPPTYPE_INT32:
                // The cast keeps the low 32 bits, so a number whose bit 31 is set turns negative.
                return set(&Reflection::SetInt32, &Reflection::AddInt32, static_cast<int32_t>(number));
            case google::protobuf::FieldDescriptor::CPPTYPE_BOOL:
                return set(&Reflection::SetBool, &Reflection::AddBool, number % 2 != 0);
            case google::protobuf::FieldDescriptor::CPPTYPE_FLOAT:
                // Eighths from -30 to 94.875 (999 / 8 - 30), which float and double both hold
                // exactly.
                return set(&Reflection::SetFloat, &Reflection::AddFloat, static_cast<float>(number % 1000) / 8 - 30);
            case google::protobuf::FieldDescriptor::CPPTYPE_DOUBLE:
                return set(&Reflection::SetDouble, &Reflection::AddDouble, static_cast<double>(number % 1000) / 8 - 30);
            case google::protobuf::FieldDescriptor::CPPTYPE_STRING: {
                std::string text;
                // Up to 19 whole characters, some of several bytes, so the text is valid UTF-8
                // wherever it ends.
                for (size_t i = random() % 20; i > 0; --i)
                    text += std::array{"a", "7", "\"", "\n", "兵", "é"}[random() % 6];
                return list ? reflection.AddString(&message, field, text) : reflection.SetString(&message, field, text);
            }
            case google::protobuf::FieldDescriptor::CPPTYPE_MESSAGE:
                // In a type that contains itself, the depth is limited only by chance leaving the
                // field out or the list empty.
                return Fill(
                    list ? *reflection.AddMessage(&message, field) : *reflection.MutableMessage(&message, field),
                    random, longest, percent);
            // Signed 64-bit numbers and enums have no case above and end here.
            default: throw std::logic_error("a new type of field");
        }
    }

    google::protobuf::DescriptorPool m_pool;
    // Must stay below the pool: it takes the pool's address, and is destroyed before it.
    google::protobuf::DynamicMessageFactory m_factory{&m_pool};
};
