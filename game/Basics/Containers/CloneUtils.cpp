/*
 * Turns a plain copy into a deep one in place. Separate walks a value by its type description
 * through records, lists and map values; at a pointer it makes a new pointee, copies the content
 * over and walks on into it. One Separator serves one call, as its table of finished copies is
 * what keeps sharing intact.
 */
#include "game/Basics/Containers/CloneUtils.h"

#include "engine/Core/Temporary.h"

namespace Varnok {
namespace {

using namespace Engine;

class Separator {
public:
    void Separate(const Type& type, void* value) {
        switch (type.Kind) {
            case TypeKind::Pointer: return SeparatePointer(type, value);
            case TypeKind::Record:
                for (const Field& field : type.Fields().All()) Separate(field.ValueType(), field.In(value));
                return;
            case TypeKind::List:
                // Elements of a kind ordered before List are skipped whole, so kinds that can hold
                // pointers must not come before List in TypeKind.
                if (!type.List || type.Element().Kind < TypeKind::List) return;
                for (size_t i = 0; i < type.List->Count(value); ++i) Separate(type.Element(), type.List->At(value, i));
                return;
            case TypeKind::Map: {
                if (!type.Map || type.Element().Kind < TypeKind::List) return;
                struct State {
                    Separator& Self;
                    const Type& Value;
                } state{*this, type.Element()};
                type.Map->Each(value, &state, [](void* to, const void*, const void* element) {
                    auto& [self, elementType] = *static_cast<State*>(to);
                    self.Separate(elementType, const_cast<void*>(element));
                });
                return;
            }
            default: return;
        }
    }

private:
    void SeparatePointer(const Type& type, void* pointer) {
        const void* original = type.Pointee(pointer);
        if (!original || !type.MakePointee || !type.Element().Assign) return;
        if (const auto known = m_copies.find(original); known != m_copies.end())
            return type.Assign(pointer, known->second.Copy->Get());
        // The original has to outlive its copying.
        auto& [keep, copy] = m_copies[original];
        keep = std::make_unique<Temporary>(type);
        type.Assign(keep->Get(), pointer);
        void* made = type.MakePointee(pointer);
        // The copy is entered before its content is walked, which ends circles: with A to B to A,
        // the walk makes A', then B', and B' finds A' here.
        copy = std::make_unique<Temporary>(type);
        type.Assign(copy->Get(), pointer);
        type.Element().Assign(made, original);
        Separate(type.Element(), made);
    }

    struct Pair {
        std::unique_ptr<Temporary> Original, Copy;
    };
    // By the address of the original. Original keeps the old pointer, so that an owned record
    // isn't freed and its address used again during the walk.
    std::map<const void*, Pair> m_copies;
};

}  // namespace

void CloneUtils::Separate(const Type& type, void* value) {
    Separator().Separate(type, value);
}

}  // namespace Varnok
