#include "UI/Parts/ListRow.h"
#include "Frame/Globals.h"
#include "Presentation/Controls/UIZintImage.h"
#include "Presentation/Screens/GameUI.h"

constexpr std::array Backings{"Backing_Entry", "Backing_Entry2", "Backing_Entry3", "Backing_Entry4", "Backing_Entry9",
    "Backing_Entry10", "Backing_Entry11", "Backing_Entry_13", "Backing_Entry_14"};

void ListRow::SetLook(const Ref<UIZintImage>& backing, eRowLook look)
{
    backing->SetSprite(GameCode::UI->GetSprite(Backings.at(size_t(look))));
}
