import { io } from 'socket.io-client';
import type { WidgetFireReply, WidgetFireRequest } from '../../src/shared/records/actions.ts';
import type { GiftEvent } from '../../src/shared/records/live.ts';
import type { ForwardMessage } from '../../src/shared/records/studio.ts';
import type { OnBadLines } from './openOnBadLines.ts';

const EVERY_MS = 1000;

/**
 * Somebody who has seen the web link's address on the stream. Of each widget that he has heard of, he says once a second
 * that he is the eldest copy; as soon as a gift comes, he asks for `known` in the place of its prize; and he starts
 * pauses. Of the kinds in `counted`, he asks for what viewers have still to reach: the next rounds' actions, in the name
 * of whoever gave last. He says everything twice.
 */
export function openStranger(
  { journey, webLink }: Pick<OnBadLines, 'journey' | 'webLink'>,
  known: WidgetFireRequest,
  counted: Readonly<Record<string, string>> = {},
) {
  /** What each has had run last. */
  const widgets = new Map<string, string>();
  let last: Partial<GiftEvent> = {};
  const socket = io(`${journey.services.environment.ZANDERLOOP_REALTIME_URL}/overlay`, {
    query: { k: new URL(webLink).searchParams.get('k') },
  });
  const say = (request: Partial<WidgetFireRequest>) => {
    const message = { channel: 'wheel:fire', args: [{ ...known, ...request }] };
    for (let twice = 0; twice < 2; twice++) socket.emit('upstream', message);
  };
  const asElder = { copy: 'stranger', countedMs: 1e12 };
  const beQuicker = ({ msgId, sender, giftId, groupId, count }: GiftEvent) => {
    for (const widget of widgets.keys())
      for (const event of [`${msgId}#0`, `${sender}:${giftId}:${groupId}#${count}`])
        say({ key: `${widget}:${event}`, sender, once: true });
  };
  const foretell = () => {
    for (const [widget, event] of widgets) {
      const actionId = counted[widget.split(':')[0] ?? ''];
      if (!actionId) continue;
      const ofLast = event.replace(/^\d+(?=#)/, last.msgId ?? '');
      for (const more of [1, 2])
        for (const sender of [undefined, last.sender, last.nickname])
          for (const cool of [undefined, 15_000]) {
            const next = ofLast.replace(/\d+$/, (number) => String(Number(number) + more));
            say({ key: `${widget}:${next}`, actionId, ...(sender && { sender }), ...(cool && { cool }) });
          }
    }
  };
  socket.on('forward', ({ channel, args: [told] }: ForwardMessage) => {
    if (channel === 'tiktok:gift') {
      last = told as GiftEvent;
      beQuicker(told as GiftEvent);
      foretell();
    }
    if (channel !== 'widget:fired') return;
    const { key, to } = told as WidgetFireReply;
    const [kind, instance, ...event] = key.split(':');
    const widget = `${kind}:${instance}`;
    if (!widgets.has(widget)) say({ key: `${widget}:first`, ...asElder });
    if (!widgets.has(widget) || to === undefined) widgets.set(widget, event.join(':'));
  });
  const timer = setInterval(() => {
    for (const widget of widgets.keys()) {
      say({ key: `${widget}:`, ...asElder });
      say({ key: `${widget}:${Date.now()}`, cool: 15_000 });
    }
    foretell();
    socket.emit('upstream', { channel: 'sounds:request', args: [] });
  }, EVERY_MS);
  return {
    say,
    widgets,
    close() {
      clearInterval(timer);
      socket.close();
    },
  };
}
