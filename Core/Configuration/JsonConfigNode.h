#pragma once

#include "Core/Configuration/ConfigNode.h"
#include "Engine/Types/TypeOf.h"

#include <string>
#include <string_view>

namespace Halvern {

// Settings that need no key of their own: they stand under the described name of their class, "Shop.Prices, Game".
//
//     struct Prices : JsonConfigNode<Prices> { int bread = 2; };
//     Core::Config().GetConfigNode<Prices>()
template<class Node>
struct JsonConfigNode : ConfigNode {
    // Worked out when it is first read, since a class has no name before it is described.
    struct Key {
        operator std::string_view() const
        {
            static const std::string name = Engine::TypeOf<Node>().QualifiedName();
            return name;
        }
    };
    static constexpr Key ConfigKey{};
};

} // namespace Halvern
