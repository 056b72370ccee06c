#pragma once

class UIAchRefs;
class UIQuestRefs;
struct SavedAch;
struct SavedQuest;

// A goal with its bar, its reward and a button to claim that: Part_QuestRow and Part_AchievementRow.
// The reward's icon is the screen's to set.
namespace ProgressRow {

// A collected quest's row is hidden. True: the row has come or gone, and the list needs laying out.
bool Show(const UIQuestRefs& row, const SavedQuest& quest, bool isOfEvent, uint64_t reward, std::function<void()> claim);
void Show(const UIAchRefs& row, const SavedAch& achievement, uint64_t reward, std::function<void()> claim);

}
