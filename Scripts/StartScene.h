#pragma once

class ZintBuildSettings;

// Makes the objects that the game starts with. The rest of the game grows out of them.
void LoadStartScene();
void LoadStartSceneAndWarmUp();
void LoadStartSceneWith(Ref<ZintBuildSettings> buildSettings);
