#pragma once

#include "engine/Pch.h"
#include "game/Tables/Messages/FieldAccess.h"
