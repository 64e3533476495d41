/*
 * Admits launchers to the `/community` namespace, passes their requests to handlers and offers
 * controls that act on the running community. `connect` has to run first, because it opens the
 * hall that most controls use through `inside`. A connection passes `admit`, joins its rooms, gets
 * its request listeners and is then greeted with the result of `helloFor`. The closing, the
 * revoked accounts and the version are shared: controls change them, and the next connection reads
 * them.
 */
import { fieldsOf } from '../../../src/shared/fields.ts';
import type { Account } from '../accounts/accounts.ts';
import type { Ground, Subject } from '../ground.ts';
import { openNamespace, Refused } from '../realtime/namespace.ts';
import { tokenHolder } from '../realtime/tokenHolder.ts';
import { leaveChannel } from './channelRequests.ts';
import { CHANNELS, type ChannelId } from './channels.ts';
import * as REQUESTS from './communityRequests.ts';
import { writeFirstTalk } from './firstTalk.ts';
import { type Hall, openHall, PLACES, type Requests } from './hall.ts';
import { liveInCommunity } from './memberLife.ts';
import { memberNamed } from './members.ts';
import { speakerNamed } from './people.ts';
import { say } from './say.ts';
import { addQuietTickets } from './ticketRequests.ts';
import { LIMITS, react } from './writingRequests.ts';

/**
 * A launcher that is refused while connecting receives this whole object. Those already connected
 * get only the code and the message, without `retryInMs`.
 */
interface Closing {
  /** Closed for all, or having a break. */
  code: 'staged' | 'unavailable';
  message?: string;
  /** When to come back, as the server wishes. */
  retryInMs?: number;
}

