#pragma once

#include "UI/Windows/UIElement.h"

#include <stdexcept>
#include <string>

namespace Engine {
class CanvasGroup;
}

namespace Halvern::UI {

// What all kinds of window share; derive from StandardWindow, FreeWindow, ModalWindow or HudWindow. Its object carries
// a CanvasGroup, which is closed to input while the window is disabled.
class Window : public UIElement {
public:
    std::string key;               // Unique among all windows. Once it is registered, change it by SetKey.
    std::string groupIdentifier;   // Windows of a group can be dropped together.
    std::string alternativeCanvas; // The name of a configured canvas; empty for the main one.
    bool useWindowPool = false;    // Each show brings one more copy on the screen; a hide goes to the last of them.

    using UIElement::Enable;
    using UIElement::Hide;
    using UIElement::Show;
    void Show(const ShowCall& args) override;
    void Hide(const HideCall& args) override;
    void Enable(EnableCallArgs& args) override;
    void Drop(Callback callback = {}) final;
    // Draws it right above the other one until it shows or is clicked again. Both must be on the screen, or in their
    // OnWillShow after the base's.
    void PlaceAbove(const Window& other);

    const std::string& Key() const final { return key; }
    // A key that is empty or taken is logged and refused.
    void SetKey(const std::string& newKey);
    Engine::Event<const std::string&, const std::string&>& KeyChanged() final { return keyChanged; }
    const std::string& SourceScene() const final { return sourceScene; }
    void SetSourceScene(std::string value) { sourceScene = std::move(value); }
    const std::string& Group() const final { return groupIdentifier; }
    int HierarchyPower() const override { return 1; }
    int RenderLayer() const override { return 0; }
    int RenderOffset() const override { return 0; }
    Engine::Canvas* Canvas() const final;
    Engine::CanvasGroup& CanvasGroup() const;
    // After Hidden and the callbacks, when the hierarchy is done with it too.
    Engine::Event<>& PostHiddenInHierarchyCompleted() { return postHiddenInHierarchyCompleted; }

    bool IsInstance() const { return isInstance; }
    bool IsPoolOrigin() const { return useWindowPool && !isInstance; }
    // Of the origin of a pool a copy; of any other window itself. Both throw std::invalid_argument when there is none.
    template<class T = Window>
    T& GetNewWindowInstance()
    {
        return dynamic_cast<T&>(NewInstance());
    }
    template<class T = Window>
    T& GetLastWindowInstance()
    {
        return dynamic_cast<T&>(LastInstance());
    }

    // A class that overrides it calls it too.
    void OnDestroyed() override;

    void BindToHierarchy(Hierarchy& hierarchy, int layer, bool resetWindowPosition) override;
    // Lets what is to reach the edges of the screen do so.
    void ApplySafeAreaStretches();

protected:
    void OnWillShow() override;
    void OnShown() override;
    void OnWillHide() override;
    void OnHidden() override;
    void OnElementEnabled() override;
    void OnElementDisabled() override;
    void HideSuccessful(const HideCall& args) override;
    void InitializeInternal() override;

private:
    friend class WindowPool;

    Window& NewInstance();
    Window& LastInstance();
    void ReturnToPoolIfIdle();
    void LetInputIn(bool isOpen);

    std::string sourceScene;
    bool isInstance = false;
    Engine::Event<const std::string&, const std::string&> keyChanged;
    Engine::Event<> postHiddenInHierarchyCompleted;
};

} // namespace Halvern::UI
