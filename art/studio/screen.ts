/*
 * Wraps one WebGL2 context in a few operations: building programs, making targets, uploading
 * meshes, filling a target and freeing things. Programs and meshes fit together because both take
 * their attribute numbers from the same list, and uniforms are found by their names in the shader.
 * All operations change the state of the one context. `cover` binds its own target and program,
 * whereas a mesh's `draw` uses whichever program and framebuffer are current, so the caller sets
 * those first.
 */
import type { BufferAttribute, BufferGeometry, Matrix4, Vector3 } from 'three';

/** The few WebGL steps that the studio needs, without a scene renderer between. */
export interface Screen {
  gl: WebGL2RenderingContext;
  program(vertex: string, fragment: string): Program;
  /**
   * The position of a format in the list is the output location that the fragment shader writes
   * to. An empty list with `depth` gives a target for depth only.
   */
  target(width: number, height: number, formats: readonly number[], depth?: boolean): Target;
  mesh(geometry: BufferGeometry): Drawable;
  /** Draws a program over every pixel of a target. */
  cover(program: Program, target: Target, values: Values): void;
  /**
   * Frees targets and meshes. Programs aren't covered and live as long as the context.
   */
  release(...things: readonly (Target | Drawable)[]): void;
}

export type Value = number | readonly number[] | Vector3 | Matrix4 | WebGLTexture;
export type Values = Record<string, Value>;
export interface Program {
  use(values: Values): void;
}
export interface Target {
  width: number;
  height: number;
  frame: WebGLFramebuffer;
  textures: WebGLTexture[];
  /**
   * A texture, so that later shaders can read the depth. It is undefined if no depth was asked
   * for.
   */
  depth: WebGLTexture | undefined;
}
export interface Drawable {
  draw(): void;
  array: WebGLVertexArrayObject;
  buffers: WebGLBuffer[];
}

/**
 * The index in this list is the attribute's location in every program and mesh. `position` must
 * stay first, because the triangle used by `cover` feeds location 0.
 */
const PARTS = ['position', 'normal', 'tone', 'second', 'stuff', 'extra', 'spot'];

export function openScreen(): Screen {
  // The canvas can be tiny, since drawing goes to separate targets with sizes of their own.
  const gl = new OffscreenCanvas(4, 4).getContext('webgl2', { antialias: false, alpha: true });
  // Asking for an extension also switches it on. The first allows drawing into float textures, the
  // second blending in 32-bit ones.
  if (!gl?.getExtension('EXT_color_buffer_float') || !gl.getExtension('EXT_float_blend')) {
    throw new Error('This browser cannot average renders: float targets are missing');
  }
  const corners = gl.createBuffer();
  const whole = gl.createVertexArray();
  gl.bindVertexArray(whole);
  gl.bindBuffer(gl.ARRAY_BUFFER, corners);
  // One triangle that reaches beyond the target: its corners (-1, -1), (3, -1) and (-1, 3) enclose
  // the whole square from -1 to 1. So there is no diagonal seam, as there would be with two
  // triangles.
  gl.bufferData(gl.ARRAY_BUFFER, new Float32Array([-1, -1, 0, 3, -1, 0, -1, 3, 0]), gl.STATIC_DRAW);
  gl.enableVertexAttribArray(0);
  gl.vertexAttribPointer(0, 3, gl.FLOAT, false, 0, 0);
  gl.bindVertexArray(null);

  const texture = (width: number, height: number, format: number) => {
    const made = gl.createTexture();
    gl.bindTexture(gl.TEXTURE_2D, made);
    gl.texStorage2D(gl.TEXTURE_2D, 1, format, width, height);
    // 32-bit float textures can't be filtered smoothly without a further extension, and depth
    // textures can't either, so only half-float ones are.
    const smooth = format === gl.RGBA16F ? gl.LINEAR : gl.NEAREST;
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MIN_FILTER, smooth);
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MAG_FILTER, smooth);
    // A blur that reads beyond the border gets the border pixel again, not one from the opposite
    // side.
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_WRAP_S, gl.CLAMP_TO_EDGE);
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_WRAP_T, gl.CLAMP_TO_EDGE);
    return made;
  };

  return {
    gl,
    program(vertex, fragment) {
      const built = gl.createProgram();
      for (const [kind, text] of [
        [gl.VERTEX_SHADER, vertex],
        [gl.FRAGMENT_SHADER, fragment],
      ] as const) {
        const shader = gl.createShader(kind);
        if (!shader) throw new Error('The graphics context was lost');
        // The version must be the very first line of a shader, so it is added here and the sources
        // must not contain it.
        gl.shaderSource(shader, `#version 300 es\n${text}`);
        gl.compileShader(shader);
        if (!gl.getShaderParameter(shader, gl.COMPILE_STATUS))
          throw new Error(gl.getShaderInfoLog(shader) ?? '');
        gl.attachShader(built, shader);
      }
      // Has to happen before linking, since locations take effect only then. Names that a shader
      // doesn't use do no harm.
      PARTS.forEach((part, at) => gl.bindAttribLocation(built, at, part));
      gl.linkProgram(built);
      if (!gl.getProgramParameter(built, gl.LINK_STATUS)) throw new Error(gl.getProgramInfoLog(built) ?? '');
      const inputs = readInputs(gl, built);
      return { use: (values) => use(gl, built, inputs, values) };
    },
    target(width, height, formats, depth = false) {
      const frame = gl.createFramebuffer();
      const textures = formats.map((format) => texture(width, height, format));
      gl.bindFramebuffer(gl.FRAMEBUFFER, frame);
      textures.forEach((made, i) =>
        gl.framebufferTexture2D(gl.FRAMEBUFFER, gl.COLOR_ATTACHMENT0 + i, gl.TEXTURE_2D, made, 0),
      );
      const deep = depth ? texture(width, height, gl.DEPTH_COMPONENT24) : undefined;
      if (deep) gl.framebufferTexture2D(gl.FRAMEBUFFER, gl.DEPTH_ATTACHMENT, gl.TEXTURE_2D, deep, 0);
      // The framebuffer remembers this list. Without colour textures it must be `NONE`, as there
      // is nothing to write to.
      gl.drawBuffers(formats.length ? formats.map((_, i) => gl.COLOR_ATTACHMENT0 + i) : [gl.NONE]);
      return { width, height, frame, textures, depth: deep };
    },
    mesh(geometry) {
      const array = gl.createVertexArray();
      const buffers: WebGLBuffer[] = [];
      const fill = (kind: number, data: BufferAttribute) => {
        const buffer = gl.createBuffer();
        buffers.push(buffer);
        gl.bindBuffer(kind, buffer);
        gl.bufferData(kind, data.array as Float32Array<ArrayBuffer>, gl.STATIC_DRAW);
      };
      // The vertex array records the attribute pointers and the index buffer bound while it is
      // active, so `draw` needs to bind only the array.
      gl.bindVertexArray(array);
      PARTS.forEach((part, at) => {
        // The geometry needs all seven attributes, with 32-bit floats, even if a program uses only
        // some of them.
        const data = geometry.getAttribute(part) as BufferAttribute;
        fill(gl.ARRAY_BUFFER, data);
        gl.enableVertexAttribArray(at);
        gl.vertexAttribPointer(at, data.itemSize, gl.FLOAT, false, 0, 0);
      });
      const count = geometry.index?.count ?? 0;
      if (geometry.index) fill(gl.ELEMENT_ARRAY_BUFFER, geometry.index);
      // Unbinding keeps later buffer calls from changing this mesh's index buffer.
      gl.bindVertexArray(null);
      const draw = () => {
        // A geometry without an index, or with an empty one, draws nothing. The indexes must be
        // 32-bit, as the call below reads them that way.
        if (count === 0) return;
        gl.bindVertexArray(array);
        gl.drawElements(gl.TRIANGLES, count, gl.UNSIGNED_INT, 0);
      };
      return { array, buffers, draw };
    },
    cover(program, target, values) {
      gl.bindFramebuffer(gl.FRAMEBUFFER, target.frame);
      gl.viewport(0, 0, target.width, target.height);
      // The depth test stays off afterwards, so a caller that draws meshes next has to enable it
      // again. Blending is left as the caller set it, and the target isn't cleared, so results can
      // be added up.
      gl.disable(gl.DEPTH_TEST);
      program.use(values);
      gl.bindVertexArray(whole);
      gl.drawArrays(gl.TRIANGLES, 0, 3);
    },
    release(...things) {
      for (const thing of things) {
        // Only targets have a `frame`, which tells them from meshes.
        if ('frame' in thing) {
          gl.deleteFramebuffer(thing.frame);
          for (const made of thing.textures) gl.deleteTexture(made);
          if (thing.depth) gl.deleteTexture(thing.depth);
        } else {
          gl.deleteVertexArray(thing.array);
          for (const buffer of thing.buffers) gl.deleteBuffer(buffer);
        }
      }
    },
  };
}

