// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest';

let storedPreferences: unknown;
beforeEach(() => {
  vi.useFakeTimers();
  vi.resetModules();
  const invoke = (channel: string, _gameId: string, preferences?: unknown) => {
    if (channel === 'gameprefs:set-for') storedPreferences = preferences;
    return Promise.resolve(structuredClone(storedPreferences));
  };
  Object.assign(window, { desktop: { ipc: { invoke } } });
});

test('a rate is saved when the slider stops, and keeps other preferences that the game has changed meanwhile', async () => {
  storedPreferences = { coinledger_settings: { rates: { usdPerDiamond: 0.002, payoutMultiplier: 2 } } };
  const { setDiamondPayoutRate, resetDiamondPayoutRate } = await import('./diamondPayoutRate.ts');
  setDiamondPayoutRate(7);
  await vi.advanceTimersByTimeAsync(300);
  storedPreferences = { wins: 3, coinledger_settings: { table: 'red', rates: { payoutMultiplier: 4 } } };
  setDiamondPayoutRate(7.25);
  await vi.advanceTimersByTimeAsync(400);
  const rates = { payoutMultiplier: 4, usdPerDiamond: 0.00725 };
  expect(storedPreferences).toEqual({ wins: 3, coinledger_settings: { table: 'red', rates } });

  storedPreferences = { coinledger_settings: { rates: { usdPerDiamond: 0.00725 } } };
  resetDiamondPayoutRate();
  await vi.advanceTimersByTimeAsync(0);
  expect(storedPreferences).toEqual({ coinledger_settings: { rates: null } });
});

test('a rate that was set just before the window closed is saved', async () => {
  storedPreferences = { wins: 3 };
  const { setDiamondPayoutRate } = await import('./diamondPayoutRate.ts');
  setDiamondPayoutRate(7);
  await vi.advanceTimersByTimeAsync(10);
  window.dispatchEvent(new Event('beforeunload'));
  expect(storedPreferences).toEqual({ wins: 3, coinledger_settings: { rates: { usdPerDiamond: 0.007 } } });
});

test('a rate that the game has changed since is shown when the page opens again', async () => {
  storedPreferences = {};
  const { setDiamondPayoutRate, useDiamondPayoutRate } = await import('./diamondPayoutRate.ts');
  const { act, createElement } = await import('react');
  const { createRoot } = await import('react-dom/client');
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
  setDiamondPayoutRate(7);
  await vi.advanceTimersByTimeAsync(400);
  storedPreferences = { coinledger_settings: { rates: { usdPerDiamond: 0.003 } } };
  const container = document.createElement('div');
  const Rate = () => useDiamondPayoutRate().dollarsPer1000Diamonds;
  await act(async () => createRoot(container).render(createElement(Rate)));
  expect(container.textContent).toBe('3');
});
