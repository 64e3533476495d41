/*
 * Renders a baked scene many times with slightly different views and blends the results into one
 * picture. `darkroom` returns a function that, for each turn, draws the shadow maps, then the
 * surfaces into three textures, and adds the lit result to a floating-point sum. After the last
 * turn the sum goes through the lens pass if there is a sky, feeds a small blurred bloom, and is
 * printed to bytes. The passes share one WebGL state, so the order in which blending and
 * framebuffers are switched matters. `atmosphere` prepares the values that stay the same in all
 * turns, and `upright` puts the rows in order.
 */
import { Vector3 } from 'three';
import type { Baked } from './bake.ts';
import { camera } from './camera.ts';
import { lamps, rgb } from './lamps.ts';
import type { Screen } from './screen.ts';
import {
  BLOOM_FRAGMENT,
  LENS_FRAGMENT,
  LIGHT_FRAGMENT,
  PRINT_FRAGMENT,
  SCREEN_VERTEX,
  SHADOW_FRAGMENT,
  SHADOW_VERTEX,
  SURFACE_VERTEX,
  surfaceFragment,
} from './shaders.ts';
import { DAY, type Light, type Shot } from './shot.ts';

export interface Film {
  width: number;
  height: number;
  /** How many renders are averaged: 8 to look, 48 to keep. */
  turns: number;
}

/** The programs that take part in a picture: it is drawn again when one of them changes. */
export const programsFor = (shot: Pick<Shot, 'sky'>, baked: Baked): string =>
  [
    SURFACE_VERTEX,
    surfaceFragment(false),
    SHADOW_VERTEX,
    LIGHT_FRAGMENT,
    PRINT_FRAGMENT,
    BLOOM_FRAGMENT,
    baked.clear.index?.count ? surfaceFragment(true) : '',
    shot.sky ? LENS_FRAGMENT : '',
  ].join('');

/**
 * The golden angle, about 2.4 radians or 137.5 degrees. Points turned by multiples of it spread
 * around a circle without lining up in spokes.
 */
const GOLDEN = Math.PI * (3 - Math.sqrt(5));

/**
 * Sixteen points as x, y and distance from the centre, 48 numbers in a row. The square root gives
 * each point the same share of the area: the fourth lies at 0.5, so a quarter of the points cover
 * a quarter of the disc.
 */
const DISC = Array.from({ length: 16 }, (_, i) => {
  const away = Math.sqrt((i + 1) / 16);
  return [Math.cos(i * GOLDEN) * away, Math.sin(i * GOLDEN) * away, away];
}).flat();

