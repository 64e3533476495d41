import type {
  PlaygroundObject,
  PlaygroundObjectUpdate,
} from '../../../src/shared/playground/documentSchemas.ts';
import type { PlaygroundRule, RuleUpdate } from '../../../src/shared/playground/ruleSchemas.ts';
import type { MeterChange, PlaygroundSettings } from '../../../src/shared/playground/settingsSchemas.ts';
import {
  type GameFile,
  type Look,
  type Meter,
  MOST_METERS,
  MOST_OBJECTS,
  MOST_RULES,
  type Placed,
  type Rule,
} from './gameFile.ts';
import { defaultsOf, modelById } from './shapes.ts';

/** An edit that can't be made, in a sentence for whoever asked for it. The game stays as it is. */
export class EditFault extends Error {}

/** The next free id of a kind: block-1, block-2. */
function freeId(kind: string, taken: ReadonlySet<string>): string {
  let number = 1;
  while (taken.has(`${kind}-${number}`)) number++;
  return `${kind}-${number}`;
}

function claimId(wanted: string | undefined, kind: string, taken: Set<string>): string {
  if (wanted !== undefined && taken.has(wanted)) throw new EditFault(`The id "${wanted}" is taken.`);
  const id = wanted ?? freeId(kind, taken);
  taken.add(id);
  return id;
}

const idsOf = (list: readonly { id: string }[]) => new Set(list.map(({ id }) => id));

export function addObjects(
  game: GameFile,
  objects: readonly PlaygroundObject[],
): { game: GameFile; ids: string[] } {
  if (game.objects.length + objects.length > MOST_OBJECTS) {
    throw new EditFault(
      `A game holds at most ${MOST_OBJECTS} objects. One with a repeat behavior does for many.`,
    );
  }
  const taken = idsOf(game.objects);
  const added = objects.map(
    ({ id, name, rotation = 0, size, color, look, tags, behaviors, ...given }): Placed => {
      const { shape, model } = given;
      if (shape === 'model' && !modelById(model)) {
        throw new EditFault(`There is no model "${model ?? ''}". See playground_list_models.`);
      }
      const defaults = defaultsOf(shape, model);
      return {
        ...given,
        id: claimId(id, shape, taken),
        name: name ?? ('label' in defaults ? defaults.label : defaults.name),
        rotation,
        size: size ?? defaults.size,
        color: color ?? defaults.color,
        look: (look ?? {}) as Look,
        tags: tags ?? [],
        behaviors: behaviors ?? {},
      };
    },
  );
  return { game: { ...game, objects: [...game.objects, ...added] }, ids: added.map(({ id }) => id) };
}

/** A given field takes the place of the old one, null takes it away. */
function merge<T extends object>(old: T, change: object): T {
  const merged = Object.entries({ ...old, ...change }).filter(([, value]) => value !== null);
  return Object.fromEntries(merged) as T;
}

function changeObject(old: Placed, { look, behaviors, ...change }: PlaygroundObjectUpdate): Placed {
  return {
    ...old,
    ...change,
    ...(look !== undefined && { look: look === null ? {} : merge(old.look, look) }),
    ...(behaviors && { behaviors: merge(old.behaviors, behaviors) }),
  };
}

/** Each of the changes with what it is to change; refused as a whole when one of them names nothing. */
function byId<Change extends { id: string }>(
  what: string,
  known: readonly { id: string }[],
  changes: readonly Change[],
): Map<string, Change[]> {
  const ids = idsOf(known);
  const missing = changes.find(({ id }) => !ids.has(id));
  if (missing) throw new EditFault(`There is no ${what} "${missing.id}". See playground_get.`);
  const grouped = new Map<string, Change[]>();
  for (const change of changes) grouped.set(change.id, [...(grouped.get(change.id) ?? []), change]);
  return grouped;
}

export function updateObjects(game: GameFile, updates: readonly PlaygroundObjectUpdate[]): GameFile {
  const changes = byId('object', game.objects, updates);
  return {
    ...game,
    objects: game.objects.map((object) => (changes.get(object.id) ?? []).reduce(changeObject, object)),
  };
}

export function deleteObjects(game: GameFile, ids: readonly string[]): GameFile {
  const gone = byId(
    'object',
    game.objects,
    ids.map((id) => ({ id })),
  );
  return { ...game, objects: game.objects.filter(({ id }) => !gone.has(id)) };
}

