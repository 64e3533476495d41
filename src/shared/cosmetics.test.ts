import { existsSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { SHOP_ITEMS } from '../../local/services/rewards/shopItems.ts';
import { FLAT_ROOM_ITEMS } from '../renderer/src/pages/room/view/roomDesign.ts';

const SKIN_STYLES = 'src/overlays/kit/look/skins.css';

function hasEnglishText(file: string, key: string): boolean {
  const texts: unknown = JSON.parse(readFileSync(`src/renderer/src/i18n/en/${file}`, 'utf8'));
  return typeof key.split('.').reduce((part, name) => Object(part)[name], texts) === 'string';
}

/** Returns everything that a cosmetic or an item of the streamer's room consists of, and whether it exists. */
function listParts(kind: string, name: string): [part: string, exists: boolean][] {
  const picture = (file: string, pictureName: string): [string, boolean] => [
    `the picture ${file}. Run: npm run art -- ${pictureName}`,
    existsSync(file),
  ];
  const text = (file: string, key: string): [string, boolean] => [
    `the text ${key} in src/renderer/src/i18n/en/${file}`,
    hasEnglishText(file, key),
  ];
  if (kind === 'room')
    return [
      text('room.json', `items.${name}`),
      picture(`src/renderer/public/room/${name}.webp`, `room/${name}`),
      ...(FLAT_ROOM_ITEMS.has(name)
        ? []
        : [picture(`src/renderer/public/room3d/${name}.glb`, `room3d/${name}`)]),
    ];
  const nameText = text('community.json', `cosmetics.${kind}.${name}`);
  if (kind !== 'skin') return [nameText];
  const hasStyles = readFileSync(SKIN_STYLES, 'utf8').includes(`.wk-skin-${name} {`);
  return [
    nameText,
    [`the rules .wk-skin-${name} in ${SKIN_STYLES}`, hasStyles],
    picture(`src/overlays/thumbs/skin_${name}.png`, `thumbs/skin_${name}`),
  ];
}

test('each cosmetic and room item is complete', () => {
  const missingParts = SHOP_ITEMS.flatMap(({ id }) => {
    const [kind = '', name = ''] = id.split(':');
    return listParts(kind, name).flatMap(([part, exists]) => (exists ? [] : `${id} needs ${part}`));
  });
  expect(missingParts).toEqual([]);
});
