#pragma once

#include "Engine/Render/Texture.h"

#include <string>

// In words; empty when a person would see none, neither over the whole picture nor in one spot.
std::string VisibleDifference(const Engine::Texture& a, const Engine::Texture& b);

// Compares a picture with the one stored beside this file. After a change that is meant, run the test with
// STORE_PICTURES=1, look at the pictures, and commit them.
void ExpectAsStored(const Engine::Texture& picture, const std::string& name);
