/*
 * Answers the support ticket requests of a hall: listing, opening, reading, replying and changing
 * the status. `ticketRequests` takes its tickets and counters from the store, fills an empty map
 * with examples, and returns handlers that share one list of status change times. A reply or
 * status change first finds its ticket, then checks the input, then changes the kept object;
 * `tellAll` saves and sends the result, and `say` leads there for a new message. `addQuietTickets`
 * writes older tickets straight to the store without telling anybody.
 */
import { isRecord } from '../../../src/shared/fields.ts';
import { asText } from '../http/asText.ts';
import { type Asker, type Hall, PLACES, refuse, type Requests } from './hall.ts';
import { memberNamed, TEAM_MEMBER } from './members.ts';

interface KeptMessage {
  id: string;
  userId: string;
  staff: boolean;
  body: string;
  /** ISO */
  at: string;
  nonce?: string;
}
interface KeptTicket {
  id: string;
  userId: string;
  subject: string;
  category: string;
  /**
   * A message from the owner sets 'open', one from staff sets 'answered', and a status request
   * sets 'open' or 'closed'. A reply to a closed ticket thus takes it out of 'closed'.
   */
  status: string;
  meta?: object;
  at: string;
  updatedAt: string;
  nonce?: string;
  messages: KeptMessage[];
  /** Who has news to read. */
  unreadFor: ('user' | 'staff')[];
}

const CATEGORIES = ['bug', 'account', 'billing', 'game', 'other'];
const FIRST_NUMBER = 1_040;
const LEAST_SUBJECT = 3;
const MOST = 2_000;
const ANSWER_AFTER_MS = 6_000;
const ANSWER =
  'Thank you for telling us! We have what we need and are looking into it. You will read more here as soon as we know.';
const HOUR_MS = 3_600_000;
/** One change of a ticket's status after the other, with a rest. */
const STATUS = { changes: 5, windowMs: 5_000 };

const FIRST_TICKETS = [
  { who: 'emma_ontour', hoursAgo: 3, category: 'bug', subject: 'My like goal starts at 12', answer: null },
  { who: 'hugo.enlive', hoursAgo: 30, category: 'account', subject: 'New email address', answer: null },
  {
    who: 'aylin.k',
    hoursAgo: 220,
    category: 'billing',
    subject: 'An invoice for my tax office',
    answer: 'It is in your inbox now. Does it have all that they want?',
  },
  {
    who: 'kofi.plays',
    hoursAgo: 400,
    category: 'game',
    subject: 'Towers falls over by itself',
    answer: 'That was the wind. We have turned it down. Better now?',
  },
];

/** Answered ten days ago, and silent since. */
export function addQuietTickets({ ground }: Hall, count: number): void {
  const tickets = ground.store.map<KeptTicket>('community-tickets');
  const at = new Date(ground.now() - 240 * HOUR_MS).toISOString();
  for (let number = 1; number <= count; number++) {
    // Leaves the counter alone: a count of 3 writes '9001' to '9003', and a second call overwrites
    // them.
    const id = String(9_000 + number);
    tickets.set(id, {
      id,
      userId: memberNamed('kofi.plays').id,
      category: 'other',
      subject: `Old question ${number}`,
      at,
      updatedAt: at,
      status: 'answered',
      messages: [],
      unreadFor: [],
    });
  }
  ground.store.save();
}

