#pragma once

#include "Game/Base/BonusType.h"
#include "Game/Base/Names.h"

#include <functional>

// Rewarded videos, for whoever in the town pays for one.
class IVideos {
public:
    using Answer = std::function<void(bool wasWatched)>;

    static inline Ref<IVideos> Ins; // None in a game without advertisements.

    virtual ~IVideos() = default;
    // Not while the store has yet to publish the build.
    virtual bool IsOffered() const = 0;
    virtual bool IsVideoAvailable(BonusType bonus) const = 0;
    // The answer comes once, perhaps before the call returns: a ticket pays at once. False when the request was not
    // taken, since another one is open or nothing has started yet: then no answer comes.
    virtual bool ShowVideo(BonusType bonus, Answer answer, bool takesTicket) = 0;
};

// As above. An asker who has died meanwhile hears no answer.
template<class T>
bool AskForVideo(BonusType bonus, T& asker, void (T::*answer)(bool wasWatched), bool takesTicket = true)
{
    const auto tell = [asker = Ref<T>(asker), answer](bool wasWatched) {
        if (asker)
            (asker.Get()->*answer)(wasWatched);
    };
    return IVideos::Ins && IVideos::Ins->ShowVideo(bonus, tell, takesTicket);
}
