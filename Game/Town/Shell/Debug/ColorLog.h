/*
 * Wraps a message in the colour tags of rich text. The named functions only choose the colour and
 * leave the rest to Coloured.
 */
#pragma once

#include <string>

// A text that shows in a colour where rich text is understood.
namespace ColorLog {

// The colour is a name or a hexadecimal code with its #. The message is inserted unchanged, tags
// included.
inline std::string Coloured(const std::string& color, const std::string& message)
{
    return "<color=" + color + ">" + message + "</color>";
}

inline std::string RedMessage(const std::string& message)
{
    return Coloured("red", message);
}
inline std::string OrangeMessage(const std::string& message)
{
    return Coloured("orange", message);
}
inline std::string YellowMessage(const std::string& message)
{
    return Coloured("yellow", message);
}
inline std::string GreenMessage(const std::string& message)
{
    return Coloured("#47FF00", message);
}
inline std::string BlueMessage(const std::string& message)
{
    return Coloured("blue", message);
}

} // namespace ColorLog
