#pragma once
#include "Frame/ZintScript.h"

class Label;

// Uses one letter size for labels that stand side by side: if one text only fits in smaller letters, all of them get those.
// Words are compared with words, amounts with amounts, and only labels of the same font with each other.
class SameLetters : public ZintScript {
public:
    List<std::string> Names; // of the labels below this object

    static bool IsAmount(std::string_view text) { return text.starts_with('+') || text.starts_with('$'); }

protected:
    void LateTick() override;

private:
    struct Member {
        Label* What;
        float Height; // of the label's middle
    };
    void Collect(const Transform& place, float height, RecycledVector<Member>& members) const;

    size_t last = 0; // a hash of the labels' texts, heights and fonts when their sizes were last set
};
