#include "runtime/text/Fonts.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include <hb-ot.h>

#include "base/AssetFiles.h"
#include "base/Log.h"
#include "runtime/text/Markup.h"

namespace pino {

namespace {

// Stands for every glyph of a font that could not be read: an empty frame.
constexpr float placeholderWidth = 0.6f;

struct Face {
    hb_blob_t* data = nullptr; // the file as it lies on the disk: both libraries take from it what they need
    FT_Face outlines = nullptr;
    hb_font_t* shapes = nullptr;
    float unitsPerEm = 1;

    ~Face() {
        if (shapes) hb_font_destroy(shapes);
        if (outlines) FT_Done_Face(outlines);
        hb_blob_destroy(data);
    }
    bool Open(FT_Library library, const std::filesystem::path& path) {
        data = hb_blob_create_from_file_or_fail(path.string().c_str());
        if (!data) return false;
        unsigned size = 0;
        const char* bytes = hb_blob_get_data(data, &size);
        if (FT_New_Memory_Face(library, reinterpret_cast<const FT_Byte*>(bytes), size, 0, &outlines)) return false;
        if (!FT_IS_SCALABLE(outlines) || outlines->units_per_EM == 0) return false;
        hb_face_t* face = hb_face_create(data, 0);
        shapes = hb_font_create(face);
        hb_face_destroy(face);
        unitsPerEm = outlines->units_per_EM;
        hb_font_set_scale(shapes, outlines->units_per_EM, outlines->units_per_EM);
        return true;
    }
    bool Has(char32_t character) const { return outlines && FT_Get_Char_Index(outlines, character) != 0; }
};

// What steers how a text is set, such as a soft hyphen or a mark for its direction, and the place of a picture.
bool IsInvisible(char32_t c) {
    return (c >= 0x200B && c <= 0x200F) || (c >= 0x2028 && c <= 0x202E) || (c >= 0x2060 && c <= 0x206F) ||
           c == 0xFEFF || c == RichText::iconCharacter || c >= 0xE0000;
}

bool JoinsPrevious(char32_t c) {
    return (c >= 0x300 && c < 0x370) || c == 0x200D || (c >= 0xFE00 && c < 0xFE10);
}

Fonts::Raster DrawPlaceholder(float pixelSize) {
    const int width = std::max(3, int(pixelSize * (placeholderWidth - 0.1f)));
    const int height = std::max(3, int(pixelSize * Fonts::capHeight));
    Fonts::Raster result{Pixels(width, height), 0, height};
    const int line = std::max(1, int(pixelSize / 16));
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            if (x < line || y < line || x >= width - line || y >= height - line)
                std::fill_n(result.pixels.At(x, y), 4, std::uint8_t(255));
    return result;
}

} // namespace

struct Fonts::Library {
    FT_Library freetype = nullptr;
    std::vector<std::unique_ptr<Face>> faces; // none: damaged or missing
    std::filesystem::path folder;
    bool areOthersOpen = false; // once somebody needs them
    std::set<std::filesystem::path> others; // that were opened, or could not be
    std::set<char32_t> missing;
    hb_buffer_t* buffer = hb_buffer_create();
    std::map<std::tuple<FontId, bool, std::u32string>, std::vector<Fonts::Shape>> shaped; // lately

