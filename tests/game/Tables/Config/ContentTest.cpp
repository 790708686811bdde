// The tables that the game comes with.
#include <set>

#include "engine/Assets/Assets.h"
#include "engine/Core/Format.h"
#include "engine/Core/Json.h"
#include "engine/Core/Numbers.h"
#include "game/Account/Data/ExtraAttribute.h"
#include "game/Tables/Config/Battle/LuckConfig.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Economy/PassConfig.h"
#include "game/Tables/Config/Economy/RechargeConfig.h"
#include "game/Tables/Config/Growth/AttributeConfig.h"
#include "game/Tables/Config/Growth/EquipmentConfig.h"
#include "game/Tables/Config/Growth/TalentConfig.h"
#include "game/Tables/Config/Maps/BossChallengeConfig.h"
#include "game/Tables/Config/Maps/MapConfig.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Config/Tasks/ActivityConfig.h"
#include "game/Tables/Config/Texts/TextConfig.h"
#include "game/Tables/Config/Units/MonsterConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"
#include "game/World/Effects/EffectPoolManager.h"
#include "tests/LogLines.h"

using Engine::Type;
using Engine::TypeKind;

namespace {

// What refers to what. A field may lie in parts of a row: "levelMonsterConfigurations.monsterId". The keys of a map
// refer to rows; "=" after the field means its values. Texts are numbers of which "[0]" is the first, "[1]" the second.
// "goods" are items, units and everything else that an id names by its range; "text" is a key of the text table.
constexpr const char* References = R"(
AchieveDataConfig            Award goods, des text, taskid[0] TaskDataConfig
ActivityLimitTimeDataConfig  soldier SoldierDataConfig, tasksoldierid SoldierDataConfig, des text, reward goods, taskid[0] TaskDataConfig, lockId LockDataConfig
ActivityWindDataConfig       taskid TaskDataConfig, reward goods
AdvertisementDataConfig      advertisementID ItemDataConfig, shopconfigID ShopDataConfig, SpecialShopConfig SpecialShopDataConfig
ArenaMapDataConfig           Name text, music AudioDataConfig
AttributeDataConfig          Name text
AttributeFormationDataConfig item goods, attributeR AttributeDataConfig, attributeSSR_all AttributeDataConfig
AuctionDataConfig            item[1] goods, coin ItemDataConfig
AwardArenaDataConfig         afkrewards goods, weekaward goods
BagDataConfig                item goods
BattleEffectDataConfig       Name text, des text, monster_id VarnokBatchDataConfig
BigmapDataConfig             Name text, chapter text, bigchapter text, box1 goods, box2 goods, box3 goods, box4 goods
BondArenaDataConfig          Name text, des text, attribute.Id AttributeDataConfig
BossBuffDataConfig           Name text, des text, addskill SkillDataConfig, damage SkillDataConfig, attribute.Id AttributeDataConfig
BossChallengeDataConfig      Name text, levelText text, lineupDescription text, bossid MonsterDataConfig, reward[2] goods, recommend goods, mapid CollectMapDataConfig, buff1id BossBuffDataConfig, buff2id BossBuffDataConfig, buff3id BossBuffDataConfig
ChallengeBatchDataConfig     challengeDes text, levelMonsterConfigurations.monsterId MonsterDataConfig, levelBossConfigurations.monsterId MonsterDataConfig
CollectLevelDataConfig       Name text, item goods, reward[0] goods
CollectMapDataConfig         Name text, id MapCollectDataConfig, bossId MonsterDataConfig, music AudioDataConfig, reward goods, levelMonsterConfigurations.monsterId MonsterDataConfig, levelBossConfigurations.monsterId MonsterDataConfig, levelItemConfigurations.ItemInGameId ItemInGameDataConfig, cameraConfigurations.bossId MonsterDataConfig, cameraConfigurations.sound AudioDataConfig
DailyTaskDataConfig          des text, reward goods, taskid[0] TaskDataConfig, lockId LockDataConfig
EightSignDataConfig          item goods
EquipmentDataConfig          Name text, des text, param EquipmentEntryDataConfig, price goods
EquipmentEffectDataConfig    Name text, des text, name text
EquipmentEntryDataConfig     des text, att_pool EquipmentEffectDataConfig
EquipmentMythDataConfig      spend goods, spendMl goods, spendXc goods, spendYy goods, baseatt.Id AttributeDataConfig
ErrorDataConfig              text text
ExcWeaponsDataConfig         Name text, des1 text, des2 text, itemid ItemDataConfig
FourteenTaskDataConfig       des text, reward goods, taskid[0] TaskDataConfig, lockId LockDataConfig
FrameDataConfig              Name text, des text
FundDataConfig               Condition maps, itemfree goods, itempay goods
GuideMonsterDataConfig       levelMonsterConfigurations.monsterId MonsterDataConfig, levelItemConfiguration.ItemInGameId ItemInGameDataConfig
HeadDataConfig               Name text, des text
HeroDataConfig               Name text, des text, heroCharacteristic text, effectId EffectsDataConfig, shadowID EffectsDataConfig, summonHeadEffectId EffectsDataConfig, summonFeetEffectId EffectsDataConfig, skill SkillDataConfig, startSumNumPlus SoldierDataConfig, start_pool LuckDataConfig, elites_pool LuckDataConfig, standbyVoice AudioDataConfig, MVPVoice AudioDataConfig, attributeAdd.Id AttributeDataConfig
InventedTeamDataConfig       Name text, text text, members InventedPlayerDataConfig
ItemDataConfig               Name text, des text, sourceText text, sourceLevelID MapDesDataConfig, lockId LockDataConfig, itemInGamingID ItemInGameDataConfig
ItemInGameDataConfig         Name text, subtitlesText text, effectId EffectsDataConfig, unLockedEffect EffectsDataConfig, unlockRadiusEffectID EffectsDataConfig, sound AudioDataConfig, getSkill HeroDataConfig, getSkill= SkillDataConfig, challengeInfos[0] ChallengeBatchDataConfig, randomItemDrop[0] ItemInGameDataConfig
LockDataConfig               Name text, lockText text
LuckDataConfig               Name text, des text, skillId SkillDataConfig, soldierId SoldierDataConfig, attribute.Id AttributeDataConfig
MainLevelDataConfig          attributetext text, item goods, attribute_all.Id AttributeDataConfig
MapCollectDataConfig         Name text, bossId MonsterDataConfig, reward goods, rewardRound goods, num goods, stepreward goods, steprewardnew goods, rankReward goods, startBattleLuckList LuckDataConfig
MapDataConfig                Name text, keyWord text, id MapDesDataConfig, chapter_id BigmapDataConfig, bossId MonsterDataConfig, music AudioDataConfig, reward goods, staticElementConfigurations.effectID EffectsDataConfig, levelMonsterConfigurations.monsterId MonsterDataConfig, levelMonsterConfigurations.bornParameter.id MonsterDataConfig, levelMonsterConfigurations.monsterDrop ItemInGameDataConfig, levelBossConfigurations.monsterId MonsterDataConfig, levelBossConfigurations.bornParameter.id MonsterDataConfig, levelBossConfigurations.monsterDrop ItemInGameDataConfig, levelItemConfigurations.ItemInGameId ItemInGameDataConfig, cameraConfigurations.bossId MonsterDataConfig, cameraConfigurations.sound AudioDataConfig, cameraConfigurations.comingSoundBGM AudioDataConfig
MapDesDataConfig             Name text, keyWord text, mapRule text, rewardText text, big_id BigmapDataConfig, bossId MonsterDataConfig, reward goods, rewardshow goods, rewardRound goods, rewardfakeRound goods, rewardParam1 SkillDataConfig, rewardParam2 SkillDataConfig, rewardParam3 goods, rewardSoldier goods, weightUpSoldier SoldierDataConfig, weightUpSkill SkillDataConfig, beginStoryID stories, winStoryID stories, onTimeStoryList= stories, onSummonSoldierStory SoldierDataConfig, startBattleLuckList LuckDataConfig, skillToHero SkillDataConfig, num goods
MapVarnokDataConfig          Name text, mapRule text, mapID VarnokMapDataConfig
MonsterDataConfig            Name text, des text, guardTalkKey text, effectId EffectsDataConfig, partBodyID EffectsDataConfig, shadowID EffectsDataConfig, underAttackEffectId EffectsDataConfig, dieEffectId EffectsDataConfig, dieSound AudioDataConfig, bossComingSound AudioDataConfig, skill SkillDataConfig, summonSkill SkillDataConfig
MonthTaskDataConfig          des text, taskid TaskDataConfig, progress goods, next MonthTaskDataConfig, lockId LockDataConfig
EmailDataConfig              title text, content text, addresser text
NoticeDataConfig             content text
PackageDataConfig            Name text, soldier SoldierDataConfig, itemId goods
PassDataConfig               juniorItem goods, seniorItem goods, levelExp goods, season PassSeasonDataConfig
PassSeasonDataConfig         showItem goods, showCharacter HeroDataConfig, showTitle TitleDataConfig, showFrame FrameDataConfig
PoolDataConfig               Name text, picture goods, price1 goods, price10 goods, award goods, showSR SoldierDataConfig
PoolGroupDataConfig          poolid PoolDataConfig, item[0] goods
PotentialDataConfig          soldierid goods, hero_type TalentNewDataConfig, potentialid PotentialSetDataConfig
PotentialGroupDataConfig     Name text, des text, skillid SkillDataConfig, attribute.Id AttributeDataConfig
PotentialSetDataConfig       group PotentialGroupDataConfig
RankArenaDataConfig          Name text, firstaward goods
RankBossRewardDataConfig     bossid MonsterDataConfig, reward goods
RankRewardActivityDataConfig reward goods
RankVarnokDataConfig         Name text, rewardFirst goods, rewardFinal goods
RechargeAllDataConfig        title text, money MoneyDataConfig, moneydiscount MoneyDataConfig, showItem goods, reward goods, param goods
RechargeCardDataConfig       Name text, discountText text, effectText text, money MoneyDataConfig, orignMoney MoneyDataConfig, giftItem goods, lastItem goods
RechargeDataConfig           money MoneyDataConfig, reward goods, first goods, rechargeallID RechargeAllDataConfig
RechargeFirstDataConfig      item goods, reward goods
RechargeSignDataConfig       reward goods
RelicEquipmentDataConfig     Name text, param EquipmentEntryDataConfig, normalEntry EquipmentEffectDataConfig, commonEntry EquipmentEffectDataConfig, spEntry EquipmentEffectDataConfig
ShopDataConfig               num goods, price goods, poolId PoolDataConfig
SignRewardDataConfig         type SoldierDataConfig, reward goods
SkillDataConfig              Name text, des text, effectId EffectsDataConfig, sound AudioDataConfig, nextLevelID SkillDataConfig
SoldierDataConfig            Name text, des text, featureText text, summonText text, fragment ItemDataConfig, skill[0] SkillDataConfig, effectId EffectsDataConfig, shadowID EffectsDataConfig, dieEffectId EffectsDataConfig, underAttackEffectId EffectsDataConfig, summonFeetEffectId EffectsDataConfig, battleSkill SkillDataConfig, summonSkill SkillDataConfig, removeSkill SkillDataConfig, enhancementList SoldierEnhancementDataConfig, sound AudioDataConfig, standbyVoice AudioDataConfig, MVPVoice AudioDataConfig, TrialCost[0] goods
SoldierEnhancementDataConfig nameDes text, des text, soldierId SoldierDataConfig, skillId SkillDataConfig, luck LuckDataConfig, attribute.Id AttributeDataConfig
SoulSealDataConfig           item goods, attribute.Id AttributeDataConfig, attribute_all.Id AttributeDataConfig
SpecialShopDataConfig        num goods, price goods
SpineDataConfig              masterId goods
StarDataConfig               soldier SoldierDataConfig, des text, skilldes text, item goods, summonSkill SkillDataConfig, battleSkill SkillDataConfig, attribute_all.Id AttributeDataConfig
StarTaskDataConfig           des text, soldierid SoldierDataConfig, taskid TaskDataConfig, itemid goods
StoryDataConfig              text text, characterName text, soundid AudioDataConfig
TalentDataConfig             des text, item goods
TalentLineDataConfig         frontId TalentNewDataConfig, frontId= TalentNewDataConfig
TalentNewDataConfig          Name text, des text, item goods, frontId TalentNewDataConfig
TaskAwardDataConfig          award goods, awardfinish goods, expired goods
TaskDataConfig               des text
TaskTeamDataConfig           award goods, taskid[0] TaskDataConfig, lockId LockDataConfig
TitleDataConfig              Name text, des text
TrailCellDataConfig          Name text, desText text, desInfo text
TrialBattleMapDataConfig     Name text, music AudioDataConfig
TrialCampDataConfig          buffs BossBuffDataConfig
TrialMapDataConfig           cellID TrailCellDataConfig, nearCampID TrialMapDataConfig, enemyAward[0] goods, progressPoint[0] goods
TrialProgressAwardDataConfig rank TrialSegmentDataConfig, taskid[0] goods, award goods
TrialRankAwardDataConfig     rank TrialSegmentDataConfig, award goods
TrialSegmentDataConfig       level TrialEnemyLevelDataConfig
VarnokBatchDataConfig        levelMonsterConfigurations.monsterId MonsterDataConfig, levelBossConfigurations.monsterId MonsterDataConfig, levelItemConfigurations.ItemInGameId ItemInGameDataConfig, cameraConfigurations.bossId MonsterDataConfig
VarnokMapDataConfig          Name text, id VarnokMapDesDataConfig, bossId MonsterDataConfig, levelItemConfigurations.ItemInGameId ItemInGameDataConfig
VarnokMapDesDataConfig       Name text, mapRule text, bossId MonsterDataConfig, startBattleLuckList LuckDataConfig
WishEffectDataConfig         EffectText text
)";

