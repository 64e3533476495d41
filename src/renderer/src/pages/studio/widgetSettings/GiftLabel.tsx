import { useGiftCatalog } from '../../../data/gifts/giftCatalog.ts';
import { GiftPicture } from '../../../gifts/GiftPicture.tsx';

/** Shows the picture and the name of a gift. */
export function GiftLabel({ giftId, noneLabel }: { giftId: number; noneLabel: string }) {
  const gift = useGiftCatalog().byId.get(giftId);
  return (
    <>
      <GiftPicture gift={gift ?? null} className="size-6" />
      <span className="min-w-0 wrap-anywhere">{gift?.name ?? (giftId > 0 ? `#${giftId}` : noneLabel)}</span>
    </>
  );
}
