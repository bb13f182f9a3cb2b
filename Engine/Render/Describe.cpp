/*
 * Gathers the descriptions of the rendering types behind one call, running DESCRIBE for each in
 * turn.
 */
#include "Engine/Types/Describe.h"

namespace Engine {

void DescribeRender(Types& types)
{
    DESCRIBE(Texture);
    DESCRIBE(Material);
    DESCRIBE(Mesh);
    DESCRIBE(Renderers);
    DESCRIBE(Camera);
    DESCRIBE(FacesCamera);
    DESCRIBE(Light);
    DESCRIBE(Sky);
    DESCRIBE(Particles);
}

} // namespace Engine
