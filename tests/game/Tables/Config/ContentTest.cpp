// The tables that the game comes with.
#include <set>

#include "engine/Assets/Assets.h"
#include "engine/Core/Format.h"
#include "engine/Core/Json.h"
#include "engine/Core/Numbers.h"
#include "game/Account/Data/ExtraAttribute.h"
#include "game/Startup/PictureStyles.h"
#include "game/Tables/Config/ArenaIds.h"
#include "game/Tables/Config/Battle/LuckConfig.h"
#include "game/Tables/Config/Battle/WaveConfig.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Economy/PassConfig.h"
#include "game/Tables/Config/Economy/RechargeConfig.h"
#include "game/Tables/Config/Economy/ShopConfig.h"
#include "game/Tables/Config/Growth/AttributeConfig.h"
#include "game/Tables/Config/Growth/EquipmentConfig.h"
#include "game/Tables/Config/Growth/PotentialConfig.h"
#include "game/Tables/Config/Growth/StarTaskConfig.h"
#include "game/Tables/Config/Growth/TalentConfig.h"
#include "game/Tables/Config/IslandIds.h"
#include "game/Tables/Config/Maps/BossChallengeConfig.h"
#include "game/Tables/Config/Maps/MapConfig.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Config/Maps/MapIds.h"
#include "game/Tables/Config/ShopIds.h"
#include "game/Tables/Config/Tasks/ActivityConfig.h"
#include "game/Tables/Config/Tasks/TaskConfig.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Config/Texts/TextConfig.h"
#include "game/Tables/Config/Units/MonsterConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Skills/Definitions/MeleeSkills.h"
#include "game/Tables/Skills/Definitions/ShotSkills.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"
#include "game/World/Effects/EffectPoolManager.h"
#include "server/Tasks.h"
#include "tests/LogLines.h"

using Engine::Type;
using Engine::TypeKind;

