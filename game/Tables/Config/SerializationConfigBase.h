#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/Core/Enum.h"
#include "engine/Core/OrderedMap.h"
#include "engine/Core/Record.h"
#include "engine/Core/Type.h"

namespace Engine {
class Json;
}

// A row of a table. Rows are plain data: they are filled when their table loads and never change afterwards, but for a
// few marks that screens set on what the player has.
class SerializationConfigBase : public Engine::Record {
public:
    // Most often item id -> count. The order of the file counts: many rules take the first entry.
    using IntMap = Engine::OrderedMap<int32_t, int32_t>;

    int32_t id = 0;
    std::string Name;          // a key of the text table; there, the key itself
    std::string NameByEditor;  // for designers
    std::string title;         // for designers, and in log lines; docs/tables.md has the exceptions

    virtual const std::string& GetTitle() const { return title; }
    // The name under which the tables are exported: "paramconfig_tbparamconfig".
    virtual std::string GetJsonName() const;

    // The text of Name in the player's language.
    std::string Names() const;

    // Key and value of a map's first entry; 0 when it is empty.
    template <class Map>
    static auto FirstKey(const Map& map) {
        using Key = typename Map::key_type;
        return map.empty() ? Key() : map.EntryAt(0).first;
    }
    template <class Map>
    static auto FirstValue(const Map& map) {
        using Value = typename Map::mapped_type;
        return map.empty() ? Value() : map.EntryAt(0).second;
    }

    static const Engine::FieldTable& Fields();
};

// Quality of units, items and cards.
ENGINE_ENUM(Rank, int32_t, Default = 0, Common = 1, Fine = 2, Rare = 3, Epic = 4, Limit = 5, Legend = 6, Myth = 7,
            Champion = 8)

// By these the draws of cards are weighted.
ENGINE_ENUM(SelectCardTag, int32_t, Knight = 1, Warrior = 2, Archer = 3, Spearman = 4, Swordsman = 5, Assassin = 6,
            Magician = 7, Common = 8, Fine = 9, Rare = 10, Epic = 11, Limit = 12, Legend = 13, Myth = 14, Champion = 15,
            CloseCombat = 16, RangedCombat = 17, Ground = 18, Fly = 19, RareLuck = 20, EpicLuck = 21, LegendLuck = 22)

namespace VK_Base {
// The class of a unit.
ENGINE_ENUM(Occupation, int32_t, Special = -1, Null = 0, Knight = 1, Warrior = 2, Archer = 3, Spearman = 4,
            Swordsman = 5, Assassin = 6, Magician = 7, Max = 8)
}  // namespace VK_Base

// A row that can be offered as a card during a battle.
class SelcetCardBase : public SerializationConfigBase {
public:
    std::vector<SelectCardTag> selectCardTags;

    // Null for tags that name no occupation.
    static VK_Base::Occupation ToOccupation(SelectCardTag tag);

    static const Engine::FieldTable& Fields();
};
