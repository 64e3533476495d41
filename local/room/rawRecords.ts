import type { WebcastMessage } from 'tiktok-live-connector';
import type { LiveClientEvents } from '../../src/main/live/liveClient.ts';
import type { RoomEvent } from './roomEvents.ts';
import { ROOM_GIFTS, type RoomGift } from './roomGifts.ts';
import type { Viewer } from './viewers.ts';

/** Only the fields that somebody reads, under the names and types that TikTok's messages have. */
type Part<T> = T extends (infer Entry)[]
  ? Part<Entry>[]
  : T extends object
    ? { [Field in keyof T]?: Part<T[Field]> }
    : T;
type Message<Name extends keyof WebcastMessage> = Part<WebcastMessage[Name]>;

export type RawEvent = { event: keyof LiveClientEvents; record: unknown };

/** `base` is where the room's pictures are served. */
export function createRawRecords(base: string) {
  const image = (path: string) => ({ urlList: [`${base}/pictures/${path}`], uri: path });
  const giftImage = (gift: RoomGift) => image(`gift/${gift.picture}.svg`);

  const user = (viewer: Viewer) => ({
    id: viewer.id,
    displayId: viewer.handle,
    nickname: viewer.nickname,
    avatarThumb: image(`viewer/${viewer.handle}.svg`),
  });

  return {
    /** What the room itself tells, without "end" and "drop": these two happen to the connection. */
    of(event: RoomEvent): RawEvent | undefined {
      if (event.type === 'end' || event.type === 'drop') return undefined;
      const common = { msgId: event.msgId, createTime: String(Date.now()) };
      switch (event.type) {
        case 'gift': {
          const { gift, viewer, count, groupId, closing } = event;
          const record: Message<'WebcastGiftMessage'> = {
            common: { ...common, method: 'WebcastGiftMessage' },
            giftId: String(gift.id),
            groupId,
            repeatCount: count,
            comboCount: count,
            repeatEnd: closing ? 1 : 0,
            user: user(viewer),
            gift: {
              id: String(gift.id),
              name: gift.name,
              diamondCount: gift.coins,
              type: gift.streak ? 1 : 2,
              combo: gift.streak,
              image: giftImage(gift),
            },
          };
          return { event: 'gift', record };
        }
        case 'like': {
          const record: Message<'WebcastLikeMessage'> = {
            common: { ...common, method: 'WebcastLikeMessage' },
            count: event.count,
            total: String(event.total),
            user: user(event.viewer),
          };
          return { event: 'like', record };
        }
        case 'follow': {
          const record: Message<'WebcastSocialMessage'> = {
            common: {
              ...common,
              method: 'WebcastSocialMessage',
              displayText: { key: 'pm_main_follow_message_viewer_2' },
            },
            action: '1',
            followCount: String(event.followers),
            user: user(event.viewer),
          };
          return { event: 'follow', record };
        }
        case 'chat': {
          const record: Message<'WebcastChatMessage'> = {
            common: { ...common, method: 'WebcastChatMessage' },
            content: event.text,
            contentLanguage: event.viewer.language,
            user: user(event.viewer),
          };
          return { event: 'chat', record };
        }
        case 'viewers': {
          const record: Message<'WebcastRoomUserSeqMessage'> = {
            common: { ...common, method: 'WebcastRoomUserSeqMessage' },
            total: String(event.count),
          };
          return { event: 'roomUser', record };
        }
      }
    },

    /** The gift list comes from another door than the messages, and writes its names in another way. */
    giftList: () =>
      ROOM_GIFTS.map((gift) => ({
        id: gift.id,
        name: gift.name,
        diamond_count: gift.coins,
        type: gift.streak ? 1 : 2,
        image: { url_list: giftImage(gift).urlList },
      })),
  };
}
