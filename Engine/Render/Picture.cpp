/*
 * Writes nothing: logs an error with the file's name and returns false.
 */
#include "Engine/Render/Picture.h"

#include "Engine/Base/Log.h"

namespace Engine {

bool SavePicture(const std::string& file)
{
    Log::Error("\"" + file + "\" was not written: nothing is drawn yet.");
    return false;
}

} // namespace Engine
