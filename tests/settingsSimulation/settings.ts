import { getAccountSettings } from '../../src/main/stores/accountSettings.ts';
import { type UnknownRecord, asRecord } from '../../src/shared/fields.ts';
import type { CustomAction } from '../../src/shared/records/actions.ts';
import type { SettingKey } from '../../src/shared/records/launcher.ts';
import type { SoundRule, StoredSounds } from '../../src/shared/records/sounds.ts';
import type { LauncherSettings } from './simulatedComputer.ts';

/**
 * Each change sets a unique number, so that it can be found wherever it is saved. Undefined: the setting is
 * missing.
 */
export type Value = number | undefined;

/**
 * A setting that the simulated streamer can change. `Document` is what the launcher's page loads, shows and
 * saves.
 */
export interface Setting<Document = unknown> {
  key: SettingKey;
  /** The name of the page's document. Settings with the same name are in the same document. */
  page: string;
  load(launcher: LauncherSettings): Document;
  read(document: Document): unknown;
  change(document: Document, value: Value): Document;
  /** Saves the document. Only what differs from `previous` is changed. */
  save(launcher: LauncherSettings, document: Document, previous: Document): void;
  cantBeRemoved?: boolean;
}

const CALLER = { page: null, isGone: () => true, reply() {} };

/** Hides the document's type, so that settings of all types fit in one list. */
const createSetting = <Document>(definition: Setting<Document>) => definition as unknown as Setting;

const setField = (fields: UnknownRecord, id: string, value: unknown): UnknownRecord => {
  const { [id]: _previous, ...otherFields } = fields;
  return value === undefined ? otherFields : { ...otherFields, [id]: value };
};

const setItem = <Item extends { id: string }>(items: readonly Item[], id: string, item: Item | undefined) => {
  const otherItems = items.filter((other) => other.id !== id);
  if (!item) return otherItems;
  return otherItems.length === items.length
    ? [...items, item]
    : items.map((other) => (other.id === id ? item : other));
};

const createGiftSetting = (gameId: string, actionId: string) =>
  createSetting<UnknownRecord>({
    key: 'gift-bindings',
    page: `gifts of ${gameId}`,
    load: ({ games }) => games.handlers['bindings:get'](CALLER, gameId) as UnknownRecord,
    read: (document) => document[actionId],
    change: (document, value) => setField(document, actionId, value),
    save({ games }, document, previous) {
      const isAsShipped = Object.keys(document).length === 0;
      if (isAsShipped) void games.handlers['bindings:reset'](CALLER, gameId, previous as never);
      else void games.handlers['bindings:set'](CALLER, gameId, document as never, previous as never);
    },
  });

interface Actions {
  customs: CustomAction[];
  overrides: UnknownRecord;
}
const createActionsSetting = (definition: Pick<Setting<Actions>, 'read' | 'change'>) =>
  createSetting<Actions>({
    key: 'game-actions',
    page: 'actions',
    load: ({ games }) => games.handlers['gameactions:get'](CALLER, 'kite-loop') as unknown as Actions,
    save: ({ games }, document, previous) =>
      void games.handlers['gameactions:set'](CALLER, 'kite-loop', document as never, previous as never),
    ...definition,
  });

const createOwnActionSetting = (id: string) =>
  createActionsSetting({
    read: ({ customs }) => customs.find((action) => action.id === id)?.amount,
    change: ({ customs, overrides }, amount) => ({
      customs: setItem(
        customs,
        id,
        amount === undefined
          ? undefined
          : { id, label: id, anim: 'wave', effect: 'up', amount, giftId: null, dynamic: false },
      ),
      overrides,
    }),
  });

const createAmountSetting = (id: string) =>
  createActionsSetting({
    read: ({ overrides }) => asRecord(overrides[id]).amount,
    change: ({ customs, overrides }, value) => ({
      customs,
      overrides: setField(overrides, id, value && { amount: value }),
    }),
  });

