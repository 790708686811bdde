#pragma once

#include <optional>

#include "game/Account/Data/AccountRecords.h"
#include "game/Account/Data/AttributeDetail.h"
#include "game/Framework/Data/Data.h"

class SoulSealConfig;
namespace Msg {
class Equipment;
class Hero;
class OpEquipment;
class OpHero;
class OpItem;
class OpRelic;
class OpSoldier;
class S2CBuildLevelUp;
class S2CGetBarrierInfo;
class S2CGetBuilds;
class S2CGetEquipments;
class S2CGetHeroes;
class S2CGetItems;
class S2CGetRelic;
class S2CGetResourceBarrierInfo;
class S2CGetRole;
class S2CGetSoldiers;
class S2CGetUnlockInfo;
class S2CTakeBarrierAdoptReward;
class S2CTalentActivation;
class S2CUnlock;
}  // namespace Msg

namespace VK_Base::Data {

// The player's account as the server last told it, and the numbers that follow from it. There is one instance; the
// handlers of the server's messages write it, and screens and battles read it. A new log-in starts with a new one.
//
// Every source of bonuses (talents, equipment ...) has a record of its own in each unit. An Active... function gives
// all units a new record for its source and fills it from the account, so it can be called at any time, and twice.
class AccountInfo {
public:
    using Heroes = std::vector<std::shared_ptr<HeroAttributeDetail>>;
    using Soldiers = std::vector<std::shared_ptr<SoldierAttributeDetail>>;

    AccountInfo();
    static AccountInfo& GetInstance();
    static void RecreateInstance();

    // --- What the server told. An empty optional is something that it hasn't told yet.
    std::optional<Engine::OrderedMap<int32_t, int32_t>> accountItems;  // item -> count
    std::vector<HeroInfo> accountHeroInfos;
    std::vector<SoldierInfo> accountSoldierInfos;
    std::vector<EquipmentInfo> accountEquipmentInfos;
    std::vector<RelicEquipmentInfo> accountRelicEquipmentInfos;
    std::optional<RoleInfo> accountRoleInfo;
    std::optional<BuildInfo> accountBuildInfo;
    std::vector<MainLevelChapterInfo> accountMainLevelChapterInfos;
    std::vector<MapInfo> accountMapInfos;
    std::vector<int32_t> accountUnlockFunc;
    int32_t accountCurrentMapId = 0;
    int32_t accountCurrentResourceMapId = 0;
    std::optional<TalentArcanaData> mTalentArcanaData;
    bool isGm = false;
    Engine::OrderedMap<std::string, ::Data> clientDataList;
    std::vector<uint32_t> mFates;
    std::vector<uint32_t> mPotential;  // of the temple
    std::vector<uint32_t> mHead;
    std::vector<uint32_t> mFrame;
    std::vector<uint32_t> mTitle;

    // --- What follows from it: one for each hero and soldier, in their order.
    Heroes accountHeroAttributeDetails;
    Soldiers accountSoldierAttributeDetails;
    std::shared_ptr<ExtraAttribute> GlobalPropertiesToHeroAndSoldier = std::make_shared<ExtraAttribute>();  // temple
    std::shared_ptr<ExtraAttribute> GlobalPropertiesToArray = std::make_shared<ExtraAttribute>();           // line-up

    static inline std::vector<SoldierData>& mSoldierDatas = PerSession();

    // --- Items and role
    void InitItems(const Msg::S2CGetItems& s2CGetItems);
    void ChangeItems(const Msg::OpItem& opItem);
    static int32_t GetItemCount(int32_t itemID);
    bool CanAfford(const Engine::OrderedMap<int32_t, int32_t>& dictionary) const;
    // The rows of the owned items from minID up to, but without, maxID. A null for an item without a row.
    template <class T>
    std::vector<const T*> GetItemConfigs(int32_t minID, int32_t maxID) const {
        std::vector<const T*> rows;
        for (int32_t id = minID; id < maxID; ++id) {
            if (accountItems && accountItems->contains(id)) rows.push_back(DataConfig::GetConfig<T>(id, true));
        }
        return rows;
    }
    void InitRoleInfo(const Msg::S2CGetRole& s2CGetRole);
    void ChangeCurrentHero(int32_t id);  // he leads from now on
    // The player only looks at him: bonuses are as if he led, until 0 ends that.
    void LookAtHero(int32_t id);
    void ChangeCurrentBG(int32_t id);

    // --- What the client keeps on the server, under keys
    // Sends everything that is kept; what doesn't arrive goes with the next call.
    static void SaveClientData(const std::string& key, const Engine::Value& value);
    static Engine::Value GetClientData(const std::string& key);

