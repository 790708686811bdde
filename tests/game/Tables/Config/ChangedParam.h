#pragma once

#include "game/Tables/Config/Texts/ParamConfig.h"

// A parameter of the game has another text as long as this lives. The other tables stay as they are.
class ChangedParam {
public:
    ChangedParam(int32_t id, std::string text)
        : m_row(const_cast<ParamConfig&>(*DataConfig::GetConfig<ParamConfig>(id))),
          m_text(std::exchange(m_row.param, std::move(text))) {}
    ~ChangedParam() { m_row.param = m_text; }
    ChangedParam(const ChangedParam&) = delete;

private:
    ParamConfig& m_row;
    const std::string m_text;
};