// Rows of a table by id, and the groups under which some tables are asked.
bool Exists(const std::string& table, int32_t id) {
    static std::map<std::string, std::set<int32_t>> ids;
    auto [known, isNew] = ids.try_emplace(table);
    if (isNew) {
        const DataConfigInterface* rows = DataConfig::Find(table == "stories" ? "StoryDataConfig" : table);
        EXPECT_TRUE(rows) << table;
        if (!rows) return true;
        const Engine::Field* group = table == "stories" ? rows->RowFields().Find("storyId") : nullptr;
        for (const SerializationConfigBase* row : rows->GetValue())
            known->second.insert(group ? *static_cast<const int32_t*>(group->In(dynamic_cast<const void*>(row)))
                                       : row->id);
    }
    return known->second.contains(id);
}

bool IsMet(const std::string& target, const std::string& value) {
    if (target == "text") return value.empty() || DataConfig::Get<TextDataConfig>().Find(std::string_view(value));
    const int32_t id = Engine::ParseOr0<int32_t>(value);
    if (id <= 0) return true;
    if (target == "maps") return Exists(id < 10000 ? "MapDesDataConfig" : "MapCollectDataConfig", id);
    if (target != "goods") return Exists(target, id);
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
    return false;
}

void CollectField(const Engine::FieldTable& fields, const void* owner, std::string_view path,
                  std::vector<std::string>& values);

