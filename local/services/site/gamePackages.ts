import { createHash } from 'node:crypto';
import { createReadStream, existsSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { GAMES_BY_ID } from '../../../src/shared/games/games.ts';

export interface GamePackage {
  /** What the launcher asks for: `<game>.enc`, `<game>-latest.yml` or `manifest.json`. */
  path?: string;
  bytes?: Uint8Array;
}

export interface GamePackages {
  read(fileName: string): Promise<GamePackage | undefined>;
}

interface Release {
  version: string;
  size: number;
  sha512: string;
  releaseDate: string;
}

/** Makes a package when the folder has none. */
export type BuildGamePackage = (gameId: string) => Uint8Array | Promise<Uint8Array>;

/** A file lying in the folder always wins: the folder is where a developer puts the game being worked on. */
export function createGamePackages(packagesDir: string | undefined, build?: BuildGamePackage): GamePackages {
  const releases = new Map<string, Promise<Release>>();

  const fileOf = (name: string) => {
    const path = packagesDir && join(packagesDir, name);
    return path && existsSync(path) ? path : undefined;
  };

  async function packageOf(gameId: string): Promise<GamePackage | undefined> {
    const path = fileOf(`${gameId}.enc`) ?? fileOf(`${gameId}.zip`);
    if (path) return { path };
    return build && { bytes: await build(gameId) };
  }

  async function releaseOf(gameId: string): Promise<Release | undefined> {
    const made = await packageOf(gameId);
    if (!made) return undefined;
    const stamp = made.path ? `${made.path}:${statSync(made.path).mtimeMs}` : gameId;
    let release = releases.get(stamp);
    if (!release) releases.set(stamp, (release = describe(made)));
    return release;
  }

  return {
    async read(fileName) {
      if (fileName === 'manifest.json') {
        const path = fileOf(fileName);
        return path ? { path } : { bytes: Buffer.from('{}') };
      }
      const [, gameId = '', kind] = /^([a-z0-9-]+?)(\.enc|-latest\.yml)$/.exec(fileName) ?? [];
      if (!GAMES_BY_ID.has(gameId)) return undefined;
      if (kind === '.enc') return packageOf(gameId);
      const path = fileOf(fileName);
      if (path) return { path };
      const release = await releaseOf(gameId);
      return release && { bytes: Buffer.from(descriptor(gameId, release)) };
    },
  };
}

async function describe({ path, bytes = new Uint8Array() }: GamePackage): Promise<Release> {
  const hash = createHash('sha512');
  if (path) for await (const chunk of createReadStream(path)) hash.update(chunk as Buffer);
  else hash.update(bytes);
  const sha512 = hash.digest('base64');
  return {
    // Other content is another version, so that a game that was built again is offered as an update.
    version: `1.0.${Buffer.from(sha512, 'base64').readUInt16BE(0)}`,
    size: path ? statSync(path).size : bytes.length,
    sha512,
    releaseDate: (path ? statSync(path).mtime : new Date()).toISOString(),
  };
}

const descriptor = (gameId: string, { version, size, sha512, releaseDate }: Release) => `version: ${version}
files:
  - url: ${gameId}.enc
    sha512: ${sha512}
    size: ${size}
path: ${gameId}.enc
sha512: ${sha512}
size: ${size}
releaseDate: '${releaseDate}'
`;