const VIEWERS = new Set(['gift', 'likes', 'likesUser', 'follow', 'followGoal']);
/** Only these become actions that the streamer can rebind. */
export const isViewersRule = ({ when }: Pick<Rule, 'when'>): boolean => VIEWERS.has(when.type);

function changeRule(old: Rule, { then, pick, if: condition, ...change }: RuleUpdate): Rule {
  return merge(
    { ...old, ...change },
    {
      // oxlint-disable-next-line unicorn/no-thenable -- a list in the file of a game, never a method
      ...(then !== undefined && { then: then?.length ? then : null }),
      ...(pick !== undefined && { pick }),
      ...(condition !== undefined && { if: condition }),
    },
  );
}

export function setRules(
  game: GameFile,
  {
    add = [],
    update = [],
    remove = [],
  }: { add?: readonly PlaygroundRule[]; update?: readonly RuleUpdate[]; remove?: readonly string[] },
): { game: GameFile; ids: string[] } {
  const gone = byId(
    'rule',
    game.rules,
    remove.map((id) => ({ id })),
  );
  const changes = byId('rule', game.rules, update);
  const kept = game.rules
    .filter(({ id }) => !gone.has(id))
    .map((rule) => (changes.get(rule.id) ?? []).reduce(changeRule, rule));
  const taken = idsOf(kept);
  const added = add.map(({ id, ...rule }): Rule => ({ ...rule, id: claimId(id, 'rule', taken) }));
  const rules = [...kept, ...added];
  if (rules.length > MOST_RULES) throw new EditFault(`A game holds at most ${MOST_RULES} rules.`);
  return { game: { ...game, rules }, ids: added.map(({ id }) => id) };
}

const NEW_METER: Omit<Meter, 'id'> = { name: '', max: 100, start: 0, color: '#5dfc93', bar: true };

function changeMeters(meters: readonly Meter[], changes: readonly MeterChange[]): Meter[] {
  const next = new Map(meters.map((meter) => [meter.id, meter]));
  for (const { remove, ...change } of changes) {
    if (remove) next.delete(change.id);
    else next.set(change.id, { ...NEW_METER, ...next.get(change.id), ...change });
  }
  if (next.size > MOST_METERS) throw new EditFault(`A game holds at most ${MOST_METERS} meters.`);
  return [...next.values()];
}

export function changeSettings(
  game: GameFile,
  { title, blurb, player, world, score, hud, meters }: PlaygroundSettings,
): GameFile {
  return {
    ...game,
    ...(title !== undefined && { title }),
    ...(blurb !== undefined && { blurb }),
    ...(player && { player: merge(game.player, player) }),
    ...(world && { world: { ...game.world, ...world } }),
    ...(score && { score: merge(game.score, score) }),
    ...(hud && { hud: { ...game.hud, ...hud } }),
    ...(meters && { meters: changeMeters(game.meters, meters) }),
  };
}

/** What in the game points at something that isn't there. */
export function problemsOf({ objects, rules, score, meters }: GameFile): string[] {
  const ids = idsOf(objects);
  const tags = new Set(objects.flatMap((object) => object.tags));
  const meterIds = idsOf(meters);
  const isThere = (target: string) => (target.startsWith('#') ? tags.has(target.slice(1)) : ids.has(target));
  const found: string[] = [];
  const check = (whose: string, target: string | null | undefined, exists = isThere) => {
    if (target && !exists(target)) found.push(`${whose} points at "${target}", which isn't in the game.`);
  };
  for (const rule of rules) {
    const whose = `The rule "${rule.name ?? rule.id}"`;
    check(whose, rule.when.target);
    check(whose, rule.when.meter, (id) => meterIds.has(id));
    for (const action of [rule.do, ...(rule.then ?? [])]) {
      check(whose, action.target);
      check(whose, action.object);
      check(whose, action.meter, (id) => meterIds.has(id));
    }
  }
  for (const { name, behaviors } of objects) {
    check(`The teleport "${name}"`, behaviors.teleport?.to);
    check(`The switch "${name}"`, behaviors.switch && `#${behaviors.switch.target}`);
  }
  check('The score', score.path);
  return found;
}
