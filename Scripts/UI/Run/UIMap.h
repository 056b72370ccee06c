#pragma once
#include "UI/Parts/Screen.h"

class UIMapRefs;
class UINodeRefs;
class UIZintImage;
enum class eLevel : int;
struct SavedLevel;
struct SavedNode;
struct UIMapContent;

// The city between two levels: what has been won, what has opened, and what is attacked next.
class UIMap : public Screen<UIMapRefs, UIMapContent> {
public:
    enum class NodeLook : int { Open, Locked, Held, Cleared }; // Held: the villain has taken it back

    float AutoTapTimer = 0;

    void SetContent(Ref<Object> rawContent) override;
    void SetState(eUIElementState newState) override;
    void SetCallbacks() override;
    void Tick(float dt) override;
    void ClickedContinue();

    void SetNodeState(UINodeRefs& node, NodeLook look, bool pop);
    void HighlightNode(UINodeRefs& node, bool isActive);
    Ref<UINodeRefs> GetNodeUI(eLevel level) const; // nothing for levels that are not on the map

private:
    static SavedLevel& Progress();
    void ShowNews(const std::string& text, float pop);
    void PrepareNodes();
    Routine MapEnterCR();
    Routine ThumbsUpCR();
    Routine UnlockNodesCR();
    Routine NodeUnlockCR(eLevel level);
    Routine RaysCR(Ref<UIZintImage> rays);
    Routine DrZGasCR();
    Routine DropGasCR(float interval);
    Routine AttackCR();
    bool IsAnyNodeOpen() const;
};
