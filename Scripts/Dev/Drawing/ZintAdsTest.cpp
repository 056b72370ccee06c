#include "Dev/Drawing/ZintAdsTest.h"
#include "Dev/Drawing/Gizmos.h"
#include "Online/Services/AdManager.h"
#include "Render/Window.h"

constexpr Vec2 ButtonSize{400, 200};
constexpr int MostLines = 20; // the list is cleared once it has more
static const ZintUtils::DebugTextStyle FontStyle = ZintUtils::GetTextStyle(26, Color::White(), false);

void ZintAdsTest::AddLine(std::string line)
{
    if (LogList.Count() > MostLines)
        LogList.clear();
    LogList.push_back(std::move(line));
}

void ZintAdsTest::OnEnable()
{
    AdManager::Instance->Initialize([self = Ref<ZintAdsTest>(this)](bool isWatching) {
        self->AddLine(fmt::format("IsWatching: {}", isWatching ? "True" : "False"));
    });
}

void ZintAdsTest::OnDrawGizmos()
{
    const DebugDraw::OnScreen space;
    const float top = float(Window::Height());
    if (DebugDraw::Button({0, top - ButtonSize.y, ButtonSize.x, ButtonSize.y}, "Show Rewarded"))
        AdManager::Instance->ShowRewardedVideoAd([self = Ref<ZintAdsTest>(this)] { self->AddLine("Given Reward"); }, {});
    if (DebugDraw::Button({0, top - 2 * ButtonSize.y, ButtonSize.x, ButtonSize.y}, "Show Debug UI"))
        AdManager::Instance->ShowDebugUI();
    for (int i = 0; i < LogList.Count(); ++i)
        ZintUtils::Gizmos::DrawLabel(
            {ButtonSize.x + FontStyle.Size, top - float((i + 1) * FontStyle.Size)}, LogList[size_t(i)], FontStyle);
}
