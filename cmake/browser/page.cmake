# The page: a folder that any web server can serve.
file(GLOB_RECURSE app_sources CONFIGURE_DEPENDS src/app/*.cpp)
# What needs a terminal, the practice service inside the program, or a developer.
list(FILTER app_sources EXCLUDE REGEX "/(main|MainLoop|Options|Journey|PictureTool|PracticeServers|Walk)\\.cpp$")
add_executable(client-page ${app_sources} ${CMAKE_SOURCE_DIR}/src/platform/browser/main.cpp)
compile_by_folder(client-page)
set_target_properties(client-page PROPERTIES OUTPUT_NAME pinochle SUFFIX .js)
target_include_directories(client-page PRIVATE .)
target_link_libraries(client-page PRIVATE features)
target_precompile_headers(client-page REUSE_FROM client)
set(bridge ${CMAKE_SOURCE_DIR}/src/platform/browser/bridge.js)
set_target_properties(client-page PROPERTIES LINK_DEPENDS ${bridge})
target_link_options(client-page PRIVATE
    -Oz -fwasm-exceptions --no-entry --js-library ${bridge}
    -sALLOW_MEMORY_GROWTH -sINITIAL_MEMORY=64MB -sTOTAL_STACK=1MB -sFORCE_FILESYSTEM -sENVIRONMENT=web
    -sMODULARIZE -sEXPORT_NAME=loadClient -sEXPORTED_FUNCTIONS=_malloc,_free
    -sEXPORTED_RUNTIME_METHODS=FS,UTF8ToString,stringToNewUTF8)

set(page_assets "" CACHE PATH "The assets as the desktop's build has them")
file(GLOB page_files CONFIGURE_DEPENDS src/platform/browser/page/*)
set(index ${CMAKE_BINARY_DIR}/page/index.html)
add_custom_command(
    OUTPUT ${index}
    COMMAND bash ${CMAKE_SOURCE_DIR}/cmake/browser/pack.sh ${CMAKE_SOURCE_DIR} ${CMAKE_BINARY_DIR} ${page_libraries}
            ${page_assets} ${CMAKE_BINARY_DIR}/page
    DEPENDS client-page ${page_files} cmake/browser/pack.sh ${page_assets}.stamp
    COMMENT "Packing the page" VERBATIM)
add_custom_target(page ALL DEPENDS ${index})
