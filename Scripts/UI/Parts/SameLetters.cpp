/*
 * Collects the visible labels with the listed names in every late tick and hashes what their size
 * depends on. When the hash has changed, it first lifts all limits, then measures the size each
 * label would take alone, and last limits each label to the smallest size in its row.
 */
#include "UI/Parts/SameLetters.h"
#include "UI/Label.h"

void SameLetters::Collect(const Transform& place, float height, RecycledVector<Member>& members) const
{
    for (const Transform* child : place.Children()) {
        // Skipping an inactive object also skips everything below it.
        if (!child->Owner().IsActive())
            continue;
        // Heights are sums of local positions, so the scale or rotation of a parent does not
        // count.
        const float there = height + child->LocalPosition().y;
        if (Names.Has(child->Owner().Name))
            if (Label* label = child->Owner().Find<Label>();
                label && label->IsEnabled() && label->GetFont() && !label->Text().empty())
                members.push_back({label, there + label->GetRect().LocalRect().Center().y});
        Collect(*child, there, members);
    }
}

void SameLetters::LateTick()
{
    RecycledVector<Member> members;
    Collect(GetTransform(), 0, members);
    size_t now = 0;
    // Heights are rounded, so a shift within the same whole unit does not start a new measurement.
    for (const auto& [label, height] : members)
        now = now * 31 + std::hash<std::string>()(label->Text()) + size_t(Round(height)) + size_t(label->GetFont()->Id());
    if (std::exchange(last, now) == now)
        return;

    struct Letters {
        int Cut;
        float Size;
    };
    RecycledVector<Letters> needed;
    for (const Member& member : members) {
        // The limits of the last run must go before measuring; otherwise letters could shrink but
        // never grow again when a text gets shorter.
        member.What->LargestCut = INT_MAX;
        member.What->LargestSize = std::numeric_limits<float>::max();
        needed.push_back({member.What->LetterCut(), member.What->LetterSize()});
    }
    for (const auto& [label, height] : members)
        for (size_t i = 0; i < members.size(); ++i) {
            const Label& other = *members[i].What;
            // A label 10 high takes in those whose middle is less than 5 above or below its own,
            // itself included.
            const bool isBeside = std::abs(members[i].Height - height) < label->GetRect().Size().y / 2;
            if (!isBeside || other.GetFont() != label->GetFont() || IsAmount(other.Text()) != IsAmount(label->Text()))
                continue;
            // A cut of 0 or more is compared as a cut; with a negative one the size counts
            // instead.
            if (needed[i].Cut >= 0)
                label->LargestCut = std::min(label->LargestCut, needed[i].Cut);
            else
                label->LargestSize = std::min(label->LargestSize, needed[i].Size);
        }
}
