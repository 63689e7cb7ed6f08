# Most of the compiler's time goes to headers, so the files of one folder are compiled together.
# File-local names must therefore be unique within their folder.

# batch(RESULT SIZE SOURCE...): the generated files that include the sources, about SIZE in each.
# A file's name decides its batch, so a new file changes only that one, until its folder has grown
# enough for all batches to be halved.
function(batch result size)
  set(folders)
  foreach(source IN LISTS ARGN)
    cmake_path(GET source PARENT_PATH folder)
    list(APPEND folders ${folder})
    list(APPEND sources_of_${folder} ${source})
  endforeach()
  list(REMOVE_DUPLICATES folders)

  set(batches)
  foreach(folder IN LISTS folders)
    list(LENGTH sources_of_${folder} files)
    set(count 1)
    set(room ${size})
    while(files GREATER room)
      math(EXPR count "${count} * 2")
      math(EXPR room "${room} * 2")
    endwhile()
    foreach(source IN LISTS sources_of_${folder})
      string(MD5 hash ${source})
      string(SUBSTRING ${hash} 0 4 hash)
      math(EXPR number "0x${hash} % ${count}")
      set(batch ${CMAKE_BINARY_DIR}/batches/${folder}/${number}.cpp)
      list(APPEND batches ${batch})
      # Relative, so that a batch is the same in every checkout.
      string(APPEND text_of_${batch} "#include \"${source}\"\n")
    endforeach()
  endforeach()
  list(REMOVE_DUPLICATES batches)

  foreach(batch IN LISTS batches)
    set(text "text_of_${batch}")
    file(CONFIGURE OUTPUT ${batch} CONTENT "${${text}}")
  endforeach()
  set(${result} ${batches} PARENT_SCOPE)
endfunction()