/** Support tickets: each seen by who has opened it and by the staff. */
export function ticketRequests(hall: Hall): Requests {
  const { ground, people, tell } = hall;
  const { store, now } = ground;
  const tickets = store.map<KeptTicket>('community-tickets');
  const counter = store.map<number>('community-counter');
  // Held in memory and shared by all askers, so the limit runs across tickets and begins afresh
  // whenever `ticketRequests` is called.
  const changes: number[] = [];
  // A name without a kept number starts after `first`: 1,040 makes the first ticket '1041'.
  // Tickets and their messages count under separate names.
  const next = (what: string, first = 0) => {
    const number = (counter.get(what) ?? first) + 1;
    counter.set(what, number);
    return String(number);
  };
  const messageOf = (userId: string, staff: boolean, body: string, at = now()): KeptMessage => ({
    id: next('ticketMessage'),
    userId,
    staff,
    body,
    at: new Date(at).toISOString(),
  });

  if (tickets.size === 0) {
    for (const { who, hoursAgo, category, subject, answer } of FIRST_TICKETS) {
      const id = next('ticket', FIRST_NUMBER);
      const userId = memberNamed(who).id;
      const start = now() - hoursAgo * HOUR_MS;
      const at = new Date(start).toISOString();
      tickets.set(id, {
        id,
        userId,
        category,
        subject,
        at,
        updatedAt: at,
        status: answer ? 'answered' : 'open',
        messages: [
          messageOf(userId, false, `Hello! ${subject}. What can I do?`, start),
          ...(answer ? [messageOf(TEAM_MEMBER.id, true, answer, start + 60_000)] : []),
        ],
        unreadFor: answer ? [] : ['staff'],
      });
    }
    store.save();
  }

  // `forStaff` picks the view: it adds `userId` and `meta`, and asks whether 'staff' and not
  // 'user' is in `unreadFor`.
  const told = (ticket: KeptTicket, forStaff: boolean) => {
    const { id, subject, category, status, userId, meta, at, updatedAt, unreadFor } = ticket;
    return {
      id,
      subject,
      category,
      status,
      at,
      updatedAt,
      name: people.find(userId)?.name,
      ...(forStaff && { userId, meta }),
      unread: unreadFor.includes(forStaff ? 'staff' : 'user'),
    };
  };
  const toldMessage = (ticketId: string, { id, userId, staff, body, at }: KeptMessage) => ({
    id,
    ticketId,
    staff,
    body,
    at,
    name: people.find(userId)?.name,
  });
  const waiting = () => [...tickets.values()].filter(({ status }) => status === 'open').length;
  // Call it after the ticket has changed: it reads the ticket as it stands for both views and
  // counts the open ones anew, leaving out 'answered' and 'closed'.
  const tellAll = (ticket: KeptTicket) => {
    store.save();
    tell(PLACES.person(ticket.userId), 'ticket:updated', { ticket: told(ticket, false) });
    tell(PLACES.admins, 'ticket:updated', { ticket: told(ticket, true) });
    tell(PLACES.admins, 'ticket:count', { open: waiting() });
  };
  const say = (ticket: KeptTicket, message: KeptMessage) => {
    // One object serves both places, as a told message has no fields for staff alone.
    const news = { ticketId: ticket.id, message: toldMessage(ticket.id, message) };
    ticket.messages.push(message);
    // Each message hands the ticket to the other side by replacing `unreadFor` as a whole: after a
    // staff reply it is ['user'], whatever it was before.
    Object.assign(ticket, {
      status: message.staff ? 'answered' : 'open',
      updatedAt: message.at,
      unreadFor: [message.staff ? 'user' : 'staff'],
    });
    tell(PLACES.person(ticket.userId), 'ticket:message', news);
    tell(PLACES.admins, 'ticket:message', news);
    tellAll(ticket);
  };
  /** Somebody else's tickets aren't there. */
  const find = ({ admin, id: asker }: Asker, id: unknown) => {
    const ticket = tickets.get(asText(id));
    return ticket && (admin || ticket.userId === asker) ? ticket : undefined;
  };

  return {
    'ticket:list'(asker, { scope, status }) {
      const forStaff = scope === 'all';
      if (forStaff && !asker.admin) return refuse('forbidden');
      // Closed or not is all that `status` decides: for 'open', an 'answered' ticket passes too,
      // since false === false. `toSorted` gives a new array with the latest update first.
      const shown = [...tickets.values()]
        .filter((ticket) => forStaff || ticket.userId === asker.id)
        .filter((ticket) => status === undefined || (status === 'closed') === (ticket.status === 'closed'))
        .toSorted((one, other) => Date.parse(other.updatedAt) - Date.parse(one.updatedAt));
      if (asker.admin) setImmediate(() => asker.socket.emit('ticket:count', { open: waiting() }));
      return { tickets: shown.map((ticket) => told(ticket, forStaff)) };
    },
    'ticket:create'(asker, { subject: rawSubject, category, body: rawBody, meta, nonce }) {
      const known = [...tickets.values()].find(
        (ticket) => ticket.nonce === nonce && ticket.userId === asker.id,
      );
      if (known) return { ticket: told(known, false) };
      const [subject, body] = [asText(rawSubject).trim(), asText(rawBody).trim()];
      if (subject.length < LEAST_SUBJECT) return refuse('too-short');
      if (body === '') return refuse('empty');
      if (subject.length > 120 || body.length > MOST) return refuse('too-long');
      const first = messageOf(asker.id, false, body);
      const ticket: KeptTicket = {
        id: next('ticket', FIRST_NUMBER),
        userId: asker.id,
        subject,
        status: 'open',
        category: CATEGORIES.includes(asText(category)) ? asText(category) : 'other',
        ...(isRecord(meta) && { meta }),
        at: first.at,
        updatedAt: first.at,
        nonce: asText(nonce),
        messages: [first],
        unreadFor: ['staff'],
      };
      tickets.set(ticket.id, ticket);
      // The first message is already inside the ticket, so this goes past `say` and no
      // 'ticket:message' is sent for it.
      tellAll(ticket);
      // The team is quick on this day; unless somebody plays the team.
      setTimeout(() => {
        const isStaffed = hall.idsIn(PLACES.admins).length > 0;
        // Both are looked at when the timer fires: a length of 1 means that nobody has written
        // since, and one admin present is enough to leave the answer to them. `unref` lets the
        // process end without waiting for the timer.
        if (ticket.messages.length === 1 && !isStaffed) say(ticket, messageOf(TEAM_MEMBER.id, true, ANSWER));
      }, ANSWER_AFTER_MS).unref();
      return { ticket: told(ticket, false) };
    },
    'ticket:get'(asker, { id }) {
      const ticket = find(asker, id);
      if (!ticket) return refuse('not-found');
      const side = ticket.userId === asker.id ? 'user' : 'staff';
      if (ticket.unreadFor.includes(side)) {
        // Done before the answer is built, so the asker already gets unread: false, while the
        // others hear of it after this handler returns.
        ticket.unreadFor = ticket.unreadFor.filter((one) => one !== side);
        setImmediate(() => tellAll(ticket));
      }
      return {
        ticket: told(ticket, side === 'staff'),
        messages: ticket.messages.map((message) => toldMessage(ticket.id, message)),
      };
    },
    'ticket:reply'(asker, { id, body: rawBody, nonce }) {
      const ticket = find(asker, id);
      if (!ticket) return refuse('not-found');
      // An admin who replies in their own ticket counts as the user, so the ticket goes to 'open'
      // and not to 'answered'.
      const staff = ticket.userId !== asker.id;
      const answer = (message: KeptMessage) => ({
        message: toldMessage(ticket.id, message),
        ticket: told(ticket, staff),
      });
      const known = ticket.messages.find((message) => message.nonce === nonce && message.userId === asker.id);
      if (known) return answer(known);
      const body = asText(rawBody).trim();
      if (body === '') return refuse('empty');
      if (body.length > MOST) return refuse('too-long');
      const message = { ...messageOf(asker.id, staff, body), nonce: asText(nonce) };
      // Changes the ticket before `answer` reads it, so the returned ticket has the new status.
      say(ticket, message);
      return answer(message);
    },
    'ticket:status'(asker, { id, status: raw }) {
      const ticket = find(asker, id);
      const status = asText(raw);
      if (!ticket) return refuse('not-found');
      if (status !== 'open' && status !== 'closed') return refuse('invalid');
      // The fifth change from the end. With five changes between 10 s and 12 s, the first at 10 s,
      // another at 13 s gets retryAfterMs 2000; from 15 s on it passes.
      const first = changes.at(-STATUS.changes);
      const wait = first === undefined ? 0 : first + STATUS.windowMs - now();
      if (wait > 0) return refuse('rate', { retryAfterMs: wait });
      // Reached by accepted changes only, so a refused try doesn't lengthen the wait.
      changes.push(now());
      Object.assign(ticket, { status, updatedAt: new Date(now()).toISOString() });
      tellAll(ticket);
      return { ticket: told(ticket, ticket.userId !== asker.id) };
    },
  };
}
