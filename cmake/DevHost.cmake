# vqr-dev: the whole engine as a program, and the game as a library that it loads anew after each build.

# Makes a library without the engine: the program that loads it supplies the engine's functions.
function(vqr_reloadable NAME)
    add_library(${NAME} MODULE ${ARGN})
    set_target_properties(${NAME} PROPERTIES LIBRARY_OUTPUT_DIRECTORY ${CMAKE_BINARY_DIR}/reload)
    target_include_directories(${NAME} PRIVATE Engine Scripts Tools/DevHost)
    target_precompile_headers(${NAME} REUSE_FROM game)
    target_link_libraries(${NAME} PRIVATE vqr_game_flags fmt::fmt)
    add_dependencies(${NAME} engine game)
endfunction()

vqr_reloadable(game_library Tools/DevHost/GameLibrary.cpp $<TARGET_OBJECTS:game>)
set_target_properties(game_library PROPERTIES OUTPUT_NAME game)
add_custom_command(TARGET game_library POST_BUILD COMMAND sh -c "date > '$<TARGET_FILE:game_library>.built'" VERBATIM)

add_library(host OBJECT Tools/DevHost/Reloader.cpp Tools/DevHost/Sanitizers.cpp Tools/DevHost/XFileWatcher.cpp)
target_include_directories(host PUBLIC Tools/DevHost)
target_precompile_headers(host REUSE_FROM engine)
target_link_libraries(host PUBLIC "$<LINK_LIBRARY:WHOLE_ARCHIVE,engine>")

add_executable(vqr-dev Tools/DevHost/Main.cpp)
target_precompile_headers(vqr-dev REUSE_FROM engine)
target_link_libraries(vqr-dev PRIVATE host SDL2::SDL2)
add_dependencies(vqr-dev game_library assets)

# The tests of vqr-dev load the game itself, and three builds of a toy game whose layouts differ.
vqr_tests(reload_tests Tools/DevHost Engine/Pch.h host)
target_compile_definitions(reload_tests PRIVATE BUILD_FOLDER="${CMAKE_BINARY_DIR}")
add_dependencies(reload_tests game_library assets)
foreach(BUILD 1 2 3)
    vqr_reloadable(toy${BUILD} Tests/Toy/Toy.cpp)
    set(TYPES_FOLDER types/toy${BUILD})
    set(TYPES_FLAGS -DBUILD=${BUILD})
    vqr_type_tables(toy${BUILD} Game Tests/Toy .)
    target_include_directories(toy${BUILD} PRIVATE Tests/Toy)
    target_compile_definitions(toy${BUILD} PRIVATE BUILD=${BUILD})
    target_link_libraries(toy${BUILD} PRIVATE $<TARGET_FILE:game>) # for the patcher
    add_dependencies(reload_tests toy${BUILD})
endforeach()
