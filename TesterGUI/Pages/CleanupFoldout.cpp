/*
 * Offers buttons that delete the stored files or the preferences, crash or quit the program, or
 * restart the core services. All but the restart ask for confirmation first. Deleting files runs
 * in two passes: the folder is listed completely, and then the entries are removed from the
 * deepest upwards.
 */
#include "Core/Application/Application.h"
#include "Core/Diagnostics/CrashTest.h"
#include "Core/Logging/Format.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/TesterGUI/ITesterGUIFoldout.h"
#include "Engine/Application/Application.h"
#include "Engine/Base/PlainLog.h"
#include "Engine/Store/Preferences.h"
#include "Engine/Types/Types.h"
#include "TesterGUI/Service/TesterGUIService.h"

#include <algorithm>
#include <filesystem>
#include <string>
#include <system_error>
#include <vector>

namespace Halvern::TesterGUI {
namespace {

// Goes on after what cannot be deleted, and tells what came of it. The preferences lie in the same folder here; they
// are in use, and have a button of their own.
std::string DeletePersistentData(const std::filesystem::path& folder)
{
    namespace Files = std::filesystem;
    // Checked before anything is touched, including the log recording, so a refusal changes
    // nothing.
    if (!Engine::Application::OwnsFolder(folder))
        return Format("Nothing was deleted: {0} may hold files that are not the game's", folder.string());
    if (auto* service = Core::GetService<TesterGUIService>(); service && service->Console().IsRecording())
        service->Console().StopRecordingLog(); // Its file goes too.
    // With an error code the iterator reports problems here and does not throw. Links to folders
    // are listed but not entered, so only the link is removed and not what it points to.
    std::error_code error;
    std::vector<Files::path> found;
    for (Files::recursive_directory_iterator entry(folder, Files::directory_options::skip_permission_denied, error);
        !error && entry != Files::recursive_directory_iterator(); entry.increment(error)) {
        // Only the top level is spared: "Preferences.json" there stays, while
        // "saves/Preferences.json" has a depth of 1 and is deleted.
        if (entry.depth() > 0 || !entry->path().filename().string().starts_with("Preferences."))
            found.push_back(entry->path());
    }
    // Backwards, since a folder stands before what it holds.
    const auto left = std::count_if(found.rbegin(), found.rend(), [](const Files::path& path) {
        std::error_code problem;
        // A path that has already gone is no error and is not counted. A folder that still holds
        // something is one, so a single stubborn file also counts the folders above it.
        Files::remove(path, problem);
        return static_cast<bool>(problem);
    });
    if (left > 0)
        return Format("{0} of {1} entries could not be deleted in {2}", left, found.size(), folder.string());
    return Format("Deleted everything in {0}", folder.string());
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
        // The path is captured by value, so what is deleted is the folder named in the label
        // above.
        factory.AddConfirmation(
            "Clear Persistent Data Path", [&factory, folder] { factory.LogResult(DeletePersistentData(folder)); });
        factory.AddConfirmation("Clear preferences", [&factory] {
            Engine::Preferences::DeleteAll();
            factory.LogResult("Preferences::DeleteAll peformed");
        });
        factory.AddConfirmation("CrashTest", [&factory] {
            // Logged first, because nothing after a crash would run.
            factory.LogResult("Starting crash test (Android only)");
            CrashTest();
        });
        factory.AddConfirmation("Quit", [] { Engine::Application::Current().RequestQuit(); });
        factory.AddButton("Core Reinit", [] {
            Engine::PlainLog::Info("Re-initializing Core");
            // Initialize is handed over as a callback and not called on the next line, so that it
            // follows the shutdown even if that finishes later.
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
