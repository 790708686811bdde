#pragma once

#include "engine/Core/Type.h"
#include "game/Tables/Config/DataConfig.h"

// How the classes of tables and rows make themselves known, in their .cpp files:
//     CONFIG_FIELDS(ParamConfig, SerializationConfigBase, param)
//     CONFIG_TABLE(ParamDataConfig, "参数")
struct RowClass {
    std::string Name;
    std::shared_ptr<SerializationConfigBase> (*Make)() = nullptr;
    const Engine::FieldTable& (*Fields)() = nullptr;

    template <class R>
    static RowClass Of() {
        return {Engine::ShortName(typeid(R)),
                []() -> std::shared_ptr<SerializationConfigBase> { return std::make_shared<R>(); }, &R::Fields};
    }
    // Rows can name it.
    static bool Register(RowClass rowClass);
};

struct TableClass {
    const std::type_info* Type = nullptr;
    std::unique_ptr<DataConfigInterface> (*Make)() = nullptr;
    const Engine::FieldTable& (*Fields)() = nullptr;  // of the table itself; null when it has none
    const DataConfigInterface& (*Get)() = nullptr;
    RowClass Rows;
    std::string DisplayName, Group;

    template <class T>
    static bool Register(std::string displayName, std::string group = {}) {
        TableClass table{&typeid(T),
                         []() -> std::unique_ptr<DataConfigInterface> { return std::make_unique<T>(); },
                         nullptr,
                         []() -> const DataConfigInterface& { return DataConfig::Get<T>(); },
                         RowClass::Of<typename T::Row>(),
                         std::move(displayName),
                         std::move(group)};
        if constexpr (Engine::HasFields<T>) table.Fields = &T::Fields;
        return Register(std::move(table));
    }

private:
    static bool Register(TableClass table);
};

// Names the fields that Self adds to Base.
#define CONFIG_FIELDS(Self, Base, ...)                                                                             \
    const Engine::FieldTable& Self::Fields() {                                                                     \
        static const Engine::FieldTable table({ENGINE_FOR_EACH(ENGINE_FIELD, Self, __VA_ARGS__)}, &Base::Fields(), \
                                              Engine::Detail::BaseOffset<Self, Base>());                           \
        return table;                                                                                              \
    }
// The same for a record within a row, and for a table's own fields.
#define CONFIG_RECORD(Self, ...)                                                                   \
    const Engine::FieldTable& Self::Fields() {                                                     \
        static const Engine::FieldTable table({ENGINE_FOR_EACH(ENGINE_FIELD, Self, __VA_ARGS__)}); \
        return table;                                                                              \
    }
// With the name and, when it has one, the group that designers see.
#define CONFIG_TABLE(Table, ...) \
    [[maybe_unused]] static const bool s_##Table = TableClass::Register<Table>(__VA_ARGS__);
// A special class of rows, for tables that hold several.
#define CONFIG_ROW_CLASS(Self) [[maybe_unused]] static const bool s_##Self = RowClass::Register(RowClass::Of<Self>());
