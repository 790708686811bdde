# Compiler settings and the one way in which this project declares its parts.

set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_CXX_FLAGS_RELEASE "-O2 -DNDEBUG")
set(CMAKE_CXX_FLAGS_DEBUG "-O0 -g -D_GLIBCXX_ASSERTIONS")
# Cheap to build, since it is built beside the release for every change.
set(CMAKE_CXX_FLAGS_SANITIZE "-O0 -g1 -D_GLIBCXX_ASSERTIONS -fsanitize=address,undefined -fno-sanitize-recover=all -fno-omit-frame-pointer")
# The checks fill the program with a gigabyte of addresses: with a fixed place, each process shares them with the others.
set(CMAKE_EXE_LINKER_FLAGS_SANITIZE "-fsanitize=address,undefined -no-pie")

# Single precision stays single and unfused, so that every machine computes the same battle.
# GCC 12 raises -Wrestrict and -Wstringop-overread falsely in std::string and std::string_view.
add_compile_options(-ffp-contract=off -Wall -Wextra -Werror -Wno-restrict -Wno-stringop-overread -fpch-preprocess)
# Since 13 it also takes it for a slip that Show() of a form and Start() of a component mean something else than in their
# bases, and raises -Warray-bounds falsely in std::string.
if(CMAKE_CXX_COMPILER_VERSION VERSION_GREATER_EQUAL 13)
  add_compile_options(-Wno-overloaded-virtual -Wno-array-bounds)
endif()

# Call stacks in the log show names.
set(CMAKE_ENABLE_EXPORTS ON)

set(THREADS_PREFER_PTHREAD_FLAG ON)
find_package(Threads REQUIRED)
find_package(PkgConfig REQUIRED)
find_package(Protobuf REQUIRED)

# Neighbours that are compiled together cost half the time. ./play and ./test ask for it where nothing is built yet. Files that
# have changed since then are compiled by themselves again, so that daily work stays quick.
option(BATCHES "Compile neighbouring files together" OFF)
set(begun ${CMAKE_BINARY_DIR}/begun)
if(BATCHES AND NOT EXISTS ${begun})
  file(TOUCH ${begun})
endif()
# Names in these files clash with their neighbours'. The second list is kept by tools/prepare.sh.
set(loners)
foreach(list ${CMAKE_SOURCE_DIR}/cmake/loners.txt ${CMAKE_BINARY_DIR}/loners.txt)
  if(EXISTS ${list})
    file(STRINGS ${list} files REGEX "^[^#]")
    list(APPEND loners ${files})
  endif()
endforeach()

# in_batches(VARIABLE): puts batches in the place of the sources that VARIABLE lists. Their order stays, and with it that in
# which static objects start.
function(in_batches variable)
  if(NOT BATCHES)
    return()
  endif()
  set(compiled)
  set(batches)
  set(batch)
  foreach(source IN LISTS ${variable})
    cmake_path(RELATIVE_PATH source BASE_DIRECTORY ${CMAKE_SOURCE_DIR} OUTPUT_VARIABLE name)
    if(${source} IS_NEWER_THAN ${begun} OR name IN_LIST loners)
      list(APPEND compiled ${source})
      set(batch)
      continue()
    endif()
    # A batch begins where a name says so: a new file then changes its own batch at most.
    string(MD5 sum ${name})
    if(NOT batch OR sum MATCHES "^[01]" OR size EQUAL 8)
      set(batch ${CMAKE_BINARY_DIR}/batches/${name})
      list(APPEND compiled ${batch})
      list(APPEND batches ${batch})
      # Whose type uses an anonymous namespace is a question of headers, and takes batches for them.
      set(${batch} "#pragma GCC diagnostic ignored \"-Wsubobject-linkage\"\n")
      set(size 0)
    endif()
    string(APPEND ${batch} "#include \"${name}\"\n")
    math(EXPR size "${size} + 1")
  endforeach()
  foreach(batch IN LISTS batches)
    file(CONFIGURE OUTPUT ${batch} CONTENT "${${batch}}" @ONLY)
  endforeach()
  set(${variable} ${compiled} PARENT_SCOPE)
endfunction()

# sources_below(VARIABLE [dir...]): all .cpp files below this folder, or below the given ones.
function(sources_below variable)
  string(REPLACE "[" "[[]" here ${CMAKE_CURRENT_SOURCE_DIR})  # patterns give brackets a meaning
  set(patterns ${ARGN})
  list(TRANSFORM patterns REPLACE "(.+)" "${here}/\\1/*.cpp")
  if(NOT patterns)
    set(patterns ${here}/*.cpp)
  endif()
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${patterns})
  set(${variable} ${sources} PARENT_SCOPE)
endfunction()

# part(NAME [FOLDERS dir...] [USES target...] [SYSTEM library...]): all .cpp files below this folder, or
# below the given ones. Parts are object libraries, because classes register themselves from static objects, which an archive would drop.
function(part NAME)
  cmake_parse_arguments(PART "" "" "FOLDERS;USES;SYSTEM" ${ARGN})
  sources_below(sources ${PART_FOLDERS})
  in_batches(sources)
  add_library(${NAME} OBJECT ${sources})
  target_link_libraries(${NAME} PUBLIC ${PART_USES} ${PART_SYSTEM})
  target_include_directories(${NAME} PUBLIC ${CMAKE_SOURCE_DIR})
endfunction()
