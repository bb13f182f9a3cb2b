/*
 * Pairs the keys of shared messages with English words to show in their place. Code hands a whole
 * pair to GetLocalize, so that key and default cannot be mixed up between calls.
 */
#pragma once

namespace Utils::Localizations {

// The key of a text, and what stands in while there is no translation.
struct KeyWithDefault {
    // Neither pointer is owned. The constants below point to literals, which last as long as the
    // program; a pair made from a temporary string would be left dangling.
    const char* key;
    const char* defaultString;
};

// The messages that all titles share.
namespace LocalizeKeys {

// Being inline, each constant is one object however many sources include it.
inline constexpr KeyWithDefault FreeCoins{"free_coins", "FREE COINS READY! Come and grab your offline earnings."};
inline constexpr KeyWithDefault CarUnlocked{"car_unlocked", "NEW CAR UNLOCKED. Check how far it can jump!"};
inline constexpr KeyWithDefault VehicleJumpUnlocked{
    "vehicle_unlocked_jump", "NEW VEHICLE UNLOCKED. Check how far it can jump!"};
inline constexpr KeyWithDefault SkinUnlocked{"skin_unlocked", "NEW SKIN UNLOCKED. Check how far it can fly!"};
inline constexpr KeyWithDefault CharacterUnlocked{"new_character_unlocked", "New Character Unlocked!"};
inline constexpr KeyWithDefault DrawUnlocked{
    "draw_mode_unlocked", "DRAW MODE UNLOCKED. Have fun with drawing the ramp!"};
inline constexpr KeyWithDefault SlingshotUnlocked{
    "slingshot_mode_unlocked", "SLINGSHOT MODE UNLOCKED. Have fun with the slingshot!"};
inline constexpr KeyWithDefault FortuneWheelUnlocked{"fortune_wheel_ready", "FREE SPIN READY. Is it your Lucky Day?"};
inline constexpr KeyWithDefault Sorry{"sorry", "Sorry"};
inline constexpr KeyWithDefault Ok{"ok", "Ok"};
inline constexpr KeyWithDefault WatchWholeVideo{"watch_whole_video", "You need to watch whole video"};
inline constexpr KeyWithDefault NoVideo{"no_video", "No video at the moment. Please try again."};
// Has a key of its own, apart from the longer VehicleJumpUnlocked, so the two are translated
// separately.
inline constexpr KeyWithDefault VehicleJumpUnlockedShort{"vehicle_unlocked_jump_short", "NEW VEHICLE UNLOCKED!"};
inline constexpr KeyWithDefault Congratulations{"congratulations", "CONGRATULATIONS!"};

} // namespace LocalizeKeys

} // namespace Utils::Localizations
