/*
 * Opens font files with FreeType and pairs each face with a HarfBuzz font that gets its tables
 * through that same face. Open looks in a cache by file and number; on a first request Load opens
 * the outlines through a stream that reads the descriptor directly, builds the shaper on top and
 * then measures the font. The measures are divided by the em, so they hold at any font size.
 */
#include "UI/Typeface.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_TRUETYPE_TABLES_H
#include <hb-ot.h>
#include <hb.h>

#include <fcntl.h>
#include <unistd.h>

static FT_Library Library()
{
    // Runs at the first call. A throw leaves the static unset, so the next call tries again.
    static FT_Library library = [] {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made))
            throw GameError("The font library does not start");
        return made;
    }();
    return library;
}

static float Metric(hb_font_t* font, hb_ot_metrics_tag_t tag, float fallback)
{
    // A metric stored as 0 takes the fallback, just as a missing one does. The sign is dropped
    // because descenders are stored below zero: -250 in a font of 1000 units becomes a Descent of
    // 0.25.
    hb_position_t value = 0;
    return hb_ot_metrics_get_position(font, tag, &value) && value ? std::abs(float(value)) : fallback;
}

static unsigned long ReadFrom(FT_Stream file, unsigned long offset, unsigned char* bytes, unsigned long count)
{
    if (!count)
        return offset > file->size; // a seek, which returns 0 on success
    // A failed pread gives -1, which becomes 0 bytes, and FreeType takes the short read for an
    // error.
    return static_cast<unsigned long>(std::max<ssize_t>(pread(int(file->descriptor.value), bytes, count, off_t(offset)), 0));
}

static void Close(FT_Stream file)
{
    close(int(file->descriptor.value));
    delete file;
}

// Returns nullptr when the file is missing or no font.
static FT_Face OpenOutlines(const std::string& file, int number)
{
    const int descriptor = open(file.c_str(), O_RDONLY | O_CLOEXEC);
    if (descriptor < 0)
        return nullptr;
    const auto size = static_cast<unsigned long>(lseek(descriptor, 0, SEEK_END));
    // FreeType calls Close when the face cannot be opened too, so the descriptor and the record
    // are not released here.
    const FT_Open_Args source{.flags = FT_OPEN_STREAM,
        .stream = new FT_StreamRec{.size = size, .descriptor = {.value = descriptor}, .read = ReadFrom, .close = Close}};
    FT_Face outlines = nullptr;
    return FT_Open_Face(Library(), &source, number, &outlines) ? nullptr : outlines;
}

// Gives the shaper a table of the font, except for the outlines: it does not need them, and they are most of the file.
static hb_blob_t* CopyTable(hb_face_t*, hb_tag_t tag, void* outlines)
{
    FT_ULong size = 0;
    // Without a buffer the call only asks for the length. It fails when the font lacks the table,
    // and nullptr tells the shaper so.
    if (tag == HB_TAG('C', 'F', 'F', ' ') || FT_Load_Sfnt_Table(FT_Face(outlines), tag, 0, nullptr, &size))
        return nullptr;
    auto* bytes = static_cast<FT_Byte*>(std::malloc(size));
    // With size 0 HarfBuzz makes an empty blob and frees the bytes at once; otherwise the blob
    // owns them.
    if (!bytes || FT_Load_Sfnt_Table(FT_Face(outlines), tag, 0, bytes, &size))
        size = 0;
    return hb_blob_create(reinterpret_cast<char*>(bytes), unsigned(size), HB_MEMORY_MODE_WRITABLE, bytes, std::free);
}

static std::unique_ptr<Typeface> Load(const std::string& file, int number)
{
    auto face = std::make_unique<Typeface>();
    face->Outlines = OpenOutlines(file, number);
    if (!face->Outlines)
        return nullptr;
    hb_face_t* tables = hb_face_create_for_tables(CopyTable, face->Outlines, nullptr);
    face->Shaper = hb_font_create(tables);
    const auto units = int(hb_face_get_upem(tables));
    hb_font_set_scale(face->Shaper, units, units);
    const float em = face->UnitsPerEm = float(units);
    face->Ascent = Metric(face->Shaper, HB_OT_METRICS_TAG_HORIZONTAL_ASCENDER, 0.9f * em) / em;
    face->Descent = Metric(face->Shaper, HB_OT_METRICS_TAG_HORIZONTAL_DESCENDER, 0.25f * em) / em;
    face->CapHeight = Metric(face->Shaper, HB_OT_METRICS_TAG_CAP_HEIGHT, 0.7f * em) / em;
    return face;
}

Typeface* Typeface::Open(const std::string& file, int number)
{
    static auto& opened = *new std::map<std::string, std::map<int, std::unique_ptr<Typeface>>>; // never closed
    // A failed load stays in the map as nullptr, so the file is neither tried nor logged again.
    const auto [found, isNew] = opened[file].try_emplace(number);
    if (isNew) {
        found->second = Load(file, number);
        if (!found->second)
            Log::Error(fmt::format("The font file \"{}\" is missing or damaged", file));
    }
    return found->second.get();
}

bool Typeface::Has(char32_t character) const
{
    hb_codepoint_t glyph = 0;
    return hb_font_get_nominal_glyph(Shaper, character, &glyph);
}
