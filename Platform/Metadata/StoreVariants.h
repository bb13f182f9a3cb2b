#pragma once

#include "Engine/Types/Type.h"

#include <cstdint>
#include <string>
#include <utility>

// Settings that differ from store to store. The marks wait for a tool of the build that fills such fields in from the
// record of the store; until there is one, they stand in the configuration like any other.
namespace Halvern::Metadata {

// clang-format off
enum class Store : std::int32_t {
    invalid, ios, google_play, amazon, samsung, huawei, xiaomi, steam, azerion, epic_android, one_store, nintendo,
    windows, webgl, bemobi, now_gg, epic, crazy_games, other,
};
// clang-format on

enum class StorePlatform : std::int32_t {
    Unknown = 0,
    Any = 1,
    None = 2,
    Apple = 3,
    Android = 4,
    WebGL = 5,
    NintendoSwitch = 6,
    DesktopWindows = 7,
    DesktopMac = 8,
    Steam = 9,
};

// On a field: the key of its value in that record.
struct ImportedId : Engine::Mark {
    static constexpr const char* Store = "store";
    static constexpr const char* VariantName = "variant_name";
    static constexpr const char* Platform = "variant_platform";

    explicit ImportedId(std::string fieldId, StorePlatform storePlatform = StorePlatform::Any)
        : fieldId(std::move(fieldId))
        , storePlatform(storePlatform)
    {
    }
    std::string fieldId;
    StorePlatform storePlatform;
};

// On a configuration node: only for this platform are its fields filled in.
struct ImportedIdPlatformConstraintAttribute : Engine::Mark {
    explicit ImportedIdPlatformConstraintAttribute(StorePlatform storePlatform)
        : storePlatform(storePlatform)
    {
    }
    StorePlatform storePlatform;
};

} // namespace Halvern::Metadata