const createSceneSetting = (gameId: string, mode: 'window' | 'link') =>
  createSetting<Value>({
    key: 'overlay-layouts',
    page: `scene of ${gameId} in ${mode}`,
    load: ({ scenes }) => scenes.get({ gameId, mode })?.[0]?.x,
    read: (document) => document,
    change: (_document, value) => value,
    save({ scenes }, x) {
      const layoutKey = { gameId, mode };
      if (x === undefined) return scenes.handlers['studio:reset-overlay-layout'](CALLER, layoutKey);
      const wheel = { id: 'wheel', url: 'file:///wheel.html', x, y: 0, width: 10, height: 10 };
      const canvas = { width: 1920, height: 1080 };
      scenes.handlers['studio:save-overlay-layout'](CALLER, {
        ...layoutKey,
        canvas,
        layout: [wheel],
      } as never);
    },
  });

const createSoundRuleSetting = (id: string) =>
  createSetting<SoundRule[]>({
    key: 'sound-effects',
    page: 'sound rules',
    load: ({ sounds }) => [...sounds.getRules()] as never,
    read: (rules) => rules.find((rule) => rule.id === id)?.volume,
    change: (rules, volume) =>
      setItem(
        rules,
        id,
        volume === undefined
          ? undefined
          : ({ id, gameId: 'kite-loop', soundId: 'bell', trigger: { type: 'follow' }, volume } as never),
      ),
    save: ({ sounds }, rules, previous) => void sounds.handlers['sounds:set-rules'](CALLER, rules, previous),
  });

/**
 * The id of a sound that an earlier launcher has uploaded. The simulated streamer only renames or deletes it.
 */
export const OWN_SOUND = 'boing';
const soundNameSetting = createSetting<Value>({
  key: 'sound-effects',
  page: 'sound library',
  load({ sounds }) {
    const { library } = sounds.handlers['sounds:get'](CALLER) as StoredSounds;
    const name = library.find(({ id }) => id === OWN_SOUND)?.name;
    return name === undefined ? undefined : Number(name);
  },
  read: (document) => document,
  change: (_document, value) => value,
  save({ sounds }, name) {
    if (name === undefined) void sounds.handlers['sounds:delete'](CALLER, OWN_SOUND);
    else void sounds.handlers['sounds:rename'](CALLER, OWN_SOUND, String(name));
  },
});

const createPreferenceSetting = (key: 'studio-prefs' | 'app-prefs', id: string): Setting => ({
  key,
  page: `${id} in ${key}`,
  load: ({ preferences, userId }) =>
    getAccountSettings(preferences.syncedStores[key]?.file.content() ?? {}, userId())[id],
  read: (document) => document && Number(document),
  change: (_document, value) => value,
  save: ({ preferences }, value) =>
    preferences.handlers['prefs:change'](CALLER, key, { [id]: id === 'volume' ? value : String(value) }),
  cantBeRemoved: true,
});

/**
 * At least one setting of each document that is synchronised with the account. What games save themselves is
 * simulated in `simulatedComputer.ts`.
 */
export const SETTINGS = {
  'a gift': createGiftSetting('kite-loop', 'rose'),
  'another gift of the game': createGiftSetting('kite-loop', 'star'),
  'a gift of another game': createGiftSetting('cube-meld', 'rose'),
  'an own action': createOwnActionSetting('mine'),
  'another own action': createOwnActionSetting('mine-too'),
  'an amount': createAmountSetting('kick'),
  'a scene': createSceneSetting('kite-loop', 'window'),
  'a scene for the link': createSceneSetting('kite-loop', 'link'),
  'a sound rule': createSoundRuleSetting('first'),
  'another sound rule': createSoundRuleSetting('second'),
  "a sound's name": soundNameSetting,
  'the volume': createPreferenceSetting('studio-prefs', 'volume'),
  'the TikTok name': createPreferenceSetting('studio-prefs', 'tiktokUsername'),
  'the language': createPreferenceSetting('app-prefs', 'locale'),
};
