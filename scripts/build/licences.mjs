import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

/** The folders of all packages that builds of this process hold. */
const packages = new Set();

/** Notes which packages have become part of a build. */
export const licencesPlugin = {
  name: 'licences',
  generateBundle(_options, bundle) {
    for (const { moduleIds = [] } of Object.values(bundle)) {
      for (const id of moduleIds) {
        const [folder] = /[^\0]*[\\/]node_modules[\\/](@[^\\/]+[\\/])?[^\\/]+/.exec(id) ?? [];
        if (folder) packages.add(folder);
      }
    }
  },
};

const read = (folder, isWanted) => {
  const name = readdirSync(folder).find((entry) => isWanted.test(entry));
  return name && readFileSync(join(folder, name), 'utf8');
};

/** Some packages have their licence at the end of their description; a few only name it. */
function noticeOfPackage(folder) {
  const about = JSON.parse(readFileSync(join(folder, 'package.json'), 'utf8'));
  const described = () => /^#* *licen[cs]e\n.*/ims.exec(read(folder, /^readme/i) ?? '')?.[0];
  const named = () => [about.license, about.author, about.homepage ?? about.repository?.url].join(' ');
  return {
    name: `${about.name} ${about.version}`,
    text: read(folder, /^(licen[cs]e|copying)/i) ?? described() ?? named(),
  };
}

/** Faces bring theirs along as `<face>-OFL.txt` or `<face>-LICENSE.txt`. */
const FACES = ['src/overlays/fonts', 'src/renderer/src/styles/fonts'];

const noticesOfFaces = () =>
  FACES.flatMap((folder) =>
    readdirSync(folder)
      .filter((file) => file.endsWith('.txt'))
      .map((file) => ({
        name: `${file.split('-')[0]} (typeface)`,
        text: readFileSync(join(folder, file), 'utf8'),
      })),
  );

/** Writes down what the packages and faces of all builds so far ask to be told with them. */
export function writeLicences(path) {
  const notices = [...[...packages].toSorted().map(noticeOfPackage), ...noticesOfFaces()];
  const texts = notices.map(({ name, text }) => `${name}\n\n${text.trim()}\n`);
  writeFileSync(path, texts.join(`\n${'-'.repeat(80)}\n\n`));
}