    ~Library() {
        hb_buffer_destroy(buffer);
        faces.clear();
        if (freetype) FT_Done_FreeType(freetype);
    }
    void Shape(FontId font, std::u32string_view text, bool hasEvenDigits, std::vector<Fonts::Shape>& result);
    const Face* Get(FontId font) const { return faces[std::size_t(font)].get(); }
    std::unique_ptr<Face> Open(const std::filesystem::path& path) const {
        auto face = std::make_unique<Face>();
        return freetype && face->Open(freetype, path) ? std::move(face) : nullptr;
    }
    void OpenOthers() {
        areOthersOpen = true;
        std::error_code error; // none there: a page loads them later
        std::set<std::pair<bool, std::filesystem::path>> files; // NotoSans... before those that have a little of everything
        for (const auto& file : std::filesystem::directory_iterator(folder / "others", error))
            files.emplace(!file.path().filename().string().starts_with("Noto"), file.path());
        for (const auto& [isGeneral, file] : files) {
            if (!others.insert(file).second) continue;
            if (auto face = Open(file)) faces.push_back(std::move(face));
        }
    }
};

Fonts::Fonts(const std::filesystem::path& folder) : library(std::make_unique<Library>()) {
    static constexpr const char* files[] = {"Inter-Regular.otf", "Inter-SemiBold.otf",
                                            "NotoSansSymbols2-Regular.ttf", "FontAwesome.otf"};
    if (FT_Init_FreeType(&library->freetype)) library->freetype = nullptr;
    for (const char* file : files) {
        library->faces.push_back(library->Open(folder / file));
        if (!library->faces.back()) log::Error("the font {} is missing or damaged; frames stand for its letters", file);
    }
    library->folder = folder;
}

Fonts::~Fonts() = default;

const std::shared_ptr<Fonts>& Fonts::Default() {
    static const auto fonts = std::make_shared<Fonts>(AssetPath("fonts"));
    return fonts;
}

FontId Fonts::FontFor(char32_t& c, FontId wanted) const {
    if (c >= 0x1F3FB && c < 0x1F400) c = 0x2060; // the tone of a skin: smileys have one colour here
    if (c >= 0x1F1E6 && c <= 0x1F1FF) c = U'A' + (c - 0x1F1E6); // a flag is written with the letters of its country
    const bool isSuit = c >= 0x2660 && c <= 0x2667; // the text font has some of them only
    if (!isSuit && (c < 0x250 || JoinsPrevious(c))) return wanted;
    const FontId order[] = {isSuit ? FontId::SYMBOLS : wanted, FontId::SYMBOLS, FontId::ICONS};
    for (const FontId font : order)
        if (const Face* face = library->Get(font); face && face->Has(c)) return font;
    if (IsInvisible(c)) return wanted;
    if (!library->areOthersOpen) library->OpenOthers();
    for (std::size_t i = std::size_t(FontId::OTHERS); i < library->faces.size(); ++i)
        if (library->faces[i]->Has(c)) return FontId(i);
    library->missing.insert(std::exchange(c, 0x25A1));
    return wanted;
}

std::set<char32_t> Fonts::TakeMissing() const { return std::exchange(library->missing, {}); }

void Fonts::FindOthers() { library->areOthersOpen = false; }

// Screens and rows of lists are made again and again with the same words.
void Fonts::ShapeRun(FontId font, std::u32string_view text, bool hasEvenDigits,
                     std::vector<Shape>& result) const {
    constexpr std::size_t longest = 64, mostKept = 4096;
    if (text.size() > longest) return library->Shape(font, text, hasEvenDigits, result);
    if (library->shaped.size() >= mostKept) library->shaped.clear();
    const auto [run, isNew] = library->shaped.try_emplace({font, hasEvenDigits, std::u32string(text)});
    if (isNew) library->Shape(font, text, hasEvenDigits, run->second);
    result.insert(result.end(), run->second.begin(), run->second.end());
}

void Fonts::Library::Shape(FontId font, std::u32string_view text, bool hasEvenDigits, std::vector<Fonts::Shape>& result) {
    const Face* face = Get(font);
    if (!face) {
        for (std::uint32_t i = 0; i < text.size(); ++i) result.push_back({i, 0, placeholderWidth, {}});
        return;
    }
    hb_buffer_clear_contents(buffer);
    hb_buffer_set_cluster_level(buffer, HB_BUFFER_CLUSTER_LEVEL_MONOTONE_CHARACTERS);
    hb_buffer_add_utf32(buffer, reinterpret_cast<const std::uint32_t*>(text.data()), int(text.size()), 0,
                        int(text.size()));
    hb_buffer_guess_segment_properties(buffer);
    const bool isLeftwards = hb_buffer_get_direction(buffer) == HB_DIRECTION_RTL;
    if (!isLeftwards) hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
    // Each letter keeps its own glyph: a caret stands between any two, and "->" in a name is no arrow.
    const hb_feature_t features[] = {{HB_TAG('l', 'i', 'g', 'a'), 0, 0, HB_FEATURE_GLOBAL_END},
                                     {HB_TAG('c', 'l', 'i', 'g'), 0, 0, HB_FEATURE_GLOBAL_END},
                                     {HB_TAG('c', 'a', 'l', 't'), 0, 0, HB_FEATURE_GLOBAL_END},
                                     {HB_TAG('t', 'n', 'u', 'm'), 1, 0, HB_FEATURE_GLOBAL_END}};
    hb_shape(face->shapes, buffer, features, hasEvenDigits ? 4 : 3);
    if (isLeftwards) hb_buffer_reverse(buffer); // in the order of the letters, as all others
    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
    const float em = 1 / face->unitsPerEm;
    for (unsigned i = 0; i < count; ++i)
        result.push_back({infos[i].cluster,
                          infos[i].codepoint,
                          places[i].x_advance * em,
                          {places[i].x_offset * em, places[i].y_offset * em}});
}

Fonts::Raster Fonts::Draw(FontId font, std::uint32_t glyph, float pixelSize, float shift,
                          bool isSlanted) const {
    const Face* face = library->Get(font);
    if (!face) return DrawPlaceholder(pixelSize);
    FT_Face outlines = face->outlines;
    // Hints move edges up and down only, onto whole pixels; the widths stay as designed.
    if (FT_Set_Char_Size(outlines, 0, FT_F26Dot6(pixelSize * 64), 0, 0) ||
        FT_Load_Glyph(outlines, glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP))
        return {};
    FT_Outline& outline = outlines->glyph->outline;
    if (isSlanted) {
        const FT_Matrix slant{0x10000, 0x3000, 0, 0x10000};
        FT_Outline_Transform(&outline, &slant);
    }
    FT_Outline_Translate(&outline, FT_Pos(shift * 64), 0);
    if (FT_Render_Glyph(outlines->glyph, FT_RENDER_MODE_NORMAL)) return {};
    const FT_Bitmap& bitmap = outlines->glyph->bitmap;
    if (bitmap.width == 0 || bitmap.rows == 0) return {};
    // A clear edge around it, so that it also looks smooth while it is being scaled.
    Raster result{Pixels(int(bitmap.width) + 2, int(bitmap.rows) + 2), outlines->glyph->bitmap_left - 1,
                  outlines->glyph->bitmap_top + 1};
    for (int y = 0; y < result.pixels.height; ++y) {
        for (int x = 0; x < result.pixels.width; ++x) {
            const bool isInside = x > 0 && y > 0 && x <= int(bitmap.width) && y <= int(bitmap.rows);
            std::uint8_t* pixel = result.pixels.At(x, y);
            std::fill_n(pixel, 3, std::uint8_t(255));
            pixel[3] = isInside ? bitmap.buffer[(y - 1) * bitmap.pitch + x - 1] : 0;
        }
    }
    return result;
}

} // namespace pino
