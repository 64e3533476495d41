import type {
  CaptureMode,
  LayoutKey,
  OverlayLayoutItem,
  StudioOverlaysReply,
} from '../../shared/records/studio.ts';
import { layoutKey } from '../../shared/scenes/layoutKey.ts';
import { type Clock, systemClock } from '../clock.ts';
import type { GamesFolder } from '../games/install/gamesFolder.ts';
import type { Handlers } from '../hub/handlers.ts';
import type { Launcher } from '../launcher.ts';
import type { Copied } from '../stores/accountCopy.ts';
import type { LiveScene } from '../windows/surfaces.ts';
import { getAssetLibrary } from './assetLibrary.ts';
import type { BoardGifts } from './boardGifts.ts';
import { gameOverlays, packagedOverlayUrl } from './gameOverlays.ts';
import { toRunnableOverlayUrl } from './overlayAddresses.ts';
import { createOverlayLayouts } from './overlayLayouts.ts';
import { readSceneKey, readSceneUpdate } from './readScene.ts';

/** Pages that these games no longer offer. */
const DROPPED_PAGES = new Set([
  'inventory.html',
  'inventory_negative.html',
  'inventory_blocks.html',
  'inventory_tnt.html',
  'bridge_score.html',
]);
const DROPPING_GAMES = new Set(['pixie-climb', 'cube-meld', 'span-scramble']);

const pageOf = (address = '') =>
  address
    .replace(/[?#].*$/s, '')
    .split(/[\\/]/)
    .at(-1) ?? '';

/** A page that has just loaded its lightning meter has missed the mode. */
const METER_LOADS_MS = 1500;

export interface ScenesNeeds {
  gamesFolder: GamesFolder;
  publishLightningMode(): void;
  isCohostOffered(): Promise<boolean>;
  boards: Pick<BoardGifts, 'refresh' | 'watch'>;
}

export interface Scenes {
  /** The scene as the streamer has left it, with addresses that lead somewhere; null when there is none. */
  savedLayout(key: LayoutKey): OverlayLayoutItem[] | null;
  /**
   * Whose scene belongs to a game: its own, or `custom` while it has none. Where that is empty, too, what the game
   * brings along shows, except inside the game itself.
   */
  ownerOf(key: LayoutKey): string;
  /** Hears whenever boards may show other gifts than before. */
  onBoards(listener: () => void): void;
  /** Whose scene a page has asked for last. */
  gameId(): string | null;
  /** For a page that shows a scene: what the game offers, and what the streamer has made of it. */
  getOverlays(key: unknown): StudioOverlaysReply;
  handlers: Pick<
    Handlers,
    | 'studio:save-overlay-layout'
    | 'studio:reset-overlay-layout'
    | 'studio:get-asset-library'
    | 'studio:update-overlay-layout'
  >;
  copied: Pick<Copied, 'overlay-layouts'>;
}

/** What stands where on the stream: saved for each game and surface, and live while the streamer arranges it. */
export function createScenes(
  { stores, surfaces, locale }: Pick<Launcher, 'stores' | 'surfaces' | 'locale'>,
  { gamesFolder, publishLightningMode, isCohostOffered, boards }: ScenesNeeds,
  clock: Pick<Clock, 'after'> = systemClock,
): Scenes {
  const layouts = createOverlayLayouts(stores);

  const layoutOf = (key: LayoutKey) => {
    const isDropped = ({ url }: OverlayLayoutItem) =>
      DROPPING_GAMES.has(key.gameId) && DROPPED_PAGES.has(pageOf(url));
    return (
      layouts
        .of(key)
        ?.filter((item) => !isDropped(item))
        .map(({ url: stored = '', ...item }) => {
          const url = packagedOverlayUrl(item.overlay) ?? toRunnableOverlayUrl(stored);
          return url ? { ...item, url: boards.refresh(url) } : item;
        }) ?? null
    );
  };

  /** What Studio has handed over last for each place, and what viewers got of it. */
  const live = new Map<CaptureMode, { scene: LiveScene; shown: LiveScene }>();
  const show = (mode: CaptureMode, scene: LiveScene) => {
    const elements = scene.elements?.map((element) => ({ ...element, url: boards.refresh(element.url) }));
    const shown = { ...scene, ...(elements && { elements }) };
    const before = live.get(mode)?.shown;
    live.set(mode, { scene, shown });
    return { shown, isNews: JSON.stringify(shown) !== JSON.stringify(before) };
  };

  const ownerOf = ({ gameId, mode }: LayoutKey) => {
    if (layouts.of({ gameId, mode })) return gameId;
    if (mode === 'game') return 'custom';
    // A choice from Studio's own list stays, also while nothing of it is saved.
    const isChosen = live.get(mode)?.scene.gameId === gameId;
    return isChosen || !layouts.of({ gameId: 'custom', mode })?.length ? gameId : 'custom';
  };
  const savedLayout = (key: LayoutKey) =>
    layoutOf(key.mode === 'game' ? { ...key, gameId: ownerOf(key) } : key);

  boards.watch(() => {
    for (const [mode, { scene }] of live) {
      const { shown, isNews } = show(mode, scene);
      if (!isNews) continue;
      surfaces.setScene(mode, shown);
      const { gameId } = scene;
      // An open Studio shows the same.
      if (gameId) surfaces.toStudio('studio:copy-applied', 'overlay-layouts', [layoutKey({ gameId, mode })]);
    }
  });

  let lastGame: string | null = null;
  return {
    savedLayout,
    ownerOf,
    onBoards: boards.watch,
    gameId: () => lastGame,
    copied: layouts.copied,
    getOverlays(raw) {
      const key = readSceneKey(raw);
      lastGame = key?.gameId ?? null;
      if (key?.gameId === 'pixie-climb') clock.after(METER_LOADS_MS, publishLightningMode);
      return {
        overlays: key ? gameOverlays(key.gameId) : [],
        saved: key && savedLayout(key),
        locale: locale.value,
      };
    },
    handlers: {
      ...layouts.handlers,
      'studio:get-asset-library': async () => getAssetLibrary(gamesFolder, await isCohostOffered()),
      'studio:update-overlay-layout'(_sender, raw) {
        const { mode, scene } = readSceneUpdate(raw);
        surfaces.setScene(mode, show(mode, scene).shown);
      },
    },
  };
}
