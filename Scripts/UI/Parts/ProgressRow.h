#pragma once

class UIAchRefs;
class UIQuestRefs;
struct SavedAch;
struct SavedQuest;

// A goal with its bar, its reward and a button to claim that: Part_QuestRow and Part_AchievementRow. The screen itself sets the
// icon of the reward.
namespace ProgressRow {

// Hides the row of a collected quest. Returns whether the row has appeared or disappeared, so that the list needs a new layout.
bool Show(const UIQuestRefs& row, const SavedQuest& quest, bool isOfEvent, uint64_t reward, std::function<void()> claim);
void Show(const UIAchRefs& row, const SavedAch& achievement, uint64_t reward, std::function<void()> claim);

}
