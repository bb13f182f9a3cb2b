#include "Core/Logging/Log.h"
#include "Core/Services/Interfaces/TesterGUI/ITesterGUIFoldout.h"
#include "Engine/Bridge/Bridge.h"
#include "Engine/Types/Types.h"

namespace Halvern {
namespace Firebase {
namespace {

using Engine::Bridge::Class;
using Engine::Bridge::ToObject;

// Ends the program as an error of its own would, to see whether that is reported.
class FirebaseCrashlyticsFoldout final : public TesterGUI::ITesterGUIFoldout {
public:
    std::string Name() const override { return "FirebaseCrashlytics"; }
    void FillContent(TesterGUI::IElementFactory& factory) override { factory.AddButton("Crash", CrashTest); }

private:
    static void CrashTest()
    {
        Log::Info("FirebaseCrashlyticsFoldout :: CrashTest");
        const auto exception = Class("java.lang.Exception")->Call("<init>", "This is a test crash, ignore.");
        const auto thread = ToObject(Class("android.os.Looper")->Call("getMainLooper"))->Call("getThread");
        ToObject(ToObject(thread)->Call("getUncaughtExceptionHandler"))->Call("uncaughtException", thread, exception);
    }
};

} // namespace
} // namespace Firebase

void DescribeFirebaseCrashlyticsFoldout(Engine::Types& types)
{
    types.Add<Firebase::FirebaseCrashlyticsFoldout>("Halvern.Firebase.FirebaseCrashlyticsFoldout")
        .Base<TesterGUI::ITesterGUIFoldout>();
}

} // namespace Halvern
