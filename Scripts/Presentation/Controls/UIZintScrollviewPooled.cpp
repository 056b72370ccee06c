/*
 * Scrolls a long list with few row views: a spacer takes the length of the rows scrolled past, and
 * views that leave one end move to the other and are filled again. InitializeItems sets the row
 * size and the views, Set gives the data count and the callback, and both must come before
 * PopulateItems. After that ScrollMoved compares the culled count, which is also the index of the
 * first data row shown, with LastCulledCount and turns Items by the difference.
 */
#include "Presentation/Controls/UIZintScrollviewPooled.h"
#include "Scene/Scene.h"

static SceneObject& ObjectOf(const Ref<ISVItem>& view)
{
    return view->RTValue()->Owner();
}

static float AlongAxis(Vec2 size, bool isHorizontal)
{
    return isHorizontal ? size.x : size.y;
}

void UIZintScrollviewPooled::InitializeItems(Ref<UIZintLayout> layout, List<Ref<ISVItem>> items, float extraOffset)
{
    isInitialized = true;
    Layout = layout;
    Items = std::move(items);
    ElementSize = 0;
    VisibleCount = 0;
    if (!Items.empty()) {
        ElementSize
            = AlongAxis(Items[0]->RTValue()->Size(), IsHorizontal) + AlongAxis(Layout->Spacing, IsHorizontal) + extraOffset;
        // Guards the division below. Without a row size all views are hidden and dropped, and
        // PopulateItems then does nothing.
        if (ElementSize > 0) {
            const RectTransform& window = Viewport ? *Viewport : static_cast<RectTransform&>(GetTransform());
            // A viewport of 250 with rows of 100 gives 3. Scrolled by 60 it shows parts of 4 rows,
            // hence the one more view.
            VisibleCount = int(std::ceil(AlongAxis(window.Size(), IsHorizontal) / ElementSize));
        } else {
            Log::Error(fmt::format("{}: rows without a size cannot be scrolled", Name()));
        }
        // Keeps the views that fill the viewport, and one more. Any others would show as gaps in the list.
        const size_t useful = ElementSize > 0 ? size_t(VisibleCount) + 1 : 0;
        for (; Items.size() > useful; Items.pop_back())
            ObjectOf(Items.back()).SetActive(false);
    }
    if (Spacer && Spacer->Parent() != &Layout->transform()) {
        Spacer->SetParent(&Layout->transform());
        // The layout stacks in sibling order, so the spacer has to come first to push the rows to
        // their place.
        Spacer->SetSiblingIndex(0);
    }
}

void UIZintScrollviewPooled::Set(int dataCount, PopulateCallback onPopulate)
{
    DataCount = dataCount;
    OnPopulate = std::move(onPopulate);
    // Matches a list at its start. The views keep their old data until PopulateItems fills them
    // and scrolls back there.
    LastCulledCount = 0;
    SetOnScroll([self = Ref<UIZintScrollviewPooled>(this)](Vec2) { self->ScrollMoved(); });
}

void UIZintScrollviewPooled::Populate(int view, int index)
{
    if (OnPopulate)
        OnPopulate(*Items[view], index);
}

void UIZintScrollviewPooled::AddViews(int wanted)
{
    const auto* first = dynamic_cast<const Component*>(Items[0].Get());
    if (!first) {
        Log::Error("Item is not a Component, cannot instantiate new ones");
        return;
    }
    while (Items.Count() < wanted)
        Items.push_back(Cast<ISVItem>(Scene::Copy(*first, &Layout->transform())));
}

void UIZintScrollviewPooled::PopulateItems()
{
    if (Items.empty())
        return;
    // With 3 visible rows, 50 data rows need 4 views, but 2 data rows need only 2.
    const int wanted = std::min(DataCount, VisibleCount + 1);
    if (Items.Count() < wanted)
        AddViews(wanted);
    for (int i = wanted; i < Items.Count(); ++i)
        ObjectOf(Items[i]).SetActive(false);
    // AddViews may have left fewer views than wanted, so both counts limit the loop.
    for (int i = 0; i < std::min(wanted, Items.Count()); ++i) {
        Populate(i, i);
        ObjectOf(Items[i]).SetActive(true);
    }
    PerformResizeAndCull(true);
    Layout->PerformLayout();
}

