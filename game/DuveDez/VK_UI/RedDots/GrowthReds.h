#pragma once

#include "game/DuveDez/Msg/MsgFwd.h"
#include "game/DuveDez/VK_UI/RedDots/BaseRed.h"
#include "game/DuveDez/VK_UI/State/HeroState.h"

class TalentNewConfig;
class TaskAwardConfig;

// Dots of the line-up, talent, temple, summoning and sign-in screens.
namespace VK_UI::RedDots {

// A line-up, and its rows, which can rise a level
class LineupTitle final : public BaseRed {
public:
    explicit LineupTitle(int32_t lineup) : mLinepId(lineup) {}
    void Ready() override;
    void UpdateRed(UIFormBase& screen) override { Light(screen, "ShowTitleRed", mLinepId); }

private:
    const int32_t mLinepId;
};
class LineupLvItem final : public BaseRed {
public:
    explicit LineupLvItem(int32_t group) : mGroupId(group) {}
    bool Need() const override { return LineUpNewUIFormState::isCanLv(mGroupId); }
    void UpdateRed(UIFormBase& screen) override { Light(screen, "ShowItemRed", mGroupId); }

private:
    const int32_t mGroupId;
};

// A talent that the player can afford; mId is its place in the tree
class Talent final : public BaseRed {
public:
    Talent(const TalentNewConfig& row, int32_t id) : mConfig(row), mId(id) {}
    bool Need() const override;
    void UpdateRed(UIFormBase& screen) override { Light(screen, "ShowTalentRed", mId); }

private:
    const TalentNewConfig& mConfig;
    const int32_t mId;
};

// The pages of the temple. What the player owns and hasn't brought there yet waits, and so do the rewards of its bar.
class TemplePage : public BaseRed {
public:
    using PageType = TempleUIFormState::PageType;
    explicit TemplePage(PageType type) : mType(type) {}
    void Ready() override;
    void UpdateRed(UIFormBase& screen) override { Light(screen, "ShowLeftRed", mType); }

private:
    const PageType mType;
};
using TempleLeftButton = TemplePage;
using TempleSonButton = TemplePage;
class TempleItem final : public BaseRed {
public:
    explicit TempleItem(const SerializationConfigBase& row) : config(row) {}
    bool Need() const override { return TempleUIFormState::IsPending(config); }

private:
    const SerializationConfigBase& config;
};
class TempleReward final : public BaseRed {
public:
    explicit TempleReward(int32_t step) : mId(step) {}
    bool Need() const override { return TempleUIFormState::CanTack(mId); }
    void UpdateRed(UIFormBase& screen) override { Light(screen, "ShowReward", mId); }

private:
    const int32_t mId;
};

// No wish has been chosen in a pool that grants one
class SelectShenHua final : public BaseRed {
public:
    SelectShenHua(int32_t pool, std::shared_ptr<Msg::S2CGetNormDrawCards> data)
        : mPoolID(pool), mData(std::move(data)) {}
    bool Need() const override;
    void UpdateRed(UIFormBase& screen) override { Light(screen, "ShowSelectShenHuaRed"); }

    const int32_t mPoolID;

private:
    const std::shared_ptr<Msg::S2CGetNormDrawCards> mData;
};

// A reward for a number of days of the sign-in
class RechargeSignBar final : public BaseRed {
public:
    explicit RechargeSignBar(const TaskAwardConfig& row) : mConfig(row) {}
    bool Need() const override;
    void UpdateRed(UIFormBase& screen) override;

private:
    const TaskAwardConfig& mConfig;
};

}  // namespace VK_UI::RedDots
