/*
 * An interface for attaching keyed values, log lines and a user identifier to crash reports,
 * handing over exception messages and switching collection on or off.
 */
#pragma once

#include "Core/Services/ICoreService.h"

#include <exception>
#include <string>

namespace Halvern::Firebase {

// Reports of crashes, and what they carry along.
class IFirebaseCrashlyticsService : public ICoreService {
public:
    virtual void SetCustomKey(const std::string& key, const std::string& value) = 0;
    virtual void SetCustomKey(const std::string& key, int value) = 0;
    virtual void SetCustomKey(const std::string& key, float value) = 0;
    virtual void SetCustomKey(const std::string& key, bool value) = 0;
    // Without this overload a literal such as "quarry" would arrive as true: pointer to bool is a
    // built-in conversion and wins over constructing a std::string. The value must not be null.
    void SetCustomKey(const std::string& key, const char* value) { SetCustomKey(key, std::string(value)); }
    virtual void LogMessage(const std::string& message) = 0;
    virtual void SetUserId(const std::string& identifier) = 0;
    [[deprecated("Sends nothing; give the message.")]] virtual void LogException(const std::exception& exception) = 0;
    virtual void LogException(const std::string& exceptionMessage) = 0;
    virtual void SetCrashlyticsCollectionEnabled(bool enabled) = 0;
};

} // namespace Halvern::Firebase
