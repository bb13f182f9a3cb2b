#pragma once

#include "Core/Services/Interfaces/TesterGUI/Element.h"

#include <string>

// What the element factory makes beyond single elements.
namespace Halvern::TesterGUI {

class IGetVisualElement {
public:
    virtual ~IGetVisualElement() = default;
    virtual Element& GetVisualElement() = 0; // The one to add.
};

// A small box with a caption that lights up.
class IBoolStatusDisplay : public IGetVisualElement {
public:
    virtual bool Value() const = 0;
    virtual void SetValue(bool value) = 0;
};

class IProgressBar : public IGetVisualElement {
public:
    virtual std::string Text() const = 0;
    virtual void SetText(const std::string& text) = 0; // Without a text there is no line for it.
    virtual bool RightToLeft() const = 0;
    virtual void SetRightToLeft(bool rightToLeft) = 0;
    virtual bool IsWarning() const = 0;
    virtual void SetIsWarning(bool isWarning) = 0; // Yellow instead of green.
    virtual int Percent() const = 0;
    virtual void SetPercent(int percent) = 0;
    virtual float NormalizedValue() const = 0;
    virtual void SetNormalizedValue(float value) = 0; // Held between 0 and 1.
    virtual bool IsActive() const = 0;
    virtual void SetIsActive(bool isActive) = 0; // Otherwise it is dimmed.
};

// A section with the latest lines of something, which counts all of them in its title.
class ILogFoldout : public IGetVisualElement {
public:
    virtual bool LogTimes() const = 0;
    virtual void SetLogTimes(bool logTimes) = 0; // Puts the seconds since the start before each line.
    virtual int Capacity() const = 0;
    virtual void SetCapacity(int capacity) = 0; // How many lines stay; from the next line on.
    virtual void Log(const std::string& message) = 0;
    virtual void LogIncoming(const std::string& message) = 0;
    virtual void LogSent(const std::string& message) = 0;
    virtual void Clear() = 0;
    virtual TesterGUI::Foldout& Foldout() = 0;
};

} // namespace Halvern::TesterGUI
