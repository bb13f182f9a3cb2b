#pragma once

#include "Engine/Animation/AnimationClip.h"
#include "Engine/Base/Event.h"
#include "Engine/Objects/Component.h"
#include "Engine/Objects/SceneEvent.h"

#include <string_view>
#include <vector>

namespace Engine {

// Plays one clip after another on the joints at and below its object, without any controller: an excavator's bucket, a
// chain of tracks.
class ClipPlayer final : public Component {
public:
    std::vector<Ref<AnimationClip>> clips; // Named by the last part of their paths.
    bool playsAtStart = false;
    SceneEvent<> onCompleted; // A clip that does not loop has come to its end.
    float speed = 1;          // Below 0 it runs backwards, and a clip that does not loop begins at its end.

    // The first clip without a name. From the beginning, also when one is playing. False when there is no such clip.
    bool Play(std::string_view clip = {});
    void Stop(); // Where it is.
    bool IsPlaying() const { return playing && animating; }
    AnimationClip* Find(std::string_view clip) const; // None when there is no such clip.

    void OnEnabled() override;
    void OnDisabled() override { Stop(); }

private:
    void Animate();

    Ref<AnimationClip> playing;
    std::vector<Ref<SceneObject>> joints;
    std::vector<JointPose> pose;
    std::vector<int> places;
    double passes = 0;
    bool isNew = false;
    Subscription animating;
};

} // namespace Engine
