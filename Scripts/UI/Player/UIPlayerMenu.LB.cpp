/*
 * Runs the leaderboard tab: it shows the rows, asks for a name, or offers another fetch. SelectLB
 * picks one of these from the saved name, the server's refresh state and LBList, and the chosen
 * view sets LBSubmissionMode, which decides what the button does. From there a coroutine sends the
 * name or the score and then fetches rows into LBList. Both coroutines end in FinishLB, which on
 * success selects the current tab again, so that the new rows appear if it is this one. While
 * LBIsLoading is set, SelectLB changes nothing.
 */
#include "UI/Player/UIPlayerMenu.h"
#include "Core/Text.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Online/Server/ForeignTexts.h"
#include "Online/Server/GameServer.h"
#include "Online/Services/ZintSOCIAL.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Views/UILBRefs.h"
#include "Presentation/Views/UIPlayerMenuRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Controls.h"
#include "UI/Parts/Shown.h"
#include "Util/ZintStringExtensions.h"
#include "Util/ZintUtils.Text.h"

using GameCode::Game;
using GameCode::Server;
using GameCode::TOKEN;

constexpr size_t LBTab = size_t(UIPlayerMenu::eTab::LB);
constexpr int LongestName = 26;
constexpr int Trophies = 3;

// Players with one of these names are shown with a special face.
constexpr std::pair<std::string_view, std::string_view> SpecialFaces[]
    = {{"drz", "DrZ_Face"}, {"velvet", "SecretFace_1"}, {"rumble", "PlayerFace_1"}, {"punchbag", "PlayerFace_4"}};

static UIZintScrollviewPooled& ListOf(const UIPlayerMenuRefs& views)
{
    return *Cast<UIZintScrollviewPooled>(views.TabSVs[LBTab]);
}

void UIPlayerMenu::OnLBLoaded()
{
    const UIPlayerMenuRefs& views = *Refs();
    ListOf(views).Initialize(views.TabLayouts[LBTab], views.LBRefs);
    LBLoading(false);
}

void UIPlayerMenu::SetLBCallbacks()
{
    Refs()->LBSubmitButton->SetCallback([this] { ClickedLBSubmit(); });
    // Clearing first keeps a second call from stacking handlers, which would run each action
    // twice.
    Refs()->LBInputField->OnChange.Clear();
    Refs()->LBInputField->OnChange.Add([this](const std::string&) { LBError({}); }); // the error was about the earlier text
    Refs()->LBInputField->OnEnter.Clear();
    Refs()->LBInputField->OnEnter.Add([this] { Refs()->LBSubmitButton->Click(); });
}

void UIPlayerMenu::TickLB()
{
    const float progress = Server->LBRefreshProgress();
    Refs()->LBRefresh->FillAmount = progress;
    // Hides a full bar: it would look as if the tab was still loading.
    Refs()->LBRefresh->GetTransform().Parent()->Owner().SetActive(progress < 1);
}

// What the tab shows

void UIPlayerMenu::SelectLB()
{
    if (LBIsLoading)
        return;
    const UIPlayerMenuRefs& views = *Refs();
    const bool hasName = Game->SaveData->HasValidName();
    // With a name and rows but a refresh due, the list stays hidden and OfferLBRetry starts the
    // fetch itself. Without a name, the rows don't matter.
    const bool showsList = hasName && !Server->LBShouldRefresh() && !LBList.empty();
    SetShown(views.LBHeader, showsList);
    SetShown(views.TabSVs[LBTab], showsList);
    SetShown(views.LBInput, !hasName);
    SetShown(views.LBSubmit, !showsList);
    if (showsList)
        ShowLBList();
    else if (hasName)
        OfferLBRetry();
    else
        AskForLBName();
    Game->SeenLBTab = true;
}

