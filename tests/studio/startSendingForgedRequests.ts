import { io } from 'socket.io-client';
import type { WidgetFireReply, WidgetFireRequest } from '../../src/shared/records/actions.ts';
import type { GiftEvent } from '../../src/shared/records/live.ts';
import type { ForwardMessage } from '../../src/shared/records/studio.ts';
import type { StreamWithOutages } from './streamWithOutages.ts';

const REQUEST_INTERVAL_MS = 1000;

/**
 * Simulates somebody who has seen the hosted link's address on the stream, and sends forged requests to the
 * launcher, each one twice:
 * - Once a second, it claims for each known widget to be the copy that was opened first, and requests a
 *   pause.
 * - For each gift, it requests `defaultRequest` in place of the prize.
 * - For each kind of widget in `actionIdByWidgetKind`, it requests the actions of the next rounds before
 *   viewers have reached them, in the name of the viewer who sent the last gift.
 */
export function startSendingForgedRequests(
  { journey, hostedLink }: Pick<StreamWithOutages, 'journey' | 'hostedLink'>,
  defaultRequest: WidgetFireRequest,
  actionIdByWidgetKind: Readonly<Record<string, string>> = {},
) {
  /** The last event for which each widget has fired an action. */
  const lastEventByWidget = new Map<string, string>();
  let lastGift: Partial<GiftEvent> = {};
  const socket = io(`${journey.services.launcherEnvironment.ZANDERLOOP_REALTIME_URL}/overlay`, {
    query: { k: new URL(hostedLink).searchParams.get('k') },
  });
  const sendRequest = (request: Partial<WidgetFireRequest>) => {
    const message = { channel: 'wheel:fire', args: [{ ...defaultRequest, ...request }] };
    for (let copy = 0; copy < 2; copy++) socket.emit('upstream', message);
  };
  const claimToBeFirstCopy = { copy: 'stranger', countedMs: 1e12 };
  const requestPrizesEarly = ({ msgId, sender, giftId, groupId, count }: GiftEvent) => {
    for (const widget of lastEventByWidget.keys())
      for (const event of [`${msgId}#0`, `${sender}:${giftId}:${groupId}#${count}`])
        sendRequest({ key: `${widget}:${event}`, sender, once: true });
  };
  const requestNextRounds = () => {
    for (const [widget, event] of lastEventByWidget) {
      const actionId = actionIdByWidgetKind[widget.split(':')[0] ?? ''];
      if (!actionId) continue;
      const eventOfLastGift = event.replace(/^\d+(?=#)/, lastGift.msgId ?? '');
      for (const roundsAhead of [1, 2])
        for (const sender of [undefined, lastGift.sender, lastGift.nickname])
          for (const cooldownMs of [undefined, 15_000]) {
            const nextEvent = eventOfLastGift.replace(/\d+$/, (number) =>
              String(Number(number) + roundsAhead),
            );
            sendRequest({
              key: `${widget}:${nextEvent}`,
              actionId,
              ...(sender && { sender }),
              ...(cooldownMs && { cool: cooldownMs }),
            });
          }
    }
  };
  socket.on('forward', ({ channel, args: [payload] }: ForwardMessage) => {
    if (channel === 'tiktok:gift') {
      lastGift = payload as GiftEvent;
      requestPrizesEarly(payload as GiftEvent);
      requestNextRounds();
    }
    if (channel !== 'widget:fired') return;
    const { key, to } = payload as WidgetFireReply;
    const [kind, instance, ...event] = key.split(':');
    const widget = `${kind}:${instance}`;
    if (!lastEventByWidget.has(widget)) sendRequest({ key: `${widget}:first`, ...claimToBeFirstCopy });
    if (!lastEventByWidget.has(widget) || to === undefined) lastEventByWidget.set(widget, event.join(':'));
  });
  const timer = setInterval(() => {
    for (const widget of lastEventByWidget.keys()) {
      sendRequest({ key: `${widget}:`, ...claimToBeFirstCopy });
      sendRequest({ key: `${widget}:${Date.now()}`, cool: 15_000 });
    }
    requestNextRounds();
    socket.emit('upstream', { channel: 'sounds:request', args: [] });
  }, REQUEST_INTERVAL_MS);
  return {
    sendRequest,
    lastEventByWidget,
    close() {
      clearInterval(timer);
      socket.close();
    },
  };
}
