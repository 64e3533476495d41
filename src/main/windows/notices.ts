import { Notification } from 'electron';
import { fieldsOf } from '../../shared/fields.ts';
import { systemClock } from '../clock.ts';
import type { Handlers } from '../hub/handlers.ts';
import type { Launcher } from '../launcher.ts';
import { iconFile } from './shippedFiles.ts';

const MINUTE = 60_000;
const CHAT = { most: 6, within: MINUTE, clickableFor: 10 * MINUTE };
const STREAK = { most: 2, within: 24 * 60 * MINUTE, clickableFor: 30 * MINUTE };

/** One line of at most `length` code points. Anything but a text is empty. */
export function clipNoticeText(text: unknown, length: number): string {
  if (typeof text !== 'string') return '';
  const characters = Array.from(text.replace(/\s+/g, ' ').trim());
  return characters.length <= length ? characters.join('') : `${characters.slice(0, length - 1).join('')}…`;
}

/** Answers whether one more may be shown now, and counts it. */
export function createNoticeLimit(most: number, within: number, now: () => number): () => boolean {
  let shownAt: number[] = [];
  return () => {
    shownAt = shownAt.filter((time) => now() - time < within);
    if (shownAt.length >= most) return false;
    shownAt.push(now());
    return true;
  };
}

export function readChatNotice(raw: unknown) {
  const { title, body, channel, id } = fieldsOf(raw);
  const notice = { title: clipNoticeText(title, 80), body: clipNoticeText(body, 180) };
  if (!notice.title || typeof channel !== 'string' || typeof id !== 'string') return null;
  return /^[a-z0-9-]{1,24}$/.test(channel) && /^\d{1,15}$/.test(id) ? { ...notice, channel, id } : null;
}

export function readStreakNotice(raw: unknown) {
  const { title, body } = fieldsOf(raw);
  const notice = { title: clipNoticeText(title, 80), body: clipNoticeText(body, 180) };
  return notice.title ? notice : null;
}

/** Desktop notifications. A click brings the launcher to the front and tells its page which one it was. */
export function createNotices(
  { surfaces, resourcesDir }: Launcher,
  now: () => number = systemClock.now,
): Pick<Handlers, 'chat:notify' | 'streak:notify'> {
  const createNoticeKind = ({ most, within, clickableFor }: typeof CHAT) => {
    const mayShow = createNoticeLimit(most, within, now);
    /**
     * A notification that nothing refers to is collected, and its click with it. Those that have slid away can still be
     * clicked, in the list that Windows keeps: so closing drops none.
     */
    const kept = new Set<Notification>();

    return ({ title, body }: { title: string; body: string }, onClick: () => void) => {
      if (!Notification.isSupported() || !mayShow()) return;
      const shown = new Notification({
        title,
        body,
        silent: false,
        icon: iconFile(resourcesDir),
      });
      const drop = () => void kept.delete(shown);
      kept.add(shown);
      setTimeout(drop, clickableFor).unref();
      shown.on('click', () => {
        drop();
        const window = surfaces.main;
        if (!window || window.isDestroyed()) return;
        if (window.isMinimized()) window.restore();
        window.show();
        window.focus();
        onClick();
      });
      shown.show();
    };
  };
  const showChat = createNoticeKind(CHAT);
  const showStreak = createNoticeKind(STREAK);

  return {
    'chat:notify'(_sender, raw) {
      const notice = readChatNotice(raw);
      if (!notice) return;
      const { channel, id } = notice;
      showChat(notice, () => surfaces.toMain('chat:notify-click', { channel, id }));
    },
    'streak:notify'(_sender, raw) {
      const notice = readStreakNotice(raw);
      if (notice) showStreak(notice, () => surfaces.toMain('streak:notify-click'));
    },
  };
}
