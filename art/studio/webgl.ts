import type { BufferAttribute, BufferGeometry, Matrix4, Vector3 } from 'three';

/** The attributes' names in the shaders. `mergeScene.ts` explains them. */
const VERTEX_ATTRIBUTES = ['position', 'normal', 'tone', 'second', 'stuff', 'extra', 'spot'];

/** A thin layer over WebGL with only the steps that the studio needs. */
export interface WebGl {
  gl: WebGL2RenderingContext;
  /** Compiles and links a shader program. */
  createProgram(vertexSource: string, fragmentSource: string): ShaderProgram;
  /** Creates textures that a program can draw into. `formats` has one entry for each texture. */
  createRenderTarget(
    width: number,
    height: number,
    formats: readonly number[],
    hasDepth?: boolean,
  ): RenderTarget;
  uploadMesh(geometry: BufferGeometry): GpuMesh;
  /** Runs a program for every pixel of a target. */
  drawWholeTarget(program: ShaderProgram, target: RenderTarget, uniforms: Uniforms): void;
  deleteResources(...resources: readonly (RenderTarget | GpuMesh)[]): void;
}

export type UniformValue = number | readonly number[] | Vector3 | Matrix4 | WebGLTexture;
export type Uniforms = Record<string, UniformValue>;
export interface ShaderProgram {
  use(uniforms: Uniforms): void;
}
export interface RenderTarget {
  width: number;
  height: number;
  framebuffer: WebGLFramebuffer;
  textures: WebGLTexture[];
  depthTexture: WebGLTexture | undefined;
}
export interface GpuMesh {
  draw(): void;
  vertexArray: WebGLVertexArrayObject;
  buffers: WebGLBuffer[];
}

export function createWebGl(): WebGl {
  const gl = new OffscreenCanvas(4, 4).getContext('webgl2', { antialias: false, alpha: true });
  if (!gl?.getExtension('EXT_color_buffer_float') || !gl.getExtension('EXT_float_blend')) {
    throw new Error('This browser cannot average renders: float targets are missing');
  }
  const triangleBuffer = gl.createBuffer();
  const wholeTargetTriangle = gl.createVertexArray();
  gl.bindVertexArray(wholeTargetTriangle);
  gl.bindBuffer(gl.ARRAY_BUFFER, triangleBuffer);
  gl.bufferData(gl.ARRAY_BUFFER, new Float32Array([-1, -1, 0, 3, -1, 0, -1, 3, 0]), gl.STATIC_DRAW);
  gl.enableVertexAttribArray(0);
  gl.vertexAttribPointer(0, 3, gl.FLOAT, false, 0, 0);
  gl.bindVertexArray(null);

  const createTexture = (width: number, height: number, format: number) => {
    const texture = gl.createTexture();
    gl.bindTexture(gl.TEXTURE_2D, texture);
    gl.texStorage2D(gl.TEXTURE_2D, 1, format, width, height);
    const filter = format === gl.RGBA16F ? gl.LINEAR : gl.NEAREST;
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MIN_FILTER, filter);
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MAG_FILTER, filter);
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_WRAP_S, gl.CLAMP_TO_EDGE);
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_WRAP_T, gl.CLAMP_TO_EDGE);
    return texture;
  };

  return {
    gl,
    createProgram(vertexSource, fragmentSource) {
      const program = gl.createProgram();
      for (const [kind, source] of [
        [gl.VERTEX_SHADER, vertexSource],
        [gl.FRAGMENT_SHADER, fragmentSource],
      ] as const) {
        const shader = gl.createShader(kind);
        if (!shader) throw new Error('The graphics context was lost');
        gl.shaderSource(shader, `#version 300 es\n${source}`);
        gl.compileShader(shader);
        if (!gl.getShaderParameter(shader, gl.COMPILE_STATUS))
          throw new Error(gl.getShaderInfoLog(shader) ?? '');
        gl.attachShader(program, shader);
      }
      VERTEX_ATTRIBUTES.forEach((name, location) => gl.bindAttribLocation(program, location, name));
      gl.linkProgram(program);
      if (!gl.getProgramParameter(program, gl.LINK_STATUS))
        throw new Error(gl.getProgramInfoLog(program) ?? '');
      const uniforms = readUniforms(gl, program);
      return { use: (uniformValues) => setUniforms(gl, program, uniforms, uniformValues) };
    },
    createRenderTarget(width, height, formats, hasDepth = false) {
      const framebuffer = gl.createFramebuffer();
      const textures = formats.map((format) => createTexture(width, height, format));
      gl.bindFramebuffer(gl.FRAMEBUFFER, framebuffer);
      textures.forEach((texture, i) =>
        gl.framebufferTexture2D(gl.FRAMEBUFFER, gl.COLOR_ATTACHMENT0 + i, gl.TEXTURE_2D, texture, 0),
      );
      const depthTexture = hasDepth ? createTexture(width, height, gl.DEPTH_COMPONENT24) : undefined;
      if (depthTexture)
        gl.framebufferTexture2D(gl.FRAMEBUFFER, gl.DEPTH_ATTACHMENT, gl.TEXTURE_2D, depthTexture, 0);
      gl.drawBuffers(formats.length ? formats.map((_, i) => gl.COLOR_ATTACHMENT0 + i) : [gl.NONE]);
      return { width, height, framebuffer, textures, depthTexture };
    },
    uploadMesh(geometry) {
      const vertexArray = gl.createVertexArray();
      const buffers: WebGLBuffer[] = [];
      const fill = (kind: number, data: BufferAttribute) => {
        const buffer = gl.createBuffer();
        buffers.push(buffer);
        gl.bindBuffer(kind, buffer);
        gl.bufferData(kind, data.array as Float32Array<ArrayBuffer>, gl.STATIC_DRAW);
      };
      gl.bindVertexArray(vertexArray);
      VERTEX_ATTRIBUTES.forEach((name, location) => {
        const data = geometry.getAttribute(name) as BufferAttribute;
        fill(gl.ARRAY_BUFFER, data);
        gl.enableVertexAttribArray(location);
        gl.vertexAttribPointer(location, data.itemSize, gl.FLOAT, false, 0, 0);
      });
      const count = geometry.index?.count ?? 0;
      if (geometry.index) fill(gl.ELEMENT_ARRAY_BUFFER, geometry.index);
      gl.bindVertexArray(null);
      const draw = () => {
        if (count === 0) return;
        gl.bindVertexArray(vertexArray);
        gl.drawElements(gl.TRIANGLES, count, gl.UNSIGNED_INT, 0);
      };
      return { vertexArray, buffers, draw };
    },
    drawWholeTarget(program, target, uniforms) {
      gl.bindFramebuffer(gl.FRAMEBUFFER, target.framebuffer);
      gl.viewport(0, 0, target.width, target.height);
      gl.disable(gl.DEPTH_TEST);
      program.use(uniforms);
      gl.bindVertexArray(wholeTargetTriangle);
      gl.drawArrays(gl.TRIANGLES, 0, 3);
    },
    deleteResources(...resources) {
      for (const resource of resources) {
        if ('framebuffer' in resource) {
          gl.deleteFramebuffer(resource.framebuffer);
          for (const texture of resource.textures) gl.deleteTexture(texture);
          if (resource.depthTexture) gl.deleteTexture(resource.depthTexture);
        } else {
          gl.deleteVertexArray(resource.vertexArray);
          for (const buffer of resource.buffers) gl.deleteBuffer(buffer);
        }
      }
    },
  };
}

