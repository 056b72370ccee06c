/*
 * Plays a scene on a map of districts, then lets the player tap on or closes by itself. SetContent
 * starts MapEnterCR, which awaits its parts in order: the thumb for the current level, the falling
 * padlocks, the drone if no district is open, and the attack on the next level. These parts change
 * the flags of the saved nodes along with the views, so PrepareNodes has to draw the starting
 * picture from the flags first. Interaction stays off until the scene is through, which also holds
 * back the countdown in Tick.
 */
#include "UI/Run/UIMap.h"
#include "Data/Colors.h"
#include "Data/CurvesAsset.h"
#include "Data/Defs/LevelDef.h"
#include "Data/GameData.h"
#include "Data/GameParams.h"
#include "Data/Texts/Texts.h"
#include "Data/eAnimTag.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Frame/ZintResources.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Juice/BezierJuice.h"
#include "Presentation/Juice/ColorJuice.h"
#include "Presentation/Juice/Displacement.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Juice/ShakeJuice.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Views/UIMapRefs.h"
#include "Presentation/Views/UINodeRefs.h"
#include "Save/Records/SavedData.h"
#include "Util/ZintRandom.h"

#include "UI/Parts/Shown.h"
#include <numbers>

// Brightness of a district's icon without highlight; the lower one is for districts that show a
// padlock.
constexpr float Dim = 0.8f, ShutDim = 0.55f;
constexpr float GasSpeed = 90; // layout units a second
constexpr float LongestFlight = 3;
constexpr float GassingPace = 0.45f; // the drone's speed over the city, as a share of its usual one
constexpr int GasPuffs = 8;
constexpr float MarchTime = 0.6f; // seconds in which the fighter's pin moves to the next district

SavedLevel& UIMap::Progress()
{
    return GameCode::Game->SaveData->GetLevel();
}

void UIMap::SetContent(Ref<Object> rawContent)
{
    UIElement::SetContent(rawContent);
    // A scene that is still running would work on the same views and flags as the new one. Without
    // content it is just stopped.
    GameCode::Stop(scene);
    if (Content())
        scene = GameCode::Run(MapEnterCR());
}

void UIMap::SetState(eUIElementState newState)
{
    UIElement::SetState(newState);
    if (newState == eUIElementState::Opening || newState == eUIElementState::Opened)
        SetInteractable(false); // until its scene has been played
    if (newState != eUIElementState::Closed)
        return;
    // If the screen closes in the middle of NodeUnlockCR, its copied padlocks would stay on the
    // map. Entries which that routine has already destroyed test as empty and are skipped.
    for (const Ref<UIZintImage>& lock : std::exchange(fallingLocks, {}))
        if (lock)
            GameCode::DestroyIt(&lock->Owner());
}

// The scene may still be running when the screen is out of sight, and is then silent. The pause is
// the least time between two plays of the same sound.
void UIMap::Play(eAudio sound, float volume, float pause) const
{
    if (IsInSight())
        GameCode::Game->Audio->PlayAtMostEvery(pause, sound, volume);
}

void UIMap::SetCallbacks()
{
    Refs()->ContinueButton->SetCallback([this] { ClickedContinue(); });
    SetShown(Refs()->ContinueButton, true);
}

void UIMap::ClickedContinue()
{
    if (!IsOpened())
        return;
    Close();
    GameCode::Game->Audio->Play(eAudio::UIMenuClose);
}

void UIMap::Tick(float dt)
{
    UIElement::Tick(dt);
    // MapEnterCR allows interaction as its last step, so the countdown does not run during the
    // scene.
    if (IsOpened() && IsInteractable())
        GameCode::UI->TickTapToContinue(dt, AutoTapTimer, Refs()->TapText, [this] { ClickedContinue(); });
}

// Districts

Ref<UINodeRefs> UIMap::GetNodeUI(eLevel level) const
{
    // None, or a level without a view on the map, gives null, and the scene's steps then skip
    // their part.
    for (const Ref<UINodeRefs>& node : Refs()->Nodes)
        if (level > eLevel::None && node->GetTypeId() == int(level))
            return node;
    return nullptr;
}