namespace {

// What refers to what. A field may lie in parts of a row: "levelMonsterConfigurations.monsterId". The keys of a map
// refer to rows; "=" after the field means its values. Texts are numbers of which "[0]" is the first, "[1]" the second.
// "text" is a key of the text table; a folder of pictures has one of that name, and so has one of several folders with
// "|" between them; "UIItem" has a template.
//
// Items, units and everything else that an id names by its range are "goods" where a row only shows them. Otherwise the
// word tells what becomes of them: players get them "once" or "again" and again, and pay them as a "price", again and
// again, or for a "step" that they take once; "points" only have to be reached.
constexpr const char* References = R"(
AchieveDataConfig            Award once, des text, taskid[0] TaskDataConfig, icon ItemIcon
ActivityLimitTimeDataConfig  soldier SoldierDataConfig, tasksoldierid SoldierDataConfig, des text, reward again, taskid[0] TaskDataConfig, lockId LockDataConfig
ActivityWindDataConfig       taskid TaskDataConfig, reward again
AdvertisementDataConfig      advertisementID ItemDataConfig, shopconfigID ShopDataConfig, SpecialShopConfig SpecialShopDataConfig
ArenaMapDataConfig           Name text, music AudioDataConfig
AttributeDataConfig          Name text
AttributeFormationDataConfig item step, attributeR AttributeDataConfig, attributeSSR_all AttributeDataConfig
AuctionDataConfig            item[1] again, coin price
AwardArenaDataConfig         afkrewards again, weekaward again
BagDataConfig                item step
BattleEffectDataConfig       Name text, des text, monster_id VarnokBatchDataConfig, icon SkillIcon
BigmapDataConfig             Name text, chapter text, bigchapter text, box1 once, box2 once, box3 once, box4 once, picture PicBackGround, chapterPic PicBackGround
BondArenaDataConfig          Name text, des text, attribute.Id AttributeDataConfig, icon ItemIcon
BossBuffDataConfig           Name text, des text, addskill SkillDataConfig, attribute.Id AttributeDataConfig, icon SkillIcon
BossChallengeDataConfig      Name text, levelText text, lineupDescription text, bossid MonsterDataConfig, reward[2] once, recommend goods, mapid CollectMapDataConfig, buff1id BossBuffDataConfig, buff2id BossBuffDataConfig, buff3id BossBuffDataConfig, background PicBackGround, resource PicBackGround
ChallengeBatchDataConfig     challengeDes text, levelMonsterConfigurations.monsterId MonsterDataConfig, levelBossConfigurations.monsterId MonsterDataConfig, challengeImg CharacterPic
CollectLevelDataConfig       Name text, item goods, reward[0] goods
CollectMapDataConfig         Name text, id MapCollectDataConfig, bossId MonsterDataConfig, music AudioDataConfig, reward goods, levelMonsterConfigurations.monsterId MonsterDataConfig, levelBossConfigurations.monsterId MonsterDataConfig, levelItemConfigurations.ItemInGameId ItemInGameDataConfig, cameraConfigurations.bossId MonsterDataConfig, cameraConfigurations.sound AudioDataConfig, cameraConfigurations.comingSoundBGM AudioDataConfig, icon CharacterPic, resource PicBackGround, LevelNodeConfigurations.bossIcon CharacterPic
DailyTaskDataConfig          des text, reward again, taskid[0] TaskDataConfig, lockId LockDataConfig
EightSignDataConfig          item once
EquipmentDataConfig          Name text, des text, id ItemInGameDataConfig, param EquipmentEntryDataConfig, price again, icon ItemIcon
EquipmentEffectDataConfig    Name text, des text, name text
EquipmentEntryDataConfig     des text, att_pool EquipmentEffectDataConfig
EquipmentMythDataConfig      spend price, spendMl price, spendXc price, spendYy price, baseatt.Id AttributeDataConfig
ErrorDataConfig              text text
ExcWeaponsDataConfig         Name text, des1 text, des2 text, itemid ItemDataConfig, icon ItemIcon
FourteenTaskDataConfig       des text, reward once, taskid[0] TaskDataConfig, lockId LockDataConfig
FrameDataConfig              Name text, des text, icon CharacterPic
FundDataConfig               Condition levels, itemfree once, itempay once
GuideMonsterDataConfig       levelMonsterConfigurations.monsterId MonsterDataConfig, levelItemConfiguration.ItemInGameId ItemInGameDataConfig
HeadDataConfig               Name text, des text, icon CharacterPic
HeroDataConfig               Name text, des text, heroCharacteristic text, effectId EffectsDataConfig, shadowID EffectsDataConfig, summonHeadEffectId EffectsDataConfig, summonFeetEffectId EffectsDataConfig, skill SkillDataConfig, startSumNumPlus SoldierDataConfig, start_pool LuckDataConfig, elites_pool LuckDataConfig, standbyVoice AudioDataConfig, MVPVoice AudioDataConfig, guardVoice AudioDataConfig, freeVoice AudioDataConfig, garrisonVoice AudioDataConfig, attributeAdd.Id AttributeDataConfig, picture CharacterPic, headIcon CharacterPic, picture_Q CharacterPic
InventedTeamDataConfig       Name text, text text, members InventedPlayerDataConfig
ItemDataConfig               Name text, des text, sourceText text, sourceLevelID MapDesDataConfig, lockId LockDataConfig, itemInGamingID ItemInGameDataConfig, price goods, icon ItemIcon
ItemInGameDataConfig         Name text, subtitlesText text, effectId EffectsDataConfig, unLockedEffect EffectsDataConfig, unlockRadiusEffectID EffectsDataConfig, sound AudioDataConfig, getSkill HeroDataConfig, getSkill= SkillDataConfig, skillId SkillDataConfig, challengeInfos[0] ChallengeBatchDataConfig, randomItemDrop[0] ItemInGameDataConfig, icon ItemIcon
LockDataConfig               Name text, lockText text, icon Assets/AddressData/VK_Textures/UI/LockUIForm
LuckDataConfig               Name text, des text, skillId SkillDataConfig, soldierId SoldierDataConfig, attribute.Id AttributeDataConfig, icon ItemIcon
MainLevelDataConfig          attributetext text, item step, attribute_all.Id AttributeDataConfig
MapCollectDataConfig         Name text, bossId MonsterDataConfig, reward once, rewardRound again, num goods, stepreward once, steprewardnew once, rankReward once, startBattleLuckList LuckDataConfig, icon CharacterPic, resource PicBackGround
MapDataConfig                Name text, keyWord text, id MapDesDataConfig, chapter_id BigmapDataConfig, bossId MonsterDataConfig, music AudioDataConfig, reward goods, staticElementConfigurations.effectID EffectsDataConfig, levelMonsterConfigurations.monsterId MonsterDataConfig, levelMonsterConfigurations.bornParameter.id MonsterDataConfig, levelMonsterConfigurations.monsterDrop ItemInGameDataConfig, levelBossConfigurations.monsterId MonsterDataConfig, levelBossConfigurations.bornParameter.id MonsterDataConfig, levelBossConfigurations.monsterDrop ItemInGameDataConfig, levelItemConfigurations.ItemInGameId ItemInGameDataConfig, cameraConfigurations.bossId MonsterDataConfig, cameraConfigurations.sound AudioDataConfig, cameraConfigurations.comingSoundBGM AudioDataConfig, icon CharacterPic, resource PicBackGround, LevelNodeConfigurations.bossIcon CharacterPic
MapDesDataConfig             Name text, keyWord text, mapRule text, rewardText text, big_id BigmapDataConfig, bossId MonsterDataConfig, reward once, rewardshow goods, rewardRound again, rewardfakeRound goods, rewardParam1 SkillDataConfig, rewardParam2 SkillDataConfig, rewardParam3 once, rewardSoldier goods, weightUpSoldier SoldierDataConfig, weightUpSkill SkillDataConfig, beginStoryID stories, winStoryID stories, onTimeStoryList= stories, onSummonSoldierStory SoldierDataConfig, startBattleLuckList LuckDataConfig, skillToHero SkillDataConfig, num goods, icon CharacterPic, resource PicBackGround, rewardIcon CharacterPic|ItemIcon
MapVarnokDataConfig          Name text, mapRule text, mapID VarnokMapDataConfig, resource PicBackGround
MonsterDataConfig            Name text, des text, guardTalkKey text, effectId EffectsDataConfig, partBodyID EffectsDataConfig, shadowID EffectsDataConfig, underAttackEffectId EffectsDataConfig, dieEffectId EffectsDataConfig, dieSound AudioDataConfig, bossComingSound AudioDataConfig, skill SkillDataConfig, summonSkill SkillDataConfig, headIconStr CharacterPic, picture_Q CharacterPic, bossImage CharacterPic, boosImageStr CharacterPic
MonthTaskDataConfig          des text, taskid TaskDataConfig, progress again, next MonthTaskDataConfig, lockId LockDataConfig
EmailDataConfig              title text, content text, addresser text
NoticeDataConfig             content text
PackageDataConfig            Name text, soldier SoldierDataConfig, itemId again, icon ItemIcon, IconMain ItemIcon
PassDataConfig               juniorItem again, seniorItem again, levelExp price, season PassSeasonDataConfig
PassSeasonDataConfig         showItem goods, showCharacter HeroDataConfig, showTitle TitleDataConfig, showFrame FrameDataConfig
PoolDataConfig               Name text, picture goods, price1 price, price10 price, award again, showSR SoldierDataConfig, poolTitle ItemIcon, page PicBackGround, resource PicBackGround
PoolGroupDataConfig          poolid PoolDataConfig, item[0] again
PotentialDataConfig          soldierid goods, hero_type TalentNewDataConfig, potentialid PotentialSetDataConfig
PotentialGroupDataConfig     Name text, des text, skillid SkillDataConfig, attribute.Id AttributeDataConfig, icon ItemIcon
PotentialSetDataConfig       group PotentialGroupDataConfig
RankArenaDataConfig          Name text, firstaward once, icon ItemIcon
RankBossRewardDataConfig     bossid MonsterDataConfig, reward again
RankRewardActivityDataConfig reward again
RankVarnokDataConfig         Name text, rewardFirst again, rewardFinal again, rewardWeek again, icon ItemIcon
RechargeAllDataConfig        title text, money MoneyDataConfig, moneydiscount MoneyDataConfig, showItem goods, reward again, param price, icon ItemIcon
RechargeCardDataConfig       Name text, discountText text, effectText text, money MoneyDataConfig, orignMoney MoneyDataConfig, giftItem again, lastItem again
RechargeDataConfig           money MoneyDataConfig, reward again, first once, rechargeallID RechargeAllDataConfig, picture ItemIcon
RechargeFirstDataConfig      item points, reward once
RechargeSignDataConfig       reward again
RelicEquipmentDataConfig     Name text, param EquipmentEntryDataConfig, normalEntry EquipmentEffectDataConfig, commonEntry EquipmentEffectDataConfig, spEntry EquipmentEffectDataConfig, icon ItemIcon
ShopDataConfig               num again, price price, poolId PoolDataConfig
SignRewardDataConfig         type SoldierDataConfig, reward again
SkillDataConfig              Name text, des text, effectId EffectsDataConfig, sound AudioDataConfig, nextLevelID SkillDataConfig, levelup_des text, talkText text, nameText text, talkPic CharacterPic, skillIcon SkillIcon
SoldierDataConfig            Name text, des text, featureText text, summonText text, fragment again, skill[0] SkillDataConfig, effectId EffectsDataConfig, shadowID EffectsDataConfig, dieEffectId EffectsDataConfig, underAttackEffectId EffectsDataConfig, summonFeetEffectId EffectsDataConfig, battleSkill SkillDataConfig, summonSkill SkillDataConfig, removeSkill SkillDataConfig, enhancementList SoldierEnhancementDataConfig, sound AudioDataConfig, standbyVoice AudioDataConfig, MVPVoice AudioDataConfig, TrialCost[0] price, picture CharacterPic, headIconStr CharacterPic, picture_Q CharacterPic, bustStr CharacterPic, spriteQShow CharacterPic, SSRspriteShow CharacterPic, backgroundPic PicBackGround
SoldierEnhancementDataConfig nameDes text, des text, soldierId SoldierDataConfig, skillId SkillDataConfig, luck LuckDataConfig, attribute.Id AttributeDataConfig, IconStr ItemIcon
SoulSealDataConfig           item price, attribute.Id AttributeDataConfig, attribute_all.Id AttributeDataConfig
SpecialShopDataConfig        num once, price step
SpineDataConfig              masterId goods, spineName CharacterPic, picName CharacterPic, picNameQ CharacterPic, picSamllName CharacterPic, backgroundPic PicBackGround
StarDataConfig               soldier SoldierDataConfig, des text, skilldes text, item price, summonSkill SkillDataConfig, battleSkill SkillDataConfig, attribute_all.Id AttributeDataConfig
StarTaskDataConfig           des text, soldierid SoldierDataConfig, taskid TaskDataConfig, itemid once
StoryDataConfig              text text, characterName text, soundid AudioDataConfig, background PicBackGround, character[0] CharacterPic
TalentDataConfig             des text, item goods, icon ItemIcon
TalentLineDataConfig         frontId TalentNewDataConfig, frontId= TalentNewDataConfig
TalentNewDataConfig          Name text, des text, item step, frontId TalentNewDataConfig, icon ItemIcon
TaskAwardDataConfig          award again, awardfinish again, expired again, picture CharacterPic
TaskDataConfig               des text
TaskTeamDataConfig           award again, taskid[0] TaskDataConfig, lockId LockDataConfig
TitleDataConfig              Name text, des text, icon CharacterPic, itemIcon ItemIcon
TrailCellDataConfig          Name text, desText text, desInfo text, picName UIItem
TrialBattleMapDataConfig     Name text, music AudioDataConfig
TrialCampDataConfig          buffs BossBuffDataConfig
TrialMapDataConfig           cellID TrailCellDataConfig, nearCampID TrialMapDataConfig, enemyAward[0] again, progressPoint[0] again
TrialProgressAwardDataConfig rank TrialSegmentDataConfig, taskid[0] points, award again
TrialRankAwardDataConfig     rank TrialSegmentDataConfig, award again
TrialSegmentDataConfig       level TrialEnemyLevelDataConfig
VarnokBatchDataConfig        levelMonsterConfigurations.monsterId MonsterDataConfig, levelBossConfigurations.monsterId MonsterDataConfig, levelItemConfigurations.ItemInGameId ItemInGameDataConfig, cameraConfigurations.bossId MonsterDataConfig, LevelNodeConfigurations.bossIcon CharacterPic
VarnokMapDataConfig          Name text, id VarnokMapDesDataConfig, bossId MonsterDataConfig, levelItemConfigurations.ItemInGameId ItemInGameDataConfig
VarnokMapDesDataConfig       Name text, mapRule text, bossId MonsterDataConfig, startBattleLuckList LuckDataConfig, resource PicBackGround
WishEffectDataConfig         EffectText text
)";