void UIPlayerMenu::ShowLBList()
{
    const UIPlayerMenuRefs& views = *Refs();
    LBSubmissionMode = eLBSubmit::None;
    LBError({});
    for (size_t column = 0; column < views.LBColumns.size(); ++column)
        views.LBColumns[column]->SetText(TOKEN(fmt::format("lb_column_{}", column + 1)));
    ListOf(views).Set(LBList.Count(), [this](ISVItem& view, int index) { SVPopulateLB(view, index); });
    ListOf(views).PopulateItems();
}

void UIPlayerMenu::OfferLBRetry()
{
    LBSubmissionMode = eLBSubmit::RetryFetch;
    // LBRefetchCR clears this error when it starts, so it stays only if LBList is empty and no
    // refresh is due. The button then allows a retry by hand.
    LBError("lb_error_nodata");
    Refs()->LBSubmitText->SetText(TOKEN("g_retry"));
    if (Server->LBShouldRefresh())
        GameCode::Run(LBRefetchCR());
}

void UIPlayerMenu::AskForLBName()
{
    const UIPlayerMenuRefs& views = *Refs();
    LBSubmissionMode = eLBSubmit::SubmitName;
    views.LBEnterName->SetText(TOKEN("leaderboard_name"));
    views.LBSubmitText->SetText(TOKEN("g_submit"));
    LBError({});
    InputField& field = *views.LBInputField;
    if (!field.Interactable)
        return;
    field.SetText(ZintSOCIAL::GetUsername());
    field.Limit = LongestName;
    field.Validate = [this](const std::string& text, int index, char32_t character) {
        const char32_t accepted = LBValidateInput(text, index, character);
        if (!accepted)
            LBError("lb_error_symbol");
        return accepted;
    };
    field.Select();
}

void UIPlayerMenu::LBLoading(bool isLoading)
{
    LBIsLoading = isLoading;
    SetShown(Refs()->LBLoading, isLoading);
    SetShown(Refs()->LBSubmitButton, !isLoading);
}

void UIPlayerMenu::LBError(std::string_view token, int code)
{
    SetShown(Refs()->LBError, !token.empty());
    if (!token.empty())
        Refs()->LBError->SetText(code == 0 ? TOKEN(token) : TOKEN(token, code));
}

// The name

static std::u32string Characters(std::string_view text)
{
    std::u32string characters;
    // Text::Next moves position forward, so the loop has no step of its own. The result is indexed
    // by character, not by byte: é is one entry here but two bytes in UTF-8.
    for (size_t position = 0; position < text.size();)
        characters += Text::Next(text, position);
    return characters;
}

static std::string Joined(std::u32string_view characters)
{
    std::string text;
    for (const char32_t character : characters)
        Text::Append(text, character);
    return text;
}

static bool IsFiller(char32_t character)
{
    return Text::IsBlank(character) || Text::IsSymbolOrPunctuation(character);
}

bool UIPlayerMenu::LBIsValidSymbol(char32_t character)
{
    return std::ranges::count(LBAcceptedSymbls, character) > 0;
}

// Refuses blanks, symbols and punctuation, except for the accepted symbols. Such a symbol is
// refused only if the character at index or the one after it is an accepted symbol too. With "ab_"
// and index 3, both places are clamped to 2, the underscore, so another underscore returns 0.
char32_t UIPlayerMenu::LBValidateInput(const std::string& text, int index, char32_t character)
{
    Game->Audio->Play(eAudio::UIClick_3);
    if (!LBIsValidSymbol(character))
        return IsFiller(character) ? 0 : character;
    const std::u32string written = Characters(text);
    const auto isSymbolAt
        = [&](int place) { return LBIsValidSymbol(written[size_t(std::clamp(place, 0, int(written.size()) - 1))]); };
    // The test for an empty text must come first: the clamp's upper bound would be -1, below its
    // lower bound.
    return written.empty() || !(isSymbolAt(index) || isSymbolAt(index + 1)) ? character : 0;
}

