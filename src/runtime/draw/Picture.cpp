/*
 * Converts pictures between files and straight RGBA pixels in memory, and scales, crops and masks
 * those pixels. Decoding reads the header by hand first, so that size limits apply before
 * SDL_image unpacks anything; then the surface is copied into `Pixels` and turned upright.
 * Encoding goes the other way, through an SDL stream that appends to a string. Failures come back
 * as an empty optional, an empty picture or an empty string, which callers have to check. The
 * functions that change a picture return a new one and share no state.
 */
#include "runtime/draw/Picture.h"

#include <SDL_image.h>
#include <fstream>
#include <pugixml.hpp>
#include <utility>

#include "runtime/draw/Sprite.h"

namespace pino {

namespace {

// This limit also lets the size of a file fit the `int` that SDL's memory stream takes.
constexpr std::size_t mostBytes = 32 << 20;
constexpr int longestSide = 16384;

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

// The surface borrows the pixels and does not copy them, so the picture must outlive it. The cast
// is only there because SDL takes no const pointer; the surface is meant for reading.
Surface ToSurface(const Pixels& picture) {
    return {SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint8_t*>(picture.data.data()), picture.width,
                                               picture.height, 32, picture.width * 4, SDL_PIXELFORMAT_RGBA32),
            SDL_FreeSurface};
}

std::optional<Pixels> FromSurface(SDL_Surface* loaded) {
    // Takes over `loaded`, so the caller must not free it. Null, from a failed load, gives
    // nothing.
    const Surface original(loaded, SDL_FreeSurface);
    if (!original) return std::nullopt;
    const Surface surface(SDL_ConvertSurfaceFormat(loaded, SDL_PIXELFORMAT_RGBA32, 0), SDL_FreeSurface);
    if (!surface || surface->w <= 0 || surface->h <= 0) return std::nullopt;
    Pixels result(surface->w, surface->h);
    // Copied row by row, because a surface's rows can be padded: `pitch` may be more than four
    // bytes a pixel.
    for (int y = 0; y < result.height; ++y)
        std::copy_n(static_cast<const std::uint8_t*>(surface->pixels) + std::size_t(y) * surface->pitch,
                    result.width * 4, result.At(0, y));
    return result;
}

// Pictures made for printing come as inks: cyan, magenta, yellow and black, where 255 is none of it.
std::optional<Pixels> FromInks(SDL_Surface* loaded) {
    // Takes over `loaded`, which must not be null and must have four bytes a pixel;
    // `DecodePicture` checks both.
    const Surface inks(loaded, SDL_FreeSurface);
    Pixels result(inks->w, inks->h);
    for (int y = 0; y < result.height; ++y) {
        const auto* from = static_cast<const std::uint8_t*>(inks->pixels) + std::size_t(y) * inks->pitch;
        std::uint8_t* to = result.At(0, y);
        for (const auto* end = from + std::size_t(result.width) * 4; from != end; from += 4, to += 4) {
            // Each ink is darkened by the black: 200 with a black of 128 gives 200 * 128 / 255 =
            // 100.
            for (int i = 0; i < 3; ++i) to[i] = std::uint8_t(from[i] * from[3] / 255);
            to[3] = 255;
        }
    }
    return result;
}

int Number(std::string_view file, std::size_t at, int bytes) { // the most significant byte first
    // The caller makes sure that the bytes are there. Four bytes with the highest bit set come out
    // negative, which `DecodePicture` refuses as a size.
    int value = 0;
    for (int i = 0; i < bytes; ++i) value = value << 8 | static_cast<std::uint8_t>(file[at + i]);
    return value;
}

// Cameras keep a picture as the chip saw it, and note how they were held: 1 to 8, as written in the file.
int ReadOrientation(std::string_view note) {
    // The length is given because the text contains zeros, at which it would otherwise end.
    constexpr std::string_view start("Exif\0\0", 6);
    if (!note.starts_with(start)) return 1;
    note.remove_prefix(start.size());
    const bool isLittleFirst = note.starts_with("II");
    // Reads in the byte order that the note declares. Anything beyond its end counts as 0, and 64
    // bits keep the sums of offsets from wrapping around.
    const auto number = [&](std::uint64_t at, int bytes) {
        std::uint64_t value = 0;
        for (int i = 0; i < bytes && at + bytes <= note.size(); ++i)
            value = value << 8 | static_cast<std::uint8_t>(note[std::size_t(at) + (isLittleFirst ? bytes - 1 - i : i)]);
        return value;
    };
    // The note holds the offset of a list at 4. The list starts with a count of two bytes, then
    // come entries of 12 bytes: the tag first, the value at 8. The count is at most 65535, which
    // bounds the search.
    const std::uint64_t list = number(4, 4), count = number(list, 2);
    for (std::uint64_t entry = list + 2; entry < list + 2 + count * 12; entry += 12)
        if (number(entry, 2) == 0x112) return static_cast<int>(number(entry + 8, 2));
    return 1;
}

Pixels Upright(Pixels picture, int orientation) {
    // 1 is upright already, and values outside the range are ignored, so whatever the file says
    // can be passed in.
    if (orientation < 2 || orientation > 8) return picture;
    const bool isTurned = orientation >= 5;
    const bool isFromRight = orientation == 2 || orientation == 3 || orientation == 7 || orientation == 8;
    const bool isFromBelow = orientation == 3 || orientation == 4 || orientation == 6 || orientation == 7;
    Pixels result(isTurned ? picture.height : picture.width, isTurned ? picture.width : picture.height);
    for (int y = 0; y < result.height; ++y) {
        for (int x = 0; x < result.width; ++x) {
            // Works backwards, from each pixel of the result to its source. For 6, the top left
            // pixel comes from column 0 of the last row, which turns the picture clockwise by a
            // quarter.
            const int column = isTurned ? y : x, row = isTurned ? x : y;
            std::copy_n(picture.At(isFromRight ? picture.width - 1 - column : column, isFromBelow ? picture.height - 1 - row : row), 4,
                        result.At(x, y));
        }
    }
    return result;
}

struct Header {
    bool isPng;
    int width, height;
    int orientation = 1;
    bool isOfInks = false;
};

// Read before anything is unpacked: a small file can claim to be a huge picture.
std::optional<Header> ReadHeader(std::string_view file) {
    // After the 8 bytes of the signature come the length and the type of the first chunk, 4 bytes
    // each, so the width is at 16 and the height at 20.
    if (file.starts_with("\x89PNG\r\n\x1a\n") && file.size() >= 24)
        return Header{true, Number(file, 16, 4), Number(file, 20, 4)};
    if (!file.starts_with("\xff\xd8")) return std::nullopt;
    int orientation = 1;
    // Walks from segment to segment until the one that holds the size. The condition keeps the
    // reads up to `at + 9` inside the file.
    for (std::size_t at = 2; at + 9 < file.size();) {
        if (static_cast<std::uint8_t>(file[at]) != 0xff) return std::nullopt;
        const int kind = static_cast<std::uint8_t>(file[at + 1]);
        const bool isFilling = kind == 0xff, isAlone = kind == 1 || (kind >= 0xd0 && kind <= 0xd7); // without a length
        if (isFilling || isAlone) {
            at += isFilling ? 1 : 2;
            continue;
        }
        // These three codes lie in the range of the frames but mark other segments, so no size can
        // be read from them.
        const bool isFrame = kind >= 0xc0 && kind <= 0xcf && kind != 0xc4 && kind != 0xc8 && kind != 0xcc;
        // In a frame the height comes before the width, and the number of colour channels follows:
        // 4 means inks.
        if (isFrame) return Header{false, Number(file, at + 7, 2), Number(file, at + 5, 2), orientation, file[at + 9] == 4};
        // The length counts its own two bytes, so the content is 2 shorter; `std::max` covers
        // lengths below 2.
        if (kind == 0xe1 && orientation == 1) orientation = ReadOrientation(file.substr(at + 4, std::max(Number(file, at + 2, 2) - 2, 0)));
        // Moves on by at least 2 even when the length is 0, so the loop ends.
        at += 2 + Number(file, at + 2, 2);
    }
    return std::nullopt;
}

// An SDL stream that writes to a string.
template <class Save>
std::string Encode(const Pixels& picture, Save save) {
    std::string result;
    if (picture.IsEmpty()) return result;
    const Surface surface = ToSurface(picture);
    SDL_RWops* stream = SDL_AllocRW();
    stream->type = SDL_RWOPS_UNKNOWN;
    // SDL wants plain function pointers, so the lambdas below can't capture the string and find it
    // through `data1`.
    stream->hidden.unknown.data1 = &result;
    stream->size = [](SDL_RWops*) -> Sint64 { return -1; };
    stream->seek = [](SDL_RWops* self, Sint64 offset, int from) -> Sint64 {
        const auto size = static_cast<Sint64>(static_cast<std::string*>(self->hidden.unknown.data1)->size());
        return offset == 0 && from != RW_SEEK_SET ? size : -1; // only asked where it is
    };
    stream->read = [](SDL_RWops*, void*, size_t, size_t) -> size_t { return 0; };
    stream->write = [](SDL_RWops* self, const void* data, size_t size, size_t count) -> size_t {
        static_cast<std::string*>(self->hidden.unknown.data1)
            ->append(static_cast<const char*>(data), size * count);
        return count;
    };
    stream->close = [](SDL_RWops* self) {
        SDL_FreeRW(self);
        return 0;
    };
    // `save` has to close the stream, which frees it, so nothing may touch it afterwards. After a
    // failure the part already written is thrown away.
    if (save(surface.get(), stream) != 0) result.clear();
    return result;
}

} // namespace

