#pragma once

#include "Core/Services/Interfaces/IAssetRequest.h"

#include <string_view>

namespace Halvern::Assets {

// Empty for a number that is no code.
std::string_view GetMessage(AssetsRequestStatusCode code);
// From a code of the framework's downloader.
AssetsRequestStatusCode AnalyzeFileDownloaderStatusCode(int code);

} // namespace Halvern::Assets
