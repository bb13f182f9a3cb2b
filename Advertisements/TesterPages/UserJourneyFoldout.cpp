/*
 * Shows a tester the identifier by which the user is known, to be copied: the journey's if that
 * service exists, else the attribution's, and nothing if there is neither.
 */
#include "Advertisements/UserJourney/LevelPlayUserJourneyService.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IAttributionService.h"
#include "Core/Services/Interfaces/TesterGUI/ITesterGUIFoldout.h"
#include "Engine/Types/Types.h"

namespace Halvern::Advertisements {
namespace {

class UserJourneyFoldout final : public TesterGUI::ITesterGUIFoldout {
    std::string Name() const override { return "User Journey"; }

    void FillContent(TesterGUI::IElementFactory& factory) override
    {
        // The journey comes first, since ChangeUserId may have given it another identifier than
        // the attribution's. Until one is set there, the row is empty.
        if (auto* journey = Core::GetService<UserJourney::IUserJourneyService>())
            factory.AddCopiableValue("User Id (User Journey)", journey->UserId());
        else if (auto* attribution = Core::GetService<Attribution::IAttributionService>())
            factory.AddCopiableValue("User Id (Attribution Service)", attribution->UniqueDeviceId());
    }
};

} // namespace

void DescribeUserJourneyFoldout(Engine::Types& types)
{
    types.Add<UserJourneyFoldout>("Halvern.Advertisements.UserJourney.UserJourneyFoldout")
        .Base<TesterGUI::ITesterGUIFoldout>();
}

} // namespace Halvern::Advertisements