// Rows of a table by id, and the groups under which some tables are asked.
bool Exists(const std::string& table, int32_t id) {
    // Kept for the whole process, so a table is walked once, however many values refer to it.
    // "stories" has an entry of its own beside "StoryDataConfig", though both come from the same
    // rows.
    static std::map<std::string, std::set<int32_t>> ids;
    auto [known, isNew] = ids.try_emplace(table);
    if (isNew) {
        const DataConfigInterface* rows = DataConfig::Find(table == "stories" ? "StoryDataConfig" : table);
        EXPECT_TRUE(rows) << table;
        if (!rows) return true;
        // A story is made of several rows that share a storyId. References to "stories" mean that
        // number, not the id of a single row.
        const Engine::Field* group = table == "stories" ? rows->RowFields().Find("storyId") : nullptr;
        // The cast to void finds the start of the whole row. The row is known here only by its
        // base class, which needn't lie at the same address, while the fields are found from the
        // start of the derived one.
        for (const SerializationConfigBase* row : rows->GetValue())
            known->second.insert(group ? *static_cast<const int32_t*>(group->In(dynamic_cast<const void*>(row)))
                                       : row->id);
    }
    return known->second.contains(id);
}

// A test that asks for a row that isn't there ends with these words.
template <class Config>
const Config& RowOf(int32_t id) {
    // An exception is used because a function that returns a reference can't leave through an
    // ASSERT. The test framework reports it as a failure of the running test, with the table and
    // the id.
    const auto* row = DataConfig::GetConfig<Config>(id);
    if (!row) throw std::runtime_error(Engine::Format("{0} has no row {1}", Engine::ShortName(typeid(Config)), id));
    return *row;
}

// Words that take the place of a table name where the range of the id decides the table. They also
// tell AllGoodsHaveASourceAndAUse how the goods are given or asked for.
bool IsGoods(std::string_view target) {
    constexpr std::string_view words[] = {"goods", "once", "again", "price", "step", "points"};
    return std::ranges::count(words, target) > 0;
}

// In a file, or drawn in a style that is more than that of its folder.
bool HasPicture(const std::string& folders, const std::string& name) {
    static const auto styles = Bootstrap::PictureStyles();
    // One folder is enough. For "CharacterPic|ItemIcon" a picture in either of them meets the
    // reference.
    return std::ranges::any_of(Engine::Split(folders, "|"), [&](std::string_view folder) {
        const std::string address = std::string(folder) + "/" + name + ".png";
        // Takes the first style whose prefix fits the address, so the order of the styles counts
        // where several would fit.
        const auto style =
            std::ranges::find_if(styles, [&](const auto& one) { return address.starts_with(one.Prefix); });
        // A prefix that ends with a slash covers a whole folder and says nothing about this one
        // picture, so then a file has to exist. Under any other prefix the picture is drawn and no
        // file is looked for.
        return (style != styles.end() && !style->Prefix.ends_with('/')) || Engine::Picture::Load(address)->HasFile();
    });
}

bool ArePictures(const std::string& target) {
    // Folders start with a capital letter and tables end with "DataConfig", while words such as
    // "text" or "levels" are in small letters. "UIItem" looks like a folder as well, so IsMet has
    // to handle it before it asks here. The cast is needed because isupper isn't defined for
    // negative characters.
    return !target.ends_with("DataConfig") && isupper(static_cast<unsigned char>(target[0]));
}

// Goes from the special words to the general case, and the order matters: "UIItem" would pass for
// a folder of pictures, and "levels" for the name of a table. An empty text refers to nothing and
// is fine.
bool IsMet(const std::string& target, const std::string& value) {
    if (target == "text") return value.empty() || DataConfig::Get<TextDataConfig>().Find(std::string_view(value));
    if (target == "UIItem") return value.empty() || Engine::Content::Find("UIItem/" + value + ".xml");
    if (ArePictures(target)) return value.empty() || HasPicture(target, value);
    // From here on a value is an id. 0 and negative numbers stand for no reference and are
    // accepted for each remaining target.
    const int32_t id = Engine::ParseOr0<int32_t>(value);
    if (id <= 0) return true;
    // The range of the id picks the table. One in the Collect range must be in
    // MapCollectDataConfig, one in the Boss range is refused outright, and the rest must be in
    // MapDesDataConfig.
    if (target == "levels")
        return MapIds::Collect.Has(id) ? Exists("MapCollectDataConfig", id)
                                       : !MapIds::Boss.Has(id) && Exists("MapDesDataConfig", id);
    if (!IsGoods(target)) return Exists(target, id);
    // The kind of goods follows from the id alone. Equipment has no kind of its own here, so eNone
    // leads to its table.
    switch (ItemConfig::GetItemType(id)) {
        case EItemType::eItem: return Exists("ItemDataConfig", id);
        case EItemType::eHero: return Exists("HeroDataConfig", id);
        case EItemType::eSolider: return Exists("SoldierDataConfig", id);
        case EItemType::eHead: return Exists("HeadDataConfig", id);
        case EItemType::eFrame: return Exists("FrameDataConfig", id);
        case EItemType::eTitle: return Exists("TitleDataConfig", id);
        case EItemType::eRelic: return Exists("RelicEquipmentDataConfig", id);
        case EItemType::eNone: return Exists("EquipmentDataConfig", id);
    }
    // Reached by a kind without a case above. It counts as a broken reference, so a new kind of
    // goods needs a case here before tables may name it.
    return false;
}

// Declared ahead because the two functions call each other: CollectField takes one name off the
// path and finds the field, Collect walks into its value and hands records back to CollectField.
void CollectField(const Engine::FieldTable& fields, const void* owner, std::string_view path,
                  std::vector<std::string>& values);

