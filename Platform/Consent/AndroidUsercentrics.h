/*
 * Declares the Android end of the Usercentrics consent screens: a proxy that talks to the Java
 * plug-in, and a wrapper that fits it to the common UsercentricsNativeProxyWrapper interface. A
 * show request leaves its callback in the proxy, and the private response methods later hand the
 * result to it. Reinitializing takes no callback.
 */
#pragma once

#include "Engine/Base/Ref.h"
#include "Engine/Bridge/Bridge.h"
#include "Platform/Consent/UsercentricsNativeProxyWrapper.h"

#include <memory>
#include <string>

namespace Halvern::Privacy::Usercentrics {

// Calls the plug-in, which answers on a thread of its own.
class AndroidUsercentricsNativeProxy final : public Engine::Tracked {
public:
    static constexpr const char* JavaProxyClassName = "com.halvern.privacy.usercentrics.CoreUsercentrics";
    static constexpr const char* JavaListenerInterfaceName =
        "com.halvern.privacy.usercentrics.vantorproxy.VantorProxyListener";
    using Callback = UsercentricsNativeProxyWrapper::Callback;

    AndroidUsercentricsNativeProxy();
    void ShowFirstLayerIfNeeded(Callback callback);
    void ShowSecondLayer(Callback callback);
    void ReinitializeConsent();

private:
    void OnResponseReceived(const std::string& responseJsonString);
    void OnResponseFailed(const std::string& errorMessage);

    // Made once in the constructor and passed with both kinds of show request, so a single object
    // receives their answers.
    std::shared_ptr<Engine::Bridge::Object> listener;
    Callback showCallback; // Of the latest request.
};

class AndroidUsercentricsNativeProxyWrapper final : public UsercentricsNativeProxyWrapper {
public:
    void ShowFirstLayerIfNeeded(Callback callback) override;
    void ShowSecondLayer(Callback callback) override;
    void ReinitializeConsent() override;

private:
    AndroidUsercentricsNativeProxy proxy;
};

} // namespace Halvern::Privacy::Usercentrics
