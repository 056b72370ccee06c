#include "Save/Records/SavedLevel.h"
#include "Data/Defs/WaveDef.h"

SavedNode& SavedLevel::GetNode(eLevel level)
{
    if (const int index = FindNode(level); index >= 0)
        return *Nodes[index];
    Nodes.push_back(New<SavedNode>());
    Nodes.back()->Level = level;
    return *Nodes.back();
}

int SavedLevel::FindNode(eLevel level) const
{
    const auto found = std::ranges::find_if(Nodes, [&](const Ref<SavedNode>& node) { return node->Level == level; });
    return found == Nodes.end() ? -1 : int(found - Nodes.begin());
}

void SavedLevel::SetNodeState(SavedNode& node, eNodeState state, bool setNewUnlock)
{
    const bool isNewlyOpen = node.State == eNodeState::Locked && state == eNodeState::Unlocked;
    node.State = state;
    if (setNewUnlock && isNewlyOpen)
        node.NewUnlockFlag = true;
}

void SavedLevel::ResetSession()
{
    SessionEnemyKills = 0;
    SessionWaveKills = 0;
    SessionGoldEarn = 0;
    SessionHitStreak = 0;
}

int SavedLevel::GetMinibossKills() const
{
    return int(std::ranges::count_if(Waves, [&](const Ref<SavedWave>& wave) {
        const Ref<WaveDef> data = wave->Data(); // there is none until the wave is chosen
        return wave->Index < WaveIndex && data && data->IsMinibossWave();
    }));
}