// All values under a path, as texts.
void Collect(const Type& type, const void* data, std::string_view path, std::vector<std::string>& values) {
    // Each element is walked with the same path, so the references don't mention lists.
    // "levelMonsterConfigurations.monsterId" thus gives the monster of each group in the row.
    if (type.Kind == TypeKind::List) {
        for (size_t i = 0; i < type.List->Count(data); ++i)
            Collect(type.Element(), type.List->At(const_cast<void*>(data), i), path, values);
    } else if (type.Kind == TypeKind::Map) {
        // Each takes a plain function and an untyped pointer. A lambda with captures wouldn't fit,
        // so what it needs travels through this struct, which lives on the stack until Each
        // returns.
        struct State {
            const Type& Map;
            // With "=" as the rest of the path the values of the map are collected, otherwise its
            // keys. Two walks over the same map, one of each sort, can therefore be matched by
            // position.
            bool OfValues;
            std::vector<std::string>& To;
        } state{type, path == "=", values};
        type.Map->Each(data, &state, [](void* to, const void* key, const void* value) {
            auto& [map, ofValues, texts] = *static_cast<State*>(to);
            texts.push_back(ofValues ? map.Element().Text(value) : map.Key().Text(key));
        });
    } else if (type.Kind == TypeKind::Record) {
        CollectField(type.Fields(), data, path, values);
    } else if (type.Kind == TypeKind::Enumeration) {
        // Written as a number and not by name, so that IsMet can look it up as an id.
        values.push_back(std::to_string(type.GetInteger(data)));
    } else if (path == "Id") {
        // A bonus; its attribute comes first, or second after a slot.
        const auto parts = DataConfig::StringArray(type.Text(data));
        // With the four parts 2, 17, 5 and 1 the attribute is 17, and with the three parts 17, 5
        // and 1 it is 17 too.
        values.push_back(parts[parts.size() == 4 ? 1 : 0]);
    } else if (path.starts_with('[')) {
        const auto parts = DataConfig::StringArray(type.Text(data));
        // Reads a single digit, so "[0]" to "[9]" can be asked for. For "[1]", the character '1'
        // minus '0' gives index 1.
        const auto index = static_cast<size_t>(path[1] - '0');
        // A text with too few parts adds an empty value, which counts as no reference. Each text
        // thus still gives exactly one value.
        values.push_back(index < parts.size() ? parts[index] : "");
    } else {
        // Lists within a text.
        for (const std::string& part : DataConfig::ParseStringList(type.Text(data))) values.push_back(part);
    }
}

void CollectField(const Engine::FieldTable& fields, const void* owner, std::string_view path,
                  std::vector<std::string>& values) {
    // Cuts at the first '.', '=' or '['. "getSkill=" gives the name "getSkill" and leaves "=",
    // "taskid[0]" leaves "[0]", and a path with none of them is a name as a whole.
    const std::string_view name = path.substr(0, path.find_first_of(".=["));
    const Engine::Field* field = fields.Find(name);
    // An ASSERT can only leave a function that returns nothing. That is why the values are
    // collected through a parameter instead of being returned.
    ASSERT_TRUE(field) << name;
    path.remove_prefix(name.size());
    // Only the dot goes. Collect still needs a leading "=" or "[" to know what to take from the
    // value.
    if (path.starts_with('.')) path.remove_prefix(1);
    Collect(field->ValueType(), field->In(owner), path, values);
}

// Calls with each column that refers to something: its table, its path, and to what.
template <class F>
void EachReference(F&& call) {
    for (const std::string_view line : Engine::Split(References, "\n")) {
        const std::string table(line.substr(0, line.find(' ')));
        // The raw text starts and ends with a line break, which gives lines without a table.
        if (table.empty()) continue;
        const DataConfigInterface* rows = DataConfig::Find(table);
        // A wrong table name ends the whole walk here, so the lines after it aren't checked until
        // the name is right.
        ASSERT_TRUE(rows) << table;
        for (const std::string_view reference : Engine::Split(line.substr(table.size()), ",")) {
            const std::string_view trimmed = Engine::Trim(reference);
            // The first space parts the path from its target: " taskid[0] TaskDataConfig" is
            // trimmed and becomes "taskid[0]" and "TaskDataConfig". A reference without a space
            // would make the substr below throw.
            const std::string_view path = trimmed.substr(0, trimmed.find(' '));
            call(table, *rows, path, std::string(trimmed.substr(path.size() + 1)));
        }
    }
}

// Reads one column of one row. The cast to void gives the start of the whole row, from which its
// table of fields reckons.
std::vector<std::string> ValuesOf(const DataConfigInterface& rows, const SerializationConfigBase* row,
                                  std::string_view path) {
    std::vector<std::string> values;
    CollectField(rows.RowFields(), dynamic_cast<const void*>(row), path, values);
    return values;
}

// Calls with the path of each column that holds pictures, as its name tells.
template <class F>
void EachPictureColumn(const Engine::FieldTable& fields, const std::string& path, F&& call) {
    // Parts of names, matched anywhere and with their case. "mage" finds both "image" and "Image",
    // so the first letter is left out on purpose of matching either.
    constexpr std::string_view words[] = {"icon", "Icon", "pic", "Pic", "mage", "Img", "sprite", "resource"};
    for (const Engine::Field& field : fields.All()) {
        const Type* type = &field.ValueType();
        while (type->Kind == TypeKind::List) type = &type->Element();
        // Builds the path in the form that References uses, such as
        // "cameraConfigurations.bossIcon". Lists leave no trace in it, just as in Collect, or the
        // lookup among the known columns would miss.
        const std::string name = path + std::string(field.Name);
        // Goes into records as well, also those inside lists, and carries the path so far with a
        // dot behind it.
        if (type->Kind == TypeKind::Record) EachPictureColumn(type->Fields(), name + ".", call);
        // Only texts can name a picture. A number or a map with such a name is passed over.
        if (type->Kind == TypeKind::Text
            && std::ranges::any_of(words, [&](auto word) { return field.Name.find(word) != field.Name.npos; }))
            call(name);
    }
}

// Parameters that name goods, the place of these in "1:2:3,4:5:6", and what becomes of them, as above.
constexpr struct {
    // The id of a row in the table of parameters. It may appear twice: 271 pays with its second
    // number and gives its fourth.
    int32_t Row;
    // Counts from 0 and holds for each group between commas. Place 1 in "1:2:3,4:5:6" names 2 and
    // 5.
    size_t Place;
    // One of the words for goods in References, and it goes to the same bookkeeping as those.
    const char* Word;
} Parameters[] = {
    {60, 0, "price"},  {108, 0, "price"}, {110, 0, "price"}, {111, 1, "price"}, {115, 3, "again"}, {149, 0, "again"},
    {152, 0, "price"}, {159, 2, "again"}, {172, 0, "price"}, {231, 0, "price"}, {236, 1, "again"}, {238, 0, "price"},
    {247, 0, "price"}, {248, 0, "price"}, {249, 0, "price"}, {270, 2, "again"}, {271, 1, "price"}, {271, 3, "again"},
    {286, 0, "again"}, {303, 0, "price"}, {304, 0, "price"},
};
// What rules ask for by themselves: a name, a wish, a call for help, a fight in the arena, a soldier kept out of
// battles, a step over the island and its offers, rewards of the temple, soldiers called by a horn.
constexpr int32_t AskedByRules[] = {ItemId::NameCard,
                                    ItemId::WishingCoin,
                                    ItemId::CallForHelp,
                                    ItemId::ArenaTicket,
                                    ItemId::EpicBan,
                                    ItemId::LegendBan,
                                    ItemId::IslandStamina,
                                    ItemId::ChoiceOfSoldiers,
                                    ItemId::ChoiceOfLuck,
                                    ItemId::TempleProgress,
                                    1206};
// And what they give again and again: the yuan that were paid, steps in the temple.
constexpr int32_t GivenByRules[] = {ItemId::PaidSoFar, ItemId::TempleProgress};

// Noted below as a gift that comes once, beside whatever the tables give.
constexpr int64_t FirstTalentPoints = 3;

// Serves both sides of the comparison: what players are given of an item and what they are asked
// for.
struct Amount {
    // Stands for an amount without end, so it outweighs any sum in Once.
    bool Again = false;
    // Grows with each gift or step that comes once. For points it is the highest goal instead of a
    // sum.
    int64_t Once = 0;
};

}  // namespace

