/*
 * Runs the windows of the game: it builds a lasting root object with one of two hierarchies,
 * registers windows from templates and from loaded scenes, and passes calls about focus and
 * history on to the hierarchy. Registering adds a window to the hierarchy, binds it and then
 * initializes it; unloading unregisters it before its object is destroyed. Windows can be
 * registered only while the root exists, and without a hierarchy the queries give null or an empty
 * list. While the service runs, the host's update refits the windows to a changed screen and reads
 * the back key.
 */
#include "UI/Service/UIService.h"

#include "Core/Configuration/Config.h"
#include "Core/Exceptions/Exceptions.h"
#include "Core/Services/Interfaces/ILocalizationService.h"
#include "Core/Services/Interfaces/ILoggerConfiguratorService.h"
#include "Core/Services/ServiceMarks.h"
#include "Engine/Canvas/Controls/TextField.h"
#include "Engine/Canvas/Pointer.h"
#include "Engine/Objects/Resources.h"
#include "Engine/Objects/Scene.h"
#include "Engine/Render/Camera.h"
#include "Engine/Types/Types.h"
#include "UI/Hierarchy/CanvasHierarchy.h"
#include "UI/Hierarchy/TransformHierarchy.h"
#include "UI/Service/PurgeableUIHierarchy.h"
#include "UI/Service/WindowGroup.h"
#include "UI/Windows/StandardWindow.h"

using Engine::Ref;
using Engine::SceneObject;
using Engine::Scenes;

