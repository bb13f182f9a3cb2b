/*
 * Sets a picture to full alpha on each hit and lets it fall evenly, frame by frame.
 */
#include "Game/Front/Screens/Play/HurtFlash.h"

#include "Engine/Canvas/Picture.h"
#include "Engine/Types/Types.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Game/Town/Shell/Character/Player.h"

void HurtFlash::OnUpdate()
{
    Health* health = Player::Instance ? Player::Instance->healthModule.Get() : nullptr;
    // Subscribes only when the health is another one, so a hit is not subscribed to again in every
    // frame.
    if (health && watched != health) {
        watched = health;
        hits = health->OnHitEvent.Subscribe([this] { strength = 1; });
    }
    // With seconds at 0.6, a frame of 0.06 takes off 0.1.
    strength = health && health->isDeath ? 1 : MoveTowards(strength, 0, Clock::FrameTime() / seconds);
    if (auto* picture = Object().GetComponent<Engine::Picture>()) {
        picture->color.a = strength;
        picture->SetEnabled(strength > 0); // It fills the screen, which costs even when it is clear.
    }
}

void DescribeHurtFlash(Engine::Types& types)
{
    types.Add<HurtFlash>("HurtFlash").Base<Component>().Field("seconds", &HurtFlash::seconds);
}
