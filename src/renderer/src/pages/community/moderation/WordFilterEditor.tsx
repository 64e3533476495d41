/*
 * Lets an admin edit two word lists and save them together. The lists that are shown come from the
 * unsaved edits if there are any, else from the last response of the server, else they are empty.
 * Loading and saving both replace `savedFilter`, but only a successful save or a click on
 * "Refresh" drops the edits. Whether there is something to save is derived by comparing both
 * states, so no separate flag has to be kept up to date.
 */
import { useState } from 'react';
import type { FilterLists } from '../../../data/community/chatProtocol.ts';
import { getCommunityClient } from '../../../data/community/community.ts';
import { useTranslator } from '../../../i18n/index.ts';
import { Button } from '../../../ui/Button.tsx';
import { FilterTermList } from './FilterTermList.tsx';
import { ModerationSection } from './ModerationSection.tsx';
import { useRefresh } from './useRefresh.ts';

type FilterTerms = Pick<FilterLists, 'block' | 'mask'>;
/**
 * Stands in until the first load succeeds. The lists are locked during that time, so nobody can
 * edit and save these empty lists over the real ones.
 */
const NO_TERMS: FilterTerms = { block: [], mask: [] };
/**
 * Compares only the two editable lists, so other fields of a server response don't count as
 * changes. Order and duplicates matter: `['a', 'b']` and `['b', 'a']` are different.
 */
const hasSameTerms = (terms: FilterTerms, otherTerms: FilterTerms) =>
  JSON.stringify([terms.block, terms.mask]) === JSON.stringify([otherTerms.block, otherTerms.mask]);

/**
 * Edits the lists of blocked and hidden words. Unsaved changes stay when the connection is lost and restored.
 */
export function WordFilterEditor({ online }: { online: boolean }) {
  const t = useTranslator();
  // The last lists received from the server, by loading or saving. Null until a load has
  // succeeded.
  const [savedFilter, setSavedFilter] = useState<FilterLists | null>(null);
  /** The lists with the admin's unsaved changes, or null without any. */
  const [editedTerms, setEditedTerms] = useState<FilterTerms | null>(null);
  const [isSaving, setIsSaving] = useState(false);
  const [saveResult, setSaveResult] = useState<'saved' | 'failed' | null>(null);
  const refresh = useRefresh(async () => {
    const response = await getCommunityClient().fetchFilter();
    // A failed load keeps the earlier lists on screen. The edits aren't touched here, which is why
    // they survive the reload after a lost connection.
    if (response.ok) setSavedFilter(response);
    return response;
  });
  const terms = editedTerms ?? savedFilter ?? NO_TERMS;
  // Undoing a change by hand makes this false again, because the contents are compared: adding "x"
  // and removing it leaves nothing to save.
  const isDirty = savedFilter !== null && !hasSameTerms(terms, savedFilter);

  const edit = (changedTerms: Partial<FilterTerms>) => {
    // Starts from the lists on screen, so changing one list carries the other along unchanged. The
    // first edit thereby copies the saved lists.
    setEditedTerms({ ...terms, ...changedTerms });
    // The result of an earlier save no longer describes what is on screen.
    setSaveResult(null);
  };
  // The edits must go first: they take precedence over `savedFilter`, so the reloaded lists would
  // otherwise stay hidden behind them.
  const discardChangesAndRefresh = () => {
    setEditedTerms(null);
    refresh.onRefresh();
  };
  const save = async () => {
    setIsSaving(true);
    setSaveResult(null);
    const response = await getCommunityClient().saveFilter(terms.block, terms.mask);
    setIsSaving(false);
    setSaveResult(response.ok ? 'saved' : 'failed');
    // After a failure, the edits stay in place, so the admin can try again.
    if (!response.ok) return;
    // Takes the lists from the response and not from the request, so the editor shows what the
    // server returned, including its `ignored` terms.
    setSavedFilter(response);
    setEditedTerms(null);
  };

  // Locked during a save too: a success clears the edits, and that would also discard changes made
  // while waiting.
  const isLocked = savedFilter === null || isSaving;
  const ignored = savedFilter?.ignored ?? [];
  return (
    <ModerationSection
      title={t('community.moderation.filter.title')}
      isLoading={savedFilter === null && refresh.isLoading}
      onRefresh={discardChangesAndRefresh}
      isRefreshDisabled={refresh.isRefreshDisabled || isSaving}
      error={
        saveResult === 'failed'
          ? t('community.moderation.filter.failed')
          : refresh.hasFailed
            ? t('community.moderation.filter.loadFailed')
            : null
      }
    >
      <p className="text-[11px] leading-relaxed text-gray-400">{t('community.moderation.filter.hint')}</p>
      <FilterTermList
        label={t('community.moderation.filter.blocked')}
        terms={terms.block}
        onChange={(block) => edit({ block })}
        disabled={isLocked}
      />
      <FilterTermList
        label={t('community.moderation.filter.hidden')}
        terms={terms.mask}
        onChange={(mask) => edit({ mask })}
        disabled={isLocked}
      />
      {ignored.length > 0 && (
        <p className="text-[11px] leading-relaxed wrap-anywhere text-pending">
          {t('community.moderation.filter.ignored', {
            count: ignored.length,
            terms: ignored.map(({ term }) => term).join(', '),
          })}
        </p>
      )}
      <footer className="flex items-center justify-between gap-3">
        <p role="status" className="text-[11px] text-gray-400">
          {isDirty && t('community.moderation.filter.unsaved')}
          {!isDirty && saveResult === 'saved' && t('community.moderation.filter.saved')}
        </p>
        <Button variant="primary" disabled={!online || !isDirty || isSaving} onClick={() => void save()}>
          {t('community.moderation.filter.save')}
        </Button>
      </footer>
    </ModerationSection>
  );
}
