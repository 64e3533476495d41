/**
 * First pass: finds out what is visible at each pixel, without light. It writes colours, normals and
 * positions into three textures. All vertices have the attributes of `mergeScene.ts`.
 *
 * The source of these shaders is part of every picture's fingerprint, including the comments in them. After a
 * change, all pictures count as changed.
 */
export const SURFACE_VERTEX_SHADER = /* glsl */ `
precision highp float;
uniform mat4 eye;
in vec3 position, normal, tone, second, spot;
in vec4 stuff, extra;
out vec3 vPlace, vNormal, vSpot;
flat out vec3 vTone, vSecond;
flat out vec4 vStuff, vExtra;
void main() {
  vPlace = position; vNormal = normal; vTone = tone; vSecond = second; vSpot = spot;
  vStuff = stuff; vExtra = extra;
  gl_Position = eye * vec4(position, 1.0);
}`;

/**
 * There are two versions of this shader. Only the one for transparent things contains `discard`, because
 * graphics cards can't skip hidden pixels for a shader that may discard some.
 *
 * A pane of glass with an `opacity` of 0.35 is drawn at 35 % of its pixels, and at other pixels in each
 * render. So the average of all renders looks transparent, and the panes needn't be sorted.
 */
export const createSurfaceFragmentShader = (isTransparent: boolean) => /* glsl */ `
#define CLEAR ${isTransparent ? 1 : 0}
precision highp float;
uniform vec3 camera;
uniform float turn, turns;
in vec3 vPlace, vNormal, vSpot;
flat in vec3 vTone, vSecond;
flat in vec4 vStuff, vExtra;
layout(location = 0) out vec4 outTone;
layout(location = 1) out vec4 outNormal;
layout(location = 2) out vec4 outPlace;
float hash(vec2 p) { return fract(52.9829189 * fract(dot(p, vec2(0.06711056, 0.00583715)))); }
float wave(float at) { return smoothstep(-0.04, 0.04, sin(at)); }
void main() {
  vec3 N = normalize(vNormal);
  vec3 V = normalize(camera - vPlace);
  if (dot(N, V) < 0.0) N = -N;
#if CLEAR
  float solid = 1.0 - fract(vExtra.w);
  if (solid < 0.99) {
    // Each averaged render shows the glass at its share of the pixels: sorted layers for free.
    float rim = pow(1.0 - clamp(dot(N, V), 0.0, 1.0), 2.5);
    float seed = floor(vExtra.w);
    // Every object walks through the same shares in its own order; 40 and 8 renders have no factor in common with it.
    float order = mod(turn * (7.0 + 4.0 * mod(seed, 2.0) + 6.0 * mod(seed, 3.0)), turns) / turns;
    if (fract(hash(gl_FragCoord.xy + seed * 7.13) + order) > mix(solid, 1.0, rim * 0.75)) discard;
  }
#endif
  float kind = vExtra.y;
  float step_ = 3.14159265 / max(vExtra.z, 0.0001);
  float share = 0.0;
  if (kind > 0.5) {
    if (kind < 1.5) share = wave(vSpot.y * step_);
    else if (kind < 2.5) share = wave(vSpot.x * step_);
    else if (kind < 3.5) share = wave(vSpot.z * step_);
    else if (kind < 4.5) share = wave(atan(vSpot.x, vSpot.z) * vExtra.z);
    else if (kind < 5.5) {
      vec3 cell = fract(vSpot / vExtra.z + 0.5) - 0.5;
      share = 1.0 - smoothstep(0.28, 0.31, length(cell));
    } else share = abs(wave(vSpot.x * step_) - wave(vSpot.y * step_));
  }
  outTone = vec4(mix(vTone, vSecond, share), vExtra.x);
  outNormal = vec4(N, 1.0 + vStuff.x);
  outPlace = vec4(vPlace, floor(vStuff.y * 15.0 + 0.5) + 16.0 * floor(vStuff.z * 15.0 + 0.5) + 256.0 * floor(vStuff.w * 15.0 + 0.5));
}`;

export const SHADOW_VERTEX_SHADER = /* glsl */ `
precision highp float;
uniform mat4 eye;
in vec3 position;
void main() { gl_Position = eye * vec4(position, 1.0); }`;

