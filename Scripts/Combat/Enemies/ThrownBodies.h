#pragma once

// Draws enemies who fly or lie after a blow apart from each other, so that each can be counted. Only the pictures move.
void PartThrownBodies();
