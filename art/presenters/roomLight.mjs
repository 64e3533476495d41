// Creates `roomLight.json`, the light of the room in which the presenters' page shows them. It is rendered
// from three.js's example room.
// node art/presenters/roomLight.mjs
import { writeFileSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { chromium } from 'playwright-core';
import { DataUtils } from 'three';
import { build } from 'vite';
import { findBrowser } from '../../scripts/browser.mjs';

const root = resolve(import.meta.dirname, '../..');
/**
 * The room's light is stored in several sizes: sharp for smooth surfaces, and blurred for rough and matt
 * ones. These are the edge lengths of the pictures in pixels. three.js requires the last size, but never
 * reads it.
 */
const SIZES = [32, 16, 8, 4];

const code = `
import { PMREMGenerator, WebGLRenderer } from 'three';
import { RoomEnvironment } from 'three/addons/environments/RoomEnvironment.js';

globalThis.readRoom = () => {
  const renderer = new WebGLRenderer();
  const { texture, width } = new PMREMGenerator(renderer).fromScene(new RoomEnvironment(), 0.04);
  const gl = renderer.getContext();
  gl.bindFramebuffer(gl.FRAMEBUFFER, gl.createFramebuffer());
  return texture.mipmaps.map((_, level) =>
    [0, 1, 2, 3, 4, 5].map((side) => {
      const size = width >> level;
      const pixels = new Float32Array(4 * size * size);
      const { __webglTexture: from } = renderer.properties.get(texture);
      gl.framebufferTexture2D(gl.FRAMEBUFFER, gl.COLOR_ATTACHMENT0, gl.TEXTURE_CUBE_MAP_POSITIVE_X + side, from, level);
      gl.readPixels(0, 0, size, size, gl.RGBA, gl.FLOAT, pixels);
      // The room is grey: red, green and blue are equal, so red is enough.
      return Array.from({ length: size * size }, (_, i) => pixels[4 * i]);
    }),
  );
};`;
const entry = '\0entry';
const result = await build({
  configFile: false,
  root,
  logLevel: 'error',
  publicDir: false,
  plugins: [
    {
      name: 'room',
      enforce: 'pre',
      resolveId: (id) => (id === 'virtual:room' ? entry : undefined),
      load: (id) => (id === entry ? code : undefined),
    },
  ],
  build: { write: false, rolldownOptions: { input: 'virtual:room', output: { format: 'iife' } } },
});
const browser = await chromium.launch({
  executablePath: findBrowser({ display: false }),
  args: process.getuid?.() === 0 ? ['--no-sandbox'] : [],
});
const page = await browser.newPage();
await page.addScriptTag({ content: [result].flat()[0].output[0].code });
const levels = await page.evaluate(() => globalThis.readRoom());
await browser.close();

/** Shrinks one side of the room and mirrors it, because the renderer has drawn it from the other side. */
function shrink(pixels, size) {
  const from = Math.sqrt(pixels.length);
  const by = from / size;
  return Array.from({ length: size * size }, (_, i) => {
    const [x, y] = [size - 1 - (i % size), Math.floor(i / size)];
    let sum = 0;
    for (let k = 0; k < by * by; k++) sum += pixels[(y * by + Math.floor(k / by)) * from + x * by + (k % by)];
    return sum / (by * by);
  });
}

const values = SIZES.flatMap((size, i) => {
  // The room was rendered for several levels of roughness. Mix the two levels that are nearest to the one for
  // this size.
  const at = Math.min(1, i / (SIZES.length - 2)) * (levels.length - 1);
  const [one, other] = [levels[Math.floor(at)], levels[Math.ceil(at)]];
  return [1, 0, 2, 3, 4, 5].flatMap((side) => {
    const [sharp, rough] = [one, other].map((sides) => shrink(sides[side], size));
    return sharp.map((value, k) => value + (rough[k] - value) * (at % 1));
  });
});
const bytes = Buffer.from(Uint16Array.from(values, DataUtils.toHalfFloat).buffer);
writeFileSync(
  join(root, 'src/overlays/widgets/puddle_cam/roomLight.json'),
  `${JSON.stringify(bytes.toString('base64'))}\n`,
);
