import { fieldsOf } from '../../../../shared/fields.ts';
import { createStore } from '../createStore.ts';
import type { CommunityClient } from './communityClient.ts';
import { onCommunityOnline } from './onCommunityOnline.ts';
import { normalizeTickets, parseSupportTicket } from './tickets.ts';

/** The number of tickets with news, and for staff of those that wait for an answer. */
export function createTicketBadge(client: CommunityClient) {
  let waiting = 0;
  let unread = new Map<string, boolean>();
  const count = createStore(0, () => {
    const stops = [
      onCommunityOnline(
        client,
        () => void load(),
        ({ features }) => features.tickets,
      ),
      client.subscribe(recount),
      client.onBoardEvent((event, raw) => {
        const told = fieldsOf(raw);
        if (event === 'ticket:count' && typeof told.open === 'number') waiting = told.open;
        const ticket = event === 'ticket:updated' ? parseSupportTicket(told.ticket) : null;
        const isOwn = ticket?.userId === undefined || ticket.userId === client.getState().me?.id;
        if (ticket && isOwn) unread.set(ticket.id, ticket.unread);
        recount();
      }),
    ];
    return () => {
      for (const stop of stops) stop();
    };
  });
  function recount() {
    const { me, features } = client.getState();
    const own = [...unread.values()].filter(Boolean).length;
    count.set(features.tickets ? own + (me?.admin ? waiting : 0) : 0);
  }
  async function load() {
    const answer = await client.boardCall('ticket:list', {});
    if (!answer.ok) return;
    unread = new Map(normalizeTickets(answer.tickets).map(({ id, unread: isUnread }) => [id, isUnread]));
    recount();
  }
  return count;
}
