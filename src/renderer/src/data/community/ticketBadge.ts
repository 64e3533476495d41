import { asRecord } from '../../../../shared/fields.ts';
import { createStore } from '../createStore.ts';
import type { CommunityClient } from './communityClient.ts';
import { onCommunityOnline } from './onCommunityOnline.ts';
import { normalizeTickets, parseSupportTicket } from './tickets.ts';

/**
 * Returns a store with the number on the badge of the support tickets: the streamer's tickets with new
 * replies. For staff, it includes all tickets that wait for an answer.
 */
export function createTicketBadgeCount(client: CommunityClient) {
  let openTicketCountForStaff = 0;
  let isUnreadByTicketId = new Map<string, boolean>();
  const badgeCount = createStore(0, () => {
    const unsubscribers = [
      onCommunityOnline(
        client,
        () => void load(),
        ({ features }) => features.tickets,
      ),
      client.subscribe(recount),
      client.onBoardEvent((event, payload) => {
        const fields = asRecord(payload);
        if (event === 'ticket:count' && typeof fields.open === 'number')
          openTicketCountForStaff = fields.open;
        const ticket = event === 'ticket:updated' ? parseSupportTicket(fields.ticket) : null;
        const isOwnTicket = ticket?.userId === undefined || ticket.userId === client.getState().me?.id;
        if (ticket && isOwnTicket) isUnreadByTicketId.set(ticket.id, ticket.unread);
        recount();
      }),
    ];
    return () => {
      for (const stop of unsubscribers) stop();
    };
  });
  function recount() {
    const { me, features } = client.getState();
    const ownUnreadCount = [...isUnreadByTicketId.values()].filter(Boolean).length;
    badgeCount.set(features.tickets ? ownUnreadCount + (me?.admin ? openTicketCountForStaff : 0) : 0);
  }
  async function load() {
    const response = await client.boardCall('ticket:list', {});
    if (!response.ok) return;
    isUnreadByTicketId = new Map(
      normalizeTickets(response.tickets).map(({ id, unread: isUnread }) => [id, isUnread]),
    );
    recount();
  }
  return badgeCount;
}
