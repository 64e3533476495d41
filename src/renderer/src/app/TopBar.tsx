import { GAMES } from '../../../shared/games/games.ts';
import { useTranslator } from '../i18n/index.ts';
import { SearchField } from '../ui/SearchField.tsx';
import { TopBarIconButton } from '../ui/TopBarIconButton.tsx';
import { goToPage, setSearchTextAndSwitchTab, useNavigationState, type LauncherPage } from './navigation.ts';
import { PageTabs } from './PageTabs.tsx';
import { ComponentList } from './ComponentList.tsx';
import { TOP_BAR_AFTER_PAGES, TOP_BAR_BEFORE_PAGES } from './layoutComponents.ts';
import { useAvailablePages } from './useAvailablePages.ts';

const getGameTitle = (gameId: string) => GAMES.find(({ id }) => id === gameId)?.title ?? gameId;

/** The bar above the page: its title, tabs and search field, and the buttons that are always available. */
export function TopBar({ page, openGameId }: { page: LauncherPage; openGameId: string | null }) {
  const t = useTranslator();
  const { searchText } = useNavigationState();
  const pages = useAvailablePages();
  return (
    <div className="@container shrink-0">
      <header className="flex flex-wrap items-center gap-x-4 gap-y-2 px-6 py-3 @max-[60rem]:gap-x-2 @min-[50rem]:flex-nowrap">
        {/* The bar has a single line. A title that doesn't fit beside the tabs and the search field wraps
            into a second line above, which is cut off. */}
        <div className="contents @min-[50rem]:flex @min-[50rem]:h-9 @min-[50rem]:min-w-0 @min-[50rem]:flex-1 @min-[50rem]:flex-wrap-reverse @min-[50rem]:content-end @min-[50rem]:gap-4 @min-[50rem]:overflow-clip @min-[50rem]:[overflow-clip-margin:4px]">
          <h1 className="font-display text-2xl leading-9 font-bold wrap-anywhere text-white">
            {openGameId ? getGameTitle(openGameId) : t(page.title)}
          </h1>
          {!openGameId && (page.tabs || page.hasSearch) && (
            <div className="group contents @min-[50rem]:flex @min-[50rem]:min-w-0 @min-[50rem]:flex-auto @min-[50rem]:items-center @min-[50rem]:gap-2 @min-[60rem]:gap-3">
              {page.tabs && <PageTabs key={page.id} page={page.id} tabs={page.tabs} />}
              {page.hasSearch && (
                <SearchField
                  className="order-last w-full @min-[50rem]:ml-auto @min-[50rem]:w-36 @min-[50rem]:min-w-9 @min-[50rem]:grow @min-[60rem]:max-w-56"
                  placeholder={t('store.search.placeholder')}
                  aria-label={t('store.search.placeholder')}
                  value={searchText}
                  onChange={(event) => setSearchTextAndSwitchTab(event.target.value)}
                />
              )}
            </div>
          )}
        </div>
        <div className="ml-auto flex flex-wrap items-center justify-end gap-1 @min-[50rem]:shrink-0 @min-[50rem]:flex-nowrap @max-[60rem]:gap-0.5">
          <ComponentList components={TOP_BAR_BEFORE_PAGES} />
          {[...pages.values()].map(
            (otherPage) =>
              otherPage.topBarIcon && (
                <PageButton
                  key={otherPage.id}
                  page={otherPage}
                  active={!openGameId && page.id === otherPage.id}
                />
              ),
          )}
          <ComponentList components={TOP_BAR_AFTER_PAGES} />
        </div>
      </header>
    </div>
  );
}

const useNoActivity = () => false;

function PageButton({ page, active }: { page: LauncherPage; active: boolean }) {
  const t = useTranslator();
  const { useHasActivity = useNoActivity, topBarIcon, id, title } = page;
  const hasActivity = useHasActivity();
  return (
    topBarIcon && (
      <TopBarIconButton
        label={t(title)}
        icon={topBarIcon}
        active={active}
        dot={hasActivity}
        onClick={() => goToPage(id)}
      />
    )
  );
}