namespace Halvern::UI {
namespace {

template<class T>
std::vector<IWindow*> AsWindows(const std::vector<T*>& windows)
{
    // Each pointer is converted to its interface on the way, which a cast of the whole vector
    // could not do.
    return {windows.begin(), windows.end()};
}

SceneObject* LoadTemplate(const std::string& path)
{
    // The file is located first, so a path that names no template gives null without a load being
    // tried.
    const bool exists = Engine::Resources::Locate("Templates/" + path, {".json"}).has_value();
    return exists ? Engine::Resources::Load<SceneObject>(path) : nullptr;
}

bool IsTyping()
{
    const SceneObject* selected = Engine::Pointer::Selected();
    const auto* field = selected ? selected->GetComponent<Engine::TextField>() : nullptr;
    return field && field->IsEditing();
}

} // namespace

void UIService::Initialize(std::function<void(bool)> callback)
{
    Log::Info("[ui] Starting Initialization of UI service...");
    windowsPools.Initialize();
    // The order matters from here on: the back key and the root are made from the node, and
    // Preload gets nothing loaded before there is a root. The key is read once, so a later change
    // of the node does not reach it.
    configNode = Core::Config().GetConfigNode<UIConfigNode>();
    backKey = configNode->BackKey();
    BuildRoot();
    for (const std::string& path : configNode->predefinedWindowsConfiguration.preloadedWindowsPrefabsPaths)
        Preload(path);

    Scenes::Loaded().Subscribe(subscriptions, [this](Engine::Scene&) { LookForNewWindows(); });
    Scenes::Unloaded().Subscribe(subscriptions, [this](const std::string& scene) { UnloadWindowsOf(scene); });
    Core::StagehandHost()->Update().Subscribe(subscriptions, [this] { Update(); });
    callback(true);
}

void UIService::BuildRoot()
{
    root = SceneObject::Create("Core UI");
    root->SetLayer(configNode->uiLayer);
    root->Persist();
    // The size is noted as the hierarchy is made, so the first Update refits only if the screen
    // has changed since.
    fittedScreen = Engine::Display::Screen();
    if (configNode->useCanvasHierarchy)
        hierarchy = std::make_unique<CanvasHierarchy>(*root, configNode, events);
    else
        hierarchy = std::make_unique<TransformHierarchy>(*root, configNode, events);
}

// A patch may have named anything here, and must not keep the game from starting.
void UIService::Preload(const std::string& path)
{
    // A template without a Window or with a key already taken ends in this exception. It is
    // logged, and Initialize goes on with the next path.
    try {
        LoadAndRegisterWindow(path);
    } catch (const std::invalid_argument& problem) {
        Log::ErrorFormat("[ui] {0}", std::string(problem.what()));
    }
}

void UIService::Deinitialize(std::function<void()> callback)
{
    // The subscriptions end first, so neither an update nor a scene event reaches the service
    // while its windows are taken down.
    subscriptions.Clear();
    if (!Core::IsShuttingDown()) {
        const std::vector<Window*> windows = hierarchy->GetWindows();
        // Windows from a scene are only reported here; they are unloaded with the others below.
        for (const Window* window : windows) {
            if (!window->SourceScene().empty())
                Log::WarningFormat("Unloading window '{0}' while deinitializing '{1}' which has a source scene: '{2}'. "
                                   "Unload the scene before deinitializing Core.",
                    window->Key(), "UIService", window->SourceScene());
        }
        Unload(windows);
    }
    // The root goes after the windows, so that they can still leave a hierarchy whose objects
    // exist.
    Engine::DestroyNow(root.Get());
    windowsPools.Deinitialize();
    callback();
}

void UIService::Update()
{
    if (const Engine::ScreenInfo& screen = Engine::Display::Screen(); screen != fittedScreen) {
        fittedScreen = screen;
        hierarchy->FitScreen();
    }
    // The exchange gives the state of the previous update and stores the present one. If Escape
    // ends typing in this update, the previous state is still true and the same press does not
    // also go back; the next update is free again. It stands outside the condition below so that
    // the state is renewed every time.
    const bool isKeyFree = !std::exchange(wasTyping, IsTyping());
    if (isKeyFree && backKey != Engine::Key::None && Engine::Input::WasPressed(backKey))
        Core::RequestBack();
}

std::vector<IWindow*> UIService::GetWindows() const
{
    return hierarchy ? AsWindows(hierarchy->GetWindows()) : std::vector<IWindow*>();
}

std::vector<IWindow*> UIService::GetWindows(const Engine::Type& type) const
{
    std::vector<IWindow*> windows = GetWindows();
    // The cast is valid because the list was made from the Window pointers of the hierarchy.
    std::erase_if(windows, [&type](IWindow* window) { return !static_cast<Window*>(window)->DynamicType().Is(type); });
    return windows;
}

IWindow* UIService::GetWindow(const std::string& key) const
{
    return hierarchy ? hierarchy->GetWindow(key) : nullptr;
}

IWindow* UIService::GetWindow(const Engine::Type& type) const
{
    // When several windows are of the type, the first in the order of the hierarchy is taken.
    const std::vector<IWindow*> windows = GetWindows(type);
    return windows.empty() ? nullptr : windows.front();
}

IWindow* UIService::ShowWindow(const std::string& key)
{
    // Show can run code that destroys the window. The Ref is asked again afterwards, so the caller
    // does not get a dangling pointer.
    const Ref window = GetWindow(key);
    if (window)
        window->Show();
    return window.Get();
}

IWindow* UIService::HideWindow(const std::string& key)
{
    const Ref window = GetWindow(key);
    if (window)
        window->Hide();
    return window.Get();
}

void UIService::DropWindowsFromGroup(const std::string& groupKey)
{
    if (hierarchy)
        hierarchy->DropWindowsFromGroup(groupKey);
}

IWindow* UIService::GetCurrentFocusedWindow() const
{
    return hierarchy ? hierarchy->CurrentFocusedWindow() : nullptr;
}

IWindow* UIService::HideCurrentFocusedWindow()
{
    return hierarchy ? hierarchy->HideCurrentFocusedWindow() : nullptr;
}

std::vector<IWindow*> UIService::GetWindowsHistory() const
{
    return hierarchy ? AsWindows(hierarchy->WindowsHistory()) : std::vector<IWindow*>();
}

IWindow* UIService::GetTopHistoryWindow() const
{
    return hierarchy ? hierarchy->TopHistoryWindow() : nullptr;
}

void UIService::PushWindowToHistory(const std::string& windowKey)
{
    // Two lookups tell an unknown key from a window that is no StandardWindow. A window found here
    // also proves that there is a hierarchy, so the branch below uses it without a check.
    if (!GetWindow(windowKey))
        Log::ErrorFormat("Can't push window '{0}' to the history, because it can't be found in Core!", windowKey);
    else if (auto* window = GetWindow<StandardWindow>(windowKey))
        hierarchy->AddWindowToHistory(*window);
    else
        Log::ErrorFormat("Can't push window '{0}' to the history, because it's not valid history trigger", windowKey);
}

void UIService::RemoveWindowFromHistory(IWindow& window)
{
    if (hierarchy)
        hierarchy->RemoveWindowFromHistory(window);
}

void UIService::RegisterWindow(IWindow* window)
{
    // A null pointer, or a window that does not derive from Window, fails the cast and is passed
    // over.
    if (auto* own = dynamic_cast<Window*>(window)) {
        RegisterWindowInternal(*own);
        own->TryInitialize();
    }
}

void UIService::RegisterWindowInternal(Window& window)
{
    // The root is checked before the hierarchy is touched, because the hierarchy is built together
    // with it.
    if (!root)
        return Log::ErrorFormat("[ui] Window '{0}' can't be registered while the service does not run.", window.Key());
    if (!hierarchy->IsValidWindowKey(window.Key()))
        return;
    hierarchy->AddWindow(window);
    window.BindToHierarchy(*hierarchy, Layer(), configNode->resetWindowPositionAtInit);
    Log::InfoFormat("[ui] Registered a window with key \"{0}\"", window.Key());
}

void UIService::UnregisterWindow(IWindow* window)
{
    auto* own = dynamic_cast<Window*>(window);
    if (!own)
        return Log::Error("Window to unregister is null");
    // A window that was never bound has no hierarchy to leave, but it may still have to go back to
    // its pool.
    if (own->ParentHierarchy())
        hierarchy->RemoveWindow(*own);
    if (own->useWindowPool)
        windowsPools.ReleasePooledWindow(*own);
}

IWindow* UIService::LoadAndRegisterWindow(const std::string& resourcesPath, const std::string& overrideKey)
{
    // An empty path or a service without a root gives null quietly, and a path that leads nowhere
    // gives null with a warning. A template that cannot become a window is reported as an
    // exception instead.
    if (resourcesPath.empty() || !root)
        return nullptr;
    const SceneObject* original = LoadTemplate(resourcesPath);
    if (!original) {
        Log::WarningFormat("[ui] Nothing was loaded from the path '{0}'.", resourcesPath);
        return nullptr;
    }
    const auto* originalWindow = original->GetComponent<Window>();
    if (!originalWindow) {
        Exceptions::Throw(std::invalid_argument(Format("The template '{0}' has no Window component.", resourcesPath)));
        return nullptr;
    }
    const std::string& key = overrideKey.empty() ? originalWindow->Key() : overrideKey;
    // The key is checked on the template, before anything is cloned, so a refusal leaves no object
    // behind.
    if (!hierarchy->IsValidWindowKey(key)) {
        Exceptions::Throw(
            std::invalid_argument(Format("Window with key '{0}' is already registered in the hierarchy", key)));
        return nullptr;
    }

    // The clone starts inactive, so its scale and key are set before it can wake. The key must be
    // in place before RegisterWindow, which enters the window under it.
    const Ref window =
        Engine::Clone(*original, {.scene = &Scenes::Lasting(), .isActive = false}).GetComponent<Window>();
    window->Object().SetLocalScale(Engine::Vector3::One());
    if (!overrideKey.empty())
        window->SetKey(overrideKey);
    RegisterWindow(window.Get());
    return window.Get();
}

void UIService::UnloadAndUnregisterWindow(IWindow* window)
{
    auto* own = dynamic_cast<Window*>(window);
    if (!own)
        Log::Error("Window to unregister is null");
    else if (!own->SourceScene().empty())
        Log::ErrorFormat("Can't unload window '{0}' because it's bound to a scene. If you want to unregister window "
                         "that manually register use 'UnregisterWindow'.",
            own->Key());
    else
        Unload({own});
}

void UIService::Unload(const std::vector<Window*>& leaving)
{
    hierarchy->LeaveTogether([&] {
        // Destroying one window can take others of the list with it, so the list is copied into
        // Refs and those that are gone are skipped.
        for (const Ref<Window>& window : std::vector<Ref<Window>>(leaving.begin(), leaving.end())) {
            if (!window)
                continue;
            // The object is noted before unregistering, so that destroying it does not depend on
            // the window afterwards.
            const Ref object = window->Object();
            UnregisterWindow(window.Get());
            Engine::DestroyNow(object.Get());
        }
    });
}

void UIService::UnloadWindowsOf(const std::string& scene)
{
    std::vector<Window*> leaving = hierarchy->GetWindows();
    // What stays in the list is what leaves the service: when "Menu" is unloaded, windows from
    // "Menu" remain in it, and those with another scene or none are taken out.
    std::erase_if(leaving, [&scene](const Window* window) { return window->SourceScene() != scene; });
    Unload(leaving);
}

void UIService::LookForNewWindows()
{
    if (!root)
        return;
    std::vector<Ref<Window>> found;
    for (WindowGroup* group : Scenes::FindAll<WindowGroup>()) {
        // Its scene is still waking, and is searched when that is over.
        if (!group->HasWoken())
            continue;
        // The windows are collected before the group is destroyed, and the group goes at once so
        // that the next search does not find it again.
        const std::vector<Window*> windows = group->GetWindows();
        found.insert(found.end(), windows.begin(), windows.end());
        Engine::DestroyNow(group);
    }
    // All found windows are registered before any is initialized, so one that looks for another
    // during its start can find it. That start may also destroy a window further on, hence the
    // check in the second loop.
    for (const Ref<Window>& window : found)
        RegisterWindowInternal(*window);
    for (const Ref<Window>& window : found) {
        if (window)
            window->TryInitialize();
    }
    // These objects go last, since the windows may have lain below them until they were
    // registered.
    for (PurgeableUIHierarchy* purgeable : Scenes::FindAll<PurgeableUIHierarchy>())
        purgeable->Purge();
}

Engine::Camera* UIService::Camera() const
{
    // The service has no camera of its own and gives out the main one.
    return Engine::Camera::Main();
}

PredefinedWindows::IActivityWindow* UIService::ActivityWindow() const
{
    // The window is asked for by its interface, so its key does not matter here or in the two
    // methods below.
    return GetWindow<UI::PredefinedWindows::IActivityWindow>();
}

PredefinedWindows::ILoadingWindow* UIService::LoadingWindow() const
{
    return GetWindow<UI::PredefinedWindows::ILoadingWindow>();
}

PredefinedWindows::IMessageDialogWindow* UIService::MessageDialogWindow() const
{
    return GetWindow<UI::PredefinedWindows::IMessageDialogWindow>();
}

void DescribeUIService(Engine::Types& types)
{
    // Initialize subscribes to the update of the Stagehand host without a check, so that service
    // is required. Logging and localization come earlier in the order, because Initialize already
    // logs and loads windows.
    types.Add<UIService>("Halvern.UI.UIService")
        .Base<IUIService>()
        .FormerlyKnownAs("Halvern.UI.UIModule")
        .With(RequiredServices<Vantor::IStagehandHostService>())
        .With(InitializeAfterServices<Logging::ILoggerConfiguratorService, Localization::ILocalizationService>());
}

} // namespace Halvern::UI
