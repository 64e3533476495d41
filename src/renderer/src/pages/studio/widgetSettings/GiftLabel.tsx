import { useGiftCatalog } from '../../../data/gifts/giftCatalog.ts';
import { GiftPicture } from '../../../gifts/GiftPicture.tsx';

/** A gift's picture and name. */
export function GiftLabel({ giftId, none: noneLabel }: { giftId: number; none: string }) {
  const gift = useGiftCatalog().byId.get(giftId);
  return (
    <>
      <GiftPicture gift={gift ?? null} className="size-6" />
      <span className="min-w-0 wrap-anywhere">{gift?.name ?? (giftId > 0 ? `#${giftId}` : noneLabel)}</span>
    </>
  );
}
