#pragma once

#include "game/Tables/Config/DataConfig.h"

// How a form opens and closes; Name is its class.
class UiConfig : public SerializationConfigBase {
public:
    using Table = class UIDataConfig;

    int32_t openAnimationType = 0, closeAnimationType = 0;
    // The form on which it lies: it comes forward with that, and the black-and-white animation fades over from there.
    std::string lastUI;
    float time = 0;  // of that animation, in seconds

    static const Engine::FieldTable& Fields();
};
class UIDataConfig : public DataConfigSerializationBase<UiConfig> {};

// A word that players can't write.
class MaskWordConfig : public SerializationConfigBase {
public:
    using Table = class MaskWordDataConfig;

    std::string text;
    std::vector<std::string> AllMaskWord;  // for designers

    static const MaskWordConfig* Get(int32_t id) { return DataConfig::GetConfig<MaskWordConfig>(id); }
    static const Engine::FieldTable& Fields();
};
class MaskWordDataConfig : public DataConfigSerializationBase<MaskWordConfig> {};

class NoticeConfig : public SerializationConfigBase {
public:
    using Table = class NoticeDataConfig;

    std::string content, start, ending;

    static const Engine::FieldTable& Fields();
};
class NoticeDataConfig : public DataConfigSerializationBase<NoticeConfig> {};

// A mail of the system; title is its heading.
class EmailConfig : public SerializationConfigBase {
public:
    using Table = class EmailDataConfig;

    std::string content;
    std::string addresser;  // who sends it
    int32_t type = 0;

    static const EmailConfig* Get(int32_t id) { return DataConfig::GetConfig<EmailConfig>(id); }
    static const Engine::FieldTable& Fields();
};
class EmailDataConfig : public DataConfigSerializationBase<EmailConfig> {};

// A building or feature that opens as the player gets on.
class LockConfig : public SerializationConfigBase {
public:
    using Table = class LockDataConfig;

    enum Condition : int32_t { CityLevel = 1, StoryLevel = 2 };  // reached, passed

    int32_t func = 0;  // what it locks
    IntMap unlock;     // condition -> level
    std::string icon;
    std::string lockText;  // key, shown while locked

    bool IsOpen(int32_t cityLevel, int32_t storyLevel) const;
    static const Engine::FieldTable& Fields();
};
class LockDataConfig : public DataConfigSerializationBase<LockConfig> {};
