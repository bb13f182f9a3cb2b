#include "Core/Diagnostics/LoggerConfiguratorOutputLoader.h"

#include "Core/Configuration/ConfigTools.h"
#include "Core/Diagnostics/LoggerConfiguratorConfigNode.h"
#include "Core/Logging/Logger.h"
#include "Engine/Objects/World.h"

namespace Halvern::FilteredLoggerConfigurator {
namespace {

using Configuration::LoggerConfiguratorConfigNode;

struct FollowedNode {
    ~FollowedNode() { Follow(nullptr); }

    void Follow(std::shared_ptr<LoggerConfiguratorConfigNode> next)
    {
        if (node)
            Log::Logger().RemoveConfig(*node);
        node = std::move(next);
        if (node)
            Log::Logger().AddConfig(node);
        Log::Logger().SetAutogenerateCategories(!node || node->releaseBuildFilterSettings.autogenerateCategories);
    }

    std::shared_ptr<LoggerConfiguratorConfigNode> node;
    Engine::Subscription updates;
};

} // namespace

void LoggerConfiguratorOutputLoader::Load()
{
    auto& followed = Engine::World::Current().Room<FollowedNode>();
    followed.Follow(ConfigTools::LoadConfig()->GetConfigNode<LoggerConfiguratorConfigNode>());
    followed.updates = followed.node->UpdatedExternally.Subscribe([&followed] { followed.Follow(followed.node); });
}

std::shared_ptr<const FilteredLogger::ILoggerOutputConfig> LoggerConfiguratorOutputLoader::LoggerOutputConfig()
{
    return Engine::World::Current().Room<FollowedNode>().node;
}

} // namespace Halvern::FilteredLoggerConfigurator
