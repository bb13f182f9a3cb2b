/*
 * Moves one voice through its samples, either audibly with MixInto or silently with Skip. Both
 * step by pitch and the ratio of the rates, wrap or end at the borders of the clip, and finish a
 * voice that is stopping. The mixer calls them with its lock held.
 */
#include "Engine/Sound/Voice.h"

#include <cmath>

namespace Engine {
namespace {

constexpr double Rounding = 1e-6; // Samples. Sums of steps are not exact.

double Wrap(double position, double length)
{
    // fmod keeps the sign, so -3 in a length of 10 stays -3, becomes 7 and remains 7. The outer
    // fmod turns a sum of exactly 10 into 0.
    return std::fmod(std::fmod(position, length) + length, length);
}

} // namespace

void Voice::Skip(std::size_t outputCount, int outputRate)
{
    const auto length = static_cast<double>(samples->Count());
    isOver = isOver || length == 0;
    if (isPaused || isOver || outputCount == 0)
        return;
    // At pitch 1, 480 output samples at 48000 move a clip of 44100 on by 441.
    position += static_cast<double>(pitch) * samples->rate / outputRate * static_cast<double>(outputCount);
    if (position < 0 || position >= length - Rounding) {
        position = loops ? Wrap(position, length) : 0;
        isOver = !loops;
    }
    heard = isStopping ? Loudness{} : wanted;
    isOver = isOver || isStopping;
}

void Voice::MixInto(std::span<float> output, int outputRate)
{
    const std::size_t count = samples->Count();
    isOver = isOver || count == 0;
    if (isPaused || isOver || output.empty())
        return;
    const auto length = static_cast<double>(count);
    const double step = static_cast<double>(pitch) * samples->rate / outputRate;
    const auto channels = static_cast<std::size_t>(samples->channels);
    const std::int16_t* values = samples->values.data();
    const Loudness end = isStopping ? Loudness{} : wanted;
    // Such as the engines of all cars out of earshot.
    if (heard.left == 0 && heard.right == 0 && end.left == 0 && end.right == 0)
        return Skip(output.size() / 2, outputRate);
    // One part for each left and right pair, so the loudness reaches its new value by the end of
    // the block without a click.
    const float slide = 2 / static_cast<float>(output.size());
    const Loudness change{(end.left - heard.left) * slide, (end.right - heard.right) * slide};

    for (std::size_t i = 0; i < output.size() && !isOver; i += 2) {
        const auto index = static_cast<std::size_t>(position);
        // The last sample blends into the first when looping, and into itself otherwise, so
        // nothing is read past the end.
        const std::size_t next = index + 1 < count ? index + 1 : loops ? 0 : index;
        const auto share = static_cast<float>(position - static_cast<double>(index));
        const auto read = [&](std::size_t channel) {
            const float from = values[index * channels + channel];
            const float to = values[next * channels + channel];
            return (from + (to - from) * share) / 32768;
        };
        float left = read(0);
        // For one channel this is channel 0 again, and both sides get the same.
        float right = read(channels - 1);
        const float middle = (left + right) / 2;
        left += (middle - left) * monoShare;
        right += (middle - right) * monoShare;

        heard.left += change.left;
        heard.right += change.right;
        output[i] += left * heard.left;
        output[i + 1] += right * heard.right;

        position += step;
        if (position >= 0 && position < length - Rounding)
            continue;
        // The position has to be back inside the clip before the next round uses it as an index.
        position = loops ? Wrap(position, length) : 0;
        isOver = !loops;
    }
    // Set exactly, as the many small changes add up with rounding errors. A voice that is stopping
    // has reached silence here and can end.
    heard = end;
    isOver = isOver || isStopping;
}

} // namespace Engine
