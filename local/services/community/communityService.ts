import { asRecord } from '../../../src/shared/fields.ts';
import type { Account } from '../accounts/accounts.ts';
import type { ServiceContext, Feature } from '../serviceContext.ts';
import { openNamespace, HandshakeError } from '../realtime/namespace.ts';
import { authenticateSocket } from '../realtime/authenticateSocket.ts';
import { leaveChannel } from './channelRequests.ts';
import { CHANNELS, type ChannelId } from './channels.ts';
import * as REQUESTS from './communityRequests.ts';
import { addExampleMessages } from './exampleMessages.ts';
import {
  type CommunityContext,
  createCommunityContext,
  SOCKET_ROOMS,
  type Requests,
} from './communityContext.ts';
import { simulateMembers } from './simulateMembers.ts';
import { getMember } from './members.ts';
import { getSpeaker } from './people.ts';
import { postMessage } from './postMessage.ts';
import { addQuietTickets } from './ticketRequests.ts';
import { LIMITS, setReaction } from './writingRequests.ts';

interface Closure {
  /** "staged": the community hasn't opened yet. "unavailable": it is closed for a while. */
  code: 'staged' | 'unavailable';
  message?: string;
  /** When launchers should connect again, in ms. */
  retryInMs?: number;
}

/** The simulated community: chat, suggestions, support tickets and moderation. */
export function createCommunityService(context: ServiceContext) {
  const { accounts, store } = context;
  /** By account id: the message to a streamer who was excluded from the community. */
  const revokedAccounts = store.map<string>('community-revoked');
  let closure: Closure | null = null;
  let protocolVersion = 3;
  let running:
    | { community: CommunityContext; memberSimulation: ReturnType<typeof simulateMembers> }
    | undefined;
  const getRunning = () => {
    if (!running) throw new Error('The community opens with the realtime server');
    return running;
  };

  function authorize(account: Account): Account {
    if (closure) throw new HandshakeError('closed', { ...closure });
    const message = revokedAccounts.get(account.id);
    if (message !== undefined) throw new HandshakeError('revoked', { code: 'revoked', message });
    return account;
  }

  function createHello(
    { chatLog, people, bans }: CommunityContext,
    account: Account,
    requests: Requests,
  ): object {
    const channels = CHANNELS.filter(({ id }) => id !== 'suggestions' || 'post:list' in requests);
    return {
      me: people.fromAccount(account),
      channels: channels.map((channel) => {
        const newestMessage =
          channel.id === 'suggestions' ? undefined : chatLog.listMessages(channel.id).at(-1);
        return { ...channel, ...(newestMessage && { last: { id: String(newestMessage.id) } }) };
      }),
      limits: LIMITS,
      proto: protocolVersion,
      features: {
        replies: true,
        edit: true,
        reactions: true,
        names: true,
        forum: 'post:list' in requests,
        tickets: 'ticket:list' in requests,
      },
      ban: bans.find(account.id) ?? undefined,
    };
  }

  return {
    openNamespaces(realtime) {
      const community = createCommunityContext(realtime.io, context);
      running = { community, memberSimulation: simulateMembers(community) };
      addExampleMessages(community, (id) => `${new URL(realtime.roomUrl).origin}/playground/${id}`);
      const requests: Requests = Object.assign(
        {},
        ...Object.values(REQUESTS).map((createRequests) => createRequests(community)),
      );

      openNamespace(
        realtime,
        '/community',
        (socket) => authorize(authenticateSocket(accounts, socket)),
        (socket, account) => {
          const { id, admin } = community.people.fromAccount(account);
          // Each account can connect only one launcher. The newest replaces the previous one.
          community.disconnect(SOCKET_ROOMS.person(id), 'replaced');
          socket.data.personId = id;
          void socket.join([
            SOCKET_ROOMS.everybody,
            SOCKET_ROOMS.person(id),
            ...(admin ? [SOCKET_ROOMS.admins] : []),
          ]);
          for (const [name, handleRequest] of Object.entries(requests)) {
            socket.on(name, (payload: unknown, acknowledge: unknown) => {
              const client = { ...community.people.fromAccount(account), socket };
              const reply = { ok: true, ...handleRequest(client, asRecord(payload)) };
              if (typeof acknowledge === 'function') acknowledge(reply);
            });
          }
          socket.on('disconnect', () => leaveChannel(community, { socket }));
          socket.emit('chat:hello', createHello(community, account, requests));
        },
      );
    },
    control: {
      /**
       * Posts a message as one of the simulated members, or as an unknown person with this name. Returns the
       * message's id.
       */
      sayInCommunity(member: string, channel: ChannelId, body: string, replyTo?: string): string {
        const newMessage = { channel, body, ...(replyTo && { replyTo: Number(replyTo) }) };
        return String(postMessage(getRunning().community, getSpeaker(member), newMessage).id);
      },
      /** Returns everybody who is connected, with the channel that each has open. */
      peopleInCommunity(): { name: string; channel: string | null }[] {
        const { community } = getRunning();
        const findChannelOf = (id: string) =>
          CHANNELS.find((channel) => community.listPeopleIn(SOCKET_ROOMS.channel(channel.id)).includes(id))
            ?.id ?? null;
        return community
          .listPeopleIn(SOCKET_ROOMS.everybody)
          .map((id) => ({ name: community.people.find(id)?.name ?? '?', channel: findChannelOf(id) }));
      },
      reactInCommunity(member: string, messageId: string, reaction: string, isOn = true): void {
        const { community } = getRunning();
        const message = community.chatLog.find(messageId);
        if (message) setReaction(community, getMember(member).id, message, reaction, isOn);
      },
      addQuietTickets: (count: number): void => addQuietTickets(getRunning().community, count),
      /** Closes the community for everybody, until `openCommunity` is called. */
      closeCommunity(reason: Closure = { code: 'staged' }): void {
        closure = reason;
        getRunning().community.disconnect(SOCKET_ROOMS.everybody, reason.code, reason.message);
      },
      openCommunity: () => void (closure = null),
      /** Excludes one account with a message. With null, the account can connect again. */
      revokeCommunity(email: string, message: string | null): void {
        const id = accounts.getId(email);
        if (message === null) revokedAccounts.delete(id);
        else revokedAccounts.set(id, message);
        store.save();
        if (message !== null) getRunning().community.disconnect(SOCKET_ROOMS.person(id), 'revoked', message);
      },
      /** Sets the protocol version. In version 1, the chat had only plain messages. */
      speakCommunityVersion(version: 1 | 3): void {
        protocolVersion = version;
        getRunning().community.disconnect(SOCKET_ROOMS.everybody, 'restart');
      },
    },
    close: () => running?.memberSimulation.close(),
  } satisfies Feature;
}
