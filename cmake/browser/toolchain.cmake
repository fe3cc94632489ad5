# Compiles for browsers with Clang itself and leaves only the last step to em++, which is slow to start.
# `page_libraries` is the folder that libraries/build.sh has filled.
set(CMAKE_SYSTEM_NAME Generic)
set(CMAKE_SYSTEM_PROCESSOR wasm32)
set(UNIX 1)
list(APPEND CMAKE_TRY_COMPILE_PLATFORM_VARIABLES page_libraries)

set(CMAKE_AR llvm-ar-14 CACHE FILEPATH "")
set(CMAKE_RANLIB llvm-ranlib-14 CACHE FILEPATH "")
foreach(language C CXX)
    set(CMAKE_${language}_COMPILER_TARGET wasm32-unknown-emscripten)
    set(CMAKE_${language}_FLAGS_INIT
        "-fwasm-exceptions -fvisibility=default -Xclang -iwithsysroot/include/compat -DEMSCRIPTEN")
endforeach()
set(CMAKE_SYSROOT ${page_libraries}/emscripten/sysroot)
set(CMAKE_TRY_COMPILE_TARGET_TYPE STATIC_LIBRARY)
set(CMAKE_FIND_ROOT_PATH ${page_libraries})
set(CMAKE_FIND_ROOT_PATH_MODE_PROGRAM NEVER)
set(CMAKE_FIND_ROOT_PATH_MODE_LIBRARY ONLY)
set(CMAKE_FIND_ROOT_PATH_MODE_INCLUDE ONLY)
set(CMAKE_FIND_ROOT_PATH_MODE_PACKAGE ONLY)

set(CMAKE_CXX_LINK_EXECUTABLE
    "${CMAKE_COMMAND} -E env EM_CONFIG=${page_libraries}/emscripten/config NODE_PATH=/usr/share/nodejs \
em++ <LINK_FLAGS> <OBJECTS> -o <TARGET> <LINK_LIBRARIES>")
