/*
 * Stores a surface's settings by name and derives keywords, blend factors and render queue from
 * them. ReadMaterial turns a material's file into such properties, and ApplyProperties then
 * computes the rest, ending in ApplyBlending. The setters themselves derive nothing, so after
 * changing a mode or a texture that decides a keyword, ApplyProperties has to be called again. The
 * setters for what drawing depends on raise the version, by which a change can be noticed.
 */
#include "Engine/Render/Material.h"

#include "Engine/Objects/SceneReader.h"
#include "Engine/Render/Texture.h"
#include "Engine/Types/Types.h"

#include <algorithm>

namespace Engine {
namespace {

// The numbers of "_LightMode", "_ColorMode", "_ReflMode" and "_BlendMode".
enum class LightMode { Unlit, VertexLit, Lambert, BlinnPhong, OrenNayar };
enum class ColorMode { Custom, Vertex, CustomAndVertex };
// Not registered in DescribeMaterial, since a file can't choose it: it follows from the mirroring.
enum class Reflection { Cubemap, Skybox };
// The order is that of the rows in ApplyBlending, so a new mode needs a row at the same place and
// a higher count there.
enum class BlendMode { Opaque, Cutout, Fade, Transparent };

// A material's file.
struct MaterialText {
    Color color;
    LightMode light = LightMode::Lambert;
    ColorMode colors = ColorMode::Custom;
    BlendMode blend = BlendMode::Opaque;
    Ref<Texture> texture;
    Ref<Texture> normalMap;
    float textureSize = 0; // Metres that one copy covers, whatever the mesh says; 0: as the mesh says.
    float gloss = 0;       // 0 to 1, with the light mode BlinnPhong.
    float mirroring = 0;   // 0 to 1, of the sky.
    Color emission{0, 0, 0, 0};
    float cutoff = 0.5f; // Least opacity that is drawn, with the blend mode Cutout.
    bool hasFog = true;
};

template<class Map, class Value>
Value Find(const Map& map, std::string_view property, Value missing)
{
    // The maps compare with std::less<>, so a string_view is looked up without making a string of
    // it.
    const auto found = map.find(property);
    return found == map.end() ? missing : Value(found->second);
}

// Modes are kept as floats, so the number is cut to an integer and clamped to the known modes:
// with a count of 5, 7 becomes 4 and -1 becomes 0. A property never set reads as 0, the first
// mode.
template<class Mode>
Mode GetMode(const Material& material, const char* property, int count)
{
    return static_cast<Mode>(std::clamp(static_cast<int>(material.GetFloat(property)), 0, count - 1));
}

std::unique_ptr<Material> ReadMaterial(const std::string& path, const std::string& content)
{
    MaterialText text;
    if (!SceneReader::ReadAsset(path, content, text))
        return nullptr;
    // The name is what follows the last slash, "Wood" for "Materials/Wood". Without a slash, npos
    // + 1 wraps to 0 and the whole path is taken.
    auto material = Material::Make(path.substr(path.rfind('/') + 1), text.color);
    material->SetFloat("_LightMode", static_cast<float>(text.light));
    material->SetFloat("_ColorMode", static_cast<float>(text.colors));
    material->SetFloat("_BlendMode", static_cast<float>(text.blend));
    // Without mirroring the mode is Cubemap, which ApplyProperties leaves switched off as long as
    // "_Cube" has no texture.
    material->SetFloat("_ReflMode", static_cast<float>(text.mirroring > 0 ? Reflection::Skybox : Reflection::Cubemap));
    material->SetTexture("_MainTex", text.texture.Get());
    material->SetTexture("_BumpMap", text.normalMap.Get());
    material->SetFloat("_TextureSize", text.textureSize);
    material->SetFloat("_Gloss", text.gloss);
    material->SetFloat("_Mirroring", text.mirroring);
    material->SetColor("_Emission", text.emission);
    material->SetFloat("_Cutoff", text.cutoff);
    material->SetFloat("_FogDisabled", text.hasFog ? 0 : 1);
    // Make has applied the properties already, but with nothing more than the colour and the light
    // mode; the keywords must be worked out again from all that was set since.
    material->ApplyProperties();
    return material;
}

} // namespace

std::unique_ptr<Material> Material::Make(std::string name, const Color& color)
{
    auto material = std::make_unique<Material>();
    material->name = std::move(name);
    material->SetColor("_Color", color);
    // Has to be set, since a missing light mode would read as 0, which is Unlit.
    material->SetFloat("_LightMode", static_cast<float>(LightMode::Lambert));
    material->ApplyProperties();
    return material;
}

std::unique_ptr<Material> Material::Copy() const
{
    // The version is not taken over, so the copy counts from 1 again. The textures are shared, not
    // duplicated.
    auto copy = std::make_unique<Material>();
    copy->name = name;
    copy->shader = shader;
    copy->floats = floats;
    copy->colors = colors;
    copy->textures = textures;
    copy->textureOffsets = textureOffsets;
    copy->keywords = keywords;
    copy->tags = tags;
    copy->renderQueue = renderQueue;
    return copy;
}

float Material::GetFloat(std::string_view property) const
{
    return Find(floats, property, 0.0f);
}
Color Material::GetColor(std::string_view property) const
{
    return Find(colors, property, Color());
}
Texture* Material::GetTexture(std::string_view property) const
{
    return Find(textures, property, Ref<Texture>()).Get();
}
std::string Material::Tag(std::string_view tag) const
{
    return Find(tags, tag, std::string());
}

bool Material::Has(std::string_view property) const
{
    return floats.contains(property) || colors.contains(property) || textures.contains(property);
}

void Material::SetFloat(std::string_view property, float value)
{
    floats.insert_or_assign(std::string(property), value);
    version++;
}

void Material::SetColor(std::string_view property, const Color& value)
{
    colors.insert_or_assign(std::string(property), value);
    version++;
}

void Material::SetTexture(std::string_view property, Texture* value)
{
    // Null is stored as well, so Has finds the property from then on, even without a picture.
    textures.insert_or_assign(std::string(property), Ref<Texture>(value));
    version++;
}

Vector2 Material::TextureOffset(std::string_view property) const
{
    return Find(textureOffsets, property, Vector2());
}

void Material::SetTextureOffset(std::string_view property, Vector2 value)
{
    textureOffsets.insert_or_assign(std::string(property), value);
    version++;
}

void Material::SetKeyword(std::string_view keyword, bool enabled)
{
    // The set is searched first because erasing by a string_view directly is not available in
    // every standard library. The version grows even if the keyword was already as wanted.
    if (enabled)
        keywords.emplace(keyword);
    else if (const auto found = keywords.find(keyword); found != keywords.end())
        keywords.erase(found);
    version++;
}

void Material::SetTag(std::string_view tag, std::string value)
{
    tags.insert_or_assign(std::string(tag), std::move(value));
}

void Material::SetRenderQueue(int value)
{
    renderQueue = value;
    version++;
}

void Material::ApplyProperties()
{
    // Goes through a whole group of keywords and enables the one whose place equals the mode, so
    // the one chosen earlier is switched off: light mode 2 leaves only LIGHTING_LAMBERT. With isOn
    // false the whole group is off.
    const auto choose = [this](std::initializer_list<const char*> names, auto mode, bool isOn = true) {
        int number = 0;
        for (const char* keyword : names)
            SetKeyword(keyword, isOn && number++ == static_cast<int>(mode));
    };
    const auto colorMode = GetMode<ColorMode>(*this, "_ColorMode", 3);
    const auto reflection = GetMode<Reflection>(*this, "_ReflMode", 2);
    // A custom colour equal to the default one would change nothing, so it needs no keyword.
    // Vertex colours always count.
    const bool hasColor = colorMode != ColorMode::Custom || GetColor("_Color") != Color();
    const bool hasReflection = reflection == Reflection::Skybox || GetTexture("_Cube");
    choose({"LIGHTING_UNLIT", "LIGHTING_VERTEXLIT", "LIGHTING_LAMBERT", "LIGHTING_BLINNPHONG", "LIGHTING_ORENNAYAR"},
        GetMode<LightMode>(*this, "_LightMode", 5));
    choose({"USE_COLOR", "USE_VC", "USE_COLOR_AND_VC"}, colorMode, hasColor);
    choose({"USE_REFLECTIONS", "USE_SKYBOX"}, reflection, hasReflection);
    SetKeyword("USE_TEXTURE", GetTexture("_MainTex"));
    SetKeyword("USE_BUMPMAP", GetTexture("_BumpMap"));
    SetKeyword("DISABLE_FOG", GetFloat("_FogDisabled") >= 1);
    // One bit for each feature: 1 colour, 2 texture, 4 normal map, 8 reflection. A tinted surface
    // with a texture and no more gets 1 + 2 = 3.
    SetFloat("_FeatureMask",
        static_cast<float>(hasColor + 2 * (GetTexture("_MainTex") != nullptr) + 4 * (GetTexture("_BumpMap") != nullptr)
            + 8 * hasReflection));
    ApplyBlending();
}

void Material::ApplyBlending()
{
    struct Blending {
        const char* keyword;
        const char* renderType;
        float source; // 0: nothing, 1: all, 5: by opacity, 10: by what opacity leaves.
        float destination;
        float writesDepth;
        int queue;
    };
    // The rows stand in the order of BlendMode, which is their index. Fade (5, 10) weighs the
    // surface by its opacity and what lies behind by the rest; Transparent (1, 10) takes the
    // surface's colour as it is, expecting it to be multiplied by opacity already. Both leave
    // depth unwritten, so that they don't hide what is drawn after them.
    constexpr Blending blendings[] = {
        {"", "", 1, 0, 1, -1},
        {"_ALPHATEST_ON", "TransparentCutout", 1, 0, 1, 2450},
        {"_ALPHABLEND_ON", "Transparent", 5, 10, 0, 3000},
        {"_ALPHAPREMULTIPLY_ON", "Transparent", 1, 10, 0, 3000},
    };
    const Blending& blending = blendings[static_cast<int>(GetMode<BlendMode>(*this, "_BlendMode", 4))];
    // All rows are visited so that the keyword of an earlier mode goes away. Opaque has none, and
    // comparing addresses works because blending refers into this same table.
    for (const Blending& other : blendings) {
        if (*other.keyword)
            SetKeyword(other.keyword, &other == &blending);
    }
    SetTag("RenderType", blending.renderType);
    SetFloat("_SrcBlend", blending.source);
    SetFloat("_DstBlend", blending.destination);
    SetFloat("_ZWrite", blending.writesDepth);
    SetRenderQueue(blending.queue);
}

// Files are read into MaterialText and never straight into Material, which is why Material is
// registered without fields. A new field in a file must be added to MaterialText, listed here and
// passed on in ReadMaterial.
void DescribeMaterial(Types& types)
{
    types.AddEnumeration<LightMode>("MaterialLightMode",
        {{"Unlit", LightMode::Unlit}, {"VertexLit", LightMode::VertexLit}, {"Lambert", LightMode::Lambert},
            {"BlinnPhong", LightMode::BlinnPhong}, {"OrenNayar", LightMode::OrenNayar}});
    types.AddEnumeration<ColorMode>("MaterialColorMode",
        {{"Custom", ColorMode::Custom}, {"Vertex", ColorMode::Vertex},
            {"CustomAndVertex", ColorMode::CustomAndVertex}});
    types.AddEnumeration<BlendMode>("MaterialBlendMode",
        {{"Opaque", BlendMode::Opaque}, {"Cutout", BlendMode::Cutout}, {"Fade", BlendMode::Fade},
            {"Transparent", BlendMode::Transparent}});
    types.Add<MaterialText>("MaterialText")
        .Field("color", &MaterialText::color)
        .Field("light", &MaterialText::light)
        .Field("colors", &MaterialText::colors)
        .Field("blend", &MaterialText::blend)
        .Field("texture", &MaterialText::texture)
        .Field("normalMap", &MaterialText::normalMap)
        .Field("textureSize", &MaterialText::textureSize)
        .Field("gloss", &MaterialText::gloss)
        .Field("mirroring", &MaterialText::mirroring)
        .Field("emission", &MaterialText::emission)
        .Field("cutoff", &MaterialText::cutoff)
        .Field("hasFog", &MaterialText::hasFog);
    types.Add<Material>("Material");
    Resources::SetLoader<Material>({".json"}, ReadMaterial);
}

} // namespace Engine
