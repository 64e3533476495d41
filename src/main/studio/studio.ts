import { type Clock, systemClock } from '../clock.ts';
import type { GamesFolder } from '../games/install/gamesFolder.ts';
import { lendGamePackages, servedGamePackage } from '../games/process/gamePackage.ts';
import type { Sender } from '../hub/handlers.ts';
import type { Launcher } from '../launcher.ts';
import { soundsFolder } from '../stores/soundEffects.ts';
import { OVERLAYS_FOLDER } from '../windows/shippedFiles.ts';
import { createInGameOverlay } from './inGameOverlay.ts';
import { openInGameLink, openStudioLink } from './link/linkIdentity.ts';
import { createLinkServer, type LinkServerParts } from './link/linkServer.ts';
import { createLinks, type HostedLink } from './links.ts';
import { createOverlaySounds, type OverlaySoundsNeeds } from './overlaySounds.ts';
import { createPackageLender } from './overlayPackage.ts';
import { createScenes } from './scenes.ts';
import { createStudioWindow } from './studioWindow.ts';
import { studioTestGift } from './testGift.ts';

export interface StudioNeeds extends OverlaySoundsNeeds {
  gamesFolder: GamesFolder;
  publishLightningMode(): void;
  hostedLink: HostedLink | null;
}

/** A link's pages have no window: nobody can answer them, and no check for a certain window accepts them. */
const fromLink: Sender = { page: null, isGone: () => true, reply() {} };

async function readGameAsset(path: string): Promise<Uint8Array | null> {
  try {
    return (await (await servedGamePackage())?.read(path)) ?? null;
  } catch {
    return null;
  }
}

/** Everything between the streamer's hands and what the audience sees over a game. */
export function createStudio(launcher: Launcher, needs: StudioNeeds, clock: Clock = systemClock) {
  const { stores, surfaces, game, locale, receive, userDataDir } = launcher;
  const scenes = createScenes(launcher, needs, clock);

  /** The game whose scene was asked for last: its own pages show while no game runs. */
  lendGamePackages(createPackageLender(needs.gamesFolder, () => game.id ?? scenes.gameId(), clock));

  const openServer = (own: Pick<LinkServerParts, 'identity' | 'hasPathToken'>) => {
    const server = createLinkServer({
      ...own,
      overlaysDir: OVERLAYS_FOLDER,
      soundsDir: soundsFolder(userDataDir),
      readGameAsset,
      receive: (channel, args) => receive(fromLink, channel, args),
      clock,
    });
    locale.watch(server.setLang);
    return server;
  };
  const linkServer = openServer({ identity: openStudioLink(stores), hasPathToken: false });
  const inGameServer = openServer({ identity: openInGameLink(stores), hasPathToken: true });

  return {
    copied: scenes.copied,
    handlers: {
      ...scenes.handlers,
      ...createOverlaySounds(launcher, needs),
      ...createLinks(launcher, linkServer, needs.hostedLink),
      ...createInGameOverlay(launcher, inGameServer, scenes),
      ...createStudioWindow(launcher, {
        onGame: (gameId) => surfaces.toCapture('studio:set-game', gameId),
        onClosed() {
          if (surfaces.capture?.isAlive()) surfaces.capture.destroy();
          surfaces.capture = null;
        },
      }),
      'studio:test-gift'(_sender: Sender, raw: unknown) {
        const gift = studioTestGift(raw, clock.now());
        if (gift) surfaces.toOverlays('tiktok:gift', gift);
      },
    },
  };
}
