# Copies the program's files beside it, fonts of the system included.
find_file(INTER_REGULAR Inter-Regular.otf PATHS /usr/share/fonts/opentype/inter REQUIRED)
find_file(INTER_SEMIBOLD Inter-SemiBold.otf PATHS /usr/share/fonts/opentype/inter REQUIRED)
find_file(FONT_AWESOME FontAwesome.otf PATHS /usr/share/fonts/opentype/font-awesome REQUIRED)
find_file(NOTO_SYMBOLS NotoSansSymbols2-Regular.ttf PATHS /usr/share/fonts/truetype/noto REQUIRED)
# For names and messages of players from elsewhere. Chinese, Japanese and Korean come with the package
# fonts-wqy-microhei (the browser edition always has them), many smileys with fonts-dejavu-core, the other emoji with
# fonts-symbola.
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

add_custom_target(assets ALL
    COMMAND ${CMAKE_COMMAND} -E rm -rf assets/templates assets/fonts/others # or those that are gone would stay
    COMMAND ${CMAKE_COMMAND} -E make_directory ${CMAKE_BINARY_DIR}/assets/fonts/others
    COMMAND ${CMAKE_COMMAND} -E copy_directory ${CMAKE_SOURCE_DIR}/assets ${CMAKE_BINARY_DIR}/assets
    COMMAND ${CMAKE_COMMAND} -E copy_if_different ${INTER_REGULAR} ${INTER_SEMIBOLD} ${FONT_AWESOME} ${NOTO_SYMBOLS}
            ${CMAKE_BINARY_DIR}/assets/fonts
    COMMAND ${CMAKE_COMMAND} -E copy_if_different ${OTHER_FONTS} ${CMAKE_BINARY_DIR}/assets/fonts/others
    COMMAND sh -c "git -C '${CMAKE_SOURCE_DIR}' rev-parse --short HEAD 2>/dev/null | tr -d '\\n' > assets/revision.txt"
    WORKING_DIRECTORY ${CMAKE_BINARY_DIR}
    DEPENDS ${CMAKE_BINARY_DIR}/sounds.stamp COMMENT "" VERBATIM)
