/*
 * Plays the consent manager's plug-in with the engine's own screens, and keeps the player's
 * choices in the preferences. The proxy class hands out an instance whose methods open a first
 * layer with accept, deny and choose, or a second layer with a switch for each service. An answer
 * is stored first, then read back from the preferences and sent to the caller's listener as JSON.
 * Instances hold no state of their own, so it does not matter which one is called. From the first
 * layer the player can go on to the second and, by closing that, come back.
 */
#include "Core/Names.h"
#include "Core/Text/LocalizedText.h"
#include "Engine/Base/Background.h"
#include "Engine/Bridge/Bridge.h"
#include "Engine/StandIns/StandInScreen.h"
#include "Engine/Store/Preferences.h"
#include "Engine/Types/Types.h"
#include "Platform/Consent/AndroidUsercentrics.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace Halvern {
namespace Privacy::Usercentrics {
namespace {

namespace Bridge = Engine::Bridge;
using Engine::StandInAnswer;
using Engine::StandInScreen;
using Listener = std::shared_ptr<Bridge::Object>;

// templateId goes into both the preference key and the JSON; nameKey labels the switch. The first
// two ids are the same strings that AndroidFirebase asks the consent service about, so they must
// change in both places together.
struct CompanyService {
    const char* templateId;
    const char* nameKey;
};

// What the account of the game's makers at the consent manager would list.
constexpr CompanyService services[] = {
    {"87kOzksuF78P-Z", "consent.analytics"},
    {"TxvAsQ-mvunhHh", "consent.personal_ads"},
    {"k4Rw8mQz2", "consent.ads"},
    {"ocv9HNX_g", "consent.social"},
};

// The key depends on the template id, as in consent_manager_ocv9HNX_g, so changing an id loses the
// choice stored under the old one.
std::string PreferenceOf(const CompanyService& service)
{
    return std::string("consent_manager_") + service.templateId;
}

// Until the player has chosen, a country is assumed whose law asks for nothing.
bool IsAccepted(const CompanyService& service, bool isAssumed = true)
{
    // The bool becomes 1 or 0 as the default of GetInt. It counts while nothing is stored; a
    // stored 0 remains a refusal even where acceptance is assumed.
    return Engine::Preferences::GetInt(PreferenceOf(service), isAssumed) != 0;
}

// Like a phone, on a thread of its own.
void Answer(const Listener& listener, bool shouldCollectConsent)
{
    std::string consents;
    // The comma is put before an entry, and left out while the list is still empty, so the array
    // never starts or ends with one.
    for (const CompanyService& service : services)
        consents += fmt::format(R"({}{{"templateId":"{}","status":{}}})", consents.empty() ? "" : ",",
            service.templateId, IsAccepted(service));
    const std::string json =
        fmt::format(R"({{"consents":[{}],"shouldCollectConsent":{}}})", consents, shouldCollectConsent);
    // The JSON is finished before the job starts, so the choices are read on the calling thread
    // and the job works on its own copy.
    Engine::Background::Run([listener, json] { listener->Call("ResponseReceived", json); });
}

void AcceptAll(bool isAccepted)
{
    for (const CompanyService& service : services)
        Engine::Preferences::SetInt(PreferenceOf(service), isAccepted);
}

// After the question nothing is assumed, and closing the screen goes back there: it must be answered.
void ShowSecondLayer(const Listener& listener, bool pausesGame, const std::function<void()>& askAgain = {})
{
    // The enumerators are compared with the index of the pressed button, so they must stand in the
    // order of the buttons below.
    enum Button { Save, AcceptEverything, DenyEverything };
    Engine::StandInRequest request{.title = LocalizedText("consent.title"),
        .text = LocalizedText("consent.choose_text"),
        .buttons = {LocalizedText("consent.save"), LocalizedText("consent.accept_all"),
            LocalizedText("consent.deny_all")},
        .pausesGame = pausesGame};
    // Switches are added in the order of the services, because the answer is read back by the same
    // index. With askAgain set, a service without a stored choice starts switched off, otherwise
    // on.
    for (const CompanyService& service : services)
        request.switches.push_back({LocalizedText(service.nameKey), IsAccepted(service, !askAgain)});
    StandInScreen::Show(std::move(request), [listener, askAgain](const StandInAnswer& answer) {
        // Without askAgain a closed screen falls through: nothing is stored, and the listener gets
        // the choices as they were.
        if (answer.button == StandInAnswer::Closed && askAgain)
            return askAgain();
        if (answer.button == AcceptEverything || answer.button == DenyEverything)
            AcceptAll(answer.button == AcceptEverything);
        // The button is tested in the loop condition, so after accept or deny the switches do not
        // overwrite what AcceptAll has just stored.
        for (std::size_t i = 0; i < std::size(services) && answer.button == Save; i++)
            Engine::Preferences::SetInt(PreferenceOf(services[i]), answer.switches[i].isOn);
        Answer(listener, askAgain != nullptr);
    });
}

void ShowFirstLayer(const Listener& listener, bool pausesGame)
{
    enum Button { Accept, Deny, Choose };
    StandInScreen::Show({.title = LocalizedText("consent.title"),
                            .text = LocalizedText("consent.text"),
                            .buttons = {LocalizedText("consent.accept_all"), LocalizedText("consent.deny_all"),
                                LocalizedText("consent.choose")},
                            .closing = Engine::StandInClosing::Never,
                            .pausesGame = pausesGame},
        [listener, pausesGame](const StandInAnswer& answer) {
            // Nothing is stored or answered yet. The second layer does both, or calls the function
            // given here to start over.
            if (answer.button == Choose)
                return ShowSecondLayer(listener, pausesGame, [=] { ShowFirstLayer(listener, pausesGame); });
            // Whatever is not Accept counts as a refusal here, which is why the screen must not be
            // closable without a button.
            AcceptAll(answer.button == Accept);
            Answer(listener, true);
        });
}

class ConsentManagerStandIn final : public Bridge::Object {
public:
    ConsentManagerStandIn()
        : Object(AndroidUsercentricsNativeProxy::JavaProxyClassName,
              {{"getInstance", [](Bridge::Arguments) { return MakeInstance(); }}})
    {
    }

private:
    static Bridge::Value MakeInstance()
    {
        return std::make_shared<Object>("CoreUsercentrics",
            std::map<std::string, Method>{
                {"showFirstLayerIfNeeded",
                    [](Bridge::Arguments arguments) {
                        const Listener listener = Bridge::ToObject(Bridge::Argument(arguments, 0));
                        // Argument 3 says whether the question is needed, and argument 1 whether
                        // the game pauses meanwhile. Without a question the listener still gets
                        // its ResponseReceived, with the stored or assumed choices.
                        if (Bridge::ToBool(Bridge::Argument(arguments, 3)))
                            ShowFirstLayer(listener, Bridge::ToBool(Bridge::Argument(arguments, 1)));
                        else
                            Answer(listener, false);
                        return Bridge::Value();
                    }},
                {"showSecondLayer",
                    [](Bridge::Arguments arguments) {
                        ShowSecondLayer(Bridge::ToObject(Bridge::Argument(arguments, 0)),
                            Bridge::ToBool(Bridge::Argument(arguments, 1)));
                        return Bridge::Value();
                    }},
                {"reinitialize", [](Bridge::Arguments arguments) {
                     Log::InfoFormat("The consent manager takes the rules \"{0}\".",
                         Bridge::ToText(Bridge::Argument(arguments, 0)));
                     return Bridge::Value();
                 }}});
    }
};

} // namespace
} // namespace Privacy::Usercentrics

void DescribeConsentManagerStandIn(Engine::Types& types)
{
    using namespace Privacy::Usercentrics;
    types.Add<ConsentManagerStandIn>(AndroidUsercentricsNativeProxy::JavaProxyClassName).Base<Engine::Bridge::Object>();
}

} // namespace Halvern
