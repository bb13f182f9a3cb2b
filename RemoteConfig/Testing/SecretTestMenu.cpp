#include "RemoteConfig/Testing/SecretTestMenu.h"

#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Core/Text/TextUtility.h"
#include "Engine/Objects/Scene.h"
#include "Engine/Types/Types.h"
#include "RemoteConfig/Testing/UploadConfigDiffService.h"

#include <map>

namespace Halvern {
namespace WebConfigurator::Testing {

void SecretTestMenu::OnWake()
{
    if (Engine::Scenes::FindAll<SecretTestMenu>(true).size() > 1)
        return Engine::Destroy(&Object());
    Object().Persist();
}

void SecretTestMenu::OnStart()
{
    ParseSequence();
}

void SecretTestMenu::ParseSequence()
{
    using namespace Utility;
    static const std::map<std::string, ScreenCorner, std::less<>> corners{{"TL", ScreenCorner::TopLeft},
        {"UL", ScreenCorner::TopLeft}, {"BL", ScreenCorner::BottomLeft}, {"DL", ScreenCorner::BottomLeft},
        {"TR", ScreenCorner::TopRight}, {"UR", ScreenCorner::TopRight}, {"BR", ScreenCorner::BottomRight},
        {"DR", ScreenCorner::BottomRight}};
    std::string text = TextUtility::ToCase(sequence, TextCaseFormat::UpperCase);
    if (!text.ends_with(';'))
        text += ';';
    std::vector<ScreenCorner> parsed;
    bool isValid = true;
    for (std::size_t begin = 0; begin < text.size(); begin = text.find(';', begin) + 1) {
        const auto corner = corners.find(text.substr(begin, text.find(';', begin) - begin));
        if (corner == corners.end())
            isValid = false;
        else
            parsed.push_back(corner->second);
    }
    if (parsed.empty())
        Log::Error("Sequence is empty! You must enter a sequence!");
    else if (!isValid)
        Log::Error("Sequence is invalid. Not possible to unlock screen with this sequence.");
    else
        sequenceArray = std::move(parsed);
}

void SecretTestMenu::OnUpdate()
{
    if (stroke.Follow(sequenceArray))
        IsHidden() ? ShowSecretMenu() : HideSecretMenu();
}

void SecretTestMenu::OnDisabled()
{
    HideSecretMenu();
}

void SecretTestMenu::ShowSecretMenu()
{
    if (menu)
        menu->SetActive(true);
}

void SecretTestMenu::HideSecretMenu()
{
    if (menu)
        menu->SetActive(false);
}

void SecretTestMenu::UploadConfigDiff()
{
    if (auto* service = Core::GetService<UploadConfigDiffService>(); service && service->IsInitialized())
        service->SendRequestUploadConfigDiff();
}

} // namespace WebConfigurator::Testing

void DescribeSecretTestMenu(Engine::Types& types)
{
    using WebConfigurator::Testing::SecretTestMenu;
    types.Add<SecretTestMenu>("Halvern.WebConfigurator.Testing.SecretTestMenu")
        .Base<Component>()
        .Field("sequence", &SecretTestMenu::sequence)
        .Field("menu", &SecretTestMenu::menu)
        .Operation("ShowSecretMenu", &SecretTestMenu::ShowSecretMenu)
        .Operation("HideSecretMenu", &SecretTestMenu::HideSecretMenu)
        .Operation("UploadConfigDiff", &SecretTestMenu::UploadConfigDiff);
}

} // namespace Halvern
