#pragma once

#include <string>
#include <string_view>

// How texts become bytes in files and byte forms. Within the program they are UTF-8.
struct TextEncoding {
    int CodePage;
    std::string (*Encode)(std::string_view text);
    std::string (*Decode)(std::string_view bytes);

    static const TextEncoding Utf8;
    static const TextEncoding Unicode;  // UTF-16, lower byte first
    // Null for a code page that isn't known.
    static const TextEncoding* Find(int codePage);
};
