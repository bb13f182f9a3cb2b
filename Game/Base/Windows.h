#pragma once

#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IUIService.h"

// The first registered window of a class; none in a scene without one, and while the services do not run.
template<class T>
T* FindWindow()
{
    const Halvern::UI::IUIService* service = Core::UI();
    return service ? service->GetWindow<T>() : nullptr;
}

// If there is one.
template<class T>
void ShowWindow()
{
    if (T* window = FindWindow<T>())
        window->Show();
}

template<class T>
void HideWindow()
{
    if (T* window = FindWindow<T>())
        window->Hide();
}

// One that is not there counts as hidden.
template<class T>
bool IsWindowHidden()
{
    const T* window = FindWindow<T>();
    return !window || window->IsHidden();
}

// If that one is on the screen.
template<class Lower, class Upper>
void KeepAbove(Upper& window)
{
    if (!window.IsHidden() && !IsWindowHidden<Lower>())
        window.PlaceAbove(*FindWindow<Lower>());
}

// For code that only shows these, or asks whether a title has them.
namespace WindowKeys {

inline constexpr const char* Loading = "Loading Window";
inline constexpr const char* Empty = "Empty Window";
inline constexpr const char* Gameplay = "Gameplay Window";
inline constexpr const char* Phone = "Phone HUD";
inline constexpr const char* ChooseCharacter = "Choose Character Window";
inline constexpr const char* MainMenu = "Main Menu Window";
inline constexpr const char* Store = "Store Window";
inline constexpr const char* CarStore = "Car Store Window";
inline constexpr const char* GunStore = "Gun Store Window";
inline constexpr const char* Achievements = "Achievements Window";
inline constexpr const char* Settings = "Settings Window";
inline constexpr const char* Language = "Language Window";

} // namespace WindowKeys

// None as above.
Halvern::UI::IWindow* FindWindow(const std::string& key);
void ShowWindow(const std::string& key);
void HideWindow(const std::string& key);
bool IsWindowHidden(const std::string& key);
bool IsWindowFocused(const std::string& key);

// Heads-up displays never have the focus, so the window that has it calls this first. False when no visible one is an
// IBackRequestHandler.
bool PassBackRequestToTopHud();
