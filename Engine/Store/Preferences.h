#pragma once

#include <filesystem>
#include <string>
#include <string_view>

namespace Engine {

// The player's stored values: texts, whole numbers and floats by key. Held in memory, so reading and writing cost
// little; the file follows on a flush, on pause and quit, and within a few seconds of a change. A process killed at any
// moment leaves the old or the new state. Another file that is put in its place meanwhile is set aside, and reported.
//
// A value asked for as another kind reads as the default. Main thread only.
class Preferences {
public:
    // Lies beside the file in a folder that was empty when it was first used: all in it is the game's own.
    static constexpr const char* OwnershipMark = "Preferences.own";

    // Reads the file, which need not exist yet; one that cannot be made or written is tried again at each flush. A
    // damaged one is set aside under another name and reported, and what can be read of it is kept. Without a file ("")
    // everything stays in memory. Throws std::runtime_error when another process uses the folder, for a sound file that
    // cannot be read, and for a damaged one while there is no room for a new one: to go on would look like a new game.
    static void Open(const std::filesystem::path& file);
    // Flushes and forgets.
    static void Close();

    static bool Has(std::string_view key);
    static std::string GetText(std::string_view key, std::string_view fallback = "");
    static int GetInt(std::string_view key, int fallback = 0);
    static float GetFloat(std::string_view key, float fallback = 0);
    // Any bytes, of any length.
    static void SetText(std::string_view key, std::string_view value);
    static void SetInt(std::string_view key, int value);
    static void SetFloat(std::string_view key, float value);
    // A float that changes in nearly every frame: while nothing else does, the file follows only once a minute.
    static void SetCounter(std::string_view key, float value);
    static void Delete(std::string_view key);
    static void DeleteAll();

    // One transaction. False when the file could not be written: everything is kept in memory for the next try.
    static bool Flush();
    // Called once a frame with real time; writes when the oldest change has waited long enough.
    static void FlushWhenDue(double realTime);
};

} // namespace Engine
