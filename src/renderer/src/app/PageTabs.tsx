import { useTranslator } from '../i18n/index.ts';
import { SegmentedControl } from '../ui/SegmentedControl.tsx';
import { selectTab, type PageId, type PageTab, useSelectedTabs } from './navigation.ts';
import { useAvailableMenuEntries } from './useAvailableMenuEntries.ts';

const useZero = () => 0;
const useTabCount = ({ useBadgeCount = useZero }: PageTab) => useBadgeCount();

/** The tabs of the open page. If only one is available, nothing is shown. */
export function PageTabs({ page, tabs }: { page: PageId; tabs: readonly PageTab[] }) {
  const t = useTranslator();
  const selectedId = useSelectedTabs()[page];
  const counts = tabs.map(useTabCount);
  const availableTabs = useAvailableMenuEntries(tabs);
  const selectedTab = availableTabs.find(({ id }) => id === selectedId) ?? availableTabs[0];
  if (!selectedTab || availableTabs.length < 2) return null;
  return (
    <SegmentedControl
      // In a narrow window, the tabs are hidden while the search field has the focus, to make room for it.
      className="shrink-0 @max-[50rem]:order-last @max-[60rem]:*:px-2 @max-[60rem]:*:text-[10px] @min-[50rem]:@max-[60rem]:group-has-[input:focus]:hidden"
      value={selectedTab.id}
      onChange={(id) => selectTab(page, id)}
      options={availableTabs.map((tab) => {
        const count = counts[tabs.indexOf(tab)];
        return { value: tab.id, label: count ? `${t(tab.title)} · ${count}` : t(tab.title) };
      })}
    />
  );
}
