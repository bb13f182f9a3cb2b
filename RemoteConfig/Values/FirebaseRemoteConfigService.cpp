#include "RemoteConfig/Values/FirebaseRemoteConfigService.h"

#include "Core/Configuration/Config.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IFirebaseService.h"
#include "Core/Services/Interfaces/IStagehandHostService.h"
#include "Core/Services/ServiceMarks.h"
#include "Engine/Types/Types.h"
#include "RemoteConfig/PlatformAdapter.h"
#include "RemoteConfig/Values/FirebaseRemoteConfigConfigNode.h"

namespace Halvern {
namespace Firebase {

IFirebaseRemoteConfig& FirebaseRemoteConfigWrapper::FirebaseRemoteConfig()
{
    return PlatformAdapter<IFirebaseRemoteConfig>("No Firebase Remote Config implementation found.");
}

std::string FirebaseRemoteConfigService::GetCoreDiffKey() const
{
    return Core::Config().GetConfigNode<FirebaseRemoteConfigConfigNode>()->coreDiffKey;
}

} // namespace Firebase

void DescribeFirebaseRemoteConfigService(Engine::Types& types)
{
    using namespace Firebase;
    types.Add<IFirebaseRemoteConfig>("Halvern.Firebase.IFirebaseRemoteConfig").Interface();
    types.Add<FirebaseRemoteConfigService>("Halvern.Firebase.FirebaseRemoteConfigService")
        .Base<IFirebaseRemoteConfigService>()
        .With(RequiredServices<IFirebaseService, Vantor::IStagehandHostService>());
}

} // namespace Halvern
