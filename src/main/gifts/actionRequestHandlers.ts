import { randomInt } from 'node:crypto';
import { asRecord, asText } from '../../shared/fields.ts';
import type { GiftEvent } from '../../shared/records/live.ts';
import { createRateLimiter } from '../rateLimiter.ts';
import type { Clock } from '../clock.ts';
import type { Handlers } from '../ipc/handlers.ts';
import type { Launcher } from '../launcher.ts';
import { forwardToOverlays } from '../windows/forwardToOverlays.ts';
import type { CountedTriggerRunner, CountedTriggerRunnerDeps } from './countedTriggerRunner.ts';
import { createWidgetFireGate } from './widgetFireGate.ts';

const MAX_TEST_GIFTS = 100;
/**
 * Rate limit for "duplicate" and error replies to the hosted link, a scene's public web address: 100 at once,
 * then one every 200 ms. A widget that gets no reply repeats its request.
 */
const HOSTED_LINK_REPLY_BURST = 100;
const HOSTED_LINK_REPLY_INTERVAL_MS = 200;
/**
 * After a game has closed, widgets may still request its actions. These requests are kept for this long, in
 * ms. They run if the same game opens again in time.
 */
const REOPEN_TIMEOUT_MS = 60_000;

/**
 * Creates a gift for the test buttons in Studio. The game and the overlays get it like any other gift, but
 * the launcher doesn't count it or report it to the account.
 */
function createTestGift(giftId: number, rawCount: unknown, time: number): GiftEvent {
  const count = Math.min(MAX_TEST_GIFTS, Math.max(1, Math.trunc(Number(rawCount ?? 1)) || 1));
  const id = `studio-${time}-${randomInt(36 ** 6).toString(36)}`;
  return {
    giftId,
    name: 'studio test',
    rawName: 'Studio Test',
    count,
    sender: 'Zanderloop Studio',
    test: true,
    ...(count > 1 && { giftType: 1, msgId: id, groupId: id }),
  } as GiftEvent;
}

/**
 * Fires actions of the running game for widgets, such as the prize of a wheel, and for the launcher's test
 * buttons.
 */
export function createActionRequestHandlers(
  { game, windows, log }: Pick<Launcher, 'game' | 'windows' | 'log'>,
  {
    resolveActionId,
    playActionSound,
  }: Pick<CountedTriggerRunner, 'resolveActionId'> & Pick<CountedTriggerRunnerDeps, 'playActionSound'>,
  clock: Pick<Clock, 'now'>,
): Pick<Handlers, 'wheel:fire' | 'actions:test'> {
  const decideIfActionRuns = createWidgetFireGate(() => game.id, resolveActionId, clock);
  const mayReplyToHostedLink = createRateLimiter(
    clock,
    HOSTED_LINK_REPLY_BURST,
    HOSTED_LINK_REPLY_INTERVAL_MS,
  );
  /**
   * The game that was closed last, and the widgets' requests since then. They run if the same game opens
   * again before the time `expiresAt`.
   */
  let recentlyClosedGame = { gameId: '', expiresAt: 0, pendingRequests: [] as (() => void)[] };
  const canStillReopen = (gameId: string) =>
    gameId === recentlyClosedGame.gameId && clock.now() < recentlyClosedGame.expiresAt;
  game.subscribe((current, previous) => {
    const requests = current && canStillReopen(current.gameId) ? recentlyClosedGame.pendingRequests : [];
    recentlyClosedGame = {
      gameId: previous?.gameId ?? '',
      expiresAt: clock.now() + REOPEN_TIMEOUT_MS,
      pendingRequests: [],
    };
    for (const runAgain of requests) runAgain();
  });

  const runActionForWidget: Handlers['wheel:fire'] = (requester, request) => {
    const { isFromHostedLink } = requester;
    const { ok, reason, gameId, actionId, actionIdInGame, key, sender, src, reply } = decideIfActionRuns(
      request,
      isFromHostedLink,
    );
    if (ok) {
      game.send('actions:test-fire', {
        actionId: actionIdInGame,
        source: 'widget',
        ...(sender && { sender }),
      });
      playActionSound(actionId);
    }
    // Don't keep requests from the hosted link: a stranger could fill the memory with them.
    if (reason === 'no-game' && canStillReopen(gameId) && !isFromHostedLink)
      recentlyClosedGame.pendingRequests.push(() => runActionForWidget(requester, request));
    if (!ok && reason !== 'not-now' && isFromHostedLink && !mayReplyToHostedLink()) return;
    if (reply) forwardToOverlays(windows, 'widget:fired', reply);
    if (reason === 'not-now') return;
    if (reason !== 'duplicate') {
      const runningGameId = game.id;
      windows.sendToStudio('studio:widget-fire', { ok, reason, gameId, actionId, runningGameId, src });
    }
    log.log('widget-fire', {
      ok,
      reason,
      gameId,
      actionId,
      ...(ok && actionIdInGame !== actionId && { sent: actionIdInGame }),
      running: game.id,
      src,
      keyed: key !== '',
    });
  };

  return {
    'wheel:fire': runActionForWidget,
    'actions:test'(_sender, request) {
      const { gameId, actionId: rawActionId, giftId: rawGiftId, count } = asRecord(request);
      const actionId = asText(rawActionId);
      log.log('test', {
        gameId,
        actionId,
        giftId: rawGiftId,
        activeGameId: game.id,
        gameAlive: game.id !== null,
      });
      if (game.id === null || gameId !== game.id) return;
      if (actionId) {
        game.send('actions:test-fire', { actionId: resolveActionId(game.id, actionId), test: true });
        playActionSound(actionId);
        if (game.id === 'pixie-climb' && actionId === 'lightning')
          forwardToOverlays(windows, 'lightning:strike');
        return;
      }
      const giftId = Number.parseInt(String(rawGiftId), 10);
      if (!(giftId > 0)) return;
      const gift = createTestGift(giftId, count, clock.now());
      game.send('tiktok:gift', gift);
      windows.sendToOverlays('tiktok:gift', { ...gift, at: clock.now() });
    },
  };
}
