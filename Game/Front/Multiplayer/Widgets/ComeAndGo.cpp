/*
 * Plays a notice in and out, then removes it.
 */
#include "Game/Front/Multiplayer/Widgets/ComeAndGo.h"

#include "Engine/Animation/Animator.h"

// The parameters are copies, because the routine outlives the caller's arguments while it waits.
Routine ComeAndGo(Ref<SceneObject> notice, std::string stateIn, float seconds, std::string stateOut)
{
    const Ref animator(notice->GetComponent<Animator>());
    animator->Play(stateIn);
    co_await Seconds(seconds);
    animator->Play(stateOut);
    Engine::Destroy(notice.Get(), 1);
}
