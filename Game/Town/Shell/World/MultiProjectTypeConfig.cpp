/*
 * Answers which title this build is, and derives from it the first scene, the project's name and
 * membership in a list of titles. The answer comes from ChooseTitle or else from the JSON asset,
 * and is kept in the current world's room. BuildTitleName goes round that room and reads the
 * asset's text directly. The types must be described first, because names are matched through the
 * registered enumeration and the asset is read by the registered loader.
 */
#include "Game/Town/Shell/World/MultiProjectTypeConfig.h"

#include "Engine/Objects/SceneReader.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Names.h"

#include <algorithm>
#include <fmt/format.h>

namespace {

constexpr const char* AssetName = "MultiProjectTypeConfig";

struct Statics {
    std::optional<MultiProjectTypeEnum> title; // Of this build, once somebody has asked. Many ask in every frame.
};

} // namespace

const MultiProjectTypeConfig* MultiProjectTypeConfig::Instance()
{
    // A build without the asset is an ordinary one: nothing is worth a message then.
    return Resources::Locate(AssetName, {".json"}) ? Resources::Load<MultiProjectTypeConfig>(AssetName) : nullptr;
}

MultiProjectTypeEnum MultiProjectTypeConfig::MultiProjectType()
{
    auto& title = World::Current().Room<Statics>().title;
    // Unknown is kept like every other answer, so a build without the asset looks for it once in a
    // world and not at each call.
    if (!title) {
        const MultiProjectTypeConfig* config = Instance();
        title = config ? config->projectType : MultiProjectTypeEnum::Unknown;
    }
    return *title;
}

bool MultiProjectTypeConfig::ItsProjectType(std::initializer_list<MultiProjectTypeEnum> types)
{
    return std::find(types.begin(), types.end(), MultiProjectType()) != types.end();
}

std::string MultiProjectTypeConfig::GameScene()
{
    // Ingleward has no scene name of its own here: it shares GameGlenmorvy with the other vehicle
    // title.
    if (ItsVehicleTitle())
        return "GameGlenmorvy";
    return MultiProjectType() == MultiProjectTypeEnum::Farrowind ? "GameFarrowind" : "Game";
}

std::string MultiProjectTypeConfig::ProjectName()
{
    // A number that no registered member has gives "<b></b>", whereas a build without the asset
    // gives "<b>Unknown</b>".
    const auto* member = Engine::TypeOf<MultiProjectTypeEnum>().MemberOf(static_cast<int>(MultiProjectType()));
    return fmt::format("<b>{}</b>", member ? member->name : "");
}

std::string MultiProjectTypeConfig::BuildTitleName()
{
    Engine::JsonValue asset;
    // Gives the text as it is written, even if no title has that name. IsTitleName can tell. A
    // missing asset, a failed parse and a missing field all end as "Unknown".
    const bool exists = Resources::Locate(AssetName, {".json"}) && Engine::SceneReader::Parse(AssetName, asset);
    const Engine::JsonValue* name = exists ? asset.Find("projectType") : nullptr;
    return name ? name->text : "Unknown";
}

bool MultiProjectTypeConfig::IsTitleName(const std::string& name)
{
    return Engine::TypeOf<MultiProjectTypeEnum>().MemberNamed(name) != nullptr;
}

bool MultiProjectTypeConfig::ChooseTitle(const std::string& name)
{
    auto& title = World::Current().Room<Statics>().title;
    // Forgets the kept title before the name is checked, so an unknown name also takes back an
    // earlier option, and the next question reads the asset again.
    title.reset();
    if (name.empty())
        return true;
    const auto* member = Engine::TypeOf<MultiProjectTypeEnum>().MemberNamed(name);
    if (member)
        title = static_cast<MultiProjectTypeEnum>(member->value);
    return member != nullptr;
}

void DescribeMultiProjectTypeConfig(Engine::Types& types)
{
    using enum MultiProjectTypeEnum;
    // ChooseTitle and IsTitleName match these strings, and ProjectName shows them. A title added
    // to the enum alone would be unknown to all three.
    types.AddEnumeration<MultiProjectTypeEnum>("MultiProject.MultiProjectTypeEnum",
        {{"Ostrelo", Ostrelo}, {"Pavinder", Pavinder}, {"Quellary", Quellary}, {"Rostafel", Rostafel},
            {"Sarnivo", Sarnivo}, {"Tobrenna", Tobrenna}, {"Ulvastre", Ulvastre}, {"Varnoble", Varnoble},
            {"Wexlorin", Wexlorin}, {"Yandrelo", Yandrelo}, {"Zorvitan", Zorvitan}, {"Abrellin", Abrellin},
            {"Bostravel", Bostravel}, {"Cindralo", Cindralo}, {"Dovrenta", Dovrenta}, {"Elbrasko", Elbrasko},
            {"Fennaric", Fennaric}, {"Galvotre", Galvotre}, {"Hestrovi", Hestrovi}, {"Ilvadore", Ilvadore},
            {"Jorvessa", Jorvessa}, {"Kelvarin", Kelvarin}, {"Lombrista", Lombrista}, {"Mervolant", Mervolant},
            {"Norvessel", Norvessel}, {"Opaldrin", Opaldrin}, {"Prestovan", Prestovan}, {"Quorvani", Quorvani},
            {"Restolva", Restolva}, {"Sobrevik", Sobrevik}, {"Tarvolin", Tarvolin}, {"Umbrasto", Umbrasto},
            {"Velkaron", Velkaron}, {"Wistrano", Wistrano}, {"Xandrovel", Xandrovel}, {"Yorvastel", Yorvastel},
            {"Zelmorin", Zelmorin}, {"Arvenholt", Arvenholt}, {"Brevantor", Brevantor}, {"Dunmarrow", Dunmarrow},
            {"Emberlyn", Emberlyn}, {"Farrowind", Farrowind}, {"Glenmorvy", Glenmorvy}, {"Ingleward", Ingleward},
            {"Unknown", Unknown}});
    types.Add<MultiProjectTypeConfig>("MultiProject.MultiProjectTypeConfig")
        .Field("projectType", &MultiProjectTypeConfig::projectType);
    // Instance loads the asset through this loader.
    Resources::SetLoader<MultiProjectTypeConfig>({".json"}, Engine::SceneReader::ReadNewAsset<MultiProjectTypeConfig>);
}
