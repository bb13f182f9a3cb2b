#include "App/Modules.h"

#include "Advertisements/Describe.h"
#include "Assets/Describe.h"
#include "Audio/Describe.h"
#include "Core/Describe.h"
#include "CrossPromo/Describe.h"
#include "Data/Describe.h"
#include "Engine/Describe.h"
#include "Engine/Types/Describe.h"
#include "Platform/Describe.h"
#include "RemoteConfig/Describe.h"
#include "TesterGUI/Describe.h"
#include "UI/Describe.h"

void DescribeModules(Engine::Types& types)
{
    Engine::DescribeEngine(types);
    Halvern::DescribeCore(types);
    Halvern::DescribeData(types);
    Halvern::DescribeUI(types);
    Halvern::DescribeAudio(types);
    Halvern::DescribeAssets(types);
    Halvern::DescribeRemoteConfig(types);
    Halvern::DescribePlatform(types);
    Halvern::DescribeAdvertisements(types);
    Halvern::DescribeCrossPromo(types);
    Halvern::DescribeTesterGUI(types);
    DESCRIBE(Game);
}
