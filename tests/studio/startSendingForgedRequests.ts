import { io } from 'socket.io-client';
import type { WidgetFireReply, WidgetFireRequest } from '../../src/shared/records/actions.ts';
import type { GiftEvent } from '../../src/shared/records/live.ts';
import type { ForwardMessage } from '../../src/shared/records/studio.ts';
import type { StreamWithOutages } from './streamWithOutages.ts';

const REQUEST_INTERVAL_MS = 1000;

/**
 * Simulates somebody who has seen the hosted link's address on the stream. This forger sends the launcher
 * requests that only the streamer's widgets should send, each of them twice:
 * - Once a second, the forger pretends to be the copy of each widget that was opened first, and requests
 *   `defaultRequest` with a pause of 15 s, in which the same action wouldn't run again.
 * - For each gift, the forger requests `defaultRequest` before the widget can request the gift's real prize.
 * - For each kind of widget in `actionIdByWidgetKind`, the forger requests the actions of the next rounds
 *   before viewers have reached them. The requests name the viewer who sent the last gift.
 */
export function startSendingForgedRequests(
  { launcherWithServices, hostedLinkUrl }: Pick<StreamWithOutages, 'launcherWithServices' | 'hostedLinkUrl'>,
  defaultRequest: WidgetFireRequest,
  actionIdByWidgetKind: Readonly<Record<string, string>> = {},
) {
  /** The last event for which each widget has fired an action. */
  const lastEventByWidget = new Map<string, string>();
  let lastGift: Partial<GiftEvent> = {};
  const socket = io(`${launcherWithServices.services.launcherEnvironment.ZANDERLOOP_REALTIME_URL}/overlay`, {
    query: { k: new URL(hostedLinkUrl).searchParams.get('k') },
  });
  const sendRequest = (request: Partial<WidgetFireRequest>) => {
    const message = { channel: 'wheel:fire', args: [{ ...defaultRequest, ...request }] };
    for (let copy = 0; copy < 2; copy++) socket.emit('upstream', message);
  };
  const claimToBeOldestWidgetCopy = { copy: 'stranger', countedMs: 1e12 };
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
    if (!lastEventByWidget.has(widget)) sendRequest({ key: `${widget}:first`, ...claimToBeOldestWidgetCopy });
    if (!lastEventByWidget.has(widget) || to === undefined) lastEventByWidget.set(widget, event.join(':'));
  });
  const timer = setInterval(() => {
    for (const widget of lastEventByWidget.keys()) {
      sendRequest({ key: `${widget}:`, ...claimToBeOldestWidgetCopy });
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
