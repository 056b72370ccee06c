# The engine, the game and their tests.

find_package(SDL2 REQUIRED)
find_package(nlohmann_json REQUIRED)
find_package(CURL REQUIRED)
find_package(OpenSSL REQUIRED)
pkg_check_modules(GAME_LIBS REQUIRED IMPORTED_TARGET epoxy freetype2 harfbuzz openal vorbisfile libzip libutf8proc libpng)

# Engine: built without the game's include path, so that it cannot name the game even by mistake.
file(GLOB_RECURSE ENGINE_SOURCES CONFIGURE_DEPENDS Engine/*.cpp)
add_library(engine STATIC ${ENGINE_SOURCES})
target_include_directories(engine PUBLIC Engine)
target_precompile_headers(engine PRIVATE Engine/Pch.h)
target_link_libraries(engine PUBLIC vqr_flags fmt::fmt nlohmann_json::nlohmann_json Threads::Threads
    PRIVATE SDL2::SDL2 CURL::libcurl OpenSSL::Crypto PkgConfig::GAME_LIBS)

# The game.
file(GLOB_RECURSE GAME_SOURCES CONFIGURE_DEPENDS Scripts/*.cpp)
list(FILTER GAME_SOURCES EXCLUDE REGEX "/Main\\.cpp$")
add_library(game STATIC ${GAME_SOURCES})
target_include_directories(game PUBLIC Scripts)
target_precompile_headers(game PRIVATE Scripts/Pch.h)
target_link_libraries(game PUBLIC engine)

# Tests, in the same folders as what they test.
enable_testing()
find_package(GTest REQUIRED)
include(GoogleTest)
function(vqr_tests NAME FOLDER)
    file(GLOB_RECURSE SOURCES CONFIGURE_DEPENDS Tests/${FOLDER}/*.cpp)
    if(NOT SOURCES)
        return()
    endif()
    add_executable(${NAME} ${SOURCES})
    target_include_directories(${NAME} PRIVATE Tests)
    target_precompile_headers(${NAME} PRIVATE Scripts/Pch.h <gtest/gtest.h>)
    target_link_libraries(${NAME} PRIVATE ${ARGN} GTest::gtest_main)
    gtest_discover_tests(${NAME} DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 60)
endfunction()
vqr_tests(engine_tests Engine engine)
vqr_tests(game_tests Scripts game)