/** Chat, board, tickets and moderation: where streamers meet. */
export function community(ground: Ground) {
  // Revocations are kept in the store, whereas the closing and the version below exist only in
  // memory.
  const { accounts, store } = ground;
  /** By account: what it was told. */
  const revoked = store.map<string>('community-revoked');
  let closing: Closing | null = null;
  let version = 3;
  let opened: { hall: Hall; life: ReturnType<typeof liveInCommunity> } | undefined;
  const inside = () => {
    if (!opened) throw new Error('The community opens with the realtime server');
    return opened;
  };

  // The closing is checked first, so a revoked account is told about the closing while both apply.
  // The comparison with undefined makes an account count as revoked whatever its message says.
  function admit(account: Account): Account {
    if (closing) throw new Refused('closed', { ...closing });
    const message = revoked.get(account.id);
    if (message !== undefined) throw new Refused('revoked', { code: 'revoked', message });
    return account;
  }

  // The board is listed only if a handler for `post:list` exists, and `features.forum` follows the
  // same test, so the two agree.
  function helloFor({ talk, people, bans }: Hall, account: Account, requests: Requests): object {
    const channels = CHANNELS.filter(({ id }) => id !== 'suggestions' || 'post:list' in requests);
    return {
      me: people.ofAccount(account),
      channels: channels.map((channel) => {
        // The board has no messages in the chat log. A channel without messages gets no `last`
        // field.
        const newest = channel.id === 'suggestions' ? undefined : talk.inChannel(channel.id).at(-1);
        return { ...channel, ...(newest && { last: { id: String(newest.id) } }) };
      }),
      limits: LIMITS,
      proto: version,
      features: {
        replies: true,
        edit: true,
        reactions: true,
        names: true,
        forum: 'post:list' in requests,
        tickets: 'ticket:list' in requests,
      },
      ban: bans.of(account.id) ?? undefined,
    };
  }

  return {
    connect(realtime) {
      const hall = openHall(realtime.io, ground);
      opened = { hall, life: liveInCommunity(hall) };
      writeFirstTalk(hall, (id) => `${new URL(realtime.roomUrl).origin}/playground/${id}`);
      // Merges the handlers of all modules into one object by request name. If two modules used
      // the same name, one would silently replace the other.
      const requests: Requests = Object.assign({}, ...Object.values(REQUESTS).map((bring) => bring(hall)));

      openNamespace(
        realtime,
        '/community',
        (socket) => admit(tokenHolder(accounts, socket)),
        (socket, account) => {
          const { id, admin } = hall.people.ofAccount(account);
          // One launcher an account: the newest.
          hall.sendAway(PLACES.person(id), 'replaced');
          socket.data.personId = id;
          // Joins only after the earlier connection was sent away. In the other order, this socket
          // would be in the person's room already and would be sent away too.
          void socket.join([PLACES.everybody, PLACES.person(id), ...(admin ? [PLACES.admins] : [])]);
          for (const [name, answer] of Object.entries(requests)) {
            socket.on(name, (payload: unknown, acknowledge: unknown) => {
              // Looked up again for each request, so handlers see the person as they are now and
              // not as they were on connecting.
              const asker = { ...hall.people.ofAccount(account), socket };
              // `ok: true` comes first, so that a handler's own `ok: false` overrides it.
              const reply = { ok: true, ...answer(asker, fieldsOf(payload)) };
              if (typeof acknowledge === 'function') acknowledge(reply);
            });
          }
          socket.on('disconnect', () => leaveChannel(hall, { socket }));
          // Sent last, when the listeners are in place, so a launcher can send requests as soon as
          // it is greeted.
          socket.emit('chat:hello', helloFor(hall, account, requests));
        },
      );
    },
    control: {
      /** As one of the members, or as anybody else of this name. Answers the message's id. */
      sayInCommunity(member: string, channel: ChannelId, body: string, replyTo?: string): string {
        // Launchers and tests use ids as text, but the log uses numbers: "12" becomes 12.
        const line = { channel, body, ...(replyTo && { replyTo: Number(replyTo) }) };
        return String(say(inside().hall, speakerNamed(member), line).id);
      },
      /** Who is connected, and the channel that they look into. */
      peopleInCommunity(): { name: string; channel: string | null }[] {
        const { hall } = inside();
        // Returns the first channel, in the launcher's order, whose room contains the person, or
        // null if none does.
        const look = (id: string) =>
          CHANNELS.find((channel) => hall.idsIn(PLACES.channel(channel.id)).includes(id))?.id ?? null;
        return hall
          .idsIn(PLACES.everybody)
          .map((id) => ({ name: hall.people.find(id)?.name ?? '?', channel: look(id) }));
      },
      reactInCommunity(member: string, messageId: string, reaction: string, isOn = true): void {
        const { hall } = inside();
        const message = hall.talk.find(messageId);
        // An id that matches no message is ignored.
        if (message) react(hall, memberNamed(member).id, message, reaction, isOn);
      },
      addQuietTickets: (count: number): void => addQuietTickets(inside().hall, count),
      /** For everybody, until it opens again. */
      closeCommunity(why: Closing = { code: 'staged' }): void {
        // Set before anybody is sent away, so a launcher that reconnects at once is already
        // refused.
        closing = why;
        inside().hall.sendAway(PLACES.everybody, why.code, why.message);
      },
      openCommunity: () => void (closing = null),
      /** For one account: null lets it in again. */
      revokeCommunity(email: string, message: string | null): void {
        const id = accounts.idOf(email);
        if (message === null) revoked.delete(id);
        else revoked.set(id, message);
        store.save();
        // Only a revocation ends connections. Lifting one just lets the next attempt through.
        if (message !== null) inside().hall.sendAway(PLACES.person(id), 'revoked', message);
      },
      /** 1 is what the chat began with: plain messages. */
      speakCommunityVersion(next: 1 | 3): void {
        // Launchers learn the version from the greeting, so they are all sent away to connect
        // again.
        version = next;
        inside().hall.sendAway(PLACES.everybody, 'restart');
      },
    },
    // Does nothing if `connect` never ran.
    close: () => opened?.life.close(),
  } satisfies Subject;
}
