#pragma once
#include "Frame/ZintScript.h"

class Label;

// Sets labels alike that stand side by side: where one text is too long for the letters of its neighbours, all of them take its
// smaller ones. Words are compared with words, amounts with amounts, and smooth letters with smooth ones.
class SameLetters : public ZintScript {
public:
    List<std::string> Names; // of the labels below this object

    static bool IsAmount(std::string_view text) { return text.starts_with('+') || text.starts_with('$'); }

protected:
    void LateTick() override;

private:
    struct Member {
        Label* What;
        float Height; // of its middle
    };
    void Collect(const Transform& place, float height, RecycledVector<Member>& members) const;

    size_t last = 0; // what the members said and where they stood when they were set
};
