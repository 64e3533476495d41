import { useSoundAlerts } from '../../../data/settings/soundAlerts.ts';
import { useBundledSounds } from '../../../data/settings/bundledSounds.ts';
import { useTranslator } from '../../../i18n/index.ts';
import { Select } from '../../../ui/Select.tsx';

interface SoundSelectProps {
  /** "" for no sound. */
  soundId: string;
  onChange: (soundId: string) => void;
  /** Tells screen readers what the sound is for. */
  label: string;
}

export function SoundSelect({ soundId, onChange, label }: SoundSelectProps) {
  const t = useTranslator();
  const { library } = useSoundAlerts();
  const { recordedSounds, synthesizedSounds } = useBundledSounds();
  return (
    <Select
      size="sm"
      label={label}
      value={soundId}
      onChange={onChange}
      options={[
        { value: '', label: t('sounds.sound.none') },
        ...recordedSounds.map(({ id, label: name, group }) => ({
          value: `pack:${id}`,
          label: t('sounds.sound.packOption', { name, group }),
        })),
        ...synthesizedSounds.map(({ id, label: name, group }) => ({
          value: `builtin:${id}`,
          label: t('sounds.sound.builtinOption', { name, group }),
        })),
        ...library.map(({ id, name }) => ({ value: id, label: t('sounds.sound.yoursOption', { name }) })),
      ]}
      className="w-52 max-w-full"
    />
  );
}
