import { useState } from 'react';
import type { GiftCatalogEntry } from '../../../shared/records/bindings.ts';
import { Icon } from '../icons/Icon.tsx';
import { classes } from '../ui/classes.ts';

interface GiftPictureProps {
  gift: Pick<GiftCatalogEntry, 'imageUrl'> | null;
  /** Sets the size of the picture. */
  className?: string;
}

/** A gift's picture, without its name. Shows an icon if there is no picture or it can't be loaded. */
export function GiftPicture({ gift, className = 'size-5' }: GiftPictureProps) {
  const [failedUrl, setFailedUrl] = useState('');
  const imageUrl = gift?.imageUrl;
  return imageUrl && imageUrl !== failedUrl ? (
    <img
      // With this key, React creates a new element for each picture. Otherwise the previous gift would stay
      // visible while the new picture loads.
      key={imageUrl}
      src={imageUrl}
      alt=""
      loading="lazy"
      draggable={false}
      onError={() => setFailedUrl(imageUrl)}
      className={classes('shrink-0 object-contain', className)}
    />
  ) : (
    <Icon name="gift" strokeWidth={1.5} className={classes('shrink-0 text-gray-500', className)} />
  );
}