export const SHADOW_FRAGMENT_SHADER = /* glsl */ `
precision mediump float;
out vec4 none;
void main() { none = vec4(1.0); }`;

export const SCREEN_VERTEX_SHADER = /* glsl */ `
precision highp float;
in vec3 position;
out vec2 vAt;
void main() { vAt = position.xy * 0.5 + 0.5; gl_Position = vec4(position.xy, 0.0, 1.0); }`;

/**
 * Second pass: adds the light of two lamps with hard shadows. Each render has the lamps at other positions,
 * so that the average has soft shadows. The result's alpha tells the third pass how much the lens blurs each
 * pixel.
 */
export const LIGHT_FRAGMENT_SHADER = /* glsl */ `
precision highp float;
precision highp sampler2D;
in vec2 vAt;
out vec4 outColour;
uniform sampler2D tones, normals, places, shadow0, shadow1;
uniform mat4 lamp[2];
uniform vec3 lampFrom[2], lampColour[2];
uniform float bias, polish, turn, spread;
uniform vec2 lens; // width of the blur at no distance at all, in pixels, and the sharp distance
uniform vec3 camera, key, keyColour, rim, rimColour, skyColour, groundColour;
uniform vec4 haze; // from, to, most, unused
uniform vec3 hazeColour;
uniform vec3 sky[5];
uniform int skies;
uniform vec4 halo; // place, size, strength
uniform vec3 haloColour;
uniform float aspect;

vec3 backdrop(vec2 at) {
  float spot = (1.0 - at.y) * float(skies - 1);
  int low = int(clamp(floor(spot), 0.0, float(max(skies - 2, 0))));
  float t = clamp(spot - float(low), 0.0, 1.0);
  vec3 colour = mix(sky[low], sky[min(low + 1, skies - 1)], t * t * (3.0 - 2.0 * t));
  float away = length((at - halo.xy) * vec2(aspect, 1.0)) / max(halo.z, 0.001);
  return mix(colour, haloColour, halo.w * exp(-away * away * 2.5));
}
float softbox(vec3 ray, vec3 lamp_, vec2 size, float blur) {
  vec3 side = normalize(cross(vec3(0.0, 1.0, 0.0), lamp_));
  vec3 up = cross(lamp_, side);
  float along = dot(ray, lamp_);
  if (along <= 0.02) return 0.0;
  vec2 at = abs(vec2(dot(ray, side), dot(ray, up)) / along);
  vec2 edge = smoothstep(size + blur, max(size - blur, size * -0.5), at);
  return edge.x * edge.y * (size.x * size.y) / ((size.x + blur * 0.6) * (size.y + blur * 0.6));
}
/** The photo studio as seen in a shiny thing: a window of light, a coloured strip behind, a bright ceiling. */
vec3 room(vec3 ray, float rough) {
  float soft = 0.12 + rough * 0.9;
  vec3 colour = mix(groundColour * 0.42, skyColour * 0.75, smoothstep(-soft, soft * 1.2, ray.y));
  colour += skyColour * 0.5 * smoothstep(0.65 - soft * 0.5, 0.95, ray.y);
  colour += keyColour * 11.0 * softbox(ray, key, vec2(0.34, 0.44), 0.04 + rough * 1.1);
  colour += rimColour * 2.5 * softbox(ray, rim, vec2(0.35, 1.2), 0.1 + rough);
  return colour;
}
float hash(vec2 p) { return fract(52.9829189 * fract(dot(p, vec2(0.06711056, 0.00583715)))); }
float lit(sampler2D map, mat4 to, vec3 place) {
  vec3 at = (to * vec4(place, 1.0)).xyz * 0.5 + 0.5;
  if (at.x <= 0.0 || at.x >= 1.0 || at.y <= 0.0 || at.y >= 1.0) return 1.0;
  return texture(map, at.xy).r < at.z ? 0.0 : 1.0;
}
void main() {
  ivec2 pixel = ivec2(gl_FragCoord.xy);
  vec4 normal = texelFetch(normals, pixel, 0);
  if (normal.w < 0.5) {
    outColour = skies > 0 ? vec4(backdrop(vAt), 1.0 + lens.x / lens.y) : vec4(0.0);
    return;
  }
  vec4 tone = texelFetch(tones, pixel, 0);
  vec4 place = texelFetch(places, pixel, 0);
  vec3 N = normal.xyz;
  float rough = normal.w - 1.0;
  float fuzz = floor(place.w / 256.0) / 15.0;
  float metal = floor(mod(place.w, 256.0) / 16.0) / 15.0;
  float coat = mod(place.w, 16.0) / 15.0;
  vec3 V = normalize(camera - place.xyz);
  float facing = clamp(dot(N, V), 0.0, 1.0);
  // Shadows are asked for somewhere near by on the surface, elsewhere for each pixel and render: the average
  // blurs the edges that a few dozen hard shadows would leave.
  vec3 side = normalize(abs(N.y) < 0.9 ? cross(N, vec3(0.0, 1.0, 0.0)) : cross(N, vec3(1.0, 0.0, 0.0)));
  float angle = 6.2831853 * fract(hash(gl_FragCoord.xy) + turn * 0.61803399);
  float away = spread * sqrt(fract(hash(gl_FragCoord.yx + 31.7) + turn * 0.75487767));
  vec3 from = place.xyz + N * bias;
  vec3 aside = (side * cos(angle) + cross(N, side) * sin(angle)) * away;
  vec3 light = vec3(0.0);
  float open = 0.0;
  for (int i = 0; i < 2; i++) {
    float slope = dot(N, lampFrom[i]);
    if (slope <= 0.0) continue;
    float seen = i == 0 ? lit(shadow0, lamp[0], from + aside * 0.3) : lit(shadow1, lamp[1], from + aside);
    light += lampColour[i] * slope * seen;
    if (i == 1) open = seen;
  }
  // Light that bounces between toys takes their colour: shadows stay saturated, never grey.
  vec3 bounce = (skyColour * 0.5 + groundColour * 0.5) * (0.13 + 0.2 * tone.rgb);
  vec3 colour = tone.rgb * (1.0 - metal * 0.85) * (light + bounce);
  colour += tone.rgb * fuzz * pow(1.0 - facing, 2.2) * (light * 0.5 + skyColour * 0.45);
  if (polish > 0.0) {
    // Reflections change less from render to render than shadows do: every third one carries them for three.
    vec3 ray = reflect(-V, N);
    float grazing = pow(1.0 - facing, 5.0);
    vec3 base = mix(vec3(0.04), tone.rgb, metal);
    float shade = (0.45 + 0.9 * open) * polish;
    colour += room(ray, rough) * (base + (max(vec3(1.0 - rough), base) - base) * grazing) * shade * mix(0.5, 1.0, metal);
    if (coat > 0.0) colour += room(ray, 0.08) * coat * (0.04 + 0.5 * grazing) * shade;
    colour += tone.rgb * rimColour * (smoothstep(-0.2, 0.9, dot(N, rim)) * pow(1.0 - facing, 1.6) * 2.2 * shade);
  }
  colour = colour * (1.0 - 0.7 * min(tone.a, 1.0)) + tone.rgb * tone.a * 1.15;
  float depth = length(camera - place.xyz);
  float mist = clamp((depth - haze.x) / max(haze.y - haze.x, 0.001), 0.0, 1.0) * haze.z;
  // On a full ground nobody needs the alpha: it tells how far the lens spreads this point.
  float blur = skies > 0 ? lens.x * abs(1.0 / lens.y - 1.0 / depth) : 0.0;
  outColour = vec4(mix(colour, hazeColour, mist), 1.0 + blur);
}`;

