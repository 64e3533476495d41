import type { PuddleSettings } from '../../../../../shared/records/cohost.ts';
import { Icon } from '../../../icons/Icon.tsx';
import { useTranslator } from '../../../i18n/index.ts';
import { classes } from '../../../ui/classes.ts';
import { changeCohostSettings } from './cohost.ts';
import { Note, CohostSection } from './CohostSection.tsx';

type CharacterId = PuddleSettings['host'];

/** The characters that can appear as the co-host. */
const PUDDLE_HOSTS: readonly { id: CharacterId; name: string; art: string }[] = [
  { id: 'puddle', name: 'Puddle', art: 'studio/nav-puddle.webp' },
  { id: 'maya', name: 'Maya', art: 'puddle-hosts/maya.webp' },
  { id: 'leo', name: 'Leo', art: 'puddle-hosts/leo.webp' },
  { id: 'hana', name: 'Hana', art: 'puddle-hosts/hana.webp' },
];

/** Selects the character that appears as the co-host. */
export function CohostCharacterPicker({ selectedCharacterId }: { selectedCharacterId: CharacterId }) {
  const t = useTranslator();
  return (
    <CohostSection icon="faceSmile" title={t('studio.puddle.who.title')} text={t('studio.puddle.who.desc')}>
      <div role="radiogroup" aria-label={t('studio.puddle.who.title')} className="grid gap-2 sm:grid-cols-2">
        {PUDDLE_HOSTS.map((character) => (
          <HostChoiceButton
            key={character.id}
            name={character.name}
            art={character.art}
            tagline={t(`studio.puddle.who.tagline.${character.id}`)}
            isSelected={character.id === selectedCharacterId}
            onSelect={() => changeCohostSettings({ host: character.id })}
          />
        ))}
      </div>
      {selectedCharacterId !== 'puddle' && <Note>{t('studio.puddle.who.humanNote')}</Note>}
    </CohostSection>
  );
}

interface HostChoiceButtonProps {
  name: string;
  art: string;
  tagline: string;
  isSelected: boolean;
  onSelect: () => void;
}

const HostChoiceButton = ({ name, art, tagline, isSelected, onSelect }: HostChoiceButtonProps) => (
  <button
    type="button"
    role="radio"
    aria-checked={isSelected}
    onClick={onSelect}
    className={classes(
      'press-98 focus-ring flex items-center gap-3 rounded-xl border p-2.5 text-left',
      isSelected ? 'border-white/60 bg-white/8' : 'border-white/8 bg-white/3 hover:border-white/25',
    )}
  >
    <img
      src={art}
      alt=""
      draggable={false}
      className="size-14 shrink-0 rounded-full bg-linear-to-b from-[#4a4952] to-[#26252d] object-cover"
    />
    <span className="min-w-0 flex-1">
      <span className="block text-[13px] font-bold text-white">{name}</span>
      <span className="block text-[11px] leading-snug text-gray-400">{tagline}</span>
    </span>
    <Icon name="check" strokeWidth={2.5} className={classes('size-4 shrink-0', !isSelected && 'invisible')} />
  </button>
);
