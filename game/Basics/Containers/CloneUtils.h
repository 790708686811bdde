#pragma once
// In reserve: for records that are copied with all that they point to.

#include "engine/Core/Type.h"

namespace Varnok {

// Copies a record with everything that it points to. Records that are shared within it are shared in the copy, also in
// a circle; what is behind a pointer is copied as the class that the pointer names. Objects stay the same.
class CloneUtils {
public:
    template <class T>
    static T Deep(const T& obj) {
        T copy = obj;
        Separate(Engine::TypeOf<T>(), &copy);
        return copy;
    }

private:
    static void Separate(const Engine::Type& type, void* value);
};

}  // namespace Varnok
