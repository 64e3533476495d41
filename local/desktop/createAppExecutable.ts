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

export interface AppExecutableOptions {
  /** The project's folder. It contains a package.json, whose `main` names the built app. */
  projectFolder: string;
  /** The built replacement for Electron. By default that of the project. */
  electronReplacementFolder?: string;
  /** Electron's own executable. If it is given, the app runs in Electron itself. */
  electronExecutable?: string | null;
  /** The folder to create the app in. Apps that run at the same time need separate folders. */
  outputFolder: string;
  /**
   * Whether the folder looks like an installed app. Otherwise the executable runs the project's folder that
   * is given as its first argument, as Electron's own executable does.
   */
  isPackaged?: boolean;
  /** The file name of the executable. */
  executableName?: string;
}

/**
 * The script that starts the app. It finds the app's files relative to its own folder, so it can be copied
 * under another name in the same folder. With `ELECTRON_RUN_AS_NODE=1` it behaves like Node, as Electron
 * does.
 */
const EXECUTABLE_SCRIPT = `#!/bin/sh
here=$(cd "$(dirname "$0")" && pwd)
[ "$ELECTRON_RUN_AS_NODE" = 1 ] && exec node "$@"
exec node "$here/resources/host/run.js" "$here/$(basename "$0")" "$@"
`;

const createLink = (targetPath: string, linkPath: string) => {
  rmSync(linkPath, { recursive: true, force: true });
  if (existsSync(targetPath)) symlinkSync(resolve(targetPath), linkPath, 'junction');
};

/**
 * Creates an executable that starts the built app, for tests and benchmarks, and returns its path. Its folder
 * is like that of an installed app: beside the executable is a folder `resources`, with links to the built
 * files.
 */
export const createAppExecutable = (options: AppExecutableOptions): string => {
  const {
    projectFolder,
    electronExecutable,
    outputFolder,
    isPackaged = false,
    executableName = 'Zanderloop',
  } = options;
  // Don't copy Electron's executable: under another file name, it reports that the app is packaged.
  if (electronExecutable && !isPackaged) return electronExecutable;
  const resources = join(outputFolder, 'resources');
  mkdirSync(resources, { recursive: true });
  if (electronExecutable) {
    const electronFolder = dirname(electronExecutable);
    const otherFiles = readdirSync(electronFolder).filter(
      (file) => ![basename(electronExecutable), 'resources'].includes(file),
    );
    for (const file of otherFiles) createLink(join(electronFolder, file), join(outputFolder, file));
  } else
    createLink(
      options.electronReplacementFolder ?? join(projectFolder, 'out', 'local', 'desktop'),
      join(resources, 'host'),
    );
  if (isPackaged) {
    const packagedApp = join(resources, 'app');
    mkdirSync(packagedApp, { recursive: true });
    const packageFile = readFileSync(join(projectFolder, 'package.json'), 'utf8');
    writeFileSync(join(packagedApp, 'package.json'), packageFile);
    const [buildFolder = 'out'] = (JSON.parse(packageFile) as { main: string }).main.split('/');
    createLink(join(projectFolder, buildFolder), join(packagedApp, buildFolder));
    createLink(join(projectFolder, 'resources'), join(resources, 'resources'));
  }
  const writeExecutable = (fileName: string) => {
    const executable = join(outputFolder, fileName);
    // Copy the executable. If it were a link, it would look for its other files beside the original.
    if (electronExecutable) copyFileSync(electronExecutable, executable);
    else writeFileSync(executable, EXECUTABLE_SCRIPT, { mode: 0o755 });
    return executable;
  };
  if (isPackaged) writeExecutable('ZanderloopCapture.exe');
  return writeExecutable(executableName);
};

/**
 * Creates a packaged app when this file is run as a command: `node out/local/desktop/createAppExecutable.js
 * FOLDER`.
 */
if (process.argv[1] && import.meta.url === pathToFileURL(process.argv[1]).href) {
  const folder = process.argv[2];
  if (!folder) {
    console.error('Name the folder to create: node out/local/desktop/createAppExecutable.js FOLDER');
    process.exit(2);
  }
  const projectFolder = join(dirname(fileURLToPath(import.meta.url)), '..', '..', '..');
  console.log(createAppExecutable({ projectFolder, outputFolder: resolve(folder), isPackaged: true }));
}
