#include "Presentation/FloatingTexts/FightLayout.h"
#include "Combat/Battle/GameBattle.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Views/UICmpBarRefs.h"
#include "Presentation/Views/UIRootRefs.h"
#include "UI/Canvas.h"
#include "Util/ListPool.h"

constexpr int MostBars = 3;
constexpr float BarReach = 6, BossBarReach = 120; // how far a bar may be moved; further away it would seem to be another enemy's
constexpr float BarPause = 0.4f;                  // a bar that was hidden stays hidden at least this long, or it would flicker
constexpr float BarLift = 2;                      // enemies' heads are drawn higher than their hit boxes
constexpr float BossBarLinger = 1.2f; // seconds that a boss's bar stays after a hit, or it would blink between two blows
constexpr float BossBarShift = 6;     // the boss's portrait at the left end moves the bar's middle
constexpr float BossChin = 14, BossPortrait = 36; // the part of the boss's portrait that hangs below his bar
constexpr Vec2 BarMargin{2, 1.5f};
// How far a bar must have faded in to be drawn; it is drawn opaque, or the colours behind it would show through.
constexpr float Ajar = 0.15f;

// Shows the health bars. In a crowd, only the enemies who were hit last have one.
void FightLayout::PlaceBars(bool ofBosses)
{
    PooledList<UICmpBarRefs*> bars = ListPool::Get<UICmpBarRefs*>();
    for (Transform* child : GameCode::UI->RootRefs->CmpParent->Children())
        if (const Ref<UICmpBarRefs> bar = child->Owner().Find<UICmpBarRefs>(); bar && bar->IsOfBoss == ofBosses)
            bars.push_back(bar.Get());
    std::ranges::sort(bars, std::greater(), &UICmpBarRefs::HitTime);
    const size_t before = room.Count();
    if (!ofBosses)
        TakeHeads();
    const size_t after = room.Count();
    const float now = GameCode::Game->FrameTimeUnscaled;
    int shown = 0;
    for (UICmpBarRefs* bar : bars) {
        const bool wasShown = bar->BarGroup->Alpha > 0, mayShow = wasShown || now - bar->LeaveTime > BarPause;
        const bool shows = shown < MostBars && mayShow && PlaceBar(*bar);
        if (wasShown && !shows)
            bar->LeaveTime = now;
        bar->BarGroup->Alpha = shows ? 1 : 0;
        shown += shows;
    }
    // Only the bars always avoid heads. PlaceText takes the heads again for texts that avoid them.
    room.Release(before, after);
}

// Returns whether the bar is shown. A boss's bar hangs in the middle of the top row, under his name; between two blows only his
// portrait stays there. A bar disappears when its owner has no health left.
bool FightLayout::PlaceBar(UICmpBarRefs& bar)
{
    const Ref<GameBattle>& battle = GameCode::Game->Battle;
    const bool isFought = bar.IsOfBoss && GameCode::Game->IsPlaying() && battle && battle->IsFightingBOMB();
    const bool lingers = isFought && GameCode::Game->FrameTimeUnscaled - bar.HitTime < BossBarLinger;
    const bool isOpen = bar.Openness >= Ajar || lingers;
    if ((!isOpen && !isFought) || bar.BarFill->FillAmount <= 0) {
        bar.Berth = {};
        return false;
    }
    bar.Trough->Alpha = isOpen ? 1 : 0;
    auto& rect = static_cast<RectTransform&>(*bar.T);
    const Rect field = room.Field(), own = Around(rect.Position().XY() / unit, rect.Size() + BarMargin * 2);
    const Vec2 home
        = bar.IsOfBoss ? Vec2{field.Center().x + BossBarShift - own.Center().x, field.Max().y - own.Max().y} : Vec2{0, BarLift};
    const Vec2 lift = home + bar.Berth;
    const float reach = bar.IsOfBoss ? BossBarReach : BarReach;
    const std::optional<Vec2> way = room.WayOut(Moved(own, lift), {1, 1}, reach);
    if (!way || (bar.Berth + *way).Length() > reach)
        return false;
    if (!bar.IsOfBoss)
        bar.Berth += *way;
    const Rect taken = Moved(own, lift + *way);
    room.Take(taken);
    if (bar.IsOfBoss)
        room.Take({taken.x, taken.y - BossChin, BossPortrait, BossChin});
    const Vec2 corner = taken.Min() + BarMargin, onGrid{std::floor(corner.x + 0.6f), std::floor(corner.y + 0.6f)};
    DrawAt(rect, rect.Size() / 2, lift + *way + onGrid - corner);
    return true;
}
