import { existsSync, writeFileSync } from 'node:fs';
import { runnerImport } from 'vite';
import { ensureBuild } from './ensureBuild.mjs';

const load = async (file) => (await runnerImport(file, { configFile: false, logLevel: 'error' })).module;

/** What a widget alone has to show, to the camera and in the asset library: tests/overlays/films/<kind>.ts */
export const ownFilm = async (kind) => {
  const file = `./tests/overlays/films/${kind}.ts`;
  return existsSync(file) ? load(file) : {};
};

/** Takes the pictures of the asset library from the widgets themselves. */
export const photographWidgets = async (kinds) => {
  ensureBuild(['overlays']);
  const [{ openOverlays }, { photographWidget }] = await Promise.all(
    ['openOverlays', 'photographWidget'].map((name) => load(`./tests/overlays/${name}.ts`)),
  );
  const overlays = await openOverlays(...kinds);
  try {
    for (const kind of kinds) {
      const file = `src/overlays/thumbs/${kind}.png`;
      const { thumb } = await ownFilm(kind);
      const picture = await photographWidget(overlays, kind, thumb);
      writeFileSync(file, picture);
      console.log(`thumbs/${kind}  ${Math.round(picture.length / 1024)} KB  ${file}`);
    }
  } finally {
    await overlays.close();
  }
};
