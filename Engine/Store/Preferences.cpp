#include "Engine/Store/Preferences.h"

#include "Engine/Base/PlainLog.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <sys/file.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cmath>
#include <cstdint>
#include <fstream>
#include <map>
#include <memory>
#include <set>
#include <stdexcept>
#include <utility>
#include <variant>

namespace Engine {
namespace {

using Value = std::variant<std::string, int, float>;

constexpr double LongestWait = 2;          // Seconds of real time from a change to the file.
constexpr double LongestCounterWait = 60;  // The same while only counters change.
constexpr int PatienceMilliseconds = 2000; // With a file that another program holds.

struct Closer {
    void operator()(sqlite3* database) const { sqlite3_close(database); }
    void operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }
};
using Database = std::unique_ptr<sqlite3, Closer>;
using Statement = std::unique_ptr<sqlite3_stmt, Closer>;

// Keeps other processes from a folder. The system lets go of it however this one ends.
class FolderLock {
public:
    explicit FolderLock(const std::filesystem::path& folder)
        : descriptor(open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC))
        , isRefused(descriptor >= 0 && flock(descriptor, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK)
    {
    }
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;
    ~FolderLock()
    {
        if (descriptor >= 0)
            close(descriptor);
    }

    bool IsRefused() const { return isRefused; } // Another process has it.
    bool IsOf(const std::filesystem::path& folder) const
    {
        std::error_code error;
        return std::filesystem::equivalent("/proc/self/fd/" + std::to_string(descriptor), folder, error);
    }

private:
    int descriptor;
    bool isRefused;
};

using Values = std::map<std::string, Value, std::less<>>;

struct Store {
    std::filesystem::path file; // Empty when everything stays in memory.
    std::unique_ptr<FolderLock> lock;
    Database database;       // None while there is no file that is the game's own.
    int versionOfOthers = 0; // Of the file: changes when somebody else has written it.
    Values values;
    std::set<std::string, std::less<>> changed; // Keys that the file does not know yet; gone ones too.
    double changedAt = -1;
    double longestWait = LongestCounterWait;
    std::string lastFailure; // Of writing; told once for as long as it lasts.

