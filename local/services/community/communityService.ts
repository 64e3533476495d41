import { asRecord, type UnknownRecord } from '../../../src/shared/fields.ts';
import type { Account } from '../accounts/accounts.ts';
import type { LocalServicesContext, ServiceFeature } from '../serviceContext.ts';
import { openNamespace, HandshakeError } from '../realtime/namespace.ts';
import { authenticateSocket } from '../realtime/authenticateSocket.ts';
import { leaveChannel } from './channelHandlers.ts';
import { CHANNELS, type ChannelId } from './channels.ts';
import * as REQUESTS from './communityHandlers.ts';
import { addExampleMessages } from './exampleMessages.ts';
import {
  type CommunityContext,
  createCommunityContext,
  SOCKET_ROOMS,
  type Client,
  type RequestHandlers,
  type RequestResult,
} from './communityContext.ts';
import { simulateMembers } from './simulateMembers.ts';
import { getSimulatedMember } from './members.ts';
import { getMemberOrVisitor } from './peopleDirectory.ts';
import { postMessage } from './postMessage.ts';
import { addOldTickets } from './ticketHandlers.ts';
import { MESSAGE_LIMITS, setReaction } from './messageHandlers.ts';

interface CommunityClosing {
  /** "staged": the community hasn't opened yet. "unavailable": it is closed for a while. */
  code: 'staged' | 'unavailable';
  message?: string;
  /** When launchers should connect again, in ms. */
  retryInMs?: number;
}

/** The simulated community: chat, suggestions, support tickets and moderation. */
export function createCommunityService(context: LocalServicesContext) {
  const { accounts, store } = context;
  /** By account id: the message to a streamer who was excluded from the community. */
  const revokedAccounts = store.getMap<string>('community-revoked');
  let currentClosing: CommunityClosing | null = null;
  let protocolVersion = 3;
  let runningCommunity:
    | {
        community: CommunityContext;
        memberSimulation: ReturnType<typeof simulateMembers>;
        requests: RequestHandlers;
      }
    | undefined;
  const getRunningCommunity = () => {
    if (!runningCommunity) throw new Error('The community opens with the realtime server');
    return runningCommunity;
  };

  function authorize(account: Account): Account {
    if (currentClosing) throw new HandshakeError('closed', { ...currentClosing });
    const message = revokedAccounts.get(account.id);
    if (message !== undefined) throw new HandshakeError('revoked', { code: 'revoked', message });
    return account;
  }

  function createWelcomeMessage(
    { chatLog, people, bans }: CommunityContext,
    account: Account,
    requests: RequestHandlers,
  ): object {
    const channels = CHANNELS.filter(({ id }) => id !== 'suggestions' || 'post:list' in requests);
    return {
      me: people.fromAccount(account),
      channels: channels.map((channel) => {
        const newestMessage =
          channel.id === 'suggestions' ? undefined : chatLog.listMessages(channel.id).at(-1);
        return { ...channel, ...(newestMessage && { last: { id: String(newestMessage.id) } }) };
      }),
      limits: MESSAGE_LIMITS,
      proto: protocolVersion,
      features: {
        replies: true,
        edit: true,
        reactions: true,
        names: true,
        forum: 'post:list' in requests,
        tickets: 'ticket:list' in requests,
      },
      ban: bans.findBan(account.id) ?? undefined,
    };
  }

  return {
    openNamespaces(realtime) {
      const community = createCommunityContext(realtime.io, context);
      addExampleMessages(community, (id) => `${new URL(realtime.roomUrl).origin}/playground/${id}`);
      const requests: RequestHandlers = Object.assign(
        {},
        ...Object.values(REQUESTS).map((createRequests) => createRequests(community)),
      );
      runningCommunity = { community, memberSimulation: simulateMembers(community), requests };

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
          socket.emit('chat:hello', createWelcomeMessage(community, account, requests));
        },
      );
    },
    testControls: {
      /**
       * Posts a message as one of the simulated members, or as an unknown person with this name. Returns the
       * message's id.
       */
      postInCommunity(member: string, channel: ChannelId, body: string, replyTo?: string): string {
        const newMessage = { channel, body, ...(replyTo && { replyTo: Number(replyTo) }) };
        return String(
          postMessage(getRunningCommunity().community, getMemberOrVisitor(member), newMessage).id,
        );
      },
      /**
       * Sends a request about a ticket or a suggestion, such as "ticket:reply", as a member or as an unknown person
       * with this name. Returns the reply.
       */
      sendCommunityRequest(
        member: string,
        request: string,
        payload: UnknownRecord,
      ): RequestResult | undefined {
        // These handlers don't use the socket, which simulated members lack.
        const client = getMemberOrVisitor(member) as Client;
        return getRunningCommunity().requests[request]?.(client, payload);
      },
      /** Returns everybody who is connected, with the channel that each has open. */
      listPeopleInCommunity(): { name: string; channel: string | null }[] {
        const { community } = getRunningCommunity();
        const findChannelOf = (id: string) =>
          CHANNELS.find((channel) => community.listPeopleIn(SOCKET_ROOMS.channel(channel.id)).includes(id))
            ?.id ?? null;
        return community
          .listPeopleIn(SOCKET_ROOMS.everybody)
          .map((id) => ({ name: community.people.findPerson(id)?.name ?? '?', channel: findChannelOf(id) }));
      },
      reactInCommunity(member: string, messageId: string, reaction: string, isOn = true): void {
        const { community } = getRunningCommunity();
        const message = community.chatLog.findMessage(messageId);
        if (message) setReaction(community, getSimulatedMember(member).id, message, reaction, isOn);
      },
      addOldTickets: (count: number): void => addOldTickets(getRunningCommunity().community, count),
      /** Closes the community for everybody, until `openCommunity` is called. */
      closeCommunity(reason: CommunityClosing = { code: 'staged' }): void {
        currentClosing = reason;
        getRunningCommunity().community.disconnect(SOCKET_ROOMS.everybody, reason.code, reason.message);
      },
      openCommunity: () => void (currentClosing = null),
      /** Excludes one account with a message. With null, the account can connect again. */
      excludeFromCommunity(email: string, message: string | null): void {
        const id = accounts.getAccountId(email);
        if (message === null) revokedAccounts.delete(id);
        else revokedAccounts.set(id, message);
        store.save();
        if (message !== null)
          getRunningCommunity().community.disconnect(SOCKET_ROOMS.person(id), 'revoked', message);
      },
      /** Sets the protocol version. In version 1, the chat had only plain messages. */
      setCommunityVersion(version: 1 | 3): void {
        protocolVersion = version;
        getRunningCommunity().community.disconnect(SOCKET_ROOMS.everybody, 'restart');
      },
    },
    close: () => runningCommunity?.memberSimulation.close(),
  } satisfies ServiceFeature;
}
