#pragma once

#include "engine/Pch.h"
#include "game/DuveDez/Msg/FieldAccess.h"
