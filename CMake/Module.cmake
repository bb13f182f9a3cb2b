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

# Headers of the standard library that nearly every source reads, compiled once. The checksum beside each result lets the
# compiler cache know it again in any folder: change it together with the list.
set(CMAKE_PCH_INSTANTIATE_TEMPLATES ON)
set(common_headers <algorithm> <array> <chrono> <cmath> <coroutine> <filesystem> <functional> <map> <memory> <optional>
    <set> <string> <string_view> <unordered_map> <variant> <vector> <fmt/format.h>)
function(halvern_precompiled name)
    file(WRITE ${CMAKE_BINARY_DIR}/${name}.cpp "")
    add_library(${name} STATIC ${CMAKE_BINARY_DIR}/${name}.cpp)
    target_link_libraries(${name} PRIVATE Settings ${ARGN})
    target_compile_options(${name} PRIVATE -Xclang -fno-pch-timestamp)
    file(WRITE ${CMAKE_BINARY_DIR}/CMakeFiles/${name}.dir/cmake_pch.hxx.pch.sum "${name} 1 ${CMAKE_BUILD_TYPE} ${CMAKE_CXX_FLAGS}")
endfunction()
halvern_precompiled(CommonHeaders)
target_precompile_headers(CommonHeaders PRIVATE ${common_headers})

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
    target_precompile_headers(${name} REUSE_FROM CommonHeaders)
endfunction()

# halvern_tests(EngineTests USES Engine): one test program of all sources below this folder.
function(halvern_tests name)
    cmake_parse_arguments(TESTS "" "" "USES" ${ARGN})
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS *.cpp *.h)
    add_executable(${name} ${sources})
    target_link_libraries(${name} PRIVATE Settings ${TESTS_USES} GTest::gtest_main)
    target_precompile_headers(${name} REUSE_FROM TestHeaders)
    gtest_discover_tests(${name} DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 60 PROPERTIES TIMEOUT 300)
endfunction()