    void NoteChange(std::string_view key, double wait = LongestWait)
    {
        changed.emplace(key);
        longestWait = std::min(longestWait, wait);
    }
    void Disconnect()
    {
        database.reset();
        for (const auto& [key, value] : values)
            NoteChange(key);
    }
};

Store& TheStore()
{
    static auto* store = new Store;
    return *store;
}

Statement Prepare(sqlite3* database, const char* text)
{
    sqlite3_stmt* statement = nullptr;
    sqlite3_prepare_v2(database, text, -1, &statement, nullptr);
    return Statement(statement);
}

bool Execute(sqlite3* database, const char* text)
{
    return sqlite3_exec(database, text, nullptr, nullptr, nullptr) == SQLITE_OK;
}

// False while another process uses the folder. It may be a new one, when the former was deleted or has another name.
bool TakeFolder(Store& store)
{
    const std::filesystem::path folder = store.file.parent_path();
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    if (std::filesystem::is_empty(folder, error) && !error)
        std::ofstream(folder / Preferences::OwnershipMark).close();
    if (!store.lock || !store.lock->IsOf(folder))
        store.lock = std::make_unique<FolderLock>(folder);
    if (store.lock->IsRefused())
        store.lock.reset();
    return store.lock != nullptr;
}

// A file that is busy or may not be read is not damaged: it stays as it is.
bool IsDamage(int result)
{
    return result == SQLITE_CORRUPT || result == SQLITE_NOTADB || result == SQLITE_ERROR;
}

int VersionOfOthers(const Store& store)
{
    const Statement version = Prepare(store.database.get(), "PRAGMA data_version");
    const bool isKnown = version && sqlite3_step(version.get()) == SQLITE_ROW;
    return isKnown ? sqlite3_column_int(version.get(), 0) : store.versionOfOthers;
}

// Here and below, what SQLite says: SQLITE_OK when all went well.
int Connect(const std::filesystem::path& file, Store& store)
{
    sqlite3* opened = nullptr;
    const int result = sqlite3_open(file.c_str(), &opened);
    Database owned(opened);
    if (result != SQLITE_OK)
        return result;
    sqlite3_busy_timeout(opened, PatienceMilliseconds);
    if (!Execute(opened, "CREATE TABLE IF NOT EXISTS preferences (key BLOB PRIMARY KEY, value) WITHOUT ROWID"))
        return sqlite3_errcode(opened);
    // Another program may have given it a write-ahead log: whoever copies the file alone would miss what is in there.
    Execute(opened, "PRAGMA journal_mode = DELETE");
    store.database = std::move(owned);
    store.versionOfOthers = VersionOfOthers(store);
    return SQLITE_OK;
}

// The rows before a fault are taken too.
int ReadRows(sqlite3* database, const char* query, Values& values)
{
    const Statement rows = Prepare(database, query);
    const auto bytes = [&](int column) {
        const auto* data = static_cast<const char*>(sqlite3_column_blob(rows.get(), column));
        return data ? std::string(data, static_cast<std::size_t>(sqlite3_column_bytes(rows.get(), column)))
                    : std::string();
    };
    int result = SQLITE_ERROR;
    while (rows && (result = sqlite3_step(rows.get())) == SQLITE_ROW) {
        Value value;
        switch (sqlite3_column_type(rows.get(), 1)) {
        case SQLITE_INTEGER:
            value = sqlite3_column_int(rows.get(), 1);
            break;
        case SQLITE_FLOAT:
            value = static_cast<float>(sqlite3_column_double(rows.get(), 1));
            break;
        case SQLITE_NULL: // How SQLite keeps a float that is not a number.
            value = NAN;
            break;
        default:
            value = bytes(1);
        }
        values[bytes(0)] = std::move(value);
    }
    return result == SQLITE_DONE ? SQLITE_OK : sqlite3_errcode(database);
}

int Read(Store& store)
{
    if (const int result = Connect(store.file, store); result != SQLITE_OK)
        return result;
    sqlite3* database = store.database.get();
    const Statement check = Prepare(database, "PRAGMA quick_check(1)");
    if (!check || sqlite3_step(check.get()) != SQLITE_ROW)
        return sqlite3_errcode(database);
    if (std::string_view(reinterpret_cast<const char*>(sqlite3_column_text(check.get(), 0))) != "ok")
        return SQLITE_CORRUPT;
    // Where the system would let us write, it is the file's own header that forbids it.
    if (sqlite3_db_readonly(database, "main") && access(store.file.c_str(), W_OK) == 0)
        return SQLITE_CORRUPT;
    return ReadRows(database, "SELECT key, value FROM preferences", store.values);
}

// What a damaged file still gives, read from both ends up to the damage.
Values Salvage(const std::filesystem::path& file)
{
    sqlite3* opened = nullptr;
    sqlite3_open_v2(file.c_str(), &opened, SQLITE_OPEN_READONLY, nullptr);
    const Database database(opened);
    Execute(opened, "PRAGMA writable_schema = ON"); // Also makes it read a file that is cut short.
    Values values;
    ReadRows(opened, "SELECT key, value FROM preferences ORDER BY key", values);
    ReadRows(opened, "SELECT key, value FROM preferences ORDER BY key DESC", values);
    return values;
}

int WriteChanges(Store& store)
{
    sqlite3* database = store.database.get();
    const Statement write = Prepare(database, "INSERT OR REPLACE INTO preferences (key, value) VALUES (?1, ?2)");
    const Statement remove = Prepare(database, "DELETE FROM preferences WHERE key = ?1");
    bool isWritten = write && remove && Execute(database, "BEGIN IMMEDIATE");
    for (auto key = store.changed.begin(); isWritten && key != store.changed.end(); ++key) {
        const auto found = store.values.find(*key);
        sqlite3_stmt* statement = found == store.values.end() ? remove.get() : write.get();
        sqlite3_bind_blob64(statement, 1, key->data(), key->size(), SQLITE_STATIC);
        if (found != store.values.end()) {
            if (const auto* text = std::get_if<std::string>(&found->second))
                sqlite3_bind_blob64(statement, 2, text->data(), text->size(), SQLITE_STATIC);
            else if (const auto* number = std::get_if<int>(&found->second))
                sqlite3_bind_int(statement, 2, *number);
            else
                sqlite3_bind_double(statement, 2, std::get<float>(found->second));
        }
        isWritten = sqlite3_step(statement) == SQLITE_DONE;
        sqlite3_reset(statement);
    }
    if (isWritten && Execute(database, "COMMIT"))
        return SQLITE_OK;
    const int result = sqlite3_errcode(database);
    Execute(database, "ROLLBACK");
    if (result != SQLITE_BUSY) // Many changes that are taken back count as somebody else's.
        store.versionOfOthers = VersionOfOthers(store);
    return result;
}

// Writes all values into a new file in the place of one that is not to be used. That one keeps its name until the new
// one is whole, and then gets the name "aside".
int Replace(Store& store, const char* reason, std::string& aside)
{
    const std::string file = store.file.string();
    const std::string renewed = file + ".new";
    std::error_code error;
    std::filesystem::remove(renewed, error);
    store.Disconnect();
    int result = Connect(renewed, store);
    if (result == SQLITE_OK)
        result = WriteChanges(store);
    store.database.reset();
    int number = 1;
    do
        aside = file + "." + reason + "-" + std::to_string(number++);
    while (std::filesystem::exists(aside, error));
    if (result == SQLITE_OK) {
        // Under both names, so that a save is there at any moment. Where the disk cannot do that, it is copied.
        std::filesystem::create_hard_link(file, aside, error);
        if (error && !std::filesystem::copy_file(file, aside, error)) {
            std::error_code ignored;
            std::filesystem::remove(aside, ignored);
        }
    }
    if (result != SQLITE_OK || error) {
        std::filesystem::remove(renewed, error);
        return result != SQLITE_OK ? result : SQLITE_CANTOPEN;
    }
    for (const char* log : {"-journal", "-wal", "-shm"}) // The new file must not be read with them.
        std::filesystem::rename(file + log, aside + log, error);
    std::filesystem::rename(renewed, file, error);
    return error ? SQLITE_CANTOPEN : Connect(file, store);
}

// Begins a new file with what is left of a damaged one.
int Renew(Store& store)
{
    store.values = Salvage(store.file);
    std::string aside;
    const int result = Replace(store, "damaged", aside);
    if (result == SQLITE_OK)
        PlainLog::Error("The preferences \"" + store.file.string() + "\" are damaged. They were set aside as \"" + aside
            + "\" and the game starts with the " + std::to_string(store.values.size()) + " values that could be read.");
    return result;
}

// Deleted, or another one has its name or was copied into it. One that is only out of reach may come back.
bool HasLostItsFile(const Store& store)
{
    if (access(store.file.c_str(), F_OK) != 0)
        return errno == ENOENT;
    sqlite3* database = store.database.get();
    int hasMoved = 0;
    sqlite3_file_control(database, "main", SQLITE_FCNTL_HAS_MOVED, &hasMoved);
    return hasMoved || VersionOfOthers(store) != store.versionOfOthers || IsDamage(sqlite3_errcode(database));
}

// Also where nobody can tell, as in a folder that is out of reach.
bool HoldsSomething(const std::filesystem::path& file)
{
    std::error_code error;
    const auto status = std::filesystem::status(file, error);
    return !status_known(status) || (is_regular_file(status) && !std::filesystem::is_empty(file, error));
}

int SetAside(Store& store)
{
    std::string aside;
    const int result = Replace(store, "other", aside);
    if (result == SQLITE_OK)
        PlainLog::Warning("Another program has changed the preferences \"" + store.file.string()
            + "\" while the game runs, which keeps its own. The changed ones were set aside as \"" + aside + "\".");
    return result;
}

int WriteNow(Store& store, int patienceMilliseconds)
{
    if (store.database) {
        sqlite3_busy_timeout(store.database.get(), patienceMilliseconds);
        if (HasLostItsFile(store)) {
            // Where a tool keeps a write-ahead log, perhaps only that has the latest values. And if it begins one
            // later, that gets the name of the new file's.
            Execute(store.database.get(), "PRAGMA wal_checkpoint; PRAGMA journal_mode = DELETE");
            store.Disconnect();
        }
    }
    if (!store.database) {
        if (!TakeFolder(store))
            return SQLITE_BUSY;
        if (HoldsSomething(store.file))
            return SetAside(store);
        if (const int result = Connect(store.file, store); result != SQLITE_OK)
            return result;
    }
    return store.changed.empty() ? SQLITE_OK : WriteChanges(store);
}

bool Write(Store& store, int patienceMilliseconds)
{
    store.changedAt = -1;
    if (store.file.empty()) {
        store.changed.clear();
        return true;
    }
    int result = WriteNow(store, patienceMilliseconds);
    if (result == SQLITE_READONLY) { // Only a new connection sees when that has changed.
        if (store.database && !HasLostItsFile(store))
            Connect(store.file, store);
        result = WriteNow(store, patienceMilliseconds);
    }
    const std::string failure = result == SQLITE_OK ? "" : sqlite3_errstr(result);
    if (std::exchange(store.lastFailure, failure) != failure && !failure.empty())
        PlainLog::Error("The preferences could not be written: " + failure + ". The game goes on trying.");
    if (failure.empty()) {
        store.changed.clear();
        store.longestWait = LongestCounterWait;
    }
    return failure.empty();
}

template<class T>
void Set(std::string_view key, T value, double longestWait = LongestWait)
{
    Store& store = TheStore();
    const auto found = store.values.find(key);
    if (found != store.values.end()) {
        if (found->second == Value(value))
            return;
        found->second = std::move(value);
    } else {
        store.values.emplace(key, std::move(value));
    }
    store.NoteChange(key, longestWait);
}

template<class T>
const T* Get(std::string_view key)
{
    const auto found = TheStore().values.find(key);
    return found == TheStore().values.end() ? nullptr : std::get_if<T>(&found->second);
}

} // namespace

