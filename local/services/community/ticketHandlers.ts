/*
 * Runs support tickets between streamers and the team: the returned handlers list, create, read
 * and answer them, and close or reopen them. Tickets live in one map of the store, and the
 * handlers change the kept objects in place. Changes then pass through `sendTicketUpdate`, which
 * saves and tells both the owner and the admins; replies reach it by way of `addMessage`. Numbers
 * for tickets and messages come from counters in the same store. When the handlers are created and
 * no ticket is kept, example tickets are written first.
 */
import { isRecord } from '../../../src/shared/fields.ts';
import { toText } from '../http/toText.ts';
import {
  type Client,
  type CommunityContext,
  SOCKET_ROOMS,
  createRefusal,
  type RequestHandlers,
} from './communityContext.ts';
import { getSimulatedMember, TEAM_MEMBER } from './members.ts';

interface TicketMessage {
  id: string;
  userId: string;
  staff: boolean;
  body: string;
  /** An ISO date. */
  at: string;
  nonce?: string;
}
interface Ticket {
  id: string;
  userId: string;
  subject: string;
  category: string;
  status: string;
  meta?: object;
  at: string;
  updatedAt: string;
  nonce?: string;
  messages: TicketMessage[];
  /** Who hasn't read the latest message: the streamer, the team, or nobody. */
  unreadFor: ('user' | 'staff')[];
}

const CATEGORIES = ['bug', 'account', 'billing', 'game', 'other'];
const FIRST_TICKET_NUMBER = 1_040;
const MIN_SUBJECT_LENGTH = 3;
const MAX_MESSAGE_LENGTH = 2_000;
const REPLY_DELAY_MS = 6_000;
const TEAM_REPLY =
  'Thank you for telling us! We have what we need and are looking into it. You will read more here as soon as we know.';
const HOUR_MS = 3_600_000;
/** How often a ticket's status can change in a time window. */
const STATUS_LIMIT = { changes: 5, windowMs: 5_000 };

const EXAMPLE_TICKETS = [
  { author: 'emma_ontour', hoursAgo: 3, category: 'bug', subject: 'My like goal starts at 12', answer: null },
  { author: 'hugo.enlive', hoursAgo: 30, category: 'account', subject: 'New email address', answer: null },
  {
    author: 'aylin.k',
    hoursAgo: 220,
    category: 'billing',
    subject: 'An invoice for my tax office',
    answer: 'It is in your inbox now. Does it have all that they want?',
  },
  {
    author: 'kofi.plays',
    hoursAgo: 400,
    category: 'game',
    subject: 'Towers falls over by itself',
    answer: 'That was the wind. We have turned it down. Better now?',
  },
];

/** Adds tickets that were answered ten days ago, for tests of a long list. */
export function addOldTickets({ serviceContext }: CommunityContext, count: number): void {
  const tickets = serviceContext.store.getMap<Ticket>('community-tickets');
  const at = new Date(serviceContext.now() - 240 * HOUR_MS).toISOString();
  for (let number = 1; number <= count; number++) {
    // These ids don't touch the counter: a count of 3 writes '9001' to '9003', and a second call
    // writes over the same ids.
    const id = String(9_000 + number);
    tickets.set(id, {
      id,
      userId: getSimulatedMember('kofi.plays').id,
      category: 'other',
      subject: `Old question ${number}`,
      at,
      updatedAt: at,
      status: 'answered',
      messages: [],
      unreadFor: [],
    });
  }
  serviceContext.store.save();
}

