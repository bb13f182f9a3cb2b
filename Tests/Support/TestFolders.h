#pragma once

#include <filesystem>
#include <string>
#include <string_view>

// The application's folders for one test: empty at first, removed with it. Make them after the TestWorld.
class TestFolders {
public:
    TestFolders();
    TestFolders(const TestFolders&) = delete;
    TestFolders& operator=(const TestFolders&) = delete;
    ~TestFolders();

    const std::filesystem::path root;
    const std::filesystem::path content = root / "Content"; // Asked before the content of the project.
    const std::filesystem::path streamingAssets = content / "StreamingAssets";
    const std::filesystem::path persistent = root / "Persistent";
    const std::filesystem::path cache = root / "Cache";

    static void Write(const std::filesystem::path& file, std::string_view text);
    static std::string Read(const std::filesystem::path& file); // "(none)" when it is missing.
};
