# The libraries of a browser's screen, from the sources that Debian has of them (.ci/web fetches them into PARTS).
enable_language(C)
add_compile_options(-fwasm-exceptions -Uunix)
# Its memory is large from the beginning: what isn't written on costs nothing, and iPhones before iOS 18 hold it twice whenever it grows.
# Its stack is as large as Emscripten once made it: newer ones would give 64 KB, and what lies beyond is overwritten without a word.
add_link_options(-fwasm-exceptions --profiling-funcs -sMIN_WEBGL_VERSION=2 -sMAX_WEBGL_VERSION=2 -sTOTAL_STACK=5MB -sINITIAL_MEMORY=112MB -sALLOW_MEMORY_GROWTH -sMEMORY_GROWTH_GEOMETRIC_STEP=0.05 -sFORCE_FILESYSTEM -lidbfs.js -sEXPORTED_RUNTIME_METHODS=ENV,FS,addRunDependency,removeRunDependency)

# Headers alone: this machine's. The rest of /usr/include is of no use in a browser.
file(MAKE_DIRECTORY ${CMAKE_BINARY_DIR}/headers)
foreach(headers glm nlohmann ogg)
  file(CREATE_LINK /usr/include/${headers} ${CMAKE_BINARY_DIR}/headers/${headers} SYMBOLIC)
endforeach()
include_directories(SYSTEM web/headers ${CMAKE_BINARY_DIR}/headers /usr/include/stb)

function(sources_of part out)
  file(GLOB found "${PARTS}/${part}-*")
  list(GET found 0 found)
  set(${out} ${found} PARENT_SCOPE)
endfunction()
function(part name folder)  # a part that is nothing but its sources
  sources_of(${folder} at)
  cmake_parse_arguments(P "" "" "SOURCES;INCLUDE;DEFINE" ${ARGN})
  set(sources)
  foreach(pattern ${P_SOURCES})
    file(GLOB found "${at}/${pattern}")
    list(APPEND sources ${found})
  endforeach()
  add_library(${name} STATIC ${sources})
  list(TRANSFORM P_INCLUDE PREPEND "${at}/")
  target_include_directories(${name} SYSTEM PUBLIC ${P_INCLUDE})
  target_compile_definitions(${name} PRIVATE ${P_DEFINE})
  target_compile_options(${name} PRIVATE -w)
endfunction()

part(zstd libzstd SOURCES lib/common/*.c lib/compress/*.c lib/decompress/*.c INCLUDE lib DEFINE ZSTD_DISABLE_ASM)
part(mbedtls mbedtls SOURCES library/sha256.c library/platform_util.c INCLUDE include)
part(ogg libogg SOURCES src/*.c)
part(vorbis libvorbis SOURCES lib/[c-m]*.c lib/b[il]*.c lib/psy.c lib/re*.c lib/s*.c lib/vorbisfile.c lib/window.c INCLUDE include lib)
target_link_libraries(vorbis PUBLIC ogg)
part(meshoptimizer meshoptimizer SOURCES src/*.cpp INCLUDE src)
part(harfbuzz harfbuzz SOURCES src/harfbuzz.cc INCLUDE src DEFINE HB_TINY)

# Of these only what the game calls: their own builds would ask the compiler a hundred questions first.
part(freetype freetype SOURCES src/base/ftbase.c src/base/ftinit.c src/base/ftsystem.c src/base/ftdebug.c src/base/ftbitmap.c src/base/ftglyph.c src/base/ftstroke.c
  src/autofit/autofit.c src/sfnt/sfnt.c src/smooth/smooth.c src/truetype/truetype.c INCLUDE include DEFINE FT2_BUILD_LIBRARY FT_CONFIG_MODULES_H="fonts.h" FT_CONFIG_OPTIONS_H="fonts_options.h")
part(sdl libsdl2 SOURCES src/*.c src/atomic/*.c src/cpuinfo/*.c src/events/*.c src/file/*.c src/libm/*.c src/loadso/dummy/*.c src/misc/*.c src/misc/emscripten/*.c src/render/SDL_render.c src/stdlib/*.c src/thread/*.c
  src/thread/generic/*.c src/timer/*.c src/timer/unix/*.c src/video/*.c src/video/emscripten/*.c INCLUDE include DEFINE SDL_LEAN_AND_MEAN=1 SDL_AUDIO_DISABLED SDL_LOADSO_DISABLED SDL_JOYSTICK_DISABLED SDL_RENDER_DISABLED SDL_SENSOR_DISABLED)

add_library(server_parts INTERFACE)
target_link_libraries(server_parts INTERFACE zstd mbedtls)
add_library(screen_parts INTERFACE)
target_link_libraries(screen_parts INTERFACE sdl freetype harfbuzz vorbis meshoptimizer openal websocket.js)
set_source_files_properties(src/engine/base/value.cpp src/engine/window/blocks.cpp PROPERTIES COMPILE_OPTIONS -O2)  # texts of models and large maps are read at one piece
