import { getCommunityClient } from '../data/community/community.ts';
import { type RequestedPageContent, goToPage, type PageId } from './navigation.ts';
import { getAvailablePages, useAvailablePages } from './useAvailablePages.ts';

/**
 * Feedback goes to the community, where staff can reply. If the community isn't available or its server
 * refuses the streamer, there is a separate feedback page. Returns undefined if neither page is available.
 */
const findFeedbackPage = (pages: { has: (id: PageId) => boolean }) => {
  const isRefused = pages.has('community') && getCommunityClient().getState().wasConnectionRefused;
  return (isRefused ? (['feedback'] as const) : (['community', 'feedback'] as const)).find((id) =>
    pages.has(id),
  );
};

/** Hide buttons for feedback while this is false. */
export const useCanSendFeedback = () => findFeedbackPage(useAvailablePages()) !== undefined;

/** Opens the form for an idea, or for a ticket that reports a problem. */
export function openFeedbackForm(kind: NonNullable<RequestedPageContent['newEntryForm']>) {
  const page = findFeedbackPage(getAvailablePages());
  if (page) goToPage(page, { newEntryForm: kind });
}
