#pragma once

#include <filesystem>

namespace Halvern::Vantor {

// The application's folders as the engine knows them, copied once before the first scene: any thread may read them
// afterwards. Empty until then.
class Application {
public:
    static constexpr bool ApplicationIsPlaying = true; // There is no editor to run in.
    static constexpr bool IsDevelopmentBuild = false;

    static void CacheRuntimeValues();

    static const std::filesystem::path& DataPath() { return values.dataPath; } // What was installed.
    static const std::filesystem::path& PersistentDataPath()
    {
        return values.persistentDataPath;
    } // The player's files.
    static const std::filesystem::path& TemporaryCachePath() { return values.temporaryCachePath; }
    static const std::filesystem::path& StreamingAssetsPath()
    {
        return values.streamingAssetsPath;
    } // Delivered as they are.
    static bool IsBatchMode() { return values.isBatchMode; } // Without a screen.

    struct Values {
        std::filesystem::path dataPath;
        std::filesystem::path persistentDataPath;
        std::filesystem::path temporaryCachePath;
        std::filesystem::path streamingAssetsPath;
        bool isBatchMode = false;
    };
    // For tools and tests.
    static void SetValues(Values newValues) { values = std::move(newValues); }

private:
    static Values values;
};

} // namespace Halvern::Vantor
