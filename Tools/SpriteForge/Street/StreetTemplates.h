#pragma once
#include <string>
#include <vector>

// An object inside a chunk: a picture, a point that the game looks for, something that moves, or several of these.
struct StreetPart {
    std::string Name;
    float X = 0, Y = 0; // from the chunk's left edge, up from the ground line
    std::string Sprite;
    std::string Layer;
    int Order = 0;
    std::string Clip = {};                 // a looping clip of the street's own storage
    std::string Trigger = {};              // eTriggerType
    std::string Actor = {};                // ZintCar, ZintCrane
    std::vector<std::string> Sprites = {}; // what a car may look like
};

struct StreetChunk {
    std::string Name;
    int Index = 0; // within its layer
    int Width = 0;
    std::vector<StreetPart> Parts = {};
};

// Returns the level with its layers and chunks, as templates for the Packer.
std::string DescribeStreet(
    const std::string& street, const std::vector<std::vector<StreetChunk>>& layers, const std::string& animations);
