#pragma once

#include "Engine/Objects/Resources.h"

#include <initializer_list>
#include <optional>
#include <string>

// The titles that this code base builds.
enum class MultiProjectTypeEnum {
    Ostrelo,
    Pavinder,
    Quellary,
    Rostafel,
    Sarnivo,
    Tobrenna,
    Ulvastre,
    Varnoble,
    Wexlorin,
    Yandrelo,
    Zorvitan,
    Abrellin,
    Bostravel,
    Cindralo,
    Dovrenta,
    Elbrasko,
    Fennaric,
    Galvotre,
    Hestrovi,
    Ilvadore,
    Jorvessa,
    Kelvarin,
    Lombrista,
    Mervolant,
    Norvessel,
    Opaldrin,
    Prestovan,
    Quorvani,
    Restolva,
    Sobrevik,
    Tarvolin,
    Umbrasto,
    Velkaron,
    Wistrano,
    Xandrovel,
    Yorvastel,
    Zelmorin,
    Arvenholt,
    Brevantor,
    Dunmarrow,
    Emberlyn,
    Farrowind,
    Glenmorvy,
    Ingleward,
    Unknown = 999,
};

// Names the title of a build. The asset "MultiProjectTypeConfig" holds it; without one it is Unknown, and no title's
// special rules apply.
class MultiProjectTypeConfig final : public Engine::Asset {
public:
    MultiProjectTypeEnum projectType = MultiProjectTypeEnum::Unknown;

    static const MultiProjectTypeConfig* Instance(); // None when the asset is missing.
    static MultiProjectTypeEnum MultiProjectType();
    static bool ItsProjectType(std::initializer_list<MultiProjectTypeEnum> types);
    static bool ItsChineseBuild() { return false; }
    // The titles that are played in vehicles alone: nobody fights on foot there.
    static bool ItsVehicleTitle()
    {
        return ItsProjectType({MultiProjectTypeEnum::Glenmorvy, MultiProjectTypeEnum::Ingleward});
    }
    // The scene that the title begins with.
    static std::string GameScene();
    // "<b>Name</b>".
    static std::string ProjectName();

    // Of the asset; needs no world.
    static std::string BuildTitleName();
    static bool IsTitleName(const std::string& name);
    // The program's option wins over the asset. False for an unknown name; empty takes the option back.
    static bool ChooseTitle(const std::string& name);
};
