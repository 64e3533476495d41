// @vitest-environment happy-dom
import { beforeEach, expect, test } from 'vitest';
import {
  selectTab,
  resetNavigation,
  getNavigationState,
  goToPage,
  setSearchTextAndSwitchTab,
  type PageTabIds,
} from './navigation.ts';

beforeEach(resetNavigation);

test.for<{ from: PageTabIds['home']; steps: string; ends: PageTabIds['home'] }>([
  { from: 'discover', steps: 'type', ends: 'browse' },
  { from: 'discover', steps: 'type clear', ends: 'discover' },
  { from: 'discover', steps: 'type discover clear', ends: 'discover' },
  { from: 'discover', steps: 'type browse clear', ends: 'browse' },
  { from: 'discover', steps: 'type browse clear type clear', ends: 'browse' },
  { from: 'community', steps: 'type', ends: 'community' },
  { from: 'discover', steps: 'library type games', ends: 'browse' },
  { from: 'discover', steps: 'library type games clear', ends: 'discover' },
  { from: 'discover', steps: 'type library clear games', ends: 'discover' },
  { from: 'discover', steps: 'type discover library games', ends: 'discover' },
  { from: 'community', steps: 'type discover clear type', ends: 'browse' },
])('the store on the tab "$from" shows "$ends" after the steps "$steps"', ({ from, steps, ends }) => {
  goToPage('home', { tab: from });
  for (const step of steps.split(' ')) {
    if (step === 'type') setSearchTextAndSwitchTab('kite');
    else if (step === 'clear') setSearchTextAndSwitchTab('');
    else if (step === 'library') goToPage('library');
    else if (step === 'games') goToPage('home');
    else selectTab('home', step);
  }
  expect(getNavigationState().tabs.home).toBe(ends);
});
