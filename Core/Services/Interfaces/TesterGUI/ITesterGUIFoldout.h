#pragma once

#include "Core/Services/Interfaces/TesterGUI/IElementFactory.h"
#include "Engine/Types/Type.h"

#include <string>

namespace Halvern::TesterGUI {

// A page of the tester console. Any module can have some: the console finds the described types that implement this,
// makes one of each when it is first opened, and keeps them for as long as the service runs. TesterGUI/README.md has an
// example.
class ITesterGUIFoldout {
public:
    virtual ~ITesterGUIFoldout() = default;

    virtual std::string Name() const = 0; // The title, by which the pages are sorted.

    // Each time that the console was opened, when the page is unfolded: nothing of an earlier time is left.
    virtual void FillContent(IElementFactory& factory) = 0;
};

// For a page that also has something to do while the console is closed. It begins with the first opening.
class IStartOnTesterGUIServiceInitialize {
public:
    virtual ~IStartOnTesterGUIServiceInitialize() = default;

    virtual void OnInitialize() = 0;
    virtual void OnDeinitialize() = 0; // The service ends.
};

// On a page: whether it is there when the console's configuration does not say so.
//
//     types.Add<WeatherPage>("Halvern.Weather.WeatherPage")
//         .Base<ITesterGUIFoldout>()
//         .With(DefaultVisibilityAttribute(false));
struct DefaultVisibilityAttribute : Engine::Mark {
    explicit DefaultVisibilityAttribute(bool enabledByDefault)
        : enabledByDefault(enabledByDefault)
    {
    }
    bool enabledByDefault;
};

} // namespace Halvern::TesterGUI
