/*
 * Shapes a text once and then breaks and places it for as many widths as are asked for. The
 * constructor reads the tags, splits the text into runs of one font, look and direction, and
 * shapes these into clusters, kept in the order of the text. Break and BreakEvenly gather clusters
 * into lines; Place and CaretAt take such lines and go through each in the order in which it is
 * seen. Positions are at the full font size, with y up and the first line's top at 0.
 */
#include "Engine/Canvas/Text/TextLayout.h"

#include <hb.h>
#include <unicode/ubidi.h>
#include <unicode/ubrk.h>
#include <unicode/uchar.h>
#include <unicode/utf16.h>

#include <algorithm>
#include <memory>
#include <numeric>

namespace Engine {

namespace {

// Positions from the shaping font count as thousandths of the font size: an advance of 600 at size
// 20 is 12.
constexpr float ShapingUnits = 1000;

bool IsLineEnd(char16_t unit)
{
    return unit == u'\n' || unit == u'\r';
}

// Belongs to the character before it, whatever fonts have it.
bool ClingsToPrevious(UChar32 character)
{
    const int type = u_charType(character);
    return type == U_NON_SPACING_MARK || type == U_ENCLOSING_MARK || type == U_COMBINING_SPACING_MARK
        || type == U_FORMAT_CHAR;
}

// The direction of every unit of the text; lines without right-to-left characters are all 0.
std::vector<UBiDiLevel> FindLevels(const std::u16string& text)
{
    std::vector<UBiDiLevel> levels(text.size(), 0);
    // Right-to-left scripts begin at 0x0590, so a text below that can do without the bidirectional
    // algorithm.
    const bool mayTurn = std::any_of(text.begin(), text.end(), [](char16_t unit) { return unit >= 0x0590; });
    if (!mayTurn)
        return levels;
    const std::unique_ptr<UBiDi, decltype(&ubidi_close)> bidi(ubidi_open(), ubidi_close);
    UErrorCode error = U_ZERO_ERROR;
    ubidi_setPara(bidi.get(), text.data(), static_cast<int32_t>(text.size()), UBIDI_DEFAULT_LTR, nullptr, &error);
    const UBiDiLevel* found = ubidi_getLevels(bidi.get(), &error);
    if (U_SUCCESS(error) && found)
        std::copy_n(found, text.size(), levels.begin());
    return levels;
}

// One buffer serves each call and is emptied first, so a caller must be done with it before the
// next call.
hb_buffer_t* SharedBuffer()
{
    static const std::unique_ptr<hb_buffer_t, decltype(&hb_buffer_destroy)> buffer(
        hb_buffer_create(), hb_buffer_destroy);
    hb_buffer_clear_contents(buffer.get());
    return buffer.get();
}

// Each Type has its own iterator, opened once and pointed at the new text. The text is not copied:
// it must stay alive and unchanged while the result is used.
template<UBreakIteratorType Type>
UBreakIterator* BreaksOf(const std::u16string& text)
{
    UErrorCode error = U_ZERO_ERROR;
    static const std::unique_ptr<UBreakIterator, decltype(&ubrk_close)> breaks(
        ubrk_open(Type, "", nullptr, 0, &error), ubrk_close);
    ubrk_setText(breaks.get(), text.data(), static_cast<int32_t>(text.size()), &error);
    return U_SUCCESS(error) ? breaks.get() : nullptr;
}

bool IsIdeographic(char16_t unit)
{
    return u_hasBinaryProperty(unit, UCHAR_IDEOGRAPHIC);
}

// Where a line begins in the width. Lines that run to the left begin below one another also in a text that lies at the
// left.
float LeftOf(const TextLayout::Line& line, const std::vector<TextLayout::Line>& lines, const auto& clusters,
    float width, float share)
{
    const auto first = clusters.begin() + static_cast<std::ptrdiff_t>(line.firstCluster);
    const auto end = clusters.begin() + static_cast<std::ptrdiff_t>(line.endCluster);
    const bool runsLeft = std::all_of(first, end, [](const auto& cluster) { return cluster.level != 0; });
    return runsLeft && share == 0 ? TextLayout::SizeOf(lines).x - line.width : (width - line.width) * share;
}

} // namespace

TextLayout::TextLayout(std::string_view text, const TextFormat& format)
    : format(format)
    , font(format.font ? format.font.Get() : Font::Default())
    , source(ReadRichText(text, format.fontStyle, format.isRich))
{
    if (!font)
        return;
    for (const Run& run : Split(*font))
        Shape(run);
}

// A run goes on as long as font, span and level stay the same, since it is shaped in one go with
// one of each. A line end is a run of its own, which Shape turns into a cluster without glyphs.
std::vector<TextLayout::Run> TextLayout::Split(const Font& main) const
{
    std::vector<Run> runs;
    const std::u16string& text = source.text;
    const std::vector<UBiDiLevel> levels = FindLevels(text);
    auto span = source.spans.begin();
    for (std::size_t i = 0; i < text.size();) {
        const std::size_t start = i;
        UChar32 character = 0;
        U16_NEXT(text.data(), i, text.size(), character);
        // The last span ends with the text, so this stops before the spans run out.
        while (start >= span->end)
            ++span;
        const bool isEnd = IsLineEnd(text[start]);
        const Font* fitting = nullptr;
        // A mark in another font than its letter would land in another run and not be shaped with
        // it.
        if (ClingsToPrevious(character) && !runs.empty())
            fitting = runs.back().font;
        else
            fitting = u_charType(character) == U_FORMAT_CHAR ? &main : &main.For(static_cast<char32_t>(character));
        if (!runs.empty()) {
            Run& last = runs.back();
            const bool lastIsEnd = IsLineEnd(text[last.start]);
            if (!isEnd && !lastIsEnd && last.font == fitting && last.span == &*span && last.level == levels[start]) {
                last.end = i;
                continue;
            }
        }
        // A carriage return and the line feed behind it end one line, not two.
        if (isEnd && text[start] == u'\r' && i < text.size() && text[i] == u'\n')
            i++;
        runs.push_back({start, i, fitting, &*span, levels[start]});
    }
    return runs;
}

void TextLayout::Shape(const Run& run)
{
    const std::u16string& text = source.text;
    const float size = run.span->size.value_or(format.fontSize);
    if (IsLineEnd(text[run.start])) {
        Cluster end{run.start, static_cast<std::uint32_t>(glyphs.size()), 0, 0, size, run.level, true, true};
        clusters.push_back(end);
        return;
    }

    hb_buffer_t* buffer = SharedBuffer();
    // HarfBuzz gets the whole text with the run marked in it: it sees the neighbors of the run,
    // and its cluster numbers are positions in the whole text.
    hb_buffer_add_utf16(buffer, reinterpret_cast<const std::uint16_t*>(text.data()), static_cast<int>(text.size()),
        static_cast<unsigned>(run.start), static_cast<int>(run.end - run.start));
    // Set before the guess, which fills in only what is still open, such as the script.
    hb_buffer_set_direction(buffer, run.level % 2 ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    hb_buffer_guess_segment_properties(buffer);
    hb_shape(run.font->ShapingFont(), buffer, nullptr, 0);

    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
    const float unit = size / ShapingUnits;
    const std::size_t firstOfRun = clusters.size();
    for (unsigned i = 0; i < count; i++) {
        // Glyphs of one cluster share its number: a letter and its accent may be two glyphs, a
        // ligature one glyph for several letters. Lines break between clusters, so neither is
        // parted.
        if (i == 0 || infos[i].cluster != infos[i - 1].cluster) {
            const char16_t first = text[infos[i].cluster];
            // A no-break space is white space too but must not count as blank, or Break would drop
            // it at the end of a line.
            clusters.push_back({infos[i].cluster, static_cast<std::uint32_t>(glyphs.size()), 0, 0, size, run.level,
                static_cast<bool>(u_isUWhiteSpace(first)) && first != 0x00A0, false});
        }
        Cluster& cluster = clusters.back();
        const Vector2 pen{cluster.advance + static_cast<float>(places[i].x_offset) * unit,
            static_cast<float>(places[i].y_offset) * unit};
        glyphs.push_back({run.font, infos[i].codepoint, size, run.span->style, run.span->color, pen});
        cluster.glyphCount++;
        cluster.advance += static_cast<float>(places[i].x_advance) * unit;
        // Marks without an advance of their own are not widened, or they would push the next
        // letter away.
        if (IsBold(run.span->style) && places[i].x_advance > 0)
            cluster.advance += Font::BoldAdvance(size);
    }
    // A run to the left comes out with its last character first.
    if (run.level % 2)
        std::reverse(clusters.begin() + static_cast<std::ptrdiff_t>(firstOfRun), clusters.end());
}

// Marks the units before which a line may begin. Inside "Hi. You go" these are 4, a new sentence,
// and 8, a new word. The result is kept, since it depends on the text and not on the width.
void TextLayout::FindGaps() const
{
    const std::u16string& text = source.text;
    gaps.assign(text.size() + 1, Gap::None);
    UBreakIterator* lines = BreaksOf<UBRK_LINE>(text);
    UBreakIterator* sentences = BreaksOf<UBRK_SENTENCE>(text);
    UBreakIterator* words = std::ranges::any_of(text, IsIdeographic) ? BreaksOf<UBRK_WORD>(text) : nullptr;
    if (!lines || !sentences)
        return;
    for (auto place = ubrk_first(lines); place != UBRK_DONE; place = ubrk_next(lines)) {
        const auto unit = static_cast<std::size_t>(place);
        // What a hyphen joins stays together: French and Portuguese hang short pronouns on their verbs by one.
        if (unit > 0 && text[unit - 1] == '-')
            continue;
        // Chinese has no blanks, and its lines may end anywhere. They read better when they end with a word.
        if (words && unit > 0 && unit < text.size() && IsIdeographic(text[unit - 1]) && IsIdeographic(text[unit])
            && !ubrk_isBoundary(words, place))
            continue;
        gaps[unit] = ubrk_isBoundary(sentences, place) ? Gap::Sentence : Gap::Word;
    }
}

std::vector<TextLayout::Line> TextLayout::Break(float width) const
{
    return Break(0, clusters.size(), width);
}

// Fills each line as far as it goes. Take "aa bbb" with clusters 10 wide and a width of 45: the
// second b would reach 50, so the search goes back to the gap before the first b. The first line
// keeps "aa" with a width of 20, and the next starts with that b, its 10 already used.
std::vector<TextLayout::Line> TextLayout::Break(std::size_t first, std::size_t end, float width) const
{
    std::vector<Line> lines;
    const auto finish = [&](std::size_t start, std::size_t next) {
        Line line{start, next, 0, lines.empty() ? 0 : TopBelow(lines.back()), 0, 0};
        for (std::size_t i = start; i < next; i++)
            line.fontSize = std::max(line.fontSize, clusters[i].fontSize);
        // A line without clusters still needs a height: it takes the size of the cluster where it
        // would begin, such as its line end, or behind the last cluster that of the format.
        if (line.fontSize == 0)
            line.fontSize = start < clusters.size() ? clusters[start].fontSize : format.fontSize;
        // Blanks at the end stay out of endCluster and width, so they do not shift a centered
        // line. The next line still begins behind them, by which CaretAt finds them.
        while (line.endCluster > start && clusters[line.endCluster - 1].isBlank)
            line.endCluster--;
        for (std::size_t i = start; i < line.endCluster; i++)
            line.width += clusters[i].advance;
        line.height = font ? font->LineHeight(line.fontSize) : 0;
        lines.push_back(line);
    };

    float used = 0;
    for (std::size_t i = first; i < end; i++) {
        const Cluster& cluster = clusters[i];
        if (cluster.endsLine) {
            finish(first, i);
            first = i + 1;
            used = 0;
            continue;
        }
        // Blanks may reach over the edge; a hair's breadth is for rounding.
        if (!cluster.isBlank && i > first && used + cluster.advance > width + 0.01f) {
            // Only a text that really wraps needs the gaps.
            if (gaps.empty())
                FindGaps();
            std::size_t next = i;
            while (next > first && gaps[clusters[next].start] == Gap::None)
                next--;
            // No gap since the line began, so the word is parted before the cluster that is too
            // much. As i > first, the line gets at least one cluster, and the loop moves on
            // however small the width is.
            const bool isWordTooWide = next == first;
            if (isWordTooWide)
                next = i;
            finish(first, next);
            lines.back().endsInWord = isWordTooWide;
            first = next;
            used = 0;
            for (std::size_t moved = first; moved < i; moved++)
                used += clusters[moved].advance;
        }
        used += cluster.advance;
    }
    // Also after a line end that closes the text, or without clusters: there is then a last, empty
    // line.
    finish(first, end);
    return lines;
}

std::vector<TextLayout::Line> TextLayout::BreakEvenly(float width) const
{
    const std::vector<Line> lines = Break(width);
    if (lines.size() == 1 || std::ranges::any_of(lines, &Line::endsInWord))
        return lines;
    std::vector<Line> apart;
    // First each sentence is evened out by itself, on lines of its own. The gaps are known here:
    // without line ends, several lines come only from wrapping in Break, which finds them.
    if (std::ranges::none_of(clusters, &Cluster::endsLine)) {
        for (std::size_t first = 0, next = 0; first < clusters.size(); first = next) {
            do
                next++;
            while (next < clusters.size() && gaps[clusters[next].start] != Gap::Sentence);
            const float top = apart.empty() ? 0 : TopBelow(apart.back());
            for (Line& line : BreakEvenly(first, next, width)) {
                line.top += top;
                apart.push_back(line);
            }
        }
    }
    // Sentences apart may take more lines: two of one and a half lines fill 3 together but 4
    // apart. Then, or with line ends in the text, all of it is evened out as one.
    return apart.size() == lines.size() ? apart : BreakEvenly(0, clusters.size(), width);
}

std::vector<TextLayout::Line> TextLayout::BreakEvenly(std::size_t first, std::size_t end, float width) const
{
    constexpr int steps = 6;
    std::vector<Line> even = Break(first, end, width);
    // Searches between a width that is too narrow and one that is enough for the same number of
    // lines. Each step halves what lies between: six of them bring 640 down to 10.
    float narrow = 0;
    for (int i = 0; i < steps && even.size() > 1; i++) {
        const float middle = (narrow + width) / 2;
        auto lines = Break(first, end, middle);
        const bool isAsShort = lines.size() == even.size() && std::ranges::none_of(lines, &Line::endsInWord);
        (isAsShort ? width : narrow) = middle;
        if (isAsShort)
            even = std::move(lines);
    }
    return even;
}

Vector2 TextLayout::SizeOf(const std::vector<Line>& lines)
{
    Vector2 size;
    for (const Line& line : lines)
        size = {std::max(size.x, line.width), line.top + line.height};
    return size;
}

// Works on one line, as the order depends on where it was broken. Levels 0, 1, 1 give 0, 2, 1: the
// two turned clusters swap places.
std::vector<std::size_t> TextLayout::Order(std::size_t first, std::size_t end) const
{
    std::vector<std::size_t> order(end - first);
    std::iota(order.begin(), order.end(), first);
    const auto isTurned = [](const Cluster& cluster) { return cluster.level != 0; };
    if (std::none_of(clusters.begin() + first, clusters.begin() + end, isTurned))
        return order;
    std::vector<UBiDiLevel> levels;
    for (std::size_t i = first; i < end; i++)
        levels.push_back(clusters[i].level);
    std::vector<int32_t> visual(levels.size());
    ubidi_reorderVisual(levels.data(), static_cast<int32_t>(levels.size()), visual.data());
    for (std::size_t i = 0; i < order.size(); i++)
        order[i] = first + static_cast<std::size_t>(visual[i]);
    return order;
}

std::vector<PlacedGlyph> TextLayout::Place(const std::vector<Line>& lines, float width, float share) const
{
    std::vector<PlacedGlyph> placed;
    placed.reserve(glyphs.size());
    for (const Line& line : lines) {
        // The base line lies as it would for a line of this font alone.
        Vector2 pen{LeftOf(line, lines, clusters, width, share), -line.top - font->Ascent(line.fontSize)};
        for (const std::size_t index : Order(line.firstCluster, line.endCluster)) {
            const Cluster& cluster = clusters[index];
            for (std::uint32_t i = 0; i < cluster.glyphCount; i++) {
                // A copy, so that the stored glyph stays relative to its cluster and can be placed
                // again with other lines.
                PlacedGlyph glyph = glyphs[cluster.firstGlyph + i];
                glyph.pen += pen;
                placed.push_back(glyph);
            }
            pen.x += cluster.advance;
        }
    }
    return placed;
}

Vector2 TextLayout::CaretAt(const std::vector<Line>& lines, float width, float share, std::size_t unit) const
{
    const auto begins = [this](const Line& line) {
        // An empty last line has no cluster to begin with and starts at the end of the text.
        return line.firstCluster < clusters.size() ? clusters[line.firstCluster].start : source.text.size();
    };
    std::size_t index = 0;
    while (index + 1 < lines.size() && begins(lines[index + 1]) <= unit)
        index++;
    const Line& line = lines[index];
    // Blanks at the end count: the caret moves on with each.
    std::size_t end = index + 1 < lines.size() ? lines[index + 1].firstCluster : clusters.size();
    if (end > line.firstCluster && clusters[end - 1].endsLine)
        end--;
    float x = LeftOf(line, lines, clusters, width, share);
    Vector2 caret{x, -line.top};
    for (const std::size_t place : Order(line.firstCluster, end)) {
        const Cluster& cluster = clusters[place];
        const bool isTurned = cluster.level % 2 != 0;
        // A character that runs to the left begins at its right side.
        if (cluster.start == unit)
            return {isTurned ? x + cluster.advance : x, -line.top};
        x += cluster.advance;
        if (cluster.start < unit)
            caret.x = isTurned ? x - cluster.advance : x;
    }
    return caret;
}

} // namespace Engine
