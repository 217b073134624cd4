# One precompiled header of the standard library for all targets, kept outside the checkout so that every
# checkout on this machine names it by the same path and shares the compiler cache.
set(pch_text "#include <algorithm>
#include <array>
#include <chrono>
#include <cmath>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>
")
execute_process(COMMAND ${CMAKE_CXX_COMPILER} --version OUTPUT_VARIABLE compiler_version)
execute_process(COMMAND dpkg-query -W -f "\${Package} \${Version}\n" libstdc++-12-dev libc6-dev
                OUTPUT_VARIABLE header_versions ERROR_QUIET)
separate_arguments(pch_flags UNIX_COMMAND "-std=c++20 ${CLIENT_FLAGS}")
string(MD5 pch_key "${pch_text}${compiler_version}${header_versions}${pch_flags}")
if(DEFINED ENV{XDG_CACHE_HOME})
    set(pch_dir "$ENV{XDG_CACHE_HOME}/client-pch/${pch_key}")
else()
    set(pch_dir "$ENV{HOME}/.cache/client-pch/${pch_key}")
endif()
if(NOT EXISTS "${pch_dir}/common.h.pch")
    file(WRITE "${pch_dir}/common.h" "${pch_text}")
    string(RANDOM LENGTH 8 pch_part)
    execute_process(COMMAND ${CMAKE_CXX_COMPILER} ${pch_flags} -Xclang -fno-pch-timestamp -x c++-header
                            "${pch_dir}/common.h" -o "${pch_dir}/${pch_part}"
                    COMMAND_ERROR_IS_FATAL ANY)
    file(RENAME "${pch_dir}/${pch_part}" "${pch_dir}/common.h.pch")
endif()
add_compile_options("$<$<COMPILE_LANGUAGE:CXX>:SHELL:-include ${pch_dir}/common.h>")
