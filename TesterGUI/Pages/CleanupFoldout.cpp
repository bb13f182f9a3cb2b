#include "Core/Application/Application.h"
#include "Core/Diagnostics/CrashTest.h"
#include "Core/Logging/Format.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/TesterGUI/ITesterGUIFoldout.h"
#include "Engine/Application/Application.h"
#include "Engine/Base/PlainLog.h"
#include "Engine/Store/Preferences.h"
#include "Engine/Types/Types.h"

#include <filesystem>

namespace Halvern::TesterGUI {
namespace {

// The preferences lie in the same folder here. They are in use, and have a button of their own.
void DeletePersistentData(const std::filesystem::path& folder)
{
    for (const auto& entry : std::filesystem::directory_iterator(folder)) {
        if (!entry.path().filename().string().starts_with("Preferences."))
            std::filesystem::remove_all(entry.path());
    }
}

} // namespace

// Begins anew, or ends.
class CleanupFoldout final : public ITesterGUIFoldout {
public:
    std::string Name() const override { return "Cleanup"; }

    void FillContent(IElementFactory& factory) override
    {
        const std::filesystem::path folder = Vantor::Application::PersistentDataPath();
        factory.AddLabel(folder.string());
        factory.AddConfirmation("Clear Persistent Data Path", [&factory, folder] {
            factory.LogResult(Format("Deleting everything in {0}", folder.string()));
            DeletePersistentData(folder);
        });
        factory.AddConfirmation("Clear preferences", [&factory] {
            Engine::Preferences::DeleteAll();
            factory.LogResult("Preferences::DeleteAll peformed");
        });
        factory.AddConfirmation("CrashTest", [&factory] {
            factory.LogResult("Starting crash test (Android only)");
            CrashTest();
        });
        factory.AddConfirmation("Quit", [] { Engine::Application::Current().RequestQuit(); });
        factory.AddButton("Core Reinit", [] {
            Engine::PlainLog::Info("Re-initializing Core");
            Core::Deinitialize([] { Core::Initialize(); });
        });
    }
};

} // namespace Halvern::TesterGUI

namespace Halvern {

void DescribeCleanupFoldout(Engine::Types& types)
{
    types.Add<TesterGUI::CleanupFoldout>("Halvern.TesterGUI.CleanupFoldout").Base<TesterGUI::ITesterGUIFoldout>();
}

} // namespace Halvern
