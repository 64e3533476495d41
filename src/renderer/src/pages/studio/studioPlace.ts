import type { CaptureMode } from '../../../../shared/records/studio.ts';
import { readWindowRoute } from '../../app/windowRoute.ts';
import { createStore, useStore } from '../../data/createStore.ts';
import { type GameShelf, getGameShelf, useGameShelf } from '../../data/games/gameShelf.ts';
import { readStored, writeStored } from '../../data/storedText.ts';

/** The pages of the Studio window, in the order of its rail. */
export const STUDIO_PAGE_IDS = ['overlay', 'actions', 'sounds', 'live', 'puddle'] as const;
export type StudioPageId = (typeof STUDIO_PAGE_IDS)[number];

/** The scene that belongs to no game. */
export const CUSTOM_SCENE = 'custom';

export interface StudioPlace {
  page: StudioPageId;
  /** Whose scene is being arranged. */
  sceneGame: string;
  /** Whose the streamer has chosen, for each way: Studio itself turns to others, where those are on stream. */
  chosen: Readonly<Record<CaptureMode, string>>;
  /** The ready-made gift layouts lie open. */
  showsPresets: boolean;
}

const inEachWay = (gameId: string): StudioPlace['chosen'] => ({ window: gameId, link: gameId, game: gameId });

const START: StudioPlace = {
  page: 'overlay',
  sceneGame: CUSTOM_SCENE,
  chosen: inEachWay(CUSTOM_SCENE),
  showsPresets: false,
};

const MODE_KEY = 'zl-capture-mode';
/** The way to the stream that was chosen last. */
export function readCaptureMode(): CaptureMode {
  const mode = readStored(MODE_KEY);
  return mode === 'link' || mode === 'game' ? mode : 'window';
}
export const keepCaptureMode = (mode: CaptureMode) => writeStored(MODE_KEY, mode);

/** An address that names no place leaves Studio where it is: what is on stream may follow. */
function readPlace(current: StudioPlace): StudioPlace {
  const { gameId, query } = readWindowRoute(location.hash);
  const showsPresets = query.get('open') === 'gifts';
  const page = STUDIO_PAGE_IDS.find((id) => id === query.get('page'));
  // The main process names a way only where another scene than the game's own belongs to it.
  const { window = gameId, link = gameId } = Object.fromEntries(query);
  const chosen = gameId ? { window, link, game: gameId } : current.chosen;
  return {
    page: page ?? (gameId || showsPresets ? 'overlay' : current.page),
    sceneGame: query.get('scene') ?? (gameId ? chosen[readCaptureMode()] : current.sceneGame),
    chosen,
    showsPresets,
  };
}

/** Launched again, an open Studio only gets another address. */
const place = createStore<StudioPlace>(readPlace(START), () => {
  const turn = () => change(readPlace(place.get()));
  window.addEventListener('hashchange', turn);
  return () => window.removeEventListener('hashchange', turn);
});

/** A page that has to load again begins where it was. */
function change(part: Partial<StudioPlace>) {
  place.change(part);
  const { page, sceneGame: scene, chosen } = place.get();
  const { game: gameId, window, link } = chosen;
  history.replaceState(null, '', `#/studio?${new URLSearchParams({ gameId, window, link, scene, page })}`);
}

export function useStudioPlace(): StudioPlace;
export function useStudioPlace<Part>(select: (place: StudioPlace) => Part): Part;
export function useStudioPlace<Part>(select?: (place: StudioPlace) => Part) {
  return useStore(place, (now) => (select ? select(now) : now));
}
export const getStudioPlace = place.get;
export const onStudioPlace = place.subscribe;

export const goToStudioPage = (page: StudioPageId) => change({ page });
export const chooseSceneGame = (sceneGame: string) => change({ sceneGame, chosen: inEachWay(sceneGame) });
export const turnToSceneGame = (sceneGame: string) => change({ sceneGame });
export const showPresets = (showsPresets: boolean) => change({ showsPresets });

const runningGameOf = ({ running }: GameShelf) => (running.game ? running.gameId : null);

/** Null while none runs. */
export const useRunningGame = (): string | null => useGameShelf(runningGameOf);

/** The game whose actions widgets offer of themselves; "" for none. */
export function useScopeGame(): string {
  const sceneGame = useStudioPlace((now) => now.sceneGame);
  return scopeOf(sceneGame, useRunningGame());
}
export const getScopeGame = (): string => scopeOf(place.get().sceneGame, runningGameOf(getGameShelf()));

const scopeOf = (sceneGame: string, running: string | null) =>
  sceneGame === CUSTOM_SCENE ? (running ?? '') : sceneGame;
