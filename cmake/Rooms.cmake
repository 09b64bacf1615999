# yolt_room(NAME USES target...)
#
# The library of the folder this is called in: all its .cpp files, and what it may use. A new file needs no line
# anywhere. Headers are included by their path from the top: "storage/Player.h". The test "rooms" sees to it that a
# room includes only what it uses.
function(yolt_room name)
  cmake_parse_arguments(ROOM "" "" "USES" ${ARGN})
  file(GLOB sources CONFIGURE_DEPENDS *.cpp)
  if(sources)
    add_library(${name} STATIC ${sources})
    set(scope PUBLIC)
  else()
    add_library(${name} INTERFACE)  # a room that is still empty
    set(scope INTERFACE)
  endif()
  target_include_directories(${name} ${scope} ${PROJECT_SOURCE_DIR})
  target_link_libraries(${name} ${scope} ${ROOM_USES})
  if(ROOM_USES MATCHES "Qt6::|desktop|dialogs" AND sources)
    set_target_properties(${name} PROPERTIES AUTOMOC ON AUTORCC ON)
    # Ninja knows only the headers that moc has seen: it looks at a new one when this is missing.
    file(REMOVE ${CMAKE_CURRENT_BINARY_DIR}/${name}_autogen/timestamp)
  endif()

  # The folders whose headers this one may include: its own and those of all it uses.
  file(RELATIVE_PATH folder ${PROJECT_SOURCE_DIR} ${CMAKE_CURRENT_SOURCE_DIR})
  set(folders ${folder})
  foreach(use ${ROOM_USES})
    get_property(more GLOBAL PROPERTY YOLT_FOLDERS_${use})
    list(APPEND folders ${more})
  endforeach()
  list(REMOVE_DUPLICATES folders)
  set_property(GLOBAL PROPERTY YOLT_FOLDERS_${name} ${folders})
  string(REPLACE ";" " " folders "${folders}")
  set_property(GLOBAL APPEND PROPERTY YOLT_ROOMS "${folders}")
endfunction()

# yolt_tests(ROOM [WINDOWS] USES target...)
#
# The program test_ROOM from all .cpp files of the folder this is called in. WINDOWS gives it a desktop without a screen.
function(yolt_tests room)
  cmake_parse_arguments(TESTS "WINDOWS" "" "USES" ${ARGN})
  file(GLOB sources CONFIGURE_DEPENDS *.cpp)
  if(NOT sources)
    return()
  endif()
  add_executable(test_${room} ${sources})
  target_compile_options(test_${room} PRIVATE -O0)  # the rooms are fast; the tests themselves should compile fast
  if(TESTS_WINDOWS)
    target_sources(test_${room} PRIVATE ${PROJECT_SOURCE_DIR}/tests/support/DesktopMain.cpp)
    target_link_libraries(test_${room} PRIVATE ${room} ${TESTS_USES} desktop Qt6::Test GTest::gmock)
  else()
    target_link_libraries(test_${room} PRIVATE ${room} ${TESTS_USES} GTest::gmock_main)
  endif()
  gtest_discover_tests(test_${room} TEST_PREFIX "${room}: " DISCOVERY_MODE PRE_TEST PROPERTIES TIMEOUT 300)
endfunction()

# yolt_program(TARGET)
#
# Makes an executable one of the installation's programs. They lie beside each other, with the tables. A test starts it:
# a program without windows runs to its end, another one is closed as soon as its windows stand.
function(yolt_program target)
  set_target_properties(${target} PROPERTIES RUNTIME_OUTPUT_DIRECTORY ${PROJECT_BINARY_DIR}/installation)
  add_dependencies(installation ${target})
  add_test(NAME "start: ${target}" COMMAND ${target})
  set_tests_properties("start: ${target}" PROPERTIES FIXTURES_REQUIRED home TIMEOUT 60
    ENVIRONMENT "YOLT_HOME=${PROJECT_BINARY_DIR}/home;QT_QPA_PLATFORM=offscreen;YOLT_START_ONLY=1")
endfunction()

# The programs share a home that is new for each run of the tests; the first one fills it.
add_test(NAME "start: new home" COMMAND ${CMAKE_COMMAND} -E rm -rf ${PROJECT_BINARY_DIR}/home)
set_tests_properties("start: new home" PROPERTIES FIXTURES_SETUP home)
