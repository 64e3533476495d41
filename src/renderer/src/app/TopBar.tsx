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
    <header className="flex shrink-0 flex-wrap items-center gap-x-4 gap-y-2 px-6 py-3">
      <h1 className="font-display text-2xl leading-9 font-bold wrap-anywhere text-white">
        {openGame ? titleOf(openGame) : t(page.title)}
      </h1>
      {!openGame && page.tabs && <PageTabs key={page.id} page={page.id} tabs={page.tabs} />}
      <div className="flex-1" />
      {!openGame && page.hasSearch && (
        <SearchField
          className="max-w-56 grow-9 basis-36 max-md:order-last max-md:max-w-full max-md:basis-full"
          placeholder={t('store.search.placeholder')}
          aria-label={t('store.search.placeholder')}
          value={searchText}
          onChange={(event) => setSearchText(event.target.value)}
        />
      )}
      <div className="ml-auto flex items-center gap-1">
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
