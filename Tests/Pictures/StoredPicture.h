#pragma once

#include "Engine/Render/Texture.h"

#include <string>

// Compares a picture with the one stored beside this file. After a change that is meant, run the test with
// STORE_PICTURES=1, look at the pictures, and commit them.
void ExpectAsStored(const Engine::Texture& picture, const std::string& name);
