import { useTranslator } from '../../../i18n/index.ts';
import { Button } from '../../../ui/Button.tsx';
import { dismissGuide, useIsGuideOpen } from '../setupGuide.ts';
import { goToStudioPage } from '../studioNavigation.ts';
import { OVERLAY_ACCENT } from './overlayAccent.ts';

const STEPS = ['step1', 'step2', 'step3'] as const;

/** Explains in three steps how to get a scene onto the stream. */
export function SetupGuide() {
  const t = useTranslator();
  if (!useIsGuideOpen()) return null;
  return (
    <section
      className="shrink-0 rounded-2xl border p-4"
      style={{ background: `${OVERLAY_ACCENT}0d`, borderColor: `${OVERLAY_ACCENT}2e` }}
    >
      <header className="mb-3 flex items-center justify-between gap-3">
        <h3 className="font-display text-sm font-bold text-white">{t('studio.guide.title')}</h3>
        <Button variant="ghost" size="sm" onClick={dismissGuide}>
          {t('studio.guide.gotIt')}
        </Button>
      </header>
      <ol className="grid grid-cols-3 gap-5">
        {STEPS.map((step, index) => (
          <li key={step} className="flex gap-2.5">
            <span
              className="flex size-5 shrink-0 items-center justify-center rounded-full text-[11px] font-bold text-black"
              style={{ background: OVERLAY_ACCENT }}
            >
              {index + 1}
            </span>
            <div className="min-w-0">
              <h4 className="text-xs leading-5 font-bold text-gray-100">{t(`studio.guide.${step}Title`)}</h4>
              <p className="text-[11px] leading-relaxed text-gray-400">{t(`studio.guide.${step}Body`)}</p>
              {step === 'step3' && (
                <button
                  type="button"
                  onClick={() => goToStudioPage('live')}
                  className="focus-ring mt-1 rounded text-left text-[11px] font-bold hover:underline"
                  style={{ color: OVERLAY_ACCENT }}
                >
                  {t('studio.guide.openLive')} →
                </button>
              )}
            </div>
          </li>
        ))}
      </ol>
    </section>
  );
}
