import { useMemo } from 'react';
import { asRecord, isRecord, asText } from '../../../../shared/fields.ts';
import { type TextKey, type Translator, useTranslator } from '../../i18n/index.ts';
import { useLauncherStatus } from './launcherStatus.ts';
import { isGameId, sortByRelease, withoutQuietGames, type StoreGame } from '../games/storeGame.ts';

const NEWS_KINDS = ['game', 'update', 'studio', 'widgets', 'community'] as const;
export type NewsKind = (typeof NEWS_KINDS)[number];

/** A news item, shown on the home page and in the bell's list. */
export interface HomeNewsItem {
  id: string;
  kind: NewsKind;
  title: string;
  body: string;
  /**
   * The item's picture: an address, a path on the web service's site, or a game whose picture is used, e.g.
   * "game:kite-loop".
   */
  art: string | null;
  /** A date such as "2026-10-17". */
  date: string;
  /** The item's button. */
  action: { label: string; url: string } | null;
  /** The item is only shown if all these games are in the store. */
  games: readonly string[];
  featured: boolean;
  tag: string | null;
  /** Set if the launcher has created the item because of a new game. */
  auto?: true;
}

/** A web address, a page such as "page:settings" or a game such as "game:kite-loop". */
const LINK_PATTERN = /^(?:https:\/\/\S+|page:[a-z-]+|game:[a-z0-9-]+)$/i;
const ART_PATTERN =
  /^(?:https:\/\/\S+|(?:overlays|studio)\/[\w./-]+\.(?:png|webp|jpe?g)|game:[a-z0-9-]+|\/(?!\/)[\w/.-]+\.(?:png|webp|jpe?g|avif))$/;
const DATE_PATTERN = /^\d{4}-\d{2}-\d{2}$/;
const MAX_READ_ITEMS = 20;
const MAX_SHOWN_ITEMS = 8;

type BuiltInItem = Pick<HomeNewsItem, 'kind' | 'date'> & {
  id: string;
  art?: string;
  games?: readonly string[];
  link?: string;
  featured?: true;
};

const createReleaseNews = (gameId: string, date: string): BuiltInItem => ({
  id: `${gameId}-release`,
  kind: 'game',
  date,
  games: [gameId],
  link: `game:${gameId}`,
});

/** Shown if the web service sends no news. The texts are in `i18n/en/home.json`. */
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
  createReleaseNews('spiral-plunge-versus', '2026-10-17'),
  createReleaseNews('pick-a-side', '2026-10-17'),
  createReleaseNews('trivia-comet', '2026-10-17'),
  createReleaseNews('thimble-straw', '2026-10-15'),
  createReleaseNews('kite-tally', '2026-10-15'),
  { id: 'game-languages', kind: 'update', date: '2026-10-09', link: 'page:settings' },
  { id: 'lose-line', kind: 'update', date: '2026-10-09' },
];

/** Reads the news from the web service. Invalid items are left out. Null if there are no news at all. */
export function readRemoteNews(remoteNews: unknown): HomeNewsItem[] | null {
  if (!isRecord(remoteNews) || !Array.isArray(remoteNews.items)) return null;
  const items: HomeNewsItem[] = [];
  for (const raw of remoteNews.items.slice(0, MAX_READ_ITEMS)) {
    if (!isRecord(raw)) continue;
    const text = (value: unknown, length: number) => (asText(value) ?? '').trim().slice(0, length);
    const kind = NEWS_KINDS.find((kind) => kind === raw.kind);
    const title = text(raw.title, 90);
    const date = text(raw.date, 10);
    if (!kind || !title || !DATE_PATTERN.test(date)) continue;
    const { url, label } = asRecord(raw.action);
    const action = { label: text(label, 40), url: text(url, 400) };
    const art = text(raw.art, 400);
    items.push({
      id: text(raw.id, 60) || `${kind}-${date}-${items.length}`,
      kind,
      title,
      body: text(raw.body, 220),
      art: ART_PATTERN.test(art) ? art : null,
      date,
      action: action.label && LINK_PATTERN.test(action.url) ? action : null,
      games: Array.isArray(raw.games) ? raw.games.filter(isGameId).slice(0, 6) : [],
      featured: raw.featured === true,
      tag: text(raw.tag, 14) || null,
    });
  }
  return items;
}

function builtInNews(t: Translator): HomeNewsItem[] {
  const text = (id: string, field: string) => {
    const key = `home.news.items.${id}.${field}`;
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

const createNewGameNews = (t: Translator, { id, title }: StoreGame, date: string): HomeNewsItem => ({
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

/**
 * Returns the news to show: featured items first, then the newest. Leaves out items about games that aren't
 * in the store. Adds an item about the newest game if there is none.
 */
export function buildHomeNews(
  remoteNews: unknown,
  t: Translator,
  storeGames: readonly StoreGame[],
): readonly HomeNewsItem[] {
  const games = withoutQuietGames(storeGames);
  const ids = new Set(games.map(({ id }) => id));
  const hasCommunity = ids.has('playground');
  const items = (readRemoteNews(remoteNews) ?? builtInNews(t)).filter(
    ({ kind, action, games: newsGames }) => {
      const [, gameId] = /^game:(.*)$/i.exec(action?.url ?? '') ?? [];
      const isCommunity = kind === 'community' || action?.url === 'page:community';
      return (
        newsGames.every((id) => ids.has(id)) &&
        (gameId === undefined || ids.has(gameId)) &&
        (hasCommunity || !isCommunity)
      );
    },
  );
  const [newest] = sortByRelease(games);
  if (newest?.releasedAt && !items.some(({ games: newsGames }) => newsGames.includes(newest.id))) {
    items.push(createNewGameNews(t, newest, newest.releasedAt));
  }
  return items
    .toSorted(
      (first, second) =>
        Number(second.featured) - Number(first.featured) ||
        second.date.localeCompare(first.date) ||
        Number(second.kind === 'game') - Number(first.kind === 'game'),
    )
    .slice(0, MAX_SHOWN_ITEMS);
}

export function useHomeNews(storeGames: readonly StoreGame[]): readonly HomeNewsItem[] {
  const t = useTranslator();
  const remoteNews = useLauncherStatus(({ config }) => config['home-news']);
  return useMemo(() => buildHomeNews(remoteNews, t, storeGames), [remoteNews, t, storeGames]);
}
