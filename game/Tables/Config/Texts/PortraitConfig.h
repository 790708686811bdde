#pragma once

#include "game/Tables/Config/DataConfig.h"

// What players adorn themselves with: the picture of the head, the frame around it, the title. `block` and `bNew` are
// set by the profile for what the player has, and hasn't seen yet.
class HeadConfig : public SerializationConfigBase {
public:
    using Table = class HeadDataConfig;

    Rank rank = Rank::Default;
    std::string des;  // key
    std::string icon;
    mutable bool block = false, bNew = false;

    static const Engine::FieldTable& Fields();
};
class HeadDataConfig : public DataConfigSerializationBase<HeadConfig> {};

class FrameConfig : public SerializationConfigBase {
public:
    using Table = class FrameDataConfig;

    Rank rank = Rank::Default;
    std::string des;  // key
    std::string icon;
    mutable bool block = false, bNew = false;

    static const Engine::FieldTable& Fields();
};
class FrameDataConfig : public DataConfigSerializationBase<FrameConfig> {};

class TitleConfig : public SerializationConfigBase {
public:
    using Table = class TitleDataConfig;

    Rank rank = Rank::Default;
    std::string des;  // key
    std::string icon;
    std::string itemIcon;  // where the title is shown as an item
    mutable bool block = false, bNew = false;

    static const Engine::FieldTable& Fields();
};
class TitleDataConfig : public DataConfigSerializationBase<TitleConfig> {};
