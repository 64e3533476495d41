import { useDeferredValue, useLayoutEffect, useMemo, useRef } from 'react';
import { Icon } from '../../../icons/Icon.tsx';
import { translateMessage, useTranslator } from '../../../i18n/index.ts';
import { classes } from '../../../ui/classes.ts';
import { IconButton } from '../../../ui/IconButton.tsx';
import { ignoreClicksBriefly } from '../../../ui/ignoreClicksBriefly.ts';
import { SearchField } from '../../../ui/SearchField.tsx';
import { useStudioNavigation } from '../studioNavigation.ts';
import { EntryGrid, EntryList } from './LibraryEntries.tsx';
import { EntryDetailsCard } from './EntryDetailsCard.tsx';
import {
  setLibraryGroup,
  setLibraryView,
  LIBRARY_BUTTON_ID,
  setLibraryOpen,
  setLibraryQuery,
  toggleLibrarySection,
  useWidgetLibrary,
} from './widgetLibrary.ts';
import {
  searchEntries,
  LIBRARY_GROUP_IDS,
  getLibraryGroupOfWidget,
  type LibrarySection,
  librarySections,
} from './librarySections.ts';

/** Lists all widgets that the streamer can add to the scene, by clicking or dragging them. */
export function LibraryColumn() {
  const t = useTranslator();
  const isOpen = useWidgetLibrary((state) => state.isOpen);
  const view = useWidgetLibrary((state) => state.view);
  const count = useWidgetLibrary(({ entries }) => entries?.length);
  const query = useWidgetLibrary((state) => state.query);
  return (
    <aside
      aria-label={t('studio.library.title')}
      // When the library is closed, it is only hidden, so that it opens again without delay. `will-change`
      // gives it its own compositor layer. Otherwise the browser would process the library for each frame of
      // the animated widgets beside it.
      className={classes(
        'w-[292px] shrink-0 flex-col border-l border-white/5 bg-zl-rail will-change-[opacity] max-xl:w-[264px]',
        isOpen ? 'flex' : 'hidden',
      )}
    >
      <header className="flex items-center gap-1 px-3 pt-3 pb-2">
        <h3 className="flex-1 px-1 font-display text-sm font-bold text-white">
          {t('studio.library.title')}
          <span className="ml-2 text-[11px] font-semibold text-gray-500 tabular-nums">{count}</span>
        </h3>
        <IconButton
          icon="rows"
          label={t('studio.library.viewList')}
          active={view === 'list'}
          onClick={() => setLibraryView('list')}
        />
        <IconButton
          icon="library"
          label={t('studio.library.viewGrid')}
          active={view === 'grid'}
          onClick={() => setLibraryView('grid')}
        />
        <IconButton
          icon="x"
          label={t('studio.library.close')}
          onClick={() => {
            setLibraryOpen(false);
            document.getElementById(LIBRARY_BUTTON_ID)?.focus();
          }}
        />
      </header>
      <SearchField
        className="mx-3"
        value={query}
        placeholder={t('studio.library.searchPlaceholder')}
        aria-label={t('studio.library.searchPlaceholder')}
        onChange={(event) => setLibraryQuery(event.target.value)}
      />
      <SearchResults />
      <p className="border-t border-white/5 px-4 py-2.5 text-[10px] leading-snug text-gray-500">
        {t('studio.library.footerHint')}
      </p>
      <EntryDetailsCard />
    </aside>
  );
}

