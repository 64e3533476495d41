// @vitest-environment happy-dom
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { beforeEach, expect, test, vi } from 'vitest';
import { createStore, useStore } from '../data/createStore.ts';
import { leadsSomewhere, openActionLink } from './actionLinks.ts';
import { forgetPlace, getPlace, goToPage, PAGES, useTab } from './navigation.ts';
import { useErrand } from './useErrand.ts';
import { usePages } from './usePages.ts';
import { writeToUs } from './writeToUs.ts';

const hasCommunity = createStore(false);
const begun: string[] = [];

function Launcher() {
  usePages();
  useErrand('write', (what) => void begun.push(what));
  return useTab('community');
}

const drawn = document.createElement('div');
const root = createRoot(drawn);
beforeEach(() => {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
  const Page = () => null;
  PAGES.set('community', {
    id: 'community',
    title: 'common.nav.community',
    Page,
    useIsThere: () => useStore(hasCommunity),
    tabs: [{ id: 'chat', title: 'community.tabs.chat' }],
  });
  PAGES.set('feedback', { id: 'feedback', title: 'common.nav.feedback', Page });
  forgetPlace();
  act(() => root.render(<Launcher />));
});

test('nothing leads to a page while it is not there, and what is written to us goes to the next best one', () => {
  expect(leadsSomewhere('page:community')).toBe(false);
  act(() => writeToUs('idea'));
  expect(getPlace().page).toBe('feedback');

  act(() => hasCommunity.set(true));
  expect(leadsSomewhere('page:community')).toBe(true);
  act(() => openActionLink('page:community'));
  expect(getPlace().page).toBe('community');
  // Its moderation is for others.
  act(() => goToPage('community', { tab: 'moderation' }));
  expect(drawn.textContent).toBe('chat');
  // A page that is open already hears of each errand, also of the same one again, and of each only once.
  begun.length = 0;
  act(() => writeToUs('ticket'));
  act(() => writeToUs('ticket'));
  act(() => goToPage('community'));
  expect(begun).toEqual(['ticket', 'ticket']);
});
