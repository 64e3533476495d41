import { type Clock, systemClock } from '../clock.ts';
import type { GamesFolder } from '../games/install/gamesFolder.ts';
import { lendGamePackages, servedGamePackage } from '../games/process/gamePackage.ts';
import type { Sender } from '../hub/handlers.ts';
import type { Launcher } from '../launcher.ts';
import { openRealtimeSocket } from '../realtime/realtimeSocket.ts';
import { soundsFolder } from '../stores/soundEffects.ts';
import { OVERLAYS_FOLDER } from '../windows/shippedFiles.ts';
import { createBoardGifts } from './boardGifts.ts';
import { createCapture } from './capture/capture.ts';
import { createInGameOverlay } from './inGameOverlay.ts';
import { openInGameLink, openStudioLink } from './link/linkIdentity.ts';
import { createOverlayServer, type OverlayServerParts } from './link/overlayServer.ts';
import { createOverlayRelay } from './link/overlayRelay.ts';
import { createLinks } from './links.ts';
import { createOverlaySounds, type OverlaySoundsNeeds } from './overlaySounds.ts';
import { createPackageLender } from './overlayPackage.ts';
import { createOverlayTotals } from './overlayTotals.ts';
import { createScenes } from './scenes.ts';
import { createStudioWindow } from './studioWindow.ts';
import { studioTestGift } from './testGift.ts';

export interface StudioNeeds extends OverlaySoundsNeeds {
  gamesFolder: GamesFolder;
  publishLightningMode(): void;
  isCohostOffered(): Promise<boolean>;
}

/** A link's pages have no window: nobody can answer them, and no check for a certain window accepts them. */
const fromLink: Sender = { page: null, isGone: () => true, reply() {} };
const fromWebLink: Sender = { ...fromLink, isFromWeb: true };

async function readGameAsset(path: string, gameId?: string): Promise<Uint8Array | null> {
  try {
    return (await (await servedGamePackage(gameId))?.read(path)) ?? null;
  } catch {
    return null;
  }
}

/** Everything between the streamer's hands and what the audience sees over a game. */
export function createStudio(launcher: Launcher, needs: StudioNeeds, clock: Clock = systemClock) {
  const { stores, surfaces, game, session, services, locale, receive, userDataDir } = launcher;
  const boards = createBoardGifts(needs);
  const scenes = createScenes(launcher, { ...needs, boards }, clock);
  const totals = createOverlayTotals(launcher);
  const { evening } = launcher.streamRoom;
  evening.watch((name) => surfaces.toCapture('studio:evening', name));
  const capture = createCapture(launcher, scenes.getOverlays, totals.window, clock);

  /** The game whose scene was asked for last: its own pages show while no game runs. */
  lendGamePackages(createPackageLender(needs.gamesFolder, () => game.id ?? scenes.gameId(), clock));

  const openServer = (own: Pick<OverlayServerParts, 'identity' | 'isInGame' | 'totals'>) => {
    const server = createOverlayServer({
      ...own,
      overlaysDir: OVERLAYS_FOLDER,
      soundsDir: soundsFolder(userDataDir),
      readGameAsset,
      receive: (channel, args) => receive(fromLink, channel, args),
      evening,
      clock,
    });
    locale.watch(server.setLang);
    return server;
  };
  const linkServer = openServer({ identity: openStudioLink(stores), isInGame: false });
  const inGameServer = openServer({
    identity: openInGameLink(stores),
    isInGame: true,
    totals: totals.game,
  });
  const hostedRelay = createOverlayRelay({
    open: (url, token) => openRealtimeSocket(url, token, { role: 'publish', retryWithinMs: 5_000 }),
    serverUrl: services.realtimeUrl,
    webUrl: services.siteUrl,
    getToken: () => session.token,
    requestToken: session.requestRefresh,
    onEmit: (channel, args) => receive(fromWebLink, channel, args),
    onStatus: (status) => surfaces.toStudio('studio:link-relay-status', status),
    onDropped: (dropped) => surfaces.toStudio('studio:link-dropped', dropped),
    evening,
    clock,
  });
  locale.watch(hostedRelay.setLang);
  /** The link is the account's own. A page that loads again has none for a moment. */
  let owner: string | null = null;
  session.watch((account) => {
    if (!account?.userId || account.userId === owner) return;
    if (owner !== null) hostedRelay.stop();
    owner = account.userId;
  });

  return {
    copied: scenes.copied,
    handlers: {
      ...scenes.handlers,
      ...boards.handlers,
      ...createOverlaySounds(launcher, needs, clock),
      ...createLinks(launcher, linkServer, hostedRelay),
      ...createInGameOverlay(launcher, inGameServer, scenes),
      ...capture.handlers,
      ...createStudioWindow(
        launcher,
        { ownerOf: scenes.ownerOf, onGame: capture.turnTo, onClosed: capture.close },
        clock,
      ),
      'studio:test-gift'(_sender: Sender, raw: unknown) {
        const at = clock.now();
        const gift = studioTestGift(raw, at);
        if (gift) surfaces.toOverlays('tiktok:gift', { ...gift, at });
      },
    },
  };
}
