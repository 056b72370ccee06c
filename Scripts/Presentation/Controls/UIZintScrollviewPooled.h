#pragma once
#include "Presentation/Controls/ISVItem.h"
#include "Presentation/Controls/UIZintScrollview.h"
#include "Util/int2d.h"

// Shows a long list with one screenful of row views and one more. They are filled with other data as the list scrolls.
class UIZintScrollviewPooled : public UIZintScrollview {
public:
    using PopulateCallback = std::function<void(ISVItem& view, int index)>;

    MARKED(ShowAttribute{}) Ref<RectTransform> Spacer; // stands for the rows that have scrolled past
    NOT_COPIED float ElementSize = 0;                  // from one row to the next
    NOT_COPIED Ref<UIZintLayout> Layout;
    NOT_COPIED int VisibleCount = 0;
    NOT_COPIED List<Ref<ISVItem>> Items; // in the order in which they are shown
    NOT_COPIED int DataCount = 0;
    NOT_COPIED PopulateCallback OnPopulate;
    NOT_COPIED bool IsDisabled = false; // true while the view shows something else: scrolling then changes no row
    NOT_COPIED int LastCulledCount = 0;

    template <class T> void Initialize(Ref<UIZintLayout> layout, const List<Ref<T>>& views, float extraOffset = 0)
    {
        List<Ref<ISVItem>> items;
        for (const Ref<T>& view : views)
            items.push_back(view);
        InitializeItems(layout, std::move(items), extraOffset);
    }
    void Set(int dataCount, PopulateCallback onPopulate);
    void PopulateItems(); // fills the views from the start of the list
    void RemoveItem();    // removes one data row and keeps the scroll position

    // Returns the view that shows the data with that id; nothing if it is out of sight.
    template <class T> Ref<T> GetItem(long dataId) const
    {
        for (int i = 0; i < GetActiveCount(); ++i)
            if (Ref<T> view = Cast<T>(Items[i]); view && view->GetDataId() == dataId)
                return view;
        return nullptr;
    }
    int GetActiveCount() const { return std::min(Items.Count(), DataCount); }
    int2d GetActiveRange() const; // first and last data row in sight
    bool IsInitialized() const { return isInitialized; }

private:
    void InitializeItems(Ref<UIZintLayout> layout, List<Ref<ISVItem>> items, float extraOffset);
    void AddViews(int wanted);
    void ScrollMoved();
    void RecycleElement(bool topGoesToBottom);
    int PerformResizeAndCull(bool resetScroll);
    int GetCulledCount() const;
    void SetSpacerSize(float value);
    void Populate(int view, int index);

    NOT_COPIED bool isInitialized = false;
};
