/*
 * Prepares text for the screen with ICU: one function shapes and reorders it, the other keeps its
 * order and marks its later lines. Both judge the direction by the first character.
 */
#include "UI/Localization/TextDirection.h"

#include "Core/Text/TextUtility.h"

#include <unicode/ubidi.h>
#include <unicode/unistr.h>
#include <unicode/ushape.h>

#include <memory>

namespace Halvern::Localization {

namespace {

constexpr std::string_view RightToLeftMark = "\xE2\x80\x8F";

bool BeginsRightToLeft(std::string_view text)
{
    return Utility::TextUtility::IsCharacterRAndAlCat(text, 0);
}

} // namespace

std::string InDisplayOrder(std::string_view text)
{
    const auto logical =
        icu::UnicodeString::fromUTF8(std::string(BeginsRightToLeft(text) ? RightToLeftMark : "").append(text));
    UErrorCode error = U_ZERO_ERROR;
    std::u16string joined(static_cast<std::size_t>(logical.length()), u'\0');
    // Shaping can join two letters into one, so length may be below the size of the buffer.
    const int length = u_shapeArabic(
        logical.getBuffer(), logical.length(), joined.data(), logical.length(), U_SHAPE_LETTERS_SHAPE, &error);

    const std::unique_ptr<UBiDi, decltype(&ubidi_close)> bidi(ubidi_open(), ubidi_close);
    // The first strong character sets the direction, which is why the mark was put in front;
    // without one it is left to right.
    ubidi_setPara(bidi.get(), joined.data(), length, UBIDI_DEFAULT_LTR, nullptr, &error);
    std::u16string visual(joined.size(), u'\0');
    const int written = ubidi_writeReordered(bidi.get(), visual.data(), length, UBIDI_DO_MIRRORING, &error);
    // ICU calls do nothing once error holds a failure, so one check covers all three.
    if (U_FAILURE(error))
        return std::string(text);
    std::string result;
    return icu::UnicodeString(visual.data(), written).toUTF8String(result);
}

std::string WithLinesInOneDirection(std::string text)
{
    if (BeginsRightToLeft(text)) {
        // The search goes on at the mark just inserted, so each line break is met once.
        for (std::size_t end = text.find('\n'); end != std::string::npos; end = text.find('\n', end + 1))
            text.insert(end + 1, RightToLeftMark);
    }
    return text;
}

} // namespace Halvern::Localization
