# The engine, the game and their tests.

find_package(SDL2 REQUIRED)
find_package(nlohmann_json REQUIRED)
find_package(CURL REQUIRED)
find_package(OpenSSL REQUIRED)
pkg_check_modules(GAME_LIBS REQUIRED IMPORTED_TARGET epoxy freetype2 harfbuzz openal vorbisfile libzip libutf8proc libpng)

# Tables of the types in the headers below a folder: a source file for each group, written anew only where something changed.
function(vqr_type_tables TARGET MODULE ROOT)
    set(FOLDER ${CMAKE_BINARY_DIR}/types)
    list(JOIN ARGN "," GROUPS)
    set(TABLES ${FOLDER}/Register${MODULE}Types.cpp)
    foreach(GROUP ${ARGN})
        string(REPLACE "." "All" GROUP ${GROUP})
        list(APPEND TABLES ${FOLDER}/Register${MODULE}Types${GROUP}.cpp)
    endforeach()
    file(GLOB_RECURSE HEADERS CONFIGURE_DEPENDS Engine/*.h Engine/*.inl ${ROOT}/*.h)
    add_custom_command(
        OUTPUT ${TABLES} ${FOLDER}/${MODULE}.types.json
        COMMAND TypeGen ${MODULE} ${CMAKE_SOURCE_DIR}/${ROOT} ${FOLDER} ${GROUPS} -- -std=c++20 -xc++
            -I${CMAKE_SOURCE_DIR}/Engine -I${CMAKE_SOURCE_DIR}/Scripts -include ${CMAKE_SOURCE_DIR}/Engine/Pch.h
        DEPENDS TypeGen ${HEADERS}
        COMMENT "Reading the types of ${ROOT}"
        VERBATIM)
    target_sources(${TARGET} PRIVATE ${TABLES})
endfunction()

# Engine: built without the game's include path, so that it cannot name the game even by mistake.
file(GLOB_RECURSE ENGINE_SOURCES CONFIGURE_DEPENDS Engine/*.cpp)
add_library(engine STATIC ${ENGINE_SOURCES})
target_include_directories(engine PUBLIC Engine)
target_precompile_headers(engine PRIVATE Engine/Pch.h)
target_link_libraries(engine PUBLIC vqr_game_flags fmt::fmt nlohmann_json::nlohmann_json Threads::Threads
    PRIVATE SDL2::SDL2 CURL::libcurl OpenSSL::Crypto PkgConfig::GAME_LIBS)
vqr_type_tables(engine Engine Engine .)

# The game.
file(GLOB_RECURSE GAME_SOURCES CONFIGURE_DEPENDS Scripts/*.cpp)
list(FILTER GAME_SOURCES EXCLUDE REGEX "/Main\\.cpp$")
add_library(game STATIC ${GAME_SOURCES})
target_include_directories(game PUBLIC Scripts)
target_precompile_headers(game PRIVATE Scripts/Pch.h)
target_link_libraries(game PUBLIC engine)
vqr_type_tables(game Game Scripts Frame Util Save Data Presentation Game Combat UI Online Dev)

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
    target_link_libraries(${NAME} PRIVATE ${ARGN} GTest::gtest)
    gtest_discover_tests(${NAME} DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 60)
endfunction()
vqr_tests(engine_tests Engine engine)
vqr_tests(game_tests Scripts game)

# Measurements, by hand: build/play/bin/bench
find_package(benchmark REQUIRED)
file(GLOB_RECURSE BENCH_SOURCES CONFIGURE_DEPENDS Tests/Bench/*.cpp)
add_executable(bench EXCLUDE_FROM_ALL ${BENCH_SOURCES})
target_precompile_headers(bench PRIVATE Scripts/Pch.h)
target_link_libraries(bench PRIVATE game benchmark::benchmark)

# The game itself, and the stage that plays it unseen.
add_executable(vqr Scripts/Main.cpp)
target_precompile_headers(vqr PRIVATE Scripts/Pch.h)
target_link_libraries(vqr PRIVATE game)
file(GLOB STAGE_SOURCES CONFIGURE_DEPENDS Tests/Stage/*.cpp)
add_executable(stage ${STAGE_SOURCES})
target_precompile_headers(stage PRIVATE Scripts/Pch.h)
target_link_libraries(stage PRIVATE game)