TEST(TablesOfTheGame, LoadWithoutAComplaintAndMeetAllReferences) {
    // Comes before the tables are used, so that what their loading logs ends up in the lines that
    // are checked last.
    DataConfig::ClearDatConfigHandle();
    LogLines log;
    // Collected and compared as one text at the end, so a single run names all mistakes instead of
    // stopping at the first.
    std::vector<std::string> complaints;
    for (const std::string& name : DataConfig::Names()) {
        const auto rows = DataConfig::Find(name)->GetValue();
        if (rows.empty()) complaints.push_back(name + " is empty");
        std::set<int32_t> ids;
        // Rows with the id 0 may repeat, since that stands for no id. Among the others, insert
        // fails for the second of two equal ids.
        for (const SerializationConfigBase* row : rows)
            if (row->id && !ids.insert(row->id).second)
                complaints.push_back(name + " has two rows " + std::to_string(row->id));
    }
    std::set<std::string> keys;
    for (const auto& text : DataConfig::Get<TextDataConfig>().values) {
        // Texts are referred to by name, so two with the same name would leave one of them out of
        // reach.
        if (!keys.insert(text->Name).second) complaints.push_back("two texts are called " + text->Name);
        // Some numbered ones are words that follow a number in one language only.
        if (!text->id && text->chinese.empty() != text->english.empty())
            complaints.push_back(text->Name + " lacks a language");
    }
    std::set<std::string> known;
    EachReference([&](const std::string& table, const DataConfigInterface& rows, std::string_view path,
                      const std::string& target) {
        // Remembers each column that References covers. The second pass below uses this to find
        // picture columns that were forgotten there.
        known.insert(table + " " + std::string(path));
        // Checks each value of the column in each row, so one complaint names the table, the row,
        // the column and the value that leads nowhere.
        for (const SerializationConfigBase* row : rows.GetValue())
            for (const std::string& value : ValuesOf(rows, row, path))
                if (!IsMet(target, value))
                    complaints.push_back(Engine::Format(
                        "{0} {1}: {2} names {3}, which isn't in {4}{5}", table, row->id, path, value, target,
                        ArePictures(target) ? ", nor drawn by game/Startup/PictureStyles.cpp or UnitPictures.cpp"
                                            : ""));
    });
    for (const std::string& table : DataConfig::Names()) {
        const DataConfigInterface& rows = *DataConfig::Find(table);
        // References can't complain about a column that it doesn't mention. This pass starts from
        // the fields themselves and finds those whose names sound like pictures.
        EachPictureColumn(rows.RowFields(), "", [&](const std::string& path) {
            // A column that is empty in all rows needs no entry in References yet. It starts to
            // matter with the first row that fills it.
            const auto isUsed = [&](const auto* row) {
                return std::ranges::any_of(ValuesOf(rows, row, path), [](const auto& value) { return !value.empty(); });
            };
            if (!known.contains(table + " " + path) && std::ranges::any_of(rows.GetValue(), isUsed))
                complaints.push_back(table + ": this test doesn't know where the pictures of " + path + " are");
        });
    }
    // Both checks are expectations, so the log and the collected complaints are reported together.
    EXPECT_THAT(log.Take(), testing::ElementsAre());
    EXPECT_EQ(Engine::Join(complaints, "\n"), "");
}

// Nobody asks for goods that can't be had, and nothing that comes again and again ends as useless.
TEST(TablesOfTheGame, AllGoodsHaveASourceAndAUse) {
    // Both are kept by the id of the item and filled through note alone. The comparison at the end
    // reads them item by item.
    std::map<int32_t, Amount> given, asked;
    // Goods that only have to be reached. They aren't spent, yet having such a goal is use enough
    // for an item that comes again and again.
    std::set<int32_t> points;
    // The one place where a word turns into an amount. "goods" matches none of the cases, so rows
    // that merely show an item change nothing. For "again" and "price" the count doesn't matter.
    const auto note = [&](std::string_view word, int32_t good, int64_t count) {
        if (word == "again") given[good].Again = true;
        if (word == "once") given[good].Once += count;
        if (word == "price") asked[good].Again = true;
        // Steps add up because each is paid: steps of 10 and 50 need 60.
        if (word == "step") asked[good].Once += count;
        if (word == "points") {
            points.insert(good);
            // Goals don't add up because nothing is spent on the way: goals of 10 and 50 need just
            // 50.
            asked[good].Once = std::max(asked[good].Once, count);
        }
    };
    EachReference(
        [&](const std::string&, const DataConfigInterface& rows, std::string_view path, const std::string& target) {
            // Columns that point to a fixed table, a text or a picture say nothing about giving or
            // paying.
            if (!IsGoods(target)) return;
            for (const SerializationConfigBase* row : rows.GetValue()) {
                const auto goods = ValuesOf(rows, row, path);
                // A path that ends with "]" picks one part of a text and has no count beside it,
                // so each counts as 1. Otherwise "=" asks for the values of the same map, which
                // come in the order of its keys, so position i holds the count for good i.
                const auto counts = path.ends_with(']') ? std::vector<std::string>(goods.size(), "1")
                                                        : ValuesOf(rows, row, std::string(path) + "=");
                for (size_t i = 0; i < goods.size(); ++i)
                    note(target, Engine::ParseOr0<int32_t>(goods[i]), Engine::ParseOr0<int64_t>(counts.at(i)));
            }
        });
    // The goals of award steps are in methods and not in a column, so References can't name them.
    // Those of star tasks are left out.
    for (const auto& step : DataConfig::Get<TaskAwardDataConfig>().values)
        if (step->type != ETaskType::eStarTask) note("points", step->GetNeedItemID(), step->GetTargetCount());
    for (const auto& [row, place, word] : Parameters)
        for (const std::string& text : DataConfig::ParseStringList(ParamConfig::Get(row)))
            note(word, DataConfig::ParseInt(text).at(place), 1);
    // The count of 1 has no effect for "price" and "again", which only set a mark.
    for (const int32_t good : AskedByRules) note("price", good, 1);
    for (const int32_t good : GivenByRules) note("again", good, 1);
    note("once", ItemId::TalentPoint, FirstTalentPoints);

    for (const auto& item : DataConfig::Get<ItemDataConfig>().values) {
        // Asking for an item that nobody noted creates an empty amount. It is neither given nor
        // asked for, and passes both checks.
        const Amount gift = given[item->id], need = asked[item->id];
        // Needs that end, the steps, don't count as a use: an item that keeps coming would pile up
        // once they are all taken. A price within the item's own row counts as one.
        const bool isUsed = need.Again || points.contains(item->id) || !item->price.empty();
        // Compares by the order of the enumeration, so a new type between these two is taken as
        // one that is opened.
        const bool isOpened = item->type >= ItemType::UseToGet && item->type <= ItemType::UseToDrop;
        // A need that comes again can only be met by a source that comes again. A need of 60 in
        // steps is met by single gifts of 60 or more, but not by 50.
        EXPECT_TRUE(gift.Again || (!need.Again && need.Once <= gift.Once))
            << item->id << " " << item->title << " is asked for and hard to find";
        EXPECT_TRUE(!gift.Again || isUsed || isOpened)
            << item->id << " " << item->title << " comes again and again, and there is no use for so many";
    }
}

// Each of its five groups has a place for a legend, an epic and a rare soldier.
TEST(TablesOfTheGame, ALineUpCanBeFilledAndHasAPlaceForEverySoldier) {
    // Counting creates an entry for each rank that occurs, so the size of the map is the number of
    // ranks in use.
    std::map<Rank, int> soldiers;
    for (const auto& soldier : DataConfig::Get<SoldierDataConfig>().values) ++soldiers[soldier->rank];
    // A fourth rank would have no place in any group, and its soldiers could never be put into a
    // line-up. This is checked before the loop below, which would add missing ranks to the map.
    EXPECT_EQ(soldiers.size(), 3u);
    // Five groups with one place for each rank need five different soldiers of each.
    for (const Rank rank : {Rank::Legend, Rank::Epic, Rank::Rare}) EXPECT_GE(soldiers[rank], 5) << int(rank);
}

TEST(TablesOfTheGame, ABossHasTheLifeThatHisChallengeTells) {
    for (const auto& challenge : DataConfig::Get<BossChallengeDataConfig>().values) {
        // An endless challenge is skipped, so its life isn't compared with a single row of levels.
        if (challenge->IsEndless()) continue;
        const MapConfig* map = DataConfig::Get<CollectMapDataConfig>().Find(challenge->mapid);
        ASSERT_TRUE(map) << challenge->id;
        // Where a map has several bosses, the last one counts as the one of the challenge.
        const auto& born = map->levelBossConfigurations.back().bornParameter;
        // Levels add up: a map with the base level 30 and a boss born with 5 looks up the row for
        // level 35.
        const int32_t level = RowOf<MapCollectConfig>(challenge->mapid).mapBaseLevel + born.level;
        const auto* monster = DataConfig::Get<MonsterLevelDataConfig>().GetConfigByLevel(level);
        // With 2000 life at that level and a rate of 1.5, the challenge has to tell 3000. The
        // comparison allows for the last digits of a float and no more.
        EXPECT_FLOAT_EQ(float(challenge->hp), float(monster->hp) * born.hpRate) << challenge->id;
    }
}

