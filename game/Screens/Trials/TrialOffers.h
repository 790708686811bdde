#pragma once

#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// Soldiers or cards of luck, of which the player may take one.
struct TrialOffer {
    enum Source : uint32_t { Shop = 1, Map = 2 } type = Shop;
    std::vector<uint32_t> ids;
    uint32_t refreshCoin = 0, refreshDiamond = 0;  // how often he has had others shown
};
// Shows what there is: with both, he chooses a soldier first.
void OfferOnIsland(const TrialOffer& soldiers, const TrialOffer& luck);

class TrialOfferForm : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

protected:
    explicit TrialOfferForm(uint32_t kind) : m_kind(kind) {}
    virtual Task<bool> ShowCards(const std::vector<uint32_t>& ids) = 0;
    Task<> Choose(uint32_t id);

private:
    void Load();
    void UpdateCoin();
    Task<> Refresh(bool diamonds);

    const uint32_t m_kind;  // what the server is told of the choice
    TrialOffer m_offer;
    bool m_isRefreshing = false;  // the cards that show are gone by then
    Bound<Button> m_currentTeam{this, "m_currentTeam"};
    Bound<Button> m_Refresh_Coin{this, "m_Refresh_Coin"};
    Bound<Text> m_spendCoinCount{this, "m_Refresh_Coin/m_spendCoinCount"};
    Bound<Text> m_coinLeftCount{this, "m_Refresh_Coin/m_coinLeftCount"};
    Bound<Button> m_Refresh_Diamond{this, "m_Refresh_Diamond"};
    Bound<Text> m_spendDiamondCount{this, "m_Refresh_Diamond/m_spendDiamondCount"};
};

class TrialRecruitUIForm final : public TrialOfferForm {
public:
    TrialRecruitUIForm() : TrialOfferForm(1) {}

private:
    Task<bool> ShowCards(const std::vector<uint32_t>& ids) override;
    Bound<SceneObject> m_CardSelet{this, "m_CardSelet"};
};

class TrialLuckUIForm final : public TrialOfferForm {
public:
    TrialLuckUIForm() : TrialOfferForm(2) {}

private:
    Task<bool> ShowCards(const std::vector<uint32_t>& ids) override;
    Bound<SceneObject> m_LuckSelect{this, "m_LuckSelect"};
};

// One soldier of an occupation joins.
class TrialMapSelectOccUIForm final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Task<> Selected(VK_Base::Occupation occ);

    Bound<Button> m_close{this, "m_close"};
    Bound<Button> m_qishi{this, "m_qishi"}, m_zs{this, "m_zs"}, m_ss{this, "m_ss"}, m_qiangshi{this, "m_qiangshi"},
        m_js{this, "m_js"}, m_qxz{this, "m_qxz"}, m_qss{this, "m_qss"};
};

}  // namespace VK_UI