/**
 * Third pass: smooths the depth of field. A thing that is out of focus moves a little in each render, so the
 * average of a few dozen renders shows many faint copies of it. This pass blurs each pixel by the distance
 * between two copies, which joins them. Sharp pixels stay unchanged.
 */
export const LENS_FRAGMENT_SHADER = /* glsl */ `
precision highp float;
precision highp sampler2D;
in vec2 vAt;
out vec4 outColour;
uniform sampler2D from;
uniform float count;
uniform vec3 spots[16]; // on a disc, with their distance from its middle
void main() {
  ivec2 at = ivec2(gl_FragCoord.xy);
  ivec2 last = textureSize(from, 0) - 1;
  vec4 own = texelFetch(from, at, 0);
  float gap = 0.9 / sqrt(count);
  float reach = min((own.a / count - 1.0) * gap, 9.0);
  vec3 total = own.rgb;
  float weights = 1.0;
  if (reach > 0.5) {
    for (int i = 0; i < 16; i++) {
      ivec2 spot = clamp(at + ivec2(round(spots[i].xy * reach)), ivec2(0), last);
      vec4 next = texelFetch(from, spot, 0);
      float weight = clamp((next.a / count - 1.0) * gap - spots[i].z * reach + 1.0, 0.0, 1.0);
      total += next.rgb * weight;
      weights += weight;
    }
  }
  // The corners of a photo are a little darker, which leads the eye to its middle.
  vec2 side = vAt - 0.5;
  outColour = vec4(total / weights * (1.0 - 0.42 * dot(side, side)), count);
}`;