std::optional<Pixels> DecodePicture(std::string_view file, std::int64_t most) {
    if (file.size() > mostBytes) return std::nullopt;
    const auto header = ReadHeader(file);
    // The product is taken in 64 bits, and the sides are checked as well as the area, since a very
    // long, thin picture can have few pixels.
    if (!header || header->width <= 0 || header->height <= 0 || header->width > longestSide ||
        header->height > longestSide || std::int64_t(header->width) * header->height > most)
        return std::nullopt;
    SDL_RWops* stream = SDL_RWFromConstMem(file.data(), static_cast<int>(file.size()));
    SDL_Surface* loaded = header->isPng ? IMG_LoadPNG_RW(stream) : IMG_LoadJPG_RW(stream);
    SDL_RWclose(stream);
    // Has to be decided before the next line, which gives `loaded` away.
    const bool areInks = header->isOfInks && loaded && loaded->format->BytesPerPixel == 4; // the browser's decoder has mixed them
    auto picture = areInks ? FromInks(loaded) : FromSurface(loaded);
    // The decoders leave the orientation alone, so it is applied here. In a PNG it stays 1 and
    // nothing changes.
    if (picture) picture = Upright(std::move(*picture), header->orientation);
    return picture;
}

std::string EncodePng(const Pixels& picture) {
    return Encode(picture, [](SDL_Surface* s, SDL_RWops* stream) { return IMG_SavePNG_RW(s, stream, 1); });
}

