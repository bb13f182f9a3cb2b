/*
 * Merges a setting of the older kit from its Android and iOS values into one, and refuses when
 * both are present but different.
 */
#include "Platform/TlsdkImport.h"

#include "Core/Logging/Log.h"

namespace Halvern {

bool ImportFromTlsdk(
    const ITlsdkConfigurationImporter& importer, const std::string& key, const char* nodeName, std::string& value)
{
    const std::string android = importer.GetValueAndroid(key);
    const std::string ios = importer.GetValueIos(key);
    if (!android.empty() && !ios.empty() && android != ios) {
        Log::ErrorFormat(
            "{0} error importing configuration from plist. Value of '{1}' in AndroidParameters '{2}' is not "
            "equal to value in iOS plist '{3}'. Make sure they are the same and import again.",
            nodeName, key, android, ios);
        return false;
    }
    // A value present on one platform is enough: "a" and an empty one give "a". If both are empty,
    // value keeps what the caller had in it, and the result is still true.
    if (!android.empty() || !ios.empty())
        value = android.empty() ? ios : android;
    return true;
}

} // namespace Halvern
