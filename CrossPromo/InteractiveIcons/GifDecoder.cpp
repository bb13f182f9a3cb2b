/*
 * Turns the bytes of a GIF into whole pictures, one for each call of NextImage. The first call
 * reads the header; later ones go on from the shared read position, taking in extensions until an
 * image block comes. Each image is drawn over a copy of the canvas, and its disposal then settles
 * what the canvas holds for the next one, so pictures can only be had in order. Bytes are read
 * through ReadByte, whose bounds check turns a file that is cut off into an exception.
 */
#include "CrossPromo/InteractiveIcons/GifDecoder.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

namespace Halvern::CrossPromo {
namespace {

constexpr int MostCodes = 4096;
constexpr int WidestCode = 12; // Bits.

// Interlaced rows come in four passes; gives where this one belongs.
int NaturalRow(int row, int height)
{
    struct Pass {
        int first, step;
    };
    // With 10 rows the passes hold 2, 1, 2 and 5 of them. Stored row 3 lies past the first two
    // passes, so it is the first of the third and belongs at row 2.
    for (const Pass pass : {Pass{0, 8}, Pass{4, 8}, Pass{2, 4}, Pass{1, 2}}) {
        const int count = std::max(0, (height - pass.first + pass.step - 1) / pass.step);
        if (row < count)
            return pass.first + row * pass.step;
        row -= count;
    }
    return height;
}

} // namespace

std::uint8_t GifDecoder::ReadByte()
{
    if (pointer >= input.size())
        throw std::runtime_error("Invalid data");
    return static_cast<std::uint8_t>(input[pointer++]);
}

int GifDecoder::ReadUInt16()
{
    // Read in a statement of its own, since the operands of | have no fixed order. The bytes 0x40
    // 0x01 give 64 + 256 = 320.
    const int low = ReadByte();
    return low | ReadByte() << 8;
}

const GifImage* GifDecoder::NextImage()
{
    if (pointer == 0)
        ReadHeader();
    while (true) {
        switch (ReadByte()) {
        case 0x21: // An extension.
            if (ReadByte() == 0xF9)
                ReadControlBlock();
            else
                SkipBlocks();
            break;
        case 0x2C:
            if (ReadImageBlock())
                return &gifImage;
            break;
        case 0x3B:
            return nullptr;
        default:
            throw std::runtime_error("Unexpected block type");
        }
    }
}

void GifDecoder::ReadHeader()
{
    // The fixed part takes 13 bytes: 6 of signature, 4 of size, 1 of flags and 2 passed over.
    if (input.size() <= 12)
        throw std::runtime_error("Invalid data");
    if (!input.starts_with("GIF87a") && !input.starts_with("GIF89a"))
        throw std::runtime_error("Unsupported GIF version");
    pointer = 6;
    gifImage.width = ReadUInt16();
    gifImage.height = ReadUInt16();
    if (std::max(gifImage.width, gifImage.height) > LargestSide)
        throw std::runtime_error("Invalid data: the picture is too large");
    canvas.resize(static_cast<std::size_t>(gifImage.width) * gifImage.height);
    const int flags = ReadByte();
    pointer += 2; // The background color and the pixels' shape.
    if (flags & 0x80)
        ReadColorTable(globalColorTable, flags);
}

void GifDecoder::ReadColorTable(ColorTable& table, int flags)
{
    // The low three bits give 2 to 256 colors, so the table's 256 places are always enough.
    for (int i = 0; i < 2 << (flags & 7); i++) {
        for (int channel = 0; channel < 3; channel++)
            table[i][channel] = ReadByte();
        table[i][3] = 255;
    }
}

void GifDecoder::ReadControlBlock()
{
    ReadByte(); // Its size.
    const int flags = ReadByte();
    gifImage.delayInMilliseconds = ReadUInt16() * 10;
    const int index = ReadByte();
    // Flags of 0x09 make the index transparent and the disposal 2.
    transparentIndex = flags & 1 ? index : -1;
    ReadByte();
    disposal = flags >> 2 & 3;
}

void GifDecoder::SkipBlocks()
{
    // This may move the position past the end; the next ReadByte then throws.
    while (const int size = ReadByte())
        pointer += size;
}

bool GifDecoder::ReadImageBlock()
{
    Area area{};
    area.left = ReadUInt16();
    area.top = ReadUInt16();
    area.width = ReadUInt16();
    area.height = ReadUInt16();
    const int flags = ReadByte();
    if (area.width == 0 || area.height == 0)
        return false;
    if (std::max(area.width, area.height) > LargestSide)
        throw std::runtime_error("Invalid data: the picture is too large");
    area.isInterlaced = flags & 0x40;
    ColorTable localColorTable{};
    if (flags & 0x80)
        ReadColorTable(localColorTable, flags);
    gifImage.rawImage = canvas;
    DecompressLzw(area, flags & 0x80 ? localColorTable : globalColorTable);
    Dispose(area);
    return true;
}

void GifDecoder::Dispose(const Area& area)
{
    // Taken and reset at once, so that it holds for one picture only. With 3 the canvas stays as
    // it was before this picture; with 2 it takes the picture, and then the area is emptied.
    const int method = std::exchange(disposal, 0);
    if (method == 3) // Nothing of it stays.
        return;
    canvas = gifImage.rawImage;
    if (method != 2)
        return;
    for (int y = area.top; y < std::min(area.top + area.height, gifImage.height); y++) {
        for (int x = area.left; x < std::min(area.left + area.width, gifImage.width); x++)
            canvas[static_cast<std::size_t>(y) * gifImage.width + x] = {};
    }
}

void GifDecoder::DecompressLzw(const Area& area, const ColorTable& colors)
{
    // One bit more than the stored size makes room for the clear and end codes. The cap of 11
    // keeps both within the 4096 entries.
    const int smallestWidth = std::min<int>(ReadByte(), 11) + 1;
    const int clearCode = 1 << (smallestWidth - 1);
    const int endCode = clearCode + 1;
    // Each code stands for the text of its prefix and one more symbol.
    std::array<std::int16_t, MostCodes> prefix{};
    std::array<std::int16_t, MostCodes> symbol{};
    for (int code = 0; code <= endCode; code++) {
        prefix[code] = -1;
        symbol[code] = static_cast<std::int16_t>(code);
    }

    int column = 0;
    int row = 0;
    const auto draw = [&](int index) {
        const int x = area.left + column;
        const int y = area.top + (area.isInterlaced ? NaturalRow(row, area.height) : row);
        // Transparent pixels, those outside the picture and indexes beyond the table are passed
        // over, yet the column still moves on, so that the rest stays in place.
        if (index != transparentIndex && index < std::ssize(colors) && x < gifImage.width && y < gifImage.height)
            gifImage.rawImage[static_cast<std::size_t>(y) * gifImage.width + x] = colors[index];
        if (++column == area.width) {
            column = 0;
            row++;
        }
    };

    unsigned bits = 0;
    int bitCount = 0;
    int blockLeft = 0;
    int width = smallestWidth;
    int known = endCode + 1;
    int previous = -1;
    std::vector<int> text;
    while (row < area.height) {
        while (bitCount < width) {
            if (blockLeft == 0 && (blockLeft = ReadByte()) == 0)
                return; // The data ended early.
            bits |= static_cast<unsigned>(ReadByte()) << bitCount;
            bitCount += 8;
            blockLeft--;
        }
        const int code = static_cast<int>(bits & ((1u << width) - 1));
        bits >>= width;
        bitCount -= width;
        if (code == clearCode) {
            width = smallestWidth;
            known = endCode + 1;
            previous = -1;
            continue;
        }
        if (code == endCode)
            break;
        if (code >= known && previous < 0)
            continue;

        // One that is not known yet stands for the last text and its own first symbol.
        text.clear();
        // Prefixes lead from the last symbol back to the first, so the text is gathered backwards
        // and drawn from its end. Its first symbol is therefore at the back.
        for (int part = code < known ? code : previous; part >= 0; part = prefix[part])
            text.push_back(symbol[part]);
        const int first = text.back();
        if (code >= known)
            text.insert(text.begin(), first);
        for (auto next = text.rbegin(); next != text.rend() && row < area.height; ++next)
            draw(*next);
        // The new entry is the previous text plus the first symbol of this one. A full table stays
        // as it is until a clear code.
        if (previous >= 0 && known < MostCodes) {
            prefix[known] = static_cast<std::int16_t>(previous);
            symbol[known++] = static_cast<std::int16_t>(first);
        }
        // A code beyond the next one makes no sense; what follows goes on from what was drawn.
        previous = std::min(code, known - 1);
        // With a stored size of 2, codes start 3 bits wide and new entries at 6. Once 6 and 7 are
        // filled, known is 8 and the next code has 4 bits.
        if (width < WidestCode && known >= 1 << width)
            width++;
    }
    // Passes over the remaining data and the empty block that ends it, so that NextImage goes on
    // at the next block. The early return above has read that empty block already.
    pointer += blockLeft;
    SkipBlocks();
}

} // namespace Halvern::CrossPromo