std::string EncodeJpeg(const Pixels& picture, int quality) {
    return Encode(picture,
                  [&](SDL_Surface* s, SDL_RWops* stream) { return IMG_SaveJPG_RW(s, stream, 1, quality); });
}

bool WritePng(const Pixels& picture, const std::filesystem::path& file) {
    const std::string data = EncodePng(picture);
    std::ofstream stream(file, std::ios::binary);
    stream << data;
    // Flushing first brings out errors that would otherwise show only on closing. If the encoding
    // failed, an empty file is left behind and the result is false.
    return !data.empty() && stream.flush().good();
}

std::optional<Vec2> SvgSize(std::string_view file) {
    pugi::xml_document document;
    if (!document.load_buffer(file.data(), file.size())) return std::nullopt;
    const pugi::xml_node root = document.child("svg");
    Vec2 size{root.attribute("width").as_float(), root.attribute("height").as_float()};
    // Without a usable width and height, the last two numbers of the view box count: "0 0 24 24"
    // gives 24 by 24. The separators are skipped and not counted, hence 4.
    if (size.x <= 0 || size.y <= 0) {
        float x, y;
        if (std::sscanf(root.attribute("viewBox").value(), "%f%*[ ,]%f%*[ ,]%f%*[ ,]%f", &x, &y, &size.x,
                        &size.y) != 4)
            return std::nullopt;
    }
    // Written as a negation so that NaN, for which each comparison is false, is refused too.
    if (!(size.x > 0 && size.y > 0 && size.x <= longestSide && size.y <= longestSide)) return std::nullopt;
    return size;
}

