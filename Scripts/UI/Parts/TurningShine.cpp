#include "UI/Parts/TurningShine.h"
#include "Presentation/Controls/UIZintImage.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/UIElement.h"

constexpr float DegreesPerSecond = 6;

void StartTurningShine(UIElement& screen, const Ref<UIZintImage>& shine)
{
    static std::map<int, RoutineHandle> turning; // by screen: each has one shine
    GameCode::JuiceFadeItRetro(shine, 0.5f, 1, 0.5f, true);
    RoutineHandle& routine = turning[int(screen.Type())];
    screen.StopLocal(routine);
    routine = screen.RunLocal(GameCode::RotateItWhileActive(&shine->transform(), DegreesPerSecond, true));
}