// Returns the name with single blanks, without blanks at its ends, and without a symbol at its end.
static std::u32string Tidied(std::string_view typed)
{
    std::u32string name = Characters(RemoveMultiWhitespaces(typed));
    name.erase(name.begin(), std::ranges::find_if_not(name, Text::IsBlank));
    // Blanks go before the symbol, so that "ab_ " becomes "ab_" and then "ab".
    while (!name.empty() && Text::IsBlank(name.back()))
        name.pop_back();
    if (!name.empty() && UIPlayerMenu::LBIsValidSymbol(name.back()))
        name.pop_back();
    return name;
}

// Asks for at least two characters and one letter: "a" and "12" fail. Fillers are removed from
// this copy before the bad word check, so "ab-cd" is tested as "abcd" while the submitted name
// keeps its hyphen.
static bool IsFitToShow(std::u32string name)
{
    if (name.size() <= 1 || std::ranges::none_of(name, Text::IsLetter))
        return false;
    std::erase_if(name, IsFiller);
    return !ZintUtils::HasBadWord(Text::Lower(Joined(name)));
}

void UIPlayerMenu::SubmitLBName()
{
    const std::u32string name = Tidied(Refs()->LBInputField->Text());
    if (IsFitToShow(name)) {
        GameCode::Run(LBSubmitNameCR(Joined(name)));
        return;
    }
    LBError("lb_error_badname");
    Refs()->LBInputField->Select();
}

// Asking the server

void UIPlayerMenu::ClickedLBSubmit()
{
    if (LBSubmissionMode == eLBSubmit::SubmitName)
        SubmitLBName();
    else if (LBSubmissionMode == eLBSubmit::RetryFetch)
        GameCode::Run(LBRefetchCR());
}

Routine UIPlayerMenu::WaitForLBCR(std::function<void(GameServer::LBResult)> request, eLBErrorCode& code)
{
    // Owned by the callback as well, so a reply can still be stored if this coroutine is gone by
    // then. If the reply comes before request returns, the loop below does not wait.
    const auto result = std::make_shared<std::optional<eLBErrorCode>>();
    request([result](eLBErrorCode given) { *result = given; });
    // There is no time limit here, so a request has to call back on failure too.
    while (!*result)
        co_await NextFrame();
    if (LBFakeWait > 0)
        co_await GameCode::WaitReal(LBFakeWait);
    code = **result;
}

Routine UIPlayerMenu::ReportAndFetchLBCR(Ref<SavedData> data, bool reports, eLBErrorCode& code)
{
    // The report may be skipped, and the check below must then let the fetch go ahead. A failed
    // report keeps its code and prevents the fetch.
    code = eLBErrorCode::Success;
    if (reports)
        co_await WaitForLBCR([data](auto result) { Server->LBReport(*data, data->GetHighestWave(), result); }, code);
    if (code != eLBErrorCode::Success)
        co_return;
    const GameServer::LBRows take = [this](const LBInfo& info) { LBPopulateList(info); };
    co_await WaitForLBCR([&](auto result) { Server->LBFetch(*data, take, result); }, code);
}

// The parameters are taken by value because they are still used after the waits, when the caller's
// arguments may be gone.
Routine UIPlayerMenu::LBSubmitNameCR(std::string name, Ref<SavedData> data)
{
    if (!data)
        data = Game->SaveData;
    LBLoading(true);
    LBError({});
    Refs()->LBInputField->Interactable = false;
    eLBErrorCode code{};
    co_await WaitForLBCR([&](auto result) { Server->LBTrySetName(*data, name, result); }, code);
    // The name is saved only once the server has taken it, so a refused name leaves the save as it
    // was.
    if (code == eLBErrorCode::Success) {
        data->SetPlayerName(name);
        Game->SaveGame(data, true);
        co_await ReportAndFetchLBCR(data, true, code);
    }
    Refs()->LBInputField->Interactable = true;
    FinishLB(code);
}

