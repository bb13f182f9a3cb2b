#pragma once

#include "Engine/Base/Ref.h"
#include "Engine/Base/Vectors.h"
#include "Engine/Objects/Resources.h"

#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>

namespace Engine {

class Texture;

// How a surface looks: a shader by name and its properties ("_Color", "_MainTex"), keywords, tags and render queue.
// Materials are shared by all renderers that name them; use Copy for one that differs.
class Material final : public Asset {
public:
    // The one surface shader.
    static constexpr const char* Universal = "CustomMobile/Universal";

    // Lit, opaque, without texture.
    static std::unique_ptr<Material> Make(std::string name, const Color& color);
    std::unique_ptr<Material> Copy() const;

    const std::string& Name() const { return name; }
    void SetName(std::string value) { name = std::move(value); }
    // The renderer draws every shader like Universal.
    const std::string& Shader() const { return shader; }

    // 0, white or none when the property was never set.
    float GetFloat(std::string_view property) const;
    Color GetColor(std::string_view property) const;
    Texture* GetTexture(std::string_view property) const;
    bool Has(std::string_view property) const;
    void SetFloat(std::string_view property, float value);
    void SetColor(std::string_view property, const Color& value);
    void SetTexture(std::string_view property, Texture* value);
    // Slides the picture over the surface, in copies of it. The shader heeds that of "_MainTex".
    Vector2 TextureOffset(std::string_view property) const;
    void SetTextureOffset(std::string_view property, Vector2 value);

    bool IsKeywordEnabled(std::string_view keyword) const { return keywords.contains(keyword); }
    void SetKeyword(std::string_view keyword, bool enabled);
    std::string Tag(std::string_view tag) const;
    void SetTag(std::string_view tag, std::string value);
    // -1 is the shader's own: 2000 for solid surfaces, 2450 for cut-out ones; from 3000 on sorted and blended.
    int RenderQueue() const { return renderQueue; }
    void SetRenderQueue(int value);

    // Sets the keywords, "_FeatureMask" and what blending needs from the other properties.
    void ApplyProperties();
    // Only the latter, from "_BlendMode".
    void ApplyBlending();

    // Grows with every change.
    std::uint32_t Version() const { return version; }

private:
    std::string name;
    std::string shader = Universal;
    std::map<std::string, float, std::less<>> floats;
    std::map<std::string, Color, std::less<>> colors;
    std::map<std::string, Ref<Texture>, std::less<>> textures;
    std::map<std::string, Vector2, std::less<>> textureOffsets;
    std::set<std::string, std::less<>> keywords;
    std::map<std::string, std::string, std::less<>> tags;
    int renderQueue = -1;
    std::uint32_t version = 1;
};

} // namespace Engine
