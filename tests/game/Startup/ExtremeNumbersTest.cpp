/*
 * Fills the server messages that have an id with extreme numbers and hands them to a
 * MessageReceiver, as if the server had pushed them. Fill walks a message by its field
 * descriptors; the test frames the result and counts what was taken. Then time passes, so that
 * later reckoning meets the numbers too.
 */
#include "game/Account/State/HeroState.h"
#include "game/Account/Tools/EquipmentTools.h"
#include "game/Basics/Net/MessageReceiver.h"
#include "game/Tables/Config/Growth/EquipmentConfig.h"
#include "game/Tables/Messages/Equipment.h"
#include "game/Tables/Messages/FieldAccess.h"
#include "game/Tables/Messages/ID.h"
#include "game/Tables/Messages/MsgReflection.h"
#include "tests/game/Screens/FormFixture.h"

namespace {

// All fields, down to the records in records.
void Fill(Msg::Message& message, uint64_t number, int depth = 0) {
    for (const Msg::FieldDescriptor& field : message.Descriptor().Fields) {
        if (field.Type == Msg::FieldType::Record) {
            void* const place = reinterpret_cast<char*>(&message) + field.Offset;
            // The limit ends the recursion even where a record type contains itself: the message
            // is depth 0, and records at depth 4 get no further ones.
            if (depth < 4) Fill(field.Access->Add(place), number, depth + 1);
            continue;
        }
        Msg::FieldAccess::WithType(field, [&]<class T>() {
            // Integers keep the low bits: 0x8000'0000'8000'0000 becomes -2147483648 in an int32_t.
            // Types without a branch here keep their value and are only marked.
            T& value = Msg::FieldAccess::Value<T>(message, field);
            if constexpr (std::is_arithmetic_v<T>)
                value = static_cast<T>(number);
            else if constexpr (std::is_same_v<T, std::vector<uint32_t>>)
                value = {static_cast<uint32_t>(number), static_cast<uint32_t>(number)};
            else if constexpr (std::is_same_v<T, std::vector<uint64_t>>)
                value = {number, number};
        });
        Msg::FieldAccess::Mark(message, field);
    }
}

using ExtremeNumbersTest = FormTest;

}  // namespace

// The sanitizers of the second run judge what the client reckons with them.
TEST_F(ExtremeNumbersTest, PushesMayHoldAnyNumber) {
    Varnok::MessageReceiver receiver;
    receiver.Initialize();
    // All bits, and the greatest and the least number of both sizes.
    for (const uint64_t number : {~0ull, 0x7FFF'FFFF'7FFF'FFFFull, 0x8000'0000'8000'0000ull}) {
        int taken = 0;
        for (const Msg::MessageDescriptor* type : Msg::MsgReflection::Descriptor().Messages()) {
            const auto id = EnumNamesOf(Msg::ID()).Value("Msg_" + std::string(type->Name));
            if (!id || !type->Name.starts_with("S2C")) continue;
            const auto message = type->Create();
            Fill(*message, number);
            // Ten bytes of head: the id fills the first two, the rest stays zero and so reports no
            // error.
            Varnok::NetBytes frame(10);
            std::memcpy(frame.data(), &*id, 2);
            message->WriteTo(frame);
            taken += receiver.TryResponse(frame);
        }
        // Without this, the test could pass although nobody took a message.
        EXPECT_GT(taken, 50);
        EXPECT_FALSE(VK_UI::LineUpNewUIFormState::isCanLv(0));
        Pass(0.1);

        Msg::Equipment piece;
        // The id is that of a row in the table, so only the level is extreme.
        piece.SetId(static_cast<uint32_t>(DataConfig::Get<EquipmentConfig::Table>().values.front()->id));
        piece.SetLevel(static_cast<uint32_t>(number));
        piece.Entry().push_back(std::make_shared<Msg::EquipmentEntry>());
        VK_UI::VKTools::GetEquipmentInfoByNetMess(piece);
    }
}
