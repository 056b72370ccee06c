/*
 * Writes a number of seconds in one of four formats, replaces the unit letters by those of the
 * player's language and puts the result on a label. Show writes at once; Tick can run in every
 * frame, as the caller keeps the second last shown and nothing is written while that stays the
 * same.
 */
#include "UI/Parts/TimeLeft.h"
#include "Core/Text.h"
#include "Data/Texts/Texts.h"
#include "Presentation/Controls/UIZintText.h"
#include "Util/ZintUtils.Text.h"

#include <sstream>

static constexpr std::string_view Units = "dhms";
static const std::string ThinSpace = "\u2009"; // without it, 57S in small letters would be read as a number

std::string TimeLeft::InOwnUnits(std::string_view time)
{
    std::array<std::string, Units.size()> names;
    // The token lists the names for d, h, m and s in this order, parted by spaces.
    std::istringstream(GameCode::TOKEN("time_units")) >> names[0] >> names[1] >> names[2] >> names[3];
    std::string text;
    for (size_t i = 0; i < time.size(); ++i) {
        const char letter = char(std::tolower(time[i]));
        // A letter is a unit only right after a digit, so other letters and the colons of a clock
        // pass unchanged. With "J" for days, the d of "5d" becomes a thin space and "J".
        const size_t unit = i > 0 && std::isdigit(time[i - 1]) ? Units.find(letter) : Units.npos;
        if (unit == Units.npos) {
            text += time[i];
            continue;
        }
        std::string name = names[unit];
        if (name == std::string_view(&letter, 1))
            name = time[i]; // keeps a capital: "25H"
        text += ThinSpace + name;
        if (i + 1 < time.size() && Text::ToUnits(name).size() == 1)
            text += ThinSpace; // the next number stands further from a single letter than that does from its own number
    }
    return text;
}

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
        // The clock format leaves the switch and is written by the last return.
        break;
    }
    return ZintUtils::GetTimeRemainingString(seconds);
}

void TimeLeft::Show(const Ref<UIZintText>& label, std::string_view token, double seconds, eTimeFormat format)
{
    const std::string time = InOwnUnits(Written(seconds, format));
    label->SetText(token.empty() ? time : GameCode::TOKEN(token, time));
}

void TimeLeft::Tick(const Ref<UIZintText>& label, int& shownSeconds, std::string_view token, double seconds, eTimeFormat format)
{
    // Both 7.9 and 7.2 count as 7, so the label is written once for them. Values below 0 become 0,
    // which is why -1 in shownSeconds never matches and forces a write.
    const int whole = std::max(0, Truncate(seconds));
    if (std::exchange(shownSeconds, whole) != whole)
        Show(label, token, seconds, format);
}

bool EverySecond(float& timer, float dt)
{
    timer -= dt;
    if (timer >= 0)
        return false;
    // The timer starts again from 1 and drops what the frame overshot. With frames of 0.3 it fires
    // every 1.2 seconds, and a very long frame fires once.
    timer = 1;
    return true;
}
