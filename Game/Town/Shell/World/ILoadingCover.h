#pragma once

// The window that covers the screen while a world changes.
class ILoadingCover {
public:
    virtual ~ILoadingCover() = default;
    // At least for so many seconds of game time, at later shows too.
    virtual void Show(float hideAfterSeconds) = 0;
};
