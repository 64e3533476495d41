// The setting of the game Coin Ledger that converts diamonds, which streamers earn from gifts, into dollars.
// It is stored in the game's own preferences, which the running game writes too.

import { asRecord } from '../../../../shared/fields.ts';
import { createStore, useStore } from '../createStore.ts';

const GAME_ID = 'coin-ledger';
const SETTINGS_KEY = 'coinledger_settings';
const SAVE_DELAY_MS = 350;
const MAX_USD_PER_DIAMOND = 0.05;

/** The default rate of the game Coin Ledger, in dollars for 1,000 diamonds. */
export const DEFAULT_DIAMOND_PAYOUT_RATE = 5;

export interface DiamondPayoutRate {
  /** In dollars for 1,000 diamonds. */
  dollarsPer1000Diamonds: number;
  /** Whether the streamer has set the rate. */
  isCustom: boolean;
  /** The game Coin Ledger multiplies the payout by this factor. It can only be changed in the game. */
  payoutMultiplier: number;
}

const diamondPayoutRate = createStore<DiamondPayoutRate>(
  { dollarsPer1000Diamonds: DEFAULT_DIAMOND_PAYOUT_RATE, isCustom: false, payoutMultiplier: 1 },
  () => {
    let isConnected = true;
    void readPreferences()
      .then((preferences) => {
        if (!isConnected || hasUnsavedChange) return;
        const { usdPerDiamond, payoutMultiplier } = getRates(preferences);
        const storedRate =
          usdPerDiamond === undefined || usdPerDiamond === null ? Number.NaN : Number(usdPerDiamond);
        const isCustom = Number.isFinite(storedRate) && storedRate >= 0;
        diamondPayoutRate.set({
          dollarsPer1000Diamonds: isCustom ? roundToCents(storedRate * 1_000) : DEFAULT_DIAMOND_PAYOUT_RATE,
          isCustom,
          payoutMultiplier: Number(payoutMultiplier) > 0 ? Number(payoutMultiplier) : 1,
        });
        // If the stored rate is too high, save it again: saving limits it to the maximum.
        if (storedRate > MAX_USD_PER_DIAMOND) scheduleSave();
      })
      .catch(() => {});
    return () => (isConnected = false);
  },
);
export const useDiamondPayoutRate = () => useStore(diamondPayoutRate);

const roundToCents = (dollars: number) => Math.round(dollars * 100) / 100;

/**
 * The game's preferences when they were last read. Needed when the window closes, because reading them again
 * would take too long.
 */
let latestPreferences: Record<string, unknown> | undefined;
const readPreferences = async () =>
  (latestPreferences = asRecord(await window.desktop?.ipc.invoke('gameprefs:get-for', GAME_ID)));
const getRates = (preferences: Record<string, unknown>) =>
  asRecord(asRecord(preferences[SETTINGS_KEY]).rates);

/**
 * Reads the preferences again before saving, because the running game may have changed them. Changes only the
 * rate.
 */
const rereadPreferencesAndSave = async () => savePreferencesWithRate(await readPreferences());

const saveBeforeClose = () =>
  void (latestPreferences && savePreferencesWithRate(latestPreferences)?.catch(() => {}));

function savePreferencesWithRate(preferences: Record<string, unknown>) {
  window.removeEventListener('beforeunload', saveBeforeClose);
  hasUnsavedChange = false;
  const { usdPerDiamond: _previous, ...otherRates } = getRates(preferences);
  const { dollarsPer1000Diamonds: chosenRate, isCustom } = diamondPayoutRate.get();
  const rates = isCustom
    ? { ...otherRates, usdPerDiamond: Math.min(MAX_USD_PER_DIAMOND, chosenRate / 1_000) }
    : otherRates;
  return window.desktop?.ipc.invoke('gameprefs:set-for', GAME_ID, {
    ...preferences,
    [SETTINGS_KEY]: {
      ...asRecord(preferences[SETTINGS_KEY]),
      rates: Object.keys(rates).length > 0 ? rates : null,
    },
  });
}

/** Whether the streamer has changed the rate and it hasn't been saved yet. */
let hasUnsavedChange = false;
let saveTimer: ReturnType<typeof setTimeout> | undefined;
function scheduleSave(ms = SAVE_DELAY_MS) {
  clearTimeout(saveTimer);
  saveTimer = setTimeout(() => void rereadPreferencesAndSave().catch(() => {}), ms);
  window.addEventListener('beforeunload', saveBeforeClose);
  void readPreferences().catch(() => {});
}

/** Changes the rate. Saves it when the slider hasn't moved for a moment. */
export function setDiamondPayoutRate(dollarsPer1000Diamonds: number) {
  hasUnsavedChange = true;
  diamondPayoutRate.change({ dollarsPer1000Diamonds: roundToCents(dollarsPer1000Diamonds), isCustom: true });
  scheduleSave();
}

export function resetDiamondPayoutRate() {
  hasUnsavedChange = true;
  diamondPayoutRate.change({ dollarsPer1000Diamonds: DEFAULT_DIAMOND_PAYOUT_RATE, isCustom: false });
  scheduleSave(0);
}
