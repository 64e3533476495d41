import {
  Color,
  DoubleSide,
  type Material,
  MeshBasicMaterial,
  type MeshBasicMaterialParameters,
  ShaderMaterial,
  Vector2,
} from 'three';

// Puddle's materials. They calculate their own light, which comes from the direction of the camera. So Puddle
// looks the same over every game. The shaders calculate with colors as they are on the screen, because the
// values were chosen by eye.

const screenColor = (hex: string) => {
  const value = parseInt(hex.slice(1), 16);
  return new Color().setRGB((value >> 16) / 255, ((value >> 8) & 255) / 255, (value & 255) / 255);
};

const LIGHTS = /* glsl */ `
  const vec3 KEY = vec3(-0.5093, 0.6945, 0.5093);
  const vec3 FILL = vec3(0.8083, 0.1155, 0.5774);
  varying vec3 vNormal;
  varying vec3 vView;
  varying vec3 vPlace;
`;
const VERTEX = (move = '') => /* glsl */ `
  varying vec3 vNormal;
  varying vec3 vView;
  varying vec3 vPlace;
  uniform float uBend;
  uniform vec2 uPivot;
  void main() {
    vec3 place = position;
    vec3 face = normal;
    ${move}
    #ifdef USE_INSTANCING
      place = (instanceMatrix * vec4(place, 1.0)).xyz;
    #endif
    vec4 seen = modelViewMatrix * vec4(place, 1.0);
    vNormal = normalize(normalMatrix * face);
    vView = normalize(-seen.xyz);
    vPlace = position;
    gl_Position = projectionMatrix * seen;
  }
`;
/** Bends the crest, which is everything above the pivot. The belly stays as it is. */
const BEND = /* glsl */ `
  float angle = uBend * smoothstep(uPivot.y - 0.05, uPivot.y + 0.35, position.y);
  mat2 turn = mat2(cos(angle), sin(angle), -sin(angle), cos(angle));
  place.xy = uPivot + turn * (place.xy - uPivot);
  face.xy = turn * face.xy;
`;

const JELLY = /* glsl */ `
  ${LIGHTS}
  uniform vec3 uCore, uEdge, uRim, uDeep;
  uniform float uTint, uGlow, uBaseY, uTopY;
  void main() {
    vec3 n = normalize(vNormal);
    vec3 v = normalize(vView);
    float facing = clamp(dot(n, v), 0.0, 1.0);
    float high = clamp((vPlace.y - uBaseY) / (uTopY - uBaseY), 0.0, 1.0);
    vec3 c = mix(uEdge, uCore, smoothstep(0.05, 0.85, facing));
    c = mix(c, uDeep, (1.0 - high) * 0.28 * (1.0 - facing));
    c += uCore * 0.18 * smoothstep(0.55, 1.0, high) * facing;
    c *= 0.78 + 0.32 * (dot(n, KEY) * 0.5 + 0.5);
    c += uRim * smoothstep(0.62, 0.98, 1.0 - facing) * 0.55;
    float gloss = pow(max(dot(n, normalize(KEY + v)), 0.0), 70.0);
    float sheen = pow(max(dot(n, normalize(FILL + v)), 0.0), 40.0);
    c += vec3(smoothstep(0.2, 0.75, gloss) * 0.9 + sheen * 0.22);
    c += vec3(0.55, 0.95, 1.0) * uGlow * pow(1.0 - high, 3.0) * facing * 0.55;
    float grey = dot(c, vec3(0.3, 0.59, 0.11));
    c = mix(c, grey * vec3(0.8, 0.9, 1.0), clamp(-uTint, 0.0, 1.0) * 0.45);
    c += vec3(0.08, 0.06, 0.0) * clamp(uTint, 0.0, 1.0);
    gl_FragColor = vec4(c, 1.0);
  }
`;
const PLASTIC = /* glsl */ `
  ${LIGHTS}
  uniform vec3 uColor, uEmis;
  uniform float uSpec, uPow, uRimK;
  void main() {
    vec3 n = normalize(vNormal);
    vec3 v = normalize(vView);
    vec3 c = uColor * (0.55 + 0.55 * (dot(n, KEY) * 0.5 + 0.5)) + uColor * 0.12 * max(dot(n, FILL), 0.0);
    c += vec3(pow(max(dot(n, normalize(KEY + v)), 0.0), uPow) * uSpec);
    c += vec3(0.6, 0.9, 1.0) * pow(1.0 - max(dot(n, v), 0.0), 3.0) * uRimK;
    gl_FragColor = vec4(c + uEmis, 1.0);
  }
`;
const FOAM = /* glsl */ `
  ${LIGHTS}
  void main() {
    vec3 n = normalize(vNormal);
    float light = dot(n, KEY) * 0.5 + 0.5;
    vec3 c = mix(vec3(0.72, 0.86, 0.93), vec3(1.0), light);
    gl_FragColor = vec4(c + pow(max(dot(n, normalize(KEY + vView)), 0.0), 60.0) * 0.5, 1.0);
  }
`;

interface JellyOptions {
  core?: string;
  edge?: string;
  glow?: number;
  baseY?: number;
  topY?: number;
  /** The crest bends around this point. */
  pivot?: Vector2;
}

export const createJellyMaterial = ({
  core = '#7fe6f5',
  edge = '#1688c2',
  glow = 1,
  baseY = 0,
  topY = 1.3,
  pivot,
}: JellyOptions = {}) =>
  new ShaderMaterial({
    vertexShader: VERTEX(pivot && BEND),
    fragmentShader: JELLY,
    uniforms: {
      uCore: { value: screenColor(core) },
      uEdge: { value: screenColor(edge) },
      uRim: { value: screenColor('#d6fbff') },
      uDeep: { value: screenColor('#0b5c9a') },
      uTint: { value: 0 },
      uGlow: { value: glow },
      uBaseY: { value: baseY },
      uTopY: { value: topY },
      uBend: { value: 0 },
      uPivot: { value: pivot ?? new Vector2() },
    },
  });

interface PlasticOptions {
  spec?: number;
  pow?: number;
  emis?: string;
  rim?: number;
}

export const createPlasticMaterial = (
  color: string,
  {
    spec: shineStrength = 0.6,
    pow: shineSharpness = 40,
    emis: glowColor = '#000000',
    rim: rimStrength = 0.15,
  }: PlasticOptions = {},
) =>
  new ShaderMaterial({
    vertexShader: VERTEX(),
    fragmentShader: PLASTIC,
    uniforms: {
      uColor: { value: screenColor(color) },
      uSpec: { value: shineStrength },
      uPow: { value: shineSharpness },
      uEmis: { value: screenColor(glowColor) },
      uRimK: { value: rimStrength },
    },
  });

export const createFoamMaterial = (): Material =>
  new ShaderMaterial({ vertexShader: VERTEX(), fragmentShader: FOAM });

export const createFlatMaterial = (color: string, parameters: MeshBasicMaterialParameters = {}) =>
  new MeshBasicMaterial({ color, side: DoubleSide, forceSinglePass: true, ...parameters });
