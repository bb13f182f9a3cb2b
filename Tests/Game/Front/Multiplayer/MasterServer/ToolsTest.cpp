/*
 * Checks password hashing, input validators, random tokens and recovery codes, and two small
 * clean-up functions. The hash depends on a salt in the settings, so its test builds a GameWorld
 * and replaces the settings file in its content folder. The other tests call the functions
 * directly, with accepted and refused inputs side by side.
 */
#include "Game/Front/Multiplayer/MasterServer/Tools.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

using namespace MasterServer::Tools;

TEST(MasterServerTools, TheHashIsSaltedFromTheSettings)
{
    {
        GameWorld world;
        EXPECT_EQ(PBKDF2Hash("hunter22"), "37F3FA1FEDA1DF608704A23D8B0F8C5F6EFCCB24");
    }
    GameWorld world;
    // Settings without a salt must make the hash throw, not quietly yield an unsalted one.
    TestFolders::Write(world.folders.content / "TemplateSettings.json", "{}");
    EXPECT_THROW(PBKDF2Hash("hunter22"), std::runtime_error);
}

TEST(MasterServerTools, Validators)
{
    struct Rule {
        bool (*isValid)(std::optional<std::string_view>);
        std::vector<std::string> good;
        std::vector<std::string> bad;
    };
    const auto letters = [](std::size_t count) { return std::string(count, 'a'); };
    const Rule rules[] = {
        {IsValidUsername, {"Ada9", letters(12), "a_b^[`]\\"}, {"Ada", letters(13), "Ada L", "Ada9\n", "Adél", "a-bc"}},
        {IsValidPassword, {letters(6), letters(24), "~!@#$%^&*()_+=9Z"},
            {letters(5), letters(25), "two words", "pass-word", letters(100'000)}},
        {IsValidRecoveryCode, {"AB12CD"}, {"ab12cd", "AB12C", "AB12CDE"}},
        {IsValidEmail, {"a@me.c", "a.b_c-9@gmail.com", letters(50) + "@gmail.com"},
            {"Ada@gmail.com", "ada@gmailx.com", "gmail.a@nowhere.org", "ada@gmail.co.uk", "@gmail.com",
                letters(51) + "@gmail.com"}},
    };
    for (const auto& [isValid, good, bad] : rules) {
        EXPECT_FALSE(isValid(std::nullopt));
        for (const std::string& text : good)
            EXPECT_TRUE(isValid(text)) << text;
        for (const std::string& text : bad)
            EXPECT_FALSE(isValid(text)) << text;
    }
    // Length is counted in UTF-16 units: é is one and the emoji two, which makes exactly 3. Bytes
    // would give 6 and code points 2.
    EXPECT_TRUE(IsValidStr("é😀", 3, 3, ".+"));
}

TEST(MasterServerTools, SecretsUseTheWholeAlphabetAndIgnoreTheSeed)
{
    std::set<std::string> tokens;
    std::set<char> characters;
    for (int i = 0; i < 100; i++) {
        // Going back to the same seed each round would repeat the token if it came from Random,
        // and the set would end with one entry instead of 100.
        Random::SetSeed(1);
        const std::string token = GetToken();
        EXPECT_EQ(token.size(), 32u);
        EXPECT_TRUE(IsValidRecoveryCode(GenRecoveryCode()));
        tokens.insert(token);
        characters.insert(token.begin(), token.end());
    }
    EXPECT_EQ(tokens.size(), 100u);
    // 100 tokens of 32 characters are 3200 draws from 30 characters, so one that is missing here
    // can practically not be drawn at all.
    EXPECT_EQ(std::string(characters.begin(), characters.end()), "23456789ABCDEFGHKMNPQRSTUVWXYZ");
}

TEST(MasterServerTools, TrimsAndRemoves)
{
    EXPECT_EQ(TrimMultipleSpaces(" \t one \u00A0\n two three "), "one two three");

    std::map<std::string, int> ages{{"a", 2}, {"b", 4}, {"c", 5}};
    RemoveAll(ages, [](int age) { return age % 2 == 0; });
    EXPECT_EQ(ages, (std::map<std::string, int>{{"c", 5}}));
}
