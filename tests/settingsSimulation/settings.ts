import { getAccountSettings } from '../../src/main/stores/accountSettings.ts';
import { type UnknownRecord, asRecord } from '../../src/shared/fields.ts';
import type { CustomAction } from '../../src/shared/records/actions.ts';
import type { SettingKey } from '../../src/shared/records/launcher.ts';
import type { SoundRule, UnvalidatedSounds } from '../../src/shared/records/sounds.ts';
import type { LauncherSettingsStores } from './simulatedComputer.ts';

/**
 * The value of a setting. Each change sets a unique number, so that it can be found wherever it is saved.
 * Undefined: the setting is missing.
 */
export type SettingValue = number | undefined;

/**
 * A setting that the simulated streamer can change. `SettingsDocument` is the type of what the launcher's page
 * loads, shows and saves.
 */
export interface SimulatedSetting<SettingsDocument = unknown> {
  key: SettingKey;
  /** The name of the page's document. Settings with the same name are in the same document. */
  documentName: string;
  loadDocument(settingsStores: LauncherSettingsStores): SettingsDocument;
  readValue(document: SettingsDocument): unknown;
  changeValue(document: SettingsDocument, value: SettingValue): SettingsDocument;
  /** Saves the document. Only what differs from `previous` is changed. */
  saveDocument(
    settingsStores: LauncherSettingsStores,
    document: SettingsDocument,
    previousDocument: SettingsDocument,
  ): void;
  cantBeRemoved?: boolean;
}

const FAKE_SENDER = { page: null, isGone: () => true, reply() {} };

/** Hides the document's type, so that settings of all types fit in one list. */
const createSetting = <SettingsDocument>(definition: SimulatedSetting<SettingsDocument>) =>
  definition as unknown as SimulatedSetting;

const replaceField = (fields: UnknownRecord, id: string, value: unknown): UnknownRecord => {
  const { [id]: _previous, ...otherFields } = fields;
  return value === undefined ? otherFields : { ...otherFields, [id]: value };
};

const replaceItem = <Item extends { id: string }>(
  items: readonly Item[],
  id: string,
  item: Item | undefined,
) => {
  const otherItems = items.filter((other) => other.id !== id);
  if (!item) return otherItems;
  return otherItems.length === items.length
    ? [...items, item]
    : items.map((other) => (other.id === id ? item : other));
};

const createGiftSetting = (gameId: string, actionId: string) =>
  createSetting<UnknownRecord>({
    key: 'gift-bindings',
    documentName: `gifts of ${gameId}`,
    loadDocument: ({ games }) => games.handlers['bindings:get'](FAKE_SENDER, gameId) as UnknownRecord,
    readValue: (document) => document[actionId],
    changeValue: (document, value) => replaceField(document, actionId, value),
    saveDocument({ games }, document, previousDocument) {
      const isAsShipped = Object.keys(document).length === 0;
      if (isAsShipped) void games.handlers['bindings:reset'](FAKE_SENDER, gameId, previousDocument as never);
      else
        void games.handlers['bindings:set'](
          FAKE_SENDER,
          gameId,
          document as never,
          previousDocument as never,
        );
    },
  });

interface ActionsDocument {
  customs: CustomAction[];
  overrides: UnknownRecord;
}
const createActionsSetting = (
  definition: Pick<SimulatedSetting<ActionsDocument>, 'readValue' | 'changeValue'>,
) =>
  createSetting<ActionsDocument>({
    key: 'game-actions',
    documentName: 'actions',
    loadDocument: ({ games }) =>
      games.handlers['gameactions:get'](FAKE_SENDER, 'kite-loop') as unknown as ActionsDocument,
    saveDocument: ({ games }, document, previousDocument) =>
      void games.handlers['gameactions:set'](
        FAKE_SENDER,
        'kite-loop',
        document as never,
        previousDocument as never,
      ),
    ...definition,
  });