// What a boss leaves behind at the first victory is a part of what that brings.
TEST(TablesOfTheGame, FirstVictoriesShowNothingThatNeverComes) {
    for (const auto& level : DataConfig::Get<MapDesDataConfig>().values)
        for (const auto& [item, count] : level->rewardshow) {
            // Null if the level doesn't give the item at all. If it does, the count must be
            // exactly the one shown, not just as high.
            const int32_t* comes = level->reward.Find(item);
            EXPECT_TRUE(comes && *comes == count) << level->id << ": " << item;
        }
}

// Whatever is worn or learned does something, and makes its owner look stronger.
TEST(TablesOfTheGame, BonusesCount) {
    std::vector<AttributeValue> bonuses;
    for (const auto& effect : DataConfig::Get<EquipmentEffectDataConfig>().values)
        if (const auto bonus = DataConfig::ParseFloat(effect->att_param);
            effect->type == EquipmentEffectType::eAttribute && bonus.size() >= 2)
            bonuses.push_back({int32_t(bonus[0]), bonus[1]});
    for (const auto& talent : DataConfig::Get<TalentNewDataConfig>().values)
        for (const std::string& text : talent->talent)
            if (const auto bonus = DataConfig::ParseFloat(text); bonus[0] == 17)
                bonuses.push_back({int32_t(bonus.at(1)), bonus.at(2)});
    for (const auto& [attribute, value] : bonuses) {
        VK_Base::Data::ExtraAttribute record;
        EXPECT_TRUE(VK_Base::Data::AddAttribute(record, attribute, value)) << attribute;
        // The product has to be above 0, not the value. A bonus that lowers an attribute is fine
        // where that attribute is weighted below 0, while a weight of 0 would make it invisible.
        EXPECT_GT(value * float(RowOf<AttributeConfig>(attribute).pt), 0) << attribute;
    }
    // A card that has a bonus in both places gives it twice.
    for (const auto& card : DataConfig::Get<SoldierEnhancementDataConfig>().values)
        EXPECT_TRUE(card->attribute.empty() || card->atk + card->maxHp == 0) << card->id;
    for (const auto& card : DataConfig::Get<LuckDataConfig>().values)
        EXPECT_TRUE(card->attribute.empty() || card->atk + card->maxHp == 0) << card->id;
}

// A push moves by 50 times its force and seconds, and most fights fill some 15 steps.
TEST(TablesOfTheGame, PushesLeaveEnemiesInReach) {
    for (const auto& skill : DataConfig::Get<SkillDataConfig>().values) {
        const auto* rush = dynamic_cast<const RushSkill*>(skill.get());  // has a push of its own
        // A rush keeps its push in fields of its own, so the general ones would give the wrong
        // distance for it.
        const float force = rush ? rush->knockForce : skill->knockbackMaxForce;
        const float seconds = rush ? rush->knockDuration : skill->knockbackDuringTime;
        // A force of 0.5 for 0.2 seconds moves an enemy by 50 * 0.5 * 0.2 = 5 and passes. A force
        // of 0.8 for the same time reaches 8 and fails.
        EXPECT_LT(50 * force * seconds, 8) << skill->id;
    }
}

// Rows with an icon have a page, which shows all eight numbers or none.
TEST(TablesOfTheGame, PagesOfSkillsHaveSomethingToTell) {
    for (const auto& skill : DataConfig::Get<SkillDataConfig>().values) {
        // Only rows with an icon and without showAttribute are checked.
        if (skill->skillIcon.empty() || skill->showAttribute) continue;
        const SkillShowDetail page = skill->GetSkillShowDetail();
        // The eight texts are joined, so one of them with a digit other than 0 is enough. A page
        // of blanks and zeros fails.
        std::string all;
        for (const std::string* text : {&page.damageRate, &page.speed, &page.range, &page.repRadius, &page.num,
                                        &page.attackNum, &page.radius, &page.lifeTime})
            all += *text;
        EXPECT_NE(all.find_first_of("123456789"), std::string::npos) << skill->id;
        // A range or a number of nothing contradicts a skill that works, so these two are refused
        // even if the rest of the page has something to tell.
        EXPECT_NE(page.range, "0x0") << skill->id;
        EXPECT_NE(page.num, "0") << skill->id;
    }
}

// Each gain is cut to a whole number.
TEST(TablesOfTheGame, OnePercentMoreExperienceIsMore) {
    for (const auto& item : DataConfig::Get<ItemInGameDataConfig>().values)
        EXPECT_TRUE(!item->IsExpStone() || item->expNum >= 100) << item->id;
}

// Or its tasks would count nothing, and nobody would say so.
TEST(TablesOfTheGame, TheServerCountsEachKindOfTask) {
    constexpr int32_t ofASoldier = 2001;  // stands in his record
    for (const auto& kind : DataConfig::Get<TaskDataConfig>().values)
        EXPECT_TRUE(kind->id == ofASoldier || !EnumNamesOf(Server::Deed()).Name(kind->id).empty())
            << "server/Tasks.h has no deed for task " << kind->id;
}

// Both are kept in one list.
TEST(TablesOfTheGame, NoWareHasTheNumberOfSomethingThatIsSeenOnce) {
    for (const uint32_t mark : SeenMark::All)
        EXPECT_FALSE(DataConfig::Get<ShopDataConfig>().Find(static_cast<int32_t>(mark), false)) << mark;
}

// Or the best to wear by its score would be worse than what lies in the bag.
TEST(TablesOfTheGame, PiecesScoreWhatTheyGive) {
    // Adds up each attribute at the given level times its weight, which is the score that a piece
    // ought to tell for itself.
    const auto worth = [](int32_t values, int32_t level) {
        double sum = 0;
        for (const auto& [attribute, value] : RowOf<EquipmentEntryConfig>(values).BaseAt(level))
            sum += value * RowOf<AttributeConfig>(attribute).pt;
        return sum;
    };
    for (const auto& piece : DataConfig::Get<EquipmentDataConfig>().values)
        for (const int32_t level : {1, 10, 20})
            EXPECT_NEAR(piece->FirstKey(piece->pt) + piece->FirstValue(piece->pt) * (level - 1),
                        worth(piece->param, level), 0.1)
                << piece->id << ", level " << level;
    for (const auto& relic : DataConfig::Get<RelicEquipmentDataConfig>().values)
        EXPECT_NEAR(relic->pt, worth(relic->param, 1), 0.1) << relic->id;
}

// An empty place has the floor of the wave, and a worn relic only what it has itself, or more.
TEST(TablesOfTheGame, RelicsKeepWhatTheirPlaceGivesInTheBattleRoyale) {
    for (const auto& relic : DataConfig::Get<RelicEquipmentDataConfig>().values) {
        // What the relic gives by itself at level 1, as pairs of attribute and value. Only the
        // attributes matter below.
        const auto has = RowOf<EquipmentEntryConfig>(relic->param).BaseAt(1);
        for (const auto& wave : DataConfig::Get<EquipmentMythDataConfig>().values)
            for (const SlotBonus& least : wave->baseatt)
                EXPECT_TRUE(least.Slot != int32_t(relic->equipment)
                            || std::ranges::count(has, least.Id, &std::pair<int32_t, double>::first))
                    << relic->id << ": " << least.Id;
    }
}