// Locked shows the cover, the plain padlock and the wave needed; Held shows the cover and the
// villain's padlock; Cleared shows the thumb; Open shows none of these. The icon's brightness is
// left alone, so call HighlightNode afterwards: it looks at the padlock.
void UIMap::SetNodeState(UINodeRefs& node, NodeLook look, bool pop)
{
    const bool isShut = look == NodeLook::Locked || look == NodeLook::Held;
    SetShown(node.Cover, isShut);
    SetShown(node.Lock, isShut);
    SetShown(node.Waves, look == NodeLook::Locked);
    SetShown(node.Thumbs, look == NodeLook::Cleared);
    if (isShut) {
        node.Lock->SetSprite(GameCode::UI->GetSprite(look == NodeLook::Locked ? "Map_Lock" : "Map_Lock_Z"));
        // The two padlock pictures need not have the same size.
        node.Lock->SetNativeSize();
    }
    if (look == NodeLook::Locked)
        node.Waves->SetText(
            GameCode::TOKEN("wave_x", GameCode::TEXT_K(GameCode::Game->GetRequiredWave(eLevel(node.GetTypeId())))));
    if (!pop)
        return;
    if (isShut)
        GameCode::JuicePopIt(node.Lock, 0.2f, 0.15f, eTime::Real);
    if (look == NodeLook::Locked)
        GameCode::JuicePopIt(node.Waves, 0.2f, 0.15f, eTime::Real);
    if (look == NodeLook::Cleared)
        GameCode::JuicePopIt(node.Thumbs, 0.2f, 0.15f, eTime::Real);
}

void UIMap::DimAllNodes()
{
    for (const Ref<UINodeRefs>& node : Refs()->Nodes)
        HighlightNode(*node, false);
}

void UIMap::HighlightNode(UINodeRefs& node, bool isActive)
{
    SetShown(node.Highlight, isActive);
    // A highlighted icon has full brightness; otherwise it is 0.55 with a padlock and 0.8 without.
    // The alpha is kept as it is.
    const float light = isActive ? 1 : IsShown(node.Lock) ? ShutDim : Dim;
    node.Icon->SetColor(Color{light, light, light, node.Icon->alpha()});
    if (isActive)
        GameCode::JuiceFadeItRetro(node.Highlight, 0.5f, 1, 0.5f, eTime::Real);
}

// Returns the place of the fighter's pin on a corner of the district, so that its picture and its mark stay free.
static Vec3 PinPlace(const UINodeRefs& node)
{
    constexpr Vec2 Corner{-19, -8};
    return node.RT->TransformPoint(Corner);
}

void UIMap::PrepareNodes()
{
    const UIMapContent& content = *Content();
    Progress().GetNode(content.CurrentLevel);
    Progress().GetNode(content.NextLevel);
    for (const Ref<UINodeRefs>& node : Refs()->Nodes) {
        const eLevel level = eLevel(node->GetTypeId());
        const SavedNode& saved = Progress().GetNode(level);
        const bool isOnTheWay = level == content.CurrentLevel || level == content.NextLevel;
        // The order of the cases counts. A district that has just been unlocked is still drawn as
        // Locked, so that NodeUnlockCR has a padlock to drop. A free one that is neither cleared
        // nor the current or next level is Held.
        const NodeLook look = saved.IsLocked() || saved.NewUnlockFlag ? NodeLook::Locked
            : saved.ThumbsUpFlag                                      ? NodeLook::Cleared
            : isOnTheWay                                              ? NodeLook::Open
                                                                      : NodeLook::Held;
        SetNodeState(*node, look, false);
        SetShown(node->Rays, false);
        node->Title->SetText(LevelDef::GetName(level));
    }
    // Comes after the loop because the brightness depends on the padlocks set there.
    DimAllNodes();
    const Ref<UINodeRefs> current = GetNodeUI(content.CurrentLevel);
    // Without a current district there is no place for the pin; AttackCR shows it again.
    SetShown(Refs()->Fighter, bool(current));
    if (!current)
        return;
    HighlightNode(*current, true);
    Refs()->Fighter->SetPosition(PinPlace(*current));
}