/** Makes the function that photographs a baked scene; the programs are compiled once. */
export function darkroom(screen: Screen) {
  const { gl } = screen;
  const surface = screen.program(SURFACE_VERTEX, surfaceFragment(false));
  const clearSurface = screen.program(SURFACE_VERTEX, surfaceFragment(true));
  const shadow = screen.program(SHADOW_VERTEX, SHADOW_FRAGMENT);
  const light = screen.program(SCREEN_VERTEX, LIGHT_FRAGMENT);
  const print = screen.program(SCREEN_VERTEX, PRINT_FRAGMENT);
  const bloom = screen.program(SCREEN_VERTEX, BLOOM_FRAGMENT);
  const lens = screen.program(SCREEN_VERTEX, LENS_FRAGMENT);

  /** The picture's RGBA bytes, top row first, alpha not multiplied in. */
  return (shot: Shot, baked: Baked, { width, height, turns }: Film): Uint8ClampedArray<ArrayBuffer> => {
    const mood: Light = { ...DAY, ...shot.light };
    const eye = camera(shot, baked.corners, width, height);
    const solid = screen.mesh(baked.solid);
    const clear = screen.mesh(baked.clear);
    const seen = screen.target(width, height, [gl.RGBA16F, gl.RGBA16F, gl.RGBA32F], true);
    // All turns are added up here, so values grow far beyond 1. Eight-bit channels would clip
    // them.
    const sum = screen.target(width, height, [gl.RGBA32F]);
    // Shadows need about as many pixels as the picture has.
    const side = Math.min(1152, Math.max(256, Math.max(width, height) * 1.25));
    const shades = [0, 1].map(() => screen.target(side, side, [], true));
    // The diagonal of the scene's box, used for the shadow bias. An empty box would give 0, so 1
    // takes its place.
    const reach = baked.box.isEmpty() ? 1 : baked.box.getSize(new Vector3()).length();
    const fixed = atmosphere(shot, mood, width / height);

    for (let turn = 0; turn < turns; turn++) {
      const lit = lamps(mood, baked.box, turn, turns);
      // The previous turn ended with blending on. Surfaces must replace what is behind them, not
      // add to it.
      gl.enable(gl.DEPTH_TEST);
      gl.disable(gl.BLEND);
      lit.forEach((lamp, i) => {
        const shade = shades[i];
        if (!shade) return;
        gl.bindFramebuffer(gl.FRAMEBUFFER, shade.frame);
        gl.viewport(0, 0, side, side);
        gl.clear(gl.DEPTH_BUFFER_BIT);
        shadow.use({ eye: lamp.matrix });
        // Clear parts are not drawn into the shadow maps, so they cast no shadow there.
        solid.draw();
      });
      gl.bindFramebuffer(gl.FRAMEBUFFER, seen.frame);
      gl.viewport(0, 0, width, height);
      gl.clearColor(0, 0, 0, 0);
      gl.clear(gl.COLOR_BUFFER_BIT | gl.DEPTH_BUFFER_BIT);
      // The square root spreads the turns evenly over a disc's area: with 8 turns it runs from
      // 0.25 to about 0.97.
      const spread = Math.sqrt((turn + 0.5) / turns);
      const pixel = [
        Math.cos(turn * GOLDEN) * spread * 0.72,
        Math.sin(turn * GOLDEN) * spread * 0.72,
      ] as const;
      // The same distance as `pixel` but another angle, so the two offsets do not move in step. In
      // turn 1 they point to about 138 and 256 degrees.
      const across = [
        Math.cos(turn * 7.1 * GOLDEN) * spread,
        Math.sin(turn * 7.1 * GOLDEN) * spread,
      ] as const;
      const seenFrom = { eye: eye.matrix(pixel, across), camera: eye.place, turn, turns };
      surface.use(seenFrom);
      solid.draw();
      // Clear parts come second and share the depth buffer, so those behind solid parts are
      // dropped.
      clearSurface.use(seenFrom);
      clear.draw();
      gl.enable(gl.BLEND);
      gl.blendFunc(gl.ONE, gl.ONE);
      const [tones, normals, places] = seen.textures;
      const [shadow0, shadow1] = shades.map((shade) => shade.depth);
      if (!tones || !normals || !places || !shadow0 || !shadow1) throw new Error('Targets are missing');
      // The bias grows with the size of one shadow pixel: a reach of 4 and a side of 800 give
      // 0.01. `polish` is above 0 in every third turn only, with a weight that makes up for the
      // others: of 8 turns, 1, 4 and 7 get 8/3 each, which adds up to 8 again.
      screen.cover(light, sum, {
        ...fixed,
        tones,
        normals,
        places,
        shadow0,
        shadow1,
        lamp: lit.flatMap((lamp) => lamp.matrix.elements),
        lampFrom: lit.flatMap((lamp) => lamp.from.toArray()),
        lampColour: lit.flatMap((lamp) => lamp.colour.toArray()),
        bias: (reach / side) * 1.6 + 0.002,
        // Stickers are seen from close by: their shadows stay as they are, from more renders.
        spread: shot.sky ? eye.reach * 0.007 : 0,
        lens: [eye.open * height, eye.reach],
        turn,
        camera: eye.place,
        polish: turn % 3 === 1 ? turns / Math.ceil((turns - 1) / 3) : 0,
      });
    }

    gl.disable(gl.BLEND);
    const small = [1, 2].map(() => screen.target(Math.ceil(width / 4), Math.ceil(height / 4), [gl.RGBA16F]));
    const paper = screen.target(width, height, [gl.RGBA8]);
    const drawn = sum.textures[0];
    // A list with one target or none, so that the drawing below and the release at the end need no
    // special case. Without a sky, the plain sum is used.
    const calm = shot.sky ? [screen.target(width, height, [gl.RGBA32F])] : [];
    if (drawn)
      for (const target of calm) screen.cover(lens, target, { from: drawn, count: turns, spots: DISC });
    const total = calm[0]?.textures[0] ?? drawn;
    const [first, second] = small;
    if (!total || !first?.textures[0] || !second?.textures[0]) throw new Error('Targets are missing');
    // Scales the blur with the picture, so the glow covers the same share of a small render and a
    // large one.
    const blur = Math.max(width, height) / 640;
    const bright = { divide: turns, floor_: 1.25 };
    screen.cover(bloom, first, { ...bright, from: total, step_: [(blur * 3) / width, 0] });
    screen.cover(bloom, second, {
      divide: 1,
      floor_: 0,
      from: first.textures[0],
      step_: [0, (blur * 3) / height],
    });
    screen.cover(print, paper, {
      sum: total,
      bloom: second.textures[0],
      count: turns,
      bloomPower: 0.5,
      join: shot.sky ? 55 : 1e5,
    });
    const bytes = new Uint8ClampedArray(width * height * 4);
    // The second view shares the buffer of `bytes`, so no copy is needed. The pixels come from the
    // framebuffer that is bound, so printing has to be the last drawing.
    gl.readPixels(0, 0, width, height, gl.RGBA, gl.UNSIGNED_BYTE, new Uint8Array(bytes.buffer));
    // Frees everything made for this picture; the programs stay for the next one. A new mesh or
    // target has to be added to this list.
    screen.release(solid, clear, seen, sum, ...shades, ...small, ...calm, paper);
    return upright(bytes, width, height);
  };
}

