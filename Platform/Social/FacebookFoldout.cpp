/*
 * Puts buttons for the Facebook service on the tester pages: start, login, login state, logout and
 * a test event. FillContent builds the groups, and With wraps each action so that it reaches the
 * service. What the login and the login state answer goes to the plain log.
 */
#include "Core/Logging/Format.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IFacebookService.h"
#include "Core/Services/Interfaces/TesterGUI/ITesterGUIFoldout.h"
#include "Engine/Base/PlainLog.h"
#include "Engine/Types/Types.h"
#include "Platform/Social/FacebookResults.h"

#include <functional>
#include <utility>

namespace Halvern {
namespace Social {
namespace {

// Its answers are shown even where the configuration hides what the framework logs.
class FacebookFoldout final : public TesterGUI::ITesterGUIFoldout {
public:
    std::string Name() const override { return "Facebook"; }

    void FillContent(TesterGUI::IElementFactory& factory) override
    {
        factory.AddSubFactory("Initialize").AddButton("Initialize", With([](IFacebookService& service) {
            service.InitializeSdk();
        }));
        TesterGUI::IElementFactory& login = factory.AddSubFactory("Login");
        login.AddButton("Login", With([](IFacebookService& service) {
            // The empty list names no permission. Until the SDK is initialised the service only
            // warns and does not run the callback, so nothing is printed here.
            service.FacebookLogin({}, [](const LoginResult& result) {
                Engine::PlainLog::Info(
                    Format("FACEBOOK LOGGED IN? :: {0} whole result {1}", result.IsLoggedIn, result));
            });
        }));
        login.AddButton("Is Login In", With([](IFacebookService& service) {
            Engine::PlainLog::Info(Format("FACEBOOK LOGGED IN? :: {0}", service.IsLoggedIn()));
        }));
        login.AddButton("Logout", With([](IFacebookService& service) { service.FacebookLogout(); }));
        // Pressed before the SDK is ready, the event is queued and goes out when initialisation
        // completes.
        factory.AddSubFactory("Events").AddButton(
            "Send test event", With([](IFacebookService& service) { service.LogEvent("Test event"); }));
    }

private:
    static std::function<void()> With(std::function<void(IFacebookService&)> action)
    {
        // The service is looked up at each press, so a button outlives a restart of the services
        // and does nothing while there is none.
        return [action = std::move(action)] {
            if (auto* service = Core::GetService<IFacebookService>())
                action(*service);
        };
    }
};

} // namespace
} // namespace Social

void DescribeFacebookFoldout(Engine::Types& types)
{
    types.Add<Social::FacebookFoldout>("Halvern.Social.FacebookFoldout").Base<TesterGUI::ITesterGUIFoldout>();
}

} // namespace Halvern
