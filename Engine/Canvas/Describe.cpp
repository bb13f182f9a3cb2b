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
void DescribeSelectable(Types& types);
void DescribeButton(Types& types);
void DescribeToggle(Types& types);
void DescribeSlider(Types& types);
void DescribeTextField(Types& types);
void DescribeScrollArea(Types& types);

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
    DescribeSelectable(types);
    DescribeButton(types);
    DescribeToggle(types);
    DescribeSlider(types);
    DescribeTextField(types);
    DescribeScrollArea(types);
}

} // namespace Engine
