/*
 * Puts one fetched text at a time under a key and reads it back as whole number, float, flag and
 * text, expecting the caller's default wherever the text does not read as the wanted type.
 */
#include "Game/Monetisation/RemoteValue.h"

#include "GameWorld.h"

#include <gtest/gtest.h>

TEST(RemoteValue, GivesTheDefaultForWhatDoesNotRead)
{
    struct Case {
        const char* text;
        int whole;
        float number;
        bool flag;
    };
    GameWorld world;
    EXPECT_EQ(RemoteValue::GetParameter("key", 4), 4);
    // The defaults are 4, 4.0f and false: "3.0" is refused as a whole number but gives 3 as a
    // float, and "2,5" gives 25 because the comma is passed over.
    for (const auto& [text, whole, number, flag] : {Case{" +3 ", 3, 3, false}, {"3.0", 4, 3, false},
             {"2,5", 4, 25, false}, {"1e2", 4, 100, false}, {"9999999999", 4, 1e10f, false}, {"nan", 4, 4, false},
             {"", 4, 4, false}, {" tRuE", 4, 4, true}, {"1", 1, 1, false}}) {
        SCOPED_TRACE(text);
        RemoteValue::RemoteConfigFetchedSuccess({{"key", text}});
        EXPECT_EQ(RemoteValue::GetParameter("key", 4), whole);
        EXPECT_FLOAT_EQ(RemoteValue::GetParameter("key", 4.0f), number);
        EXPECT_EQ(RemoteValue::GetParameter("key", false), flag);
        EXPECT_EQ(RemoteValue::GetParameter("key", "default"), text);
        EXPECT_EQ(RemoteValue::GetParameter("Key", "default"), "default");
    }
}
