#pragma once

#include "Data/Containers/IDataProvider.h"

#include <functional>
#include <map>
#include <stdexcept>
#include <string>
#include <vector>

// Keeps texts in memory, notes each write, and fails or answers late when told. Configurations name it
// "Tests.MemoryProvider".
class MemoryProvider : public Halvern::Data::IDataProvider,
                       public Halvern::Data::IDataContainerControllerPropertiesLoadedCallback {
public:
    // By data identifier and version; what all providers of a test share.
    struct Store {
        Halvern::Data::DataTexts texts;
        bool fails = false;  // Whatever it is asked.
        bool isSlow = false; // Its answers wait in the list.
        std::string torn;    // The call that throws.
        std::vector<std::function<void()>> lateAnswers;
        MemoryProvider* provider = nullptr; // The last one that was initialised.
        std::function<void(Halvern::Data::IDataContainerController&, Halvern::Data::DataCallback)> whenLoaded;
    };
    static std::map<std::string, Store>& Stores()
    {
        static std::map<std::string, Store> stores;
        return stores;
    }
    static std::string& Journal() // "A B " for a write of A, then one of B.
    {
        static std::string journal;
        return journal;
    }
    static void Describe();
    // Throws if this is the call.
    static void Tear(const std::string& dataIdentifier, const std::string& call)
    {
        if (Stores()[dataIdentifier].torn == call)
            throw std::runtime_error("It is torn.");
    }

    std::string version; // Of the data, empty for the current one.

    bool IsAvailable() const override
    {
        Tear("IsAvailable");
        return !Own().fails;
    }
    bool IsInitialized() const override
    {
        Tear("IsInitialized");
        return isInitialized;
    }
    void Initialize(bool, Halvern::Data::DataCallback callback) override
    {
        Tear("Initialize");
        isInitialized = true;
        Own().provider = this;
        Tell(callback);
    }
    void OnPropertiesLoaded(
        Halvern::Data::IDataContainerController& controller, Halvern::Data::DataCallback callback) override
    {
        Tear("OnPropertiesLoaded");
        Own().whenLoaded ? Own().whenLoaded(controller, std::move(callback)) : callback({});
    }
    void Deinitialize() override
    {
        Tear("Deinitialize");
        isInitialized = false;
    }
    Halvern::Data::DataTexts LoadAll() override
    {
        Tear("LoadAll");
        return Own().texts;
    }
    void CanSave(Halvern::Data::DataCallback callback) override
    {
        Tear("CanSave");
        Tell(callback);
    }
    void SaveAll(const Halvern::Data::DataTexts& texts, Halvern::Data::DataCallback callback) override
    {
        Tear("SaveAll");
        Journal() += DataIdentifier() + " ";
        if (!Own().fails)
            Own().texts = texts;
        Tell(callback);
    }
    void SaveSelected(const Halvern::Data::DataTexts& texts, Halvern::Data::DataCallback callback) override
    {
        auto all = Own().texts;
        for (const auto& [key, text] : texts)
            all[key] = text;
        SaveAll(all, std::move(callback));
    }
    void IsProfileEmpty(
        const std::string&, std::function<void(const Halvern::Data::DataOperationResult&, bool)> callback) override
    {
        Tear("IsProfileEmpty");
        Tell([callback, isEmpty = Own().texts.empty()](const auto& result) { callback(result, isEmpty); });
    }
    void DeleteProfileData(const std::string&, Halvern::Data::DataCallback callback) override
    {
        Tear("DeleteProfileData");
        Own().texts.clear();
        Tell(callback);
    }

private:
    void Tear(const char* call) const { Tear(DataIdentifier() + version, call); }
    void Tell(const Halvern::Data::DataCallback& callback)
    {
        const auto answer = [callback, result = Result()] { Answer(callback, result); };
        if (Own().isSlow)
            Own().lateAnswers.emplace_back(answer);
        else
            answer();
        Tear("after the answer");
    }
    Store& Own() const { return Stores()[DataIdentifier() + version]; }
    Halvern::Data::DataOperationResult Result() const
    {
        using namespace Halvern::Data;
        return Own().fails ? DataOperationResult::Failure(DataErrorCodes::CannotSaveData, "The store is full.")
                           : DataOperationResult();
    }

    bool isInitialized = false;
};

// A container in such a store, as JSON. The members come first and end with a comma.
std::string MemoryContainer(const std::string& key, const std::string& members = {},
    const std::string& serializer = "Halvern.Data.Serialization.BinaryDataSerializer");
