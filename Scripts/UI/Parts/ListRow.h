#pragma once

class UIZintImage;

// The backgrounds that a Part_Row can have.
enum class eRowLook : int {
    Quiet,
    Plain,
    Chosen, // worn, equipped, complete
    Own,    // the player's place, a milestone reached
    First,
    Second,
    Third,
    EventPlain,
    EventChosen,
};

namespace ListRow {

void SetLook(const Ref<UIZintImage>& backing, eRowLook look);

}
