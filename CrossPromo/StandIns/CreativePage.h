#pragma once

#include <string>
#include <vector>

namespace Halvern::CrossPromo {

struct ListedGame {
    std::string id;
    std::string name;
};

// What a person would see of an ad's page, as far as a stand-in can show it.
struct CreativePage {
    std::string title;
    std::string asset; // The path of the picture or film that it plays; may be empty.
    std::vector<ListedGame> games;
};

// The page comes from a server: one that is missing, too large or full of nonsense reads as an empty one, after a
// warning. The contents are what the plug-in was to fill in, as JSON.
CreativePage ReadCreativePage(const std::string& path, const std::string& contents);

} // namespace Halvern::CrossPromo