    // --- Progress
    void InitMapInfo(const Msg::S2CGetBarrierInfo& s2CGetBarrierInfo);
    void InitResourceMapInfo(const Msg::S2CGetResourceBarrierInfo& s2CGetResourceBarrierInfo);
    void TakeBarrierMainLevelReward(const Msg::S2CTakeBarrierAdoptReward& s2CTakeBarrierAdoptReward);
    void ChangeBarrierAdoptAward(int32_t id, int32_t takeNum);
    void InitBuildInfo(const Msg::S2CGetBuilds& s2CGetBuilds);
    void ChangeBuildLevel(const Msg::S2CBuildLevelUp& s2CBuildLevelUp);
    void InitUnlockFunc(const Msg::S2CGetUnlockInfo& data);
    void ChangeUnlockFunc(const Msg::S2CUnlock& data);
    void UpGradeBag(int32_t level);

    // --- Heroes and soldiers
    void InitHeroInfos(const Msg::S2CGetHeroes& reply);
    void HeroInfoChange(const Msg::OpHero& delta);
    void InitSoldierInfos(const Msg::S2CGetSoldiers& reply);
    void ChangeSoldierInfos(const Msg::OpSoldier& delta);
    // Make the units' numbers anew. During a battle only when they must: the fighters were made from the old ones.
    void RefreshHeroDetails(bool bMustRefresh);
    void RefreshSoldierDetails(bool bMustRefresh);
    static void InitSoldierData();
    static SoldierData* TryFindSoldier(int32_t id);
    // Of the hero who fights, or else of the current one. Null when he has none.
    std::shared_ptr<HeroAttributeDetail> GetCurrentHeroAttributeDetail() const;
    std::shared_ptr<HeroAttributeDetail> FindHeroDetail(int32_t id) const;
    std::shared_ptr<SoldierAttributeDetail> FindSoldierDetail(int32_t id) const;
    void UnLockHeroSkill(int32_t hero, int32_t skill);

    // --- Equipment and relics
    void InitEquipmentInfos(const Msg::S2CGetEquipments& reply);
    void ChangeEquipmentInfos(const Msg::OpEquipment& delta);
    void InitRelicEquipmentInfos(const Msg::S2CGetRelic& reply);
    void ChangeRelicEquipmentInfos(const Msg::OpRelic& delta);
    void ActiveEquipmentAttribute();
    void ActiveRelicAttribute();

    // --- The other sources of bonuses
    void ResetArributeList();
    void TalentNewActivation();
    void TalentActivation(const Msg::S2CTalentActivation& s2CTalentActivation);
    void ActiveTalentAttribute();
    void InvokeHeroTalent(int32_t id, int32_t kind, int32_t value);
    void AddHeroEnhancementRefreshNum(int32_t heroID, int32_t num);
    void AddHeroLuckRefreshNum(int32_t heroID, int32_t num);
    void AddHeroEliteLuckNum(int32_t heroID, int32_t num);
    void ActiveMainCityAttribute();
    void ActiveStarAttribute();
    void ActivePotentialAttribute();
    void LoadLineupLv();  // and the next but one: call it whenever the line-up has changed
    void LoadGlobalProperties();
    void AddDataToGlobal(int32_t attribute, float value);
    void LoadArrayProperties();
    void AddDataToArray(const std::vector<float>& data);

    // Soul marks: a record for each AffectAttributeTargetType.
    using HunYin = std::array<ExtraAttribute, static_cast<size_t>(AffectAttributeTargetType::eMax)>;
    // bZongDe: what it gives to all units, instead of what it gives to the soldier himself.
    static HunYin TotalHunYinAttributesByConfg(const SoulSealConfig& config, bool bZongDe);
    // Empty when the tables have no soul mark of that level for the soldier.
    static std::optional<HunYin> TotalHunYinAttribute(int32_t solderID, int32_t hunYinLevel);
    static std::optional<HunYin> TotalZongDeHunYinAttribute(int32_t solderID, int32_t hunYinLevel);
    HunYin TotalAllHunYin() const;
    void RefreshHunYinAttribute();
    void RefreshHeroHunYinAttribute();

private:
    struct WornKind;
    void ActiveWorn(const WornKind& kind);
    // The skills, luck cards and card weights that his equipment and relics give to a hero.
    void GrantWornEffects(HeroAttributeDetail& hero);
    // Gives every unit a new record for one source.
    void NewRecords(std::shared_ptr<ExtraAttribute> AttributeDetailClass::*source, std::string_view label);
    void ApplyPotentials(const PotentialMap& potentials, int32_t self, ExtraAttribute* skills);
    void Apply(std::span<const AttributeBonus> bonuses, OutsideEnhancementTye source);
    void ApplyTalentEntry(uint32_t talent, const std::vector<float>& entry);
    void RunBonusPasses();
};

}  // namespace VK_Base::Data
