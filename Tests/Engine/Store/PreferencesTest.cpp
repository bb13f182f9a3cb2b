/*
 * Tests the preferences against real files and SQLite. Preferences is used through static calls on
 * one open file, so the fixture opens it, and the tests close and open it again to see what was
 * really kept. Trouble is made on purpose: other connections change the file, a size limit plays
 * the full disk, and forked children are killed in the middle of a flush. rename and link are
 * replaced for the whole program, so that a child can die at a chosen renaming or find no hard
 * links.
 */
#include "Engine/Store/Preferences.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

#include <cerrno>
#include <cmath>
#include <csignal>
#include <fstream>
#include <functional>
#include <sstream>
#include <string>

#include <fcntl.h>
#include <sqlite3.h>
#include <sys/file.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

using Engine::Preferences;

namespace {

struct PreferencesFile : testing::Test {
    TestWorld world;
    // The process id keeps test processes apart that run side by side.
    std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("Preferences" + std::to_string(::getpid()));
    std::filesystem::path file = folder / "Player/preferences";

    PreferencesFile() { Preferences::Open(file); }
    ~PreferencesFile() override
    {
        Preferences::Open({});
        std::filesystem::remove_all(folder);
    }
    static std::string Content(const std::filesystem::path& path)
    {
        std::ostringstream content;
        content << std::ifstream(path, std::ios::binary).rdbuf();
        return std::move(content).str();
    }
};

// No file can grow beyond so many bytes.
class FullDisk {
public:
    explicit FullDisk(rlim_t size)
    {
        getrlimit(RLIMIT_FSIZE, &usual);
        // The hard limit stays as it is. Were it lowered too, a process without special rights
        // could not raise the soft one again in the destructor.
        const rlimit full{size, usual.rlim_max};
        setrlimit(RLIMIT_FSIZE, &full);
    }
    FullDisk(const FullDisk&) = delete;
    FullDisk& operator=(const FullDisk&) = delete;
    ~FullDisk()
    {
        setrlimit(RLIMIT_FSIZE, &usual);
        std::signal(SIGXFSZ, previous);
    }

private:
    rlimit usual{};
    // Set before the constructor's body lowers the limit. Going beyond it would otherwise end the
    // process; with the signal ignored, the write fails instead.
    void (*previous)(int) = std::signal(SIGXFSZ, SIG_IGN);
};

// Opens the file beside the game, and changes it.
struct DatabaseTool {
    sqlite3* database = nullptr;

    DatabaseTool(const std::filesystem::path& file, const char* commands)
    {
        // A second connection in the same process, open until the destructor. Meanwhile a
        // write-ahead log can hold changes that are not in the file itself.
        sqlite3_open(file.c_str(), &database);
        Do(commands);
    }
    DatabaseTool(const DatabaseTool&) = delete;
    DatabaseTool& operator=(const DatabaseTool&) = delete;
    ~DatabaseTool() { sqlite3_close(database); }

