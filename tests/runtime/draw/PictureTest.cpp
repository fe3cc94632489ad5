/*
 * Pictures made from simple formulas go through the encoders, the decoder, the scaling and cutting
 * functions and the sprite store, and single pixels of the results are compared with values worked
 * out by hand. Lossless results must match exactly, JPEG ones within a tolerance. Files that are
 * damaged, cut short or too large have to give no picture instead of a crash.
 */
#include <gtest/gtest.h>

#include "base/Encoding.h"
#include "base/Log.h"
#include "runtime/draw/Picture.h"
#include "runtime/draw/Sprites.h"

namespace pino {
namespace {

// Each pixel differs from its neighbours, so a shift shows. Pixel i = 2 is 6, 198, 90 with alpha
// 120; odd ones are opaque. Values past 255 or below 0 wrap around.
Pixels Sample(int width, int height) {
    Pixels pixels(width, height);
    for (int i = 0; i < width * height; ++i) {
        const std::uint8_t color[] = {std::uint8_t(i * 3), std::uint8_t(200 - i), 90,
                                      std::uint8_t(i % 2 ? 255 : 120)};
        std::copy_n(color, 4, &pixels.data[i * 4]);
    }
    return pixels;
}

TEST(PictureTest, SurvivesFiles) {
    const Pixels sample = Sample(9, 6);
    const auto png = DecodePicture(EncodePng(sample));
    ASSERT_TRUE(png);
    EXPECT_EQ(png->data, sample.data);
    // A single colour spread over the whole picture survives the lossy format almost unchanged.
    const auto jpeg = DecodePicture(EncodeJpeg(Scaled(Sample(1, 1), 40, 30)));
    ASSERT_TRUE(jpeg);
    EXPECT_EQ(jpeg->width, 40);
    EXPECT_NEAR(jpeg->At(20, 15)[1], 200, 4);
}

// Red in one corner, and held in all eight ways.
TEST(PictureTest, PhotosStandUpright) {
    Pixels photo(32, 16);
    for (int i = 0; i < 32 * 16; ++i) {
        // Offset 0 is the red byte of a pixel, offset 2 the blue one.
        photo.data[i * 4 + (i % 32 < 16 && i < 32 * 8 ? 0 : 2)] = 255; // red only in the top left corner
        photo.data[i * 4 + 3] = 255;
    }
    const std::string jpeg = EncodeJpeg(photo);
    const char* const corners[]{"top left", "top right", "bottom right", "bottom left", "top left", "top right", "bottom right", "bottom left"};
    for (int held = 1; held <= 8; ++held) {
        // The length is given because the text contains zero bytes. The literal is split before
        // Exif, since its E would otherwise be read as one more hexadecimal digit.
        std::string note("\xff\xe1\0\x22""Exif\0\0MM\0*\0\0\0\x08\0\x01\x01\x12\0\x03\0\0\0\x01\0\0\0\0\0\0\0\0", 36);
        note[29] = char(held);
        // The note belongs right behind the two bytes that open a JPEG file.
        const auto upright = DecodePicture(jpeg.substr(0, 2) + note + jpeg.substr(2));
        ASSERT_TRUE(upright);
        // From 5 on the picture is held sideways, so 32 by 16 becomes 16 by 32.
        EXPECT_EQ(upright->width, held < 5 ? 32 : 16);
        const bool isRight = std::string(corners[held - 1]).ends_with("right"), isBelow = std::string(corners[held - 1]).starts_with("bottom");
        EXPECT_GT(upright->At(isRight ? upright->width - 3 : 2, isBelow ? upright->height - 3 : 2)[0], 200) << held;
    }
}

TEST(PictureTest, ReadsWhatWasMadeForPrinting) {
    // One pixel of four inks: 255, 100, 0, 50.
    const auto picture = DecodePicture(DecodeBase64(
        "/9j/7gAOQWRvYmUAZAAAAAAA/9sAQwABAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEB/8AA"
        "FAgAAQABBEMRAE0RAFkRAEsRAP/EABYAAQEBAAAAAAAAAAAAAAAAAAoIC//EABQQAQAAAAAAAAAAAAAAAAAAAAD/2gAOBEMATQBZAEsAAD8Az/1sH8E0P//Z"));
    ASSERT_TRUE(picture);
    // Each value is what the colour's ink and the last ink let through: for green (255 - 100) *
    // (255 - 50) / 255 = 125. The fourth is alpha.
    const int expected[]{0, 125, 205, 255};
    for (int i = 0; i < 4; ++i) EXPECT_NEAR(picture->data[std::size_t(i)], expected[i], 3) << i;
}

// Whoever shows the first one must notice the second.
TEST(PictureTest, ASecondPictureOfTheSameNameIsAnotherOne) {
    Clock clock;
    World world(clock);
    auto& sprites = world.System<Sprites>();
    // The first pointer is kept, so the second sprite cannot get the same address by chance.
    const SpritePtr first = sprites.AddWithSmaller("chosen", Sample(32, 32), 16);
    EXPECT_NE(sprites.AddWithSmaller("chosen", Sample(32, 32), 16), first);
}

TEST(PictureTest, RefusesWhatIsNoPicture) {
    testing::internal::CaptureStderr(); // the libraries complain
    const std::string png = EncodePng(Sample(20, 20)), jpeg = EncodeJpeg(Sample(20, 20));
    std::string huge = png;
    // These eight bytes are the width and height in the PNG header; the data behind them is still
    // that of 20 by 20.
    huge.replace(16, 8, std::string("\0\0\x3f\xff\0\0\x3f\xff", 8)); // claims 16383 x 16383
    for (const std::string& file :
         {std::string(), std::string("GIF89a"), huge, png.substr(0, 30), jpeg.substr(0, 12)})
        EXPECT_FALSE(DecodePicture(file)) << file.size();
    // The second argument limits the number of pixels: 20 * 20 = 400 just fits.
    EXPECT_TRUE(DecodePicture(png, 400));
    EXPECT_FALSE(DecodePicture(png, 399));
    EXPECT_FALSE(DecodePicture(jpeg, 399));
    // A mark without a length must not hide the size behind it.
    EXPECT_TRUE(DecodePicture(jpeg.substr(0, 2) + "\xff\x01" + jpeg.substr(2), 400));
    std::mt19937 random(5);
    for (int i = 0; i < 2000; ++i) { // damaged ones give a picture or none, and never more than that
        std::string file = i % 2 ? png : jpeg;
        for (int k = 0; k < 3; ++k) file[random() % file.size()] = char(random());
        // The length runs from 1 to the whole file. The result does not matter, only that the call
        // returns; the fixed seed repeats the same damage in every run.
        DecodePicture(file.substr(0, random() % file.size() + 1));
    }
    testing::internal::GetCapturedStderr();
}

TEST(PictureTest, ScalesAndCuts) {
    Pixels dots(4, 4); // opaque white and transparent black in turn
    // With four pixels a row, the even ones make columns 0 and 2 white and leave 1 and 3 empty.
    for (int i = 0; i < 16; i += 2) std::fill_n(&dots.data[i * 4], 4, std::uint8_t(255));
    const Pixels half = Scaled(dots, 2, 2);
    // Colours are weighted by alpha; a plain average with the transparent black would give about
    // 128.
    EXPECT_EQ(half.At(0, 0)[0], 255); // no dark edges
    EXPECT_NEAR(half.At(0, 0)[3], 128, 20);
    const Pixels small = ScaledTo(Sample(50, 25), 9);
    EXPECT_EQ(small.width, 9);
    // 25 * 9 / 50 = 4.5, which becomes 4.
    EXPECT_EQ(small.height, 4); // halves go to the even number
    const Pixels cut = CroppedToSquare(Sample(6, 2));
    EXPECT_EQ(cut.width, 2);
    // The middle two of six columns are kept, so the cut begins with pixel 2, whose red is 2 * 3.
    EXPECT_EQ(cut.At(0, 0)[0], 6);
    EXPECT_EQ(Masked(Sample(4, 4), dots).At(1, 0)[3], 0);
    // A mask of another size gives an empty picture.
    EXPECT_TRUE(Masked(Sample(4, 4), half).IsEmpty());
    const Pixels opaque = WithoutAlpha(dots); // the ground of a sign becomes white, not black
    EXPECT_EQ(opaque.At(1, 0)[0], 255);
    EXPECT_EQ(opaque.At(1, 0)[3], 255);
    Pixels shadow(1, 1);
    shadow.At(0, 0)[3] = 51;
    // Alpha 51 is a fifth, so black over white leaves 255 * 4 / 5 = 204.
    EXPECT_EQ(WithoutAlpha(shadow).At(0, 0)[0], 204);
}

TEST(PictureTest, FindsPicturesByName) {
    Clock clock;
    World world(clock);
    auto& sprites = world.System<Sprites>();
    const SpritePtr card = sprites.Get("decks/french/hearts_01");
    EXPECT_EQ(card, sprites.Get("decks/french/hearts_01"));
    const SpritePtr large = sprites.ForScale(card, 0.9f);
    EXPECT_EQ(large->size, card->size);
    EXPECT_GE(large->width, card->size.x * 0.9f);

    std::vector<std::string> lines;
    log::SetListener([&](LogLevel, std::string_view text) { lines.emplace_back(text); });
    EXPECT_EQ(sprites.Find("decks/french/no_such"), nullptr);
    for (int i = 0; i < 2; ++i) EXPECT_EQ(sprites.Get("decks/french/no_such"), sprites.Placeholder());
    EXPECT_EQ(sprites.Find("../assets/decks/french/hearts_01"), nullptr);
    // The listener writes to a local variable and has to go before that does.
    log::SetListener({});
    // Two calls of Get for the same missing name complain once, and Find does not complain at all.
    EXPECT_EQ(lines.size(), 1u);
}

} // namespace
} // namespace pino
