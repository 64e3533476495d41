import { useState } from 'react';
import { usePlaygroundButtonState } from '../../app/launchGame.ts';
import { useHandleRequestedContent } from '../../app/useHandleRequestedContent.ts';
import { useLearnDone } from '../../data/launcher/doneLessons.ts';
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

/** The texts of a lesson that the search looks through. */
const getSearchText = (t: Translator, { id }: Lesson) =>
  toSearchText(
    [t(`learn.t.${id}.title`), t(`learn.t.${id}.summary`), ...t.list(`learn.t.${id}.steps`)].join(' '),
  );

/** The page with the lessons, sorted by topic, with a search. */
export function LearnPage() {
  const t = useTranslator();
  const lessonsDone = useLearnDone();
  const hasPlayground = usePlaygroundButtonState() !== null;
  const [chosenGroup, setGroup] = useState<LessonGroup | 'all'>('all');
  const [typedSearch, setSearch] = useState('');
  const [openLessonId, setOpenLessonId] = useState<string | null>(null);
  const lessons = lessonCatalogue.filter(({ requires }) => !requires || hasPlayground);
  useHandleRequestedContent('lesson', setOpenLessonId);

  const availableGroups = lessonGroups.filter((id) => lessons.some((lesson) => lesson.group === id));
  const selectedGroup = availableGroups.find((id) => id === chosenGroup) ?? 'all';
  const searchText = toSearchText(typedSearch.trim());
  const sections = availableGroups
    .filter((id) => selectedGroup === 'all' || id === selectedGroup)
    .map((id) => ({
      group: id,
      lessons: lessons.filter(
        (lesson) => lesson.group === id && getSearchText(t, lesson).includes(searchText),
      ),
    }))
    .filter((section) => section.lessons.length > 0);
  const doneCount = lessons.filter(({ id }) => lessonsDone.has(id)).length;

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
            {t('learn.progress', { done: doneCount, total: lessons.length })}
          </p>
          <ProgressBar share={doneCount / lessons.length} />
        </div>
      </Card>
      <div className="flex flex-wrap items-center justify-between gap-3">
        <SegmentedControl
          value={selectedGroup}
          onChange={setGroup}
          options={(['all', ...availableGroups] as const).map((value) => ({
            value,
            label: t(`learn.groups.${value}`),
          }))}
        />
        <SearchField
          className="max-w-60 flex-[1_1_10rem]"
          value={typedSearch}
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
                isDone={lessonsDone.has(lesson.id)}
                onOpen={() => setOpenLessonId(lesson.id)}
              />
            ))}
          </ul>
        </section>
      ))}
      <LessonDialog
        lesson={lessons.find(({ id }) => id === openLessonId)}
        onClose={() => setOpenLessonId(null)}
      />
    </div>
  );
}
