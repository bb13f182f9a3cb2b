#pragma once

#include "Core/Configuration/Config.h"

#include <memory>
#include <string_view>

namespace Halvern {

// Loads the built-in configuration ("Core/config", or its compressed twin) and lays patches over it. A permanent patch
// is stored and stays in force until the next one, or until the game comes with another built-in configuration.
//
// In the built-in text, and only there, a value "file:Texts/English" stands for the content of that JSON file.
//
// A patch is JSON in the shape of the configuration that holds only what changes. It never removes anything: arrays are
// patched element by element, and null gives a member its default back.
class ConfigTools {
public:
    // The configuration of this run, made at the first request, the stored patch included. Throws
    // InvalidJsonFormatException when the built-in text is broken.
    static std::shared_ptr<Config> LoadConfig(bool forceReload = false);
    // The next request loads it again.
    static void ResetConfigCache();

    // Changes the configuration of this run and its nodes. What the last permanent patch changed goes back first. A
    // broken patch is logged and changes nothing.
    static void ApplyPatch(std::string_view patchText, bool permanent);

    static bool HasStoredPatch();
    // The next start does without it; this run keeps its values.
    static void DeleteLastConfigPatch();
};

} // namespace Halvern
