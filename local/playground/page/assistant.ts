import type {
  PlaygroundObject,
  PlaygroundObjectUpdate,
} from '../../../src/shared/playground/documentSchemas.ts';
import type { PlaygroundSettings } from '../../../src/shared/playground/settingsSchemas.ts';
import type { McpCall, McpResult } from '../../../src/shared/records/playground.ts';
import { ROOM_GIFTS } from '../../room/roomGifts.ts';
import {
  addObjects,
  changeSettings,
  deleteObjects,
  EditFault,
  setRules,
  updateObjects,
} from '../model/edits.ts';
import { GUIDE } from '../model/guide.ts';
import { LIBRARY } from '../model/shapes.ts';
import { TEMPLATES } from '../model/templates.ts';
import { type Cloud, CloudFault } from './cloud.ts';
import type { Workshop } from './workshop.ts';
import type { Angle, World } from './world3d.ts';

type Answer = Pick<McpResult, 'data' | 'image'>;

const NO_GAME = 'No game is open. Open one first (playground_open).';
const PLAYING = 'The game is being tested. Stop the test first (playground_stop_test).';

/** Answers the tools of an AI assistant. What it changes, the streamer sees at once, and can take back. */
export function createAssistant(workshop: Workshop, cloud: Cloud, world: World) {
  const summary = () => {
    const { title, objects, rules } = workshop.history.game;
    return {
      docId: workshop.docId,
      title,
      objects: objects.length,
      rules: rules.length,
      saved: workshop.isSaved,
    };
  };
  /** The open game, which can be changed now. */
  const game = () => {
    if (workshop.place === 'home') throw new EditFault(NO_GAME);
    if (workshop.place === 'play') throw new EditFault(PLAYING);
    return workshop.history.game;
  };
  const count = (number: number, what: string) => `${number} ${what}${number === 1 ? '' : 's'}`;

  const tools: Record<string, (args: never) => Answer | Promise<Answer>> = {
    playground_guide: () => ({ data: GUIDE }),
    async playground_open({ target, template = '', gameId = '', title }: Record<string, string>) {
      if (target === 'home') await workshop.goHome();
      else if (target === 'new') await workshop.openNew(title);
      else if (target === 'game') await workshop.openSaved(gameId);
      else if (!(await workshop.openTemplate(template, title))) {
        throw new EditFault(
          `There is no template "${template}". There are: ${TEMPLATES.map(({ id }) => id).join(', ')}.`,
        );
      }
      return { data: target === 'home' ? { home: true } : summary() };
    },
    playground_list: async () => ({
      data: {
        games: await cloud.list(),
        templates: TEMPLATES.map(({ id, title, blurb }) => ({ id, title, blurb })),
      },
    }),
    playground_get: () => ({
      data: {
        ...summary(),
        selected: workshop.selected,
        ...(workshop.place !== 'home' && { game: workshop.history.game }),
      },
    }),
    playground_add_objects({ objects }: { objects: PlaygroundObject[] }) {
      const added = addObjects(game(), objects);
      workshop.edit(`AI: add ${count(objects.length, 'object')}`, added.game);
      return { data: { ids: added.ids } };
    },
    playground_update_objects({ updates }: { updates: PlaygroundObjectUpdate[] }) {
      workshop.edit(`AI: change ${count(updates.length, 'object')}`, updateObjects(game(), updates));
      return { data: summary() };
    },
    playground_delete_objects({ ids }: { ids: string[] }) {
      workshop.edit(`AI: delete ${count(ids.length, 'object')}`, deleteObjects(game(), ids));
      return { data: summary() };
    },
    playground_set_rules(changes: Parameters<typeof setRules>[1]) {
      const set = setRules(game(), changes);
      workshop.edit('AI: change the rules', set.game);
      return { data: { ids: set.ids, rules: set.game.rules.length } };
    },
    playground_set_settings(settings: PlaygroundSettings) {
      workshop.edit('AI: change the settings', changeSettings(game(), settings));
      return { data: summary() };
    },
    playground_undo({ steps = 1 }: { steps?: number }) {
      game();
      return { data: { undone: workshop.move(-steps), ...summary() } };
    },
    playground_redo({ steps = 1 }: { steps?: number }) {
      game();
      return { data: { redone: workshop.move(steps), ...summary() } };
    },
    async playground_save() {
      game();
      return { data: await workshop.save() };
    },
    async playground_test() {
      game();
      if (!workshop.isSaved) await workshop.save();
      workshop.test();
      return { data: { playing: true } };
    },
    playground_stop_test() {
      workshop.stopTest();
      return { data: { playing: false } };
    },
    playground_screenshot({ angle = 'current', width = 960 }: { angle?: Angle; width?: number }) {
      if (workshop.place === 'home') throw new EditFault(NO_GAME);
      return { image: world.shoot(angle, width) };
    },
    playground_list_models({ category, game: source, query = '' }: Record<string, string>) {
      const words = query.toLowerCase().split(/\s+/);
      const found = LIBRARY.filter(
        ({ id, name, category: kind, tags }) =>
          (!category || kind === category) &&
          (!source || id.startsWith(`${source}.`)) &&
          words.every((word) => [name.toLowerCase(), ...tags].some((text) => text.includes(word))),
      );
      return {
        data: found.map(({ id, name, category: kind, size }) => ({ id, name, category: kind, size })),
      };
    },
    playground_list_gifts: () => ({ data: ROOM_GIFTS.map(({ id, name, coins }) => ({ id, name, coins })) }),
    playground_select({ ids }: { ids: string[] }) {
      const known = new Set(game().objects.map(({ id }) => id));
      const missing = ids.find((id) => !known.has(id));
      if (missing !== undefined) throw new EditFault(`There is no object "${missing}". See playground_get.`);
      workshop.select(ids);
      if (ids.length > 0) world.frame(ids);
      return { data: { selected: ids } };
    },
  };

  return async ({ id, tool, args, until }: McpCall): Promise<McpResult | null> => {
    // Whoever asked has given up, and may have asked again.
    if (Date.now() > until) return null;
    try {
      const answer = Object.hasOwn(tools, tool) ? tools[tool] : undefined;
      if (!answer) return { id, ok: false, error: `This Playground doesn't know ${tool}.` };
      return { id, ok: true, ...(await answer(args as never)) };
    } catch (error) {
      const isForReaders = error instanceof EditFault || error instanceof CloudFault;
      return { id, ok: false, error: isForReaders ? error.message : `Playground stumbled: ${String(error)}` };
    }
  };
}