bool UIMap::IsAnyNodeOpen() const
{
    // Open means unlocked and without a thumb. If the current level was the last such district,
    // ThumbsUpCR has just marked it, and the answer is false.
    return std::ranges::any_of(GameCode::Datas->GetLevelList(eSpecialEvent::None), [](eLevel level) {
        const SavedNode& node = Progress().GetNode(level);
        return !node.ThumbsUpFlag && !node.IsLocked();
    });
}

// The scene

void UIMap::ShowNews(const std::string& text, float pop)
{
    const Ref<UIZintText> news = Refs()->NewsText;
    news->Show(text);
    // A pop of 0 or less makes the text fade instead.
    if (pop > 0)
        GameCode::JuicePopIt(news, pop, 0.1f, eTime::Real);
    else
        GameCode::JuiceFadeItRetro(news, 0.5f, 1, 0.5f, eTime::Real);
}

Routine UIMap::MapEnterCR()
{
    const UIMapRefs& views = *Refs();
    SetShown(views.DrZDrone, false);
    SetShown(views.DrZGas, false);
    PrepareNodes();
    ShowNews(GameCode::TOKEN("map_breakingnews"), 0);
    SetShown(views.TapText, false);
    AutoTapTimer = GameParams::AutoTapTime_Map;
    views.TapText->SetText(GameCode::TOKEN("gameover_tap_continue", int(GameParams::AutoTapTime_Map)));
    GameCode::Game->Audio->Play(eAudio::UIMenuOpen);
    co_await GameCode::WaitReal(0.6f);

    co_await ThumbsUpCR();
    co_await UnlockNodesCR();
    // Asked after the two steps above, since both change the flags that count here.
    if (!IsAnyNodeOpen()) {
        co_await GameCode::WaitReal(1.666f);
        co_await DrZGasCR();
    }
    co_await AttackCR();
    // If the screen has gone out of sight meanwhile, it must not sound or become interactive.
    if (!IsInSight())
        co_return;
    SetShown(Refs()->TapText, true);
    GameCode::JuicePopIt(Refs()->TapText, 0.05f, 0.1f, eTime::Real);
    GameCode::Game->Audio->Play(eAudio::SubwayCountdown, 0.5f);
    SetInteractable(true);
}

Routine UIMap::ThumbsUpCR()
{
    const Ref<UINodeRefs> node = GetNodeUI(Content()->CurrentLevel);
    if (!node)
        co_return;
    // Saved before the animation, so the district counts as cleared even if the scene is cut
    // short.
    Progress().GetNode(Content()->CurrentLevel).ThumbsUpFlag = true;
    Play(eAudio::UIRewardAppear);
    HighlightNode(*node, false);
    SetShown(node->Thumbs, true);
    GameCode::JuicePopIt(node->Thumbs, 0.1f, 0.1f, eTime::Real);
    // Not awaited: the rays stay for two seconds while the scene goes on after half a second.
    RunLocal(RaysCR(node->Rays));
    co_await GameCode::WaitReal(0.5f);
}

Routine UIMap::RaysCR(Ref<UIZintImage> rays)
{
    SetShown(rays, true);
    rays->SetAlpha(1);
    GameCode::JuicePopIt(rays, 0.1f, 0.1f, eTime::Real);
    GameCode::JuiceFadeItRetro(rays, 0.5f, 1, 0.25f, eTime::Real);
    co_await GameCode::Wait(2);
    GameCode::JuiceClearRecord(rays);
    GameCode::JuiceFadeItOut(rays, 0.5f, eTime::Real);
}

