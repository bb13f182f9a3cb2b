#include "Engine/Types/Types.h"

namespace Engine {

void DescribeLayoutRect(Types& types);
void DescribeCanvasComponent(Types& types);
void DescribeCanvasGroup(Types& types);
void DescribeClipMask(Types& types);
void DescribeSafeArea(Types& types);
void DescribeLayoutGroup(Types& types);
void DescribeFont(Types& types);
void DescribeGraphic(Types& types);
void DescribePicture(Types& types);
void DescribeLabel(Types& types);
void DescribeWorldLabel(Types& types);

void DescribeCanvas(Types& types)
{
    DescribeLayoutRect(types);
    DescribeCanvasComponent(types);
    DescribeCanvasGroup(types);
    DescribeClipMask(types);
    DescribeSafeArea(types);
    DescribeLayoutGroup(types);
    DescribeFont(types);
    DescribeGraphic(types);
    DescribePicture(types);
    DescribeLabel(types);
    DescribeWorldLabel(types);
}

} // namespace Engine
