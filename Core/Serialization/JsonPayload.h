#pragma once

#include "Core/Files/WebRequest.h"
#include "Core/Serialization/Json.h"

namespace Halvern::Web::JsonPayload {

// Carries a described object as JSON.
template<class T>
WebRequestPayload CreatePostFromObject(const T& value)
{
    return {Json::SerializeToString(value), "application/json"};
}

} // namespace Halvern::Web::JsonPayload