TEST(TablesOfTheGame, MonstersStrikeFromWhereTheyStop) {
    for (const auto& monster : DataConfig::Get<MonsterDataConfig>().values)
        EXPECT_TRUE(std::ranges::any_of(monster->skill, [&](int32_t id) {
            const auto& skill = RowOf<SkillConfig>(id);
            return !skill.HasHpCheck() && skill.AttackDistance() >= monster->attackRange;
        })) << monster->id;
}

// Nobody appears out of nothing in the middle of a phone's screen, however much of the ground the camera shows by then.
TEST(TablesOfTheGame, MonstersComeFromBeyondThePicture) {
    // Works on any table whose rows have groups of monsters and camera events. The second argument
    // is the size of the picture before the first event.
    const auto check = [](const auto& rows, float first) {
        for (const auto& row : rows)
            for (const auto& group : row->levelMonsterConfigurations) {
                // The largest picture during the whole time of the group. It never shrinks again,
                // so a group is judged by the worst moment.
                float size = first;
                for (const CameraConfiguration& event : row->cameraConfigurations)
                    if (event.time < group.startTime + group.durationTime - 1)
                        size = std::max(size, event.cameraFinalSize);
                // With the size 10, a screen of 20 to 9 reaches 10 * 20 / 9, about 22.2, to the
                // side. The nearest edge of the ring has to lie beyond that.
                constexpr float Wide = 20.0f / 9, FromEdgeToNode = 10;
                // A ring is measured from its inner radius. In the other modes the outer radius
                // counts, and it must stay below the distance between a node and the edge.
                if (group.bornMode == Spawn::SpawnMode::RelativeRing)
                    EXPECT_GT(group.radiusRange.x, size * Wide) << row->id << " at " << group.startTime;
                else
                    EXPECT_LT(group.radiusRange.y, FromEdgeToNode) << row->id << " at " << group.startTime;
            }
    };
    check(DataConfig::Get<MapDataConfig>().values, 10);
    check(DataConfig::Get<CollectMapDataConfig>().values, 10);
    check(DataConfig::Get<ChallengeBatchDataConfig>().values, 10);
    // Starts with 15 instead of 10, so a ring needs an inner radius above 33.3 here even without
    // an event.
    check(DataConfig::Get<VarnokBatchDataConfig>().values, 15);  // as the wave before has left it
}

// The battle is over before anybody could open one.
TEST(TablesOfTheGame, LastBossesOfLevelsLeaveNoChests) {
    // Goes through each item in each drop of each boss. Only a final boss is held to the rule, and
    // the percentage isn't looked at: a chest is wrong however rarely it falls.
    const auto check = [](const auto& maps) {
        for (const auto& map : maps)
            for (const LevelBossConfiguration& boss : map->levelBossConfigurations)
                for (const auto& drop : boss.monsterDrop)
                    for (const auto& [item, percent] : drop)
                        EXPECT_FALSE(boss.bornParameter.isFinalBoss && RowOf<ItemInGameConfig>(item).IsChest())
                            << map->id;
    };
    check(DataConfig::Get<MapDataConfig>().values);
    check(DataConfig::Get<CollectMapDataConfig>().values);
}

// In battle he has the skills of his stars, and his own row tells players and other tests which ones these are.
TEST(TablesOfTheGame, EachSoldierHasAllHisRows) {
    // Both ends count, so a soldier needs 51 rows of stars, from 0 to 50.
    constexpr int32_t MostStars = 50;
    for (const auto& soldier : DataConfig::Get<SoldierDataConfig>().values) {
        const std::string who = Engine::Format("{0} {1}", soldier->id, soldier->title);
        EXPECT_TRUE(DataConfig::Get<StarTaskDataConfig>().GetTaskByIdAndNum(soldier->id, 1))
            << who << " has no row in StarTaskDataConfig";
        EXPECT_TRUE(PotentialConfig::PlaceOf(soldier->id, 0)) << who << " has no row in PotentialDataConfig";
        for (int32_t star = 0; star <= MostStars; ++star) {
            const StarConfig* row = DataConfig::Get<StarDataConfig>().GetTaskByIdAndNum(soldier->id, star);
            // One missing row ends the check of this soldier, or a soldier without any would fill
            // the output with 51 complaints.
            if (!row) {
                ADD_FAILURE() << who << " has no row in StarDataConfig for " << star << " stars";
                break;
            }
            // "told" is what his own row promises for this number of stars, "used" is what the row
            // of stars really has, with battle and summon skills thrown together.
            std::set<int32_t> told, used(row->battleSkill.begin(), row->battleSkill.end());
            used.insert(row->summonSkill.begin(), row->summonSkill.end());
            for (const std::string& text : soldier->skill)
                if (const auto skill = DataConfig::ParseInt(text); skill.at(1) <= star) told.insert(skill[0]);
            const bool isLast = star == MostStars;
            // The sets ignore order and don't part battle skills from summon skills. With the most
            // stars both lists are therefore compared as they stand, one by one and in order.
            if (told != used || (isLast && soldier->battleSkill != row->battleSkill)
                || (isLast && soldier->summonSkill != row->summonSkill)) {
                ADD_FAILURE() << who << " has other skills in SoldierDataConfig than in StarDataConfig for " << star
                              << " stars";
                break;
            }
        }
    }
}

// Nobody has a better grade than somebody who does more: all soldiers of a card together, with their stars.
TEST(TablesOfTheGame, SoldiersAreGradedByWhatTheyDo) {
    using Worth = float (*)(const SoldierConfig&, const std::vector<const SkillConfig*>& fights);
    // Pairs a column of grades with a way to work out what it should follow. The numbers are only
    // compared within one column, so their scale doesn't matter.
    const struct {
        // A pointer to the member, so that one loop can read whichever of the four columns it is
        // at.
        std::string SoldierConfig::*Grade;
        // A plain function, which the lambdas below turn into because they capture nothing. It
        // gets the soldier and the skills he fights with.
        Worth Of;
    } grades[] = {
        {&SoldierConfig::atkrating,
         [](const SoldierConfig& soldier, const auto& fights) {
             float hits = 0;  // in a second
             for (const SkillConfig* skill : fights) {
                 const auto* shots = dynamic_cast<const ShotSkill*>(skill);
                 const float amount = shots ? static_cast<float>(shots->amount) : 1;
                 // Three shots at a rate of 0.5 every 2 seconds add 3 * 0.5 / 2 = 0.75. A skill
                 // without a cooldown is left out, as there is nothing to divide by.
                 if (skill->cd > 0) hits += amount * skill->damageRate / skill->cd;
             }
             return hits * static_cast<float>(soldier.atk * soldier.num);
         }},
        {&SoldierConfig::varnokrating,
         [](const SoldierConfig& soldier, const auto&) {
             // Life lasts longer the more is warded off. Four soldiers with 1000 life and a rate
             // of 20 come to 4000 / 80 = 50, and without any to 40. This holds for rates below
             // 100.
             return static_cast<float>(soldier.hp * soldier.num) / static_cast<float>(100 - soldier.defentrate);
         }},
        {&SoldierConfig::mobilityrating,
         [](const SoldierConfig& soldier, const auto& fights) {
             const bool asHeWalks = std::ranges::any_of(fights, &SkillConfig::canMoveWhenAttack);
             // Striking while he walks is worth half a point of speed, so it decides between
             // soldiers who are equally fast.
             return static_cast<float>(soldier.sp) + (asHeWalks ? 0.5f : 0);
         }},
        {&SoldierConfig::auxiliaryrating,  // who draws or hinders enemies, and what he does for the hero
         [](const SoldierConfig& soldier, const auto& fights) {
             // Starts with the skills of his arrival and gets those of the fight below, with all
             // their later levels, because a skill may slow or push only from a higher level on.
             auto all = SkillConfig::Get(soldier.summonSkill);
             for (const SkillConfig* skill : fights)
                 for (const SkillConfig* level = skill; level;
                      level = DataConfig::GetConfig<SkillConfig>(level->nextLevelID, false))
                     all.push_back(level);
             const bool hinders = std::ranges::any_of(
                 all, [](const auto* skill) { return skill->canSlow || skill->canDisable || skill->isKnockBack; });
             // Each of the two counts as 1 or 0. However many skills hinder, they add 1 in all.
             float help = static_cast<float>(hinders) + static_cast<float>(soldier.taunt > 1);
             const StarConfig* stars = DataConfig::Get<StarDataConfig>().GetTaskByIdAndNum(soldier.id, 5);
             if (!stars) return help;  // EachSoldierHasAllHisRows complains
             for (const SkillConfig* skill : SkillConfig::Get(stars->AssistanceSkill)) {
                 const std::string kind = skill->skillTypeName();
                 const auto is = [&](const char* part) { return kind.find(part) != std::string::npos; };
                 // A skill that heals or recovers is worth 2 and any other 1. A soldier who
                 // hinders, has no stronger taunt and brings one healing skill comes to 1 + 0 + 2
                 // = 3.
                 help += is("Heal") || is("Recover") ? 2 : 1;
             }
             return help;
         }},
    };
    const auto& soldiers = DataConfig::Get<SoldierDataConfig>().values;
    for (const auto& [grade, of] : grades)
        for (const auto& one : soldiers)
            for (const auto& other : soldiers) {
                const auto worth = [of = of](const SoldierConfig& soldier) {
                    return of(soldier, SkillConfig::Get(soldier.battleSkill));
                };
                const auto place = [grade = grade](const SoldierConfig& soldier) {
                    // The position is the grade: S is 0, A is 1, B is 2 and C is 3, so smaller is
                    // better. A letter outside these gives the largest number there is and thus
                    // the worst place.
                    return std::string_view("SABC").find(soldier.*grade);
                };
                // If one is worth at least as much as the other, his grade must not be behind.
                // Each pair comes up in both orders, so soldiers of equal worth need the same
                // grade.
                EXPECT_TRUE(worth(*one) < worth(*other) || place(*one) <= place(*other))
                    << one->title << ", " << other->title;
            }
}

