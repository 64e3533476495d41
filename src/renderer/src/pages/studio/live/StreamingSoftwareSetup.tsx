import { Fragment, type ReactNode } from 'react';
import { type TextKey, useTranslator } from '../../../i18n/index.ts';
import { Card } from '../../../ui/Card.tsx';
import { IconTile } from '../../../ui/IconTile.tsx';
import { useSceneOutputState } from '../sceneOutput.ts';
import { LIVE_ACCENT, LIVE_CAPTURE_TEXTS } from './liveCaptureTexts.ts';

/** The title of the capture window, as streaming software lists it. */
const WINDOW_TITLE = 'Zanderloop Capture';

const STEPS = {
  window: ['s1', 's2', 's3', 's4'],
  link: ['s1', 's2', 's3', 's4'],
  game: ['s1', 's2', 's3'],
} as const;

/**
 * The texts for the placeholders in the steps. For example, "{source}" is replaced by the text with the key
 * of `source`, in bold.
 */
const PLACEHOLDER_TEXTS = {
  window: { source: 'live.setup.window.s2.source' },
  link: { source: 'live.setup.link.s2.source', custom: 'live.setup.link.s2.custom' },
  game: {},
} as const satisfies Record<keyof typeof STEPS, Readonly<Record<string, TextKey>>>;

/** The steps in which the streamer sets up the streaming software. They are needed only once. */
export function StreamingSoftwareSetup() {
  const t = useTranslator();
  const captureMode = useSceneOutputState((capture) => capture.selectedCaptureMode);
  const placeholderElements: Record<string, ReactNode> = {
    window: (
      <code className="rounded bg-white/8 px-1.5 py-0.5 text-[11px] whitespace-nowrap text-gray-100">
        {WINDOW_TITLE}
      </code>
    ),
  };
  for (const [name, key] of Object.entries(PLACEHOLDER_TEXTS[captureMode])) {
    placeholderElements[name] = <strong className="font-bold text-gray-200">{t(key)}</strong>;
  }
  return (
    <Card className="p-5 md:col-span-2">
      <header className="flex items-center gap-3">
        <IconTile icon="info" accent={LIVE_ACCENT} />
        <div className="min-w-0">
          <h3 className="font-display text-base leading-tight font-bold text-white">
            {t('live.setup.title')}
          </h3>
          <p className="mt-0.5 text-xs text-gray-400">
            {captureMode === 'game'
              ? t('live.setup.subtitleGame')
              : t('live.setup.subtitle', { surface: t(LIVE_CAPTURE_TEXTS[captureMode].name) })}
          </p>
        </div>
      </header>
      <ol className="mt-5 grid gap-x-8 gap-y-5 md:grid-cols-2">
        {STEPS[captureMode].map((step, index) => (
          <li key={step} className="flex gap-3">
            <span
              className="flex size-6 shrink-0 items-center justify-center rounded-full border text-[11px] font-bold"
              style={{ background: `${LIVE_ACCENT}1a`, borderColor: `${LIVE_ACCENT}2e`, color: LIVE_ACCENT }}
            >
              {index + 1}
            </span>
            <div className="min-w-0">
              <h4 className="text-xs leading-6 font-bold text-white">
                {t(`live.setup.${captureMode}.${step}.title` as TextKey)}
              </h4>
              <p className="text-xs leading-relaxed text-gray-400">
                {fillPlaceholders(
                  t(`live.setup.${captureMode}.${step}.body` as TextKey),
                  placeholderElements,
                )}
              </p>
            </div>
          </li>
        ))}
      </ol>
    </Card>
  );
}

/** Replaces each "{name}" in the text by `elements.name`. A placeholder without an element stays as it is. */
const fillPlaceholders = (text: string, placeholderElements: Readonly<Record<string, ReactNode>>) =>
  text.split(/\{(\w+)\}/).map((part, index) => (
    // oxlint-disable-next-line react/no-array-index-key
    <Fragment key={index}>{index % 2 === 0 ? part : (placeholderElements[part] ?? `{${part}}`)}</Fragment>
  ));
