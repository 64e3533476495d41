import { randomBytes } from 'node:crypto';
import { systemClock } from '../../../src/main/clock.ts';
import { createMessageHistory, type MessageHistory } from '../../../src/main/studio/link/messageHistory.ts';
import { type EventChannel, channelsReplayedToNewPages } from '../../../src/shared/channels.ts';
import { asRecord, asText } from '../../../src/shared/fields.ts';
import type { LocalServicesContext, ServiceFeature } from '../serviceContext.ts';
import { openNamespace, HandshakeError, type NamespaceDeps } from './namespace.ts';
import { authenticateSocket } from './authenticateSocket.ts';

/**
 * How long the hosted link still shows a scene after the launcher has lost its connection, in ms. Usually the
 * launcher reconnects sooner.
 */
const RECONNECT_MS = 120_000;

/** What a page receives when it opens: the scene, and the last message of each sticky channel. */
interface PublishedScene {
  scene: unknown;
  messagesForNewPages: Map<string, unknown>;
  /** The latest messages, for pages that reconnect. */
  recentMessages: MessageHistory<unknown>;
  /**
   * The id of the launcher's last message. After a lost connection, the launcher repeats everything newer.
   */
  lastLauncherMessageId?: string;
  /** Removes the scene, unless the launcher reconnects first. */
  removalTimer?: NodeJS.Timeout;
}

/** The name of the hosted links' keys in the file of saved data. */
const LINK_KEYS_STORE_NAME = 'overlay-keys';

/** The longest address of an element that the page accepts, in characters. */
const MAX_URL_LENGTH = 8192;

/**
 * Forwards a launcher's scene to the pages that show it on the web, at the hosted link. The link contains a
 * key. An account always keeps the same key, because the streamer has pasted the link into the streaming
 * software.
 */
export const createHostedLinkService = (context: LocalServicesContext) =>
  ({ openNamespaces: (realtime) => openHostedLinkNamespace(realtime, context) }) satisfies ServiceFeature;

function openHostedLinkNamespace(deps: NamespaceDeps, { accounts, store }: LocalServicesContext): void {
  const { io } = deps;
  const linkKeyByAccount = store.getMap<string>(LINK_KEYS_STORE_NAME);
  const publishedScenes = new Map<string, PublishedScene>();
  const getPublishedScene = (key: string) => {
    const publishedScene = publishedScenes.get(key) ?? {
      scene: { items: [] },
      messagesForNewPages: new Map<string, unknown>(),
      recentMessages: createMessageHistory<unknown>(systemClock),
    };
    publishedScenes.set(key, publishedScene);
    return publishedScene;
  };

  const getLinkKey = (accountId: string) => {
    let key = linkKeyByAccount.get(accountId);
    if (!key) {
      linkKeyByAccount.set(accountId, (key = randomBytes(16).toString('hex')));
      store.save();
    }
    return key;
  };

  openNamespace(
    deps,
    '/overlay',
    (socket) => {
      if (socket.handshake.query.role === 'publish') {
        return { key: getLinkKey(authenticateSocket(accounts, socket).id), isPublisher: true };
      }
      const key = String(socket.handshake.query.k ?? '');
      if (![...linkKeyByAccount.values()].includes(key))
        throw new HandshakeError('Unknown overlay link', { code: 'key' });
      return { key, isPublisher: false };
    },
    (socket, { key, isPublisher }) => {
      const publisherRoom = `publish:${key}`;
      const viewerRoom = `view:${key}`;
      if (isPublisher) {
        void socket.join(publisherRoom);
        socket.on('scene', (scene: unknown) => {
          getPublishedScene(key).scene = scene;
          const { recentMessages } = getPublishedScene(key);
          io.of('/overlay')
            .to(viewerRoom)
            .emit('scene', scene, recentMessages.createMessageId(recentMessages.getLastNumber()));
        });
        socket.on('forward', (message: unknown) => {
          const published = getPublishedScene(key);
          published.lastLauncherMessageId = asText(asRecord(message).id) ?? published.lastLauncherMessageId;
          const channel = channelsReplayedToNewPages.find((name) => name === asRecord(message).channel);
          if (channel) published.messagesForNewPages.set(channel, message);
          const recentMessage =
            !channel && published.recentMessages.add(asRecord(message).channel as EventChannel, message);
          io.of('/overlay')
            .to(viewerRoom)
            .emit(
              'forward',
              message,
              recentMessage ? published.recentMessages.createMessageId(recentMessage.number) : undefined,
            );
        });
        socket.on('disconnect', (reason) => {
          const removeScene = () => {
            if (io.of('/overlay').adapter.rooms.has(publisherRoom)) return;
            publishedScenes.delete(key);
            io.of('/overlay').to(viewerRoom).emit('scene', { items: [] });
          };
          if (reason === 'client namespace disconnect') return removeScene();
          const disconnectedScene = getPublishedScene(key);
          clearTimeout(disconnectedScene.removalTimer);
          disconnectedScene.removalTimer = setTimeout(removeScene, RECONNECT_MS).unref();
        });
        socket.emit('ready', {
          key,
          maxUrl: MAX_URL_LENGTH,
          heard: getPublishedScene(key).lastLauncherMessageId,
        });
        return;
      }
      void socket.join(viewerRoom);
      const published = publishedScenes.get(key);
      if (published) {
        const { heard: id } = asRecord(socket.handshake.auth);
        // `id` is the last message that the page has received. If the server has been restarted since this
        // message, it doesn't know the id, and sends all recent messages.
        const lastNumber =
          id === undefined
            ? published.recentMessages.getLastNumber()
            : (published.recentMessages.parseMessageId(id) ?? 0);
        socket.emit('scene', published.scene, published.recentMessages.createMessageId(lastNumber));
        for (const message of published.messagesForNewPages.values()) socket.emit('forward', message);
        for (const { channel, message, number } of published.recentMessages.getMessagesAfter(lastNumber))
          socket.emit(
            'forward',
            message,
            channel === 'widget:fired' ? undefined : published.recentMessages.createMessageId(number),
          );
      }
      socket.on('upstream', (message: unknown) => {
        io.of('/overlay').to(publisherRoom).emit('upstream', message);
      });
    },
  );
}
