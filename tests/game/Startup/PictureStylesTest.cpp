#include "game/Startup/PictureStyles.h"

#include <set>

#include "engine/Render/Picture.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Texts/PortraitConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"

using Engine::Picture;

TEST(PictureStyles, EveryHeadHasAFaceOfItsOwn) {
    Bootstrap::SetPictureStyles();
    std::set<std::vector<uint8_t>> faces;
    const auto add = [&](const std::string& name) {
        EXPECT_TRUE(faces.insert(Picture::Load("CharacterPic/" + name + ".png")->Make().Rgba).second) << name;
    };
    for (const auto& head : DataConfig::Get<HeadDataConfig>().values) add(head->icon);
    for (const auto& hero : DataConfig::Get<HeroDataConfig>().values) add(hero->headIcon);
    Picture::SetStyles({});
}

// Without a style, the address decides by chance what a picture shows.
TEST(PictureStyles, NothingThatPlayersOwnLooksAsChanceHasIt) {
    const auto draw = [](const ItemConfig& item) {
        return Picture::Load("ItemIcon/" + item.icon + ".png")->Make().Rgba;
    };
    Bootstrap::SetPictureStyles();
    std::vector<std::vector<uint8_t>> meant;
    const auto& items = DataConfig::Get<ItemDataConfig>().values;
    for (const auto& item : items) meant.push_back(draw(*item));
    Picture::SetStyles({});
    for (size_t i = 0; i < items.size(); ++i) EXPECT_NE(draw(*items[i]), meant[i]) << items[i]->icon;
}
