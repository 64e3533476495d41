import { openYouTubeVideo } from '../../app/onboarding/setupVideo.ts';
import { runLearnAction } from '../../app/runLearnAction.ts';
import { openSitePage } from '../../data/account/webService.ts';
import { setLessonDone, useLearnDone } from '../../data/launcher/doneLessons.ts';
import { Icon } from '../../icons/Icon.tsx';
import { type TextKey, useTranslator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';
import { Modal } from '../../ui/Modal.tsx';
import { SectionLabel } from '../../ui/SectionLabel.tsx';
import type { Lesson } from './lessons.ts';

interface LessonDialogProps {
  lesson: Lesson | undefined;
  onClose: () => void;
}

/** Prevents a line break between a symbol and its word, as in “✦ Custom” or “+ Add source”. */
const joinSymbolsToWords = (step: string) => step.replaceAll(/(?<=[✦+]) /g, '\u00A0');

/** Shows the steps of a lesson. Its button opens the part of the launcher in which to do them. */
export const LessonDialog = ({ lesson, onClose }: LessonDialogProps) =>
  lesson && <OpenLesson lesson={lesson} onClose={onClose} />;

function OpenLesson({ lesson, onClose }: { lesson: Lesson; onClose: () => void }) {
  const t = useTranslator();
  const { id, icon, action, video, guide } = lesson;
  const isDone = useLearnDone().has(id);
  const actionTextKey = `learn.t.${id}.doIt`;
  const finishLesson = () => {
    setLessonDone(id, true);
    onClose();
  };
  return (
    <Modal
      open
      onClose={onClose}
      title={t(`learn.t.${id}.title`)}
      subtitle={t(`learn.t.${id}.summary`)}
      icon={icon}
      maxWidth="max-w-xl"
      footer={
        <>
          <Button
            variant="ghost"
            icon={isDone ? 'undo' : 'check'}
            className="mr-auto"
            onClick={() => setLessonDone(id, !isDone)}
          >
            {t(isDone ? 'learn.detail.markUndone' : 'learn.detail.markDone')}
          </Button>
          {action && t.has(actionTextKey) ? (
            <Button
              variant="primary"
              onClick={() => {
                finishLesson();
                runLearnAction(action);
              }}
            >
              {t(actionTextKey as TextKey)}
              <Icon name="chevronRight" strokeWidth={2.5} className="size-3.5 shrink-0" />
            </Button>
          ) : (
            <Button onClick={finishLesson}>{t('learn.detail.close')}</Button>
          )}
        </>
      }
    >
      <div className="flex flex-col gap-4 p-5">
        <SectionLabel>{t('learn.detail.steps')}</SectionLabel>
        <ol className="flex flex-col gap-3.5">
          {t.list(`learn.t.${id}.steps`).map((step, index) => (
            <li key={step} className="flex gap-3 text-sm leading-relaxed text-gray-200">
              <span className="flex size-6 shrink-0 items-center justify-center rounded-full bg-white/8 text-xs font-bold text-white tabular-nums">
                {index + 1}
              </span>
              <span className="min-w-0 text-pretty">{joinSymbolsToWords(step)}</span>
            </li>
          ))}
        </ol>
        {(video || guide) && (
          <div className="flex flex-wrap gap-2">
            {video && (
              <Button icon="play" onClick={() => openYouTubeVideo(video)}>
                {t('learn.detail.video')}
              </Button>
            )}
            {guide && (
              <Button variant="ghost" icon="external" onClick={() => openSitePage(guide)}>
                {t('learn.detail.guide')}
              </Button>
            )}
          </div>
        )}
      </div>
    </Modal>
  );
}
