import type { ReactNode } from 'react';
import type { GiftWithAliases } from '../../../data/gifts/buildGiftCatalog.ts';
import { useGiftPicker } from '../../../gifts/useGiftPicker.tsx';
import { classes } from '../../../ui/classes.ts';

interface GiftPickerButtonProps {
  /** The tooltip. */
  title: string;
  selectedGiftId?: number | null;
  onPick: (gift: GiftWithAliases) => void;
  className?: string;
  /** Shows the selected gift. */
  children: ReactNode;
}

/** A button that opens the gift picker. */
export function GiftPickerButton({
  title,
  selectedGiftId,
  onPick,
  className,
  children,
}: GiftPickerButtonProps) {
  const [giftPicker, openGiftPicker] = useGiftPicker(selectedGiftId, onPick);
  return (
    <>
      <button
        type="button"
        title={title}
        onClick={openGiftPicker}
        className={classes(
          'press-98 focus-ring flex min-w-0 items-center gap-2 rounded-lg border border-white/10 bg-field px-2.5 py-1.5 text-left text-xs font-semibold text-white hover:border-white/25',
          className,
        )}
      >
        {children}
      </button>
      {giftPicker}
    </>
  );
}
