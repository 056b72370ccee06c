# The engine, the game and their tests.
