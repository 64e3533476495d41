import { useEffect, useEffectEvent, useState } from 'react';
import type { FilterLists } from '../../../data/community/chatProtocol.ts';
import { getCommunityClient } from '../../../data/community/community.ts';
import { onCommunityOnline } from '../../../data/community/onCommunityOnline.ts';
import { useTranslator } from '../../../i18n/index.ts';
import { Button } from '../../../ui/Button.tsx';
import { FilterTermList } from './FilterTermList.tsx';
import { ModerationSection } from './ModerationSection.tsx';

type FilterTerms = Pick<FilterLists, 'block' | 'mask'>;
const NO_TERMS: FilterTerms = { block: [], mask: [] };
const hasSameTerms = (terms: FilterTerms, otherTerms: FilterTerms) =>
  JSON.stringify([terms.block, terms.mask]) === JSON.stringify([otherTerms.block, otherTerms.mask]);

/**
 * Edits the lists of blocked and hidden words. Unsaved changes stay when the connection is lost and restored.
 */
export function WordFilterEditor({ online }: { online: boolean }) {
  const t = useTranslator();
  const [savedFilter, setSavedFilter] = useState<FilterLists | null>(null);
  const [editedTerms, setEditedTerms] = useState<FilterTerms>(NO_TERMS);
  const [activity, setActivity] = useState<'loading' | 'saving' | null>(null);
  const [result, setResult] = useState<'saved' | 'failed' | 'loadFailed' | null>(null);
  const isDirty = savedFilter !== null && !hasSameTerms(editedTerms, savedFilter);

  const showFilter = ({ block, mask, ignored }: FilterLists) => {
    setSavedFilter({ block, mask, ignored });
    // The admin may have edited the lists since the request.
    setEditedTerms((currentTerms) => (currentTerms === editedTerms ? { block, mask } : currentTerms));
  };
  const load = async () => {
    setActivity('loading');
    const response = await getCommunityClient().fetchFilter();
    setActivity(null);
    setResult(response.ok ? null : 'loadFailed');
    if (response.ok) showFilter(response);
  };
  const loadUnlessEdited = useEffectEvent(() => {
    if (!isDirty) void load();
  });
  useEffect(() => onCommunityOnline(getCommunityClient(), loadUnlessEdited), []);

  const edit = (changedTerms: Partial<FilterTerms>) => {
    setEditedTerms({ ...editedTerms, ...changedTerms });
    setResult(null);
  };
  const save = async () => {
    setActivity('saving');
    setResult(null);
    const response = await getCommunityClient().saveFilter(editedTerms.block, editedTerms.mask);
    setActivity(null);
    setResult(response.ok ? 'saved' : 'failed');
    if (response.ok) showFilter(response);
  };

  const isLocked = savedFilter === null || activity === 'saving';
  const ignored = savedFilter?.ignored ?? [];
  return (
    <ModerationSection
      title={t('community.moderation.filter.title')}
      isLoading={savedFilter === null && activity === 'loading'}
      onRefresh={() => void load()}
      isRefreshDisabled={!online || activity !== null}
      error={result && result !== 'saved' ? t(`community.moderation.filter.${result}`) : null}
    >
      <p className="text-[11px] leading-relaxed text-gray-400">{t('community.moderation.filter.hint')}</p>
      <FilterTermList
        label={t('community.moderation.filter.blocked')}
        terms={editedTerms.block}
        onChange={(block) => edit({ block })}
        disabled={isLocked}
      />
      <FilterTermList
        label={t('community.moderation.filter.hidden')}
        terms={editedTerms.mask}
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
          {!isDirty && result === 'saved' && t('community.moderation.filter.saved')}
        </p>
        <Button
          variant="primary"
          disabled={!online || !isDirty || activity !== null}
          onClick={() => void save()}
        >
          {t('community.moderation.filter.save')}
        </Button>
      </footer>
    </ModerationSection>
  );
}
