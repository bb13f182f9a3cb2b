#include "Engine/Render/Graphics/Store.h"

#include <epoxy/gl.h>

#include <cstddef>
#include <cstring>

namespace Engine {
namespace {

struct Vertex {
    Vector3 position;
    Vector3 normal;
    Vector2 uv;
    std::uint8_t color[4];
};

struct VertexExtras {
    Vector4 tangent;
    std::uint8_t bones[4];
    float weights[4];
};

template<class Value>
void Point(GLuint place, GLint count, GLenum type, GLboolean isNormalized, std::size_t offset)
{
    glEnableVertexAttribArray(place);
    glVertexAttribPointer(place, count, type, isNormalized, sizeof(Value), reinterpret_cast<const void*>(offset));
}

template<class Value>
void Fill(GLenum kind, GLuint& buffer, const std::vector<Value>& values)
{
    if (!buffer)
        glGenBuffers(1, &buffer);
    glBindBuffer(kind, buffer);
    glBufferData(kind, static_cast<GLsizeiptr>(values.size() * sizeof(Value)), values.data(), GL_STATIC_DRAW);
}

std::uint8_t ToByte(float value)
{
    return static_cast<std::uint8_t>(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f);
}

} // namespace

GraphicsStore::~GraphicsStore()
{
    for (const auto& [number, stored] : meshes)
        Free(stored);
    for (const auto& [number, stored] : textures)
        glDeleteTextures(1, &stored.id);
    glDeleteTextures(1, &white);
}

const StoredMesh& GraphicsStore::Get(const Mesh& mesh)
{
    StoredMesh& stored = meshes[mesh.Number()];
    if (stored.version != mesh.Version())
        Upload(mesh, stored);
    return stored;
}

void GraphicsStore::Upload(const Mesh& mesh, StoredMesh& stored)
{
    stored.mesh = mesh;
    stored.version = mesh.Version();
    if (!stored.vertexArray)
        glGenVertexArrays(1, &stored.vertexArray);
    glBindVertexArray(stored.vertexArray);

    const std::size_t count = mesh.vertices.size();
    std::vector<Vertex> vertices(count);
    for (std::size_t i = 0; i < count; i++) {
        const Color color = mesh.colors.size() == count ? mesh.colors[i] : Color();
        vertices[i] = {mesh.vertices[i], mesh.normals.size() == count ? mesh.normals[i] : Vector3::Up(),
            mesh.uvs.size() == count ? mesh.uvs[i] : Vector2(),
            {ToByte(color.r), ToByte(color.g), ToByte(color.b), ToByte(color.a)}};
    }
    Fill(GL_ARRAY_BUFFER, stored.vertices, vertices);
    Point<Vertex>(0, 3, GL_FLOAT, GL_FALSE, offsetof(Vertex, position));
    Point<Vertex>(1, 3, GL_FLOAT, GL_FALSE, offsetof(Vertex, normal));
    Point<Vertex>(2, 2, GL_FLOAT, GL_FALSE, offsetof(Vertex, uv));
    Point<Vertex>(3, 4, GL_UNSIGNED_BYTE, GL_TRUE, offsetof(Vertex, color));

    const bool hasBones = mesh.boneWeights.size() == count;
    const bool hasTangents = mesh.tangents.size() == count;
    if (count > 0 && (hasBones || hasTangents)) {
        std::vector<VertexExtras> extras(count);
        for (std::size_t i = 0; i < count; i++) {
            if (hasTangents)
                extras[i].tangent = mesh.tangents[i];
            if (hasBones) {
                std::ranges::copy(mesh.boneWeights[i].bones, extras[i].bones);
                std::ranges::copy(mesh.boneWeights[i].weights, extras[i].weights);
            }
        }
        Fill(GL_ARRAY_BUFFER, stored.extras, extras);
        Point<VertexExtras>(4, 4, GL_FLOAT, GL_FALSE, offsetof(VertexExtras, tangent));
        glEnableVertexAttribArray(5);
        glVertexAttribIPointer(
            5, 4, GL_UNSIGNED_BYTE, sizeof(VertexExtras), reinterpret_cast<const void*>(offsetof(VertexExtras, bones)));
        Point<VertexExtras>(6, 4, GL_FLOAT, GL_FALSE, offsetof(VertexExtras, weights));
    }

    std::vector<std::uint32_t> indices;
    stored.partStarts = {0};
    for (const auto& part : mesh.parts) {
        for (const std::uint32_t index : part)
            indices.push_back(index < count ? index : 0);
        stored.partStarts.push_back(static_cast<std::uint32_t>(indices.size()));
    }
    Fill(GL_ELEMENT_ARRAY_BUFFER, stored.indices, indices);
}

void GraphicsStore::Free(const StoredMesh& stored)
{
    glDeleteVertexArrays(1, &stored.vertexArray);
    const GLuint buffers[] = {stored.vertices, stored.extras, stored.indices};
    glDeleteBuffers(3, buffers);
}

void GraphicsStore::Bind(TextureUnit unit, const Texture* texture)
{
    glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(unit));
    if (!texture || texture->IsEmpty()) {
        if (!white) {
            glGenTextures(1, &white);
            glBindTexture(GL_TEXTURE_2D, white);
            constexpr std::uint8_t pixel[] = {255, 255, 255, 255};
            glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, 1, 1, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixel);
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
        }
        glBindTexture(GL_TEXTURE_2D, white);
        return;
    }
    StoredTexture& stored = textures[texture->Number()];
    if (!stored.id)
        glGenTextures(1, &stored.id);
    glBindTexture(GL_TEXTURE_2D, stored.id);
    if (stored.version != texture->Version()) {
        Upload(*texture, stored);
        texture->ForgetPixels();
    }
}

