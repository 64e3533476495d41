import { getCommunityClient } from '../../../data/community/community.ts';
import { createTicketBadgeCount } from '../../../data/community/ticketBadge.ts';
import { useStore } from '../../../data/createStore.ts';

let badge: ReturnType<typeof createTicketBadgeCount> | undefined;

const getBadge = () => (badge ??= createTicketBadgeCount(getCommunityClient()));

/** The number on the badge of the support tickets. Only kept up to date while a component uses it. */
export const useTicketBadge = (): number => useStore(getBadge());
