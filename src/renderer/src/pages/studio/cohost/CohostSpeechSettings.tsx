import { LANGUAGE_CODES, LANGUAGES } from '../../../../../shared/languages.ts';
import { localeInfo, type TextKey, useTranslator } from '../../../i18n/index.ts';
import { SectionLabel } from '../../../ui/SectionLabel.tsx';
import { SegmentedControl } from '../../../ui/SegmentedControl.tsx';
import { Select } from '../../../ui/Select.tsx';
import { changeCohostSettings, type CohostSettings } from './cohost.ts';
import { LabeledGroup, Note, CohostSection, LabeledToggle } from './CohostSection.tsx';

const PERSONAS = ['hype', 'chill', 'sassy'] as const;
const CHATTINESS_TEXTS = { 1: 'quiet', 2: 'normal', 3: 'chatty' } as const;

/** The names of the settings that are on or off. */
type OnOffSetting = {
  [Name in keyof CohostSettings]: CohostSettings[Name] extends boolean ? Name : never;
}[keyof CohostSettings];
/** The switches for what the co-host reacts to. */
const REACTION_SWITCHES: readonly (readonly [name: OnOffSetting, text: TextKey])[] = [
  ['replyToChat', 'studio.widgets.puddleCam.reply'],
  ['ignoreOwn', 'studio.puddle.talk.ignoreOwn'],
  ['readGifts', 'studio.puddle.talk.gifts'],
  ['follows', 'studio.puddle.talk.follows'],
  ['likes', 'studio.puddle.talk.likes'],
  ['gameMoments', 'studio.widgets.puddleCam.moments'],
  ['idleTalk', 'studio.puddle.talk.idle'],
  ['voice', 'studio.widgets.puddleCam.voice'],
];

/** Sets how the co-host talks, and about what. */
export function CohostSpeechSettings({ settings }: { settings: CohostSettings }) {
  const t = useTranslator();
  return (
    <CohostSection icon="reply" title={t('studio.puddle.talk.title')}>
      <div className="flex flex-wrap gap-x-6 gap-y-4">
        <LabeledGroup label={t('studio.widgets.puddleCam.persona')}>
          <SegmentedControl
            size="sm"
            value={settings.persona}
            onChange={(persona) => changeCohostSettings({ persona })}
            options={PERSONAS.map((value) => ({ value, label: t(`studio.widgets.puddleCam.${value}`) }))}
          />
        </LabeledGroup>
        <LabeledGroup label={t('studio.widgets.puddleCam.chat')}>
          <SegmentedControl
            size="sm"
            value={`${settings.chattiness}`}
            onChange={(level) => changeCohostSettings({ chattiness: Number(level) as 1 | 2 | 3 })}
            options={([1, 2, 3] as const).map((level) => ({
              value: `${level}` as const,
              label: t(`studio.widgets.puddleCam.${CHATTINESS_TEXTS[level]}`),
            }))}
          />
        </LabeledGroup>
      </div>
      <LabeledGroup label={t('studio.puddle.talk.lang')}>
        <Select
          label={t('studio.puddle.talk.lang')}
          value={settings.lang}
          onChange={(lang) => changeCohostSettings({ lang })}
          options={[
            {
              value: 'auto',
              label: t('studio.puddle.talk.langAuto', { language: localeInfo(t.locale).label }),
            },
            ...LANGUAGE_CODES.map((code) => ({ value: code, label: LANGUAGES[code].label })),
          ]}
          className="w-full max-w-64"
        />
        <Note>{t('studio.puddle.talk.langHint')}</Note>
      </LabeledGroup>
      <SectionLabel>{t('studio.puddle.talk.reacts')}</SectionLabel>
      <div className="flex flex-col gap-3">
        {REACTION_SWITCHES.map(([name, text]) => (
          <LabeledToggle
            key={name}
            label={t(text)}
            isOn={settings[name]}
            disabled={name === 'ignoreOwn' && !settings.replyToChat}
            onChange={(isOn) => changeCohostSettings({ [name]: isOn })}
          />
        ))}
      </div>
      <Note>{t('studio.puddle.talk.rules')}</Note>
    </CohostSection>
  );
}