function atmosphere(shot: Shot, mood: Light, aspect: number) {
  const sky = shot.sky ?? [];
  // There are always five colours: a shorter sky repeats its last one, and no sky gives black.
  // `skies` tells how many are real.
  const colours = Array.from({ length: 5 }, (_, i) => rgb(sky[Math.min(i, sky.length - 1)] ?? '#000000'));
  const { halo, haze } = shot;
  return {
    key: new Vector3(...mood.sun).normalize(),
    keyColour: rgb(mood.sunColour),
    rim: new Vector3(...mood.rimFrom).normalize(),
    rimColour: rgb(mood.rim, mood.rimPower),
    skyColour: rgb(mood.sky, mood.skyPower),
    groundColour: rgb(mood.ground, mood.skyPower),
    sky: colours.flatMap((colour) => colour.toArray()),
    skies: Math.min(5, sky.length),
    halo: halo ? [halo.at[0], halo.at[1], halo.size, 1] : [0, 0, 1, 0],
    haloColour: rgb(halo?.colour ?? '#000000'),
    haze: haze ? [haze.from, haze.to, haze.most ?? 1, 0] : [1e6, 2e6, 0, 0],
    hazeColour: rgb(haze?.colour ?? '#000000'),
    aspect,
  };
}

/**
 * WebGL reads the bottom row first. Of three rows, row 0 moves to 2, and row 1 stays.
 */
function upright(bytes: Uint8ClampedArray<ArrayBuffer>, width: number, height: number) {
  const turned = new Uint8ClampedArray(bytes.length);
  const row = width * 4;
  for (let y = 0; y < height; y++) turned.set(bytes.subarray(y * row, (y + 1) * row), (height - 1 - y) * row);
  return turned;
}
