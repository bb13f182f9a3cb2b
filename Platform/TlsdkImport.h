#pragma once

#include <string>

namespace Halvern {

// The settings of the publisher's older kit, for a tool that takes them over. An absent value is empty.
class ITlsdkConfigurationImporter {
public:
    virtual ~ITlsdkConfigurationImporter() = default;

    virtual std::string GetValueAndroid(const std::string& key) const = 0;
    virtual std::string GetValueSamsung(const std::string& key) const = 0;
    virtual std::string GetValueIos(const std::string& key) const = 0;
    virtual bool ContainsKeyAndroid(const std::string& key) const = 0;
    virtual bool ContainsKeySamsung(const std::string& key) const = 0;
    virtual bool ContainsKeyIos(const std::string& key) const = 0;
};

// Takes over the value that the platforms have in common, if there is one. False, after an error is logged, when they
// differ.
bool ImportFromTlsdk(
    const ITlsdkConfigurationImporter& importer, const std::string& key, const char* nodeName, std::string& value);

} // namespace Halvern
