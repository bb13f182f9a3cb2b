#include "RemoteConfig/Testing/SecretTestMenu.h"

#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Core/Text/TextUtility.h"
#include "Engine/Display/Display.h"
#include "Engine/Input/Input.h"
#include "Engine/Objects/Scene.h"
#include "Engine/Types/Types.h"
#include "RemoteConfig/Testing/UploadConfigDiffService.h"

#include <algorithm>
#include <map>

namespace Halvern {
namespace WebConfigurator::Testing {

using Engine::Input;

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
    static const std::map<std::string, ScreenCorner, std::less<>> corners{{"TL", ScreenCorner::TopLeft},
        {"UL", ScreenCorner::TopLeft}, {"BL", ScreenCorner::BottomLeft}, {"DL", ScreenCorner::BottomLeft},
        {"TR", ScreenCorner::TopRight}, {"UR", ScreenCorner::TopRight}, {"BR", ScreenCorner::BottomRight},
        {"DR", ScreenCorner::BottomRight}};
    using namespace Utility;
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
    for (const Engine::Touch& touch : Input::Touches()) {
        if (touch.phase == Engine::TouchPhase::Moved)
            return Track(touch.position);
        if (touch.phase == Engine::TouchPhase::Began)
            return ResetInput();
    }
    if (Input::WasPressed(Engine::MouseButton::Left)) {
        ResetInput();
        mouse.Begin();
    }
    if (Input::IsHeld(Engine::MouseButton::Left))
        Track(mouse.Follow());
}

void SecretTestMenu::OnDisabled()
{
    HideSecretMenu();
}

ScreenCorner SecretTestMenu::GetScreenCorner(Vector2 position)
{
    constexpr float reach = 0.2f; // Of the screen's width and height.
    const Engine::ScreenInfo& screen = Engine::Display::Screen();
    const float x = position.x / static_cast<float>(screen.width);
    const float y = position.y / static_cast<float>(screen.height);
    const bool isLeft = x <= reach;
    const bool isTop = y >= 1 - reach;
    if ((!isLeft && x < 1 - reach) || (!isTop && y > reach))
        return ScreenCorner::None;
    if (isLeft)
        return isTop ? ScreenCorner::TopLeft : ScreenCorner::BottomLeft;
    return isTop ? ScreenCorner::TopRight : ScreenCorner::BottomRight;
}

void SecretTestMenu::Track(Vector2 position)
{
    const ScreenCorner corner = GetScreenCorner(position);
    if (std::exchange(lastCorner, corner) == corner || corner == ScreenCorner::None)
        return;
    inputSequence.push_back(corner);
    if (inputSequence.size() > sequenceArray.size())
        inputSequence.erase(inputSequence.begin());
    if (inputSequence.empty() || inputSequence != sequenceArray)
        return;
    ResetInput();
    IsHidden() ? ShowSecretMenu() : HideSecretMenu();
}

void SecretTestMenu::ResetInput()
{
    inputSequence.clear();
    lastCorner = ScreenCorner::None;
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
