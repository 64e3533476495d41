import {
  copyFileSync,
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  rmSync,
  symlinkSync,
  writeFileSync,
} from 'node:fs';
import { basename, dirname, join, resolve } from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';

export interface LayoutOptions {
  /** The app: a folder with a package.json and what its `main` names. */
  project: string;
  /** The built host; by default the project's own. */
  host?: string;
  /** Electron's own binary, to take the host's place. */
  electron?: string | null;
  /** Where the app goes. Each running app needs a folder of its own. */
  folder: string;
  /** Without it the executable runs whatever folder it is given, as Electron's own does. */
  packaged?: boolean;
  /** File name of the executable. */
  name?: string;
}

/**
 * The executable finds everything by its own place, so a copy of it under another name is the same app. Asked to
 * be plain Node, as Electron can be, it is that.
 */
const EXECUTABLE = `#!/bin/sh
here=$(cd "$(dirname "$0")" && pwd)
[ "$ELECTRON_RUN_AS_NODE" = 1 ] && exec node "$@"
exec node "$here/resources/host/run.js" "$here/$(basename "$0")" "$@"
`;

const link = (target: string, path: string) => {
  rmSync(path, { recursive: true, force: true });
  if (existsSync(target)) symlinkSync(resolve(target), path, 'junction');
};

/** Lays the built app out as the installer would: an executable beside its resources. Answers with its path. */
export const layOutApp = (options: LayoutOptions): string => {
  const { project, electron, folder, packaged = false, name = 'Zanderloop' } = options;
  // Under a name of ours it would take itself for an installed app.
  if (electron && !packaged) return electron;
  const resources = join(folder, 'resources');
  mkdirSync(resources, { recursive: true });
  if (electron) {
    const own = dirname(electron);
    const others = readdirSync(own).filter((file) => ![basename(electron), 'resources'].includes(file));
    for (const file of others) link(join(own, file), join(folder, file));
  } else link(options.host ?? join(project, 'out', 'local', 'desktop'), join(resources, 'host'));
  if (packaged) {
    const app = join(resources, 'app');
    mkdirSync(app, { recursive: true });
    const description = readFileSync(join(project, 'package.json'), 'utf8');
    writeFileSync(join(app, 'package.json'), description);
    const [built = 'out'] = (JSON.parse(description) as { main: string }).main.split('/');
    link(join(project, built), join(app, built));
    link(join(project, 'resources'), join(resources, 'resources'));
  }
  const put = (file: string) => {
    const executable = join(folder, file);
    // Not as a link: it looks for its other files beside what the link leads to.
    if (electron) copyFileSync(electron, executable);
    else writeFileSync(executable, EXECUTABLE, { mode: 0o755 });
    return executable;
  };
  if (packaged) put('ZanderloopCapture.exe');
  return put(name);
};

/** As a command: `node out/local/desktop/layout.js FOLDER` lays the packaged app out there. */
if (process.argv[1] && import.meta.url === pathToFileURL(process.argv[1]).href) {
  const folder = process.argv[2];
  if (!folder) {
    console.error('Which folder? node out/local/desktop/layout.js FOLDER');
    process.exit(2);
  }
  const project = join(dirname(fileURLToPath(import.meta.url)), '..', '..', '..');
  console.log(layOutApp({ project, folder: resolve(folder), packaged: true }));
}
