/*
 * Registers the four interfaces of the tester console in the type registry that the caller passes
 * in, each under its full dotted name.
 */
#include "Core/Services/Interfaces/TesterGUI/ICustomParameter.h"
#include "Core/Services/Interfaces/TesterGUI/ITesterGUIFoldout.h"
#include "Core/Services/Interfaces/TesterGUI/ITesterGUIService.h"
#include "Core/Services/ServiceMarks.h"
#include "Engine/Types/Types.h"

namespace Halvern {

void DescribeTesterGUIInterfaces(Engine::Types& types)
{
    // Apart from the others, the service also gets a base and a mark, so that it is described as a
    // core service and not just as an interface.
    types.Add<TesterGUI::ITesterGUIService>("Halvern.TesterGUI.ITesterGUIService")
        .Base<ICoreService>()
        .Interface()
        .With(ServiceIdentifyingType());
    types.Add<TesterGUI::ITesterGUIFoldout>("Halvern.TesterGUI.ITesterGUIFoldout").Interface();
    types.Add<TesterGUI::IStartOnTesterGUIServiceInitialize>("Halvern.TesterGUI.IStartOnTesterGUIServiceInitialize")
        .Interface();
    types.Add<TesterGUI::ICustomParameter>("Halvern.TesterGUI.ICustomParameter").Interface();
}

} // namespace Halvern
