#include "Engine/Objects/SceneEvent.h"

#include "Engine/Base/PlainLog.h"
#include "Engine/Objects/SceneObject.h"
#include "Engine/Types/Types.h"

namespace Engine {

void SceneCall::Run(const Argument& given) const
{
    if (!target)
        return;
    Argument argument = given;
    if (flag)
        argument = *flag;
    else if (number)
        argument = *number;
    else if (amount)
        argument = *amount;
    else if (text)
        argument = *text;
    else if (object)
        argument = object;
    const Ref<SceneObject> called = target;
    if (TypeOf<SceneObject>().Call(called.Get(), operation, argument) || called->Send(operation, argument))
        return;
    PlainLog::Warning("Nothing on \"" + called->Path() + "\" answers \"" + operation + "\".");
}

void DescribeSceneEvent(Types& types)
{
    types.Add<SceneCall>("SceneCall")
        .Field("target", &SceneCall::target)
        .Field("operation", &SceneCall::operation)
        .Field("flag", &SceneCall::flag)
        .Field("number", &SceneCall::number)
        .Field("amount", &SceneCall::amount)
        .Field("text", &SceneCall::text)
        .Field("object", &SceneCall::object);
    types.Add<SceneEvent<>>("SceneEvent").Field("calls", &SceneEvent<>::calls);
    types.Add<SceneEvent<bool>>("SceneBoolEvent").Field("calls", &SceneEvent<bool>::calls);
    types.Add<SceneEvent<float>>("SceneFloatEvent").Field("calls", &SceneEvent<float>::calls);
    types.Add<SceneEvent<Vector3>>("SceneVectorEvent").Field("calls", &SceneEvent<Vector3>::calls);
    types.Add<SceneEvent<std::string>>("SceneTextEvent").Field("calls", &SceneEvent<std::string>::calls);
}

} // namespace Engine