interface UniformInfo {
  name: string;
  type: number;
  location: WebGLUniformLocation | null;
}

/**
 * Lists a program's uniforms. This is done once for each program, because every query waits for the graphics
 * process.
 */
function readUniforms(gl: WebGL2RenderingContext, program: WebGLProgram): UniformInfo[] {
  const count = gl.getProgramParameter(program, gl.ACTIVE_UNIFORMS) as number;
  return Array.from({ length: count }, (_, i) => {
    const { name = '', type = 0 } = gl.getActiveUniform(program, i) ?? {};
    return { name: name.replace('[0]', ''), type, location: gl.getUniformLocation(program, name) };
  });
}

function setUniforms(
  gl: WebGL2RenderingContext,
  program: WebGLProgram,
  uniforms: readonly UniformInfo[],
  values: Uniforms,
): void {
  gl.useProgram(program);
  let textureUnit = 0;
  for (const { name, type, location } of uniforms) {
    const value = values[name];
    if (value === undefined) throw new Error(`The shader's ${name} was given no value`);
    if (type === gl.SAMPLER_2D) {
      gl.activeTexture(gl.TEXTURE0 + textureUnit);
      gl.bindTexture(gl.TEXTURE_2D, value as WebGLTexture);
      gl.uniform1i(location, textureUnit++);
      continue;
    }
    const numbers = toNumbers(value);
    if (type === gl.FLOAT) gl.uniform1fv(location, numbers);
    else if (type === gl.INT) gl.uniform1iv(location, numbers);
    else if (type === gl.FLOAT_VEC2) gl.uniform2fv(location, numbers);
    else if (type === gl.FLOAT_VEC3) gl.uniform3fv(location, numbers);
    else if (type === gl.FLOAT_VEC4) gl.uniform4fv(location, numbers);
    else gl.uniformMatrix4fv(location, false, numbers);
  }
}

function toNumbers(value: UniformValue): number[] {
  if (typeof value === 'number') return [value];
  if (Array.isArray(value)) return value as number[];
  if ('elements' in value) return [...value.elements];
  return (value as Vector3).toArray();
}