// All values under a path, as texts.
void Collect(const Type& type, const void* data, std::string_view path, std::vector<std::string>& values) {
    if (type.Kind == TypeKind::List) {
        for (size_t i = 0; i < type.List->Count(data); ++i)
            Collect(type.Element(), type.List->At(const_cast<void*>(data), i), path, values);
    } else if (type.Kind == TypeKind::Map) {
        struct State {
            const Type& Map;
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
        values.push_back(std::to_string(type.GetInteger(data)));
    } else if (path == "Id") {
        // A bonus; its attribute comes first, or second after a slot.
        const auto parts = DataConfig::StringArray(type.Text(data));
        values.push_back(parts[parts.size() == 4 ? 1 : 0]);
    } else if (path.starts_with('[')) {
        const auto parts = DataConfig::StringArray(type.Text(data));
        const auto index = static_cast<size_t>(path[1] - '0');
        values.push_back(index < parts.size() ? parts[index] : "");
    } else {
        // Lists within a text.
        for (const std::string& part : DataConfig::ParseStringList(type.Text(data))) values.push_back(part);
    }
}

void CollectField(const Engine::FieldTable& fields, const void* owner, std::string_view path,
                  std::vector<std::string>& values) {
    const std::string_view name = path.substr(0, path.find_first_of(".=["));
    const Engine::Field* field = fields.Find(name);
    ASSERT_TRUE(field) << name;
    path.remove_prefix(name.size());
    if (path.starts_with('.')) path.remove_prefix(1);
    Collect(field->ValueType(), field->In(owner), path, values);
}

}  // namespace

