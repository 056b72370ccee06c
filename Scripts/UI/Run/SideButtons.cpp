/*
 * Fades buttons that lie over the fighter, his health bar or an enemy, so that the fight stays
 * visible. Tick passes each button to Fade, which compares it with these boxes in UI space. Its
 * alpha then moves a step towards ClearAlpha or back to 1.
 */
#include "UI/Run/SideButtons.h"
#include "Combat/Actors/CollisionBox.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerInst.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Game/World/GameCamera.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Views/UIActionSlotRefs.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Render/SpriteRenderer.h"
#include "UI/Canvas.h"
#include "Util/ZintMath.h"

constexpr float ClearAlpha = 0.25f;
constexpr float FadeSpeed = 6; // change of a button's alpha per second

static bool Covers(const RectTransform& button, const Bounds& body)
{
    const Rect local = button.LocalRect();
    const Vec3 low = GameCode::GetUIPoint(body.Min()), high = GameCode::GetUIPoint(body.Max());
    return ZintMath::IsOverlappingAABB(
        button.TransformPoint(local.Min()).XY(), button.TransformPoint(local.Max()).XY(), low.XY(), high.XY());
}

static bool HidesSomebody(const RectTransform& button)
{
    const GameInst& game = *GameCode::Game;
    const PlayerRefs& fighter = *game.Player->Refs();
    if (Covers(button, fighter.HitBox->Update()) || Covers(button, fighter.HealthBarBG->GetBounds()))
        return true;
    return std::ranges::any_of(
        game.Battle->Enemies, [&](const Ref<EnemyInst>& enemy) { return Covers(button, enemy->RefsValue->HitBox->Update()); });
}

static void Fade(const Transform& button, float dt)
{
    // Without a CanvasGroup there is no alpha to change, and an inactive button keeps its last
    // one.
    CanvasGroup* const group = button.Owner().Find<CanvasGroup>();
    if (!group || !button.Owner().IsActiveInScene())
        return;
    const float goal = HidesSomebody(static_cast<const RectTransform&>(button)) ? ClearAlpha : 1;
    // The clamp limits the step and also stops at the goal. With dt at 0.02 a step is at most
    // 0.12, and the way from 1 to 0.25 takes about 0.125 seconds.
    group->Alpha += std::clamp(goal - group->Alpha, -FadeSpeed * dt, FadeSpeed * dt);
}

void SideButtons::Tick(const UIHudRefs& hud, float dt)
{
    // HidesSomebody uses the battle, the player and his views without checks of its own.
    if (!GameCode::Game->Battle || !GameCode::Game->Player || !GameCode::Game->Player->RefsValue)
        return;
    for (const Ref<UIActionSlotRefs>& slot : GameCode::UI->ActionSlots)
        Fade(slot->GetTransform(), dt);
    for (const Component* button : {static_cast<const Component*>(hud.EventButton_1.Get()),
             static_cast<const Component*>(hud.EventButton_2.Get()), static_cast<const Component*>(hud.BundleTimeBG.Get())})
        Fade(button->GetTransform(), dt);
}