interface Input {
  name: string;
  type: number;
  at: WebGLUniformLocation | null;
}

/** Asked once a program: every question waits for the graphics process. */
function readInputs(gl: WebGL2RenderingContext, program: WebGLProgram): Input[] {
  const count = gl.getProgramParameter(program, gl.ACTIVE_UNIFORMS) as number;
  return Array.from({ length: count }, (_, i) => {
    const { name = '', type = 0 } = gl.getActiveUniform(program, i) ?? {};
    // WebGL reports an array as `lamp[0]`, but callers pass it as `lamp`. The location is still
    // looked up by the reported name.
    return { name: name.replace('[0]', ''), type, at: gl.getUniformLocation(program, name) };
  });
}

function use(
  gl: WebGL2RenderingContext,
  program: WebGLProgram,
  inputs: readonly Input[],
  values: Values,
): void {
  gl.useProgram(program);
  let unit = 0;
  // Goes through the shader's uniforms, not the given values: extra values are ignored, while a
  // missing one throws.
  for (const { name, type, at } of inputs) {
    const value = values[name];
    if (value === undefined) throw new Error(`The shader's ${name} was given no value`);
    if (type === gl.SAMPLER_2D) {
      gl.activeTexture(gl.TEXTURE0 + unit);
      gl.bindTexture(gl.TEXTURE_2D, value as WebGLTexture);
      // Textures get units 0, 1, 2 and so on in the order of the uniforms, counted anew at each
      // call.
      gl.uniform1i(at, unit++);
      continue;
    }
    const numbers = flat(value);
    // The vector forms also fill arrays: 48 numbers for a `vec3` uniform set 16 elements. Types
    // not named here are treated as 4 by 4 matrices.
    if (type === gl.FLOAT) gl.uniform1fv(at, numbers);
    else if (type === gl.INT) gl.uniform1iv(at, numbers);
    else if (type === gl.FLOAT_VEC2) gl.uniform2fv(at, numbers);
    else if (type === gl.FLOAT_VEC3) gl.uniform3fv(at, numbers);
    else if (type === gl.FLOAT_VEC4) gl.uniform4fv(at, numbers);
    else gl.uniformMatrix4fv(at, false, numbers);
  }
}

function flat(value: Value): number[] {
  if (typeof value === 'number') return [value];
  if (Array.isArray(value)) return value as number[];
  // Only a matrix has `elements`; it is copied in the column order that WebGL expects, so no
  // transposing is needed.
  if ('elements' in value) return [...value.elements];
  return (value as Vector3).toArray();
}
