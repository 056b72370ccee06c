# Programs that the build and developers use. Each lives in a folder of its own under Tools/.

pkg_check_modules(PNG REQUIRED IMPORTED_TARGET libpng)
pkg_check_modules(VORBIS REQUIRED IMPORTED_TARGET vorbisenc vorbis ogg)
find_package(yaml-cpp REQUIRED)

function(vqr_tool NAME)
    file(GLOB_RECURSE SOURCES CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/Tools/${NAME}/*.cpp)
    if(NOT SOURCES)
        return()
    endif()
    add_executable(${NAME} ${SOURCES})
    target_include_directories(${NAME} PRIVATE ${CMAKE_SOURCE_DIR}/Tools/${NAME})
    target_link_libraries(${NAME} PRIVATE vqr_flags fmt::fmt yaml-cpp PkgConfig::PNG Threads::Threads ${ARGN})
endfunction()

# What the forges share: pictures, the master palette, sheets.
file(GLOB FORGE_SOURCES CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/Tools/Forge/*.cpp)
add_library(forge STATIC ${FORGE_SOURCES})
target_include_directories(forge PUBLIC ${CMAKE_SOURCE_DIR}/Tools/Forge)
target_link_libraries(forge PUBLIC vqr_flags fmt::fmt PkgConfig::PNG)

# The forges draw and compose; they know nothing of the engine. The sanitizers would only slow them down.
vqr_tool(SpriteForge forge)
vqr_tool(SoundForge PkgConfig::VORBIS)
