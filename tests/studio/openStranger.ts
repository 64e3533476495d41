import { io } from 'socket.io-client';
import type { WidgetFireReply, WidgetFireRequest } from '../../src/shared/records/actions.ts';
import type { GiftEvent } from '../../src/shared/records/live.ts';
import type { ForwardMessage } from '../../src/shared/records/studio.ts';
import type { OnBadLines } from './openOnBadLines.ts';

const EVERY_MS = 1000;

/**
 * Somebody who has seen the web link's address on the stream. Of each widget that he has heard of, he says once a second
 * that he is the eldest copy; as soon as a gift comes, he asks for `known` in the place of its prize; and he starts
 * pauses. He says everything twice.
 */
export function openStranger(
  { road, webLink }: Pick<OnBadLines, 'road' | 'webLink'>,
  known: WidgetFireRequest,
) {
  const widgets = new Set<string>();
  const socket = io(`${road.world.environment.ZANDERLOOP_REALTIME_URL}/overlay`, {
    query: { k: new URL(webLink).searchParams.get('k') },
  });
  const say = (request: Partial<WidgetFireRequest>) => {
    const message = { channel: 'wheel:fire', args: [{ ...known, ...request }] };
    for (let twice = 0; twice < 2; twice++) socket.emit('upstream', message);
  };
  const asElder = { copy: 'stranger', countedMs: 1e12 };
  const beQuicker = ({ msgId, sender, giftId, groupId, count }: GiftEvent) => {
    for (const widget of widgets)
      for (const event of [`${msgId}#0`, `${sender}:${giftId}:${groupId}#${count}`])
        say({ key: `${widget}:${event}`, sender, once: true });
  };
  socket.on('forward', ({ channel, args: [told] }: ForwardMessage) => {
    if (channel === 'tiktok:gift') beQuicker(told as GiftEvent);
    if (channel !== 'widget:fired') return;
    const widget = (told as WidgetFireReply).key.split(':', 2).join(':');
    if (!widgets.has(widget)) say({ key: `${widget}:first`, ...asElder });
    widgets.add(widget);
  });
  const timer = setInterval(() => {
    for (const widget of widgets) {
      say({ key: `${widget}:`, ...asElder });
      say({ key: `${widget}:${Date.now()}`, cool: 15_000 });
    }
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
