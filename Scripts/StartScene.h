#pragma once

class ZintBuildSettings;

// Makes the objects that the game starts with. They make everything else.
void LoadStartScene();
void LoadStartSceneAndWarmUp();
void LoadStartSceneWith(Ref<ZintBuildSettings> buildSettings);
