/*
 * Fills the languages, the fonts and the streak labels of GameData from constant tables. Languages
 * are placed by enum value and then checked for gaps, while fonts and streak labels are simply
 * listed in table order. The streak labels carry translated texts, so InitStreakData does nothing
 * until the texts are ready and can be called again to rebuild the labels.
 */
#include "Data/GameData.h"

#include "Data/Defs/FontDef.h"
#include "Data/Defs/LanguageDef.h"
#include "Data/Defs/StreakLabel.h"
#include "Data/Texts/GameLOC.h"
#include "Data/Texts/Texts.h"

namespace {

using Language = eLanguage;
using Sound = eAudio;

struct LanguageRow {
    eLanguage Type;
    const char* LangName;
    // Independent of the enum and the row order: Italian stands before German here but sorts as 4
    // against 3. The values 1 to 10 are each used once.
    int SortOrder;
    eFontType Font;
};

struct FontRow {
    eFontType Type;
    const char* FilenameNormal;
    const char* FilenameStylized;
};

struct StreakRow {
    const char* Token;
    // Rises from row to row, from 10 to 66. Keep it so when adding a row, since the labels are
    // stored in this order.
    int Value;
    eAudio StreakCallout;
};

// clang-format off
constexpr LanguageRow LanguageRows[] = {
    {Language::English,    "english",    1,  eFontType::Default},
    {Language::French,     "french",     2,  eFontType::Default},
    {Language::Italian,    "italian",    4,  eFontType::Default},
    {Language::German,     "german",     3,  eFontType::Default},
    {Language::Spanish,    "spanish",    5,  eFontType::Default},
    {Language::Russian,    "russian",    10, eFontType::Other},
    {Language::Chinese,    "chinese",    7,  eFontType::Other},
    {Language::Korean,     "korean",     8,  eFontType::Other},
    {Language::Portuguese, "portuguese", 6,  eFontType::Default},
    {Language::Japanese,   "japanese",   9,  eFontType::Other},
};

constexpr FontRow FontRows[] = {
    {eFontType::Default, "EU_SDF",           "UpheavalPro_SDF"},
    {eFontType::Other,   "ARIALUNI_SDF",     "UpheavalPro_SDF"},
    {eFontType::Sonic,   "SonicAdvancedSDF", "SonicAdvancedSDF"},
};

constexpr StreakRow StreakRows[] = {
    {"callout_1",  10, Sound::CalloutAce},
    {"callout_2",  13, Sound::CalloutExcellent},
    {"callout_3",  15, Sound::CalloutSuperb},
    {"callout_4",  19, Sound::CalloutFancy},
    {"callout_5",  21, Sound::CalloutWayCool},
    {"callout_6",  23, Sound::CalloutStellar},
    {"callout_7",  26, Sound::CalloutSweet},
    {"callout_8",  30, Sound::CalloutAwesome},
    {"callout_9",  34, Sound::CalloutGnarly},
    {"callout_10", 38, Sound::CalloutWild},
    {"callout_11", 40, Sound::CalloutRadical},
    {"callout_12", 42, Sound::CalloutRighteous},
    {"callout_13", 44, Sound::CalloutSick},
    {"callout_14", 47, Sound::CalloutTubular},
    {"callout_15", 50, Sound::CalloutWicked},
    {"callout_16", 52, Sound::CalloutDynamite},
    {"callout_17", 54, Sound::CalloutDeadly},
    {"callout_18", 57, Sound::CalloutUnreal},
    {"callout_19", 66, Sound::CalloutDemonic},
};
// clang-format on

}

void GameData::InitLanguageData()
{
    // Empty slots first, one for each language, so that the order of the rows is free.
    Languages.assign(size_t(eLanguage::Count), nullptr);
    for (const LanguageRow& row : LanguageRows) {
        const Ref<LanguageDef> language = New<LanguageDef>();
        language->LangName = row.LangName;
        language->SortOrder = row.SortOrder;
        language->Font = row.Font;
        Languages[size_t(row.Type)] = language;
    }
    for (int i = 0; i < Languages.Count(); ++i) {
        if (!Languages[i]) {
            Log::Error("Language data is not set: " + EnumName(eLanguage(i)));
            // A language without a row is reported and its slot stays null, so whoever reads the
            // list by enum value can meet a null there.
            continue;
        }
        Languages[i]->Type = eLanguage(i);
        // The Id equals the slot here, with no offset.
        Languages[i]->Id = i;
    }
}

void GameData::InitFontsData()
{
    // The rows are appended below, so without this a second call would list each font twice.
    Fonts.clear();
    for (const FontRow& row : FontRows) {
        const Ref<FontDef> font = New<FontDef>();
        font->Type = row.Type;
        font->FilenameNormal = row.FilenameNormal;
        font->FilenameStylized = row.FilenameStylized;
        Fonts.push_back(font);
    }
}

void GameData::InitStreakData()
{
    // The tokens are turned into texts below, which needs a loaded GameLOC. Until then the call
    // leaves any older labels as they are.
    if (!GameLOC::Current || !GameLOC::Current->initialized)
        return;
    // The exchange empties Streaks before the first label is retired, so the list never holds a
    // retired label. The old list lives on as the range of this loop until the loop ends.
    for (const Ref<StreakLabel>& old : std::exchange(Streaks, {}))
        Objects::Retire(*old);
    for (const StreakRow& row : StreakRows)
        Streaks.push_back(New<StreakLabel>(row.Value, GameCode::TOKEN(row.Token), row.StreakCallout));
}
