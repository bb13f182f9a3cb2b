/*
 * Chooses on waking between two lists of objects: the first is active outside the Chinese build,
 * the second inside it. Empty references are skipped.
 */
#include "Game/Shell/World/DisableOnChineseBuild.h"

#include "Engine/Types/Types.h"
#include "Game/Shell/World/MultiProjectTypeConfig.h"

void DisableOnChineseBuild::OnWake()
{
    const auto show = [](const std::vector<Ref<SceneObject>>& objects, bool isShown) {
        for (const auto& object : objects) {
            if (object)
                object->SetActive(isShown);
        }
    };
    // This order matters for an object in both lists: enableObjects has the last word.
    show(disableObjects, !MultiProjectTypeConfig::ItsChineseBuild());
    show(enableObjects, MultiProjectTypeConfig::ItsChineseBuild());
}

void DescribeDisableOnChineseBuild(Engine::Types& types)
{
    types.Add<DisableOnChineseBuild>("DisableOnChineseBuild")
        .Base<Component>()
        .Field("disableObjects", &DisableOnChineseBuild::disableObjects)
        .Field("enableObjects", &DisableOnChineseBuild::enableObjects);
}
