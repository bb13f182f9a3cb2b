#pragma once

#include "Engine/Types/Type.h"

#include <string>
#include <utility>
#include <variant>

// Notes on config nodes for those who write configurations: what values a field may have, and how it is shown. The game
// reads only JsonDisableRemoteChanges.
//
//     .Field("retries", &WebNode::retries, JsonMinimum(1), JsonDescription("How often a request is sent again."))
namespace Halvern {

struct JsonAnnotation : Engine::Mark {
    using Content = std::variant<std::monostate, float, int, std::string>;
    JsonAnnotation(std::string schemaPropertyName, Content value = {})
        : SchemaPropertyName(std::move(schemaPropertyName))
        , Value(std::move(value))
    {
    }
    // Can a field of this type have it? Limits belong to numbers, and a multiple is one of something above zero.
    bool Validate(const Engine::Type& type) const;

    std::string SchemaPropertyName; // The keyword in a schema; empty for a note that has none.
    Content Value;
};

enum class DisplayFidelityLevel { All, Default, Advanced, Basic };

// clang-format off
inline JsonAnnotation JsonTitle(std::string title) { return {"title", std::move(title)}; }
inline JsonAnnotation JsonDescription(std::string description) { return {"", std::move(description)}; }
inline JsonAnnotation JsonMinimum(float value) { return {"minimum", value}; }
inline JsonAnnotation JsonExclusiveMinimum(float value) { return {"exclusiveMinimum", value}; }
inline JsonAnnotation JsonMaximum(float value) { return {"maximum", value}; }
inline JsonAnnotation JsonExclusiveMaximum(float value) { return {"exclusiveMaximum", value}; }
inline JsonAnnotation JsonAlgorithmMinimum(float value) { return {"algorithmMinimum", value}; }
inline JsonAnnotation JsonAlgorithmExclusiveMinimum(float value) { return {"algorithmExclusiveMinimum", value}; }
inline JsonAnnotation JsonAlgorithmMaximum(float value) { return {"algorithmMaximum", value}; }
inline JsonAnnotation JsonAlgorithmExclusiveMaximum(float value) { return {"algorithmExclusiveMaximum", value}; }
inline JsonAnnotation JsonAlgorithmDeviation(float value) { return {"algorithmDeviation", value}; }
inline JsonAnnotation JsonAlgorithmPercentageDeviation(float value) { return {"algorithmPercentageDeviation", value}; }
inline JsonAnnotation JsonMultipleOf(float value) { return {"multipleOf", value}; }
inline JsonAnnotation JsonMinLength(int length) { return {"minLength", length}; }
inline JsonAnnotation JsonMaxLength(int length) { return {"maxLength", length}; }
inline JsonAnnotation JsonPattern(std::string pattern) { return {"pattern", std::move(pattern)}; }
inline JsonAnnotation JsonTextArea() { return {""}; }
inline JsonAnnotation JsonDisplayFidelity(DisplayFidelityLevel level) { return {"displayFidelityLevel", static_cast<int>(level)}; }
// clang-format on

// Patches leave the field alone: a bad one could otherwise keep all later ones away.
struct JsonDisableRemoteChanges : JsonAnnotation {
    JsonDisableRemoteChanges()
        : JsonAnnotation("disableRemoteChanges")
    {
    }
};
// On each node that has such a field: its key in the configuration.
struct GuardedPart : Engine::Mark {
    explicit GuardedPart(std::string key)
        : Key(std::move(key))
    {
    }
    std::string Key;
};

} // namespace Halvern
