/*
 * Gives a test its own temporary folder and points the resources and the application's paths
 * there. The constructor makes the folders before it announces them, and the destructor waits for
 * background work, takes the paths back and then deletes everything.
 */
#include "TestSupport/TestFolders.h"

#include "Core/Application/Application.h"
#include "Engine/Base/Background.h"
#include "Engine/Objects/Resources.h"

#include <cstdlib>
#include <fstream>
#include <iterator>
#include <stdexcept>

namespace {

std::filesystem::path MakeFolder()
{
    // mkdtemp replaces the six X in place and creates the folder, so each call gets a new one.
    std::string name = std::filesystem::temp_directory_path() / "test-XXXXXX";
    if (!mkdtemp(name.data()))
        throw std::runtime_error("There is no room for temporary files.");
    return name;
}

void SetContentFolders(std::vector<std::filesystem::path> folders)
{
    const std::filesystem::path source = SOURCE_FOLDER;
    // The project's folders always follow the given ones, so a file in the test's folder hides one
    // of the same name.
    folders.insert(folders.end(), {source / "Tests/Content", source / "Content"});
    Engine::Resources::SetFolders(std::move(folders));
}

} // namespace

TestFolders::TestFolders()
    : root(MakeFolder())
{
    // The content folder is made along the way, as the parent of streamingAssets.
    for (const auto& folder : {streamingAssets, persistent, cache})
        std::filesystem::create_directories(folder);
    SetContentFolders({content});
    Halvern::Vantor::Application::SetValues({content, persistent, cache, streamingAssets, true});
}

TestFolders::~TestFolders()
{
    Engine::Background::Wait(); // It may still read and write here.
    Halvern::Vantor::Application::SetValues({});
    SetContentFolders({});
    std::error_code isStillUsed; // A download may be removing its own file at this moment.
    std::filesystem::remove_all(root, isStillUsed);
}

void TestFolders::Write(const std::filesystem::path& file, std::string_view text)
{
    std::filesystem::create_directories(file.parent_path());
    std::ofstream(file, std::ios::binary) << text;
}

std::string TestFolders::Read(const std::filesystem::path& file)
{
    std::ifstream stream(file, std::ios::binary);
    if (!stream)
        return "(none)";
    // An empty file gives an empty text, which differs from the "(none)" of a missing one.
    return {std::istreambuf_iterator<char>(stream), {}};
}