Routine UIPlayerMenu::LBRefetchCR()
{
    LBLoading(true);
    LBError({});
    eLBErrorCode code{};
    // The wave is reported only if it differs from the last reported score; otherwise the rows are
    // fetched directly.
    co_await ReportAndFetchLBCR(Game->SaveData, Game->SaveData->GetHighestWave() != Server->LBLastReportedScore, code);
    FinishLB(code);
}

void UIPlayerMenu::FinishLB(eLBErrorCode code)
{
    // Has to come before RefreshTab: SelectLB returns at once while LBIsLoading is set, and the
    // new rows would not be shown.
    LBLoading(false);
    if (code == eLBErrorCode::Success)
        RefreshTab();
    else if (code == eLBErrorCode::FailedToSetName_NoSuccess)
        LBError("lb_error_dupname");
    else
        LBError("lb_error_server", int(code));
}

// The rows

void UIPlayerMenu::LBPopulateList(const LBInfo& info)
{
    // Replaces the whole list, so own rows from earlier fetches can't pile up. With LBPlayerRank
    // at 6, a player ranked 7 gets his row in front, while for rank 6 or better nothing is added.
    LBList = info.TopRows;
    if (info.PlayerRow.Rank > LBPlayerRank)
        LBList.insert(LBList.begin(), info.PlayerRow);
}

void UIPlayerMenu::SVPopulateLB(ISVItem& view, int dataIndex)
{
    PopulateLBRowUI(LBList[size_t(dataIndex)], dynamic_cast<UILBRefs&>(view));
}

void UIPlayerMenu::PopulateLBRowUI(const LBRow& row, const UILBRefs& view)
{
    SavedData& data = *Game->SaveData;
    // A player id of 0 matches no row, not even one that carries 0 itself.
    const bool isOwn = data.PlayerId != 0 && row.PlayerId == data.PlayerId;
    view.Name->SetText(ForeignTexts::PlayerName(row.PlayerName) + (isOwn ? " " + TOKEN("g_you") : ""));
    view.Score->SetText(GameCode::TEXT_K(row.Score));
    view.Icon->SetSprite(LBGetIcon(row.PlayerName, isOwn ? GameInst::GetLBHeadId(data) : row.HeadGearId));
    view.BG->SetSprite(LBGetBG(row.Rank, isOwn));
    const bool hasTrophy = row.Rank >= 1 && row.Rank <= Trophies;
    // Rows are reused by the pooled list, so both views are set each time. Otherwise a trophy
    // could stay on a row that now shows rank 4.
    SetShown(view.Trophy, hasTrophy);
    SetShown(view.Rank, !hasTrophy);
    if (hasTrophy)
        view.Trophy->SetSprite(GameCode::UI->GetSprite(fmt::format("Trophy_0{}", row.Rank)));
    else
        view.Rank->SetText(GameCode::TEXT(row.Rank));
}

Ref<Sprite> UIPlayerMenu::LBGetIcon(std::string_view playerName, int headGearId)
{
    for (const auto& [name, face] : SpecialFaces)
        if (EqualsCI(playerName, name))
            return GameCode::UI->GetSprite(face);
    return GameCode::UI->GetSprite(fmt::format("Gear_LB_{}", headGearId));
}

Ref<Sprite> UIPlayerMenu::LBGetBG(int rank, bool isPlayerRow)
{
    constexpr std::string_view podium[Trophies] = {"Backing_Entry9", "Backing_Entry10", "Backing_Entry11"};
    // The podium comes before the check for the own row, so a player in second place gets
    // Backing_Entry10, not Backing_Entry4. The range test also keeps rank - 1 between 0 and 2.
    return GameCode::UI->GetSprite(rank >= 1 && rank <= Trophies ? podium[rank - 1]
            : isPlayerRow                                        ? "Backing_Entry4"
                                                                 : "Backing_Entry2");
}
