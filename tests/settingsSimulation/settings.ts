import { getAccountDocument } from '../../src/main/stores/accountDocuments.ts';
import { type Fields, fieldsOf } from '../../src/shared/fields.ts';
import type { CustomAction } from '../../src/shared/records/actions.ts';
import type { SettingKey } from '../../src/shared/records/launcher.ts';
import type { SoundRule, StoredSounds } from '../../src/shared/records/sounds.ts';
import type { LauncherSettings } from './computer.ts';

/** Every change has a number of its own, by which it is known wherever it turns up; undefined for none. */
export type Value = number | undefined;

/** Something that a streamer sets at a time, and the document of a page that shows it. */
export interface Setting<Shown = unknown> {
  key: SettingKey;
  /** Settings with the same name are in the same document of a page. */
  page: string;
  ask(launcher: LauncherSettings): Shown;
  read(shown: Shown): unknown;
  change(shown: Shown, value: Value): Shown;
  /** As pages do it: only what differs from the former document is to change. */
  save(launcher: LauncherSettings, shown: Shown, former: Shown): void;
  cantBeRemoved?: boolean;
}

const ofPage = { page: null, isGone: () => true, reply() {} };

/** Each knows what its own page shows. */
const setting = <Shown>(known: Setting<Shown>) => known as unknown as Setting;

const withField = (fields: Fields, id: string, value: unknown): Fields => {
  const { [id]: _former, ...others } = fields;
  return value === undefined ? others : { ...others, [id]: value };
};

const withItem = <Item extends { id: string }>(
  items: readonly Item[],
  id: string,
  item: Item | undefined,
) => {
  const others = items.filter((other) => other.id !== id);
  if (!item) return others;
  return others.length === items.length
    ? [...items, item]
    : items.map((other) => (other.id === id ? item : other));
};

const gift = (gameId: string, actionId: string) =>
  setting<Fields>({
    key: 'gift-bindings',
    page: `gifts of ${gameId}`,
    ask: ({ games }) => games.handlers['bindings:get'](ofPage, gameId) as Fields,
    read: (shown) => shown[actionId],
    change: (shown, value) => withField(shown, actionId, value),
    save({ games }, shown, former) {
      const isAsShipped = Object.keys(shown).length === 0;
      if (isAsShipped) void games.handlers['bindings:reset'](ofPage, gameId, former as never);
      else void games.handlers['bindings:set'](ofPage, gameId, shown as never, former as never);
    },
  });

interface Actions {
  customs: CustomAction[];
  overrides: Fields;
}
const inActions = (part: Pick<Setting<Actions>, 'read' | 'change'>) =>
  setting<Actions>({
    key: 'game-actions',
    page: 'actions',
    ask: ({ games }) => games.handlers['gameactions:get'](ofPage, 'kite-loop') as unknown as Actions,
    save: ({ games }, shown, former) =>
      void games.handlers['gameactions:set'](ofPage, 'kite-loop', shown as never, former as never),
    ...part,
  });

const ownAction = (id: string) =>
  inActions({
    read: ({ customs }) => customs.find((action) => action.id === id)?.amount,
    change: ({ customs, overrides }, amount) => ({
      customs: withItem(
        customs,
        id,
        amount === undefined
          ? undefined
          : { id, label: id, anim: 'wave', effect: 'up', amount, giftId: null, dynamic: false },
      ),
      overrides,
    }),
  });

const amount = (id: string) =>
  inActions({
    read: ({ overrides }) => fieldsOf(overrides[id]).amount,
    change: ({ customs, overrides }, value) => ({
      customs,
      overrides: withField(overrides, id, value && { amount: value }),
    }),
  });

const scene = (gameId: string, mode: 'window' | 'link') =>
  setting<Value>({
    key: 'overlay-layouts',
    page: `scene of ${gameId} in ${mode}`,
    ask: ({ scenes }) => scenes.get({ gameId, mode })?.[0]?.x,
    read: (shown) => shown,
    change: (_shown, value) => value,
    save({ scenes }, x) {
      const place = { gameId, mode };
      if (x === undefined) return scenes.handlers['studio:reset-overlay-layout'](ofPage, place);
      const wheel = { id: 'wheel', url: 'file:///wheel.html', x, y: 0, width: 10, height: 10 };
      const canvas = { width: 1920, height: 1080 };
      scenes.handlers['studio:save-overlay-layout'](ofPage, { ...place, canvas, layout: [wheel] } as never);
    },
  });

const soundRule = (id: string) =>
  setting<SoundRule[]>({
    key: 'sound-effects',
    page: 'sound rules',
    ask: ({ sounds }) => [...sounds.getRules()] as never,
    read: (rules) => rules.find((rule) => rule.id === id)?.volume,
    change: (rules, volume) =>
      withItem(
        rules,
        id,
        volume === undefined
          ? undefined
          : ({ id, gameId: 'kite-loop', soundId: 'bell', trigger: { type: 'follow' }, volume } as never),
      ),
    save: ({ sounds }, rules, former) => void sounds.handlers['sounds:set-rules'](ofPage, rules, former),
  });

/** A sound comes from an earlier launcher: this one only renames and deletes. */
export const OWN_SOUND = 'boing';
const soundName = setting<Value>({
  key: 'sound-effects',
  page: 'sound library',
  ask({ sounds }) {
    const { library } = sounds.handlers['sounds:get'](ofPage) as StoredSounds;
    const name = library.find(({ id }) => id === OWN_SOUND)?.name;
    return name === undefined ? undefined : Number(name);
  },
  read: (shown) => shown,
  change: (_shown, value) => value,
  save({ sounds }, name) {
    if (name === undefined) void sounds.handlers['sounds:delete'](ofPage, OWN_SOUND);
    else void sounds.handlers['sounds:rename'](ofPage, OWN_SOUND, String(name));
  },
});

const preference = (key: 'studio-prefs' | 'app-prefs', id: string): Setting => ({
  key,
  page: `${id} in ${key}`,
  ask: ({ preferences, userId }) =>
    getAccountDocument(preferences.syncedStores[key]?.file.content() ?? {}, userId())[id],
  read: (shown) => shown && Number(shown),
  change: (_shown, value) => value,
  save: ({ preferences }, value) =>
    preferences.handlers['prefs:change'](ofPage, key, { [id]: id === 'volume' ? value : String(value) }),
  cantBeRemoved: true,
});

/** Some of each document that the account has a copy of. What a game saves is in `computer.ts`. */
export const SETTINGS = {
  'a gift': gift('kite-loop', 'rose'),
  'another gift of the game': gift('kite-loop', 'star'),
  'a gift of another game': gift('cube-meld', 'rose'),
  'an own action': ownAction('mine'),
  'another own action': ownAction('mine-too'),
  'an amount': amount('kick'),
  'a scene': scene('kite-loop', 'window'),
  'a scene for the link': scene('kite-loop', 'link'),
  'a sound rule': soundRule('first'),
  'another sound rule': soundRule('second'),
  "a sound's name": soundName,
  'the volume': preference('studio-prefs', 'volume'),
  'the TikTok name': preference('studio-prefs', 'tiktokUsername'),
  'the language': preference('app-prefs', 'locale'),
};
