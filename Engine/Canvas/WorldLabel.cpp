/*
 * Turns a text into a mesh of quads for a MeshRenderer and rebuilds it only when something it was
 * made from has changed. OnWake sets up the mesh, the renderer and the shared material, then
 * builds once. From then on OnLateUpdate compares the current values with the drawn copies that
 * Build left behind. News of a renewed atlas runs the same comparison.
 */
#include "Engine/Canvas/WorldLabel.h"

#include "Engine/Canvas/CanvasRoom.h"
#include "Engine/Canvas/Text/GlyphAtlas.h"
#include "Engine/Objects/World.h"
#include "Engine/Render/Material.h"
#include "Engine/Render/Renderer.h"
#include "Engine/Types/Types.h"

#include <bit>

namespace Engine {

void DescribeWorldLabel(Types& types)
{
    types.Add<WorldLabel>("WorldLabel")
        .Base<Component>()
        .Field("text", &WorldLabel::text)
        .Field("font", &WorldLabel::font)
        .Field("fontSize", &WorldLabel::fontSize)
        .Field("fontStyle", &WorldLabel::fontStyle)
        .Field("lineSpacing", &WorldLabel::lineSpacing)
        .Field("isRich", &WorldLabel::isRich)
        .Field("alignment", &WorldLabel::alignment)
        .Field("outlineWidth", &WorldLabel::outlineWidth)
        .Field("outlineColor", &WorldLabel::outlineColor)
        .Field("color", &WorldLabel::color)
        .Field("unitSize", &WorldLabel::unitSize)
        .Field("width", &WorldLabel::width)
        .Field("height", &WorldLabel::height);
}

namespace {

// Glyphs in the world are drawn from pixels of this size, whatever the distance.
constexpr float PixelsPerEm = 48;

// One for all texts in the world.
struct TextMaterial {
    // Built before the constructor's body, which can therefore set its properties at once.
    std::unique_ptr<Material> material = Material::Make("Text", Color());

    TextMaterial()
    {
        material->SetTexture("_MainTex", &GlyphAtlas::Current().Picture());
        material->SetFloat("_LightMode", 0); // Unlit.
        material->SetFloat("_ColorMode", 1); // Of the vertices.
        material->SetFloat("_BlendMode", 2); // Fades with the opacity.
        material->ApplyProperties();
    }
};

} // namespace

void WorldLabel::OnWake()
{
    auto* renderer = Object().GetComponent<MeshRenderer>();
    if (!renderer)
        renderer = &Object().AddComponent<MeshRenderer>();
    mesh = std::make_unique<Mesh>();
    renderer->mesh = *mesh;
    renderer->materials = {*World::Current().Room<TextMaterial>().material};
    renderer->castsShadows = renderer->receivesShadows = false;
    // The atlas version differs by then, so the check in OnLateUpdate leads to a rebuild without
    // waiting for the next late update.
    Listen(CanvasRoom::Current().atlasRenewed, [this] {
        if (IsActiveAndEnabled())
            OnLateUpdate();
    });
    Build();
}

void WorldLabel::OnLateUpdate()
{
    // The first comparison covers only the TextLook part, so each field that the label itself adds
    // needs a drawn copy and a test here.
    if (drawn != *this || drawnText != text || drawnColor != color || drawnUnitSize != unitSize
        || drawnBox != Vector2{width, height} || drawnAtlas != GlyphAtlas::Current().Version())
        Build();
}

void WorldLabel::Build()
{
    // Set before the look is copied into drawn, so that the copy holds them too.
    shrinksToFit = keepsWordsWhole = width > 0 && height > 0;
    smallestFontSize = 1;
    drawn = *this;
    drawnText = text;
    drawnColor = color;
    drawnUnitSize = unitSize;
    drawnBox = {width, height};
    drawnAtlas = GlyphAtlas::Current().Version();

    const Vector2 share = ShareOf(alignment);
    const Vector2 size = block.SizeOf(text, *this, width > 0 ? width : TextLayout::Endless);
    // A side that is not given takes the text's own size. With a share of 0.5 and a room 200 wide,
    // the rectangle below starts at -100, which puts its middle at the object.
    const Vector2 room{width > 0 ? width : size.x, shrinksToFit ? height : size.y};
    Shape shape;
    // At font size 32 this asks for 48 / 32 = 1.5 pixels per unit.
    block.Draw(
        text, *this, color, {-room.x * share.x, -room.y * share.y, room.x, room.y}, PixelsPerEm / fontSize, shape);

    mesh->vertices.clear();
    mesh->uvs.clear();
    mesh->colors.clear();
    for (const OverlayVertex& vertex : shape.vertices) {
        mesh->vertices.push_back({vertex.position.x * unitSize, vertex.position.y * unitSize, 0});
        // The overlay counts v from the opposite end.
        mesh->uvs.push_back({vertex.uv.x, 1 - vertex.uv.y});
        mesh->colors.push_back(std::bit_cast<VertexColor>(vertex.color));
    }
    mesh->parts.assign(1, {});
    // Four vertices make one piece: eight of them give pieces at 0 and 4.
    for (std::uint32_t first = 0; first < mesh->vertices.size(); first += 4)
        AddPieceIndices(mesh->parts[0], first);
    mesh->Changed();
}

} // namespace Engine
