#include "UI/Parts/TimeLeft.h"
#include "Data/Texts/Texts.h"
#include "Presentation/Controls/UIZintText.h"
#include "Util/ZintUtils.Text.h"

static std::string Written(double seconds, eTimeFormat format)
{
    switch (format) {
    case eTimeFormat::Units:
        return ZintUtils::GetHMSTimeString(seconds);
    case eTimeFormat::UnitsWithDays:
        return ZintUtils::GetDHMSTimeString_Long(seconds);
    case eTimeFormat::Short:
        return ZintUtils::GetDHMSTimeString_Short(seconds);
    case eTimeFormat::Clock:
        break;
    }
    return ZintUtils::GetTimeRemainingString(seconds);
}

void TimeLeft::Show(const Ref<UIZintText>& label, std::string_view token, double seconds, eTimeFormat format)
{
    const std::string time = Written(seconds, format);
    label->SetText(token.empty() ? time : GameCode::TOKEN(token, time));
}

void TimeLeft::Tick(const Ref<UIZintText>& label, int& shownSeconds, std::string_view token, double seconds, eTimeFormat format)
{
    const int whole = std::max(0, Truncate(seconds));
    if (std::exchange(shownSeconds, whole) != whole)
        Show(label, token, seconds, format);
}

bool EverySecond(float& timer, float dt)
{
    timer -= dt;
    if (timer >= 0)
        return false;
    timer = 1;
    return true;
}
