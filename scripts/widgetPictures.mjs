import { existsSync, writeFileSync } from 'node:fs';
import { runnerImport } from 'vite';
import { listWidgetKinds } from './build/overlays.mjs';
import { ensureBuild } from './ensureBuild.mjs';

const importModule = async (file) =>
  (await runnerImport(file, { configFile: false, logLevel: 'error' })).module;

/**
 * Loads the situations in which pictures of a widget are taken, and the settings of its thumbnail. Returns {}
 * for a widget that needs nothing special.
 */
export const loadWidgetScreenshotSettings = async (widgetKind) => {
  const file = `./tests/overlays/situations/${widgetKind}.ts`;
  return existsSync(file) ? importModule(file) : {};
};

/** The shop shows each skin on this widget, because a skin changes nearly everything about it. */
const SKIN_EXAMPLE_WIDGET = 'gift_leaderboard';
const { SKIN_IDS } = await importModule('./src/shared/cosmetics.ts');
const SKINS = SKIN_IDS.map((id) => id.replace(':', '_'));

export const WIDGET_THUMBNAILS = [...listWidgetKinds(), ...SKINS].map((kind) => `thumbs/${kind}`);

/** Takes screenshots of the widgets for the asset library, and of the skins for the shop. */
export const saveWidgetThumbnails = async (thumbnailNames) => {
  ensureBuild(['overlays']);
  const widgetAndSkinNames = thumbnailNames.map((name) => name.slice('thumbs/'.length));
  const [{ openWidgetBrowser }, { createThumbnail }] = await Promise.all(
    ['openWidgetBrowser', 'createThumbnail'].map((name) => importModule(`./tests/overlays/${name}.ts`)),
  );
  const getShownWidget = (name) => (SKINS.includes(name) ? SKIN_EXAMPLE_WIDGET : name);
  const widgetBrowser = await openWidgetBrowser(...widgetAndSkinNames.map(getShownWidget));
  try {
    for (const name of widgetAndSkinNames) {
      const widgetKind = getShownWidget(name);
      const file = `src/overlays/thumbs/${name}.png`;
      const { thumbnail } = await loadWidgetScreenshotSettings(widgetKind);
      const skin = widgetKind !== name && {
        query: { skin: name.slice('skin_'.length), count: 3 },
        size: [437, 288],
      };
      const picture = await createThumbnail(widgetBrowser, widgetKind, { ...thumbnail, ...skin }, name);
      writeFileSync(file, picture);
      console.log(`thumbs/${name}  ${Math.round(picture.length / 1024)} KB  ${file}`);
    }
  } finally {
    await widgetBrowser.close();
  }
};

export const COHOST_PORTRAITS = ['maya', 'leo', 'hana'].map((host) => `portraits/${host}`);
const PORTRAIT_SIZE = 160;

const skipDrawing = () => {
  const context = globalThis.WebGL2RenderingContext.prototype;
  const { drawElements, drawArrays } = context;
  context.drawElements = context.drawArrays = () => {};
  globalThis.draw = () => Object.assign(context, { drawElements, drawArrays });
};

/** Takes screenshots of the people that the streamer can choose as the co-host. */
export const saveCohostPortraits = async (names) => {
  ensureBuild();
  const { openWidgetBrowser } = await importModule('./tests/overlays/openWidgetBrowser.ts');
  const widgetBrowser = await openWidgetBrowser('puddle_cam');
  try {
    for (const name of names) {
      const host = name.slice('portraits/'.length);
      const { page, sendEvent, advanceTime } = await widgetBrowser.open('puddle_cam', {
        needsPictureAndSound: true,
        query: { host, bg: 'clear', caps: 'off' },
        width: 480,
        height: 640,
      });
      await sendEvent('onHostState', { on: true });
      for (let wait = 0; wait < 1200 && (await page.locator('body.host-human').count()) === 0; wait++) {
        await new Promise((next) => setTimeout(next, 100));
      }
      // In the first frame, everything is drawn once. Then let time pass until the person smiles but doesn't
      // blink. Skip the drawing meanwhile: without a graphics card, each frame takes a second.
      await advanceTime(20);
      await page.evaluate(skipDrawing);
      await advanceTime(600);
      await page.evaluate(() => globalThis.draw());
      await advanceTime(40);
      const photo = await page.locator('.cam').screenshot({ omitBackground: true });
      const picture = await page.evaluate(
        async ([source, size]) => {
          const image = new Image();
          image.src = `data:image/png;base64,${source}`;
          await image.decode();
          const canvas = new OffscreenCanvas(size, size);
          const context = canvas.getContext('2d');
          context.imageSmoothingQuality = 'high';
          // Crop the picture so that the face fills the round frame.
          const side = image.width * 0.62;
          context.drawImage(
            image,
            (image.width - side) / 2,
            image.height * 0.05,
            side,
            side,
            0,
            0,
            size,
            size,
          );
          const bytes = await (
            await canvas.convertToBlob({ type: 'image/webp', quality: 0.9 })
          ).arrayBuffer();
          return Array.from(new Uint8Array(bytes));
        },
        [photo.toString('base64'), PORTRAIT_SIZE],
      );
      const file = `src/renderer/public/puddle-hosts/${host}.webp`;
      writeFileSync(file, Uint8Array.from(picture));
      console.log(`${name}  ${Math.round(picture.length / 1024)} KB  ${file}`);
    }
  } finally {
    await widgetBrowser.close();
  }
};
