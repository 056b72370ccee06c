/*
 * Shows the hit count on a label and, once the count starts to fade, turns it into praise and a
 * saved best. Begin starts the FadingText with new words, and Tick advances it each frame. A
 * streak ends on the tick that takes the text from Visible to FadingOut: it is praised first and
 * then recorded, because recording sets the player's HitStreak to zero. BreakOff records and hides
 * without praise.
 */
#include "Presentation/FloatingTexts/HitStreakText.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Colors.h"
#include "Data/Defs/FontDef.h"
#include "Data/Defs/StreakLabel.h"
#include "Data/GameData.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameCamera.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Controls/UIZintText.h"
#include "Presentation/FloatingTexts/FightLayout.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Save/Records/SavedData.h"
#include "Save/Records/SavedLevel.h"
#include "UI/Font.h"
#include "UI/Run/UIHud.h"
#include "Util/ZintRandom.h"

constexpr float RiseOut = 8; // units a frame at the end
constexpr int PraiseSize = 17;

// How the counter and the praise look when the streak has reached From hits. The counter gains an underline, then a low fire, and
// grows; the background of the praise changes with it.
struct Heat {
    int From;
    int Size;
    const char* Look;
    const char* PraiseLook;
};

static const Heat& HeatOf(int streak)
{
    // Sorted from the highest From down, since the search stops at the first match: a streak of 35
    // fails 50 and passes 30, which gives size 17 and CounterFlames. The last entry must start at
    // 0, or a short streak would match nothing and the end iterator would be dereferenced.
    static constexpr Heat Heats[] = {{50, 22, "CounterInferno", "PraiseInferno"}, {30, 17, "CounterFlames", "PraiseSparks"},
        {20, 17, "CounterGold", "PraiseSparks"}, {10, 17, "CounterGold", "TitlePraise"}, {0, 17, "Counter", "TitlePraise"}};
    return *std::ranges::find_if(Heats, [=](const Heat& it) { return std::max(streak, 0) >= it.From; });
}

HitStreakText::HitStreakText(const Ref<UIZintText>& label)
{
    Text.TextLabel = label;
    Text.ColorSpeed = 0.25f;
    Text.PopInScale = 1.2f;
    Text.VisibleDuration = 1.25f;
}

static Ref<Font> GetCounterFont()
{
    const eLanguage language = GameCode::Game->SaveData->Language;
    const bool hasManySigns = language == eLanguage::Chinese || language == eLanguage::Korean || language == eLanguage::Japanese;
    const Ref<FontDef> font = GameCode::Datas->GetFont(hasManySigns ? eFontType::Other : eFontType::Sonic);
    if (!font)
        return nullptr;
    return hasManySigns ? font->GetStylizedAsset() : font->GetNormalAsset();
}

static void ShowWithSmallWords(UIZintText& label, std::string_view text)
{
    constexpr const char* Digits = "0123456789";
    // For "Hits 25!" first is 5 and end is 7, so only 25 keeps the label's size. Without digits
    // end wraps round to 0, but the check on first returns before it is used.
    const size_t first = text.find_first_of(Digits), end = text.find_last_of(Digits) + 1;
    if (first == std::string::npos)
        return label.Show(text);
    fmt::memory_buffer tagged; // on the stack, because this runs at every blow
    fmt::format_to(std::back_inserter(tagged), "<size=12>{}</size>{}<size=12>{}</size>", text.substr(0, first),
        text.substr(first, end - first), text.substr(end));
    label.Show({tagged.data(), tagged.size()});
}

void HitStreakText::Begin(const std::string& text, Vec3 spawnPos, bool isStreak, Color c1, Color c2, int fontSize)
{
    IsStreakText = isStreak;
    UIZintText& label = *Text.TextLabel;
    if (isStreak)
        ShowWithSmallWords(label, text);
    else
        label.Show(text);
    // With no font for the language, the label keeps the one it has.
    if (const Ref<Font> font = GetCounterFont())
        label.SetFont(font);
    if (fontSize > 0)
        label.SetSize(fontSize);
    label.SetPosition(spawnPos);
    if (isStreak) {
        // The heat comes from the player's HitStreak and not from the text, so the count must be
        // raised before this call. Its size replaces the fontSize set above.
        const Heat& heat = HeatOf(GameCode::Game->Player->HitStreak);
        label.SetSize(heat.Size);
        FightLayout::Dress(Text.TextLabel, heat.Look);
    }
    Text.HitColor1 = c1;
    Text.HitColor2 = c2;
    Text.Begin();
}

void HitStreakText::Tick(float dt)
{
    const eFadeState before = Text.HitState;
    // The lift grows as HitTicker falls: 2 units at 0.75, the full 8 at 0.
    if (before == eFadeState::FadingOut)
        Text.HitOriginalPos.y += RiseOut * (1 - Text.HitTicker);
    Text.Tick(dt);
    if (!IsStreakText || before != eFadeState::Visible || Text.HitState != eFadeState::FadingOut)
        return;
    CallOut(GameCode::Game->Player->HitStreak);
    RecordStreak();
}

void HitStreakText::BreakOff()
{
    RecordStreak();
    Text.Hide();
}

void HitStreakText::RecordStreak()
{
    int& best = GameCode::Game->SaveData->GetLevel().SessionHitStreak;
    // With a best of 12 and a streak of 20 this stores 20 and clears the streak, so a second call
    // changes nothing.
    best = std::max(best, std::exchange(GameCode::Game->Player->HitStreak, 0));
}

void HitStreakText::CallOut(int streak)
{
    const List<Ref<StreakLabel>>& labels = GameCode::Datas->Streaks;
    // Searching from the back relies on labels sorted by rising Value: with labels at 10, 20 and
    // 30, a streak of 25 gets the one at 20. Below the lowest Value there is neither praise nor
    // sound.
    const auto found
        = std::find_if(labels.rbegin(), labels.rend(), [=](const Ref<StreakLabel>& it) { return streak >= it->Value; });
    if (found == labels.rend())
        return;
    SpawnStreakText((*found)->Text, streak);
    GameCode::Game->Audio->PlayAtMostEvery(1, (*found)->StreakCallout, 0.65f);
    GameCode::Game->Audio->PlayAtMostEvery(1, eAudio::UICollect2, 0.4f);
}

void HitStreakText::SpawnStreakText(const std::string& words, int streak)
{
    Vec3 point = GameCode::Game->Camera->ViewportToWorldPoint({0.5f, 0.566f});
    point.y -= float(ZintRandom::Inclusive(0, 2));
    const Ref<UIZintText>& label = GameCode::UI->Hud->Refs->StreakText;
    FightLayout::Dress(label, HeatOf(streak).PraiseLook);
    GameCode::UI->SpawnText(label, words, point, {.Size = PraiseSize, .Pop = 0.8f});
}
