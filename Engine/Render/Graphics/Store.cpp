/*
 * Keeps copies of meshes and textures on the graphics card, found by the number of the asset and
 * renewed when its version differs from the stored one. Draw and Bind fetch what they need through
 * these caches, so a first use or a change costs an upload at that moment. Meshes are packed into
 * interleaved buffers with indices that count from the first vertex of each part. Textures are
 * sent whole or, where the size allows it, as a band of changed rows, with smaller copies computed
 * here. FreeUnused drops entries whose asset is gone. All of it needs the GL context to be
 * current, the destructor too.
 */
#include "Engine/Render/Graphics/Store.h"

#include "Engine/Render/Frame/DrawList.h"

#include <epoxy/gl.h>

#include <cstddef>
#include <cstring>

namespace Engine {
namespace {

struct Vertex {
    Vector3 position;
    Vector3 normal;
    Vector2 uv;
    VertexColor color;
};

// Kept in a buffer of its own, so that a mesh without tangents and bones does not pay for them.
struct VertexExtras {
    Vector4 tangent;
    std::uint8_t bones[4];
    float weights[4];
};

// Value is the whole vertex and gives the stride. The vertex array remembers the buffer bound at
// this moment, so Fill has to come first.
template<class Value>
void Point(GLuint place, GLint count, GLenum type, GLboolean isNormalized, std::size_t offset)
{
    glEnableVertexAttribArray(place);
    glVertexAttribPointer(place, count, type, isNormalized, sizeof(Value), reinterpret_cast<const void*>(offset));
}

// Makes the buffer on first use and later replaces its contents under the same name, whatever the
// new size. It stays bound, as Point needs.
template<class Value>
void Fill(GLenum kind, GLuint& buffer, const std::vector<Value>& values)
{
    if (!buffer)
        glGenBuffers(1, &buffer);
    glBindBuffer(kind, buffer);
    glBufferData(kind, static_cast<GLsizeiptr>(values.size() * sizeof(Value)), values.data(), GL_STATIC_DRAW);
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

// The result refers into the map: it outlives later insertions, but not FreeUnused.
const StoredMesh& GraphicsStore::Get(const Mesh& mesh)
{
    StoredMesh& stored = meshes[mesh.Number()];
    if (stored.version != mesh.Version())
        Upload(mesh, stored);
    return stored;
}

void GraphicsStore::Draw(const DrawBatch& batch, const DrawPoses& poses, int place)
{
    const StoredMesh& mesh = Get(*batch.mesh);
    glBindVertexArray(mesh.vertexArray);
    const std::size_t indexSize = mesh.hasLongIndices ? sizeof(std::uint32_t) : sizeof(std::uint16_t);
    const auto drawPart = [&](const StoredMesh::Part& part) {
        // Indices in a part run from 0 to lastVertex, and firstVertex is added to each by the
        // card. The start is given in bytes: index 300 is at 600 with short indices and at 1200
        // with long ones.
        glDrawRangeElementsBaseVertex(GL_TRIANGLES, 0, part.lastVertex, static_cast<GLsizei>(part.indexCount),
            mesh.hasLongIndices ? GL_UNSIGNED_INT : GL_UNSIGNED_SHORT,
            reinterpret_cast<const void*>(part.firstIndex * indexSize), static_cast<GLint>(part.firstVertex));
    };
    for (std::uint32_t i = 0; i < batch.poseCount; i++) {
        Program::Set(place, poses.places[batch.firstPose + i]);
        if (batch.part == DrawBatch::AllParts)
            std::ranges::for_each(mesh.parts, drawPart);
        else
            drawPart(mesh.parts[batch.part]);
    }
}

void GraphicsStore::Upload(const Mesh& mesh, StoredMesh& stored)
{
    stored.mesh = mesh;
    stored.version = mesh.Version();
    if (!stored.vertexArray)
        glGenVertexArrays(1, &stored.vertexArray);
    // Bound before the buffers, because the vertex array records the attributes and also the index
    // buffer.
    glBindVertexArray(stored.vertexArray);

    const std::size_t count = mesh.vertices.size();
    std::vector<Vertex> vertices(count);
    for (std::size_t i = 0; i < count; i++) {
        // A list whose length differs from that of the positions is ignored as a whole, and a
        // default stands in for it.
        vertices[i] = {mesh.vertices[i], mesh.normals.size() == count ? mesh.normals[i] : Vector3::Up(),
            mesh.uvs.size() == count ? mesh.uvs[i] : Vector2(),
            mesh.colors.size() == count ? mesh.colors[i] : VertexColor()};
    }
    Fill(GL_ARRAY_BUFFER, stored.vertices, vertices);
    Point<Vertex>(0, 3, GL_FLOAT, GL_FALSE, offsetof(Vertex, position));
    Point<Vertex>(1, 3, GL_FLOAT, GL_FALSE, offsetof(Vertex, normal));
    Point<Vertex>(2, 2, GL_FLOAT, GL_FALSE, offsetof(Vertex, uv));
    Point<Vertex>(3, 4, GL_UNSIGNED_BYTE, GL_TRUE, offsetof(Vertex, color));

    const bool hasBones = mesh.boneWeights.size() == count;
    const bool hasTangents = mesh.tangents.size() == count;
    // In a mesh without vertices the empty lists match the count of 0, so the count is tested as
    // well.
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
        // Bone numbers must reach the shader as integers; the other call would turn them into
        // floats.
        glVertexAttribIPointer(
            5, 4, GL_UNSIGNED_BYTE, sizeof(VertexExtras), reinterpret_cast<const void*>(offsetof(VertexExtras, bones)));
        Point<VertexExtras>(6, 4, GL_FLOAT, GL_FALSE, offsetof(VertexExtras, weights));
    }

    std::vector<std::uint32_t> indices;
    stored.parts.clear();
    for (const auto& part : mesh.parts) {
        StoredMesh::Part& added = stored.parts.emplace_back();
        added.firstIndex = static_cast<std::uint32_t>(indices.size());
        added.indexCount = static_cast<std::uint32_t>(part.size());
        // An index past the last vertex would read outside the buffer, so it becomes 0.
        for (const std::uint32_t index : part)
            indices.push_back(index < count ? index : 0);
        // An empty part keeps its entry, since batches choose parts by position. It has no lowest
        // index to look for.
        if (part.empty())
            continue;
        // Makes the indices count from the lowest vertex of the part. One that uses vertices 70000
        // to 70010 gets firstVertex 70000, lastVertex 10 and indices 0 to 10, which fit into 16
        // bits although the vertex numbers do not.
        const auto used = std::span(indices).subspan(added.firstIndex);
        const auto [lowest, highest] = std::ranges::minmax(used);
        added.firstVertex = lowest;
        added.lastVertex = highest - lowest;
        for (std::uint32_t& index : used)
            index -= lowest;
    }
    // One index buffer serves the whole mesh, so a single part that spans more than 65536 vertices
    // makes the indices of all parts long.
    stored.hasLongIndices =
        std::ranges::any_of(stored.parts, [](const auto& part) { return part.lastVertex > 0xFFFF; });
    if (stored.hasLongIndices)
        Fill(GL_ELEMENT_ARRAY_BUFFER, stored.indices, indices);
    else
        Fill(GL_ELEMENT_ARRAY_BUFFER, stored.indices, std::vector<std::uint16_t>(indices.begin(), indices.end()));
}

void GraphicsStore::Free(const StoredMesh& stored)
{
    // GL ignores the name 0, so a mesh without extras needs no special case.
    glDeleteVertexArrays(1, &stored.vertexArray);
    const GLuint buffers[] = {stored.vertices, stored.extras, stored.indices};
    glDeleteBuffers(3, buffers);
}

void GraphicsStore::Bind(TextureUnit unit, const Texture* texture)
{
    // The unit stays active and the texture bound on return; Upload and OverlayPainter change the
    // texture's parameters through that.
    glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(unit));
    if (!texture || texture->IsEmpty()) {
        if (!white) {
            glGenTextures(1, &white);
            glBindTexture(GL_TEXTURE_2D, white);
            constexpr std::uint8_t pixel[] = {255, 255, 255, 255};
            glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, 1, 1, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixel);
            // The default filter expects smaller copies, and without them the texture would count
            // as incomplete.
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
        // Has to follow Upload, which still reads the pixels.
        texture->ForgetPixels();
    }
}

namespace {

// Which two of so many rows make each of fewer ones, and the share of the second in 256ths.
struct Mixture {
    std::size_t first = 0;
    std::size_t second = 0;
    std::uint32_t share = 0;
};
// Takes the middle of each new row, (i + 0.5) * count / fewer - 0.5, in whole numbers. From 5 rows
// to 2 the places are 192 and 832: rows 0 and 1 with a share of 192, then rows 3 and 4 with a
// share of 64. A single row mixes with itself. The place cannot be negative while fewer is not
// above count.
std::vector<Mixture> MixturesOf(int count, int fewer)
{
    std::vector<Mixture> mixtures;
    for (std::int64_t i = 0; i < fewer; i++) {
        const std::int64_t place = (2 * i + 1) * count * 128 / fewer - 128; // In 256ths of a row.
        const auto first = static_cast<std::size_t>(place / 256);
        mixtures.push_back(
            {first, std::min(first + 1, static_cast<std::size_t>(count) - 1), static_cast<std::uint32_t>(place % 256)});
    }
    return mixtures;
}

// Half as wide and half as high. The graphics card could do it too, but a driver that draws by software first spends a
// tenth of a second on a program for that.
std::vector<std::uint8_t> Halved(
    const std::vector<std::uint8_t>& pixels, int width, int height, std::size_t bytesPerPixel)
{
    // A side of 1 stays 1, so long narrow pictures can still shrink along the other side.
    const auto columns = MixturesOf(width, std::max(width / 2, 1));
    const auto rows = MixturesOf(height, std::max(height / 2, 1));
    std::vector<std::uint8_t> half(columns.size() * rows.size() * bytesPerPixel);
    std::uint8_t* to = half.data();
    for (const Mixture& row : rows) {
        const std::uint8_t* upper = pixels.data() + row.first * static_cast<std::size_t>(width) * bytesPerPixel;
        const std::uint8_t* lower = pixels.data() + row.second * static_cast<std::size_t>(width) * bytesPerPixel;
        for (const Mixture& column : columns) {
            for (std::size_t part = 0; part < bytesPerPixel; part++) {
                const std::size_t left = column.first * bytesPerPixel + part;
                const std::size_t right = column.second * bytesPerPixel + part;
                // Mixes along the row first, then between the rows. Both steps scale by 256, hence
                // the division by 65536, with half of it added to round. Two pixels of 0 above two
                // of 255 in equal shares give 128. The largest sum is below 2^24 and fits easily.
                const std::uint32_t above = upper[left] * (256 - column.share) + upper[right] * column.share;
                const std::uint32_t below = lower[left] * (256 - column.share) + lower[right] * column.share;
                *to++ = static_cast<std::uint8_t>((above * (256 - row.share) + below * row.share + 32768) / 65536);
            }
        }
    }
    return half;
}

GLenum LayoutOf(const Texture& texture)
{
    return texture.BytesPerPixel() == 1 ? GL_RED : GL_RGBA;
}

} // namespace

// Works on the bound texture, whose storage must already have this size and format. Sides that are
// not multiples of 32, or a band as high as the texture, are left to the whole upload.
bool GraphicsStore::UploadChangedRows(const Texture& texture, std::uint32_t since)
{
    // A band of whole blocks makes its own part of so many smaller copies. Those below are given up.
    constexpr int Levels = 5;
    constexpr int Block = 1 << Levels;
    const auto [first, end] = texture.RowsChangedSince(since);
    const int width = texture.Width();
    // Widens the band to multiples of 32: changed rows 40 to 69, with end 70, give top 32 and
    // height 64. At level 5 that is row 1 and height 2, still whole rows, and no halving needs a
    // pixel from outside the band.
    const int top = first / Block * Block;
    const int height = (end + Block - 1) / Block * Block - top;
    if (width % Block != 0 || texture.Height() % Block != 0 || height == texture.Height())
        return false;
    const std::ptrdiff_t rowLength = std::ptrdiff_t{width} * texture.BytesPerPixel();
    const auto start = texture.Pixels().begin() + top * rowLength;
    std::vector<std::uint8_t> band(start, start + height * rowLength);
    for (int level = 0; level <= (texture.hasSmallerCopies ? Levels : 0); level++) {
        if (level > 0)
            band = Halved(band, width >> (level - 1), height >> (level - 1), texture.BytesPerPixel());
        glTexSubImage2D(GL_TEXTURE_2D, level, 0, top >> level, width >> level, height >> level, LayoutOf(texture),
            GL_UNSIGNED_BYTE, band.data());
    }
    // Levels past this one still show the old picture, so the card must not use them.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, Levels);
    return true;
}

void GraphicsStore::Upload(const Texture& texture, StoredTexture& stored)
{
    constexpr GLint AllLevels = 1000;
    stored.texture = texture;
    // Rows are packed without gaps, while GL by default expects them to start at multiples of 4
    // bytes. A one-byte picture 2 pixels wide would be read wrongly.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    // Stores the new version and hands over the old one, from which the changed rows are found.
    if (UploadChangedRows(texture, std::exchange(stored.version, texture.Version())))
        return;
    // Lifts the limit that an earlier band may have set, as the levels are made anew below.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, AllLevels);
    const GLenum layout = LayoutOf(texture);
    const GLint format = layout == GL_RED ? GL_R8 : GL_RGBA8;
    glTexImage2D(GL_TEXTURE_2D, 0, format, texture.Width(), texture.Height(), 0, layout, GL_UNSIGNED_BYTE,
        texture.Pixels().data());
    if (layout == GL_RED) {
        // One channel reads as white with the value as alpha.
        constexpr GLint White[] = {GL_ONE, GL_ONE, GL_ONE, GL_RED};
        glTexParameteriv(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_RGBA, White);
    }
    const bool isSmooth = texture.filter == TextureFilter::Smooth;
    const GLint minified = isSmooth ? GL_LINEAR_MIPMAP_LINEAR : GL_NEAREST_MIPMAP_NEAREST;
    const GLint magnified = isSmooth ? GL_LINEAR : GL_NEAREST;
    const GLint wrap = texture.wrap == TextureWrap::Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    // A filter that asks for smaller copies would make a texture without them incomplete.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, texture.hasSmallerCopies ? minified : magnified);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, magnified);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
    std::vector<std::uint8_t> smaller;
    int width = texture.Width();
    int height = texture.Height();
    // Each copy comes from the one before, down to a single pixel, as GL expects of a full set: 8
    // by 2 gives 4 by 1, 2 by 1 and 1 by 1.
    for (GLint level = 1; texture.hasSmallerCopies && std::max(width, height) > 1; level++) {
        smaller = Halved(level == 1 ? texture.Pixels() : smaller, width, height, texture.BytesPerPixel());
        width = std::max(width / 2, 1);
        height = std::max(height / 2, 1);
        glTexImage2D(GL_TEXTURE_2D, level, format, width, height, 0, layout, GL_UNSIGNED_BYTE, smaller.data());
    }
}

void GraphicsStore::FreeUnused()
{
    // The condition also frees: the right side of the comma operator is always true, and the left
    // runs just for entries whose asset is gone.
    std::erase_if(meshes, [](const auto& entry) { return !entry.second.mesh && (Free(entry.second), true); });
    std::erase_if(textures,
        [](const auto& entry) { return !entry.second.texture && (glDeleteTextures(1, &entry.second.id), true); });
}

} // namespace Engine
