import { hasThreshold } from '../../../../../shared/actions/triggerTypes.ts';
import type { SoundRule, SoundTrigger } from '../../../../../shared/records/sounds.ts';
import { SOUND_TRIGGER_TYPES } from '../../../data/settings/readSounds.ts';
import {
  addSoundRule,
  changeSoundRule,
  removeSoundRule,
  useSoundAlerts,
} from '../../../data/settings/soundAlerts.ts';
import { useBundledSounds } from '../../../data/settings/bundledSounds.ts';
import { GiftField } from '../../../gifts/GiftField.tsx';
import { useTranslator } from '../../../i18n/index.ts';
import { Button } from '../../../ui/Button.tsx';
import { EmptyState } from '../../../ui/EmptyState.tsx';
import { IconButton } from '../../../ui/IconButton.tsx';
import { NumberStepper } from '../../../ui/NumberStepper.tsx';
import { Select } from '../../../ui/Select.tsx';
import { ROSE_GIFT_ID } from '../scene/testGift.ts';
import { SOUNDS_ACCENT } from './accent.ts';
import { SoundsPageSection } from './SoundsPageSection.tsx';
import { getTriggerUnit } from './soundRows.ts';
import { SoundSelect } from './SoundSelect.tsx';
import { useGetSoundName } from './useGetSoundName.ts';
import { TestSoundButton, VolumeField } from './VolumeField.tsx';

interface SoundRulesSectionProps {
  /** The game for which the sounds are. "*" stands for all games. */
  gameId: string;
  rules: readonly SoundRule[];
}

/** Sounds that don't belong to an action. Each has a trigger of its own, such as a gift. */
export function SoundRulesSection({ gameId, rules }: SoundRulesSectionProps) {
  const t = useTranslator();
  const { library } = useSoundAlerts();
  const { recordedSounds, synthesizedSounds } = useBundledSounds();
  const getFirstSoundId = () => {
    if (recordedSounds[0]) return `pack:${recordedSounds[0].id}`;
    return synthesizedSounds[0] ? `builtin:${synthesizedSounds[0].id}` : (library[0]?.id ?? '');
  };
  const add = () =>
    addSoundRule({ gameId, soundId: getFirstSoundId(), trigger: { type: 'gift', giftId: ROSE_GIFT_ID } });
  return (
    <SoundsPageSection
      icon="gift"
      title={t('sounds.extras.title')}
      text={t('sounds.extras.desc')}
      button={
        <Button size="sm" icon="plus" onClick={add}>
          {t('sounds.extras.add')}
        </Button>
      }
    >
      {rules.length === 0 ? (
        <EmptyState
          icon="speaker"
          accent={SOUNDS_ACCENT}
          title={t('sounds.extras.emptyTitle')}
          subtitle={t('sounds.extras.emptySubtitle')}
        />
      ) : (
        <ul className="flex flex-col gap-2">
          {rules.map((rule) => (
            <SoundRuleRow key={rule.id} rule={rule} />
          ))}
        </ul>
      )}
    </SoundsPageSection>
  );
}

function SoundRuleRow({ rule }: { rule: SoundRule }) {
  const t = useTranslator();
  const getSoundName = useGetSoundName();
  const trigger: SoundTrigger = rule.trigger ?? { type: 'gift' };
  const { type, giftId, threshold = 100, minCoins = 0 } = trigger;
  const setTrigger = (changes: Partial<SoundTrigger>) =>
    changeSoundRule(rule.id, { trigger: { ...trigger, ...changes } });
  /** Changes the type of trigger. The numbers stay, so that the streamer can return to the previous type. */
  const setType = (newType: SoundTrigger['type']) =>
    changeSoundRule(rule.id, {
      trigger: {
        type: newType,
        threshold,
        minCoins,
        ...(newType === 'gift' && { giftId: giftId ?? ROSE_GIFT_ID }),
      },
    });
  const hint = t(`sounds.triggers.${type}.hint`);
  return (
    <li className="flex flex-col gap-2 rounded-xl border border-white/8 bg-white/3 p-3">
      <div className="flex flex-wrap items-center gap-2 text-[11px] text-gray-400">
        <Select
          size="sm"
          label={t('actions.panel.modal.trigger')}
          value={type}
          onChange={setType}
          options={SOUND_TRIGGER_TYPES.map((value) => ({
            value,
            label: t(`sounds.triggers.${value}.label`),
          }))}
          className="w-44 max-w-full"
        />
        {type === 'gift' && (
          <GiftField giftId={giftId ?? null} onChange={(next) => setTrigger({ giftId: next })} />
        )}
        {type === 'anygift' && (
          <>
            {t('sounds.extras.atLeast')}
            <NumberStepper
              min={0}
              label={hint}
              value={minCoins}
              onChange={(next) => setTrigger({ minCoins: next })}
            />
            {t('sounds.extras.diamonds')}
          </>
        )}
        {hasThreshold(type) && (
          <>
            {t('sounds.extras.every')}
            <NumberStepper
              commitsOnBlur
              label={hint}
              value={threshold}
              onChange={(next) => setTrigger({ threshold: next })}
            />
            {getTriggerUnit(t, type)}
          </>
        )}
        <IconButton
          danger
          icon="trash"
          label={t('sounds.extras.remove')}
          onClick={() => removeSoundRule(rule.id)}
          className="ml-auto"
        />
      </div>
      <div className="flex flex-wrap items-center gap-x-4 gap-y-2">
        <SoundSelect
          soundId={rule.soundId}
          onChange={(soundId) => changeSoundRule(rule.id, { soundId })}
          label={t('sounds.extras.title')}
        />
        <VolumeField rule={rule} name={getSoundName(rule.soundId) || t('sounds.sound.thisRule')} />
        <span
          title={t('sounds.extras.cooldownHint')}
          className="inline-flex items-center gap-1.5 text-[11px] text-gray-400"
        >
          {t('sounds.extras.minGap')}
          <NumberStepper
            min={0}
            label={t('sounds.extras.minGap')}
            value={rule.cooldownMs}
            onChange={(cooldownMs) => changeSoundRule(rule.id, { cooldownMs })}
          />
          {t('sounds.extras.ms')}
        </span>
        <span className="ml-auto">
          <TestSoundButton rule={rule} />
        </span>
      </div>
    </li>
  );
}
