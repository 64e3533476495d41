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
import type { MentionNotice } from './unreadMarks.ts';

const ACK_MS = 10_000;
/** Who comes back within a minute finds the channel as it was. */
const LEAVE_MS = 60_000;
const QUIET_LEAVE_MS = 2_000;

let client: CommunityClient | null = null;
let account: string | null = null;
const holders = { foreground: 0, background: 0 };
let timer: ReturnType<typeof setTimeout> | undefined;

/** Null, or a rejection, while the account can't be reached: the refused token would only be refused again. */
export async function getCommunityToken({ refresh }: { refresh: boolean }): Promise<string | null> {
  const token = (await currentAccessToken()) ?? null;
  if (!refresh || token === null) return token;
  return (await renewSession(token)) === 'renewed' ? ((await currentAccessToken()) ?? null) : null;
}

/** For somebody who isn't looking at the launcher. */
function notifyMention({ channel, id, from, snippet, kind }: MentionNotice) {
  const isLooking = document.visibilityState === 'visible' && document.hasFocus();
  if (!getAppPrefs().notifications || isLooking) return;
  const t = createTranslator(getLocale());
  const title = kind === 'reply' ? 'community.notify.replyTitle' : 'community.notify.mentionTitle';
  window.api?.chatNotify({
    title: t(title, { name: from, channel: channelDisplayName(t, channel) }),
    body: snippet,
    channel,
    id,
  });
}

export function channelDisplayName(
  t: ReturnType<typeof createTranslator>,
  id: string,
  serverName = '',
): string {
  const key = `community.channels.names.${id}`;
  return t.has(key) ? t(key) : serverName || id;
}

/** Made when somebody first asks for it. */
export function getCommunityClient(): CommunityClient {
  if (client) return client;
  const made = createCommunityClient({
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
    ackTimeoutMs: ACK_MS,
    clock: {
      now: Date.now,
      after(ms, run) {
        const wait = setTimeout(run, ms);
        return () => clearTimeout(wait);
      },
    },
    storage: { read: readStoredText, write: writeStoredText },
    random: Math.random,
  });
  made.onMention(notifyMention);
  supabaseClient?.auth.onAuthStateChange((event, session) => {
    if (event === 'SIGNED_OUT') {
      clearTimeout(timer);
      made.stop();
      account = null;
    }
    if (event === 'TOKEN_REFRESHED' && session) void made.refreshAuth(session.access_token);
  });
  return (client = made);
}

export function syncCommunityKeepAlive(): void {
  clearTimeout(timer);
  if (account === null) return;
  const own = getCommunityClient();
  if (holders.foreground > 0) {
    own.setForeground(true);
    return own.start();
  }
  if (holders.background > 0 && !own.isRunning()) {
    own.setForeground(false);
    return own.start();
  }
  if (holders.background > 0 && !own.isForeground()) return;
  timer = setTimeout(
    () => {
      if (holders.foreground > 0) return;
      if (holders.background > 0) return own.setForeground(false);
      own.stop();
      account = null;
    },
    own.isForeground() ? LEAVE_MS : QUIET_LEAVE_MS,
  );
}

/**
 * Keeps the community connected for this account until the answer is called: "foreground" while a page shows it,
 * "background" for unread marks and mentions alone.
 */
export function keepCommunityConnected(userId: string, how: keyof typeof holders): () => void {
  const own = getCommunityClient();
  if (account !== userId) own.stop();
  account = userId;
  own.setAccount(userId);
  if (how === 'foreground') own.reclaimConnection();
  holders[how]++;
  syncCommunityKeepAlive();
  addEventListener('online', own.nudge);
  return () => {
    removeEventListener('online', own.nudge);
    holders[how] = Math.max(0, holders[how] - 1);
    syncCommunityKeepAlive();
  };
}

/** Pages draw once a frame, however much has arrived in it. */
const drawers = new Set<() => void>();
let frame = 0;
const drawSoon = () => {
  frame ||= requestAnimationFrame(() => {
    frame = 0;
    for (const draw of drawers) draw();
  });
};
let stopDrawing = () => {};
function subscribeByFrame(draw: () => void): () => void {
  const own = () => draw();
  drawers.add(own);
  if (drawers.size === 1) stopDrawing = getCommunityClient().subscribe(drawSoon);
  return () => {
    drawers.delete(own);
    if (drawers.size === 0) stopDrawing();
  };
}

export function useCommunity(): ChatState;
export function useCommunity<Part>(select: (state: ChatState) => Part): Part;
export function useCommunity<Part>(select?: (state: ChatState) => Part) {
  const { getState } = getCommunityClient();
  return useSyncExternalStore(subscribeByFrame, () => (select ? select(getState()) : getState()));
}
/** The same object until a number changes. */
export const useUnreadTotals = () => {
  const { unreadTotals } = getCommunityClient();
  return useSyncExternalStore(subscribeByFrame, unreadTotals);
};