/**
 * Last pass: divides the sum of all renders by their number, adds a glow around very bright places, and
 * applies the tone curve.
 */
export const OUTPUT_FRAGMENT_SHADER = /* glsl */ `
precision highp float;
precision highp sampler2D;
in vec2 vAt;
out vec4 outColour;
uniform sampler2D sum, bloom;
uniform float count, bloomPower, join;
vec3 neutral(vec3 colour) {
  float low = min(colour.r, min(colour.g, colour.b));
  colour -= low < 0.08 ? low - 6.25 * low * low : 0.04;
  float peak = max(colour.r, max(colour.g, colour.b));
  const float start = 0.76;
  if (peak < start) return colour;
  float d = 1.0 - start;
  float top = 1.0 - d * d / (peak + d - start);
  colour *= top / peak;
  return mix(colour, vec3(top), 1.0 - 1.0 / (0.15 * (peak - top) + 1.0));
}
/** The average still carries a fine grain; neighbours that differ by no more than that are joined. */
vec4 smoothed() {
  ivec2 at = ivec2(gl_FragCoord.xy);
  ivec2 last = textureSize(sum, 0) - 1;
  vec4 own = texelFetch(sum, at, 0) / count;
  vec4 total = own;
  float weights = 1.0;
  for (int y = -1; y <= 1; y++) {
    for (int x = -1; x <= 1; x++) {
      if (x == 0 && y == 0) continue;
      vec4 next = texelFetch(sum, clamp(at + ivec2(x, y), ivec2(0), last), 0) / count;
      vec4 apart = next - own;
      float weight = exp(-dot(apart, apart) * join);
      total += next * weight;
      weights += weight;
    }
  }
  return total / weights;
}
void main() {
  vec4 colour = smoothed();
  vec3 bright = texture(bloom, vAt).rgb * bloomPower;
  float alpha = clamp(colour.a, 0.0, 1.0);
  vec3 plain = alpha > 0.001 ? colour.rgb / alpha : vec3(0.0);
  vec3 tone = neutral(plain + bright * step(0.001, alpha));
  outColour = vec4(mix(tone * 12.92, 1.055 * pow(max(tone, vec3(0.0031308)), vec3(1.0 / 2.4)) - 0.055, step(0.0031308, tone)), alpha);
}`;

/**
 * Blurs the bright places of the picture, first horizontally, then vertically. The last pass adds the result
 * as a glow.
 */
export const BLOOM_FRAGMENT_SHADER = /* glsl */ `
precision highp float;
precision highp sampler2D;
in vec2 vAt;
out vec4 outColour;
uniform sampler2D from;
uniform vec2 step_;
uniform float divide, floor_;
void main() {
  vec3 total = vec3(0.0);
  float weights = 0.0;
  for (int i = -8; i <= 8; i++) {
    float weight = exp(-float(i * i) / 26.0);
    vec3 colour = texture(from, vAt + step_ * float(i)).rgb / divide;
    total += max(colour - floor_, 0.0) * weight;
    weights += weight;
  }
  outColour = vec4(min(total / weights, vec3(4.0)), 1.0);
}`;
