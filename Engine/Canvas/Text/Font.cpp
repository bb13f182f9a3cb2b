/*
 * Reads font files and answers for their measures, characters and glyph pictures. FreeType finds
 * the glyphs and draws them, HarfBuzz gives the advances, and both work on the same bytes, which
 * Face keeps. Measures are stored for an em of 1 and multiplied by the size asked for. Characters
 * that a font lacks are looked up in the spare fonts of the world.
 */
#include "Engine/Canvas/Text/Font.h"

#include "Engine/Base/PlainLog.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"

#include <ft2build.h>
#include <hb.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include <cmath>
#include <utility>

namespace Engine {

void DescribeFont(Types& types)
{
    types.AddEnumeration<FontStyle>("FontStyle",
        {{"Normal", FontStyle::Normal}, {"Bold", FontStyle::Bold}, {"Italic", FontStyle::Italic},
            {"BoldItalic", FontStyle::BoldItalic}});
    types.Add<Font>("Font");
    Resources::SetLoader<Font>({".ttf", ".otf"}, [](const std::string& path, const std::string& content) {
        auto font = Font::Read(content);
        if (!font)
            PlainLog::Error("\"" + path + "\" is not a font.");
        return font;
    });
}

namespace {

constexpr const char* DefaultFont = "Fonts/Nunito";
constexpr float ShapingUnits = 1000;

struct Library {
    Library() { FT_Init_FreeType(&library); }
    ~Library() { FT_Done_FreeType(library); }
    FT_Library library = nullptr;
};

FT_Library SharedLibrary()
{
    static Library shared;
    return shared.library;
}

FT_F26Dot6 ToFixed(float value)
{
    // FreeType counts in 64ths: 1.5 becomes 96.
    return static_cast<FT_F26Dot6>(std::lround(value * 64));
}

// Those that stand in where a text's own font lacks a character.
struct SpareFonts {
    std::vector<std::string> paths;
    // Runs beside paths and grows only as far as a search has come, so fonts load when first
    // needed. A failed load stays as null and is not tried again.
    std::vector<const Font*> loaded;

    SpareFonts()
    {
        for (const char* extension : {".ttf", ".otf"}) {
            for (std::string& path : Resources::List("Fonts", extension))
                paths.push_back(std::move(path));
        }
    }
    const Font* Find(char32_t character)
    {
        for (std::size_t i = 0; i < paths.size(); i++) {
            if (i == loaded.size())
                loaded.push_back(Resources::Load<Font>(paths[i]));
            if (loaded[i] && loaded[i]->Has(character))
                return loaded[i];
        }
        return nullptr;
    }
};

} // namespace

struct Font::Face {
    std::string file;
    FT_Face freetype = nullptr;
    hb_font_t* shaping = nullptr;

