/*
 * Checks how push messages and tokens get from the plug-ins to the messaging service, and how the
 * configuration for it is imported. Messages come in two ways: as JSON sent to a proxy object in
 * the scene, or as extras of the activity that opened the game, which OpenWith imitates. The
 * extras must be in place before Start, because the service looks at them as it starts. The last
 * tests need no started services.
 */
#include "Core/Services/Interfaces/IFirebaseMessagingService.h"
#include "Engine/Objects/Scene.h"
#include "Platform/Push/AndroidFirebaseMessagingService.h"
#include "Platform/Push/FirebaseCloudMessagingConfigNode.h"
#include "Platform/Push/NativeProxyUtility.h"
#include "Platform/Social/FacebookConfigNode.h"
#include "Platform/TlsdkImport.h"
#include "PlatformRun.h"

#include <gmock/gmock.h>

using namespace Halvern;
using namespace Halvern::Firebase;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

namespace {

class PushMessages : public PlatformRun {
protected:
    // Asks for the service on each call, so a test can go on using it after a restart.
    static IFirebaseMessagingService& Service() { return *Core::GetService<IFirebaseMessagingService>(); }

    // The game was opened by a tap on something that carried these.
    static void OpenWith(const std::map<std::string, Bridge::Value>& extras)
    {
        using Methods = std::map<std::string, Bridge::Object::Method>;
        const auto give = [](const Bridge::Value& value) { return [value](Bridge::Arguments) { return value; }; };
        std::vector<std::string> keys;
        // Lists the names for toArray; with them the service can ask the bundle for one value
        // after another.
        for (const auto& [key, value] : extras)
            keys.push_back(key);
        const auto keySet = std::make_shared<Bridge::Object>("Set", Methods{{"toArray", give(keys)}});
        // Keeps its own copy of the extras, as the map passed in is usually a temporary that is
        // gone when the service reads it. A name that is not in the map makes at() throw.
        const auto bundle = std::make_shared<Bridge::Object>("Bundle",
            Methods{{"size", give(static_cast<std::int64_t>(extras.size()))}, {"keySet", give(keySet)},
                {"get", [extras](Bridge::Arguments arguments) -> Bridge::Value {
                     return extras.at(Bridge::ToText(arguments[0]));
                 }}});
        const auto activity = std::make_shared<Bridge::Object>(
            "Activity", Methods{{"getIntentExtras", give(bundle)}, {"getPackageName", give("town")}});
        // The service gets to the extras step by step: the player class gives the activity, that
        // gives the bundle, and the bundle gives its size, names and values.
        Bridge::Provide(std::make_shared<Bridge::Object>(
            "com.vantor.player.VantorPlayer", Methods{{"currentActivity", give(activity)}}));
    }
};

} // namespace

TEST_F(PushMessages, OnlyOurEntriesAreKept)
{
    Start(R"({"consent":{}})");
    EXPECT_EQ(Service().PushToken(), "desktop");
    std::vector<std::size_t> sizes;
    // A null pointer is noted as 99, which tells a message that could not be used from one with an
    // empty map.
    const auto subscription = Service().MessageReceived().Subscribe(
        [&](const IFirebaseMessagingService::Data* data) { sizes.push_back(data ? data->size() : 99); });
    Engine::SceneObject& proxy = *Engine::Scenes::FindObject("NativeProxyParent/FirebaseMessaging");
    // Of the two entries the one of another sender is dropped, so the size told is 1, and the
    // number 50 is kept as the text "50".
    proxy.Send("OnMessageReceived", std::string(R"({"id":1,"data":{"thornlake.gift":50,"google.sender":"x"}})"));
    EXPECT_THAT(Service().LastMessageData(), ElementsAre(Pair("thornlake.gift", "50")));
    world.ExpectProblem("Error while loading json");
    // The first text is broken JSON; the others can be parsed but have no data, a number as data,
    // or a null entry. Each one is told as null and leaves no last message behind.
    for (const char* broken : {R"({"data":)", R"({"id":1})", R"({"data":5})", R"({"data":{"thornlake.gift":null}})"})
        proxy.Send("OnMessageReceived", std::string(broken));
    EXPECT_THAT(sizes, ElementsAre(1, 99, 99, 99, 99));
    EXPECT_THAT(Service().LastMessageData(), IsEmpty());

    proxy.Send("OnTokenFetchFailed", std::string("offline"));
    EXPECT_EQ(Service().PushToken(), "desktop");
}

