import { useEffect, useEffectEvent, useState } from 'react';
import type { FilterLists } from '../../../data/community/chatProtocol.ts';
import { getCommunityClient } from '../../../data/community/community.ts';
import { onCommunityOnline } from '../../../data/community/onCommunityOnline.ts';
import { useTranslator } from '../../../i18n/index.ts';
import { Button } from '../../../ui/Button.tsx';
import { FilterTermList } from './FilterTermList.tsx';
import { ModerationSection } from './ModerationSection.tsx';

type Terms = Pick<FilterLists, 'block' | 'mask'>;
const NONE: Terms = { block: [], mask: [] };
const isSame = (one: Terms, other: Terms) =>
  JSON.stringify([one.block, one.mask]) === JSON.stringify([other.block, other.mask]);

/**
 * Edits the lists of blocked and hidden words. Unsaved changes stay when the connection is lost and restored.
 */
export function WordFilterEditor({ online }: { online: boolean }) {
  const t = useTranslator();
  const [saved, setSaved] = useState<FilterLists | null>(null);
  const [edited, setEdited] = useState<Terms>(NONE);
  const [work, setWork] = useState<'loading' | 'saving' | null>(null);
  const [outcome, setOutcome] = useState<'saved' | 'failed' | 'loadFailed' | null>(null);
  const isDirty = saved !== null && !isSame(edited, saved);

  const take = ({ block, mask, ignored }: FilterLists) => {
    setSaved({ block, mask, ignored });
    setEdited({ block, mask });
  };
  const load = async () => {
    setWork('loading');
    const answer = await getCommunityClient().fetchFilter();
    setWork(null);
    setOutcome(answer.ok ? null : 'loadFailed');
    if (answer.ok) take(answer);
  };
  const loadFirst = useEffectEvent(() => {
    if (!isDirty) void load();
  });
  useEffect(() => onCommunityOnline(getCommunityClient(), loadFirst), []);

  const edit = (part: Partial<Terms>) => {
    setEdited({ ...edited, ...part });
    setOutcome(null);
  };
  const save = async () => {
    setWork('saving');
    setOutcome(null);
    const answer = await getCommunityClient().saveFilter(edited.block, edited.mask);
    setWork(null);
    setOutcome(answer.ok ? 'saved' : 'failed');
    if (answer.ok) take(answer);
  };

  const isLocked = saved === null || work !== null;
  const ignored = saved?.ignored ?? [];
  return (
    <ModerationSection
      title={t('community.moderation.filter.title')}
      isLoading={saved === null && work === 'loading'}
      onRefresh={() => void load()}
      isRefreshDisabled={!online || work !== null}
      error={outcome && outcome !== 'saved' ? t(`community.moderation.filter.${outcome}`) : null}
    >
      <p className="text-[11px] leading-relaxed text-gray-400">{t('community.moderation.filter.hint')}</p>
      <FilterTermList
        label={t('community.moderation.filter.blocked')}
        terms={edited.block}
        onChange={(block) => edit({ block })}
        disabled={isLocked}
      />
      <FilterTermList
        label={t('community.moderation.filter.hidden')}
        terms={edited.mask}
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
          {!isDirty && outcome === 'saved' && t('community.moderation.filter.saved')}
        </p>
        <Button variant="primary" disabled={!online || !isDirty || work !== null} onClick={() => void save()}>
          {t('community.moderation.filter.save')}
        </Button>
      </footer>
    </ModerationSection>
  );
}
