/*
 * Adds a page to the tester's menu with one button that sets off a test crash.
 */
#include "Core/Diagnostics/CrashTest.h"
#include "Core/Logging/Log.h"
#include "Core/Services/Interfaces/TesterGUI/ITesterGUIFoldout.h"
#include "Engine/Types/Types.h"

namespace Halvern {
namespace Firebase {
namespace {

// Lets a tester see whether crashes are reported.
class FirebaseCrashlyticsFoldout final : public TesterGUI::ITesterGUIFoldout {
public:
    std::string Name() const override { return "FirebaseCrashlytics"; }
    void FillContent(TesterGUI::IElementFactory& factory) override
    {
        // The log line comes first, because nothing after CrashTest can be counted on to run.
        factory.AddButton("Crash", [] {
            Log::Info("FirebaseCrashlyticsFoldout :: CrashTest");
            CrashTest();
        });
    }
};

} // namespace
} // namespace Firebase

// Describing the class under its interface is what makes it known outside this file, as the class
// itself sits in an unnamed namespace.
void DescribeFirebaseCrashlyticsFoldout(Engine::Types& types)
{
    types.Add<Firebase::FirebaseCrashlyticsFoldout>("Halvern.Firebase.FirebaseCrashlyticsFoldout")
        .Base<TesterGUI::ITesterGUIFoldout>();
}

} // namespace Halvern
