#pragma once
#include "UI/Parts/Screen.h"

class UIMapRefs;
class UINodeRefs;
class UIZintImage;
enum class eLevel : int;
struct SavedLevel;
struct SavedNode;
struct UIMapContent;

// The map of the city, shown between two levels: what has been won, what has opened, and what is attacked next.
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
    void DimAllNodes();
    void HighlightNode(UINodeRefs& node, bool isActive);
    Ref<UINodeRefs> GetNodeUI(eLevel level) const; // returns nothing for levels that are not on the map
    Routine RaysCR(Ref<UIZintImage> rays);
    Routine NodeUnlockCR(Ref<SavedNode> saved);
    Routine DrZGasCR();
    // Moves the target on a circle. The speed is in degrees a second, and grows by `accel` in each frame.
    static Routine MoveAroundCR(Ref<Transform> target, Vec2 center, float radius, float speed, float accel, float duration);

private:
    static SavedLevel& Progress();
    void ShowNews(const std::string& text, float pop);
    void PrepareNodes();
    Routine MapEnterCR();
    Routine ThumbsUpCR();
    Routine UnlockNodesCR();
    Routine TakeBackCR(float delay);
    Routine DropGasCR(float interval);
    Routine AttackCR();
    bool IsAnyNodeOpen() const;
    bool IsInSight() const { return State == eUIElementState::Opening || IsOpened(); }
    void Play(eAudio sound, float volume = 1, float pause = 0) const; // silent once the map is closed: its scene goes on

    RoutineHandle scene;
    List<Ref<UIZintImage>> fallingLocks;
};
