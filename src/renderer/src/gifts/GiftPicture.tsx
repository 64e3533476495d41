import { useState } from 'react';
import type { GiftCatalogEntry } from '../../../shared/records/bindings.ts';
import { Icon } from '../icons/Icon.tsx';
import { classes } from '../ui/classes.ts';

interface GiftPictureProps {
  gift: Pick<GiftCatalogEntry, 'imageUrl'> | null;
  /** Gives it its square box. */
  className?: string;
}

/** A gift box where there is no picture, or none that loads. The name stands beside it. */
export function GiftPicture({ gift, className = 'size-5' }: GiftPictureProps) {
  const [failed, setFailed] = useState('');
  const address = gift?.imageUrl;
  return address && address !== failed ? (
    <img
      // Never another gift's picture while this one loads.
      key={address}
      src={address}
      alt=""
      loading="lazy"
      draggable={false}
      onError={() => setFailed(address)}
      className={classes('shrink-0 object-contain', className)}
    />
  ) : (
    <Icon name="gift" strokeWidth={1.5} className={classes('shrink-0 text-gray-500', className)} />
  );
}
