import { existsSync, writeFileSync } from 'node:fs';
import { runnerImport } from 'vite';
import { ensureBuild } from './ensureBuild.mjs';

const load = async (file) => (await runnerImport(file, { configFile: false, logLevel: 'error' })).module;

/** What a widget alone has to show, to the camera and in the asset library: tests/overlays/films/<kind>.ts */
export const ownFilm = async (kind) => {
  const file = `./tests/overlays/films/${kind}.ts`;
  return existsSync(file) ? load(file) : {};
};

/** What a skin does to a widget, for the shop: the one on which most of it shows. */
const SKINNED = 'gift_leaderboard';
export const SKIN_PHOTOS = ['gold', 'candy', 'midnight'].map((skin) => `skin_${skin}`);

/** Takes the pictures of the asset library and of the shop's skins from the widgets themselves. */
export const photographWidgets = async (names) => {
  ensureBuild(['overlays']);
  const [{ openOverlays }, { photographWidget }] = await Promise.all(
    ['openOverlays', 'photographWidget'].map((name) => load(`./tests/overlays/${name}.ts`)),
  );
  const kindOf = (name) => (SKIN_PHOTOS.includes(name) ? SKINNED : name);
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
