#include "Engine/Store/Preferences.h"

#include "Engine/Base/PlainLog.h"

#include <sqlite3.h>

#include <algorithm>
#include <cstdint>
#include <map>
#include <memory>
#include <set>
#include <variant>

namespace Engine {
namespace {

using Value = std::variant<std::string, int, float>;

constexpr double LongestWait = 2; // Seconds of real time from a change to the file.

struct Closer {
    void operator()(sqlite3* database) const { sqlite3_close(database); }
    void operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }
};
using Database = std::unique_ptr<sqlite3, Closer>;
using Statement = std::unique_ptr<sqlite3_stmt, Closer>;

struct Store {
    std::map<std::string, Value, std::less<>> values;
    std::set<std::string, std::less<>> changed; // Keys that the file does not know yet; gone ones too.
    Database database;
    double changedAt = -1;
    bool isUnavailable = false; // There should be a database, but it could not be opened.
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

// What SQLite says: SQLITE_OK when everything was read.
int Read(const std::filesystem::path& file, Store& store)
{
    sqlite3* opened = nullptr;
    int result = sqlite3_open(file.c_str(), &opened);
    store.database.reset(opened);
    if (result != SQLITE_OK)
        return result;
    sqlite3_busy_timeout(opened, 2000);
    if (!Execute(opened, "CREATE TABLE IF NOT EXISTS preferences (key BLOB PRIMARY KEY, value) WITHOUT ROWID"))
        return sqlite3_errcode(opened);
    const Statement check = Prepare(opened, "PRAGMA quick_check(1)");
    if (!check || sqlite3_step(check.get()) != SQLITE_ROW)
        return sqlite3_errcode(opened);
    if (std::string_view(reinterpret_cast<const char*>(sqlite3_column_text(check.get(), 0))) != "ok")
        return SQLITE_CORRUPT;

    const Statement rows = Prepare(opened, "SELECT key, value FROM preferences");
    const auto bytes = [&](int column) {
        const auto* data = static_cast<const char*>(sqlite3_column_blob(rows.get(), column));
        return data ? std::string(data, static_cast<std::size_t>(sqlite3_column_bytes(rows.get(), column)))
                    : std::string();
    };
    while (rows && (result = sqlite3_step(rows.get())) == SQLITE_ROW) {
        Value value;
        switch (sqlite3_column_type(rows.get(), 1)) {
        case SQLITE_INTEGER:
            value = sqlite3_column_int(rows.get(), 1);
            break;
        case SQLITE_FLOAT:
            value = static_cast<float>(sqlite3_column_double(rows.get(), 1));
            break;
        default:
            value = bytes(1);
        }
        store.values[bytes(0)] = std::move(value);
    }
    return result == SQLITE_DONE ? SQLITE_OK : sqlite3_errcode(opened);
}

// False when that cannot be done.
bool SetAside(const std::filesystem::path& file)
{
    std::filesystem::path aside;
    int number = 1;
    do
        aside = file.string() + ".damaged-" + std::to_string(number++);
    while (std::filesystem::exists(aside));
    std::error_code error;
    std::filesystem::rename(file, aside, error);
    if (error)
        return false;
    std::filesystem::remove(file.string() + "-journal", error);
    PlainLog::Error("The preferences \"" + file.string() + "\" are damaged. They were set aside as \"" + aside.string()
        + "\" and the game starts with none.");
    return true;
}

template<class T>
void Set(std::string_view key, T value)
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
    store.changed.emplace(key);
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
    std::error_code ignored;
    std::filesystem::create_directories(file.parent_path(), ignored);
    int result = Read(file, store);
    // A file that is busy or may not be read is not damaged: it stays as it is.
    const bool isDamaged = result == SQLITE_CORRUPT || result == SQLITE_NOTADB || result == SQLITE_ERROR;
    if (isDamaged) {
        store = {};
        if (SetAside(file))
            result = Read(file, store);
    }
    if (result == SQLITE_OK)
        return;
    store = {};
    store.isUnavailable = true;
    PlainLog::Error("The preferences \"" + file.string() + "\" cannot be used (" + sqlite3_errstr(result)
        + "). Nothing will be kept.");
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

void Preferences::Delete(std::string_view key)
{
    Store& store = TheStore();
    const auto found = store.values.find(key);
    if (found == store.values.end())
        return;
    store.changed.emplace(key);
    store.values.erase(found);
}

void Preferences::DeleteAll()
{
    Store& store = TheStore();
    for (const auto& [key, value] : store.values)
        store.changed.insert(key);
    store.values.clear();
}

bool Preferences::Flush()
{
    Store& store = TheStore();
    store.changedAt = -1;
    if (!store.database) {
        store.changed.clear(); // Lives in memory only.
        return !store.isUnavailable;
    }
    if (store.changed.empty())
        return true;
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
    isWritten = isWritten && Execute(database, "COMMIT");
    if (isWritten) {
        store.changed.clear();
        return true;
    }
    PlainLog::Error("The preferences could not be written: " + std::string(sqlite3_errmsg(database)) + ".");
    Execute(database, "ROLLBACK");
    return false;
}

void Preferences::FlushWhenDue(double realTime)
{
    Store& store = TheStore();
    if (store.changed.empty())
        return;
    if (store.changedAt < 0)
        store.changedAt = realTime;
    else if (realTime - store.changedAt >= LongestWait)
        Flush();
}

} // namespace Engine
