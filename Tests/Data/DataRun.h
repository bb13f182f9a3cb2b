/*
 * Starts the data service on a test's own configuration and collects the answers of its callbacks.
 * A DataRun stands for one run of a program, while a Disk holds a folder that can outlast several
 * runs and is removed at the end. Runs given the same preferences path open the same preferences.
 */
#pragma once

#include "Core/Describe.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IDataService.h"
#include "Data/Describe.h"
#include "Engine/Store/Preferences.h"
#include "Engine/Types/Types.h"
#include "TestSupport/TestFolders.h"
#include "TestSupport/TestWorld.h"

#include <filesystem>
#include <string>
#include <vector>

// What outlives the runs of the program.
struct Disk {
    // The process id keeps test processes that run side by side apart, and the first removal
    // clears what an earlier one with that id left behind.
    Disk()
        : folder(std::filesystem::temp_directory_path() / ("data-test-" + std::to_string(getpid())))
    {
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder);
    }
    ~Disk() { std::filesystem::remove_all(folder); }

    std::filesystem::path folder;
    // Built from folder, so it must stay declared after it.
    std::filesystem::path preferences = folder / "preferences";
};

// One run of a program that uses the data service, with these members of its configuration ("data").
class DataRun {
public:
    // Types, preferences and configuration must be in place before the last line.
    explicit DataRun(const std::filesystem::path& preferences = {}, const std::string& data = "{}")
    {
        Halvern::DescribeCore(Engine::Types::Registry());
        Halvern::DescribeData(Engine::Types::Registry());
        Engine::Preferences::Open(preferences);
        TestFolders::Write(folders.content / "Core/config.json", R"({"data":)" + data + "}");
        Core::Data(); // Starts the services.
    }

    Halvern::Data::IDataService& Data() { return *Core::Data(); }
    template<class T>
    std::shared_ptr<Halvern::SmartProperty<T>> Get(const std::string& key, std::type_identity_t<T> defaultValue = {},
        const std::string& container = {}, const std::string& tag = {})
    {
        return Data().GetProperty<T>(key, std::move(defaultValue), container, tag);
    }

    // Notes each answer as "+", or as its error code.
    Halvern::Data::DataCallback Note(const std::string& name = {})
    {
        // Captures this, so the run must outlive the answer. Note("a") adds "a+ " on success.
        return [this, name](const Halvern::Data::DataOperationResult& result) {
            answers += name + (result.isSuccess ? "+" : result.errorCode) + " ";
            lastDetails = result.errorDetails;
        };
    }
    std::string TakeAnswers() { return std::exchange(answers, {}); }

    TestWorld world;
    TestFolders folders;
    std::string lastDetails;

private:
    std::string answers;
};
