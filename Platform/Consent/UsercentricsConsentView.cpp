/*
 * Puts consent questions to the player through a native proxy and turns the proxy's callback into
 * a result that can be awaited. Both kinds of question hand a member function pointer to Ask,
 * which sends the request, marks the view busy and waits. The wait ends with the proxy's answer
 * or, where the game pauses for the manager's screens, with an error once LongestSilence has
 * passed. An answer that comes after that goes to the ConsentService, since the caller has already
 * gone on.
 */
#include "Platform/Consent/UsercentricsConsentView.h"

#include "Core/Names.h"
#include "Core/Services/Core.h"
#include "Engine/Base/Clock.h"
#include "Engine/Types/Types.h"
#include "Platform/Consent/ConsentService.h"
#include "Platform/Consent/UsercentricsConfigNode.h"

#include <stdexcept>
#include <utility>

namespace Halvern {
namespace Privacy::Usercentrics {

// Seconds of the game's time, where that stands still while a question lies open before the player. Then others go on
// without the answer, which counts whenever it comes.
static constexpr double LongestSilence = 30;

Engine::Task<ConsentViewResult> UsercentricsConsentView::Show()
{
    Log::Info("UsercentricsConsentView::Show");
    return Ask(&UsercentricsNativeProxyWrapper::ShowFirstLayerIfNeeded, "consent view");
}

Engine::Task<ConsentViewResult> UsercentricsConsentView::ShowLegalConsentManagement()
{
    Log::Info("UsercentricsConsentView::ShowConsentManagement");
    return Ask(&UsercentricsNativeProxyWrapper::ShowSecondLayer, "consent management view");
}

Engine::Task<ConsentViewResult> UsercentricsConsentView::Ask(Request request, const char* screen)
{
    if (isBusy) {
        Log::ErrorFormat("UsercentricsConsentView is unable to show {0}, this instance is already busy showing another "
                         "view.",
            screen);
        co_return {.Error = "Unable to show Usercentrics consent view: another view is already showing."};
    }
    // The manager may answer the same request twice.
    const Engine::TaskSource<ConsentViewResult> answer;
    // Shared with the callback, which may run long after this coroutine has ended; true once the
    // wait was given up.
    const auto isLate = std::make_shared<bool>(false);
    (NativeProxy().*request)([answer, isLate](const ConsentViewResult& result) {
        // Looked up when the answer arrives, as the service may be gone by then. The exchange
        // clears the flag, so a late answer that comes twice is accepted once.
        auto* service = Core::GetService<ConsentService>();
        if (std::exchange(*isLate, false) && service)
            service->Accept(result.Consents);
        answer.Complete(result);
    });
    // Set after the request, so that an exception from NativeProxy or from the request leaves the
    // view free for another try.
    isBusy = true;
    const auto answered = answer.Awaited();
    // Where the game runs on, its time does not tell who reads from who is silent.
    const auto settings =
        Core::Config().GetDeserializedPropertyTree<UsercentricsConfigNode>(UsercentricsConfigNode::ConfigKey);
    // A wait that starts at 100 is given up at the first check that finds the time above 130.
    const double patienceEnds = Engine::Clock::Time() + LongestSilence;
    // With shouldPauseVantor off the flag stays false, and the loop waits for the manager without
    // a limit.
    while (!answered.IsDone()) {
        *isLate = settings->shouldPauseVantor && Engine::Clock::Time() > patienceEnds;
        if (*isLate)
            answer.Complete(ConsentViewResult{.Error = "The consent manager does not answer."});
        else
            co_await Engine::FirstOf(answered, Engine::Delay(1));
    }
    ConsentViewResult result = co_await answered;
    isBusy = false;
    co_return result;
}

void UsercentricsConsentView::ReinitializeConsent()
{
    Log::Info("UsercentricsConsentView::ReinitializeConsent");
    NativeProxy().ReinitializeConsent();
}

UsercentricsNativeProxyWrapper& UsercentricsConsentView::NativeProxy()
{
    // Throws when no proxy type was described. Otherwise the instance is kept for later requests.
    if (!nativeProxy) {
        const auto types = ReflectionUtility::GetInheritingTypes<UsercentricsNativeProxyWrapper>();
        if (types.empty())
            throw std::runtime_error("There is no consent manager for this platform.");
        nativeProxy = ReflectionUtility::CreateInstance<UsercentricsNativeProxyWrapper>(types.front());
    }
    return *nativeProxy;
}

} // namespace Privacy::Usercentrics

void DescribeUsercentricsConsentView(Engine::Types& types)
{
    using namespace Privacy::Usercentrics;
    types.Add<UsercentricsNativeProxyWrapper>("Halvern.Privacy.Usercentrics.UsercentricsNativeProxyWrapper")
        .Interface();
    types.Add<UsercentricsConsentView>("Halvern.Privacy.Usercentrics.UsercentricsConsentView")
        .Base<Privacy::IConsentView>();
}

} // namespace Halvern
