/*
 * Opens font files for shaping with HarfBuzz and draws their glyphs with FreeType. open() keeps
 * one FontFace per file and index until the program ends. FreeType's part is loaded only when
 * render() first needs it, from the same bytes that HarfBuzz holds, and closeOutlines() drops it
 * for all faces at once while shaping goes on. Images hold one byte of coverage per pixel.
 */
#include "engine/text/FontFace.h"

#include <ft2build.h>
#include <hb-ot.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include <map>
#include <utility>

#include "engine/core/Log.h"

namespace Engine {

namespace {

FT_Library library() {
    struct Holder {
        FT_Library library = nullptr;
        Holder() { FT_Init_FreeType(&library); }
        ~Holder() { FT_Done_FreeType(library); }
    };
    static Holder holder;
    return holder.library;
}

constexpr float unitsPerPixel = 64;  // the library counts in these

std::vector<FontFace*> drawn;  // faces with loaded outlines

}

// The size of 0 makes the first render() set a real one. If the face stays null after loading,
// render() fails at once instead of loading again.
struct FontFace::Outlines {
    FT_Face face = nullptr;
    float pixelsPerEm = 0;
    ~Outlines() {
        if (face) FT_Done_Face(face);
    }
};

FontFace* FontFace::open(const std::string& file, int index) {
    library();  // created before the faces, so it is destroyed after them
    static std::map<std::pair<std::string, int>, std::unique_ptr<FontFace>> opened;
    // The new entry is null until the end of this function. A file that fails leaves it so, and
    // later calls return null without reading the file or warning again.
    const auto [place, isNew] = opened.try_emplace({file, index});
    if (!isNew) return place->second.get();

    hb_blob_t* blob = hb_blob_create_from_file_or_fail(file.c_str());
    if (!blob) {
        Log::warning("Font " + file + " cannot be read");
        return nullptr;
    }
    hb_face_t* face = hb_face_create(blob, index);
    // Gives up only this function's reference; the face holds its own. The same goes for the face
    // once the font is made from it.
    hb_blob_destroy(blob);
    // HarfBuzz returns an empty face rather than null for data it can't use, so the glyphs are
    // counted instead.
    if (hb_face_get_glyph_count(face) == 0) {
        Log::warning("Font " + file + " is broken or not a font");
        hb_face_destroy(face);
        return nullptr;
    }
    std::unique_ptr<FontFace> made(new FontFace);
    made->name = file;
    made->unitsPerEm_ = static_cast<int>(hb_face_get_upem(face));
    made->shaper_ = hb_font_create(face);
    hb_face_destroy(face);
    hb_font_extents_t extents;
    if (hb_font_get_h_extents(made->shaper_, &extents)) {
        // A new HarfBuzz font measures in the face's own units, so 1800 of 2000 units per em
        // become 0.9 em.
        made->ascender_ = static_cast<float>(extents.ascender) / made->unitsPerEm_;
        made->descender_ = static_cast<float>(extents.descender) / made->unitsPerEm_;
    }
    return (place->second = std::move(made)).get();
}

FontFace::~FontFace() {
    hb_font_destroy(shaper_);
}

bool FontFace::has(char32_t character) const {
    hb_codepoint_t glyph;
    return hb_font_get_nominal_glyph(shaper_, character, &glyph);
}

void FontFace::openOutlines() {
    if (outlines) return;
    // Listed even if loading fails below, so closeOutlines() also clears the failed attempt and
    // the next render() tries again.
    drawn.push_back(this);
    outlines = std::make_unique<Outlines>();
    unsigned length;
    hb_face_t* face = hb_font_get_face(shaper_);
    hb_blob_t* blob = hb_face_reference_blob(face);  // owned by the face, which outlives the outlines
    const char* bytes = hb_blob_get_data(blob, &length);
    if (FT_New_Memory_Face(library(), reinterpret_cast<const FT_Byte*>(bytes), length, hb_face_get_index(face),
                           &outlines->face))
        Log::warnOnce("Font " + name + " has no outlines that can be drawn");
    hb_blob_destroy(blob);
}

void FontFace::closeOutlines() {
    // Empties the list while resetting, so each face can enter it again when it is next drawn.
    for (FontFace* face : std::exchange(drawn, {})) face->outlines.reset();
}

bool FontFace::render(uint32_t glyph, const GlyphForm& form, GlyphImage& image) {
    openOutlines();
    FT_Face face = outlines->face;
    if (!face) return false;
    if (outlines->pixelsPerEm != form.pixelsPerEm) {
        // At 72 dpi a point is a pixel, so the size is simply given in 64ths: 12.5 pixels are 800.
        // Adding a half rounds to the nearest unit.
        FT_Set_Char_Size(face, 0, static_cast<FT_F26Dot6>(form.pixelsPerEm * unitsPerPixel + 0.5f), 72, 72);
        outlines->pixelsPerEm = form.pixelsPerEm;
    }
    // The light hinter moves outlines only vertically: letters get crisper but keep their width.
    if (FT_Load_Glyph(face, glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP)) return false;
    if (face->glyph->format != FT_GLYPH_FORMAT_OUTLINE) return false;
    FT_Outline& outline = face->glyph->outline;
    if (form.bold) {
        // A 32nd of the em: at 32 pixels, letters grow by 64 units, one pixel, in width and by
        // half a pixel in height.
        const auto strength = static_cast<FT_Pos>(form.pixelsPerEm * unitsPerPixel / 32);
        FT_Outline_EmboldenXY(&outline, strength, strength / 2);
        // The outline has grown to the right and upwards; moving it back by half of that keeps the
        // letter centred.
        FT_Outline_Translate(&outline, -strength / 2, -strength / 4);
    }
    if (form.italic) {
        // In 16.16 fixed point, 0x3600 is about 0.21, so a point 10 pixels above the baseline
        // moves 2.1 pixels to the right, and the baseline itself stays.
        const FT_Matrix slant{0x10000, 0x3600, 0, 0x10000};  // about 12 degrees
        FT_Outline_Transform(&outline, &slant);
    }
    // Shifts by parts of a pixel before drawing: 0.25 gives 16 units.
    if (form.shift != 0) FT_Outline_Translate(&outline, static_cast<FT_Pos>(form.shift * unitsPerPixel), 0);
    if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL)) return false;

    const FT_Bitmap& bitmap = face->glyph->bitmap;
    // Glyphs without any ink, such as a space, end here. The image is changed only after this
    // check, so a failed call leaves it as it was.
    if (!bitmap.width || !bitmap.rows) return false;
    image.width = static_cast<int>(bitmap.width);
    image.height = static_cast<int>(bitmap.rows);
    image.left = face->glyph->bitmap_left;
    image.top = face->glyph->bitmap_top;
    image.pixels.resize(static_cast<size_t>(image.width) * image.height);
    // Rows in the bitmap can be padded and start pitch bytes apart, while the image stores them
    // without gaps.
    for (int row = 0; row < image.height; ++row)
        std::copy_n(bitmap.buffer + row * bitmap.pitch, image.width, image.pixels.data() + row * image.width);
    return true;
}

}