// What a kind of skill names has no table of fields above: the ends of their names tell.
TEST(TablesOfTheGame, SkillsNameOnlyWhatExists) {
    const auto pools = Varnok::EffectPoolManagerSO::Load("EffectPools.asset");
    // Nothing below can be judged without the pools, so the test stops here if they don't load.
    ASSERT_TRUE(pools);
    std::set<int64_t> pooled;
    // Only the first pool counts. An id that is in another one would be reported as missing.
    for (const auto& effect : pools->pools.at(0).elements) pooled.insert(effect.id);

    // The first fitting end wins, so the longer ones for the pool must stay above "ffectId" and
    // "ffectID", which fit them too. The missing first letter lets "effectId" and "dieEffectId"
    // both match.
    const std::pair<std::string_view, const char*> ends[] = {
        {"GOEffectID", "pool"},
        {"goEffectID", "pool"},
        {"particalEffectId", "pool"},
        {"particleId", "pool"},
        {"particalHitId", "pool"},
        {"ffectId", "EffectsDataConfig"},
        {"ffectID", "EffectsDataConfig"},
        {"boomEffect", "EffectsDataConfig"},
        {"killId", "SkillDataConfig"},
        {"killID", "SkillDataConfig"},
        {"useSkill", "SkillDataConfig"},
        {"addSkillList", "SkillDataConfig"},
        {"oldierId", "SoldierDataConfig"},
        {"oldierIDs", "SoldierDataConfig"},
        {"soliderId", "SoldierDataConfig"},
        {"targetSoldiers", "SoldierDataConfig"},
        {"onsterId", "MonsterDataConfig"},
        {"onsterID", "MonsterDataConfig"},
    };
    // Read as plain Json and not as rows, because this way the fields of each kind of skill are at
    // hand by name.
    const auto rows = Engine::Json::Parse(Engine::TextAsset::Load("DataConfig/SkillDataConfig.json")->Text);
    for (const Engine::Json& row : rows.Elements())
        for (const auto& [name, value] : row.Members()) {
            const auto end = std::ranges::find_if(ends, [&](const auto& known) { return name.ends_with(known.first); });
            if (end == std::end(ends)) continue;
            // A single value is treated as a list of one, so "killId" and "addSkillList" take the
            // same path.
            for (const Engine::Json& one : value.IsArray() ? value.Elements() : Engine::Json::Array{value}) {
                // What isn't a number becomes 0 and is skipped like an id that isn't set.
                const int32_t id = one.As<int32_t>().value_or(0);
                if (id <= 0) continue;
                const std::string table = end->second;
                // The pool isn't a table of its own, so its ids come from the set above.
                // Everything else goes through the same lookup as the references.
                EXPECT_TRUE(table == "pool" ? pooled.contains(id) : Exists(table, id))
                    << row.Find("id")->Dump() << ": " << name << " " << id << " isn't in " << table;
            }
        }
}

TEST(TablesOfTheGame, ThePassHoldsWhatItPromises) {
    using Goods = SerializationConfigBase::IntMap;
    // Adds counts item by item. An item that isn't in the sum yet starts at 0.
    const auto add = [](Goods& sum, const Goods& more) {
        for (const auto& [item, count] : more) sum[item] += count;
    };
    for (const auto& season : DataConfig::Get<PassSeasonDataConfig>().values) {
        Goods held, shown = season->showItem;
        // The title and the frame stand in columns of their own, so they are put with the shown
        // items, one of each.
        add(shown, {{season->showTitle, 1}, {season->showFrame, 1}});
        // Takes both tracks of all levels of the season, so the promise is measured against what a
        // player gets who has paid and reached the end.
        for (const auto* level : PassConfig::GetSeason(season->id))
            add(held, level->juniorItem), add(held, level->seniorItem);
        // The pass may hold more than it shows, but not less. An item that it lacks counts as 0
        // and fails.
        for (const auto& [item, count] : shown) EXPECT_GE(held[item], count) << season->id << ": " << item;

        const auto cards = DataConfig::Get<RechargeAllDataConfig>().All([&](const auto& row) {
            return row.type == RechargeAllConfig::coinType::ePassSeason && row.searchId == season->id;
        });
        // The cards are told apart by their position, first the high one, then the luxury one,
        // then the upgrade. The number is checked before they are read, and their order in the
        // table must stay.
        ASSERT_EQ(cards.size(), 3u);
        const auto &high = *cards[0], &luxury = *cards[1], &upgrade = *cards[2];
        // Buying the high card and then the upgrade has to give the same as the luxury card at
        // once. The rewards are added up here and compared item by item below.
        Goods both = high.reward;
        add(both, upgrade.reward);
        for (const auto& [item, count] : luxury.reward) EXPECT_EQ(both[item], count);
        // The loop only looks for what the luxury card has. Equal sizes rule out that the other
        // two bring an item beyond that.
        EXPECT_EQ(both.size(), luxury.reward.size());
        // The way in two steps costs the same too: if they cost 60 and 40, the luxury card has to
        // cost 100.
        EXPECT_EQ(MoneyConfig::GetCNY(high.money) + MoneyConfig::GetCNY(upgrade.money),
                  MoneyConfig::GetCNY(luxury.money));
        // What is shown must be in the reward with the same count. An item that is missing there
        // makes at() throw and ends the test.
        for (const auto& [item, count] : high.showItem) EXPECT_EQ(high.reward.at(item), count);
    }
}

TEST(TablesOfTheGame, ANewSoldierCanBeWonWithoutHim) {
    std::map<int32_t, int32_t> points;
    for (const auto& task : DataConfig::Get<ActivityLimitTimeDataConfig>().values)
        if (task->soldier && task->tasksoldierid != task->soldier)
            points[task->soldier] += SerializationConfigBase::FirstValue(task->reward);
    // Without this, a soldier whose tasks all need himself would drop out of the map and never be
    // checked.
    ASSERT_EQ(points.size(), 3u);
    for (const auto& [soldier, sum] : points)
        EXPECT_GE(sum, TaskAwardConfig::FindMonth(ETaskType::eNewSoldier, soldier).back()->GetTargetCount());
}
