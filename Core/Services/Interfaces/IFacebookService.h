#pragma once

#include "Core/Services/ICoreService.h"
#include "Core/Services/Interfaces/EventParameters.h"

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace Halvern::Social {

struct LoginResult;
struct GraphApiResult;
struct ShareResult;
struct InviteResult;

enum class HttpMethod { Get = 0, Post = 1, Delete = 2 };
using FormData = std::map<std::string, std::string>;

// A social network. Until its plug-in is ready, events wait in a queue, and everything else does nothing: its callback
// never comes. Callbacks may be left out. Main thread only.
class IFacebookService : public ICoreService {
public:
    virtual Engine::Event<>& SdkInitialized() = 0;
    virtual Engine::Event<>& ViewWillShow() = 0; // The network's own screen covers the game.
    virtual Engine::Event<>& ViewClosed() = 0;

    virtual bool IsSdkInitialized() const = 0;
    virtual bool IsLoggedIn() const = 0;
    // Happens by itself once the user was asked about the advertising identifier, unless the configuration says
    // otherwise.
    virtual void InitializeSdk() = 0;

    enum class Permission { Read, Publish };
    virtual void FacebookLogin(const std::vector<std::string>& permissions,
        std::function<void(const LoginResult&)> callback, Permission kind = Permission::Read) = 0;
    virtual void FacebookLogout() = 0;

    virtual void LogEvent(const std::string& logEventName) = 0;
    virtual void LogEvent(
        const std::string& logEventName, std::optional<float> valueToSum, const EventParameters& parameters) = 0;
    virtual void LogLevelEvent(int level) = 0;
    virtual void LogCompletedTutorial(const std::string& contentId, bool success) = 0;
    virtual void LogSpentCreditsEvent(
        const std::string& contentId, const std::string& contentType, float totalValue) = 0;

    virtual void GraphApiCall(const std::string& query, HttpMethod method,
        std::function<void(const GraphApiResult&)> callback, const FormData& formData = {}) = 0;
    virtual void ShareLink(const std::string& link, std::function<void(const ShareResult&)> callback) = 0;
    virtual void Invite(const std::string& message, std::function<void(const InviteResult&)> callback) = 0;
};

} // namespace Halvern::Social