std::optional<Pixels> DrawSvg(const std::string& file, int width, int height) {
    // Checked before drawing, as the caller and not the file decides how much memory this takes.
    if (width <= 0 || height <= 0 || std::int64_t(width) * height > mostPixels) return std::nullopt;
    SDL_RWops* stream = SDL_RWFromConstMem(file.data(), static_cast<int>(file.size()));
    SDL_Surface* loaded = IMG_LoadSizedSVG_RW(stream, width, height);
    SDL_RWclose(stream);
    return FromSurface(loaded);
}

Pixels Scaled(const Pixels& picture, int width, int height) {
    Pixels result(std::max(width, 1), std::max(height, 1));
    if (picture.IsEmpty()) return result;
    // Each pixel is the average of what it covers, and at least between its nearest four. One axis after the other.
    struct Tap {
        int first;
        std::vector<float> weights;
    };
    // Lists, for each pixel along one axis, the source pixels it needs and their weights, which
    // fall off evenly from its middle. From 4 to 2, the first has its middle at 1 and a reach of
    // 2: weights 0.75, 0.75 and 0.25. When enlarging, the reach stays 1, which blends neighbours.
    const auto taps = [](int from, int to) {
        const float step = float(from) / to, reach = std::max(step, 1.0f);
        std::vector<Tap> all(to);
        for (int i = 0; i < to; ++i) {
            const float middle = (i + 0.5f) * step;
            const int first = std::max(0, static_cast<int>(std::floor(middle - reach)));
            const int end = std::min(from, static_cast<int>(std::ceil(middle + reach)));
            all[i].first = first;
            float sum = 0;
            for (int k = first; k < end; ++k) {
                const float weight = std::max(0.0f, 1 - std::abs(k + 0.5f - middle) / reach);
                all[i].weights.push_back(weight), sum += weight;
            }
            // Makes the sum 1, also at the edges, where part of the reach falls outside the
            // picture.
            for (float& weight : all[i].weights) weight /= sum;
        }
        return all;
    };
    const auto across = taps(picture.width, result.width), down = taps(picture.height, result.height);
    // Already has the new width but still the old height; the second pass reads it column by
    // column.
    std::vector<std::array<float, 4>> rows(std::size_t(result.width) * picture.height); // premultiplied
    for (int y = 0; y < picture.height; ++y) {
        for (int x = 0; x < result.width; ++x) {
            std::array<float, 4> sum{};
            for (std::size_t k = 0; k < across[x].weights.size(); ++k) {
                const std::uint8_t* from = picture.At(across[x].first + int(k), y);
                // Colours count by their alpha, so that the hidden colour of transparent pixels
                // doesn't bleed into the edges.
                const float alpha = across[x].weights[k] * from[3];
                for (int c = 0; c < 3; ++c) sum[c] += from[c] * alpha;
                sum[3] += alpha;
            }
            rows[std::size_t(y) * result.width + x] = sum;
        }
    }
    for (int y = 0; y < result.height; ++y) {
        for (int x = 0; x < result.width; ++x) {
            std::array<float, 4> sum{};
            for (std::size_t k = 0; k < down[y].weights.size(); ++k)
                for (int c = 0; c < 4; ++c)
                    sum[c] += down[y].weights[k] * rows[std::size_t(down[y].first + k) * result.width + x][c];
            std::uint8_t* to = result.At(x, y);
            // Dividing by the alpha makes the colour straight again. Fully transparent pixels
            // become black, which avoids a division by 0.
            for (int c = 0; c < 3; ++c)
                to[c] = sum[3] > 0 ? static_cast<std::uint8_t>(std::min(255.0f, sum[c] / sum[3] + 0.5f)) : 0;
            to[3] = static_cast<std::uint8_t>(std::min(255.0f, sum[3] + 0.5f));
        }
    }
    return result;
}

