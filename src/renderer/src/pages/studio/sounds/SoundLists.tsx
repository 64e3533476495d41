import { useState } from 'react';
import type { SoundLibraryItem } from '../../../../../shared/records/sounds.ts';
import { deleteSound, renameSound, useSoundAlerts } from '../../../data/settings/soundAlerts.ts';
import { previewSound, type BundledSound, useBundledSounds } from '../../../data/settings/bundledSounds.ts';
import { pluralText, useTranslator } from '../../../i18n/index.ts';
import { Button } from '../../../ui/Button.tsx';
import { IconButton } from '../../../ui/IconButton.tsx';
import { SectionLabel } from '../../../ui/SectionLabel.tsx';
import { TextInput } from '../../../ui/TextInput.tsx';
import { SoundsPageSection } from './SoundsPageSection.tsx';

/** Lists all sounds. Each has a button that plays it in Studio. */
export function SoundLists() {
  const t = useTranslator();
  const { recordedSounds, synthesizedSounds } = useBundledSounds();
  const { library, rules } = useSoundAlerts();
  return (
    <>
      {recordedSounds.length > 0 && (
        <SoundsPageSection
          icon="speaker"
          title={t('sounds.pack.title')}
          text={t('sounds.pack.desc', { count: recordedSounds.length })}
        >
          <SoundSet prefix="pack" sounds={recordedSounds} />
        </SoundsPageSection>
      )}
      <SoundsPageSection icon="speaker" title={t('sounds.builtins.title')} text={t('sounds.builtins.desc')}>
        {synthesizedSounds.length > 0 ? (
          <SoundSet prefix="builtin" sounds={synthesizedSounds} />
        ) : (
          <p className="text-xs text-gray-400">{t('sounds.builtins.unavailable')}</p>
        )}
      </SoundsPageSection>
      {library.length > 0 && (
        <SoundsPageSection icon="library" title={t('sounds.library.title')} text={t('sounds.library.desc')}>
          <ul className="flex flex-col divide-y divide-white/5">
            {library.map((sound) => (
              <LibrarySound
                key={sound.id}
                sound={sound}
                useCount={rules.filter(({ soundId }) => soundId === sound.id).length}
              />
            ))}
          </ul>
        </SoundsPageSection>
      )}
    </>
  );
}

function SoundSet({ prefix, sounds }: { prefix: 'pack' | 'builtin'; sounds: readonly BundledSound[] }) {
  const t = useTranslator();
  const groups = [...new Set(sounds.map(({ group }) => group))];
  return groups.map((group) => (
    <div key={group} className="flex flex-col gap-2">
      <SectionLabel lang="en">{group}</SectionLabel>
      <div className="flex flex-wrap gap-1.5">
        {sounds
          .filter((sound) => sound.group === group)
          .map(({ id, label }) => (
            <Button
              key={id}
              size="sm"
              icon="play"
              title={t('sounds.builtins.previewHere')}
              onClick={() => void previewSound(`${prefix}:${id}`)}
            >
              {label}
            </Button>
          ))}
      </div>
    </div>
  ));
}

function LibrarySound({ sound: { id, name }, useCount }: { sound: SoundLibraryItem; useCount: number }) {
  const t = useTranslator();
  const [newName, setNewName] = useState<string>();
  const rename = () => {
    if (newName !== undefined && newName !== name) renameSound(id, newName);
    setNewName(undefined);
  };
  return (
    <li className="flex items-center gap-3 py-1.5">
      <IconButton icon="play" label={t('sounds.library.preview')} onClick={() => void previewSound(id)} />
      <div className="min-w-0 flex-1">
        {newName === undefined ? (
          <button
            type="button"
            title={t('sounds.library.rename')}
            onClick={() => setNewName(name)}
            className="focus-ring max-w-full rounded-md border border-transparent px-2 py-1 text-left text-xs font-bold wrap-anywhere text-white hover:border-white/15"
          >
            {name}
          </button>
        ) : (
          <TextInput
            autoFocus
            value={newName}
            maxLength={60}
            aria-label={t('sounds.library.rename')}
            onChange={(event) => setNewName(event.target.value)}
            onBlur={rename}
            onKeyDown={(event) => {
              if (event.key === 'Enter') rename();
              if (event.key === 'Escape') setNewName(undefined);
            }}
            className="max-w-80 px-2! py-1! font-bold"
          />
        )}
      </div>
      <span className="text-[11px] text-gray-400">
        {useCount === 0
          ? t('sounds.library.unused')
          : pluralText(t, 'sounds.library.uses', useCount, { n: useCount })}
      </span>
      <IconButton
        danger
        icon="trash"
        label={
          useCount === 0
            ? t('sounds.library.delete')
            : pluralText(t, 'sounds.library.deleteWithRules', useCount, { n: useCount })
        }
        onClick={() => void deleteSound(id)}
      />
    </li>
  );
}
