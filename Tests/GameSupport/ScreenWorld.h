#pragma once

#include "Engine/Input/Input.h"
#include "Game/Base/Windows.h"
#include "GameWorld.h"

#include <functional>
#include <stdexcept>
#include <string>

// The real game scene of a title with all its windows, on a small world, used as a player would use it.
//
//     ScreenWorld world;
//     world.Start();
//     world.Open<CarStoreWindow>();
//     world.Click("CarStoreWindow/Close");
//
// An object is named by its window's object and any of the names on the way down to it.
class ScreenWorld : public GameWorld {
public:
    // Nothing is loaded yet, so that a test can prepare the save. The character counts as chosen: set the preference
    // "IsFirstShow" to 0 for a first start.
    explicit ScreenWorld(const std::string& title = "Brevantor", const std::string& world = "Lawn");
    ~ScreenWorld();

    // Runs until the loading cover has gone and the windows are at rest.
    void Start();
    // Until no window comes or goes.
    void Settle();
    // False when it has not come true in so many seconds of real time.
    bool RunUntil(const std::function<bool()>& condition, double seconds = 10);
    // From now on there is neither an advertisement nor another game of the publisher in its place.
    static void FindNoVideo();
    // In pixels; 1280 x 720 at first.
    void SetScreen(int width, int height);

    template<class T>
    T& Window()
    {
        T* window = FindWindow<T>();
        if (!window)
            throw std::runtime_error("The game scene has no such window.");
        return *window;
    }
    template<class T>
    T& Open()
    {
        Window<T>().Show();
        Settle();
        return Window<T>();
    }

    // Of several, the first that is switched on. Throws when there is none at all.
    SceneObject& Find(std::string_view names);
    bool Shows(std::string_view names) { return Find(names).IsActiveInTree(); }
    // Of the first label on or below the object.
    std::string TextOf(std::string_view names);
    // In pixels of the screen.
    static Vector2 MiddleOf(const SceneObject& object);

    // With the mouse, after which the windows settle. Throws when the object is hidden or covered.
    void Click(std::string_view names) { Click(Find(names)); }
    void Click(const SceneObject& object);
    // Whatever lies there; takes two frames.
    void ClickAt(Vector2 screenPoint);
    // Down and up, after which the windows settle.
    void Press(Engine::Key key);

private:
    std::string gameScene;
};
