import { createHash } from 'node:crypto';
import { createReadStream, existsSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { GAMES_BY_ID } from '../../../src/shared/games/games.ts';

export interface GamePackage {
  /** The path of the file in the packages folder, if it was found there. */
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

/** Builds a package for a game that has none in the packages folder. */
export type BuildGamePackage = (gameId: string) => Uint8Array | Promise<Uint8Array>;

/**
 * Finds the files that the launcher downloads: `<game>.enc`, `<game>-latest.yml` and `manifest.json`. Files
 * in `packagesDir` replace the built ones, so that a developer can test a game there.
 */
export function createGamePackages(
  packagesDir: string | undefined,
  buildPackage?: BuildGamePackage,
): GamePackages {
  const releases = new Map<string, Promise<Release>>();

  const findFile = (name: string) => {
    const path = packagesDir && join(packagesDir, name);
    return path && existsSync(path) ? path : undefined;
  };

  async function findPackage(gameId: string): Promise<GamePackage | undefined> {
    const path = findFile(`${gameId}.enc`) ?? findFile(`${gameId}.zip`);
    if (path) return { path };
    return buildPackage && { bytes: await buildPackage(gameId) };
  }

  async function getRelease(gameId: string): Promise<Release | undefined> {
    const gamePackage = await findPackage(gameId);
    if (!gamePackage) return undefined;
    const cacheKey = gamePackage.path ? `${gamePackage.path}:${statSync(gamePackage.path).mtimeMs}` : gameId;
    let release = releases.get(cacheKey);
    if (!release) releases.set(cacheKey, (release = createRelease(gamePackage)));
    return release;
  }

  return {
    async read(fileName) {
      if (fileName === 'manifest.json') {
        const path = findFile(fileName);
        return path ? { path } : { bytes: Buffer.from('{}') };
      }
      const [, gameId = '', kind] = /^([a-z0-9-]+?)(\.enc|-latest\.yml)$/.exec(fileName) ?? [];
      if (!GAMES_BY_ID.has(gameId)) return undefined;
      if (kind === '.enc') return findPackage(gameId);
      const path = findFile(fileName);
      if (path) return { path };
      const release = await getRelease(gameId);
      return release && { bytes: Buffer.from(formatDescriptor(gameId, release)) };
    },
  };
}

async function createRelease({ path, bytes = new Uint8Array() }: GamePackage): Promise<Release> {
  const hash = createHash('sha512');
  if (path) for await (const chunk of createReadStream(path)) hash.update(chunk as Buffer);
  else hash.update(bytes);
  const sha512 = hash.digest('base64');
  return {
    // The version depends on the content. So a game that was built again is offered as an update.
    version: `1.0.${Buffer.from(sha512, 'base64').readUInt16BE(0)}`,
    size: path ? statSync(path).size : bytes.length,
    sha512,
    releaseDate: (path ? statSync(path).mtime : new Date()).toISOString(),
  };
}

const formatDescriptor = (
  gameId: string,
  { version, size, sha512, releaseDate }: Release,
) => `version: ${version}
files:
  - url: ${gameId}.enc
    sha512: ${sha512}
    size: ${size}
path: ${gameId}.enc
sha512: ${sha512}
size: ${size}
releaseDate: '${releaseDate}'
`;
