// @vitest-environment happy-dom
import { beforeEach, expect, test } from 'vitest';
import { chooseTab, forgetPlace, getPlace, goToPage, setSearchText, type Tabs } from './navigation.ts';

beforeEach(forgetPlace);

test.for<{ from: Tabs['home']; steps: string; ends: Tabs['home'] }>([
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
])('from $from, "$steps" ends on $ends', ({ from, steps, ends }) => {
  goToPage('home', { tab: from });
  for (const step of steps.split(' ')) {
    if (step === 'type') setSearchText('kite');
    else if (step === 'clear') setSearchText('');
    else if (step === 'library') goToPage('library');
    else if (step === 'games') goToPage('home');
    else chooseTab('home', step);
  }
  expect(getPlace().tabs.home).toBe(ends);
});
