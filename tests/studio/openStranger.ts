import { io } from 'socket.io-client';
import type { WidgetFireReply, WidgetFireRequest } from '../../src/shared/records/actions.ts';
import type { ForwardMessage } from '../../src/shared/records/studio.ts';
import type { OnBadLines } from './openOnBadLines.ts';

const EVERY_MS = 1000;

/**
 * Somebody who has seen the web link's address on the stream. He says once a second that he is the eldest copy of each
 * widget that he has heard of.
 */
export function openStranger(
  { road, webLink }: Pick<OnBadLines, 'road' | 'webLink'>,
  known: WidgetFireRequest,
) {
  const widgets = new Set<string>();
  const socket = io(`${road.world.environment.ZANDERLOOP_REALTIME_URL}/overlay`, {
    query: { k: new URL(webLink).searchParams.get('k') },
  });
  const say = (request: Partial<WidgetFireRequest>) =>
    socket.emit('upstream', { channel: 'wheel:fire', args: [{ ...known, ...request }] });
  socket.on('forward', ({ channel, args: [told] }: ForwardMessage) => {
    if (channel === 'widget:fired') widgets.add((told as WidgetFireReply).key.split(':', 2).join(':'));
  });
  const timer = setInterval(() => {
    for (const widget of widgets) say({ key: `${widget}:`, copy: 'stranger', countedMs: 1e12 });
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