/** Support tickets. Streamers see only their own tickets, the team sees all. */
export function createTicketHandlers(community: CommunityContext): RequestHandlers {
  const { serviceContext, people, send } = community;
  const { store, now } = serviceContext;
  const tickets = store.getMap<Ticket>('community-tickets');
  const lastNumbers = store.getMap<number>('community-counter');
  const statusChangeTimes: number[] = [];
  // Counts up per counter name and stores the number before handing it out as text. `startNumber`
  // matters only until the name has a number of its own: 1,040 gives '1041', then '1042'.
  const getNextNumber = (counterName: string, startNumber = 0) => {
    const number = (lastNumbers.get(counterName) ?? startNumber) + 1;
    lastNumbers.set(counterName, number);
    return String(number);
  };
  const createMessage = (userId: string, isFromStaff: boolean, body: string, at = now()): TicketMessage => ({
    id: getNextNumber('ticketMessage'),
    userId,
    staff: isFromStaff,
    body,
    at: new Date(at).toISOString(),
  });

  // Runs only while no ticket is kept, so the examples aren't added again on top of kept ones.
  // Tickets that `addOldTickets` wrote earlier keep them out as well.
  if (tickets.size === 0) {
    for (const { author, hoursAgo, category, subject, answer } of EXAMPLE_TICKETS) {
      const id = getNextNumber('ticket', FIRST_TICKET_NUMBER);
      const userId = getSimulatedMember(author).id;
      const createdAt = now() - hoursAgo * HOUR_MS;
      const at = new Date(createdAt).toISOString();
      tickets.set(id, {
        id,
        userId,
        category,
        subject,
        at,
        updatedAt: at,
        status: answer ? 'answered' : 'open',
        messages: [
          createMessage(userId, false, `Hello! ${subject}. What can I do?`, createdAt),
          ...(answer ? [createMessage(TEAM_MEMBER.id, true, answer, createdAt + 60_000)] : []),
        ],
        unreadFor: answer ? [] : ['staff'],
      });
    }
    store.save();
  }

  // One ticket has two views. Staff also get `userId` and `meta`, and `unread` is worked out for
  // the side that reads: with unreadFor ['staff'] it is true for the team and false for the owner.
  const toTicketJson = (ticket: Ticket, forStaff: boolean) => {
    const { id, subject, category, status, userId, meta, at, updatedAt, unreadFor } = ticket;
    return {
      id,
      subject,
      category,
      status,
      at,
      updatedAt,
      name: people.findPerson(userId)?.name,
      ...(forStaff && { userId, meta }),
      unread: unreadFor.includes(forStaff ? 'staff' : 'user'),
    };
  };
  const toMessageJson = (ticketId: string, { id, userId, staff, body, at }: TicketMessage) => ({
    id,
    ticketId,
    staff,
    body,
    at,
    name: people.findPerson(userId)?.name,
  });
  const countOpenTickets = () => [...tickets.values()].filter(({ status }) => status === 'open').length;
  // Saves before it sends, so what clients hear about has already been handed to the store. The
  // owner's room gets the streamer view, without `meta`, and the admins' room gets the staff view.
  const sendTicketUpdate = (ticket: Ticket) => {
    store.save();
    send(SOCKET_ROOMS.person(ticket.userId), 'ticket:updated', { ticket: toTicketJson(ticket, false) });
    send(SOCKET_ROOMS.admins, 'ticket:updated', { ticket: toTicketJson(ticket, true) });
    send(SOCKET_ROOMS.admins, 'ticket:count', { open: countOpenTickets() });
  };
  // Adds a message and moves the ticket along with it: a staff message makes it 'answered' and
  // unread for the owner, an owner's makes it 'open' and unread for staff. The ticket is changed
  // before `sendTicketUpdate` reads it, or the old status and count would go out.
  const addMessage = (ticket: Ticket, message: TicketMessage) => {
    const messageUpdate = { ticketId: ticket.id, message: toMessageJson(ticket.id, message) };
    ticket.messages.push(message);
    Object.assign(ticket, {
      status: message.staff ? 'answered' : 'open',
      updatedAt: message.at,
      unreadFor: [message.staff ? 'user' : 'staff'],
    });
    send(SOCKET_ROOMS.person(ticket.userId), 'ticket:message', messageUpdate);
    send(SOCKET_ROOMS.admins, 'ticket:message', messageUpdate);
    sendTicketUpdate(ticket);
  };
  /** Returns a ticket if the client may see it. */
  const findTicket = ({ admin, id: clientId }: Client, id: unknown) => {
    // Somebody else's ticket gives the same undefined as an unknown id, so callers refuse both
    // with 'not-found' and the answer doesn't tell them apart.
    const ticket = tickets.get(toText(id));
    return ticket && (admin || ticket.userId === clientId) ? ticket : undefined;
  };

  return {
    'ticket:list'(client, { scope, status }) {
      const forStaff = scope === 'all';
      if (forStaff && !client.admin) return createRefusal('forbidden');
      // The status filter only tells closed from not closed: asking for 'open' also lists
      // 'answered' tickets, as neither side of the comparison is 'closed'. The latest update comes
      // first.
      const matchingTickets = [...tickets.values()]
        .filter((ticket) => forStaff || ticket.userId === client.id)
        .filter((ticket) => status === undefined || (status === 'closed') === (ticket.status === 'closed'))
        .toSorted((a, b) => Date.parse(b.updatedAt) - Date.parse(a.updatedAt));
      if (client.admin) setImmediate(() => client.socket.emit('ticket:count', { open: countOpenTickets() }));
      return { tickets: matchingTickets.map((ticket) => toTicketJson(ticket, forStaff)) };
    },
    'ticket:create'(client, { subject: rawSubject, category, body: rawBody, meta, nonce }) {
      // A repeated request with the same nonce gets the first ticket back instead of a second one.
      // The owner is compared too, as clients send the nonces and two of them could pick the same.
      const existingTicket = [...tickets.values()].find(
        (ticket) => ticket.nonce === nonce && ticket.userId === client.id,
      );
      if (existingTicket) return { ticket: toTicketJson(existingTicket, false) };
      const [subject, body] = [toText(rawSubject).trim(), toText(rawBody).trim()];
      if (subject.length < MIN_SUBJECT_LENGTH) return createRefusal('too-short');
      if (body === '') return createRefusal('empty');
      if (subject.length > 120 || body.length > MAX_MESSAGE_LENGTH) return createRefusal('too-long');
      // Made after the checks, so a refused request uses up no numbers. Its time also serves as
      // the ticket's `at` and `updatedAt`, so the three agree.
      const firstMessage = createMessage(client.id, false, body);
      const ticket: Ticket = {
        id: getNextNumber('ticket', FIRST_TICKET_NUMBER),
        userId: client.id,
        subject,
        status: 'open',
        category: CATEGORIES.includes(toText(category)) ? toText(category) : 'other',
        ...(isRecord(meta) && { meta }),
        at: firstMessage.at,
        updatedAt: firstMessage.at,
        nonce: toText(nonce),
        messages: [firstMessage],
        unreadFor: ['staff'],
      };
      tickets.set(ticket.id, ticket);
      sendTicketUpdate(ticket);
      // If no admin is connected, a simulated team member replies after a few seconds.
      setTimeout(() => {
        // Asked when the timer fires, not at creation, so an admin who joins within the 6 seconds
        // stops the automatic reply. So does a second message in the ticket. The timer is unref'd
        // and doesn't keep the process running.
        const isStaffed = community.listPeopleIn(SOCKET_ROOMS.admins).length > 0;
        if (ticket.messages.length === 1 && !isStaffed)
          addMessage(ticket, createMessage(TEAM_MEMBER.id, true, TEAM_REPLY));
      }, REPLY_DELAY_MS).unref();
      return { ticket: toTicketJson(ticket, false) };
    },
    'ticket:get'(client, { id }) {
      const ticket = findTicket(client, id);
      if (!ticket) return createRefusal('not-found');
      // Ownership decides, not the admin flag: an admin who opens their own ticket reads it as the
      // streamer.
      const readerSide = ticket.userId === client.id ? 'user' : 'staff';
      if (ticket.unreadFor.includes(readerSide)) {
        // Cleared before the answer is built, so the reader already gets unread: false; the rooms
        // hear of it once this handler has returned.
        ticket.unreadFor = ticket.unreadFor.filter((otherSide) => otherSide !== readerSide);
        setImmediate(() => sendTicketUpdate(ticket));
      }
      return {
        ticket: toTicketJson(ticket, readerSide === 'staff'),
        messages: ticket.messages.map((message) => toMessageJson(ticket.id, message)),
      };
    },
    'ticket:reply'(client, { id, body: rawBody, nonce }) {
      const ticket = findTicket(client, id);
      if (!ticket) return createRefusal('not-found');
      // `findTicket` lets in only the owner and admins, so whoever isn't the owner here is staff.
      const staff = ticket.userId !== client.id;
      const createReply = (message: TicketMessage) => ({
        message: toMessageJson(ticket.id, message),
        ticket: toTicketJson(ticket, staff),
      });
      const existingMessage = ticket.messages.find(
        (message) => message.nonce === nonce && message.userId === client.id,
      );
      if (existingMessage) return createReply(existingMessage);
      const body = toText(rawBody).trim();
      if (body === '') return createRefusal('empty');
      if (body.length > MAX_MESSAGE_LENGTH) return createRefusal('too-long');
      const message = { ...createMessage(client.id, staff, body), nonce: toText(nonce) };
      addMessage(ticket, message);
      return createReply(message);
    },
    'ticket:status'(client, { id, status: raw }) {
      const ticket = findTicket(client, id);
      const status = toText(raw);
      if (!ticket) return createRefusal('not-found');
      if (status !== 'open' && status !== 'closed') return createRefusal('invalid');
      // Looks five changes back. With changes at 0, 1, 2, 3 and 4 s, a request at 4.5 s finds 0
      // and must wait 500 ms; with fewer than five there is nothing to find and no wait.
      const earliestChange = statusChangeTimes.at(-STATUS_LIMIT.changes);
      const waitMs = earliestChange === undefined ? 0 : earliestChange + STATUS_LIMIT.windowMs - now();
      if (waitMs > 0) return createRefusal('rate', { retryAfterMs: waitMs });
      statusChangeTimes.push(now());
      Object.assign(ticket, { status, updatedAt: new Date(now()).toISOString() });
      sendTicketUpdate(ticket);
      return { ticket: toTicketJson(ticket, ticket.userId !== client.id) };
    },
  };
}
