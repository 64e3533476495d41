import { useEffect } from 'react';
import { useTranslator } from '../../../i18n/index.ts';
import { StatusDot } from '../../../ui/StatusDot.tsx';
import { Toggle } from '../../../ui/Toggle.tsx';
import {
  changeCohostSettings,
  type CohostInfo,
  keepCohostServiceConnected,
  useCohostState,
} from './cohost.ts';
import { getCohostStatus } from './cohostTexts.ts';
import { Note, CohostSection } from './CohostSection.tsx';
import { CohostSpeechSettings } from './CohostSpeechSettings.tsx';
import { CohostCharacterTestCard } from './CohostCharacterTestCard.tsx';
import { PlacementCard } from './PlacementCard.tsx';
import { CohostCharacterPicker } from './CohostCharacterPicker.tsx';

/**
 * The page about the co-host, a character that talks with viewers on the stream. It contains the co-host's
 * settings, and a preview to test them.
 */
export function PuddlePanel() {
  const t = useTranslator();
  const cohost = useCohostState((state) => state.cohost);
  useEffect(() => keepCohostServiceConnected(), []);
  if (!cohost) return <p className="p-6 text-xs text-gray-400">{t('studio.puddle.loading')}</p>;
  return (
    <div className="@container max-w-6xl p-6 pb-foot-6">
      <div className="grid items-start gap-4 @3xl:grid-cols-[3fr_2fr]">
        <div className="flex min-w-0 flex-col gap-4">
          <StatusCard cohost={cohost} />
          <CohostCharacterPicker selectedCharacterId={cohost.prefs.host} />
          <PlacementCard cohost={cohost} />
          <StreamerModeCard cohost={cohost} />
          <CohostSpeechSettings settings={cohost.prefs} />
        </div>
        <div className="min-w-0 @3xl:sticky @3xl:top-6">
          <CohostCharacterTestCard />
        </div>
      </div>
    </div>
  );
}

function StatusCard({ cohost }: { cohost: CohostInfo }) {
  const t = useTranslator();
  const isServiceOffline = useCohostState((state) => state.isServiceOffline);
  const { tone, text, isLive = false } = getCohostStatus(cohost, isServiceOffline);
  return (
    <CohostSection
      icon="sparkles"
      title={t('studio.puddle.title')}
      text={t('studio.puddle.intro')}
      headerControl={
        <Toggle
          label={t('studio.puddle.switchLabel')}
          checked={cohost.prefs.on}
          onChange={(on) => changeCohostSettings({ on })}
          className="mt-1.5"
        />
      }
    >
      <p role="status" className="flex items-center gap-2.5 text-xs font-semibold text-gray-100">
        <StatusDot tone={tone} pulse={isLive} />
        {t(text)}
      </p>
      <Note>{t('studio.puddle.rules')}</Note>
    </CohostSection>
  );
}

/**
 * The switch for streamer mode, in which the co-host keeps the conversation going by itself. Only some
 * accounts can use this mode.
 */
function StreamerModeCard({ cohost: { prefs, status } }: { cohost: CohostInfo }) {
  const t = useTranslator();
  const streamer = status.state?.streamer;
  if (!streamer?.allowed) return null;
  const { held, on } = streamer;
  return (
    <CohostSection
      icon="megaphone"
      title={t('studio.puddle.streamer.title')}
      text={t('studio.puddle.streamer.desc')}
      headerControl={
        <span className="mt-1.5 flex items-center gap-3">
          <span className="rounded-md bg-white/10 px-1.5 py-0.5 text-[10px] font-bold text-gray-200">
            {t('studio.puddle.streamer.badge')}
          </span>
          <Toggle
            label={t('studio.puddle.streamer.switchLabel')}
            checked={prefs.streamer}
            onChange={(next) => changeCohostSettings({ streamer: next })}
          />
        </span>
      }
    >
      <Note>{t('studio.puddle.streamer.where')}</Note>
      {prefs.streamer && (
        <p className={held ? 'text-xs font-semibold text-pending' : 'text-xs font-semibold text-gray-100'}>
          {t(`studio.puddle.streamer.${held ? 'held' : on ? 'running' : 'waiting'}`)}
        </p>
      )}
    </CohostSection>
  );
}
