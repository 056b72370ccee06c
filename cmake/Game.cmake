# The engine, the game and their tests.

find_package(SDL2 REQUIRED)
find_package(nlohmann_json REQUIRED)
find_package(CURL REQUIRED)
find_package(OpenSSL REQUIRED)
pkg_check_modules(GAME_LIBS REQUIRED IMPORTED_TARGET epoxy freetype2 harfbuzz openal alsa vorbisfile libzip libutf8proc libpng liblz4 x11)

# Makes the tables of the types in the headers below a folder: a source file for each group, rewritten only if it changes.
set(TYPES_FOLDER types)
set(TYPES_FLAGS "")
function(vqr_type_tables TARGET MODULE ROOT)
    set(FOLDER ${CMAKE_BINARY_DIR}/${TYPES_FOLDER})
    list(JOIN ARGN "," GROUPS)
    set(TABLES ${FOLDER}/Register${MODULE}Types.cpp)
    foreach(GROUP ${ARGN})
        string(REPLACE "." "All" GROUP ${GROUP})
        list(APPEND TABLES ${FOLDER}/Register${MODULE}Types${GROUP}.cpp)
    endforeach()
    file(GLOB_RECURSE HEADERS CONFIGURE_DEPENDS Engine/*.h Engine/*.inl ${ROOT}/*.h)
    add_custom_command(
        OUTPUT ${TABLES} ${FOLDER}/${MODULE}.types.json
        COMMAND TypeGen ${MODULE} ${CMAKE_SOURCE_DIR}/${ROOT} ${FOLDER} ${GROUPS} -- -std=c++20 -xc++ ${TYPES_FLAGS}
            -I${CMAKE_SOURCE_DIR}/Engine -I${CMAKE_SOURCE_DIR}/Scripts -include ${CMAKE_SOURCE_DIR}/Engine/Pch.h
        DEPENDS TypeGen ${HEADERS}
        COMMENT "Reading the types of ${ROOT}"
        VERBATIM)
    target_sources(${TARGET} PRIVATE ${TABLES})
endfunction()

# Engine: built without the game's include path, so that it cannot name the game even by mistake.
file(GLOB_RECURSE ENGINE_SOURCES CONFIGURE_DEPENDS Engine/*.cpp)
add_library(engine STATIC)
vqr_type_tables(engine Engine Engine .) # first: they take longest to compile, and ninja begins in this order
target_sources(engine PRIVATE ${ENGINE_SOURCES})
target_include_directories(engine PUBLIC Engine)
target_precompile_headers(engine PRIVATE Engine/Pch.h)
target_link_libraries(engine PUBLIC vqr_game_flags fmt::fmt nlohmann_json::nlohmann_json Threads::Threads
    PRIVATE SDL2::SDL2 CURL::libcurl OpenSSL::Crypto PkgConfig::GAME_LIBS)

# The game.
file(GLOB_RECURSE GAME_SOURCES CONFIGURE_DEPENDS Scripts/*.cpp)
list(FILTER GAME_SOURCES EXCLUDE REGEX "/Main\\.cpp$")
add_library(game STATIC)
vqr_type_tables(game Game Scripts Frame Util Save Data Presentation Game Combat UI Online Dev)
target_sources(game PRIVATE ${GAME_SOURCES})
target_compile_options(game PUBLIC -fPIC) # the same objects also make the library that vqr-dev loads
target_include_directories(game PUBLIC Scripts)
target_precompile_headers(game PRIVATE Scripts/Pch.h)
target_link_libraries(game PUBLIC engine)

# Puts the game into the situation in which a test or the stage begins.
add_library(situation STATIC Tests/Situation/Situation.cpp Tests/Situation/Sparring.cpp)
target_include_directories(situation PUBLIC Tests)
target_precompile_headers(situation REUSE_FROM game)
target_link_libraries(situation PUBLIC game)

# Screens with sample content. An object library: the samples register themselves, and from an archive the linker would leave out
# files that nothing calls.
file(GLOB GALLERY_SOURCES CONFIGURE_DEPENDS Tests/Gallery/*.cpp)
add_library(gallery OBJECT ${GALLERY_SOURCES})
target_precompile_headers(gallery REUSE_FROM game)
target_link_libraries(gallery PUBLIC situation)

# Tests, in the same folders as what they test.
enable_testing()
find_package(GTest REQUIRED)
include(GoogleTest)
set(VQR_TESTS "." CACHE STRING "Only the files of tests whose path matches this are built")
function(vqr_tests NAME FOLDER PCH)
    file(GLOB_RECURSE SOURCES CONFIGURE_DEPENDS Tests/${FOLDER}/*.cpp)
    list(FILTER SOURCES INCLUDE REGEX "/Main\\.cpp$|${VQR_TESTS}")
    if(NOT SOURCES)
        return()
    endif()
    add_executable(${NAME} ${SOURCES})
    target_include_directories(${NAME} PRIVATE Tests Tests/${FOLDER})
    target_precompile_headers(${NAME} PRIVATE ${PCH} <gtest/gtest.h>)
    target_link_libraries(${NAME} PRIVATE ${ARGN} GTest::gtest)
    gtest_discover_tests(${NAME} DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 60)
endfunction()
vqr_tests(engine_tests Engine Engine/Pch.h engine)
vqr_tests(game_tests Scripts Scripts/Pch.h gallery situation)
foreach(TESTS engine_tests game_tests) # both draw, which takes settings for the sanitizers
    target_sources(${TESTS} PRIVATE Tests/Sanitizers.cpp)
endforeach()
# These many tests build in half the time unoptimised. Templates stay fast: the linker keeps the first copy of each that it meets,
# which is the game's.
target_compile_options(game_tests PRIVATE -O0)
target_link_options(game_tests PRIVATE LINKER:--whole-archive,$<TARGET_FILE:engine>,$<TARGET_FILE:game>,--no-whole-archive)
target_link_options(game_tests PRIVATE -no-pie) # it starts hundreds of times, and starts faster at fixed addresses
pkg_check_modules(HTTPLIB REQUIRED cpp-httplib)
target_link_libraries(game_tests PRIVATE ${HTTPLIB_LINK_LIBRARIES} OpenSSL::SSL)
set_source_files_properties(Tests/Scripts/Online/HttpTest.cpp PROPERTIES COMPILE_OPTIONS "${HTTPLIB_CFLAGS}")
add_dependencies(game_tests assets) # many play the game as it is, on the bundles of the build
target_compile_definitions(game_tests PRIVATE BUNDLES="${CMAKE_BINARY_DIR}/bundles")
vqr_tests(sound_tests Tools/SoundForge Engine/Pch.h engine PkgConfig::GAME_LIBS)
add_dependencies(sound_tests SoundForge)
target_compile_definitions(sound_tests PRIVATE SOUND_FORGE="$<TARGET_FILE:SoundForge>" SOURCE_ROOT="${CMAKE_SOURCE_DIR}")

# The sanitizers switch the recycling of memory off, so its tests go without them.
add_executable(recycling_tests Tests/Unsanitized/RecyclingTest.cpp Engine/Core/Recycling.cpp)
target_include_directories(recycling_tests PRIVATE Engine)
target_precompile_headers(recycling_tests PRIVATE Engine/Pch.h)
target_link_libraries(recycling_tests PRIVATE vqr_flags fmt::fmt GTest::gtest_main)
gtest_discover_tests(recycling_tests DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 60)

# The tests of SpriteForge draw the game's own figures and streets.
file(GLOB_RECURSE FORGE_PARTS CONFIGURE_DEPENDS Tools/SpriteForge/*/*.cpp)
add_executable(forge_tests Tests/Tools/FigureTest.cpp Tests/Tools/StreetTest.cpp ${FORGE_PARTS})
target_include_directories(forge_tests PRIVATE Tools/SpriteForge)
target_precompile_headers(forge_tests PRIVATE Tools/Pch.h)
target_compile_definitions(forge_tests PRIVATE ASSETS="${CMAKE_SOURCE_DIR}/Assets")
target_link_libraries(forge_tests PRIVATE forge yaml-cpp GTest::gtest_main)
gtest_discover_tests(forge_tests DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 60)

