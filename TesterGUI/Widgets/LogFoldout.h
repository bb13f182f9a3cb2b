/*
 * Shows a running log as a foldout section, with incoming and sent messages marked by arrows.
 */
#pragma once

#include "Core/Services/Interfaces/TesterGUI/IElementFactory.h"

#include <string>

namespace Halvern::TesterGUI {

// Kept by its own section.
class LogFoldout final : public Engine::Tracked, public ILogFoldout {
public:
    LogFoldout(IElementFactory& parent, const std::string& name, bool startOpen = false);

    bool LogTimes() const override { return logTimes; }
    void SetLogTimes(bool value) override { logTimes = value; }
    int Capacity() const override { return capacity; }
    void SetCapacity(int value) override { capacity = value; }
    void Log(const std::string& message) override;
    void LogIncoming(const std::string& message) override { Log("← " + message); }
    void LogSent(const std::string& message) override { Log("→ " + message); }
    void Clear() override;
    TesterGUI::Foldout& Foldout() override { return root; }
    Element& GetVisualElement() override { return root; }

private:
    static constexpr float MinimumLogOpacity = 0.7f;

    void ShowCount();
    void Fade();

    // Held as a Ref, as the log belongs to its section and the parent may end before it.
    Engine::Ref<IElementFactory> parent;
    // Declared before root, whose initialization already uses it.
    std::string title;
    TesterGUI::Foldout& root;
    bool logTimes = true;
    // A new value takes effect at the next Log. Negative ones count as 0, which leaves no line
    // standing.
    int capacity = 10;
    int logCount = 0; // Both since it was cleared.
    int removedCount = 0;
    Label* statusLabel = nullptr; // Tells of removed lines.
    float brightness = 0;         // What a new line adds fades away.
};

} // namespace Halvern::TesterGUI
