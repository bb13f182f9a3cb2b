/*
 * Registers the shell's effect components with the engine's type registry, one line for each type.
 */
#include "Engine/Types/Describe.h"

void DescribeShellEffects(Engine::Types& types)
{
    DESCRIBE(AnimRotation);
    DESCRIBE(AnimationMove);
    DESCRIBE(AnimationScale);
    DESCRIBE(AudioPlayer);
    DESCRIBE(ButtonShineSweepMasked);
    DESCRIBE(ButtonWoobleLoop);
    DESCRIBE(CoreAudioWrapper);
    DESCRIBE(ImageAnimator);
    DESCRIBE(ScaleButton);
    DESCRIBE(Window_Confetti);
}
