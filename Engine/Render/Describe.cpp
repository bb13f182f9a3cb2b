#include "Engine/Types/Types.h"

namespace Engine {

void DescribeTexture(Types& types);
void DescribeMaterial(Types& types);
void DescribeMesh(Types& types);
void DescribeRenderers(Types& types);
void DescribeCamera(Types& types);
void DescribeLight(Types& types);
void DescribeSky(Types& types);
void DescribeParticles(Types& types);

void DescribeRender(Types& types)
{
    DescribeTexture(types);
    DescribeMaterial(types);
    DescribeMesh(types);
    DescribeRenderers(types);
    DescribeCamera(types);
    DescribeLight(types);
    DescribeSky(types);
    DescribeParticles(types);
}

} // namespace Engine
