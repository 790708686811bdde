/*
 * Lists how pictures are to be drawn: for the beginning of a path it gives a kind of drawing, a
 * size and often a motif and a colour. Tables hold what differs from picture to picture;
 * PictureStyles walks them in a fixed order, builds the paths from folders, names and numbers, and
 * collects the styles in one vector. Rows from the tables come first, short folder prefixes such
 * as ItemIcon/ last. SetPictureStyles hands the list to Picture. Where a number comes from a row's
 * position, a row put in the middle moves those after it to other pictures.
 */
#include "game/Startup/PictureStyles.h"

using Engine::DrawnKind, Engine::Picture;

namespace {

// What players see often has a symbol of its own: the name of its picture, the thing that it shows, its colour.
struct Symbol {
    // File name without folder or ending. The loops in PictureStyles put the folder before it and
    // a dot behind it, so a row in Symbols, Ways or Effects must not bring its own dot. The dot
    // closes the name: star becomes ItemIcon/star. and is no longer the beginning of star_grey.
    const char* Name;
    // A word for the motif, not a file. Symbols and Ways pass it on with DrawnKind::Symbol,
    // Effects with DrawnKind::Effect, so one word can ask for two drawings: Sword and Stone stand
    // in Symbols and in Effects. A word that works in one of these tables need not be known to the
    // other kind.
    const char* Thing;
    // Red, green and blue with eight bits each, from high to low: 0x3FA9F0 is 63, 169 and 240, the
    // blue of the diamonds. There is no part for transparency.
    uint32_t Colour;
};
// Each row yields two styles, a symbol of 128 pixels under ItemIcon/ and one of 64 pixels under
// VK_Effect/. The motif alone doesn't tell pictures apart: Ticket serves Item_3, Item_215,
// Item_216 and Item_221, and just the colour separates them. Before giving a new row a motif that
// is already in use, compare the colours. Names are written out, so rows can move without changing
// what they stand for.
constexpr Symbol Symbols[] = {
    // Money and tickets.
    {"Item_1", "Coin", 0xD98149},         // copper
    {"Item_2", "Gem", 0x3FA9F0},          // diamonds
    {"Item_17", "Gem", 0xF2B530},         // gold diamonds
    {"Item_3", "Ticket", 0x3AA8B8},       // battle tickets
    {"Item_4", "Coin", 0x5DA868},         // muster coins
    {"Item_5", "Logs", 0xA9713F},         // timber
    {"Item_12", "Coin", 0xF2C84B},        // wishing coins
    {"Item_16", "Note", 0x5DA868},        // auction notes
    {"Item_215", "Ticket", 0xA45FD6},     // a seat for an epic
    {"Item_216", "Ticket", 0xF2A03A},     // and for a legend
    {"Item_221", "Ticket", 0xD8484A},     // the arena's tickets
    {"Item_28", "Medal", 0xD8484A},       // honour
    {"Item_35", "Medal", 0x3AA8F0},       // sprints
    {"ArenaRank_1", "Shield", 0xB87445},  // bronze, and so on
    {"ArenaRank_2", "Shield", 0xB9C4D4},
    {"ArenaRank_3", "Shield", 0xF2B530},
    {"ArenaRank_4", "Shield", 0x5FC3B4},
    {"ArenaRank_5", "Shield", 0x6C8BF0},
    {"ArenaRank_6", "Crown", 0xF2B530},
    {"Bond_Knight", "Hammer", 0xE3B341},
    {"Bond_Warrior", "Axe", 0xD8484A},
    {"Bond_Archer", "Bow", 0x7FBF4D},
    {"Bond_Spearman", "Spear", 0xE0803A},
    {"Bond_Swordsman", "Sword", 0x4A86D8},
    {"Bond_Assassin", "Dagger", 0x8C9BB0},
    {"Bond_Magician", "Staff", 0xA45FD6},
    {"Bond_22", "People", 0x5DA868},
    {"Bond_23", "Heart", 0xD8484A},
    {"Item_223", "Medal", 0x4A86D8},   // honour of the island
    {"Item_224", "Coins", 0x3AA8B8},   // shells of the island
    {"Item_225", "Bolt", 0x7FBF4D},    // stamina
    {"Item_504", "Scroll", 0xD8484A},  // summoning slips
    {"Item_507", "Scroll", 0xF2A03A},  // with a name
    {"Item_508", "Scroll", 0x8A6BC0},  // for relics
    {"Item_505", "Ticket", 0xD65FA6},  // triple rewards
    {"Item_619", "Film", 0x8C9BB0},    // no adverts in the city
    {"Item_533", "Film", 0xE3B341},    // adverts
    {"Item_50", "Film", 0xD8484A},
    {"Item_51", "Film", 0x3FAE7C},
    {"Item_52", "Film", 0xA45FD6},
    {"Item_53", "Film", 0x4A86D8},
    // What makes progress.
    {"Item_10", "Points", 0xD8484A},
    {"Item_13", "Crown", 0xD8484A},
    {"Item_20", "Spark", 0xF2A03A},
    {"Item_21", "Temple", 0x6C8BE0},
    {"Item_23", "Flag", 0x3AA8B8},
    {"Item_230", "Flag", 0xD8484A},
    {"Item_25", "Points", 0x7FBF4D},
    {"Item_26", "Points", 0xA45FD6},
    {"Item_27", "Points", 0x4A86D8},
    {"Item_31", "Again", 0x8C9BB0},
    {"Item_32", "Points", 0xD65FA6},
    {"Item_34", "Points", 0x3AA8B8},
    {"Item_40", "Points", 0xE3B341},
    {"Item_41", "Points", 0xE0803A},
    // What makes units and things stronger.
    {"Item_11", "Feather", 0x6C8BE0},  // renames
    {"Item_29", "Chest", 0xA45FD6},
    {"Item_33", "Stone", 0x3AA8F0},
    {"Item_201", "Stone", 0x8FE07A},
    {"Item_202", "Book", 0x3FAE7C},
    {"Item_209", "Stone", 0xD77BF0},
    {"Item_210", "Hammer", 0x4A86D8},  // reforging, by rank
    {"Item_211", "Hammer", 0xA45FD6},
    {"Item_212", "Hammer", 0xF2A03A},
    {"Item_213", "Hammer", 0xD8484A},
    {"Item_214", "Stone", 0xFF7A4A},
    {"Item_217", "Crystal", 0xD8484A},
    {"Item_218", "Crystal", 0x4A86D8},
    {"Item_219", "Crystal", 0xF2B530},
    {"Item_226", "Flag", 0xC0563A},
    {"Item_227", "Clover", 0x4FAE55},
    {"Item_220", "Potion", 0x6C4BB0},
    {"Item_222", "Bag", 0x8A6BC0},
    {"Item_1101", "Sword", 0xF2A03A},  // weapons of single heroes
    {"Item_1102", "Bow", 0xF2A03A},
    {"Item_1103", "Staff", 0xF2A03A},
    {"Item_1104", "Hammer", 0xF2A03A},
    {"Item_1105", "Spear", 0xF2A03A},
    // What the player opens.
    {"Item_1201", "Bag", 0xA9713F},
    {"Item_1202", "Chest", 0xA9713F},
    {"Item_1203", "Bag", 0x4A86D8},
    {"Item_1204", "Potion", 0xD98149},
    {"Item_1205", "Chest", 0x8A6BC0},
    {"Item_1206", "Horn", 0xE8D9B8},
    // Titles: what people say.
    {"TitleItem_110001", "Speech", 0x7FBF4D},
    {"TitleItem_110002", "Speech", 0x4A86D8},
    {"TitleItem_110003", "Speech", 0xF2A03A},
    // Achievements.
    {"Achieve_300", "Boot", 0xB98B62},
    {"Achieve_301", "Milestone", 0x8C9BB0},
    {"Achieve_302", "Flag", 0xD8484A},
    {"Achieve_303", "Sword", 0x3AA8B8},
    {"Achieve_304", "People", 0x5DA868},
    {"Achieve_305", "Hammer", 0xE0803A},
    {"Achieve_306", "Castle", 0x4A86D8},
    {"Achieve_307", "Crown", 0xF2B530},
    // What lies on a battlefield.
    {"Item_Spark1", "Spark", 0x7FBF4D},  // experience
    {"Item_Spark2", "Spark", 0x3FA9F0},
    {"Item_Spark3", "Spark", 0xD77BF0},
    {"Item_Apple", "Apple", 0xE04848},  // health
    {"Item_Magnet", "Magnet", 0xD8484A},
    {"Item_Eye", "Eye", 0xD8484A},
    {"Item_CardCoin", "Coin", 0x8C9BD0},
    {"Item_Refresh", "Again", 0x3FAE7C},
    {"Item_Feather", "Feather", 0xF2EBDC},
    {"Item_Clover", "Clover", 0x4FAE55},
    {"Item_Gear", "Helmet", 0xD8484A},
    {"Item_Soup", "Potion", 0xE0803A},
    {"Item_Whetstone", "Stone", 0x8C9BB0},
    {"Item_Chest1", "Chest", 0xA9713F},
    {"Item_Chest2", "Chest", 0x8C9BB0},
    {"Item_Chest3", "Chest", 0x4A86D8},
    {"Item_Chest4", "Chest", 0xD8484A},
    {"Item_Bag", "Bag", 0xC08A50},
    {"Item_Spoils", "Coins", 0xD98149},
    // Cards of luck.
    {"Luck_1", "Potion", 0xE0803A},
    {"Luck_2", "Stone", 0x8C9BB0},
    {"Luck_3", "Boot", 0xB98B62},
    {"Luck_4", "Glove", 0x4A86D8},
    {"Luck_5", "Book", 0x3FAE7C},
    {"Luck_6", "Feather", 0xF2EBDC},
    {"Luck_7", "Flag", 0xA45FD6},
    {"Luck_8", "Bag", 0xC08A50},
    {"Luck_9", "Medal", 0xF2B530},
    {"Luck_10", "Bow", 0xA45FD6},
    {"Luck_11", "Castle", 0xA45FD6},
    {"Luck_12", "Milestone", 0xD8484A},
    {"Luck_13", "Chest", 0x8C9BB0},
    {"Luck_14", "Apple", 0xD8484A},
    {"Luck_15", "Shield", 0x4A86D8},  // by class
    {"Luck_16", "Axe", 0xD8484A},
    {"Luck_17", "Bow", 0x7FBF4D},
    {"Luck_18", "Spear", 0xE3B341},
    {"Luck_19", "Sword", 0x3AA8B8},
    {"Luck_20", "Dagger", 0x8A6BC0},
    {"Luck_21", "Staff", 0xD65FA6},
    // Ranks of the battle royale.
    {"VarnokRank_1", "Shield", 0xB98B62},
    {"VarnokRank_2", "Shield", 0xAEB9C8},
    {"VarnokRank_3", "Shield", 0xF2C84B},
    {"VarnokRank_4", "Crown", 0xF2B530},
    // The trial island.
    {"Isle_Camp", "Duel", 0x7A1F18},
    {"Isle_Boss", "Crown", 0xF2B530},
    {"Isle_Friends", "People", 0x4A86D8},
    {"Isle_Supplies", "Chest", 0xA9713F},
    {"Isle_Recruit", "Flag", 0x4A86D8},
    {"Isle_Well", "Clover", 0x4FAE55},
    {"Isle_Shrine", "Temple", 0x8A6BC0},
    {"Isle_Barracks", "Helmet", 0x8C9BB0},
    {"Isle_Landing", "Flag", 0x4FAE55},
    {"Isle_Reef", "Stone", 0x8C9BB0},
    {"Isle_Power", "Sword", 0xF2A03A},
    {"Isle_Rewards", "Gift", 0xD8484A},
    {"Isle_Trader", "Bag", 0xC08A50},
    {"Isle_Shop", "Medal", 0x4A86D8},
    {"Isle_Rank", "Crown", 0xF2C84B},
    {"Isle_RankRewards", "Chest", 0xF2A03A},
    {"Isle_Rules", "Book", 0x3FAE7C},
    // Weapons of the fishery.
    {"Weapon_101", "Harpoon", 0xD8484A},
    {"Weapon_102", "Coil", 0x4AA8F0},
    {"Weapon_103", "Flame", 0xE0803A},
    {"Weapon_104", "Ring", 0xF2C84B},
    {"Weapon_105", "Crystal", 0x6FCB74},
    {"Weapon_106", "Staff", 0xD8484A},
    {"Weapon_107", "Dagger", 0x6C8BE0},
    // Signs.
    {"lock", "Lock", 0xE3B341},
    {"Potential_Icon", "BigStar", 0x4A86D8},  // what a star brings
    {"starup_Icon", "Flag", 0xA45FD6},
    {"zytb_8", "BigStar", 0xB8C2D6},   // all classes
    {"ui20_tb_xy", "Flag", 0x4A86D8},  // the ranks of soldiers
    {"ui20_tb_ss", "Flag", 0xA45FD6},
    {"ui20_tb_xj", "Flag", 0xD8484A},
    {"ui20_tb_cq", "Flag", 0xF2A03A},
    {"ui20_tb_yx", "Crown", 0xF2C84B},
    {"star", "BigStar", 0xF2C84B},
    {"star_grey", "BigStar", 0x39425C},
    {"zy_6", "Shield", 0x4A86D8},  // the classes of units
    {"zy_5", "Axe", 0xD8484A},
    {"zy_3", "Bow", 0x7FBF4D},
    {"zy_4", "Spear", 0xE3B341},
    {"zy_2", "Sword", 0x3AA8B8},
    {"zy", "Dagger", 0x8A6BC0},
    {"zy_1", "Staff", 0xD65FA6},
};

// The parts of the game, on the hub and where they are announced.
constexpr Symbol Ways[] = {
    {"Map", "Chart", 0xD8484A},       {"Modes", "Duel", 0xD8484A},        {"Heroes", "Helmet", 0xF2A03A},
    {"Soldiers", "Shield", 0x4A86D8}, {"Lineup", "Flag", 0xD8484A},       {"Bag", "Bag", 0xC08A50},
    {"Change", "Again", 0xF2EBDC},    {"Calendar", "Calendar", 0xD8484A}, {"Crystal", "Crystal", 0x3FA9F0},
    {"Summons", "Scroll", 0xA45FD6},  {"Talents", "Leaf", 0x7FBF4D},      {"City", "Castle", 0x4A86D8},
    {"Logs", "Logs", 0xA9713F},       {"Mail", "Letter", 0xD8484A},       {"Shop", "Coins", 0xF2B530},
    {"Tasks", "Book", 0x3FAE7C},      {"Fourteen", "Calendar", 0x4A86D8}, {"Friends", "People", 0x3AA8B8},
    {"Gift", "Gift", 0xD8484A},       {"Feather", "Feather", 0x6C8BE0},   {"Spring", "Potion", 0x3FA9F0},
    {"Month", "Medal", 0xF2A03A},     {"Boss", "Crown", 0xD8484A},        {"Auction", "Hammer", 0xC08A50},
    {"Temple", "Temple", 0x6C8BE0},   {"Pass", "Ticket", 0xA45FD6},       {"Royale", "Axe", 0xE0803A},
    {"Speed", "Bolt", 0xF2C84B},      {"Chat", "Speech", 0x4FAE55},       {"Forge", "Hammer", 0xD8484A},
    {"Team", "People", 0xF2A03A},     {"Help", "Heart", 0xD8484A},        {"Arena", "Duel", 0xF2A03A},
    {"Trial", "Key", 0xF2B530},       {"Sprint", "Crystal", 0xD65FA6},    {"NewSoldier", "BigStar", 0xF2B530},
};

// What skills send out, and what happens to units: the name of the sheet, the effect that it shows, its colour.
constexpr Symbol Effects[] = {
    {"Anim_Hit", "Impact", 0xFFB52E},
    {"Anim_Death", "Smoke", 0xC8C0B8},
    {"Anim_Dizzy", "Dizzy", 0xFFC82E},
    {"Anim_Enchanted", "Hearts", 0xFF5A9A},
    {"Anim_SummonFeet", "Circle", 0x5AB4FF},
    {"Anim_SummonHead", "Column", 0x5AB4FF},
    {"Anim_DropLight", "Column", 0xFFFFFF},
    {"Anim_ChestOpen", "Burst", 0xFFC82E},
    {"Anim_Spring", "Swamp", 0x4FB4E8},
    {"Anim_Slash", "Slash", 0x9FD0FF},
    {"Anim_Orb", "Ball", 0xA45FD6},
    {"Anim_Heal", "Rising", 0x6FCB74},
    {"Anim_Dash", "Wave", 0xE3B341},
    {"Anim_Quake", "Quake", 0xC08A50},
    {"Anim_Petals", "Petals", 0xE08AB0},
    {"Anim_GoldPetals", "Petals", 0xF2C84B},
    {"Anim_Burning", "Fire", 0xE0602A},
    {"Arrow", "Arrow", 0xF2B83A},
    {"Anim_FireBall", "Ball", 0xF0702A},
    {"Anim_IceBall", "Ball", 0x4AA8F0},
    {"Anim_Spear", "Lance", 0xF2C84B},
    {"Anim_SwordWave", "Wave", 0x7FD8F0},
    {"Anim_Blades", "Blades", 0xD8484A},
    {"Anim_Star", "Star", 0xF2C84B},
    {"Anim_Meteor", "Stone", 0xF0602A},
    {"Anim_Fire", "Fire", 0xE8502A},
    {"Anim_Swamp", "Swamp", 0x6FA03A},
    {"Anim_Whirlwind", "Whirl", 0x9FE0D8},
    {"Anim_FireJet", "Jet", 0xF0602A},
    {"Anim_Tentacle", "Arm", 0xA4508A},
    {"Anim_HeavenSword", "Sword", 0xF2C84B},
    {"Anim_Blast", "Burst", 0xF0802A},
    {"Anim_IceBlast", "Burst", 0x4AA8F0},
    {"Anim_Circle", "Circle", 0xB070F0},
    {"Anim_HealCircle", "Circle", 0x6FCB74},
    {"Anim_WarCircle", "Circle", 0xE04838},
    {"Anim_Bubble", "Bubble", 0x6FC0F0},
    {"Anim_Bite", "Bite", 0xD8484A},
    {"Anim_Lightning", "Bolt", 0x70B0FF},
    {"Anim_Soul", "Soul", 0x70D8C8},
    {"Anim_Wings", "Wings", 0xF2E0A0},
    {"Anim_GoldenCar", "Car", 0xD8484A},
    {"Anim_Smoke", "Smoke", 0xB8B0A8},
    {"Anim_Chain", "Chain", 0xB04BE0},
    {"Anim_PurpleBlades", "Blades", 0xA45FD6},
    {"Anim_IceBlades", "Blades", 0x4AA8F0},
    {"Anim_RedShadow", "Wave", 0xE04838},
    {"Anim_FallingLeaves", "Petals", 0x6FA050},
    {"Anim_PurpleStar", "Star", 0xB070F0},
};

// Pieces of soldiers, and equipment, are many of a kind.
constexpr uint32_t Colours[] = {0x7FBF4D, 0xE3B341, 0x3AA8B8, 0xB98B62, 0x4A86D8, 0xE0803A, 0x6C6BE0, 0x8C9BB0,
                                0xD65FA6, 0x3FAE7C, 0xD8484A, 0xA45FD6, 0xF2C84B, 0x8A6BC0, 0x5A6480, 0x8FD8F0};
// Talents show what they are about.
constexpr struct {
    // Does double duty: it is the motif and also the end of the file name, Talent_Heart for the
    // first row. So no two rows may share a thing, because both would claim the same path, and
    // another word here also means another path.
    const char* Thing;
    // May repeat, unlike the thing, because it isn't part of the path: Magnet and Apple are both
    // 0xD8484A.
    uint32_t Colour;
} Talents[] = {
    {"Heart", 0xE04848},   {"Sword", 0x3AA8B8},  {"Boot", 0xB98B62},  {"Magnet", 0xD8484A},  {"Eye", 0x4A86D8},
    {"Coat", 0x7F9A5B},    {"Book", 0x3FAE7C},   {"Stone", 0x8C9BB0}, {"Spark", 0xE3B341},   {"Apple", 0xD8484A},
    {"Glove", 0xA9713F},   {"Potion", 0xE0803A}, {"Again", 0x3FAE7C}, {"BigStar", 0xF2C84B}, {"Points", 0x7FBF4D},
    {"Bolt", 0xF2C84B},    {"Clover", 0x4FAE55}, {"Medal", 0x4A86D8}, {"Scroll", 0xD8484A},  {"Crown", 0xD8484A},
    {"Flag", 0x4A86D8},    {"Axe", 0xD8484A},    {"Note", 0xF2B530},  {"Spear", 0xE3B341},   {"Shield", 0x4A86D8},
    {"Helmet", 0x8C9BB0},  {"Leaf", 0x7FBF4D},   {"Coin", 0xD98149},  {"Ring", 0xA45FD6},    {"Hammer", 0xE0803A},
    {"Flame", 0xE0803A},   {"Gem", 0xF2B530},    {"Logs", 0xA9713F},  {"Bow", 0x7FBF4D},     {"Dagger", 0x8A6BC0},
    {"Feather", 0x6C8BE0}, {"Staff", 0xD65FA6}};
// What units do, by the number of the skill.
constexpr struct {
    // The number as it stands in the file name, SkillIcon/Skill_144. for the first row. It is
    // written out and not counted from the position, so rows can be added or moved without
    // touching the others.
    int Skill;
    // Goes with DrawnKind::Emblem, where the rows of Symbols use DrawnKind::Symbol. The same word
    // may occur for many skills, as the path comes from the number.
    const char* Thing;
    // Holds the skills of one unit together: the three rows of Maren share 0x3AA8B8, those of
    // Dunstan 0xE3B341. A further skill of such a unit should take the colour of its neighbours.
    // The colour isn't a key, though, since Tamsin and the bosses both have 0xD8484A.
    uint32_t Colour;
} Skills[] = {
    {144, "Potion", 0x3FA9F0},     {401, "Boot", 0x6FCB74},       {1000101, "Sword", 0x3AA8B8},    // Maren
    {1000106, "Bolt", 0x3AA8B8},   {1000108, "Again", 0x3AA8B8},  {1000201, "Bow", 0xE0803A},      // Oskar
    {1000206, "Flame", 0xE0803A},  {1000210, "Ring", 0xE0803A},   {1000312, "Crystal", 0x6FB5E0},  // Ilva
    {1000309, "Letter", 0x6FB5E0}, {1000306, "Stone", 0x6FB5E0},  {1000412, "Hammer", 0xE3B341},   // Dunstan
    {1000406, "Spear", 0xE3B341},  {1000409, "Heart", 0xE3B341},  {100071, "Spear", 0xD8484A},     // Tamsin
    {100072, "Boot", 0xD8484A},    {200011, "Sword", 0x4A86D8},   {200021, "Bow", 0x4A86D8},
    {200031, "Spear", 0x4A86D8},   {200041, "Axe", 0x4A86D8},     {200051, "Sword", 0xA45FD6},
    {200061, "Flame", 0xA45FD6},   {200071, "Dagger", 0xA45FD6},  {200081, "Axe", 0xA45FD6},
    {200091, "Bow", 0xA45FD6},     {230011, "Staff", 0xF2A03A},   {230013, "Flame", 0xF2A03A},
    {230061, "Sword", 0xF2A03A},   {230063, "Ring", 0xF2A03A},    {230069, "Book", 0xF2A03A},
    {230171, "Spear", 0xF2A03A},   {230173, "Feather", 0xF2A03A}, {230178, "Bolt", 0xF2A03A},
    {230179, "Lock", 0xF2A03A},    {410110, "Spear", 0xD8484A},   {4103401, "Leaf", 0xD8484A},
    {230231, "Staff", 0xF2A03A},   {230233, "Heart", 0xF2A03A},   {230251, "Spear", 0xF2A03A},
    {230253, "Coat", 0xF2A03A},    {230271, "Dagger", 0xF2A03A},  {230273, "Ring", 0xF2A03A},
    {401012, "Bolt", 0xD8484A},  // bosses
    {401022, "Spark", 0xD8484A},   {401032, "Flame", 0xD8484A},   {401042, "Leaf", 0xD8484A},
    {401052, "Flame", 0xD8484A},   {401062, "Boot", 0xD8484A},    {401072, "Speech", 0xD8484A},
    {401082, "Dagger", 0xD8484A},  {401092, "Glove", 0xD8484A},   {401102, "Stone", 0xD8484A},
    {401112, "Eye", 0xD8484A},     {401113, "Bolt", 0xD8484A},    {401122, "Spark", 0xD8484A},
    {200101, "Staff", 0x4A86D8},   {500001, "Map", 0x6FCB74},     {500002, "Bag", 0x6FCB74},  // what levels bring
    {500003, "Heart", 0x6FCB74},   {500004, "Flag", 0x6FCB74},    {500011, "Bow", 0xA45FD6},  // by luck
};
// With what soldiers of three stars begin.
constexpr std::pair<int, const char*> Openings[] = {
    {200012, "Shield"},  {200022, "Bow"},     {200032, "Spear"},  {200042, "Axe"},
    {200052, "Sword"},   {200062, "Flame"},   {200072, "Dagger"}, {200082, "Hammer"},
    {200092, "Feather"}, {200102, "Crystal"}, {230012, "Note"},   {230062, "Sword"},
    {230172, "Bolt"},    {230232, "BigStar"}, {230252, "Leaf"},   {230272, "Ring"}};

// The position is the number: Sword comes first and gives Equipment_30001 in the first set, Boot
// comes eighth and gives Equipment_30008. There is room for ten, because the weapons begin at
// 30011; an eleventh thing would take the number of the Hammer.
constexpr const char* Worn[] = {"Sword", "Ring", "Glove", "Helmet", "Coat", "Belt", "Trousers", "Boot"};
// Counted from 30011 in the first set, so that Hammer is Equipment_30011 and Staff, the seventh,
// Equipment_30017. The Bond_ rows of Symbols have the same motifs in the same order, from Knight
// to Magician. A changed order here would give the classes each other's weapons.
constexpr const char* Weapons[] = {"Hammer", "Axe", "Bow", "Spear", "Sword", "Dagger", "Staff"};  // by class
// Each colour paints a whole set of fifteen pictures, eight things to wear and seven weapons. The
// position gives the hundreds of the number: the first colour belongs to 30001 and up, the fourth
// to 30301 and up. A fifth rarity would need just one more colour at the end.
constexpr uint32_t Sets[] = {0x7FBF4D, 0xE0803A, 0xD8484A, 0x6C6BE0};  // of equipment, by rarity
// The position is added to the first number of a set: Crown adds 0 and Leaf adds 5, so Leaf in the
// set that begins at 80011 is Relic_80016. The six motifs recur in each set, and a seventh would
// add a picture to all five.
constexpr const char* Relics[] = {"Crown", "Heart", "Flame", "Shield", "Feather", "Leaf"};
// The first number of a set, and its colour. The numbers lie ten apart, so a set has room for ten
// relics; an eleventh would fall on the first of the next set. The sets of 80001 and 80021 share a
// colour, which makes their styles equal but for the path. The number is a size_t, so adding the
// index to it mixes no signed with unsigned values.
constexpr std::pair<size_t, uint32_t> RelicSets[] = {
    {80001, 0xA45FD6}, {80011, 0xB98B62}, {80021, 0xA45FD6}, {80031, 0xE3B341}, {80041, 0x6C6BE0}};

// What the resource levels are known for.
constexpr std::pair<const char*, uint32_t> Resources[] = {
    {"Coins", 0xD98149},   {"Stone", 0xAEB9C8},  {"Leaf", 0x7FBF4D},    {"Crystal", 0xD8484A},
    {"Crystal", 0x4A86D8}, {"Hammer", 0xB98B62}, {"Feather", 0x6C4BB0}, {"Crystal", 0xF2B530}};

// What players of a battle royale throw at each other, by its number.
constexpr std::pair<const char*, uint32_t> Events[] = {
    {"People", 0x7FBF4D}, {"Clover", 0x4FAE55},  {"Hammer", 0xD8484A}, {"Eye", 0xD8484A},    {"Stone", 0x8C9BB0},
    {"Boot", 0x3AA8B8},   {"Feather", 0x8C9BB0}, {"Helmet", 0xF2A03A}, {"Book", 0x8A6BC0},   {"Spark", 0xF2B530},
    {"Flag", 0x4A86D8},   {"Flag", 0xA45FD6},    {"Glove", 0x4FAE55},  {"Temple", 0x6C8BE0},
};

// The places of the story, in the order of its levels: what the player sees of each on the map, in its window, and
// while its story is told.
constexpr std::pair<const char*, const char*> Places[] = {
    {"Ford", "Ferry Water Dusk"},   {"Marsh", "Reeds Water Mist"},        {"Mill", "Windmill Evening"},
    {"Bridge", "Bridge Water Day"}, {"Orchard", "Orchard Embers"},        {"Gate", "Gate Embers"},
    {"Salt", "Salt Day"},           {"Strand", "SunkenBell Water Frost"}, {"Dunes", "Glass Sand"},
    {"Bay", "Wreck Water Dusk"},    {"Quarry", "Quarry Night"},           {"Beacon", "Beacon Water Night"},
};
// Others, by the names of their pictures.
constexpr std::pair<const char*, const char*> Sceneries[] = {
    {"Story_Letter.", "Castle Mist Moonless"},
    {"Story_Dawn.", "Ferry Water Day Moonless"},
    {"Chapter_1.", "Windmill Evening"},
    {"ChapterIcon_1.", "Windmill Evening"},
    {"Chapter_2.", "Beacon Water Night"},
    {"ChapterIcon_2.", "Beacon Water Night"},
    {"Pool_2.", "Tents Evening"},
    {"PoolTab_2.", "Tents Evening"},
    {"Pool_3.", "BellTower Night"},
    {"PoolTab_3.", "BellTower Night"},
    {"Pool_5.", "Dead Dusk"},
    {"PoolTab_5.", "Dead Dusk"},
    {"Pool_6.", "Pines Mist"},
    {"PoolTab_6.", "Pines Mist"},
    {"Pool_11.", "Market Sand"},
    {"PoolTab_11.", "Market Sand"},
    {"BossBackground_1.", "Windmill Dusk"},
    {"BossBackground_2.", "SunkenBell Water Mist"},
    {"BossBackground_3.", "Gate Embers"},
    {"BossBackground_4.", "SunkenBell Water Night"},
    {"Boss_40101.", "Windmill Dusk"},
    {"Boss_40102.", "SunkenBell Water Mist"},
    {"Boss_40103.", "Gate Embers"},
    {"Boss_40112.", "SunkenBell Water Night"},
    // What the resource levels are named after
    {"CollectPicture_1.", "Ferry Water Sand"},
    {"CollectPicture_2.", "Quarry Day"},
    {"CollectPicture_3.", "Pines Mist"},
    {"CollectPicture_4.", "Glass Embers"},
    {"CollectPicture_5.", "Glass Frost"},
    {"CollectPicture_6.", "Forge Dusk"},
    {"CollectPicture_7.", "Reeds Water Night"},
    {"CollectPicture_8.", "Quarry Sand"},
    {"Mode_Collect.", "Quarry Dusk"},
    {"Mode_Boss.", "Gate Evening"},
    {"Mode_Arena.", "Columns Sand"},
    {"Mode_Royale.", "Tents Dusk Moonless"},  // cards lie on it
    {"Mode_Trial.", "Beacon Water Day"},
    {"VarnokPicture_1.", "Tents Day"},
    {"VarnokPicture_2.", "Columns Frost"},
    {"Portrait_Valley.", "Night Moonless"},  // somebody stands before it
    {"login.", "Castle Dusk Moonless"},
    {"CityKeep.", "Keep Day"},
    {"CityMill.", "Windmill Water Mist"},
    {"CityForge.", "Forge Night"},
    {"city.", "Mist Moonless"},  // cards lie on these two
    {"choose.", "Evening Moonless"},
};
// Behind the screens of the hub. Dimmed as they are, they need few pixels.
constexpr std::pair<const char*, const char*> Distances[] = {
    {"Valley", "Castle Dusk Moonless"},
    {"Market", "Market Evening Moonless"},
    {"Camp", "Tents Night Moonless"},
    {"Arena", "Columns Sand Moonless"},
    {"Keep", "Keep Dusk Moonless"},
    {"Ferry", "Ferry Water Mist Moonless"},
    {"Mill", "Windmill Evening Moonless"},
    {"Tower", "BellTower Night Moonless"},
    {"Island", "Beacon Water Night Moonless"},
};

// The heads that players choose, in the order of their table.
constexpr std::pair<const char*, uint32_t> Heads[] = {
    {"Person Cap", 0xC9A24B},          {"Person Hood", 0xE0803A},
    {"Bird Purse", 0x4A4F66},          {"Frog", 0x6FA04A},
    {"Person Pointed", 0xF2C84B},      {"Person Band Beard", 0x3AA8B8},
    {"Beetle Spikes", 0x58B0C8},       {"Crab", 0xD98A7A},
    {"Person Crown", 0xD65FA6},        {"Ghost", 0x9CC4B8},
    {"Person Helmet Beard", 0xD8484A}, {"Fish Stripes", 0xF0702A},
    {"Tree Leaves", 0x6B7A45},         {"Turtle", 0x4F9A6A},
};

}  // namespace

