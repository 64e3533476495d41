import { useSyncExternalStore } from 'react';
import { io } from 'socket.io-client';
import { createTranslator, getLocale } from '../../i18n/index.ts';
import { renewSession } from '../account/accountSession.ts';
import { currentAccessToken, supabaseClient } from '../account/supabaseClient.ts';
import { REALTIME_URL } from '../account/webService.ts';
import { getAppPrefs } from '../settings/appPrefs.ts';
import { readStoredText, writeStoredText } from '../storedText.ts';
import { type CommunityClient, createCommunityClient } from './communityClient.ts';
import type { ChatState } from './chatState.ts';
import type { MentionNotice } from './unreadCounter.ts';

const ACK_TIMEOUT_MS = 10_000;
/**
 * How long the connection stays open after the last page has closed, in ms. If the streamer comes back
 * earlier, the channel is still loaded.
 */
const DISCONNECT_AFTER_MS = 60_000;
/** How long the connection stays open when no component needs the unread messages any more, in ms. */
const BACKGROUND_DISCONNECT_AFTER_MS = 2_000;

let client: CommunityClient | null = null;
let accountId: string | null = null;
/** How many components need the connection, by mode. */
const componentsNeedingConnection = { foreground: 0, background: 0 };
let disconnectTimer: ReturnType<typeof setTimeout> | undefined;

/**
 * Returns the access token. If `refresh` is true, the server has refused the current token, so the token is
 * renewed first. Returns null or rejects if that fails.
 */
export async function getCommunityToken({ refresh }: { refresh: boolean }): Promise<string | null> {
  const token = (await currentAccessToken()) ?? null;
  if (!refresh || token === null) return token;
  return (await renewSession(token)) === 'renewed' ? ((await currentAccessToken()) ?? null) : null;
}

/** Shows a system notification for a mention, unless the streamer is looking at the launcher. */
function notifyMention({ channel, id: messageId, from: senderName, snippet, kind }: MentionNotice) {
  const isLookingAtLauncher = document.visibilityState === 'visible' && document.hasFocus();
  if (!getAppPrefs().notifications || isLookingAtLauncher) return;
  const t = createTranslator(getLocale());
  const title = kind === 'reply' ? 'community.notify.replyTitle' : 'community.notify.mentionTitle';
  window.api?.chatNotify({
    title: t(title, { name: senderName, channel: channelDisplayName(t, channel) }),
    body: snippet,
    channel,
    id: messageId,
  });
}

/** A channel's translated name. For unknown channels, the server's name or the id. */
export function channelDisplayName(
  t: ReturnType<typeof createTranslator>,
  channelId: string,
  nameFromServer = '',
): string {
  const key = `community.channels.names.${channelId}`;
  return t.has(key) ? t(key) : nameFromServer || channelId;
}

/** Returns the community client. Creates it in the first call. */
export function getCommunityClient(): CommunityClient {
  if (client) return client;
  const newClient = createCommunityClient({
    serverUrl: REALTIME_URL,
    getToken: getCommunityToken,
    connect: (url, auth) =>
      io(url, {
        auth,
        autoConnect: false,
        forceNew: true,
        reconnectionDelay: 1_000,
        reconnectionDelayMax: 15_000,
        randomizationFactor: 0.5,
        timeout: 20_000,
      }),
    ackTimeoutMs: ACK_TIMEOUT_MS,
    clock: {
      now: Date.now,
      after(ms, run) {
        const timer = setTimeout(run, ms);
        return () => clearTimeout(timer);
      },
    },
    storage: { read: readStoredText, write: writeStoredText },
    random: Math.random,
  });
  newClient.onMention(notifyMention);
  supabaseClient?.auth.onAuthStateChange((event, session) => {
    if (event === 'SIGNED_OUT') {
      clearTimeout(disconnectTimer);
      newClient.stop();
      accountId = null;
    }
    if (event === 'TOKEN_REFRESHED' && session) void newClient.refreshAuth(session.access_token);
  });
  return (client = newClient);
}

/**
 * Starts or stops the connection, depending on which components need it now:
 * - If a page shows the community, connects at once.
 * - If only unread messages are counted, connects in the background.
 * - If no component needs the connection any more, disconnects after a pause.
 */
export function syncCommunityKeepAlive(): void {
  clearTimeout(disconnectTimer);
  if (accountId === null) return;
  const communityClient = getCommunityClient();
  if (componentsNeedingConnection.foreground > 0) {
    communityClient.setForeground(true);
    return communityClient.start();
  }
  if (componentsNeedingConnection.background > 0 && !communityClient.isRunning()) {
    communityClient.setForeground(false);
    return communityClient.start();
  }
  if (componentsNeedingConnection.background > 0 && !communityClient.isForeground()) return;
  disconnectTimer = setTimeout(
    () => {
      if (componentsNeedingConnection.foreground > 0) return;
      if (componentsNeedingConnection.background > 0) return communityClient.setForeground(false);
      communityClient.stop();
      accountId = null;
    },
    communityClient.isForeground() ? DISCONNECT_AFTER_MS : BACKGROUND_DISCONNECT_AFTER_MS,
  );
}

/**
 * Keeps the community connected for an account. Returns a function that ends this. "foreground": a page shows
 * the community. "background": only unread messages and mentions are needed.
 */
export function keepCommunityConnected(
  userId: string,
  mode: keyof typeof componentsNeedingConnection,
): () => void {
  const communityClient = getCommunityClient();
  if (accountId !== userId) communityClient.stop();
  accountId = userId;
  communityClient.setAccount(userId);
  if (mode === 'foreground') communityClient.reconnectIfTakenOver();
  componentsNeedingConnection[mode]++;
  syncCommunityKeepAlive();
  addEventListener('online', communityClient.nudge);
  return () => {
    removeEventListener('online', communityClient.nudge);
    componentsNeedingConnection[mode] = Math.max(0, componentsNeedingConnection[mode] - 1);
    syncCommunityKeepAlive();
  };
}

/** Components that show community data render at most once per frame, even if many messages arrive in it. */
const renderListeners = new Set<() => void>();
let frameRequest = 0;
const notifyNextFrame = () => {
  frameRequest ||= requestAnimationFrame(() => {
    frameRequest = 0;
    for (const listener of renderListeners) listener();
  });
};
let stopListening = () => {};
function subscribePerFrame(listener: () => void): () => void {
  const subscription = () => listener();
  renderListeners.add(subscription);
  if (renderListeners.size === 1) stopListening = getCommunityClient().subscribe(notifyNextFrame);
  return () => {
    renderListeners.delete(subscription);
    if (renderListeners.size === 0) stopListening();
  };
}

/** Returns the community's state, or the part of it that `select` returns. */
export function useChatState(): ChatState;
export function useChatState<Part>(select: (state: ChatState) => Part): Part;
export function useChatState<Part>(select?: (state: ChatState) => Part) {
  const { getState } = getCommunityClient();
  return useSyncExternalStore(subscribePerFrame, () => (select ? select(getState()) : getState()));
}
/**
 * The total number of unread messages and mentions. Returns the same object until one of the numbers changes.
 */
export const useUnreadTotals = () => {
  const { unreadTotals } = getCommunityClient();
  return useSyncExternalStore(subscribePerFrame, unreadTotals);
};
