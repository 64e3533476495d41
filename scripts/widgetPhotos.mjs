import { existsSync, writeFileSync } from 'node:fs';
import { runnerImport } from 'vite';
import { widgetKinds } from './build/overlays.mjs';
import { ensureBuild } from './ensureBuild.mjs';

const load = async (file) => (await runnerImport(file, { configFile: false, logLevel: 'error' })).module;

/** What a widget alone has to show, to the camera and in the asset library: tests/overlays/films/<kind>.ts */
export const ownFilm = async (kind) => {
  const file = `./tests/overlays/films/${kind}.ts`;
  return existsSync(file) ? load(file) : {};
};

/** What a skin does to a widget, for the shop: the one on which most of it shows. */
const SKINNED = 'gift_leaderboard';
const SKINS = ['gold', 'candy', 'midnight'].map((skin) => `skin_${skin}`);

export const WIDGET_PHOTOS = [...widgetKinds(), ...SKINS].map((kind) => `thumbs/${kind}`);

/** Takes the pictures of the asset library and of the shop's skins from the widgets themselves. */
export const photographWidgets = async (photos) => {
  ensureBuild(['overlays']);
  const names = photos.map((photo) => photo.slice('thumbs/'.length));
  const [{ openOverlays }, { photographWidget }] = await Promise.all(
    ['openOverlays', 'photographWidget'].map((name) => load(`./tests/overlays/${name}.ts`)),
  );
  const kindOf = (name) => (SKINS.includes(name) ? SKINNED : name);
  const overlays = await openOverlays(...names.map(kindOf));
  try {
    for (const name of names) {
      const kind = kindOf(name);
      const file = `src/overlays/thumbs/${name}.png`;
      const { thumb } = await ownFilm(kind);
      const skin = kind !== name && { query: { skin: name.slice('skin_'.length), count: 3 } };
      const picture = await photographWidget(overlays, kind, { ...thumb, ...skin }, name);
      writeFileSync(file, picture);
      console.log(`thumbs/${name}  ${Math.round(picture.length / 1024)} KB  ${file}`);
    }
  } finally {
    await overlays.close();
  }
};

export const HOST_PHOTOS = ['maya', 'leo', 'hana'].map((host) => `portraits/${host}`);
const PORTRAIT = 160;

const skipDrawing = () => {
  const context = globalThis.WebGL2RenderingContext.prototype;
  const { drawElements, drawArrays } = context;
  context.drawElements = context.drawArrays = () => {};
  globalThis.draw = () => Object.assign(context, { drawElements, drawArrays });
};

/** The people who can be the co-host, as the camera sees them. */
export const photographHosts = async (names) => {
  ensureBuild();
  const { openOverlays } = await load('./tests/overlays/openOverlays.ts');
  const overlays = await openOverlays('puddle_cam');
  try {
    for (const name of names) {
      const host = name.slice('portraits/'.length);
      const { page, say, pass } = await overlays.open('puddle_cam', {
        isSeen: true,
        query: { host, bg: 'clear', caps: 'off' },
        width: 480,
        height: 640,
      });
      await say('onHostState', { on: true });
      for (let wait = 0; wait < 1200 && (await page.locator('body.host-human').count()) === 0; wait++) {
        await new Promise((next) => setTimeout(next, 100));
      }
      // The first frame draws everything once. Then long enough for a smile, and not for a blink: without a graphics
      // card each frame takes a second, so only the last is drawn.
      await pass(20);
      await page.evaluate(skipDrawing);
      await pass(600);
      await page.evaluate(() => globalThis.draw());
      await pass(40);
      const photo = await page.locator('.cam').screenshot({ omitBackground: true });
      const picture = await page.evaluate(
        async ([source, size]) => {
          const image = new Image();
          image.src = `data:image/png;base64,${source}`;
          await image.decode();
          const canvas = new OffscreenCanvas(size, size);
          const pen = canvas.getContext('2d');
          pen.imageSmoothingQuality = 'high';
          // The face fills the round frame.
          const side = image.width * 0.62;
          pen.drawImage(image, (image.width - side) / 2, image.height * 0.05, side, side, 0, 0, size, size);
          const bytes = await (
            await canvas.convertToBlob({ type: 'image/webp', quality: 0.9 })
          ).arrayBuffer();
          return Array.from(new Uint8Array(bytes));
        },
        [photo.toString('base64'), PORTRAIT],
      );
      const file = `src/renderer/public/puddle-hosts/${host}.webp`;
      writeFileSync(file, Uint8Array.from(picture));
      console.log(`${name}  ${Math.round(picture.length / 1024)} KB  ${file}`);
    }
  } finally {
    await overlays.close();
  }
};
