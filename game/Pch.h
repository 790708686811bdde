#pragma once

#include "engine/Pch.h"
