#pragma once

#include "Data/Containers/IDataProvider.h"

#include <string>

namespace Halvern::Data {

// Keeps texts in the engine's preferences, beside the game's own keys. For each container and profile a list names the
// keys that belong to it.
class KeystashDataProvider final : public IDataProvider {
public:
    bool IsAvailable() const override { return true; }
    bool IsInitialized() const override { return isInitialized; }
    void Initialize(bool readOnly, DataCallback callback) override;
    void Deinitialize() override { isInitialized = false; }

    DataTexts LoadAll() override;
    void CanSave(DataCallback callback) override;
    void SaveAll(const DataTexts& texts, DataCallback callback) override;
    void SaveSelected(const DataTexts& texts, DataCallback callback) override;
    void IsProfileEmpty(
        const std::string& profile, std::function<void(const DataOperationResult&, bool isEmpty)> callback) override;
    void DeleteProfileData(const std::string& profile, DataCallback callback) override;

private:
    bool isInitialized = false;
};

} // namespace Halvern::Data
