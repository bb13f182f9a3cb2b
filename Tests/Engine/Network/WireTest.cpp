/*
 * Pins the exact bytes that ByteWriter produces and checks that ByteReader takes them back whole
 * but refuses input that is cut short or out of range. A record's fields travel in the order in
 * which WireFields lists them, so the expected byte lists depend on that order. The SyncVar test
 * carries one Kite's fields to another through the same writer and reader, first as full state,
 * then as changes.
 */
#include "SessionWorld.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <limits>

using namespace Engine;
using testing::ElementsAre;
using Bytes = std::vector<std::uint8_t>;

namespace {

struct Parcel {
    int weight = 0;
    bool isFragile = false;
    std::optional<std::string> sender;
    std::optional<std::string> note;
    std::vector<std::string> contents;
    float price = 0;
    bool operator==(const Parcel&) const = default;
    static constexpr auto WireFields()
    {
        return std::tuple(
            &Parcel::weight, &Parcel::isFragile, &Parcel::sender, &Parcel::note, &Parcel::contents, &Parcel::price);
    }
};

// Writes loose values and reads their bytes back as T, so a test can forge input that no valid T
// would give. A refused value must leave IsDone false, even if enough bytes were there.
template<class T>
bool Reads(const auto&... values)
{
    ByteWriter writer;
    writer.Write(values...);
    ByteReader reader(writer.Bytes());
    reader.Read<T>();
    return reader.IsDone();
}

} // namespace

TEST(Wire, RecordHasTheseBytesAndNoShorterOnes)
{
    const Parcel parcel{-2, true, std::nullopt, "", {"ä"}, 1};
    ByteWriter writer;
    writer.Write(parcel);
    // Integers are little-endian. A text's 16-bit length is stored plus one, so that 0 can mean
    // absent: sender gives 0, 0, the empty note 1, 0 and the two bytes of "ä" 3, 0. The element
    // count of contents is stored as it is.
    EXPECT_EQ(writer.Bytes(), (Bytes{254, 255, 255, 255, 1, 0, 0, 1, 0, 1, 0, 3, 0, 0xC3, 0xA4, 0, 0, 0x80, 0x3F}));

    for (std::size_t length = 0; length <= writer.Bytes().size(); length++) {
        const Bytes cut(writer.Bytes().begin(), writer.Bytes().begin() + static_cast<std::ptrdiff_t>(length));
        ByteReader reader(cut);
        const auto read = reader.Read<Parcel>();
        EXPECT_EQ(reader.IsDone(), cut == writer.Bytes()) << length;
        EXPECT_EQ(read == parcel, cut == writer.Bytes()) << length;
    }
}

TEST(Wire, RefusesWhatCannotBe)
{
    constexpr float NaN = std::numeric_limits<float>::quiet_NaN();
    EXPECT_TRUE(Reads<Vector3>(1.f, 2.f, 3.f));
    EXPECT_FALSE(Reads<Vector3>(1.f, NaN, 3.f));
    // Finite, yet refused: the size of a number counts too.
    EXPECT_FALSE(Reads<Vector3>(1.f, 2.f, -3e38f));
    EXPECT_TRUE(Reads<Quaternion>(Quaternion::Euler(10, 20, 30)));
    EXPECT_FALSE(Reads<Quaternion>(0.f, 0.f, 0.f, 0.f));
    EXPECT_FALSE(Reads<Quaternion>(0.f, NaN, 0.f, 1.f));
    // The count promises 60000 elements, but only one int follows.
    EXPECT_FALSE(Reads<std::vector<int>>(std::uint16_t{60000}, 1));
    EXPECT_TRUE(Reads<std::string>(std::string(MaxWireLength, 'a')));
    // Repaired, it would be too long to be passed on.
    EXPECT_FALSE(Reads<std::string>(std::string(MaxWireLength / 2, '\xFF')));
    EXPECT_THROW(ByteWriter().Write(std::string(MaxWireLength + 1, 'a')), std::length_error);
}

TEST(SyncVar, StateIsAllInOrderAndChangesAreTheMaskAndTheMarked)
{
    SessionWorld world;
    Kite& kite = *world.Spawn("Kite").GetComponent<Kite>();
    Kite& copy = *world.Spawn("Kite").GetComponent<Kite>();
    kite.height = 10; // As authored.
    // The assignment sets no bit, yet the 10 must still appear in the full state below.
    EXPECT_EQ(kite.DirtyMask(), 0u);
    kite.motto = "";
    kite.ribbons = {true, false, false};
    kite.ribbons.RemoveAt(1);
    EXPECT_EQ(kite.DirtyMask(), 2u | 4u);

    ByteWriter state;
    kite.WriteState(state);
    EXPECT_EQ(state.Bytes(), (Bytes{10, 0, 0, 0, 1, 0, 2, 0, 1, 0, 0, 0, 0, 0, 0, 0}));
    ByteReader stateReader(state.Bytes());
    copy.ReadState(stateReader);
    EXPECT_TRUE(stateReader.IsDone());
    EXPECT_EQ(copy.motto.Get(), "");
    EXPECT_THAT(copy.ribbons.Get(), ElementsAre(true, false));

    kite.ClearDirtyMask();
    kite.height = 3;
    kite.records.Set(5, 2.0);
    ByteWriter changes;
    kite.WriteChanges(changes);
    // The mask takes eight bytes: 9 is 1 for height plus 8 for records. Then come height as 3 and
    // one record, with its key 5 in four bytes and 2.0 in eight.
    EXPECT_EQ(
        changes.Bytes(), (Bytes{9, 0, 0, 0, 0, 0, 0, 0, 3, 0, 0, 0, 1, 0, 5, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0x40}));
    ByteReader changesReader(changes.Bytes());
    copy.ReadChanges(changesReader);
    EXPECT_TRUE(changesReader.IsDone());
    EXPECT_EQ(copy.height.Get(), 3);
    EXPECT_EQ(copy.records.Get(), kite.records.Get());
    EXPECT_EQ(copy.ribbons.Count(), 2);
}
