/*
 * Turns a game and a list of requested changes into a new game, without modifying the one passed
 * in. Additions claim unique ids, while updates and deletions first check that their ids exist and
 * then group the changes by id. Partial changes are merged into the old values, where null mostly
 * means "remove this field". A refused edit throws before anything is returned, so a batch applies
 * completely or not at all. References between parts aren't enforced by the edits;
 * `findBrokenReferences` reports them separately.
 */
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
  MAX_METERS,
  MAX_OBJECTS,
  MAX_RULES,
  type PlacedObject,
  type Rule,
} from './gameFile.ts';
import { getShapeDefaults, findModel } from './shapes.ts';

/**
 * Thrown if an edit isn't possible. The game stays unchanged. The message is for the streamer or the AI
 * assistant.
 */
export class EditError extends Error {}

/** Returns the first free id: "block-1", "block-2" and so on. */
function findFreeId(kind: string, takenIds: ReadonlySet<string>): string {
  // Counts from 1 each time, so gaps are filled: if "coin-1" and "coin-3" are taken, the result is
  // "coin-2".
  let number = 1;
  while (takenIds.has(`${kind}-${number}`)) number++;
  return `${kind}-${number}`;
}

/**
 * Returns the requested id, or a free one, and adds it to `takenIds`. Throws if the requested id is taken.
 */
function claimId(requestedId: string | undefined, kind: string, takenIds: Set<string>): string {
  if (requestedId !== undefined && takenIds.has(requestedId))
    throw new EditError(`The id "${requestedId}" is taken.`);
  const id = requestedId ?? findFreeId(kind, takenIds);
  // Without this, two new objects of the same shape in one call would both get the same free id.
  takenIds.add(id);
  return id;
}

const getIds = (list: readonly { id: string }[]) => new Set(list.map(({ id }) => id));

