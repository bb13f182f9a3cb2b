// What servers send, read into every described record. An input is a line with the record's full name, or an empty one
// for them all, then JSON.

#include "Advertisements/Describe.h"
#include "Assets/Describe.h"
#include "Audio/Describe.h"
#include "Core/Configuration/Config.h"
#include "Core/Describe.h"
#include "Core/Serialization/Json.h"
#include "Core/Services/Core.h"
#include "CrossPromo/Describe.h"
#include "CrossPromo/WaterfallSource/QueueItemConversion.h"
#include "Data/Describe.h"
#include "Engine/Base/MainThread.h"
#include "Engine/Base/Text.h"
#include "Engine/Bridge/Bridge.h"
#include "Engine/Describe.h"
#include "Engine/Objects/Component.h"
#include "Engine/Objects/Resources.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"
#include "Platform/Describe.h"
#include "RemoteConfig/Describe.h"
#include "TesterGUI/Describe.h"
#include "UI/Describe.h"

#include <cstring>

using namespace Halvern;
using Engine::Type;

extern "C" std::size_t LLVMFuzzerMutate(std::uint8_t* data, std::size_t size, std::size_t maxSize);

namespace {

bool IsRecord(const Type& type)
{
    // These live in a world or among the services, and never come from a server.
    const Type* others[] = {&Engine::TypeOf<Engine::Component>(), &Engine::TypeOf<Engine::Asset>(),
        &Engine::TypeOf<ICoreService>(), &Engine::TypeOf<Engine::Bridge::Object>()};
    // Make needs a type that can be created, and a type without fields would have nothing to read.
    return type.Kind() == Engine::TypeKind::Record && type.CanCreate() && !type.AllFields().empty()
        && std::ranges::none_of(others, [&](const Type* other) { return type.Is(*other); });
}

const std::vector<const Type*>& Records()
{
    // The list is made at the first call and then stays, so all types have to be described before
    // that.
    static const auto records = [] {
        std::vector<const Type*> found = Engine::Types::Registry().All();
        std::erase_if(found, [](const Type* type) { return !IsRecord(*type); });
        return found;
    }();
    return records;
}

auto Make(const Type& type)
{
    // The type is known only at run time, so the pointer is untyped and the deleter asks the type
    // to delete the object. It holds a reference to the type, which must outlive the pointer.
    const auto drop = [&type](void* object) { type.Delete(object); };
    return std::unique_ptr<void, decltype(drop)>(type.Create(), drop);
}

void Convert(const CrossPromo::CrossPromoWaterfallResponse& response)
{
    using enum CrossPromo::AdUnit;
    for (const CrossPromo::CrossPromoQueue& queue : response.queues) {
        for (const auto& item : queue.queue) {
            // Every item is tried with all five ad units, whichever the response was meant for.
            // The results are dropped; what matters is that the conversion copes with whatever was
            // read.
            for (const auto adUnit : {Banner, EmbeddedSquare, Interstitial, Rewarded, InteractiveIcon})
                ConvertToWaterfallEntry(item, adUnit, response.waterfallId, response.queueName);
        }
    }
}

void ReadAndWrite(const Type& type, std::string_view json)
{
    const auto tree = Json::GetPropertyTreeFromJson(json);
    const auto object = Make(type);
    Json::DeserializeInto(type, object.get(), *tree);
    if (&type == &Engine::TypeOf<CrossPromo::CrossPromoWaterfallResponse>())
        Convert(*static_cast<CrossPromo::CrossPromoWaterfallResponse*>(object.get()));
    // As a patch of the configuration, over what is there.
    tree->MarkAsPartial();
    // Uses the same tree again. The mark changes the tree itself, so the plain reading had to come
    // before it.
    Json::DeserializeSettingsInto(type, object.get(), *tree);

    // The input cannot be compared with what is written, as it may have other spacing or members
    // the record does not know. Instead the record is written, read into a new object and written
    // again, and the two texts must agree.
    const std::string written = Json::SerializeToString(type, object.get());
    const auto again = Make(type);
    Json::DeserializeInto(type, again.get(), *Json::GetPropertyTreeFromJson(written));
    const std::string rewritten = Json::SerializeToString(type, again.get());
    // Two names that are broken in different places come out as the same.
    const bool isSound = Engine::RepairUtf8(json) == json;
    if (isSound && rewritten != written) {
        fmt::print(stderr, "{}\n{}\n", written, rewritten);
        std::abort();
    }
}

} // namespace

extern "C" int LLVMFuzzerInitialize(int*, char***)
{
    // Has to happen before the first call of Records, which keeps the list it finds then.
    for (const auto describe :
        {Engine::DescribeEngine, DescribeCore, DescribeData, DescribeUI, DescribeAudio, DescribeAssets,
            DescribeRemoteConfig, DescribePlatform, DescribeAdvertisements, DescribeCrossPromo, DescribeTesterGUI})
        describe(Engine::Types::Registry());
    Engine::MainThread::Adopt();
    Engine::PlainLog::SetSink([](auto...) { });
    // Never deleted, so no destructor runs at the end of the process. The static pointer keeps a
    // leak checker from reporting it.
    static auto* world = new Engine::World;
    (void)world;
    return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size)
{
    const std::string_view input(reinterpret_cast<const char*>(data), size);
    // Without a line break the whole input is the name and the JSON is empty: for "Kite" both the
    // line's end and the start of the JSON are 4. For a line break followed by {} the name is
    // empty and the JSON is {}.
    const std::size_t lineEnd = std::min(input.find('\n'), size);
    const std::string_view json = input.substr(std::min(lineEnd + 1, size));
    const Type* type = Engine::Types::Registry().Find(input.substr(0, lineEnd));
    // A name that leads to no record is not worth keeping, and -1 tells the fuzzer so. An empty
    // name passes, and with no type found the JSON goes to all the records.
    if (lineEnd > 0 && (!type || !IsRecord(*type)))
        return -1;
    // Broken JSON is expected and ends the run quietly, also in the middle of the round over all
    // records. Other exceptions are not caught and count as a crash.
    try {
        if (type)
            ReadAndWrite(*type, json);
        else
            std::ranges::for_each(Records(), [json](const Type* record) { ReadAndWrite(*record, json); });
    } catch (const InvalidJsonFormatException&) {
    }
    return 0;
}

// Now and then begins anew with some record as its class makes it, so that all of them get their turn.
extern "C" std::size_t LLVMFuzzerCustomMutator(std::uint8_t* data, std::size_t size, std::size_t maxSize, unsigned seed)
{
    if (seed % 50 != 0)
        return LLVMFuzzerMutate(data, size, maxSize);
    // Only multiples of 50 come here, so the remainder could not choose a record. The quotient
    // does: seeds 0, 50 and 100 stand for neighbouring records.
    const Type& type = *Records()[seed / 50 % Records().size()];
    const std::string text = type.FullName() + "\n" + Json::SerializeToString(type, Make(type).get());
    // A text that is too long is cut, which leaves JSON that ends too early; that is an input like
    // any other.
    size = std::min(text.size(), maxSize);
    std::memcpy(data, text.data(), size);
    return size;
}
