#pragma once

#include <functional>
#include <string>
#include <utility>

namespace Halvern::Data {

// How an operation on saved data ended.
struct DataOperationResult {
    bool isSuccess = true;
    std::string errorCode;    // One of DataErrorCodes after a failure.
    std::string errorDetails; // For logs and support; often empty.

    static DataOperationResult Failure(std::string code, std::string details = {})
    {
        return {false, std::move(code), std::move(details)};
    }
};

// Told the outcome once, on the main thread, possibly inside the call that it was given to. May be empty.
using DataCallback = std::function<void(const DataOperationResult&)>;

inline void Answer(const DataCallback& callback, const DataOperationResult& result = {})
{
    if (callback)
        callback(result);
}

namespace DataErrorCodes {

constexpr const char* SerializationError = "serialization_error";
constexpr const char* PropertyNotFound = "property_not_found";
constexpr const char* ContainerNotFound = "container_not_found";
constexpr const char* ProfileNotFound = "profile_not_found";
constexpr const char* CannotSaveData = "cannot_save_data";
constexpr const char* CombinedOperationFailed = "combined_operation_failed";
constexpr const char* InvalidOperation = "invalid_operation";
constexpr const char* OperationNotSupported = "operation_not_supported";
constexpr const char* InitializationFailed = "initialization_failed";

} // namespace DataErrorCodes
} // namespace Halvern::Data
