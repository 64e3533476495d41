import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

/** The folders of all packages that this process has bundled so far. */
const bundledPackages = new Set();

/** Collects the packages that become part of a build. */
export const licencesPlugin = {
  name: 'licences',
  generateBundle(_options, bundle) {
    for (const { moduleIds = [] } of Object.values(bundle)) {
      for (const id of moduleIds) {
        const [folder] = /[^\0]*[\\/]node_modules[\\/](@[^\\/]+[\\/])?[^\\/]+/.exec(id) ?? [];
        if (folder) bundledPackages.add(folder);
      }
    }
  },
};

const readMatchingFile = (folder, pattern) => {
  const name = readdirSync(folder).find((entry) => pattern.test(entry));
  return name && readFileSync(join(folder, name), 'utf8');
};

/**
 * Returns a package's name and licence text. Some packages have the text at the end of their README, and a
 * few only name the licence.
 */
function createPackageNotice(folder) {
  const packageFile = JSON.parse(readFileSync(join(folder, 'package.json'), 'utf8'));
  const getReadmeLicence = () =>
    /^#* *licen[cs]e\n.*/ims.exec(readMatchingFile(folder, /^readme/i) ?? '')?.[0];
  const getLicenceName = () =>
    [packageFile.license, packageFile.author, packageFile.homepage ?? packageFile.repository?.url].join(' ');
  return {
    name: `${packageFile.name} ${packageFile.version}`,
    text: readMatchingFile(folder, /^(licen[cs]e|copying)/i) ?? getReadmeLicence() ?? getLicenceName(),
  };
}

/**
 * The folders with the fonts. Each font's licence is beside it, as `<font>-OFL.txt` or `<font>-LICENSE.txt`.
 */
const FONT_FOLDERS = ['src/overlays/fonts', 'src/renderer/src/styles/fonts'];

const createFontNotices = () =>
  FONT_FOLDERS.flatMap((folder) =>
    readdirSync(folder)
      .filter((file) => file.endsWith('.txt'))
      .map((file) => ({
        name: `${file.split('-')[0]} (typeface)`,
        text: readFileSync(join(folder, file), 'utf8'),
      })),
  );

/** Writes the licences of all bundled packages and fonts to a file. Call this after all builds. */
export function writeLicences(path) {
  const notices = [...[...bundledPackages].toSorted().map(createPackageNotice), ...createFontNotices()];
  const texts = notices.map(({ name, text }) => `${name}\n\n${text.trim()}\n`);
  writeFileSync(path, texts.join(`\n${'-'.repeat(80)}\n\n`));
}
