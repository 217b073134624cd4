/*
 * Builds OpenGL ES programs from one shared vertex stage and a fragment stage that the constructor
 * is given. The vertex stage passes on the picture's coordinates, the untransformed point and the
 * colour, and a fragment stage reads those that it needs. Whatever fails to compile or link ends
 * in a Fault.
 */
#include "engine/draw/shader.h"

#include <string>

#include "engine/base/errors.h"

namespace eng {

namespace {

// `view` turns world points into the target: x and y times its first half, plus its second.
const char* const vertexSource = R"(
attribute vec2 point;
attribute vec2 uv;
attribute vec4 color;
uniform vec4 view;
varying vec2 texturePoint;
varying vec2 worldPoint;
varying vec4 tint;
void main() {
    texturePoint = uv;
    worldPoint = point;
    tint = color;
    gl_Position = vec4(point * view.xy + view.zw, 0.0, 1.0);
}
)";

GLuint compiled(GLenum kind, const char* source) {
    GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    GLint good = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
    if (good) return shader;
    char log[1024] = "";
    glGetShaderInfoLog(shader, sizeof log, nullptr, log);
    throw Fault(std::string("shader: ") + log);
}

}  // namespace

const char* const plainFragment = R"(
precision mediump float;
uniform sampler2D picture;
varying vec2 texturePoint;
varying vec4 tint;
void main() { gl_FragColor = texture2D(picture, texturePoint) * tint; }
)";

// Colours are premultiplied, so the grey comes out premultiplied and alpha can stay, while the
// fade multiplies all four channels. The fade is smooth at both ends: with radii 10 and 20 a point
// 12.5 away has way 0.25 and keeps 0.0625 * 2.5, about 0.16, of its colour.
const char* const specialFragment = R"(
precision highp float;
uniform sampler2D picture;
uniform vec4 circle;  // centre, the radius where it is clear, the radius where it is full
uniform float grey;
varying vec2 texturePoint;
varying vec2 worldPoint;
varying vec4 tint;
void main() {
    vec4 color = texture2D(picture, texturePoint) * tint;
    float light = dot(color.rgb, vec3(0.299, 0.587, 0.114));
    color.rgb = mix(color.rgb, vec3(light), grey);
    float way = clamp((distance(worldPoint, circle.xy) - circle.z) / (circle.w - circle.z), 0.0, 1.0);
    gl_FragColor = color * (way * way * (3.0 - 2.0 * way));
}
)";

// The middle weight and twice the sum of the other four make 1, so brightness stays: 0.2042 + 2 *
// 0.3979.
const char* const blurFragment = R"(
precision highp float;
uniform sampler2D picture;
uniform vec2 stride;
varying vec2 texturePoint;
void main() {
    vec4 sum = texture2D(picture, texturePoint) * 0.2042;
    sum += (texture2D(picture, texturePoint + stride) + texture2D(picture, texturePoint - stride)) * 0.1802;
    sum += (texture2D(picture, texturePoint + 2.0 * stride) + texture2D(picture, texturePoint - 2.0 * stride)) * 0.1238;
    sum += (texture2D(picture, texturePoint + 3.0 * stride) + texture2D(picture, texturePoint - 3.0 * stride)) * 0.0663;
    sum += (texture2D(picture, texturePoint + 4.0 * stride) + texture2D(picture, texturePoint - 4.0 * stride)) * 0.0276;
    gl_FragColor = sum;
}
)";

Shader::Shader(const char* fragmentSource) : m_program(glCreateProgram()) {
    GLuint parts[] = {compiled(GL_VERTEX_SHADER, vertexSource), compiled(GL_FRAGMENT_SHADER, fragmentSource)};
    for (GLuint part : parts) glAttachShader(m_program, part);
    // Locations count only from the next link on, so they are bound before it. As they are the
    // same in every program, one set-up of the vertex data fits them all.
    glBindAttribLocation(m_program, 0, "point");
    glBindAttribLocation(m_program, 1, "uv");
    glBindAttribLocation(m_program, 2, "color");
    glLinkProgram(m_program);
    // Attached shaders are only marked here and go with the program.
    for (GLuint part : parts) glDeleteShader(part);
    GLint good = 0;
    glGetProgramiv(m_program, GL_LINK_STATUS, &good);
    if (!good) throw Fault("shader: cannot be linked");
}

Shader::~Shader() { glDeleteProgram(m_program); }

}  // namespace eng
