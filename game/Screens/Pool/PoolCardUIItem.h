#pragma once

#include "game/Screens/UIFormBase.h"
#include "game/Tables/Config/DataConfig.h"

class HeroConfig;
class SoldierConfig;

namespace VK_UI {

struct RewardItemDetail;

// Something that was summoned, among the others; opened with its Msg::Item.
class PoolCardUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    // Those of a list leap in one after the other, out of line.
    static void EnterAll(const Ref<SceneObject>& list);

private:
    void Enter(float shift, double delay);
    void ShowSoldier(const SoldierConfig& soldier);
    void ShowHero(const HeroConfig& hero);
    void ShowItem(::Rank rank);
    void ShowIcon(const Ref<SceneObject>& place, std::vector<RewardItemDetail> thing, float scale);
    void ShowPic(const std::string& picture, float x, float y, float scale);

    Bound<SceneObject> m_Body{this, "m_Body"};
    Bound<SceneObject> m_db{this, "m_db"};  // of a unit
    Bound<SceneObject> m_RareDb{this, "m_db/m_RareDb"};
    Bound<SceneObject> m_EpicDb{this, "m_db/m_EpicDb"};
    Bound<SceneObject> m_LegendDb{this, "m_db/m_LegendDb"};
    Bound<Image> m_character{this, "m_db/m_character"};
    Bound<SceneObject> m_itemdb{this, "m_itemdb"};  // of a thing
    Bound<SceneObject> m_Rbj{this, "m_itemdb/m_Rbj"};
    Bound<SceneObject> m_Ebj{this, "m_itemdb/m_Ebj"};
    Bound<SceneObject> m_Lbj{this, "m_itemdb/m_Lbj"};
    Bound<Button> m_light{this, "m_light"};
    Bound<Image> m_ocp{this, "m_ocp"};
    Bound<Image> m_rank{this, "m_rank"};
    Bound<Text> m_name{this, "m_name"};
    Bound<SceneObject> m_shadow{this, "m_shadow"};  // the pieces that a double has become
    Bound<SceneObject> m_item{this, "m_itemdb/m_item"};
};

}  // namespace VK_UI
