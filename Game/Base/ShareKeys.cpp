/*
 * Picks one text at random for a share title, a share message or a notification. The lists are
 * built anew on each call, and nothing remembers the last pick, so the same text can come twice
 * running.
 */
#include "Game/Base/ShareKeys.h"

#include "Engine/Base/Random.h"

#include <vector>

namespace Utils::Localizations::ShareKeys {
namespace {

KeyWithDefault OneOf(const std::vector<KeyWithDefault>& texts)
{
    // Returned by value, since the list dies with the call; the pointers inside stay good because
    // they lead to literals.
    return Engine::Random::Pick(texts);
}

} // namespace

KeyWithDefault GetRandomShareTitle()
{
    return OneOf({{"play_now", "Play now"}, {"download_now", "Download now"}});
}

KeyWithDefault GetRandomShareKey()
{
    return OneOf({{"try_not_to_crash", "Try not to crash"}, {"how_far_can_you_jump", "How far can you jump?"},
        {"break_the_wall", "Break the wall with the car"}});
}

KeyWithDefault GetRandomNotificationMessage()
{
    return OneOf({{"notification_msg_1", "Want to show your unique driving skills? Try the game now!"},
        {"notification_msg_2", "Time to beat one more record. Hop in!"}});
}

} // namespace Utils::Localizations::ShareKeys
