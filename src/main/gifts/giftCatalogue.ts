import { fieldsOf } from '../../shared/fields.ts';
import type { GiftCatalogEntry } from '../../shared/records/bindings.ts';
import { TIKTOK_IMAGE_HOSTS } from '../services.ts';
import type { Stores } from '../stores/stores.ts';

const MAX_NAME = 64;
const MAX_COINS = 10_000_000;

export interface CapturedGiftCatalog {
  /** By price, then by name. */
  gifts: GiftCatalogEntry[];
  /** ISO 8601 time of the last change. */
  capturedAt: string | null;
  /** From rooms' lists, and known to the web service through this launcher. */
  contributed: number[];
  /** Seen in a stream, but in no room's list yet. */
  learnedIds: number[];
  /** From streams, and known to the web service through this launcher. */
  contributedEvents: number[];
}

/** One host, or any below it. */
function isImageAddress(text: string, hosts: string): boolean {
  if (!URL.canParse(text)) return false;
  const { protocol, hostname } = new URL(text);
  return (
    protocol === 'https:' &&
    hosts.split(/[\s,]+/).some((host) => `.${hostname}`.endsWith(`.${host.toLowerCase()}`))
  );
}

const isThere = (value: unknown) => value !== undefined && value !== null;

/** TikTok writes the same gift differently in a room's list, in an event and in older answers. */
export function normaliseCatalogEntry(raw: unknown, hosts = TIKTOK_IMAGE_HOSTS): GiftCatalogEntry | null {
  const fields = fieldsOf(raw);
  const first = (...names: string[]) => names.map((name) => fields[name]).find(isThere);
  const id = Number(first('id', 'giftId', 'gift_id'));
  const words = first('name', 'giftName', 'gift_name');
  const name = typeof words === 'string' ? words.trim().slice(0, MAX_NAME) : '';
  const coins = Number(
    first('diamond_count', 'diamondCount', 'coins', 'coin_count', 'coinCount') ?? Number.NaN,
  );
  const image = fieldsOf(fields.image);
  const icon = fieldsOf(fields.icon);
  const imageUrl = [
    image.url_list,
    image.urlList,
    image.uri,
    icon.url_list,
    icon.urlList,
    fields.imageUrl,
    fields.giftPictureUrl,
  ]
    .map((value): unknown => (Array.isArray(value) ? value[0] : value))
    .find((value) => typeof value === 'string' && value !== '');
  if (!Number.isSafeInteger(id) || id <= 0 || name === '') return null;
  if (!(coins >= 0 && coins <= MAX_COINS)) return null;
  if (typeof imageUrl !== 'string' || !isImageAddress(imageUrl, hosts)) return null;
  return { id, name, coins: Math.round(coins), imageUrl };
}

/** The first entry of each id; nothing of what is no list. */
export function normaliseGiftList(raw: unknown, hosts = TIKTOK_IMAGE_HOSTS): GiftCatalogEntry[] {
  const gifts = new Map<number, GiftCatalogEntry>();
  for (const record of Array.isArray(raw) ? raw : []) {
    const gift = normaliseCatalogEntry(record, hosts);
    if (gift && !gifts.has(gift.id)) gifts.set(gift.id, gift);
  }
  return [...gifts.values()];
}

const english = new Intl.Collator('en');

/** What comes in takes the place of what was there. */
export function mergeGiftLists(
  existing: readonly GiftCatalogEntry[],
  incoming: readonly GiftCatalogEntry[],
): GiftCatalogEntry[] {
  const gifts = new Map([...existing, ...incoming].map((gift) => [gift.id, gift]));
  return [...gifts.values()].toSorted(
    (a, b) => a.coins - b.coins || english.compare(a.name, b.name) || a.id - b.id,
  );
}

const readIds = (raw: unknown) =>
  Array.isArray(raw) ? raw.filter((id): id is number => Number.isSafeInteger(id)) : [];

export const openGiftCatalogue = (stores: Stores, hosts = TIKTOK_IMAGE_HOSTS) =>
  stores.one('gift-catalog', (raw): CapturedGiftCatalog => {
    const { gifts, capturedAt, contributed, learnedIds, contributedEvents } = fieldsOf(raw);
    return {
      gifts: normaliseGiftList(gifts, hosts),
      capturedAt: typeof capturedAt === 'string' ? capturedAt : null,
      contributed: readIds(contributed),
      learnedIds: readIds(learnedIds),
      contributedEvents: readIds(contributedEvents),
    };
  });
