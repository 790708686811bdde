#pragma once

// What battles ask of parts that aren't built yet, by the names that these will have. Each does nothing so far, and
// says so once in the log.
//
// Whoever builds one deletes it here and in BattleToCome.cpp, and includes his own header where the compiler misses it:
// the calls stay. The linker refuses a function that stands in both places.
namespace Varnok {

struct BattleEquipmentText {
    static void ClearAll();
};

}  // namespace Varnok
