/*
 * Makes the character components of this folder known to the type registry, one DESCRIBE each, so
 * that a new component needs its own line here.
 */
#include "Engine/Types/Describe.h"

void DescribeShellCharacter(Engine::Types& types)
{
    DESCRIBE(BasicRigidBodyPush);
    DESCRIBE(CharactersController);
    DESCRIBE(ExperienceManager);
    DESCRIBE(Footsteps);
    DESCRIBE(Health);
    DESCRIBE(MMAModule);
    DESCRIBE(ManageTPController);
    DESCRIBE(Player);
    DESCRIBE(PlayerInteraction);
    DESCRIBE(PlayerNutritionModule);
    DESCRIBE(Posture);
    DESCRIBE(ThirdPersonController);
}