void Preferences::Open(const std::filesystem::path& file)
{
    Store& store = TheStore();
    store = {};
    if (file.empty())
        return;
    store.file = file;
    if (!TakeFolder(store)) {
        store = {};
        throw std::runtime_error("The game runs already with the folder \"" + file.parent_path().string() + "\".");
    }
    if (HoldsSomething(file)) {
        int result = Read(store);
        if (IsDamage(result))
            result = Renew(store);
        if (result != SQLITE_OK) {
            store = {};
            throw std::runtime_error(
                "The preferences \"" + file.string() + "\" cannot be used: " + sqlite3_errstr(result) + ".");
        }
    }
    Flush();
}

void Preferences::Close()
{
    Flush();
    TheStore() = {};
}

bool Preferences::Has(std::string_view key)
{
    return TheStore().values.contains(key);
}

std::string Preferences::GetText(std::string_view key, std::string_view fallback)
{
    const auto* value = Get<std::string>(key);
    return value ? *value : std::string(fallback);
}

int Preferences::GetInt(std::string_view key, int fallback)
{
    const auto* value = Get<int>(key);
    return value ? *value : fallback;
}

float Preferences::GetFloat(std::string_view key, float fallback)
{
    const auto* value = Get<float>(key);
    return value ? *value : fallback;
}

void Preferences::SetText(std::string_view key, std::string_view value)
{
    Set(key, std::string(value));
}

void Preferences::SetInt(std::string_view key, int value)
{
    Set(key, value);
}

void Preferences::SetFloat(std::string_view key, float value)
{
    Set(key, value);
}

void Preferences::SetCounter(std::string_view key, float value)
{
    Set(key, value, LongestCounterWait);
}

void Preferences::Delete(std::string_view key)
{
    Store& store = TheStore();
    const auto found = store.values.find(key);
    if (found == store.values.end())
        return;
    store.NoteChange(key);
    store.values.erase(found);
}

void Preferences::DeleteAll()
{
    Store& store = TheStore();
    for (const auto& [key, value] : store.values)
        store.NoteChange(key);
    store.values.clear();
}

bool Preferences::Flush()
{
    return Write(TheStore(), PatienceMilliseconds);
}

void Preferences::FlushWhenDue(double realTime)
{
    Store& store = TheStore();
    if (store.changed.empty())
        return;
    if (store.changedAt < 0)
        store.changedAt = realTime;
    else if (realTime - store.changedAt >= store.longestWait)
        Write(store, 0);
}

} // namespace Engine
