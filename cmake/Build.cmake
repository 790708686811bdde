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

# Call stacks in the log show names.
set(CMAKE_ENABLE_EXPORTS ON)

set(THREADS_PREFER_PTHREAD_FLAG ON)
find_package(Threads REQUIRED)
find_package(PkgConfig REQUIRED)
find_package(Protobuf REQUIRED)

# part(NAME [FOLDERS dir...] [EXCEPT dir...] [USES target...] [SYSTEM library...]): all .cpp files below this folder, or
# below the given ones. Parts are object libraries, because classes register themselves from static objects, which an archive would drop.
function(part NAME)
  cmake_parse_arguments(PART "" "" "FOLDERS;EXCEPT;USES;SYSTEM" ${ARGN})
  set(patterns ${CMAKE_CURRENT_SOURCE_DIR}/*.cpp)
  if(PART_FOLDERS)
    set(patterns ${PART_FOLDERS})
    list(TRANSFORM patterns PREPEND ${CMAKE_CURRENT_SOURCE_DIR}/)
    list(TRANSFORM patterns APPEND /*.cpp)
  endif()
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${patterns})
  foreach(folder ${PART_EXCEPT})
    list(FILTER sources EXCLUDE REGEX "^${CMAKE_CURRENT_SOURCE_DIR}/${folder}/")
  endforeach()
  add_library(${NAME} OBJECT ${sources})
  target_link_libraries(${NAME} PUBLIC ${PART_USES} ${PART_SYSTEM})
  target_include_directories(${NAME} PUBLIC ${CMAKE_SOURCE_DIR})
endfunction()
