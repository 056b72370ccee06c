/*
 * Registers samples of what appears during a run: states of the HUD, banners, and the screens
 * between and after levels. Gallery::Open has already filled the HUD, so the HUD samples only
 * show, hide and set single views, mostly without touching the state of the game. The screen
 * samples build a content object and pass it to ShowElement. The callouts differ from both: they
 * are scheduled and appear after the sample has returned.
 */
#include "Combat/Player/PlayerInst.h"
#include "Data/Defs/AbilityDef.h"
#include "Data/Defs/AttackDef.h"
#include "Data/Defs/ScrollDef.h"
#include "Data/GameData.h"
#include "Data/GameMisc.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Gallery.h"
#include "Game/Economy/OfflineSimResult.h"
#include "Game/GameInst.h"
#include "Game/Scenes/Crowd.h"
#include "Online/Settings/ZintServerSettings.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/FloatingTexts/HitStreakText.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Presentation/Views/UILevelCompleteRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Parts/Shown.h"
#include "UI/Run/UIHud.h"

using GameCode::TOKEN;

static void ShowBossButton()
{
    const UIHudRefs& views = *GameCode::UI->Hud->Refs;
    // The wave number, the kills and the wave bar are hidden first, so that they don't show
    // together with the boss button.
    for (const Ref<UIZintText>& label : {views.WaveNumberValue, views.EnemyKillsValue})
        SetShown(label, false);
    for (const Ref<UIZintImage>& image : {views.WaveNumberIcon, views.EnemyKillsIcon})
        SetShown(image, false);
    SetShown(views.WaveBar, false);
    SetShown(views.BossButton, true);
    GameCode::JuiceFadeItRetro(views.BossButtonHighlight, 0.666f, 0.3f, 0.35f);
    SetShown(views.BossSkull_1, true);
    SetShown(views.BossSkull_2, true);
    SetShown(views.BossText, true);
    // The inner TOKEN is resolved first, and its text becomes an argument of the outer one.
    views.BossText->SetText(TOKEN("wave_judged", "1.23K", TOKEN("difficulty_3")));
    views.BossButtonText->SetText(TOKEN("wave_spawn_miniboss"));
    views.BossButtonText->SetColor(Color::Black());
    GameCode::UI->SetButtonType(views.BossButton, "Yellow");
    views.BossButtonHighlight->SetSprite(GameCode::UI->GetSprite("Button_Yellow_Highlight"));
}

static void ShowFrenzy()
{
    const UIHudRefs& views = *GameCode::UI->Hud->Refs;
    // The canvas has to be enabled as well; showing the parts alone is not enough while it is off.
    views.FrenzyCanvas->SetEnabled(true);
    SetShown(views.FrenzySign, true);
    views.FrenzyText->SetText(TOKEN("g_frenzy"));
    SetShown(views.FrenzyX_BG, true);
    SetShown(views.FrenzyX_Fill, true);
    SetShown(views.FrenzyRewardIcon, true);
    views.FrenzyX_Fill->SetWidth(28);
    // The wave bar is reused with other sprites, so the frenzy has no bar of its own to show.
    views.WaveBarBG->SetSprite(GameCode::UI->GetSprite("frenzy_bar_bg"));
    views.WaveBarFill->SetSprite(GameCode::UI->GetSprite("frenzy_bar_fill"));
    views.WaveBarFill->SetWidth(70);
    SetShown(views.BossWaveIcon, false);
    // The sign's text also takes the place of the wave number that FillHud left there.
    views.WaveNumberValue->SetText(TOKEN("g_frenzy"));
}

static void ShowTrain()
{
    const UIHudRefs& views = *GameCode::UI->Hud->Refs;
    // The wave's info and bar give way to the departure views.
    SetShown(views.WaveInfo, false);
    SetShown(views.WaveBar, false);
    SetShown(views.DepartCG, true);
    SetShown(views.DepartKO, true);
    views.DepartDest->SetText(TOKEN("depart_dest", TOKEN("level_name_5")));
    views.DepartTime->SetText(TOKEN("depart_time", "0:27"));
    views.DepartKO->SetText("14 KO");
}

// Both samples get the same content apart from the kind of revive, so any difference between them
// comes from that.
static void ShowGameOver(ReviveType revive)
{
    const Ref<UIGameOverContent> content = New<UIGameOverContent>();
    // The scroll's definition comes from the game's data, the player's own record of it from the
    // save.
    content->ReviveScrollData = GameCode::Datas->Scrolls->GetByType(eScroll::Revive);
    content->PlayerReviveScroll = GameCode::Game->SaveData->GetScroll(eScroll::Revive);
    content->reviveType = revive;
    content->FallsBack = true;
    GameCode::UI->ShowElement(eUIElement::GameOver, true, content);
}

