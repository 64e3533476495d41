import { useMemo } from 'react';
import { fieldsOf, isRecord, textOf } from '../../../../shared/fields.ts';
import { type TextKey, type Translator, useTranslator } from '../../i18n/index.ts';
import { useLauncherStatus } from './launcherStatus.ts';
import { isGameId, sortByRelease, withoutQuietGames, type StoreGame } from '../games/storeGame.ts';

const NEWS_KINDS = ['game', 'update', 'studio', 'widgets', 'community'] as const;
export type NewsKind = (typeof NEWS_KINDS)[number];

/** One piece of news for the home page and the bell. */
export interface HomeNewsItem {
  id: string;
  kind: NewsKind;
  title: string;
  body: string;
  /** An address, a path of the web service's, or "game:" and an id. */
  art: string | null;
  /** YYYY-MM-DD */
  date: string;
  action: { label: string; url: string } | null;
  /** All of them have to be in the store. */
  games: readonly string[];
  featured: boolean;
  tag: string | null;
  /** Made by the launcher itself for a new game. */
  auto?: true;
}

const LINK = /^(?:https:\/\/\S+|page:[a-z-]+|game:[a-z0-9-]+)$/i;
const ART =
  /^(?:https:\/\/\S+|(?:overlays|studio)\/[\w./-]+\.(?:png|webp|jpe?g)|game:[a-z0-9-]+|\/(?!\/)[\w/.-]+\.(?:png|webp|jpe?g|avif))$/;
const DATE = /^\d{4}-\d{2}-\d{2}$/;
const READ = 20;
const MOST = 8;

type BuiltInItem = Pick<HomeNewsItem, 'kind' | 'date'> & {
  id: string;
  art?: string;
  games?: readonly string[];
  link?: string;
  featured?: true;
};

const release = (gameId: string, date: string): BuiltInItem => ({
  id: `${gameId}-release`,
  kind: 'game',
  date,
  games: [gameId],
  link: `game:${gameId}`,
});

const BUILT_IN_NEWS: readonly BuiltInItem[] = [
  {
    id: 'playground-2',
    kind: 'update',
    date: '2026-12-13',
    art: '/images/news/playground-2.webp',
    games: ['playground'],
    link: 'game:playground',
    featured: true,
  },
  release('spiral-plunge-versus', '2026-10-17'),
  release('pick-a-side', '2026-10-17'),
  release('trivia-comet', '2026-10-17'),
  release('thimble-straw', '2026-10-15'),
  release('kite-tally', '2026-10-15'),
  { id: 'game-languages', kind: 'update', date: '2026-10-09', link: 'page:settings' },
  { id: 'lose-line', kind: 'update', date: '2026-10-09' },
];

/** Null for a value that can't hold news; single items that can't be read are left out. */
export function readRemoteNews(remote: unknown): HomeNewsItem[] | null {
  if (!isRecord(remote) || !Array.isArray(remote.items)) return null;
  const items: HomeNewsItem[] = [];
  for (const raw of remote.items.slice(0, READ)) {
    if (!isRecord(raw)) continue;
    const text = (value: unknown, length: number) => (textOf(value) ?? '').trim().slice(0, length);
    const kind = NEWS_KINDS.find((one) => one === raw.kind);
    const title = text(raw.title, 90);
    const date = text(raw.date, 10);
    if (!kind || !title || !DATE.test(date)) continue;
    const { url, label } = fieldsOf(raw.action);
    const action = { label: text(label, 40), url: text(url, 400) };
    const art = text(raw.art, 400);
    items.push({
      id: text(raw.id, 60) || `${kind}-${date}-${items.length}`,
      kind,
      title,
      body: text(raw.body, 220),
      art: ART.test(art) ? art : null,
      date,
      action: action.label && LINK.test(action.url) ? action : null,
      games: Array.isArray(raw.games) ? raw.games.filter(isGameId).slice(0, 6) : [],
      featured: raw.featured === true,
      tag: text(raw.tag, 14) || null,
    });
  }
  return items;
}

function builtInNews(t: Translator): HomeNewsItem[] {
  const text = (id: string, part: string) => {
    const key = `home.news.items.${id}.${part}`;
    return t.has(key) ? t(key as TextKey) : '';
  };
  return BUILT_IN_NEWS.filter(({ id }) => text(id, 'title')).map(
    ({ id, kind, date, art = null, games = [], link, featured = false }) => ({
      id,
      kind,
      title: text(id, 'title'),
      body: text(id, 'body'),
      art,
      date,
      action: link ? { label: text(id, 'action'), url: link } : null,
      games,
      featured,
      tag: text(id, 'tag') || null,
    }),
  );
}

const announce = (t: Translator, { id, title }: StoreGame, date: string): HomeNewsItem => ({
  id: `auto-${id}`,
  kind: 'game',
  title: title || id,
  body: t('home.news.autoGame.body'),
  art: null,
  date,
  action: { label: t('home.news.autoGame.action'), url: `game:${id}` },
  games: [id],
  featured: false,
  tag: null,
  auto: true,
});

/** Featured news first, then the newest; nothing about what the store doesn't have. */
export function buildHomeNews(
  remote: unknown,
  t: Translator,
  store: readonly StoreGame[],
): readonly HomeNewsItem[] {
  const games = withoutQuietGames(store);
  const ids = new Set(games.map(({ id }) => id));
  const hasCommunity = ids.has('playground');
  const items = (readRemoteNews(remote) ?? builtInNews(t)).filter(({ kind, action, games: about }) => {
    const [, gameId] = /^game:(.*)$/i.exec(action?.url ?? '') ?? [];
    const isCommunity = kind === 'community' || action?.url === 'page:community';
    return (
      about.every((id) => ids.has(id)) &&
      (gameId === undefined || ids.has(gameId)) &&
      (hasCommunity || !isCommunity)
    );
  });
  const [newest] = sortByRelease(games);
  if (newest?.releasedAt && !items.some(({ games: about }) => about.includes(newest.id))) {
    items.push(announce(t, newest, newest.releasedAt));
  }
  return items
    .toSorted(
      (one, other) =>
        Number(other.featured) - Number(one.featured) ||
        other.date.localeCompare(one.date) ||
        Number(other.kind === 'game') - Number(one.kind === 'game'),
    )
    .slice(0, MOST);
}

export function useHomeNews(store: readonly StoreGame[]): readonly HomeNewsItem[] {
  const t = useTranslator();
  const remote = useLauncherStatus(({ config }) => config['home-news']);
  return useMemo(() => buildHomeNews(remote, t, store), [remote, t, store]);
}
