import { useEffect } from 'react';
import { builtInGifts } from '../../../../shared/builtInGifts.ts';
import { fieldsOf, textOf } from '../../../../shared/fields.ts';
import { mergeGiftLists } from '../../../../shared/mergeGiftLists.ts';
import type { CapturedGifts, GiftCatalogEntry } from '../../../../shared/records/bindings.ts';
import {
  buildGiftCatalog,
  type GiftCatalog,
  areGiftListsEqual,
  isValidGiftList,
} from './buildGiftCatalog.ts';
import { createStore, useStore } from '../createStore.ts';
import { readStoredText, writeStoredText } from '../storedText.ts';
import { callWebService } from '../account/webService.ts';

const STORED = 'zl-gift-catalog';
const REFRESH_MS = 6 * 3_600_000;
const ANSWER_MS = 15_000;

/** Null for anything else than a whole list, as the web service answers it and as it is stored. */
function readServerList(raw: unknown): GiftCatalogEntry[] | null {
  const { gifts } = fieldsOf(raw);
  return isValidGiftList(gifts) ? gifts : null;
}

function readStoredList(): GiftCatalogEntry[] | null {
  try {
    const gifts = readServerList(JSON.parse(readStoredText(STORED) ?? 'null'));
    return gifts && gifts.length >= builtInGifts.length ? gifts : null;
  } catch {
    return null;
  }
}

let served = readStoredList() ?? [];
/** What rooms have listed, and what only single gifts have told. */
let listed: GiftCatalogEntry[] = [];
let learned: GiftCatalogEntry[] = [];

/** A room knows its gifts best, then the web service, then a single gift of a stream. */
const merge = () => mergeGiftLists(builtInGifts, learned, served, listed);

const catalog = createStore<GiftCatalog>(buildGiftCatalog(merge()), follow);
export const getGiftCatalog = catalog.get;

/** Up to date for as long as somebody uses it. */
export function useGiftCatalog(): GiftCatalog {
  useEffect(() => void refreshServerGifts(), []);
  return useStore(catalog);
}

export const giftById = (id: number | null | undefined): GiftCatalogEntry | null =>
  catalog.get().byId.get(id ?? 0) ?? null;

let toldFamilies = '';

/** For boards on stream, which follow the gifts of their actions also while no page is there to fill them. */
const pushKnownGifts = () => window.desktop?.ipc.send('gifts:known', catalog.get().all);

/** So that a gift fires what its other ids are bound to. */
function pushGiftFamilies() {
  const { families } = catalog.get();
  const text = JSON.stringify(families);
  if (text === toldFamilies || !window.api) return;
  window.api.setGiftFamilies(families);
  toldFamilies = text;
}

function recompute() {
  const merged = merge();
  if (areGiftListsEqual(merged, catalog.get().all)) return;
  catalog.set(buildGiftCatalog(merged));
  pushKnownGifts();
  pushGiftFamilies();
}

let refreshing: Promise<void> | undefined;
let refreshedAt = -Infinity;

/** Asks the web service every six hours at most. What fails leaves the gifts that are here. */
export function refreshServerGifts(): Promise<void> | undefined {
  if (refreshing || Date.now() - refreshedAt < REFRESH_MS) return refreshing;
  refreshedAt = Date.now();
  refreshing = askForGifts()
    .catch(() => {})
    .finally(() => (refreshing = undefined));
  return refreshing;
}

async function askForGifts() {
  const { ok, body } = await callWebService('/api/gifts', { timeoutMs: ANSWER_MS });
  const gifts = ok ? readServerList(body) : null;
  if (!gifts) return;
  served = gifts;
  writeStoredText(STORED, JSON.stringify({ gifts, updatedAt: textOf(fieldsOf(body).updatedAt) }));
  recompute();
}

function applyCapturedGifts({ gifts, learnedIds }: CapturedGifts) {
  if (!isValidGiftList(gifts)) return;
  const isLearned = new Set(learnedIds);
  listed = gifts.filter(({ id }) => !isLearned.has(id));
  learned = gifts.filter(({ id }) => isLearned.has(id));
  recompute();
}

function follow() {
  const stop = window.api?.onGiftCatalog(applyCapturedGifts);
  void window.api
    ?.getCapturedGiftCatalog()
    .then(applyCapturedGifts)
    .catch(() => {})
    // Not before: the families that are known from last time are better than those of half the gifts.
    .then(pushGiftFamilies)
    .then(pushKnownGifts);
  return () => stop?.();
}

/** For as long as the launcher is open: the main process matches gifts by it. */
export const keepGiftCatalogFresh = () => {
  void refreshServerGifts();
  return catalog.subscribe(() => {});
};
