import { writeFileSync } from 'node:fs';
import { runnerImport } from 'vite';
import { ensureBuild } from './ensureBuild.mjs';

const ROOM_LEVELS = ['bedroom', 'studio', 'penthouse'];
const THUMBNAIL_SIZE = [480, 320];

export const ROOM_THUMBNAILS = ROOM_LEVELS.map((level) => `room3d/thumb-${level}`);

/**
 * Runs in a page. Scales a screenshot and returns it as a WebP in base64.
 * @param {readonly [photo: string, width: number, height: number]} order
 * @returns {Promise<string>}
 */
export const convertToWebp = async ([source, width, height]) => {
  const photo = new Image();
  photo.src = `data:image/png;base64,${source}`;
  await photo.decode();
  const canvas = Object.assign(document.createElement('canvas'), { width, height });
  const context = canvas.getContext('2d');
  context.imageSmoothingQuality = 'high';
  context.drawImage(photo, 0, 0, width, height);
  return canvas.toDataURL('image/webp', 0.88).split(',')[1];
};

/** Takes screenshots of furnished rooms in the gallery, for the pictures in the list of room levels. */
export const saveFurnishedRoomThumbnails = async (thumbnailNames) => {
  ensureBuild(['gallery']);
  const { module } = await runnerImport('./tests/ui/openControlGallery.ts', {
    configFile: false,
    logLevel: 'error',
  });
  const gallery = await module.openControlGallery();
  try {
    const page = await gallery.open();
    for (const name of thumbnailNames) {
      const level = ROOM_LEVELS[ROOM_THUMBNAILS.indexOf(name)];
      await page.getByRole('button', { name: level, exact: true }).click();
      const photo = await page.locator('[data-room=shown]').screenshot({ animations: 'disabled' });
      const picture = await page.evaluate(convertToWebp, [photo.toString('base64'), ...THUMBNAIL_SIZE]);
      const file = `src/renderer/public/${name}.webp`;
      writeFileSync(file, Buffer.from(picture, 'base64'));
      console.log(`${name}  ${Math.round((picture.length * 3) / 4096)} KB  ${file}`);
      await page.keyboard.press('Escape');
    }
  } finally {
    await gallery.close();
  }
};
