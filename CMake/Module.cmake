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
# A failing test names its file from the project's root, also where the compiler cache has the object from another clone.
target_compile_options(Settings INTERFACE -fmacro-prefix-map=${CMAKE_SOURCE_DIR}/=)

# Each module's headers are found below a folder of its own that exists for the compiler only, so that a target reaches
# those of the modules that it links and no others. Whatever names a file names the one that one edits.
target_compile_options(Settings INTERFACE "SHELL:-ivfsoverlay Include.yaml")
file(GENERATE OUTPUT ${CMAKE_BINARY_DIR}/Include.yaml
    CONTENT "{ version: 0, roots: [\n$<JOIN:$<TARGET_PROPERTY:Settings,HEADER_FOLDERS>,$<COMMA>\n>\n] }\n")

# Headers that nearly every source reads, compiled once. Named relative to the build folder, where every compiler call
# starts, so that the compiler cache knows results from any clone. The checksum beside it is what the cache looks at. To
# be called from here only: CMake looks for what they depend on below the build folder of the caller.
function(halvern_common_headers name)
    separate_arguments(flags UNIX_COMMAND "${CMAKE_CXX_FLAGS} ${CMAKE_CXX_FLAGS_${build_type}}")
    string(REPLACE ";" "\n#include " includes "#include;${ARGN}")
    string(REPLACE "#include\n" "" includes "${includes}")
    file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/${name}.h CONTENT "${includes}\n")
    set(definitions "$<TARGET_PROPERTY:fmt::fmt,INTERFACE_COMPILE_DEFINITIONS>")
    add_custom_command(OUTPUT ${CMAKE_BINARY_DIR}/${name}.pch BYPRODUCTS ${CMAKE_BINARY_DIR}/${name}.pch.sum
        COMMAND ${CMAKE_SOURCE_DIR}/CMake/precompile ${name} ${CMAKE_CXX_COMPILER} ${flags} -std=c++${CMAKE_CXX_STANDARD}
            "$<$<BOOL:${definitions}>:-D$<JOIN:${definitions},;-D>>" -DGTEST_HAS_PTHREAD=1
            -ivfsoverlay Include.yaml -I Include/Engine
        DEPENDS ${CMAKE_BINARY_DIR}/${name}.h ${CMAKE_SOURCE_DIR}/CMake/precompile DEPFILE ${CMAKE_BINARY_DIR}/${name}.d
        WORKING_DIRECTORY ${CMAKE_BINARY_DIR} COMMAND_EXPAND_LISTS VERBATIM)
    add_custom_target(${name} DEPENDS ${CMAKE_BINARY_DIR}/${name}.pch)
endfunction()
function(halvern_use_common_headers target name)
    add_dependencies(${target} ${name})
    target_compile_options(${target} PRIVATE "SHELL:-include-pch ${name}.pch")
endfunction()
string(TOUPPER "${CMAKE_BUILD_TYPE}" build_type)
set(common_headers <algorithm> <array> <chrono> <cmath> <coroutine> <filesystem> <functional> <map> <memory> <optional>
    <set> <string> <string_view> <unordered_map> <variant> <vector> <fmt/format.h>
    <Engine/Base/Clock.h> <Engine/Base/Curve.h> <Engine/Base/Random.h> <Engine/Objects/Layers.h>
    <Engine/Objects/Resources.h> <Engine/Objects/Routine.h> <Engine/Objects/SceneEvent.h> <Engine/Objects/SceneObject.h>
    <Engine/Types/Types.h>)
halvern_common_headers(CommonHeaders ${common_headers})
halvern_common_headers(TestHeaders ${common_headers} <gtest/gtest.h>)

# halvern_module(Core USES Engine): a library of all sources below this folder. Its includes are written from the
# project's root ("Core/Log.h"), and only those of the modules it uses can be reached. A module inside another folder
# says where it lies: FOLDER Game/Town. Not among the sources are those of modules inside this one, and a Main.cpp, which
# is left to the program that links the library.
function(halvern_module name)
    cmake_parse_arguments(MODULE "" "FOLDER" "USES;PRIVATE" ${ARGN})
    if(NOT MODULE_FOLDER)
        set(MODULE_FOLDER ${name})
    endif()
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS *.cpp *.h)
    list(FILTER sources EXCLUDE REGEX "/Main\\.cpp$")
    file(GLOB inner CONFIGURE_DEPENDS */CMakeLists.txt)
    foreach(file ${inner})
        cmake_path(GET file PARENT_PATH folder)
        list(FILTER sources EXCLUDE REGEX "^${folder}/")
    endforeach()
    add_library(${name} STATIC ${sources})
    set(include ${CMAKE_BINARY_DIR}/Include/${name})
    set_property(TARGET Settings APPEND PROPERTY HEADER_FOLDERS
        "{ type: directory-remap, name: \"${include}/${MODULE_FOLDER}\", external-contents: \"${CMAKE_CURRENT_SOURCE_DIR}\" }")
    target_include_directories(${name} PUBLIC ${include})
    target_link_libraries(${name} PUBLIC Settings ${MODULE_USES} PRIVATE ${MODULE_PRIVATE})
    halvern_use_common_headers(${name} CommonHeaders)
endfunction()

# halvern_tests(EngineTests USES Engine): one test program of all sources below this folder. Suites whose name begins
# with Long or Career get the label "long".
function(halvern_tests name)
    cmake_parse_arguments(TESTS "" "" "USES" ${ARGN})
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS *.cpp *.h)
    add_executable(${name} ${sources})
    target_link_libraries(${name} PRIVATE Settings ${TESTS_USES} GTest::gtest_main)
    halvern_use_common_headers(${name} TestHeaders)
    set(long "Long*:Career*")
    set(discovery DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 60)
    gtest_discover_tests(${name} ${discovery} TEST_FILTER "-${long}:*.DISABLED_*" PROPERTIES TIMEOUT 300)
    gtest_discover_tests(${name} ${discovery} TEST_FILTER "${long}" PROPERTIES TIMEOUT 1800 LABELS long)
endfunction()