const createCustomActionSetting = (id: string) =>
  createActionsSetting({
    readValue: ({ customs }) => customs.find((action) => action.id === id)?.amount,
    changeValue: ({ customs, overrides }, amount) => ({
      customs: replaceItem(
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
    readValue: ({ overrides }) => asRecord(overrides[id]).amount,
    changeValue: ({ customs, overrides }, value) => ({
      customs,
      overrides: replaceField(overrides, id, value && { amount: value }),
    }),
  });

const createSceneSetting = (gameId: string, mode: 'window' | 'link') =>
  createSetting<SettingValue>({
    key: 'overlay-layouts',
    documentName: `scene of ${gameId} in ${mode}`,
    loadDocument: ({ scenes }) => scenes.get({ gameId, mode })?.[0]?.x,
    readValue: (document) => document,
    changeValue: (_document, value) => value,
    saveDocument({ scenes }, x) {
      const layoutKey = { gameId, mode };
      if (x === undefined) return scenes.handlers['studio:reset-overlay-layout'](FAKE_SENDER, layoutKey);
      const wheel = { id: 'wheel', url: 'file:///wheel.html', x, y: 0, width: 10, height: 10 };
      const canvas = { width: 1920, height: 1080 };
      scenes.handlers['studio:save-overlay-layout'](FAKE_SENDER, {
        ...layoutKey,
        canvas,
        layout: [wheel],
      } as never);
    },
  });

const createSoundRuleSetting = (id: string) =>
  createSetting<SoundRule[]>({
    key: 'sound-effects',
    documentName: 'sound rules',
    loadDocument: ({ sounds }) => [...sounds.getSoundRules()] as never,
    readValue: (rules) => rules.find((rule) => rule.id === id)?.volume,
    changeValue: (rules, volume) =>
      replaceItem(
        rules,
        id,
        volume === undefined
          ? undefined
          : ({ id, gameId: 'kite-loop', soundId: 'bell', trigger: { type: 'follow' }, volume } as never),
      ),
    saveDocument: ({ sounds }, rules, previousRules) =>
      void sounds.handlers['sounds:set-rules'](FAKE_SENDER, rules, previousRules),
  });

/**
 * The id of a sound that an earlier launcher has uploaded. The simulated streamer only renames or deletes it.
 */
export const UPLOADED_SOUND_ID = 'boing';
const soundNameSetting = createSetting<SettingValue>({
  key: 'sound-effects',
  documentName: 'sound library',
  loadDocument({ sounds }) {
    const { library } = sounds.handlers['sounds:get'](FAKE_SENDER) as UnvalidatedSounds;
    const name = library.find(({ id }) => id === UPLOADED_SOUND_ID)?.name;
    return name === undefined ? undefined : Number(name);
  },
  readValue: (document) => document,
  changeValue: (_document, value) => value,
  saveDocument({ sounds }, name) {
    if (name === undefined) void sounds.handlers['sounds:delete'](FAKE_SENDER, UPLOADED_SOUND_ID);
    else void sounds.handlers['sounds:rename'](FAKE_SENDER, UPLOADED_SOUND_ID, String(name));
  },
});

const createPreferenceSetting = (key: 'studio-prefs' | 'app-prefs', id: string): SimulatedSetting => ({
  key,
  documentName: `${id} in ${key}`,
  loadDocument: ({ preferences, getUserId }) =>
    getAccountSettings(preferences.accountSyncedStores[key].file.getEntriesInMemory(), getUserId())[id],
  readValue: (document) => document && Number(document),
  changeValue: (_document, value) => value,
  saveDocument: ({ preferences }, value) =>
    preferences.handlers['prefs:change'](FAKE_SENDER, key, { [id]: id === 'volume' ? value : String(value) }),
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
  'an own action': createCustomActionSetting('mine'),
  'another own action': createCustomActionSetting('mine-too'),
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