    void Do(const char* commands) const
    {
        EXPECT_EQ(sqlite3_exec(database, commands, nullptr, nullptr, nullptr), SQLITE_OK);
    }
};
// The journal mode stays with the file after the tool has closed it. REPLACE lets the command run
// twice on one file.
constexpr const char* WriteAhead =
    "PRAGMA journal_mode = WAL; REPLACE INTO preferences VALUES (CAST('tool' AS BLOB), 1)";

struct {
    int renamings = -1; // Until the process is killed. Never below 0.
    bool hasHardLinks = true;
} disk;

// For one who is not root, who may read and write everything.
bool HoldsForNobody(const std::function<bool()>& condition)
{
    const pid_t child = fork();
    // setuid cannot be taken back, so a child gives up its rights and the parent keeps them. The
    // exit code carries the answer, and a child that was killed counts as no.
    if (child == 0) {
        constexpr uid_t nobody = 65534;
        _exit((getuid() != 0 || setuid(nobody) == 0) && condition() ? 0 : 1);
    }
    int status = 0;
    waitpid(child, &status, 0);
    return status == 0;
}

constexpr int KeyCount = 40;

// Gives all keys and the long text the same generation, so a state mixed from two flushes shows as
// a difference between them. Generation 27 fills the text with 'b', for instance.
void WriteGeneration(int generation)
{
    for (int i = 0; i < KeyCount; i++)
        Preferences::SetInt("key" + std::to_string(i), generation);
    Preferences::SetText("long", std::string(100'000, static_cast<char>('a' + generation % 26)));
}

} // namespace

// In place of the system's own, for whoever calls them.
int rename(const char* from, const char* to) noexcept
{
    // A definition in the program goes before that of the C library. At -1 nothing is counted;
    // with 2, two renamings go through and the third kills before it is done. renameat does the
    // work, since calling rename would come back here.
    if (disk.renamings >= 0 && disk.renamings-- == 0)
        kill(getpid(), SIGKILL);
    return renameat(AT_FDCWD, from, AT_FDCWD, to);
}
int link(const char* from, const char* to) noexcept
{
    if (disk.hasHardLinks)
        return linkat(AT_FDCWD, from, AT_FDCWD, to, 0);
    errno = EPERM;
    return -1;
}

TEST_F(PreferencesFile, KeepsEveryValueByKindAndKey)
{
    // The length is given, as the text holds a zero at which it would otherwise end. The 33 bytes
    // include the literal's closing zero.
    const std::string odd("a\0'; DROP TABLE preferences; --\xff", 33);
    const std::string longest(260'000, '\x7f');
    Preferences::SetText(odd, odd);
    Preferences::SetText("longest", longest);
    Preferences::SetText("empty", "");
    Preferences::SetInt("int", -2147483647 - 1);
    Preferences::SetFloat("float", 0.1f);
    Preferences::SetFloat("no number", NAN);
    Preferences::SetInt("deleted", 1);
    EXPECT_TRUE(Preferences::Flush());
    Preferences::Delete("deleted");
    Preferences::SetInt("unflushed", 1);
    Preferences::Close();

    Preferences::Open(file);
    EXPECT_EQ(Preferences::GetText(odd), odd);
    EXPECT_TRUE(Preferences::GetText("longest") == longest);
    EXPECT_TRUE(Preferences::Has("empty"));
    EXPECT_EQ(Preferences::GetText("empty", "fallback"), "");
    EXPECT_EQ(Preferences::GetInt("int"), -2147483647 - 1);
    EXPECT_EQ(Preferences::GetFloat("float"), 0.1f);
    EXPECT_EQ(Preferences::GetInt("float", 5), 5) << "Another kind reads as the default.";
    EXPECT_TRUE(std::isnan(Preferences::GetFloat("no number")));
    EXPECT_FALSE(Preferences::Has("deleted"));
    EXPECT_TRUE(Preferences::Has("unflushed"));
    Preferences::DeleteAll();
    Preferences::Close();
    Preferences::Open(file);
    EXPECT_FALSE(Preferences::Has("int"));
}

TEST_F(PreferencesFile, FollowsAChangeWithinSeconds)
{
    Preferences::SetInt("key", 1);
    Preferences::FlushWhenDue(10);
    const std::string before = Content(file);
    // Time is handed in, so nothing waits. The change is not written by the call for second 11,
    // but by the one two seconds later.
    Preferences::SetInt("key", 2);
    Preferences::FlushWhenDue(11);
    EXPECT_TRUE(Content(file) == before);
    Preferences::FlushWhenDue(13);
    EXPECT_TRUE(Content(file) != before);
}

TEST_F(PreferencesFile, WaitsAMinuteForACounterAlone)
{
    auto isWrittenAt = [&, before = Content(file)](double time) mutable {
        Preferences::FlushWhenDue(time);
        // The right side is a reference, and is compared after exchange has put in the new
        // content.
        return std::exchange(before, Content(file)) != before;
    };
    for (int second = 0; second < 60; second++) {
        Preferences::SetCounter("metres", static_cast<float>(second + 1));
        EXPECT_FALSE(isWrittenAt(second)) << second;
    }
    EXPECT_TRUE(isWrittenAt(60));
    Preferences::SetCounter("metres", 100);
    EXPECT_FALSE(isWrittenAt(61));
    // A change of another kind is not held back by the counter's minute, and is written two
    // seconds later.
    Preferences::SetInt("money", 1);
    EXPECT_TRUE(isWrittenAt(63));
}

TEST_F(PreferencesFile, IsMadeAnewWithEverythingWhenItIsDeletedWhileInUse)
{
    // First the file alone is deleted and an older copy takes its place, then the whole folder
    // goes. Both times the values in memory win: what was deleted since the copy must not come
    // back.
    for (const auto& deleted : {file, folder}) {
        Preferences::SetInt("money", 100);
        Preferences::SetInt("done since", 1);
        ASSERT_TRUE(Preferences::Flush());
        const std::string earlier = Content(file);
        Preferences::Delete("done since");
        ASSERT_TRUE(Preferences::Flush());
        std::filesystem::remove_all(deleted);
        if (deleted == file)
            std::ofstream(file, std::ios::binary) << earlier; // A copy was put back.
        Preferences::SetInt("jobs", 1);
        Preferences::Close();
        Preferences::Open(file);
        EXPECT_EQ(Preferences::GetInt("money"), 100);
        EXPECT_EQ(Preferences::GetInt("jobs"), 1);
        EXPECT_FALSE(Preferences::Has("done since"));
        if (deleted == file)
            EXPECT_TRUE(Content(file.string() + ".other-1") == earlier);
    }
    world.ExpectProblem("set aside");
}

TEST_F(PreferencesFile, SetsAsideASaveThatIsPutBackWhileInUse)
{
    WriteGeneration(1);
    Preferences::Close();
    const std::string earlier = Content(file);
    Preferences::Open(file);
    int generation = 1;
    // The first case puts another file in place. The others write into the one in use, where the
    // renaming onto itself does nothing: an older state whole, the same cut short, and something
    // else entirely.
    for (const auto& [backup, content] : {std::pair(folder / "Backup", earlier), {file, earlier},
             {file, earlier.substr(0, 9000)}, {file, "no database"}}) {
        WriteGeneration(++generation);
        ASSERT_TRUE(Preferences::Flush());
        std::ofstream(backup, std::ios::binary) << content;
        std::filesystem::rename(backup, file);
        EXPECT_TRUE(Preferences::Flush()) << "Also when nothing has changed since.";
        EXPECT_TRUE(Content(file.string() + ".other-" + std::to_string(generation - 1)) == content);
        EXPECT_EQ(world.TakeProblems().size(), 1u);
        Preferences::Open(file);
        EXPECT_EQ(Preferences::GetInt("key0"), generation);
    }
}

TEST_F(PreferencesFile, BeginsAnewWhenItIsDeletedAlsoBesideWhatAKilledProcessLeft)
{
    Preferences::SetInt("money", 100);
    Preferences::Close();
    std::filesystem::rename(file, file.string() + ".new");
    Preferences::Open(file);
    EXPECT_FALSE(Preferences::Has("money"));
}

TEST_F(PreferencesFile, IsStillTheGamesOwnAfterTheDiskWasFull)
{
    Preferences::SetText("long", std::string(5'000'000, 'x')); // More than is held back until the end.
    {
        const FullDisk disk(1'000'000);
        EXPECT_FALSE(Preferences::Flush());
    }
    EXPECT_EQ(world.TakeProblems().size(), 1u);
    // With room again, the values still in memory go out. The half-written file must be known as
    // the game's own, not set aside as another's.
    EXPECT_TRUE(Preferences::Flush());
    EXPECT_FALSE(std::filesystem::exists(file.string() + ".other-1"));
}

TEST_F(PreferencesFile, TakesNoFolderFromAnotherGameWhenItsOwnIsMoved)
{
    const auto player = file.parent_path();
    Preferences::SetInt("money", 100);
    std::filesystem::rename(player, folder / "Moved");
    EXPECT_TRUE(Preferences::Flush());
    EXPECT_TRUE(std::filesystem::exists(player / Preferences::OwnershipMark));
    // A lock by flock belongs to the opened file, not to the process, so a second open finds it
    // taken even in here.
    const int own = open(player.c_str(), O_RDONLY);
    EXPECT_NE(flock(own, LOCK_EX | LOCK_NB), 0) << "The new one is locked, too.";
    close(own);

    std::filesystem::rename(player, folder / "Moved again");
    std::filesystem::create_directory(player);
    const int other = open(player.c_str(), O_RDONLY);
    ASSERT_EQ(flock(other, LOCK_EX | LOCK_NB), 0);
    EXPECT_FALSE(Preferences::Flush());
    EXPECT_FALSE(std::filesystem::exists(file));
    EXPECT_EQ(world.TakeProblems().size(), 1u);
    close(other);
    EXPECT_TRUE(Preferences::Flush());
    Preferences::Open(file);
    EXPECT_EQ(Preferences::GetInt("money"), 100);
}

TEST_F(PreferencesFile, HoldsTheOldOrTheNewStateWhenTheProcessIsKilled)
{
    WriteGeneration(0);
    ASSERT_TRUE(Preferences::Flush());
    Preferences::Close();
    int last = 0;
    for (int round = 0; round < 20; round++) {
        int flushed[2];
        // Tells the parent that the first flush is through, from where on last + 1 is the least
        // that must be found.
        ASSERT_EQ(pipe(flushed), 0);
        const pid_t child = fork();
        if (child == 0) {
            Preferences::Open(file);
            for (int generation = last + 1;; generation++) {
                WriteGeneration(generation);
                if (!Preferences::Flush())
                    _exit(1);
                if (generation == last + 1 && write(flushed[1], "", 1) != 1)
                    _exit(1);
            }
        }
        // Without this, read would wait for ever on a child that ended before it wrote.
        close(flushed[1]);
        char byte = 0;
        ASSERT_EQ(read(flushed[0], &byte, 1), 1) << "The first flush failed.";
        close(flushed[0]);
        // From 0 to 5.7 milliseconds, so that the kills fall on different moments of later
        // flushes.
        usleep(static_cast<useconds_t>(300 * round));
        kill(child, SIGKILL);
        int status = 0;
        waitpid(child, &status, 0);
        ASSERT_TRUE(WIFSIGNALED(status)) << "A flush failed.";

        Preferences::Open(file);
        const int generation = Preferences::GetInt("key0", -1);
        EXPECT_GT(generation, last);
        for (int i = 0; i < KeyCount; i++)
            ASSERT_EQ(Preferences::GetInt("key" + std::to_string(i), -1), generation);
        EXPECT_TRUE(Preferences::GetText("long") == std::string(100'000, static_cast<char>('a' + generation % 26)));
        last = generation;
        Preferences::Close();
    }
    EXPECT_TRUE(world.log.empty());
}

TEST_F(PreferencesFile, HoldsTheOldOrTheNewStateWhenTheProcessIsKilledAsItSetsAFileAside)
{
    WriteGeneration(0);
    Preferences::Close();
    int last = 0;
    for (const bool hasHardLinks : {true, false}) {
        // Each round lets one more renaming through, until a flush reaches its end alive. So each
        // renaming is once the one that kills.
        for (int renamings = 0, status = 1; status != 0; renamings++) {
            const pid_t child = fork();
            if (child == 0) {
                const DatabaseTool tool(file, WriteAhead);
                Preferences::Open(file);
                WriteGeneration(last + 1);
                Preferences::Flush();
                // Changes the file behind the game's back, so that the second flush has to set it
                // aside. disk is armed after that, and in the child alone.
                tool.Do(WriteAhead);
                WriteGeneration(last + 2);
                disk = {renamings, hasHardLinks};
                _exit(Preferences::Flush() ? 0 : 1);
            }
            waitpid(child, &status, 0);
            ASSERT_TRUE(status == 0 || WIFSIGNALED(status)) << "A flush failed.";

            Preferences::Open(file);
            const int generation = Preferences::GetInt("key0", -1);
            // With last at 0, a killed child leaves generation 1 or 2, and one that came through
            // leaves 2.
            EXPECT_GE(generation, status == 0 ? last + 2 : last + 1) << renamings;
            for (int i = 0; i < KeyCount; i++)
                ASSERT_EQ(Preferences::GetInt("key" + std::to_string(i), -1), generation);
            last = generation;
            Preferences::Close();
        }
    }
    EXPECT_TRUE(world.log.empty());
}

TEST_F(PreferencesFile, LosesNothingBesideAToolThatKeepsAWriteAheadLog)
{
    Preferences::SetInt("money", 100);
    ASSERT_TRUE(Preferences::Flush());
    {
        const DatabaseTool tool(file, WriteAhead);
        Preferences::SetInt("money", 5000);
        EXPECT_TRUE(Preferences::Flush());
        EXPECT_EQ(world.TakeProblems().size(), 1u);
        Preferences::Open(file);
        EXPECT_EQ(Preferences::GetInt("money"), 5000);
    }
    Preferences::Open(file.string() + ".other-1");
    // The tool's row was written to the log first, and has to be found under the new name as well.
    EXPECT_TRUE(Preferences::Has("tool"));

    Preferences::Open(file);
    {
        const DatabaseTool tool(file, "PRAGMA journal_mode = WAL");
        Preferences::SetInt("money", 5500);
        EXPECT_TRUE(Preferences::Flush());
        EXPECT_EQ(world.TakeProblems().size(), 1u);
        sqlite3_exec(tool.database, WriteAhead, nullptr, nullptr, nullptr); // The file has another name by now.
        Preferences::Open(file);
        EXPECT_EQ(Preferences::GetInt("money"), 5500);
    }

    Preferences::Close();
    DatabaseTool(file, WriteAhead);
    Preferences::Open(file);
    Preferences::SetInt("money", 6000);
    EXPECT_TRUE(Preferences::Flush());
    const auto copy = folder / "Copy/preferences";
    std::filesystem::create_directory(copy.parent_path());
    // Copies the file without any log beside it, so the value must be in the file itself.
    std::filesystem::copy_file(file, copy);
    Preferences::Open(copy);
    EXPECT_EQ(Preferences::GetInt("money"), 6000);
}

TEST_F(PreferencesFile, IsSetAsideWhenDamaged)
{
    WriteGeneration(1);
    Preferences::Close();
    const std::string whole = Content(file);
    for (std::size_t length = 600; length < whole.size() - 4096; length += whole.size() / 23) {
        std::ofstream(file, std::ios::binary) << whole.substr(0, length);
        world.TakeLog();
        Preferences::Open(file);
        // The default is the value that was written: a lost key passes, a wrong value does not.
        EXPECT_EQ(Preferences::GetInt("key0", 1), 1) << length;
        EXPECT_TRUE(world.HasLogged("set aside")) << length;
        Preferences::SetInt("new", 1);
        EXPECT_TRUE(Preferences::Flush());
        Preferences::Close();
    }
    EXPECT_TRUE(Content(file.string() + ".damaged-1") == whole.substr(0, 600));
}

TEST_F(PreferencesFile, KeepsWhatCanBeReadOfADamagedOne)
{
    constexpr int count = 300;
    constexpr std::size_t page = 4096;
    for (int i = 0; i < count; i++)
        Preferences::SetText("key" + std::to_string(i), std::string(100, 'x'));
    Preferences::Close();
    const std::string whole = Content(file);
    struct Case {
        const char* name;
        std::size_t place;
        std::string bytes;
        int least;
    };
    // A page of 4096 bytes holds at most 40 rows of 100 bytes and more, so losing one leaves more
    // than 250 of 300. The changed byte of the header touches no row, so none may be lost.
    for (const auto& [name, place, bytes, least] :
        {Case{"a page of rows", 4 * page, std::string(page, '\0'), count - 50}, {"the header", 18, "\x81", count}}) {
        SCOPED_TRACE(name);
        std::ofstream(file, std::ios::binary) << std::string(whole).replace(place, bytes.size(), bytes);
        Preferences::Open(file);
        EXPECT_TRUE(world.HasLogged("set aside"));
        Preferences::Open(file); // Without a flush: the new file has them already.
        int kept = 0;
        for (int i = 0; i < count; i++)
            kept += Preferences::Has("key" + std::to_string(i));
        EXPECT_GE(kept, least);
        Preferences::Close();
    }
}

TEST_F(PreferencesFile, StaysWhenItIsDamagedAndTheDiskIsFull)
{
    WriteGeneration(1);
    Preferences::Close();
    // ios::in keeps the file from being emptied on opening, so this one byte changes and nothing
    // else.
    std::ofstream(file, std::ios::binary | std::ios::in).seekp(18) << "\x81"; // In the header.
    const std::string damaged = Content(file);
    {
        // No file can grow at all, so the readable values cannot be saved anywhere, and the
        // damaged file must be left as it is.
        const FullDisk disk(0);
        EXPECT_THROW(Preferences::Open(file), std::runtime_error);
    }
    EXPECT_TRUE(Content(file) == damaged);

    Preferences::Open(file);
    EXPECT_TRUE(world.HasLogged("set aside"));
    EXPECT_EQ(Preferences::GetInt("key0"), 1);
}

TEST_F(PreferencesFile, IsMadeLaterWhenItCannotBeAtFirst)
{
    Preferences::Close();
    std::filesystem::remove(file);
    // A folder in its place keeps the file from being made. The value waits in memory until the
    // way is free.
    std::filesystem::create_directory(file);
    Preferences::Open(file);
    Preferences::SetInt("key", 1);
    EXPECT_FALSE(Preferences::Flush());
    EXPECT_FALSE(Preferences::Flush());
    EXPECT_EQ(world.TakeProblems().size(), 1u) << "Told once.";

    std::filesystem::remove(file);
    EXPECT_TRUE(Preferences::Flush());
    Preferences::Open(file);
    EXPECT_EQ(Preferences::GetInt("key"), 1);
}

TEST_F(PreferencesFile, IsRefusedWhileAnotherProcessUsesTheFolder)
{
    const int other = open(file.parent_path().c_str(), O_RDONLY);
    EXPECT_NE(flock(other, LOCK_EX | LOCK_NB), 0);
    Preferences::Close();
    ASSERT_EQ(flock(other, LOCK_EX | LOCK_NB), 0);
    EXPECT_THROW(Preferences::Open(file), std::runtime_error);
    close(other);
    EXPECT_NO_THROW(Preferences::Open(file));
}

TEST_F(PreferencesFile, IsRefusedWhileAnotherProgramHoldsIt)
{
    Preferences::SetInt("key", 1);
    Preferences::Close();
    const int other = open(file.c_str(), O_RDWR);
    // struct is needed since the function flock hides the type. Zeros elsewhere mean the whole
    // file. An F_OFD_SETLK lock belongs to the opened file, so it also stands against SQLite in
    // this process, where a usual one would not.
    struct flock everything{.l_type = F_WRLCK};
    ASSERT_EQ(fcntl(other, F_OFD_SETLK, &everything), 0);
    EXPECT_THROW(Preferences::Open(file), std::runtime_error);
    close(other);
    Preferences::Open(file);
    EXPECT_EQ(Preferences::GetInt("key"), 1);
}

TEST_F(PreferencesFile, IsReadWhereItCannotBeWritten)
{
    Preferences::SetInt("key", 1);
    Preferences::Close();
    using std::filesystem::perms;
    // Root may write in spite of this, so the rest runs as nobody. The refused flush must leave
    // the new value readable.
    std::filesystem::permissions(file, perms::owner_read | perms::group_read | perms::others_read);
    EXPECT_TRUE(HoldsForNobody([&] {
        Preferences::Open(file);
        const bool isRead = Preferences::GetInt("key") == 1;
        Preferences::SetInt("key", 2);
        return isRead && !Preferences::Flush() && Preferences::GetInt("key") == 2;
    }));
}

TEST_F(PreferencesFile, IsRefusedWhileItsFolderIsOutOfReach)
{
    using std::filesystem::perms;
    // Lets nobody make a folder here, which it then owns and may lock itself out of.
    std::filesystem::permissions(folder, perms::all);
    EXPECT_TRUE(HoldsForNobody([&] {
        const auto own = folder / "Own/preferences";
        Preferences::Open(own);
        Preferences::SetInt("key", 1);
        Preferences::Close();
        std::filesystem::permissions(own.parent_path(), perms::none);
        try {
            // An unreachable file must not be taken for a missing one, or the game would begin
            // with nothing.
            Preferences::Open(own);
            return false;
        } catch (const std::runtime_error&) {
            std::filesystem::permissions(own.parent_path(), perms::all);
        }
        Preferences::Open(own);
        return Preferences::GetInt("key") == 1;
    }));
}
