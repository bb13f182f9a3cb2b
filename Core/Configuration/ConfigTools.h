#pragma once

#include "Core/Configuration/Config.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace Halvern {

// Loads the built-in configuration ("Core/config", or its compressed twin) and lays patches over it. A permanent patch
// is stored and stays in force until the next one, or until the game comes with another built-in configuration.
//
// In the built-in text, and only there, a value "file:Texts/English" stands for the content of that JSON file.
//
// A patch is JSON in the shape of the configuration that holds only what changes. It never removes anything: arrays are
// patched element by element, and null gives a member its default back. Fields with JsonDisableRemoteChanges stay as
// they are.
class ConfigTools {
public:
    // The configuration of this run, made at the first request, the stored patch included. Throws
    // InvalidJsonFormatException when the built-in text is broken.
    static std::shared_ptr<Config> LoadConfig(bool forceReload = false);
    // Of this text, with the stored patch; it does not become that of this run. Throws likewise.
    static std::shared_ptr<Config> LoadConfigFromText(const std::optional<std::string>& configText);
    static std::shared_ptr<Config> LoadConfigFromFile() { return LoadConfigFromText(LoadConfigText()); }
    // None when the game has no configuration.
    static std::optional<std::string> LoadConfigText();
    // Without any patch; read anew at each call.
    static std::shared_ptr<PropertyTree> LoadBuiltIn();
    // Of the built-in text as it was loaded last; empty without one.
    static std::string GetConfigHash();
    static std::string GetChecksum(std::string_view text);
    static bool ValidateHash(std::string_view text) { return GetChecksum(text) == GetConfigHash(); }
    // The file is the one that the program was built with.
    static bool IsConfigFileUnchanged();
    // The next request loads it again.
    static void ResetConfigCache();

    // Changes the configuration of this run and its nodes. What the last permanent patch changed goes back, as after a
    // restart. A patch that is broken, or no object, is logged and changes nothing.
    static void ApplyPatch(std::string_view patchText, bool permanent);
    // Can be read as one; whether its values make sense is another question.
    static bool IsPatch(std::string_view text);

    static bool HasStoredPatch();
    // The next start does without it; this run keeps its values.
    static void DeleteLastConfigPatch();
};

} // namespace Halvern