static void ShowLevelComplete()
{
    PlayerInst& fighter = *GameCode::Game->Player;
    // The shadow and the health bar are switched off before the crowd is gathered and the screen
    // comes up over the scene.
    fighter.SetRenderer(eActorRenderer::Shadow | eActorRenderer::HealthBar, false);
    fighter.Refs()->AlertT->SetLocalScale({});
    GatherCrowd(*GameCode::Game);
    GameCode::UI->ShowElement(eUIElement::LevelComplete, true);
    // The cast relies on the screen just shown being the active element.
    const UILevelCompleteRefs& views = *Cast<UILevelCompleteRefs>(GameCode::UI->GetActiveElement()->RefsValue);
    SetShown(views.StageCompleteText, true);
    views.StageCompleteText->SetText(TOKEN("g_stage_complete"));
    const std::pair<eStat, const char*> rows[]
        = {{eStat::EnemiesKilled, "1.23K"}, {eStat::GoldEarned, "45.6M"}, {eStat::HighestStreak, "248"}};
    // Row i goes into the i-th name and value labels, so the screen must have at least as many of
    // them as there are rows. The values are ready-made texts and don't come from the player's
    // stats.
    for (size_t i = 0; i < std::size(rows); ++i) {
        SetShown(views.StatNames[i], true);
        views.StatNames[i]->SetText(GameCode::GetStatName(rows[i].first) + ":");
        views.StatValues[i]->SetText(rows[i].second);
    }
    SetShown(views.ContinueText, true);
}

static void ShowMap()
{
    const Ref<UIMapContent> content = New<UIMapContent>();
    // The two levels differ, so the map has a way to show from one to the other.
    content->CurrentLevel = eLevel::Midtown;
    content->NextLevel = eLevel::Mall;
    GameCode::UI->ShowElement(eUIElement::Map, content);
}

static void ShowWelcomeBack()
{
    const Ref<OfflineSimResult> result = New<OfflineSimResult>();
    // Sets all three flags at once.
    result->Success = result->IsGoldMaxed = result->IsGoldPaid = true;
    result->KillCount = 1920;
    result->WaveAdvance = 3;
    result->GoldEarned = 149'000;
    GameCode::UI->ShowElement(eUIElement::WelcomeBack, result);
}

static void ShowAbilityUnlock()
{
    const Ref<UIAbilityUnlockContent> content = New<UIAbilityUnlockContent>();
    // Takes the first ability of the tier, so the tier must not be empty.
    content->AbilityData = GameCode::Datas->Abilities->GetAllOfTier(eAbilityTier::Fist).front();
    GameCode::UI->ShowElement(eUIElement::AbilityUnlock, content);
}

static void ShowSpecialUnlock()
{
    const Ref<UISpecialUnlockContent> content = New<UISpecialUnlockContent>();
    content->SpecialAttackData = GameCode::Datas->Attacks->SpecialAttacks.front();
    GameCode::UI->ShowElement(eUIElement::SpecialUnlock, content);
}

// Shows the large callouts one after the other, every two seconds. The hit counter beside them shows another of its looks each
// time.
static void ShowCallouts()
{
    // Each step pairs a hit count with the callout to spawn. The array is static because the
    // delayed functions read it after ShowCallouts has returned; this also lets the lambda use it
    // without a capture.
    static constexpr std::pair<int, void (*)()> Steps[] = {{5, [] { GameCode::Game->SpawnStageText(eLevel::Mall); }},
        {12, [] { GameCode::Game->SpawnLevelUpText(GameCode::Game->Player->Position().x); }},
        {24, [] { GameCode::Game->SpawnPickupText(ePickup(3)); }}, {44, [] {}}, {128, [] { GameCode::Game->SpawnFightText(); }}};
    // The delays are 2 * i + 1, so the five steps come after 1, 3, 5, 7 and 9. The index is
    // captured by value, as the loop is long over when they run.
    for (int i = 0; i < std::ssize(Steps); ++i)
        GameCode::RunDelayed(float(2 * i) + 1, [i] {
            // The step with 44 hits has an empty function: only the counter changes then.
            Steps[i].second();
            GameCode::Game->Player->HitStreak = Steps[i].first;
            // The counter borrows the place of the first event button, read when the step runs.
            const Vec3 place = GameCode::UI->Hud->Refs->EventButton_1->position();
            GameCode::UI->HitText->Begin(TOKEN("x_hits", Steps[i].first), place, true, Color::White(), Color::White());
        });
}

// "Hud" does nothing by itself, since Gallery::Open has filled the HUD before it calls a sample.
static const Gallery::Samples samples({
    {"Hud", [] {}},
    {"HudBoss", ShowBossButton},
    {"HudCallouts", ShowCallouts},
    {"HudFrenzy", ShowFrenzy},
    {"HudTrain", ShowTrain},
    {"Banner", [] { GameCode::UI->ShowSpecialEvent(TOKEN("subway_fight_begin"), false, 1); }},
    {"BannerEnd", [] { GameCode::UI->ShowSpecialEvent(TOKEN("subway_fight_end", "#FFFF00FF", "#FFFFFFFF", 14), false, 1); }},
    {"Pointer", [] { GameCode::UI->PointAt(GameCode::UI->Hud->Refs->ShopButton, {}); }},
    {"GameOver", [] { ShowGameOver(ReviveType::Gems); }},
    {"GameOverAd", [] { ShowGameOver(ReviveType::AdWatch); }},
    {"LevelComplete", ShowLevelComplete},
    {"Loading", [] { GameCode::UI->ShowElement(eUIElement::Loading, true); }},
    {"AbilityUnlock", ShowAbilityUnlock},
    {"SpecialUnlock", ShowSpecialUnlock},
    {"IntroScreen", [] { GameCode::UI->ShowElement(eUIElement::IntroScreen, true, New<UIIntroContent>()); }},
    {"Map", ShowMap},
    {"WelcomeBack", ShowWelcomeBack},
});
