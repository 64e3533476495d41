import { SKIN_IDS } from '../../../../../shared/cosmetics.ts';
import { cosmeticLabel } from '../../../data/account/cosmetics.ts';
import { useWallet } from '../../../data/account/wallet.ts';
import { useTranslator } from '../../../i18n/index.ts';
import { SegmentedControl } from '../../../ui/SegmentedControl.tsx';
import { LabeledControl } from './LabeledControl.tsx';

interface SkinPickerProps {
  /** The id of the skin without "skin:", as stored in the widget's URL. "" for none. */
  value: string;
  onChange: (skin: string | null) => void;
}

// The value of the option that removes the skin.
const NO_SKIN = 'none';

/** Chooses a skin for the widget, from those that the streamer owns. */
export function SkinPicker({ value, onChange }: SkinPickerProps) {
  const t = useTranslator();
  const { wallet } = useWallet();
  if (!wallet) return null;
  const skins = SKIN_IDS.filter((id) => wallet.ownedCounts.has(id)).map((id) => ({
    value: id.slice('skin:'.length),
    label: cosmeticLabel(t, id),
  }));
  const label = t('shop.skin.label');
  return (
    <LabeledControl label={label}>
      {skins.length === 0 ? (
        <p className="text-xs text-gray-400">{t('shop.skin.get')}</p>
      ) : (
        <SegmentedControl
          title={label}
          value={skins.some((skin) => skin.value === value) ? value : NO_SKIN}
          onChange={(skin) => onChange(skin === NO_SKIN ? null : skin)}
          options={[{ value: NO_SKIN, label: t('shop.skin.none') }, ...skins]}
          className="self-start"
        />
      )}
    </LabeledControl>
  );
}