    ~Face()
    {
        // The members go after this body, so the bytes in file outlast both users of them.
        hb_font_destroy(shaping);
        FT_Done_Face(freetype);
    }
};

std::unique_ptr<Font> Font::Read(std::string file)
{
    auto face = std::make_unique<Face>();
    // Moved in before its address is taken: neither library copies the bytes, and moving a short
    // string would change their address. From here on only the pointer to Face moves.
    face->file = std::move(file);
    const auto* data = reinterpret_cast<const FT_Byte*>(face->file.data());
    // Fonts made of bitmaps alone are refused, as Draw needs outlines.
    if (FT_New_Memory_Face(SharedLibrary(), data, static_cast<FT_Long>(face->file.size()), 0, &face->freetype) != 0
        || !FT_IS_SCALABLE(face->freetype))
        return nullptr;
    hb_blob_t* blob = hb_blob_create(
        face->file.data(), static_cast<unsigned>(face->file.size()), HB_MEMORY_MODE_READONLY, nullptr, nullptr);
    hb_face_t* shapingFace = hb_face_create(blob, 0);
    face->shaping = hb_font_create(shapingFace);
    hb_font_set_scale(face->shaping, static_cast<int>(ShapingUnits), static_cast<int>(ShapingUnits));
    // Gives up only the references held here; the font keeps the face, and the face keeps the
    // blob.
    hb_face_destroy(shapingFace);
    hb_blob_destroy(blob);
    return std::unique_ptr<Font>(new Font(std::move(face)));
}

Font::Font(std::unique_ptr<Face> face)
    : face(std::move(face))
{
    // Through this, since the parameter of the same name has been moved from and is empty.
    const FT_Face freetype = this->face->freetype;
    const auto unit = static_cast<float>(freetype->units_per_EM);
    name = freetype->family_name ? freetype->family_name : "";
    // An ascender of 1900 at 2000 units to the em gives 0.95, thus 19 at size 20.
    ascent = freetype->ascender / unit;
    lineHeight = freetype->height / unit;
}

Font::~Font() = default;

Font* Font::Default()
{
    return Resources::Load<Font>(DefaultFont);
}

const Font& Font::For(char32_t character) const
{
    if (Has(character))
        return *this;
    const Font* spare = World::Current().Room<SpareFonts>().Find(character);
    // When no font has the character, this one stands in, so the caller always gets a font.
    return spare ? *spare : *this;
}

bool Font::Has(char32_t character) const
{
    // Index 0 is the glyph for missing characters.
    return FT_Get_Char_Index(face->freetype, character) != 0;
}

float Font::Advance(char32_t character, float size, FontStyle style) const
{
    const FT_UInt glyph = FT_Get_Char_Index(face->freetype, character);
    if (glyph == 0)
        return 0;
    // An advance of 550 units at size 20 is 11; bold adds 20 * 0.04 and makes it 11.8.
    const float advance = static_cast<float>(hb_font_get_glyph_h_advance(face->shaping, glyph)) / ShapingUnits * size;
    return IsBold(style) ? advance + BoldAdvance(size) : advance;
}

hb_font_t* Font::ShapingFont() const
{
    return face->shaping;
}

GlyphPixels Font::Draw(std::uint32_t glyph, float pixelsPerEm, bool isBold, float outline) const
{
    const FT_Face freetype = face->freetype;
    FT_Glyph shape = nullptr;
    // At 72 dots per inch a point is a pixel, and a width of 0 means the same as the height.
    // Hinting and embedded bitmaps are left out, so that what is loaded is the plain outline the
    // next steps change. The size stays set in the shared face, hence it is set anew on each call.
    if (FT_Set_Char_Size(freetype, 0, std::max<FT_F26Dot6>(ToFixed(pixelsPerEm), 1), 72, 72) != 0
        || FT_Load_Glyph(freetype, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0)
        return {};
    // As strong as what bold adds to the advance, so the thicker glyph keeps its distance to the
    // next.
    if (isBold)
        FT_Outline_Embolden(&freetype->glyph->outline, ToFixed(BoldAdvance(pixelsPerEm)));
    if (FT_Get_Glyph(freetype->glyph, &shape) != 0)
        return {};
    if (outline > 0) {
        FT_Stroker stroker = nullptr;
        FT_Stroker_New(SharedLibrary(), &stroker);
        FT_Stroker_Set(stroker, ToFixed(outline), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        // Replaces the glyph by its outer border, which is filled when drawn: an outline of 2
        // makes it about 4 pixels wider and higher.
        FT_Glyph_StrokeBorder(&shape, stroker, false, true);
        FT_Stroker_Done(stroker);
    }

    GlyphPixels pixels;
    // On success the bitmap takes the place of the outline in shape, on failure the outline stays;
    // the release below fits both.
    if (FT_Glyph_To_Bitmap(&shape, FT_RENDER_MODE_NORMAL, nullptr, true) == 0) {
        const auto* image = reinterpret_cast<FT_BitmapGlyph>(shape);
        const FT_Bitmap& bitmap = image->bitmap;
        pixels.left = image->left;
        pixels.width = static_cast<int>(bitmap.width);
        pixels.height = static_cast<int>(bitmap.rows);
        // A top of 10 with 13 rows gives -3: the glyph hangs 3 pixels below the base line.
        pixels.bottom = image->top - pixels.height;
        for (int row = 0; row < pixels.height; row++) {
            // Copied row by row, since pitch may be more than the width.
            const unsigned char* start = bitmap.buffer + row * bitmap.pitch;
            pixels.coverage.insert(pixels.coverage.end(), start, start + pixels.width);
        }
    }
    FT_Done_Glyph(shape);
    return pixels;
}

} // namespace Engine
