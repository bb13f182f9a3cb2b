#include "App/Modules.h"

#include "Assets/Describe.h"
#include "Audio/Describe.h"
#include "Core/Describe.h"
#include "Data/Describe.h"
#include "Engine/Describe.h"
#include "Game/Describe.h"
#include "UI/Describe.h"

void DescribeModules(Engine::Types& types)
{
    Engine::DescribeEngine(types);
    Halvern::DescribeCore(types);
    Halvern::DescribeData(types);
    Halvern::DescribeUI(types);
    Halvern::DescribeAudio(types);
    Halvern::DescribeAssets(types);
    DescribeGame(types);
}
