import { Activity, type FormEvent, useEffect, useRef, useState } from 'react';
import type { CohostTestEvent } from '../../../../../shared/records/cohost.ts';
import { useValueFrozenUntilIdle } from '../../../app/useValueFrozenDuringInteraction.ts';
import { toZlgameUrl } from '../../../../../shared/scenes/widgetUrl.ts';
import { type TextKey, useTranslator } from '../../../i18n/index.ts';
import { Button } from '../../../ui/Button.tsx';
import { ignoreClicksBriefly } from '../../../ui/ignoreClicksBriefly.ts';
import { SectionLabel } from '../../../ui/SectionLabel.tsx';
import { StatusDot } from '../../../ui/StatusDot.tsx';
import { TextInput } from '../../../ui/TextInput.tsx';
import {
  startCohostTestSeries,
  cancelCohostTestSeries,
  type TestLogEntry,
  sendCohostTestEvent,
  useCohostState,
} from './cohost.ts';
import { COHOST_ACCENT, puddleReasonText, testEventLabel } from './cohostTexts.ts';
import { connectCohostPreview } from './previewFrame.ts';
import { Note, CohostSection } from './CohostSection.tsx';

const DEFAULT_VIEWER_NAME = 'TestViewer';

/** Events that the streamer can test with one click. */
const quickTests: readonly { key: TextKey; request: CohostTestEvent; isForStreamerMode?: true }[] = [
  { key: 'studio.puddle.test.quick.beat', request: { kind: 'beat' }, isForStreamerMode: true },
  { key: 'studio.puddle.test.quick.rose', request: { kind: 'gift', gift: 'Rose', coins: 1, count: 5 } },
  { key: 'studio.puddle.test.quick.lion', request: { kind: 'gift', gift: 'Lion', coins: 29_999, count: 1 } },
  { key: 'studio.puddle.test.quick.follow', request: { kind: 'follow' } },
  {
    key: 'studio.puddle.test.quick.win',
    request: { kind: 'moment', text: 'a round was just won (final score 150)' },
  },
];

/**
 * Sends simulated chat messages, gifts and follows to the co-host. The co-host reacts in a preview, which
 * viewers can't see or hear.
 */
export function CohostCharacterTestCard() {
  const t = useTranslator();
  const { cohost, isSaving, latestTests } = useCohostState();
  const areTestsOff = useValueFrozenUntilIdle(cohost?.live === true);
  return (
    <CohostSection
      icon="play"
      title={t('studio.puddle.test.title')}
      text={t('studio.puddle.test.desc')}
      headerControl={<StatusDot tone="pending" pulse className={isSaving ? 'mt-3' : 'invisible mt-3'} />}
    >
      {cohost?.previewUrl && <Preview url={cohost.previewUrl} />}
      {areTestsOff && <Note>{t('studio.puddle.test.liveOff')}</Note>}
      {/* While the controls are hidden, they keep what the streamer has typed. */}
      <Activity mode={areTestsOff ? 'hidden' : 'visible'}>
        <Controls />
      </Activity>
      {latestTests.length > 0 && (
        <div className="flex flex-col gap-2">
          <SectionLabel>{t('studio.puddle.test.logTitle')}</SectionLabel>
          <ul className="flex flex-col gap-2">
            {latestTests.map((entry) => (
              <LogEntry key={entry.id} entry={entry} />
            ))}
          </ul>
        </div>
      )}
      <Note>{t('studio.puddle.test.footnote')}</Note>
    </CohostSection>
  );
}

function Preview({ url }: { url: string }) {
  const t = useTranslator();
  const frame = useRef<HTMLIFrameElement>(null);
  useEffect(() => (frame.current ? connectCohostPreview(frame.current) : undefined), []);
  return (
    <iframe
      ref={frame}
      src={toZlgameUrl(url)}
      title={t('studio.puddle.test.title')}
      allow="autoplay"
      className="h-[326px] w-60 self-center border-0 bg-transparent scheme-normal"
    />
  );
}

