/*
 * Names the four stages of a fade in the order of a full cycle, with Invisible as 0 and so the
 * default value.
 */
#pragma once

enum class eFadeState : int { Invisible, FadingIn, Visible, FadingOut };
