# Copies the program's files beside it, fonts of the system included.
find_file(INTER_REGULAR Inter-Regular.otf PATHS /usr/share/fonts/opentype/inter REQUIRED)
find_file(INTER_SEMIBOLD Inter-SemiBold.otf PATHS /usr/share/fonts/opentype/inter REQUIRED)
find_file(FONT_AWESOME FontAwesome.otf PATHS /usr/share/fonts/opentype/font-awesome REQUIRED)
find_file(NOTO_SYMBOLS NotoSansSymbols2-Regular.ttf PATHS /usr/share/fonts/truetype/noto REQUIRED)
# For names and messages of players from elsewhere. Chinese, Japanese and Korean come with the package
# fonts-wqy-microhei, many smileys with fonts-dejavu-core, the other emoji with fonts-symbola; the browser edition always has
# them.
foreach(script Arabic Armenian Bengali Devanagari Georgian Hebrew Tamil Thai)
    find_file(NOTO_${script} NotoSans${script}-Regular.ttf PATHS /usr/share/fonts/truetype/noto REQUIRED)
    list(APPEND OTHER_FONTS ${NOTO_${script}})
endforeach()
find_file(MICRO_HEI wqy-microhei.ttc PATHS /usr/share/fonts/truetype/wqy)
find_file(DEJAVU DejaVuSans.ttf PATHS /usr/share/fonts/truetype/dejavu)
find_file(SYMBOLA Symbola_hint.ttf PATHS /usr/share/fonts/truetype/ancient-scripts)
foreach(font ${MICRO_HEI} ${DEJAVU} ${SYMBOLA})
    if(EXISTS ${font})
        list(APPEND OTHER_FONTS ${font})
    endif()
endforeach()

# The sounds are made, not recorded: see tools/sounds. VERBOSE=1 lists their levels.
file(GLOB sound_sources CONFIGURE_DEPENDS tools/sounds/*.cpp)
add_executable(sound-maker EXCLUDE_FROM_ALL ${sound_sources})
add_custom_command(
    OUTPUT ${CMAKE_BINARY_DIR}/sounds.stamp
    COMMAND sound-maker ${CMAKE_BINARY_DIR}/assets/sounds
    COMMAND ${CMAKE_COMMAND} -E touch ${CMAKE_BINARY_DIR}/sounds.stamp
    DEPENDS sound-maker VERBATIM)

# Copied only when something has changed: other clients may be running, and read them all the time.
file(GLOB_RECURSE asset_files CONFIGURE_DEPENDS assets/*)
string(SHA256 asset_names "${asset_files};${OTHER_FONTS}")
add_custom_command(
    OUTPUT ${CMAKE_BINARY_DIR}/assets.stamp
    COMMAND ${CMAKE_COMMAND} -D from=${CMAKE_SOURCE_DIR}/assets -D to=${CMAKE_BINARY_DIR}/assets
            -D "fonts=${INTER_REGULAR};${INTER_SEMIBOLD};${FONT_AWESOME};${NOTO_SYMBOLS}" -D "others=${OTHER_FONTS}"
            -D names=${asset_names} -P ${CMAKE_SOURCE_DIR}/cmake/CopyAssets.cmake
    COMMAND ${CMAKE_COMMAND} -E touch ${CMAKE_BINARY_DIR}/assets.stamp
    DEPENDS ${asset_files} ${OTHER_FONTS} ${CMAKE_BINARY_DIR}/sounds.stamp cmake/CopyAssets.cmake
    COMMENT "Copying assets" VERBATIM)

# The log of HEAD grows with every commit and checkout. Without git there is no revision to show.
execute_process(COMMAND git rev-parse --path-format=absolute --git-path logs/HEAD WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
    OUTPUT_VARIABLE head_log OUTPUT_STRIP_TRAILING_WHITESPACE ERROR_QUIET)
if(EXISTS "${head_log}")
    set(revision ${CMAKE_BINARY_DIR}/assets/revision.txt)
    add_custom_command(
        OUTPUT ${revision}
        COMMAND sh -c "git rev-parse --short HEAD | tr -d '\\n' > '${revision}'"
        WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
        DEPENDS ${head_log} COMMENT "" VERBATIM)
endif()
add_custom_target(assets ALL DEPENDS ${CMAKE_BINARY_DIR}/assets.stamp ${revision})
