#include "UI/Parts/Celebrate.h"
#include "Data/Colors.h"
#include "Data/CurvesAsset.h"
#include "Data/Enums.h"
#include "Data/eAnimTag.h"
#include "Frame/Globals.h"
#include "Frame/ZintResources.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/UIElement.h"
#include "Util/ZintGameObjectExtensions.h"

constexpr float SmallRing = 0.75f;
constexpr float ReadyRingRise = 24;
constexpr float ScrollRise = 10, ScrollTime = 1.6f;
constexpr float ReadyVolume = 0.75f, ReadySoundPause = 1;

void Celebrate::Claimed(
    const Ref<Transform>& screen, const Ref<Transform>& row, const Ref<UIZintImage>& flash, const Ref<UIZintImage>& ringAt)
{
    GameCode::JuicePopIt(row, 0.1f, 0.1f, eTime::Real);
    GameCode::JuiceFlashIt(flash, 0.05f, 0.1f);
    Ring(screen, ringAt);
    GameCode::Game->Audio->Play(eAudio::UIGemCollect);
}

// Shows for a moment which scroll was claimed.
void Celebrate::NameScroll(const Ref<UIZintImage>& at, eReward type, int scroll)
{
    if (type != eReward::Scrolls)
        return;
    GameUI& ui = *GameCode::UI;
    const Ref<SceneObject> sign = GameCode::SpawnPrefab(AB::ui, "ClaimedScroll", at->position(), ui.GetActiveElement()->T);
    if (!sign)
        return;
    sign->Find<UIZintImage>()->SetSprite(ui.GetScrollIcon(scroll + 1));
    sign->FindBelow<UIZintText>()->SetText(ui.GetRewardName(type, scroll));
    const Ref<Transform> place = &sign->GetTransform();
    GameCode::JuicePopIt(place, 0.2f, 0.15f, eTime::Real);
    GameCode::JuiceMoveItLocal(place, GameCode::ToOffsetY(ScrollRise), ScrollTime, eTime::Real,
        GameCode::Game->Curves->fastToSlow, eCallback::DestroyTarget);
}

void Celebrate::BecameReady(const Ref<Transform>& screen, const Ref<Transform>& row)
{
    GameCode::JuicePopIt(row, 0.1f, 0.1f, eTime::Real);
    GameCode::Game->SpawnTapRing(row->Position() + Vec3{0, ReadyRingRise, 0}, screen, 1);
    GameCode::Game->Audio->PlayAtMostEvery(ReadySoundPause, eAudio::UIRewardAppear, ReadyVolume);
}

void Celebrate::Upgraded(const Ref<Transform>& screen, const Ref<UIZintText>& level, const Ref<UIZintImage>& icon)
{
    GameCode::JuicePopGreenIt(level, 0.2f, 0.1f);
    GameCode::JuiceSpawnUp(icon, "UpgradeArrow", screen);
}

void Celebrate::Spark(const Ref<Transform>& screen, const Ref<UIZintImage>& at)
{
    SetParent(GameCode::UI->SpawnUIAnimation2(at, eAnimTag::HitSpark_1, Colors::Yellow, 1.1f), screen);
}

void Celebrate::Ring(const Ref<Transform>& screen, const Ref<UIZintImage>& at)
{
    GameCode::Game->SpawnTapRing(at->position(), screen, SmallRing);
}
