#pragma once

#include "Game/Base/Names.h"

#include <string>

// As it is printed on the player's own keyboard: "Z" for the place of W in France.
std::string NameOf(Key key);

// Who plays by touch is told of no keys: from the first touch until the next key.
bool PlaysByTouch();
