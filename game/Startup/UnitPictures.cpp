#include "game/Startup/PictureStyles.h"

using Engine::DrawnKind;

namespace {

// Everybody who takes part in battles: the number of the body, and what somebody looks like who has no pictures.
struct Unit {
    int Id;
    const char* Words;  // see engine/Render/DrawnFigures.cpp
    uint32_t Colour;
};
// Heroes and soldiers are people, and soldiers wear blue; enemies are creatures, or look it.
constexpr Unit Units[] = {
    {10001, "Person Sword Band Cape", 0x2F9AA0},              // Maren of the Ferry
    {10002, "Person Bow Hood Cape", 0x8A5CC0},                // Oskar Two-Lanterns
    {10003, "Person Staff Crown Cape", 0x6FB5E0},             // Ilva Frostquill
    {10004, "Person Axe Shield Beard", 0xB07A3A},             // Brother Dunstan
    {10007, "Person Spear Helmet Cape", 0xD8484A},            // Tamsin of the High Stair
    {20001, "Person Sword Shield Helmet", 0x3F73CF},          // Hedge Wardens
    {20002, "Person Bow Cap", 0x3F73CF},                      // Lantern Bows
    {20003, "Person Spear Band", 0x3F73CF},                   // Reed Spears
    {20004, "Person Axe Cap Beard", 0x3F73CF},                // Millers of the Axe
    {20005, "Person Sword Band Cape", 0x3F73CF},              // Tide Swords
    {20006, "Person Staff Pointed", 0x3F73CF},                // Ember Scribes
    {20007, "Person Knife Hood", 0x3F73CF},                   // Dusk Knives
    {20008, "Person Axe Shield Helmet Cape", 0x3F73CF},       // Bell Knights
    {20009, "Person Bow Pointed Cape", 0x3F73CF},             // Kite Riders
    {20010, "Person Staff Cap", 0x3F73CF},                    // Rain Readers
    {23001, "Person Staff Hood", 0x3F73CF},                   // Candle Choir
    {23006, "Person Sword Helmet", 0x3F73CF},                 // Scarred Pupils
    {23017, "Person Spear Hood Cape", 0x3F73CF},              // Fallen Wings
    {23023, "Person Staff Crown", 0x3F73CF},                  // Glass Oracles
    {23025, "Person Spear Crown Cape", 0x3F73CF},             // Thornlords
    {23027, "Person Knife Hood Cape", 0x3F73CF},              // Moon Reapers
    {40001, "Blob", 0x8A6A45},                                // Mudling
    {40002, "Frog Spear", 0x6FA04A},                          // Marsh Croaker
    {40003, "Ghost Reeds", 0x7FB89A},                         // Reed Wisp
    {40004, "Beetle", 0x7C8794},                              // Grindstone Beetle
    {40005, "Ghost", 0xEDE6D8},                               // Flour Ghost
    {40006, "Person Hook Green Angry Hood", 0x5C4A6E},        // Hookhand
    {40007, "Bird Purse", 0x4A4F66},                          // Toll Crow
    {40008, "Blob Stem", 0xB0463C},                           // Ash Apple
    {40009, "Tree", 0x4A3B36},                                // Charred Branch
    {40010, "Ogre Axe Cap Green", 0x7A4A3A},                  // Marsh Butcher
    {40011, "Golem Club", 0x8C7A62},                          // Mill Warden
    {40012, "Tree Leaves Spear", 0x6E5A48},                   // Orchard Sentinel
    {40013, "Crab", 0xD98A7A},                                // Salt Crab
    {40014, "Bird", 0xDADFE6},                                // Robber Gull
    {40015, "Person Sword Green Angry Band", 0x6B5A34},       // Drowned Sailor
    {40016, "Beetle Spikes", 0x58B0C8},                       // Glass Scarab
    {40017, "Ghost Flame Horns", 0x5A8AE0},                   // Coldfire Imp
    {40018, "Golem Moss", 0x8A8F9A},                          // Quarry Golem
    {40019, "Ogre Club Horns", 0x8A6A2A},                     // Bell Ringer
    {40101, "Beetle Spikes", 0x8A5A3A},                       // Old Grindmaw
    {40102, "Person Sword Pale Angry Crown Cape", 0x2F5A5E},  // The Drowned Bailiff
    {40103, "Ghost Flame Crown", 0xC2402A},                   // Queen of Cinders
    {40104, "Tree Leaves Crown", 0x6B7A45},                   // The Reed Mother
    {40105, "Tree Spear Horns", 0x4A3030},                    // The Burnt Gardener
    {40106, "Ogre Club Cap", 0xDCD6C8},                       // The Salt Drover
    {40107, "Bell Moss", 0xA8823E},                           // The Bell Below
    {40108, "Crab Sting", 0x58B0C8},                          // The Glass Scorpion
    {40109, "Ogre Hook Horns Pale", 0x3A5A6A},                // The Mastbreaker
    {40110, "Golem Moss", 0x9A8F80},                          // The Quarry Colossus
    {40111, "Person Staff Burnt Angry Hood Cape", 0x3A3550},  // Keeper of the Last Beacon
    {40112, "Blob Angry Horns", 0x2E6FA8},                    // The Returning Tide
};

}  // namespace

void Bootstrap::AddUnitStyles(std::vector<Engine::Picture::Style>& styles) {
    for (const auto& [id, words, colour] : Units) {
        const std::string number = std::to_string(id);
        const auto add = [&, tint = colour](const std::string& name, DrawnKind kind, int width, int height,
                                            const std::string& look) {
            styles.push_back({name + number, kind, width, height, look, tint});
        };
        // Around those on the field there is a line that tells whose side they are on.
        const char* rim = id < 20000 ? " GoldRim" : id < 40000 ? " WhiteRim" : id > 40100 ? " RedRim" : " DarkRim";
        add("Assets/AddressData/VK_Effect/Body_", DrawnKind::Portrait, 1024, 640, std::string(words) + rim);
        for (const char* name : {"avatar_", "avatar_hero_"})
            add(std::string("CharacterPic/") + name, DrawnKind::Head, 160, 160, words);
        for (const char* name : {"Hero_", "HeroQ_", "Soldier_", "SoldierQ_", "MonsterQ_", "Boss_"})
            add(std::string("CharacterPic/") + name, DrawnKind::Portrait, 512, 768, words);
    }
}
