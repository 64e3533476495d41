import { GAMES } from '../../../shared/games/games.ts';
import { useTranslator } from '../i18n/index.ts';
import { SearchField } from '../ui/SearchField.tsx';
import { TopBarIconButton } from '../ui/TopBarIconButton.tsx';
import { goToPage, setSearchText, usePlace, type LauncherPage } from './navigation.ts';
import { PageTabs } from './PageTabs.tsx';
import { Parts } from './Parts.tsx';
import { TOP_BAR_END, TOP_BAR_START } from './surroundings.ts';
import { usePages } from './usePages.ts';

const titleOf = (gameId: string) => GAMES.find(({ id }) => id === gameId)?.title ?? gameId;

/** What is shown, and what is always within reach. */
export function TopBar({ page, openGame }: { page: LauncherPage; openGame: string | null }) {
  const t = useTranslator();
  const { searchText } = usePlace();
  const pages = usePages();
  return (
    <div className="@container shrink-0">
      <header className="flex flex-wrap items-center gap-x-4 gap-y-2 px-6 py-3 @max-[60rem]:gap-x-2 @min-[50rem]:flex-nowrap">
        {/* One line: where the title has no room beside tabs and search, it wraps away over them. */}
        <div className="contents @min-[50rem]:flex @min-[50rem]:h-9 @min-[50rem]:min-w-0 @min-[50rem]:flex-1 @min-[50rem]:flex-wrap-reverse @min-[50rem]:content-end @min-[50rem]:gap-4 @min-[50rem]:overflow-clip @min-[50rem]:[overflow-clip-margin:4px]">
          <h1 className="font-display text-2xl leading-9 font-bold wrap-anywhere text-white">
            {openGame ? titleOf(openGame) : t(page.title)}
          </h1>
          {!openGame && (page.tabs || page.hasSearch) && (
            <div className="group contents @min-[50rem]:flex @min-[50rem]:min-w-0 @min-[50rem]:flex-auto @min-[50rem]:items-center @min-[50rem]:gap-2 @min-[60rem]:gap-3">
              {page.tabs && <PageTabs key={page.id} page={page.id} tabs={page.tabs} />}
              {page.hasSearch && (
                <SearchField
                  className="order-last w-full @min-[50rem]:ml-auto @min-[50rem]:w-36 @min-[50rem]:min-w-9 @min-[50rem]:grow @min-[60rem]:max-w-56"
                  placeholder={t('store.search.placeholder')}
                  aria-label={t('store.search.placeholder')}
                  value={searchText}
                  onChange={(event) => setSearchText(event.target.value)}
                />
              )}
            </div>
          )}
        </div>
        <div className="ml-auto flex flex-wrap items-center justify-end gap-1 @min-[50rem]:shrink-0 @min-[50rem]:flex-nowrap @max-[60rem]:gap-0.5">
          <Parts of={TOP_BAR_START} />
          {[...pages.values()].map(
            (other) =>
              other.button && (
                <PageButton key={other.id} page={other} active={!openGame && page.id === other.id} />
              ),
          )}
          <Parts of={TOP_BAR_END} />
        </div>
      </header>
    </div>
  );
}

const isQuiet = () => false;

function PageButton({ page, active }: { page: LauncherPage; active: boolean }) {
  const t = useTranslator();
  const { useIsBusy = isQuiet, button, id, title } = page;
  const dot = useIsBusy();
  return (
    button && (
      <TopBarIconButton
        label={t(title)}
        icon={button}
        active={active}
        dot={dot}
        onClick={() => goToPage(id)}
      />
    )
  );
}