TEST_F(PushMessages, TheOneThatOpenedTheGameIsToldOnce)
{
    // Puts values of several kinds beside the one that counts: a flag, an empty value and a list
    // must not disturb the reading, and the number 3 comes out as "3".
    OpenWith({{"google.message_id", "7"}, {"thornlake.level", std::int64_t(3)}, {"other", true}, {"none", {}},
        {"more", std::vector<std::string>{"a"}}});
    Start(R"({"consent":{}})");
    EXPECT_THAT(Service().LastMessageData(), ElementsAre(Pair("thornlake.level", "3")));
    EXPECT_TRUE(world.HasLogged("Intent extras contain new message, sending event"));
    // Empties the log, so the last check sees the second start alone. The message can still be
    // read after the restart but is not sent again.
    world.TakeLog();
    Core::Deinitialize([] { Core::Initialize(); });
    world.RunFrames(10);
    EXPECT_THAT(Service().LastMessageData(), ElementsAre(Pair("thornlake.level", "3")));
    EXPECT_FALSE(world.HasLogged("Intent extras contain new message, sending event"));
}

TEST_F(PushMessages, TheTokenComesAgainAfterARestart)
{
    Start(R"({"consent":{}})");
    // Each round restarts what the round before has started, so the token has to come back twice
    // in a row.
    for (int i = 0; i < 2; i++) {
        Core::Deinitialize([] { Core::Initialize(); });
        world.RunFrames(10);
        EXPECT_EQ(Service().PushToken(), "desktop");
    }
}

TEST_F(PushMessages, WhatCannotBeReadDoesNotKeepTheGameFromStarting)
{
    // An object without methods cannot be turned into text, so reading the extras fails midway.
    // Start is a check in itself here, as it throws when the services do not come up.
    OpenWith({{"google.message_id", "7"},
        {"strange", std::make_shared<Bridge::Object>("Strange", std::map<std::string, Bridge::Object::Method>())}});
    Start(R"({"consent":{}})");
    EXPECT_TRUE(world.HasLogged("An exception left a plug-in: The plug-in class Strange has no method toString."));
    EXPECT_TRUE(Service().LastMessageData().empty());
}

TEST_F(PushMessages, ProxiesAreFoundByTheirName)
{
    using Proxy = AndroidFirebaseMessagingComponent;
    Engine::Ref<Proxy> first = NativeProxyUtility::GetOrAddNativeProxy<Proxy>("Listener");
    EXPECT_EQ(first, &NativeProxyUtility::GetOrAddNativeProxy<Proxy>("Listener"));
    EXPECT_EQ(first->Object().Parent(), &NativeProxyUtility::NativeProxyParent());
    EXPECT_TRUE(NativeProxyUtility::RemoveNativeProxy<Proxy>("Listener"));
    // The second removal finds nothing and says so; asking for the name again must then make a new
    // proxy, different from the first.
    EXPECT_FALSE(NativeProxyUtility::RemoveNativeProxy<Proxy>("Listener"));
    EXPECT_FALSE(first == &NativeProxyUtility::GetOrAddNativeProxy<Proxy>("Listener"));
}

TEST(TlsdkImport, TakesWhatThePlatformsHaveInCommon)
{
    // Gives the same answer whatever key is asked for. An empty text stands for a missing key on
    // Android and iOS, while the Samsung value is always there and must not influence the result.
    struct Importer final : ITlsdkConfigurationImporter {
        Importer(std::string android, std::string ios)
            : android(std::move(android))
            , ios(std::move(ios))
        {
        }
        std::string GetValueAndroid(const std::string&) const override { return android; }
        std::string GetValueSamsung(const std::string&) const override { return "samsung"; }
        std::string GetValueIos(const std::string&) const override { return ios; }
        bool ContainsKeyAndroid(const std::string&) const override { return !android.empty(); }
        bool ContainsKeySamsung(const std::string&) const override { return true; }
        bool ContainsKeyIos(const std::string&) const override { return !ios.empty(); }
        std::string android, ios;
    };
    TestWorld world;
    // The node begins with true, so a missing key on both sides leaves true, and "false" on iOS
    // alone is enough to change it.
    for (const auto& [android, ios, isPushManual] :
        {std::tuple{"", "", true}, {"TRUE", "", true}, {"", "false", false}, {"false", "false", false}}) {
        FirebaseCloudMessagingConfigNode push;
        push.pushManual = true;
        EXPECT_TRUE(push.ImportConfigurationFromTlsdk(Importer(android, ios)));
        EXPECT_EQ(push.pushManual, isPushManual);
    }
    Social::FacebookConfigNode social;
    EXPECT_TRUE(social.ImportConfigurationFromTlsdk(Importer("12", "12")));
    world.ExpectProblem(
        "Value of 'Facebook_displayName' in AndroidParameters '1' is not equal to value in iOS plist '2'");
    EXPECT_FALSE(social.ImportConfigurationFromTlsdk(Importer("1", "2")));
    // Each field holds "12" from the first import, which together make "1212"; the import that
    // failed must not have changed either.
    EXPECT_EQ(social.displayName + social.appId, "1212");
}
