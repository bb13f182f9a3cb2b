#pragma once

#include "Engine/Objects/Scene.h"
#include "Game/Base/Names.h"

// Base of components of which a scene holds one. Derive as `class Hud : public StagehandSingleton<Hud>`.
template<class T>
class StagehandSingleton : public Component {
public:
    // Looks for one in the loaded scenes when none is known yet; none when there is none.
    static T* Instance()
    {
        if (!instance)
            instance = Engine::Scenes::FindFirst<T>();
        return instance.Get();
    }
    static bool IsInstanceExists() { return Instance() != nullptr; }
    static bool IsInstanceNotNull() { return static_cast<bool>(instance); }

    // The first one that wakes counts.
    void OnWake() override
    {
        if (!instance)
            instance = static_cast<T*>(this);
    }

private:
    static inline Ref<T> instance;
};
