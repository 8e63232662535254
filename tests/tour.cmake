# ctest runs this file. It adds a test for each line that the program lists: a chapter and a size.
execute_process(COMMAND ${program} --chapters OUTPUT_VARIABLE chapters OUTPUT_STRIP_TRAILING_WHITESPACE)
string(REPLACE "\n" ";" chapters "${chapters}")
foreach(line ${chapters})
  string(REPLACE " " ";" line ${line})
  list(GET line 0 chapter)
  list(GET line 1 size)
  add_test(tour.${chapter}.${size} ${program} --size ${size} --tour ${folder}/${size} --chapter ${chapter})
endforeach()
