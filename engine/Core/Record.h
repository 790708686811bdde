#pragma once

namespace Engine {

// Base of records that travel as shared pointers where only their kind is known: messages, table rows, payloads.
// A boxed record is recognised by its class and by each of its base classes.
class Record {
public:
    virtual ~Record() = default;

protected:
    Record() = default;
    Record(const Record&) = default;
    Record(Record&&) = default;
    Record& operator=(const Record&) = default;
    Record& operator=(Record&&) = default;
};

}  // namespace Engine