TEST(TablesOfTheGame, LoadWithoutAComplaintAndMeetAllReferences) {
    DataConfig::ClearDatConfigHandle();
    LogLines log;
    std::vector<std::string> complaints;
    for (const std::string& name : DataConfig::Names()) {
        const auto rows = DataConfig::Find(name)->GetValue();
        if (rows.empty()) complaints.push_back(name + " is empty");
        std::set<int32_t> ids;
        for (const SerializationConfigBase* row : rows)
            if (row->id && !ids.insert(row->id).second)
                complaints.push_back(name + " has two rows " + std::to_string(row->id));
    }
    for (const std::string_view line : Engine::Split(References, "\n")) {
        const std::string table(line.substr(0, line.find(' ')));
        if (table.empty()) continue;
        const DataConfigInterface* rows = DataConfig::Find(table);
        ASSERT_TRUE(rows) << table;
        for (const std::string_view reference : Engine::Split(line.substr(table.size()), ",")) {
            const std::string_view trimmed = Engine::Trim(reference);
            const std::string_view path = trimmed.substr(0, trimmed.find(' '));
            const std::string target(trimmed.substr(path.size() + 1));
            for (const SerializationConfigBase* each : rows->GetValue()) {
                std::vector<std::string> values;
                CollectField(rows->RowFields(), dynamic_cast<const void*>(each), path, values);
                for (const std::string& value : values)
                    if (!IsMet(target, value))
                        complaints.push_back(Engine::Format("{0} {1}: {2} names {3}, which isn't in {4}", table,
                                                            each->id, path, value, target));
            }
        }
    }
    EXPECT_THAT(log.Take(), testing::ElementsAre());
    EXPECT_THAT(complaints, testing::ElementsAre());
}