# A second serializer for the saved game, generated as source. Tests compare it with ZintSerializer.
set(GENERATED ${CMAKE_BINARY_DIR}/generated)
set(GENERATOR ${CMAKE_SOURCE_DIR}/Tools/SerializerGenerator)
file(MAKE_DIRECTORY ${GENERATED})
add_executable(SerializerGenerator ${GENERATOR}/Main.cpp ${GENERATOR}/ZS_Generator.cpp)
target_precompile_headers(SerializerGenerator REUSE_FROM game)
target_link_libraries(SerializerGenerator PRIVATE game)
add_custom_command(
    OUTPUT ${GENERATED}/GeneratedSerializer.h
    COMMAND SerializerGenerator ${GENERATED}/GeneratedSerializer.h --everything
    DEPENDS SerializerGenerator
    VERBATIM)
target_sources(game_tests PRIVATE ${GENERATOR}/ZS_Generator.cpp ${GENERATED}/GeneratedSerializer.h)
target_include_directories(game_tests PRIVATE ${GENERATOR} ${GENERATED})

# libFuzzer feeds made-up bytes to the code that reads bytes from outside. Each target runs for 3 seconds among the tests; to run
# one for longer:
# build/dev/bin/fuzz_SavedGame NEW_FINDS Tests/Fuzz/Corpus/SavedGame
function(vqr_fuzzers NAME PATTERNS)
    file(GLOB_RECURSE SOURCES CONFIGURE_DEPENDS ${PATTERNS}) # compiled so that the fuzzer sees which code runs
    add_library(${NAME} OBJECT Tests/Fuzz/Main.cpp ${SOURCES})
    target_precompile_headers(${NAME} PRIVATE Scripts/Pch.h)
    target_compile_options(${NAME} PRIVATE -fsanitize=fuzzer-no-link)
    target_link_libraries(${NAME} PRIVATE game)
    foreach(TARGET ${ARGN})
        add_executable(fuzz_${TARGET} Tests/Fuzz/${TARGET}.cpp $<TARGET_OBJECTS:${NAME}>)
        target_precompile_headers(fuzz_${TARGET} REUSE_FROM game)
        target_link_libraries(fuzz_${TARGET} PRIVATE game -fsanitize=fuzzer)
        file(MAKE_DIRECTORY ${CMAKE_BINARY_DIR}/fuzz/${TARGET})
        add_test(NAME fuzz_${TARGET} COMMAND fuzz_${TARGET} -max_total_time=3 -timeout=5 -rss_limit_mb=1024 -print_final_stats=1 -close_fd_mask=2
            ${CMAKE_BINARY_DIR}/fuzz/${TARGET} ${CMAKE_SOURCE_DIR}/Tests/Fuzz/Corpus/${TARGET})
        set_tests_properties(fuzz_${TARGET} PROPERTIES # keeping freed memory allows many times as many runs
            ENVIRONMENT ASAN_OPTIONS=allocator_release_to_os_interval_ms=-1:quarantine_size_mb=16)
    endforeach()