Routine UIMap::UnlockNodesCR()
{
    bool hasNew = false;
    for (const Ref<SavedNode>& node : Progress().Nodes) {
        // The flag is cleared as it is read, so a padlock falls once and not again at the next
        // visit.
        if (!std::exchange(node->NewUnlockFlag, false))
            continue;
        hasNew = true;
        RunLocal(NodeUnlockCR(node));
    }
    // One fixed wait for all the padlocks, which fall side by side. It is not tied to the end of
    // their routines.
    if (hasNew)
        co_await GameCode::WaitReal(2);
}

// The padlock shakes and falls off. The villain's own padlock is behind it.
Routine UIMap::NodeUnlockCR(Ref<SavedNode> saved)
{
    const Ref<UINodeRefs> node = GetNodeUI(saved->Level);
    if (!node || !IsInSight())
        co_return;
    const RectTransform& place = node->Lock->transform();
    const Ref<UIZintImage> fallen = Scene::Copy(*node->Lock, place.Parent());
    // The copy lies just in front of the real padlock, which can then change its picture behind
    // it.
    fallen->transform().SetSiblingIndex(place.SiblingIndex() + 1);
    fallingLocks.push_back(fallen);
    co_await GameCode::Wait(GameCode::JuiceShakeIt(&fallen->transform(), {1, 1}, 1, eTime::Real));
    // Closing the screen destroys the copy, which can happen during the wait; the same holds for
    // the test after the fall.
    if (!fallen)
        co_return;

    GameCode::UI->SpawnUIAnimation1(fallen, eAnimTag::HitSpark_1, Colors::Yellow, 1);
    Play(eAudio::BattleHit_3);
    SetNodeState(*node, NodeLook::Held, false);
    GameCode::JuicePopIt(node->Lock, 0.15f, 0.1f, eTime::Real);
    const Vec3 start = fallen->position();
    const float way = float(ZintRandom::Inclusive(64, 128));
    // The padlock flies up a little to the right and then drops below. From x 300, y 200 with a
    // way of 100, the control point is (350, 456) and the end is x 400 at the screen's lower edge.
    const Vec3 control{start.x + way / 2, start.y + 256, 0};
    const Ref<BezierJuice> fall = GameCode::JuiceBezierIt(&fallen->transform(),
        GameCode::ToPosition(start.x + way, GameCode::UI->GetRootRect().Min.y), control, 2, Space::World, eTime::Real);
    GameCode::JuiceAccelerate(fall, 4);
    co_await GameCode::Wait(fall);
    if (fallen)
        GameCode::DestroyIt(&fallen->Owner());
}

// When no district is left to be freed, the villain's drone takes the cleared ones back.
Routine UIMap::DrZGasCR()
{
    const Ref<UIZintImage> drone = Refs()->DrZDrone;
    const RectInfo screen = GameCode::UI->GetRootRect();
    SetShown(drone, true);
    Play(eAudio::DrZCopter);
    Play(ZintRandom::RandomValue(GameAudio::DrZShort));
    drone->SetPosition(Vec3(screen.TopRight));
    // A width of 180 layout units takes 2 seconds; 360 would take 4 and is cut to 3. At 3 seconds
    // the puffs come every 0.375 seconds and the thumbs go after 2.25.
    const float seconds = std::min(GameCode::UI->ScaleWorld(screen.Size.x) / GasSpeed, LongestFlight);
    // The control point below the screen bends the path from the top right corner down over the
    // city and up to the top left.
    const Vec3 control{screen.BottomCenter.x, screen.BottomCenter.y - 150, 0};
    const Ref<BezierJuice> flight = GameCode::JuiceBezierIt(
        &drone->transform(), GameCode::ToPosition(screen.TopLeft), control, seconds, Space::World, eTime::Real);
    RunLocal(DropGasCR(seconds / GasPuffs));
    const RoutineHandle takingBack = RunLocal(TakeBackCR(seconds * 0.75f));

    const float speed = flight->Speed;
    co_await GameCode::Wait(flight, 0.2f);
    // Slowed down, the flight lasts longer than the seconds worked out above, but the puffs and
    // TakeBackCR still go by that figure.
    flight->Speed = speed * GassingPace;
    co_await GameCode::Wait(flight, 0.75f);
    flight->Speed = speed;
    Play(ZintRandom::RandomValue(GameAudio::DrZLong));
    co_await GameCode::Wait(flight);
    SetShown(drone, false);
    // AttackCR comes next and opens a district. If TakeBackCR were still running, it could shut
    // that district again.
    co_await Ended(takingBack);
}

