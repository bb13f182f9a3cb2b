/*
 * Plays the Java class of the Facebook plug-in with a guest login, and with screens that ask the
 * player to confirm or cancel. Calls that merely report something are written to the log. The
 * other methods share one State, which holds the listener given to init and whether the player is
 * logged in. init has to come before any login, share or invitation, because these tell that
 * listener when the game is hidden and shown again. Results go to the listener that comes last in
 * each call's arguments.
 */
#include "Core/Text/LocalizedText.h"
#include "Engine/Base/MainThread.h"
#include "Engine/StandIns/StandInScreen.h"
#include "Engine/Types/Types.h"
#include "Platform/Social/FacebookService.h"
#include "Platform/StandIns/WriteDown.h"

#include <memory>
#include <string>

namespace Halvern {
namespace Social {
namespace {

namespace Bridge = Engine::Bridge;

// A network without users: the player can log in as a guest, and nobody reads what he shares.
class SocialNetworkStandIn final : public Bridge::Object {
public:
    // The state lives outside the object and is owned by the methods that capture it, because the
    // method table has to exist before the base class is constructed.
    SocialNetworkStandIn()
        : Object(FacebookService::SdkClassName, Methods(std::make_shared<State>()))
    {
    }

private:
    struct State {
        std::shared_ptr<Object> listener; // Of the start.
        bool isInitialized = false;
        bool isLoggedIn = false;
    };

    static std::map<std::string, Method> Methods(const std::shared_ptr<State>& state)
    {
        auto methods = WriteDown("Social network",
            {"activateApp", "setDataProcessingOptions", "setAutoLogAppEventsEnabled", "setAdvertiserTrackingEnabled",
                "logAppEvent"});
        methods["isInitialized"] = [state](Bridge::Arguments) -> Bridge::Value { return state->isInitialized; };
        methods["isLoggedIn"] = [state](Bridge::Arguments) -> Bridge::Value { return state->isLoggedIn; };
        methods["init"] = [state](Bridge::Arguments arguments) {
            state->listener = Bridge::ToObject(arguments.back());
            // The flag is set in the posted task just before onInitComplete, so a listener that
            // asks isInitialized from its callback hears true.
            Engine::MainThread::Post([state] {
                state->isInitialized = true;
                state->listener->Call("onInitComplete");
            });
            return Bridge::Value();
        };
        // Both kinds of login share one asker. The function runs when the player confirms, so
        // cancelling leaves isLoggedIn as it was.
        methods["logInWithReadPermissions"] = methods["logInWithPublishPermissions"] =
            Asker(state, "social.log_in", [state] {
                state->isLoggedIn = true;
                return R"({"user_id":"guest","permissions":["public_profile"]})";
            });
        methods["logOut"] = [state](Bridge::Arguments) {
            state->isLoggedIn = false;
            return Bridge::Value();
        };
        // Fails at once, without a screen and without needing init.
        methods["api"] = [](Bridge::Arguments arguments) {
            return Bridge::ToObject(arguments.back())
                ->Call("onResult", R"({"error":"The network cannot be reached."})");
        };
        methods["shareLink"] = Asker(state, "social.share", [] { return R"({"post_id":"1"})"; });
        methods["appRequest"] = Asker(state, "social.invite", [] { return R"({"request":"1","to":[]})"; });
        return methods;
    }

    // Shows what the caller wants on the network's own screen, and passes on what the player says to it.
    static Method Asker(
        const std::shared_ptr<State>& state, const char* titleKey, const std::function<std::string()>& accept)
    {
        // titleKey is kept as a bare pointer and read when the method is called, so it must point
        // to text that lives as long as the method, such as a literal.
        return [state, titleKey, accept](Bridge::Arguments arguments) {
            // The first argument is shown if it is text. If it is something else, such as the
            // listener of a call with no other argument, the screen has an empty text.
            const auto* text = std::get_if<std::string>(&Bridge::Argument(arguments, 0));
            state->listener->Call("onHideVantor", true);
            Engine::StandInScreen::Show({.title = LocalizedText(titleKey),
                                            .text = text ? *text : "",
                                            .buttons = {LocalizedText("ok"), LocalizedText("common.cancel")}},
                [state, accept, listener = Bridge::ToObject(arguments.back())](const Engine::StandInAnswer& answer) {
                    // The game is reported as visible again before the result arrives, so the
                    // listener of the result does not run while the game still counts as hidden.
                    state->listener->Call("onHideVantor", false);
                    listener->Call("onResult", answer.button == 0 ? accept() : R"({"cancelled":true})");
                });
            return Bridge::Value();
        };
    }
};

} // namespace
} // namespace Social

void DescribeSocialNetworkStandIn(Engine::Types& types)
{
    using namespace Social;
    types.Add<SocialNetworkStandIn>(FacebookService::SdkClassName).Base<Engine::Bridge::Object>();
}

} // namespace Halvern
