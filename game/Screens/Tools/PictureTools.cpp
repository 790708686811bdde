/*
 * Turns names and enumeration members into picture addresses and loads them. Pictures go through
 * Load, with PictureIn before it where a table gives the name; only the folder differs between the
 * callers.
 */
#include "game/Screens/Tools/PictureTools.h"

#include "engine/Assets/Assets.h"
#include "engine/Core/Log.h"

namespace VK_UI::VKTools {
namespace {

Picture Load(const char* folder, std::string_view name) {
    // No name is a normal case and stays silent, whereas a name without a file is logged. Both
    // give an empty picture, so callers have to expect one.
    if (name.empty()) return {};
    const std::string address = folder + std::string(name) + ".png";
    Picture picture = Engine::Picture::Load(address);
    if (!picture) Engine::Log::Error("No exist png : " + address);
    return picture;
}

// The picture for a member of an enumeration, from 0; there are gaps.
template <class E, size_t N>
Picture PictureIn(const char* const (&names)[N], E member) {
    // A negative member becomes a huge index and fails the same test as one past the end.
    const auto index = static_cast<size_t>(member);
    return index < N && names[index] ? Load("ItemIcon/", names[index]) : Picture();
}

// In these three tables the position is the member's numeric value, so an entry put in the middle
// shifts all that follow. A value without a picture needs a nullptr to hold its place.
constexpr const char* OccupationSigns[] = {"zytb_8", "zy_6", "zy_5", "zy_3", "zy_4", "zy_2", "zy", "zy_1"};
constexpr const char* SoldierRankSigns[] = {nullptr,      nullptr,      nullptr, "ui20_tb_xy", "ui20_tb_ss",
                                            "ui20_tb_xj", "ui20_tb_cq", nullptr, "ui20_tb_yx"};
// Neighbouring ranks can share a frame: 5 and 6 both get ui20_tb_j.
constexpr const char* ItemRankFrames[] = {nullptr,     "ui20_tb_b", "ui20_tb_lv", "ui20_tb_l", "ui20_tb_z",
                                          "ui20_tb_j", "ui20_tb_j", "ui20_tb_h",  "ui20_tb_h"};

}  // namespace

Picture GetCharacterPicByStr(const std::string& name) {
    return Load("CharacterPic/", name);
}
Picture GetPicBackGroundByStr(const std::string& name) {
    return Load("PicBackGround/", name);
}
Picture GetItemIconByStr(const std::string& name) {
    return Load("ItemIcon/", name);
}
Picture GetOcpImg(VK_Base::Occupation occupation) {
    return PictureIn(OccupationSigns, occupation);
}
Picture GetRankBySoldierRank(Rank rank) {
    return PictureIn(SoldierRankSigns, rank);
}
Picture GetRankByItemRank(Rank rank) {
    return PictureIn(ItemRankFrames, rank);
}

// Only puts the address together; nothing is loaded or checked here.
std::string GetSpineAddressByName(const std::string& name) {
    return "CharacterSpine/" + name + std::string(Engine::Assets::TemplateExtension);
}

}  // namespace VK_UI::VKTools
