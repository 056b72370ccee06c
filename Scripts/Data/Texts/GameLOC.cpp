/*
 * Loads the text table of the chosen language, with English as a reserve, and searches such tables
 * for tokens. Initialize calls LoadLanguage, which fetches a file and hands its text to
 * ParseTable. The search looks only in the table it is given, so the caller has to try the primary
 * table first and the backup after it.
 */
#include "Data/Texts/GameLOC.h"

#include "Assets/Asset.h"
#include "Assets/Bundle.h"
#include "Frame/Globals.h"
#include "Frame/ZintResources.h"
#include "Game/GameInst.h"
#include "UI/Font.h"
#include "Util/ZintStringExtensions.h"

namespace {

Ref<ZintResources> Resources()
{
    return GameCode::Game ? GameCode::Game->Resources : nullptr;
}

// Chinese, Korean and Japanese share characters, but draw them differently. Returns the language whose shapes are used.
std::string_view ShapesFor(eLanguage language)
{
    return language == eLanguage::Chinese ? "zh-Hans" : language == eLanguage::Korean ? "ko" : "ja";
}

}

void GameLOC::Initialize(eLanguage language)
{
    // The name of the enum value is also the name of the file, so the two have to be renamed
    // together.
    PrimaryLanguage = LoadLanguage(EnumName(language));
    if (language != eLanguage::English)
        BackupLanguage = LoadLanguage(EnumName(eLanguage::English));
    // Comes after both loads, which still need the bundle. The tables hold their own copies of the
    // texts.
    if (const Ref<ZintResources> resources = Resources())
        resources->UnloadBundle(AB::loc);
    Font::SetLanguage(ShapesFor(language));
    initialized = true;
}

// The line "a;b;c" gives the token "a" and the text "b;c". A line without a semicolon is skipped,
// and of two equal tokens the later one wins.
TextTable GameLOC::ParseTable(std::string_view file)
{
    TextTable table;
    file = Trimmed(file);
    while (!file.empty()) {
        const size_t end = file.find('\n');
        std::string_view line = file.substr(0, end);
        // The last line may have no line break. Adding 1 to npos would wrap round to 0 and the
        // loop would never end.
        file.remove_prefix(end == file.npos ? file.size() : end + 1);
        if (line.ends_with('\r'))
            line.remove_suffix(1);
        if (const size_t cut = line.find(';'); cut != line.npos)
            table.insert_or_assign(std::string(line.substr(0, cut)), std::string(line.substr(cut + 1)));
    }
    return table;
}

TextTable GameLOC::LoadLanguage(std::string_view language)
{
    Ref<TextAsset> file;
    if (const Ref<ZintResources> resources = Resources())
        file = resources->GetAsset<TextAsset>(AB::loc, language, ".csv");
    else if (const Ref<Bundle> bundle = Bundle::Load(ZintResources::GetBundlePath("loc"))) // before the session begins
        file = Cast<TextAsset>(bundle->LoadAsset(language));
    return file ? ParseTable(file->Text) : TextTable();
}

bool GameLOC::TryGetTokenValue(const TextTable& lookup, std::string_view token, std::string& result)
{
    // After a failed search the result is empty, not what the caller had in it before.
    result.clear();
    if (token.empty())
        return false;
    const auto found = lookup.find(token);
    if (found == lookup.end())
        return false;
    result = found->second;
    return true;
}
