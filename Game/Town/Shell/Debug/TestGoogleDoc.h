#pragma once

#include "Game/Base/Names.h"

#include <string>

// Sends a text to a web form that collects notes of testers.
class TestGoogleDoc final : public Component {
public:
    // Logs how it went. Nothing is sent without an address that begins with "https://".
    Routine PostToGoogleSheets(std::string text);

    std::string url;
    std::string addTest = "Hello from Vantor!"; // A text to try it with.
};
