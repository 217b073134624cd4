#pragma once

#include "app/config_utils/record_reader.h"
#include "app/config_utils/table_name.h"

namespace app::config {

// A kind of task goal. A goal is a list that begins with its kind and ends with the amount to reach.
struct TaskType {
    static constexpr TableName TABLE = "task_type";

    std::string id;
    int sort = 0;          // who handles its go-to button
    bool is_show = false;  // the task list shows the progress

    void read(const RecordReader& field) {
        id = field.key();
        field("sort", sort);
        field("is_show", is_show);
    }
};

}  // namespace app::config
