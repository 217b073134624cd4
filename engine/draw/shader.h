#pragma once

#include <GLES2/gl2.h>

namespace eng {

// A program for Vertex data. Reading a uniform that it lacks gives -1, which setting ignores.
class Shader {
  public:
    explicit Shader(const char* fragmentSource);
    ~Shader();
    Shader(const Shader&) = delete;
    Shader& operator=(const Shader&) = delete;

    void use() const { glUseProgram(m_program); }
    GLint uniform(const char* name) const { return glGetUniformLocation(m_program, name); }

  private:
    GLuint m_program;
};

extern const char* const plainFragment;    // texture times colour
extern const char* const specialFragment;  // the same, grey or faded around a circle
extern const char* const blurFragment;     // softened in one direction

}  // namespace eng
