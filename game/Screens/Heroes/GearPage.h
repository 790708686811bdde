#pragma once

#include "engine/UI/ScrollView.h"
#include "game/Screens/Equipment/Gear.h"
#include "game/Screens/UIFormBase.h"

class BagConfig;

namespace VK_UI {

// A page of the hero's screen: what he wears of a kind, and all that he could wear instead. Equipment and relics have
// the same page; the names of its nodes differ.
template <class Piece>
class GearPage : public UIFormBase {
public:
    using Part = typename Gear<Piece>::Part;

    void OnInit(const Value& userdata) override;
    void ShowHero(int32_t heroId);
    // What he doesn't wear, of one part or of all.
    void LoadStorage(Part part);
    // The best piece for each place, in one request.
    Task<> WearBest();

protected:
    GearPage();
    virtual std::string CountText() const = 0;  // of the storage
    void ShowCount() { SetText(m_Count, CountText()); }

private:
    // Of a part, or of all.
    struct Filter {
        Filter(GearPage* page, Part of, std::string path) : Of(of), Choose(page, std::move(path)) {}
        Part Of;
        Bound<Button> Choose;
    };
    struct Place {
        Place(GearPage* page, Part of, std::string path) : Of(of), Node(page, std::move(path)) {}
        Part Of;
        Bound<SceneObject> Node;
    };
    void ShowTiles(const Ref<SceneObject>& list, std::vector<uint64_t> onlyIds);

    int32_t m_hero = 0;
    std::vector<std::unique_ptr<Place>> m_places;
    std::vector<std::unique_ptr<Filter>> m_filters;
    Bound<Engine::ScrollView> m_Storage;
    Bound<Button> m_Dropdown;
    Bound<SceneObject> m_Template;  // the parts to choose from
    Bound<Text> m_CurrentLabel, m_Count, m_Score;
    Bound<Button> m_Best, m_Attribute;
};

// The storage of equipment has room for so many pieces, and can grow.
class EquipmentPage final : public GearPage<VK_Base::Data::EquipmentInfo> {
public:
    void OnInit(const Value& userdata) override;

private:
    std::string CountText() const override;
    Bound<Button> m_Expansion{this, "m_Expansion"};
    Bound<Button> m_SellAll{this, "m_SellAll"};
};

class RelicPage final : public GearPage<VK_Base::Data::RelicEquipmentInfo> {
public:
    void OnInit(const Value& userdata) override;

private:
    std::string CountText() const override;
    Bound<Button> m_FusionAllRelic{this, "m_FusionAllRelic"};
};

// Asks whether the bag shall grow. Hidden until it is opened.
class BagUpUIGroup final : public UIFormBase {
public:
    void Open();

private:
    Task<> Enlarge(const BagConfig& next);
    Bound<Text> m_CurrentNum{this, "m_CurrentNum"};
    Bound<Text> m_NextLevelNum{this, "m_NextLevelNum"};
    Bound<Button> m_Cancel{this, "m_Cancel"};
    Bound<Button> m_UpGrade{this, "m_UpGrade"};
    Bound<Text> m_Price{this, "m_UpGrade/m_Price"};
};

}  // namespace VK_UI
