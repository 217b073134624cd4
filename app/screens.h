#pragma once

// Every screen of the game, one line each: the namespace of its folder below app/ui. The screen's name is the
// same with dots ("alliance.join"), and its folder's function screen() makes its parts.
#define APP_SCREENS(SCREEN)   \
    SCREEN(common::game_tips) \
    SCREEN(loading)           \
    SCREEN(mainscene)
