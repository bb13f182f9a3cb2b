#pragma once

#include "Core/Serialization/Json.h"

#include <string>
#include <string_view>
#include <vector>

// A list of described values as a document: {"Items":[...]}.
namespace JSON {

template<class T>
std::string ToJson(const std::vector<T>& items, bool prettyPrint = false)
{
    const std::string text = "{\"Items\":" + Halvern::Json::SerializeToString(items) + "}";
    return prettyPrint ? Halvern::Json::PrettyPrintJson(text) : text;
}

// Empty without "Items". Throws InvalidJsonFormatException.
template<class T>
std::vector<T> FromJson(std::string_view text)
{
    std::vector<T> items;
    if (const auto list = Halvern::Json::GetPropertyTreeFromJson(text)->GetPropertyTree("Items"))
        Halvern::Json::DeserializeInto(Engine::TypeOf<std::vector<T>>(), &items, *list);
    return items;
}

} // namespace JSON
