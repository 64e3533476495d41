import { fieldsOf } from '../../../../shared/fields.ts';
import { createStore, useStore } from '../createStore.ts';

const GAME = 'coin-ledger';
const SETTINGS = 'coinledger_settings';
const SAVE_MS = 350;
const MAX_PER_DIAMOND = 0.05;

/** Dollars for 1,000 diamonds, as the game has it by itself. */
export const DEFAULT_COIN_LEDGER_RATE = 5;

export interface CoinLedgerRate {
  /** Dollars for 1,000 diamonds. */
  rate: number;
  /** Chosen by the streamer. */
  isCustom: boolean;
  /** Of the payout; the game's own business. */
  multiplier: number;
}

const rate = createStore<CoinLedgerRate>(
  { rate: DEFAULT_COIN_LEDGER_RATE, isCustom: false, multiplier: 1 },
  () => {
    let isFollowed = true;
    void readPreferences()
      .then((preferences) => {
        if (!isFollowed || isChanged) return;
        const { usdPerDiamond, payoutMultiplier } = ratesIn(preferences);
        const stored =
          usdPerDiamond === undefined || usdPerDiamond === null ? Number.NaN : Number(usdPerDiamond);
        const isCustom = Number.isFinite(stored) && stored >= 0;
        rate.set({
          rate: isCustom ? toCents(stored * 1_000) : DEFAULT_COIN_LEDGER_RATE,
          isCustom,
          multiplier: Number(payoutMultiplier) > 0 ? Number(payoutMultiplier) : 1,
        });
        // One beyond the bounds is brought back into them.
        if (stored > MAX_PER_DIAMOND) saveSoon();
      })
      .catch(() => {});
    return () => (isFollowed = false);
  },
);
export const useCoinLedgerRate = () => useStore(rate);

const toCents = (dollars: number) => Math.round(dollars * 100) / 100;

/** As they were read last: a window that closes can't wait for an answer any more. */
let latest: Record<string, unknown> | undefined;
const readPreferences = async () =>
  (latest = fieldsOf(await window.desktop?.ipc.invoke('gameprefs:get-for', GAME)));
const ratesIn = (preferences: Record<string, unknown>) => fieldsOf(fieldsOf(preferences[SETTINGS]).rates);

/** The running game writes its preferences too: they are read anew, and only the rate in them is changed. */
const save = async () => write(await readPreferences());

const saveNow = () => void (latest && write(latest)?.catch(() => {}));

function write(preferences: Record<string, unknown>) {
  window.removeEventListener('beforeunload', saveNow);
  isChanged = false;
  const { usdPerDiamond: _former, ...others } = ratesIn(preferences);
  const { rate: chosen, isCustom } = rate.get();
  const rates = isCustom ? { ...others, usdPerDiamond: Math.min(MAX_PER_DIAMOND, chosen / 1_000) } : others;
  return window.desktop?.ipc.invoke('gameprefs:set-for', GAME, {
    ...preferences,
    [SETTINGS]: { ...fieldsOf(preferences[SETTINGS]), rates: Object.keys(rates).length > 0 ? rates : null },
  });
}

/** By the streamer, and not saved yet. */
let isChanged = false;
let saving: ReturnType<typeof setTimeout> | undefined;
function saveSoon(ms = SAVE_MS) {
  clearTimeout(saving);
  saving = setTimeout(() => void save().catch(() => {}), ms);
  window.addEventListener('beforeunload', saveNow);
  void readPreferences().catch(() => {});
}

/** Saved once the slider rests. */
export function setCoinLedgerRate(dollars: number) {
  isChanged = true;
  rate.change({ rate: toCents(dollars), isCustom: true });
  saveSoon();
}

export function resetCoinLedgerRate() {
  isChanged = true;
  rate.change({ rate: DEFAULT_COIN_LEDGER_RATE, isCustom: false });
  saveSoon(0);
}