endfunction()
if(VQR_SANITIZE)
    set(FUZZED Scripts/Save/*.cpp Scripts/Online/Server/*.cpp Scripts/Online/Settings/*.cpp Engine/Types/Json.cpp Engine/UI/RichText.cpp)
    vqr_fuzzers(fuzzed "${FUZZED}" Stream TextForm SavedGame Settings Gift Leaderboard)
    vqr_fuzzers(fuzzed_link Scripts/Dev/Link/*.cpp Datagram)
endif()

# Measurements, by hand: build/play/bin/bench
find_package(benchmark REQUIRED)
file(GLOB_RECURSE BENCH_SOURCES CONFIGURE_DEPENDS Tests/Bench/*.cpp)
add_executable(bench EXCLUDE_FROM_ALL ${BENCH_SOURCES} Tests/Situation/Allocations.cpp)
target_precompile_headers(bench REUSE_FROM game)
target_link_libraries(bench PRIVATE situation benchmark::benchmark)

# The game itself, and the stage that plays it unseen.
add_executable(vqr Scripts/Main.cpp)
target_precompile_headers(vqr REUSE_FROM game)
set(BUILD_SETTINGS ${CMAKE_SOURCE_DIR}/Assets/shared/ZintBuildSettings.data.yaml)
set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${BUILD_SETTINGS})
file(STRINGS ${BUILD_SETTINGS} GAME_VERSION REGEX "GameVersion:")
string(REGEX MATCH "[0-9.]+" GAME_VERSION "${GAME_VERSION}")
target_compile_definitions(vqr PRIVATE GAME_VERSION="${GAME_VERSION}")
target_link_libraries(vqr PRIVATE game)
file(GLOB STAGE_SOURCES CONFIGURE_DEPENDS Tests/Stage/*.cpp)
add_executable(stage ${STAGE_SOURCES} Tests/Situation/Allocations.cpp)
target_precompile_headers(stage REUSE_FROM game)
target_link_libraries(stage PRIVATE gallery situation)
add_dependencies(stage assets)

# The tour: the bot beats a boss, shops, rides on, leaves for a day and comes back to an event. Tests/Stage/prove is the long way.
add_test(NAME StageTour COMMAND stage --bot --seed 1 --seconds 240 --sittings 110:30 --expect subsystems
    --start level=Mall,wave=14,cleared=29,player=10,gear=110,gold=100000,gems=400,mp=500,scrolls=1,date=2027-02-02
    --size 320x180 --shot 35:tour.png --report tour.json)
set_tests_properties(StageTour PROPERTIES COST 100 TIMEOUT 900) # the longest begins first

# Random taps and three kills. Tests/Stage/trial is the long way.
add_test(NAME StageBadlyTreated COMMAND stage --kills 3 --seconds 180 --seed 1
    --start level=Park,cleared=60,gear=90,player=25,gold=100000,gems=3000,pet=Pup,date=2027-03-05)
set_tests_properties(StageBadlyTreated PROPERTIES COST 90 TIMEOUT 900)