// Each of its five groups has a place for a legend, an epic and a rare soldier.
TEST(TablesOfTheGame, ALineUpCanBeFilledAndHasAPlaceForEverySoldier) {
    std::map<Rank, int> soldiers;
    for (const auto& soldier : DataConfig::Get<SoldierDataConfig>().values) ++soldiers[soldier->rank];
    EXPECT_EQ(soldiers.size(), 3u);
    for (const Rank rank : {Rank::Legend, Rank::Epic, Rank::Rare}) EXPECT_GE(soldiers[rank], 5) << int(rank);
}

TEST(TablesOfTheGame, ABossHasTheLifeThatHisChallengeTells) {
    for (const auto& challenge : DataConfig::Get<BossChallengeDataConfig>().values) {
        if (challenge->IsEndless()) continue;
        const auto& born = DataConfig::Get<CollectMapDataConfig>()
                               .Find(challenge->mapid)
                               ->levelBossConfigurations.back()
                               .bornParameter;
        const int32_t level = MapCollectConfig::Get(challenge->mapid)->mapBaseLevel + born.level;
        const auto* monster = DataConfig::Get<MonsterLevelDataConfig>().GetConfigByLevel(level);
        EXPECT_FLOAT_EQ(float(challenge->hp), float(monster->hp) * born.hpRate) << challenge->id;
    }
}

// What a boss leaves behind at the first victory is a part of what that brings.
TEST(TablesOfTheGame, FirstVictoriesShowNothingThatNeverComes) {
    for (const auto& level : DataConfig::Get<MapDesDataConfig>().values)
        for (const auto& [item, count] : level->rewardshow) {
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
        EXPECT_GT(value * float(DataConfig::GetConfig<AttributeConfig>(attribute)->pt), 0) << attribute;
    }
    // A card that has a bonus in both places gives it twice.
    for (const auto& card : DataConfig::Get<SoldierEnhancementDataConfig>().values)
        EXPECT_TRUE(card->attribute.empty() || card->atk + card->maxHp == 0) << card->id;
    for (const auto& card : DataConfig::Get<LuckDataConfig>().values)
        EXPECT_TRUE(card->attribute.empty() || card->atk + card->maxHp == 0) << card->id;
}

