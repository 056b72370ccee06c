/*
 * Passes the highlighting of the current tab's button on to the GameUI.
 */
#include "UI/Parts/TabBar.h"
#include "Frame/Globals.h"
#include "Presentation/Screens/GameUI.h"

void TabBar::Highlight(const List<Ref<UIZintButton>>& buttons, int index)
{
    GameCode::UI->SetHighlight(buttons, index);
}
