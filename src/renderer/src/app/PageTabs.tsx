import { useTranslator } from '../i18n/index.ts';
import { SegmentedControl } from '../ui/SegmentedControl.tsx';
import { chooseTab, type PageId, type PageTab, useTabs } from './navigation.ts';
import { usePresent } from './usePresent.ts';

const useNone = () => 0;
const useCountOf = ({ useCount = useNone }: PageTab) => useCount();

/** The tabs of the open page; a single one is no choice. */
export function PageTabs({ page, tabs }: { page: PageId; tabs: readonly PageTab[] }) {
  const t = useTranslator();
  const chosen = useTabs()[page];
  const counts = tabs.map(useCountOf);
  const there = usePresent(tabs);
  const open = there.find(({ id }) => id === chosen) ?? there[0];
  if (!open || there.length < 2) return null;
  return (
    <SegmentedControl
      // Where room is short, it belongs to the search while somebody types.
      className="shrink-0 @max-[50rem]:order-last @max-[60rem]:*:px-2 @max-[60rem]:*:text-[10px] @min-[50rem]:@max-[60rem]:group-has-[input:focus]:hidden"
      value={open.id}
      onChange={(id) => chooseTab(page, id)}
      options={there.map((tab) => {
        const count = counts[tabs.indexOf(tab)];
        return { value: tab.id, label: count ? `${t(tab.title)} · ${count}` : t(tab.title) };
      })}
    />
  );
}
