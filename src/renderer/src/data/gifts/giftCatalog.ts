import { useEffect } from 'react';
import { builtInGifts } from '../../../../shared/builtInGifts.ts';
import { asRecord, asText } from '../../../../shared/fields.ts';
import { mergeGiftLists } from '../../../../shared/mergeGiftLists.ts';
import type { TikTokGiftCatalog, GiftCatalogEntry } from '../../../../shared/records/bindings.ts';
import {
  buildGiftCatalog,
  type GiftCatalog,
  areGiftListsEqual,
  isValidGiftList,
} from './buildGiftCatalog.ts';
import { createStore, useStore } from '../createStore.ts';
import { readStoredText, writeStoredText } from '../storedText.ts';
import { callWebService } from '../account/webService.ts';

const STORAGE_KEY = 'zl-gift-catalog';
const REFRESH_EVERY_MS = 6 * 3_600_000;
const RESPONSE_TIMEOUT_MS = 15_000;

/** Reads a list of gifts, as sent by the web service and stored by the launcher. Null if it isn't valid. */
function readGiftList(raw: unknown): GiftCatalogEntry[] | null {
  const { gifts } = asRecord(raw);
  return isValidGiftList(gifts) ? gifts : null;
}

function readStoredList(): GiftCatalogEntry[] | null {
  try {
    const gifts = readGiftList(JSON.parse(readStoredText(STORAGE_KEY) ?? 'null'));
    return gifts && gifts.length >= builtInGifts.length ? gifts : null;
  } catch {
    return null;
  }
}

let webServiceGifts = readStoredList() ?? [];
/** Gifts from the lists that TikTok LIVE rooms have sent. */
let roomGifts: GiftCatalogEntry[] = [];
/** Gifts that were missing in the rooms' lists and became known when a viewer sent them. */
let learnedGifts: GiftCatalogEntry[] = [];

/** Later lists replace earlier ones: a room's list is the most accurate. */
const mergeAllGifts = () => mergeGiftLists(builtInGifts, learnedGifts, webServiceGifts, roomGifts);

const catalog = createStore<GiftCatalog>(buildGiftCatalog(mergeAllGifts()), connectRoomGifts);
export const getGiftCatalog = catalog.get;

/** Returns the gift catalog, which is kept up to date while a component uses it. */
export function useGiftCatalog(): GiftCatalog {
  useEffect(() => void refreshServerGifts(), []);
  return useStore(catalog);
}

export const giftById = (id: number | null | undefined): GiftCatalogEntry | null =>
  catalog.get().byId.get(id ?? 0) ?? null;

let lastSentFamiliesJson = '';

/**
 * Sends all gifts to the main process. Widgets get from there the names and images of the gifts that fire
 * actions.
 */
const pushGiftsToMainProcess = () =>
  window.desktop?.ipc.send('gifts:known', catalog.get().giftsIncludingAliases);

/**
 * Sends the gift families to the main process. A gift then fires an action even if the action is bound to
 * another id of the same gift.
 */
function pushGiftFamilies() {
  const { families } = catalog.get();
  const text = JSON.stringify(families);
  if (text === lastSentFamiliesJson || !window.api) return;
  window.api.setGiftFamilies(families);
  lastSentFamiliesJson = text;
}

function updateCatalog() {
  const mergedGifts = mergeAllGifts();
  if (areGiftListsEqual(mergedGifts, catalog.get().giftsIncludingAliases)) return;
  catalog.set(buildGiftCatalog(mergedGifts));
  pushGiftsToMainProcess();
  pushGiftFamilies();
}

let pendingRefresh: Promise<void> | undefined;
let lastRefreshAt = -Infinity;

/** Loads the web service's gifts, at most every six hours. If that fails, the current ones are kept. */
export function refreshServerGifts(): Promise<void> | undefined {
  if (pendingRefresh || Date.now() - lastRefreshAt < REFRESH_EVERY_MS) return pendingRefresh;
  lastRefreshAt = Date.now();
  pendingRefresh = loadGiftsFromWebService()
    .catch(() => {})
    .finally(() => (pendingRefresh = undefined));
  return pendingRefresh;
}

async function loadGiftsFromWebService() {
  const { ok, body } = await callWebService('/api/gifts', { timeoutMs: RESPONSE_TIMEOUT_MS });
  const gifts = ok ? readGiftList(body) : null;
  if (!gifts) return;
  webServiceGifts = gifts;
  writeStoredText(STORAGE_KEY, JSON.stringify({ gifts, updatedAt: asText(asRecord(body).updatedAt) }));
  updateCatalog();
}

/** Uses the gifts that the main process has found in TikTok rooms. */
function applyCapturedGifts({ gifts, learnedIds }: TikTokGiftCatalog) {
  if (!isValidGiftList(gifts)) return;
  const isLearned = new Set(learnedIds);
  roomGifts = gifts.filter(({ id }) => !isLearned.has(id));
  learnedGifts = gifts.filter(({ id }) => isLearned.has(id));
  updateCatalog();
}

function connectRoomGifts() {
  const stop = window.api?.onGiftCatalog(applyCapturedGifts);
  void window.api
    ?.getCapturedGiftCatalog()
    .then(applyCapturedGifts)
    .catch(() => {})
    // Send the gift families only after the stored gifts have been read. Until then, the main process uses
    // those from the launcher's last run, which are more complete.
    .then(pushGiftFamilies)
    .then(pushGiftsToMainProcess);
  return () => stop?.();
}

/** Keeps the catalog up to date while the launcher is open. Returns a function that ends this. */
export const keepGiftCatalogUpdated = () => {
  void refreshServerGifts();
  return catalog.subscribe(() => {});
};
