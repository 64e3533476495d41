import { emptyGame, type GameFile } from '../model/gameFile.ts';
import { createHistory, type History } from '../model/history.ts';
import { problemsOf } from '../model/edits.ts';
import { gameFromTemplate, TEMPLATES } from '../model/templates.ts';
import { createRound, type Round, type RoundNews } from '../play/round.ts';
import type { Cloud } from './cloud.ts';

export type Place = 'home' | 'editor' | 'play';

/** What the page holds: one open game with its history, and the run of it that is played. */
export interface Workshop {
  readonly place: Place;
  readonly history: History;
  /** Names the game's actions to the launcher, also before it is saved. */
  readonly docId: string;
  readonly isSaved: boolean;
  readonly selected: readonly string[];
  readonly round: Round | null;
  goHome(): void;
  openNew(title?: string): void;
  openTemplate(id: string, title?: string): boolean;
  openSaved(id: string): Promise<void>;
  edit(label: string, game: GameFile): void;
  move(steps: number): number;
  select(ids: readonly string[]): void;
  save(): Promise<{ id: string; version: number; problems: string[] }>;
  test(): void;
  stopTest(): void;
}

const draftId = () => `draft-${Math.random().toString(36).slice(2, 12)}`;

export function createWorkshop(cloud: Cloud, changed: () => void, tell: (news: RoundNews) => void): Workshop {
  let place: Place = 'home';
  let history = createHistory(emptyGame());
  let docId = draftId();
  /** Of the account's copy; null before the first. */
  let savedId: string | null = null;
  let savedGame: GameFile | null = null;
  let selected: readonly string[] = [];
  let round: Round | null = null;

  const open = (game: GameFile, id: string | null = null, isSaved = false) => {
    history = createHistory(game);
    docId = id ?? draftId();
    savedId = id;
    savedGame = isSaved ? game : null;
    selected = [];
    round = null;
    place = 'editor';
    changed();
  };

  return {
    get place() {
      return place;
    },
    get history() {
      return history;
    },
    get docId() {
      return docId;
    },
    get isSaved() {
      return savedGame === history.game;
    },
    get selected() {
      return selected;
    },
    get round() {
      return round;
    },
    goHome() {
      round = null;
      place = 'home';
      changed();
    },
    openNew: (title) => open(emptyGame(title)),
    openTemplate(id, title) {
      const template = TEMPLATES.find((known) => known.id === id);
      if (!template) return false;
      const game = gameFromTemplate(template);
      open(title ? { ...game, title } : game);
      return true;
    },
    async openSaved(id) {
      const { game, isMine } = await cloud.open(id);
      open(game, id, isMine);
      if (!isMine) savedId = null;
    },
    edit(label, game) {
      if (game === history.game) return;
      history.edit(label, game);
      const ids = new Set(game.objects.map((object) => object.id));
      selected = selected.filter((id) => ids.has(id));
      changed();
    },
    move(steps) {
      const moved = steps < 0 ? history.undo(-steps) : history.redo(steps);
      changed();
      return moved;
    },
    select(ids) {
      selected = ids;
      changed();
    },
    async save() {
      const { game } = history;
      const { id, version } = await cloud.save(savedId, game);
      savedId = id;
      savedGame = game;
      changed();
      return { id, version, problems: problemsOf(game) };
    },
    test() {
      round = createRound(history.game, tell);
      place = 'play';
      changed();
    },
    stopTest() {
      round = null;
      if (place === 'play') place = 'editor';
      changed();
    },
  };
}
