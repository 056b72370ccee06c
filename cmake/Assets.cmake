# Makes the twelve bundles from the text files below Assets/. Each source has a command of its own, so that they run in parallel,
# and only what changed is made again.

set(MADE ${CMAKE_BINARY_DIR}/assets)
file(GLOB_RECURSE SPRITE_SOURCES CONFIGURE_DEPENDS Assets/*.figure.yaml Assets/*.pixels.yaml Assets/*.street.yaml)
file(GLOB_RECURSE SOUND_SOURCES CONFIGURE_DEPENDS Assets/audio/*.yaml)
file(GLOB_RECURSE SOUND_KIT CONFIGURE_DEPENDS Assets/audio/kit/*.yaml)
list(REMOVE_ITEM SOUND_SOURCES ${SOUND_KIT})
file(GLOB_RECURSE SPRITE_KIT CONFIGURE_DEPENDS Assets/*.skeleton.yaml Assets/*.poses.yaml Assets/*.clips.yaml Assets/*.skin.yaml Assets/*.kit.yaml Assets/*.palette)
file(GLOB_RECURSE PLAIN_SOURCES CONFIGURE_DEPENDS Assets/*.template.yaml Assets/*.data.yaml Assets/*.csv Assets/*.txt Assets/*.json Assets/*.glsl)

set(STAMPS)
set(FOLDERS)
function(vqr_forge TOOL SOURCE)
    file(RELATIVE_PATH NAME ${CMAKE_SOURCE_DIR}/Assets ${SOURCE})
    string(REGEX MATCH "^([^/]+)/(.+)" _ ${NAME})
    string(REPLACE "/" "." FOLDER ${CMAKE_MATCH_2})
    set(FOLDER ${MADE}/${CMAKE_MATCH_1}/${FOLDER})
    set(STAMP ${FOLDER}/.stamp)
    add_custom_command(
        OUTPUT ${STAMP}
        COMMAND ${CMAKE_SOURCE_DIR}/cmake/make_asset.sh $<TARGET_FILE:${TOOL}> ${SOURCE} ${FOLDER} ${ARGN}
        COMMAND ${CMAKE_COMMAND} -E touch ${STAMP}
        DEPENDS ${TOOL} ${SOURCE} ${ARGN}
        COMMENT "Making ${NAME}"
        VERBATIM)
    set(STAMPS ${STAMPS} ${STAMP} PARENT_SCOPE)
    set(FOLDERS ${FOLDERS} ${FOLDER} PARENT_SCOPE)
endfunction()
file(GLOB STREETS CONFIGURE_DEPENDS Assets/levels/*.street.yaml) # a street may be like another one
file(GLOB_RECURSE FIGURES CONFIGURE_DEPENDS Assets/*.figure.yaml) # icons and portraits show them
foreach(SOURCE ${SPRITE_SOURCES})
    if(SOURCE IN_LIST STREETS)
        vqr_forge(SpriteForge ${SOURCE} ${SPRITE_KIT} ${STREETS} ${FIGURES}) # figures stand in streets as statues
    elseif(SOURCE MATCHES "/(ui/.*|shared/.*|effects/Gibs)\\.pixels\\.yaml$")
        vqr_forge(SpriteForge ${SOURCE} ${SPRITE_KIT} ${FIGURES})
    else()
        vqr_forge(SpriteForge ${SOURCE} ${SPRITE_KIT})
    endif()
endforeach()
foreach(SOURCE ${SOUND_SOURCES})
    if(SOURCE MATCHES "\\.table\\.yaml$") # it lists the sounds of all other sources
        vqr_forge(SoundForge ${SOURCE} ${SOUND_SOURCES})
    else()
        vqr_forge(SoundForge ${SOURCE} ${SOUND_KIT})
    endif()
endforeach()

# Removes what deleted sources have made. sources.txt changes with the list of sources, and then the bundles are packed again.
file(GLOB EARLIER LIST_DIRECTORIES true ${MADE}/*/*)
foreach(FOLDER ${EARLIER})
    if(NOT FOLDER IN_LIST FOLDERS)
        file(REMOVE_RECURSE ${FOLDER})
    endif()
endforeach()
file(CONFIGURE OUTPUT ${MADE}/sources.txt CONTENT "${FOLDERS};${PLAIN_SOURCES}")

set(TYPES ${CMAKE_BINARY_DIR}/types/Engine.types.json ${CMAKE_BINARY_DIR}/types/Game.types.json)
add_custom_command(
    OUTPUT ${CMAKE_BINARY_DIR}/bundles.stamp
    COMMAND Packer ${CMAKE_SOURCE_DIR}/Assets ${MADE} ${CMAKE_BINARY_DIR}/bundles ${TYPES}
    COMMAND ${CMAKE_COMMAND} -E touch ${CMAKE_BINARY_DIR}/bundles.stamp
    DEPENDS Packer ${STAMPS} ${PLAIN_SOURCES} ${MADE}/sources.txt ${TYPES}
    WORKING_DIRECTORY ${CMAKE_BINARY_DIR}
    COMMENT "Packing the bundles"
    VERBATIM)
add_custom_target(assets ALL DEPENDS ${CMAKE_BINARY_DIR}/bundles.stamp)

# The help pages for the browser. Each page is written once for every section, and shows that section first: some desktops lose
# the "#section" at the end of an address.
set(HELP ${CMAKE_BINARY_DIR}/bundles/help)
file(GLOB HELP_PAGES CONFIGURE_DEPENDS Assets/help/*.html)
foreach(PAGE ${HELP_PAGES})
    cmake_path(GET PAGE STEM LANGUAGE)
    foreach(SECTION support privacy terms rate follow)
        configure_file(${PAGE} ${HELP}/${LANGUAGE}/${SECTION}.html @ONLY)
    endforeach()
endforeach()
configure_file(Assets/help/style.css ${HELP}/style.css COPYONLY)
configure_file(docs/street.png ${HELP}/street.png COPYONLY)