export function addObjects(
  game: GameFile,
  objects: readonly PlaygroundObject[],
): { game: GameFile; ids: string[] } {
  // Checked for the whole batch before any object is created. An object with a repeat behavior
  // counts once, however many copies it stands for.
  if (game.objects.length + objects.length > MAX_OBJECTS) {
    throw new EditError(
      `A game holds at most ${MAX_OBJECTS} objects. One with a repeat behavior does for many.`,
    );
  }
  const takenIds = getIds(game.objects);
  const added = objects.map(
    ({ id, name, rotation = 0, size, color, look, tags, behaviors, ...fields }): PlacedObject => {
      // `shape` and `model` are only read here. They stay in `fields`, so that the spread below
      // copies them along with the position.
      const { shape, model } = fields;
      if (shape === 'model' && !findModel(model)) {
        throw new EditError(`There is no model "${model ?? ''}". See playground_list_models.`);
      }
      // The defaults come in two forms, one with a `label` and one with a `name`. Either serves as
      // the object's name if none was given.
      const defaults = getShapeDefaults(shape, model);
      return {
        ...fields,
        id: claimId(id, shape, takenIds),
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

/** Returns `old` with these changes. A field that is null is removed. */
function mergeWithoutNulls<T extends object>(old: T, change: object): T {
  // Filters after merging, so a null in `change` first overwrites the old value and then drops the
  // key. The merge is only one level deep: { glow: 0.5 } keeps `shine`, but a new `repeat`
  // behavior replaces the old one entirely.
  const merged = Object.entries({ ...old, ...change }).filter(([, value]) => value !== null);
  return Object.fromEntries(merged) as T;
}

function changeObject(
  old: PlacedObject,
  { look, behaviors, ...change }: PlaygroundObjectUpdate,
): PlacedObject {
  // Fields outside `look` and `behaviors` replace the old value as a whole, tags included. A look
  // of undefined leaves the old one alone, while null resets it to {}.
  return {
    ...old,
    ...change,
    ...(look !== undefined && { look: look === null ? {} : mergeWithoutNulls(old.look, look) }),
    ...(behaviors && { behaviors: mergeWithoutNulls(old.behaviors, behaviors) }),
  };
}

/** Groups changes by the id of the object or rule that they change. Throws if there is none with this id. */
function checkIdsAndGroupChanges<Change extends { id: string }>(
  noun: string,
  items: readonly { id: string }[],
  changes: readonly Change[],
): Map<string, Change[]> {
  const ids = getIds(items);
  // All ids are checked before the first change is applied, so one unknown id rejects the whole
  // call.
  const unknownChange = changes.find(({ id }) => !ids.has(id));
  if (unknownChange) throw new EditError(`There is no ${noun} "${unknownChange.id}". See playground_get.`);
  const grouped = new Map<string, Change[]>();
  // Keeps the order of the changes. If a call changes the same object twice, the second change
  // builds on the result of the first.
  for (const change of changes) grouped.set(change.id, [...(grouped.get(change.id) ?? []), change]);
  return grouped;
}

export function updateObjects(game: GameFile, updates: readonly PlaygroundObjectUpdate[]): GameFile {
  const updatesById = checkIdsAndGroupChanges('object', game.objects, updates);
  // Objects without an update pass through `reduce` with an empty list, which returns the same
  // object and not a copy.
  return {
    ...game,
    objects: game.objects.map((object) => (updatesById.get(object.id) ?? []).reduce(changeObject, object)),
  };
}

export function deleteObjects(game: GameFile, idsToDelete: readonly string[]): GameFile {
  // Only the keys of the map matter here, so naming an id twice does no harm.
  const deletionsById = checkIdsAndGroupChanges(
    'object',
    game.objects,
    idsToDelete.map((id) => ({ id })),
  );
  return { ...game, objects: game.objects.filter(({ id }) => !deletionsById.has(id)) };
}

const VIEWER_TRIGGERS = new Set(['gift', 'likes', 'likesUser', 'follow', 'followGoal']);
/** Whether viewers can fire the rule. Only these rules become actions in Studio. */
export const isFiredByViewers = ({ when }: Pick<Rule, 'when'>): boolean => VIEWER_TRIGGERS.has(when.type);

function changeRule(
  old: Rule,
  { then: followingActions, pick: allOrRandomOne, if: condition, ...change }: RuleUpdate,
): Rule {
  // The outer merge also removes fields of `change` that are null, such as a name. An empty `then`
  // list is turned into null, so a rule without following actions has no `then` key at all.
  return mergeWithoutNulls(
    { ...old, ...change },
    {
      // oxlint-disable-next-line unicorn/no-thenable -- a list in the file of a game, never a method
      ...(followingActions !== undefined && { then: followingActions?.length ? followingActions : null }),
      ...(allOrRandomOne !== undefined && { pick: allOrRandomOne }),
      ...(condition !== undefined && { if: condition }),
    },
  );
}

export function changeRules(
  game: GameFile,
  {
    add: newRules = [],
    update: updates = [],
    remove: idsToDelete = [],
  }: { add?: readonly PlaygroundRule[]; update?: readonly RuleUpdate[]; remove?: readonly string[] },
): { game: GameFile; ids: string[] } {
  const deletionsById = checkIdsAndGroupChanges(
    'rule',
    game.rules,
    idsToDelete.map((id) => ({ id })),
  );
  // Checked against the rules from before the removal. A rule that is both updated and removed in
  // one call therefore passes the check and is then removed.
  const updatesById = checkIdsAndGroupChanges('rule', game.rules, updates);
  const remainingRules = game.rules
    .filter(({ id }) => !deletionsById.has(id))
    .map((rule) => (updatesById.get(rule.id) ?? []).reduce(changeRule, rule));
  // Taken after the removals, so a new rule can reuse the id of one that the same call deletes.
  const takenIds = getIds(remainingRules);
  const added = newRules.map(({ id, ...rule }): Rule => ({ ...rule, id: claimId(id, 'rule', takenIds) }));
  const rules = [...remainingRules, ...added];
  // The limit applies to the final list. With 40 rules, a call that removes one and adds one still
  // works.
  if (rules.length > MAX_RULES) throw new EditError(`A game holds at most ${MAX_RULES} rules.`);
  return { game: { ...game, rules }, ids: added.map(({ id }) => id) };
}

const METER_DEFAULTS: Omit<Meter, 'id'> = { name: '', max: 100, start: 0, color: '#5dfc93', bar: true };

function changeMeters(meters: readonly Meter[], changes: readonly MeterChange[]): Meter[] {
  // A map keeps its insertion order, so a changed meter stays in its place and a new one goes to
  // the end.
  const metersById = new Map(meters.map((meter) => [meter.id, meter]));
  for (const { remove, ...change } of changes) {
    // Removing an unknown meter does nothing. Any other unknown id creates a meter, with defaults
    // for what the change leaves out.
    if (remove) metersById.delete(change.id);
    else metersById.set(change.id, { ...METER_DEFAULTS, ...metersById.get(change.id), ...change });
  }
  if (metersById.size > MAX_METERS) throw new EditError(`A game holds at most ${MAX_METERS} meters.`);
  return [...metersById.values()];
}

export function changeSettings(
  game: GameFile,
  { title, blurb, player, world, score, hud, meters }: PlaygroundSettings,
): GameFile {
  // Sections that aren't given stay as they are. In `player` and `score`, null removes a field;
  // `world` and `hud` are merged plainly. Title and blurb are compared with undefined, so that an
  // empty text can be set too.
  return {
    ...game,
    ...(title !== undefined && { title }),
    ...(blurb !== undefined && { blurb }),
    ...(player && { player: mergeWithoutNulls(game.player, player) }),
    ...(world && { world: { ...game.world, ...world } }),
    ...(score && { score: mergeWithoutNulls(game.score, score) }),
    ...(hud && { hud: { ...game.hud, ...hud } }),
    ...(meters && { meters: changeMeters(game.meters, meters) }),
  };
}

/** Returns an English sentence for each reference to something that doesn't exist. */
export function findBrokenReferences({ objects, rules, score, meters }: GameFile): string[] {
  const ids = getIds(objects);
  const tags = new Set(objects.flatMap((object) => object.tags));
  const meterIds = getIds(meters);
  // A target with "#" means all objects with that tag, any other target is the id of one object.
  const isInGame = (target: string) => (target.startsWith('#') ? tags.has(target.slice(1)) : ids.has(target));
  const problems: string[] = [];
  // Empty and absent targets count as no reference. Meters have ids of their own, so their checks
  // pass a different `exists`.
  const checkReference = (subject: string, target: string | null | undefined, exists = isInGame) => {
    if (target && !exists(target))
      problems.push(`${subject} points at "${target}", which isn't in the game.`);
  };
  for (const rule of rules) {
    const subject = `The rule "${rule.name ?? rule.id}"`;
    checkReference(subject, rule.when.target);
    checkReference(subject, rule.when.meter, (id) => meterIds.has(id));
    for (const action of [rule.do, ...(rule.then ?? [])]) {
      checkReference(subject, action.target);
      checkReference(subject, action.object);
      checkReference(subject, action.meter, (id) => meterIds.has(id));
    }
  }
  for (const { name, behaviors } of objects) {
    checkReference(`The teleport "${name}"`, behaviors.teleport?.to);
    // The switch stores its tag without "#", which is added here so that the lookup searches the
    // tags and not the ids.
    checkReference(`The switch "${name}"`, behaviors.switch && `#${behaviors.switch.target}`);
  }
  checkReference('The score', score.path);
  return problems;
}
