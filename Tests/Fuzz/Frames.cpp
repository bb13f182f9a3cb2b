// What comes over the network to a host and to a guest. An input is a byte that tells which of them hears it (odd: the
// guest), then frames, each behind two bytes with its length.

#include "SessionWorld.h"

#include <cstring>
#include <regex>

using namespace Engine;

extern "C" std::size_t LLVMFuzzerMutate(std::uint8_t* data, std::size_t size, std::size_t maxSize);

namespace {

std::vector<Frame> framesToGuest;
std::vector<Frame> framesToHost;

std::vector<Frame> Split(std::span<const std::uint8_t> input)
{
    std::vector<Frame> frames;
    ByteReader reader(input);
    while (reader.Remaining() > 0) {
        const std::size_t length = reader.Read<std::uint16_t>();
        // A length that promises more than is left is cut: 300 with 5 bytes remaining gives a last
        // frame of 5 bytes.
        const auto bytes = reader.ReadBytes(std::min(length, reader.Remaining()));
        frames.emplace_back(bytes.begin(), bytes.end());
    }
    return frames;
}

} // namespace

extern "C" int LLVMFuzzerInitialize(int*, char***)
{
    framesToGuest = RecordBeach();
    SessionWorld world;
    // The pull frame is made from the local player's kite, so a host has to run first.
    world.StartHost(false);
    framesToHost = {PullFrame(*Network::LocalPlayer()->GetComponent<Kite>()).Bytes(),
        FrameOf(SessionMessages::Ready{}).Bytes(), FrameOf(SessionMessages::AddPlayer{}).Bytes()};
    return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size)
{
    // Tells the fuzzer not to keep this input: without the first byte nobody is chosen to hear it.
    if (size == 0)
        return -1;
    // One world serves all inputs, so the scene is loaded anew for each and the session is ended
    // below.
    static SessionWorld world;
    Scenes::Load("Beach");
    const bool isForGuest = data[0] % 2 == 1;
    NetworkManager& manager = isForGuest ? SessionWorld::Knock(9) : world.StartHost(false);
    if (isForGuest)
        manager.Client().Accept();
    NetworkConnection& connection =
        isForGuest ? *manager.Client().Connection() : *manager.Server().Connections().front();
    for (Frame& frame : Split({data + 1, size - 1}))
        connection.Deliver(std::move(frame));
    world.RunFrames(2);
    // The frame after this runs before the problems are collected, so whatever goes wrong while
    // the session ends counts too.
    Destroy(&manager.Object());
    world.RunFrames(1);

    // Refusing a bad frame is the right answer to it. A problem with any other text aborts, which
    // the fuzzer records as a crash.
    static const std::regex expected("was dropped|was refused|is not here");
    for (const std::string& problem : world.TakeProblems()) {
        if (std::regex_search(problem, expected))
            continue;
        std::fputs(problem.c_str(), stderr);
        std::abort();
    }
    world.TakeLog();
    return 0;
}

// Now and then adds a sound frame.
extern "C" std::size_t LLVMFuzzerCustomMutator(std::uint8_t* data, std::size_t size, std::size_t maxSize, unsigned seed)
{
    // Four seeds in five leave the work to the usual mutation; an empty input always goes on
    // below.
    if (size > 0 && seed % 5 > 0)
        return LLVMFuzzerMutate(data, size, maxSize);
    if (size == 0)
        data[size++] = static_cast<std::uint8_t>(seed);
    const auto& frames = data[0] % 2 == 1 ? framesToGuest : framesToHost;
    // Seeds that come here with a filled input are multiples of five, so the quotient chooses:
    // seed 20 gives 4, which is index 1 of three frames.
    const Frame& frame = frames[seed / 5 % frames.size()];
    if (size + 2 + frame.size() > maxSize)
        return size;
    // The low byte of the length goes first, as in the frames that Split takes apart.
    data[size++] = static_cast<std::uint8_t>(frame.size());
    data[size++] = static_cast<std::uint8_t>(frame.size() >> 8);
    std::memcpy(data + size, frame.data(), frame.size());
    return size + frame.size();
}
