#pragma once

#include "Core/Configuration/Config.h"
#include "Core/Exceptions/Exceptions.h"
#include "Core/Logging/Log.h"
#include "Core/Serialization/Json.h"
#include "Core/Serialization/ReflectionUtility.h"

// The everyday types of the framework, for the modules and the game.
using Halvern::Exceptions;
using Halvern::Format;
using Halvern::Json;
using Halvern::Log;
using Halvern::SmartProperty;
using Halvern::Utility::ReflectionUtility;
