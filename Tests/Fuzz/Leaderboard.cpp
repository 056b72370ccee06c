// Reads any text as the server's leaderboard, and prepares the names for the labels.
#include "Core/Text.h"
#include "Fuzz.h"
#include "Online/Server/ForeignTexts.h"
#include "Online/Server/LBInfo.h"
#include "Types/Json.h"

void Start() { }

void Run(std::span<const uint8_t> bytes)
{
    LBInfo info;
    try {
        Json::ReadText(AsText(bytes), info);
    } catch (const std::exception&) {
        return;
    }
    LBInfo again;
    Json::ReadText(Json::WriteText(info), again);
    Require(Json::WriteText(again) == Json::WriteText(info), "what was read can be written and read again");

    info.TopRows.push_back(info.PlayerRow);
    for (const LBRow& row : info.TopRows) {
        const RichText shown = RichText::Parse(ForeignTexts::PlayerName(row.PlayerName));
        Require(shown.Parts.size() == 1 && shown.Plain.find('\n') == shown.Plain.npos, "a name has one line and no tags");
        Require(Text::Printable(shown.Plain, shown.Plain.size()) == shown.Plain, "nothing in it leaves its line");
        Require(Text::IsWellFormed(shown.Plain) && shown.Plain.size() <= 160, "and is cut between two letters");
    }
}
