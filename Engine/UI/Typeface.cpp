#include "UI/Typeface.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include <hb-ot.h>
#include <hb.h>

#include <fcntl.h>
#include <sys/mman.h>
#include <unistd.h>

static FT_Library Library()
{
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
    hb_position_t value = 0;
    return hb_ot_metrics_get_position(font, tag, &value) && value ? std::abs(float(value)) : fallback;
}

static std::vector<std::span<char>> mappedFiles;

// Empty when it cannot be read.
static std::span<char> Map(const std::string& file)
{
    const int descriptor = open(file.c_str(), O_RDONLY | O_CLOEXEC);
    if (descriptor < 0)
        return {};
    const auto size = size_t(lseek(descriptor, 0, SEEK_END));
    void* start = mmap(nullptr, size, PROT_READ, MAP_PRIVATE, descriptor, 0);
    close(descriptor);
    return start == MAP_FAILED ? std::span<char>() : mappedFiles.emplace_back(static_cast<char*>(start), size);
}

void Typeface::GiveBackPages()
{
    for (const std::span<char> bytes : mappedFiles)
        madvise(bytes.data(), bytes.size(), MADV_DONTNEED);
}

static std::unique_ptr<Typeface> Load(const std::string& file, int number)
{
    const std::span<char> bytes = Map(file);
    auto face = std::make_unique<Typeface>();
    const auto* data = reinterpret_cast<const FT_Byte*>(bytes.data());
    if (bytes.empty() || FT_New_Memory_Face(Library(), data, std::ssize(bytes), number, &face->Outlines))
        return nullptr;
    hb_blob_t* blob = hb_blob_create(bytes.data(), unsigned(bytes.size()), HB_MEMORY_MODE_READONLY, nullptr, nullptr);
    hb_face_t* tables = hb_face_create(blob, unsigned(number));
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
