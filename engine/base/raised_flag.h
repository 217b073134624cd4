#pragma once

namespace eng {

// A flag that says "this is going on": raised until the end of the scope, also when a fault leaves it.
class RaisedFlag {
  public:
    explicit RaisedFlag(bool& flag) : m_flag(flag) { m_flag = true; }
    ~RaisedFlag() { m_flag = false; }
    RaisedFlag(const RaisedFlag&) = delete;
    RaisedFlag& operator=(const RaisedFlag&) = delete;

  private:
    bool& m_flag;
};

}  // namespace eng
