/*
 * Gives effects one way to colour, fade and switch whatever draws an object. Of picks the
 * implementation by the component it finds, and callers then work through the common interface.
 * Canvas groups and graphics are changed directly, while a renderer gets material copies of its
 * own for as long as its render info lives. The component is held by a Ref and tested before use,
 * so calls after its end change nothing on it.
 */
#include "UI/Effects/Effectors/RenderInfo.h"

#include "Core/Logging/Log.h"
#include "Engine/Canvas/CanvasGroup.h"
#include "Engine/Canvas/Graphic.h"
#include "Engine/Render/Renderer.h"

using Engine::Ref;

namespace Halvern::Effects {
namespace {

class CanvasGroupRenderInfo final : public RenderInfo {
public:
    explicit CanvasGroupRenderInfo(Engine::CanvasGroup& group)
        : group(group)
    {
    }

    // A group has an opacity but no colour of its own, so this is the default colour, and SetColor
    // only logs.
    Engine::Color Color() const override { return {}; }
    void SetColor(const Engine::Color& color) override
    {
        Log::ErrorFormat("Can't set color ({0}, {1}, {2}, {3}) for Canvas Group", color.r, color.g, color.b, color.a);
    }
    float Alpha() const override { return group ? group->opacity : 1; }
    void SetAlpha(float alpha) override
    {
        if (group)
            group->opacity = alpha;
    }
    void SetEnabled(bool isEnabled) override
    {
        Log::WarningFormat("Could not {0} renderer of CanvasGroup", isEnabled ? "enable" : "disable");
    }

private:
    Ref<Engine::CanvasGroup> group;
};

class GraphicRenderInfo final : public RenderInfo {
public:
    explicit GraphicRenderInfo(Engine::Graphic& graphic)
        : graphic(graphic)
    {
    }

    Engine::Color Color() const override { return graphic ? graphic->color : Engine::Color(); }
    void SetColor(const Engine::Color& color) override
    {
        if (graphic)
            graphic->color = color;
    }
    void SetEnabled(bool isEnabled) override
    {
        if (graphic)
            graphic->SetEnabled(isEnabled);
    }

private:
    Ref<Engine::Graphic> graphic;
};

class RendererRenderInfo final : public RenderInfo {
public:
    explicit RendererRenderInfo(Engine::Renderer& renderer)
        : renderer(renderer)
        , sharedMaterials(renderer.materials)
    {
        // The renderer's slots are pointed at blended copies, so that a fade doesn't show on other
        // objects with the same materials. Empty slots stay empty and get no copy: slots A, none,
        // B give two own materials, so the indices of the two lists can differ.
        for (Ref<Engine::Material>& material : renderer.materials) {
            if (material)
                material = ownMaterials.emplace_back(BlendedCopyOf(*material)).get();
        }
    }
    ~RendererRenderInfo() override
    {
        // The shared materials go back in before the copies are freed, which happens after this
        // body, when the members are destroyed. Otherwise the renderer would be left with
        // materials that are gone.
        if (renderer)
            renderer->materials = sharedMaterials;
    }

    Engine::Color Color() const override
    {
        // The first copy speaks for all of them, though their colours may differ.
        return ownMaterials.empty() ? Engine::Color() : ownMaterials.front()->GetColor(ColorProperty);
    }
    void SetColor(const Engine::Color& color) override
    {
        for (const auto& material : ownMaterials)
            Paint(*material, color);
    }
    void SetAlpha(float alpha) override
    {
        // Each material keeps its own red, green and blue: a red and a blue one at alpha 0.5 stay
        // red and blue.
        for (const auto& material : ownMaterials)
            Paint(*material, material->GetColor(ColorProperty).WithAlpha(alpha));
    }
    void SetEnabled(bool isEnabled) override
    {
        if (renderer)
            renderer->SetEnabled(isEnabled);
    }

private:
    static constexpr const char* ColorProperty = "_Color";

    static std::unique_ptr<Engine::Material> BlendedCopyOf(const Engine::Material& material)
    {
        constexpr float fade = 2;
        constexpr float vertexColors = 1;
        constexpr float colorAndVertexColors = 2;
        auto copy = material.Copy();
        copy->SetFloat("_BlendMode", fade);
        // Painting works through the colour property, so a material on vertex colours alone is
        // switched to the mode that takes both. Its colour then starts from the default, not from
        // whatever value was stored there.
        if (copy->GetFloat("_ColorMode") == vertexColors) {
            copy->SetFloat("_ColorMode", colorAndVertexColors);
            copy->SetColor(ColorProperty, {});
        }
        copy->ApplyProperties();
        return copy;
    }
    static void Paint(Engine::Material& material, const Engine::Color& color)
    {
        material.SetColor(ColorProperty, color);
        // Applied after each change of colour, as in BlendedCopyOf after the modes are set.
        material.ApplyProperties();
    }

    Ref<Engine::Renderer> renderer;
    std::vector<Ref<Engine::Material>> sharedMaterials;
    std::vector<std::unique_ptr<Engine::Material>> ownMaterials;
};

} // namespace

std::unique_ptr<RenderInfo> RenderInfo::Of(const Engine::SceneObject& object)
{
    // The order decides when an object has several of these: a canvas group wins over a graphic,
    // and a graphic over a renderer.
    if (auto* group = object.GetComponent<Engine::CanvasGroup>())
        return std::make_unique<CanvasGroupRenderInfo>(*group);
    if (auto* graphic = object.GetComponent<Engine::Graphic>())
        return std::make_unique<GraphicRenderInfo>(*graphic);
    if (auto* renderer = object.GetComponent<Engine::Renderer>())
        return std::make_unique<RendererRenderInfo>(*renderer);
    return nullptr;
}

} // namespace Halvern::Effects
