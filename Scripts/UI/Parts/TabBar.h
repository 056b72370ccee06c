#pragma once
#include "Presentation/Controls/UIZintButton.h"
#include "UI/Parts/Shown.h"

// A row of Part_Tab. Buttons, pages and badges are lists of the view, in the order of the screen's enumeration of tabs.
namespace TabBar {

void Highlight(const List<Ref<UIZintButton>>& buttons, int index);

template <class Tab> void Bind(const List<Ref<UIZintButton>>& buttons, std::function<void(Tab)> clicked)
{
    for (int i = 0; i < buttons.Count(); ++i)
        buttons[size_t(i)]->SetCallback(Tab(i), clicked).SetClickSFX(eAudio::UIClick_2);
}

// Makes the tab the current one. Returns false if it was that already, unless `force` is set. `current` may be an optional.
template <class Tab> bool Select(auto& current, Tab tab, bool force, const List<Ref<UIZintButton>>& buttons)
{
    if (current == tab && !force)
        return false;
    current = tab;
    Highlight(buttons, int(tab));
    return true;
}

// Does the same, and shows only the page of that tab.
template <class Tab> bool Select(auto& current, Tab tab, bool force, const List<Ref<UIZintButton>>& buttons, const auto& pages)
{
    if (!Select(current, tab, force, buttons))
        return false;
    for (int i = 0; i < pages.Count(); ++i)
        SetShown(pages[size_t(i)], i == int(tab));
    return true;
}

void SetBadge(const auto& badges, auto tab, bool isOn)
{
    SetShown(badges[size_t(tab)], isOn);
}

}
