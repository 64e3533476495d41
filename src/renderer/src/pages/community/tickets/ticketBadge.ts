import { getCommunityClient } from '../../../data/community/community.ts';
import { createTicketBadge } from '../../../data/community/ticketBadge.ts';
import { useStore } from '../../../data/createStore.ts';

let badge: ReturnType<typeof createTicketBadge> | undefined;

const getBadge = () => (badge ??= createTicketBadge(getCommunityClient()));

/** What the way to the tickets counts; it follows them while something shows it. */
export const useTicketBadge = (): number => useStore(getBadge());
