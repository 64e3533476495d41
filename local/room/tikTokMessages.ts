import type { WebcastMessage } from 'tiktok-live-connector';
import type { LiveClientEvents } from '../../src/main/live/liveClient.ts';
import type { RoomEvent } from './roomEvents.ts';
import { ROOM_GIFTS, type RoomGift } from './roomGifts.ts';
import type { Viewer } from './viewers.ts';

/**
 * The type of a TikTok message, with all fields optional. The practice room only sends the fields that the
 * launcher reads.
 */
type DeepPartial<T> = T extends (infer Entry)[]
  ? DeepPartial<Entry>[]
  : T extends object
    ? { [Field in keyof T]?: DeepPartial<T[Field]> }
    : T;
type Message<Name extends keyof WebcastMessage> = DeepPartial<WebcastMessage[Name]>;

export type TikTokMessage = { event: keyof LiveClientEvents; record: unknown };

/**
 * Converts the room's events to the messages that TikTok would send. `baseUrl`: the URL of the server with
 * the room's pictures.
 */
export function createTikTokMessageConverter(baseUrl: string) {
  const toTikTokImage = (path: string) => ({ urlList: [`${baseUrl}/pictures/${path}`], uri: path });
  const getGiftImage = (gift: RoomGift) => toTikTokImage(`gift/${gift.picture}.svg`);

  const toTikTokUser = (viewer: Viewer) => ({
    id: viewer.id,
    displayId: viewer.handle,
    nickname: viewer.nickname,
    avatarThumb: toTikTokImage(`viewer/${viewer.handle}.svg`),
  });

  return {
    /** Returns undefined for "end" and "drop": they aren't messages, but close the connection. */
    toTikTokMessage(event: RoomEvent): TikTokMessage | undefined {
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
            user: toTikTokUser(viewer),
            gift: {
              id: String(gift.id),
              name: gift.name,
              diamondCount: gift.coins,
              type: gift.streak ? 1 : 2,
              combo: gift.streak,
              image: getGiftImage(gift),
            },
          };
          return { event: 'gift', record };
        }
        case 'like': {
          const record: Message<'WebcastLikeMessage'> = {
            common: { ...common, method: 'WebcastLikeMessage' },
            count: event.count,
            total: String(event.total),
            user: toTikTokUser(event.viewer),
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
            user: toTikTokUser(event.viewer),
          };
          return { event: 'follow', record };
        }
        case 'chat': {
          const record: Message<'WebcastChatMessage'> = {
            common: { ...common, method: 'WebcastChatMessage' },
            content: event.text,
            contentLanguage: event.viewer.language,
            user: toTikTokUser(event.viewer),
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

    /**
     * Returns the room's gift list. TikTok sends it through another API, in which the fields have other names
     * than in messages.
     */
    getGiftList: () =>
      ROOM_GIFTS.map((gift) => ({
        id: gift.id,
        name: gift.name,
        diamond_count: gift.coins,
        type: gift.streak ? 1 : 2,
        image: { url_list: getGiftImage(gift).urlList },
      })),
  };
}
