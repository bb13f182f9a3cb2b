/*
 * Finds the platform's Firebase implementation, fits user properties to the length limit before
 * they reach it, and registers the service with its need for the consent service.
 */
#include "RemoteConfig/Analytics/FirebaseService.h"

#include "Core/Logging/Log.h"
#include "Core/Services/Interfaces/IConsentService.h"
#include "Core/Services/ServiceMarks.h"
#include "Core/Text/TextUtility.h"
#include "Engine/Types/Types.h"
#include "RemoteConfig/PlatformAdapter.h"

namespace Halvern {
namespace Firebase {

using namespace Utility;

// Returns a reference to the adapter for the current platform; the text is the message for the
// case that there is none.
IFirebase& FirebaseWrapper::Firebase()
{
    return PlatformAdapter<IFirebase>("No Firebase implementation found.");
}

void FirebaseService::SetUserPropertyString(const std::string& name, const std::optional<std::string>& propertyString)
{
    // A missing value is worth a warning but is still passed on, because that is how a property is
    // cleared.
    if (!propertyString)
        Log::WarningFormat("User-property '{0}' received a null value – passing null (clears property).", name);
    // The limit is inclusive: a value of length 36 goes through unchanged, one of 37 is truncated.
    // The null test must come first, since the length is read from the optional's content.
    if (!propertyString || TextUtility::Length(*propertyString) <= UserPropertyValueMaxLength)
        return firebase.SetUserPropertyString(name, propertyString);
    const std::string truncated = TextUtility::Truncate(*propertyString, UserPropertyValueMaxLength);
    Log::InfoFormat("Length of the value for '{0}' User Property exceeded {1} characters and will be truncated before "
                    "sending to Firebase. Original value: '{2}', Truncated value: '{3}'.",
        name, UserPropertyValueMaxLength, *propertyString, truncated);
    firebase.SetUserPropertyString(name, truncated);
}

} // namespace Firebase

void DescribeFirebaseService(Engine::Types& types)
{
    types.Add<Firebase::IFirebase>("Halvern.Firebase.IFirebase").Base<Privacy::IConsentConsumer>().Interface();
    // AndroidFirebase reads its consent statuses from the consent service, hence the requirement.
    types.Add<Firebase::FirebaseService>("Halvern.Firebase.FirebaseService")
        .Base<Firebase::IFirebaseService>()
        .With(RequiredServices<Privacy::IConsentService>());
}

} // namespace Halvern