TEST(TablesOfTheGame, MonstersStrikeFromWhereTheyStop) {
    for (const auto& monster : DataConfig::Get<MonsterDataConfig>().values)
        EXPECT_TRUE(std::ranges::any_of(monster->skill, [&](int32_t id) {
            const SkillConfig* skill = SkillConfig::Get(id);
            return !skill->HasHpCheck() && skill->AttackDistance() >= monster->attackRange;
        })) << monster->id;
}

// What a kind of skill names has no table of fields above: the ends of their names tell.
TEST(TablesOfTheGame, SkillsNameOnlyWhatExists) {
    const auto pools = Varnok::EffectPoolManagerSO::Load("EffectPools.asset");
    ASSERT_TRUE(pools);
    std::set<int64_t> pooled;
    for (const auto& effect : pools->pools.at(0).elements) pooled.insert(effect.id);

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
    const auto rows = Engine::Json::Parse(Engine::TextAsset::Load("DataConfig/SkillDataConfig.json")->Text);
    for (const Engine::Json& row : rows.Elements())
        for (const auto& [name, value] : row.Members()) {
            const auto end = std::ranges::find_if(ends, [&](const auto& known) { return name.ends_with(known.first); });
            if (end == std::end(ends)) continue;
            for (const Engine::Json& one : value.IsArray() ? value.Elements() : Engine::Json::Array{value}) {
                const int32_t id = one.As<int32_t>().value_or(0);
                if (id <= 0) continue;
                const std::string table = end->second;
                EXPECT_TRUE(table == "pool" ? pooled.contains(id) : Exists(table, id))
                    << row.Find("id")->Dump() << ": " << name << " " << id << " isn't in " << table;
            }
        }
}

TEST(TablesOfTheGame, ThePassHoldsWhatItPromises) {
    using Goods = SerializationConfigBase::IntMap;
    const auto add = [](Goods& sum, const Goods& more) {
        for (const auto& [item, count] : more) sum[item] += count;
    };
    for (const auto& season : DataConfig::Get<PassSeasonDataConfig>().values) {
        Goods held, shown = season->showItem;
        add(shown, {{season->showTitle, 1}, {season->showFrame, 1}});
        for (const auto* level : PassConfig::GetSeason(season->id))
            add(held, level->juniorItem), add(held, level->seniorItem);
        for (const auto& [item, count] : shown) EXPECT_GE(held[item], count) << season->id << ": " << item;

        const auto cards = DataConfig::Get<RechargeAllDataConfig>().All([&](const auto& row) {
            return row.type == RechargeAllConfig::coinType::ePassSeason && row.searchId == season->id;
        });
        ASSERT_EQ(cards.size(), 3u);
        const auto &high = *cards[0], &luxury = *cards[1], &upgrade = *cards[2];
        Goods both = high.reward;
        add(both, upgrade.reward);
        for (const auto& [item, count] : luxury.reward) EXPECT_EQ(both[item], count);
        EXPECT_EQ(both.size(), luxury.reward.size());
        EXPECT_EQ(MoneyConfig::GetCNY(high.money) + MoneyConfig::GetCNY(upgrade.money),
                  MoneyConfig::GetCNY(luxury.money));
        for (const auto& [item, count] : high.showItem) EXPECT_EQ(high.reward.at(item), count);
    }
}

TEST(TablesOfTheGame, ANewSoldierCanBeWonWithoutHim) {
    std::map<int32_t, int32_t> points;
    for (const auto& task : DataConfig::Get<ActivityLimitTimeDataConfig>().values)
        if (task->soldier && task->tasksoldierid != task->soldier)
            points[task->soldier] += SerializationConfigBase::FirstValue(task->reward);
    ASSERT_EQ(points.size(), 3u);
    for (const auto& [soldier, sum] : points)
        EXPECT_GE(sum, TaskAwardConfig::FindMonth(ETaskType::eNewSoldier, soldier).back()->GetTargetCount());
}
