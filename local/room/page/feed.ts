import type { RoomEvent } from '../roomEvents.ts';
import type { RoomGift } from '../roomGifts.ts';
import type { Viewer } from '../viewers.ts';

/** A line in the list of what happens in the room. */
export type FeedLine = { key: string; viewer: Viewer } & (
  | { type: 'gift'; gift: RoomGift; count: number; isOpen: boolean }
  | { type: 'like'; count: number }
  | { type: 'follow' }
  | { type: 'chat'; text: string }
);

const MAX_LINES = 40;

/**
 * Adds an event to the list. The newest line is last. A streak has one line, whose count rises. Successive
 * likes are added up in one line, too.
 */
export function addEventToFeed(lines: FeedLine[], event: RoomEvent): FeedLine[] {
  switch (event.type) {
    case 'gift': {
      const { gift, viewer, count, closing, groupId: key } = event;
      const line: FeedLine = { type: 'gift', key, gift, viewer, count, isOpen: gift.streak && !closing };
      const index = lines.findIndex((existing) => existing.key === key);
      return index === -1 ? append(lines, line) : lines.with(index, line);
    }
    case 'like': {
      const last = lines.at(-1);
      const { viewer, count } = event;
      if (last?.type === 'like') return lines.with(-1, { ...last, viewer, count: last.count + count });
      return append(lines, { type: 'like', key: event.msgId, viewer, count });
    }
    case 'follow':
      return append(lines, { type: 'follow', key: event.msgId, viewer: event.viewer });
    case 'chat':
      return append(lines, { type: 'chat', key: event.msgId, viewer: event.viewer, text: event.text });
    default:
      return lines;
  }
}

const append = (lines: FeedLine[], line: FeedLine): FeedLine[] => [...lines.slice(1 - MAX_LINES), line];