Pixels ScaledTo(const Pixels& picture, int side) {
    if (picture.IsEmpty()) return picture;
    // 400 by 300 with a side of 100 gives 100 by 75. A short side that rounds to 0 is raised to 1
    // by `Scaled`. Empty pictures have returned above, as they could make this divide by 0.
    const double factor = double(side) / std::max(picture.width, picture.height);
    return Scaled(picture, static_cast<int>(std::nearbyint(picture.width * factor)),
                  static_cast<int>(std::nearbyint(picture.height * factor)));
}

Pixels Cropped(const Pixels& picture, int x, int y, int width, int height) {
    const int left = std::clamp(x, 0, picture.width), top = std::clamp(y, 0, picture.height);
    // What lies outside is cut off, not moved inside: x = -10 with a width of 30 leaves the
    // columns 0 to 19. A negative width gives 0.
    width = std::clamp(x + width, left, picture.width) - left;
    height = std::clamp(y + height, top, picture.height) - top;
    Pixels result(width, height);
    for (int row = 0; row < height && width > 0; ++row)
        std::copy_n(picture.At(left, top + row), width * 4, result.At(0, row));
    return result;
}

Pixels CroppedToSquare(const Pixels& picture) {
    // With an odd rest, the extra pixel is lost on the right or at the bottom: 5 by 2 keeps
    // columns 1 and 2.
    const int side = std::min(picture.width, picture.height);
    return Cropped(picture, (picture.width - side) / 2, (picture.height - side) / 2, side, side);
}

Pixels Masked(const Pixels& picture, const Pixels& mask) {
    if (mask.width != picture.width || mask.height != picture.height) return {};
    Pixels result = picture;
    // Starts at 3 to touch only the alpha. The colours are straight, so they need no change.
    for (std::size_t i = 3; i < result.data.size(); i += 4) result.data[i] = mask.data.data()[i];
    return result;
}

Pixels WithoutAlpha(Pixels picture) {
    for (std::size_t i = 0; i < picture.data.size(); i += 4) {
        const int alpha = std::exchange(picture.data[i + 3], std::uint8_t(255));
        // Blends with white and rounds: black with an alpha of 128 becomes (255 * 127 + 127) / 255
        // = 127.
        for (std::size_t color = i; color < i + 3; ++color)
            picture.data[color] = std::uint8_t((picture.data[color] * alpha + 255 * (255 - alpha) + 127) / 255);
    }
    return picture;
}

Pixels PixelsOf(const Sprite& sprite) {
    Pixels result = Cropped(sprite.page->pixels, sprite.x, sprite.y, sprite.width, sprite.height);
    for (std::size_t i = 0; i < result.data.size(); i += 4) {
        const int alpha = result.data[i + 3];
        // The page's colours are taken as multiplied by their alpha, and this makes them straight:
        // 64 with an alpha of 128 becomes (64 * 255 + 64) / 128 = 128. Pixels with an alpha of 0
        // are left as they are.
        for (int k = 0; k < 3 && alpha; ++k)
            result.data[i + k] =
                static_cast<std::uint8_t>(std::min(255, (result.data[i + k] * 255 + alpha / 2) / alpha));
    }
    return result;
}

} // namespace pino
