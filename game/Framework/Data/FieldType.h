#pragma once

#include <concepts>
#include <string>

#include "engine/Core/Enum.h"
#include "engine/Core/Record.h"

// The kinds of values in key/value data and in tables. The codes stand in every byte form.
ENGINE_ENUM(FIELD_TYPE, int32_t, FIELD_NULL = 0, FIELD_INT = 1, FIELD_FLOAT = 2, FIELD_DOUBLE = 3, FIELD_STRING = 4,
            FIELD_BOOL = 5, FIELD_BYTE = 6, FIELD_SHORT = 7, FIELD_INT64 = 8, FIELD_INT_RELATION = 9,
            FIELD_STRING_RELATION = 10, FIELD_DATA = 11, FIELD_TABLE = 12, FIELD_RECORD = 13, FIELD_NICEDATA = 14,
            FIELD_EVENT = 15, FIELD_SKIP_1 = 16, FIELD_SKIP_2 = 17, FIELD_UINT64 = 18, FIELD_CHAR_STRING = 19,
            FIELD_NET_CONNECT = 20, FIELD_DB_TABLE = 21, FIELD_ARRAYDATA = 22, FIELD_DBNICE = 23, FIELD_CLOUD_NICE = 24,
            FIELD_SQLDATA = 25, FIELD_TYPE_MAX = 26)

template <class T, class... Types>
concept OneOf = (std::same_as<T, Types> || ...);

namespace Logic {

// Base of the records that can themselves be such a value. They travel as std::shared_ptr.
class FieldObject : public Engine::Record {
public:
    virtual FIELD_TYPE getFieldType() const = 0;
    virtual std::string ToString() const;  // the name of the class, unless it has more to say
};

}  // namespace Logic
