/*
 * Keeps track of the current profile and runs queries and clearing over the stored data of a
 * profile, container by container. Callers name profiles by key, while the current one is
 * remembered by its unique identifier, so a lookup in the profile list stands between the two. The
 * identifier is itself a property in the internal container, written on a switch and read back by
 * ReadCurrentProfileIdentifier. Work that spans containers or profiles goes through
 * RunSequentially, with its results collected in a shared object that the callbacks keep alive.
 */
#include "Data/DataService.h"

#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Data/Sequentially.h"

#include <algorithm>
#include <stdexcept>

namespace Halvern::Data {
namespace {

constexpr const char* CurrentProfileIdentifierPropertyKey = "dataServiceCurrentProfileId";

} // namespace

// The pointer leads into the profiles vector, so it holds only as long as that vector is left
// unchanged.
const Profile* DataService::FindProfile(const std::string& profileKey) const
{
    const auto found = std::ranges::find(profiles, profileKey, &Profile::key);
    if (found != profiles.end())
        return &*found;
    Log::WarningFormat("Profile does not exist '{0}'", profileKey);
    return nullptr;
}

void DataService::ReadCurrentProfileIdentifier()
{
    // When no property comes back, the identifier keeps the value it had.
    if (const auto property = GetProperty<std::string>(CurrentProfileIdentifierPropertyKey, "", InternalContainerKey()))
        currentProfileIdentifier = property->Value();
}

const Profile* DataService::CurrentProfile() const
{
    // Unlike FindProfile, this logs nothing when the identifier matches no profile.
    const auto found = std::ranges::find(profiles, currentProfileIdentifier, &Profile::uniqueIdentifier);
    return found == profiles.end() ? nullptr : &*found;
}

std::string DataService::CurrentProfileKey() const
{
    return CurrentProfile() ? CurrentProfile()->key : "";
}

void DataService::SwitchProfile(const std::string& profileKey)
{
    // Without a current profile the current key is "", so an empty profileKey ends here too and is
    // never looked up.
    if (CurrentProfileKey() == profileKey)
        return Log::WarningFormat("Profile already set to '{0}'", profileKey);
    const Profile* profile = FindProfile(profileKey);
    if (!profile)
        return;
    // Checked before anything is assigned, so a refused switch leaves the current profile as it
    // was.
    if (InternalContainerKey().empty())
        return Log::ErrorFormat(
            "Cannot switch to profile '{0}': there is no internal data container to remember it.", profileKey);
    savesWhenStopping = true;
    currentProfileIdentifier = profile->uniqueIdentifier;
    SetPropertyValue<std::string>(
        CurrentProfileIdentifierPropertyKey, profile->uniqueIdentifier, InternalContainerKey());
    // The new identifier has to be set and its save requested before the core goes down below.
    SaveProperty(CurrentProfileIdentifierPropertyKey, {}, SaveUrgency::Immediate);
    if (configuration->reinitializeCoreOnProfileSwitch) {
        // Set ahead of Deinitialize so that it already holds while the services stop. No member is
        // used after that call, as this service may be gone by then.
        isLeavingProfile = true;
        Core::Deinitialize();
        Core::Initialize();
    }
}

// Without a key this gives the controllers of all containers, with a key those that match it. The
// pointers are borrowed: controllers keeps the ownership.
std::vector<DataContainerController*> DataService::ControllersOf(const std::optional<std::string>& containerKey) const
{
    std::vector<DataContainerController*> found;
    for (const auto& controller : controllers) {
        if (!containerKey || controller->Key() == *containerKey)
            found.push_back(controller.get());
    }
    if (found.empty())
        Log::WarningFormat("Data Container '{0}' does not exist.", containerKey.value_or(""));
    return found;
}

void DataService::GetProfileState(
    const std::string& profileKey, ProfileStateCallback callback, const std::optional<std::string>& containerKey)
{
    if (!callback)
        return;
    const Profile* profile = FindProfile(profileKey);
    if (!profile)
        return callback(false, {profileKey, containerKey.has_value()});
    const auto concerned = ControllersOf(containerKey);
    if (concerned.empty())
        return callback(false, {profileKey, true});
    // Starts as true because the answers are joined with &&: empty, empty, not empty gives true,
    // true, false.
    const auto state = std::make_shared<ProfileState>(profileKey, true);
    RunSequentially<DataContainerController*>(
        concerned,
        [state, identifier = profile->uniqueIdentifier](
            DataContainerController* const& controller, const DataCallback& next) {
            // One container with data settles the answer, so the remaining ones are passed over
            // without being asked.
            if (!state->isEmpty)
                return next({});
            controller->IsProfileEmpty(identifier, [state, next](const DataOperationResult& result, bool isEmpty) {
                state->isEmpty = state->isEmpty && isEmpty;
                next(result);
            });
        },
        [state, callback](const DataOperationResult& result) { callback(result.isSuccess, *state); });
}

void DataService::GetProfilesStates(std::function<void(bool, const std::vector<ProfileState>&)> callback)
{
    // A missing callback throws here, while GetProfileState returns quietly.
    if (!callback)
        throw std::invalid_argument("callback");
    const auto states = std::make_shared<std::vector<ProfileState>>();
    RunSequentially<Profile>(
        profiles,
        [this, states](const Profile& profile, const DataCallback& next) {
            // The empty container key at the end of this call means that the profile is looked for
            // in all containers.
            GetProfileState(profile.key,
                [states, next](bool isSuccess, const ProfileState& state) {
                    states->push_back(state);
                    next({.isSuccess = isSuccess});
                },
                {});
        },
        [states, callback](const DataOperationResult& result) {
            // After a failure the states gathered so far are withheld and the caller gets an empty
            // list.
            callback(result.isSuccess, result.isSuccess ? *states : std::vector<ProfileState>());
        });
}

void DataService::ClearProfileData(
    const std::string& profileKey, DataCallback callback, const std::optional<std::string>& containerKey)
{
    if (!MayRemoveData(callback)) // The former profile is stored once more when it stops.
        return;
    const Profile* profile = FindProfile(profileKey);
    if (!profile)
        return Answer(callback, DataOperationResult::Failure(DataErrorCodes::ProfileNotFound));
    const auto concerned = ControllersOf(containerKey);
    if (concerned.empty())
        return Answer(callback, DataOperationResult::Failure(DataErrorCodes::ContainerNotFound));
    RunSequentially<DataContainerController*>(
        concerned,
        [identifier = profile->uniqueIdentifier](DataContainerController* const& controller, DataCallback next) {
            // The lambda holds a copy of the identifier, not the profile pointer, so a later step
            // does not depend on the profiles vector.
            controller->ClearProfileData(identifier, std::move(next));
        },
        callback);
}

} // namespace Halvern::Data