Routine UIMap::DropGasCR(float interval)
{
    const Ref<UIMapRefs> views = Refs();
    for (int i = 0; i < GasPuffs && IsInSight(); ++i) {
        // One gas view serves for all puffs and is moved to the drone before each of them.
        views->DrZGas->SetPosition(views->DrZDrone->position());
        GameCode::UI->SpawnUIAnimation3(
            views->DrZGas, {}, eAnimTag::Nothing, Colors::White, eFinishedAction::HideSelf, 1, 1, "PoisonExplosion_2_UI");
        Play(eAudio::SenseiAppear);
        co_await GameCode::Wait(interval);
    }
}

Routine UIMap::TakeBackCR(float delay)
{
    co_await GameCode::WaitReal(delay);
    for (const Ref<UINodeRefs>& node : Refs()->Nodes) {
        // Reading clears the flag, and districts without a thumb keep their look.
        if (!std::exchange(Progress().GetNode(eLevel(node->GetTypeId())).ThumbsUpFlag, false))
            continue;
        SetNodeState(*node, NodeLook::Held, true);
        HighlightNode(*node, false);
        // The districts change in the same frame; the pause of 1 second keeps their sounds from
        // piling up.
        Play(eAudio::BossCrateDoor, 1, 1);
    }
}

Routine UIMap::MoveAroundCR(Ref<Transform> target, Vec2 center, float radius, float speed, float accel, float duration)
{
    const Vec2 start = target->Position2() - center;
    float angle = std::atan2(start.y, start.x);
    for (float time = 0; time < duration && target; time += GameCode::Game->FrameDt) {
        target->SetPosition(center + Vec2{std::cos(angle), std::sin(angle)} * radius);
        angle += speed * GameCode::Game->FrameDt * std::numbers::pi_v<float> / 180;
        speed += accel;
        co_await NextFrame();
    }
}

Routine UIMap::AttackCR()
{
    const Ref<UINodeRefs> node = GetNodeUI(Content()->NextLevel);
    if (!node)
        co_return;
    // Three hits with random gaps of 0.25 to 0.45 seconds, so this part takes between 0.75 and
    // 1.35 seconds.
    for (int hit = 0; hit < 3; ++hit) {
        GameCode::JuicePopIt(node->Icon, 0.15f, 0.1f, eTime::Real);
        GameCode::JuiceColorIt(node->Icon, {}, Colors::Red, 0.05f, {.PingPong = true, .IgnoreAlpha = true, .Time = eTime::Real});
        Play(eAudio::BattleHit_1);
        co_await GameCode::WaitReal(ZintRandom::Inclusive(0.25f, 0.45f));
    }
    // Takes the padlock away before HighlightNode, and also opens a district that TakeBackCR or
    // NodeUnlockCR has left as Held.
    SetNodeState(*node, NodeLook::Open, false);
    HighlightNode(*node, true);
    SetShown(Refs()->Fighter, true);
    GameCode::JuiceMoveItWorld(&Refs()->Fighter->transform(), GameCode::ToPosition(PinPlace(*node).XY()), MarchTime, eTime::Real);
    GameCode::JuicePopIt(node->RT, 0.1f, 0.1f, eTime::Real);
    GameCode::JuiceShakeIt(&node->Icon->transform(), {1, 1}, 1.5f, eTime::Real);
    Play(eAudio::AbilitySuperEnd, 0.65f);
    Play(eAudio::UIWalkieTalkie);
    ShowNews(GameCode::TOKEN("map_attacking", LevelDef::GetName(Content()->NextLevel)), 0.05f);
    // Longer than MarchTime, so the pin has arrived before MapEnterCR shows the tap text.
    co_await GameCode::WaitReal(1);
}