function Controls() {
  const t = useTranslator();
  const { cohost, pendingTestIds, testErrorCode } = useCohostState();
  const [name, setName] = useState(DEFAULT_VIEWER_NAME);
  const [text, setText] = useState('');
  const isStreamerModeOn = cohost?.prefs.streamer === true && cohost.status.state?.streamer?.on === true;
  const viewer = name.trim() || DEFAULT_VIEWER_NAME;

  const sendMessage = async (event: FormEvent) => {
    event.preventDefault();
    if (text.trim() === '') return;
    setText('');
    const isSent = await sendCohostTestEvent({ kind: 'chat', name: viewer, text: text.trim() });
    if (!isSent) setText((newText) => newText || text);
  };

  return (
    <>
      <form onSubmit={(event) => void sendMessage(event)} className="flex flex-col gap-2">
        <TextInput
          value={name}
          maxLength={32}
          aria-label={t('studio.puddle.test.nameLabel')}
          placeholder={t('studio.puddle.test.namePlaceholder')}
          onChange={({ target }) => setName(target.value)}
        />
        <div className="flex gap-2">
          <TextInput
            value={text}
            maxLength={200}
            aria-label={t('studio.puddle.test.messageLabel')}
            placeholder={t('studio.puddle.test.messagePlaceholder')}
            onChange={({ target }) => setText(target.value)}
          />
          <Button variant="accent" accent={COHOST_ACCENT} disabled={text.trim() === ''}>
            {t('studio.puddle.test.send')}
          </Button>
        </div>
      </form>
      <div className="flex flex-wrap gap-2">
        {quickTests
          .filter(({ isForStreamerMode }) => !isForStreamerMode || isStreamerModeOn)
          .map(({ key, request }) => (
            <Button
              key={key}
              size="sm"
              onClick={() => void sendCohostTestEvent({ ...request, name: viewer })}
            >
              {t(key)}
            </Button>
          ))}
      </div>
      <div className="flex flex-wrap items-center gap-3">
        {pendingTestIds.length > 0 ? (
          <Button variant="danger" size="sm" onClick={() => void cancelCohostTestSeries()}>
            {t('studio.puddle.test.stop')}
          </Button>
        ) : (
          // This button replaces "Stop" by itself when the tests end. Ignore clicks for a moment: they were
          // meant for "Stop".
          <Button
            ref={ignoreClicksBriefly}
            size="sm"
            icon="play"
            onClick={() => void startCohostTestSeries()}
          >
            {t('studio.puddle.test.rehearse')}
          </Button>
        )}
        <span className="min-w-40 flex-1">
          <Note>{t('studio.puddle.test.rehearseHint')}</Note>
        </span>
      </div>
      {/* Rendered also when empty: otherwise the page would move when a notice appears. */}
      <p role="status" className="min-h-4 text-[11px] leading-relaxed font-semibold text-pending">
        {testErrorCode !== null && puddleReasonText(t, testErrorCode)}
      </p>
    </>
  );
}

function LogEntry({
  entry: { event, done: isFinished, ok: hasSpoken, text: spokenText, reason },
}: {
  entry: TestLogEntry;
}) {
  const t = useTranslator();
  // The browser puts the text of <q> in the quotation marks of the page's language.
  const result = !isFinished ? (
    t('studio.puddle.test.waiting')
  ) : hasSpoken ? (
    <q>{spokenText}</q>
  ) : (
    puddleReasonText(t, reason)
  );
  return (
    <li className="rounded-lg bg-white/4 px-3 py-2 text-[11px] leading-relaxed wrap-anywhere">
      <p className="text-gray-400">{testEventLabel(t, event)}</p>
      <p className={hasSpoken ? 'font-semibold text-gray-100' : 'text-gray-300'}>{result}</p>
    </li>
  );
}