// Returns a fresh list, in the order in which the blocks below run: units, then the tables, then
// the broad prefixes in others. One path can fit several rows, as ItemIcon/Item_1. also begins
// with ItemIcon/, so the order is part of the data. A new block for single pictures belongs above
// others.
std::vector<Picture::Style> Bootstrap::PictureStyles() {
    std::vector<Picture::Style> styles;
    // Runs while the list is still empty, so what it adds for units stands before the rows of the
    // tables here.
    AddUnitStyles(styles);
    // For square symbols in the folder of items. It closes the name with a dot, so that Item_1. is
    // not the beginning of Item_10. or Item_17., which have rows of their own. Callers therefore
    // pass the bare name. The lambda works on styles by reference and has to stay within this
    // function.
    const auto add = [&](const std::string& name, const char* thing, uint32_t colour) {
        styles.push_back({"ItemIcon/" + name + ".", DrawnKind::Symbol, 128, 128, thing, colour});
    };
    for (const auto& symbol : Symbols) {
        add(symbol.Name, symbol.Thing, symbol.Colour);
        // The same symbol once more for the folder of effects, with half the edge and so a quarter
        // of the pixels. It needs a style of its own because the path begins differently. Without
        // it, the rows further down would offer Item_Apple just the general VK_Effect/Item_ and
        // VK_Effect/, which name neither motif nor colour.
        styles.push_back({std::string("Assets/AddressData/VK_Effect/") + symbol.Name + ".", DrawnKind::Symbol, 64, 64,
                          symbol.Thing, symbol.Colour});
    }
    // These are sheets: 512 by 512 is also the size in the general row for Anim_ further down,
    // noted there as 4 by 4 frames, which makes a frame 128 pixels wide and high. Change both
    // sizes together, or sheets with a row of their own get other frames than the rest. Arrow
    // lacks the Anim_ in its name, so that general row wouldn't fit it, and the one for the folder
    // is just 128 by 128.
    for (const auto& effect : Effects)
        styles.push_back({std::string("Assets/AddressData/VK_Effect/") + effect.Name + ".", DrawnKind::Effect, 512, 512,
                          effect.Thing, effect.Colour});
    // Map becomes the symbol for a path that ends in LockUIForm/Map. and so on. For a part of the
    // game without a row in Ways, others has the bare folder, which asks for an emblem and names
    // no motif; a new part needs a row in Ways to get a sign of its own.
    for (const auto& way : Ways)
        styles.push_back({std::string("Assets/AddressData/VK_Textures/UI/LockUIForm/") + way.Name + ".",
                          DrawnKind::Symbol, 128, 128, way.Thing, way.Colour});
    // The first element alone names std::tuple, and the braces after it take their type from it.
    // As 0xD8484A fits an int, the third member is an int; hence the uint32_t around the colour
    // below, since braces refuse to narrow an int variable to an unsigned one. The numbers are
    // written out because they jump from 5 to 101.
    for (const auto& [buff, thing, colour] : {std::tuple(1, "Shield", 0xD8484A),
                                              {2, "Flame", 0xE0803A},
                                              {3, "Crystal", 0x6FB5E0},
                                              {4, "Lock", 0x8C9BB0},
                                              {5, "Glove", 0xE0803A},
                                              {101, "Heart", 0x5DA868},
                                              {102, "Sword", 0xD8484A},
                                              {103, "Shield", 0x6FB5E0}})
        styles.push_back(
            {"SkillIcon/BossBuff_" + std::to_string(buff) + ".", DrawnKind::Emblem, 128, 128, thing, uint32_t(colour)});
    for (size_t i = 0; i < std::size(Events); ++i)
        styles.push_back({"SkillIcon/Event_" + std::to_string(i + 1), DrawnKind::Emblem, 128, 128, Events[i].first,
                          Events[i].second});
    // The index counts from 0 and the files from 1: Coins give Collect_1, the last of the eight
    // rows gives Collect_8. Crystal serves 4, 5 and 8, told apart by red, blue and gold. The order
    // has to stay that of the resource levels, as nothing else ties a row to its level.
    for (size_t i = 0; i < std::size(Resources); ++i)
        styles.push_back({"CharacterPic/Collect_" + std::to_string(i + 1), DrawnKind::Symbol, 128, 128,
                          Resources[i].first, Resources[i].second});
    // Shared by Skills and Openings, so that both get emblems of the same size. The dot matters
    // here because some numbers begin with others: Skill_401. is not the beginning of
    // Skill_401012., though both have rows. Both do begin with Skill_40, the row for strikes of
    // monsters in others, which has to stay behind them.
    const auto addSkill = [&](int skill, const char* thing, uint32_t colour) {
        styles.push_back(
            {"SkillIcon/Skill_" + std::to_string(skill) + ".", DrawnKind::Emblem, 128, 128, thing, colour});
    };
    // A skill with no row in Skills or Openings is left to two prefixes in others: a number that
    // begins with 40 fits the red Sword of Skill_40, while one like 300001 fits just SkillIcon/,
    // an emblem without a motif given.
    for (const auto& skill : Skills) addSkill(skill.Skill, skill.Thing, skill.Colour);
    // The openings share this green, so their table needs number and motif alone. They sit beside
    // rows of Skills: 200011 is a blue Sword there, and 200012 becomes a green Shield here.
    for (const auto& [skill, thing] : Openings) addSkill(skill, thing, 0x7FBF4D);
    // Sixteen colours give Item_1001 to Item_1016, all with the motif Piece. The first colour goes
    // to 1001 and the last, 0x8FD8F0, to 1016, so new ones belong at the end. The hundred and
    // first would run into Item_1101, which has a row in Symbols.
    for (size_t i = 0; i < std::size(Colours); ++i) add("Item_" + std::to_string(1001 + i), "Piece", Colours[i]);
    // No number here: Heart gives ItemIcon/Talent_Heart. and so on. The std::string is needed
    // because a plus can't join a literal and a char pointer.
    for (const auto& talent : Talents) add(std::string("Talent_") + talent.Thing, talent.Thing, talent.Colour);
    // The number is 30001 for things to wear or 30011 for weapons, plus 100 for each set before
    // this one, plus the place in the list. For set 2 and weapon 4 that is 30011 + 200 + 4 =
    // 30215, a Sword in 0xD8484A. Sword is in both lists, so 30201 looks for the same motif in the
    // same colour.
    for (size_t set = 0; set < std::size(Sets); ++set) {
        for (size_t i = 0; i < std::size(Worn); ++i)
            add("Equipment_" + std::to_string(30001 + 100 * set + i), Worn[i], Sets[set]);
        for (size_t i = 0; i < std::size(Weapons); ++i)
            add("Equipment_" + std::to_string(30011 + 100 * set + i), Weapons[i], Sets[set]);
    }
    for (size_t i = 0; i < std::size(Relics); ++i) {
        // Goes through the sets for one motif before the next, so the list runs 80001, 80011 up to
        // 80041 and then 80002. This order doesn't matter, as no two of these names begin alike up
        // to the dot. What counts is the sum: Shield, with i at 3, is Relic_80034 in the set of
        // 80031.
        for (const auto& [first, colour] : RelicSets) add("Relic_" + std::to_string(first + i), Relics[i], colour);
    }

    // Adds no dot, unlike add, so the caller decides where the name ends: rows of Sceneries bring
    // one, LevelPicture_ gets it with its number, and Story_Ford goes without. The words are
    // separated by spaces and describe the view, as in Ferry Water Dusk; a colour isn't passed.
    const auto addScenery = [&](const std::string& name, const char* words) {
        styles.push_back({"PicBackGround/" + name, DrawnKind::Scenery, 1920, 1080, words});
    };
    // One row of Places serves three pictures with the same words, so that a place looks alike
    // wherever the player meets it. The first gives CharacterPic/Level_1.,
    // PicBackGround/LevelPicture_1. and PicBackGround/Story_Ford. A place put in the middle would
    // shift the numbered pictures of the later levels, while those of the story go by name and
    // keep theirs.
    for (size_t i = 0; i < std::size(Places); ++i) {
        const auto& [name, words] = Places[i];
        // Carries the dot for both numbered paths. With twelve places it is needed: Level_1
        // without it would also be the beginning of Level_10, Level_11 and Level_12.
        const std::string number = std::to_string(i + 1) + ".";
        // Square, while the same words fill 1920 by 1080 in the two calls after it, so a view has
        // to work in both shapes. For a thirteenth level there is just the general
        // CharacterPic/Level_ in others, of the same size but without words.
        styles.push_back({"CharacterPic/Level_" + number, DrawnKind::Scenery, 512, 512, words});
        addScenery("LevelPicture_" + number, words);
        addScenery(std::string("Story_") + name, words);
    }
    // Here the dot stands in the table, so a new row has to bring it. Pairs such as Pool_2. and
    // PoolTab_2. repeat their words to show the same view twice; change both rows together.
    for (const auto& [name, words] : Sceneries) addScenery(name, words);
    // Doesn't go through addScenery because of the size: 960 by 540 makes 518400 pixels, a quarter
    // of the 2073600 of a full scenery. The names have no dot in the table and get it here, so
    // Valley becomes PicBackGround/Place_Valley. with the folder.
    for (const auto& [name, words] : Distances)
        styles.push_back({std::string("PicBackGround/Place_") + name + ".", DrawnKind::Scenery, 960, 540, words});

    // Person Cap becomes avatar_100001. and Turtle, the fourteenth, avatar_100014. The position
    // alone ties a head to its number, so new ones belong at the end; one in the middle would give
    // players another face than they chose. Numbers beyond the table fit CharacterPic/avatar in
    // others, which is also a head of 160 pixels but has no words.
    for (size_t i = 0; i < std::size(Heads); ++i)
        styles.push_back({"CharacterPic/avatar_" + std::to_string(100001 + i) + ".", DrawnKind::Head, 160, 160,
                          Heads[i].first, Heads[i].second});

    // Packs 2 to 6 have motifs of their own, and file and motif get the same number: Recharge_2
    // asks for Gems2. For another number, such as 1, there is the row ItemIcon/Recharge_ below, a
    // single Gem in the same blue.
    for (int pack = 2; pack <= 6; ++pack)
        add("Recharge_" + std::to_string(pack), ("Gems" + std::to_string(pack)).c_str(), 0x3FA9F0);

    // Within a folder the rows go from the particular to the general: Package_101, then Package_,
    // then Package, and ItemIcon/ after the others. A path with Package_101 begins with all four,
    // so a new row belongs above the shorter ones that fit it too. Rows that end after the size
    // leave motif and colour to the defaults of Style. Sheets give the size of the whole: Body_
    // with 1024 by 640 and 8 by 5 frames has frames of 128 pixels, and Digits_1 with 48 by 480 has
    // room for ten squares of 48.
    const Picture::Style others[] = {
        {"ItemIcon/Recharge_", DrawnKind::Symbol, 128, 128, "Gem", 0x3FA9F0},
        {"ItemIcon/Card_1", DrawnKind::Symbol, 128, 128, "Castle", 0x4A86D8},
        {"ItemIcon/Card_2", DrawnKind::Symbol, 128, 128, "Crown", 0xF2B530},
        {"ItemIcon/Card_3", DrawnKind::Symbol, 128, 128, "BigStar", 0xA45FD6},
        {"ItemIcon/Card_", DrawnKind::Symbol, 128, 128, "Ticket", 0xF2A03A},
        {"ItemIcon/Package_101", DrawnKind::Symbol, 128, 128, "Bag", 0xC08A50},
        {"ItemIcon/Package_108", DrawnKind::Symbol, 128, 128, "Bag", 0x4A86D8},
        {"ItemIcon/Package_109", DrawnKind::Symbol, 128, 128, "Chest", 0x6C6BE0},
        {"ItemIcon/Package_110", DrawnKind::Symbol, 128, 128, "Chest", 0x4A86D8},
        {"ItemIcon/Package_111", DrawnKind::Symbol, 128, 128, "Chest", 0x3AA8B8},
        {"ItemIcon/Package_", DrawnKind::Symbol, 128, 128, "Gift", 0xD8484A},
        {"ItemIcon/Package", DrawnKind::Symbol, 128, 128, "Gift", 0x4A86D8},
        {"ItemIcon/Item_Npc1", DrawnKind::Symbol, 128, 128, "People", 0x7FBF4D},  // who waits out of sight
        {"ItemIcon/Item_Npc2", DrawnKind::Symbol, 128, 128, "Helmet", 0x8C9BB0},
        {"ItemIcon/", DrawnKind::Icon, 128, 128},
        {"SkillIcon/Skill_40", DrawnKind::Emblem, 128, 128, "Sword", 0xD8484A},  // strikes of monsters
        {"SkillIcon/", DrawnKind::Emblem, 128, 128},
        // Items of the fishery, an empty place for one, whom the turret looks for, who sits there, and artifacts.
        {"items_usage_201", DrawnKind::Symbol, 128, 128, "Again", 0x3AA8B8},
        {"items_usage_202", DrawnKind::Symbol, 128, 128, "Bolt", 0xF2C84B},
        {"items_usage_203", DrawnKind::Symbol, 128, 128, "Flame", 0xE0803A},
        {"items_usage_204", DrawnKind::Symbol, 128, 128, "Crystal", 0x6FB5E0},
        {"items_usage_205", DrawnKind::Symbol, 128, 128, "Stone", 0x5A6480},
        {"items_usage_206", DrawnKind::Symbol, 128, 128, "People", 0x5DA868},
        {"items_usage_207", DrawnKind::Symbol, 128, 128, "Coil", 0x4AA8F0},
        {"items_usage_208", DrawnKind::Symbol, 128, 128, "Spark", 0xF2B530},
        {"items_usage_209", DrawnKind::Symbol, 128, 128, "Gem", 0xA45FD6},
        {"items_usage_210", DrawnKind::Symbol, 128, 128, "Feather", 0x7FD8F0},
        {"items_usage_211", DrawnKind::Symbol, 128, 128, "Boot", 0x8A6BC0},
        {"items_usage_212", DrawnKind::Symbol, 128, 128, "Dagger", 0x8C9BB0},
        {"items_usage_213", DrawnKind::Symbol, 128, 128, "Eye", 0xD8484A},
        {"items_usage_", DrawnKind::Symbol, 128, 128, "Points", 0x8C9BB0},
        {"find_target_mode_1", DrawnKind::Symbol, 128, 128, "Eye", 0x6FCB74},
        {"find_target_mode_2", DrawnKind::Symbol, 128, 128, "Eye", 0xE0803A},
        {"find_target_mode_3", DrawnKind::Symbol, 128, 128, "Eye", 0xA45FD6},
        {"find_target_mode_", DrawnKind::Symbol, 128, 128, "Eye", 0x8C9BB0},
        {"m101.", DrawnKind::Symbol, 128, 128, "Harpoon", 0xD8484A},
        {"m102.", DrawnKind::Symbol, 128, 128, "Coil", 0x4AA8F0},
        {"m103.", DrawnKind::Symbol, 128, 128, "Flame", 0xE0803A},
        {"m104.", DrawnKind::Symbol, 128, 128, "Ring", 0xF2C84B},
        {"m105.", DrawnKind::Symbol, 128, 128, "Crystal", 0x6FCB74},
        {"m106.", DrawnKind::Symbol, 128, 128, "Staff", 0xD8484A},
        {"m107.", DrawnKind::Symbol, 128, 128, "Dagger", 0x6C8BE0},
        {"portrait_pic_", DrawnKind::Head, 160, 160},
        {"portrait_frame_", DrawnKind::Nothing, 160, 160},
        {"Fishery/Artifacts/StormHammer", DrawnKind::Symbol, 192, 192, "Hammer", 0x4AA8F0},
        {"Fishery/Artifacts/PoisonBomb", DrawnKind::Symbol, 192, 192, "Potion", 0x7FBF4D},
        {"Fishery/Artifacts/RoundShield", DrawnKind::Symbol, 192, 192, "Shield", 0xF2C84B},
        {"Fishery/Artifacts/FlyingArmour", DrawnKind::Symbol, 192, 192, "Coat", 0x8A6BC0},
        {"Fishery/Artifacts/SeaTrident", DrawnKind::Symbol, 192, 192, "Spear", 0xD8484A},
        {"Fishery/Artifacts/NightDarts", DrawnKind::Symbol, 192, 192, "Dagger", 0xC0563A},
        {"Fishery/Fish/Sardine", DrawnKind::Portrait, 64, 64, "Fish Long", 0xF2B530},
        {"Fishery/Fish/Clown", DrawnKind::Portrait, 256, 256, "Fish Stripes", 0xF0702A},
        {"Fishery/Fish/Herring", DrawnKind::Portrait, 256, 256, "Fish Long", 0x5A9AC8},
        {"Fishery/Fish/Turtle", DrawnKind::Portrait, 256, 256, "Turtle", 0x4F9A6A},
        {"Fishery/Fish/Shark", DrawnKind::Portrait, 512, 512, "Fish Shark", 0x5F7488},
        {"Fishery/Fish/Eel", DrawnKind::Portrait, 256, 256, "Fish Long Stripes", 0xE3B341},
        {"Fishery/Fish/LavaFish", DrawnKind::Portrait, 256, 256, "Fish Angry", 0xD8484A},
        {"Fishery/Fish/Barracuda", DrawnKind::Portrait, 256, 256, "Fish Long Angry", 0x8C9BB0},
        {"Fishery/Fish/Grouper", DrawnKind::Portrait, 512, 512, "Fish Angry", 0x6C4BB0},
        {"Fishery/Fish/Piranha", DrawnKind::Portrait, 64, 64, "Fish Angry", 0xC23B3B},
        {"Fishery/Fish/Jellyfish", DrawnKind::Portrait, 256, 256, "Ghost", 0xD77BF0},
        {"Fishery/Fish/", DrawnKind::Portrait, 256, 256, "Fish", 0xD65FA6},
        {"Fishery/Bosses/Batfish", DrawnKind::Portrait, 512, 512, "Fish Angry", 0x3A4A8A},
        {"Fishery/Bosses/DjOctopus", DrawnKind::Portrait, 512, 512, "Blob", 0xA45FD6},
        {"Fishery/Bosses/LavaBehemoth", DrawnKind::Portrait, 512, 512, "Golem", 0xC0461A},
        {"Fishery/Bosses/LobsterMan", DrawnKind::Portrait, 512, 512, "Crab", 0xD8484A},
        {"Fishery/Bosses/MachineSubmarine", DrawnKind::Portrait, 512, 512, "Fish Shark", 0xE3B341},
        {"Fishery/Bosses/RiverMonster", DrawnKind::Portrait, 512, 512, "Frog", 0x4FAE55},
        {"Fishery/Bosses/SquidShark", DrawnKind::Portrait, 512, 512, "Fish Shark", 0xC2508A},
        {"Fishery/Bosses/BombWhale", DrawnKind::Portrait, 512, 512, "Fish", 0x39425C},
        {"Fishery/Bosses/PolarMecha", DrawnKind::Portrait, 512, 512, "Golem", 0xC3D6DE},
        {"Fishery/Bosses/GhostShip", DrawnKind::Portrait, 512, 512, "Ghost", 0x9CC4B8},
        {"Fishery/Water", DrawnKind::Ground, 1920, 1080, "Stones Reeds", 0x2F6F8A},
        {"CharacterPic/1_tb_yhm", DrawnKind::Symbol, 160, 160, "Helmet", 0x5A6480},  // nobody
        {"CharacterPic/Rock", DrawnKind::Symbol, 128, 128, "Stone", 0x7C8794},
        {"CharacterPic/avatar", DrawnKind::Head, 160, 160},
        {"CharacterPic/Title", DrawnKind::Nothing, 300, 72},  // a ribbon behind words
        {"CharacterPic/Level_", DrawnKind::Scenery, 512, 512},
        {"CharacterPic/", DrawnKind::Portrait, 512, 768},
        {"PicBackGround/Hurt", DrawnKind::Symbol, 256, 256, "Edges", 0xE03020},
        {"PicBackGround/Rarity_3", DrawnKind::Symbol, 128, 128, "Gem", 0x4A9BE8},
        {"PicBackGround/Rarity_4", DrawnKind::Symbol, 128, 128, "Gem", 0xA45FD6},
        {"PicBackGround/Rarity_6", DrawnKind::Symbol, 128, 128, "Gem", 0xF2B530},
        {"PicBackGround/Rarity_7", DrawnKind::Symbol, 128, 128, "Gem", 0xE5564B},
        {"PicBackGround/", DrawnKind::Scenery, 1920, 1080},
        {"Assets/AddressData/VK_Textures/UI/LockUIForm/", DrawnKind::Emblem, 128, 128},
        {"MapTexture/TrialMapTile/haiyang", DrawnKind::Ground, 128, 128, "Waves"},
        {"MapTexture/TrialMapTile/", DrawnKind::Ground, 512, 512},
        {"MapTexture/GrassLand1", DrawnKind::Ground, 1920, 1080, "Tufts Reeds Puddles", 0x62805A},  // the marsh
        {"MapTexture/GrassLand", DrawnKind::Ground, 1920, 1080, "Tufts Flowers Stones Bushes", 0x77984E},
        {"MapTexture/meadow", DrawnKind::Ground, 1920, 1080, "Tufts Flowers Stones Bushes", 0x77984E},
        {"MapTexture/Huangtu", DrawnKind::Ground, 1920, 1080, "Tufts Stones Leaves Bushes", 0xA98F5C},
        {"MapTexture/IceSheet", DrawnKind::Ground, 1920, 1080, "Ice Stones", 0xC3D6DE},
        {"MapTexture/Volcano", DrawnKind::Ground, 1920, 1080, "Lava Stones Leaves", 0x6A5850},
        {"MapTexture/HallofValor", DrawnKind::Ground, 1920, 1080, "Slabs Moss Leaves", 0x9A9584},
        {"MapTexture/Naiheqiao", DrawnKind::Ground, 1920, 1080, "Bridge Slabs Leaves", 0x9A9584},
        {"MapTexture/Huangquanlu", DrawnKind::Ground, 1920, 1080, "Cracks Stones Reeds", 0x8A7F9A},
        {"MapTexture/Rainbow", DrawnKind::Ground, 1920, 1080, "Tufts Poppies Flowers Stones", 0x7FA06A},
        {"MapTexture/", DrawnKind::Ground, 1920, 1080},
        {"Assets/AddressData/VK_Effect/blank", DrawnKind::Nothing, 128, 128},
        {"Assets/AddressData/VK_Effect/Body_", DrawnKind::Portrait, 1024, 640},  // 8 by 5 frames
        {"Assets/AddressData/VK_Effect/Shadow", DrawnKind::Shadow, 128, 128},
        {"Assets/AddressData/VK_Effect/Item_Npc", DrawnKind::Portrait, 256, 256},
        {"Assets/AddressData/VK_Effect/DeadTree", DrawnKind::Symbol, 256, 256, "BareTree", 0x7A6654},
        {"Assets/AddressData/VK_Effect/Mosaic", DrawnKind::Ground, 640, 360, "Mosaic"},
        {"Assets/AddressData/VK_Effect/Milestone", DrawnKind::Symbol, 128, 128, "Milestone", 0xA9A89C},
        {"Assets/AddressData/VK_Effect/FieldBorder", DrawnKind::Symbol, 128, 128, "Milestone", 0xA9A89C},
        {"Assets/AddressData/VK_Effect/HeroRing", DrawnKind::Symbol, 256, 256, "Ground", 0xFFD84A},
        {"Assets/AddressData/VK_Effect/Sign_Arrival", DrawnKind::Symbol, 256, 256, "Warning", 0xFF3A20},
        {"Assets/AddressData/VK_Effect/DangerMark", DrawnKind::Symbol, 512, 512, "Warning", 0xFF3A20},
        {"Assets/AddressData/VK_Effect/UnlockRadius", DrawnKind::Symbol, 512, 512, "Circle", 0xFFF3C8},
        {"Assets/AddressData/VK_Effect/Sign_", DrawnKind::Emblem, 64, 64},
        {"Assets/AddressData/VK_Effect/Item_", DrawnKind::Icon, 64, 64},
        {"Assets/AddressData/VK_Effect/Digits_1", DrawnKind::Symbol, 48, 480, "Digit", 0xFFFFFF},  // damage
        {"Assets/AddressData/VK_Effect/Digits_2", DrawnKind::Symbol, 48, 480, "Digit", 0xFFB42E},  // a strike
        {"Assets/AddressData/VK_Effect/Digits_3", DrawnKind::Symbol, 48, 480, "Digit", 0x8BE05A},  // healing
        {"Assets/AddressData/VK_Effect/Anim_", DrawnKind::Effect, 512, 512},                       // 4 by 4 frames
        {"Assets/AddressData/VK_Effect/", DrawnKind::Effect, 128, 128},
    };
    // Has to come last, because these prefixes also fit names from the tables: put in front,
    // ItemIcon/ would stand before ItemIcon/Item_1. and the rest of that folder. The rows are
    // copied, as the array is constant and ends with this function.
    styles.insert(styles.end(), std::begin(others), std::end(others));
    return styles;
}

// Builds the list anew and hands it over in one piece, so Picture gets the rows of the tables and
// the general prefixes together. Calling PictureStyles alone just returns the list and doesn't
// pass it to Picture.
void Bootstrap::SetPictureStyles() {
    Picture::SetStyles(PictureStyles());
}
