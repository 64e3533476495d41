// @vitest-environment happy-dom
import { beforeEach, expect, test } from 'vitest';
import {
  forgetPlace,
  getPlace,
  goToPage,
  selectStoreTab,
  setSearchText,
  type StoreTab,
} from './navigation.ts';

beforeEach(forgetPlace);

test.for<{ from: StoreTab; steps: string; ends: StoreTab }>([
  { from: 'discover', steps: 'type', ends: 'browse' },
  { from: 'discover', steps: 'type clear', ends: 'discover' },
  { from: 'discover', steps: 'type discover clear', ends: 'discover' },
  { from: 'discover', steps: 'type browse clear', ends: 'browse' },
  { from: 'discover', steps: 'type browse clear type clear', ends: 'browse' },
  { from: 'community', steps: 'type', ends: 'community' },
  { from: 'community', steps: 'type discover clear type', ends: 'browse' },
])('from $from, "$steps" ends on $ends', ({ from, steps, ends }) => {
  goToPage('home');
  selectStoreTab(from);
  for (const step of steps.split(' ')) {
    if (step === 'type') setSearchText('kite');
    else if (step === 'clear') setSearchText('');
    else selectStoreTab(step as StoreTab);
  }
  expect(getPlace().storeTab).toBe(ends);
});