function SearchResults() {
  const t = useTranslator();
  // Deferred: the entries arrive at the same time as the scene, which should appear first.
  const entries = useDeferredValue(useWidgetLibrary((state) => state.entries));
  const selectedGroup = useWidgetLibrary((state) => state.selectedGroup);
  const typedQuery = useWidgetLibrary((state) => state.query);
  // Deferred: typing stays fluent while a search is running.
  const query = useDeferredValue(typedQuery);
  const sceneGame = useStudioNavigation((state) => state.sceneGame);
  const matchingEntries = useMemo(() => searchEntries(entries ?? [], query), [entries, query]);
  const sections = useMemo(
    () => librarySections(matchingEntries, selectedGroup, sceneGame),
    [matchingEntries, selectedGroup, sceneGame],
  );
  const groups = LIBRARY_GROUP_IDS.filter(
    (id) => id === 'all' || entries?.some((entry) => getLibraryGroupOfWidget(entry) === id),
  );
  const listRef = useRef<HTMLDivElement>(null);
  // When a game starts, its scene may open by itself. The entries then change, so ignore clicks that were
  // meant for the previous ones.
  useLayoutEffect(() => ignoreClicksBriefly(listRef.current), [sceneGame]);
  return (
    <>
      <div className="flex flex-wrap gap-1 px-3 py-2.5">
        {(entries ? groups : []).map((id) => (
          <button
            key={id}
            type="button"
            aria-pressed={selectedGroup === id}
            onClick={() => setLibraryGroup(id)}
            className={classes(
              'press-97 focus-ring flex items-center gap-1.5 rounded-md px-2 py-1 text-[10px] font-bold',
              selectedGroup === id
                ? 'bg-white text-black'
                : 'bg-white/5 text-gray-400 hover:bg-white/10 hover:text-white',
            )}
          >
            {t(`studio.library.groups.${id}`)}
            <span
              className={classes(
                'font-semibold tabular-nums',
                selectedGroup === id ? 'text-gray-600' : 'text-gray-500',
              )}
            >
              {id === 'all'
                ? matchingEntries.length
                : matchingEntries.filter((entry) => getLibraryGroupOfWidget(entry) === id).length}
            </span>
          </button>
        ))}
      </div>
      <div
        ref={listRef}
        // A click moves the focus here, so that PageDown and End scroll the list.
        tabIndex={-1}
        className="min-h-0 flex-1 overflow-y-auto overscroll-contain px-2 pb-3 outline-hidden"
      >
        {sections.map((section) => (
          <Section key={section.id} section={section} isSearching={query.trim() !== ''} />
        ))}
        {entries && sections.length === 0 && (
          <p className="px-4 py-10 text-center text-xs leading-relaxed text-gray-400">
            {entries.length === 0
              ? t('studio.library.unavailable')
              : query.trim() !== ''
                ? t('studio.library.noMatchQuery', { query: query.trim() })
                : t('studio.library.noMatchFilter')}
          </p>
        )}
      </div>
    </>
  );
}

function Section({ section, isSearching }: { section: LibrarySection; isSearching: boolean }) {
  const t = useTranslator();
  const view = useWidgetLibrary((state) => state.view);
  const isCollapsed = useWidgetLibrary(({ collapsedSections }) => collapsedSections.has(section.id));
  const { id, title, icon, entries } = section;
  const isOpen = !title || !isCollapsed || isSearching;
  return (
    <section>
      {title && (
        <button
          type="button"
          aria-expanded={isOpen}
          onClick={() => toggleLibrarySection(id)}
          className="focus-ring sticky top-0 z-10 flex w-full items-center gap-2 rounded-md bg-zl-rail px-2 py-2 text-left text-gray-400 hover:text-white"
        >
          <Icon
            name="chevronDown"
            strokeWidth={2.5}
            className={classes('size-3 shrink-0 transition-transform', !isOpen && '-rotate-90')}
          />
          <Icon name={icon} className="size-3.5 shrink-0" />
          <span className="min-w-0 flex-1 font-display text-[11px] font-bold">
            {translateMessage(t, title)}
          </span>
          <span className="text-[10px] font-semibold text-gray-500 tabular-nums">{entries.length}</span>
        </button>
      )}
      {isOpen && (view === 'grid' ? <EntryGrid entries={entries} /> : <EntryList entries={entries} />)}
    </section>
  );
}
