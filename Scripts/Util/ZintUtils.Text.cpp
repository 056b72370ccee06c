#include "Util/ZintUtils.Text.h"
#include "Core/Text.h"
#include "Phone/System.h"
#include "Util/ZintNumberExtensions.h"
#include "Util/ZintStringExtensions.h"

#include <charconv>
#include <chrono>
#include <unistd.h>

namespace ZintUtils {

void GetTimeRemainingHMS(TimeSpan timeLeft, int& h, int& m, int& s)
{
    timeLeft = std::max(timeLeft, TimeSpan());
    h = timeLeft.Days() * 24 + timeLeft.Hours();
    m = timeLeft.Minutes();
    s = timeLeft.Seconds();
}

void GetTimeRemainingHMS(double secondsRemaining, int& h, int& m, int& s)
{
    GetTimeRemainingHMS(TimeSpan::FromSeconds(secondsRemaining), h, m, s);
}

std::string GetHMSTimeString(int h, int m, int s)
{
    if (h > 0)
        return fmt::format("{}H {}M {}S", h, m, s);
    return m > 0 ? fmt::format("{}M {}S", m, s) : fmt::format("{}S", s);
}

std::string GetHMSTimeString(TimeSpan timeLeft)
{
    int h, m, s;
    GetTimeRemainingHMS(timeLeft, h, m, s);
    return GetHMSTimeString(h, m, s);
}

std::string GetHMSTimeString(double timer)
{
    return GetHMSTimeString(TimeSpan::FromSeconds(timer));
}

std::string GetHMTimeString(int h, int m)
{
    return fmt::format("{}H {}M ", h, m);
}

std::string GetTimeRemainingString(double secondsRemaining)
{
    int h, m, s;
    GetTimeRemainingHMS(secondsRemaining, h, m, s);
    return fmt::format("{:02}:{:02}:{:02}", h, m, s);
}

std::string GetDHMSTimeString_Long(double timer)
{
    const TimeSpan span = TimeSpan::FromSeconds(timer);
    if (span.TotalDays() > 1)
        return fmt::format("{}d {}h {}m {}s", span.Days(), span.Hours(), span.Minutes(), span.Seconds());
    if (span.TotalHours() > 1)
        return fmt::format("{}h {}m {}s", Truncate(span.TotalHours()), span.Minutes(), span.Seconds());
    return fmt::format("{}m {}s", Truncate(span.TotalMinutes()), span.Seconds());
}

std::string GetDHMSTimeString_Short(double timer)
{
    const TimeSpan span = TimeSpan::FromSeconds(timer);
    if (span.TotalDays() > 1)
        return fmt::format("{}d {}h", span.Days(), span.Hours());
    if (span.TotalHours() > 1)
        return fmt::format("{}h {}m", Truncate(span.TotalHours()), span.Minutes());
    return fmt::format(" {}m {}s", Truncate(span.TotalMinutes()), span.Seconds());
}

std::string ConvertSecondsToTimeString(float seconds)
{
    const int whole = Truncate(seconds);
    return fmt::format("{}:{:02}:{}", whole / 3600, whole / 60 % 60, whole % 60);
}

DateTime GetNext12AMTime(DateTime currentTime, int hourOffset)
{
    const int64_t fraction = currentTime.Ticks % TimeSpan::PerSecond;
    return currentTime.Date() + TimeSpan{TimeSpan::PerDay + hourOffset * 3600LL * TimeSpan::PerSecond + fraction};
}

double GetRealtimeTicks(TimeSpan span)
{
    return span.TotalSeconds() - std::nearbyint((Clock::RealTime() - SessionStartTime) * 1000) / 1000;
}

std::string GetRomanNumber(int value)
{
    return std::string(value <= 10 ? ToRomanNumerals(value) : "");
}

std::string ConvertIntToRomanNumeral(int amount)
{
    return std::string(ToRomanNumerals(amount));
}

std::string GetNumberString(int num)
{
    const bool isTeen = num % 100 >= 11 && num % 100 <= 13;
    const int last = num % 10;
    if (num <= 0)
        return std::to_string(num);
    return std::to_string(num) + (isTeen || last == 0 || last > 3 ? "th" : last == 1 ? "st" : last == 2 ? "nd" : "rd");
}

int GetTwoDigits(int value, int index)
{
    int64_t rest = value;
    for (int i = 0; i < index && rest != 0; ++i)
        rest /= 100;
    return int(rest % 100);
}

int GetDigitCount(int value)
{
    int count = 1;
    for (; value >= 10; value /= 10)
        ++count;
    return count;
}

bool TryPraseIntCS(std::string_view text, int& value)
{
    value = 0;
    std::string digits(text);
    std::erase(digits, ',');
    const bool isNumber
        = !text.starts_with(',') && std::all_of(digits.begin(), digits.end(), [](char c) { return c >= '0' && c <= '9'; });
    return isNumber && TryParseInt(digits, value);
}

List<int> GetArray(int first, int last)
{
    List<int> numbers{first};
    while (numbers.back() != last)
        numbers.push_back(numbers.back() + (first < last ? 1 : -1));
    return numbers;
}

int GetEnumCount(const TypeDesc& type)
{
    return int(type.Values.size());
}

bool TryParseVersion(std::string_view text, std::optional<Version>& version)
{
    version.reset();
    List<int> numbers;
    while (!text.empty()) {
        const size_t end = std::min(text.find('.'), text.size());
        int number = 0;
        if (end > 0 && (!TryParseInt(text.substr(0, end), number) || number < 0))
            return false;
        if (end > 0)
            numbers.push_back(number);
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    if (numbers.size() != 3)
        return false;
    version = Version{numbers[0], numbers[1], numbers[2]};
    return true;
}

struct Size {
    std::string Number;
    std::string_view Unit;
};

static Size InUnits(int64_t bytes, std::string_view bytesName)
{
    if (bytes < 1024)
        return {std::to_string(bytes), bytesName};
    constexpr std::string_view units[] = {"KB", "MB", "GB"};
    const int unit = bytes >= 1 << 30 ? 2 : bytes >= 1 << 20;
    return {fmt::format("{:.2f}", std::ldexp(double(bytes), -10 * (unit + 1))), units[unit]};
}

std::string GetSizeText(int64_t sizeInBytes)
{
    const Size size = InUnits(sizeInBytes, "B");
    return fmt::format("{}{}", size.Number, size.Unit);
}

void GetSizeText(std::string& builder, int64_t sizeInBytes)
{
    const Size size = InUnits(sizeInBytes, "Bytes");
    builder += fmt::format("{} {}", size.Number, size.Unit);
}

int64_t GetFileSize(const std::string& filepath)
{
    std::error_code failure;
    const auto size = std::filesystem::file_size(filepath, failure);
    return failure ? 0 : int64_t(size);
}

std::string GetMemoryLog(bool shortHand)
{
    const System::MemoryFigures memory = System::Memory();
    const std::tuple<std::string_view, std::string_view, size_t> lines[] = {
        {"TUA: ", "Total Allocated: ", memory.Allocated},
        {"TUR: ", "Total Reserved: ", memory.Virtual},
        {"MUS: ", "Used Size: ", memory.Allocated},
        {"MHS: ", "Heap Size: ", memory.Resident},
    };
    std::string log = "Memory:\n";
    for (const auto& [shortName, name, size] : lines) {
        log += shortHand ? shortName : name;
        GetSizeText(log, int64_t(size));
        log += '\n';
    }
    const uint64_t device = uint64_t(sysconf(_SC_PHYS_PAGES)) * uint64_t(sysconf(_SC_PAGESIZE));
    return log + fmt::format("{}{} MB", shortHand ? "DVM: " : "Device Memory: ", Megabytes(device));
}

float Measure(int nTimes, const std::function<void()>& code)
{
    using std::chrono::steady_clock;
    const auto start = steady_clock::now();
    for (int i = 0; i < nTimes; ++i)
        code();
    return float(std::chrono::duration_cast<std::chrono::milliseconds>(steady_clock::now() - start).count());
}

void Measure(
    const std::string& msg, int nTimes, const std::function<void(const std::string&)>& log, const std::function<void()>& code)
{
    log(fmt::format("Time took to `{}` is `{}` ms", msg, Measure(nTimes, code)));
}

static std::string JoinedStack(std::string_view separator)
{
    std::string stack;
    for (const std::string& function : GetLines(CallStack()))
        stack.append(stack.empty() ? "" : separator).append(function);
    return stack;
}

std::string GetCallStack()
{
    return JoinedStack(" -> ");
}

std::string GetCallStackVerbose(bool)
{
    return JoinedStack(" -> \r\n");
}

Color HexToColor(std::string_view hex)
{
    return HexToRGB(hex);
}

std::string ColorToHex(Color32 color)
{
    return fmt::format("{:02X}{:02X}{:02X}", color.r, color.g, color.b);
}

std::string WrapInHexColor(std::string_view text, std::string_view hexColor)
{
    return fmt::format("[{}]{}[-]", hexColor, text);
}

std::u16string XORString(std::u16string_view input, int key)
{
    std::u16string output(input);
    for (char16_t& unit : output)
        unit ^= char16_t(key);
    return output;
}

std::string XORString(std::string_view input, int key)
{
    return Text::FromUnits(XORString(Text::ToUnits(input), key));
}

}
