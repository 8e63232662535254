# Precompiled headers that all checkouts on a machine share through ccache.
#
# CMake's target_precompile_headers is just as fast for the first build. But its compiled headers
# contain the checkout's path, and ccache hashes them, so every further checkout, such as the clone in
# which CI runs, would compile everything again: more than seven minutes instead of half a minute.

# Identifies a precompiled header by its content instead of its time stamp, so that a compiler cache
# can reuse what was compiled with it. All sources that use it must agree on -pthread.
add_compile_options(-Xclang=-fno-pch-timestamp -pthread)

# precompiled_header(NAME HEADER) compiles HEADER once; use_precompiled(NAME TARGET...) includes it
# in each source of the targets. A checksum of the preprocessed text is stored in
# NAME.pch.sum. It is the same in all checkouts, and ccache hashes it instead of the compiled header.
#
# After a system update, the new headers can be older than the compiled ones, because Debian's files keep
# the date of their package. So every change of the installed packages compiles the headers again.
file(GLOB INSTALLED_PACKAGES /var/lib/dpkg/status)
function(precompiled_header name header) # further arguments: options
  string(TOUPPER "${CMAKE_BUILD_TYPE}" type)
  separate_arguments(flags UNIX_COMMAND "${CMAKE_CXX_FLAGS} ${CMAKE_CXX_FLAGS_${type}}")
  get_directory_property(options COMPILE_OPTIONS)
  file(RELATIVE_PATH source ${PROJECT_BINARY_DIR} ${PROJECT_SOURCE_DIR}/${header})
  file(RELATIVE_PATH folder ${PROJECT_BINARY_DIR} ${PROJECT_SOURCE_DIR}/src)
  set(command ${CMAKE_CXX_COMPILER} ${flags} ${options} ${ARGN} -std=c++20 -I${folder}
      -fpch-instantiate-templates -x c++-header ${source})
  add_custom_command(OUTPUT ${PROJECT_BINARY_DIR}/${name}.pch
    COMMAND ${command} -E -dD | sha256sum > ${name}.pch.sum
    COMMAND ${command} -MD -MF ${name}.pch.d -c -o ${name}.pch
    DEPENDS ${PROJECT_SOURCE_DIR}/${header} ${INSTALLED_PACKAGES} DEPFILE ${PROJECT_BINARY_DIR}/${name}.pch.d
    WORKING_DIRECTORY ${PROJECT_BINARY_DIR} COMMENT "Precompiling ${header}" VERBATIM)
  add_custom_target(precompiled-${name} DEPENDS ${PROJECT_BINARY_DIR}/${name}.pch)
endfunction()
function(use_precompiled name)
  foreach(target ${ARGN})
    target_compile_options(${target} PRIVATE "SHELL:-include-pch ${name}.pch")
    add_dependencies(${target} precompiled-${name})
  endforeach()
endfunction()