namespace {

// Half as wide and half as high, each pixel the mean of four.
std::vector<std::uint8_t> Halved(const std::vector<std::uint8_t>& pixels, int width)
{
    const auto row = static_cast<std::size_t>(width) * 4;
    std::vector<std::uint8_t> half(pixels.size() / 4);
    std::uint8_t* to = half.data();
    for (const std::uint8_t* top = pixels.data(); top != pixels.data() + pixels.size(); top += 2 * row) {
        for (const std::uint8_t* from = top; from != top + row; from += 8) {
            for (std::size_t part = 0; part < 4; part++)
                *to++ = static_cast<std::uint8_t>(
                    (from[part] + from[part + 4] + from[row + part] + from[row + part + 4] + 2) / 4);
        }
    }
    return half;
}

} // namespace

bool GraphicsStore::UploadChangedRows(const Texture& texture, std::uint32_t since)
{
    // A band of whole blocks makes its own part of so many smaller copies. Those below are given up.
    constexpr int Levels = 5;
    constexpr int Block = 1 << Levels;
    const auto [first, end] = texture.RowsChangedSince(since);
    const int width = texture.Width();
    const int top = first / Block * Block;
    const int height = (end + Block - 1) / Block * Block - top;
    if (width % Block != 0 || texture.Height() % Block != 0 || height == texture.Height())
        return false;
    const auto start = texture.Pixels().begin() + std::ptrdiff_t{top} * width * 4;
    std::vector<std::uint8_t> band(start, start + std::ptrdiff_t{height} * width * 4);
    for (int level = 0; level <= (texture.hasSmallerCopies ? Levels : 0); level++) {
        if (level > 0)
            band = Halved(band, width >> (level - 1));
        glTexSubImage2D(GL_TEXTURE_2D, level, 0, top >> level, width >> level, height >> level, GL_RGBA,
            GL_UNSIGNED_BYTE, band.data());
    }
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, Levels);
    return true;
}

void GraphicsStore::Upload(const Texture& texture, StoredTexture& stored)
{
    constexpr GLint AllLevels = 1000;
    stored.texture = texture;
    if (UploadChangedRows(texture, std::exchange(stored.version, texture.Version())))
        return;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, AllLevels);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, texture.Width(), texture.Height(), 0, GL_RGBA, GL_UNSIGNED_BYTE,
        texture.Pixels().data());
    const bool isSmooth = texture.filter == TextureFilter::Smooth;
    const GLint smaller = isSmooth ? GL_LINEAR_MIPMAP_LINEAR : GL_NEAREST_MIPMAP_NEAREST;
    const GLint same = isSmooth ? GL_LINEAR : GL_NEAREST;
    const GLint wrap = texture.wrap == TextureWrap::Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, texture.hasSmallerCopies ? smaller : same);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, same);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
    if (texture.hasSmallerCopies)
        glGenerateMipmap(GL_TEXTURE_2D);
}

void GraphicsStore::FreeUnused()
{
    std::erase_if(meshes, [](const auto& entry) { return !entry.second.mesh && (Free(entry.second), true); });
    std::erase_if(textures,
        [](const auto& entry) { return !entry.second.texture && (glDeleteTextures(1, &entry.second.id), true); });
}

} // namespace Engine
