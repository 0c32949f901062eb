# What every folder of the program is built with.

find_program(QUORVEX_CCACHE ccache)
if(QUORVEX_CCACHE)
  set(CMAKE_CXX_COMPILER_LAUNCHER
      ${CMAKE_COMMAND} -E env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_PCH_EXTSUM=1
      "CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime"
      ${QUORVEX_CCACHE})
endif()
find_program(QUORVEX_MOLD mold)

add_library(quorvex_flags INTERFACE)
target_compile_options(quorvex_flags INTERFACE
  -Wall -Wextra -Wpedantic -Wshadow -Wnon-virtual-dtor -Woverloaded-virtual
  $<$<BOOL:${QUORVEX_STRICT}>:-Werror>
  $<$<CXX_COMPILER_ID:GNU>:-fpch-preprocess>)
target_compile_definitions(quorvex_flags INTERFACE
  QT_NO_KEYWORDS QT_NO_CAST_TO_ASCII QUORVEX_VERSION="${PROJECT_VERSION}")
target_include_directories(quorvex_flags INTERFACE ${CMAKE_SOURCE_DIR}/src)
if(QUORVEX_MOLD)
  target_link_options(quorvex_flags INTERFACE -fuse-ld=mold)
endif()
if(QUORVEX_SANITIZE)
  target_compile_options(quorvex_flags INTERFACE -fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-omit-frame-pointer)
  target_link_options(quorvex_flags INTERFACE -fsanitize=address,undefined)
endif()

# Compiled headers: one for the folders without windows, one for those with them; tests have their own.
set(pch_suffix gch)
if(CMAKE_CXX_COMPILER_ID MATCHES Clang)
  set(pch_suffix pch)
  # As the compiler's own option, whose path the cache understands.
  set(CMAKE_CXX_COMPILE_OPTIONS_USE_PCH -include-pch <PCH_FILE>)
endif()
file(SHA256 ${CMAKE_CURRENT_LIST_FILE} pch_recipe)

# quorvex_pch(name LIBRARIES ... HEADERS ...)
function(quorvex_pch name)
  cmake_parse_arguments(P "" "" "LIBRARIES;HEADERS" ${ARGN})
  set(target quorvex_pch_${name})
  add_library(${target} OBJECT ${CMAKE_SOURCE_DIR}/cmake/pch.cpp)
  set_target_properties(${target} PROPERTIES AUTOMOC OFF)
  target_link_libraries(${target} PUBLIC quorvex_flags ${P_LIBRARIES})
  target_precompile_headers(${target} PUBLIC ${P_HEADERS}
    <algorithm> <array> <cmath> <functional> <map> <memory> <optional> <string> <unordered_map> <vector>)
  if(pch_suffix STREQUAL pch)
    target_compile_options(${target} PRIVATE "SHELL:-Xclang -fno-pch-timestamp")
  endif()
  # A compiled header differs with the folder it was made in. The compiler cache goes by this text instead.
  file(WRITE ${CMAKE_CURRENT_BINARY_DIR}/CMakeFiles/${target}.dir/cmake_pch.hxx.${pch_suffix}.sum
       "${name} ${pch_recipe} ${Qt6_VERSION} ${CMAKE_CXX_COMPILER_VERSION} ${CMAKE_BUILD_TYPE} ${QUORVEX_SANITIZE}")
endfunction()

quorvex_pch(core LIBRARIES Qt6::Core HEADERS <QtCore>)
quorvex_pch(widgets LIBRARIES Qt6::Widgets Qt6::PrintSupport Qt6::Svg HEADERS <QtCore> <QtGui> <QtWidgets>)

# quorvex_library(folder [WIDGETS] folder or library it stands on ...)
function(quorvex_library name)
  cmake_parse_arguments(Q "WIDGETS" "" "" ${ARGN})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/${name}/*.cpp ${CMAKE_CURRENT_SOURCE_DIR}/${name}/*.h)
  if(NOT sources)
    add_library(${name} INTERFACE)
    return()
  endif()
  add_library(${name} STATIC ${sources})
  target_link_libraries(${name} PUBLIC quorvex_flags ${Q_UNPARSED_ARGUMENTS})
  if(Q_WIDGETS)
    target_link_libraries(${name} PUBLIC Qt6::Widgets Qt6::PrintSupport Qt6::Svg)
    target_precompile_headers(${name} REUSE_FROM quorvex_pch_widgets)
    # moc does not notice by itself that a folder has a new header.
    set(headers ${sources})
    list(FILTER headers INCLUDE REGEX "\\.h$")
    if(NOT "${headers}" STREQUAL "${QUORVEX_HEADERS_${name}}")
      file(REMOVE ${CMAKE_CURRENT_BINARY_DIR}/${name}_autogen/timestamp)
      set(QUORVEX_HEADERS_${name} "${headers}" CACHE INTERNAL "")
    endif()
  else()
    target_link_libraries(${name} PUBLIC Qt6::Core)
    set_target_properties(${name} PROPERTIES AUTOMOC OFF)
    target_precompile_headers(${name} REUSE_FROM quorvex_pch_core)
  endif()
endfunction()