int UIZintScrollviewPooled::PerformResizeAndCull(bool resetScroll)
{
    // The length is set before the position is used, because the position is a share of the way
    // through the content.
    SetContentSize(ElementSize * float(DataCount));
    if (resetScroll)
        SetPosition1D(0);
    const int culled = GetCulledCount();
    // With rows of 100 and 5 of them culled, the spacer is 500 long.
    SetSpacerSize(ElementSize * float(culled));
    return culled;
}

int UIZintScrollviewPooled::GetCulledCount() const
{
    const int hidden = DataCount - VisibleCount;
    // With 20 data rows and 3 visible, 17 are hidden: position 0.5 gives 8, and position 1 gives
    // 16 instead of 17, so that the 4 views show rows 16 to 19. A list that fits gives 0.
    return std::clamp(int(std::floor(GetPosition1D() * float(hidden))), 0, std::max(hidden - 1, 0));
}

void UIZintScrollviewPooled::SetSpacerSize(float value)
{
    if (!Spacer)
        return;
    const Vec2 size = Spacer->SizeDelta();
    Spacer->SetSizeDelta(IsVertical ? Vec2{size.x, value} : Vec2{value, size.y});
}

int2d UIZintScrollviewPooled::GetActiveRange() const
{
    const int count = GetActiveCount();
    // An empty list gives the same range as a list with one row, so check GetActiveCount to tell
    // them apart.
    if (count <= 0)
        return {0, 0};
    const int first = GetCulledCount();
    return {first, first + count - 1};
}

void UIZintScrollviewPooled::RemoveItem()
{
    if (DataCount <= 0)
        return;
    // The caller's own data must already lack the row, because the views are filled below by the
    // new indices. All active views are filled again, since the rows after the removed one have
    // moved up.
    --DataCount;
    const int culled = PerformResizeAndCull(false);
    const int active = GetActiveCount();
    for (int i = 0; i < Items.Count(); ++i) {
        ObjectOf(Items[i]).SetActive(i < active);
        if (i < active)
            Populate(i, culled + i);
    }
    // The views already show the new rows, so the next scroll must count its steps from here.
    LastCulledCount = culled;
    if (Layout)
        Layout->PerformLayout();
}

void UIZintScrollviewPooled::ScrollMoved()
{
    // LastCulledCount stays as it is while disabled, so the next scroll that counts makes up the
    // whole difference.
    if (IsDisabled || Items.empty())
        return;
    const int culled = PerformResizeAndCull(false);
    const int steps = culled - LastCulledCount;
    if (steps != 0) {
        // Going from 5 to 7 culled rows moves the first two views to the end. A long jump may turn
        // the views round several times, which does no harm because each is then filled by its
        // place in Items.
        for (int i = 0; i < std::abs(steps); ++i)
            RecycleElement(steps > 0);
        const int2d range = GetActiveRange();
        for (int i = 0; range.Value1 + i <= range.Value2 && i < Items.Count(); ++i)
            Populate(i, range.Value1 + i);
        // The spacer's length depends on the culled count, so the stack needs a new layout only
        // after a step.
        Layout->PerformLayout();
    }
    LastCulledCount = culled;
}

// Moves the view in Items and among its siblings, so that both keep the same order.
void UIZintScrollviewPooled::RecycleElement(bool topGoesToBottom)
{
    // Both are taken before the rotation: A, B, C becomes B, C, A, and A needs the sibling index
    // that C has now.
    const Ref<ISVItem> first = Items.front(), last = Items.back();
    if (topGoesToBottom) {
        std::rotate(Items.begin(), Items.begin() + 1, Items.end());
        first->RTValue()->SetSiblingIndex(last->RTValue()->SiblingIndex());
    } else {
        std::rotate(Items.begin(), Items.end() - 1, Items.end());
        // Takes the index of the first view instead of 0, so the spacer stays in front.
        last->RTValue()->SetSiblingIndex(first->RTValue()->SiblingIndex());
    }
}
