# The linker and the libraries of this machine.
find_program(MOLD mold)
if(MOLD)
    add_link_options(-fuse-ld=mold)
endif()
find_package(PkgConfig REQUIRED)
pkg_check_modules(SDL REQUIRED IMPORTED_TARGET sdl2 SDL2_image SDL2_mixer freetype2 harfbuzz)
pkg_check_modules(SECRET REQUIRED IMPORTED_TARGET libsecret-1)
find_package(pugixml REQUIRED)
find_package(nlohmann_json REQUIRED)
find_package(spdlog REQUIRED)
find_package(fmt REQUIRED)
find_package(CURL REQUIRED)
find_package(Boost REQUIRED)
find_package(OpenSSL REQUIRED)
find_package(ICU REQUIRED COMPONENTS i18n uc)
find_package(SQLite3 REQUIRED)
find_package(Threads REQUIRED)
find_package(GTest REQUIRED)
find_package(benchmark REQUIRED)

# What only src/platform/desktop and the practice service need.
set(platform_libraries Threads::Threads PkgConfig::SECRET CURL::libcurl Boost::headers OpenSSL::SSL OpenSSL::Crypto
    ICU::uc SQLite::SQLite3)
