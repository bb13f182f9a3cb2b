/*
 * Carries one reward request at a time from ShowVideo to a watched or failed event. The member
 * bonusType marks the open request: ShowVideo sets it, and the first end to arrive takes it and
 * resets it to none, so a later end does nothing. A ticket settles the request at once; otherwise
 * startVideo has to bring about an end later. The events belong to the current world and not to
 * the component, so one can listen before a component exists.
 */
#include "Game/Monetisation/QuixPluginsBinding.h"

#include "Core/Services/Core.h"
#include "Engine/Application/Application.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"
#include "Game/Economy/Wallet.h"
#include "Game/FillIn.h"
#include "Game/Monetisation/EventManager.h"
#include "Game/Monetisation/GameplayInterstitials.h"
#include "Game/Monetisation/RemoteValue.h"
#include "Game/Screens/Localization/LocalizeString.h"
#include "Game/Screens/Menus/QuestionWindow.h"
#include "Game/Screens/Widgets/WaitingWindow.h"
#include "Game/Screens/Windows.h"
#include "Game/Shell/Sounds.h"

#include <utility>

namespace LocalizeKeys = Utils::Localizations::LocalizeKeys;
using Utils::Localizations::LocalizeString::GetLocalize;

namespace {

struct Shared {
    Ref<QuixPluginsBinding> instance;
    Event<> initialization;
    Event<BonusType> videoWatched;
    Event<BonusType> videoFailed;
};

Shared& TheShared()
{
    return World::Current().Room<Shared>();
}

} // namespace

QuixPluginsBinding* QuixPluginsBinding::Instance()
{
    // Held by reference, so that a component found once is kept for later calls. While it is
    // empty, each call searches the scenes again.
    Ref<QuixPluginsBinding>& instance = TheShared().instance;
    if (!instance)
        instance = Scenes::FindFirst<QuixPluginsBinding>();
    if (!instance)
        Log::Error("[Pemble] QuixPluginsBinding not found!");
    return instance.Get();
}

bool QuixPluginsBinding::IsReady()
{
    return RemoteValue::IsRemoteConfigLoaded();
}

Event<>& QuixPluginsBinding::InitializationEvent()
{
    return TheShared().initialization;
}

Event<BonusType>& QuixPluginsBinding::OnVideoWatchedAction()
{
    return TheShared().videoWatched;
}

Event<BonusType>& QuixPluginsBinding::OnVideoFailedEvent()
{
    return TheShared().videoFailed;
}

void QuixPluginsBinding::OnStart()
{
    // Each load of remote values raises the event again, apart from the one raised at the start. A
    // listener must therefore bear more than one call.
    Listen(RemoteValue::RemoteConfigLoadingSucceeded(), [] { InitializationEvent().Raise(); });
    Listen(Core::InitializationSucceeded(), [this] { StartQuixSDK(); });
    // If the framework was ready before this component started, its event may have passed already,
    // so the start is made here.
    if (Core::IsInitialized())
        StartQuixSDK();
}

void QuixPluginsBinding::StartQuixSDK()
{
    // Only the first start raises the event, should the framework's event still come after the
    // direct call.
    if (!std::exchange(isInitialized, true))
        InitializationEvent().Raise();
}

bool QuixPluginsBinding::IsVideoAvailable(BonusType bonus) const
{
    return bonus != BonusType::none && isInitialized && startVideo;
}

bool QuixPluginsBinding::ShowVideo(BonusType bonus)
{
    if (bonus == BonusType::none || bonusType != BonusType::none)
        return false;
    // Must be set before an end can run. A ticket or a failure calls one within this function, and
    // an end that finds none here returns without an answer.
    bonusType = bonus;
    // A ticket goes before a video, even when one is available. The order of the tests keeps a
    // ticket from being spent before the start.
    if (isInitialized && Wallet::TrySpendTickets(1))
        VideoWatchedWithSuccess();
    else if (IsVideoAvailable(bonus))
        startVideo(bonus);
    else
        VideoWatchingFailed();
    return true;
}

void QuixPluginsBinding::AskForVideo(BonusType bonus, bool& isAsking)
{
    QuixPluginsBinding* binding = Instance();
    // The flag is set before ShowVideo because the answer may come inside that call. Set
    // afterwards, it would undo the caller's clearing and block later requests.
    if (!binding || std::exchange(isAsking, true))
        return;
    if (!binding->ShowVideo(bonus))
        isAsking = false;
}

void QuixPluginsBinding::VideoWatchedWithSuccess()
{
    GameplayInterstitials::ResetInterval();
    // The request is closed before the event is raised, so a listener can already ask for the next
    // video from inside its handler.
    const BonusType bonus = std::exchange(bonusType, BonusType::none);
    if (bonus == BonusType::none)
        return;
    HideWindow<WaitingWindow>();
    OnVideoWatchedAction().Raise(bonus);
    PlaySound("take_money");
    EventManager::SendEventVideoAdCompleted(bonus);
}

void QuixPluginsBinding::EndWithoutReward(const Utils::Localizations::KeyWithDefault& message)
{
    // An end without an open request stops here: a failure reported after a cancellation raises no
    // second event and shows no second message.
    const BonusType bonus = std::exchange(bonusType, BonusType::none);
    if (bonus == BonusType::none)
        return;
    OnVideoFailedEvent().Raise(bonus);
    HideWindow<WaitingWindow>();
    if (auto* window = FindWindow<QuestionWindow>())
        window->Show(GetLocalize(LocalizeKeys::Sorry), GetLocalize(message), GetLocalize(LocalizeKeys::Ok));
}

void QuixPluginsBinding::VideoWatchingCanceled()
{
    EndWithoutReward(LocalizeKeys::WatchWholeVideo);
}

void QuixPluginsBinding::VideoWatchingFailed()
{
    EndWithoutReward(LocalizeKeys::NoVideo);
}

void QuixPluginsBinding::DisplayAppReviewPage() const
{
    const std::string& identifier = Engine::Application::Identifier();
    const std::string address = RemoteValue::GetParameter("PM_REVIEW_URL");
    if (identifier.empty() || address.empty())
        return;
    Engine::Application::OpenAddress(FillIn(address, "%@", identifier));
}

void DescribeQuixPluginsBinding(Engine::Types& types)
{
    types.Add<QuixPluginsBinding>("QuixPluginsBinding").Base<Component>();
}
