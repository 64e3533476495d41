import { commonGifts } from '../../../shared/widgets/commonGifts.ts';
import { on } from './events.ts';
import { giftIs, giftName } from './gifts.ts';

export interface GiftInfo {
  /** "" as long as it is unknown. */
  name: string;
  /** The URL of the gift's picture; "" as long as it is unknown. */
  image: string;
}

/** Longer names are cut, because they would push aside the other words beside them. */
const MAX_NAME_LENGTH = 24;

/**
 * Calls back with the name and picture of a gift, now and whenever they change. They come from gifts that
 * viewers send, and from the actions that the streamer has bound to this gift. So a widget can show a gift
 * before anybody has sent it.
 */
export const onGiftInfo = (giftId: number, callback: (info: GiftInfo) => void): void => {
  let info: GiftInfo = { name: commonGifts.find((gift) => gift.id === giftId)?.name ?? '', image: '' };
  callback(info);
  if (!giftId) return;

  const update = (name: string, image: string): void => {
    const newInfo = {
      name: Array.from(name).slice(0, MAX_NAME_LENGTH).join('') || info.name,
      image: image || info.image,
    };
    if (newInfo.name === info.name && newInfo.image === info.image) return;
    info = newInfo;
    callback(info);
  };
  on('gift', (gift) => {
    if (giftIs(gift, giftId)) update(giftName(gift), gift.image ?? '');
  });
  on('images', (message) => {
    for (const binding of Object.values(message?.images ?? {})) {
      if (Number(binding?.giftId) === giftId) update(binding.name ?? '', binding.imageUrl ?? '');
    }
  });
};
