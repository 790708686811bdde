#pragma once
// In reserve: for files and peers that write GBK.

#include "engine/Core/Unicode.h"

// Texts and bytes. A text is UTF-8 already, so that only the other direction has anything to do.
namespace Varnok::CodeUtils {

inline std::string GBKtoUTF8(std::string_view bytes) {
    return Engine::FromGb18030(bytes);
}
inline std::string UTF8toGBK(std::string_view text) {
    return Engine::ToGb18030(text);
}

}  // namespace Varnok::CodeUtils
