#pragma once

class CanvasGroup;

// The Part_InfoPopup of a screen's rows. Any press closes an open one, and the click that ends the same press must not open
// it again. A screen has one of these:
//
//   in Tick:        if (popups.TakePress()) for each open row: popups.NoteClosed(row.Popup), and close it
//   on its button:  if (!popups.WasClosedByThisPress(row.Popup)) toggle it
class InfoPopups {
public:
    static void SetOpen(const Ref<CanvasGroup>& popup, bool isOpen);       // it pops up, or shrinks away
    static void SetOpenAtOnce(const Ref<CanvasGroup>& popup, bool isOpen); // for a row that is filled anew

    bool TakePress(); // returns whether the pointer went down in this frame
    void NoteClosed(const Ref<CanvasGroup>& popup) { closedByPress.push_back(popup); }
    bool WasClosedByThisPress(const Ref<CanvasGroup>& popup) const { return closedByPress.Has(popup); }

private:
    List<Ref<CanvasGroup>> closedByPress;
};
