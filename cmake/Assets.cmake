# Copies the program's files beside it, fonts of the system included.
find_file(INTER_REGULAR Inter-Regular.otf PATHS /usr/share/fonts/opentype/inter REQUIRED)
find_file(INTER_SEMIBOLD Inter-SemiBold.otf PATHS /usr/share/fonts/opentype/inter REQUIRED)
find_file(FONT_AWESOME FontAwesome.otf PATHS /usr/share/fonts/opentype/font-awesome REQUIRED)
find_file(NOTO_SYMBOLS NotoSansSymbols2-Regular.ttf PATHS /usr/share/fonts/truetype/noto REQUIRED)

add_custom_target(assets ALL
    COMMAND ${CMAKE_COMMAND} -E make_directory ${CMAKE_BINARY_DIR}/assets/fonts
    COMMAND ${CMAKE_COMMAND} -E copy_directory ${CMAKE_SOURCE_DIR}/assets ${CMAKE_BINARY_DIR}/assets
    COMMAND ${CMAKE_COMMAND} -E copy_if_different ${INTER_REGULAR} ${INTER_SEMIBOLD} ${FONT_AWESOME} ${NOTO_SYMBOLS}
            ${CMAKE_BINARY_DIR}/assets/fonts
    COMMENT "" VERBATIM)
