/*
 * Tells whether a data serializer works in binary or JSON.
 */
#pragma once

namespace Halvern::Data {

enum class SerializationFormat { Binary = 0, Json = 1 };

} // namespace Halvern::Data
