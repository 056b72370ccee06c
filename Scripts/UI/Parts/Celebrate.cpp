#include "UI/Parts/Celebrate.h"
#include "Data/Colors.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Presentation/Animation/eAnimTag.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/GameUI.h"
#include "Util/ZintGameObjectExtensions.h"

constexpr float SmallRing = 0.75f;
constexpr float ReadyRingRise = 24;
constexpr float ReadyVolume = 0.75f, ReadySoundPause = 1;

void Celebrate::Claimed(
    const Ref<Transform>& screen, const Ref<Transform>& row, const Ref<UIZintImage>& flash, const Ref<UIZintImage>& ringAt)
{
    GameCode::JuicePopIt(row, 0.1f, 0.1f, eTime::Real);
    GameCode::JuiceFlashIt(flash, 0.05f, 0.1f);
    Ring(screen, ringAt);
    GameCode::Game->Audio->Play(eAudio::UIGemCollect);
}

void Celebrate::BecameReady(const Ref<Transform>& screen, const Ref<Transform>& row)
{
    GameCode::JuicePopIt(row, 0.1f, 0.1f, eTime::Real);
    GameCode::Game->SpawnTapRing(row->Position() + Vec3{0, ReadyRingRise, 0}, screen, 1);
    GameCode::Game->Audio->Play(eAudio::UIRewardAppear, ReadyVolume, 1, ReadySoundPause);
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
