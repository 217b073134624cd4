# Precompiled headers: the standard library for all targets, and the test library with it for tests. They are kept
# outside the checkout, so that every checkout on this machine names them by the same path and shares the compiler
# cache.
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
if(DEFINED ENV{XDG_CACHE_HOME})
    set(pch_root "$ENV{XDG_CACHE_HOME}/client-pch")
else()
    set(pch_root "$ENV{HOME}/.cache/client-pch")
endif()

# precompile(result text [flags]): gives the path of a header with this text, whose precompiled form lies beside it.
function(precompile result text)
    string(MD5 key "${text}${compiler_version}${header_versions}${pch_flags}${ARGN}")
    set(header "${pch_root}/${key}/common.h")
    if(NOT EXISTS "${header}.pch")
        file(WRITE "${header}" "${text}")
        string(RANDOM LENGTH 8 part)
        execute_process(COMMAND ${CMAKE_CXX_COMPILER} ${pch_flags} ${ARGN} -Xclang -fno-pch-timestamp -x c++-header
                                "${header}" -o "${pch_root}/${key}/${part}"
                        COMMAND_ERROR_IS_FATAL ANY)
        file(RENAME "${pch_root}/${key}/${part}" "${header}.pch")
    endif()
    set(${result} "${header}" PARENT_SCOPE)
endfunction()

precompile(pch_common "${pch_text}")
execute_process(COMMAND dpkg-query -W -f "// \${Version}\n" libgmock-dev OUTPUT_VARIABLE gmock_version ERROR_QUIET)
precompile(pch_tests "${pch_text}#include <gmock/gmock.h>\n${gmock_version}" -DGTEST_HAS_PTHREAD=1)
set(pch "$<IF:$<BOOL:$<TARGET_PROPERTY:IS_TEST>>,${pch_tests},${pch_common}>")
add_compile_options("$<$<COMPILE_LANGUAGE:CXX>:SHELL:-include ${pch}>")
