import { useState } from 'react';
import { usePlaygroundState } from '../../app/launchGame.ts';
import { usePageIntent } from '../../app/usePageIntent.ts';
import { useLearnDone } from '../../data/launcher/lessonsDone.ts';
import { toSearchText } from '../../data/toSearchText.ts';
import { Icon } from '../../icons/Icon.tsx';
import { type Translator, useTranslator } from '../../i18n/index.ts';
import { Card } from '../../ui/Card.tsx';
import { EmptyState } from '../../ui/EmptyState.tsx';
import { IconTile } from '../../ui/IconTile.tsx';
import { ProgressBar } from '../../ui/ProgressBar.tsx';
import { SearchField } from '../../ui/SearchField.tsx';
import { SegmentedControl } from '../../ui/SegmentedControl.tsx';
import { LessonCard } from './LessonCard.tsx';
import { LessonDialog } from './LessonDialog.tsx';
import { type Lesson, lessonCatalogue, type LessonGroup, lessonGroups } from './lessons.ts';

/** Everything that the lesson says, to search in. */
const wordsOf = (t: Translator, { id }: Lesson) =>
  toSearchText(
    [t(`learn.t.${id}.title`), t(`learn.t.${id}.summary`), ...t.list(`learn.t.${id}.steps`)].join(' '),
  );

/** Short lessons, from the first game to one's own. */
export function LearnPage() {
  const t = useTranslator();
  const done = useLearnDone();
  const hasPlayground = usePlaygroundState() !== null;
  const [group, chooseGroup] = useState<LessonGroup | 'all'>('all');
  const [search, setSearch] = useState('');
  const [openId, open] = useState<string | null>(null);
  const lessons = lessonCatalogue.filter(({ requires }) => !requires || hasPlayground);
  usePageIntent('lesson', open);

  const offered = lessonGroups.filter((one) => lessons.some((lesson) => lesson.group === one));
  const shownGroup = offered.find((one) => one === group) ?? 'all';
  const wanted = toSearchText(search.trim());
  const sections = offered
    .filter((one) => shownGroup === 'all' || one === shownGroup)
    .map((one) => ({
      group: one,
      lessons: lessons.filter((lesson) => lesson.group === one && wordsOf(t, lesson).includes(wanted)),
    }))
    .filter((section) => section.lessons.length > 0);
  const finished = lessons.filter(({ id }) => done.has(id)).length;

  return (
    <div className="@container flex flex-col gap-6">
      <Card className="flex flex-wrap items-center gap-x-6 gap-y-4 px-6 py-5">
        <IconTile className="size-12! rounded-xl!">
          <Icon name="academic" className="size-8" />
        </IconTile>
        <div className="min-w-0 flex-[1_1_18rem]">
          <h2 className="font-display text-lg leading-tight font-bold text-white">{t('learn.title')}</h2>
          <p className="mt-1 text-xs leading-relaxed text-gray-400">{t('learn.subtitle')}</p>
        </div>
        <div className="flex w-52 flex-col gap-2">
          <p className="text-xs font-semibold text-gray-200">
            {t('learn.progress', { done: finished, total: lessons.length })}
          </p>
          <ProgressBar share={finished / lessons.length} />
        </div>
      </Card>
      <div className="flex flex-wrap items-center justify-between gap-3">
        <SegmentedControl
          value={shownGroup}
          onChange={chooseGroup}
          options={(['all', ...offered] as const).map((one) => ({
            value: one,
            label: t(`learn.groups.${one}`),
          }))}
        />
        <SearchField
          className="max-w-60 flex-[1_1_10rem]"
          value={search}
          placeholder={t('learn.search')}
          aria-label={t('learn.search')}
          onChange={({ target }) => setSearch(target.value)}
        />
      </div>
      {sections.length === 0 && <EmptyState icon="search" title={t('learn.empty')} />}
      {sections.map((section) => (
        <section key={section.group}>
          <h2 className="mb-3 font-display text-lg font-bold text-white">
            {t(`learn.groups.${section.group}`)}
          </h2>
          <ul className="grid gap-3 @3xl:grid-cols-2">
            {section.lessons.map((lesson) => (
              <LessonCard
                key={lesson.id}
                lesson={lesson}
                isDone={done.has(lesson.id)}
                onOpen={() => open(lesson.id)}
              />
            ))}
          </ul>
        </section>
      ))}
      <LessonDialog lesson={lessons.find(({ id }) => id === openId)} onClose={() => open(null)} />
    </div>
  );
}
