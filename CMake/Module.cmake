# Settings that every target shares, and the functions that make one target out of one folder.

set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)

find_package(PkgConfig REQUIRED)
find_package(Threads REQUIRED)
find_package(fmt REQUIRED)

add_library(Settings INTERFACE)
target_compile_options(Settings INTERFACE -Wall -Wextra -Werror -Wno-deprecated-declarations -Wno-missing-field-initializers -Wno-missing-designated-field-initializers)
target_link_libraries(Settings INTERFACE fmt::fmt Threads::Threads)

# halvern_module(Core USES Engine): a library of all sources below this folder. Its includes are written from the
# project's root ("Core/Log.h"), and only those of the modules it uses can be reached. A Main.cpp is left to the program
# that links the library.
function(halvern_module name)
    cmake_parse_arguments(MODULE "" "" "USES;PRIVATE" ${ARGN})
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS *.cpp *.h)
    list(FILTER sources EXCLUDE REGEX "/Main\\.cpp$")
    add_library(${name} STATIC ${sources})
    set(include ${CMAKE_BINARY_DIR}/Include/${name})
    file(MAKE_DIRECTORY ${include})
    file(CREATE_LINK ${CMAKE_CURRENT_SOURCE_DIR} ${include}/${name} SYMBOLIC)
    target_include_directories(${name} PUBLIC ${include})
    target_link_libraries(${name} PUBLIC Settings ${MODULE_USES} PRIVATE ${MODULE_PRIVATE})
endfunction()

# halvern_tests(EngineTests USES Engine): one test program of all sources below this folder.
function(halvern_tests name)
    cmake_parse_arguments(TESTS "" "" "USES" ${ARGN})
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS *.cpp *.h)
    add_executable(${name} ${sources})
    target_link_libraries(${name} PRIVATE Settings ${TESTS_USES} GTest::gtest_main)
    gtest_discover_tests(${name} DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 60 PROPERTIES TIMEOUT 300)
endfunction()
