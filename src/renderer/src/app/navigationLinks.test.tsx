// @vitest-environment happy-dom
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { beforeEach, expect, test, vi } from 'vitest';
import { createStore, useStore } from '../data/createStore.ts';
import { canOpenActionLink, openActionLink } from './actionLinks.ts';
import { resetNavigation, getNavigationState, goToPage, PAGES, useSelectedTab } from './navigation.ts';
import { useHandleRequestedContent } from './useHandleRequestedContent.ts';
import { useAvailablePages } from './useAvailablePages.ts';
import { openFeedbackForm } from './openFeedbackForm.ts';

/**
 * The community page's useIsAvailable reads this store, so the test can make the page available
 * midway without replacing its PAGES entry.
 */
const hasCommunity = createStore(false);
/**
 * Filled by Launcher's handler in call order. beforeEach doesn't empty it, so the test does that
 * itself before it counts.
 */
const handledRequests: string[] = [];

function Launcher() {
  useAvailablePages();
  useHandleRequestedContent('newEntryForm', (kind) => void handledRequests.push(kind));
  return useSelectedTab('community');
}

const container = document.createElement('div');
const root = createRoot(container);
beforeEach(() => {
  // Without this global, React warns that the environment isn't set up for act.
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
  const Page = () => null;
  PAGES.set('community', {
    id: 'community',
    title: 'common.nav.community',
    Page,
    useIsAvailable: () => useStore(hasCommunity),
    tabs: [{ id: 'chat', title: 'community.tabs.chat' }],
  });
  PAGES.set('feedback', { id: 'feedback', title: 'common.nav.feedback', Page });
  resetNavigation();
  act(() => root.render(<Launcher />));
});

test('links ignore unavailable pages, and feedback goes to another page if the community is unavailable', () => {
  expect(canOpenActionLink('page:community')).toBe(false);
  act(() => openFeedbackForm('idea'));
  expect(getNavigationState().page).toBe('feedback');

  act(() => hasCommunity.set(true));
  expect(canOpenActionLink('page:community')).toBe(true);
  act(() => openActionLink('page:community'));
  expect(getNavigationState().page).toBe('community');
  // This streamer doesn't have the tab for moderators.
  act(() => goToPage('community', { tab: 'moderation' }));
  // Launcher renders the selected tab's id as its text. The page's tabs hold only "chat", so
  // asking for "moderation" must end there.
  expect(container.textContent).toBe('chat');
  // An open page handles each new intent exactly once, even if it is the same as the one before.
  handledRequests.length = 0;
  // Two equal requests must give two entries, so comparing the new kind with the last one wouldn't
  // be enough. The goToPage call after them carries no request and must add no third entry.
  act(() => openFeedbackForm('ticket'));
  act(() => openFeedbackForm('ticket'));
  act(() => goToPage('community'));
  expect(handledRequests).toEqual(['ticket', 'ticket']);
});
