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
  /** Like whatever opens another game, it saves first what would be lost; where that fails, the game stays open. */
  goHome(): Promise<void>;
  openNew(title?: string): Promise<void>;
  openTemplate(id: string, title?: string): Promise<boolean>;
  openSaved(id: string): Promise<void>;
  edit(label: string, game: GameFile): void;
  move(steps: number): number;
  select(ids: readonly string[]): void;
  save(): Promise<{ id: string; version: number; problems: string[] }>;
  test(): void;
  stopTest(): void;
}

/** From the beginning: what the streamer sets in Studio is kept under it. */
const newId = () => `my-${crypto.randomUUID().slice(0, 18)}`;

export function createWorkshop(cloud: Cloud, changed: () => void, tell: (news: RoundNews) => void): Workshop {
  let place: Place = 'home';
  let history = createHistory(emptyGame());
  let docId = newId();
  /** Null for somebody else's game, of which the account makes a copy. */
  let savedId: string | null = docId;
  let savedGame: GameFile | null = null;
  let selected: readonly string[] = [];
  let round: Round | null = null;

  const save = async () => {
    const { game } = history;
    const opened = docId;
    const { id, version } = await cloud.save(savedId, game);
    // Meanwhile another one may have been opened.
    if (docId === opened) {
      savedId = id;
      savedGame = game;
      changed();
    }
    return { id, version, problems: problemsOf(game) };
  };
  const keep = async () => {
    if (place !== 'home' && history.canUndo && savedGame !== history.game) await save();
  };

  const open = (game: GameFile, id = newId(), isMine = true) => {
    history = createHistory(game);
    docId = id;
    savedId = isMine ? id : null;
    savedGame = null;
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
    async goHome() {
      await keep();
      round = null;
      place = 'home';
      changed();
    },
    async openNew(title) {
      await keep();
      open(emptyGame(title));
    },
    async openTemplate(id, title) {
      const template = TEMPLATES.find((known) => known.id === id);
      if (!template) return false;
      await keep();
      const game = gameFromTemplate(template);
      open(title ? { ...game, title } : game);
      return true;
    },
    async openSaved(id) {
      await keep();
      const { game, isMine } = await cloud.open(id);
      open(game, id, isMine);
      if (isMine) savedGame = game;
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
    save,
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
