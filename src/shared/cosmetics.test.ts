/*
 * Checks that the cosmetics and room items are complete: shop record, English text and, depending
 * on the kind, pictures and styles. The ids come from both the shop's table and the texts, so an
 * entry that exists on one side only is reported too. `findMissingParts` yields one instruction
 * per missing part, and the test shows them all at once. The file paths are relative to the
 * working directory.
 */
import { existsSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { SHOP_ITEMS_BY_ID } from '../../local/services/rewards/shopItems.ts';
import communityTexts from '../renderer/src/i18n/en/community.json' with { type: 'json' };
import roomTexts from '../renderer/src/i18n/en/room.json' with { type: 'json' };
import { FLAT_ROOM_ITEMS } from '../renderer/src/pages/room/view/roomDesign.ts';

/** The names of all cosmetics and of the items in the streamer's room: by kind, then by the end of the id. */
const texts: Record<string, Record<string, string>> = { ...communityTexts.cosmetics, room: roomTexts.items };
const SKIN_STYLES = 'src/overlays/kit/look/skins.css';
const skinStyles = readFileSync(SKIN_STYLES, 'utf8');

/** Lists what the style sheet sets for a skin: ".wk-row { background }". */
const listSkinStyles = (skin: string): string[] =>
  [...skinStyles.matchAll(new RegExp(`^\\.wk-skin-${skin}( .*)? {([^}]*)}`, 'gm'))].flatMap(
    ([, part = '', declarations = '']) =>
      [...declarations.matchAll(/^ *([\w-]+):/gm)].map(([, property]) => `${part} { ${property} }`),
  );

function* findMissingParts(id: string): Generator<string> {
  const [kind = '', name = ''] = id.split(':');
  const pictures: [file: string, artName: string][] = [];
  if (kind === 'skin') pictures.push([`src/overlays/thumbs/skin_${name}.png`, `thumbs/skin_${name}`]);
  if (kind === 'room') {
    pictures.push([`src/renderer/public/room/${name}.webp`, `room/${name}`]);
    if (!FLAT_ROOM_ITEMS.has(name))
      pictures.push([`src/renderer/public/room3d/${name}.glb`, `room3d/${name}`]);
  }
  for (const [file, artName] of pictures)
    if (!existsSync(file)) yield `${file}: run "npm run art -- ${artName}"`;

  if (kind === 'skin') {
    const ownStyles = listSkinStyles(name);
    // The gold skin is the model: what it sets, each skin must set for the same selector. Only the
    // properties are compared, not their values. If gold has ".wk-row { background }" and candy
    // doesn't, this reports ".wk-skin-candy .wk-row { background }".
    for (const style of listSkinStyles('gold'))
      if (!ownStyles.includes(style)) yield `.wk-skin-${name}${style} in ${SKIN_STYLES}`;
  }

  const [recordFile, textFile, textKey] =
    kind === 'room'
      ? ['local/services/rewards/shopItems.ts', 'room.json', 'items']
      : ['src/shared/cosmetics.ts', 'community.json', `cosmetics.${kind}`];
  if (!SHOP_ITEMS_BY_ID.has(id)) yield `a line in ${recordFile}`;
  // An empty text counts as missing, as does a kind without any texts.
  if (!texts[kind]?.[name]) yield `a text in src/renderer/src/i18n/en/${textFile}, under ${textKey}`;
}

test('each cosmetic and each item of the room is complete', () => {
  const idsWithText = Object.entries(texts).flatMap(([kind, names]) =>
    Object.keys(names).map((name) => `${kind}:${name}`),
  );
  // The set merges ids that are in both sources, so that their missing parts are reported once.
  const ids = new Set([...SHOP_ITEMS_BY_ID.keys(), ...idsWithText]);
  const missingParts = [...ids].flatMap((id) =>
    [...findMissingParts(id)].map((part) => `${id} needs ${part}`),
  );
  expect(missingParts).toEqual([]);
});
