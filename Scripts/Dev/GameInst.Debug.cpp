// The session's functions for developers: pressing a button from the console, and drawing debug shapes.
#include "Game/GameInst.h"
#include "Combat/Actors/CollisionBox.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Enemies/EnemyInst.h"
#include "Combat/Player/GameInput.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Colors.h"
#include "Dev/Drawing/GameGizmos.h"
#include "Dev/Drawing/Gizmos.h"
#include "Game/World/GameCamera.h"
#include "Game/World/GameLevel.h"
#include "Presentation/Controls/UIZintButton.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/RectInfo.h"
#include "Presentation/Screens/UIElement.h"
#include "Presentation/Views/UIRootRefs.h"
#include "Util/ListPool.h"
#include "Util/ZintTransformExtensions.h"

using namespace ZintUtils::Gizmos;

constexpr float RootCornerSize = 10;
constexpr float LabelAboveBox = 10;
static const ZintUtils::DebugTextStyle DebugTextStyle = ZintUtils::GetTextStyle(16, Colors::Magenta, true);

void GameInst::Tap(const std::string& targetName)
{
    const Ref<UIElement> screen = UI->GetActiveElement();
    if (!screen)
        return;
    if (targetName.empty()) {
        if (!UI->IsPointerActive)
            screen->OnEscape(eEscapeMethod::Button);
        else if (UI->RootRefs->PointerButton)
            UI->RootRefs->PointerButton->Click();
        return;
    }
    auto buttons = ListPool::Get<Ref<UIZintButton>>(4);
    GrepFind(screen->T, targetName, buttons);
    if (buttons.size() == 1 && buttons[0]->Interactable && buttons[0]->IsLive())
        buttons[0]->Click();
}

void GameInst::OnDrawGizmos()
{
    Player->OnGizmos();
    for (const Ref<EnemyInst>& enemy : Battle->Enemies)
        enemy->OnGizmos();
    UI->OnGizmos();
    Camera->OnGizmos();
    Level->OnGizmos();
    GameInput::OnGizmos();
    GameGizmos::Draw();
}

static void DrawActor(const ActorInst& actor)
{
    if (!actor.RefsValue || !actor.RefsValue->HitBox)
        return;
    const Bounds hitBox = actor.RefsValue->HitBox->Update();
    DrawLabel({hitBox.Min().x, hitBox.Max().y + LabelAboveBox}, fmt::format("\nHP={:.7g}", actor.Health), DebugTextStyle);
    DrawWireBounds(hitBox, Colors::Green);
    if (const Ref<CollisionBox> attackBox = actor.RefsValue->AttackBox; attackBox && attackBox->IsEnabled)
        DrawWireBounds(attackBox->Update(), Colors::Red);
}

void PlayerInst::OnGizmos()
{
    DrawActor(*this);
}

void EnemyInst::OnGizmos()
{
    if (Health > 0)
        DrawActor(*this);
}

void GameUI::OnGizmos()
{
    const DebugDraw::OnScreen space;
    GetRootRect().DrawGizmos(RootCornerSize);
}

void RectInfo::DrawGizmos(float cornerSize) const
{
    DrawWireCube(MidCenter, Size, Colors::Red);
    if (cornerSize <= 0)
        return;
    for (const Vec2 point : {TopLeft, TopRight, BottomLeft, BottomRight, MidRight, MidLeft, TopCenter, BottomCenter})
        DrawSolidSphere(point, cornerSize, Colors::Green);
}

void GameCamera::OnGizmos()
{
    DrawSolidBounds(WorldBounds, Colors::Green.WithAlpha(0.25f));
}
